/*
 * Builds the header box of a gene editor, fills it from a gene and writes the input back.
 * GeneHeaderControls is the state shared by these steps: a control that a game lacks stays null
 * there, so later steps test the pointer and not the game. Loading also records the four header
 * bytes, and FollowHeader compares the gene with them to merge the user's input with changes made
 * elsewhere. CreateGeneHeader must run first, since loading and applying use the sex buttons and
 * the stage map without a test.
 */
#include "ui/dialogs/framework/GeneHeaderUtils.h"

#include <wx/statbox.h>
#include <wx/valnum.h>

#include <algorithm>

#include "model/core/Genome.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/NameTables.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/dialogs/framework/GeneLink.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ControlRow.h"
#include "ui/widgets/ToWx.h"
#include "undo/commands/CommandSupport.h"

using namespace GeneHeaderUtils;

namespace {

// The boxes for single bits of the flags byte.
struct FlagBox {
  // A pointer to member lets one table serve loading and applying alike. The carry box is null
  // below game 2, so both loops test the box before they use it.
  wxCheckBox* GeneHeaderControls::*box;
  std::uint8_t bit;
};
constexpr FlagBox kFlagBoxes[] = {
    {&GeneHeaderControls::dupCheck, GeneFlags::Duplicable},
    {&GeneHeaderControls::mutCheck, GeneFlags::Mutable},
    {&GeneHeaderControls::cutCheck, GeneFlags::Cut},
    {&GeneHeaderControls::carryCheck, GeneFlags::DoNotExpress},
};
// Both bits at once is a value that a gene can hold: loading shows it as "B", and applying "B"
// keeps it.
constexpr std::uint8_t kBothSexes = GeneFlags::MaleOnly | GeneFlags::FemaleOnly;

// Out-of-range numbers are clamped and unreadable text counts as 255: "300" gives 255, "-5" gives
// 0, "abc" and an empty box give 255. Stripping comes first because ToLong refuses trailing
// spaces.
std::uint8_t ReadDegree(const wxTextCtrl& box) {
  long number = 0;
  const bool valid = box.GetValue().Strip(wxString::both).ToLong(&number);
  return static_cast<std::uint8_t>(valid ? std::clamp(number, 0L, 255L) : 255);
}

// wxRB_GROUP on the first button starts the group and the next two join it, so the order of
// creation matters.
void AddSexButtons(ControlRow& row, GeneHeaderControls& controls, int lastGap) {
  controls.bothRadio = row.AddRadio(wxS("B"), 5, wxRB_GROUP);
  controls.maleRadio = row.AddRadio(wxS("M"), 5);
  controls.femaleRadio = row.AddRadio(wxS("F"), lastGap);
}

// Runs for all games with the same list; controls that were not created are null and SetForField
// passes over them.
void SetTooltips(const GeneHeaderControls& controls, const Gene* gene) {
  const std::pair<wxWindow*, const char*> helped[] = {
      {controls.captionText, "header/caption"},     {controls.switchOnChoice, "switch_on"},
      {controls.dupCheck, "is_duplicable"},         {controls.mutCheck, "is_mutable"},
      {controls.degreeText, "mutability_degree"},   {controls.cutCheck, "is_removable"},
      {controls.bothRadio, "sex_restriction/both"}, {controls.maleRadio, "is_male_only"},
      {controls.femaleRadio, "is_female_only"},     {controls.carryCheck, "is_ignored"},
      {controls.variantText, "expression_variant"}, {controls.organLink, "header/organ"},
  };
  for (const auto& [control, key] : helped) GeneValueTooltips::SetForField({control}, gene, key);
}

// KeepInput unpacks these four bytes by position, so the order here and there must stay the same.
std::array<std::uint8_t, 4> CopyHeader(const Gene& gene) {
  return {gene.switch_on, gene.mutability, gene.mutability_degree, gene.expression_variant};
}

// A pending gene takes its caption from the context; otherwise the genome is asked, and without a
// genome the caption is empty.
wxString FindCaption(const Gene& gene, const DialogContext& context) {
  if (context.pendingGene) return context.newGeneCaption;
  const Genome* genome = context.GetGenome();
  return genome ? ToWx(genome->GetGeneCaption(gene)) : wxString();
}

}  // namespace

