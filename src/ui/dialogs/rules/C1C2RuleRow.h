#pragma once
#include <string>
#include <string_view>

#include "model/genes/BrainLobeGene.h"

class wxButton;
class wxTextCtrl;
class wxWindow;
struct DialogContext;

// One rule in the editor of a Creatures 1 or 2 lobe: the button that opens the rule's own editor, and the
// rule as text. What the user changes waits here until the lobe's editor is applied. The object and the
// context must live as long as the controls.
class C1C2RuleRow {
 public:
  C1C2RuleRow() = default;
  C1C2RuleRow(const C1C2RuleRow&) = delete;
  C1C2RuleRow& operator=(const C1C2RuleRow&) = delete;

  // "celltype_state_rule", "den0_sus_rule"... The caller lays the two controls out.
  void Create(wxWindow* parent, const DialogContext& context, std::string_view fieldKey);
  wxButton* GetButton() const { return m_button; }
  wxTextCtrl* GetText() const { return m_text; }
  void EnableButton(bool enable);  // stays disabled in batches, where rules can only be read

  // Keeps a rule that the user has edited, unless it was changed elsewhere.
  void Load(const BrainLobeGene& lobe);
  void Save(BrainLobeGene& lobe) const;

 private:
  void EditRule();
  void ShowRule();

  const DialogContext* m_context = nullptr;
  std::string m_key;
  C1C2SVRule m_rule, m_storedRule;
  wxButton* m_button = nullptr;
  wxTextCtrl* m_text = nullptr;
};
