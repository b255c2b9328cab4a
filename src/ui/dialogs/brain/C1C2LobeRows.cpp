/*
 * Supplies the rows from which a lobe editor is put together: sliders, stepped rates, rates with
 * an on/off box, single bits and rules. FromByte turns a pair of small functions into access to
 * one byte of the gene, and the more special rows build on it. Rows that need attention later are
 * recorded in member lists while they are built. Loading and saving go through the rules after the
 * base class has done its part, and DescribeValues refreshes the texts and the rule buttons.
 */
#include "ui/dialogs/brain/C1C2LobeRows.h"

#include <wx/button.h>
#include <wx/checkbox.h>

#include <algorithm>
#include <any>
#include <cstdint>

#include "model/fields/GeneFieldDescriptor.h"
#include "model/genes/BrainLobeGene.h"
#include "model/vocabulary/RateTexts.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kRateStep = 8;
// The top step stands for 31 * 8 = 248, so a byte above that shows as step 31.
constexpr int kLastStep = 31;

// To the nearest step, and to 0 for what is no number.
int ReadStep(const wxString& text) {
  long number = 0;
  wxString trimmed = text;
  if (!trimmed.Trim().Trim(false).ToLong(&number)) return 0;
  // Adding half a step before dividing rounds to the nearest: 19 gives 23 / 8 = 2, 20 gives 24 / 8
  // = 3. The clamp comes first, so 300 counts as 248 and gives 31.
  return static_cast<int>(std::clamp<long>(number, 0, kLastStep * kRateStep) + kRateStep / 2) / kRateStep;
}

}  // namespace

// The returned functions keep a reference to the field descriptor, which must therefore outlive
// the dialog's fields. The write function also gets the byte now in the gene, so that it can keep
// parts the control doesn't show.
FieldValue C1C2LobeRows::FromByte(const std::string& key, std::function<int(int byte)> read,
                                  std::function<int(int byte, int shown)> write) const {
  const GeneFieldDescriptor& field = RequireField(BrainLobeGene::kTypeName, key, GetGame());
  const auto getByte = [&field](const Gene& gene) {
    return int{std::any_cast<std::uint8_t>(field.getter(&gene))};
  };
  return {[getByte, read](const Gene& gene) { return read(getByte(gene)); },
          [&field, getByte, write](Gene& gene, int shown) {
            // The cast keeps only the low eight bits, so the write function has to return 0 to
            // 255.
            field.setter(&gene, static_cast<std::uint8_t>(write(getByte(gene), shown)));
          }};
}

EditorField& C1C2LobeRows::AddSlider(const Place& place, const std::string& key, const wxString& label,
                                     int labelWidth, int width, FieldOptions options) {
  options.look = FieldLook::Slider;
  options.label = label;
  options.labelWidth = labelWidth;
  options.width = width;
  return AddRow(place, key, std::move(options));
}

void C1C2LobeRows::AddSteppedRate(const Place& place, const std::string& key, const wxString& label,
                                  int labelWidth, const char* target) {
  // The slider moves in steps while its text shows the byte. A stored 21 is step 2 and reads "16";
  // step 3 is written as 24.
  const EditorField& rate = AddSlider(
      place, key, label, labelWidth, 200,
      {.toText = [](int step) { return wxString() << step * kRateStep; },
       .fromText = ReadStep,
       .minimum = 0,
       .maximum = kLastStep,
       .value = FromByte(
           key, [](int byte) { return byte / kRateStep; }, [](int, int step) { return step * kRateStep; })});
  auto* time = new wxStaticText(place.parent, wxID_ANY, wxString());
  time->SetFont(time->GetFont().Scaled(0.8333F));
  place.sizer->Add(time, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(5));
  // Keeps the address of the field, from which DescribeValues reads the step each time it renews
  // the text.
  m_times.push_back({&rate, time, target});
}

