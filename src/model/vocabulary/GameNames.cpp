#include "model/vocabulary/GameNames.h"

#include <array>
#include <mutex>

#include "model/core/ModelSettings.h"
#include "model/vocabulary/NameFiles.h"

namespace {

constexpr std::uint64_t kLargestNameFile = 16 * 1024 * 1024;
constexpr std::array<std::string_view, 3> kFileNames = {"chemicals.txt", "PoseName.txt", "VariableName.txt"};

std::size_t Index(NameFile file) {
  return static_cast<std::size_t>(file);
}

struct GameNames {
  VersionData data;
  bool loaded = false;
  std::array<bool, 3> modified{};
  std::array<bool, 3> unreadable{};  // the file is there, but its names are not in memory
};

bool IsGame(int game) {
  return game >= 1 && game <= 3;
}
bool IsByte(int number) {
  return number >= 0 && number <= 255;
}

bool ReadNameFile(int game, NameFile file, GameNames& names, Bytes& bytes) {
  const std::string path = ModelSettings::Get().FindGameDataFile(game, GetNameFileName(file));
  const ReadStage stage =
      path.empty() ? ReadStage::Missing : ReadWholeFileBytes(path, bytes, kLargestNameFile).stage;
  names.unreadable[Index(file)] = stage != ReadStage::Done && stage != ReadStage::Missing;
  return stage == ReadStage::Done;
}

void Load(int game, GameNames& names) {
  names.data = VersionData::Defaults();
  Bytes bytes;
  if (ReadNameFile(game, NameFile::Chemicals, names, bytes)) ReadChemicalsFile(bytes, names.data);
  if (ReadNameFile(game, NameFile::Poses, names, bytes)) ReadPoseNamesFile(bytes, game, names.data);
  if (game == 3 && ReadNameFile(game, NameFile::Variables, names, bytes))
    ReadVariableNamesFile(bytes, names.data);
  names.loaded = true;
}

// The names of one game, locked as long as this lives. Only for a game that exists.
class LockedNames {
 public:
  enum Want { AsTheyAre, LoadedFirst };

  explicit LockedNames(int game, Want want = LoadedFirst)
      : m_lock(All().mutex), m_names(All().games[game - 1]) {
    if (want == LoadedFirst && !m_names.loaded) Load(game, m_names);
  }
  GameNames* operator->() { return &m_names; }
  GameNames& operator*() { return m_names; }

 private:
  struct Games {
    std::mutex mutex;
    std::array<GameNames, 3> games;
  };
  static Games& All() {
    static Games all;
    return all;
  }

  std::lock_guard<std::mutex> m_lock;
  GameNames& m_names;
};

using TextList = std::vector<std::string> VersionData::*;

std::string Lookup(TextList list, int number, int game) {
  if (!IsByte(number)) return {};
  LockedNames names(game);
  const std::vector<std::string>& texts = names->data.*list;
  return static_cast<std::size_t>(number) < texts.size() ? texts[number] : std::string();
}

void Change(TextList list, NameFile file, int number, std::string_view text, int game) {
  if (!IsGame(game) || !IsByte(number)) return;
  LockedNames names(game);
  std::vector<std::string>& texts = names->data.*list;
  if (static_cast<std::size_t>(number) >= texts.size() || texts[number] == text) return;
  texts[number] = text;
  names->modified[Index(file)] = true;
}

}  // namespace

std::string GetChemicalName(int chemical, int game) {
  if (IsGame(game)) return Lookup(&VersionData::chemicalNames, chemical, game);
  if (!IsByte(chemical)) return {};
  return chemical == 0 ? "<nothing>" : std::to_string(chemical);
}

std::string GetChemicalCaption(int chemical, int game) {
  return IsGame(game) ? Lookup(&VersionData::chemicalCaptions, chemical, game) : std::string();
}

std::string GetPoseName(int pose, int game) {
  if (IsGame(game)) return Lookup(&VersionData::poseNames, pose, game);
  return IsByte(pose) ? std::to_string(pose) : std::string();
}

std::string GetPoseDescription(int pose, int game) {
  return IsGame(game) ? Lookup(&VersionData::poseDescriptions, pose, game) : std::string();
}

std::string GetVariableName(int slot, int game) {
  if (slot < 0 || slot > 15) return "Invalid";
  if (game != 3) return "Var " + std::to_string(slot % 8);
  return Lookup(&VersionData::variableNames, slot, game);
}

std::vector<std::string> GetVariableNames(int game) {
  if (game != 3) return {};
  return LockedNames(game)->data.variableNames;
}

std::string GetVariableSlotLabel(int slot) {
  if (slot < 0 || slot > 15) return "Invalid";
  return (slot < 8 ? "Neuron Variable " : "Dendrite Variable ") + std::to_string(slot % 8);
}

void SetChemicalName(int chemical, std::string_view name, int game) {
  Change(&VersionData::chemicalNames, NameFile::Chemicals, chemical, name, game);
}

void SetChemicalCaption(int chemical, std::string_view caption, int game) {
  Change(&VersionData::chemicalCaptions, NameFile::Chemicals, chemical, caption, game);
}

void SetPoseName(int pose, std::string_view name, int game) {
  Change(&VersionData::poseNames, NameFile::Poses, pose, name, game);
}

void SetPoseDescription(int pose, std::string_view description, int game) {
  Change(&VersionData::poseDescriptions, NameFile::Poses, pose, description, game);
}

void SetVariableName(int slot, std::string_view name, int game) {
  if (game == 3) Change(&VersionData::variableNames, NameFile::Variables, slot, name, game);
}

void LoadVersionData(int game) {
  if (IsGame(game)) Load(game, *LockedNames(game, LockedNames::AsTheyAre));
}

void MarkVersionDataStale(int game) {
  if (!IsGame(game)) return;
  LockedNames names(game, LockedNames::AsTheyAre);
  if (names->modified == std::array<bool, 3>{}) names->loaded = false;
}

std::string_view GetNameFileName(NameFile file) {
  return kFileNames[Index(file)];
}

bool HasUnsavedNames(int game, NameFile file) {
  return IsGame(game) && LockedNames(game, LockedNames::AsTheyAre)->modified[Index(file)];
}

std::optional<Bytes> BuildNameFile(int game, NameFile file) {
  if (!IsGame(game)) return std::nullopt;
  LockedNames names(game);
  if (names->unreadable[Index(file)]) return std::nullopt;
  switch (file) {
    case NameFile::Chemicals:
      return BuildChemicalsFile(names->data);
    case NameFile::Poses:
      return BuildPoseNamesFile(names->data, game);
    case NameFile::Variables:
      return BuildVariableNamesFile(names->data);
  }
  return std::nullopt;
}

void MarkNamesSaved(int game, NameFile file) {
  if (IsGame(game)) LockedNames(game, LockedNames::AsTheyAre)->modified[Index(file)] = false;
}
