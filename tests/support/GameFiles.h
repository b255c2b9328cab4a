/*
 * Points the model's search for game data at a temporary folder with the subfolders C1 to C3,
 * which a test fills through Write. The constructor loads the data of each game while that folder
 * is still empty.
 */
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "model/core/ModelSettings.h"
#include "model/vocabulary/GameNames.h"
#include "support/files.h"
#include "utils/SafeFile.h"

// A data folder of its own for each test, which the model finds its name files in.
class GameFiles : public testing::Test {
 protected:
  GameFiles() {
    // The function keeps a pointer to this fixture, so it must not outlive it.
    ModelSettings::Get().findGameDataFile = [this](int game, std::string_view name) {
      return Path(game, name);
    };
    ModelSettings::Get().findUserGameDataFile = ModelSettings::Get().findGameDataFile;
    for (const int game : {1, 2, 3}) LoadVersionData(game);
  }
  ~GameFiles() override {
    // The reset comes before the reload, which would otherwise search the test's folder again.
    ModelSettings::Get() = {};
    for (const int game : {1, 2, 3}) LoadVersionData(game);
  }

  std::string Path(int game, std::string_view name) const {
    return m_folder / ("C" + std::to_string(game) + "/" + std::string(name));
  }
  void Write(int game, std::string_view name, const Bytes& content) const {
    std::filesystem::create_directories(m_folder / ("C" + std::to_string(game)));
    WriteBytes(Path(game, name), content);
  }
  void Write(int game, std::string_view name, std::string_view content) const {
    Write(game, name, Bytes(content.begin(), content.end()));
  }

 private:
  TempFolder m_folder;
};
