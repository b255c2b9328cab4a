#include "analysis/PartnerSource.h"

#include <gmock/gmock.h>

#include <utility>

#include "analysis/GenomeFingerprint.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

using testing::ElementsAre;

namespace {

const ChooseGenomeName kNobodyAsked = [](const std::vector<std::string>&) -> std::string {
  ADD_FAILURE() << "a choice was asked for";
  return {};
};

// One pigment gene of Creatures 3.
const Bytes kPigmentGenome = Hex("'dna3gene 02 06 07 00 00 07 80 00 01 C8 'gend");

}  // namespace

TEST(PartnerGenome, ComesFromEveryKindOfFile) {
  const struct {
    const char* file;
    const char* name;
    const char* genomeOf;
  } cases[] = {{"sample-c3.gen", "", "sample-c3.gen"}, {"sample.creature", "", "sample-c3.gen"},
               {"sample.exp", "", "sample-c1.gen"},    {"sample.exp2", "", "sample-c2.gen"},
               {"sample-c1.egg", "", "sample-c1.gen"}, {"sample.agents", "fern-hollow.gen", "sample-c3.gen"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.file);
    const PartnerGenome result = LoadPartnerGenome({SamplePath(test.file), test.name}, kNobodyAsked);
    ASSERT_TRUE(result.genome) << result.reason;
    EXPECT_EQ(result.genome->GetGenomeBytes(), ReadBytes(SamplePath(test.genomeOf)));
    EXPECT_EQ(result.source.genomeName.empty(), !IsMultiGenomeContainer(result.source.path));
    EXPECT_EQ(GenomeFileFingerprint(result.source), GenomeFingerprint(result.genome.get()));
  }
}

TEST(PartnerGenome, BringsItsCaptionsAndLeavesNoFile) {
  TempFolder folder;
  const std::string archive = folder / "PACK.AGENTS";
  std::filesystem::copy_file(SamplePath("sample.agents"), archive);
  const PartnerGenome result = LoadPartnerGenome({archive, {}}, [](const std::vector<std::string>& names) {
    EXPECT_THAT(names, ElementsAre("fern-hollow.gen", "heath.gen"));
    return names.front();
  });
  ASSERT_TRUE(result.genome) << result.reason;
  EXPECT_EQ(result.source.genomeName, "fern-hollow.gen");
  EXPECT_FALSE(result.genome->captions.GetRecords().empty());
  EXPECT_EQ(folder.CountEntries(), 1);
}

TEST(PartnerGenome, NamesTheStepThatFailed) {
  TempFolder folder;
  const std::string damaged = folder / "damaged.gen";
  WriteBytes(damaged, ToBytes("dna3"));
  const std::string egg = folder / "broken.egg";
  WriteBytes(egg, ToBytes("eggf"));
  const struct {
    GenomeSource source;
    PartnerFailure failure;
  } cases[] = {{{damaged, {}}, PartnerFailure::Read},
               {{egg, {}}, PartnerFailure::List},
               {{SamplePath("sample.agents"), "moor.gen"}, PartnerFailure::Gone},
               {{SamplePath("sample.agents"), {}}, PartnerFailure::Cancelled}};
  for (const auto& test : cases) {
    const PartnerGenome result =
        LoadPartnerGenome(test.source, [](const std::vector<std::string>&) { return std::string(); });
    EXPECT_FALSE(result.genome);
    EXPECT_EQ(result.failure, test.failure) << test.source.path;
  }
}

TEST(PartnerGenome, IsCopiedFromAWindowAsItWouldBeSaved) {
  const auto genome = LoadSampleGenome("sample-c3.gen");
  genome->captions.SetAnnotation(2, 5, 1, "Walk", "");
  genome->SetTargetGame(TargetGame::CreaturesVillage);
  const auto copy = CopyOpenGenome(*genome);
  EXPECT_EQ(copy->GetGenomeBytes(), genome->GetGenomeBytes());
  EXPECT_EQ(copy->GetGeneCaption(2, 5, 1), "Walk");
  EXPECT_EQ(copy->GetTargetGame(), TargetGame::CreaturesVillage);
}

TEST(GenomeFingerprint, FollowsTheBytesThatWouldBeSaved) {
  const auto genome = ParseTestGenome(kPigmentGenome);
  const std::string first = GenomeFingerprint(genome.get());
  EXPECT_EQ(first, "003a392c099fdfd455466622f9c00a831d1f8957c787fb60db0baa72bbe8ef90");
  TempFolder folder;
  WriteBytes(folder / "a.gen", kPigmentGenome);
  EXPECT_EQ(GenomeFileFingerprint({folder / "a.gen", {}}), first);

  const std::uint8_t id = std::exchange(genome->GetGene(0)->gene_id, std::uint8_t{8});
  EXPECT_FALSE(IsSameGenome(first, GenomeFingerprint(genome.get())));
  genome->GetGene(0)->gene_id = id;
  EXPECT_TRUE(IsSameGenome(first, GenomeFingerprint(genome.get())));
}

TEST(GenomeFingerprint, IsEmptyForWhatCannotBeSavedOrRead) {
  EXPECT_EQ(GenomeFingerprint(nullptr), "");
  EXPECT_EQ(GenomeFingerprint(MakeGenome().get()), "");
  EXPECT_EQ(GenomeFileFingerprint({SamplePath("missing.gen"), {}}), "");
  EXPECT_EQ(GenomeFileFingerprint({SamplePath("sample.agents"), {}}), "");
  EXPECT_FALSE(IsSameGenome({}, {}));
}
