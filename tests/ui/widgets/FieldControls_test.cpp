/*
 * Takes gene fields through a full round: CreateFieldControl builds a control from the gene's
 * value, the test may change it, and SaveControlToGene writes it back. One test does this for
 * every gene type of each game without touching the controls, the others with hand-made
 * descriptors whose getter and setter use a single byte or a string. The rule behind all of it is
 * that saving stores a user's choice but never alters a value that the control could not show.
 */
#include "ui/widgets/FieldControls.h"

#include <wx/radiobut.h>
#include <wx/slider.h>
#include <wx/spinctrl.h>

#include "model/core/GeneFactory.h"
#include "model/fields/GeneFieldRegistry.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/widgets/ChoiceControls.h"

namespace {

class FieldControlsTest : public testing::Test {
 protected:
  wxFrame m_frame{nullptr, wxID_ANY, wxS("Fields")};
};

// A field that lives in the gene's ID.
GeneFieldDescriptor ByteField(FieldControlType control, FieldValueType type = FieldValueType::UInt8) {
  GeneFieldDescriptor field;
  field.key = "value_3";
  field.controlType = control;
  field.valueType = type;
  // The any holds exactly a uint8_t, and any_cast in the setter throws for every other type, so a
  // control that stored an int would be noticed.
  field.getter = [](const Gene* gene) { return std::any(gene->gene_id); };
  field.setter = [](Gene* gene, const std::any& value) {
    gene->gene_id = std::any_cast<std::uint8_t>(value);
  };
  return field;
}

}  // namespace

// Whatever the bytes of a gene are, looking at them must not change them.
TEST_F(FieldControlsTest, UntouchedControlsStoreNothing) {
  for (const int game : {1, 2, 3}) {
    const GameVersion* version = GameVersionRegistry::Find(game);
    for (const GeneTypeInfo& type : GetGeneTypes()) {
      if (!version->HasGeneType(type.type, type.subtype)) continue;
      for (const std::uint8_t value : {0, 200, 255}) {
        const auto genome = GenomeBuilder(game).AddBlank(type.type, type.subtype).Build();
        Gene& gene = *genome->GetGene(0);
        Bytes bytes = gene.GetBytes();
        // The first eight bytes keep the values of the blank gene; the rest are set to values that
        // many fields have no proper choice for.
        std::fill(bytes.begin() + 8, bytes.end(), value);
        ASSERT_TRUE(gene.SetBytes(bytes));
        // Read back from the gene instead of reusing the filled vector, so that only changes made
        // by saving are measured.
        const Bytes before = gene.GetBytes();
        for (const GeneFieldDescriptor* field :
             GeneFieldRegistry::Instance().GetFieldsForGeneAndGame(&gene, version)) {
          wxWindow* control = CreateFieldControl(&m_frame, *field, &gene);
          // The control may be null for a field that has none, and saving must cope with that too.
          SaveControlToGene(control, *field, &gene);
          ASSERT_EQ(gene.GetBytes(), before) << type.typeName << " " << field->key << " " << int{value};
          if (control) control->Destroy();
        }
      }
    }
  }
}

