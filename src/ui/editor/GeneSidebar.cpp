/*
 * Builds the column of command buttons, preference boxes and badge beside a gene list, and keeps
 * it in step with the selection and the saved preferences. Each command button has its command
 * number as its window id, so a click and UpdateButtons both hand the same number to the gene list
 * commands. The check boxes save a preference when the user clicks them, and LoadPreferences
 * carries the preferences back into the boxes. The constructor therefore makes boxes and badge
 * before it loads, and sets its sizer before ShowButtons has the whole panel laid out.
 */
#include "ui/editor/GeneSidebar.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/statline.h>
#include <wx/stattext.h>

#include "ui/editor/ChromosomeBadge.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/GeneListCommands.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ScrolledPage.h"

namespace {

// The pointer to member picks the option, so one handler serves every bool of PreferenceOptions.
// SetValue sends no event, so filling a box from the preferences doesn't save them again.
wxCheckBox* AddPreference(wxWindow* parent, const wxString& label, const wxString& help,
                          bool PreferenceOptions::*option) {
  auto* box = new wxCheckBox(parent, wxID_ANY, label);
  box->SetToolTip(help);
  box->Bind(wxEVT_CHECKBOX, [option](wxCommandEvent& event) {
    // Without a Preferences object a click changes just the box on the screen, and nothing is
    // saved.
    if (Preferences* preferences = Preferences::Get()) {
      preferences->*option = event.IsChecked();
      preferences->Save();
    }
  });
  return box;
}

}  // namespace

GeneSidebar::GeneSidebar(GeneEditorPanel* panel)
    : wxPanel(panel, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL, wxS("panel")),
      m_panel(panel) {
  m_toggle = new wxButton(this, wxID_ANY, wxS("<"), wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
  // The handler looks up m_contents at the time of the click, so it may be bound before the page
  // exists. The toggle is a child of the sidebar itself and stays in reach while the page is
  // hidden.
  m_toggle->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { ShowButtons(!m_contents->IsShown()); });
  m_contents = new ScrolledPage(this, wxSize(200, 400), 10);  // for low windows

  auto* sizer = new wxBoxSizer(wxVERTICAL);
  constexpr int kMoveWidth = 60, kWidth = 90;
  auto* move = new wxStaticBoxSizer(wxVERTICAL, m_contents, wxS("Move"));
  const auto addMoves = [&](const wchar_t* title, int up, int down) {
    move->Add(new wxStaticText(move->GetStaticBox(), wxID_ANY, title),
              wxSizerFlags().Centre().Border(wxALL, 2));
    move->Add(new wxStaticLine(move->GetStaticBox()), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, 5));
    AddButton(move->GetStaticBox(), move, L"Up", up, kMoveWidth);
    AddButton(move->GetStaticBox(), move, L"Down", down, kMoveWidth);
  };
  addMoves(L"Slow", GeneListCommand::MoveUp, GeneListCommand::MoveDown);
  addMoves(L"Fast", GeneListCommand::MoveUp10, GeneListCommand::MoveDown10);
  sizer->Add(move, wxSizerFlags().Centre().Border(wxALL, 5));
  sizer->AddSpacer(10);

  constexpr struct {
    const wchar_t* label;
    int command;
  } kButtons[] = {{L"Edit", GeneListCommand::Edit},
                  {L"Delete", GeneListCommand::Delete},
                  {L"Rename", GeneListCommand::Rename},
                  {L"Change ID", GeneListCommand::ChangeId},
                  {L"New", GeneListCommand::New}};
  auto* buttons = new wxBoxSizer(wxVERTICAL);
  for (const auto& button : kButtons) AddButton(m_contents, buttons, button.label, button.command, kWidth);
  sizer->Add(buttons, wxSizerFlags().Centre());
  sizer->AddSpacer(10);

  m_skipDeletePrompt = AddPreference(m_contents, wxS("Skip Delete Prompt"),
                                     wxS("When checked, gene deletion doesn't prompt for confirmation"),
                                     &PreferenceOptions::deleteQuietly);
  m_relativeDrag = AddPreference(
      m_contents, wxS("Relative Drag"),
      wxS("When checked, drag-drop moves genes relative to their positions\n(like clicking Up/Down buttons)"),
      &PreferenceOptions::relativeDragDrop);
  sizer->Add(m_skipDeletePrompt, wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 10));
  sizer->AddSpacer(5);
  sizer->Add(m_relativeDrag, wxSizerFlags().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
  sizer->AddStretchSpacer();
  m_badge = new ChromosomeBadge(m_contents);
  sizer->Add(m_badge, wxSizerFlags().Centre().Border(wxALL, 5));
  m_contents->SetSizer(sizer);
  m_contents->FitInside();
  // Room for a vertical scroll bar is added to the width of the contents: with 120 and a bar of 15
  // the page is at least 135 wide. The height of 0 lets the window become lower than the buttons,
  // which then scroll.
  const int scrollBar = wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, this);
  m_contents->SetMinSize(wxSize(sizer->GetMinSize().GetWidth() + scrollBar, 0));
  LoadPreferences();

  auto* column = new wxBoxSizer(wxVERTICAL);
  column->Add(m_toggle, wxSizerFlags().Right().Border(wxALL, 2));
  column->Add(m_contents, wxSizerFlags(1).Expand());
  SetSizer(column);
  // Mode 1 starts with the page hidden; any other value shows it.
  ShowButtons(Preferences::GetOptions().sidebarStartupMode != 1);
}

