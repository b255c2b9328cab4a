/*
 * Keeps the users' neuron names of each game in memory and merges them with a text file. For each
 * game `lobes` holds the current names and `saved` the file's names as last seen; the difference
 * between them is what the user changed. Load and Save parse the file afresh and let MergeChanges
 * replay that difference on top. The public methods that take a game lock m_mutex, directly or
 * through another method, and the private ones rely on the caller's lock. Changes are reported
 * under that lock, so a listener's function must not call the registry.
 */
#include "model/vocabulary/NeuronNames.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "model/vocabulary/NameListener.h"
#include "model/vocabulary/UserNameFile.h"
#include "utils/TextEncoding.h"

// neuron_names.txt: "[Lobe verb]" starts a lobe, "0=Look" names a neuron, "#" starts a comment line.

namespace {

constexpr std::string_view kFileName = "neuron_names.txt";
constexpr std::string_view kFileStart =
    "# Neuron Names Registry\n"
    "# Format: [Lobe lobeId] followed by ID=Name entries\n"
    "# Uses lobe IDs (e.g., verb, noun, driv) instead of tissue IDs for genome portability\n"
    "\n";
constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
constexpr std::string_view kBlanks = " \t";

std::string_view TrimEnd(std::string_view text, std::string_view characters) {
  // When everything is trimmed, find_last_not_of gives npos, and npos + 1 wraps to 0, which leaves
  // an empty text.
  return text.substr(0, text.find_last_not_of(characters) + 1);
}

std::string_view Trim(std::string_view text, std::string_view characters) {
  text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
  return TrimEnd(text, characters);
}

std::string_view LobeKey(std::string_view lobe) {
  return NeuronNameRegistry::GetLobeKey(lobe);
}

bool IsControl(char c) {
  // Without the cast, the bytes of UTF-8 letters from 0x80 on could be negative and count as
  // controls.
  return static_cast<unsigned char>(c) < 0x20 || c == 0x7F;
}

NeuronNameMap WithoutControls(NeuronNameMap names) {
  for (auto& [neuron, name] : names) std::erase_if(name, IsControl);
  return names;
}

// The lobe of a section header's inner text; empty when it names none.
std::string_view SectionLobe(std::string_view inner) {
  inner.remove_prefix(std::min(inner.find_first_not_of(kBlanks), inner.size()));
  constexpr std::string_view word = "Lobe";
  if (inner.starts_with(word) && inner.size() > word.size() &&
      kBlanks.find(inner[word.size()]) != kBlanks.npos) {
    // An ID may begin with blanks, so only one of them belongs to the word before it.
    const std::string_view lobe = LobeKey(inner.substr(word.size() + 1));
    // "[Lobe ]" has no ID after the word, so the word itself is taken as a four-letter ID.
    return lobe.empty() ? word : lobe;
  }
  inner = LobeKey(TrimEnd(inner, kBlanks));
  // The short form "[verb]" works too, but a header such as "[my notes]" names no lobe.
  return inner.find_first_of(kBlanks) == inner.npos ? inner : std::string_view();
}

// Nothing unless the text begins with a number that fits.
std::optional<int> LeadingInteger(std::string_view text) {
  // from_chars takes a minus sign but no plus. It stops at the first character that isn't a digit,
  // so the "0 " of "0 = Look" gives 0.
  if (text.starts_with('+')) text.remove_prefix(1);
  int number = 0;
  if (std::from_chars(text.data(), text.data() + text.size(), number).ec != std::errc()) return std::nullopt;
  return number;
}

struct Section {
  std::string lobe;
  NeuronNameMap names;
};

// In the file's order; a lobe may come more than once.
std::vector<Section> ParseSections(std::string_view text) {
  if (text.starts_with(kByteOrderMark)) text.remove_prefix(kByteOrderMark.size());
  std::vector<Section> sections;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = Trim(text.substr(0, end), " \t\r");
    // The last line may lack a line break; then end is the size, and the limit keeps remove_prefix
    // within the text.
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.empty() || line.starts_with('#')) continue;
    if (line.starts_with('[') && line.ends_with(']')) {
      const std::string_view lobe = SectionLobe(line.substr(1, line.size() - 2));
      // A header that names no lobe still starts a section, with an empty key. Otherwise the
      // entries below it would go to the lobe before it.
      if (sections.empty() || sections.back().lobe != lobe) sections.push_back({std::string(lobe), {}});
      continue;
    }
    const std::size_t equals = line.find('=');
    if (sections.empty() || sections.back().lobe.empty() || equals == line.npos) continue;
    const std::optional<int> neuron = LeadingInteger(line.substr(0, equals));
    const std::string_view name = Trim(line.substr(equals + 1), kBlanks);
    if (neuron && *neuron >= 0 && !name.empty()) sections.back().names[*neuron] = DecodeText(name);
  }
  return sections;
}

