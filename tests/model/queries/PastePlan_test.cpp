/*
 * Checks the planning of a paste: choosing free IDs, renumbering captions, matching pasted genes
 * with those they replace, and finding the genes they depend on. The first tests use receptor
 * genes built by hand. The PasteDependencies tests copy genes out of a source genome, because a
 * gene that the target lacks is looked for there and becomes a warning if the source lacks it too.
 */
#include "model/queries/PastePlan.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/formats/GeneClipboard.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/PigmentGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/queries/GeneIds.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

void AddReceptor(TestGenome& genome, int id) {
  genome.Add<ReceptorGene>([id](ReceptorGene& gene) { gene.gene_id = static_cast<std::uint8_t>(id); });
}

// "ID caption" of each.
std::vector<std::string> List(const std::vector<GeneInsertEntry>& entries) {
  std::vector<std::string> list;
  for (const GeneInsertEntry& entry : entries)
    list.push_back(std::to_string(entry.gene->gene_id) + " " + entry.caption);
  return list;
}

std::vector<GeneInsertEntry> MakeReceptors(const std::vector<std::pair<int, std::string>>& receptors) {
  std::vector<GeneInsertEntry> entries;
  for (const auto& [id, caption] : receptors) {
    // Type 1, subtype 0 has to be the receptor gene, as the tests compare these IDs with those
    // from AddReceptor.
    entries.push_back({CreateGene(1, 0), caption, "", {}});
    entries.back().gene->gene_id = static_cast<std::uint8_t>(id);
  }
  return entries;
}

TEST(PastePlan, GivesPastedGenesFreeIDs) {
  TestGenome genome(3);
  for (const int id : {1, 2, 4}) AddReceptor(genome, id);
  genome.Add<PigmentGene>([](PigmentGene& gene) { gene.gene_id = 9; });

  // IDs 1, 2 and 4 are taken, so the two genes with 2 get 3 and then 5: an ID given to one pasted
  // gene is taken for the next. 9 stays, since the 9 in the genome belongs to a pigment gene.
  auto entries = MakeReceptors({{2, "002 Foo"}, {2, "002 Bar"}, {0, "Baz"}, {9, "009 Own"}});
  EXPECT_EQ(AssignPastedGeneIDs(entries, genome, true), nullptr);
  EXPECT_THAT(List(entries), ElementsAre("3 003 Foo", "5 005 Bar", "0 Baz", "9 009 Own"));

  // The flag decides whether the number in the caption follows the ID. The earlier pasted genes
  // never joined the genome, so 3 is free again.
  entries = MakeReceptors({{2, "002 Foo"}});
  EXPECT_EQ(AssignPastedGeneIDs(entries, genome, false), nullptr);
  EXPECT_THAT(List(entries), ElementsAre("3 002 Foo"));

  // Fills 1 to 255, which leaves 0 as the last ID to give. The second gene gets none, keeps its 7
  // and is returned as the one that failed.
  for (int id = 3; id < 256; ++id)
    if (id != 4) AddReceptor(genome, id);
  entries = MakeReceptors({{7, "007 Last"}, {7, "007 Too many"}});
  EXPECT_EQ(AssignPastedGeneIDs(entries, genome, true), entries[1].gene.get());
  EXPECT_THAT(List(entries), ElementsAre("0 000 Last", "7 007 Too many"));
}

TEST(PastePlan, RenumbersOnlyALeadingId) {
  const struct {
    const char* description;
    int oldId, newId;
    const char* result;
  } cases[] = {
      {"012 Sleep", 12, 7, "007 Sleep"}, {"0045 Lobe", 45, 3, "0003 Lobe"},
      {"12 Sleep", 12, 7, "12 Sleep"},   {"045", 45, 3, "045"},
      {"045Lobe", 45, 3, "045Lobe"},     {"046 Lobe", 45, 3, "046 Lobe"},
  };
  // The number keeps its width, so 0045 becomes 0003. It's left alone if it has only two digits,
  // if no space and text follow, or if it isn't the old ID.
  for (const auto& test : cases)
    EXPECT_EQ(RenumberDescription(test.description, test.oldId, test.newId), test.result);
}

TEST(PastePlan, ReplacesGenesOfTheSameKeyInTheirOrder) {
  TestGenome genome(3);
  for (const int id : {5, 6, 5}) AddReceptor(genome, id);
  // Receptors with ID 5 stand at 0 and 2, so a and b take those places in turn and c finds none
  // left. The replacements keep the order of the paste, not that of the positions.
  const PasteMatches matches =
      MatchPastedGenes(MakeReceptors({{5, "a"}, {5, "b"}, {5, "c"}, {6, "d"}, {7, "e"}}), genome);
  std::vector<std::pair<std::size_t, std::string>> replaced;
  for (const PasteReplacement& replacement : matches.replacements)
    replaced.emplace_back(replacement.position, replacement.entry.caption);
  EXPECT_THAT(replaced, ElementsAre(std::pair(0, "a"), std::pair(2, "b"), std::pair(1, "d")));
  EXPECT_THAT(List(matches.others), ElementsAre("5 c", "7 e"));
}

