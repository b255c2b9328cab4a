#pragma once
#include <wx/bookctrl.h>
#include <wx/panel.h>

#include <array>

#include "model/queries/BrainRules.h"
#include "model/vocabulary/SVRule.h"
#include "notes/SVRuleNotesManager.h"

class wxNotebook;
class wxTextCtrl;
struct DialogContext;

// A page in the editor of a Creatures 3 lobe or tract: one of the gene's two rules with its notes, which can
// be typed here, and a button that opens the rule's own editor. What the user changes waits here until the
// gene's editor is applied.
class RulePage : public wxPanel {
 public:
  // Adds itself to the book. The context must live as long as the page.
  RulePage(wxBookCtrlBase* book, const DialogContext& context, BrainRule rule, wxWindowID buttonId);

  // At the start, and again when the gene was changed elsewhere: what the user did stays, except where
  // another edit has changed the same rule or note.
  void Load(const Gene& gene);
  void SaveRule(Gene& gene) const;
  void SaveNotes(SVNoteStruct& notes) const;
  bool HasChangedNotes() const;
  void ShowRule();  // anew, when names of chemicals or variables have changed
  void SelectRuleTab();

 private:
  wxTextCtrl* AddTextPage(const wxString& title, long style);
  void EditRule();

  const DialogContext& m_context;
  BrainRule m_which;
  SVRule m_rule, m_storedRule;
  SVNoteStruct m_notes, m_storedNotes;
  wxNotebook* m_tabs;
  wxTextCtrl* m_generalNote;
  wxTextCtrl* m_ruleText;
  wxTextCtrl* m_comments;
};

// Both pages of an editor, "Initialization Rule" and "Update Rule". For one gene, a new one and batches,
// where the rules can only be read:
//   BuildControls: m_rules.Create(book, GetContext(), firstButtonId);
//   LoadFromGene:  m_rules.Load(gene);
//   SaveToGene:    m_rules.SaveRules(gene);
//   SaveToBrain:   if (edit.ruleNotes) m_rules.SaveNotes(*edit.ruleNotes);
//   HasUnsavedNotes: m_rules.HaveChangedNotes()
//   RefreshChoiceLists: m_rules.ShowRules();
class RulePages {
 public:
  // The button of the update rule has the next ID.
  void Create(wxBookCtrlBase* book, const DialogContext& context, wxWindowID firstButtonId);
  void Load(const Gene& gene);
  void SaveRules(Gene& gene) const;
  void SaveNotes(std::array<SVNoteStruct, 2>& notes) const;
  bool HaveChangedNotes() const;
  void ShowRules();

 private:
  std::array<RulePage*, 2> m_pages{};
};

// For SelectPage of those editors: shows a page of the book, and of a rule page the rule itself. Does nothing
// for a page that isn't there.
void SelectEditorPage(wxBookCtrlBase& book, int page);