wxSizer* GeneHeaderUtils::CreateGeneHeader(wxWindow* parent, GeneHeaderControls& controls, const Gene* gene,
                                           bool withOrgan) {
  // Without a gene the layout is that of game 3, which has the degree, carry and variant controls.
  const int game = gene ? gene->GetGame() : 3;
  auto* sizer = new wxStaticBoxSizer(wxVERTICAL, parent, wxS("Gene Header"));
  wxWindow* box = sizer->GetStaticBox();
  const int border = parent->FromDIP(5);

  controls.captionText = new wxTextCtrl(box, wxID_ANY);
  sizer->Add(controls.captionText, 0, wxEXPAND | wxALL, border);

  ControlRow first(box);
  controls.switchOnChoice = first.Add(
      CreateChoiceControlWithSelection(box, wxID_ANY, ToWxArray(GetLifeStageNames(game)), wxNOT_FOUND), 15);
  controls.switchOn = ChoiceValueMap(controls.switchOnChoice);
  controls.dupCheck = first.AddCheck(wxS("Dup"), 15);
  controls.mutCheck = first.AddCheck(wxS("Mut."), 15);
  if (game >= 2) {
    controls.degreeText =
        first.AddNumber(GetShortFieldLabel(kAnyGeneType, "mutability_degree"), wxS("255"), 4, 20);
    // On leaving, the box shows what will be stored.
    controls.degreeText->Bind(wxEVT_KILL_FOCUS, [box = controls.degreeText](wxFocusEvent& event) {
      event.Skip();
      // ChangeValue raises no text event, so tidying up the box isn't taken for typing. "300"
      // turns into "255" here, by the same function that ApplyHeaderToGene uses.
      box->ChangeValue(wxString::Format(wxS("%d"), ReadDegree(*box)));
    });
  }
  // Below game 2 the sex buttons follow in this row and need the gap; from game 2 on they get a
  // row of their own.
  controls.cutCheck = first.AddCheck(wxS("Cut"), game >= 2 ? 0 : 20);
  if (game < 2) AddSexButtons(first, controls, 0);
  sizer->Add(first.GetSizer(), 0, wxALL, border);

  if (game >= 2) {
    ControlRow second(box);
    AddSexButtons(second, controls, 15);
    controls.carryCheck = second.AddCheck(wxS("Do not express (carry)"), 15);
    if (game >= 3) {
      controls.variantText =
          second.AddNumber(GetFieldLabel(kAnyGeneType, "expression_variant"), wxS("0"), 1, 0);
      // The validator has no variable to fill and just restrains typing. ApplyHeaderToGene
      // therefore reads the text and checks the range itself.
      wxIntegerValidator<unsigned char> variants(nullptr);
      variants.SetRange(0, kLastExpressionVariant);
      controls.variantText->SetValidator(variants);
    }
    sizer->Add(second.GetSizer(), 0, wxALL, border);
  }
  if (game >= 2 && withOrgan) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxStaticText(box, wxID_ANY, wxS("Organ:")), 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, border);
    controls.organLink = CreateGeneLink(box, wxS("Undefined"));
    row->Add(controls.organLink, 1, wxALIGN_CENTRE_VERTICAL);
    sizer->Add(row, 0, wxEXPAND | wxALL, border);
  }
  SetTooltips(controls, gene);
  return sizer;
}

void GeneHeaderUtils::LoadHeaderFromGene(const Gene& gene, GeneHeaderControls& controls,
                                         const wxString& organText) {
  // This is the baseline for FollowHeader, which later tells from it what changed in the gene.
  controls.loadedHeader = CopyHeader(gene);
  controls.switchOn.SelectIndexOrPlaceholder(gene.switch_on, gene.switch_on,
                                             ToWx(GetLifeStageName(gene.GetGame(), gene.switch_on)));
  for (const FlagBox& flag : kFlagBoxes)
    if (wxCheckBox* box = controls.*flag.box) box->SetValue(gene.mutability & flag.bit);
  // Neither bit and both bits fall through to "B", since the sum of both equals neither single
  // flag.
  const int sexes = gene.mutability & kBothSexes;
  wxRadioButton* chosen = sexes == GeneFlags::MaleOnly     ? controls.maleRadio
                          : sexes == GeneFlags::FemaleOnly ? controls.femaleRadio
                                                           : controls.bothRadio;
  chosen->SetValue(true);
  if (controls.degreeText) controls.degreeText->SetValue(wxString::Format(wxS("%d"), gene.mutability_degree));
  if (controls.variantText)
    controls.variantText->SetValue(wxString::Format(wxS("%d"), gene.expression_variant));
  if (controls.organLink) controls.organLink->SetLabelText(organText);
}

