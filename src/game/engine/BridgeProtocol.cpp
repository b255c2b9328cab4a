/*
 * Speaks the text protocol of the bridges, which are looked for on ten ports in a row. A request
 * or reply is a header line of fields separated by spaces, then a body whose length the header
 * states. AskBridge talks to one port, while ScanBridgePorts asks all ten for their details. What
 * is learned goes into a cache for the whole process, where a connected bridge takes precedence
 * over a scanned one.
 */
#include "game/engine/BridgeProtocol.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdlib>
#include <mutex>
#include <numeric>
#include <optional>

namespace {

constexpr std::string_view kTag = "SFC-CAOS/1";
constexpr int kFirstPort = 20101;
constexpr std::size_t kPortCount = 10;

// Asking for details gives "SFC-CAOS/1 INFO 0" and a line break. With a game, its number follows
// the length: the 11 bytes of "dde: putv 1" make "EXEC 11" and then that number.
std::string BuildBridgeRequest(std::string_view verb, std::string_view body, GameType game) {
  std::string request(kTag);
  request.append(" ").append(verb).append(" ").append(std::to_string(body.size()));
  if (game != GameType::None) request.append(" ").append(std::to_string(static_cast<int>(game)));
  return request.append("\n").append(body);
}

std::string DescribeFailure(ExchangeStage stage, int port, int timeoutMs) {
  switch (stage) {
    case ExchangeStage::Refused:
    case ExchangeStage::ConnectTimeout:
      return "Nothing answered on port " + std::to_string(port);
    case ExchangeStage::Send:
      return "The engine stopped reading the request";
    case ExchangeStage::TooLarge:
      return "The reply is too large to be from an engine";
    default:
      return "No reply within " + std::to_string(timeoutMs) + " ms";
  }
}

// The bridges that were heard last, for everybody who needs a folder and can't wait.
struct KnownBridges {
  std::mutex mutex;
  std::map<GameType, BridgeInfo> connected;
  std::vector<BridgeInfo> scanned;
};
KnownBridges& GetKnownBridges() {
  // A local static is built on first use, and C++ makes that safe when several threads arrive at
  // once.
  static KnownBridges bridges;
  return bridges;
}

std::optional<BridgeInfo> ParseBridgeInfo(std::string_view body, int port) {
  std::map<std::string, std::string, std::less<>> values;
  while (!body.empty()) {
    const std::string_view line = body.substr(0, body.find('\n'));
    // The last line may lack a line break. The minimum then keeps the removal from going past the
    // end.
    body.remove_prefix(std::min(line.size() + 1, body.size()));
    // Splitting at the first "=" leaves later ones in the value, as in a title that contains one.
    // Lines without it are skipped, and a repeated key keeps its last value.
    const std::size_t equals = line.find('=');
    if (equals != std::string_view::npos)
      values[std::string(line.substr(0, equals))] = line.substr(equals + 1);
  }
  BridgeInfo info;
  // A missing key reads as empty text here, which strtol turns into 0.
  info.game = static_cast<GameType>(std::strtol(values["game"].c_str(), nullptr, 10));
  if (info.game != GameType::C1 && info.game != GameType::C2) return std::nullopt;
  info.port = port;
  info.pid = std::strtoull(values["pid"].c_str(), nullptr, 10);
  info.underWine = values["wine"] == "1";
  info.title = values["title"];
  info.build = values["build"];
  info.world = values["world"];
  constexpr std::string_view kUnix = "unix.";
  // The prefix is dropped: "unix.user.x" is stored as "user.x", the form that
  // GetBridgeUserDirectory asks for. Empty values are left out, so they look the same as missing
  // ones.
  for (const auto& [key, value] : values)
    if (key.starts_with(kUnix) && !value.empty()) info.unixValues[key.substr(kUnix.size())] = value;
  return info;
}

}  // namespace