TEST_F(FieldControlsTest, StoresWhatTheUserChose) {
  const auto genome = GenomeBuilder(3).AddBlank(2, 6, {.id = 40}).Build();
  Gene& gene = *genome->GetGene(0);
  // Each call builds a new control from the gene as the previous call left it, so the order of the
  // checks matters: the id goes from 40 to 9, 7, 255, 4, 5 and finally 3.
  const auto change = [&](const GeneFieldDescriptor& field, const auto& choose) {
    wxWindow* control = CreateFieldControl(&m_frame, field, &gene);
    choose(control);
    SaveControlToGene(control, field, &gene);
    return int{gene.gene_id};
  };
  const auto select = [](int index) {
    return [index](wxWindow* control) { SetChoiceSelection(control, index); };
  };

  EXPECT_EQ(change(ByteField(FieldControlType::Spin),
                   [](wxWindow* w) { static_cast<wxSpinCtrl*>(w)->SetValue(9); }),
            9);
  EXPECT_EQ(change(ByteField(FieldControlType::Slider),
                   [](wxWindow* w) { static_cast<wxSlider*>(w)->SetValue(7); }),
            7);
  EXPECT_EQ(change(ByteField(FieldControlType::Choice, FieldValueType::Chemical), select(255)), 255);
  EXPECT_EQ(change(ByteField(FieldControlType::Choice, FieldValueType::Drive), select(4)), 4);
  EXPECT_EQ(change(ByteField(FieldControlType::Choice, FieldValueType::Drive), select(-1)), 4)
      << "no choice, no change";

  GeneFieldDescriptor named = ByteField(FieldControlType::Choice, FieldValueType::IntChoice);
  // Position and value differ on purpose: selecting index 1 must store 5. The gene's 4 has no
  // label, so nothing is selected and saving keeps the 4.
  named.valueLabels = {{1, "one"}, {5, "five"}};
  // A field of this type carries an int in its any, unlike the byte of ByteField.
  named.getter = [](const Gene* g) { return std::any(int{g->gene_id}); };
  named.setter = [](Gene* g, const std::any& value) {
    g->gene_id = static_cast<std::uint8_t>(std::any_cast<int>(value));
  };
  EXPECT_EQ(change(named, [](wxWindow* w) { EXPECT_EQ(GetChoiceSelection(w), -1); }), 4);
  EXPECT_EQ(change(named, select(1)), 5);

  // The button has no label, and the gene holds 5 at this point. The 3 that gets stored comes from
  // the end of the key "value_3".
  auto* button = new wxRadioButton(&m_frame, wxID_ANY, wxString());
  const GeneFieldDescriptor radio = ByteField(FieldControlType::None);
  button->SetValue(true);
  SaveControlToGene(button, radio, &gene);
  EXPECT_EQ(gene.gene_id, 3);

  GeneFieldDescriptor readOnly = ByteField(FieldControlType::Spin);
  readOnly.readOnly = true;
  EXPECT_EQ(change(readOnly,
                   [](wxWindow* w) {
                     EXPECT_FALSE(w->IsEnabled());
                     // Disabled controls can still be changed by code, so this checks that saving
                     // itself respects readOnly.
                     static_cast<wxSpinCtrl*>(w)->SetValue(9);
                   }),
            3);
  EXPECT_EQ(CreateFieldControl(&m_frame, ByteField(FieldControlType::SVRuleEditor), &gene), nullptr);
}

TEST_F(FieldControlsTest, KeepsTextsThatTheControlCannotHold) {
  const auto genome = GenomeBuilder(3).AddBlank(2, 6).Build();
  // Doubly awkward: 18 bytes for a field of 4, and a last byte that is not valid UTF-8. It is
  // shown in full, with the byte as U+00FF, and saving it untouched must neither cut nor re-encode
  // it.
  std::string value = "longer than four \xFF";
  GeneFieldDescriptor field = ByteField(FieldControlType::Text, FieldValueType::String);
  field.maxLength = 4;
  field.getter = [&](const Gene*) { return std::any(value); };
  field.setter = [&](Gene*, const std::any& text) { value = std::any_cast<std::string>(text); };
  auto* text = static_cast<wxTextCtrl*>(CreateFieldControl(&m_frame, field, genome->GetGene(0)));
  EXPECT_EQ(text->GetValue(), L"longer than four \u00FF");
  SaveControlToGene(text, field, genome->GetGene(0));
  EXPECT_EQ(value, "longer than four \xFF");
  // A text that was really edited is stored.
  text->SetValue(wxS("new"));
  SaveControlToGene(text, field, genome->GetGene(0));
  EXPECT_EQ(value, "new");
}
