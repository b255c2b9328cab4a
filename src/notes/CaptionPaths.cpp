#include "notes/CaptionPaths.h"

#include <filesystem>
#include <string_view>

#include "utils/LetterCase.h"

namespace {

namespace fs = std::filesystem;

bool HasEnding(const std::string& path, std::string_view ending) {
  return path.size() >= ending.size() &&
         ToLowerAscii(std::string_view(path).substr(path.size() - ending.size())) == ending;
}

}  // namespace

std::string CaptionFilePathFor(const std::string& genomePath) {
  if (HasEnding(genomePath, ".gno")) return genomePath;
  if (HasEnding(genomePath, ".gen")) return genomePath.substr(0, genomePath.size() - 4) + ".gno";
  return genomePath + ".gno";
}

std::string FindCaptionFile(const std::string& genomePath) {
  const std::string expected = CaptionFilePathFor(genomePath);
  std::error_code error;
  if (fs::exists(expected, error)) return expected;
  const fs::path folder = fs::path(expected).parent_path();
  const std::string name = ToLowerAscii(fs::path(expected).filename().string());
  fs::directory_iterator entry(folder.empty() ? fs::path(".") : folder, error);
  for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
    std::error_code entryError;
    if (ToLowerAscii(entry->path().filename().string()) == name && entry->is_regular_file(entryError))
      return (folder / entry->path().filename()).string();
  }
  return expected;
}

std::string CaptionPathForEgg(const std::string& containerPath, const std::string& genomeLabel) {
  if (!HasEnding(containerPath, ".egg")) return containerPath;
  const bool father = genomeLabel.find("Father") != std::string::npos;
  return containerPath + (father ? ".father.gno" : ".mother.gno");
}