// Returns either a status with its body or an error with both empty. A status of refusal still
// counts as a well-formed reply.
BridgeReply ParseBridgeReply(std::string_view reply) {
  const auto fail = [](const char* error) { return BridgeReply{{}, {}, error}; };
  if (reply.empty()) return fail("The engine closed the connection without replying");
  const std::size_t end = reply.find('\n');
  if (end == std::string_view::npos) return fail("The engine's reply has no header");

  const std::string_view header = reply.substr(0, end);
  const std::size_t first = header.find(' ');
  const std::size_t second = first == std::string_view::npos ? first : header.find(' ', first + 1);
  // The header must have exactly two spaces. In "SFC-CAOS/1 OK 5" they are at 10 and 13, which
  // makes the status "OK" and the digits "5".
  if (second == std::string_view::npos || header.substr(0, first) != kTag ||
      header.find(' ', second + 1) != std::string_view::npos)
    return fail("The reply is not an SFC-CAOS/1 reply");

  const std::string_view body = reply.substr(end + 1);
  const std::string_view digits = header.substr(second + 1);
  std::uint64_t length = 0;
  const auto [stop, error] = std::from_chars(digits.data(), digits.data() + digits.size(), length);
  // The digits must be a number to their very end, and the body must match it exactly. A longer
  // body is refused just like a shorter one.
  if (digits.size() > 10 || error != std::errc() || stop != digits.data() + digits.size() ||
      length != body.size())
    return fail("The engine's reply was cut short");
  const std::string_view status = header.substr(first + 1, second - first - 1);
  return {std::string(status), std::string(body), {}};
}

BridgeAnswer AskBridge(int port, std::string_view verb, std::string_view body, GameType game, int timeoutMs,
                       const StopSignal* stop) {
  // The first limit is capped at two seconds: a timeout of 500 gives 500, one of 10000 gives 2000.
  const ExchangeLimits limits{std::min(2000, timeoutMs), timeoutMs};
  const ExchangeResult result = ExchangeWithPort(port, BuildBridgeRequest(verb, body, game), limits, stop);
  BridgeAnswer answer;
  if (result)
    static_cast<BridgeReply&>(answer) = ParseBridgeReply(result.reply);
  else
    answer.error = DescribeFailure(result.stage, port, timeoutMs);
  // Set after success and failure alike. BridgeConnection needs it to tell a script that can't
  // have run from one whose reply was lost.
  answer.reached = result.HasReachedServer();
  return answer;
}

std::vector<BridgeInfo> ScanBridgePorts(int timeoutMs, const StopSignal* stop) {
  std::array<int, kPortCount> ports{};
  std::iota(ports.begin(), ports.end(), kFirstPort);
  const std::string request = BuildBridgeRequest("INFO", {}, GameType::None);
  const std::vector<ExchangeResult> results =
      ExchangeWithPorts(ports, request, {timeoutMs, timeoutMs, timeoutMs}, stop);

  std::vector<BridgeInfo> bridges;
  for (std::size_t i = 0; i < results.size(); ++i) {
    // A silent port, a malformed reply or an unknown game isn't an error of the scan; that port is
    // just left out.
    if (!results[i]) continue;
    const BridgeReply reply = ParseBridgeReply(results[i].reply);
    if (reply.status != "OK") continue;
    if (auto info = ParseBridgeInfo(reply.body, ports[i])) bridges.push_back(std::move(*info));
  }
  KnownBridges& known = GetKnownBridges();
  // Locked after the exchange, so lookups in the cache don't wait for the network.
  const std::lock_guard lock(known.mutex);
  // The old list is replaced even by an empty one, so bridges that are gone don't linger.
  known.scanned = bridges;
  return bridges;
}

std::string GetCachedBridgeValue(GameType game, std::string_view key) {
  KnownBridges& known = GetKnownBridges();
  const std::lock_guard lock(known.mutex);
  const auto connected = known.connected.find(game);
  const auto scanned = std::ranges::find(known.scanned, game, &BridgeInfo::game);
  // The pointer leads into the cache and is valid under the lock; the value is copied before the
  // lock ends. If the connected bridge lacks the key, the scanned one isn't consulted.
  const BridgeInfo* bridge = connected != known.connected.end() ? &connected->second
                             : scanned != known.scanned.end()   ? &*scanned
                                                                : nullptr;
  if (!bridge) return {};
  const auto found = bridge->unixValues.find(key);
  return found == bridge->unixValues.end() ? std::string() : found->second;
}

std::string GetBridgeUserDirectory(GameType game, std::string_view key) {
  std::string folder = GetCachedBridgeValue(game, "user." + std::string(key));
  // The slash lets a file name be appended directly. An unknown folder stays empty and doesn't
  // become "/".
  if (!folder.empty() && !folder.ends_with('/')) folder += '/';
  return folder;
}

// The bridge is copied, so the caller's object may go away afterwards. Null forgets the
// connection, and lookups fall back on the last scan.
void SetConnectedBridge(GameType game, const BridgeInfo* bridge) {
  KnownBridges& known = GetKnownBridges();
  const std::lock_guard lock(known.mutex);
  if (bridge)
    known.connected[game] = *bridge;
  else
    known.connected.erase(game);
}
