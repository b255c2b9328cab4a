#pragma once
#include <memory>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/GenomeWriter.h"
#include "support/GenomeBuilder.h"

// A genome of one game, in which genes read and write their bodies.
struct GameFixture {
  explicit GameFixture(int number) : version(*GameVersionRegistry::Find(number)) {
    genome.SetGameVersion(&version);
  }

  const GameVersion& version;
  Genome genome;

  // A new gene that follows the rules of the game.
  template <class GeneClass = Gene>
  std::unique_ptr<GeneClass> Create(int type, int subtype) {
    auto gene = CreateGene(static_cast<std::uint8_t>(type), static_cast<std::uint8_t>(subtype));
    gene->genome = &genome;
    return std::unique_ptr<GeneClass>(dynamic_cast<GeneClass*>(gene.release()));
  }

  // Lets the gene read that body. The reader is left for questions.
  GenomeReader Read(Gene& gene, Bytes body) {
    GenomeReader reader;
    reader.bytes = std::move(body);
    reader.genome = &genome;
    EXPECT_TRUE(gene.DeserializeFromGenome(reader));
    return reader;
  }

  Bytes Write(const Gene& gene) const {
    GenomeWriter writer;
    writer.dnaVersion = &version;
    gene.SerializeToGenome(writer);
    return writer.bytes;
  }
};
