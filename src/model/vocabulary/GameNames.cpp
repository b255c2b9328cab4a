/*
 * Keeps the names of chemicals, poses and rule variables for three games in memory and brings them
 * into line with the name files. Each game has two states: the current texts and the texts as the
 * files last had them. The difference between the two is what the user changed, and both loading
 * and saving lay that difference over whatever the file holds now. Getters and setters reach the
 * state through LockedNames, which holds one shared mutex and, unless told otherwise, loads the
 * files first. Changes to texts that were already given out are announced through
 * ReportChangedNames.
 */
#include "model/vocabulary/GameNames.h"

#include <algorithm>
#include <array>
#include <mutex>
#include <optional>
#include <span>

#include "model/vocabulary/NameFiles.h"
#include "model/vocabulary/NameListener.h"
#include "model/vocabulary/UserNameFile.h"
#include "utils/LetterCase.h"

namespace {

using TextList = std::vector<std::string> VersionData::*;

// Where a file holds names and descriptions, the names must be the first list and the descriptions
// the second, because GetNameSlots and SetNameSlots pick them by index. The variables have one
// list, so those two functions can't serve them.
struct NameFileFormat {
  std::string_view fileName;
  std::vector<TextList> lists;  // that the file holds
  bool (*read)(std::span<const std::uint8_t> file, int game, VersionData& names);
  std::optional<Bytes> (*build)(const VersionData& names, int game);
};

// In the order of the NameFile enumerators, since FormatOf uses the enumerator as the index.
const NameFileFormat kFormats[] = {
    {"chemicals.txt",
     {&VersionData::chemicalNames, &VersionData::chemicalCaptions},
     ReadChemicalsFile,
     BuildChemicalsFile},
    {"PoseName.txt",
     {&VersionData::poseNames, &VersionData::poseDescriptions},
     ReadPoseNamesFile,
     BuildPoseNamesFile},
    {"VariableName.txt", {&VersionData::variableNames}, ReadVariableNamesFile, BuildVariableNamesFile},
};

const NameFileFormat& FormatOf(NameFile file) {
  return kFormats[static_cast<std::size_t>(file)];
}

struct GameNames {
  VersionData data = VersionData::Defaults();
  VersionData saved = data;  // as the files had them when they were last read or written
  bool loaded = false;
  bool seen = false;  // somebody was told what the names are
};

bool IsGame(int game) {
  return game >= 1 && game <= 3;
}
bool IsByte(int number) {
  return number >= 0 && number <= 255;
}

// Puts the texts that were changed since `saved` into a newer state of the file.
void MergeChanges(const GameNames& names, const NameFileFormat& format, VersionData& newer) {
  for (const TextList list : format.lists) {
    const std::vector<std::string>&mine = names.data.*list, &old = names.saved.*list;
    std::vector<std::string>& target = newer.*list;
    // The lists may differ in length, so the shortest one sets the limit. With "A" saved, "B" in
    // memory and "C" in the file, "B" wins; with "A" still in memory, the file's "C" stays.
    for (std::size_t i = 0; i < std::min({mine.size(), old.size(), target.size()}); ++i)
      if (mine[i] != old[i]) target[i] = mine[i];
  }
}

// True when that changed something.
bool CopyTexts(const NameFileFormat& format, const VersionData& from, VersionData& to) {
  bool changed = false;
  for (const TextList list : format.lists) {
    // The || can skip a comparison once a difference is found, but the copy below still runs for
    // every list.
    changed = changed || to.*list != from.*list;
    to.*list = from.*list;
  }
  return changed;
}

// Handles each file on its own, so one that can't be read doesn't keep the others from being
// refreshed. A missing file counts as one that holds the defaults, and unsaved changes are laid
// over those just the same.
void Load(int game, GameNames& names) {
  bool changed = false;
  for (const NameFileFormat& format : kFormats) {
    VersionData newer = VersionData::Defaults();
    Bytes bytes;
    const ReadStage stage = ReadNameFile(game, format.fileName, bytes);
    if (stage == ReadStage::Done)
      format.read(bytes, game, newer);
    else if (stage != ReadStage::Missing)
      continue;  // what is known of it stays
    VersionData merged = newer;
    // Must come before `saved` is overwritten, because the user's changes are found by comparing
    // with the old `saved`.
    MergeChanges(names, format, merged);
    CopyTexts(format, newer, names.saved);
    // The call stands left of the || so that the copy happens even when an earlier file has
    // already changed something.
    changed = CopyTexts(format, merged, names.data) || changed;
  }
  names.loaded = true;
  // The first load stays silent, since no one has been given a name yet that could now be out of
  // date.
  if (changed && names.seen) ReportChangedNames(game);
  names.seen = true;
}

// The names of one game, locked as long as this lives. Only for a game that exists.
class LockedNames {
 public:
  // AsTheyAre is for callers that load by themselves, mark the names as stale or just compare what
  // is in memory.
  enum Want { AsTheyAre, LoadedFirst };

