/*
 * Builds the box in which a receptor or emitter gets its place in the creature, and keeps its
 * lists and texts in step with the values. AddAttachmentBox has to run before the rest, since it
 * stores the texts and creates the fields that the other methods read. The lists come from
 * callbacks that look at the organ, the tissue and the game when they are called, so a change
 * further up alters what is offered below. DescribeValues then renews the warning, the tooltips
 * and the line about the affected gene; RefreshTitle renews that line as well.
 */
#include "ui/dialogs/biochemistry/AttachmentDialog.h"

#include <algorithm>

#include "model/core/Genome.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/help/AttachmentHelp.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NameTables.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/dialogs/framework/GeneLink.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WarningText.h"

namespace {

constexpr int kLabelWidth = 90;
constexpr int kBrain = 0, kCreature = 1, kCurrentOrgan = 2, kCurrentReaction = 3;

// In a Creatures 3 brain the locus is neuron * 4 + variable.
constexpr int kVariables = 4, kReachableNeurons = 64;

// Gives a reference to the locus byte itself, so the setters below can write through it; a const
// gene gives a const one. The gene must be a receptor or an emitter, as the second cast is not
// tested.
template <class AnyGene>
auto& LocusOf(AnyGene& gene) {
  if (auto* receptor = As<ReceptorGene>(&gene)) return receptor->locus;
  return As<EmitterGene>(&gene)->locus;
}
// Neuron and variable share one byte, so setting one must keep the other. Locus 22 is neuron 5,
// variable 2; choosing neuron 6 stores 6 * 4 + 2 = 26. Neuron 64 would need 256, which no longer
// fits.
const FieldValue kNeuron{[](const Gene& gene) { return LocusOf(gene) / kVariables; },
                         [](Gene& gene, int neuron) {
                           std::uint8_t& locus = LocusOf(gene);
                           locus = static_cast<std::uint8_t>(neuron * kVariables + locus % kVariables);
                         }};
// The division and multiplication drop the old variable and keep the neuron: for locus 22 and
// variable 3, 22 / 4 * 4 = 20, and 23 is stored.
const FieldValue kVariable{[](const Gene& gene) { return LocusOf(gene) % kVariables; },
                           [](Gene& gene, int variable) {
                             std::uint8_t& locus = LocusOf(gene);
                             locus = static_cast<std::uint8_t>(locus / kVariables * kVariables + variable);
                           }};

// A count beyond the end gives the whole list. An empty list has no first element whose address
// could be taken, hence the null pointer.
wxArrayString TakeFirst(const wxArrayString& all, std::size_t count) {
  return {std::min(count, all.size()), all.empty() ? nullptr : &all[0]};
}

}  // namespace

// The box

void AttachmentDialog::AddAttachmentBox(const Texts& texts) {
  // Stored before the rows are made, because their callbacks and AddLocusRow read m_texts and not
  // the argument.
  m_texts = texts;
  wxStaticBoxSizer* box = AddBox(texts.title);
  // The list offers the organs that the game knows, while a gene can hold numbers up to lastOrgan.
  // One in between is shown with its label and number, so EmitterOrganLabels must reach as far as
  // lastOrgan.
  m_organ = &AddRow(
      box, "organ",
      {.id = texts.firstId,
       .labelWidth = kLabelWidth,
       .minimum = kBrain,
       .maximum = texts.lastOrgan,
       .limitsValue = true,
       .items = [this] { return TakeFirst(ToWxArray(EmitterOrganLabels), m_texts.organs); },
       .unlisted =
           [](int organ) { return wxString::Format(wxS("%s (%d)"), ToWx(EmitterOrganLabels[organ]), organ); },
       .group = "location",
       .neutral = 0});
  m_tissue = &AddRow(box, "tissue",
                     {.id = texts.firstId + 1,
                      .labelWidth = kLabelWidth,
                      .items = [this] { return GetTissues(); },
                      .follows = "organ",
                      .meaning = [this](int tissue) { return NormalizeTissue(tissue); },
                      .select =
                          [this](ChoiceValueMap& list, int tissue) {
                            SelectTissueValue(list, GetOrgan(), tissue, GetContext().GetGenome());
                          },
                      .neutral = 0});
  AddLocusRow(box);
  // Without this row m_affects stays null, which is how ShowAffected knows that it has nothing to
  // do.
  if (!GetContext().IsBatch()) AddAffectsRow(box);
  m_warning = new WarningText(box->GetStaticBox());
  box->Add(m_warning, 0, wxEXPAND | wxALL, FromDIP(5));
}

