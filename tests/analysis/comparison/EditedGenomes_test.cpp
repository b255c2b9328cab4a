#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <random>
#include <set>

#include "analysis/comparison/GenomeComparison.h"
#include "model/fields/GeneFieldRegistry.h"
#include "model/formats/GenomeWriter.h"
#include "support/GenomeBuilder.h"
#include "support/RandomEdits.h"
#include "undo/FakeEditHost.h"
#include "undo/UndoManager.h"

// What a comparison says, held against the edits that were made.

namespace {

using FieldNames = std::set<std::string>;
using Changes = std::map<GeneKey, FieldNames>;

// Gives genes whose key occurs before them another ID.
void MakeKeysUnique(Genome& genome) {
  std::set<GeneKey> keys;
  for (Gene* gene : genome.GetGenes())
    while (!keys.insert(GeneKey::Of(*gene)).second) ++gene->gene_id;
  genome.NotifyAllChanged();
}

// Gives a field another value. False where it can't be set.
bool EditField(Gene& gene, const GeneFieldDescriptor& field) {
  if (!field.setter || field.readOnly || field.group == "Header") return false;
  const std::any value = field.getter(&gene);
  const auto change = [&]<class Value>(const Value* old) {
    if (old)
      field.setter(&gene, static_cast<Value>(*old + (*old >= static_cast<Value>(field.maxValue) ? -1 : 1)));
  };
  change(std::any_cast<std::uint8_t>(&value));
  change(std::any_cast<int>(&value));
  if (const float* old = std::any_cast<float>(&value))
    field.setter(&gene, *old > 0.5f ? *old - 0.2f : *old + 0.2f);
  if (const bool* old = std::any_cast<bool>(&value)) field.setter(&gene, !*old);
  return true;
}

void EditAnyField(Genome& genome, std::mt19937& random) {
  const auto below = [&](std::size_t limit) {
    return std::uniform_int_distribution<std::size_t>(0, limit - 1)(random);
  };
  const std::size_t position = below(genome.GetGeneCount());
  Gene& gene = *genome.GetGene(position);
  const auto& fields = GeneFieldRegistry::Instance().GetFieldsForGeneAndGame(&gene, gene.GetGameVersion());
  auto before = gene.Clone();
  if (EditField(gene, *fields[below(fields.size())]) && genome.GetGenomeBytes().empty())
    genome.ReplaceGene(position, std::move(before));  // the game has no such value
}

struct Summary {
  std::set<GeneKey> added, removed;
  Changes changed;
  std::ptrdiff_t moved = 0;
};
Summary Summarize(const Genome& left, const Genome& right) {
  Summary summary;
  for (const GeneDifference& difference : CompareGenomes({}, left, right).differences) {
    if (difference.type == DifferenceType::Added) summary.added.insert(difference.key);
    if (difference.type == DifferenceType::Removed) summary.removed.insert(difference.key);
    for (const FieldDifference& field : difference.fields)
      if (field.isDifferent) summary.changed[difference.key].insert(field.fieldName);
    summary.moved += difference.moved;
  }
  return summary;
}

// The genes of both genomes that a longest run of equal order leaves out.
std::ptrdiff_t CountMoved(const Genome& left, const Genome& right) {
  std::map<GeneKey, int> positions;
  for (const Gene* gene : right.GetGenes()) positions[GeneKey::Of(*gene)] = gene->genomeIndex;
  std::vector<int> order, lengths;
  for (const Gene* gene : left.GetGenes())
    if (const auto found = positions.find(GeneKey::Of(*gene)); found != positions.end())
      order.push_back(found->second);
  for (std::size_t i = 0; i < order.size(); ++i) {
    int longest = 0;
    for (std::size_t j = 0; j < i; ++j)
      if (order[j] < order[i]) longest = std::max(longest, lengths[j]);
    lengths.push_back(longest + 1);
  }
  return std::ssize(order) - (lengths.empty() ? 0 : *std::ranges::max_element(lengths));
}

}  // namespace

