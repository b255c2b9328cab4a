/*
 * Sets small gene lists beside the findings expected for them, area by area: keys, brain, organs,
 * body, gaits, poses and receptors that overlap. Most tables go through RunCases with twelve
 * harmless genes in front, so a case's own genes start at #12; the table for required genes starts
 * from nothing and counts from #0. Pose strings are set on a built genome instead, and the limits
 * per organ are tested with long gene lists. Expected lines must stand in the validator's order,
 * and a case without them must yield none.
 */
#include "analysis/validation/ValidationCases.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"

using testing::Pointwise;
using testing::SizeIs;

// In these tables each case with findings stands beside one that just gets none, or other ones.

TEST(ValidationChecks, ChecksKeysAndDependencies) {
  const auto pigment = [](int id) { return TestGene{2, 6, {}, {.id = id}}; };
  // Equal type, subtype and ID are an error when another gene stands between: IDs 200, 201, 200
  // give a finding for #12 and one for #14, while 200, 200, 201 give none. A gait that asks for
  // pose 5 gets an error at the gene and a warning without a position, because the first genes
  // hold just pose 1; Gait(1, 1) finds that one.
  RunCases(
      {
          {"123", {}},
          {"123",
           {pigment(200), pigment(201), pigment(200)},
           {"#12 ERROR Duplicate IDs: Genes #12 and #14 share type 2, subtype 6 and ID 200 but aren't next "
            "to each other. Crossover lines parents' genomes up at ...",
            "#14 ERROR Duplicate IDs: Genes #12 and #14 share ..."}},
          {"123", {pigment(200), pigment(200), pigment(201)}},
          {"123",
           {Gait(1, 5)},
           {"#12 ERROR Missing Dependencies: This gene depends on genes that could not be found.",
            "WARNING Dependencies: Gait Gene 1 - Poses: 5: Missing Pose with number 5 (required by gait "
            "position 1)"}},
          {"123", {Gait(1, 1)}},
      },
      MakeHealthyGenes);
}

TEST(ValidationChecks, ChecksBrains) {
  // The first genes give each lobe 2 by 2 neurons, so the range 0 to 3 takes all four. Cases built
  // from these two ends vary the wiring alone and can't fail because of the range.
  const TractEnd noun{"lob0", 0, 3, 1}, verb{"lob1", 0, 3, 1};
  // Takes the end by value, so noun and verb stay unchanged for later cases. With random wiring, 0
  // at both ends or a number at both ends is an error, and 0 at one end passes. With ordered
  // wiring, 0 at one end is an error, 2 at both ends gets a warning, and 1 against 1000 passes
  // where 1 against 1001 doesn't.
  const auto with = [](TractEnd end, int connections) {
    end.connections = connections;
    return end;
  };
  // Positions 2 to 4 are the first three lobes. Height 101 is reported and height 100 is not,
  // which pins the limit from both sides; the Creatures 3 case does the same with width 101 and
  // height 100.
  const auto resize = [](Genome& genome) {
    GeneAt<BrainLobeGene>(genome, 2).width = 0;
    GeneAt<BrainLobeGene>(genome, 3).height = 101;
    GeneAt<BrainLobeGene>(genome, 4).height = 100;
  };
  // A tract end needs a first neuron that exists and a last one not before it. With neurons 0 to
  // 3, the ranges 4 to 9 and 2 to 1 fail, and 3 to 2000 passes because neuron 3 exists. Lobes that
  // share a name are each checked: the range 1 to 1 fits the first lob0 with 4 neurons but not the
  // second with 1. The added old lobes are #9 and #10 because nine come before them; no lobe
  // follows #10, so its text doesn't speak of renumbering.
  RunCases(
      {
          {"12",
           {},
           {"#2 WARNING Invalid Lobe Dimension: Brain Lobe width is 0. The engine reads it as 1",
            "#3 WARNING Large Lobe Dimensions: Brain Lobe dimensions (2x101) exceed the 1-63 range and wrap "
            "when the engine reads them"},
           resize},
          {"3",
           {Lobe("wide", 9, 101, 0), Lobe("tall", 10, 1, 100)},
           {"#12 WARNING Invalid Lobe Dimension: Brain Lobe height is 0. The engine won't create this lobe",
            "#12 WARNING Large Lobe Dimensions: Brain Lobe dimensions (101x0) are unusually large"}},
          {"12",
           {OldLobe(kMales), OldLobe(kFemales)},
           {"#12 WARNING Sex-Limited Brain Lobe: Lobe #9 is skipped in females. Later lobes are renumbered, "
            "which can change roles and connections.",
            "#13 WARNING Sex-Limited Brain Lobe: Lobe #10 is skipped in males. References to its number can "
            "reach another lobe or none."}},
          {"12", {OldLobe(kBothSexes)}},
          {"3", {Lobe("male", 9, 2, 2, kMales)}},

          {"3",
           {Tract(true, with(noun, 0), with(verb, 0))},
           {"#12 ERROR Unconnected Tract: Brain Tract has Connections Per Neuron set to 0 at both ends..."}},
          {"3",
           {Tract(true, noun, verb)},
           {"#12 ERROR Constrained Migrating Tract: Brain Tract uses random wiring with..."}},
          {"3", {Tract(true, with(noun, 0), verb)}},
          {"3",
           {Tract(false, with(noun, 0), verb)},
           {"#12 ERROR Unconnected Ordered Tract: Brain Tract uses ordered wiring with..."}},
          {"3",
           {Tract(false, with(noun, 2), with(verb, 2))},
           {"#12 WARNING Single-Dendrite Tract: Brain Tract uses ordered wiring with..."}},
          {"3", {Tract(false, noun, with(verb, 1000))}},
          {"3",
           {Tract(false, noun, with(verb, 1001))},
           {"#12 WARNING High Dendrite Count: Brain Tract has Connections Per Neuron above 1,000. ..."}},
          {"3",
           {Tract(false, {"lob0", 4, 9, 1}, {"lob1", 2, 1, 1})},
           {"#12 ERROR Tract End Without Neurons: Brain Tract's source end takes neurons 4 to 9 of lobe "
            "'lob0', which has 4. If this lobe is used, that end has no neurons and the engine won't create "
            "the tract.",
            "#12 ERROR Tract End Without Neurons: Brain Tract's destination end takes neurons 2 to 1 of lobe "
            "'lob1', which has 4. ..."}},
          {"3", {Tract(false, {"lob0", 3, 2000, 1}, verb)}},
          {"3",
           {Tract(false, {"lob0", 1, 1, 1}, verb), Lobe("lob0", 9, 1, 1)},
           {"#12 ERROR Tract End Without Neurons: ...takes neurons 1 to 1 of lobe 'lob0', which has 1. ..."}},
          // Ends that name no lobe, beside one without a name.
          {"3", {Tract(false, {" \0 \0", 4, 9, 1}, {"\0\0\0\0", 4, 9, 1}), Lobe("\0\0\0\0", 9, 1, 1)}},
      },
      MakeHealthyGenes);
}