// Puts three fields into one row behind a common caption. Their shownIf conditions are opposites:
// either the locus is visible or the neuron with its variable. The fields therefore have empty
// labels of their own.
void AttachmentDialog::AddLocusRow(wxStaticBoxSizer* box) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  const Place place{box->GetStaticBox(), row};
  auto* label = new wxStaticText(place.parent, wxID_ANY, GetLabel("locus"));
  label->SetMinSize(FromDIP(wxSize(kLabelWidth, -1)));
  row->Add(label, 0, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(2));
  const auto picksNeuron = [this] { return PicksNeuron(); };
  m_locus = &AddRow(
      place, "locus",
      {.id = m_texts.firstId + 2,
       .label = wxString(),
       .items = [this] { return GetLoci(); },
       .follows = "tissue",
       .select = [this](ChoiceValueMap& list, int locus) { SelectLocusValue(list, GetOrgan(), locus); },
       .neutral = 0,
       .shownIf = [this] { return !PicksNeuron(); }});
  m_neuron = &AddRow(place, "neuron",
                     {.id = m_texts.firstId + 20,
                      .label = wxString(),
                      .value = kNeuron,
                      .items = [this] { return GetNeurons(); },
                      .follows = "tissue",
                      .select = SelectNeuronValue,
                      .neutral = 0,
                      .shownIf = picksNeuron});
  m_variable = &AddRow(place, "variable",
                       {.id = m_texts.firstId + 21,
                        .label = wxString(),
                        .value = kVariable,
                        .items =
                            [] {
                              wxArrayString names;
                              for (int i = 0; i < kVariables; ++i)
                                names.push_back(ToWx(GetVariableName(i, 3)));
                              return names;
                            },
                        .follows = "tissue",
                        .neutral = 0,
                        .shownIf = picksNeuron});
  box->Add(row, 0, wxEXPAND | wxALL, FromDIP(2));
}

void AttachmentDialog::AddAffectsRow(wxStaticBoxSizer* box) {
  wxWindow* parent = box->GetStaticBox();
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  m_affects = new wxStaticText(parent, wxID_ANY, wxS("Affects:"));
  m_affects->SetMinSize(FromDIP(wxSize(kLabelWidth, -1)));
  m_affectedGene = CreateGeneLink(parent, wxString());
  m_nothingFound = new wxStaticText(parent, wxID_ANY, wxString());
  for (wxWindow* text : {static_cast<wxWindow*>(m_affectedGene), static_cast<wxWindow*>(m_nothingFound)})
    text->SetFont(text->GetFont().Italic());
  // The link searches with the same function that ShowAffected uses for its text, so the two must
  // not be given different searches.
  BindGeneLink(*m_affectedGene, GetContext(), [this](const Genome* genome, std::int64_t position) {
    return FindAffectedGene(genome, position);
  });
  const int flags = wxALIGN_CENTRE_VERTICAL | wxALL, border = FromDIP(2);
  row->Add(m_affects, 0, flags, border);
  row->Add(m_affectedGene, 1, flags, border);
  row->Add(m_nothingFound, 1, flags, border);
  box->Add(row, 0, wxEXPAND | wxALL, border);
}

// What the lists offer

bool AttachmentDialog::PicksNeuron() const {
  return GetOrgan() == kBrain && GetGame() >= 3;
}

int AttachmentDialog::NormalizeTissue(int tissue) const {
  // The member hides the free function of the same name, so the :: is needed to reach it.
  return ::NormalizeTissue(GetOrgan(), tissue, GetGame(), CountBrainLayoutLobes(GetContext().GetGenome()));
}

LocusPlace AttachmentDialog::GetPlace() const {
  // Before Creatures 3 the names of brain loci depend on the neurons of the lobes, so these are
  // passed along. Elsewhere the pointer is null. It points into data that GetLobeNeurons owns, so
  // a LocusPlace is for immediate use.
  const bool namedByNeurons = GetOrgan() == kBrain && GetGame() < 3;
  return {.game = GetGame(),
          .organ = GetOrgan(),
          .tissue = NormalizeTissue(m_tissue->GetValue()),
          .isEmitter = As<EmitterGene>(GetGene()) != nullptr,
          .lobes = namedByNeurons ? &GetLobeNeurons(GetContext().GetGenome()) : nullptr};
}

wxArrayString AttachmentDialog::GetTissues() const {
  switch (GetOrgan()) {
    case kBrain:
      return GetContext().mainWindow->GetDialogCache().GetLobeChoices();
    case kCreature:
      return ToWxArray(CreatureTissueNames);
    default:
      // The temporary array lives until the end of the statement, by which time wxArrayString has
      // copied the text.
      return {1, std::array{wxS("<no tissue>")}.data()};
  }
}

