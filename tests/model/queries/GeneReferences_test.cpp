/*
 * Follows references between genes from reading to use. GetGeneDependencies lists what a gene
 * refers to, ResolveGeneReference finds the genes that fit one such reference, and
 * CheckGenomeIntegrity reports the required ones that find nothing. OrderGenesByDependency uses
 * the same relations to put needed genes before the genes that need them. The last test reads the
 * chemicals out of an SVRule.
 */
#include "model/queries/GeneReferences.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/InstinctGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The tests keep the returned references while they add further genes, so a gene must stay at its
// address as the genome grows.
BrainTractGene& AddTract(TestGenome& genome, std::string_view source, std::string_view destination) {
  return genome.Add<BrainTractGene>([&](BrainTractGene& tract) {
    tract.src_lobe_id = source;
    tract.dst_lobe_id = destination;
  });
}
GaitGene& AddGait(TestGenome& genome, const std::array<std::uint8_t, 8>& poses) {
  return genome.Add<GaitGene>([&](GaitGene& gait) { gait.poses = poses; });
}
PoseGene& AddPose(TestGenome& genome, std::uint8_t number) {
  return genome.Add<PoseGene>([number](PoseGene& pose) { pose.pose_number = number; });
}

// "field target" for each reference, with "?" behind optional ones.
std::vector<std::string> ListReferences(const Gene& gene) {
  std::vector<std::string> list;
  for (const GeneDependency& reference : GetGeneDependencies(&gene)) {
    // The target holds either a lobe's text ID or a number. The number goes through to_string
    // because a std::uint8_t added to a string would become a character.
    const auto* id = std::get_if<std::string>(&reference.target);
    list.push_back(reference.field + " " +
                   (id ? *id : std::to_string(std::get<std::uint8_t>(reference.target))) +
                   (reference.optional ? "?" : ""));
  }
  return list;
}

TEST(GeneReferences, AreReadFromEachType) {
  TestGenome third(3), second(2);
  // A source of four blanks counts as no reference, while the three blanks of the destination are
  // listed as a target. The expected text therefore ends in four blanks: the separator and the
  // three of the ID.
  EXPECT_THAT(ListReferences(AddTract(third, "    ", "   ")), ElementsAre("DstLobeID    "));
  // The explicit length keeps the zero characters, at the first of which a plain literal would
  // end. Four zero characters, or a mix of blanks and zero characters as in the next case, also
  // mean that no lobe is named.
  EXPECT_THAT(ListReferences(AddTract(third, std::string_view("\0\0\0\0", 4), "")), IsEmpty());
  EXPECT_THAT(ListReferences(AddTract(third, std::string_view(" \0 \0", 4), "")), IsEmpty());
  // The poses of a gait end at the first 0, so the 9 behind it is not listed.
  EXPECT_THAT(ListReferences(AddGait(third, {3, 7, 0, 9})), ElementsAre("Pose0 3", "Pose1 7"));
  // References to lobes by number from instincts, neuroemitters and receptors are optional, as the
  // "?" shows. The inputs left at their defaults yield no reference.
  EXPECT_THAT(ListReferences(third.Add<InstinctGene>([](InstinctGene& gene) { gene.inputs[1].lobe = 4; })),
              ElementsAre("Input1 4?"));
  EXPECT_THAT(
      ListReferences(third.Add<NeuroEmitterGene>([](NeuroEmitterGene& gene) { gene.inputs[2].lobe = 17; })),
      ElementsAre("LobeId2 17?"));
  EXPECT_THAT(ListReferences(third.Add<ReceptorGene>([](ReceptorGene& gene) { gene.tissue = 20; })),
              ElementsAre("ReceptorTissue 20?"));
  EXPECT_THAT(ListReferences(third.Add<EmitterGene>([](EmitterGene& gene) { gene.organ = 1; })), IsEmpty());

  // A dendrite's source is a reference in Creatures 2 but not in Creatures 3, so the same lobe
  // gives one entry in one genome and none in the other.
  for (TestGenome* genome : {&third, &second}) {
    BrainLobeGene& lobe = genome->AddLobe("driv", 0);
    lobe.dendrites[1].max = 5;
    lobe.dendrites[1].source = 6;
    EXPECT_EQ(ListReferences(lobe).size(), genome == &second ? 1u : 0u);
  }
  EXPECT_THAT(GetGeneDependencies(nullptr), IsEmpty());
}

