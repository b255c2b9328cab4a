#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/engine/SocketIo.h"

// Why does the program not find a running game? Tests of every step, which touch no connection of others.
struct DiagnosticResult {
  std::string name;
  bool passed = false;
  std::string details;
};

// Takes seconds where something is silent. `report` gets each result when it is there.
void RunDiagnostics(const std::string& operatingSystem, const std::function<void(DiagnosticResult)>& report,
                    const StopSignal& stop);

// What the report says of the machine.
struct DiagnosticSystem {
  std::string time;  // 2026-12-31 20:00:00
  std::string operatingSystem;
  std::string architecture;
  std::string toolkitVersion;
  std::vector<std::string> listeners;  // lines of the system's own tool about the game's port
};
// A text to send to somebody who helps, with what is known of ports, engines and folders now.
std::string BuildDiagnosticReport(const std::vector<DiagnosticResult>& results,
                                  const DiagnosticSystem& system);