TEST(ValidationChecks, ChecksWhatAGenomeMustHave) {
  const TestGene lobe = OldLobe();
  // Eight lobes meet one limit of Creatures 2 and miss the other, nine, so the finding is worded
  // differently from the one for 0 lobes.
  const Genes eightLobes(8, lobe);
  const auto add = [](Genes genes, const Genes& more) {
    genes.insert(genes.end(), more.begin(), more.end());
    return genes;
  };
  // These genomes start empty, so a missing Genus, Half-Lives gene or lobe comes from the case
  // itself. Lobes are counted per sex: eight plus one for males gives 9 and 8, and the finding
  // names the females alone. A Half-Lives gene must be on at Embryo for both sexes and, in
  // Creatures 3, for each variant; a switchOn of 7 doesn't count as Embryo, but 14 does. In
  // Creatures 1 a brain receptor without a lobe at Embryo is an error, and a lobe for one sex
  // still leaves it for the other.
  RunCases(
      {
          {"13",
           {{2, 2, {}}},
           {"ERROR Required Genes: No Genus gene found - genome must have at least one Genus gene",
            "WARNING No Half-Lives Gene at Birth: No Half-Lives gene switches on at 'Embryo'. Until an "
            "applicable Half-Lives gene switches on, every chemical decays completely at each biochemistry "
            "update."}},
          {"1",
           {Genus(), HalfLives(kFemales)},
           {"WARNING No Half-Lives Gene at Birth: No Half-Lives gene switches on at 'Embryo' in males. "
            "Until..."}},
          {"1", {Genus(), HalfLives(kCarried)}},
          {"3",
           {Genus(), HalfLives({.variant = 2})},
           {"WARNING No Half-Lives Gene at Birth: For some sexes or 'Variant' values, no Half-Lives gene "
            "switches on at 'Embryo'. Until..."}},
          {"3",
           {Genus(), HalfLives({.switchOn = 7})},
           {"WARNING No Half-Lives Gene at Birth: No Half-Lives gene switches on at 'Embryo'. Until..."}},
          {"3", {Genus(), HalfLives({.switchOn = 14})}},

          {"2", {HalfLives()}, {"ERROR Required Genes: ...", "ERROR Too Few Brain Lobes: ..."}},
          {"2",
           {HalfLives(kMales), Genus()},
           {"WARNING No Half-Lives Gene at Birth: No Half-Lives gene switches on at 'Embryo' in females. "
            "Until...",
            "ERROR Too Few Brain Lobes: Both sexes build 0 brain lobes. A C2 brain needs 8, or 9 in the "
            "Community Edition. With fewer..."}},
          {"2",
           add({Genus(), HalfLives()}, eightLobes),
           {"ERROR Too Few Brain Lobes: Both sexes build 8 brain lobes. The Community Edition needs 9, so "
            "it..."}},
          {"2",
           add({Genus(), HalfLives(), OldLobe(kMales)}, eightLobes),
           {"#2 WARNING Sex-Limited Brain Lobe: Lobe #0 is skipped in females. Later...",
            "ERROR Too Few Brain Lobes: Females build 8 brain lobes. The Community Edition needs 9..."}},

          {"2",
           {Genus(), HalfLives(), Receptor(0, 3, 37)},
           {"#2 WARNING Receptor Outside Lobe: Cell 18 is past the 18 cells of default lobe #3. ...",
            "ERROR Too Few Brain Lobes: Both sexes build 0 brain lobes. ..."}},

          {"1",
           {Genus(), HalfLives(), Receptor(0, 0, 0), Emitter(0, 0, 0)},
           {"#2 ERROR Receptor Without Lobe: No applicable brain lobes are set to Embryo. The engine crashes "
            "when it binds this receptor in those creatures.",
            "#3 ERROR Emitter Without Lobe: No applicable brain lobes are set to Embryo. The engine crashes "
            "when it binds this emitter in those creatures."}},
          {"1",
           {Genus(), HalfLives(), OldLobe(kMales), Receptor(0, 0, 33)},
           {"#3 ERROR Receptor Without Lobe: No applicable brain lobes are set to Embryo for one sex. The "
            "engine...",
            "#3 ERROR Unknown Receptor Locus: Locus 33 isn't a brain locus. The original engine crashes when "
            "it loads a saved creature with it...",
            "#2 WARNING Sex-Limited Brain Lobe: Lobe #0 is skipped in females. References..."}},
          {"1", {Genus(), HalfLives(), lobe, Receptor(0, 0, 0), Emitter(0, 0, 0)}},
      },
      [](int) { return Genes(); });
}

