/*
 * Hides behind one set of calls which class of list control is on the screen.
 * CreateChoiceControlWithSelection reads the preference and builds the matching control; later
 * calls go through FindItems, which casts the window to the wxItemContainer that the classes
 * share, and do nothing or give an empty answer when that fails. No state is kept here: entries
 * and selection live in the control. Index checks sit in SetChoiceSelection and GetChoiceString,
 * so callers may pass on wxNOT_FOUND.
 */
#include "ui/widgets/ChoiceControls.h"

#include <wx/wupdlock.h>

#include "ui/settings/Preferences.h"
#include "ui/widgets/FastVirtualComboBox.h"
#include "ui/widgets/ToWx.h"

namespace {

// wxComboBox is a kind of wxChoice in this toolkit.
wxItemContainer* FindItems(const wxWindow* control) {
  // The const is cast away so that readers and writers share one lookup; functions that take a
  // const window only read through the result.
  auto* window = const_cast<wxWindow*>(control);
  if (auto* choice = dynamic_cast<wxChoice*>(window)) return choice;
  return dynamic_cast<FastVirtualComboBox*>(window);
}

bool IsNativeChoice(const wxWindow* control) {
  return dynamic_cast<const wxChoice*>(control) && !dynamic_cast<const wxComboBox*>(control);
}

template <typename Texts>
wxArrayString ToWxTexts(const Texts& texts) {
  wxArrayString result;
  result.reserve(texts.size());
  for (const std::string_view text : texts) result.push_back(ToWx(text));
  return result;
}

}  // namespace

wxWindow* CreateChoiceControl(wxWindow* parent, wxWindowID id, const wxArrayString& items) {
  return CreateChoiceControlWithSelection(parent, id, items, 0);
}

wxWindow* CreateChoiceControlWithSelection(wxWindow* parent, wxWindowID id, const wxArrayString& items,
                                           int selection) {
  const int kind = Preferences::GetOptions().comboBoxImplementation;
  if (kind == 1) {
    auto* box = new FastVirtualComboBox;
    // Create appends the items and sets the selection itself, so this branch returns before the
    // call below.
    box->Create(parent, id, items, selection);
    return box;
  }
  wxWindow* control;
  if (kind == 2)
    control = new wxComboBox(parent, id, wxString(), wxDefaultPosition, wxDefaultSize, items, wxCB_READONLY);
  else
    control = new wxChoice(parent, id, wxDefaultPosition, wxDefaultSize, items);
  // Neither constructor takes a selection, so it is set here.
  SetChoiceSelection(control, selection);
  return control;
}

int GetChoiceSelection(const wxWindow* control) {
  const wxItemContainer* items = FindItems(control);
  return items ? items->GetSelection() : wxNOT_FOUND;
}

void SetChoiceSelection(wxWindow* control, int index) {
  wxItemContainer* items = FindItems(control);
  if (!items) return;
  // The sign is tested first, because -1 as unsigned would be a huge number. With 3 entries, 0 to
  // 2 pass and 3 becomes wxNOT_FOUND.
  const bool exists = index >= 0 && static_cast<unsigned>(index) < items->GetCount();
  items->SetSelection(exists ? index : wxNOT_FOUND);
}

void AppendChoiceItem(wxWindow* control, const wxString& text) {
  if (wxItemContainer* items = FindItems(control)) items->Append(text);
}

void ClearChoiceItems(wxWindow* control) {
  if (wxItemContainer* items = FindItems(control)) items->Clear();
}

void SetChoiceItems(wxWindow* control, const wxArrayString& texts) {
  wxItemContainer* items = FindItems(control);
  if (!items) return;
  // The other controls are emptied and refilled, so their selection is lost and a caller that
  // needs one must set it again.
  if (!IsNativeChoice(control)) {
    items->Clear();
    if (!texts.empty()) items->Append(texts);
    return;
  }
  // In place, so that the selection stays and the control isn't built anew.
  wxWindowUpdateLocker frozen(control);
  while (items->GetCount() > texts.size()) items->Delete(items->GetCount() - 1);
  // The smaller of the old and the new count. When A, B, C become A, X, the loop above deletes C,
  // this is 2, only B is rewritten and nothing is appended.
  const unsigned kept = items->GetCount();
  for (unsigned i = 0; i < kept; ++i)
    if (items->GetString(i) != texts[i]) items->SetString(i, texts[i]);
  // The test also keeps &texts[kept] inside the array. With 2 entries kept out of 5 texts,
  // texts[2] to texts[4] are appended.
  if (kept < texts.size()) items->Append(wxArrayString(texts.size() - kept, &texts[kept]));
}

unsigned GetChoiceCount(const wxWindow* control) {
  const wxItemContainer* items = FindItems(control);
  return items ? items->GetCount() : 0;
}

wxString GetChoiceString(const wxWindow* control, int index) {
  const wxItemContainer* items = FindItems(control);
  const bool exists = items && index >= 0 && static_cast<unsigned>(index) < items->GetCount();
  return exists ? items->GetString(static_cast<unsigned>(index)) : wxString();
}

wxString GetChoiceStringSelection(const wxWindow* control) {
  return GetChoiceString(control, GetChoiceSelection(control));
}

int FindChoiceString(const wxWindow* control, const wxString& text) {
  const wxItemContainer* items = FindItems(control);
  return items ? items->FindString(text, false) : wxNOT_FOUND;
}

void SelectChoiceItemByText(wxWindow* control, const std::string& text) {
  const wxItemContainer* items = FindItems(control);
  // An empty text isn't looked up, so it can't select an entry that is blank.
  const int index = items && !text.empty() ? items->FindString(ToWx(text), true) : wxNOT_FOUND;
  if (index != wxNOT_FOUND) SetChoiceSelection(control, index);
}

void SetChemicalComboSelection(wxWindow* control, int index) {
  if (dynamic_cast<FastChemicalComboBox*>(control) || dynamic_cast<wxComboBox*>(control))
    SetChoiceSelection(control, index);
}

// More than a getter: a wxComboBox without a selection is sent a focus event first. ProcessEvent
// runs the handlers before it returns, so the last line sees a selection they have made.
int GetChemicalComboSelection(wxWindow* control) {
  if (dynamic_cast<FastChemicalComboBox*>(control)) return GetChoiceSelection(control);
  auto* box = dynamic_cast<wxComboBox*>(control);
  if (!box) return wxNOT_FOUND;
  if (box->GetSelection() == wxNOT_FOUND) {
    // A handler of the dialog may turn typed text into a selection when the focus leaves.
    wxFocusEvent event(wxEVT_KILL_FOCUS, box->GetId());
    event.SetEventObject(box);
    box->GetEventHandler()->ProcessEvent(event);
  }
  return box->GetSelection();
}

wxArrayString ToWxArray(const std::vector<std::string>& texts) {
  return ToWxTexts(texts);
}

wxArrayString ToWxArray(NameList names) {
  return ToWxTexts(names);
}
