/*
 * Asks which header fields to change in a set of genes and to what values, then submits the answer
 * to the undo manager as one operation. Ticking a field's box enables its value controls, and
 * Apply needs at least one ticked box. On Apply the controls are read into a BulkHeaderEditValues,
 * with one flag per field that says whether its value counts. Editing chosen genes and resetting
 * all of them use the same dialog and differ only in the positions and the wording.
 */
#include "ui/dialogs/tools/BulkHeaderEditDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/statbox.h>

#include <numeric>

#include "model/core/Genome.h"
#include "model/vocabulary/NameTables.h"
#include "ui/dialogs/framework/DialogButtonUtils.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ControlRow.h"
#include "undo/UndoManager.h"
#include "undo/commands/BulkHeaderEditOperation.h"

namespace {

// The boxes that say which fields are set, in the order of their control numbers.
enum Field { kSwitchOn, kDuplicable, kMutable, kCut, kMutability, kSex, kCarry, kVariant, kFieldCount };
// A box gets this number plus its Field, so the eight fields take 6001 to 6008 and Apply follows
// directly. A ninth field would collide with kApplyId unless the buttons move up.
constexpr wxWindowID kFirstBoxId = 6001;
constexpr wxWindowID kApplyId = 6009;
constexpr wxWindowID kCancelId = 6010;
// Fills three columns row by row: Switch On, Mut. and Sex in the first row, Dup, mutability and
// carry in the second, Cut and variant in the third.
constexpr Field kGrid[] = {kSwitchOn, kMutable, kSex, kDuplicable, kMutability, kCarry, kCut, kVariant};
// Indexed by Field, so the order must be that of the enum. The members all have the same type, so
// the compiler wouldn't notice two that are swapped.
constexpr bool BulkHeaderEditValues::*kApplyFlags[kFieldCount] = {
    &BulkHeaderEditValues::setSwitchOn,   &BulkHeaderEditValues::setDuplicable,
    &BulkHeaderEditValues::setMutable,    &BulkHeaderEditValues::setCut,
    &BulkHeaderEditValues::setMutability, &BulkHeaderEditValues::setSex,
    &BulkHeaderEditValues::setCarry,      &BulkHeaderEditValues::setVariant};

wxString CountGenes(std::size_t count) {
  return wxString::Format(wxS("%zu %s"), count, count == 1 ? wxS("gene") : wxS("genes"));
}

class HeadersDialog : public wxDialog {
 public:
  HeadersDialog(wxWindow* parent, const Genome& genome, std::size_t geneCount, bool isReset);

  // Holds the user's choice only after ShowModal returned wxID_OK; until then the values are the
  // defaults.
  const BulkHeaderEditValues& GetValues() const { return m_values; }

 private:
  wxSizer* CreateFieldBoxes(int game);
  wxSizer* CreateValueControls(int game);
  void UpdateControlStates();
  bool ReadNumber(Field field, const wxTextCtrl* text, int maximum, const wxString& name,
                  std::uint8_t& value);
  void OnApply();

  // False too for a field that the game lacks, whose box is null, and for a disabled box, which
  // starts unticked and can't be ticked by the user.
  bool IsSet(Field field) const { return m_boxes[field] && m_boxes[field]->GetValue(); }