// Lobe 5 of Creatures 2 has 32 cells in the game's own engine and 34 in the Community Edition, lobe 1 has 18
// in both. In Creatures 1 lobe 0 has the 4 of its gene.
TEST(ValidationChecks, ChecksAttachmentsToTheBrain) {
  constexpr Header sameId{.id = 100};  // side by side that is harmless
  // One of the 247 entries becomes the receptor, so 246 lobes join the nine first ones and make
  // 255, the number that is still built. The receptor looks for tissue 11, which the last lobe
  // alone has, so a limit lower by one would bring a finding.
  Genes mostLobes(247, Lobe("many", 10, 1, 1, sameId));
  mostLobes.front() = Receptor(0, 11, 0);
  mostLobes.back() = Lobe("last", 11, 1, 1, sameId);
  Genes tooManyLobes = mostLobes;
  // The flat lobe has width 0 and isn't created, so it neither counts nor serves the receptor,
  // though it has tissue 11. The other one is created and makes the last lobe number 256, past the
  // limit, which leaves the receptor without a lobe.
  tooManyLobes.insert(tooManyLobes.begin() + 1,
                      {Lobe("flat", 11, 0, 1, sameId), Lobe("more", 10, 1, 1, sameId)});
  // The findings show how a locus becomes a cell. In Creatures 1, receptor locus 21 and emitter
  // locus 7 are both cell 4 (minus 17 and minus 3); in Creatures 2, receptor locus 51 and emitter
  // locus 35 are both cell 32 (minus 19 and minus 3). In Creatures 3 the locus is divided by 4: 15
  // gives neuron 3, and 16 gives 4, the first past a lobe of four. In the two older games tissues
  // wrap at the lobe count: 14 means lobe 5 with nine lobes and lobe 4 with ten.
  RunCases(
      {
          {"1", {Receptor(0, 0, 20), Emitter(0, 0, 6), Emitter(0, 1, 18), Receptor(0, 1, 32)}},
          {"1",
           {Receptor(0, 9, 21), Emitter(0, 0, 7), Emitter(0, 0, 7, 1), Emitter(0, 1, 19),
            Receptor(0, 1, 33, kCarried)},
           {"#12 ERROR Receptor Outside Lobe: Cell 4 is past the 4 cells of lobe #0. When this lobe is used, "
            "the original engine writes past the lobe's cells. The Community Edition ignores this "
            "attachment.",
            "#13 ERROR Emitter Outside Lobe: Cell 4 is past the 4 cells of lobe #0. When this lobe is used, "
            "the original engine reads past the lobe's cells. The Community Edition skips this emitter.",
            "#14 ERROR Emitter Outside Lobe: ...reads past the lobe's cells and writes zero there. The "
            "Community Edition skips this emitter.",
            "#15 ERROR Unknown Emitter Locus: Locus 19 isn't a brain locus. The original engine crashes when "
            "it updates this emitter. The Community Edition skips it.",
            "#16 ERROR Unknown Receptor Locus: Locus 33 isn't a brain locus..."}},

          {"2", {Receptor(0, 14, 50), Receptor(0, 1, 36), Emitter(0, 5, 34), Receptor(0, 14, 53, kCarried)}},
          {"2",
           {Receptor(0, 14, 51), Receptor(0, 14, 52), Receptor(0, 14, 53), Receptor(0, 1, 37)},
           {"#12 WARNING Receptor Outside Lobe: Cell 32 is past the 32 cells the original engine builds for "
            "lobe #5. When this lobe is used, the original engine writes past the lobe's last cell. The "
            "Community Edition builds 34 cells for it, including this one.",
            "#13 WARNING Receptor Outside Lobe: Cell 33 is past the 32 cells the original engine builds for "
            "lobe #5. When this lobe is used, the original engine can't write to a brain cell at this "
            "attachment. The Community Edition builds 34 cells for it, including this one.",
            "#14 WARNING Receptor Outside Lobe: Cell 34 is past the 34 cells of lobe #5. When this lobe is "
            "used, this receptor can't write to a brain cell.",
            "#15 WARNING Receptor Outside Lobe: Cell 18 is past the 18 cells of lobe #1. When this lobe is "
            "used, the original engine writes past the lobe's last cell. The Community Edition can't write "
            "to a brain cell at this attachment."}},
          {"2",
           {Emitter(0, 5, 35, 1), Emitter(0, 5, 36, 1), Emitter(0, 5, 37, 1), Emitter(0, 1, 21, 1)},
           {"#12 WARNING Emitter Outside Lobe: Cell 32...the original engine reads past the lobe's last cell "
            "and writes zero there. The Community Edition builds 34 cells...",
            "#13 WARNING Emitter Outside Lobe: Cell 33...the original engine can't read a brain cell at this "
            "attachment. The Community Edition builds 34 cells...",
            "#14 WARNING Emitter Outside Lobe: Cell 34 is past the 34 cells of lobe #5. When this lobe is "
            "used, this emitter can't read a brain cell.",
            "#15 WARNING Emitter Outside Lobe: Cell 18...reads past the lobe's last cell and writes zero "
            "there. The Community Edition can't read a brain cell at this attachment."}},

          {"3",
           {Receptor(0, 5, 15), Emitter(0, 5, 15), Receptor(0, 9, 0),
            Lobe("late", 9, 1, 1, {.switchOn = 4})}},
          {"3",
           {Receptor(0, 5, 16), Emitter(0, 5, 16), Receptor(0, 9, 0), Emitter(0, 9, 0)},
           {"#12 WARNING Receptor Outside Lobe: Neuron 4 is past the 4 neurons of lobe 'lob5' (Tissue ID 5). "
            "While this lobe is used, this receptor can't write to a brain neuron.",
            "#13 WARNING Emitter Outside Lobe: Neuron 4 is past the 4 neurons of lobe 'lob5' (Tissue ID 5). "
            "While this lobe is used, this emitter can't read a brain neuron.",
            "#14 WARNING Receptor Without Lobe: No applicable brain lobe with Tissue ID 9 is built by "
            "Senile. This receptor can't write to a brain neuron in those creatures.",
            "#15 WARNING Emitter Without Lobe: No applicable brain lobe with Tissue ID 9 is built by Senile. "
            "This emitter can't read a brain neuron in those creatures."}},
          // Females reach lobe 5, males lobe 4 with 40 cells: there the engine does damage.
          {"2",
           {OldLobe(kMales), Receptor(0, 14, 59)},
           {"#13 WARNING Receptor Outside Lobe: Cell 40 is past the 40 cells of lobe #4. ...writes past the "
            "lobe's last cell. ...",
            "#12 WARNING Sex-Limited Brain Lobe: ..."}},
          // Creatures 3 builds 255 lobes, and none without neurons.
          {"3", mostLobes},
          {"3",
           tooManyLobes,
           {"#12 WARNING Receptor Without Lobe: ...", "#13 WARNING Invalid Lobe Dimension: ..."}},
          {"3",
           {Receptor(0, 9, 4), Lobe("some", 9, 1, 1, {.variant = 3})},
           {"#12 WARNING Receptor Without Lobe: ...is built by Senile in some sexes or Variants. This "
            "receptor...",
            "#12 WARNING Receptor Outside Lobe: Neuron 1 is past the 1 neurons of lobe 'some' (Tissue ID 9). "
            "..."}},
      },
      MakeHealthyGenes);
}

