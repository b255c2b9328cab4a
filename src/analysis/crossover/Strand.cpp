/*
 * Turns a genome into the strand of pieces that a breeding simulation works on, with a display row
 * for each piece. BuildSide first writes the genome to bytes, then ReadStrand scans those bytes,
 * and the rows are made last from the pieces found. Rows and pieces therefore share their indexes.
 * A failure at either step ends in one error text for the user.
 */
#include "analysis/crossover/Strand.h"

#include <algorithm>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/formats/RawGenome.h"
#include "model/vocabulary/FieldValueTexts.h"

namespace Crossover {

namespace {

// Gives an empty string for text that is all blanks. In " ab " the first and last other characters
// are at 1 and 2, so 2 + 1 - 1 = 2 characters are kept.
std::string Trim(const std::string& text) {
  constexpr const char* kBlanks = " \t\r\n\f\v";
  const std::size_t first = text.find_first_not_of(kBlanks);
  return first == text.npos ? std::string() : text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
}

SideRow MakeRow(const Genome& genome, const StrandPiece& piece) {
  if (piece.geneIndex < 0) return {"Bytes before the first gene", {}};
  const auto [type, subtype, id] = piece.key;
  const std::string typeName = GetGeneFullName(type, subtype);
  const std::string caption = Trim(genome.GetGeneCaption(type, subtype, id));
  return {caption.empty() ? PadNumber(id, 3) + " " + typeName : caption, typeName};
}

}  // namespace

std::size_t Strand::CountGenes() const {
  return static_cast<std::size_t>(
      std::ranges::count_if(pieces, [](const StrandPiece& piece) { return piece.geneIndex >= 0; }));
}

bool ReadStrand(std::span<const std::uint8_t> bytes, Strand& strand, std::string& error) {
  // Cleared first, so that a failed scan leaves an empty strand and not the previous one.
  strand = {};
  RawGenomeLayout layout;
  if (!ScanRawGenome(bytes, layout, error)) return false;
  strand.game = layout.gameVersionNumber;
  strand.pieces.reserve(layout.genes.size());
  // Starts behind the file's header and moves over all pieces to the end marker, whose 4 bytes are
  // added after the loop.
  std::size_t end = bytes.size() - layout.genomeLength;
  for (const RawGeneSpan& span : layout.genes) {
    strand.pieces.push_back({{span.type, span.subtype, span.id}, span.flags, span.length, span.engineIndex});
    end += static_cast<std::size_t>(span.length);
  }
  end += 4;
  // Saving leaves out zeros behind the end marker, so they must not count in a file either.
  const auto rest = bytes.subspan(end);
  // One other byte makes the whole rest count. With 112 bytes from the first piece on, of which
  // the last 8 are zeros behind the marker, the length is 104.
  const bool onlyZeros = std::ranges::all_of(rest, [](std::uint8_t byte) { return byte == 0; });
  strand.length = layout.genomeLength - (onlyZeros ? rest.size() : 0);
  return true;
}

bool BuildSide(const Genome& genome, Side& side, std::string& error) {
  side = {};
  std::string reason;
  const Bytes bytes = genome.GetGenomeBytes(&reason);
  if (bytes.empty() && reason.empty()) reason = "The genome can't be written.";
  // Empty bytes skip ReadStrand, so the reason from writing is kept; otherwise ReadStrand puts its
  // own there.
  if (bytes.empty() || !ReadStrand(bytes, side.strand, reason)) {
    error = "This genome can't be checked because it can't be saved in the form the game reads: " + reason;
    return false;
  }
  for (const StrandPiece& piece : side.strand.pieces) side.rows.push_back(MakeRow(genome, piece));
  return true;
}

std::string GetGameDisplayName(int game) {
  const GameVersion* version = GameVersionRegistry::Find(game);
  return version ? version->GetName() : "DNA version " + std::to_string(game);
}

}  // namespace Crossover
