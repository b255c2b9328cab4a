/*
 * Checks the texts that gene fields show for stored values, and the parsers that turn typed text
 * back into values. A field is looked up by gene type, key and game, its setter stores a value,
 * and its getter and formatter produce the text, so these tests cover the registry's wiring as
 * well. The same byte may read differently in another game, or beside other genes of the genome,
 * which is why genomes are built around the gene under test. Byte display and the names of
 * chemicals and neurons are shared by the whole program, so tests that change them put them back.
 */
#include "model/fields/FieldFormatters.h"

#include <gtest/gtest.h>

#include <limits>

#include "model/core/ModelSettings.h"
#include "model/fields/GeneFieldRegistry.h"
#include "model/genes/BrainLobeGene.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NeuronNames.h"
#include "support/GenomeBuilder.h"

namespace {

constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();

std::any Byte(int value) {
  return static_cast<std::uint8_t>(value);
}

// Keeps byte display on as long as it lives.
class ByteDisplay {
 public:
  ByteDisplay() { ModelSettings::Get().bytesInsteadOfFloats = true; }
  // The setting is global and outlives the test. The destructor resets it even if an ASSERT leaves
  // the test early.
  ~ByteDisplay() { ModelSettings::Get().bytesInsteadOfFloats = false; }
};

// The key must exist for the gene's game, since the result of the look-up is dereferenced
// unchecked.
const GeneFieldDescriptor& Field(const Gene& gene, const char* key) {
  return *GeneFieldRegistry::Instance().FindFieldForGame(gene.GetTypeName(), key, gene.GetGame());
}

std::string Show(const Gene& gene, const char* key) {
  const GeneFieldDescriptor& field = Field(gene, key);
  // The formatter gets the gene besides the value, because some texts depend on its other fields
  // or on its genome.
  return field.formatter(field.getter(&gene), &gene);
}

std::string SetAndShow(Gene& gene, const char* key, const std::any& value) {
  Field(gene, key).setter(&gene, value);
  return Show(gene, key);
}

struct Case {
  int game, type, subtype;
  const char* key;
  std::any value;
  const char* text;
};

// Each case gets a fresh genome with one blank gene, so no case sees what another one stored.
template <std::size_t Count>
void CheckTexts(const Case (&cases)[Count]) {
  for (const Case& test : cases) {
    const auto genome = GenomeBuilder(test.game).AddBlank(test.type, test.subtype).Build();
    EXPECT_EQ(SetAndShow(*genome->GetGene(0), test.key, test.value), test.text)
        << test.game << " " << test.key;
  }
}

}  // namespace

