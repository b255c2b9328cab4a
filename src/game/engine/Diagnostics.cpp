/*
 * Tests the way to a running game step by step and writes a text report. RunDiagnostics hands over
 * each result as soon as it is there, and later tests run even when earlier ones fail.
 * BuildDiagnosticReport lists the results it is given and looks up port, engines, bridges and
 * folders anew, so that part shows the moment of the report, not of the tests. Nothing is kept
 * between the two calls.
 */
#include "game/engine/Diagnostics.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>

#include "game/caos/CaosText.h"
#include "game/engine/BridgeConnection.h"
#include "game/engine/SocketConnection.h"
#include "game/install/GameFiles.h"
#include "game/install/GameFolders.h"
#include "game/install/GameIdentity.h"
#include "game/install/RunningEngines.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kProbeMs = 1000;
constexpr const char* kNoBridge = "No engine answered on the CAOS socket ports";

// Makes a shared pointer that owns nothing and never deletes the signal, so the signal must
// outlive the connection that gets it. Both callers use a temporary that ends with its statement.
// A std::weak_ptr made from it would be expired from the start.
std::shared_ptr<const StopSignal> Borrow(const StopSignal& stop) {
  return {std::shared_ptr<void>(), &stop};
}

// Asks for a fixed text and looks for it in the reply. Another program may listen on the port and
// answer something: a complete reply without the text still fails, but with other words.
DiagnosticResult TestScript(int port, const StopSignal& stop) {
  const ScriptReply reply = SocketConnection(port, Borrow(stop)).Execute("outs \"Orvane test\"", 5000);
  DiagnosticResult result{"C3/DS CAOS Command Execution Test", false, "Failed to execute: " + reply.error};
  if (!reply.completed) return result;
  result.passed = reply.text.find("Orvane test") != std::string::npos;
  result.details = result.passed ? "Successfully executed test command"
                                 : "Failed to execute: the reply is not that of a Creatures engine";
  return result;
}

DiagnosticResult TestProcess(int port) {
  const std::uint64_t pid = FindListeningProcess(port);
  const std::string where = "on port " + std::to_string(port);
  return {"C3/DS Port to Process ID Mapping", pid > 0,
          pid > 0 ? "PID " + std::to_string(pid) + " listening " + where : "No process found " + where};
}

// A missing build or world is left out, but the process ID is printed even when the bridge didn't
// give it: port 20102 with nothing else known reads "Port 20102, PID 0".
std::string DescribeBridgeEngine(const BridgeInfo& info) {
  std::string text = "Port " + std::to_string(info.port) + ", PID " + std::to_string(info.pid);
  if (!info.build.empty()) text += ", build " + info.build;
  if (!info.world.empty()) text += ", world \"" + info.world + '"';
  return info.underWine ? text + ", under Wine" : text;
}

DiagnosticResult TestBridgePorts(GameType game, const std::vector<BridgeInfo>& bridges) {
  DiagnosticResult result{std::string(GameTypeName(game)) + " CAOS Socket", false, {}};
  for (const BridgeInfo& bridge : bridges) {
    if (bridge.game != game) continue;
    // `passed` doubles as the mark for a first entry, so it must be set after the text is added.
    // Two bridges give "Port 20101, PID 7; Port 20102, PID 9".
    result.details += (result.passed ? "; " : "") + DescribeBridgeEngine(bridge);
    result.passed = true;
  }
  if (!result.passed) result.details = kNoBridge;
  return result;
}

DiagnosticResult TestBridgeScript(GameType game, const StopSignal& stop) {
  using Clock = std::chrono::steady_clock;
  const auto start = Clock::now();
  // Connect looks for the game by itself, so this result doesn't depend on the list that
  // TestBridgePorts got. The time covers the search and the question.
  const ScriptReply reply = BridgeConnection(game, Borrow(stop)).Connect(kProbeMs);
  const auto spent = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - start).count();
  return {std::string(GameTypeName(game)) + " Socket Connection", reply.completed,
          reply.completed ? DescribeTestAnswer(reply) + " in " + std::to_string(spent) + " ms" : reply.error};
}

// The report

std::string DescribeResults(const std::vector<DiagnosticResult>& results) {
  std::string text = "Diagnostic Tests:\n-----------------\n";
  for (const DiagnosticResult& result : results) {
    std::string name = result.name;
    // Pads to 40 bytes so that the colons line up; max keeps longer names whole. "Platform
    // Detection" has 18 and gets 22 blanks.
    name.resize(std::max<std::size_t>(name.size(), 40), ' ');
    text += name + " : " + (result.passed ? "PASS" : "FAIL");
    text += (result.details.empty() ? "" : " - " + result.details) + '\n';
  }
  const auto passed = std::ranges::count(results, true, &DiagnosticResult::passed);
  return text + "\nSummary:\n--------\nPassed: " + std::to_string(passed) + '/' +
         std::to_string(results.size()) + '\n';
}

std::string DescribePort(int port) {
  std::string text = "\nSocket Configuration:\n  Port: " + std::to_string(port) + '\n';
  const char* home = std::getenv("HOME");
  if (!home) return text;
  const std::string path = std::string(home) + "/.creaturesengine/port";
  std::string content;
  const bool found = ReadSmallTextFile(path, content);
  // Shown beside the configured port so that a difference is visible. The contents go through
  // atoi: "20001" shows as 20001, text without a leading number as 0.
  return text + "  Port file: " + path +
         (found ? " (contains: " + std::to_string(std::atoi(content.c_str())) + ")\n" : " (NOT FOUND)\n");
}

