#pragma once
#include <cstddef>
#include <optional>
#include <vector>

#include "ui/editor/GeneClipboardAccess.h"

class PanelHost;
class wxListCtrl;

// What clipboard and drags ask of the list of genes that they work on. GeneEditorPanel is one.
class GeneListView {
 public:
  // The genes of the selected rows, from the first row to the last.
  virtual std::vector<std::size_t> GetSelectedGeneIndices() const = 0;
  // A row that is not in the list has no gene.
  virtual std::optional<std::size_t> GetGeneIndexOfRow(long row) const = 0;
  // Paints the row behind which a drop would put the genes; -1 for none.
  virtual void ShowDropRow(long row) = 0;
  virtual bool IsRelativeDrag() const = 0;
  // False, after telling the user why, when the game could not live with the genome that is left.
  virtual bool CheckGenusDeletion(const std::vector<std::size_t>& positions) = 0;

 protected:
  ~GeneListView() = default;
};

// Cut, copy, paste and drag and drop for a list of genes. The panel owns one beside its list and calls it
// from its menus and buttons; drags need no call. Every function checks for itself whether it can run, tells
// the user what is wrong, and makes at most one step in the undo history of the main window around the list.
class GenePasteController {
 public:
  // Sets the list's drop target and handles its begin-drag event.
  GenePasteController(wxListCtrl& list, GeneListView& view);

  void CopyGenes();
  void CutGenes();
  void CopyGenesAsText();

  // Asks where the genes go, what to do with those that are there already, and about missing ones.
  void PasteGenes();
  void PasteAtEnd();
  void PasteAfterSelection();
  void PasteReplaceMatching();
  void PasteReplaceSelected();

  // A drop of genes from elsewhere: like a paste, with the place before the gene at `position`.
  void PasteDroppedGenes(ClipboardGenes genes, std::size_t position);

 private:
  PanelHost* GetHost() const;

  wxListCtrl& m_list;
  GeneListView& m_view;
};
