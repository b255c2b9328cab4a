/*
 * Turns the bytes of a caption file into captions, rule notes and a record of the file's layout,
 * and turns them back into bytes. Reading a Creatures 3 file tries four layouts and keeps the one
 * that fits best; the older layout has only one form. The layout found is kept in CaptionFileInfo,
 * which the writers consult so that slot count, padding, empty counts and trailer survive a save.
 * Loading should therefore come before saving over an existing file; without it the writers use
 * the default layout. Checks on what the format can hold run before any bytes are made.
 */
#include "notes/CaptionFile.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <new>
#include <optional>
#include <stdexcept>
#include <utility>

#include "notes/CaptionPaths.h"
#include "notes/CaptionRecords.h"
#include "utils/Sha256.h"

// Creatures 1 and 2: count, captions, trailer.
// Creatures 3: count, rule notes, count, captions, trailer. Here the files hold a fixed number of rule-note
// records, of which the first `count` are real; the captions are filled up in the same way in most files.
// Nothing in a file says how many there are, so a reader has to try.

namespace {

constexpr std::uint64_t kMaximumCaptionFileSize = 64 * 1024 * 1024;
constexpr std::uint16_t kDefaultSlotCount = 3001;
constexpr std::uint16_t kShortSlotCount = 1801;
constexpr std::array<std::uint8_t, 14> kDefaultTrailer = {0xDC, 0x05, 0, 0, 0x3F, 0x42, 0x0F,
                                                          0,    0x0D, 0, 2, 0,    0x0E, 0};

// What one attempt at reading gives. It is built apart from the caller's stores, so a failed
// attempt leaves nothing behind in them.
struct Content {
  CaptionFileInfo info;
  std::vector<GeneAnnotation> annotations;
  std::vector<SVRuleNoteRecord> ruleNotes;