// As wide as the widest of its sizer, which large text needs.
void GeneSidebar::AddButton(wxWindow* parent, wxSizer* sizer, const wchar_t* label, int command, int width) {
  auto* button = new wxButton(parent, command, label);
  // The label plus a margin, but no less than the given width. At normal scaling and a width of
  // 90, a label of 30 gives 46 and grows to 90, while one of 80 gives 96 and stays.
  wxSize size = button->GetTextExtent(label) + FromDIP(wxSize(16, 6));
  size.IncTo(FromDIP(wxSize(width, 25)));
  button->SetMinSize(size);
  button->Bind(wxEVT_BUTTON, [this, command](wxCommandEvent&) { RunGeneListCommand(*m_panel, command); });
  sizer->Add(button, wxSizerFlags().Expand().Border(wxALL, 2));
  m_buttons.push_back(button);
}

void GeneSidebar::ShowButtons(bool show) {
  m_contents->Show(show);
  m_toggle->SetLabelText(show ? wxS("<") : wxS(">"));
  m_toggle->SetToolTip(show ? wxS("Hide sidebar") : wxS("Show sidebar"));
  // The panel is laid out, not just the sidebar, because the list beside it takes or gives up the
  // width.
  m_panel->Layout();
}

void GeneSidebar::UpdateButtons() {
  const std::vector<std::size_t> selected = m_panel->GetSelectedGeneIndices();
  for (wxButton* button : m_buttons) {
    const bool canRun = CanRunGeneListCommand(*m_panel, selected, button->GetId());
    if (!canRun && button->HasFocus()) m_panel->GetList().SetFocus();  // else the keyboard is dead
    button->Enable(canRun);
  }
}

void GeneSidebar::LoadPreferences() {
  m_skipDeletePrompt->SetValue(Preferences::GetOptions().deleteQuietly);
  m_relativeDrag->SetValue(Preferences::GetOptions().relativeDragDrop);
  // Show returns false when the badge was already in the wanted state, and then the page needs no
  // new layout.
  if (!m_badge->Show(Preferences::GetOptions().displayGeneBadge)) return;
  m_contents->FitInside();
  m_contents->Layout();
}

void GeneSidebar::SetGenome(Genome* genome) {
  m_badge->SetGenome(genome);
}

// Answers from the box, not from the preferences, so a change made elsewhere counts once
// LoadPreferences has run.
bool GeneSidebar::IsDeletePromptSkipped() const {
  return m_skipDeletePrompt->IsChecked();
}

bool GeneSidebar::IsRelativeDrag() const {
  return m_relativeDrag->IsChecked();
}
