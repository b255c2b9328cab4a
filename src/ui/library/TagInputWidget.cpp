/*
 * Turns typed text into tags, each with a button that removes it, and offers known tags in a popup
 * below the text box. Text is normalized before CreateTagChip stores it and adds its button. The
 * tags and the items of the chip sizer must stay in the same order, because RemoveTag finds the
 * button by the position of its tag. Changes to the tags end in UpdateMinHeight, which fits the
 * dialog to the rows of buttons. OnKey steers the list from the text box, which keeps the
 * keyboard.
 */
#include "ui/library/TagInputWidget.h"

#include <gtk/gtk.h>
#include <wx/button.h>
#include <wx/listbox.h>
#include <wx/popupwin.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>
#include <wx/wrapsizer.h>

#include <algorithm>

#include "ui/library/SnippetTexts.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/LetterCase.h"

namespace {

constexpr int kGap = 4;

// Cuts blanks at both ends and lowers the letters: "  Red Hair\n" starts at 2 and ends at 9, which
// gives the 8 characters "red hair". Nothing but blanks gives an empty string, which the callers
// that add tags leave out. Tags are compared exactly, so they must be stored in this form.
std::string NormalizeTag(std::string_view tag) {
  constexpr std::string_view kSpaces = " \t\r\n";
  const std::size_t start = tag.find_first_not_of(kSpaces);
  return start == tag.npos ? std::string()
                           : ToLowerAscii(tag.substr(start, tag.find_last_not_of(kSpaces) + 1 - start));
}

}  // namespace

TagInputWidget::TagInputWidget(wxWindow* parent, int id) : wxPanel(parent, id) {
  m_text = new wxTextCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, wxTE_PROCESS_ENTER);
  m_text->SetHint(wxS("Type tag and press Enter to add..."));
  m_chips = new wxPanel(this);
  m_chips->SetSizer(new wxWrapSizer(wxHORIZONTAL, 0));
  auto* column = new wxBoxSizer(wxVERTICAL);
  column->Add(m_text, 0, wxEXPAND | wxALL, FromDIP(2));
  column->Add(m_chips, 1, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(2));
  SetSizer(column);

  m_popup = new wxPopupWindow(this, wxBORDER_SIMPLE);
  m_list = new wxListBox(m_popup, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(200, 150)));

  m_text->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { UpdateSuggestions(); });
  m_text->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { TakeTypedText(); });
  m_text->Bind(wxEVT_CHAR_HOOK, &TagInputWidget::OnKey, this);  // the dialog would take Escape for itself
  m_text->Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
    event.Skip();
    // Waits until the focus has arrived at its new place. A click into the list also takes it from
    // the text box, and must not close the popup before the choice is made.
    CallAfter([this] {
      if (!m_list->HasFocus() && !m_text->HasFocus()) HideSuggestions();
    });
  });
  m_list->Bind(wxEVT_LISTBOX_DCLICK,
               [this](wxCommandEvent& event) { AcceptSuggestion(event.GetSelection()); });
  UpdateMinHeight();
}

void TagInputWidget::AddTag(const std::string& text) {
  const std::string tag = NormalizeTag(text);
  if (tag.empty() || std::ranges::count(m_tags, tag) > 0) return;
  CreateTagChip(tag);
  UpdateMinHeight();
}

void TagInputWidget::SetTags(const std::vector<std::string>& tags) {
  m_tags.clear();
  m_chips->GetSizer()->Clear(true);
  for (const std::string& tag : tags)
    if (const std::string normalized = NormalizeTag(tag); !normalized.empty()) CreateTagChip(normalized);
  UpdateMinHeight();
}

void TagInputWidget::SetAvailableTags(const std::set<std::string>& tags) {
  m_suggestions.clear();
  for (const std::string& tag : tags) m_suggestions.insert(NormalizeTag(tag));
}

void TagInputWidget::CreateTagChip(const std::string& tag) {
  m_tags.push_back(tag);
  auto* chip = new wxButton(m_chips, wxID_ANY, wxControl::EscapeMnemonics(ShortText(tag) + wxS(" x")),
                            wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT | wxBORDER_NONE);
  chip->SetToolTip(wxS("Click to remove tag"));
  FollowTheme(*chip, [chip] { chip->SetBackgroundColour(AdjustColourForTheme(wxColour(220, 220, 220))); });
  // Later, because the button goes with its tag.
  chip->Bind(wxEVT_BUTTON, [this, tag](wxCommandEvent&) { CallAfter([this, tag] { RemoveTag(tag); }); });
  m_chips->GetSizer()->Add(chip, 0, wxALIGN_CENTRE_VERTICAL | wxTOP | wxRIGHT, FromDIP(kGap));
}

void TagInputWidget::RemoveTag(const std::string& tag) {
  const auto place = std::ranges::find(m_tags, tag);
  if (place == m_tags.end()) return;
  // Taken before the erase, which makes the iterator invalid.
  const auto position = static_cast<std::size_t>(place - m_tags.begin());
  m_tags.erase(place);
  // The pressed button may have the focus, so it moves away before the button is destroyed.
  m_text->SetFocus();
  // Destroying the window also takes its item out of the sizer, so the positions fit m_tags again.
  m_chips->GetSizer()->GetItem(position)->GetWindow()->Destroy();
  UpdateMinHeight();
}

