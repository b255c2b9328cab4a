#pragma once
#include <string>
#include <string_view>
#include <vector>

// Where the program's files live. Everything is a path in UTF-8; nothing is created by asking for it.
class DataDirectoryManager {
 public:
  // The folders of this process.
  static DataDirectoryManager& Instance();

  DataDirectoryManager(std::string dataHome, std::string executableDir, std::string sharedDataDir);

  // The XDG base folder of a variable ("XDG_DATA_HOME", ".local/share"), with the program's folder in it.
  static std::string GetXdgAppDir(const char* variable, std::string_view fallback);
  static std::string GetConfigDir();
  static std::string GetPreferencesPath();
  static std::string GetCrashReportDir();
  static std::string GetRecoveryDir();
  static std::string GetLegacyDir();  // of earlier releases: ~/.Orvane

  // The user's name lists, captions and gene library.
  const std::string& GetDataHome() const { return m_dataHome; }
  std::string GetUserDataFileDir() const { return m_dataHome + "/data"; }
  const std::string& GetExecutableDir() const { return m_executableDir; }
  // What was installed: PREFIX/share/orvane.
  const std::string& GetSharedDataDir() const { return m_sharedDataDir; }

  // The shipped copy of a data file, or an empty string. The path is relative and may hold folders.
  std::string FindShippedDataFile(std::string_view relativePath) const;
  // The user's copy, else the shipped copy, else the path where the user's copy would go.
  std::string FindDataFile(std::string_view relativePath) const;
  // The same for a file of a game (1, 2 or 3). The letter case of the file's name doesn't matter.
  std::string FindGameDataFile(int game, std::string_view fileName) const;
  // The user's copy of it, there or not.
  std::string FindUserGameDataFile(int game, std::string_view fileName) const;

  // Steps of start-up. Files of earlier releases move to where they belong now.
  static void MigrateLegacyDirectory();
  void MigrateLegacyDataFiles() const;
  // User copies that equal the shipped file, or one that an earlier release shipped, go, so that an updated
  // file takes effect. Gives the files that could not be removed. Only the first call does anything.
  std::vector<std::string> CleanupShippedFiles();

 private:
  std::string m_dataHome;
  std::string m_executableDir;
  std::string m_sharedDataDir;
  bool m_cleanupDone = false;
};

// Creates a folder that only its owner may enter, with all missing parents. False when it isn't there
// afterwards.
bool CreatePrivateFolder(const std::string& path);
