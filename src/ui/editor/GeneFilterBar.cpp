/*
 * Turns a chosen key and typed text into one query string and hands it to a listener. Typing
 * restarts a timer, so the listener hears a non-empty query after a pause, while emptying the box,
 * or changing the key with text present, reports at once. SetQuery goes the other way and splits a
 * query over the two controls without calling the listener.
 */
#include "ui/editor/GeneFilterBar.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/srchctrl.h>
#include <wx/stattext.h>

#include <utility>

#include "model/queries/GeneFilter.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kPauseMilliseconds = 300;

// The entry without a key must stay at index 0: GetQuery adds a key only for a selection above 0,
// and SetQuery falls back to 0.
wxArrayString GetKeyTexts() {
  wxArrayString texts;
  texts.Add(wxS("(All)"));
  for (const FilterKeyInfo& info : GetFilterKeys()) texts.Add(ToWx(info.form));
  return texts;
}

}  // namespace

GeneFilterBar::GeneFilterBar(wxWindow* parent, Listener onQuery, std::function<void()> onClose)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL, wxS("panel")),
      m_onQuery(std::move(onQuery)) {
  auto* close = new wxButton(this, wxID_ANY, wxS("x"), wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
  close->SetToolTip(wxS("Close filter bar"));
  close->Bind(wxEVT_BUTTON, [onClose](wxCommandEvent&) { onClose(); });

  m_keyChoice = CreateChoiceControl(this, wxID_ANY, GetKeyTexts());
  m_keyChoice->SetMinSize(wxSize(std::max(100, m_keyChoice->GetBestSize().GetWidth()), -1));
  BindChoice(m_keyChoice, [this](wxCommandEvent&) { OnKeyChosen(); });

  m_searchBox = new wxSearchCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, FromDIP(wxSize(300, -1)));
  m_searchBox->SetDescriptiveText(wxS("Search gene descriptions..."));
  m_searchBox->ShowCancelButton(true);
  m_searchBox->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { OnText(); });
  m_searchBox->Bind(wxEVT_SEARCH_CANCEL, [this](wxCommandEvent&) { m_searchBox->Clear(); });
  // The hook sees a key before the control with the focus does, so m_isStepping is set by the time
  // OnKeyChosen runs. Escape is left to the key choice while that has the focus; other keys are
  // skipped so that they still reach their control.
  Bind(wxEVT_CHAR_HOOK, [this, onClose](wxKeyEvent& event) {
    m_isStepping = event.GetEventObject() != m_searchBox && !event.HasAnyModifiers() &&
                   event.IsKeyInCategory(WXK_CATEGORY_NAVIGATION);
    if (event.GetKeyCode() == WXK_ESCAPE && FindFocus() != m_keyChoice)
      onClose();
    else
      event.Skip();
  });

  m_help = new wxStaticText(this, wxID_ANY, wxS(" "), wxDefaultPosition, wxDefaultSize, wxST_ELLIPSIZE_END);
  m_help->SetFont(m_help->GetFont().Italic());
  m_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { m_onQuery(GetQuery()); });

  auto* sizer = new wxBoxSizer(wxHORIZONTAL);
  const wxSizerFlags centred = wxSizerFlags().CentreVertical();
  sizer->Add(close, wxSizerFlags(centred).Border(wxRIGHT, 5));
  sizer->Add(new wxStaticText(this, wxID_ANY, wxS("Filter:")), wxSizerFlags(centred).Border(wxRIGHT, 5));
  sizer->Add(m_keyChoice, wxSizerFlags(centred).Border(wxRIGHT, 5));
  sizer->Add(m_searchBox, wxSizerFlags(centred).Border(wxRIGHT, 10));
  sizer->Add(m_help, wxSizerFlags(1).CentreVertical().Border(wxLEFT, 5));
  SetSizer(sizer);
}

void GeneFilterBar::SetQuery(const wxString& query) {
  m_timer.Stop();
  const int colon = query.Find(':');
  // With "requires:" among the keys, "requires:12" has its colon at 8, so Left(9) finds the key
  // and Mid(9) leaves "12" for the box. Text before a colon that is no key stays in the box with
  // the rest.
  const int key = colon == wxNOT_FOUND
                      ? wxNOT_FOUND
                      : FindChoiceString(m_keyChoice, query.Left(static_cast<std::size_t>(colon) + 1));
  SetChoiceSelection(m_keyChoice, std::max(key, 0));
  // ChangeValue sends no wxEVT_TEXT, so OnText doesn't run and the timer stays stopped.
  m_searchBox->ChangeValue(key == wxNOT_FOUND ? query : query.Mid(static_cast<std::size_t>(colon) + 1));
  ShowHelp();
}

void GeneFilterBar::FocusText() {
  m_searchBox->SetFocus();
  m_searchBox->SelectAll();
}

// Empty as long as nothing is typed, also with a key.
wxString GeneFilterBar::GetQuery() const {
  const wxString text = m_searchBox->GetValue();
  // Trims a copy, to tell whether there is more than blanks; the query itself keeps its spaces.
  if (wxString(text).Trim().empty()) return {};
  return GetChoiceSelection(m_keyChoice) > 0 ? GetChoiceStringSelection(m_keyChoice) + text : text;
}

void GeneFilterBar::ShowHelp() {
  m_help->SetLabelText(ToWx(GetFilterKeyHelp(FromWx(GetChoiceStringSelection(m_keyChoice)))));
  Layout();
}

void GeneFilterBar::OnKeyChosen() {
  ShowHelp();
  if (!GetQuery().empty()) {
    // A pending timer would report the same query a second time.
    m_timer.Stop();
    m_onQuery(GetQuery());
  }
  // Stepping through the keys keeps the focus on the choice; otherwise the user goes on typing
  // behind the present text. The flag is used up here, so it counts for one change.
  if (std::exchange(m_isStepping, false)) return;
  m_searchBox->SetFocus();
  m_searchBox->SetInsertionPointEnd();
}

void GeneFilterBar::OnText() {
  if (!GetQuery().empty()) {
    m_timer.StartOnce(kPauseMilliseconds);
    return;
  }
  m_timer.Stop();
  m_onQuery(wxString());
}