TEST(FieldFormatters, SayWhatTheGameMakesOfAValue) {
  // Bits without a name are left out: mutability 0x43 shows two flags and 0x40 alone shows None. A
  // lobe ID is cut and padded to four bytes; the two bytes of é no longer fit behind abc, so a
  // space takes their place. The lobe IDs of a tract end at the first zero byte instead. Some
  // bytes are shifted in Creatures 3: a stimulus shows chemical 108 as 1 and 0 as 148, while
  // Creatures 2 shows 108 unchanged.
  CheckTexts({
      {1, 1, 0, "mutability", Byte(0x43), "Mutable Duplicable "},
      {1, 1, 0, "mutability", Byte(0x40), "None"},
      {1, 1, 0, "switch_on", Byte(2), "Youth"},
      {3, 1, 0, "switch_on", Byte(8), "Child (8)"},
      // Attachment
      {1, 1, 0, "organ", Byte(2), "Current Organ"},
      {3, 1, 0, "organ", Byte(3), "Current Reaction"},
      {3, 1, 0, "organ", Byte(200), "Organ 200"},
      {3, 1, 0, "flags", Byte(7), "Reduces Digital "},
      {3, 1, 1, "flags", Byte(8), "None"},
      {3, 1, 4, "chemical", Byte(0), "<nothing>"},
      {3, 1, 4, "chemical", Byte(255), "(none)"},
      {3, 1, 4, "amount", 128 / 255.0f, "0.502"},
      // Lobes and tracts
      {1, 0, 0, "perceptible", Byte(2), "Yes, mutually exclusive (2)"},
      {1, 0, 0, "perceptible", Byte(3), "3"},
      {1, 0, 0, "celltype_flags", Byte(3), "WTA (1)"},
      {2, 0, 0, "den1_source", Byte(9), "Custom (9)"},
      {2, 0, 0, "den0_spread", Byte(3), "waS (3)"},
      {2, 0, 0, "den0_wiring_flags", Byte(5), "Sequential dendrites, Per-axis scaling (0x05)"},
      {3, 0, 0, "tissue", Byte(255), "(none)"},
      {3, 0, 0, "lobe_id", std::string("ab"), "ab  "},
      {3, 0, 0, "lobe_id", std::string("abc\xC3\xA9"), "abc "},
      {3, 0, 0, "update_enabled", true, "Yes"},
      {3, 0, 2, "src_lobe_id", std::string("ab"), "ab"},
      {3, 0, 2, "dst_lobe_id", std::string("ab\0\0", 4), "ab"},
      {3, 0, 2, "no_connections_is_random", false, "Fixed count as specified"},
      // Creatures
      {1, 2, 0, "stimulus", Byte(40), "Stimulus 40"},
      {3, 2, 0, "sensory_neuron", Byte(255), "<none>"},
      {3, 2, 0, "sensory_neuron", Byte(20), "Unknown action (20)"},
      {3, 2, 0, "features", Byte(0x0A), "CEResponse "},
      {3, 2, 0, "chemical1", Byte(108), "1"},
      {3, 2, 0, "chemical1", Byte(0), "148"},
      {2, 2, 0, "chemical1", Byte(108), "108"},
      {3, 2, 0, "amount1", Byte(255), "1.056"},
      {2, 2, 0, "amount1", Byte(255), "1.000"},
      {2, 2, 2, "genus", 4, "Female Norn parts (4)"},
      {3, 2, 2, "genus", 4, "Norn (4)"},
      {3, 2, 2, "genus", 7, "Unknown (7)"},
      {1, 2, 2, "variety", 0, "0/only"},
      {2, 2, 2, "variety", 26, "26"},
      {3, 2, 2, "variety", 26, "1A"},
      {3, 2, 4, "pose1", Byte(0), "<empty>"},
      {2, 2, 5, "lobe1", Byte(6), "Decision o/ps"},
      {2, 2, 5, "lobe1", Byte(9), "Lobe 9"},
      {3, 2, 5, "lobe1", Byte(40), "Lobe 40"},
      {2, 2, 5, "reinforcement_drive", Byte(5), "5"},
      {3, 2, 5, "reinforcement_drive", Byte(5), "HOTNESS"},
      {3, 2, 5, "reinforcement_drive", Byte(25), "Invalid Drive"},
      {3, 2, 6, "color", 3, "Unknown"},
      {3, 2, 8, "expression_id", Byte(10), "Scared (10)"},
  });
}

TEST(FieldFormatters, ShowTheStoredByteWhereTheUserWantsBytes) {
  const ByteDisplay bytes;
  // Floats go back to the byte that would be stored: 51 / 255 is 51. The signed amounts of
  // Creatures 3 fit 124 * (value + 1), so -1 gives 0, 0.25 gives 155 and 0.5 gives 186, whereas
  // Creatures 1 rounds 127.5 up to 128. Values too large end at 255, and NaN becomes 0.
  CheckTexts({
      {3, 1, 1, "gain", 51 / 255.0f, "51"},
      {1, 1, 1, "gain", 51 / 255.0f, "51"},
      {3, 2, 0, "amount1", Byte(255), "255"},
      {3, 2, 5, "reinforcement_amount", 0.5f, "186"},
      {1, 2, 5, "reinforcement_amount", 0.5f, "128"},
      {3, 2, 5, "reinforcement_amount", -1.0f, "0"},
      {3, 2, 8, "drive2_weight", 0.25f, "155"},
      {3, 3, 0, "clock_rate", 1e30f, "255"},
      {3, 3, 0, "clock_rate", kNaN, "0"},
      {3, 0, 1, "life_force", Byte(128), "128"},
  });
  // Of Creatures 3, each byte of a reaction's rate stands for the complement.
  for (const int game : {1, 2, 3}) {
    for (int byte = 0; byte < 256; ++byte) {
      Bytes body(9);
      // The rate is the last of the nine body bytes. Trying all 256 values catches a conversion
      // that is off by one for just a few of them.
      body[8] = static_cast<std::uint8_t>(byte);
      const auto genome = GenomeBuilder(game).Add(1, 2, body).Build();
      ASSERT_EQ(Show(*genome->GetGene(0), "rate"), std::to_string(byte)) << game;
    }
  }
}

