#pragma once
#include <string>

#include "game/engine/SocketIo.h"

// How a script ended. A script that the game ran is complete even if the game reports an error in it.
struct ScriptReply {
  bool completed = false;
  int caosError = 0;
  std::string text = {};    // in the game's own encoding
  std::string error = {};   // why it did not complete
  bool mayHaveRun = false;  // all the same
};

// The way to one running game. Every script goes over a connection of its own, so several threads may ask at
// the same time.
class IConnection {
 public:
  virtual ~IConnection() = default;

  // Looks for the game and asks it something harmless. The reply is complete only if a game answered.
  virtual ScriptReply Connect(int timeoutMs) = 0;
  // Only ever reaches the game that Connect found; `timeoutMs` limits its silence. A script that may have run
  // is never sent twice.
  virtual ScriptReply Execute(const std::string& script, int timeoutMs) = 0;

  // Whether the game that Connect found still answers.
  virtual bool IsAlive(int timeoutMs) = 0;

  // Between UTF-8 and the game's encoding.
  virtual std::string Encode(const std::string& text) const = 0;
  virtual std::string Decode(const std::string& bytes) const = 0;
};
