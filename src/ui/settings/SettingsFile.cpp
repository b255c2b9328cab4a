/*
 * Holds the settings in memory and, on Flush, writes them as a whole file together with what other
 * running copies have saved meanwhile. The merge compares three states: m_saved as the common
 * starting point, the present entries as our own, and the file as it is now on disk. Single keys
 * are merged one by one, while the recent files and the scripts are merged as lists, because their
 * numbered keys mean nothing on their own. The merged result goes to the disk only; the entries in
 * memory stay as they were.
 */
#include "ui/settings/SettingsFile.h"

#include <wx/log.h>
#include <wx/mstream.h>

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "ui/widgets/ToWx.h"
#include "utils/FolderLock.h"

namespace {

// Such a text is UTF-16, where zero bytes are normal.
bool HasByteOrderMark16(const Bytes& bytes) {
  return bytes.size() >= 2 &&
         ((bytes[0] == 0xFF && bytes[1] == 0xFE) || (bytes[0] == 0xFE && bytes[1] == 0xFF));
}

// Calls a function with the whole path of every entry.
void ForEachEntry(wxConfigBase& config, const wxString& group,
                  const std::function<void(const wxString&)>& use) {
  // Subgroups are collected first and visited once the path is restored. The keys start with a
  // slash, as in "/AutoScripts/Count", so they work whatever the current path is. The callback
  // must not add or delete entries in the config being walked.
  std::vector<wxString> groups;
  {
    const wxConfigPathChanger path(&config, group + L"/");
    wxString name;
    long cookie = 0;
    for (bool more = config.GetFirstEntry(name, cookie); more; more = config.GetNextEntry(name, cookie))
      use(group + L"/" + name);
    cookie = 0;
    for (bool more = config.GetFirstGroup(name, cookie); more; more = config.GetNextGroup(name, cookie))
      groups.push_back(group + L"/" + name);
  }
  for (const wxString& child : groups) ForEachEntry(config, child, use);
}

std::vector<wxString> ReadRecentFiles(const wxConfigBase& config) {
  std::vector<wxString> files;
  // Missing and empty numbers are skipped, so gaps close up.
  for (std::size_t i = 1; i <= kMaximumRecentFiles; ++i)
    if (const wxString file = config.Read(RecentFileKey(i), wxString()); !file.empty()) files.push_back(file);
  return files;
}

// Puts our changes of a list of files into a newer state of it.
std::vector<wxString> MergeFiles(const std::vector<wxString>& before, std::vector<wxString> own,
                                 const std::vector<wxString>& newer) {
  // Example: before is a, b; here c was opened, giving c, a, b; another copy dropped b and opened
  // d, giving d, a. Then b goes, c stays in front and d follows it: c, d, a.
  const auto holds = [](const std::vector<wxString>& files, const wxString& file) {
    return std::ranges::find(files, file) != files.end();
  };
  // With only one file before, an empty list counts as the removal of that file, and files that
  // others added are still taken over.
  if (own.empty() && before.size() > 1) return own;  // the user cleared the list
  // What others dropped goes, unless it was used here since.
  const bool usedAgain = !own.empty() && (before.empty() || own[0] != before[0]);
  const wxString latest = usedAgain ? own[0] : wxString();
  std::erase_if(own, [&](const wxString& file) {
    return file != latest && holds(before, file) && !holds(newer, file);
  });
  // Taken only after the erasing, which would invalidate it. Files from others go behind the one
  // just used here, or to the front if there is none.
  auto place = own.begin() + (usedAgain ? 1 : 0);
  for (const wxString& file : newer)
    if (!holds(own, file) && !holds(before, file)) place = own.insert(place, file) + 1;
  // Cuts the oldest, which are at the end.
  if (own.size() > kMaximumRecentFiles) own.resize(kMaximumRecentFiles);
  return own;
}

// The scripts that the user keeps: name and text.
using Script = std::pair<wxString, wxString>;
constexpr const wchar_t* kScriptCount = L"AutoScripts/Count";

// Scripts count from 0, unlike the recent files: the first name is at "AutoScripts/Script0/Name".
wxString ScriptKey(std::size_t number, const wchar_t* part) {
  return wxString::Format(L"AutoScripts/Script%zu/", number) + part;
}

std::vector<Script> ReadScripts(const wxConfigBase& config) {
  constexpr long kMost = 10'000;  // the count of a damaged file may be anything
  // A negative count becomes 0 and a million becomes 10,000.
  const auto count = static_cast<std::size_t>(std::clamp(config.ReadLong(kScriptCount, 0), 0L, kMost));
  std::vector<Script> scripts;
  for (std::size_t i = 0; i < count; ++i)
    if (config.HasEntry(ScriptKey(i, L"Name")))
      scripts.emplace_back(config.Read(ScriptKey(i, L"Name"), wxString()),
                           config.Read(ScriptKey(i, L"Script"), wxString()));
  return scripts;
}

// The scripts of `from` that `others` lacks.
std::vector<Script> Subtract(std::vector<Script> from, const std::vector<Script>& others) {
  // Each script takes away at most one equal one, so duplicates are counted: x, x without x leaves
  // x. Name and text must both match, so an edited script counts as the old one removed and a new
  // one added.
  for (const Script& script : others)
    if (const auto found = std::ranges::find(from, script); found != from.end()) from.erase(found);
  return from;
}

}  // namespace

