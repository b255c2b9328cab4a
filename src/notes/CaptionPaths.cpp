/*
 * Works out which caption file belongs to a genome. The name is derived from the genome's path by
 * its ending; the search then looks for it in the folder, first exactly and then without regard to
 * letter case, beside the genome itself and, failing that, beside a link to it. A search that
 * finds nothing still gives a path, so callers must expect that the file may not exist.
 */
#include "notes/CaptionPaths.h"

#include <algorithm>
#include <filesystem>
#include <string_view>
#include <vector>

#include "utils/LetterCase.h"
#include "utils/SafeFile.h"

namespace {

namespace fs = std::filesystem;

// `ending` must be in lower case, as only the path is lowered.
bool HasEnding(const std::string& path, std::string_view ending) {
  return path.size() >= ending.size() &&
         ToLowerAscii(std::string_view(path).substr(path.size() - ending.size())) == ending;
}

std::string FindBeside(const std::string& genomePath) {
  const std::string expected = CaptionFilePathFor(genomePath);
  std::error_code error;
  if (fs::exists(expected, error)) return expected;
  const fs::path folder = fs::path(expected).parent_path();
  const std::string wanted = ToLowerAscii(fs::path(expected).filename().string());
  std::vector<std::string> names;  // of caption files that may be meant, and of genomes that may have them
  fs::directory_iterator entry(folder.empty() ? fs::path(".") : folder, error);
  for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
    const std::string name = entry->path().filename().string();
    std::error_code entryError;
    if (ToLowerAscii(CaptionFilePathFor(name)) == wanted && entry->is_regular_file(entryError))
      names.push_back(name);
  }
  // The captions of "Norn.gen" are not those of a "norn.gen" beside it.
  const std::string genome = fs::path(genomePath).filename().string();
  // For "Norn.gen" with "norn.gen" and "norn.gno" in the folder, "norn.gno" is exactly the name
  // derived from "norn.gen", so it is passed over and "Norn.gno" is returned.
  const auto belongsToAnother = [&](const std::string& captions) {
    return std::ranges::any_of(names, [&](const std::string& name) {
      return name != genome && name != captions && CaptionFilePathFor(name) == captions;
    });
  };
  for (const std::string& name : names)
    if (HasEnding(name, ".gno") && !belongsToAnother(name)) return (folder / name).string();
  return expected;
}

}  // namespace

std::string CaptionFilePathFor(const std::string& genomePath) {
  if (HasEnding(genomePath, ".gno")) return genomePath;
  if (HasEnding(genomePath, ".gen")) return genomePath.substr(0, genomePath.size() - 4) + ".gno";
  return genomePath + ".gno";
}

std::string FindCaptionFile(const std::string& genomePath) {
  // Captions lie beside the genome itself, not beside a link to it.
  const std::string target = HasEnding(genomePath, ".gno") ? genomePath : FollowLinks(genomePath);
  std::string found = FindBeside(target);
  std::error_code error;
  if (target == genomePath || fs::exists(found, error)) return found;
  const std::string besideLink = FindBeside(genomePath);
  // If neither place has captions, the path beside the genome itself wins, so new ones are created
  // there.
  return fs::exists(besideLink, error) ? besideLink : found;
}

std::string CaptionPathForEgg(const std::string& containerPath, const std::string& genomeLabel) {
  if (!HasEnding(containerPath, ".egg")) return containerPath;
  // The search minds letter case; a label without "Father" counts as the mother's.
  const bool father = genomeLabel.find("Father") != std::string::npos;
  return containerPath + (father ? ".father.gno" : ".mother.gno");
}
