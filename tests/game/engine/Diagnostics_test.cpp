#include "game/engine/Diagnostics.h"

#include <gmock/gmock.h>

#include "support/StandIns.h"

using testing::HasSubstr;
using testing::MatchesRegex;

namespace {

// The stop signal is never given, so the diagnosis runs to its end.
std::vector<DiagnosticResult> Diagnose() {
  std::vector<DiagnosticResult> results;
  const StopSignal stop;
  RunDiagnostics(
      "Debian", [&](DiagnosticResult result) { results.push_back(std::move(result)); }, stop);
  return results;
}

struct Expected {
  const char* name;
  bool passed;
  const char* details;  // a regular expression
};

// Sizes are compared first because the loop indexes both lists. That check only leaves this
// function on failure; the calling test goes on.
void ExpectResults(const std::vector<DiagnosticResult>& results, const std::vector<Expected>& expected) {
  ASSERT_EQ(results.size(), expected.size());
  for (std::size_t i = 0; i < expected.size(); ++i) {
    EXPECT_EQ(results[i].name, expected[i].name);
    EXPECT_EQ(results[i].passed, expected[i].passed) << expected[i].name;
    // The expression has to match the whole text, not a part of it.
    EXPECT_THAT(results[i].details, MatchesRegex(expected[i].details));
  }
}

}  // namespace

TEST(Diagnostics, SayWhatIsMissing) {
  const StandInGames games;
  // The port passes although nothing listens there: discovery names the port to try, and the
  // connection test after it finds out whether anyone answers. With the platform that makes the 2
  // of 10 in the report.
  const std::vector<DiagnosticResult> results = Diagnose();
  ExpectResults(results, {{"Platform Detection", true, "Linux - Debian"},
                          {"C3/DS Engine Process Detection", false, "No engine process detected"},
                          {"C3/DS Socket Port Discovery", true, "Port: 20001"},
                          {"C3/DS Socket Connection Test", false, "Cannot connect to port 20001"},
                          {"C3/DS Port to Process ID Mapping", false, "No process found on port 20001"},
                          {"C3/DS CAOS Command Execution Test", false,
                           "Failed to execute: Failed to connect to Creatures engine on port 20001"},
                          {"Creatures 1 CAOS Socket", false, "No engine answered on the CAOS socket ports"},
                          {"Creatures 1 Socket Connection", false,
                           "Creatures 1 is not serving its CAOS socket on ports 20101 to 20110"},
                          {"Creatures 2 CAOS Socket", false, "No engine answered on the CAOS socket ports"},
                          {"Creatures 2 Socket Connection", false,
                           "Creatures 2 is not serving its CAOS socket on ports 20101 to 20110"}});
  const std::string report = BuildDiagnosticReport(results, {});
  EXPECT_THAT(report, HasSubstr("\nPlatform Detection                       : PASS - Linux - Debian\n"));
  EXPECT_THAT(report, HasSubstr("Passed: 2/10\n"));
  EXPECT_THAT(report, HasSubstr("\n  No process listening on port 20001\n"));
}

TEST(Diagnostics, DescribeWhatRuns) {
  const StandInGames games;
  const auto engine = games.StartEngine();
  // Not the first port of the range, so the bridge has to be searched for.
  const auto c2 = games.StartBridge(2, 20103);
  const std::vector<DiagnosticResult> results = Diagnose();
  ASSERT_EQ(results.size(), 10u);
  // Positions as in the list above: 4 is the process on the port, 5 the test command, and 8 and 9
  // are Creatures 2.
  EXPECT_THAT(results[4].details, MatchesRegex("PID [0-9]+ listening on port 20001"));
  EXPECT_EQ(results[5].details, "Successfully executed test command");
  EXPECT_THAT(results[8].details,
              MatchesRegex("Port 20103, PID [0-9]+, build stand-in, world \"Garden\", under Wine"));
  EXPECT_THAT(results[9].details,
              MatchesRegex("\"dde: putv 1\" replied \"1\" with error code 0 in [0-9]+ ms"));
  DiagnosticSystem system;
  // The first line is the heading of the table, and the report shows the one below it.
  system.listeners = {"State Recv-Q", "LISTEN 0 100"};
  const std::string report = BuildDiagnosticReport(results, system);
  // The engine's folder is reported with links resolved, so the expected path has to be resolved
  // too.
  const std::string folder = std::filesystem::canonical(games.GetFolder(3)).string();
  EXPECT_THAT(report, HasSubstr("  Port 20001 listener: LISTEN 0 100\n"));
  EXPECT_THAT(report, HasSubstr("    user.Genetics Directory: " + games.GetFolder(2) + "/Genetics\n"));
  EXPECT_THAT(report, HasSubstr("  Docking Station (" + folder + "/machine.cfg)\n"));
  EXPECT_THAT(report, HasSubstr("    Worlds Directory: " + folder + "/My Worlds/\n"));
}
