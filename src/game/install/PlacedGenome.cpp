/*
 * Puts a genome into the Genetics folder of a game under a free name, and takes it away again.
 * Creatures 3 gets a long name made from the genome's own file name, every other game one of four
 * characters that is searched for from a seed. Looking for a free name is only the first step: the
 * file is then created exclusively, so a name taken in between makes the write fail and replaces
 * nothing.
 */
#include "game/install/PlacedGenome.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <functional>
#include <random>
#include <set>

#include "game/engine/BridgeProtocol.h"
#include "game/install/GameFiles.h"
#include "game/install/GameFolders.h"
#include "game/install/InstalledGames.h"
#include "game/install/RunningEngines.h"
#include "utils/LetterCase.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* kExtension = ".gen";
constexpr const char* kGenetics = "Genetics Directory";
constexpr const char* kNotWritten = "Failed to save genome to genetics directory";
constexpr const char* kNoNameLeft =
    "Every generated genome filename is already in use in the Genetics folder. Move an unused .gen file with "
    "a "
    "name made of one digit and three capital letters out of the folder and try again.";

// Compares plain ASCII ranges, so the locale has no say. A letter outside ASCII is judged byte by
// byte, and "é" in UTF-8 becomes two underscores.
bool IsKept(char c) {
  return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' || c == '.' ||
         c == '_';
}

std::string MakeLongName(std::string base) {
  constexpr std::size_t kLongest = 200;  // leaves room for the seconds
  if (base.empty()) base = "random_" + std::to_string(std::random_device()() % 100'000);
  std::ranges::replace_if(
      base, [](char c) { return !IsKept(c); }, '_');
  // "my norn/2" becomes "ov_my_norn_2". At most 3 + 200 characters leave here, and "_", ten digits
  // of seconds and ".gen" bring that to 218, below the usual limit of 255 for a file name.
  return "ov_" + base.substr(0, kLongest);
}

// A name that no folder of the game has. Where it is taken the time is added.
std::string ChooseLongName(GameType game, const std::string& genomeFile) {
  const std::string first = MakeLongName(genomeFile);
  std::string name = first;
  // The suffix is put on `first` each time, so it is replaced and does not pile up while the
  // second counts on. A new genome draws another random number in each round.
  for (std::time_t second = std::time(nullptr); GenomeFileExistsInGenetics(game, name + kExtension); ++second)
    name = (genomeFile.empty() ? MakeLongName({}) : first) + "_" + std::to_string(second);
  return name;
}

std::set<std::string> ListNames(const std::string& folder) {
  std::set<std::string> names;
  std::error_code error;
  // Lower case lets "5mqk.GEN" block "5MQK". An unreadable folder gives an empty or partial set;
  // the exclusive creation of the file still guards the names it lacks.
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
    names.insert(ToLowerAscii(entry->path().filename().string()));
  return names;
}

// "5MQK"
std::string ChooseShortName(const std::string& folder, std::uint64_t seed) {
  constexpr std::uint64_t kLetterCount = 26 * 26 * 26;
  const std::set<std::string> taken = ListNames(folder);
  // The last digit of the seed gives the digit, the rest gives the letters as a number to base 26.
  // Seed 85385 gives 5 and 8538 = 12 * 676 + 16 * 26 + 10, hence "5MQK". If that is taken "5MQL"
  // follows, and only after all 17576 letter groups the next digit.
  for (std::uint64_t digit = 0; digit < 10; ++digit) {
    for (std::uint64_t i = 0; i < kLetterCount; ++i) {
      const std::uint64_t letters = (seed / 10 + i) % kLetterCount;
      const std::string name = {
          static_cast<char>('0' + (seed + digit) % 10), static_cast<char>('A' + letters / 676),
          static_cast<char>('A' + letters / 26 % 26), static_cast<char>('A' + letters % 26)};
      if (!taken.contains(ToLowerAscii(name + kExtension))) return name;
    }
  }
  return {};
}

// Takes the name first, so that no file of the game is ever replaced.
bool WriteNewFile(const std::string& path, const Bytes& bytes) {
  // O_EXCL lets the call fail when anything has this name already, even a dangling link.
  const int file = ::open(path.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666);
  if (file < 0) return false;
  ::close(file);
  // If the write fails the empty file that held the name must go, or the game would find a genome
  // without content there.
  if (WriteFileAtomicallyQuiet(path, bytes)) return true;
  ::unlink(path.c_str());
  return false;
}

}  // namespace

PlacedGenome PlaceGenome(GameType game, const Bytes& genome, const std::string& genomeFile,
                         std::optional<std::uint64_t> seed) {
  const bool isShort = game != GameType::C3;
  const std::string folder = isShort ? GetBridgeUserDirectory(game, kGenetics)
                                     : GetEffectiveDirectory(kGenetics, GetMachineConfigPath());
  PlacedGenome placed;
  // Set in advance so that each early return reports a failure; it is cleared only after the file
  // has been written.
  placed.error = kNotWritten;
  std::error_code error;
  // An empty or relative folder would be resolved against the working directory of this program,
  // so it is refused.
  if (!fs::path(folder).is_absolute() || !fs::is_directory(folder, error))
    return placed;  // as the game told it

  placed.name = ChooseLongName(game, genomeFile);
  // Without a seed the long name is only hashed to give a starting point. For a new genome that
  // name is random, so the search begins at a different place each time.
  if (isShort) placed.name = ChooseShortName(folder, seed.value_or(std::hash<std::string>()(placed.name)));
  if (placed.name.empty()) {
    placed.error = kNoNameLeft;
    return placed;
  }
  const std::string path = JoinGamePath(folder, placed.name + kExtension);
  // On failure the name stays filled in, so callers have to test the path or the error.
  if (!WriteNewFile(path, genome)) return placed;
  placed.path = path;
  placed.error.clear();
  return placed;
}

void RemovePlacedGenome(const PlacedGenome& genome) {
  if (!genome.path.empty()) ::unlink(genome.path.c_str());
}

// Hashes the first 64 bytes with the factor 31 and lets the number wrap; bytes 1 and 2 give 1 * 31
// + 2 = 33. Genomes that differ only further on share a seed, and the name search then moves to
// the next free name. An empty genome gives 0, where the search starts at "0AAA".
std::uint64_t GetEggSeed(const Bytes& genome) {
  constexpr std::size_t kLength = 64;
  std::uint64_t seed = 0;
  for (std::size_t i = 0; i < std::min(genome.size(), kLength); ++i) seed = seed * 31 + genome[i];
  return seed;
}