  // One mutex serves all three games and it isn't recursive: a thread that holds a LockedNames
  // must not create another one, not even for a different game, nor call a getter that does. The
  // game must be 1 to 3, as it becomes an array index.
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
    // Built at the first call, which C++ makes safe even when several threads arrive at once.
    static Games all;
    return all;
  }

  std::lock_guard<std::mutex> m_lock;
  GameNames& m_names;
};

std::string Lookup(TextList list, int number, int game) {
  if (!IsByte(number)) return {};
  LockedNames names(game);
  const std::vector<std::string>& texts = names->data.*list;
  // The result is a copy made before the lock is released, so it stays valid when another thread
  // changes the list.
  return static_cast<std::size_t>(number) < texts.size() ? texts[number] : std::string();
}

// True when that changed something.
bool Replace(std::vector<std::string>& texts, int number, std::string_view text) {
  // An equal text counts as no change, so setting a name to what it already is reports nothing.
  if (!IsByte(number) || static_cast<std::size_t>(number) >= texts.size() || texts[number] == text)
    return false;
  texts[number] = text;
  return true;
}

void Change(TextList list, int number, std::string_view text, int game) {
  if (!IsGame(game)) return;
  LockedNames names(game);
  if (Replace(names->data.*list, number, text)) ReportChangedNames(game);
}

}  // namespace

std::string GetChemicalName(int chemical, int game) {
  if (IsGame(game)) return Lookup(&VersionData::chemicalNames, chemical, game);
  if (!IsByte(chemical)) return {};
  // Without a game, 0 gives "<nothing>", 7 gives "7" and 256 gives an empty text.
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
  // Both halves count from 0, so slots 1 and 9 are both "Var 1" here.
  if (game != 3) return "Var " + std::to_string(slot % 8);
  return Lookup(&VersionData::variableNames, slot, game);
}

std::vector<std::string> GetVariableNames(int game) {
  if (game != 3) return {};
  // The temporary lives until the end of the statement, so the copy is made under the lock.
  return LockedNames(game)->data.variableNames;
}

std::string GetVariableSlotLabel(int slot) {
  if (slot < 0 || slot > 15) return "Invalid";
  return (slot < 8 ? "Neuron Variable " : "Dendrite Variable ") + std::to_string(slot % 8);
}

void SetChemicalName(int chemical, std::string_view name, int game) {
  Change(&VersionData::chemicalNames, chemical, name, game);
}

void SetChemicalCaption(int chemical, std::string_view caption, int game) {
  Change(&VersionData::chemicalCaptions, chemical, caption, game);
}

void SetPoseName(int pose, std::string_view name, int game) {
  // The upper limit depends on the game; negative numbers are turned away later, in Replace.
  if (pose < PoseCount(game)) Change(&VersionData::poseNames, pose, name, game);
}

void SetPoseDescription(int pose, std::string_view description, int game) {
  if (pose < PoseCount(game)) Change(&VersionData::poseDescriptions, pose, description, game);
}

void SetVariableName(int slot, std::string_view name, int game) {
  if (game == 3) Change(&VersionData::variableNames, slot, name, game);
}

