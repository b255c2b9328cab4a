#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

using NeuronNameMap = std::map<int, std::string>;  // by neuron number

// The names that users give to neurons, by game and lobe. A lobe's key is its ID in Creatures 3 (blanks and
// zero bytes behind it don't count) and its number in decimal in Creatures 1 and 2. A game's file is read
// before the first answer or change. Any game number but 1 and 2 means Creatures 3. Safe to call from any
// thread.
class NeuronNameRegistry {
 public:
  static NeuronNameRegistry& Instance();

  // The key of a lobe ID as genes hold it.
  static std::string_view GetLobeKey(std::string_view lobe);
  // Lobe IDs are any four bytes of a genome; some would break the file's lines.
  static bool CanName(std::string_view lobe);

  std::string GetNeuronName(int game, std::string_view lobe, int neuron);
  NeuronNameMap GetLobeNeuronNames(int game, std::string_view lobe);
  std::vector<std::string> GetNamedLobes(int game);
  bool LobeHasNames(int game, std::string_view lobe);

  // An empty map removes the lobe.
  void SetLobeNeuronNames(int game, std::string_view lobe, const NeuronNameMap& names);
  void RemoveLobe(int game, std::string_view lobe) { SetLobeNeuronNames(game, lobe, {}); }

  // Reads the game's file again: when a genome was opened, for example. What isn't saved yet stays. False
  // when there is no file that can be read.
  bool Load(int game);

  // Changes with every load and every change of the game's names.
  std::uint64_t GetRevision(int game);
  bool IsModified(int game);

  // Writes the user's file. Names that another running copy of the program wrote in the meantime stay, and
  // are known here from then on. False when nothing was written: the file can't be read or written.
  bool Save(int game);

 private:
  using Lobes = std::map<std::string, NeuronNameMap, std::less<>>;
  struct GameNeuronNames {
    Lobes lobes;
    Lobes saved;  // as the file had them when it was last read or written
    bool loaded = false;
    std::uint64_t revision = 0;
  };

  GameNeuronNames& NamesOf(int game) { return m_games[game == 1 || game == 2 ? game - 1 : 2]; }
  GameNeuronNames& LoadedNamesOf(int game);
  static void CountChange(int game, GameNeuronNames& names, bool wasSeen = true);
  static bool ReadFile(int game, GameNeuronNames& names);
  static Lobes ParseLobes(std::string_view text);
  static void MergeChanges(const GameNeuronNames& names, Lobes& newer);

  std::mutex m_mutex;
  std::array<GameNeuronNames, 3> m_games;
};

// The names of one lobe in a neuron_names.txt, such as the one shipped with the program. Nothing when the
// file can't be read.
std::optional<NeuronNameMap> ReadDefaultLobeNames(const std::string& path, std::string_view lobe);
