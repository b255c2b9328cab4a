/*
 * Tests tracing a child's genes back to its parents, and finding the parents' files from the names
 * stored in the child. Origins are found by comparing genes of three parsed genomes; one test
 * breeds its children with the crossover simulation, so that each gene is known to come from a
 * parent. The file search takes the two monikers from the child's genus gene and tries several
 * places in turn.
 */
#include "analysis/crossover/ParentMatches.h"

#include <gmock/gmock.h>

#include <random>

#include "analysis/crossover/OffspringSimulation.h"
#include "model/formats/RawGenome.h"
#include "support/CrossoverPair.h"
#include "support/files.h"

using testing::ElementsAre;

namespace {

// Species, mother and father.
Bytes GenusBody(std::string mother, std::string father) {
  Bytes body{0};
  for (std::string* moniker : {&mother, &father}) {
    moniker->resize(32);
    body.insert(body.end(), moniker->begin(), moniker->end());
  }
  return body;
}

// Overwrites in place and keeps the length, so the genome must begin with a genus gene whose body
// has room for the new one.
void ReplaceParentage(Bytes& genome, const Bytes& body) {
  constexpr std::size_t kBody = 4 + 12;  // file and gene header
  std::ranges::copy(body, genome.begin() + kBody);
}

}  // namespace

TEST(ParentMatches, FindTheOriginOfEachGeneOfABredChild) {
  const Bytes mother = ReadBytes(SamplePath("sample-c3.gen"));
  Bytes father = mother;
  // Taken from the mother before the insertion, where both genomes still have the same bytes. From
  // gene 400 on, the father's genes stand one place later.
  const auto place = static_cast<std::ptrdiff_t>(FindGeneStarts(mother, 4, 12)[400]);
  const Bytes pigment = Hex("'gene 02 06 F1 00 00 07 80 00 01 C8");
  father.insert(father.begin() + place, pigment.begin(), pigment.end());

  std::string error;
  const auto analysis = Crossover::Analyse(StrandOf(mother), StrandOf(father), error);
  ASSERT_TRUE(analysis) << error;
  const auto motherGenome = ParseTestGenome(mother), fatherGenome = ParseTestGenome(father);
  std::mt19937 random(3);
  for (int i = 0; i < 20; ++i) {
    Bytes child = ToBytes("dna3");
    // The loop binds to a member of the temporary offspring, which keeps the whole object alive
    // until the loop ends.
    for (const auto& [parent, start, end] : SimulateOffspring(*analysis, random, {true, false}).segments) {
      const Bytes& bytes = parent == 0 ? mother : father;
      const auto at = [&](std::size_t piece) {
        // The byte counts leave out the 4 byte file header. They are also asked for a segment's
        // end, which may be one past the last piece.
        return bytes.begin() + 4 + static_cast<std::ptrdiff_t>(analysis->bytesBefore[parent][piece]);
      };
      child.insert(child.end(), at(start), at(end));
    }
    for (const char byte : {'g', 'e', 'n', 'd'}) child.push_back(static_cast<std::uint8_t>(byte));
    // The bred child still has a parent's genus gene, so it gets new parents' names; that gene
    // must then be recognised as a parentage header instead of failing to match.
    ReplaceParentage(child, GenusBody("mum", "dad"));
    const auto origins = FindGeneOrigins(*ParseTestGenome(child), *motherGenome, *fatherGenome);
    EXPECT_EQ(origins.front().match, ParentMatch::ParentageHeader);
    EXPECT_EQ(std::ranges::count(origins, ParentMatch::NoExactMatch, &GeneOrigin::match), 0);
  }
}

TEST(ParentMatches, IgnoreTheGenerationOnly) {
  const auto make = [](std::initializer_list<TestGeneHeader> genes) {
    GenomeBuilder builder(3);
    for (const TestGeneHeader& header : genes) builder.AddBlank(1, 0, header);
    return builder.Build();
  };
  const auto child = make({{.id = 1}, {.id = 2, .generation = 9}, {.id = 3}, {.id = 4}});
  const auto mother = make({{.id = 1}, {.id = 1, .generation = 2}, {.id = 2}});
  const auto father = make({{.id = 1}, {.id = 3}, {.id = 4, .switchOn = 1}});
  const std::vector<GeneOrigin> origins = FindGeneOrigins(*child, *mother, *father);
  // Gene 1 is in both parents, gene 2 only in the mother with another generation, and gene 3 only
  // in the father. The father's gene 4 differs in its switch-on time, which does count, so it is
  // no match.
  EXPECT_EQ(CountOrigins(origins), "Mother: 1   Father: 1   Both: 1   No exact match: 1");
  EXPECT_EQ(FormatMatchPositions(origins[0].positions[0]), "#0, #1 (ambiguous)");
  EXPECT_EQ(FormatMatchPositions(origins[0].positions[1]), "#0");
  EXPECT_EQ(FormatMatchPositions(origins[3].positions[0]), "--");
}

// It has its last bytes from whatever gene stands behind it.
TEST(ParentMatches, KnowAGeneThatEndsEarly) {
  const auto make = [](int next) {
    // The raw gene is a 12 byte header with no body, directly followed by a gene of the given
    // type.
    return GenomeBuilder(3).AddRaw(Hex("'gene 02 00 01 00 00 07 80 00")).AddBlank(next, 0).Build();
  };
  const auto child = make(1);
  ASSERT_EQ(child->GetGeneCount(), 2u);
  // The gene behind it differs in all three genomes, so comparing the borrowed bytes too would
  // find no match.
  EXPECT_EQ(FindGeneOrigins(*child, *make(0), *make(2)).front().match, ParentMatch::Both);
}

TEST(ParentFiles, AreLookedForWhereTheyMayLie) {
  TempFolder home, genetics, elsewhere;
  const std::string childPath = home / "child.gen";
  for (const std::string& path :
       {childPath, home / "MUM1.GEN", genetics / "dad1.gen", elsewhere / "aunt.gen"})
    WriteBytes(path, ToBytes("x"));
  // The places are the child's own folder, a folder that is asked for through a function, and a
  // list of single files.
  const ParentPlaces places{childPath, [&] { return genetics / ""; }, {elsewhere / "aunt.gen"}};
  const auto find = [&](const std::string& mother, const std::string& father) {
    const auto child = GenomeBuilder(3).Add(2, 1, GenusBody(mother, father)).Build();
    return FindParentGenomeFiles(child.get(), places);
  };
  // Names are matched without regard to case.
  EXPECT_THAT(find("mum1", "dad1"), ElementsAre(home / "MUM1.GEN", genetics / "dad1.gen"));
  // The child's own file is never taken for its parent, even if the name fits.
  EXPECT_THAT(find("Aunt", "child"), ElementsAre(elsewhere / "aunt.gen", ""));
  // The first moniker is a path that leads back into the home folder, where mum1 does exist.
  // Monikers with path parts must find nothing all the same.
  EXPECT_THAT(
      find("../" + std::filesystem::path(home / "").parent_path().filename().string() + "/mum1", ".."),
      ElementsAre("", ""));
  EXPECT_THAT(FindParentGenomeFiles(GenomeBuilder(3).AddBlank(1, 0).Build().get(), places),
              ElementsAre("", ""));
}
