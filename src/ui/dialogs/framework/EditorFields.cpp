/*
 * Passes loading, saving and checking on to the fields of one editor and keeps dependent fields
 * consistent. A field that follows another shares its group, and the group decides what is
 * reloaded or saved together. A user's choice comes back through the callbacks set in Add,
 * restarts the lists that depend on it, and only then reaches the editor.
 */
#include "ui/dialogs/framework/EditorFields.h"

#include <algorithm>
#include <set>

#include "ui/dialogs/framework/FieldSelectionPanel.h"

EditorField& EditorFields::Add(const GeneFieldDescriptor* descriptor, std::string_view key,
                               FieldOptions options) {
  // Each field lives in its own allocation, so the returned reference stays valid when the vector
  // grows. The constructor is private, hence the plain new instead of make_unique.
  m_fields.emplace_back(new EditorField(descriptor, std::string(key), std::move(options), m_findGene));
  EditorField& field = *m_fields.back();
  if (field.m_options.group.empty()) field.m_options.group = FindGroup(field);
  field.m_onMoved = [this](EditorField&) { m_onChange(); };
  field.m_onChosen = [this](EditorField& chosen, int lastValue) { OnChosen(chosen, lastValue); };
  return field;
}

// The followed field must have been added earlier, or the new field gets its own key as group.
// Groups pass down a chain: if C follows B and B follows A, C finds A's group already stored in B.
std::string EditorFields::FindGroup(const EditorField& field) const {
  for (const auto& other : m_fields)
    if (other->m_key == field.m_options.follows) return other->m_options.group;
  return field.m_key;
}

void EditorFields::OnChosen(EditorField& field, int lastValue) {
  const auto& meaning = field.m_options.meaning;
  // With a meaning that maps both 1 and 7 to 1, changing from 1 to 7 leaves the followers alone.
  // They restart before onChange, so that it sees their new entries.
  if (!meaning || meaning(field.GetValue()) != meaning(lastValue)) RestartFollowers(field);
  if (field.m_options.onChange) field.m_options.onChange();
  m_onChange();
}

// Goes down the whole chain, so follows must never form a circle, or the recursion would not end.
void EditorFields::RestartFollowers(const EditorField& field) {
  for (const auto& other : m_fields)
    if (other->m_options.follows == field.m_key) {
      other->RestartList();
      RestartFollowers(*other);
    }
}

void EditorFields::Load(const Gene& gene) {
  for (const auto& field : m_fields) field->Load(gene);
}

void EditorFields::LoadNeutral(const Gene& gene) {
  for (const auto& field : m_fields)
    if (field->m_options.neutral)
      field->LoadNeutral();
    else
      field->Load(gene);
}

void EditorFields::Follow(const Gene& gene) {
  std::set<std::string> changed;
  // Groups are collected before anything is loaded, so an unchanged field is reloaded too when a
  // later one of its group differs.
  for (const auto& field : m_fields)
    if (field->ReadGene(gene) != field->m_inGene) changed.insert(field->m_options.group);
  for (const auto& field : m_fields)
    if (changed.contains(field->m_options.group)) field->Load(gene);
}

void EditorFields::Save(Gene& gene, const IsSelected& isSelected) const {
  for (const auto& field : m_fields)
    if (field->m_shown && isSelected(field->m_options.group)) field->Save(gene);
}

void EditorFields::RefreshLists() {
  for (const auto& field : m_fields) field->RefreshList();
}

EditorField* EditorFields::Commit() {
  // Every shown field is checked before the first is committed, so one wrong number leaves all of
  // them uncommitted.
  for (const auto& field : m_fields)
    if (field->m_shown && field->IsMistyped()) return field.get();
  for (const auto& field : m_fields) field->Commit();
  return nullptr;
}

void EditorFields::RegisterControls(const std::vector<FieldSelectionPanel*>& panels) {
  // From here on UpdateStates ignores enabledIf, which would otherwise override the ticks.
  m_ticked = true;
  for (const auto& field : m_fields)
    for (wxWindow* control : field->GetControls()) {
      control->Disable();
      for (FieldSelectionPanel* panel : panels)
        if (panel->OffersField(field->m_options.group))
          panel->RegisterFieldControl(field->m_options.group, control);
    }
}

bool EditorFields::UpdateStates() {
  bool layoutChanged = false;
  for (const auto& field : m_fields) {
    const FieldOptions& options = field->m_options;
    if (options.enabledIf && !m_ticked)
      for (wxWindow* control : field->GetControls()) control->Enable(options.enabledIf());
    if (!options.shownIf || options.shownIf() == field->m_shown) continue;
    field->Show(!field->m_shown);
    layoutChanged = true;
  }
  return layoutChanged;
}