void TagInputWidget::TakeTypedText() {
  const wxString text = m_text->GetValue();
  if (wxString(text).Trim().empty()) return;
  AddTag(FromWx(text));
  // ChangeValue sends no text event, so UpdateSuggestions doesn't run and the list has to be
  // hidden here.
  m_text->ChangeValue(wxString());
  HideSuggestions();
}

void TagInputWidget::UpdateSuggestions() {
  const std::string typed = FromWx(m_text->GetValue().Lower().Trim());
  wxArrayString matches;
  for (const std::string& tag : m_suggestions)
    if (!typed.empty() && tag.starts_with(typed) && std::ranges::count(m_tags, tag) == 0)
      matches.push_back(ToWx(tag));
  if (matches.empty()) return HideSuggestions();

  m_list->Set(matches);
  // As high as its rows, up to a limit: with characters 16 pixels high and no scaling, a row takes
  // 24, so 3 matches need 3 * 24 + 8 = 80 pixels, while 10 would need 248 and get 150.
  const int rowHeight = m_list->GetCharHeight() + FromDIP(8);
  const int height =
      std::min(rowHeight * static_cast<int>(matches.size()) + FromDIP(8), std::max(FromDIP(150), rowHeight));
  const wxSize size(m_text->GetSize().x, height);
  m_popup->SetSize(size);
  m_list->SetSize(size);
  m_popup->Move(m_text->GetScreenPosition() + wxPoint(0, m_text->GetSize().y));
  if (!m_popup->IsShown()) {
    m_popup->Show();
    // Else the dialog keeps the mouse from it. Before the window is shown for the first time, this would keep
    // the keyboard from the text box.
    GtkWindow* window = GTK_WINDOW(m_popup->GetHandle());
    if (!gtk_window_has_group(window)) {
      GtkWindowGroup* group = gtk_window_group_new();
      gtk_window_group_add_window(group, window);
      // The window keeps its own reference to the group, so the one from creating it is given
      // back.
      g_object_unref(group);
    }
  }
  m_list->SetSelection(wxNOT_FOUND);  // the desktop selects the first one
}

void TagInputWidget::AcceptSuggestion(int position) {
  if (position < 0 || position >= static_cast<int>(m_list->GetCount())) return;
  AddTag(FromWx(m_list->GetString(static_cast<unsigned>(position))));
  m_text->ChangeValue(wxString());
  HideSuggestions();
  m_text->SetFocus();
}

void TagInputWidget::HideSuggestions() {
  if (m_popup->IsShown()) m_popup->Hide();
}

void TagInputWidget::OnKey(wxKeyEvent& event) {
  const int selected = m_list->GetSelection();
  const int last = static_cast<int>(m_list->GetCount()) - 1;
  // While the popup is hidden, 0 matches none of the keys below and the event goes on, so Escape
  // still reaches the dialog.
  const int key = m_popup->IsShown() ? event.GetKeyCode() : 0;
  if (key == WXK_ESCAPE)
    HideSuggestions();
  else if (key == WXK_UP)
    m_list->SetSelection(std::max(selected - 1, 0));
  else if (key == WXK_DOWN)
    m_list->SetSelection(std::min(selected + 1, last));
  else if ((key == WXK_RETURN || key == WXK_NUMPAD_ENTER) && selected >= 0)
    AcceptSuggestion(selected);
  else
    event.Skip();
}

// The rows of tags make the dialog higher or lower; it stays as wide as it is.
void TagInputWidget::UpdateMinHeight() {
  constexpr int kUsualWidth = 460;
  // Before the first layout the widget has no useful width yet, so a usual one is assumed.
  const int width = GetSize().x > FromDIP(100) ? GetSize().x - FromDIP(kGap) : FromDIP(kUsualWidth);
  int x = 0, rows = 0, rowHeight = 0;
  for (const wxSizerItem* item : m_chips->GetSizer()->GetChildren()) {
    const wxSize size = item->GetWindow()->GetBestSize() + FromDIP(wxSize(kGap, kGap));
    // Counts the rows as the buttons wrap: with a width of 460, buttons of 200 and 180 reach 380,
    // and one of 120 would end at 500, so it starts a second row.
    if (rows == 0 || x + size.x > width) {
      ++rows;
      x = 0;
    }
    x += size.x;
    rowHeight = std::max(rowHeight, size.y);
  }
  m_chips->SetMinSize(wxSize(-1, rows * rowHeight));
  wxWindow* dialog = wxGetTopLevelParent(this);
  InvalidateBestSize();
  // The constructor comes here too, when the dialog may have no sizer yet; then only the minimum
  // height of the chips is set.
  if (dialog->GetSizer()) {
    const wxSize before = dialog->GetClientSize();
    dialog->SetClientSize(before.x, std::max(dialog->GetSizer()->CalcMin().y, dialog->GetMinClientSize().y));
    dialog->Layout();
  }
  m_chips->Layout();
}
