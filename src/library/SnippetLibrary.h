#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "library/GeneSnippet.h"

// A snippet in the library's list.
struct SnippetEntry {
  std::string path;
  SnippetMetadata metadata;  // without the texts of its genes
};
// Whoever holds one keeps it, whatever happens to the list.
using SnippetEntryPtr = std::shared_ptr<const SnippetEntry>;

// The user's snippets: a folder of files, which other running copies of the program change too, and the list
// of them as it was last read. Functions that can fail give the reason in GetLastError.
class SnippetLibrary {
 public:
  explicit SnippetLibrary(std::string folder) : m_folder(std::move(folder)) {}
  static SnippetLibrary& Instance();  // the user's own

  const std::string& GetLibraryDirectory() const { return m_folder; }
  const std::string& GetLastError() const { return m_lastError; }

  bool EnsureLibraryDirectory();
  void Refresh();                                                               // reads the folder
  const std::vector<SnippetEntryPtr>& GetEntries() const { return m_entries; }  // by name

  std::unique_ptr<GeneSnippet> LoadSnippet(const SnippetEntry& entry);  // null on failure
  // As a new file, whatever is there. These change only the folder: refresh the list after them.
  bool SaveSnippet(GeneSnippet& snippet);
  // Changes the name, description and tags of a stored snippet to those of `edited` that differ from the
  // entry's: somebody else may have changed the others meanwhile.
  bool ChangeSnippet(const SnippetEntry& entry, const SnippetMetadata& edited);
  bool DeleteSnippet(const SnippetEntry& entry);
  // Replaces the file that is there.
  bool ExportSnippet(const SnippetEntry& entry, const std::string& path);
  // Into a folder, under a name made from the snippet's; replaces nothing.
  bool ExportSnippetInto(const SnippetEntry& entry, const std::string& folder);

  // Those that a search finds, in the order of the list. The game is "C1", "C2", "C3", in either case, or
  // empty for all.
  std::vector<SnippetEntryPtr> Search(std::string_view query, std::string_view game) const;
  static bool MatchesGame(const SnippetMetadata& snippet, std::string_view game);
  // How often the snippets of a game have each tag, in lower case.
  std::map<std::string, std::size_t> GetTagCounts(std::string_view game = {}) const;

 private:
  bool Fail(std::string message);
  bool CheckSource(const SnippetEntry& entry);

  const std::string m_folder;
  std::vector<SnippetEntryPtr> m_entries;
  std::string m_lastError;
};
