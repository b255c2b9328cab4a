/*
 * Finds running engines by walking the process folder: a process counts when its program has a
 * known name and its working directory holds a machine.cfg. The port of an engine comes from
 * matching the socket inodes that the process holds with those in the system's TCP tables, or else
 * from its port file. On top of this list, one engine is picked as the running one, by the
 * connected port or by the configured one. The list is kept for a second behind a mutex and the
 * two chosen ports are atomic, so threads may share these calls.
 */
#include "game/install/RunningEngines.h"

#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <set>
#include <sstream>
#include <tuple>

#include "game/install/GameFiles.h"
#include "game/install/GameFolders.h"
#include "game/install/GameIdentity.h"
#include "utils/LetterCase.h"

namespace fs = std::filesystem;

namespace {

constexpr int kDefaultPort = 20001;

// In lower case and without ".exe", since IsEngineName brings a name into that form before it
// compares: "DockingStation.EXE" becomes "dockingstation".
constexpr std::array<std::string_view, 5> kEngineNames = {"engine", "dockingstation", "creatures3", "lc2e",
                                                          "c2e"};

std::atomic<int> s_portOverride = 0;
std::atomic<int> s_connectedPort = 0;

bool IsPort(int port) {
  return port > 0 && port <= 65535;
}

bool IsEngineName(std::string name) {
  name = ToLowerAscii(name);
  if (name.ends_with(".exe")) name.resize(name.size() - 4);
  return std::ranges::find(kEngineNames, name) != kEngineNames.end();
}

// The whole text must be a number. "4711" gives 4711, while "self", "12a", an empty text and an
// overflow give 0, which callers take as "not a number". This is what tells process folders from
// the other entries.
std::uint64_t ParseNumber(std::string_view text) {
  std::uint64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

// Processes come and go during the walk. With the error code a folder that vanishes or may not be
// read just ends the loop, where the throwing form would end the whole search.
template <typename Visit>
void ForEachEntry(const fs::path& folder, Visit visit) {
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
    visit(entry->path());
}

// Reads the text of the link without following it, because the target need not be a file: a socket
// shows as "socket:[48213]". Empty on failure.
std::string ReadLink(const fs::path& link) {
  std::error_code error;
  return fs::read_symlink(link, error).string();
}

// The file that a process runs. An update of the game leaves the old one running, but deleted.
std::string GetExecutableName(const fs::path& process) {
  constexpr std::string_view kDeleted = " (deleted)";
  std::string target = ReadLink(process / "exe");
  if (target.ends_with(kDeleted)) target.resize(target.size() - kDeleted.size());
  // Without a separator find_last_of gives npos, and npos + 1 is 0, so the whole name is kept.
  return target.substr(target.find_last_of("/\\") + 1);
}

// Gives the inodes of the sockets that a process has open. A process whose descriptors may not be
// read yields an empty set, the same as one without sockets.
std::set<std::uint64_t> FindSockets(const fs::path& process) {
  constexpr std::string_view kPrefix = "socket:[";
  std::set<std::uint64_t> inodes;
  ForEachEntry(process / "fd", [&](const fs::path& descriptor) {
    const std::string target = ReadLink(descriptor);
    if (!target.starts_with(kPrefix) || !target.ends_with(']')) return;
    const std::string_view number = std::string_view(target).substr(kPrefix.size());
    // Of "socket:[48213]" the prefix is gone already and the bracket goes here, which leaves
    // 48213.
    if (const std::uint64_t inode = ParseNumber(number.substr(0, number.size() - 1))) inodes.insert(inode);
  });
  return inodes;
}

// One row of a TCP table. The inode is the link to a process, since the table itself names only
// the user.
struct Listener {
  int port = 0;
  std::uint64_t user = 0;
  std::uint64_t inode = 0;
};

// The listening sockets of one of the system's tables: "0: 0100007F:4E21 00000000:0000 0A ... ... ... USER
// ... INODE ...".
std::vector<Listener> ReadListeners(const fs::path& table) {
  std::vector<Listener> listeners;
  std::ifstream file(table);
  std::string line;
  // The first line holds the column titles.
  std::getline(file, line);
  while (std::getline(file, line)) {
    std::istringstream tokens(line);
    std::array<std::string, 10> token;
    // A short line leaves the remaining tokens empty, and the test of the state below then drops
    // it.
    for (std::string& text : token) tokens >> text;
    const std::string& address = token[1];
    const std::size_t colon = address.rfind(':');
    // 0A is the state of a listening socket, so connections that use the same port are passed
    // over.
    if (token[3] != "0A" || colon == std::string::npos) continue;
    Listener listener;
    // The port is hexadecimal: 4E21 is 20001. If it cannot be read it stays 0 and the row is
    // dropped below.
    std::from_chars(address.data() + colon + 1, address.data() + address.size(), listener.port, 16);
    listener.user = ParseNumber(token[7]);
    listener.inode = ParseNumber(token[9]);
    if (listener.port > 0 && listener.inode > 0) listeners.push_back(listener);
  }
  return listeners;
}

std::vector<Listener> ReadAllListeners(const std::string& processFolder) {
  // A socket opened for IPv6 is listed only in the second table, even when it takes IPv4
  // connections too.
  std::vector<Listener> all = ReadListeners(processFolder + "/net/tcp");
  for (const Listener& listener : ReadListeners(processFolder + "/net/tcp6")) all.push_back(listener);
  return all;
}

// When a process listens on several ports, the first in table order is taken, those of the IPv4
// table before the others.
int FindListeningPort(const std::vector<Listener>& listeners, const std::set<std::uint64_t>& inodes) {
  const auto found = std::ranges::find_if(
      listeners, [&](const Listener& listener) { return inodes.contains(listener.inode); });
  return found == listeners.end() ? 0 : found->port;
}

// 0 when there is no valid port in the file.
int ReadPortFile(const std::string& path) {
  std::string text;
  if (!ReadSmallTextFile(path, text)) return 0;
  // strtol stops at the first character that is no digit, so a line break after the number is
  // fine. A number too large comes back as the largest long and fails the range test.
  const long port = std::strtol(text.c_str(), nullptr, 10);
  return port > 0 && port <= 65535 ? static_cast<int>(port) : 0;
}

void FindPort(RunningEngine& engine, const fs::path& process, const std::vector<Listener>& listeners) {
  // The open socket shows where the process listens now, so it goes before the file, which only
  // says what was once written.
  engine.caosPort = FindListeningPort(listeners, FindSockets(process));
  if (engine.caosPort == 0 && !engine.mainDirectory.empty())
    engine.caosPort = ReadPortFile(JoinGamePath(engine.mainDirectory, "port"));
  if (engine.caosPort > 0) return;
  engine.portError =
      "Could not determine this copy's CAOS port (it has no listening socket and no readable \"port\" file "
      "in " +
      (engine.mainDirectory.empty() ? "its main directory" : engine.mainDirectory) + ").";
}

}  // namespace

std::vector<RunningEngine> FindRunningEngines(const std::string& processFolder) {
  std::vector<RunningEngine> engines;
  // Read once for all processes, before the walk, as the tables cover the whole system.
  const std::vector<Listener> listeners = ReadAllListeners(processFolder);
  ForEachEntry(processFolder, [&](const fs::path& process) {
    RunningEngine engine;
    engine.pid = ParseNumber(process.filename().string());
    if (engine.pid == 0 || !IsEngineName(GetExecutableName(process))) return;
    std::error_code error;
    engine.workingDirectory = fs::canonical(process / "cwd", error).string();
    // The process may have ended meanwhile, or belong to someone whose links may not be read.
    if (error) return;
    engine.machineConfigPath = JoinGamePath(engine.workingDirectory, "machine.cfg");
    if (!fs::is_regular_file(engine.machineConfigPath, error)) return;
    engine.gameName = GetGameName(engine.machineConfigPath);
    engine.mainDirectory = GetInstallDirectory("Main Directory", engine.machineConfigPath);
    // Needs the main directory from the line above, where it looks for the port file.
    FindPort(engine, process, listeners);
    engines.push_back(std::move(engine));
  });
  // Gives an order that does not depend on process numbers, so that code which takes the first
  // fitting engine chooses alike each time.
  std::ranges::sort(engines, {}, [](const RunningEngine& engine) {
    return std::tie(engine.gameName, engine.workingDirectory);
  });
  return engines;
}

std::vector<RunningEngine> GetRunningEngines() {
  using Clock = std::chrono::steady_clock;
  static std::mutex mutex;
  static std::vector<RunningEngine> engines;
  static Clock::time_point foundAt;
  // Held during the search too: threads that come at the same time wait and then share one result.
  const std::lock_guard lock(mutex);
  const Clock::time_point now = Clock::now();
  // The default time point marks that no search has been made yet. An empty list could not tell
  // this, since it is also a valid result.
  if (foundAt == Clock::time_point() || now - foundAt >= std::chrono::seconds(1)) {
    engines = FindRunningEngines();
    foundAt = now;
  }
  return engines;
}

int DetectEnginePort() {
  // Searches anew and does not use the list kept for a second, so an engine that has just started
  // is seen.
  for (const RunningEngine& engine : FindRunningEngines())
    if (engine.caosPort > 0) return engine.caosPort;
  return 0;
}

void SetCaosPortOverride(int port) {
  s_portOverride = port;
}

void SetConnectedCaosPort(int port) {
  s_connectedPort = port;
}

int GetConfiguredCaosPort() {
  // The override is stored unchecked; a value outside 1 to 65535 is passed over here like 0.
  if (const int port = s_portOverride; IsPort(port)) return port;
  const char* home = std::getenv("HOME");
  const int port = home ? ReadPortFile(std::string(home) + "/.creaturesengine/port") : 0;
  return port > 0 ? port : kDefaultPort;
}

std::string GetRunningEngineDirectory() {
  // Read once, so that both decisions below rest on the same value even if another thread changes
  // it.
  const int connected = s_connectedPort;
  const int wanted = connected > 0 ? connected : GetConfiguredCaosPort();
  std::string other;
  for (const RunningEngine& engine : GetRunningEngines()) {
    // An engine whose port is unknown has 0 and cannot match, as the wanted port is above 0.
    if (engine.caosPort == wanted) return engine.workingDirectory;
    if (engine.caosPort > 0 && other.empty()) other = engine.workingDirectory;
  }
  // While connected, no other engine may stand in, or files of the wrong game would be used.
  // Otherwise the first engine with a known port will do.
  return connected > 0 ? std::string() : other;
}

std::string GetMachineConfigPath() {
  const std::string folder = GetRunningEngineDirectory();
  // An empty folder is passed on as it is, so the result does not become a path to some other
  // machine.cfg.
  return folder.empty() ? folder : JoinGamePath(folder, "machine.cfg");
}

bool IsPortOfOtherUser(int port, const std::string& processFolder) {
  return std::ranges::any_of(ReadAllListeners(processFolder), [&](const Listener& listener) {
    return listener.port == port && listener.user != ::getuid();
  });
}

// Goes from the port to the inodes of its listeners, then looks for a process that holds one of
// them. If several processes share the socket, the first one met is returned.
std::uint64_t FindListeningProcess(int port, const std::string& processFolder) {
  std::set<std::uint64_t> wanted;
  for (const Listener& listener : ReadAllListeners(processFolder))
    if (listener.port == port) wanted.insert(listener.inode);
  std::uint64_t pid = 0;
  if (wanted.empty()) return pid;
  ForEachEntry(processFolder, [&](const fs::path& process) {
    const std::uint64_t candidate = ParseNumber(process.filename().string());
    // The walk cannot be stopped from here, so after a hit the remaining entries are skipped
    // before their descriptors are read.
    if (pid > 0 || candidate == 0) return;
    const std::set<std::uint64_t> sockets = FindSockets(process);
    if (std::ranges::any_of(wanted, [&](std::uint64_t inode) { return sockets.contains(inode); }))
      pid = candidate;
  });
  return pid;
}