  std::size_t GetCount() const { return annotations.size() + ruleNotes.size(); }
};

bool HasOldLayout(int game) {
  return game == 1 || game == 2;
}

Content ReadOldLayout(std::span<const std::uint8_t> rest) {
  // Four numbers and the lengths of two empty texts, two bytes each, make 12. With fewer left, the
  // loop ends even if the count promised more records, and the remainder becomes the trailer. A
  // record that starts but is cut short throws instead.
  constexpr std::size_t kSmallestRecord = 12;
  Content content;
  const std::size_t count = ReadNoteCount(rest, content.info.annotationCountWasEmpty);
  while (content.annotations.size() < count && rest.size() >= kSmallestRecord)
    content.annotations.push_back(ReadCaptionRecord(rest));
  content.info.trailer.assign(rest.begin(), rest.end());
  return content;
}

// Reads `slots` records and keeps the first `count`.
template <typename Record>
void ReadSlots(std::span<const std::uint8_t>& rest, std::size_t count, std::size_t slots,
               Record (*read)(std::span<const std::uint8_t>&), std::vector<Record>& records) {
  // Records past `count` are read too, because their length varies and only reading them moves
  // `rest` to what follows.
  for (std::size_t i = 0; i < slots; ++i) {
    Record record = read(rest);
    if (i < count) records.push_back(std::move(record));
  }
}

// `rest` is a copy, so each attempt starts at the first byte. A wrong slot count usually shows
// itself by a count that is too large, by a record that throws, or by a strange trailer. `padded`
// matters only for the captions; rule notes always fill all slots.
std::optional<Content> ReadLayout(std::span<const std::uint8_t> rest, bool padded, std::uint16_t slots) {
  Content content;
  content.info.slotCount = slots;
  content.info.annotationsPadded = padded;
  const std::size_t ruleCount = ReadNoteCount(rest, content.info.ruleCountWasEmpty);
  if (ruleCount > slots) return std::nullopt;
  ReadSlots(rest, ruleCount, slots, ReadRuleNotesRecord, content.ruleNotes);
  const std::size_t count = ReadNoteCount(rest, content.info.annotationCountWasEmpty);
  if (count > slots) return std::nullopt;
  ReadSlots(rest, count, padded ? slots : count, ReadCaptionRecord, content.annotations);
  content.info.trailer.assign(rest.begin(), rest.end());
  return content;
}

// Empty, or the known trailer, perhaps after two zero bytes.
bool HasCleanTrailer(const Content& content) {
  const Bytes& trailer = content.info.trailer;
  // Only the start is compared: more bytes after the known trailer don't make it unclean, and they
  // are kept with it.
  const auto hasKnownTrailerAt = [&](std::size_t start) {
    return trailer.size() >= start + kDefaultTrailer.size() &&
           std::equal(kDefaultTrailer.begin(), kDefaultTrailer.end(),
                      trailer.begin() + static_cast<std::ptrdiff_t>(start));
  };
  return trailer.empty() || hasKnownTrailerAt(0) ||
         (trailer[0] == 0 && trailer.size() > 1 && trailer[1] == 0 && hasKnownTrailerAt(2));
}

// A file that was cut short or damaged can look like one without captions, whose padding is the trailer.
// Saving over it would destroy what can still be saved.
bool IsPlausible(const Content& content) {
  constexpr std::size_t kLongestUnknownTrailer = 1024;
  return HasCleanTrailer(content) ||
         (content.info.trailer.size() <= kLongestUnknownTrailer && !content.annotations.empty());
}

std::optional<Content> ReadNewLayout(std::span<const std::uint8_t> bytes) {
  // Pairs compare their first part first, so a clean trailer beats any number of records: (true,
  // 5) wins over (false, 900). Only among equals does the larger number of captions and notes
  // decide.
  const auto rank = [](const Content& content) {
    return std::pair(HasCleanTrailer(content), content.GetCount());
  };
  std::optional<Content> best;
  for (const bool padded : {true, false}) {
    for (const std::uint16_t slots : {kDefaultSlotCount, kShortSlotCount}) {
      try {
        std::optional<Content> content = ReadLayout(bytes, padded, slots);
        // A tie keeps the earlier attempt, so padded goes before unpadded and 3001 slots before
        // 1801.
        if (content && (!best || rank(*content) > rank(*best))) best = std::move(content);
      } catch (const std::runtime_error&) {  // this layout doesn't fit
      }
    }
  }
  return best && IsPlausible(*best) ? best : std::nullopt;
}

// The captions of a Creatures 3 genome can lie beside an older one of the same name. Read in the old layout
// they would be nonsense, and the next save would destroy them.
std::optional<Content> ReadLayoutOf(int game, std::span<const std::uint8_t> bytes) {
  std::optional<Content> content = ReadNewLayout(bytes);
  if (!HasOldLayout(game)) return content;
  // For Creatures 1 and 2 a clean trailer is demanded before the file is taken for one of
  // Creatures 3 and refused. A merely plausible match could be an old file that happens to fit,
  // which is then read in the old layout.
  if (content && HasCleanTrailer(*content)) return std::nullopt;
  return ReadOldLayout(bytes);
}

// Why the format can't hold the stores; empty when it can.
std::string FindObstacle(int game, const GeneAnnotationManager& annotations,
                         const SVRuleNotesManager& ruleNotes) {
  const std::size_t limit = GetMaximumNoteCount(game);
  if (annotations.GetCount() > limit)
    return "A caption file holds the captions and notes of " + std::to_string(limit) + " genes, not of " +
           std::to_string(annotations.GetCount()) + ".";
  // Lengths and counts are written as 16 bits without a check, so this has to run first: a text of
  // 65536 bytes would be stored with length 0, and its content would be read as the next fields.
  const auto isTooLong = [](const std::string& text) { return text.size() > kMaximumCaptionTextLength; };
  const auto describe = [](const char* what, const auto& record) {
    return std::string(what) + " of gene " + std::to_string(record.type) + "-" +
           std::to_string(record.subtype) + "-" + std::to_string(record.id) + " is longer than the " +
           std::to_string(kMaximumCaptionTextLength) + " bytes that a caption file can hold.";
  };
  for (const GeneAnnotation& record : annotations.GetRecords()) {
    if (isTooLong(record.caption)) return describe("The caption", record);
    if (isTooLong(record.notes)) return describe("The note", record);
  }
  if (HasOldLayout(game)) return {};
  if (ruleNotes.GetCount() > limit)
    return "A caption file holds the notes of " + std::to_string(limit) + " rules, not of " +
           std::to_string(ruleNotes.GetCount()) + ".";
  for (const SVRuleNoteRecord& record : ruleNotes.GetRecords()) {
    const auto& notes = record.notes.instructionNotes;
    if (isTooLong(record.notes.generalNote) || std::any_of(notes.begin(), notes.end(), isTooLong))
      return describe("A rule note", record);
  }
  return {};
}

Bytes WriteOldLayout(const CaptionFileInfo& info, const GeneAnnotationManager& annotations, bool sameFile) {
  // A trailer belongs to the file it came from. For another target it is left out, and the old
  // layout has no default one.
  const Bytes trailer = info.loaded && sameFile ? info.trailer : Bytes();
  // An empty count alone would make a file that is too short to be read again.
  const bool isEmpty =
      info.loaded && info.annotationCountWasEmpty && annotations.GetCount() == 0 && trailer.size() >= 2;
  Bytes bytes;
  WriteNoteCount(bytes, annotations.GetCount(), isEmpty);
  for (const GeneAnnotation& record : annotations.GetRecords()) WriteCaptionRecord(bytes, record);
  bytes.insert(bytes.end(), trailer.begin(), trailer.end());
  return bytes;
}

Bytes WriteNewLayout(const CaptionFileInfo& info, const GeneAnnotationManager& annotations,
                     const SVRuleNotesManager& ruleNotes, bool sameFile) {
  const std::size_t most = std::max(annotations.GetCount(), ruleNotes.GetCount());
  // The loaded layout is kept only if both stores fit in its slots. A file with 1801 slots that
  // now needs 1802 captions moves to 3001, and its padding, empty counts and trailer are then
  // dropped as well.
  const bool keep = info.loaded && info.slotCount != 0 && info.slotCount >= most;
  const std::size_t slots = keep ? info.slotCount : kDefaultSlotCount;

  Bytes bytes;
  WriteNoteCount(bytes, ruleNotes.GetCount(), keep && info.ruleCountWasEmpty && ruleNotes.GetCount() == 0);
  for (const SVRuleNoteRecord& record : ruleNotes.GetRecords()) WriteRuleNotesRecord(bytes, record);
  // An empty record fills each slot left over. ReadLayout steps over exactly `slots` rule notes,
  // so one too few would shift the captions behind them.
  for (std::size_t i = ruleNotes.GetCount(); i < slots; ++i) WriteRuleNotesRecord(bytes, {});

  WriteNoteCount(bytes, annotations.GetCount(),
                 keep && info.annotationCountWasEmpty && annotations.GetCount() == 0);
  for (const GeneAnnotation& record : annotations.GetRecords()) WriteCaptionRecord(bytes, record);
  // A file whose captions were not filled up stays that way: with 10 captions it gets 10 records,
  // otherwise `slots` of them.
  const std::size_t padded = keep && !info.annotationsPadded ? annotations.GetCount() : slots;
  for (std::size_t i = annotations.GetCount(); i < padded; ++i) WriteCaptionRecord(bytes, {});

  // With 1801 slots kept but another target, neither branch applies and the file ends after the
  // captions. HasCleanTrailer accepts such an empty trailer.
  if (keep && sameFile)
    bytes.insert(bytes.end(), info.trailer.begin(), info.trailer.end());
  else if (slots == kDefaultSlotCount)
    bytes.insert(bytes.end(), kDefaultTrailer.begin(), kDefaultTrailer.end());
  return bytes;
}

}  // namespace