TEST(GeneReferences, LeadToEveryGeneThatFits) {
  TestGenome genome(3);
  BrainLobeGene& decision = genome.AddLobe("decn", 5);
  BrainLobeGene& drive = genome.AddLobe("driv", 5);
  BrainLobeGene& verb = genome.AddLobe("verb", 2);
  BrainLobeGene& secondVerb = genome.AddLobe("verb", 3);
  PoseGene& pose = AddPose(genome, 7);
  using Kind = GeneDependencyKind;
  const auto resolve = [&](Kind kind, std::variant<std::string, std::uint8_t> target) {
    return ResolveGeneReference({kind, "", target}, &genome);
  };
  // An ID can fit several lobes, which come in genome order, and its case must match.
  EXPECT_THAT(resolve(Kind::LobeById, "verb"), ElementsAre(&verb, &secondVerb));
  EXPECT_THAT(resolve(Kind::LobeById, "Verb"), IsEmpty());
  EXPECT_THAT(resolve(Kind::LobeByNumber, std::uint8_t{5}), ElementsAre(&decision, &drive));
  // Two lobes share tissue 5. For an instinct, the first "verb" lobe is added to them although it
  // stands at tissue 2; the second one is not.
  EXPECT_THAT(resolve(Kind::InstinctLobe, std::uint8_t{5}), ElementsAre(&decision, &drive, &verb));
  EXPECT_THAT(resolve(Kind::PoseByNumber, std::uint8_t{7}), ElementsAre(&pose));
  EXPECT_THAT(ResolveGeneReference({}, nullptr), IsEmpty());

  // Creatures 2 counts in a circle through the lobes that it builds, never fewer than nine.
  TestGenome second(2);
  // With five lobes the circle still has nine places. 11 wraps to 11 - 9 = 2 and finds the third
  // lobe, while 7 stays 7 and finds none. A circle of five would have turned 7 into 2.
  for (int i = 0; i < 5; ++i) {
    second.AddLobe("", 0);
  }
  const auto resolveWrapped = [&](std::uint8_t number, bool wraps) {
    return ResolveGeneReference({Kind::LobeByNumber, "", number, true, wraps}, &second);
  };
  EXPECT_THAT(resolveWrapped(11, true), ElementsAre(second.GetGene(2)));
  EXPECT_THAT(resolveWrapped(11, false), IsEmpty());
  EXPECT_THAT(resolveWrapped(7, true), IsEmpty());
}