TEST(FieldFormatters, KeepRuleSummariesShort) {
  const auto genome = GenomeBuilder(3).AddBlank(0, 0).Build();
  auto& lobe = dynamic_cast<BrainLobeGene&>(*genome->GetGene(0));
  const auto show = [&lobe](std::initializer_list<SVRuleInstruction> lines) {
    // Clears the rule first, so that no lines of an earlier, longer rule remain behind the new
    // ones.
    lobe.init_rule = {};
    std::copy(lines.begin(), lines.end(), lobe.init_rule.lines.begin());
    return Show(lobe, "sv_initialize_neuron");
  };
  constexpr SVRuleInstruction kLoad{3, 11, 255};
  EXPECT_EQ(show({}), "(empty)");
  // One instruction takes 24 characters, so two with their separator make exactly 50 and still
  // fit. A third one forces a cut to 47 characters plus three dots.
  EXPECT_EQ(show({kLoad, kLoad}), "load from value (1.0000); load from value (1.0000)");
  EXPECT_EQ(show({kLoad, kLoad, kLoad}), "load from value (1.0000); load from value (1.00...");
  // An instruction of opcode 0 ends the summary, even if others follow.
  EXPECT_EQ(show({kLoad, {0, 0, 0}, kLoad}), "load from value (1.0000)");

  // "load from chemical " and 14 letters of two bytes: the cut would fall into the middle of one.
  const std::string before = GetChemicalName(9, 3);
  SetChemicalName(9, "aééééééééééééééééééééé", 3);
  // The 19 bytes in front and the a leave 27 of the 47 bytes. That is room for 13 whole letters é,
  // so the text ends up at 49 bytes.
  const std::string text = show({{3, 7, 9}});
  // The names are shared with other tests, so the old one returns before anything is checked.
  SetChemicalName(9, before, 3);
  EXPECT_LE(text.size(), 50u);
  EXPECT_TRUE(text.ends_with("é...")) << text;
}

TEST(FieldFormatters, NameNeuronsThroughTheirLobes) {
  Bytes lobe(121);
  const std::string id = "verb";
  std::copy(id.begin(), id.end(), lobe.begin());
  const auto genome = GenomeBuilder(3).Add(0, 0, lobe).AddBlank(2, 5).AddBlank(1, 5).Build();
  auto& verb = dynamic_cast<BrainLobeGene&>(*genome->GetGene(0));
  verb.tissue = 9;
  verb.height = 1;
  Gene& instinct = *genome->GetGene(1);
  Gene& emitter = *genome->GetGene(2);

  // The byte is matched with the tissue of the lobe, not with its position in the genome.
  EXPECT_EQ(SetAndShow(instinct, "lobe1", Byte(9)), "verb");
  verb.width = 4;
  // The width was written straight into the gene, so the genome must be told before it is asked
  // again. With 4 by 1 neurons the action carries a remark; with 14 by 1 it doesn't.
  genome->NotifyAllChanged();
  EXPECT_EQ(SetAndShow(instinct, "neuron1", Byte(2)), "Activate2 it (no verb neuron)");
  verb.width = 14;
  genome->NotifyAllChanged();
  EXPECT_EQ(Show(instinct, "neuron1"), "Activate2 it");

  // Custom neuron names show in the emitter, with the number behind them. A neuron without one
  // falls back to its number.
  NeuronNameRegistry::Instance().SetLobeNeuronNames(3, "verb", {{2, "Push"}});
  Field(emitter, "lobe1").setter(&emitter, Byte(9));
  EXPECT_EQ(SetAndShow(emitter, "neuron1", Byte(2)), "Push (2)");
  EXPECT_EQ(SetAndShow(emitter, "neuron1", Byte(3)), "Neuron 3");
  NeuronNameRegistry::Instance().RemoveLobe(3, "verb");

  EXPECT_EQ(SetAndShow(instinct, "lobe1", Byte(255)), "(none)");
  // The neuron is still 2, but without a lobe nothing is left to name it by.
  EXPECT_EQ(Show(instinct, "neuron1"), "Neuron 2");
}

