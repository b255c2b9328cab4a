/*
 * Walks a genome's bytes from marker to marker without building genes. ScanRawGenome picks the
 * game by the first four bytes and walks the genome twice: FindGeneStarts skips the game's own
 * header length, while its own loop skips only ten bytes and so can find starts inside a longer
 * header. Each span records which start of the first walk it matches, if any.
 */
#include "model/formats/RawGenome.h"

#include "model/core/GameVersion.h"

namespace {

bool IsMarker(std::span<const std::uint8_t> bytes, std::uint64_t at, char last) {
  return at + 4 <= bytes.size() && bytes[at] == 'g' && bytes[at + 1] == 'e' && bytes[at + 2] == 'n' &&
         bytes[at + 3] == last;
}

}  // namespace

std::uint64_t FindNextGeneMarker(std::span<const std::uint8_t> bytes, std::uint64_t from) {
  const std::uint64_t size = bytes.size();
  // Testing `at < size` first keeps the unsigned subtraction from wrapping, so a start beyond the
  // end simply gives kNoMarker.
  for (std::uint64_t at = from; at < size && size - at >= 4; ++at)
    if (bytes[at] == 'g' && bytes[at + 1] == 'e' && bytes[at + 2] == 'n' &&
        (bytes[at + 3] == 'e' || bytes[at + 3] == 'd'))
      return at;
  return kNoMarker;
}

std::vector<std::uint64_t> FindGeneStarts(std::span<const std::uint8_t> bytes, std::uint64_t start,
                                          std::uint64_t step) {
  std::vector<std::uint64_t> starts;
  std::uint64_t at = FindNextGeneMarker(bytes, start);
  while (at != kNoMarker && IsMarker(bytes, at, 'e')) {
    starts.push_back(at);
    at = FindNextGeneMarker(bytes, at + step);
  }
  // The list is never empty: a genome without genes gives just this closing entry, so callers may
  // use back().
  starts.push_back(at == kNoMarker ? bytes.size() : at);
  return starts;
}

bool ScanRawGenome(std::span<const std::uint8_t> bytes, RawGenomeLayout& layout, std::string& error) {
  layout = {};
  const auto fail = [&](std::string message) {
    error = std::move(message);
    return false;
  };
  if (bytes.size() < 4) return fail("The genome is shorter than a marker.");
  const GameVersion* game =
      GameVersionRegistry::FindByFileStart({reinterpret_cast<const char*>(bytes.data()), 4});
  if (!game) return fail("The genome doesn't start with 'gene', 'dna2' or 'dna3'.");
  const std::uint64_t start = game->GetFileHeaderLength();

  const std::vector<std::uint64_t> engineStarts =
      FindGeneStarts(bytes, start, static_cast<std::uint64_t>(game->GetGeneHeaderLength()));
  if (!IsMarker(bytes, engineStarts.back(), 'd')) return fail("The genome has no 'gend' marker.");

  std::size_t engineIndex = 0;
  for (std::uint64_t at = start; !IsMarker(bytes, at, 'd');) {
    // Ten bytes hold the header of every game, which is why later games' headers can be cut here.
    const std::uint64_t next = bytes.size() < at + 14 ? kNoMarker : FindNextGeneMarker(bytes, at + 10);
    // Needs ten header bytes and a four-byte marker after `at`. This also keeps the reads up to
    // `at + 9` below in range.
    if (next == kNoMarker)
      return fail("The gene at byte " + std::to_string(at) + " isn't followed by a 'gene' or 'gend' marker.");
    // The length includes the marker: a gene at 100 with the next marker at 140 has length 40.
    RawGeneSpan span{bytes[at + 4], bytes[at + 5], bytes[at + 6], static_cast<int>(next - at), bytes[at + 9]};
    while (engineStarts[engineIndex] < at && engineIndex + 1 < engineStarts.size()) ++engineIndex;
    // Both walks ascend, so the index only moves forward.
    if (engineStarts[engineIndex] == at) span.engineIndex = static_cast<int>(engineIndex);
    layout.genes.push_back(span);
    at = next;
  }
  // Set last, so a failed scan leaves 0 here, though genes found before the failure stay in the
  // layout.
  layout.gameVersionNumber = game->GetVersionNumber();
  layout.genomeLength = bytes.size() - start;
  return true;
}