TEST(GeneReferences, AreReportedWhereNothingFits) {
  TestGenome genome(3);
  EXPECT_THAT(CheckGenomeIntegrity(&genome).messages,
              ElementsAre("Genome integrity check passed - all dependencies satisfied"));
  AddPose(genome, 3);
  genome.AddLobe("driv", 0);
  // No lobe has tissue 20, but the reference is optional, so this gene at index 2 is neither
  // reported nor counted as having missing dependencies.
  genome.Add<ReceptorGene>([](ReceptorGene& gene) { gene.tissue = 20; });
  AddTract(genome, "driv", "driv");
  // The six poses not given are 0 and end the list. Pose 3 exists, which leaves pose 7 as the one
  // missing, at the second position.
  GaitGene& gait = AddGait(genome, {3, 7});
  BrainTractGene& tract = AddTract(genome, "abcd", "verb");

  const GenomeIntegrityReport report = CheckGenomeIntegrity(&genome);
  // A gene is listed once here however many messages it causes: the last tract lacks both its
  // lobes.
  EXPECT_THAT(report.genesWithMissingDependencies, ElementsAre(&gait, &tract));
  EXPECT_THAT(
      report.messages,
      ElementsAre(gait.GetSummary() + ": Missing Pose with number 7 (required by gait position 2)",
                  tract.GetSummary() + ": Missing Brain Lobe with ID 'abcd' (required by source lobe)",
                  tract.GetSummary() + ": Missing Brain Lobe with ID 'verb' (required by destination lobe)"));
  EXPECT_TRUE(HasMissingDependencies(&gait, &genome));
  EXPECT_FALSE(HasMissingDependencies(genome.GetGene(2), &genome));
  EXPECT_THAT(CheckGenomeIntegrity(nullptr).messages, IsEmpty());
  // The zero characters that pad a short ID are left out of the text.
  EXPECT_EQ(DescribeDependencyTarget({GeneDependencyKind::LobeById, "", std::string("ab\0\0", 4)}, &genome),
            "Brain Lobe with ID 'ab'");

  // Fields count from 0 and their wordings from 1, so "Pose7" becomes position 8. A name that is
  // not known exactly comes back unchanged, such as "Pose8", which is past the eight poses, or one
  // with a trailing blank.
  const struct {
    const char *field, *words;
  } wordings[] = {{"Input2", "instinct input 3"},
                  {"LobeId0", "neuroemitter lobe 1"},
                  {"Dendrite1Source", "dendrite type 2 source lobe"},
                  {"EmitterTissue", "emitter brain lobe"},
                  {"Pose7", "gait position 8"},
                  {"Pose8", "Pose8"},
                  {"SrcLobeID ", "SrcLobeID "}};
  for (const auto& test : wordings) {
    EXPECT_EQ(DescribeDependencyField(test.field), test.words);
  }
}

TEST(GeneReferences, DecideTheOrderOfGenes) {
  TestGenome genome(3);
  Gene* lobeA = &genome.AddLobe("aaaa", 0);
  Gene* pose5 = &AddPose(genome, 5);
  Gene* lobeB = &genome.AddLobe("bbbb", 1);
  Gene* tract = &AddTract(genome, "bbbb", "aaaa");
  Gene* gait = &AddGait(genome, {5});
  Gene* reaction = &genome.Add<ReactionGene>();
  // The source lobe comes before the destination lobe, although it stands later in the genome.
  EXPECT_THAT(CollectRequiredGenes(tract, &genome), ElementsAre(lobeB, lobeA));
  // Lobes come first, then poses, then the other genes. The reaction refers to nothing and so
  // precedes the tract and the gait, although it is the last gene of the genome.
  EXPECT_THAT(OrderGenesByDependency({tract, gait, lobeB, reaction, pose5, lobeA}, &genome),
              ElementsAre(lobeA, lobeB, pose5, reaction, tract, gait));
  // Without a genome there are no places to compare, so the two lobes keep the order in which they
  // were passed.
  EXPECT_THAT(OrderGenesByDependency({tract, pose5, lobeB, lobeA}, nullptr),
              ElementsAre(lobeB, lobeA, pose5, tract));

  // Copies stand where their originals do.
  const std::unique_ptr<Gene> copyA = lobeA->Clone(), copyB = lobeB->Clone();
  EXPECT_THAT(OrderGenesByDependency({copyB.get(), copyA.get()}, &genome),
              ElementsAre(copyA.get(), copyB.get()));
}

TEST(SVRuleChemicals, EndAtTheFirstStop) {
  SVRule rule;
  rule.lines[0] = {3, 7, 20};
  rule.lines[1] = {3, 11, 21};
  rule.lines[2] = {3, 8, 22};
  rule.lines[4] = {3, 6, 23};
  EXPECT_THAT(GetSVRuleChemicals(rule), ElementsAre(20, 22));
}

}  // namespace