TEST(ValidationChecks, ChecksAttachmentsToOrgansAndReactions) {
  // A receptor for a reaction rate needs a reaction above it, in the same organ and at the same
  // stage. In the first such case #13 switches on at stage 8, read as Child, while reaction #12
  // belongs to Embryo; #15 finds none because the Organ gene before it starts a new organ. A
  // carried Organ gene starts none, so there the receptor still reaches reaction #12. Among organ
  // values locus 2 exists and 3 doesn't, but a receptor with switchOn 7 isn't judged.
  RunCases(
      {
          {"23",
           {Receptor(2, 0, 3), Emitter(2, 0, 3)},
           {"#12 WARNING Unknown Receptor Locus: Current Organ has no locus 3. This receptor can't control "
            "an organ value.",
            "#13 WARNING Unknown Emitter Locus: Current Organ has no locus 3. This emitter can't read an "
            "organ value."}},
          {"23", {Receptor(2, 0, 2), Emitter(2, 0, 2), Receptor(2, 0, 3, {.switchOn = 7})}},
          {"3",
           {Reaction(0), Receptor(3, 0, 0, {.switchOn = 8}), Organ(), Receptor(3, 0, 0)},
           {"#13 WARNING Receptor Without Reaction: No applicable reaction above this receptor in its organ "
            "switches on at Child (8). This receptor can't control a reaction rate in those creatures.",
            "#15 WARNING Receptor Without Reaction: No applicable reaction above...Embryo..."}},
          {"3",
           {Reaction(0, kMales), Receptor(3, 0, 0)},
           {"#13 WARNING Receptor Without Reaction: For some sexes or Variants, no applicable reaction "
            "above..."}},
          {"3", {Reaction(0), Organ(128, kCarried), Receptor(3, 0, 0)}},
      },
      MakeHealthyGenes);
}

