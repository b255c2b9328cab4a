#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/GameTypes.h"
#include "game/engine/SocketIo.h"

// Creatures 1 and 2 have no port for scripts. A bridge program beside each of them passes scripts on. It
// listens on a port from 20101 to 20110 and speaks "SFC-CAOS/1":
//   request  SFC-CAOS/1 VERB LENGTH [GAME]\n BODY
//   reply    SFC-CAOS/1 STATUS LENGTH\n BODY

// What a bridge tells about its game.
struct BridgeInfo {
  GameType game = GameType::None;
  int port = 0;
  std::uint64_t pid = 0;  // 0 when the bridge doesn't say
  bool underWine = false;
  std::string title;
  std::string build;
  std::string world;
  std::map<std::string, std::string, std::less<>> unixValues;  // folders above all: "user.Genetics Directory"
};

struct BridgeReply {
  std::string status;  // empty when the reply was malformed, and `error` says how
  std::string body;
  std::string error;
};
BridgeReply ParseBridgeReply(std::string_view reply);

// One request to one port. `reached` tells whether anything listens there.
struct BridgeAnswer : BridgeReply {
  bool reached = false;
};
BridgeAnswer AskBridge(int port, std::string_view verb, std::string_view body, GameType game, int timeoutMs,
                       const StopSignal* stop);

// All bridges that answer in time, by port.
std::vector<BridgeInfo> ScanBridgePorts(int timeoutMs, const StopSignal* stop = nullptr);

// A folder or another value of a game, as its bridge reported it when it was last heard; asks nobody. The
// bridge of a connected game comes first. Empty when it is not known.
std::string GetCachedBridgeValue(GameType game, std::string_view key);
// The player's setting of a folder ("Genetics Directory"), ending in "/".
std::string GetBridgeUserDirectory(GameType game, std::string_view key);

void SetConnectedBridge(GameType game, const BridgeInfo* bridge);  // null when it is lost