TEST(GenomeComparison, NamesExactlyWhatCommandsChanged) {
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    FakeEditHost host(LoadSampleGenome(sample));
    Genome& genome = *host.GetGenome();
    MakeKeysUnique(genome);
    const auto left = ParseTestGenome(genome.GetGenomeBytes());
    UndoManager undo(host);
    std::mt19937 random(3);
    RandomEdits edits(host, 7, false);
    for (int round = 0; round < 200; ++round) {
      undo.Submit(edits.Next());
      EditAnyField(genome, random);
      MakeKeysUnique(genome);
      if (round % 10 != 9) continue;
      const auto right = ParseTestGenome(genome.GetGenomeBytes());
      const Summary summary = Summarize(*left, *right);
      std::map<GeneKey, Bytes> records;
      Summary expected;
      for (const Gene* gene : left->GetGenes())
        records[GeneKey::Of(*gene)] = GeneRecordBytes(*gene, *left->GetGameVersion());
      for (const Gene* gene : right->GetGenes()) {
        const auto found = records.find(GeneKey::Of(*gene));
        if (found == records.end())
          expected.added.insert(GeneKey::Of(*gene));
        else if (found->second != GeneRecordBytes(*gene, *right->GetGameVersion()))
          expected.changed[found->first];
        if (found != records.end()) records.erase(found);
      }
      for (const auto& [key, bytes] : records) expected.removed.insert(key);
      EXPECT_EQ(summary.added, expected.added);
      EXPECT_EQ(summary.removed, expected.removed);
      const auto getKey = [](const auto& change) { return change.first; };
      EXPECT_TRUE(std::ranges::equal(summary.changed, expected.changed, {}, getKey, getKey));
      EXPECT_EQ(summary.moved, CountMoved(*left, *right));
      const Summary swapped = Summarize(*right, *left);
      EXPECT_EQ(swapped.added, summary.removed);
      EXPECT_EQ(swapped.removed, summary.added);
      EXPECT_EQ(swapped.changed, summary.changed);
      EXPECT_EQ(swapped.moved, summary.moved);
      ASSERT_FALSE(HasFailure()) << sample << ", round " << round;
    }
  }
}

TEST(GenomeComparison, NamesTheOneFieldThatWasEdited) {
  // Bytes that are shown bit by bit, and fields that change another one with them.
  const std::set<std::string> exceptions{"flags",     "features",       "gext_rotation",
                                         "gext_swap", "update_enabled", "update_tract"};
  int editedCount = 0;
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const auto whole = LoadSampleGenome(sample);
    std::map<std::string, const Gene*> types;
    for (const Gene* gene : whole->GetGenes()) types.emplace(gene->GetTypeName(), gene);
    GenomeBuilder builder(whole->GetGame());
    for (const auto& [type, gene] : types) builder.AddRaw(GeneRecordBytes(*gene, *whole->GetGameVersion()));
    const auto left = builder.Build();
    const Bytes leftBytes = left->GetGenomeBytes();
    for (const Gene* gene : left->GetGenes()) {
      for (const GeneFieldDescriptor* field :
           GeneFieldRegistry::Instance().GetFieldsForGeneAndGame(gene, left->GetGameVersion())) {
        const auto edited = left->Clone();
        if (!EditField(*edited->GetGene(static_cast<std::size_t>(gene->genomeIndex)), *field)) continue;
        const Bytes bytes = edited->GetGenomeBytes();
        if (bytes.empty() || bytes == leftBytes || exceptions.contains(field->key)) continue;
        ++editedCount;
        const Changes changed = Summarize(*left, *ParseTestGenome(bytes)).changed;
        const std::string label = field->radioGroupKey.empty() ? field->label : field->radioGroupLabel;
        ASSERT_EQ(changed.size(), 1u) << sample << ": " << gene->GetTypeName() << " " << field->key;
        EXPECT_EQ(changed.begin()->first, GeneKey::Of(*gene));
        EXPECT_THAT(changed.begin()->second, testing::ElementsAre(testing::EndsWith(label))) << sample;
      }
    }
  }
  EXPECT_GT(editedCount, 300);
}
