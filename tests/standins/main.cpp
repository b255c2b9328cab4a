// Stand-ins for the games, to try the program on and for its tests. As a game of the Creatures 3 family is
// found by the name of its program, this one is called lc2e.
//
//   tools/xrun build/dev/tests/lc2e run build/dev/orvane    all three games for as long as the command runs
//   lc2e engine PORT            a game of the Creatures 3 family, in its folder
//   lc2e bridge GAME PORT       Creatures 1 or 2 with its bridge, in its folder
//   lc2e folders FOLDER [NAME]  creates the folders of all games and a home for their player
//
// Each game writes what it is asked to the file "requests" in its folder, and misbehaves as the file "fault"
// there says, which may change at any time. Its line is one of these, and may end in words that a request
// must hold to be met with it:
//   late MS | silent | bytes MS | endless | close | cut | reply | change | hatch | gone
// With "reply" it gives the bytes of the file "reply", with "change" a creature comes into the world after
// the answer, with "hatch" all eggs hatch. On SIGUSR1 a game moves to the next port.

#include <arpa/inet.h>
#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <mutex>
#include <sstream>
#include <thread>

#include "standins/Answers.h"

namespace fs = std::filesystem;

namespace {

struct Fault {
  std::string kind;
  int milliseconds = 0;
};

// The fault that a request is to meet now; none without a file.
Fault ReadFault(const std::string& request) {
  Fault fault;
  std::ifstream file("fault");
  file >> fault.kind;
  if (fault.kind == "late" || fault.kind == "bytes") file >> fault.milliseconds;
  std::string words;
  std::getline(file >> std::ws, words);
  return request.find(words) == std::string::npos ? Fault() : fault;
}

void Sleep(int milliseconds) {
  std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

// The games speak ISO 8859-1; the world is kept in UTF-8.
std::string ToGameText(const std::string& text) {
  std::string bytes;
  for (const char c : text) {
    if ((c & 0xC0) != 0x80)
      bytes += c;
    else  // the second half of a character
      bytes.back() = static_cast<char>((bytes.back() & 3) << 6 | (c & 0x3F));
  }
  return bytes;
}
std::string FromGameText(const std::string& bytes) {
  std::string text;
  for (const char c : bytes) {
    const auto byte = static_cast<unsigned char>(c);
    if (byte >= 0x80) text += static_cast<char>(0xC0 | byte >> 6);
    text += static_cast<char>(byte >= 0x80 ? 0x80 | (byte & 0x3F) : byte);
  }
  return text;
}

// How a game is spoken to.
class Protocol {
 public:
  explicit Protocol(World world) : m_world(std::move(world)) {}
  virtual ~Protocol() = default;
  virtual bool IsComplete(const std::string& request) const = 0;

  std::string Answer(const std::string& request, const std::string& fault) {
    const std::lock_guard lock(m_mutex);
    std::ofstream("requests", std::ios::app | std::ios::binary) << request << "\n--------\n";
    if (fault == "reply") {
      std::ifstream file("reply", std::ios::binary);
      return {std::istreambuf_iterator<char>(file), {}};
    }
    std::string reply = MakeReply(request);
    if (fault == "change") m_world.creatures.push_back({m_world.Conceive("norn"), "Newcomer", "", ""});
    while (fault == "hatch" && !m_world.eggs.empty()) m_world.Hatch(m_world.eggs.front());
    return reply;
  }

 protected:
  virtual std::string MakeReply(const std::string& request) = 0;
  World m_world;

 private:
  std::mutex m_mutex;
};

class Engine : public Protocol {
 public:
  using Protocol::Protocol;
  bool IsComplete(const std::string& request) const override { return request.ends_with("\nrscr"); }

 private:
  std::string MakeReply(const std::string& request) override {
    return ToGameText(AnswerEngineScript(m_world, FromGameText(request.substr(0, request.size() - 5))).text);
  }
};

class Bridge : public Protocol {
 public:
  using Protocol::Protocol;
  bool IsComplete(const std::string& request) const override {
    const std::size_t end = request.find('\n');
    return end != std::string::npos && request.size() - end - 1 >= ReadHeader(request).length;
  }

 private:
  struct Header {
    std::string tag;
    std::string verb;
    std::size_t length = 0;
    int game = 0;
  };
  static Header ReadHeader(const std::string& request) {
    Header header;
    std::istringstream(request.substr(0, request.find('\n'))) >> header.tag >> header.verb >> header.length >>
        header.game;
    return header;
  }
  static std::string Frame(const char* status, const std::string& body) {
    return std::string("SFC-CAOS/1 ") + status + ' ' + std::to_string(body.size()) + '\n' + body;
  }

  std::string MakeReply(const std::string& request) override {
    const Header header = ReadHeader(request);
    if (header.verb == "INFO") return Frame("OK", ToGameText(DescribeGame()));
    if (header.game != 0 && header.game != m_world.game)
      return Frame("WRONGGAME", std::to_string(m_world.game));
    const ::Answer answer = AnswerBridgeScript(m_world, FromGameText(request.substr(request.find('\n') + 1)));
    return Frame(answer.failed ? "FAIL" : "OK", ToGameText(answer.text));
  }

  std::string DescribeGame() const {
    const std::string folder = m_world.genetics.parent_path().string() + '/';
    std::ostringstream info;
    info << "game=" << m_world.game << "\npid=" << getpid()
         << "\nwine=1\ntitle=Creatures\nbuild=stand-in\nworld=" << m_world.name << '\n';
    for (const char* owner : {"user", "install"}) {
      const auto add = [&](const char* setting, const char* name) {
        info << "unix." << owner << '.' << setting << " Directory=" << folder << name << '\n';
      };
      add("Genetics", "Genetics");
      add("Eggs", "Eggs");
      add(m_world.game == 1 ? "Image" : "Images", "Images");
      if (m_world.game == 1) add("Palette", "Palettes");
    }
    if (m_world.game == 2) info << "unix.Executable=" << folder << "Creatures2.exe\n";
    return info.str();
  }
};

bool Send(int client, const char* data, std::size_t size) {
  return send(client, data, size, MSG_NOSIGNAL) == static_cast<ssize_t>(size);
}

void Reply(int client, std::string reply, const Fault& fault) {
  if (fault.kind == "late") Sleep(fault.milliseconds);
  if (fault.kind == "close") return;
  if (fault.kind == "cut") reply.resize(reply.size() / 2);
  if (fault.kind == "bytes") {
    for (const char& byte : reply) {
      if (!Send(client, &byte, 1)) return;
      Sleep(fault.milliseconds);
    }
  } else if (fault.kind == "endless") {
    const std::string block(65'536, 'x');
    while (Send(client, block.data(), block.size())) {
    }
  } else {
    Send(client, reply.data(), reply.size());
  }
}

void Serve(int client, Protocol& protocol) {
  std::string request;
  char piece[65'536];
  while (!protocol.IsComplete(request)) {
    const ssize_t size = recv(client, piece, sizeof piece, 0);
    if (size <= 0) return;
    request.append(piece, static_cast<std::size_t>(size));
  }
  const Fault fault = ReadFault(request);
  if (fault.kind == "gone") _exit(0);
  const std::string reply = protocol.Answer(request, fault.kind);
  if (fault.kind == "silent") {
    recv(client, piece, sizeof piece, 0);  // until the other side gives up
    return;
  }
  Reply(client, reply, fault);
}

int OpenPort(int port) {
  const int server = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const int yes = 1;
  setsockopt(server, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<std::uint16_t>(port));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  if (bind(server, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 && listen(server, 100) == 0)
    return server;
  std::perror("lc2e");
  std::exit(1);
}

volatile std::sig_atomic_t g_isToMove = 0;

int Listen(int port, Protocol& protocol) {
  struct sigaction move {};
  move.sa_handler = [](int) { g_isToMove = 1; };
  sigaction(SIGUSR1, &move, nullptr);
  int server = OpenPort(port);
  std::puts("ready");
  std::fflush(stdout);
  while (true) {
    if (g_isToMove) {
      g_isToMove = 0;
      close(server);
      server = OpenPort(++port);
    }
    pollfd waiting{server, POLLIN, 0};
    if (poll(&waiting, 1, 50) <= 0) continue;
    const int client = accept4(server, nullptr, nullptr, SOCK_CLOEXEC);
    std::thread([client, &protocol] {
      Serve(client, protocol);
      close(client);
    }).detach();
  }
}

int RunEngine(int port) {
  World world = MakeWorld(3, fs::current_path());
  std::ifstream config("machine.cfg");
  for (std::string line; std::getline(config, line);)
    if (line.starts_with("\"Game Name\" \"")) world.gameName = line.substr(13, line.rfind('"') - 13);
  Engine engine(std::move(world));
  return Listen(port, engine);
}

int RunBridge(int game, int port) {
  Bridge bridge(MakeWorld(game, fs::current_path()));
  return Listen(port, bridge);
}

pid_t Start(const fs::path& folder, std::vector<const char*> arguments) {
  int ready[2];
  if (pipe2(ready, O_CLOEXEC) != 0) return -1;
  const pid_t process = fork();
  if (process == 0) {
    fs::current_path(folder);
    dup2(ready[1], STDOUT_FILENO);
    arguments.insert(arguments.begin(), "lc2e");
    arguments.push_back(nullptr);
    execv(fs::read_symlink("/proc/self/exe").c_str(), const_cast<char**>(arguments.data()));
    _exit(1);
  }
  close(ready[1]);
  char byte;
  if (read(ready[0], &byte, 1) != 1) std::fputs("lc2e: a game did not start\n", stderr);
  return process;  // the pipe stays open, for games that write to it
}

int RunCommand(char** command) {
  std::string root = (fs::temp_directory_path() / "games-XXXXXX").string();
  if (!mkdtemp(root.data())) return 1;
  const char* name = std::getenv("GAME_NAME");
  const GameFolders folders = MakeFolders(root, name ? name : "Docking Station");
  const pid_t games[] = {Start(folders.games[0], {"bridge", "1", "20101"}),
                         Start(folders.games[1], {"bridge", "2", "20102"}),
                         Start(folders.games[2], {"engine", "20001"})};
  setenv("HOME", folders.home.c_str(), 1);
  for (int game = 1; game <= 3; ++game)
    setenv(("GAME" + std::to_string(game)).c_str(), folders.games[game - 1].c_str(), 1);
  const pid_t process = fork();
  if (process == 0) {
    execvp(command[0], command);
    std::perror(command[0]);
    _exit(127);
  }
  int status = 0;
  waitpid(process, &status, 0);
  for (const pid_t game : games) {
    kill(game, SIGTERM);
    waitpid(game, nullptr, 0);
  }
  fs::remove_all(root);
  return WIFEXITED(status) ? WEXITSTATUS(status) : 1;
}

}  // namespace

int main(int count, char** arguments) {
  const std::string mode = count > 2 ? arguments[1] : "";
  if (mode == "run") return RunCommand(arguments + 2);
  if (mode == "engine") return RunEngine(std::atoi(arguments[2]));
  if (mode == "bridge" && count > 3) return RunBridge(std::atoi(arguments[2]), std::atoi(arguments[3]));
  if (mode == "folders") {
    for (const fs::path& folder :
         MakeFolders(arguments[2], count > 3 ? arguments[3] : "Docking Station").games)
      std::puts(folder.c_str());
    return 0;
  }
  std::fputs("usage: lc2e run COMMAND... | engine PORT | bridge GAME PORT | folders FOLDER [NAME]\n", stderr);
  return 2;
}
