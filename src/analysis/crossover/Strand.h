#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "model/core/GeneKey.h"

class Genome;

// The simulation of breeding. Of two parents, 0 is the genome that is checked ("this genome") and 1 is its
// partner; positions count the pieces of a strand from 0, and -1 marks "none" in every index.
namespace Crossover {

// What the game copies as a whole: a gene, or the bytes before the first one.
struct StrandPiece {
  GeneKey key;
  std::uint8_t flags = 0;
  int byteLength = 0;  // up to the next marker
  int geneIndex = -1;  // in the game's own count; -1 when the game doesn't read a gene here
};

// A genome in pieces as the game reads its saved bytes, not as the editor holds it.
struct Strand {
  int game = 0;
  std::vector<StrandPiece> pieces;
  std::size_t length = 0;  // in bytes, without the file's header

  std::size_t CountGenes() const;
};

// `bytes` are a whole genome file.
bool ReadStrand(std::span<const std::uint8_t> bytes, Strand& strand, std::string& error);

// How a piece is shown.
struct SideRow {
  std::string label;
  std::string typeName;  // "Brain Lobe"; empty for what is no gene
};

// A parent as a window keeps it.
struct Side {
  Strand strand;
  std::vector<SideRow> rows;  // one for each piece
};

// False with the reason when the game could not read the genome as it would be saved.
bool BuildSide(const Genome& genome, Side& side, std::string& error);

std::string GetGameDisplayName(int game);  // also of unknown games

}  // namespace Crossover
