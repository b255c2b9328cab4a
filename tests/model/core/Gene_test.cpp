/*
 * Checks the gene classes against the table of gene types, and the byte image each gene gives and
 * takes. SetBytes either accepts an image whole or refuses it and leaves the gene unchanged, and
 * GetBytes must return an image that SetBytes takes again. This is tried with real genes from
 * three sample genomes and with damaged copies of them. The last test covers the log of values
 * that were read differently from how they are stored.
 */
#include "model/core/Gene.h"

#include <gtest/gtest.h>

#include "model/core/GameVersion.h"
#include "model/core/GeneFactory.h"
#include "model/core/GeneticError.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

namespace {

TEST(GeneTypes, HaveTheirNamesAndClasses) {
  for (const GeneTypeInfo& info : GetGeneTypes()) {
    const auto gene = CreateGene(info.type, info.subtype);
    ASSERT_NE(gene, nullptr);
    EXPECT_EQ(gene->GetTypeName(), info.typeName);
    EXPECT_EQ(gene->GetMinimumGameVersion(), info.firstGame);
    // Compares addresses: the lookup has to return this very table entry and not an equal one.
    EXPECT_EQ(FindGeneType(info.type, info.subtype), &info);
    EXPECT_EQ(gene->type, info.type);
    EXPECT_EQ(gene->subtype, info.subtype);
    EXPECT_EQ(gene->mutability, 7);
    EXPECT_EQ(gene->mutability_degree, 128);
    // The games in which a type first exists follow from the games' own tables.
    for (const GameVersion* game : GameVersionRegistry::Get())
      EXPECT_EQ(game->HasGeneType(info.type, info.subtype), game->GetVersionNumber() >= info.firstGame);
  }
  EXPECT_EQ(GetGeneTypes().size(), 19u);

  // A known type keeps its category even when the subtype is unknown. Type 3 has the same title
  // whatever its subtype, and an unknown type shows both numbers.
  const struct {
    int type, subtype;
    const char *fullName, *title;
  } unknown[] = {{0, 3, "Unknown", "Brain: Unknown"},
                 {2, 9, "Unknown", "Creature: Unknown"},
                 {3, 4, "Unknown", "Organ: Organ"},
                 {7, 2, "Unknown", "Type 7: Subtype 2"}};
  const auto gene = CreateGene(1, 3);
  // Three names are joined so that one comparison covers them: Half-Lives, Half Lives and
  // Biochemistry: Halflives.
  EXPECT_EQ(std::string(GetGeneShortName(*gene)) + GetGeneFullName(*gene) + GetGeneCategoryTitle(gene.get()),
            "Half-LivesHalf LivesBiochemistry: Halflives");
  for (const auto& pair : unknown) {
    // CreateGene gives nothing for these pairs, so an existing gene is relabelled to reach the
    // fallback names.
    gene->type = static_cast<std::uint8_t>(pair.type);
    gene->subtype = static_cast<std::uint8_t>(pair.subtype);
    EXPECT_EQ(CreateGene(gene->type, gene->subtype), nullptr);
    EXPECT_EQ(GetGeneFullName(*gene), pair.fullName);
    EXPECT_EQ(GetGeneCategoryTitle(gene.get()), pair.title);
  }
}

TEST(GeneImage, KeepsTheIdentityOfCopies) {
  const auto gene = CreateGene(1, 0);
  const auto clone = gene->Clone();
  const auto next = CreateGene(1, 0);
  // A clone keeps the identity of its original, while each newly created gene gets a higher
  // number.
  EXPECT_EQ(clone->uniqueId, gene->uniqueId);
  EXPECT_GT(next->uniqueId, gene->uniqueId);
}

// Reads a gene's own image back into a new gene, for each gene of each game.
TEST(GeneImage, SurvivesTheWayThroughBytes) {
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const auto genome = LoadSampleGenome(sample);
    for (Gene* gene : genome->GetGenes()) {
      const Bytes image = gene->GetBytes();
      // An image is eight bytes of header followed by the body.
      EXPECT_EQ(static_cast<int>(image.size()), 8 + static_cast<int>(gene->GetBodyBytes().size()));
      const auto copy = CreateGene(gene->type, gene->subtype);
      // The copy is in no genome, so the context lends it this one while its bytes are set and
      // read.
      const GeneGameContext context(*copy, genome.get());
      ASSERT_TRUE(copy->SetBytes(image)) << GeneLabel(*gene, static_cast<std::uint64_t>(gene->genomeIndex));
      EXPECT_EQ(copy->GetBytes(), image);
    }
  }
}

