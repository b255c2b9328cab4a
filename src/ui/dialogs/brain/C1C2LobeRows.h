#pragma once
#include <deque>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "ui/dialogs/brain/BrainLobeDialog.h"
#include "ui/dialogs/rules/C1C2RuleRow.h"

// The kinds of rows that a Creatures 1 or 2 lobe needs beyond those of all editors. It loads, stores and
// explains what is in them.
class C1C2LobeRows : public BrainLobeDialog {
 public:
  using BrainLobeDialog::BrainLobeDialog;

 protected:
  // What a control shows of a byte, and the byte for what it is set to.
  FieldValue FromByte(const std::string& key, std::function<int(int byte)> read,
                      std::function<int(int byte, int shown)> write) const;

  EditorField& AddSlider(const Place& place, const std::string& key, const wxString& label, int labelWidth,
                         int width, FieldOptions options = {});
  // In steps of 8, because the games tell no smaller differences apart. Says how long the value needs back to
  // `target`.
  void AddSteppedRate(const Place& place, const std::string& key, const wxString& label, int labelWidth,
                      const char* target);
  // With a check box, because a rate of 0 is switched off. The rule, which can be empty, goes with it.
  void AddSwitchedRate(const Place& row, const std::string& key, const wxString& label, int labelWidth,
                       const std::string& ruleKey = {});
  // One bit of a byte.
  EditorField& AddFlag(const Place& place, const std::string& key, int bit, const wxString& label,
                       const std::string& help, std::function<void()> onChange = {});
  void AddRule(const Place& place, const std::string& key);

  // Two fields of which the second is never below the first: the one that the user moves pushes the other.
  // `add` makes one, given its name, its label and its options.
  template <typename Add>
  void AddPair(const char* minimum, const char* maximum, Add add, const wxString& minimumLabel,
               const wxString& maximumLabel) {
    auto& [low, high] = m_pairs.emplace_back();
    low = add(minimum, minimumLabel, {.onChange = [&low = low, &high = high] {
                if (high->GetPosition() < low->GetPosition()) high->SetPosition(low->GetPosition());
              }});
    high = add(maximum, maximumLabel, {.onChange = [&low = low, &high = high] {
                 if (high->GetPosition() < low->GetPosition()) low->SetPosition(high->GetPosition());
               }});
  }

  void LoadFromGene(const Gene& gene) override;
  void SaveToGene(Gene& gene) const override;
  void DescribeValues() override;

 private:
  C1C2RuleRow& AddRuleTo(const Place& row, const std::string& key);

  struct RateTime {
    const EditorField* rate;
    wxStaticText* text;
    const char* target;
  };
  struct SwitchedRule {
    const EditorField* isOn;
    C1C2RuleRow* rule;
  };
  // The controls refer to these, so they never move.
  std::deque<std::pair<EditorField*, EditorField*>> m_pairs;
  std::deque<EditorField*> m_switchedRates;
  std::deque<C1C2RuleRow> m_rules;
  std::vector<RateTime> m_times;
  std::vector<SwitchedRule> m_switchedRules;
};
