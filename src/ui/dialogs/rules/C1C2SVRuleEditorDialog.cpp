/*
 * Shows a modal dialog with one list of tokens for each byte of a rule. The constructor fills the
 * lists from the caller's rule and keeps no reference to it. The rule is written only after OK,
 * when EditC1C2SVRule brings it into the form of the game and StoreRule turns each list's
 * selection back into a byte.
 */
#include "ui/dialogs/rules/C1C2SVRuleEditorDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <vector>

#include "model/vocabulary/C1C2SVRule.h"
#include "ui/dialogs/rules/SVRuleHelpDialog.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

namespace {

wxString GetTokenLabel(int token, int game) {
  return wxString::Format(wxS("%d: %s"), token, ToWx(C1C2SVRuleTokenName(token, game)));
}

// One list for each byte of the rule.
class C1C2SVRuleEditorDialog : public wxDialog {
 public:
  C1C2SVRuleEditorDialog(wxWindow* parent, const C1C2SVRule& rule, int game, const wxString& title);

  void StoreRule(C1C2SVRule& rule) const;

 private:
  struct ByteChoice {
    wxWindow* list;
    // Set for every list, but read back only when the entry behind the known tokens is selected.
    int extraToken;  // behind the tokens of the game, because the rule holds it
  };
  void AddChoice(wxSizer& line, int game, int token);

  // Also the index of the extra entry in a list that has one.
  int m_tokenCount;
  std::vector<ByteChoice> m_choices;
};

C1C2SVRuleEditorDialog::C1C2SVRuleEditorDialog(wxWindow* parent, const C1C2SVRule& rule, int game,
                                               const wxString& title)
    : wxDialog(parent, wxID_ANY, title), m_tokenCount(game == 1 ? 30 : 46) {
  auto* main = new wxBoxSizer(wxVERTICAL);
  const std::size_t perLine = game == 1 ? 8 : 6;
  wxBoxSizer* line = nullptr;
  for (std::size_t i = 0; i < C1C2SVRule::ByteCount(game); ++i) {
    if (i % perLine == 0) {
      line = new wxBoxSizer(wxHORIZONTAL);
      line->Add(new wxStaticText(this, wxID_ANY, wxString::Format(wxS("Line %zu:"), i / perLine + 1)), 0,
                wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(5));
      main->Add(line, 0, wxALL, FromDIP(10));
    }
    // A byte that the rule lacks is passed as -1, so that the list starts without a selection.
    AddChoice(*line, game, i < rule.bytes.size() ? rule.bytes[i] : -1);
  }

  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  buttons->Add(new wxButton(this, wxID_HELP, wxS("Help")), 0, wxALIGN_CENTRE_VERTICAL);
  buttons->AddStretchSpacer();
  auto* closing = new wxStdDialogButtonSizer;  // the toolkit's own function would take the focus from the lists
  auto* ok = new wxButton(this, wxID_OK);
  ok->SetDefault();
  closing->AddButton(ok);
  closing->AddButton(new wxButton(this, wxID_CANCEL));
  closing->Realize();
  buttons->Add(closing, 0, wxALIGN_CENTRE_VERTICAL);
  main->Add(buttons, 0, wxEXPAND | wxALL, FromDIP(10));
  BindAction(*this, wxEVT_BUTTON, wxID_HELP, [this, game] { ShowSVRuleHelp(this, game); });
  SetSizerAndFit(main);
  CentreDialog(*this);
}

void C1C2SVRuleEditorDialog::AddChoice(wxSizer& line, int game, int token) {
  wxArrayString labels;
  for (int known = 0; known < m_tokenCount; ++known) labels.push_back(GetTokenLabel(known, game));
  // In game 1 the known tokens are 0 to 29. A rule that holds 35 gets a 31st entry, "35: ...", at
  // index 30, and StoreRule turns selection 30 back into 35. Without it, opening the dialog and
  // pressing OK would change the byte.
  if (token >= m_tokenCount) labels.push_back(GetTokenLabel(token, game));
  wxWindow* list =
      CreateChoiceControlWithSelection(this, wxID_ANY, labels, token < m_tokenCount ? token : m_tokenCount);
  list->SetMinSize(FromDIP(wxSize(game == 1 ? 120 : 185, -1)));
  line.Add(list, 0, wxRIGHT, FromDIP(5));
  m_choices.push_back({list, token});
}

// The lists stand in the order of the bytes. A negative token, from a list without a selection, is
// stored as 0.
void C1C2SVRuleEditorDialog::StoreRule(C1C2SVRule& rule) const {
  for (std::size_t i = 0; i < m_choices.size(); ++i) {
    const int selection = GetChoiceSelection(m_choices[i].list);
    const int token = selection == m_tokenCount ? m_choices[i].extraToken : selection;
    rule.bytes[i] = static_cast<std::uint8_t>(token < 0 ? 0 : token);
  }
}

}  // namespace

bool EditC1C2SVRule(wxWindow* parent, C1C2SVRule& rule, int game, const wxString& title) {
  C1C2SVRuleEditorDialog dialog(parent, rule, game, title);
  if (dialog.ShowModal() != wxID_OK) return false;
  // StoreRule writes the bytes by index and doesn't add any, so the rule must have the form of the
  // game first.
  rule.SetGameVersion(game);
  dialog.StoreRule(rule);
  return true;
}