void C1C2LobeRows::AddSwitchedRate(const Place& row, const std::string& key, const wxString& label,
                                   int labelWidth, const std::string& ruleKey) {
  auto* box = new wxCheckBox(row.parent, wxID_ANY, wxString());
  box->SetName(label);
  row.sizer->Add(box, 0, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(3));
  // The callback holds a reference to this slot, which is still null here and gets the slider
  // below. The list must keep its elements in place as it grows.
  EditorField*& rate = m_switchedRates.emplace_back();
  // Checkbox and slider share one key. The checkbox hands back the byte it was given, so the value
  // comes from the slider alone.
  const EditorField& isOn =
      BindField(key, box,
                {.value = FromByte(
                     key, [](int byte) { return byte > 0 ? 1 : 0; }, [](int byte, int) { return byte; }),
                 .onChange = [box, &rate] {
                   // Ticking the box with the slider at 0 sets it to 1, and clearing it sets 0. A
                   // slider already at 90 isn't touched by a tick.
                   if (box->GetValue() != (rate->GetPosition() > 0)) rate->SetPosition(box->GetValue());
                 }});
  rate = &AddSlider(row, key, label, labelWidth, 100, {.enabledIf = [box] { return box->GetValue(); }});
  if (!ruleKey.empty()) m_switchedRules.push_back({&isOn, &AddRuleTo(row, ruleKey)});
}

EditorField& C1C2LobeRows::AddFlag(const Place& place, const std::string& key, int bit, const wxString& label,
                                   const std::string& help, std::function<void()> onChange) {
  auto* box = new wxCheckBox(place.parent, wxID_ANY, label);
  place.sizer->Add(box, 0, wxALL, FromDIP(3));
  // Bit 3 gives the mask 8. Writing changes that bit and carries the other seven over from the
  // gene.
  const int mask = 1 << bit;
  EditorField& field =
      BindField(key, box,
                {.value = FromByte(
                     key, [mask](int byte) { return (byte & mask) != 0 ? 1 : 0; },
                     [mask](int byte, int isOn) { return isOn ? byte | mask : byte & ~mask; }),
                 .onChange = std::move(onChange)});
  GeneValueTooltips::SetForField({box}, GetGene(), key + "/" + help);
  return field;
}

C1C2RuleRow& C1C2LobeRows::AddRuleTo(const Place& row, const std::string& key) {
  // AddSwitchedRate keeps the address of the returned rule, so this list too must not move its
  // elements when more are added.
  C1C2RuleRow& rule = m_rules.emplace_back();
  rule.Create(row.parent, GetContext(), key);
  row.sizer->Add(rule.GetButton(), 0, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(3));
  row.sizer->Add(rule.GetText(), 1, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(3));
  return rule;
}

void C1C2LobeRows::AddRule(const Place& place, const std::string& key) {
  AddRuleTo(AddRowTo(place), key).GetButton()->SetMinSize(FromDIP(wxSize(120, -1)));
}

void C1C2LobeRows::LoadFromGene(const Gene& gene) {
  BrainLobeDialog::LoadFromGene(gene);
  for (C1C2RuleRow& rule : m_rules) rule.Load(static_cast<const BrainLobeGene&>(gene));
}

void C1C2LobeRows::SaveToGene(Gene& gene) const {
  BrainLobeDialog::SaveToGene(gene);
  for (const C1C2RuleRow& rule : m_rules) rule.Save(static_cast<BrainLobeGene&>(gene));
}

void C1C2LobeRows::DescribeValues() {
  BrainLobeDialog::DescribeValues();
  for (const RateTime& time : m_times)
    time.text->SetLabel(
        ToWx(DescribeRelaxation(time.rate->GetPosition() * kRateStep, time.target, GetGame())));
  // A rule's button can be used only while the checkbox of its rate is ticked.
  for (const SwitchedRule& switched : m_switchedRules)
    switched.rule->EnableButton(switched.isOn->GetPosition() != 0);
}