TEST(ValidationChecks, ChecksAttachmentsToTheBody) {
  // An ageing receptor acts while the creature is at the stage with the number of its locus, so it
  // must switch on no later: locus 2 with switchOn 3 is too late, locus 3 with switchOn 3 is in
  // time. Stage names differ by game: 3 is Adolescent in Creatures 1 and Youth in Creatures 2, and
  // Creatures 3 takes 9 for Adolescent. An emitter on the death locus is reported in Creatures 2
  // and 3 with flags 0 and 1, where 1 adds what clearing the value does, but not with flags 4.
  RunCases(
      {
          {"123",
           {Receptor(1, 6, 0), Emitter(1, 6, 0)},
           {"#12 WARNING Unknown Receptor Locus: Creature has no tissue 6. This receptor can't control a "
            "body value.",
            "#13 WARNING Unknown Emitter Locus: Creature has no tissue 6. This emitter can't read a body "
            "value."}},
          {"123", {Receptor(1, 5, 15), Emitter(1, 5, 15)}},
          {"1",
           {Receptor(1, 2, 2), Emitter(1, 4, 6)},
           {"#12 WARNING Unknown Receptor Locus: Creature > Reproductive has no locus 2. This receptor...",
            "#13 WARNING Unknown Emitter Locus: Creature > Sensorimotor has no locus 6. This emitter..."}},
          {"23", {Receptor(1, 2, 2), Emitter(1, 4, 5)}},

          {"1",
           {Receptor(1, 0, 2, {.switchOn = 3})},
           {"#12 WARNING Late Ageing Receptor: 'become youth' acts only while the creature is at Youth, but "
            "this receptor switches on later, at Adolescent. It can't trigger that age change."}},
          {"2",
           {Receptor(1, 0, 2, {.switchOn = 3})},
           {"#12 WARNING Late Ageing Receptor: ...is at Adolescent, but...later, at Youth. It..."}},
          {"3",
           {Receptor(1, 0, 1, {.switchOn = 9})},
           {"#12 WARNING Late Ageing Receptor: 'become adolescent' acts...at Child, but...at Adolescent (9). "
            "It..."}},
          {"123", {Receptor(1, 0, 3, {.switchOn = 3})}},

          {"3", {Emitter(1, 4, 5), Receptor(1, 4, 12)}},
          {"3",
           {Emitter(1, 4, 2)},
           {"#12 WARNING Deprecated Emitter Locus: C3/DS doesn't set '[Air coldness DEPRECATED]'. This "
            "emitter reads a shared placeholder..."}},
          {"2",
           {Emitter(1, 3, 0), Emitter(1, 3, 0, 1)},
           {"#12 WARNING Emitter After Death: 'I'm dead (post-mortem chemistry)' reads the death flag. "
            "...can't provide ongoing post-mortem chemistry.",
            "#13 WARNING Emitter After Death: ...This emitter also clears the creature's death flag when it "
            "responds."}},
          {"3",
           {Emitter(1, 3, 0), Emitter(1, 3, 0, 1)},
           {"#12 WARNING Emitter After Death: 'I'm dead (post-mortem chemistry)' reads the 'Die if "
            "non-zero!' signal. ...can't provide post-mortem chemistry.",
            "#13 WARNING Emitter After Death: ...can prevent receptor-triggered death if its organ runs "
            "after the receptor's."}},
          {"23", {Emitter(1, 3, 0, 4)}},
          {"1", {Emitter(1, 3, 0, 1)}},
      },
      MakeHealthyGenes);
}

TEST(ValidationChecks, ChecksGaits) {
  // The special gait is the receptor's locus minus 8: 10 means gait 2 and 15 means gait 7. In
  // Creatures 1 gait 3 also needs a gene for gait 4, while gait 7 passes by itself; in Creatures 2
  // the gait's own gene is enough. A sex is judged when it has the receptor: the organ for males
  // keeps its receptor from females, so a gait for males suffices, and the receptor in the carried
  // organ isn't looked at. First pose 1 is among the first genes; 0 makes the gait empty.
  RunCases(
      {
          {"1", {Receptor(1, 4, 11), Gait(3, 1), Gait(4, 1), Receptor(1, 4, 15), Gait(7, 1)}},
          {"1",
           {Receptor(1, 4, 11), Gait(3, 1)},
           {"#12 WARNING Gait Receptor Without Gait: No applicable Gait gene defines Special gait 4, which "
            "the original engine needs before it uses Special gait 3. The Community Edition doesn't need "
            "it."}},
          {"1",
           {Receptor(1, 4, 13), Gait(6, 1, kMales)},
           {"#12 WARNING Gait Receptor Without Gait: Females: Special gait 5 has no applicable Gait gene "
            "with a nonzero first pose, and no applicable Gait gene defines Special gait 6. Neither engine "
            "selects this gait.\nMales: Special gait 5 has no applicable Gait gene with a nonzero first "
            "pose. The original engine can still choose the gait..."}},
          {"1",
           {Receptor(1, 4, 15), Gait(7, 1, kFemales)},
           {"#12 WARNING Gait Receptor Without Gait: Males: Special gait 7 has no applicable Gait gene with "
            "a nonzero first pose. The original..."}},
          {"2", {Receptor(1, 4, 10), Gait(2, 1)}},
          {"2",
           {Receptor(1, 4, 10), Gait(2, 1, kMales), Gait(2, 1, kCarried)},
           {"#12 WARNING Gait Receptor Without Gait: Special gait 2 has no applicable Gait gene for one sex. "
            "Neither engine selects this gait in those creatures."}},
          // An organ takes its genes with it.
          {"2",
           {Gait(2, 1, kMales), Organ(128, kMales), Receptor(1, 4, 10), Organ(128, kCarried),
            Receptor(1, 4, 11)}},
          {"2",
           {Receptor(1, 4, 10), Gait(2, 0)},
           {"#12 WARNING Gait Receptor Without Gait: Special gait 2 has no applicable Gait gene with a "
            "nonzero first pose. The original engine accepts an empty gene. The Community Edition won't "
            "select...",
            "#13 WARNING Empty Gait: Gait's first pose is 0, which ends the gait, so it has no poses"}},
          {"13", {Gait(1, 0)}, {"#12 WARNING Empty Gait: ..."}},
      },
      MakeHealthyGenes);
}