std::size_t GetMaximumNoteCount(int game) {
  return HasOldLayout(game) ? GeneAnnotationManager::kMaximumCount : kDefaultSlotCount;
}

bool CaptionFile::Parse(std::span<const std::uint8_t> bytes, int game, GeneAnnotationManager* annotations,
                        SVRuleNotesManager* ruleNotes) {
  info = {};
  // An integer count of 0 alone takes 4 bytes, so anything shorter can't be a file that the
  // writers here made.
  if (bytes.size() <= 3) return false;
  std::optional<Content> content;
  try {
    content = ReadLayoutOf(game, bytes);
  } catch (const std::runtime_error&) {
  } catch (const std::bad_alloc&) {
  }
  if (!content) return false;
  // From here on nothing is refused. `info` and the stores change only after the whole file was
  // read, which is why stores keep their content on failure.
  info = std::move(content->info);
  info.loaded = true;
  info.digest = ComputeSha256Hex(bytes.data(), bytes.size());
  if (annotations) annotations->SetRecords(std::move(content->annotations));
  if (ruleNotes) ruleNotes->SetRecords(std::move(content->ruleNotes));
  return true;
}

bool CaptionFile::LoadCaptionsForGenome(const std::string& path, int game, GeneAnnotationManager* annotations,
                                        SVRuleNotesManager* ruleNotes) {
  info = {};
  const std::string captionPath = FindCaptionFile(path);
  Bytes bytes;
  if (!ReadWholeFileBytes(captionPath, bytes, kMaximumCaptionFileSize)) return false;
  if (!Parse(bytes, game, annotations, ruleNotes)) return false;
  // Set after Parse, which resets `info`. After a Parse from memory the path stays empty, and
  // IsFrom then gives false for every path.
  info.sourcePath = captionPath;
  return true;
}

