/*
 * Checks how running engines and their ports are found, using a made-up copy of Linux's process
 * tree. Machine writes process folders and socket tables, and the functions under test get its
 * root in place of the real one. A process and its port are joined by a socket's inode, which
 * appears both in the process's fd link and in a table line. If the tables yield no port, a port
 * file in the game's folder is tried.
 */
#include "game/install/RunningEngines.h"

#include "support/files.h"

namespace fs = std::filesystem;

namespace {

// The system's table begins with a heading, so the reader has to skip one line before the entries.
constexpr const char* kHeading =
    "  sl  local_address rem_address   st tx_queue rx_queue tr tm->when retrnsmt   uid  timeout inode\n";

// The port is the hexadecimal number after the colon of the address. State 0A means listening and
// 01 an established connection, and the inode is the tenth field.
std::string MakeTableLine(const char* address, const char* state, int inode) {
  return std::string("   0: ") + address + " 00000000:0000 " + state +
         " 00000000:00000000 00:00000000 00000000  1000        0 " + std::to_string(inode) + " 1 0 100\n";
}

// What the system tells about its processes, and a game's folder.
class Machine : public TempFolder {
 public:
  Machine() {
    fs::create_directories(*this / "net");
    fs::create_directories(*this / "game");
    WriteBytes(*this / "game/machine.cfg", ToBytes("\"Main Directory\" \"./\"\n\"Game Name\" Village\n"));
  }
  // A symbolic link may point to nothing, so the executable needs no real file. The working
  // directory does exist, since machine.cfg is read through it.
  void AddProcess(int pid, const char* executable, int inode) const {
    const std::string process = *this / std::to_string(pid);
    fs::create_directories(process + "/fd");
    fs::create_symlink(executable, process + "/exe");
    fs::create_symlink(*this / "game", process + "/cwd");
    fs::create_symlink("socket:[" + std::to_string(inode) + "]", process + "/fd/3");
  }
  void WriteTable(const char* name, const std::string& lines) const {
    WriteBytes(*this / "net/" + name, ToBytes(kHeading + lines));
  }
  std::string GetRoot() const { return *this / ""; }
};

}  // namespace

TEST(RunningEngines, FindsTheListeningPortOfAnEngine) {
  const Machine machine;
  // Linux adds " (deleted)" to the link when the executable's file is gone, and the engine has to
  // be recognised all the same.
  machine.AddProcess(7, "/games/LC2E (deleted)", 4242);
  machine.AddProcess(8, "/usr/bin/editor", 4343);
  // The first line has the engine's inode but is not listening, and the second listens but belongs
  // to the editor. That leaves 4E21, which is 20001.
  machine.WriteTable("tcp", MakeTableLine("0100007F:1111", "01", 4242) +
                                MakeTableLine("0100007F:2222", "0A", 4343) +
                                MakeTableLine("0100007F:4E21", "0A", 4242));
  const std::vector<RunningEngine> engines = FindRunningEngines(machine.GetRoot());
  ASSERT_EQ(engines.size(), 1u);
  EXPECT_EQ(engines[0].pid, 7u);
  EXPECT_EQ(engines[0].caosPort, 20001);
  EXPECT_EQ(engines[0].gameName, "Village");
  EXPECT_EQ(engines[0].workingDirectory, fs::canonical(machine / "game").string());
  EXPECT_EQ(FindListeningProcess(0x2222, machine.GetRoot()), 8u);
}

TEST(RunningEngines, FallsBackToTheSecondTableAndThePortFile) {
  const Machine machine;
  // A Windows path as the executable has to be recognised too. No "tcp" table is written, so 4E22,
  // which is 20002, can only come from "tcp6".
  machine.AddProcess(7, "Z:\\games\\Engine.exe", 4242);
  machine.WriteTable("tcp6", MakeTableLine("00000000000000000000000001000000:4E22", "0A", 4242));
  EXPECT_EQ(FindRunningEngines(machine.GetRoot()).at(0).caosPort, 20002);

  // With the table emptied, the engine is still reported, but with an explanation instead of a
  // port.
  machine.WriteTable("tcp6", "");
  EXPECT_EQ(FindRunningEngines(machine.GetRoot()).at(0).portError,
            "Could not determine this copy's CAOS port (it has no listening socket and no readable \"port\" "
            "file in " +
                fs::canonical(machine / "game").string() + "/).");
  WriteBytes(machine / "game/port", ToBytes(" 20003\n"));
  EXPECT_EQ(FindRunningEngines(machine.GetRoot()).at(0).caosPort, 20003);
  // 70000 is more than the highest port, 65535, so the port stays 0.
  WriteBytes(machine / "game/port", ToBytes("70000"));
  EXPECT_EQ(FindRunningEngines(machine.GetRoot()).at(0).caosPort, 0);
}

TEST(RunningEngines, TheConfiguredPortIsTheUsersThenTheEngines) {
  const TempFolder home;
  // Copied at once, because setenv may invalidate the pointer that getenv returned.
  const std::string before = std::getenv("HOME") ? std::getenv("HOME") : "";
  setenv("HOME", (home / "").c_str(), 1);
  EXPECT_EQ(GetConfiguredCaosPort(), 20001);
  fs::create_directories(home / ".creaturesengine");
  WriteBytes(home / ".creaturesengine/port", ToBytes("20005"));
  EXPECT_EQ(GetConfiguredCaosPort(), 20005);
  SetCaosPortOverride(20007);
  EXPECT_EQ(GetConfiguredCaosPort(), 20007);
  // Zero withdraws the override, which would otherwise outlive this test.
  SetCaosPortOverride(0);
  setenv("HOME", before.c_str(), 1);
}
