/*
 * Turns the name files of a game into texts in memory and back. The readers walk a cursor over the
 * bytes and overwrite a VersionData that already holds defaults, so its vectors must have their
 * sizes before the call; ReadPoseNamesFile alone resizes its own. The builders append to a
 * FileImage in the order the readers expect, and its Take gives the bytes or nothing. An empty
 * text doesn't come back as such where the default has words: the reader leaves the default there.
 */
#include "model/vocabulary/NameFiles.h"

#include <algorithm>

#include "utils/TextEncoding.h"

namespace {

std::vector<std::string> Numbers(int count) {
  std::vector<std::string> numbers;
  for (int i = 0; i < count; ++i) numbers.push_back(std::to_string(i));
  return numbers;
}

// Reads into the targets in order. False at the first text that can't be read.
bool ReadTexts(std::span<const std::uint8_t> file, std::size_t& cursor, std::span<std::string> targets) {
  return std::all_of(targets.begin(), targets.end(),
                     [&](std::string& target) { return ReadLengthPrefixedString(file, cursor, target); });
}

class FileImage {
 public:
  // Missing texts are written as empty ones.
  void AddTexts(const std::vector<std::string>& texts, std::size_t first, std::size_t end) {
    for (std::size_t i = first; i < end; ++i) AddText(i < texts.size() ? texts[i] : std::string());
  }
  void AddZeros(std::size_t count) { m_bytes.insert(m_bytes.end(), count, 0); }
  std::optional<Bytes> Take() { return m_tooLong ? std::nullopt : std::optional<Bytes>(std::move(m_bytes)); }

 private:
  void AddText(const std::string& text) {
    // Once set, the flag stays. A text of 65,536 bytes would get the length 0 from the two lines
    // below, so Take must drop the whole image.
    m_tooLong = m_tooLong || text.size() > 0xFFFF;
    m_bytes.push_back(static_cast<std::uint8_t>(text.size() & 0xFF));
    m_bytes.push_back(static_cast<std::uint8_t>(text.size() >> 8 & 0xFF));
    m_bytes.insert(m_bytes.end(), text.begin(), text.end());
  }

  Bytes m_bytes;
  bool m_tooLong = false;
};

}  // namespace

VersionData VersionData::Defaults() {
  VersionData data;
  data.chemicalNames = Numbers(256);
  data.chemicalNames[0] = "<nothing>";
  data.chemicalCaptions.resize(256);
  data.poseNames = Numbers(256);
  data.poseDescriptions.resize(256);
  for (int slot = 0; slot < 16; ++slot) data.variableNames.push_back("Var " + std::to_string(slot % 8));
  return data;
}

bool ReadLengthPrefixedString(std::span<const std::uint8_t> file, std::size_t& cursor, std::string& target) {
  // The first test keeps the unsigned subtraction from wrapping round when the cursor is past the
  // end.
  if (cursor > file.size() || file.size() - cursor < 2) return false;
  // The low byte comes first: 0x2C 0x01 gives 44 + 256 = 300.
  const std::size_t length = file[cursor] | file[cursor + 1] << 8;
  if (file.size() - cursor - 2 < length) return false;
  // The cursor moves only now that the whole text is known to fit, so after a failure it still
  // stands at the length.
  cursor += 2;
  if (length > 0) target = DecodeText({reinterpret_cast<const char*>(file.data() + cursor), length});
  cursor += length;
  return true;
}

bool ReadChemicalsFile(std::span<const std::uint8_t> file, int, VersionData& names) {
  std::size_t cursor = 0;
  if (!ReadTexts(file, cursor, names.chemicalNames)) return false;
  const auto rest = file.subspan(cursor);
  // The file may end after the names, which counts as understood. Otherwise four zero bytes must
  // come before the captions; fewer bytes or other values give false, with the names already taken
  // over.
  if (rest.size() < 4 || std::any_of(rest.begin(), rest.begin() + 4, [](std::uint8_t b) { return b != 0; }))
    return rest.empty();
  cursor += 4;
  // Chemical 0 has no caption in the file, so captions start at index 1 and the vector must not be
  // empty.
  return ReadTexts(file, cursor, std::span(names.chemicalCaptions).subspan(1)) && cursor == file.size();
}

bool ReadPoseNamesFile(std::span<const std::uint8_t> file, int game, VersionData& names) {
  names.poseNames = Numbers(PoseCount(game));
  names.poseDescriptions.assign(PoseCount(game), {});
  std::size_t cursor = 0;
  return ReadTexts(file, cursor, names.poseNames) && ReadTexts(file, cursor, names.poseDescriptions) &&
         cursor == file.size();
}

bool ReadVariableNamesFile(std::span<const std::uint8_t> file, int game, VersionData& names) {
  std::size_t cursor = 0;
  return game != 3 || (ReadTexts(file, cursor, names.variableNames) && cursor == file.size());
}

std::optional<Bytes> BuildChemicalsFile(const VersionData& names, int) {
  FileImage image;
  image.AddTexts(names.chemicalNames, 0, 256);
  image.AddZeros(4);
  image.AddTexts(names.chemicalCaptions, 1, 256);
  return image.Take();
}

std::optional<Bytes> BuildPoseNamesFile(const VersionData& names, int game) {
  FileImage image;
  image.AddTexts(names.poseNames, 0, PoseCount(game));
  image.AddTexts(names.poseDescriptions, 0, PoseCount(game));
  return image.Take();
}

std::optional<Bytes> BuildVariableNamesFile(const VersionData& names, int) {
  FileImage image;
  image.AddTexts(names.variableNames, 0, 16);
  return image.Take();
}
