#pragma once
#include <functional>
#include <string>
#include <string_view>

// The few preferences that texts and caption choice depend on. The application fills them at start-up and
// whenever preferences are applied; the defaults let the model work without an application.
struct ModelSettings {
  bool bytesInsteadOfFloats = false;
  bool defaultCaptionsOnly = false;
  bool defaultCaptionsAsFallback = true;

  // Path of a data file of a game (1, 2 or 3), or an empty string. The user's own files come first.
  std::function<std::string(int game, std::string_view fileName)> findGameDataFile;
  // The user's own one, there or not: the place to write to.
  std::function<std::string(int game, std::string_view fileName)> findUserGameDataFile;

  static ModelSettings& Get();
  std::string FindGameDataFile(int game, std::string_view fileName) const {
    return findGameDataFile ? findGameDataFile(game, fileName) : std::string();
  }
};