bool NameSlot::Contains(std::string_view lowerCaseText) const {
  return ToLowerCase(name).find(lowerCaseText) != std::string::npos ||
         ToLowerCase(description).find(lowerCaseText) != std::string::npos;
}

std::vector<NameSlot> GetNameSlots(int game, NameFile file) {
  const NameFileFormat& format = FormatOf(file);
  // Copies everything under the lock, so the slots built below come from one moment even if
  // another thread renames something meanwhile.
  const VersionData names = IsGame(game) ? LockedNames(game)->data : VersionData::Defaults();
  std::vector<NameSlot> slots;
  const int count = file == NameFile::Poses ? PoseCount(game) : 256;
  for (int i = 0; i < count; ++i)
    slots.push_back({i, (names.*format.lists[0])[i], (names.*format.lists[1])[i]});
  return slots;
}

void SetNameSlots(int game, NameFile file, std::vector<NameSlot> slots) {
  if (!IsGame(game)) return;
  const NameFileFormat& format = FormatOf(file);
  const VersionData defaults = VersionData::Defaults();
  // One lock and one report for the whole batch: other threads see either none or all of the
  // changes.
  LockedNames names(game);
  bool changed = false;
  for (NameSlot& slot : slots) {
    if (!IsByte(slot.number)) continue;
    // The empty name has to be filled in before IsFree is asked, since IsFree compares the name
    // with the slot's number. Slot 5 named "5" is free and loses its description.
    if (slot.name.empty()) slot.name = (defaults.*format.lists[0])[slot.number];
    if (slot.IsFree()) slot.description.clear();
    changed = Replace(names->data.*format.lists[0], slot.number, slot.name) || changed;
    changed = Replace(names->data.*format.lists[1], slot.number, slot.description) || changed;
  }
  if (changed) ReportChangedNames(game);
}

void LoadVersionData(int game) {
  if (!IsGame(game)) return;
  // Loading first would be wasted work, because the state is reset at once. The reset also clears
  // `seen`, so Load reports nothing itself and the call at the end makes the one report.
  LockedNames names(game, LockedNames::AsTheyAre);
  *names = {};
  Load(game, *names);
  ReportChangedNames(game);
}

void MarkVersionDataStale(int game) {
  // Drops the flag alone. The next access that wants loaded names runs Load, which merges the
  // unsaved changes into what the files hold by then.
  if (IsGame(game)) LockedNames(game, LockedNames::AsTheyAre)->loaded = false;
}

bool HasUnsavedNames(int game, NameFile file) {
  if (!IsGame(game)) return false;
  // Doesn't touch the files. Before the first load both states are equal, so the answer is false.
  LockedNames names(game, LockedNames::AsTheyAre);
  return std::ranges::any_of(FormatOf(file).lists,
                             [&](TextList list) { return names->data.*list != names->saved.*list; });
}

bool SaveNames(int game, NameFile file) {
  if (!IsGame(game)) return false;
  const NameFileFormat& format = FormatOf(file);
  LockedNames names(game);
  // Stays like this when there is no file yet. Otherwise the callback starts again from the
  // defaults, reads the present file over them and adds the changes made here.
  VersionData merged = names->data;
  const bool written = UpdateNameFile(game, format.fileName, [&](const Bytes* present) {
    MergedNameFile result;
    if (present) {
      merged = VersionData::Defaults();
      result.understoodAll = format.read(*present, game, merged);
      MergeChanges(*names, format, merged);
    }
    result.bytes = format.build(merged, game);
    return result;
  });
  // Nothing in memory has been altered up to here, so after a failure the changes still count as
  // unsaved and can be saved again.
  if (!written) return false;
  // `merged` can hold names that another copy of the program wrote; taking them over is a visible
  // change and is reported. With `saved` set to the same texts afterwards, HasUnsavedNames turns
  // false.
  if (CopyTexts(format, merged, names->data)) ReportChangedNames(game);
  CopyTexts(format, merged, names->saved);
  return true;
}