TEST(FieldFormatters, NameThePlaceOfReceptors) {
  const auto genome =
      GenomeBuilder(3).AddBlank(3, 0, {.id = 1}).AddBlank(1, 2, {.id = 7}).AddBlank(1, 0).Build();
  Gene& receptor = *genome->GetGene(2);
  // Current means the nearest fitting gene in front of the receptor: the organ with ID 1, and
  // further down the reaction with ID 7. The steps build on each other, as the name of a locus
  // depends on the organ and tissue set before it.
  EXPECT_EQ(SetAndShow(receptor, "organ", Byte(2)), "Current Organ (001 Organ)");
  EXPECT_EQ(SetAndShow(receptor, "tissue", Byte(4)), "<no tissue> (4)");
  EXPECT_EQ(SetAndShow(receptor, "locus", Byte(1)), "Repair Rate");
  EXPECT_EQ(SetAndShow(receptor, "locus", Byte(9)), "Locus 9");
  // A reaction has a single locus.
  EXPECT_EQ(SetAndShow(receptor, "organ", Byte(3)), "Current Reaction (007)");
  EXPECT_EQ(SetAndShow(receptor, "locus", Byte(5)), "Reaction Rate (5)");

  // Creatures 1 counts tissues in a circle through its lobes: 7 of 5 is 2.
  GenomeBuilder brain(1);
  for (int i = 0; i < 5; ++i) brain.AddBlank(0, 0);
  const auto old = brain.AddBlank(1, 0).Build();
  EXPECT_EQ(SetAndShow(*old->GetGene(5), "tissue", Byte(7)), "Stim source i/ps (7)");

  // Outside a genome, and for values of another type, there is less to say.
  EXPECT_EQ(FormatTissue(Byte(255), nullptr), "(none)");
  EXPECT_EQ(FormatLocus(Byte(3), nullptr), "Locus 3");
  EXPECT_EQ(FormatOrgan(3, nullptr), "Invalid Organ");
}

TEST(FieldFormatters, ParsersTakeTheNumberAtTheStart) {
  const auto byte = [](const std::any& value) {
    return static_cast<int>(std::any_cast<std::uint8_t>(value));
  };
  EXPECT_EQ(byte(ParseUInt8(" 42abc")), 42);
  EXPECT_EQ(byte(ParseUInt8("300")), 255);
  EXPECT_EQ(byte(ParseUInt8("-5")), 0);
  // A number too large for the parser counts as no number and gives 0, while 300 is still read and
  // limited to 255.
  EXPECT_EQ(byte(ParseUInt8("99999999999")), 0);
  EXPECT_EQ(std::any_cast<std::uint16_t>(ParseUInt16("70000")), 65535);
  EXPECT_EQ(std::any_cast<int>(ParseInt32("-5 x")), -5);
  EXPECT_EQ(std::any_cast<float>(ParseFloat(" +2.5e-1x")), 0.25f);
  // Text that is no finite float gives 0, and so does 1e99, which a float can't hold.
  for (const char* text : {"nan", "inf", "1e99", "x", "", "+-1"}) {
    EXPECT_EQ(std::any_cast<float>(ParseFloat(text)), 0.0f) << text;
  }

  EXPECT_EQ(byte(ParseSwitchOnStage("Youth")), 3);
  EXPECT_EQ(byte(ParseSwitchOnStage("Senior")), 5);
  EXPECT_EQ(byte(ParseDrive("STRESS")), 16);
  EXPECT_EQ(byte(ParseDrive("pain")), 0);
  EXPECT_EQ(byte(ParseChemical("(none)")), 255);
  EXPECT_EQ(byte(ParseChemical("None")), 0);
  EXPECT_TRUE(std::any_cast<bool>(ParseBool("YES")));
  // Case doesn't matter here but a leading space does, unlike in the number parsers.
  EXPECT_FALSE(std::any_cast<bool>(ParseBool(" yes")));

  const auto parse = [](const char* key, int game, const char* text) {
    return std::any_cast<int>(
        GeneFieldRegistry::Instance().FindFieldForGame("AppearanceGene", key, game)->parser(text));
  };
  // The game decides how a variety is read. Creatures 2 reads 1A as decimal and stops at the
  // letter, giving 1; Creatures 3 reads it as hexadecimal, giving 26. C- is a letter counted from
  // A as 0, so it gives 2 and not 12.
  EXPECT_EQ(parse("variety", 1, "3-"), 3);
  EXPECT_EQ(parse("variety", 2, "1A"), 1);
  EXPECT_EQ(parse("variety", 3, "1A"), 26);
  EXPECT_EQ(parse("variety", 3, "C-"), 2);
  EXPECT_EQ(parse("region", 2, "Tail"), 4);
  EXPECT_EQ(parse("genus", 3, "Geat"), 3);
}
