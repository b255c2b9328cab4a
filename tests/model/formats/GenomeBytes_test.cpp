/*
 * Takes genomes through the reader and the writer and compares the bytes that come out with those
 * that went in. The input comes from sample files, hex text or GenomeBuilder; Loaded parses it, a
 * test may edit the genes, and GetGenomeBytes or GenomeWriter turns them back into bytes. Unedited
 * genomes must return as they were, odd values included, while an edit must change its own bytes
 * or be refused with a reason. Positions in the tests count a tag of 4 bytes, then for a dna3 gene
 * a marker of 4, a header of 8 and the body, so the first body byte is 16.
 */
#include <gmock/gmock.h>

#include <random>

#include "model/core/GeneFactory.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/GenomeWriter.h"
#include "model/formats/RawGenome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::StartsWith;

// Ordered by game: the random edits at the end pick the sample with index game - 1, so another
// order would pair a game with the wrong file.
const char* const kSamples[] = {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"};

// Casts to a reference, so a gene of another class throws std::bad_cast instead of yielding a null
// pointer. The gene can be edited even through a const genome, which tests with a const Loaded
// rely on.
template <class T>
T& GeneAt(const Genome& genome, std::size_t position) {
  return dynamic_cast<T&>(*genome.GetGene(position));
}

// What was read, with everything that the reader says about it.
struct Loaded {
  // A refused parse leaves good false and the reason in reader.errorMessage. The reader is kept as
  // a member because its warnings and error counts are checked after the parse.
  explicit Loaded(const Bytes& bytes) { good = reader.Parse(bytes, genome); }
  Genome genome;
  GenomeReader reader;
  bool good;
};

// For genomes that must be refused: a refusal shows as empty bytes, and the reason comes back
// through the out parameter.
std::string SaveError(const Genome& genome) {
  std::string error;
  EXPECT_THAT(genome.GetGenomeBytes(&error), IsEmpty());
  return error;
}

// The positions at which two texts of the same length differ.
std::vector<std::size_t> DifferingBytes(const Bytes& a, const Bytes& b) {
  // A difference in length fails the test but doesn't stop it, so the loop stays within the
  // shorter text.
  EXPECT_EQ(a.size(), b.size());
  std::vector<std::size_t> positions;
  for (std::size_t i = 0; i < std::min(a.size(), b.size()); ++i)
    if (a[i] != b[i]) positions.push_back(i);
  return positions;
}

TEST(GenomeBytes, UneditedGenomesAreSavedAsTheyWere) {
  for (const char* name : kSamples) {
    const Bytes bytes = ReadBytes(SamplePath(name));
    const Loaded loaded(bytes);
    ASSERT_TRUE(loaded.good) << loaded.reader.errorMessage;
    EXPECT_EQ(loaded.reader.geneticErrorCount, 0);
    EXPECT_THAT(loaded.reader.warnings, IsEmpty());
    EXPECT_EQ(loaded.genome.GetGenomeBytes(), bytes);
  }
}

// The header's bytes of each gene, then one field, changed one after the other.
TEST(GenomeBytes, AnEditChangesItsOwnByteOnly) {
  const Bytes bytes = ReadBytes(SamplePath("sample-c3.gen"));
  const Loaded loaded(bytes);
  // The first gene starts behind the four bytes of the version tag.
  std::size_t start = 4;
  for (Gene* gene : loaded.genome.GetGenes()) {
    // The old generation is put back at the end of the round, so that the next comparison sees one
    // changed byte and not the sum of the edits so far.
    const std::uint8_t old = std::exchange(gene->generation, static_cast<std::uint8_t>(gene->generation + 1));
    // The whole genome is serialized for one gene in ten. The generation follows marker, type,
    // subtype and id, 4 + 3 bytes, hence start + 7; for the first gene that is byte 11.
    if (gene->genomeIndex % 10 == 0) {
      ASSERT_THAT(DifferingBytes(loaded.genome.GetGenomeBytes(), bytes), ElementsAre(start + 7));
    }
    gene->generation = old;
    // Runs on every round, also for the genes that aren't compared, since each start is the sum of
    // the lengths before it.
    start += gene->sourceRecord->GetSourceBytes().size();
  }
}

TEST(GenomeBytes, ValuesOutOfRangeSurvive) {
  const Bytes bytes =
      Hex("64 6E 61 33 67 65 6E 65 01 02 05 00 00 07 80 0C 00 05 01 00 01 06 01 00 80 67 65 6E 64");
  Loaded loaded(bytes);
  ASSERT_TRUE(loaded.good);
  auto& reaction = GeneAt<ReactionGene>(loaded.genome, 0);
  // The variant is stored as 0C, 12, and is read as 3. The saved bytes must still hold the 12.
  EXPECT_EQ(reaction.expression_variant, 3);
  EXPECT_EQ(reaction.valuesReadDifferently.size(), 1u);
  EXPECT_EQ(loaded.reader.geneticErrorCount, 2);  // the variant is counted, not listed
  EXPECT_EQ(loaded.reader.geneticErrors.totalCount, 1);
  EXPECT_EQ(loaded.reader.geneticErrors.genes.at(0).typeName, "Reaction");
  EXPECT_EQ(loaded.genome.GetGenomeBytes(), bytes);

  // Once a gene is edited, its other odd values must still be saved as stored. The chemical of the
  // first slot is the second body byte, 4 + 12 + 1 = 17, and nothing else may differ.
  reaction.slots[0].chemical = 9;
  const Bytes edited = loaded.genome.GetGenomeBytes();
  EXPECT_THAT(DifferingBytes(edited, bytes), ElementsAre(17));
  EXPECT_EQ(edited[17], 9);
}

TEST(GenomeBytes, GenesThatEndEarlyReadOn) {
  const Bytes bytes =
      Hex("64 6E 61 33 67 65 6E 65 02 04 03 00 00 07 80 00 02 01 02 03 "
          "67 65 6E 65 01 04 07 00 00 07 80 00 20 40 67 65 6E 64");
  Loaded loaded(bytes);
  ASSERT_TRUE(loaded.good);
  auto& gait = GeneAt<GaitGene>(loaded.genome, 0);
  // The body has 4 of its 9 bytes: one in front of the poses, then the poses 1, 2, 3. The other
  // five poses are the marker of the next gene, 103 101 110 101, and its type, 1.
  EXPECT_THAT(gait.poses, ElementsAre(1, 2, 3, 103, 101, 110, 101, 1));
  EXPECT_THAT(loaded.reader.warnings,
              ElementsAre(StartsWith("Gene 0 ends before all of its fields are read, so the game takes")));
  EXPECT_EQ(loaded.genome.GetGenomeBytes(), bytes);

  // The first pose lies within the gene's own bytes, so it can be changed in place and the gene
  // stays short.
  gait.poses[0] = 9;
  EXPECT_THAT(DifferingBytes(loaded.genome.GetGenomeBytes(), bytes), ElementsAre(17));
  // The last pose was read from the type byte of the next gene. Writing 9 there would change that
  // gene, and writing this one in full would put the marker among its poses, so the save is
  // refused.
  gait.poses[7] = 9;
  EXPECT_THAT(SaveError(loaded.genome), StartsWith("Gene 0 (Gait) ends early in the loaded file, "));
  // Written in full once no marker is among the fields.
  gait.poses = {1, 2, 3, 4, 5, 6, 7, 8};
  EXPECT_EQ(loaded.genome.GetGenomeBytes(), GenomeBuilder(3)
                                                .Add(2, 4, {2, 1, 2, 3, 4, 5, 6, 7, 8}, {.id = 3})
                                                .Add(1, 4, {0x20, 0x40}, {.id = 7})
                                                .GetBytes());
}

TEST(GenomeBytes, AGeneThatEndsEarlyKeepsItsFieldsAmongOtherGenes) {
  // Eleven of sixteen characters: the last is made of the type of the gene behind.
  const Bytes pose = Hex("05 58 58 58 58 58 58 58 58 58 58 58");
  Loaded loaded(GenomeBuilder(3).Add(2, 3, pose, {.id = 1}).AddBlank(2, 5).AddBlank(1, 0).GetBytes());
  ASSERT_TRUE(loaded.good);
  const std::string text = GeneAt<PoseGene>(loaded.genome, 0).pose_string;
  // Swaps the first two genes. Behind the pose gene now stands a gene of type 1 where one of type
  // 2 was, so the last character would come from another byte if the gene were still saved short.
  loaded.genome.ReorderGenes({1, 0, 2});
  const auto saved = ParseTestGenome(loaded.genome.GetGenomeBytes());
  EXPECT_EQ(GeneAt<PoseGene>(*saved, 1).pose_string, text);

  // The marker of the gene behind is among the fields, and can't stay there as it is.
  Loaded gait(GenomeBuilder(3).Add(2, 4, {2, 1, 2, 3}).AddBlank(1, 4).AddBlank(2, 6).GetBytes());
  EXPECT_THAT(GeneAt<GaitGene>(gait.genome, 0).poses, ElementsAre(1, 2, 3, 'g', 'e', 'n', 'e', 1));
  const Bytes before = gait.genome.GetGenomeBytes();
  gait.genome.ReorderGenes({1, 0, 2});
  const auto moved = ParseTestGenome(gait.genome.GetGenomeBytes());
  ASSERT_EQ(moved->GetGeneCount(), 3U);
  // The gene behind now has type 2, but the last pose must stay 1, so the poses have to be written
  // out. The marker among them is broken by lowering its first letter from 'g' to 'f', or the
  // reader would find a fourth gene.
  EXPECT_THAT(GeneAt<GaitGene>(*moved, 1).poses, ElementsAre(1, 2, 3, 'f', 'e', 'n', 'e', 1));
  // The same order swaps the two genes back. The short form fits again, so the bytes must equal
  // the first save, without a trace of the changed letter.
  gait.genome.ReorderGenes({1, 0, 2});
  EXPECT_EQ(gait.genome.GetGenomeBytes(), before);
}

TEST(GenomeBytes, ListsGenesCoveredByEarlierOnes) {
  const Loaded loaded(GenomeBuilder(3)
                          .Add(2, 4, {1}, {.id = 1})
                          .Add(2, 4, {2, 0, 0, 0}, {.id = 2})
                          .AddBlank(2, 6)
                          .GetBytes());
  // Gene 0 has 1 of 9 body bytes and takes the other eight from gene 1, its marker and the first
  // four bytes of its header. Gene 1 lacks five bytes itself, so both are named in the first
  // warning.
  ASSERT_EQ(loaded.reader.warnings.size(), 2u);
  EXPECT_THAT(loaded.reader.warnings[0], StartsWith("Genes 0, 1 end before all of their fields are read"));
  EXPECT_THAT(loaded.reader.warnings[1], ::testing::EndsWith("\n  Gene 1, covered by gene 0"));
}

// Lobes without a body take the headers behind them for their fields: some hundred thousand errors.
TEST(GenomeBytes, KeepsNoMoreErrorsThanAnybodyCanRead) {
  GenomeBuilder builder(1);
  for (int i = 0; i < 3000; ++i) builder.Add(0, 0, {}, {.id = 255});
  const Loaded loaded(builder.GetBytes());
  const GeneticErrorLog& log = loaded.reader.geneticErrors;
  // The total goes on counting beyond the limit of the list; the sum below must then hit that
  // limit exactly.
  EXPECT_GT(log.totalCount, GeneticErrorLog::kMostListed);
  EXPECT_EQ(log.totalCount, loaded.reader.geneticErrorCount);
  std::size_t listed = 0;
  for (const auto& [position, gene] : log.genes) listed += gene.errors.size();
  EXPECT_EQ(listed, std::size_t{GeneticErrorLog::kMostListed});

  ASSERT_EQ(loaded.reader.warnings.size(), 2u);
  // The first 500 positions, 0 to 499, are written out and the other 2500 of the 3000 genes are
  // summed up, which keeps the message short enough to show.
  EXPECT_THAT(loaded.reader.warnings[0], HasSubstr(" 498, 499 and 2500 more end before all"));
  EXPECT_THAT(loaded.reader.warnings[1], ::testing::EndsWith(" more"));
  EXPECT_LT(loaded.reader.warnings[1].size(), 30'000u);
}

TEST(GenomeBytes, BytesOutsideTheFieldsSurvive) {
  const Bytes start = Hex("64 6E 61 33 78 79 67 65 6E 65 01 04 07 00 00 07 80 00 20 40 AA BB 67 65 6E 64");
  Bytes bytes = start;
  bytes.insert(bytes.end(), {0, 0});
  Loaded loaded(bytes);
  ASSERT_TRUE(loaded.good);
  // The preamble is what stands between the version tag and the first marker. It moves the gene by
  // two bytes, so its first body byte is 18 here and not 16.
  EXPECT_THAT(loaded.genome.preambleBytes, ElementsAre('x', 'y'));
  EXPECT_EQ(loaded.genome.GetGenomeBytes(), start);  // a tail of zeros says nothing
  GeneAt<InitialConcentrationGene>(loaded.genome, 0).chemical = 30;
  EXPECT_THAT(DifferingBytes(loaded.genome.GetGenomeBytes(), start), ElementsAre(18));
  // One byte other than zero makes the tail worth keeping, and then its zeros are saved too.
  loaded.genome.tailBytes = {0, 1, 0};
  EXPECT_EQ(loaded.genome.GetGenomeBytes().size(), start.size() + 3);
}

// All 256 bytes of fractions, and the rounding of values between two bytes.
TEST(GenomeBytes, FractionsRoundToTheNearestByte) {
  const auto genome = GenomeBuilder(3).Add(1, 4, {1, 2}).Build();
  auto& gene = GeneAt<InitialConcentrationGene>(*genome, 0);
  // Without a source record there are no stored bytes to fall back on, so the saved byte has to be
  // computed from the amount. It is at 17, behind tag, marker, header and the chemical.
  gene.sourceRecord = nullptr;
  const auto save = [&](float amount) {
    gene.amount = amount;
    return genome->GetGenomeBytes()[17];
  };
  for (int byte = 0; byte < 256; ++byte) EXPECT_EQ(save(static_cast<float>(byte) / 255.0f), byte);
  // 0.7 * 255 is 178.5 and 0.9 * 255 is 229.5: halves go up. An amount far below zero must end at
  // 0, since converting such a float straight to a byte is undefined.
  EXPECT_EQ(save(0.7f), 179);
  EXPECT_EQ(save(0.9f), 230);
  EXPECT_EQ(save(-1e30f), 0);
}

// The block states a length of 6, but the next gene leaves it the five bytes of the block that is known.
TEST(GenomeBytes, ABlockThatIsCutShortHidesNoEdit) {
  const Bytes bytes =
      GenomeBuilder(2).AddBlank(0, 0).AddRaw(Hex("67 65 78 74 06 01 00 00 0F 0D")).AddBlank(2, 6).GetBytes();
  const Loaded loaded(bytes);
  EXPECT_EQ(loaded.genome.GetGenomeBytes(), bytes);
  // The edit must come back after saving and reading again. Repeating the stored bytes of the cut
  // block would pass the comparison above but lose this value.
  GeneAt<BrainLobeGene>(loaded.genome, 0).dendrites[0].wiring_flags = 1;
  const auto again = ParseTestGenome(loaded.genome.GetGenomeBytes());
  EXPECT_EQ(GeneAt<BrainLobeGene>(*again, 0).dendrites[0].wiring_flags, 1);
}

TEST(GenomeBytes, TypesAreTakenAsTheGameTakesThem) {
  // Creatures 1 has no organs: the gene keeps its type, and the list tells what the game makes of it.
  const Loaded organ(GenomeBuilder(1).Add(3, 0, Bytes(112, 1)).GetBytes());
  ASSERT_TRUE(organ.good);
  EXPECT_EQ(organ.genome.GetGene(0)->type, 3);
  EXPECT_THAT(
      organ.reader.warnings,
      ElementsAre("These gene types are unsupported in Creatures 1. Orvane displays their stored types. "
                  "The list below shows the types the game uses.\n\n  Gene 0, Organ, read as Brain Lobe"));
  EXPECT_EQ(organ.genome.GetGenomeBytes(), GenomeBuilder(1).Add(3, 0, Bytes(112, 1)).GetBytes());

  // Nobody has a type 7.
  const Loaded unknown(GenomeBuilder(3).Add(7, 0, Bytes(5, 1)).GetBytes());
  ASSERT_TRUE(unknown.good);
  EXPECT_EQ(GeneAt<OrganGene>(unknown.genome, 0).type, 3);
  // The stored 7 is outside 0-3 and is read as 3, the remainder of 7 / 4. The error keeps both
  // values, and the save must write the 7 again although the gene's type is now 3.
  const GeneticError& error = unknown.reader.geneticErrors.genes.at(0).errors.at(0);
  EXPECT_EQ(error.field, "Gene Type");
  EXPECT_EQ(error.storedValue, 7);
  EXPECT_EQ(error.readValue, 3);
  EXPECT_EQ(error.maxValue, 3);
  EXPECT_EQ(unknown.genome.GetGenomeBytes(), GenomeBuilder(3).Add(7, 0, Bytes(5, 1)).GetBytes());
}

TEST(GenomeBytes, SaysWhyAGenomeCannotBeRead) {
  // A null message marks bytes that must be read, among them a genome with no genes at all. In the
  // first case the byte 89 appears in the message as its Windows-1252 character.
  const struct {
    Bytes bytes;
    const char* message;
  } cases[] = {
      {Hex("89 50 4E 47 0D 0A"),
       "Unknown genome format. Expected 'gene' (C1), 'dna2' (C2), or 'dna3' (C3), but got: '‰PNG'"},
      {{}, "The file is empty."},
      {ToBytes("dna3 and no more"), "No 'gene' or 'gend' marker found in the genome data."},
      {GenomeBuilder(3).AddBlank(1, 4).AddRaw(ToBytes("gene12345678ge")).GetBytes(), nullptr},
      {ToBytes("dna2gene12345678ge"), "Gene #0 at offset 4 is not followed by a 'gene' or 'gend' marker."},
      {ToBytes("dna3gend"), nullptr},
  };
  for (const auto& test : cases) {
    const Loaded loaded(test.bytes);
    EXPECT_EQ(loaded.good, !test.message);
    EXPECT_EQ(loaded.reader.errorMessage, test.message ? test.message : "");
    // The log must not be left in the middle of a gene, whether the parse succeeded or broke off.
    EXPECT_EQ(loaded.reader.geneticErrors.currentGene, nullptr);
  }
}

TEST(GenomeBytes, SaysWhyAGenomeCannotBeSaved) {
  Genome genome;
  // The checks have an order: a genome without genes and without a version is refused for its
  // genes first.
  EXPECT_EQ(SaveError(genome), "Cannot serialize a genome with no genes");
  genome.AddGene(CreateGene(2, 4));
  EXPECT_EQ(SaveError(genome), "The genome has no DNA version");
  genome.SetGameVersion(GameVersionRegistry::Find(3));
  GeneAt<GaitGene>(genome, 0).poses = {'g', 'e', 'n', 'd'};
  GenomeWriter writer;
  Bytes bestEffort;
  // The result is empty on refusal, but bestEffort still receives the bytes as they would have
  // been, marker included.
  EXPECT_THAT(writer.SerializeGenome(genome, &bestEffort), IsEmpty());
  EXPECT_EQ(
      writer.errorMessage,
      "Gene 0 (Gait) contains the bytes \"gene\" or \"gend\", which the game reads as a gene marker. Change "
      "the value that holds them.");
  EXPECT_EQ(bestEffort, GenomeBuilder(3).Add(2, 4, {0, 'g', 'e', 'n', 'd', 0, 0, 0, 0}).GetBytes());

  // A value that the field can hold, but the game not.
  Genome other;
  other.SetGameVersion(GameVersionRegistry::Find(1));
  other.AddGene(CreateGene(1, 1));
  other.GetGene(0)->type = 1;
  auto image = other.GetGene(0)->GetBytes();
  // Byte 8 of a gene's image is the first behind the header, here Organ Type. SetBytes accepts the
  // 2, and only the save finds that the game would read it as 0.
  image[8] = 2;
  ASSERT_TRUE(other.GetGene(0)->SetBytes(image));
  EXPECT_EQ(SaveError(other),
            "Orvane could not save Gene 0 (Emitter) without changing how the game reads it. Organ Type is 2, "
            "outside 0-1, so the game reads it as 0.");
}

// A genome with one gene of each type; a tail and a preamble when asked.
Bytes SmallGenome(int game) {
  GenomeBuilder builder(game);
  for (const GeneTypeInfo& info : GetGeneTypes())
    if (info.firstGame <= game && info.typeName != "HalfLivesGene") builder.AddBlank(info.type, info.subtype);
  return builder.GetBytes({1, 2});
}

// Whatever can be read is saved unchanged.
TEST(GenomeBytes, DamagedGenomesAreReadOrRefused) {
  for (int game = 1; game <= 3; ++game) {
    int read = 0, refused = 0;
    // Takes its own copy of the bytes, because the expected text may have to be shortened below.
    FeedDamaged(SmallGenome(game), [&](Bytes damaged) {
      const Loaded loaded(damaged);
      if (!loaded.good) {
        ++refused;
        EXPECT_FALSE(loaded.reader.errorMessage.empty());
        return;
      }
      // A genome without genes can be read but not saved, so it counts as neither read nor
      // refused.
      if (loaded.genome.GetGeneCount() == 0) return;
      ++read;
      const Bytes& tail = loaded.genome.tailBytes;
      // A tail made of zeros alone isn't saved, so it is cut from the expected bytes. For an empty
      // tail both counts are 0 and nothing is cut.
      if (std::ranges::count(tail, 0) == std::ssize(tail)) damaged.resize(damaged.size() - tail.size());
      std::string error;
      ASSERT_EQ(loaded.genome.GetGenomeBytes(&error), damaged) << error;
    });
    // Guards against a run in which nearly all inputs end the same way and the checks above hardly
    // run.
    EXPECT_GT(read, 1000);
    EXPECT_GT(refused, 100);
  }
}

// A change of a kind that editors make: a byte of a gene's image, or genes that come, go and move.
void EditAtRandom(Genome& genome, std::mt19937& random) {
  const std::size_t position = random() % genome.GetGeneCount();
  Gene& gene = *genome.GetGene(position);
  switch (random() % 8) {
    case 0:
      genome.RemoveGene(position);
      break;
    case 1:
      genome.InsertGene(gene.Clone(), random() % genome.GetGeneCount());
      break;
    case 2:
      genome.MoveGenes({position}, random() % genome.GetGeneCount());
      break;
    default:
      Bytes image = gene.GetBytes();
      // Leaves out the first two bytes, type and subtype, so the gene stays of the kind its class
      // stands for.
      image[2 + random() % (image.size() - 2)] = static_cast<std::uint8_t>(random());
      gene.SetBytes(image);
  }
}

// After any edit the saved genome reads back as meant, or the save is refused with a reason.
TEST(GenomeBytes, EditedGenomesAreSavedAsMeantOrRefused) {
  // A fixed seed repeats the same edits on each run, so the round number in a failure is enough to
  // find the case again.
  std::mt19937 random(2);
  int saved = 0, refused = 0;
  for (int round = 0; round < 600; ++round) {
    const int game = round % 3 + 1;
    Bytes bytes = round % 2 ? SmallGenome(game) : ReadBytes(SamplePath(kSamples[game - 1]));
    // The version tag is spared. One damaged byte in four becomes 'g', which makes broken and
    // accidental markers far more likely than even chances would.
    for (int damage = 0; damage < 8; ++damage)
      bytes[4 + random() % (bytes.size() - 4)] = static_cast<std::uint8_t>(random() % 4 ? random() : 'g');
    Loaded loaded(bytes);
    // Each of the four edits removes one gene at most, so five genes leave at least one for the
    // last edit and the save.
    if (!loaded.good || loaded.genome.GetGeneCount() < 5) continue;
    for (int edit = 0; edit < 4; ++edit) EditAtRandom(loaded.genome, random);

    GenomeWriter writer;
    Bytes bestEffort;
    const Bytes result = writer.SerializeGenome(loaded.genome, &bestEffort);
    if (result.empty()) {
      ++refused;
      EXPECT_FALSE(writer.errorMessage.empty());
      EXPECT_FALSE(bestEffort.empty());
      continue;
    }
    ++saved;
    const Loaded again(result);
    ASSERT_TRUE(again.good);
    ASSERT_EQ(again.genome.GetGeneCount(), loaded.genome.GetGeneCount());
    for (std::size_t i = 0; i < loaded.genome.GetGeneCount(); ++i) {
      const Gene &meant = *loaded.genome.GetGene(i), &read = *again.genome.GetGene(i);
      // Fields that were read from the genes behind may hold a marker, which can't be saved where others follow.
      const auto record = [&](const Gene& gene) {
        Bytes all = GeneRecordBytes(gene, *loaded.genome.GetGameVersion());
        // Starts at 1 to keep the record's own marker at 0. Lowering the first letter breaks a
        // marker, so the search can go on from the same place. Both sides are treated alike: a 'g'
        // that the writer had to change to 'f' compares as equal.
        for (auto at = FindNextGeneMarker(all, 1); at != kNoMarker; at = FindNextGeneMarker(all, at)) --all[at];
        return all;
      };
      ASSERT_EQ(record(read), record(meant)) << GeneLabel(meant, i) << ", round " << round;
    }
  }
  EXPECT_GT(saved, 300);
  EXPECT_GT(refused, 0);
}

}  // namespace
