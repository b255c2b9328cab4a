/*
 * Runs scripts in a game through its bridge and keeps hold of that game when its port changes.
 * Connecting means finding a bridge that answers a harmless script with "1" and remembering it;
 * later scripts go to the remembered port, with one rescan and retry at most. The remembered
 * bridge is shared state behind a mutex, which is held just for copying it and never during an
 * exchange.
 */
#include "game/engine/BridgeConnection.h"

#include <algorithm>
#include <cstdlib>

#include "game/caos/CaosText.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kScanMs = 1000;
constexpr const char* kTestScript = "dde: putv 1";

std::string GetName(GameType game) {
  return std::string(GameTypeName(game));
}

ScriptReply ToScriptReply(BridgeAnswer answer, int port) {
  // "FAIL" is a completed reply too: the engine answered, and the error code -1 tells that the
  // script failed.
  if (answer.error.empty() && (answer.status == "OK" || answer.status == "FAIL"))
    return {.completed = true, .caosError = answer.status == "OK" ? 0 : -1, .text = std::move(answer.body)};
  ScriptReply failure{.caosError = -1, .error = answer.error};
  // The request got through but no status came back, so the script may have run. A status such as
  // "WRONGGAME" is a definite refusal.
  failure.mayHaveRun = answer.reached && answer.status.empty();
  // In this case the body is the number of the game that holds the port now.
  if (answer.status == "WRONGGAME")
    failure.error = "Port " + std::to_string(port) + " now serves " +
                    GetName(static_cast<GameType>(std::atoi(answer.body.c_str())));
  else if (failure.error.empty())
    failure.error =
        answer.body.empty() ? "The engine refused the request (" + answer.status + ")" : answer.body;
  return failure;
}

bool IsTestAnswer(const ScriptReply& reply) {
  return reply.completed && reply.caosError == 0 && TrimReply(reply.text) == "1";
}

}  // namespace

std::string DescribeTestAnswer(const ScriptReply& reply) {
  return '"' + std::string(kTestScript) + "\" replied \"" + reply.text + "\" with error code " +
         std::to_string(reply.caosError);
}

BridgeAnswer BridgeConnection::Ask(int port, const std::string& script, int timeoutMs) const {
  return AskBridge(port, "EXEC", script, m_game, timeoutMs, m_stop.get());
}

ScriptReply BridgeConnection::Connect(int timeoutMs) {
  return ConnectTo(ScanBridgePorts(timeoutMs, m_stop.get()), timeoutMs);
}

ScriptReply BridgeConnection::ConnectTo(const std::vector<BridgeInfo>& bridges, int timeoutMs) {
  // This message remains if no bridge in the list serves the game. Otherwise the failure of the
  // last one tried replaces it.
  ScriptReply failure{.error = GetName(m_game) + " is not serving its CAOS socket on ports 20101 to 20110"};
  for (const BridgeInfo& bridge : bridges) {
    if (bridge.game != m_game) continue;
    ScriptReply reply = ToScriptReply(Ask(bridge.port, kTestScript, timeoutMs), bridge.port);
    if (IsTestAnswer(reply)) {
      SetBridge(bridge);
      return reply;
    }
    // The engine answered, but not with "1". Clearing the flag makes this a failed connection for
    // the caller.
    if (reply.completed) {
      reply.completed = false;
      reply.error = DescribeTestAnswer(reply);
    }
    failure = std::move(reply);
  }
  return failure;
}

// A request whose reply got lost isn't sent again, since its script could then run twice.
ScriptReply BridgeConnection::Execute(const std::string& script, int timeoutMs) {
  BridgeAnswer answer = Ask(GetBridge().port, script, timeoutMs);
  // In both cases the script has not run.
  if ((!answer.reached || answer.status == "WRONGGAME") && FollowGame())
    answer = Ask(GetBridge().port, script, timeoutMs);
  // The port is read again because FollowGame may have changed it.
  return ToScriptReply(std::move(answer), GetBridge().port);
}

bool BridgeConnection::IsAlive(int timeoutMs) {
  return IsTestAnswer(Execute(kTestScript, timeoutMs));
}

bool BridgeConnection::FollowGame() {
  const BridgeInfo lost = GetBridge();
  // Without a process id the game can't be recognized on another port.
  if (lost.pid == 0) return false;
  const std::vector<BridgeInfo> bridges = ScanBridgePorts(kScanMs, m_stop.get());
  // The game and the process must both match, so a second running copy of the same game isn't
  // taken for the lost one.
  const auto found = std::ranges::find_if(
      bridges, [&](const BridgeInfo& bridge) { return bridge.game == m_game && bridge.pid == lost.pid; });
  if (found == bridges.end()) return false;
  SetBridge(*found);
  return true;
}

BridgeInfo BridgeConnection::GetBridge() const {
  const std::lock_guard lock(m_mutex);
  return m_bridge;
}

void BridgeConnection::SetBridge(const BridgeInfo& bridge) {
  const std::lock_guard lock(m_mutex);
  m_bridge = bridge;
}

std::string BridgeConnection::Encode(const std::string& text) const {
  return EncodeWindows1252(text);
}

std::string BridgeConnection::Decode(const std::string& bytes) const {
  std::string text;
  // Decoding byte by byte confines the fallback to the byte that Windows-1252 can't decode; the
  // rest of the text is unaffected.
  for (const char& byte : bytes) {
    const std::string_view one(&byte, 1);
    text += DecodeWindows1252(one).value_or(DecodeLatin1(one));
  }
  return text;
}
