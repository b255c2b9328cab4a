/*
 * Shows what ListOrgans makes of the genome as a tree, with a summary beside the Edit button, and
 * opens or finds the gene behind a row. RefreshDisplay hands the rows to the tree, which calls
 * back for gene texts, activation and menu items. Rows carry a gene's id and no pointer, so each
 * of these looks the gene up again and has to cope when it is gone.
 */
#include "ui/panels/OrganViewPanel.h"

#include <wx/button.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "model/queries/OrganOutline.h"
#include "ui/panels/OutlineCtrl.h"
#include "ui/widgets/ToWx.h"

namespace {

enum : int { kEdit = 8001, kEditOrgan, kFindOrgan, kFindGene, kEditGene };

constexpr const wchar_t* kEditTexts[] = {L"Edit Receptor...", L"Edit Emitter...", L"Edit Reaction..."};

bool IsOrgan(const OutlineRow& row) {
  return row.part == 0 && row.icon == OutlineIcon::Organ;
}

}  // namespace

OrganViewPanel::OrganViewPanel(wxWindow* parent) : GenePage(parent) {
  m_tree = new OutlineCtrl(this, {});
  m_summary = new wxStaticText(this, wxID_ANY, wxString());
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(new wxButton(this, kEdit, wxS("Edit")), wxSizerFlags().Border(wxALL, 5));
  row->AddStretchSpacer();
  row->Add(m_summary, wxSizerFlags().CentreVertical().Border(wxALL, 5));
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(m_tree, wxSizerFlags(1).Expand().Border(wxALL, 5));
  sizer->Add(row, wxSizerFlags().Expand());
  SetSizer(sizer);

  // These three are set before RefreshDisplay brings the first rows, because the tree calls them
  // without a check for an empty function.
  m_tree->getGeneText = [this](const OutlineRow& shown) {
    const Gene* gene = FindGene(shown.gene);
    return gene ? ToWx(FormatOrganGene(*gene)) : wxString();
  };
  m_tree->onActivate = [this](const OutlineRow& shown) {
    if (shown.part == 0) EditGene(shown.gene);
  };
  m_tree->onFillMenu = [this](const OutlineRow& shown, wxMenu& menu) { FillMenu(shown, menu); };
  Bind(
      wxEVT_BUTTON,
      [this](wxCommandEvent&) {
        // An index other than -1 means that a row is selected, so the pointer isn't null here.
        if (GetSelectedGeneIndex() != -1) EditGene(m_tree->GetSelectedRow()->gene);
      },
      kEdit);
  Bind(
      wxEVT_UPDATE_UI, [this](wxUpdateUIEvent& event) { event.Enable(GetSelectedGeneIndex() != -1); }, kEdit);
  RefreshDisplay();
}

void OrganViewPanel::RefreshDisplay() {
  OrganOutline outline;
  outline.summary = "No genome loaded";
  if (GetGenome()) outline = ListOrgans(*GetGenome());
  m_tree->ShowRows(std::move(outline.rows));
  const wxString summary = ToWx(outline.summary);
  // GetLabelText undoes the escaping of & that SetLabelText does, so equal texts compare equal and
  // the layout is left alone.
  if (summary == m_summary->GetLabelText()) return;
  m_summary->SetLabelText(summary);
  Layout();
}

int OrganViewPanel::GetSelectedGeneIndex() const {
  const OutlineRow* row = m_tree->GetSelectedRow();
  const Gene* gene = row && row->part == 0 && !IsOrgan(*row) ? FindGene(row->gene) : nullptr;
  return gene ? GetGenome()->IndexOf(gene) : -1;
}

void OrganViewPanel::FillMenu(const OutlineRow& row, wxMenu& menu) {
  const Gene* gene = row.part == 0 ? FindGene(row.gene) : nullptr;
  if (!gene) return;
  const bool isOrgan = IsOrgan(row);
  // The subtype is the index, so 1 gives "Edit Emitter...". Genes below an organ must keep to 0, 1
  // and 2.
  menu.Append(isOrgan ? kEditOrgan : kEditGene, isOrgan ? L"Edit Organ..." : kEditTexts[gene->subtype]);
  menu.Append(isOrgan ? kFindOrgan : kFindGene, wxS("Find in Gene Editor"));
  // The id is copied because the row is gone once this function returns, and the menu opens only
  // after that.
  menu.Bind(wxEVT_MENU, [this, id = row.gene](wxCommandEvent& event) {
    if (event.GetId() == kEditOrgan && !FindGene(id))  // gone while the menu was open
      wxMessageBox(wxS("Could not find organ gene"), wxS("Error"), wxOK | wxICON_ERROR, this);
    else if (event.GetId() == kEditOrgan || event.GetId() == kEditGene)
      EditGene(id);
    else
      ShowInGeneList(id);
  });
}
