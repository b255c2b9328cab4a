#include "support/StandIns.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <cstdio>
#include <cstdlib>
#include <sstream>

namespace {

// Both ends are closed in other programs, so that reading ends when the last writer does.
struct Pipe {
  int ends[2] = {-1, -1};
  Pipe() { EXPECT_EQ(pipe2(ends, O_CLOEXEC), 0); }
  ~Pipe() {
    close(ends[0]);
    close(ends[1]);
  }
};

// Gives the process ID, which the caller has to wait for. The arguments are a copy because the
// program's argument list takes writable pointers, which must stay valid until the start.
int StartProgram(const std::string& folder, std::vector<std::string> arguments, const Pipe& output) {
  std::vector<char*> pointers = {const_cast<char*>(ORVANE_STANDINS)};
  for (std::string& argument : arguments) pointers.push_back(argument.data());
  pointers.push_back(nullptr);

  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  // The duplicate loses the close-on-exec flag, so the program keeps its standard output but
  // neither original end.
  posix_spawn_file_actions_adddup2(&actions, output.ends[1], STDOUT_FILENO);
  posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
  pid_t process = -1;
  EXPECT_EQ(posix_spawn(&process, ORVANE_STANDINS, &actions, nullptr, pointers.data(), environ), 0);
  posix_spawn_file_actions_destroy(&actions);
  return process;
}

}  // namespace

StandIn::StandIn(const std::string& folder, const std::vector<std::string>& arguments) : m_folder(folder) {
  const Pipe output;
  m_process = StartProgram(folder, arguments, output);
  char byte = 0;
  EXPECT_EQ(read(output.ends[0], &byte, 1), 1);  // it listens now
}

void StandIn::Stop() {
  // Makes a second call harmless, as when the destructor follows an explicit Stop. Passing -1 to
  // kill would signal every process it may reach.
  if (m_process <= 0) return;
  kill(m_process, SIGKILL);
  // Collects the process, so that it has really ended when this returns.
  waitpid(m_process, nullptr, 0);
  m_process = -1;
}

void StandIn::MoveToNextPort() const {
  kill(m_process, SIGUSR1);
}

std::size_t StandIn::CountRequests(const std::string& words) const {
  std::ifstream file(m_folder + "/requests", std::ios::binary);
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  std::size_t count = 0;
  // Counts without overlaps: "aa" is found twice in "aaaa". The words must not be empty, or the
  // search would never advance.
  for (std::size_t at = 0; (at = text.find(words, at)) != std::string::npos; at += words.size()) ++count;
  return count;
}

StandInGames::StandInGames(const std::string& gameName) : m_home(std::getenv("HOME")) {
  const Pipe output;
  const int process = StartProgram("/", {"folders", *this / "", gameName}, output);
  // The output waits in the pipe until the program has ended, so a single read can fetch it.
  waitpid(process, nullptr, 0);
  std::string text(10'000, '\0');
  text.resize(static_cast<std::size_t>(read(output.ends[0], text.data(), text.size())));
  std::istringstream lines(text);
  for (std::string& folder : m_folders) std::getline(lines, folder);
  // Programs started from here on inherit the new home.
  setenv("HOME", (*this / "home").c_str(), 1);
}

StandInGames::~StandInGames() {
  setenv("HOME", m_home.c_str(), 1);
}

std::unique_ptr<StandIn> StandInGames::StartEngine(int port) const {
  return std::make_unique<StandIn>(GetFolder(3), std::vector<std::string>{"engine", std::to_string(port)});
}

std::unique_ptr<StandIn> StandInGames::StartBridge(int game, int port) const {
  return std::make_unique<StandIn>(
      GetFolder(game), std::vector<std::string>{"bridge", std::to_string(game), std::to_string(port)});
}
