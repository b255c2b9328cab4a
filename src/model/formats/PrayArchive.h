#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "utils/SafeFile.h"

// PRAY archives: creatures (".creature") and agents (".agents"). Names of chunks are bytes of unknown
// encoding: compare them as they are, show them through ToReadableText, and never make a path of them.

constexpr std::uint32_t PrayType(const char (&text)[5]) {
  return static_cast<std::uint8_t>(text[0]) | static_cast<std::uint8_t>(text[1]) << 8 |
         static_cast<std::uint8_t>(text[2]) << 16 | std::uint32_t{static_cast<std::uint8_t>(text[3])} << 24;
}
constexpr std::uint32_t kPrayGene = PrayType("GENE");
constexpr std::uint32_t kPrayFile = PrayType("FILE");

constexpr std::size_t kMaximumPrayNameLength = 127;

struct PrayChunk {
  std::uint32_t type = 0;
  std::array<char, 128> rawName{};  // as stored, bytes after the first NUL included
  std::string name;                 // up to the first NUL
  std::uint32_t uncompressedSize = 0;
  std::uint32_t flags = 0;  // bit 0: stored compressed
  Bytes data;               // as stored
  bool replaced = false;
  Bytes replacement;  // new contents, not compressed
};

// All chunks of an archive. What isn't replaced is written back byte for byte.
bool ReadPrayFile(std::string& error, const std::string& path, std::vector<PrayChunk>& chunks);
bool WritePrayFile(std::string& error, const std::string& path, const std::vector<PrayChunk>& chunks,
                   const WriteMessages& messages = {"Failed to open temporary file for writing: ",
                                                    "Failed to finish writing temporary file: ",
                                                    "Failed to rename temporary file to target: "});

PrayChunk MakePrayFileChunk(const std::string& name, Bytes contents);
// The first chunk of that type and name; null when there is none.
PrayChunk* FindPrayChunk(std::vector<PrayChunk>& chunks, std::uint32_t type, std::string_view name);

// The same with a message when there is none.
PrayChunk* FindPrayFileChunk(std::string& error, std::vector<PrayChunk>& chunks, const std::string& name);
PrayChunk* FindPrayGenomeChunk(std::string& error, std::vector<PrayChunk>& chunks);
// What a chunk holds, not compressed.
bool ReadPrayContents(std::string& error, const PrayChunk& chunk, Bytes& bytes);
void ReplacePrayContents(PrayChunk& chunk, Bytes contents);

bool CheckPrayChunkSizes(std::uint32_t compressedSize, std::uint32_t uncompressedSize, std::uint32_t flags,
                         std::uint64_t remaining, std::string& error);
bool InflatePrayChunk(std::string& error, std::span<const std::uint8_t> compressed,
                      std::uint32_t expectedSize, Bytes& bytes);

// The contents of the first FILE chunk with this name.
bool ExtractPrayFileChunk(std::string& error, const std::string& path, const std::string& name, Bytes& bytes);
// The contents of the first GENE chunk.
bool ExtractPrayGenome(std::string& error, const std::string& path, Bytes& genome);
// The names of the FILE chunks that end in ".gen", as stored.
bool ListPrayGenomeFiles(std::string& error, const std::string& path, std::vector<std::string>& names);

// Write new contents into an archive and keep everything else.
bool ReplacePrayGenome(std::string& error, const std::string& path, Bytes genome);
bool ReplacePrayFileChunk(std::string& error, const std::string& path, const std::string& name,
                          Bytes contents, bool addWhenMissing = false);

// The captions of "x.gen" are in the FILE chunk "x.gno". Its name, or empty.
std::string FindCaptionChunkName(const std::string& path, const std::string& genomeName, std::string& error);
// Copies that chunk to basePath + ".gno" and returns this path; empty when there is none or something failed.
std::string ExtractCaptionFileFromPray(const std::string& path, const std::string& genomeName,
                                       const std::string& basePath);