wxString RecentFileKey(std::size_t number) {
  return wxString::Format(L"RecentFile%zu", number);
}

SettingsFile::SettingsFile(std::string path, const Bytes& bytes)
    : SettingsFile(std::move(path), wxMemoryInputStream(bytes.data(), bytes.size())) {
  // The starting point for the first merge.
  m_saved = bytes;
}

SettingsFile::SettingsFile(std::string path, wxInputStream&& stream)
    : wxFileConfig(stream), m_path(std::move(path)) {
  // Paths and scripts may contain "$" or "%" and must come back exactly as they were stored.
  SetExpandEnvVars(false);
}

bool SettingsFile::Flush(bool) {
  Bytes bytes = ToBytes();
  if (bytes == m_saved) return true;
  std::string error;
  // Held from reading the present file until the new one is in place, so that no two copies merge
  // into the same old state and lose one another's changes.
  const FolderLock lock(m_path);  // several copies may have been started at once
  if (!WriteFileAtomically(m_path, AddToChangesOfOthers(bytes), error)) {
    // The message appears once, until a save succeeds. m_saved stays as it was, so the next Flush
    // tries the same changes again.
    if (!std::exchange(m_failed, true)) wxLogError(L"The preferences could not be saved. %s", ToWx(error));
    return false;
  }
  // Our own content, not the merged one: otherwise entries that only others have would look as if
  // they had been deleted here at the next merge.
  m_saved = std::move(bytes);
  m_failed = false;
  return true;
}

Bytes SettingsFile::ToBytes() {
  wxMemoryOutputStream stream;
  Save(stream, wxConvUTF8);
  Bytes bytes(stream.GetSize());
  stream.CopyTo(bytes.data(), bytes.size());
  return bytes;
}

// What to write in place of our own content.
Bytes SettingsFile::AddToChangesOfOthers(const Bytes& own) {
  Bytes present;
  // With no readable text on the disk, or a file unchanged since our last save, there is nothing
  // to merge.
  if (ReadSettingsBytes(m_path, present) != ReadStage::Done || present == m_saved) return own;
  const wxLogNull quiet;  // about lines that make no sense; the start told of them
  SettingsFile result(m_path, present);
  SettingsFile before(m_path, m_saved);
  // Both lists must be worked out before the loops below, which copy their numbered keys into the
  // result like any others.
  const std::vector<wxString> recentFiles =
      MergeFiles(ReadRecentFiles(before), ReadRecentFiles(*this), ReadRecentFiles(result));
  const std::vector<Script> ownScripts = ReadScripts(*this);
  const std::vector<Script> oldScripts = ReadScripts(before);
  // Old scripts a, b, own a, c and a file with a, b, d: b was removed here, which leaves a, d, and
  // our new c makes a, d, c.
  std::vector<Script> scripts = Subtract(ReadScripts(result), Subtract(oldScripts, ownScripts));
  for (const Script& script : Subtract(ownScripts, oldScripts)) scripts.push_back(script);
  // Only what changed here since the last save is written, so other keys keep the values from the
  // file. If both sides changed a key, ours wins.
  ForEachEntry(*this, wxString(), [&](const wxString& key) {
    const wxString text = Read(key, wxString());
    if (!before.HasEntry(key) || before.Read(key, wxString()) != text) result.Write(key, text);
  });
  // Keys that were deleted here go from the file too.
  ForEachEntry(before, wxString(), [&](const wxString& key) {
    if (!HasEntry(key)) result.DeleteEntry(key);
  });
  // Replaces the numbered keys that the loops above may have mixed. Numbers past the end are
  // deleted, or a shorter list would get old files back.
  for (std::size_t i = 1; i <= kMaximumRecentFiles; ++i)
    if (i <= recentFiles.size())
      result.Write(RecentFileKey(i), recentFiles[i - 1]);
    else
      result.DeleteEntry(RecentFileKey(i), false);
  // ReadScripts stops at this count, so leftover scripts with higher numbers are not read.
  result.Write(kScriptCount, static_cast<long>(scripts.size()));
  for (std::size_t i = 0; i < scripts.size(); ++i) {
    result.Write(ScriptKey(i, L"Name"), scripts[i].first);
    result.Write(ScriptKey(i, L"Script"), scripts[i].second);
  }
  return result.ToBytes();
}

ReadStage ReadSettingsBytes(const std::string& path, Bytes& bytes) {
  constexpr std::uint64_t kMaximumLength = 16 * 1024 * 1024;
  const ReadResult result = ReadWholeFileBytes(path, bytes, kMaximumLength);
  // A text file never holds zeros; one that does was cut off by a dying machine.
  const bool isText = HasByteOrderMark16(bytes) || std::ranges::find(bytes, 0) == bytes.end();
  // A file that was read but isn't text is reported as Read instead of Done, so Flush doesn't
  // merge with it. A failed read keeps its own stage.
  return result && !isText ? ReadStage::Read : result.stage;
}