std::string_view AsText(const Bytes& bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

int FolderGame(int game) {
  return game == 1 || game == 2 ? game : 3;
}

bool HasName(const NeuronNameMap& names) {
  return std::any_of(names.begin(), names.end(), [](const auto& entry) { return !entry.second.empty(); });
}

}  // namespace

NeuronNameRegistry& NeuronNameRegistry::Instance() {
  static NeuronNameRegistry registry;
  return registry;
}

std::string_view NeuronNameRegistry::GetLobeKey(std::string_view lobe) {
  // The length is given because the literal would otherwise end at its zero byte.
  return TrimEnd(lobe, std::string_view(" \0", 2));
}

bool NeuronNameRegistry::CanName(std::string_view lobe) {
  const std::string_view key = GetLobeKey(lobe);
  return !key.empty() &&
         std::none_of(key.begin(), key.end(), [](char c) { return IsControl(c) || c == '[' || c == ']'; });
}

NeuronNameRegistry::Lobes NeuronNameRegistry::ParseLobes(std::string_view text) {
  Lobes lobes;
  for (Section& section : ParseSections(text)) {
    if (section.lobe.empty()) continue;
    // When a lobe has several sections they are joined, and the later name of a neuron wins.
    for (auto& [neuron, name] : section.names) lobes[section.lobe][neuron] = std::move(name);
  }
  return lobes;
}

// Puts the names that were changed since `saved` into a newer state of the file.
void NeuronNameRegistry::MergeChanges(const GameNeuronNames& names, Lobes& newer) {
  // A name in `saved` but no longer in `lobes` was removed by the user, so it goes from the newer
  // state too. newer[lobe] can leave an empty lobe behind, which the last statement clears away.
  for (const auto& [lobe, old] : names.saved) {
    const auto mine = names.lobes.find(lobe);
    for (const auto& [neuron, name] : old)
      if (mine == names.lobes.end() || !mine->second.contains(neuron)) newer[lobe].erase(neuron);
  }
  // Only new or altered names are carried over. With 0=Look saved, 0=See now and a newer file with
  // 0=Gaze and 1=Push, the result is 0=See and 1=Push; had 0=Look not been altered, 0=Gaze would
  // stay.
  for (const auto& [lobe, mine] : names.lobes) {
    const auto old = names.saved.find(lobe);
    for (const auto& entry : mine) {
      const bool isOld =
          old != names.saved.end() && std::ranges::find(old->second, entry) != old->second.end();
      if (!isOld) newer[lobe].insert_or_assign(entry.first, entry.second);
    }
  }
  std::erase_if(newer, [](const auto& lobe) { return lobe.second.empty(); });
}

void NeuronNameRegistry::CountChange(int game, GameNeuronNames& names, bool wasSeen) {
  ++names.revision;
  if (wasSeen) ReportChangedNames(game);
}

bool NeuronNameRegistry::ReadFile(int game, GameNeuronNames& names) {
  // Marked before the attempt, so a missing file isn't looked for at each query; Load still tries
  // again. wasSeen is false on the first read, when nobody has old names to replace.
  const bool wasSeen = std::exchange(names.loaded, true);
  Bytes bytes;
  if (ReadNameFile(FolderGame(game), kFileName, bytes) != ReadStage::Done) return false;
  Lobes newer = ParseLobes(AsText(bytes));
  Lobes merged = newer;
  MergeChanges(names, merged);
  // Must follow MergeChanges, which still needs the old `saved`.
  names.saved = std::move(newer);
  const bool changed = merged != names.lobes;
  names.lobes = std::move(merged);
  if (changed) CountChange(game, names, wasSeen);
  return true;
}

NeuronNameRegistry::GameNeuronNames& NeuronNameRegistry::LoadedNamesOf(int game) {
  GameNeuronNames& names = NamesOf(game);
  if (!names.loaded) ReadFile(game, names);
  return names;
}