TEST(ValidationChecks, ChecksGenesByThemselves) {
  const auto concentration = [](Header header) { return TestGene{1, 4, {}, header}; };
  // A clock of 0 in a brain organ is reported in Creatures 2, and not in Creatures 3. If the gene
  // switches on after Embryo, the finding about the unused gene takes the place of the one about
  // the clock.
  const auto brainOrgan = [](int clock, Header header = {}) {
    return TestGene{0, 1, BytesOf({clock}), header};
  };
  // The first input is 0, 0 and yields no finding. neuroEmitter(5, 4) stores 6 and 4 for the
  // second, which is read as tissue 5, neuron 4, one past the last neuron of a lobe with four.
  const auto neuroEmitter = [](int tissue, int neuron) {
    return TestGene{1, 5, BytesOf({0, 0, tissue + 1, neuron})};  // the file counts lobes from 1
  };
  // Sets values past both ends of the range from 0 to 1. Stored bytes don't reach them: in the
  // case before, bytes of 255 bring no finding. The table expects one finding with 1.5 and one
  // with -1.
  const auto setOrgan = [](Genome& genome) {
    GeneAt<OrganGene>(genome, 12).repair_rate = 1.5f;
    GeneAt<OrganGene>(genome, 12).life_force = -1.0f;
    GeneAt<OrganGene>(genome, 12).zero_energy_damage = 1.5f;
  };
  // Rates that convert nothing start at 128 in Creatures 2 and at 172 in Creatures 3; 127 and 171
  // pass. In Creatures 3 a receptor can replace the rate, and it belongs to the nearest reaction
  // above: of three reactions with 172 and a receptor after the second, #12 and #15 are reported
  // and #13 is not. A receptor with switchOn 7 replaces nothing, and one for males leaves the
  // finding for females. An initial concentration at stage 1 is reported in Creatures 2, but not
  // in 1 or 3.
  RunCases(
      {
          {"2",
           {Organ(0)},
           {"#12 WARNING Zero Clock Rate: A zero Clockrate stops...the organ's receptors, emitters..."}},
          {"3",
           {Organ(0)},
           {"#12 WARNING Zero Clock Rate: A zero Clockrate stops...the organ's emitters and..."}},
          {"23", {{3, 0, BytesOf({1, 255, 255, 0, 0})}}},
          {"23",
           {Organ()},
           {"#12 WARNING Unusual Organ Vulnerability: Organ vulnerability is 1.500000 (typically 0.0-1.0)",
            "#12 WARNING Unusual Life Force: Organ starting life force is -1.000000 (typically 0.0-1.0)"},
           setOrgan},
          {"2",
           {concentration({.switchOn = 1})},
           {"#12 WARNING Unused Initial Concentration: 'Switch On' is 'Child'. C2 uses only..."}},
          {"2",
           {concentration({}), concentration({.switchOn = 7}), concentration({.switchOn = 1, .flags = 32})}},
          {"13", {concentration({.switchOn = 1})}},
          {"2",
           {brainOrgan(0, {.switchOn = 2})},
           {"#12 WARNING Unused Brain Organ: Only Brain Organ genes..."}},
          {"2",
           {brainOrgan(0)},
           {"#12 WARNING Zero Clock Rate: If this gene is used, zero Clockrate stops..."}},
          {"2", {brainOrgan(1)}},
          {"3", {brainOrgan(0)}},

          {"2", {Reaction(127), Reaction(128, kCarried)}},
          {"2",
           {Reaction(128)},
           {"#12 WARNING Reaction Rate Prevents Chemical Conversion: 'Rate' is 128. In C2, values of 128 or "
            "more convert no chemicals."}},
          {"3", {Reaction(171), Reaction(172), Receptor(3, 0, 0)}},
          {"3",
           {Reaction(172), Receptor(3, 0, 0, {.switchOn = 7}), Reaction(171)},
           {"#12 WARNING Reaction Rate Prevents Chemical Conversion: 'Rate' is 172. In C3/DS this rate "
            "converts no chemicals. No matching 'Current Reaction' receptor replaces it."}},
          {"3",
           {Reaction(172), Reaction(172), Receptor(3, 0, 0), Reaction(172), Organ(), Receptor(3, 0, 0)},
           {"#12 WARNING Reaction Rate Prevents Chemical Conversion: ...",
            "#15 WARNING Reaction Rate Prevents Chemical Conversion: ...",
            "#17 WARNING Receptor Without Reaction: ..."}},
          {"3",
           {Reaction(255), Receptor(3, 0, 0, kMales)},
           {"#12 WARNING Reaction Rate Prevents Chemical Conversion: 'Rate' is 255. ...For some sexes or "
            "'Variant' values, no matching 'Current Reaction' receptor replaces it."}},
          {"123",
           {Reaction(0)},
           {"#12 ERROR Invalid Reaction Proportion: Reactant 2 proportion 0 is outside the valid range 1-16",
            "#12 ERROR Invalid Reaction Proportion: Product 2 proportion 17 is outside the valid range 1-16"},
           [](Genome& genome) {
             // Slot 0 is Reactant 1, slot 1 is Reactant 2 and slot 3 is Product 2. 16 is the
             // highest proportion allowed and brings no finding; 0 and 17 lie just outside. They
             // are set on the gene itself, because a stored 0 would be read as 1.
             GeneAt<ReactionGene>(genome, 12).slots[0].proportion = 16;
             GeneAt<ReactionGene>(genome, 12).slots[1].proportion = 0;
             GeneAt<ReactionGene>(genome, 12).slots[3].proportion = 17;
           }},

          {"3", {neuroEmitter(5, 3), neuroEmitter(254, 9)}},
          {"3",
           {neuroEmitter(5, 4), neuroEmitter(9, 0), Lobe("late", 9, 1, 1, {.switchOn = 1})},
           {"#12 WARNING Neuro Emitter Outside Lobe: Input 2 reads neuron 4, past the 4 neurons of lobe "
            "'lob5' (Tissue ID 5). The Community Edition leaves this input out of the chemical calculation "
            "in creatures with this lobe.",
            "#13 WARNING Neuro Emitter Without Lobe: Input 2 uses Tissue ID 9, but no applicable lobe with "
            "it exists when this gene switches on. The Community Edition leaves this input out, even if the "
            "lobe is added later."}},
          {"3",
           {neuroEmitter(9, 0), Lobe("male", 9, 1, 1, kMales)},
           {"#12 WARNING Neuro Emitter Without Lobe: ...switches on in some sexes or Variants. The Community "
            "Edition leaves this input out in those creatures, even if the lobe is added later."}},
      },
      MakeHealthyGenes);
}

