/*
 * Lets the user tick the fields that a batch edit shall change. The constructor gathers the
 * choices from the registry and from the caller, makes one box for each and lays them out in a
 * grid inside a collapsible pane. Controls are registered afterwards under the key of their field,
 * start disabled and follow the box of that key. Showing other fields hides boxes and builds a new
 * grid, but the boxes themselves stay, and so do their ticks.
 */
#include "ui/dialogs/framework/FieldSelectionPanel.h"

#include <wx/collpane.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>

#include "model/fields/GeneFieldRegistry.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kRowGap = 10;
constexpr int kColumnGap = 5;

// Fields with a control of their own kind, and those that only make sense together, are left to the editors.
bool CanChooseField(const GeneFieldDescriptor& field) {
  const auto isOneOf = [](auto value, auto... others) { return ((value == others) || ...); };
  return field.group != "Header" && field.group != "Location" && field.listed && !field.readOnly &&
         field.getter && field.setter && field.radioGroupKey.empty() &&
         !isOneOf(field.controlType, FieldControlType::SVRuleEditor, FieldControlType::HalfLivesEditor,
                  FieldControlType::None) &&
         !isOneOf(field.valueType, FieldValueType::SVRule, FieldValueType::HalfLivesTable,
                  FieldValueType::Unknown);
}

// The choices keep the order of the registry. The excluded keys apply here only, before the
// caller's extra fields are merged in.
std::vector<FieldChoice> CollectChoices(std::string_view typeName, int game,
                                        const std::vector<std::string>& excludedKeys) {
  const GeneFieldRegistry& registry = GeneFieldRegistry::Instance();
  std::vector<FieldChoice> choices;
  const auto& fields =
      game >= 1 ? registry.GetFieldsForTypeAndGame(typeName, game) : registry.GetFieldsForType(typeName);
  for (const GeneFieldDescriptor* field : fields)
    if (CanChooseField(*field) && std::ranges::find(excludedKeys, field->key) == excludedKeys.end())
      choices.emplace_back(field->key, ToWx(field->label));
  return choices;
}

}  // namespace

FieldSelectionPanel::FieldSelectionPanel(wxWindow* parent, std::string_view typeName, int maxColumns,
                                         const std::vector<FieldChoice>& extraFields,
                                         const std::vector<std::string>& excludedKeys, int game)
    : wxPanel(parent) {
  std::vector<FieldChoice> choices = CollectChoices(typeName, game, excludedKeys);
  for (const FieldChoice& extra : extraFields) {
    const auto same = std::ranges::find(choices, extra.first, &FieldChoice::first);
    if (same == choices.end())
      choices.push_back(extra);
    else
      same->second = extra.second;
  }

  auto* sizer = new wxBoxSizer(wxVERTICAL);
  SetSizer(sizer);
  // Without choices neither the pane nor the grid is made, so the other methods have to cope with
  // both being null.
  if (choices.empty()) {
    sizer->Add(
        new wxStaticText(this, wxID_ANY, wxS("The selected genes have no fields you can edit together.")), 0,
        wxALL, FromDIP(10));
    return;
  }
  m_maxColumns = maxColumns;
  m_pane = new wxCollapsiblePane(this, wxID_ANY, wxS("Select Fields to Modify"));
  sizer->Add(m_pane, 0, wxEXPAND | wxALL, FromDIP(5));
  m_pane->GetPane()->SetSizer(new wxBoxSizer(wxVERTICAL));

  std::vector<wxCheckBox*> boxes;
  for (const auto& [key, label] : choices) {
    auto* box = new wxCheckBox(m_pane->GetPane(), wxID_ANY, wxString());
    // SetLabelText shows an ampersand in a label as it is; the constructor of the box would take
    // it for a keyboard mnemonic.
    box->SetLabelText(label);
    // The key is copied, since the list of choices ends with the constructor. The controls are
    // looked up at each click, so those registered later are reached too.
    box->Bind(wxEVT_CHECKBOX, [this, key = key](wxCommandEvent& event) {
      for (wxWindow* control : m_fieldControls[key]) control->Enable(event.IsChecked());
    });
    m_checkBoxes[key] = box;
    boxes.push_back(box);
  }
  ArrangeBoxes(boxes);
  m_pane->Expand();
}

void FieldSelectionPanel::ArrangeBoxes(const std::vector<wxCheckBox*>& boxes) {
  wxSizer* sizer = m_pane->GetPane()->GetSizer();
  // Clear detaches the boxes without deleting them, so that they can join another sizer; Remove
  // then deletes the old grid. The grid is the only item of the pane's sizer, hence index 0.
  if (m_grid) {
    m_grid->Clear();
    sizer->Remove(0);
  }
  // No more columns than boxes, and at least one: with a maximum of 3, two boxes get 2 columns,
  // seven get 3 and none get 1.
  const int columns = std::clamp<int>(static_cast<int>(boxes.size()), 1, std::max(m_maxColumns, 1));
  m_grid = new wxFlexGridSizer(columns, FromDIP(wxSize(kColumnGap, kRowGap)));
  for (wxCheckBox* box : boxes) m_grid->Add(box, 0, wxALIGN_CENTRE_VERTICAL);
  sizer->Add(m_grid, 0, wxALL, FromDIP(10));
}

bool FieldSelectionPanel::OffersField(std::string_view fieldKey) const {
  const auto box = m_checkBoxes.find(fieldKey);
  return box != m_checkBoxes.end() && box->second->IsShown();
}

bool FieldSelectionPanel::IsFieldSelected(std::string_view fieldKey) const {
  const auto box = m_checkBoxes.find(fieldKey);
  return box != m_checkBoxes.end() && box->second->GetValue();
}

void FieldSelectionPanel::RegisterFieldControl(std::string_view fieldKey, wxWindow* control) {
  if (!control) return;
  m_fieldControls[std::string(fieldKey)].push_back(control);
  control->Disable();
}

void FieldSelectionPanel::SetFocus() {
  // The grid can be empty when none of the wanted keys has a box. A plain 0 would also fit the
  // overloads of GetItem that take a pointer.
  if (m_grid && !m_grid->IsEmpty()) m_grid->GetItem(std::size_t{0})->GetWindow()->SetFocus();
}

void FieldSelectionPanel::ShowOnlyFields(const std::vector<std::string>& fieldKeys) {
  if (!m_pane) return;
  std::vector<wxCheckBox*> boxes;
  for (const auto& [key, box] : m_checkBoxes) {
    box->Show(fieldKeys.empty());
    if (fieldKeys.empty()) boxes.push_back(box);
  }
  // The boxes stand in the order of the given keys, and a key without a box is passed over.
  for (const std::string& key : fieldKeys) {
    const auto box = m_checkBoxes.find(key);
    if (box == m_checkBoxes.end()) continue;
    box->second->Show();
    boxes.push_back(box->second);
  }
  ArrangeBoxes(boxes);
  // From the inside out, since a changed number of rows changes the height of everything around
  // the grid.
  m_pane->GetPane()->Layout();
  m_pane->Layout();
  Layout();
  GetParent()->Layout();
}
