#pragma once
#include <wx/fileconf.h>

#include <string>

#include "utils/SafeFile.h"

// The recent files are a list: keys with numbers from 1 on, the newest first.
constexpr std::size_t kMaximumRecentFiles = 64;
wxString RecentFileKey(std::size_t number);

// A settings file that is only written when it is told to, and then whole or not at all. Several running
// copies of the program share it: each writes only what it has changed itself.
class SettingsFile : public wxFileConfig {
 public:
  // `bytes` is what the file holds.
  SettingsFile(std::string path, const Bytes& bytes);

  bool Flush(bool currentOnly = false) override;

 private:
  SettingsFile(std::string path, wxInputStream&& stream);
  Bytes ToBytes();
  Bytes AddToChangesOfOthers(const Bytes& own);

  std::string m_path;
  Bytes m_saved;          // our own content when it was last read or written
  bool m_failed = false;  // one message for a disk that stays full
};

// Reads such a file. Only Done when it is a text.
ReadStage ReadSettingsBytes(const std::string& path, Bytes& bytes);
