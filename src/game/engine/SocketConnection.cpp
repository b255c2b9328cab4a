/*
 * Sends a script to an engine's port and turns the outcome of the exchange into a reply or an
 * error text. Ask does the talking for the other methods, and TestPort builds on it to check by a
 * known word who answers. Connect may move m_port to a detected port, which later calls then use,
 * while m_expectedPort keeps the port given at construction.
 */
#include "game/engine/SocketConnection.h"

#include "game/install/RunningEngines.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kConnectMs = 2000;

std::string DescribeFailure(ExchangeStage stage, int port) {
  switch (stage) {
    case ExchangeStage::Refused:
      return "Failed to connect to Creatures engine on port " + std::to_string(port);
    case ExchangeStage::ConnectTimeout:
      return "Timed out connecting to Creatures engine on port " + std::to_string(port);
    case ExchangeStage::Send:
      return "Failed to send script to engine";
    default:
      return "Failed to receive response from engine";
  }
}

}  // namespace

ScriptReply SocketConnection::Ask(int port, const std::string& script, int timeoutMs) const {
  // timeoutMs limits the connection and each silence, not the whole call: 500 gives 500 ms for
  // both, while totalMs keeps its default of 60,000.
  const ExchangeLimits limits{std::min(kConnectMs, timeoutMs), timeoutMs};
  ExchangeResult result = ExchangeWithPort(port, script + "\nrscr", limits, m_stop.get());
  // A stop counts as having reached the server, even before the connection stood, so mayHaveRun
  // can be true for a script that wasn't sent.
  if (!result) return {.error = DescribeFailure(result.stage, port), .mayHaveRun = result.HasReachedServer()};
  return {.completed = true, .text = std::move(result.reply)};
}

ScriptReply SocketConnection::TestPort(int port, int timeoutMs) const {
  ScriptReply reply = Ask(port, "outs \"connection_test\"", timeoutMs);
  if (reply.completed && reply.text.find("connection_test") == std::string::npos)
    return {.error = "What answers on port " + std::to_string(port) + " is no Creatures engine"};
  return reply;
}

ScriptReply SocketConnection::Connect(int timeoutMs) {
  ScriptReply reply = TestPort(m_port, timeoutMs);
  // Without the check for a stop, a stopped attempt would still go on to look for another port.
  if (reply.completed || (m_stop && m_stop->IsRaised())) return reply;
  const int other = DetectEnginePort();
  if (other == 0 || other == m_port) return reply;
  reply = TestPort(other, timeoutMs);
  if (reply.completed) m_port = other;
  return reply;
}

ScriptReply SocketConnection::Execute(const std::string& script, int timeoutMs) {
  return Ask(m_port, script, timeoutMs);
}

// Compares m_expectedPort, since Connect may have moved m_port away from the configured port by
// itself.
bool SocketConnection::IsAlive(int timeoutMs) {
  // Who has chosen another port since wants the game there.
  return m_expectedPort == GetConfiguredCaosPort() && TestPort(m_port, timeoutMs).completed;
}

std::string SocketConnection::Encode(const std::string& text) const {
  return EncodeLatin1(text);
}

std::string SocketConnection::Decode(const std::string& bytes) const {
  return DecodeLatin1(bytes);
}
