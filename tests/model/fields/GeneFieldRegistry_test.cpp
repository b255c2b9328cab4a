/*
 * Checks the table that describes the editable fields of genes: which fields a game has, their
 * limits, and their getters, setters and formatters. Much of it loops over all gene types and
 * games instead of naming fields, so a newly registered field is tested without further work, but
 * it changes the expected totals. Two tests send values through genes and compare what comes back,
 * one after saving and parsing a genome, the other on the bytes of the sample genes. The last test
 * bounds the time that filling a registry takes.
 */
#include "model/fields/GeneFieldRegistry.h"

#include <gtest/gtest.h>

#include <ctime>
#include <limits>
#include <set>

#include "model/core/GameVersion.h"
#include "model/core/GeneFactory.h"
#include "model/genes/AppearanceGene.h"
#include "model/genes/PigmentGene.h"
#include "support/GenomeBuilder.h"

namespace {

const GeneFieldRegistry& Registry() {
  return GeneFieldRegistry::Instance();
}

// The value as the field holds it; empty for a field that holds no number.
std::any MakeValue(const std::any& like, double number) {
  if (like.type() == typeid(std::uint8_t)) return static_cast<std::uint8_t>(number);
  if (like.type() == typeid(std::uint16_t)) return static_cast<std::uint16_t>(number);
  if (like.type() == typeid(int)) return static_cast<int>(number);
  if (like.type() == typeid(float) && number <= 1) return static_cast<float>(number);  // else shown otherwise
  return {};
}

}  // namespace

TEST(GeneFieldRegistry, GivesEachGameItsFields) {
  std::size_t total = 0;
  for (const GeneTypeInfo& type : GetGeneTypes()) {
    // This list holds the fields of all games, so a key with different limits per game counts more
    // than once.
    total += Registry().GetFieldsForType(type.typeName).size();
    // Every list starts with the header of its game.
    const int headerFields[] = {10, 13, 14};
    for (int game = 1; game <= 3; ++game) {
      const auto& fields = Registry().GetFieldsForTypeAndGame(type.typeName, game);
      int header = 0;
      while (fields.at(header)->group == "Header") ++header;
      EXPECT_EQ(header, headerFields[game - 1]) << type.typeName;
      std::set<std::string> keys;
      // Within one game a key must be unique, otherwise a look-up by key would hide one of the two
      // fields.
      for (const auto* field : fields) EXPECT_TRUE(keys.insert(field->key).second) << field->key;
    }
  }
  EXPECT_EQ(total, 489u);

  const auto countLobeFields = [](int game) {
    return Registry().GetFieldsForTypeAndGame("BrainLobeGene", game).size();
  };
  EXPECT_EQ(countLobeFields(1), 60u);
  EXPECT_EQ(countLobeFields(2), 69u);
  EXPECT_EQ(countLobeFields(3), 30u);
  // Game 0, an unknown one, gets the same number of fields as Creatures 3.
  EXPECT_EQ(countLobeFields(0), 30u);

  // One key, a field for each game.
  EXPECT_EQ(Registry().FindField("BrainLobeGene", "den0_fanwidth")->maxValue, 255.0);
  EXPECT_EQ(Registry().FindFieldForGame("BrainLobeGene", "den0_fanwidth", 1)->maxValue, 8.0);
  EXPECT_EQ(Registry().FindFieldForGame("BrainLobeGene", "den0_fanwidth", 3), nullptr);
  EXPECT_EQ(Registry().FindField("BrainLobeGene", "no such key"), nullptr);
  EXPECT_EQ(Registry().FindField("NoGene", "gene_id"), nullptr);
  EXPECT_TRUE(Registry().GetFieldsForGene(nullptr).empty());
}

// What an editor lets the user choose must not come back from the file as another value.
TEST(GeneFieldRegistry, LimitsValuesToWhatTheGameReads) {
  for (const GameVersion* game : GameVersionRegistry::Get()) {
    const int number = game->GetVersionNumber();
    for (const GeneTypeInfo& type : GetGeneTypes()) {
      if (!game->HasGeneType(type.type, type.subtype)) continue;
      for (const GeneFieldDescriptor* field : Registry().GetFieldsForTypeAndGame(type.typeName, number)) {
        const bool isTyped =
            field->controlType == FieldControlType::Spin || field->controlType == FieldControlType::Slider;
        // Such a minimum can't be tried alone: on a blank gene it could exceed its maximum, and
        // the two belong together.
        const bool needsMaximum = field->key.ends_with("_min");  // no less than this one
        if (!isTyped || field->readOnly || !field->setter || needsMaximum) continue;
        for (const double limit : {field->minValue, field->maxValue}) {
          // Each limit gets a blank gene of its own, so no earlier value can influence the result.
          const auto genome = GenomeBuilder(number).AddBlank(type.type, type.subtype).Build();
          Gene* gene = genome->GetGene(0);
          const std::any value = MakeValue(field->getter(gene), limit);
          if (!value.has_value()) continue;
          field->setter(gene, value);
          // Texts are compared rather than values, because a float is rounded when it is saved as
          // a byte and may return slightly changed without the user seeing a difference.
          const std::string text = field->formatter(field->getter(gene), gene);
          std::string error;
          const Bytes bytes = genome->GetGenomeBytes(&error);
          ASSERT_FALSE(bytes.empty()) << error;
          const auto saved = ParseTestGenome(bytes);
          EXPECT_EQ(field->formatter(field->getter(saved->GetGene(0)), saved->GetGene(0)), text)
              << type.typeName << " " << field->key << " = " << limit << " in Creatures " << number;
        }
      }
    }
  }
}

