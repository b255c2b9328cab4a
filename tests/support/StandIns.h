#pragma once
#include <memory>
#include <string>

#include "support/files.h"

// A running game that isn't one (tests/standins). Ends with this object.
class StandIn {
 public:
  StandIn(const std::string& folder, const std::vector<std::string>& arguments);
  ~StandIn() { Stop(); }
  StandIn(const StandIn&) = delete;
  StandIn& operator=(const StandIn&) = delete;

  void Stop();
  void MoveToNextPort() const;  // a moment later
  // How it is to misbehave from now on ("late 2000", "silent outs wnam"); empty = no more.
  void SetFault(const std::string& fault) const { WriteBytes(m_folder + "/fault", ToBytes(fault)); }
  std::size_t CountRequests(const std::string& words) const;

 private:
  std::string m_folder;
  int m_process = -1;
};

// The folders of all games, and the home of their player for as long as this lives.
class StandInGames : public TempFolder {
 public:
  explicit StandInGames(const std::string& gameName = "Docking Station");
  ~StandInGames();

  std::string GetFolder(int game) const { return m_folders[game - 1]; }
  std::unique_ptr<StandIn> StartEngine(int port = 20001) const;
  std::unique_ptr<StandIn> StartBridge(int game, int port) const;

 private:
  std::string m_folders[3];
  std::string m_home;  // of the process, as it was
};
