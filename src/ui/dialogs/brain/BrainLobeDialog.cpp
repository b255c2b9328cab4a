/*
 * Gives lobe editors the box for position and size, with a live count of the neurons that the game
 * would build. The count depends on the whole brain, so a lobe that isn't in the genome yet is
 * first put into a copy, m_imagined. Loading a gene or refreshing the lobe lists renews that copy,
 * and DescribeValues reads it through GetBrain. AddSizeBox must have run before, as it creates the
 * fields and the text that DescribeValues uses.
 */
#include "ui/dialogs/brain/BrainLobeDialog.h"

#include "model/queries/BrainLobes.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "undo/commands/CommandSupport.h"

void BrainLobeDialog::AddSizeBox(const Place& place) {
  wxStaticBoxSizer* box = AddBoxTo(place, wxS("Lobe Position and Size"), 1);
  auto* grid = new wxFlexGridSizer(5, FromDIP(wxSize(10, 5)));
  // Five columns: label and field, a gap that takes the spare width, and label and field again.
  // Column 2, counted from 0, is the gap.
  grid->AddGrowableCol(2);
  box->Add(grid, 1, wxEXPAND | wxALL, FromDIP(5));
  const Place cells(box->GetStaticBox(), grid);
  AddRow(cells, "x_position", {.id = 1000});
  grid->AddStretchSpacer();
  m_width = &AddRow(cells, "width", {.id = 1002});
  AddRow(cells, "y_position", {.id = 1001});
  grid->AddStretchSpacer();
  m_height = &AddRow(cells, "height", {.id = 1003});
  // Four empty cells push the neuron count into the last column, below the height.
  for (int i = 0; i < 4; ++i) grid->AddStretchSpacer();
  m_neuronCount = new wxStaticText(cells.parent, wxID_ANY, wxString());
  grid->Add(m_neuronCount, 0, wxALIGN_RIGHT | wxALIGN_CENTRE_VERTICAL);
}

const Genome* BrainLobeDialog::GetBrain() const {
  return m_imagined ? m_imagined.get() : GetContext().GetGenome();
}

void BrainLobeDialog::ImagineNewLobe() {
  const Genome* genome = GetContext().GetGenome();
  // Only a pending gene in games 1 and 2 needs the copy. Otherwise GetBrain falls back on the
  // genome itself.
  if (!GetContext().pendingGene || !genome || GetGame() > 2) return;
  // The gene is copied too, so neither the real genome nor the pending gene is changed by the
  // trial insertion.
  m_imagined = genome->Clone();
  m_imagined->InsertGene(CopyGene(*GetContext().pendingGene), GetGenePosition());
}

void BrainLobeDialog::RefreshLobeLists() {
  // The copy has to be renewed before the count, which would otherwise come from the brain as it
  // was.
  ImagineNewLobe();
  DescribeValues();
}

void BrainLobeDialog::LoadFromGene(const Gene& gene) {
  BrainGeneDialog::LoadFromGene(gene);
  ImagineNewLobe();
}

void BrainLobeDialog::DescribeValues() {
  const Gene* lobe = GetGene();
  if (!lobe) return;
  // The size comes from the fields, so the count follows input that isn't saved yet.
  const int width = m_width->GetPosition();
  const int height = m_height->GetPosition();
  const int area = width * height;
  const int count = GetBuiltNeuronCount(GetBrain(), lobe, width, height);
  // An empty layout means that there is nothing to compare for the original engine. Its count is
  // then set equal to the other, and the help names one number.
  const bool fitsStockEngine = !BuildBrainLayout(GetBrain(), nullptr, BrainEngine::Stock).empty();
  const int stockCount =
      fitsStockEngine ? GetBuiltNeuronCount(GetBrain(), lobe, width, height, BrainEngine::Stock) : count;

  const wxString text = wxString::Format(wxS("%d neuron%s"), count, count == 1 ? wxS("") : wxS("s"));
  // The parent is laid out again only when the text differs, as this runs for other changes as
  // well.
  if (text != m_neuronCount->GetLabel()) {
    m_neuronCount->SetLabel(text);
    m_neuronCount->GetParent()->Layout();
  }
  wxString help;
  // A size of 10 x 5 that gives 50 neurons in both engines needs no help. If both build 48, one
  // number is named; if they build 50 and 48, both are.
  if (count != area || stockCount != area) {
    help = wxString::Format(wxS("Width x Height is %d. "), area);
    help +=
        count == stockCount
            ? wxString::Format(wxS("The game builds %d neurons."), count)
            : wxString::Format(wxS("The Community Edition builds %d neurons, and the original engine %d."),
                               count, stockCount);
  }
  // Set even when the help is empty, so that an earlier explanation doesn't stay.
  GeneValueTooltips::Set(m_neuronCount, help);
}

BaseGeneDialog* MakeBrainLobeDialog(const GeneDialogType& type, DialogContext context) {
  // The genome is read before the context is moved away. Without a genome the choice falls on the
  // Creatures 3 dialog.
  const Genome* genome = context.GetGenome();
  const auto make = genome && genome->GetGame() < 3 ? MakeC1C2LobeDialog : MakeC3LobeDialog;
  return make(type, std::move(context));
}
