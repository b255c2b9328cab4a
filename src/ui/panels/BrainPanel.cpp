/*
 * Shows the lobes and the tracts of a genome in two tables, each with a summary below, and leads
 * from a row to the gene's editor, to a rule in it or to the gene list. Rows and menu commands
 * name a gene by its id, which FillMenu looks up when the menu opens. RefreshDisplay fills both
 * tables from the genome, which may be null.
 */
#include "ui/panels/BrainPanel.h"

#include <wx/menu.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "model/genes/BrainLobeGene.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/BrainRules.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/panels/BrainTableList.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

namespace {

enum : int { kEdit = 3001, kInitRule, kUpdateRule, kFind, kFindUsers };

constexpr int kFirstRulePage = 2;  // of the editors

// Leaves an equal text alone, which saves a redraw. The LabelText calls treat "&" as plain text,
// so a text with one compares equal too.
void SetText(wxStaticText& label, const std::string& text) {
  const wxString shown = ToWx(text);
  if (label.GetLabelText() != shown) label.SetLabelText(shown);
}

}  // namespace

BrainPanel::BrainPanel(wxWindow* parent) : GenePage(parent) {
  SetSizer(new wxBoxSizer(wxVERTICAL));
  m_lobes = AddTable(GetLobeTableTitles(), m_lobeSummary);
  m_tracts = AddTable(GetTractTableTitles(), m_tractSummary);
  // Both tables and summaries must exist by now, because this call fills them all.
  RefreshDisplay();
}

BrainTableList* BrainPanel::AddTable(const std::vector<std::string>& titles, wxStaticText*& summary) {
  auto* list = new BrainTableList(this, titles);
  summary = new wxStaticText(this, wxID_ANY, wxString());
  GetSizer()->Add(list, wxSizerFlags(1).Expand().Border(wxALL, 5));
  GetSizer()->Add(summary, wxSizerFlags().Expand().Border(wxALL, 5));
  list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this, list](wxListEvent&) { EditGene(list->GetSelectedGene()); });
  list->Bind(wxEVT_CONTEXT_MENU, [this, list](wxContextMenuEvent& event) {
    wxMenu menu;
    FillMenu(list->GetSelectedGene(), menu);
    // The menu stays empty when the selected row gives no gene, and is then not shown.
    if (menu.GetMenuItemCount() > 0)
      PopupMenu(&menu, ScreenToClient(list->FindMenuPlace(event.GetPosition())));
  });
  return list;
}

void BrainPanel::RefreshDisplay() {
  BrainTable lobes = ListLobeTable(GetGenome());
  BrainTable tracts = ListTractTable(GetGenome());
  // The summaries are read before the tables are moved into their lists.
  SetText(*m_lobeSummary, lobes.summary);
  SetText(*m_tractSummary, tracts.summary);
  m_lobes->ShowTable(std::move(lobes));
  m_tracts->ShowTable(std::move(tracts));
}

void BrainPanel::FillMenu(std::uint64_t id, wxMenu& menu) {
  const Gene* gene = FindGene(id);
  if (!gene) return;
  const bool isLobe = As<BrainLobeGene>(gene);
  const int number = GetBrainLobeIndex(GetGenome(), gene);
  menu.Append(kEdit, isLobe ? wxS("Edit Lobe...") : wxS("Edit Tract..."));
  menu.AppendSeparator();
  menu.Append(kInitRule, wxS("Open Initialization Rule"));
  menu.Append(kUpdateRule, wxS("Open Update Rule"));
  menu.AppendSeparator();
  if (isLobe)
    menu.Append(kFindUsers, wxString::Format(wxS("Find All Genes Using Lobe %d"), number))
        ->Enable(number != 255);  // the tissue of a lobe that no gene can name
  menu.Append(kFind, wxS("Find in Gene Editor"));
  // The handler keeps copies of the id and the number, not the gene pointer, and leaves finding
  // the gene to the methods it calls.
  menu.Bind(wxEVT_MENU, [this, id, number](wxCommandEvent& event) {
    switch (event.GetId()) {
      case kEdit:
        EditGene(id);
        break;
      case kInitRule:
        return EditRule(id, InitRule);
      case kUpdateRule:
        return EditRule(id, UpdateRule);
      case kFind:
        return ShowInGeneList(id);
      case kFindUsers:
        return FindGenesUsingLobe(number);
    }
  });
}

void BrainPanel::EditRule(std::uint64_t gene, unsigned rule) {
  // The cast gives null when no editor opened or it has no such pages; then no page is selected.
  // Otherwise rule 0 is on page 2 and rule 1 on page 3.
  if (auto* editor = dynamic_cast<BrainEditDialogInterface*>(EditGene(gene)))
    editor->SelectPage(kFirstRulePage + static_cast<int>(rule));
}

void BrainPanel::FindGenesUsingLobe(int number) {
  if (PanelHost* host = FindPanelHost(this))
    host->ShowFilteredGenes(wxString::Format(wxS("lobe_ref:%d"), number));
}
