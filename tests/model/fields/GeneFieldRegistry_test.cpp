#include "model/fields/GeneFieldRegistry.h"

#include <gtest/gtest.h>

#include <chrono>
#include <set>
#include <thread>

#include "model/core/GeneFactory.h"
#include "model/fields/FieldFormatters.h"
#include "model/genes/AppearanceGene.h"
#include "model/genes/BrainLobeGene.h"
#include "support/GenomeBuilder.h"

namespace {

const GeneFieldRegistry& Registry() { return GeneFieldRegistry::Instance(); }

}  // namespace

TEST(GeneFieldRegistry, GivesEachGameItsFields) {
  std::size_t total = 0;
  for (const GeneTypeInfo& type : GetGeneTypes()) {
    total += Registry().GetFieldsForType(type.typeName).size();
    // Every list starts with the header of its game.
    const int headerFields[] = {10, 13, 14};
    for (int game = 1; game <= 3; ++game) {
      const auto& fields = Registry().GetFieldsForTypeAndGame(type.typeName, game);
      int header = 0;
      while (fields.at(header)->group == "Header") ++header;
      EXPECT_EQ(header, headerFields[game - 1]) << type.typeName;
      std::set<std::string> keys;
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
  EXPECT_EQ(countLobeFields(0), 30u);

  // One key, a field for each game.
  EXPECT_EQ(Registry().FindField("BrainLobeGene", "den0_fanwidth")->maxValue, 255.0);
  EXPECT_EQ(Registry().FindFieldForGame("BrainLobeGene", "den0_fanwidth", 1)->maxValue, 8.0);
  EXPECT_EQ(Registry().FindFieldForGame("BrainLobeGene", "den0_fanwidth", 3), nullptr);
  EXPECT_EQ(Registry().FindField("BrainLobeGene", "no such key"), nullptr);
  EXPECT_EQ(Registry().FindField("NoGene", "gene_id"), nullptr);
  EXPECT_TRUE(Registry().GetFieldsForGene(nullptr).empty());
}

TEST(GeneFieldRegistry, ExplainsOnlyFieldsThatExist) {
  FieldHelpRegistry help([](std::string_view type, std::string_view key, int game) {
    return game ? Registry().FindFieldForGame(type, key, game) : Registry().FindField(type, key);
  });
  EXPECT_NO_THROW(help.AddBuiltInHelp());
}

TEST(GeneFieldRegistry, SetsBackWhatItReads) {
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const auto genome = LoadSampleGenome(sample);
    ASSERT_GT(genome->GetGeneCount(), 0u);
    for (Gene* gene : genome->GetGenes()) {
      const Bytes before = gene->GetBytes();
      for (const auto* field : Registry().GetFieldsForGeneAndGame(gene, genome->GetGameVersion())) {
        const std::any value = field->getter(gene);
        if (field->formatter) field->formatter(value, gene);
        if (field->setter) field->setter(gene, value);
        ASSERT_EQ(gene->GetBytes(), before) << sample << " " << gene->GetTypeName() << " " << field->key;
      }
    }
  }
}