TEST(GeneFieldRegistry, ExplainsOnlyFieldsThatExist) {
  // A help text may apply to one game or, with game 0, to a key in general. The look-up returns
  // null for a field that doesn't exist, and filling in the help must not throw over it.
  FieldHelpRegistry help([](std::string_view type, std::string_view key, int game) {
    return game ? Registry().FindFieldForGame(type, key, game) : Registry().FindField(type, key);
  });
  EXPECT_NO_THROW(help.AddBuiltInHelp());
}

TEST(GeneFieldRegistry, SetsBackWhatItReads) {
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const auto genome = LoadSampleGenome(sample);
    // An empty genome would pass the loops below without testing anything.
    ASSERT_GT(genome->GetGeneCount(), 0u);
    for (Gene* gene : genome->GetGenes()) {
      const Bytes before = gene->GetBytes();
      for (const auto* field : Registry().GetFieldsForGeneAndGame(gene, genome->GetGameVersion())) {
        const std::any value = field->getter(gene);
        // The text is dropped; the call is there to show that formatting works on real values and
        // leaves the gene alone.
        if (field->formatter) field->formatter(value, gene);
        if (field->setter) field->setter(gene, value);
        // Comparing after each field rather than once per gene makes the message name the field at
        // fault.
        ASSERT_EQ(gene->GetBytes(), before) << sample << " " << gene->GetTypeName() << " " << field->key;
      }
    }
  }
}

TEST(GeneFieldRegistry, SettersTakeOneTypeOfTheRightGeneAndStoreItWhole) {
  AppearanceGene gene;
  const auto set = [&gene](const char* key, const std::any& value) {
    Registry().FindField("AppearanceGene", key)->setter(&gene, value);
  };
  set("genus", 300);
  // The value is given as int but stored in one byte, so 300 leaves 300 - 256 = 44.
  EXPECT_EQ(gene.genus, 44);
  set("expression_variant", std::uint8_t{200});
  EXPECT_EQ(gene.expression_variant, 200);
  gene.gene_id = 5;
  // The ID wants a byte and gets an int, so the cast throws before anything is stored.
  EXPECT_THROW(set("gene_id", 7), std::bad_any_cast);
  EXPECT_EQ(gene.gene_id, 5);
  EXPECT_THROW(Registry().FindField("PigmentGene", "color")->getter(&gene), std::bad_cast);

  // One sex excludes the other.
  gene.mutability = 0x09;
  set("is_female_only", true);
  // 0x08 stands for male and 0x10 for female. Setting female on 0x09 clears 0x08, sets 0x10 and
  // keeps the lowest bit: 0x11. Clearing male in 0x18 leaves 0x10, so the other sex is untouched.
  EXPECT_EQ(gene.mutability, 0x11);
  gene.mutability = 0x18;
  set("is_male_only", false);
  EXPECT_EQ(gene.mutability, 0x10);

  PigmentGene pigment;
  Registry().FindField("PigmentGene", "gext_swap")->setter(&pigment, std::uint8_t{7});
  EXPECT_TRUE(pigment.gext);
}

TEST(GeneFieldRegistry, ListsLabelsAndTextsOfAGene) {
  const auto genome = GenomeBuilder(1).Add(1, 4, {5, 255}, {.id = 9}).AddBlank(1, 3).Build();
  std::vector<FormattedField> header{{"Switch On", "Embryo"},
                                     {"Mutability Flags", "Mutable Duplicable Cut "},
                                     {"Gene ID", "9"},
                                     {"Generation", "0"},
                                     {"Sex Restriction", "Both"}};
  // Copied before header changes below, where the second gene has the ID 0 and no fields of its
  // own to list.
  auto expected = header;
  expected.insert(expected.end(), {{"Chemical", "5"}, {"Concentration", "1.000"}});
  EXPECT_EQ(Registry().GetFormattedFields(*genome->GetGene(0)), expected);
  header[2].second = "0";
  EXPECT_EQ(Registry().GetFormattedFields(*genome->GetGene(1)), header);

  // A gene outside a genome gives no fields but prints a diagnosis, so the output is captured and
  // its end compared.
  testing::internal::CaptureStdout();
  EXPECT_TRUE(Registry().GetFormattedFields(AppearanceGene()).empty());
  EXPECT_TRUE(testing::internal::GetCapturedStdout().ends_with(
      "  Gene type: AppearanceGene\n  Has parent genome: no\n"));
}

// What a program's start pays for the registry stays in proportion to its size.
TEST(GeneFieldRegistry, IsFilledInTheTimeOfAFewCopies) {
  const auto measure = [](auto work) {
    auto best = std::numeric_limits<std::clock_t>::max();
    for (int i = 0; i < 20; ++i) {
      const std::clock_t start = std::clock();  // of this process only
      work();
      // The fastest of 20 runs counts, which leaves out first-time work and disturbances by other
      // programs.
      best = std::min(best, std::clock() - start);
    }
    return best;
  };
  // A new registry in each run, since the shared instance would be filled just once.
  const auto filling = measure([] { GeneFieldRegistry().EnsureInitialized(); });
  const auto copying = measure([] {
    std::vector<GeneFieldDescriptor> copies;
    // Room for all 489 descriptors, so that no regrowth of the vector is measured as copying.
    copies.reserve(500);
    for (const GeneTypeInfo& type : GetGeneTypes())
      for (const auto* field : Registry().GetFieldsForType(type.typeName)) copies.push_back(*field);
  });
  // Measuring against copies of the same descriptors makes the limit independent of the machine's
  // speed.
  EXPECT_LE(filling, 5 * copying);
}
