/*
 * Adds search by letter, theme colours and row drawing to the toolkit's owner-drawn combo box.
 * Opening the list registers the control as a filter for the program's events; closing or
 * destroying it takes the filter away. In between, FilterEvent turns typed keys into selections,
 * which send no event. m_toldSelection remembers what the dialog last heard, and TellSelection
 * reports a difference after the list has closed. An object is made with the default constructor
 * and then needs Create.
 */
#include "ui/widgets/FastVirtualComboBox.h"

#include <wx/dcclient.h>
#include <wx/renderer.h>
#include <wx/settings.h>
#include <wx/time.h>

#include "model/queries/ChoiceTexts.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ThemeColours.h"

namespace {

// The same letter typed again within this time goes on to the next match; later it starts from the
// top.
constexpr int kRepeatMilliseconds = 1000;
constexpr int kTextIndent = 3;

int ToUpperKey(wxUniChar character) {
  return wxToupper(character);
}

}  // namespace

FastVirtualComboBox::~FastVirtualComboBox() {
  // First, because hiding the list sends the event that would remove the filter again.
  RemoveFilterOnce();
  if (IsPopupShown()) HidePopup();
}

bool FastVirtualComboBox::Create(wxWindow* parent, wxWindowID id, const wxArrayString& items, int selection) {
  if (!wxOwnerDrawnComboBox::Create(parent, id, wxString(), wxDefaultPosition, wxDefaultSize, 0, nullptr,
                                    wxCB_READONLY, wxDefaultValidator, wxS("comboBox")))
    return false;
  SetFont(parent->GetFont());
  FollowTheme(*this, [this] { ApplyColours(); });
  if (!items.empty()) Append(items);
  SetChoiceSelection(this, selection);
  Bind(wxEVT_COMBOBOX_DROPDOWN, &FastVirtualComboBox::OnDropDown, this);
  Bind(wxEVT_COMBOBOX_CLOSEUP, &FastVirtualComboBox::OnCloseUp, this);
  return true;
}

bool FastVirtualComboBox::CreateFromUtf8(wxWindow* parent, const std::vector<std::string>& items,
                                         int selection) {
  return Create(parent, wxID_ANY, ToWxArray(items), selection);
}

void FastVirtualComboBox::ApplyColours() {
  SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOW));
  SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOWTEXT));
  Refresh();
}

void FastVirtualComboBox::OnDropDown(wxCommandEvent& event) {
  // wxWidgets chains filters through the filter object itself, so one must not be added twice, nor
  // destroyed while it is in the chain. The flag keeps adding and removing in pairs.
  if (!m_filterInstalled) wxEvtHandler::AddFilter(this);
  m_filterInstalled = true;
  // The value that TellSelection compares with: 2 on opening and 2 on closing sends nothing, 2 and
  // then 5 sends one event.
  m_toldSelection = GetSelection();
  event.Skip();
}

void FastVirtualComboBox::OnCloseUp(wxCommandEvent& event) {
  RemoveFilterOnce();
  // Twice, to come behind the event that the toolkit queues after this one when an entry was chosen.
  CallAfter([this] { CallAfter(&FastVirtualComboBox::TellSelection); });
  event.Skip();
}

void FastVirtualComboBox::RemoveFilterOnce() {
  if (m_filterInstalled) wxEvtHandler::RemoveFilter(this);
  m_filterInstalled = false;
}

// Typed letters select without an event; the dialog hears of it once, when the list is closed.
void FastVirtualComboBox::TellSelection() {
  const int selection = GetSelection();
  if (selection == m_toldSelection || IsPopupShown()) return;
  wxCommandEvent event(wxEVT_COMBOBOX, GetId());
  event.SetEventObject(this);
  event.SetInt(selection);
  event.SetString(GetValue());
  // This passes through TryBefore, which records the selection as told.
  ProcessWindowEvent(event);
}

bool FastVirtualComboBox::TryBefore(wxEvent& event) {
  // The toolkit takes Alt+O for a search for "o"; here it presses the OK button.
  if (event.GetEventType() == wxEVT_KEY_DOWN || event.GetEventType() == wxEVT_CHAR) {
    const auto& key = static_cast<wxKeyEvent&>(event);
    // GetUnicodeKey is 0 for keys without a character, so Alt+Down still reaches the toolkit.
    // Returning true keeps the key from the toolkit's handlers, while Skip marks it as not used
    // up.
    if (key.AltDown() && key.GetUnicodeKey() > WXK_SPACE) {
      event.Skip();
      return true;
    }
  }
  // When the toolkit reports a chosen entry itself, the selection counts as told from here on, so
  // TellSelection doesn't report it again.
  if (event.GetEventType() == wxEVT_COMBOBOX && event.GetEventObject() == this)
    m_toldSelection = GetSelection();
  return wxOwnerDrawnComboBox::TryBefore(event);
}