  wxCheckBox* m_boxes[kFieldCount] = {};  // null for a field that the game doesn't have
  std::vector<wxWindow*> m_fieldControls[kFieldCount];
  wxWindow* m_switchOn = nullptr;
  wxCheckBox* m_duplicable = nullptr;
  wxCheckBox* m_mutable = nullptr;
  wxCheckBox* m_cut = nullptr;
  wxTextCtrl* m_mutability = nullptr;
  wxRadioButton* m_male = nullptr;
  wxRadioButton* m_female = nullptr;
  wxCheckBox* m_carry = nullptr;
  wxTextCtrl* m_variant = nullptr;
  wxButton* m_apply = nullptr;
  BulkHeaderEditValues m_values;
};

HeadersDialog::HeadersDialog(wxWindow* parent, const Genome& genome, std::size_t geneCount, bool isReset)
    : wxDialog(parent, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER) {
  const wxString genes = CountGenes(geneCount);
  SetTitle(isReset ? wxS("Reset All Headers (") + genes + wxS(")")
                   : wxS("Edit Headers (") + genes + wxS(" selected)"));
  const int game = genome.GetGame();
  const int border = FromDIP(10);
  auto* main = new wxBoxSizer(wxVERTICAL);
  // The boxes have to come first, as CreateValueControls takes labels from them and checks which
  // ones exist.
  main->Add(CreateFieldBoxes(game), 0, wxEXPAND | wxALL, border);
  main->Add(CreateValueControls(game), 0, wxEXPAND | wxALL, border);

  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  auto* cancel = new wxButton(this, kCancelId, wxS("Cancel"));
  m_apply = new wxButton(this, kApplyId, (isReset ? wxS("Reset ") : wxS("Apply to ")) + genes);
  m_apply->SetDefault();
  buttons->AddStretchSpacer();
  buttons->Add(cancel, 0, wxRIGHT, border);
  buttons->Add(m_apply);
  main->Add(buttons, 0, wxEXPAND | wxALL, border);

  // No box is ticked yet, so this greys out the value controls and Apply until the user picks a
  // field.
  UpdateControlStates();
  SetSizerAndFit(main);
  CentreDialog(*this);
  m_boxes[kSwitchOn]->SetFocus();
  Bind(
      wxEVT_CHECKBOX, [this](wxCommandEvent&) { UpdateControlStates(); }, kFirstBoxId,
      kFirstBoxId + kFieldCount - 1);
  BindAction(*this, wxEVT_BUTTON, kApplyId, [this] { OnApply(); });
  BindAction(*this, wxEVT_BUTTON, kCancelId, [this] { EndModal(wxID_CANCEL); });
  DialogButtonUtils::SetupDialogAccelerators(*this);
}

wxSizer* HeadersDialog::CreateFieldBoxes(int game) {
  const wxString labels[kFieldCount] = {wxS("Switch On"),
                                        wxS("Dup"),
                                        wxS("Mut."),
                                        wxS("Cut"),
                                        GetFieldLabel(kAnyGeneType, "mutability_degree"),
                                        wxS("Sex"),
                                        wxS("Do not express (carry)"),
                                        GetFieldLabel(kAnyGeneType, "expression_variant")};
  auto* sizer = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Select Fields to Modify"));
  auto* grid = new wxFlexGridSizer(3, FromDIP(wxSize(10, 0)));
  for (const Field field : kGrid) {
    // Game 1 gets no carry box and only game 3 gets one for the variant. The spacer keeps the
    // other boxes in place: without it, Cut would slide up into the second row in game 1.
    if ((field == kCarry && game == 1) || (field == kVariant && game != 3)) {
      grid->AddSpacer(0);
      continue;
    }
    m_boxes[field] = new wxCheckBox(sizer->GetStaticBox(), kFirstBoxId + field, labels[field]);
    grid->Add(m_boxes[field], 0, wxALIGN_CENTRE_VERTICAL);
  }
  if (game == 1) m_boxes[kMutability]->Disable();  // its genes have no place for it
  sizer->Add(grid, 0, wxEXPAND | wxALL, FromDIP(10));
  return sizer;
}

wxSizer* HeadersDialog::CreateValueControls(int game) {
  auto* sizer = new wxStaticBoxSizer(wxVERTICAL, this, wxS("New Values"));
  wxWindow* box = sizer->GetStaticBox();
  // Notes the control under its field, for UpdateControlStates, and hands it back with its own
  // type so that it can be stored in the same line.
  const auto of = [this](Field field, auto* control) {
    m_fieldControls[field].push_back(control);
    return control;
  };

  ControlRow first(box);
  wxWindow* stages = CreateChoiceControl(box, wxID_ANY, ToWxArray(GetLifeStageNames(game)));
  m_switchOn = of(kSwitchOn, first.Add(stages, 15));
  m_duplicable = of(kDuplicable, first.AddCheck(wxS("Dup"), 15));
  m_mutable = of(kMutable, first.AddCheck(wxS("Mut."), 15));
  m_mutability = of(kMutability, first.AddNumber(m_boxes[kMutability]->GetLabelText(), wxS("255"), 3, 20));
  m_cut = of(kCut, first.AddCheck(wxS("Cut"), 0));
  for (wxCheckBox* check : {m_duplicable, m_mutable, m_cut}) check->SetValue(true);
  sizer->Add(first.GetSizer(), 0, wxALL, FromDIP(5));

  ControlRow second(box);
  // wxRB_GROUP starts the group that M and F then join. No member keeps this button, because
  // OnApply assumes B when neither M nor F is chosen.
  of(kSex, second.AddRadio(wxS("B"), 5, wxRB_GROUP))->SetValue(true);
  m_male = of(kSex, second.AddRadio(wxS("M"), 5));
  m_female = of(kSex, second.AddRadio(wxS("F"), 15));
  if (m_boxes[kCarry]) m_carry = of(kCarry, second.AddCheck(wxS("Do not express (carry)"), 15));
  if (m_boxes[kVariant])
    m_variant = of(kVariant, second.AddNumber(m_boxes[kVariant]->GetLabelText(), wxS("0"), 1, 0));
  sizer->Add(second.GetSizer(), 0, wxALL, FromDIP(5));
  return sizer;
}

void HeadersDialog::UpdateControlStates() {
  bool anySet = false;
  for (int field = 0; field < kFieldCount; ++field) {
    const bool isSet = IsSet(static_cast<Field>(field));
    for (wxWindow* control : m_fieldControls[field]) control->Enable(isSet);
    anySet = anySet || isSet;
  }
  m_apply->Enable(anySet);
}

// Keeps the value of a field that isn't set.
bool HeadersDialog::ReadNumber(Field field, const wxTextCtrl* text, int maximum, const wxString& name,
                               std::uint8_t& value) {
  // Must come before text is used: m_variant is null in games without that field, which then
  // counts as not set.
  if (!IsSet(field)) return true;
  long number = 0;
  // ToLong fails on empty text and on a number with letters after it, such as 12a. With a maximum
  // of 255, 300 converts but is refused as too large.
  if (!text->GetValue().ToLong(&number) || number < 0 || number > maximum) {
    wxMessageBox(name + wxString::Format(wxS(" must be a number between 0 and %d."), maximum),
                 wxS("Invalid Input"), wxOK | wxICON_ERROR, this);
    return false;
  }
  // Loses nothing as long as callers pass a maximum of 255 or less.
  value = static_cast<std::uint8_t>(number);
  return true;
}

void HeadersDialog::OnApply() {
  // Collected in a local first, so a refused number leaves m_values as it was and the dialog open.
  BulkHeaderEditValues values;
  if (!ReadNumber(kMutability, m_mutability, 255, wxS("Mutability degree"), values.mutabilityValue) ||
      !ReadNumber(kVariant, m_variant, kLastExpressionVariant, wxS("Variant"), values.variantValue))
    return;
  for (int field = 0; field < kFieldCount; ++field)
    values.*kApplyFlags[field] = IsSet(static_cast<Field>(field));
  values.switchOnValue = static_cast<std::uint8_t>(GetChoiceSelection(m_switchOn));
  values.duplicableValue = m_duplicable->GetValue();
  values.mutableValue = m_mutable->GetValue();
  values.cutValue = m_cut->GetValue();
  // B is stored as 0, M as 1 and F as 2.
  values.sexValue = m_male->GetValue() ? 1 : m_female->GetValue() ? 2 : 0;
  values.carryValue = m_carry && m_carry->GetValue();
  m_values = values;
  EndModal(wxID_OK);
}

// Does nothing without a genome or positions. isReset changes only the title and the text of the
// Apply button; the user still ticks the fields to be set.
void EditHeaders(PanelHost& host, const std::vector<std::size_t>& positions, bool isReset) {
  const Genome* genome = host.GetGenome();
  if (!genome || positions.empty()) return;
  try {
    HeadersDialog dialog(host.GetWindow(), *genome, positions.size(), isReset);
    if (dialog.ShowModal() == wxID_OK)
      host.GetUndoManager().Submit(
          std::make_unique<BulkHeaderEditOperation>(host, positions, dialog.GetValues()));
  } catch (const MissingFieldError&) {  // the user knows already
  }
}

}  // namespace

void EditGeneHeaders(PanelHost& host, const std::vector<std::size_t>& positions) {
  EditHeaders(host, positions, false);
}

void ResetAllHeaders(PanelHost& host) {
  const Genome* genome = host.GetGenome();
  // Checked here as well because EditHeaders would return without telling the user.
  if (!genome || genome->GetGeneCount() == 0) {
    wxMessageBox(wxS("Open a genome first."), wxS("No Genome"), wxOK | wxICON_INFORMATION, host.GetWindow());
    return;
  }
  std::vector<std::size_t> positions(genome->GetGeneCount());
  // Lists the positions of all genes in order: 0, 1 and 2 for a genome of three.
  std::iota(positions.begin(), positions.end(), std::size_t{0});
  EditHeaders(host, positions, true);
}