TEST(GeneImage, RefusesWhatIsNoImageOfItsClass) {
  const auto receptor = CreateGene(1, 0);
  const Bytes before = receptor->GetBytes();
  Bytes other = before;
  other[0] = 0;  // says that it is a lobe
  EXPECT_FALSE(receptor->SetBytes(other));
  for (std::size_t length = 0; length < before.size(); ++length) {
    Bytes cut(before.begin(), before.begin() + static_cast<std::ptrdiff_t>(length));
    // Changes a byte in the cut image, so that a refused SetBytes which had already copied part of
    // it would be noticed in the final comparison.
    if (length > 5) cut[5] ^= 1;
    EXPECT_FALSE(receptor->SetBytes(cut));
  }
  EXPECT_EQ(receptor->GetBytes(), before);
}

// Whatever the bytes are: no crash, and what is taken can be given again.
TEST(GeneImage, CopesWithDamagedBytes) {
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const auto genome = LoadSampleGenome(sample);
    for (const GeneTypeInfo& info : GetGeneTypes()) {
      const auto& genes = genome->GetGenesOfSubtype(info.type, info.subtype);
      // Not every game has every type, so a sample may hold no gene of this one.
      if (genes.empty()) continue;
      // Works on a clone so that the genome stays as it was loaded.
      const auto gene = genes.front()->Clone();
      const GeneGameContext context(*gene, genome.get());
      const Bytes image = gene->GetBytes();
      FeedDamaged(image, [&](const Bytes& damaged) {
        if (!gene->SetBytes(damaged)) return;
        // The image may differ from the damaged bytes, because values can be corrected on the way
        // in. It must then be stable: setting it and reading it again changes nothing.
        const Bytes again = gene->GetBytes();
        EXPECT_TRUE(gene->SetBytes(again));
        EXPECT_EQ(gene->GetBytes(), again);
      });
    }
  }
}

TEST(GeneticErrors, AreFiledByGene) {
  const auto gene = CreateGene(1, 0);
  GeneticErrorLog log;
  // No current gene is set yet, so the error is filed under index 4 but marks no gene.
  log.Add(4, "Biochemistry", "Receptor", {"Gain", 1, 2, 3, 4, {}, {}, {}, false});
  EXPECT_TRUE(gene->fieldsReadDifferently.empty());
  log.currentGene = gene.get();
  log.Add(4, "Other", "Other", {"Gain", 5, 6, 7, 8, {}, {}, {}, false});
  EXPECT_EQ(log.totalCount, 2);
  // Both errors share index 4, and the names given with the first one stay.
  EXPECT_EQ(log.genes.at(4).typeName, "Receptor");
  EXPECT_EQ(log.genes.at(4).errors.size(), 2u);
  EXPECT_EQ(gene->valuesReadDifferently.at("Gain").valueAsRead, 6);

  GeneticError pose{"Pose Char 3", 88, 0, 0, 0, "X0123", {}, {}, false};
  // 88 is the code of X, which is among the valid characters, so it is shown as a quoted letter.
  // 31 is not among them and stays a number.
  EXPECT_EQ(FormatStoredByte(pose, 88) + FormatStoredByte(pose, 31), "'X'31");
  pose.validValues.clear();
  EXPECT_EQ(FormatStoredByte(pose, 88), "88");
  EXPECT_EQ(DriveSlotLabel(7), "Amount 4");
}

}  // namespace
