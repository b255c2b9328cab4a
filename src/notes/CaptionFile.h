#pragma once
#include <cstdint>
#include <span>
#include <string>

#include "notes/GeneAnnotationManager.h"
#include "notes/SVRuleNotesManager.h"
#include "utils/SafeFile.h"

// How many captions, and how many rule notes, the caption files of a game hold.
std::size_t GetMaximumNoteCount(int game);

// How a caption file was laid out, so that saving over it keeps everything that is not a caption or a note.
struct CaptionFileInfo {
  bool loaded = false;
  std::string sourcePath;  // where it was read from, and what stood there then
  std::string digest;
  std::uint16_t slotCount = 0;  // records of each kind in a Creatures 3 file; 0 for Creatures 1 and 2
  bool annotationsPadded = true;
  bool ruleCountWasEmpty = false;
  bool annotationCountWasEmpty = false;
  Bytes trailer;

  bool IsFrom(const std::string& path) const;

  // Writes the caption file that belongs to `path`, which may be a genome's. Nothing is ever cut: a text or a
  // store that the format can't hold makes the save fail before any file is touched.
  bool SaveToFile(const std::string& path, int game, const GeneAnnotationManager& annotations,
                  const SVRuleNotesManager& ruleNotes, std::string& errorMessage) const;

  bool operator==(const CaptionFileInfo&) const = default;
};

// The caption file of a genome. `game` is 1, 2 or 3; any other number counts as 3.
class CaptionFile {
 public:
  CaptionFileInfo info;

  // Fills the stores that are given. On failure they keep what they had, and `info` is reset.
  bool Parse(std::span<const std::uint8_t> bytes, int game, GeneAnnotationManager* annotations = nullptr,
             SVRuleNotesManager* ruleNotes = nullptr);

  // The same with the caption file that belongs to a genome's path; false when there is none.
  bool LoadCaptionsForGenome(const std::string& path, int game, GeneAnnotationManager* annotations = nullptr,
                             SVRuleNotesManager* ruleNotes = nullptr);
};

// The bytes of a caption file; empty on failure, with the reason in `errorMessage`. `sameFile`: they are for
// the file that `info` was read from.
Bytes SerializeCaptions(const CaptionFileInfo& info, int game, const GeneAnnotationManager& annotations,
                        const SVRuleNotesManager& ruleNotes, bool sameFile, std::string& errorMessage);
Bytes SerializeCaptionsToMemory(const CaptionFileInfo& info, int game,
                                const GeneAnnotationManager& annotations, const SVRuleNotesManager& ruleNotes,
                                std::string* errorMessage = nullptr);
