#pragma once
#include <string>
#include <string_view>

// Where the program's files live. Everything is a path in UTF-8; nothing is created by asking for it.
class DataDirectoryManager {
 public:
  static DataDirectoryManager& Instance();

  // The XDG base folder of a variable ("XDG_DATA_HOME", ".local/share"), with the program's folder in it.
  static std::string GetXdgAppDir(const char* variable, std::string_view fallback);

  static std::string GetConfigDir();
  static std::string GetPreferencesPath();
  static std::string GetCrashReportDir();
  static std::string GetRecoveryDir();
  static std::string GetSharedDataDir();  // what an installation brought: PREFIX/share/orvane

  const std::string& GetDataHome();  // the user's files: name lists, default captions, the gene library
  std::string GetUserDataFileDir();  // GetDataHome + "/data"
  const std::string& GetExecutableDir();

  // The shipped copy of a data file, or an empty string. The path is relative and may hold folders.
  std::string FindShippedDataFile(std::string_view relativePath);
  // The user's copy, else the shipped copy, else the path where the user's copy would go.
  std::string FindDataFile(std::string_view relativePath);
  // The same for a file of a game (1, 2 or 3). The case of the file's name doesn't matter.
  std::string FindGameDataFile(int game, std::string_view fileName);

  // Steps of start-up: files of earlier releases move to where they belong now, and user copies that are the
  // same as the shipped file (or as one that an earlier release shipped) go, so that an updated file takes
  // effect.
  void MigrateLegacyDirectory();
  void MigrateLegacyDataFiles();
  void CleanupShippedFiles();

 private:
  DataDirectoryManager() = default;
  std::string m_dataHome;
  std::string m_executableDir;
  bool m_cleanupDone = false;
};

// Creates a folder that only its owner may enter, with all missing parents. False when it isn't there
// afterwards.
bool CreatePrivateFolder(const std::string& path);
