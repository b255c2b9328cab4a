#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "model/core/Genome.h"
#include "utils/SafeFile.h"

// "01 FF" as bytes; "00*4" repeats a byte, "'EVE_" stands for the characters.
Bytes Hex(const std::string& text);

// The game's gene header, in the order of the file; what the game doesn't store is left out.
struct TestGeneHeader {
  int id = 0, generation = 0, switchOn = 0, flags = 7, mutability = 128, variant = 0;
};

// Writes genome files byte by byte, so that tests don't lean on the program's own writer.
class GenomeBuilder {
 public:
  explicit GenomeBuilder(int game);

  GenomeBuilder& Add(int type, int subtype, const Bytes& body, const TestGeneHeader& header = {});
  GenomeBuilder& AddRaw(const Bytes& bytes);
  // A gene with all body bytes 0, of the length that the game gives this type.
  GenomeBuilder& AddBlank(int type, int subtype, const TestGeneHeader& header = {}) {
    return AddFilled(type, subtype, {}, header);
  }
  // The same behind these first bytes of the body.
  GenomeBuilder& AddFilled(int type, int subtype, Bytes body, const TestGeneHeader& header = {});

  Bytes GetBytes(const Bytes& tail = {}) const;
  std::unique_ptr<Genome> Build() const;

 private:
  int m_game;
  Bytes m_bytes;
};

// Fails the test and gives an empty genome when the bytes are none.
std::unique_ptr<Genome> ParseTestGenome(const Bytes& bytes);
// "sample-c3.gen"
std::unique_ptr<Genome> LoadSampleGenome(std::string_view name);
