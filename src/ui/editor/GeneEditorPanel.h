#pragma once
#include <wx/string.h>

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "model/queries/GeneListRows.h"
#include "ui/panels/BasePanel.h"
#include "undo/EditHost.h"

class GeneFilterBar;
class GeneSidebar;
class PanelHost;
class VirtualGeneListCtrl;

// The page with the list of all genes. Genes are named by their position in the genome. What it does to them
// becomes a command of the main window's undo history; each function checks for itself whether it can run.
class GeneEditorPanel : public BasePanel {
 public:
  explicit GeneEditorPanel(wxWindow* parent);

  void SetGenomeDeferred(Genome* genome) override;
  void RefreshDisplay() override;
  void OnGenomeChanged(Genome::ChangeType type, std::uint64_t index) override;

  // The list waits between these two and catches up once. They nest.
  void BeginUpdate() { ++m_updateDepth; }
  void EndUpdate();

  void ReloadAppearance();    // after the preferences changed
  void ClearDisplayCaches();  // after chemical or pose names changed

  // The selection, from the first row to the last.
  std::vector<std::size_t> GetSelectedGeneIndices() const;
  void SelectGenes(const std::vector<std::size_t>& positions, EditHost::Scroll scroll);
  void SelectAllGenes();
  // Selects one gene and brings it into the middle. A gene that the filter hides stays hidden. Tells the user
  // when there is no such gene.
  void SelectGeneByNumber(std::int64_t position);

  // On the selected genes.
  bool CanEditSelectedGene() const;  // exactly one is selected
  void EditSelectedGene();
  bool CanBatchEditSelectedGenes(bool selectFields) const;
  void BatchEditSelectedGenes(bool selectFields);
  void RenameSelectedGene();
  void ChangeSelectedGeneId();
  void DeleteSelectedGenes();
  void MoveSelectedGenes(int offset);                // each by as many places
  void MoveSelectedGenesTo(std::size_t position);    // where the first of them stands afterwards
  void MoveSelectedGenesToEnd();
  void MoveSelectedGenesToOrgan(std::size_t organ);  // behind the genes of an organ, counted from 0
  void AskForPosition();                             // and moves the selected gene there
  // False, after telling the user why, when the game could not live with the genome that is left.
  bool CheckGenusDeletion(const std::vector<std::size_t>& positions);

  // The clipboard; see GeneEditorClipboard.cpp.
  void CutGenes();
  void CopyGenes();
  void CopyGenesAsText();
  bool CanPasteGenes() const;
  // Asks where to. Genes that were dropped go before the gene at `dropPosition`.
  void PasteGenes(std::optional<std::size_t> dropPosition = std::nullopt);
  void PasteAtEnd();
  void PasteAfterSelection();
  void PasteReplaceMatching();
  void PasteReplaceSelected();

  // The filter.
  void ToggleFilterBar();
  void HideFilterBar();                     // and shows all genes
  void SetFilterText(const wxString& text);  // shows the bar with "requires:12" and the like

  // For drag and drop. A row that is not in the list has no gene.
  VirtualGeneListCtrl& GetList() { return *m_list; }
  std::optional<std::size_t> GetGeneIndexOfRow(long row) const;
  void ShowDropRow(long row);  // -1 for none
  bool IsRelativeDrag() const;

 private:
  PanelHost* GetHost();

  GeneListRows m_rows;
  GeneFilterBar* m_filterBar = nullptr;
  VirtualGeneListCtrl* m_list = nullptr;
  GeneSidebar* m_sidebar = nullptr;
  int m_updateDepth = 0;
};
