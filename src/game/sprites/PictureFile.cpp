/*
 * Reads a whole picture file and puts a failure into words, counting an empty file as one.
 */
#include "game/sprites/PictureFile.h"

#include "utils/LetterCase.h"

// `kind` must start with a small letter, which is raised by arithmetic: "sprite file" becomes
// "Sprite file is empty".
bool ReadPictureFile(const std::string& path, std::string_view kind, Bytes& bytes, std::string& error) {
  const std::string name(kind);
  const ReadResult result = ReadWholeFileBytes(path, bytes);
  if (result.stage == ReadStage::Missing || result.stage == ReadStage::Open)
    error = "Could not open " + name + ": " + path;
  else if (!result)
    error = "Failed to read " + name + ": " + path;
  else if (bytes.empty())
    error = static_cast<char>(name[0] - 'a' + 'A') + name.substr(1) + " is empty: " + path;
  else
    return true;
  return false;
}