// Changes the gene on top of its present values: whatever has no control, or no usable input,
// stays as it was.
void GeneHeaderUtils::ApplyHeaderToGene(Gene& gene, const GeneHeaderControls& controls) {
  const int stage = controls.switchOn.GetValue();
  // A negative value means that no stage is chosen, and the stored byte stays.
  if (stage >= 0) gene.switch_on = static_cast<std::uint8_t>(stage);

  for (const FlagBox& flag : kFlagBoxes)
    if (const wxCheckBox* box = controls.*flag.box)
      gene.mutability = box->GetValue() ? gene.mutability | flag.bit : gene.mutability & ~flag.bit;

  // "B" leaves a gene alone that names both sexes.
  const int sexes = controls.maleRadio->GetValue()                 ? GeneFlags::MaleOnly
                    : controls.femaleRadio->GetValue()             ? GeneFlags::FemaleOnly
                    : (gene.mutability & kBothSexes) == kBothSexes ? kBothSexes
                                                                   : 0;
  // Both sex bits are cleared before the choice is set, so changing from male to female leaves no
  // male bit behind. With "B", a male-only gene ends with neither bit, while a gene with both bits
  // keeps both.
  gene.mutability = static_cast<std::uint8_t>((gene.mutability & ~kBothSexes) | sexes);

  long number = 0;
  // Bad input is treated differently in the two boxes: an unreadable degree is stored as 255, an
  // unreadable or too high variant leaves the gene's own.
  if (controls.degreeText) gene.mutability_degree = ReadDegree(*controls.degreeText);
  if (controls.variantText && controls.variantText->GetValue().ToLong(&number) && number >= 0 &&
      number <= kLastExpressionVariant)
    gene.expression_variant = static_cast<std::uint8_t>(number);
}

// The organ link isn't in the list and still works in a locked header. Controls that the game
// lacks are null and skipped.
void GeneHeaderUtils::LockHeader(const GeneHeaderControls& controls) {
  for (wxWindow* control : std::initializer_list<wxWindow*>{
           controls.switchOnChoice, controls.dupCheck, controls.mutCheck, controls.degreeText,
           controls.cutCheck, controls.bothRadio, controls.maleRadio, controls.femaleRadio,
           controls.carryCheck, controls.variantText})
    if (control) control->Disable();
}

namespace {

// Puts into the copy what the user has set, apart from what has changed in the gene since it was loaded.
void KeepInput(Gene& copy, const Gene& gene, const GeneHeaderControls& controls) {
  const auto [stage, flags, degree, variant] = controls.loadedHeader;
  // The bits that changed elsewhere since loading. Take two plain flags, loaded as 01, and a gene
  // that is now 11: changed is 10. If the user cleared the low flag, the copy has 00, and the
  // merge gives 10, which keeps both changes.
  const int changedFlags = gene.mutability ^ flags;
  // Applying starts from the loaded flags, so that bits without a box count as unchanged by the
  // user.
  copy.mutability = flags;
  ApplyHeaderToGene(copy, controls);
  copy.mutability =
      static_cast<std::uint8_t>((copy.mutability & ~changedFlags) | (gene.mutability & changedFlags));
  // Whole bytes can't be merged bit by bit: where the gene's byte changed elsewhere, it wins over
  // the input.
  if (gene.switch_on != stage) copy.switch_on = gene.switch_on;
  if (gene.mutability_degree != degree) copy.mutability_degree = gene.mutability_degree;
  if (gene.expression_variant != variant) copy.expression_variant = gene.expression_variant;
}

}  // namespace

void GeneHeaderUtils::FollowHeader(const Gene& gene, GeneHeaderControls& controls,
                                   const DialogContext& context) {
  if (CopyHeader(gene) != controls.loadedHeader) {
    // The merge happens in a copy, so following a change never writes unsaved input into the gene.
    const std::unique_ptr<Gene> shown = CopyGene(gene);
    KeepInput(*shown, gene, controls);
    LoadHeaderFromGene(*shown, controls, context.organLabel);
    // Loading has just recorded the merged copy as the baseline. It must be the gene's own header,
    // or the next call would take the user's input for a change made elsewhere and undo it.
    controls.loadedHeader = CopyHeader(gene);
  }
  // Compares stored captions, not the text in the box, so typed text survives while the stored
  // caption stays the same.
  if (FindCaption(gene, context) != controls.loadedCaption) LoadCaption(controls, context);
}

void GeneHeaderUtils::LoadCaption(GeneHeaderControls& controls, const DialogContext& context) {
  const Gene* gene = context.ResolveGene();
  if (!controls.captionText || !gene) return;
  controls.loadedCaption = FindCaption(*gene, context);
  // Unlike SetValue, ChangeValue raises no text event, so loading isn't mistaken for typing.
  controls.captionText->ChangeValue(controls.loadedCaption);
  controls.shownCaption = controls.captionText->GetValue();
}

void GeneHeaderUtils::BindOrganClickHandler(GeneHeaderControls& controls, const DialogContext& context) {
  if (controls.organLink) BindGeneLink(*controls.organLink, context, FindOrganGene);
}
