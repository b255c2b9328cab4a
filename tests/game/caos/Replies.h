/*
 * Plays a game that answers scripts from a list, and shortens SHA-256 hashes to 16 digits for
 * comparing long texts.
 */
#pragma once
#include <string>
#include <vector>

#include "game/caos/ScriptRunner.h"
#include "utils/Sha256.h"

// A game that gives these replies in turn.
struct Replies {
  std::vector<std::string> replies;
  std::vector<std::string> scripts;

  // The runner points to this object, which must outlive it and not move. Scripts beyond the last
  // reply fail.
  ScriptRunner GetRunner() {
    return [this](const std::string& script) {
      scripts.push_back(script);
      ExecuteResult result;
      result.ok = scripts.size() <= replies.size();
      if (result.ok) result.reply = replies[scripts.size() - 1];
      return result;
    };
  }
};

inline std::string HashStart(const std::string& text) {
  return ComputeSha256Hex(text.data(), text.size()).substr(0, 16);
}