std::string DescribeRunningEngine() {
  const std::string folder = GetRunningEngineDirectory();
  if (folder.empty()) return "\nEngine Information:\n  Engine Working Directory: Could not determine\n";
  return "\nEngine Information:\n  Engine Working Directory: " + folder +
         "\n  Machine Config Path: " + GetMachineConfigPath() +
         "\n  Game Name: " + GetGameName(GetMachineConfigPath()) + '\n';
}

std::string DescribeListeners(int port, const std::vector<std::string>& lines) {
  const std::string number = std::to_string(port);
  std::string text;
  // Only listening sockets count, not connections that are already open. The lines aren't checked
  // for the port: the caller must have picked them, and the label takes its number from `port`.
  for (const std::string& line : lines)
    if (line.find("LISTEN") != std::string::npos) text += "  Port " + number + " listener: " + line + '\n';
  return "\nNetwork Listening Check:\n" +
         (text.empty() ? "  No process listening on port " + number + '\n' : text);
}

std::string DescribeBridges() {
  std::string text = "\nCreatures 1 and 2 (CAOS socket):\n";
  // Scans again instead of using earlier results, and without a stop signal, so the caller can't
  // cut it short.
  const std::vector<BridgeInfo> bridges = ScanBridgePorts(kProbeMs);
  if (bridges.empty()) text += std::string("  ") + kNoBridge + '\n';
  for (const BridgeInfo& bridge : bridges) {
    text += "  " + std::string(GameTypeName(bridge.game)) + ": " + DescribeBridgeEngine(bridge) + '\n';
    for (const auto& [name, value] : bridge.unixValues) text += "    " + name + ": " + value + '\n';
  }
  return text;
}

// Folders and worlds may be named in another encoding than the rest.
std::string DecodeLines(const std::string& text) {
  // One folder in another encoding can't change how the other lines are read. A break is added
  // only after some text, so empty lines at the very start would be lost; the report starts with
  // its title.
  std::string decoded;
  for (const std::string& line : SplitText(text, "\n"))
    decoded += (decoded.empty() ? "" : "\n") + DecodeText(line);
  return decoded;
}

std::string DescribeFolders(const RunningEngine& engine) {
  const std::string& config = engine.machineConfigPath;
  std::string text = "  " + engine.gameName + " (" + config + ")\n";
  DirectoryEnvironment environment;
  if (!BuildDirectoryEnvironment(config, environment))
    return text + "    Player data: unknown (machine.cfg or user.cfg can't be read)\n";
  const PlayerDataDecision decision = DecidePlayerDataLocation(environment);
  text += std::string("    Player data: ") +
          (decision.useDocuments ? "Documents (split install)" : "game folder") + ", because " +
          std::string(decision.reason) + '\n';
  for (const char* key : {"Worlds Directory", "Exported Creatures Directory", "Genetics Directory",
                          "Resource Files Directory"}) {
    // The effective folder is printed only where it differs from the installed one, so a line
    // without "per-user copy" means that both are the same.
    const std::string installed = GetInstallDirectory(key, config);
    const std::string effective = GetEffectiveDirectory(key, config);
    text += std::string("    ") + key + ": " + (installed.empty() ? "(none)" : installed) +
            (installed == effective ? "" : "  (per-user copy: " + effective + ")") + '\n';
  }
  return text;
}

}  // namespace

void RunDiagnostics(const std::string& operatingSystem, const std::function<void(DiagnosticResult)>& report,
                    const StopSignal& stop) {
  const int port = GetConfiguredCaosPort();
  const std::string number = std::to_string(port);
  report({"Platform Detection", true, "Linux - " + operatingSystem});
  // The game counts as running if the configured port answers or DetectEnginePort finds one. PASS
  // here with FAIL in the connection test below can thus mean that an engine uses another port
  // than the configured one.
  const bool isRunning = CanConnect(port, 100) || DetectEnginePort() > 0;
  report({"C3/DS Engine Process Detection", isRunning,
          isRunning ? "Engine process found" : "No engine process detected"});
  report({"C3/DS Socket Port Discovery", true, "Port: " + number});
  const bool listens = CanConnect(port, kProbeMs);
  report({"C3/DS Socket Connection Test", listens,
          (listens ? "Successfully connected to port " : "Cannot connect to port ") + number});
  report(TestProcess(port));
  report(TestScript(port, stop));
  // One scan serves both games. Raising `stop` reaches this scan and the scripts, but nothing
  // leaves the function early, so the remaining results are still reported.
  const std::vector<BridgeInfo> bridges = ScanBridgePorts(kProbeMs, &stop);
  for (const GameType game : {GameType::C1, GameType::C2}) {
    report(TestBridgePorts(game, bridges));
    report(TestBridgeScript(game, stop));
  }
}

std::string BuildDiagnosticReport(const std::vector<DiagnosticResult>& results,
                                  const DiagnosticSystem& system) {
  const int port = GetConfiguredCaosPort();
  std::string text =
      "Engine Connection Diagnostic Report\n====================================\n\nGenerated: " +
      system.time + "\n\nPlatform Information:\n  OS: " + system.operatingSystem +
      "\n  Architecture: " + system.architecture + "\n  wxWidgets: " + system.toolkitVersion +
      "\n\nConnection Methods:\n  C3/DS: Socket, port " + std::to_string(port) +
      "\n  Creatures 1 and 2: CAOS socket\n\n" + DescribeResults(results) +
      "\nAdditional Information:\n----------------------\n" + DescribePort(port) + DescribeRunningEngine() +
      DescribeListeners(port, system.listeners) + DescribeBridges() + "\nc2e Game Folders:\n";
  const std::vector<RunningEngine> engines = FindRunningEngines();
  if (engines.empty()) text += "  No c2e engine running\n";
  for (const RunningEngine& engine : engines) text += DescribeFolders(engine);
  return DecodeLines(text);
}
