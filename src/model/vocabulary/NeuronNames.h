#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "utils/SafeFile.h"

using NeuronNameMap = std::map<int, std::string>;  // by neuron number

// The names that users give to neurons, by game and lobe. A lobe's key is its ID in Creatures 3 (blanks and
// zero bytes behind it don't count) and its number in decimal in Creatures 1 and 2. A game's file is read
// before the first answer or change. Any game number but 1 and 2 means Creatures 3. Safe to call from any
// thread.
class NeuronNameRegistry {
 public:
  static NeuronNameRegistry& Instance();

  std::string GetNeuronName(int game, std::string_view lobe, int neuron);
  NeuronNameMap GetLobeNeuronNames(int game, std::string_view lobe);
  std::vector<std::string> GetNamedLobes(int game);
  bool LobeHasNames(int game, std::string_view lobe);

  // An empty map removes the lobe.
  void SetLobeNeuronNames(int game, std::string_view lobe, const NeuronNameMap& names);
  void RemoveLobe(int game, std::string_view lobe) { SetLobeNeuronNames(game, lobe, {}); }

  // Reads the game's file unless that is done: when a genome was opened, for example. False when there is
  // none.
  bool Load(int game);

  // Changes with every load and every change of the game's names.
  std::uint64_t GetRevision(int game);
  bool IsModified(int game);

  // The bytes to write into the user's file; nothing when the present file exists but can't be read, so that
  // saving would destroy it.
  std::optional<Bytes> BuildFile(int game);
  // To be called after the bytes were written.
  void MarkSaved(int game);

 private:
  enum class FileState { Unknown, Missing, Unreadable, Loaded };
  struct GameNeuronNames {
    std::map<std::string, NeuronNameMap, std::less<>> lobes;
    FileState file = FileState::Unknown;
    bool modified = false;
    std::uint64_t revision = 0;
  };

  GameNeuronNames& NamesOf(int game) { return m_games[game == 1 || game == 2 ? game - 1 : 2]; }
  GameNeuronNames& LoadedNamesOf(int game);
  static void ReadFile(int game, GameNeuronNames& names);

  std::mutex m_mutex;
  std::array<GameNeuronNames, 3> m_games;
};

// The names of one lobe in a neuron_names.txt, such as the one shipped with the program. Nothing when the
// file can't be read.
std::optional<NeuronNameMap> ReadDefaultLobeNames(const std::string& path, std::string_view lobe);