wxArrayString AttachmentDialog::GetLoci() const {
  return PicksNeuron() ? wxArrayString() : ToWxArray(GetLocusNames(GetPlace()));
}

wxArrayString AttachmentDialog::GetNeurons() const {
  if (!PicksNeuron()) return {};
  // Neurons 0 to 63 are offered; neuron 63 with variable 3 is 63 * 4 + 3 = 255, the largest value
  // of the byte.
  return TakeFirst(GetContext().mainWindow->GetDialogCache().GetNeuronChoices(m_tissue->GetValue()),
                   kReachableNeurons);
}

// Texts

void AttachmentDialog::DescribeValues() {
  // The warning wraps at the dialog's width less 70. If that leaves under 100, as in a dialog that
  // has no proper size yet, 480 is used: at normal scale a width of 600 gives 530, and one of 150
  // gives 480.
  const int width = GetSize().x - FromDIP(70);
  const bool warningChanged =
      m_warning->Warn(DescribeLargeLobe(), width >= FromDIP(100) ? width : FromDIP(480));
  ExplainPlace();
  // ShowAffected has to stand first: after a true warningChanged the || would skip it and leave
  // the line out of date. Both changes share one new fit.
  if (ShowAffected() || warningChanged) FitToContents();
}

wxString AttachmentDialog::DescribeLargeLobe() const {
  if (!PicksNeuron()) return {};
  const int count = GetContext().mainWindow->GetDialogCache().GetLobeNeuronCount(m_tissue->GetValue());
  // A lobe of 64 neurons is fully reachable and gives no warning; one of 100 does, naming 63 as
  // the last neuron that can be chosen.
  if (count <= kReachableNeurons) return {};
  return wxString::Format(m_texts.warning, GetChoiceStringSelection(m_tissue->GetControl()), count,
                          kReachableNeurons - 1);
}

void AttachmentDialog::ExplainPlace() const {
  GeneValueTooltips::SetForField({m_tissue->GetControl()}, GetGene(), GetTissueHelpKey(GetOrgan()));
  const wxString help = ToWx(DescribeLocus(GetGene(), GetPlace(), m_locus->GetValue()));
  for (const EditorField* field : {m_locus, m_neuron, m_variable})
    GeneValueTooltips::Set(field->GetControl(), help);
}

void AttachmentDialog::RefreshTitle() {
  BaseGeneDialog::RefreshTitle();
  // The line shows gene numbers and names, which can change without any change to this gene's
  // values. Without a gene there is nothing to describe.
  if (GetGene() && ShowAffected()) FitToContents();
}

// Any organ value but the current reaction leads to the organ gene, the brain and the creature
// too; ShowAffected keeps the line hidden for those.
const Gene* AttachmentDialog::FindAffectedGene(const Genome* genome, std::int64_t position) const {
  if (GetOrgan() == kCurrentReaction) return FindCurrentReaction(genome, position);
  return FindOrganGene(genome, position);
}

// True when texts have changed.
bool AttachmentDialog::ShowAffected() {
  if (!m_affects) return false;
  const Genome* genome = GetContext().GetGenome();
  const std::int64_t position = GetContext().geneIndex;
  const bool isReaction = GetOrgan() == kCurrentReaction;
  const bool belongs = isReaction || GetOrgan() == kCurrentOrgan;
  // At most one of the two gets a text. Both stay empty when the organ value refers to no gene, or
  // when the genome or the position is missing.
  wxString found, missing;
  if (belongs && genome && position >= 0) {
    const Gene* gene = FindAffectedGene(genome, position);
    if (gene)
      found = wxString::Format(wxS("(#%d) %s"), genome->IndexOf(gene),
                               GetContext().mainWindow->GetGeneDisplayName(gene));
    else
      missing = isReaction ? m_texts.noReaction : m_texts.noOrgan;
  }
  // Compares with what is on screen, so that the dialog is fitted again just when something
  // differs. GetLabelText undoes the escaping of SetLabelText; with GetLabel, a name with an
  // ampersand would look changed on every call.
  if (m_affects->IsShown() == belongs && m_affectedGene->GetLabelText() == found &&
      m_nothingFound->GetLabelText() == missing)
    return false;
  m_affects->Show(belongs);
  m_affectedGene->SetLabelText(found);
  // The link and the message share one place in the row, so the one without text must be hidden to
  // leave the width to the other.
  m_affectedGene->Show(!found.empty());
  m_nothingFound->SetLabelText(missing);
  m_nothingFound->Show(!missing.empty());
  GeneValueTooltips::SetForField({m_affectedGene}, GetGene(), "affects");
  GeneValueTooltips::SetForField({m_nothingFound}, GetGene(), "affects/body");
  return true;
}
