/*
 * Runs one row of a lobe editor: a button that opens the rule editor and a read-only text with the
 * rule. FindRule maps a field key to the button, the titles and the rule's place in a lobe. Create
 * has to come first; Load then takes the rule from a lobe, EditRule changes the row's own copy,
 * and Save writes that copy back if it differs from what was loaded.
 */
#include "ui/dialogs/rules/C1C2RuleRow.h"

#include <wx/button.h>
#include <wx/textctrl.h>

#include <stdexcept>
#include <string>

#include "model/core/Genome.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/dialogs/rules/C1C2SVRuleEditorDialog.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kStateRuleButton = 1019;  // those of the dendrites follow
constexpr std::string_view kStateRule = "celltype_state_rule";

// The order counts: FindRule derives the button IDs from it.
constexpr struct {
  std::string_view key;  // behind "den0_"
  const char* button;
  const char* name;
  C1C2SVRule LobeDendrite::*rule;
} kDendriteRules[] = {
    {"sus_rule", "Susceptibility...", "Susceptibility", &LobeDendrite::sus_rule},
    {"reinforce_rule", "Reinforcement...", "Reinforcement", &LobeDendrite::reinforce_rule},
    {"gain_strength_rule", "If...", "Gain Strength", &LobeDendrite::gain_strength_rule},
    {"lose_strength_rule", "If...", "Lose Strength", &LobeDendrite::lose_strength_rule},
    {"charge_back_prop_rule", "Back prop...", "Back Propagation", &LobeDendrite::charge_back_prop_rule},
    {"charge_forward_prop_rule", "Forward prop...", "Forward Propagation",
     &LobeDendrite::charge_forward_prop_rule},
};

// `rule` points into the lobe given to FindRule and is valid as long as that lobe. Create and
// EditRule pass a temporary one because they just need the texts and the ID.
struct RuleField {
  int buttonId;
  wxString button;
  wxString title;
  C1C2SVRule* rule;
};

RuleField FindRule(BrainLobeGene& lobe, std::string_view key) {
  if (key == kStateRule)
    return {kStateRuleButton, wxS("State Rule..."), wxS("Edit Cell State Rule"), &lobe.celltype_state_rule};
  // IDs count on through both dendrites: D0 has 1020 to 1025 and D1 1026 to 1031, so
  // "den1_gain_strength_rule" gets 1019 + 6 + 3 = 1028. A key that matches nothing ends in the
  // exception.
  int id = kStateRuleButton;
  for (int dendrite = 0; dendrite < 2; ++dendrite)
    for (const auto& field : kDendriteRules) {
      ++id;
      if (key == "den" + std::to_string(dendrite) + "_" + std::string(field.key))
        return {id, ToWx(field.button), wxString::Format(wxS("Edit D%d %s Rule"), dendrite, ToWx(field.name)),
                &(lobe.dendrites[static_cast<std::size_t>(dendrite)].*field.rule)};
    }
  throw std::invalid_argument("no rule of a lobe: " + std::string(key));
}

}  // namespace

void C1C2RuleRow::Create(wxWindow* parent, const DialogContext& context, std::string_view fieldKey) {
  // Just the address is kept, so the context has to outlive the row.
  m_context = &context;
  m_key = fieldKey;
  BrainLobeGene lobe;
  const RuleField field = FindRule(lobe, fieldKey);
  m_button = new wxButton(parent, field.buttonId, field.button);
  m_text =
      new wxTextCtrl(parent, wxID_ANY, wxS("<undefined>"), wxDefaultPosition, wxDefaultSize, wxTE_READONLY);
  m_button->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { EditRule(); });
  GeneValueTooltips::SetForField({m_text, context.IsBatch() ? nullptr : m_button}, context.ResolveGene(),
                                 fieldKey);
  if (!context.IsBatch()) return;
  m_button->Disable();
  m_button->SetToolTip(wxS("SVRules cannot be batch edited"));
}

void C1C2RuleRow::EnableButton(bool enable) {
  m_button->Enable(enable && !m_context->IsBatch());
}

void C1C2RuleRow::Load(const BrainLobeGene& lobe) {
  // The cast is needed because FindRule gives a writable pointer; the rule is only read here.
  const C1C2SVRule& rule = *FindRule(const_cast<BrainLobeGene&>(lobe), m_key).rule;
  // Keeps an unsaved edit when the same rule is loaded again. With A stored and B edited, loading
  // A leaves B, but loading C replaces it.
  if (rule != m_storedRule) m_rule = rule;
  m_storedRule = rule;
  ShowRule();
}

void C1C2RuleRow::Save(BrainLobeGene& lobe) const {
  if (m_rule != m_storedRule) *FindRule(lobe, m_key).rule = m_rule;
}

// Does nothing without a gene, a genome or a game version. The result stays in this row until
// Save.
void C1C2RuleRow::EditRule() {
  const Genome* genome = m_context->GetGenome();
  if (!m_context->ResolveGene() || !genome || !genome->GetGameVersion()) return;
  BrainLobeGene lobe;
  if (EditC1C2SVRule(wxGetTopLevelParent(m_button), m_rule, genome->GetGame(), FindRule(lobe, m_key).title))
    ShowRule();
}

void C1C2RuleRow::ShowRule() {
  const wxString text = ToWx(m_rule.ToText());
  // ChangeValue, unlike SetValue, sends no text event.
  m_text->ChangeValue(text == wxS("(empty)") ? wxString(wxS("<undefined>")) : text);
}