int FastVirtualComboBox::FilterEvent(wxEvent& event) {
  const wxEventType type = event.GetEventType();
  if ((type != wxEVT_KEY_DOWN && type != wxEVT_CHAR_HOOK) || !IsPopupWindowState(Visible)) return Event_Skip;

  // Keys of other windows are none of our business.
  wxWindow* window = wxDynamicCast(event.GetEventObject(), wxWindow);
  while (window && window != this && window != GetPopupWindow()) window = window->GetParent();
  // The cast holds because the first test lets through only two types of event, both of which are
  // key events.
  const auto& key = static_cast<wxKeyEvent&>(event);
  if (type == wxEVT_CHAR_HOOK) {
    // Else the dialog around the list takes it for Cancel, and typed values are lost.
    if (!window || key.GetKeyCode() != WXK_ESCAPE) return Event_Skip;
    // Closes the list with the usual close-up event, so OnCloseUp still runs and a selection made
    // by typing reaches the dialog.
    Dismiss();
    return Event_Processed;
  }
  // HasModifiers ignores Shift, so a capital searches too. Enter lies below 32 and the arrow keys
  // above 126, so they go on to the list.
  if (!window || key.HasModifiers() || key.GetKeyCode() < 32 || key.GetKeyCode() > 126) return Event_Skip;
  return SelectByKey(ToUpperKey(key.GetKeyCode()));
}

// Searches from the start, or from behind the last hit for a repeated key, and then wraps around.
// With Ant, Bee, Asp, typing A three times quickly selects 0, then 2, then 0 again.
int FastVirtualComboBox::SelectByKey(int key) {
  const wxLongLong now = wxGetLocalTimeMillis();
  const int count = static_cast<int>(GetCount());
  const bool repeated = key == m_lastTypedKey && now - m_lastTypedTime < kRepeatMilliseconds;
  const int start = repeated ? m_lastTypedIndex + 1 : 0;

  int found = FindByKey(key, start, count);
  // The list may have become shorter since the last hit, so the start is limited to the count.
  if (found < 0) found = FindByKey(key, 0, std::min(start, count));
  if (found < 0) {
    wxBell();
    // A key without a match is used up too, and the last hit stays remembered.
    return Event_Processed;
  }
  SetSelection(found);
  m_lastTypedKey = key;
  m_lastTypedIndex = found;
  m_lastTypedTime = now;
  return Event_Processed;
}

int FastVirtualComboBox::FindByKey(int key, int from, int to) const {
  for (int i = from; i < to; ++i) {
    const wxString text = GetString(i);
    if (!text.empty() && ToUpperKey(text[0]) == key) return i;
  }
  return wxNOT_FOUND;
}

void FastVirtualComboBox::OnDrawItem(wxDC& dc, const wxRect& rect, int item, int flags) const {
  // The closed field is drawn with a negative item when nothing is selected.
  if (item < 0) return;
  // PAINTING_CONTROL marks the closed field as opposed to a row of the list. The field keeps the
  // plain colours and gets a focus rectangle at the end instead.
  const bool selected = (flags & wxODCB_PAINTING_SELECTED) && !(flags & wxODCB_PAINTING_CONTROL);
  const auto colour = [&](wxSystemColour inList, wxSystemColour plain) {
    return wxSystemSettings::GetColour(selected ? inList : plain);
  };
  dc.SetPen(*wxTRANSPARENT_PEN);
  dc.SetBrush(colour(wxSYS_COLOUR_HIGHLIGHT, wxSYS_COLOUR_WINDOW));
  dc.DrawRectangle(rect);

  dc.SetFont(GetFont());
  dc.SetTextForeground(
      colour(wxSYS_COLOUR_HIGHLIGHTTEXT, IsEnabled() ? wxSYS_COLOUR_WINDOWTEXT : wxSYS_COLOUR_GRAYTEXT));
  const wxString text = GetString(static_cast<unsigned>(item));
  // Centred by height: a text 14 high in a row 20 high starts 3 below the top.
  dc.DrawText(text, rect.x + kTextIndent, rect.y + (rect.height - dc.GetTextExtent(text).y) / 2);
  constexpr int kFocused = wxODCB_PAINTING_CONTROL | wxODCB_PAINTING_SELECTED;
  if ((flags & kFocused) == kFocused)
    wxRendererNative::Get().DrawFocusRect(const_cast<FastVirtualComboBox*>(this), dc, rect);
}

// One height serves all rows, so the index is ignored. It is measured on first use and again when
// the font differs; a text 16 high gives rows of 20.
wxCoord FastVirtualComboBox::OnMeasureItem(size_t) const {
  if (m_itemHeight < 0 || m_itemHeightFont != GetFont()) {
    m_itemHeightFont = GetFont();
    wxClientDC dc(const_cast<FastVirtualComboBox*>(this));
    dc.SetFont(m_itemHeightFont);
    m_itemHeight = dc.GetTextExtent(wxS("Mg")).y + 4;
  }
  return m_itemHeight;
}

FastChemicalComboBox* CreateFastChemicalComboBox(wxWindow* parent, int selection,
                                                 const wxArrayString* chemicals) {
  auto* picker = new FastChemicalComboBox;
  if (chemicals)
    picker->Create(parent, wxID_ANY, *chemicals, selection);
  else
    picker->CreateFromUtf8(parent, BuildChemicalChoices(nullptr), selection);
  return picker;
}
