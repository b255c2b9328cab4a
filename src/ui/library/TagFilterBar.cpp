/*
 * Shows tags as toggle buttons in a scrolled strip, with an arrow at each end when the row is
 * wider than the bar. The selection lives in m_selected, not in the buttons: a press changes the
 * set, ShowSelection paints the buttons from it, and then the handler is told. SetTagCounts makes
 * the buttons anew but keeps the selection, so a selected tag can lose its button and is shown
 * pressed when it gets one again. SetSelectedTags repaints without calling the handler.
 */
#include "ui/library/TagFilterBar.h"

#include <wx/button.h>
#include <wx/scrolwin.h>
#include <wx/sizer.h>
#include <wx/tglbtn.h>
#include <wx/wupdlock.h>

#include <algorithm>
#include <utility>

#include "ui/library/SnippetTexts.h"
#include "ui/widgets/ThemeColours.h"

namespace {

constexpr int kScrollUnit = 10;
constexpr int kScrollStep = 100;
constexpr int kGap = 2;

}  // namespace

TagFilterBar::TagFilterBar(wxWindow* parent) : wxPanel(parent) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  const auto addArrow = [&](int side, const wxString& label) {
    m_arrows[side] =
        new wxButton(this, wxID_ANY, label, wxDefaultPosition, FromDIP(wxSize(28, -1)), wxBU_EXACTFIT);
    m_arrows[side]->Bind(wxEVT_BUTTON, [this, side](wxCommandEvent&) {
      ScrollBy(FromDIP(side == 0 ? -kScrollStep : kScrollStep));
    });
    m_arrows[side]->Hide();
    row->Add(m_arrows[side], 0, wxALIGN_CENTRE_VERTICAL | (side == 0 ? wxRIGHT : wxLEFT), FromDIP(kGap));
  };
  addArrow(0, wxS("<"));
  m_strip = new wxScrolledWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxHSCROLL);
  m_strip->ShowScrollbars(wxSHOW_SB_NEVER, wxSHOW_SB_NEVER);
  m_strip->SetScrollRate(kScrollUnit, 0);
  m_row = new wxPanel(m_strip);
  m_row->SetSizer(new wxBoxSizer(wxHORIZONTAL));
  row->Add(m_strip, 1, wxEXPAND);
  addArrow(1, wxS(">"));
  SetSizer(row);
  Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    event.Skip();
    UpdateScrollButtons();
  });
  // The strip moves only after this handler has skipped the event, so the arrows are updated
  // later, from the new position.
  m_strip->Bind(wxEVT_SCROLLWIN_THUMBTRACK, [this](wxScrollWinEvent& event) {
    event.Skip();
    CallAfter([this] { UpdateScrollButtons(); });
  });
  FollowTheme(*this, [this] { ShowSelection(); });
}

wxToggleButton* TagFilterBar::AddButton(const wxString& label) {
  auto* button = new wxToggleButton(m_row, wxID_ANY, wxControl::EscapeMnemonics(label), wxDefaultPosition,
                                    wxDefaultSize, wxBU_EXACTFIT);
  m_row->GetSizer()->Add(button, 0, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(kGap));
  return button;
}

void TagFilterBar::SetTagCounts(TagCounts counts, std::size_t snippetCount) {
  // m_all is null until the first call, which therefore builds the row even when there are no
  // tags.
  if (m_all && counts == m_counts && snippetCount == m_snippetCount) return;
  m_counts = std::move(counts);
  m_snippetCount = snippetCount;
  const wxWindowUpdateLocker frozen(this);
  // Destroys the old buttons, so m_buttons is emptied and m_all replaced before ShowSelection uses
  // them.
  m_row->GetSizer()->Clear(true);
  m_buttons.clear();
  m_all = AddButton(wxString::Format(wxS("All (%zu)"), snippetCount));
  m_all->Bind(wxEVT_TOGGLEBUTTON, [this](wxCommandEvent&) {
    SetSelectedTags({});
    if (m_onSelected) m_onSelected(m_selected);
  });
  for (const auto& [tag, count] : m_counts) {
    wxToggleButton* button = AddButton(wxString::Format(wxS("%s (%zu)"), ShortText(tag), count));
    button->Bind(wxEVT_TOGGLEBUTTON, [this, key = tag](wxCommandEvent&) { OnToggled(key); });
    m_buttons[tag] = button;
  }
  ShowSelection();
  const wxSize size = m_row->GetSizer()->CalcMin();
  m_row->SetSize(size);
  m_strip->SetMinSize(wxSize(FromDIP(100), size.y));  // it may be narrower than its buttons
  m_strip->SetVirtualSize(size);
  UpdateScrollButtons();
  GetParent()->Layout();
}

void TagFilterBar::SetSelectedTags(Tags tags) {
  m_selected = std::move(tags);
  ShowSelection();
}

void TagFilterBar::OnToggled(const std::string& tag) {
  // Nothing erased means that the tag was not selected, so it is added: a second press undoes the
  // first.
  if (m_selected.erase(tag) == 0) m_selected.insert(tag);
  ShowSelection();
  // Gives a copy, which stays the same even if the handler replaces m_selected through
  // SetSelectedTags.
  if (m_onSelected) m_onSelected(Tags(m_selected));
}

void TagFilterBar::ShowSelection() {
  if (!m_all) return;
  ShowState(m_all, m_selected.empty());
  for (const auto& [tag, button] : m_buttons) ShowState(button, m_selected.contains(tag));
}

void TagFilterBar::ShowState(wxToggleButton* button, bool isPressed) {
  const wxColour back = isPressed ? wxColour(100, 150, 200) : AdjustColourForTheme(wxColour(230, 230, 230));
  button->SetValue(isPressed);
  if (button->GetBackgroundColour() == back) return;
  button->SetBackgroundColour(back);
  button->SetForegroundColour(isPressed || IsDarkTheme() ? *wxWHITE : *wxBLACK);
}

void TagFilterBar::ScrollBy(int pixels) {
  // Scroll counts in units, not pixels: a step of 100 pixels is 100 / 10 = 10 units. The lower
  // bound stops at the left end, and -1 leaves the vertical position alone.
  m_strip->Scroll(std::max(m_strip->GetViewStart().x + pixels / kScrollUnit, 0), -1);
  UpdateScrollButtons();
}

void TagFilterBar::UpdateScrollButtons() {
  // Compares with the whole bar, not with the strip: the strip gets narrower when the arrows
  // appear, and the answer could then change back and forth.
  const bool isTooLong = m_row->GetSizer()->CalcMin().x > GetClientSize().x;
  if (m_arrows[0]->IsShown() != isTooLong) {
    for (wxButton* arrow : m_arrows) arrow->Show(isTooLong);
    Layout();
  }
  const int start = m_strip->GetViewStart().x * kScrollUnit;
  m_arrows[0]->Enable(start > 0);
  m_arrows[1]->Enable(start + m_strip->GetClientSize().x < m_strip->GetVirtualSize().x);
}