class PasteDependencies : public testing::Test {
 protected:
  BrainTractGene& AddTract(const char* from, const char* to) {
    return source.Add<BrainTractGene>([&](BrainTractGene& tract) {
      tract.src_lobe_id = from;
      tract.dst_lobe_id = to;
    });
  }
  ClipboardGeneData Copy(const std::vector<const Gene*>& genes) {
    std::vector<std::size_t> positions;
    for (const Gene* gene : genes) positions.push_back(static_cast<std::size_t>(source.IndexOf(gene)));
    return ClipboardGeneData::Of(source, positions);
  }
  static std::vector<std::string> Labels(const std::vector<GeneInsertEntry>& entries) {
    std::vector<std::string> labels;
    for (const GeneInsertEntry& entry : entries)
      labels.push_back(entry.gene->GetTypeName() + " " + entry.caption);
    return labels;
  }

  TestGenome source{3}, target{3};
};

TEST_F(PasteDependencies, AreFoundInTheSourceGenome) {
  BrainTractGene& tract = AddTract("driv", "verb");
  BrainLobeGene& verb = source.AddLobe("verb", 1);
  BrainLobeGene& drive = source.AddLobe("driv", 0);
  drive.gene_id = 1;
  source.captions.SetAnnotation(0, 0, 1, "Drives", "");

  const ClipboardGeneData data = Copy({&tract});
  DependencyCheckResult report = FindMissingDependencies(data, target);
  // The report points into the genome that the clipboard data refers to, so it's compared with
  // data.sourceGenome.
  EXPECT_THAT(report.dependencyGenes,
              ElementsAre(data.sourceGenome->GetGene(1), data.sourceGenome->GetGene(2)));
  EXPECT_THAT(report.warnings, IsEmpty());
  // The tract goes in first and still comes out last, behind the lobes it needs.
  std::vector<Gene*> all = report.dependencyGenes;
  all.insert(all.begin(), data.genes[0].gene.get());
  EXPECT_THAT(Labels(TakeGenesInOrder(data, all)),
              ElementsAre("BrainLobeGene ", "BrainLobeGene Drives", "BrainTractGene "));

  // Nothing is missing that is copied too, or that the genome has.
  EXPECT_THAT(FindMissingDependencies(Copy({&tract, &verb, &drive}), target).dependencyGenes, IsEmpty());
  target.AddLobe("verb", 1);
  EXPECT_EQ(FindMissingDependencies(data, target).dependencyGenes.size(), 1u);
  target.AddLobe("driv", 0);
  EXPECT_THAT(FindMissingDependencies(data, target).dependencyGenes, IsEmpty());
}

TEST_F(PasteDependencies, AreNamedWhenNobodyHasThem) {
  const Gene& gait = source.Add<GaitGene>([](GaitGene& gene) { gene.poses = {3, 3, 8}; });
  source.Add<PoseGene>([](PoseGene& gene) { gene.pose_number = 8; });
  const Gene& receptor = source.Add<ReceptorGene>([](ReceptorGene& gene) { gene.tissue = 20; });
  // Pose 8 is in the source and is added once for both copies of the gait. Pose 3 gives one
  // warning per copy, though each gait uses it twice. The receptor's tissue 20 gives neither, even
  // though no lobe in the source has it.
  const DependencyCheckResult report = FindMissingDependencies(Copy({&gait, &gait, &receptor}), target);
  EXPECT_EQ(report.dependencyGenes.size(), 1u);
  EXPECT_THAT(
      report.warnings,
      ElementsAre("Missing Pose with number 3 (required by gait position 1) - not found in source genome",
                  "Missing Pose with number 3 (required by gait position 2) - not found in source genome"));
}

TEST_F(PasteDependencies, ByNumberMeanAnotherLobeInOldGames) {
  const auto addLobeAndReceptor = [](TestGenome& genome) {
    // Lobe i has tissue i, so 9 is the last lobe. In game 3 the target lacks the lobe that the
    // receptor needs; in game 2 the same number asks for none.
    for (int i = 0; i < 10; ++i) genome.AddLobe("lobe", i);
    return ClipboardGeneData::Of(genome, {static_cast<std::size_t>(genome.IndexOf(&genome.Add<ReceptorGene>(
                                             [](ReceptorGene& gene) { gene.tissue = 9; })))});
  };
  TestGenome oldSource(2), oldTarget(2);
  EXPECT_EQ(FindMissingDependencies(addLobeAndReceptor(source), target).dependencyGenes.size(), 1u);
  EXPECT_THAT(FindMissingDependencies(addLobeAndReceptor(oldSource), oldTarget).dependencyGenes, IsEmpty());
}

}  // namespace
