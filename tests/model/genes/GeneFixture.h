#pragma once
#include <memory>
#include <string>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/GenomeWriter.h"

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

// "01 FF" as bytes; "00*4" repeats a byte, "'EVE_" stands for the characters.
inline Bytes FromHex(const std::string& text) {
  Bytes bytes;
  std::size_t start = 0;
  while (start < text.size()) {
    const std::size_t end = std::min(text.find(' ', start), text.size());
    const std::string word = text.substr(start, end - start);
    if (word[0] == '\'') {
      bytes.insert(bytes.end(), word.begin() + 1, word.end());
    } else {
      const std::size_t times = word.size() > 2 ? std::stoul(word.substr(3)) : 1;
      bytes.insert(bytes.end(), times, static_cast<std::uint8_t>(std::stoul(word.substr(0, 2), nullptr, 16)));
    }
    start = end + 1;
  }
  return bytes;
}