TEST(ValidationChecks, ChecksPoseStrings) {
  // What a character may be depends on its position and the game. In Creatures 1 and 2, '5' is
  // reported at position 0 and '!' at position 1, while "3?9" passes; in Creatures 3, "!5333"
  // passes and '4' is reported at position 2. There the letters "aa" bring no finding at the end
  // of a long string or after a zero byte. A newline is shown as '?' in the finding, so it can't
  // break the line.
  const struct {
    const char* games;
    // A std::string rather than a char pointer, because one pose holds a zero byte; its
    // constructor gets the length 4 and doesn't stop there.
    std::string pose;
    std::vector<const char*> findings;
  } cases[] = {
      {"123", "", {"#11 ERROR Invalid Pose String: Pose string is empty"}},
      {"12",
       "5!XXXXXXXXXXXXX",
       {"#11 WARNING Undefined Pose Character: Pose position 0 has '5', which the engine reads as a "
        "direction past the end of its tables",
        "#11 WARNING Undefined Pose Character: Pose position 1 has '!', which the engine reads as a negative "
        "angle with no image"}},
      {"12", "3?9XXXXXXXXXXXXX", {}},
      {"12",
       "XXXXXXXXXXXXXXa",
       {"#11 WARNING Invalid Pose Character: Pose position 14 has invalid character 'a' (will be replaced "
        "with 'X' by engine)"}},
      {"3", "!5333XXXXXXXXXXaa", {}},
      {"3",
       "0X4\n",
       {"#11 WARNING Invalid Pose Character: Pose position 2 has invalid character '4'...",
        "#11 WARNING Invalid Pose Character: Pose position 3 has invalid character '?'..."}},
      {"3", std::string("X\0aa", 4), {}},
  };
  for (const auto& c : cases) {
    for (const char* game = c.games; *game; ++game) {
      SCOPED_TRACE(c.pose + " in Creatures " + *game);
      const auto genome = MakeGenome(*game - '0', MakeHealthyGenes(*game - '0'));
      GeneAt<PoseGene>(*genome, 11).pose_string = c.pose;
      EXPECT_THAT(Validate(*genome), Pointwise(ReadsAs(), c.findings));
    }
  }
}

