#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Engines of the Creatures 3 family that run on this machine, and the ports on which they answer. Found in
// the system's process tables; no engine is spoken to.
struct RunningEngine {
  std::string gameName;
  std::string workingDirectory;
  std::string machineConfigPath;
  std::string mainDirectory;
  std::uint64_t pid = 0;
  int caosPort = 0;       // 0 when it is not known
  std::string portError;  // why not
};

// Sorted by name and folder.
std::vector<RunningEngine> FindRunningEngines(const std::string& processFolder = "/proc");
std::vector<RunningEngine> GetRunningEngines();  // at most one second old

int DetectEnginePort();  // 0 when no engine listens

// The port on which a game is expected: the user's choice, else what the engine published, else 20001.
int GetConfiguredCaosPort();
void SetCaosPortOverride(int port);  // the user's choice, 0 for none

// While a game is connected, "the running engine" is the one behind this port, whatever else runs.
void SetConnectedCaosPort(int port);  // 0 for none

// Of the running engine; both empty when there is none.
std::string GetRunningEngineDirectory();
std::string GetMachineConfigPath();

// Whether somebody else listens there. Any user can take a port first.
bool IsPortOfOtherUser(int port, const std::string& processFolder = "/proc");

// The process behind a port, 0 when it is not one of this user's.
std::uint64_t FindListeningProcess(int port, const std::string& processFolder = "/proc");