std::string NeuronNameRegistry::GetNeuronName(int game, std::string_view lobe, int neuron) {
  const std::lock_guard lock(m_mutex);
  const auto& lobes = LoadedNamesOf(game).lobes;
  const auto found = lobes.find(LobeKey(lobe));
  if (found == lobes.end()) return {};
  const auto name = found->second.find(neuron);
  return name == found->second.end() ? std::string() : name->second;
}

NeuronNameMap NeuronNameRegistry::GetLobeNeuronNames(int game, std::string_view lobe) {
  const std::lock_guard lock(m_mutex);
  const auto& lobes = LoadedNamesOf(game).lobes;
  const auto found = lobes.find(LobeKey(lobe));
  return found == lobes.end() ? NeuronNameMap() : found->second;
}

std::vector<std::string> NeuronNameRegistry::GetNamedLobes(int game) {
  const std::lock_guard lock(m_mutex);
  std::vector<std::string> keys;
  for (const auto& [lobe, names] : LoadedNamesOf(game).lobes) keys.push_back(lobe);
  return keys;
}

bool NeuronNameRegistry::LobeHasNames(int game, std::string_view lobe) {
  // Takes no lock itself: the mutex isn't recursive, and GetLobeNeuronNames locks it.
  return HasName(GetLobeNeuronNames(game, lobe));
}

void NeuronNameRegistry::SetLobeNeuronNames(int game, std::string_view lobe, const NeuronNameMap& newNames) {
  const std::string key(LobeKey(lobe));
  if (!CanName(key)) return;
  NeuronNameMap cleaned = WithoutControls(newNames);
  const std::lock_guard lock(m_mutex);
  GameNeuronNames& names = LoadedNamesOf(game);
  const auto found = names.lobes.find(key);
  // Equal names end here, so the revision doesn't grow for nothing. This also ensures that `found`
  // is a real entry when it is erased below.
  if (found == names.lobes.end() ? cleaned.empty() : found->second == cleaned) return;
  if (cleaned.empty()) {
    names.lobes.erase(found);
  } else {
    names.lobes.insert_or_assign(key, std::move(cleaned));
  }
  CountChange(game, names);
}

bool NeuronNameRegistry::Load(int game) {
  const std::lock_guard lock(m_mutex);
  return ReadFile(game, NamesOf(game));
}

std::uint64_t NeuronNameRegistry::GetRevision(int game) {
  const std::lock_guard lock(m_mutex);
  return LoadedNamesOf(game).revision;
}

bool NeuronNameRegistry::IsModified(int game) {
  const std::lock_guard lock(m_mutex);
  // Before the first read both maps are empty, so this gives false without loading the file.
  return NamesOf(game).lobes != NamesOf(game).saved;
}

bool NeuronNameRegistry::Save(int game) {
  const std::lock_guard lock(m_mutex);
  GameNeuronNames& names = LoadedNamesOf(game);
  // Used as it stands when there is no present file to merge with.
  Lobes merged = names.lobes;
  const bool written = UpdateNameFile(FolderGame(game), kFileName, [&](const Bytes* present) {
    if (present) {
      merged = ParseLobes(AsText(*present));
      MergeChanges(names, merged);
    }
    std::string text(kFileStart);
    for (const auto& [lobe, lobeNames] : merged) {
      if (!HasName(lobeNames)) continue;
      text += "[Lobe " + lobe + "]\n";
      for (const auto& [neuron, name] : lobeNames) text += std::to_string(neuron) + "=" + name + "\n";
      text += "\n";
    }
    return MergedNameFile{Bytes(text.begin(), text.end())};
  });
  if (!written) return false;
  // Must be compared before the assignment below. Saving alone changes no names here; names taken
  // over from the file do.
  if (merged != names.lobes) CountChange(game, names);
  names.lobes = names.saved = std::move(merged);
  return true;
}

std::optional<NeuronNameMap> ReadDefaultLobeNames(const std::string& path, std::string_view lobe) {
  Bytes bytes;
  if (!ReadWholeFileBytes(path, bytes)) return std::nullopt;
  const std::vector<Section> sections = ParseSections(AsText(bytes));
  // Takes only the first section of the lobe, unlike ParseLobes. A lobe that isn't in the file
  // gives an empty map, not nothing.
  const auto found = std::ranges::find(sections, LobeKey(lobe), &Section::lobe);
  return found == sections.end() ? NeuronNameMap() : found->names;
}