Bytes SerializeCaptions(const CaptionFileInfo& info, int game, const GeneAnnotationManager& annotations,
                        const SVRuleNotesManager& ruleNotes, bool sameFile, std::string& errorMessage) {
  errorMessage = FindObstacle(game, annotations, ruleNotes);
  if (!errorMessage.empty()) return {};
  Bytes bytes = HasOldLayout(game) ? WriteOldLayout(info, annotations, sameFile)
                                   : WriteNewLayout(info, annotations, ruleNotes, sameFile);
  // The limit is the one used for loading, so a larger file could be written but not opened again.
  // An empty result can stand for failure because even a file without captions has at least 4
  // bytes.
  if (bytes.size() <= kMaximumCaptionFileSize) return bytes;
  errorMessage = "The captions and notes are larger than a caption file may be (64 MiB).";
  return {};
}

Bytes SerializeCaptionsToMemory(const CaptionFileInfo& info, int game,
                                const GeneAnnotationManager& annotations, const SVRuleNotesManager& ruleNotes,
                                std::string* errorMessage) {
  std::string message;
  Bytes bytes = SerializeCaptions(info, game, annotations, ruleNotes, false, message);
  if (errorMessage) *errorMessage = message;
  return bytes;
}

// The paths may be spelled differently or lead through a link and still mean one file. If the disk
// can't tell, the answer is false, and the save treats the target as another file.
bool CaptionFileInfo::IsFrom(const std::string& path) const {
  std::error_code error;
  return loaded && !sourcePath.empty() &&
         (sourcePath == path || std::filesystem::equivalent(sourcePath, path, error));
}

bool CaptionFileInfo::SaveToFile(const std::string& path, int game, const GeneAnnotationManager& annotations,
                                 const SVRuleNotesManager& ruleNotes, std::string& errorMessage) const {
  // The same search as in loading, so a caption file whose name differs in letter case is replaced
  // rather than joined by a second one. The method is const: `sourcePath` and `digest` still
  // describe the file as it was loaded.
  const std::string target = FindCaptionFile(path);
  const Bytes bytes = SerializeCaptions(*this, game, annotations, ruleNotes, IsFrom(target), errorMessage);
  return !bytes.empty() && WriteFileAtomically(target, bytes, errorMessage);
}