TEST(ValidationChecks, FindsReceptorsThatReplaceEachOther) {
  // The entries take positions from #12 on, so index 127 is #139 and 128 is #140. The first 128
  // receptors are bound: 127 with tissue 0 and, as the last, #139 with tissue 1. #140 has tissue 1
  // too, so binding one more would change the number of findings.
  Genes manyReceptors(130, Receptor(2, 0, 0)), manyReactions(127, Reaction(0));
  manyReceptors[127] = manyReceptors[128] = Receptor(2, 1, 0);
  // The two receptors differ in locus and belong to the last reaction above them. As the 127th it
  // is still bound, so they replace each other and both are reported.
  for (const TestGene& gene : {Receptor(3, 0, 0), Receptor(3, 0, 1)}) manyReactions.push_back(gene);
  Genes tooManyReactions = manyReactions;
  // One more reaction in front makes the last one the 128th, which isn't bound, so its receptors
  // have no rate to compete for and no finding is left.
  tooManyReactions.insert(tooManyReactions.begin(), Reaction(0));
  // Receptors with the same tissue share an attachment and bring no finding; different tissues on
  // one value are separate, and the last attachment wins. In the first case #12 opens tissue 0 and
  // #14 joins it, so #13 wins although it stands before #14. Brain tissues wrap at the lobe count:
  // with nine lobes 1 and 10 both mean lobe 1, and with the ten of males 0 and 10 both mean lobe
  // 0. For reactions the locus separates receptors, not the tissue. An Organ gene or another
  // reaction in between ends the conflict.
  RunCases(
      {
          {"23",
           {Receptor(2, 0, 0), Receptor(2, 1, 0, {.switchOn = 4}), Receptor(2, 0, 0)},
           {"#12 WARNING Receptors Replace Each Other: Receptors #12 and #14 (Tissue 0), then #13 (Tissue "
            "1), set Current Organ > Clock Rate in this organ. Different 'Tissue' values give them separate "
            "attachments, which don't average. Each attachment sets the value in turn, so from Adult, only "
            "the result of #13 is used.",
            "#14 WARNING ...", "#13 WARNING ..."}},
          {"23", {Receptor(2, 0, 0), Receptor(2, 0, 0), Receptor(2, 1, 1), Organ(), Receptor(2, 1, 0)}},
          {"1", {Receptor(1, 0, 0), Receptor(1, 1, 0)}},

          {"2",
           {Receptor(0, 1, 0), Receptor(0, 10, 0)},
           {"#12 WARNING ...: Receptors #12 (Tissue 1), then #13 (Tissue 10), set Brain > lobe #1 > "
            "Threshold in this organ. ...in turn, so only the result of #13 is used.",
            "#13 WARNING ..."}},
          {"2", {Receptor(0, 1, 0), Receptor(0, 10, 1), Receptor(0, 1, 3), Receptor(0, 11, 3)}},
          {"2",
           {Receptor(0, 1, 37), Receptor(0, 10, 37)},
           {"#12 WARNING Receptor Outside Lobe: ...", "#13 WARNING Receptor Outside Lobe: ..."}},
          // Only males have a tenth lobe, so that number 10 is lobe 0.
          {"2",
           {OldLobe(kMales), Receptor(0, 0, 0), Receptor(0, 10, 0)},
           {"#12 WARNING Sex-Limited Brain Lobe: ...",
            "#13 WARNING ...: In males, receptors #13 (Tissue 0), then #14 (Tissue 10), set Brain > lobe #0 "
            "> ...",
            "#14 WARNING ..."}},

          {"3",
           {Reaction(0), Receptor(3, 0, 0), Receptor(3, 9, 0), Receptor(3, 0, 1)},
           {"#13 WARNING ...: Receptors #13 and #14 (Locus 0), then #15 (Locus 1), set the rate of reaction "
            "#12 in this organ. Different 'Locus' values...",
            "#14 WARNING ...", "#15 WARNING ..."}},
          {"3", {Reaction(0), Receptor(3, 0, 0), Reaction(0), Receptor(3, 0, 1)}},
          // Females lack the organ, and its receptor goes to the body.
          {"3",
           {Receptor(2, 0, 0), Organ(128, kMales), Receptor(2, 1, 0)},
           {"#12 WARNING ...: For some sexes or Variants, receptors #12 (Tissue 0), then #14 (Tissue 1), ...",
            "#14 WARNING ..."}},
          {"2", {Receptor(2, 0, 0), Organ(128, kMales), Receptor(2, 1, 0)}},
          // Texts are sorted by their bytes.
          {"3",
           {Receptor(2, 0, 1), Receptor(2, 1, 1), Receptor(2, 0, 0), Receptor(2, 1, 0)},
           {"#12 WARNING ...", "#13 WARNING ...", "#14 WARNING ...", "#15 WARNING ..."}},
      },
      MakeHealthyGenes);

  // An organ binds 128 receptors and 127 reactions.
  const auto validate = [](const Genes& more) {
    Genes genes = MakeHealthyGenes(3);
    genes.insert(genes.end(), more.begin(), more.end());
    return Validate(*MakeGenome(3, genes));
  };
  const std::vector<std::string> findings = validate(manyReceptors);
  // One finding for each bound receptor; the last two of the 130 get none.
  ASSERT_THAT(findings, SizeIs(128));
  // #12 to #61 are named, 50 of the 128 bound receptors, which leaves 78.
  EXPECT_THAT(findings[127],
              testing::HasSubstr("#60 and #61 (Tissue 0) and 78 more, set Current Organ > Clock Rate"));
  EXPECT_THAT(findings[127], testing::EndsWith("so only the result of #139 is used."));
  EXPECT_THAT(validate(manyReactions), SizeIs(2));
  EXPECT_THAT(validate(tooManyReactions), SizeIs(0));
}
