#pragma once
#include <wx/string.h>
#include <wx/timer.h>

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "model/queries/GeneTexts.h"
#include "ui/panels/BasePanel.h"
#include "undo/EditHost.h"

class Command;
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
  void EditSelectedGene();  // the first of them
  bool CanBatchEditSelectedGenes(bool selectFields) const;
  void BatchEditSelectedGenes(bool selectFields);
  void RenameSelectedGene();
  void ChangeSelectedGeneId();
  void DeleteSelectedGenes();
  void CreateGene();      // behind the first of them, or at the end
  void AskForPosition();  // and moves the selected gene there

  // As one block before the gene that stands at `target` now, or each by as many places.
  void MoveGenes(const std::vector<std::size_t>& genes, std::size_t target, bool scroll = false);
  void MoveGenesBy(const std::vector<std::size_t>& genes, int offset);
  // False, after telling the user why, when the game could not live with the genome that is left.
  bool CheckGenusDeletion(const std::vector<std::size_t>& positions);

  // The clipboard; see GeneEditorClipboard.cpp.
  void CutGenes();
  void CopyGenes();
  void CopyGenesAsText();
  bool CanPasteGenes() const;
  void PasteGenes();  // asks how
  void PasteAtEnd();
  void PasteAfterSelection();
  void PasteReplaceMatching();
  void PasteReplaceSelected();

  // The filter.
  void ShowFilterBar();  // and puts the cursor there
  void ToggleFilterBar();
  void HideFilterBar();                      // and shows all genes
  void SetFilterText(const wxString& text);  // shows the bar with "requires:12" and the like

  void SortBy(GeneColumn column);  // the other way round when it is sorted by that column

  // The gene that the context menu was opened on; nothing below the rows.
  std::optional<std::size_t> GetMenuGene() const { return m_menuGene; }

  PanelHost* GetHost() const;  // null outside of a main window

  // For drag and drop. A row that is not in the list has no gene.
  VirtualGeneListCtrl& GetList() { return *m_list; }
  const VirtualGeneListCtrl& GetList() const { return *m_list; }
  std::optional<std::size_t> GetGeneIndexOfRow(long row) const;
  void ShowDropRow(long row);   // -1 for none
  bool IsRelativeDrag() const;  // whether all dragged genes move by as many places as the one held

 private:
  void RebuildRows();
  void RebuildIfStale();
  void ApplyFilter(const std::string& text);
  void UpdateButtonsSoon();
  void OpenEditor(long row);
  void TakeOutGenes(std::vector<std::size_t> genes, const char* stepName);
  void ShowContextMenu(wxPoint screenPosition);

  GeneFilterBar* m_filterBar = nullptr;
  VirtualGeneListCtrl* m_list = nullptr;
  GeneSidebar* m_sidebar = nullptr;
  wxTimer m_fitTimer;

  std::string m_filterText;
  GeneColumn m_sortColumn = GeneColumn::Position;
  bool m_sortAscending = true;
  bool m_isNewGenome = false;
  std::optional<std::size_t> m_menuGene;
  bool m_buttonUpdateQueued = false;
};
