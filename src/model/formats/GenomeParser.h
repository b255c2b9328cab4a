#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "model/core/Gene.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/GenomeWriter.h"

class GameVersion;

// Fills the genome with what the reader's bytes hold. False with a message in the reader; the genes read
// before the failure then stay in the genome.
bool ParseGenome(GenomeReader& reader, Genome& genome);

// One gene as it was found.
struct GeneRecord {
  std::unique_ptr<Gene> gene;
  std::uint64_t start = 0;                // of its marker
  std::uint64_t end = 0;                  // the next marker
  std::uint64_t readEnd = 0;              // how far its fields reach: beyond `end` when the gene ends early
  std::span<const std::uint8_t> written;  // its record as the writer gives it; until the next gene is read
};

// Walks the gene records as the games do: a record reaches to the first marker after its header, whatever its
// fields say. No value is refused; what the game reads as another value is logged in the reader.
class GeneRecordWalk {
 public:
  explicit GeneRecordWalk(GenomeReader& reader) : m_reader(reader) {}

  // Finds the game and the first marker, and gives the game to the reader's genome.
  bool Start();
  // Goes on at a gene's marker, which is the gene with this position in the genome.
  void Seek(std::uint64_t marker, std::uint64_t geneIndex);
  bool AtEndMarker() const;
  bool ReadGene(GeneRecord& record);

  std::uint64_t GetFirstMarker() const { return m_firstMarker; }
  std::uint64_t GetMarker() const { return m_marker; }
  std::uint64_t GetGeneIndex() const { return m_geneIndex; }
  const GameVersion& GetGame() const { return *m_game; }

  // Genes of types that the game doesn't have, which keep their stored type, and the type that the game
  // reads.
  struct UnsupportedGene {
    std::uint64_t geneIndex;
    std::uint8_t type, subtype, gameType, gameSubtype;
  };
  std::vector<UnsupportedGene> unsupportedGenes;

 private:
  bool Fail(std::string message);
  std::unique_ptr<Gene> CreateGeneAtCursor();
  void ReadHeader(Gene& gene);

  GenomeReader& m_reader;
  const GameVersion* m_game = nullptr;
  std::uint64_t m_firstMarker = 0;
  std::uint64_t m_marker = 0;
  std::uint64_t m_geneIndex = 0;
  GenomeWriter m_writer;  // reused for all genes
};
