#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Scans of a genome's bytes that need no genes. A marker is "gene", where a gene starts, or "gend", the end.

constexpr std::uint64_t kNoMarker = ~std::uint64_t{0};

// The first marker at or after `from`.
std::uint64_t FindNextGeneMarker(std::span<const std::uint8_t> bytes, std::uint64_t from);

// The gene starts as the game's engine walks them: after each start it skips `step` bytes, the gene's header.
// The last entry is the end marker, or the byte count when there is none.
std::vector<std::uint64_t> FindGeneStarts(std::span<const std::uint8_t> bytes, std::uint64_t start,
                                          std::uint64_t step);

// One gene from its marker to the next one.
struct RawGeneSpan {
  std::uint8_t type = 0;
  std::uint8_t subtype = 0;
  std::uint8_t id = 0;
  int length = 0;
  std::uint8_t flags = 0;
  int engineIndex = -1;  // its number in the engine's walk; -1 when that starts no gene here
};

struct RawGenomeLayout {
  int gameVersionNumber = 0;  // 0 unless the scan succeeded
  std::vector<RawGeneSpan> genes;
  std::uint64_t genomeLength = 0;  // without the file header
};

// `bytes` are a whole genome file.
bool ScanRawGenome(std::span<const std::uint8_t> bytes, RawGenomeLayout& layout, std::string& error);
