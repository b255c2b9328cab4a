/*
 * Shows the rows that ListGenotype makes from the genome in an outline, with the number of genes
 * below. Rows carry gene ids, and the callbacks for text, activation and menu look the gene up
 * when they run. RefreshDisplay rebuilds the rows and the total together.
 */
#include "ui/panels/GenotypePanel.h"

#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include "model/queries/Genotype.h"
#include "ui/panels/OutlineCtrl.h"
#include "ui/widgets/ToWx.h"

GenotypePanel::GenotypePanel(wxWindow* parent) : GenePage(parent) {
  auto* box = new wxStaticBoxSizer(wxVERTICAL, this);
  const std::vector<OutlineCtrl::Column> columns{
      {wxS("Gene Type"), 400}, {wxS("Total Present"), 120}, {wxS("Mutations from C3 Release"), 200}};
  m_tree = new OutlineCtrl(box->GetStaticBox(), columns);
  m_total = new wxStaticText(box->GetStaticBox(), wxID_ANY, wxString());
  box->Add(m_tree, wxSizerFlags(1).Expand().Border(wxALL, 5));
  box->Add(m_total, wxSizerFlags().Border(wxALL, 5));
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(box, wxSizerFlags(1).Expand().Border(wxALL, 5));
  SetSizer(sizer);

  m_tree->getGeneText = [this](const OutlineRow& row) {
    const Gene* gene = FindGene(row.gene);
    return gene ? ToWx(FormatGenotypeGene(*gene)) : wxString();
  };
  m_tree->onActivate = [this](const OutlineRow& row) { EditGene(row.gene); };
  m_tree->onFillMenu = [this](const OutlineRow& row, wxMenu& menu) {
    // A row without a gene that can be found gets no menu entries from here.
    if (!FindGene(row.gene)) return;
    const int edit =
        menu.Append(wxID_EDIT, wxS("&Edit Gene...\tEnter"), wxS("Open gene editor dialog"))->GetId();
    const int find =
        menu.Append(wxID_ANY, wxS("&Find in Gene Editor"), wxS("Select this gene in the Gene Editor tab"))
            ->GetId();
    // The handlers copy the id, because row is a reference that may be gone by the time an entry
    // is chosen.
    menu.Bind(
        wxEVT_MENU, [this, gene = row.gene](wxCommandEvent&) { EditGene(gene); }, edit);
    menu.Bind(
        wxEVT_MENU, [this, gene = row.gene](wxCommandEvent&) { ShowInGeneList(gene); }, find);
  };
  // Comes last, as it fills the tree and the label created above.
  RefreshDisplay();
}

void GenotypePanel::RefreshDisplay() {
  m_tree->ShowRows(ListGenotype(GetGenome()));
  // Without a genome this reads "0 genes total."; a single gene gives "1 gene total."
  const std::size_t count = GetGenome() ? GetGenome()->GetGeneCount() : 0;
  const wxString total = wxString::Format(wxS("%zu gene%s total."), count, count == 1 ? wxS("") : wxS("s"));
  if (total != m_total->GetLabelText()) m_total->SetLabelText(total);
}
