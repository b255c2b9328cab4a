/*
 * Lays out an egg with one genome as bytes, writes it, and picks a moniker that is free among
 * neighbouring eggs and genome files. The writer takes the moniker as it is given, so the choice
 * has to be made before the egg is filled in. Taken monikers are gathered in small letters, and
 * the search starts at a hash of the genome, which makes the result repeatable.
 */
#include "game/eggs/HatcheryEgg.h"

#include <filesystem>
#include <set>
#include <string_view>

#include "model/formats/ContainerFile.h"
#include "model/formats/EggFile.h"
#include "utils/LetterCase.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz0123456789";
constexpr std::uint32_t kMonikerCount = 26 * 36 * 36 * 36;  // the first character is a letter

// Writes the number in base 36 from the right: 0 is "aaaa" and 37 is "aabb". Below kMonikerCount
// the leading digit stays under 26 and is therefore a letter.
std::string ToMoniker(std::uint32_t number) {
  std::string moniker(4, ' ');
  for (std::size_t i = 4; i-- > 0; number /= 36) moniker[i] = kLetters[number % 36];
  return moniker;
}

// The 32-bit FNV-1a hash. Its overflow is intended, and it gives the same value on every run,
// which std::hash doesn't promise.
std::uint32_t HashFnv1a(const Bytes& bytes) {
  std::uint32_t hash = 2'166'136'261U;
  for (const std::uint8_t byte : bytes) hash = (hash ^ byte) * 16'777'619U;
  return hash;
}

// The files of a folder that have this extension in any letter case.
template <typename Visit>
void ForEachFile(const fs::path& folder, std::string_view extension, Visit visit) {
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    const fs::path& path = entry->path();
    std::error_code status;
    if (!path.filename().string().starts_with('.') && ToLowerAscii(path.extension().string()) == extension &&
        fs::is_regular_file(path, status))
      visit(path);
  }
}

using Monikers = std::set<std::string, std::less<>>;

void CollectEggMonikers(const fs::path& folder, const fs::path& excluded, Monikers& monikers) {
  ForEachFile(folder, ".egg", [&](const fs::path& path) {
    std::error_code error;
    EggFile egg;
    std::vector<std::string> labels;
    // The egg about to be replaced doesn't block its own moniker, and a file that can't be read as
    // an egg adds none. If the excluded file doesn't exist yet, the comparison is false and the
    // others still count.
    if (fs::equivalent(path, excluded, error) || !egg.ListGenomes(path.string(), labels)) return;
    monikers.insert(ToLowerAscii(egg.motherMoniker));
    if (egg.hasFather) monikers.insert(ToLowerAscii(egg.fatherMoniker));
  });
}

}  // namespace

// The moniker must have exactly four characters, because nothing pads or cuts it here. The length
// of the description then starts at byte 22: 4 + 1 + 1 + 8 + 4 + 4.
Bytes BuildEggFile(const HatcheryEgg& egg) {
  constexpr std::size_t kReserved = 8;
  const std::string noFather(4, '\0');
  Bytes file;
  const auto appendText = [&](std::string_view text) { file.insert(file.end(), text.begin(), text.end()); };
  appendText("eggf");
  file.push_back(egg.sex);
  file.push_back(egg.image);
  // The added bytes are zero.
  file.resize(file.size() + kReserved);
  appendText(egg.moniker);
  appendText(noFather);
  AppendUInt32LE(file, egg.description.size());
  appendText(egg.description);
  AppendUInt32LE(file, egg.genome.size());
  AppendBytes(file, egg.genome);
  return file;
}

bool WriteEggFile(const std::string& path, const HatcheryEgg& egg, std::string& error) {
  if (!StartsWith(egg.genome, "dna2") && !StartsWith(egg.genome, "gene")) {
    error = "Mother genome is empty or invalid: must start with 'dna2' or 'gene'.";
    return false;
  }
  return WriteFileAtomically(path, BuildEggFile(egg), error);
}

std::string ChooseEggMoniker(const Bytes& genome, const EggNeighbours& neighbours) {
  Monikers taken;
  CollectEggMonikers(fs::path(neighbours.eggPath).parent_path(), neighbours.eggPath, taken);
  // Both folders may be the same one; the set absorbs the repeats.
  if (!neighbours.eggsFolder.empty()) CollectEggMonikers(neighbours.eggsFolder, neighbours.eggPath, taken);
  // The game gives the genome of whoever hatches the moniker as its file name.
  if (!neighbours.geneticsFolder.empty())
    ForEachFile(neighbours.geneticsFolder, ".gen",
                [&](const fs::path& path) { taken.insert(ToLowerAscii(path.stem().string())); });

  // A taken moniker leads to the next number, and the last one wraps to "aaaa". After
  // kMonikerCount steps each candidate has been tried once.
  const std::uint32_t start = HashFnv1a(genome) % kMonikerCount;
  for (std::uint32_t i = 0; i < kMonikerCount; ++i) {
    std::string moniker = ToMoniker((start + i) % kMonikerCount);
    if (!taken.contains(moniker)) return moniker;
  }
  return {};
}
