#pragma once
#include <functional>
#include <string>

// What came of a script in a running game. Texts are UTF-8.
struct ExecuteResult {
  bool ok = false;
  std::string reply;
  int caosError = 0;        // the game's own complaint about the script
  std::string error;        // for the user; empty when ok
  bool mayHaveRun = false;  // the game got the script but never answered
};

// Runs a script in one game and waits for the answer.
using ScriptRunner = std::function<ExecuteResult(const std::string& script)>;

// For scripts that say nothing when all went well: games of the Creatures 3 family report an error in a
// script as ordinary text.
ExecuteResult TakeReplyAsError(ExecuteResult result);
