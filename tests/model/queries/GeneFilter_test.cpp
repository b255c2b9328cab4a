/*
 * Checks the filter language of the gene list, in which a query is either a key with a value or
 * plain text to search for. Each test builds a genome whose gene positions are known, runs a table
 * of queries over it and compares the positions that remain. Keys ending in _ref find the genes
 * that use something, while the short forms find those that define it; requires and depends follow
 * such links from a position. Chemical and organ names take part, so some tests set names first.
 */
#include "model/queries/GeneFilter.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/InstinctGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/StimulusGene.h"
#include "model/vocabulary/GameNames.h"

namespace {

// The positions that a query leaves, as in "0 3 7".
std::string Filter(const Genome& genome, const std::string& text) {
  // The query is parsed once and then matched against each gene. The position goes along with the
  // gene because some keys name genes by position.
  const FilterQuery query = ParseFilterQuery(text, &genome);
  std::string found;
  for (std::size_t position = 0; position < genome.GetGeneCount(); ++position) {
    if (MatchesFilterQuery(query, *genome.GetGene(position), position, &genome)) {
      found += (found.empty() ? "" : " ") + std::to_string(position);
    }
  }
  return found;
}

struct Case {
  const char *query, *found;
};

TEST(GeneFilter, ComparesTheHeader) {
  TestGenome genome(3);
  // The flag bits 1, 2 and 4 are the letters m, d and c. The positional form "m-c" wants exactly
  // 5, while "dc" takes any gene with both bits, such as 6 and 7, and "!m" those without the
  // first. Generation and variant are the ID divided by ten, so 20 gives 2.
  const struct {
    int id, flags, stage, degree;
  } headers[] = {{5, 7, 1, 9}, {10, 5, 8, 0}, {20, 6 | 8, 7, 128}, {30, 0 | 16, 3, 128}, {7, 7 | 24, 0, 128}};
  for (const auto& header : headers) {
    genome.Add<ReactionGene>([&](ReactionGene& gene) {
      gene.gene_id = static_cast<std::uint8_t>(header.id);
      gene.mutability = static_cast<std::uint8_t>(header.flags);
      gene.switch_on = static_cast<std::uint8_t>(header.stage);
      gene.mutability_degree = static_cast<std::uint8_t>(header.degree);
      gene.generation = gene.expression_variant = static_cast<std::uint8_t>(header.id / 10);
    });
  }
  // Keys ignore case and spaces around the value, but not a space before the key or inside a
  // range. Numbers must be complete: "7x" finds nothing, while "+3" is read as 3. The second gene
  // has stage 8 and is still found by "stage:1".
  const Case cases[] = {
      {"id:7", "4"},
      {"ID: 10-20 ", "1 2"},
      {"id:20-10", ""},
      {"id:-5", ""},
      {"id: 5 - 10", ""},
      {"id:300", ""},
      {"id:7x", ""},
      {"stage:1", "0 1"},
      {"stage:child", "0 1"},
      {"stage:youth", "3"},
      {"stage:7", "2"},
      {"sex:m", "2"},
      {"sex:female", "3"},
      {"sex:both", "0 1 4"},
      {"sex:other", ""},
      {"flags:m-c", "1"},
      {"flags:---", "3"},
      {"flags:dc", "0 2 4"},
      {"flags:!m", "2 3"},
      {"flags:m!d", "1"},
      {"flags:m!", ""},
      {"flags:m d", ""},
      {"flags:", ""},
      {"flags:!!m", ""},
      {"mut:9", "0"},
      {"mutability:128", "2 3 4"},
      {"gen:0", "0 4"},
      {"generation:1", "1"},
      {"variant:2", "2"},
      {"var:+3", "3"},
      {"type:biochem", "0 1 2 3 4"},
      {"type:1", "0 1 2 3 4"},
      {"type:4", ""},
      {"type:creature", ""},
      {"subtype:chemical react", "0 1 2 3 4"},
      {"subtype:recep", ""},
      {" id:7", ""},
      {"", "0 1 2 3 4"},
      {"0020", "2"},
      {"YOUTH", "3"},
      {"reaction", "0 1 2 3 4"},
  };
  for (const Case& test : cases) {
    EXPECT_EQ(Filter(genome, test.query), test.found) << test.query;
  }
}

TEST(GeneFilter, FollowsChemicals) {
  SetChemicalName(199, "Wait drive", 3);
  TestGenome genome(3);
  genome.Add<HalfLivesGene>();
  // Stored numbers are translated before they are compared: drive 15 answers to chemical 199, and
  // the 108 of the stimulus to chemical 1.
  genome.Add<InstinctGene>([](InstinctGene& gene) { gene.reinforcement_drive = 15; });
  genome.Add<StimulusGene>([](StimulusGene& gene) { gene.chemicals[2] = 108; });
  genome.Add<InitialConcentrationGene>([](InitialConcentrationGene& gene) { gene.chemical = 5; });
  genome.Add<ReactionGene>([](ReactionGene& gene) { gene.slots[3].chemical = 5; });
  genome.AddLobe("driv", 0).update_rule.lines[0] = {3, 7, 0};
  // The half-lives gene turns up for each number asked of chem_ref, since it is not tied to one
  // chemical, but "chemical:5" passes it over. A search for 0 leaves out the reaction, of which
  // only slot 3 was given a chemical.
  const Case cases[] = {{"chem_ref:199", "0 1"},    {"chemical_ref:wait", "0 1"}, {"chem_ref:1", "0 2"},
                        {"chem_ref:5", "0 3 4"},    {"chem_ref:0", "0 5"},        {"chem_ref:", ""},
                        {"chemical:5", "3"},        {"chemical:", "0 3"},         {"chem:HALF", "0"},
                        {"chem_ref:nothing", "0 5"}};
  for (const Case& test : cases) {
    EXPECT_EQ(Filter(genome, test.query), test.found) << test.query;
  }
}

TEST(GeneFilter, FollowsOrgansLobesAndPoses) {
  TestGenome genome(3);
  // Returns an edit for Add with the values copied into it, so it stays usable after this call has
  // ended.
  const auto organ = [](int id, int flags) {
    return [=](OrganGene& gene) {
      gene.gene_id = static_cast<std::uint8_t>(id);
      gene.mutability = static_cast<std::uint8_t>(flags);
    };
  };
  genome.Add<OrganGene>(organ(7, 7));  // 0
  genome.Add<ReceptorGene>([](ReceptorGene& gene) {
    gene.tissue = 5;
    gene.locus = 9;
  });                                                                                   // 1
  // 39 is 32 + 7. The organ with this extra bit is still found by "organ:8", but the emitter
  // behind it counts as part of organ 7.
  genome.Add<OrganGene>(organ(8, 39));                                                  // 2
  genome.Add<EmitterGene>([](EmitterGene& gene) { gene.organ = 1; });                   // 3
  genome.Add<HalfLivesGene>();                                                          // 4
  genome.AddLobe("decn", 5);                                                            // 5
  genome.AddLobe("Verb", 2);                                                            // 6
  genome.AddLobe("verb", 2);                                                            // 7
  // The input names neuron 6 of lobe 5 but is found as neuron 2 of lobe 2, so the instinct refers
  // to both lobes.
  genome.Add<InstinctGene>([](InstinctGene& gene) { gene.inputs[0] = {5, 6}; });        // 8
  genome.Add<BrainTractGene>([](BrainTractGene& gene) { gene.src_lobe_id = "decn"; });  // 9
  genome.Add<PoseGene>([](PoseGene& gene) { gene.pose_number = 3; });                   // 10
  genome.Add<GaitGene>([](GaitGene& gene) { gene.poses = {3, 255, 0, 4}; });            // 11
  genome.captions.SetAnnotation(3, 0, 7, "Herz Äußeres", "");
  // Names match in any case, though "SS" does not stand for "ß". "requires:8" gives position 7 and
  // not 6, as the last lobe of a tissue answers for it. Pose 4 is named by the gait but has no
  // pose gene, so "pose_ref:4" finds nothing. Positions outside the genome, 99 and -1, are
  // harmless.
  const Case cases[] = {
      {"organ_ref:7", "0 1 3"},  {"organ_ref:8", ""},
      {"organ_ref:ÄUSS", ""},    {"organ_ref:ÄUß", "0 1 3"},
      {"organ_ref:", ""},        {"organ:8", "2"},
      {"organ:", "0 2"},         {"organ:herz", "0"},
      {"lobe_ref:5", "1 5 8 9"}, {"lobe_ref:dec", "1 5 8 9"},
      {"lobe_ref:2", "6 7 8"},   {"lobe:2", "6 7"},
      {"lobe:VERB", "6 7"},      {"lobe:", "5 6 7"},
      {"tissue:5", "5"},         {"tissue:ver", "6 7"},
      {"tissue:", ""},           {"pose:3", "10"},
      {"pose:", "10"},           {"pose_ref:3", "10 11"},
      {"pose_ref:255", ""},      {"pose_ref:4", ""},
      {"neuron_ref:5:2", "1"},   {"neuron_ref:2:2", "8"},
      {"neuron_ref:5", ""},      {"requires:8", "5 7"},
      {"requires:3", ""},        {"requires:99", ""},
      {"depends:5", "1 8 9"},    {"depends:1", ""},
      {"depends:10", "11"},      {"depends:-1", ""},
  };
  for (const Case& test : cases) {
    EXPECT_EQ(Filter(genome, test.query), test.found) << test.query;
  }
}

TEST(GeneFilter, CountsNeuronsAsTheOldGamesDo) {
  for (const int game : {1, 2}) {
    TestGenome genome(game);
    for (int i = 0; i < 9; ++i) {
      genome.AddLobe("", 0);
    }
    // Tissue 11 also leads to lobe 2 here, as "lobe_ref:2" shows. Locus 20 then means neuron 3 in
    // game 1 but neuron 1 in game 2.
    genome.Add<ReceptorGene>([](ReceptorGene& gene) {
      gene.tissue = 11;
      gene.locus = 20;
    });
    // Locus 40 is neuron 21 in game 2, while game 1 finds no such neuron.
    genome.Add<ReceptorGene>([](ReceptorGene& gene) {
      gene.tissue = 2;
      gene.locus = 40;
    });
    genome.Add<EmitterGene>([](EmitterGene& gene) {
      gene.tissue = 2;
      gene.locus = 4;
    });
    genome.Add<InstinctGene>([](InstinctGene& gene) { gene.inputs[0] = {2, 1}; });
    EXPECT_EQ(Filter(genome, "neuron_ref:2:1"), game == 1 ? "11 12" : "9 11 12");
    EXPECT_EQ(Filter(genome, "neuron_ref:2:3"), game == 1 ? "9" : "");
    EXPECT_EQ(Filter(genome, "neuron_ref:2:21"), game == 1 ? "" : "10");
    EXPECT_EQ(Filter(genome, "lobe_ref:2"), "2 9 10 11 12");
    EXPECT_EQ(Filter(genome, "stage:senior"), "");
    EXPECT_EQ(Filter(genome, "lobe:unkn"), "");
  }
}

TEST(GeneFilter, HelpsWithItsKeys) {
  EXPECT_EQ(GetFilterKeys().size(), 21u);
  EXPECT_EQ(GetFilterKeyHelp("organ:"), "Organ definition genes");
  // A key without help gives a single space. The query parser accepts "chem:" as a short form, yet
  // it has no help of its own.
  EXPECT_EQ(GetFilterKeyHelp("chem:"), " ");
  EXPECT_EQ(GetFilterKeyHelp("(All)"), " ");
}

}  // namespace
