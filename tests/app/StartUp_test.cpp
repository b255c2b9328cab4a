/*
 * Starts the built program as a separate process and judges it by exit status and by what it
 * prints. Where a window matters, the test writes a shell script into a temporary folder; the
 * script runs the program in the background, waits for the window by its title, then presses a key
 * or sends a signal. Settings and saved state are steered through environment variables, and runs
 * that share a folder see what earlier ones left there.
 */
#include <gmock/gmock.h>
#include <sys/wait.h>

#include <cstdio>
#include <cstdlib>

#include "app/AutosaveKeeper.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "support/gui_test.h"

using testing::HasSubstr;

namespace {

struct Outcome {
  int status = -1;  // as a shell gives it: 128 + signal
  std::string output;
};

// Runs the program through a shell, which makes the environment easy to write.
Outcome Start(const std::string& before, const std::string& after = "") {
  // The program lies one folder above the test's own, so /b/tests/t leads to /b/orvane. The path
  // is absolute, which lets it start even when a test replaces PATH or changes the folder.
  const std::string program =
      std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "orvane";
  std::FILE* pipe = ::popen((before + " " + program + " " + after + " 2>&1").c_str(), "r");
  Outcome outcome;
  // An int, so that the byte 0xFF stays distinct from EOF. Reading to the end before pclose keeps
  // the program from blocking on a full pipe.
  for (int letter; (letter = std::fgetc(pipe)) != EOF;) outcome.output += static_cast<char>(letter);
  const int status = ::pclose(pipe);
  // The shell may itself be replaced by the program, and then a signal shows here directly: signal
  // 11 becomes 139, the same as a shell in between would report.
  outcome.status = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
  return outcome;
}

// For scripts: "await SECONDS NAME" waits for a window. A search fails when another window goes meanwhile.
constexpr const char* kAwait =
    "await() { timeout $1 sh -c 'until xdotool search --onlyvisible --name \"$0\"; do sleep .1; done' \"$2\" "
    ">/dev/null 2>&1; }\n";

}  // namespace

TEST(StartUp, AnswersTheCommandLine) {
  const TempFolder folder;
  const std::string accented = folder / "\u00e4.txt";
  WriteBytes(accented, {});
  const struct {
    const char* arguments;
    int status;
    const char* output;
  } cases[] = {
      {"--help", 0, "Usage: orvane"},
      {"missing.gen", 1, "Orvane: cannot open \"missing.gen\": there is no such file\n"},
      {ORVANE_SAMPLES, 1, "it is a folder\n"},
      {ORVANE_SAMPLES "/machine.cfg", 1, "machine.cfg\": it is no genome file"},
      {accented.c_str(), 1, "\u00e4.txt\": it is no genome file"},
      {ORVANE_SAMPLES "/sample-c1.gen " ORVANE_SAMPLES "/sample.agents", 1,
       "only a .gen file can be compared"},
      {"--bogus", 1, "Unknown long option 'bogus'"},
  };
  // GLib is told that file names are Latin-1, yet the accented name must come out as UTF-8. A run
  // that hangs is ended by timeout with status 124, which no row expects.
  for (const auto& row : cases) {
    const Outcome outcome = Start("G_FILENAME_ENCODING=ISO-8859-1 timeout 20", row.arguments);
    EXPECT_EQ(outcome.status, row.status) << row.arguments;
    EXPECT_THAT(outcome.output, HasSubstr(row.output));
  }
}

TEST(StartUp, ChecksTheProcessorBeforeAnythingElse) {
  const std::string message =
      "Orvane: This version of Orvane needs a processor with AVX2 (most PCs from 2013 onward).\n"
      "Please download the compatibility version from https://orvane.example/download.\n";
  const Outcome failed = Start("env -u DISPLAY -u WAYLAND_DISPLAY CREATURES_CPUCHECK_FORCE_FAIL=1");
  EXPECT_EQ(failed.status, 1);
  EXPECT_EQ(failed.output, message);
  // The value must be exactly 1 to force the failure; 11 merely begins with it. The help also has
  // to work without a display.
  EXPECT_EQ(Start("env -u DISPLAY CREATURES_CPUCHECK_FORCE_FAIL=11", "--help").status, 0);

  // The first dialog tool that there is gets the question; a relative element of PATH is never searched.
  const TempFolder folder;
  for (const char* tool : {"zenity", "kdialog"}) {
    WriteBytes(folder / tool, ToBytes(std::string("#!/bin/sh\necho ") + tool + " \"$@\"\nexit 1\n"));
    std::filesystem::permissions(folder / tool, std::filesystem::perms(0700));
  }
  // The cd makes "." the folder with both tools, so finding nothing in the first run shows that
  // the relative element was skipped, not that it was empty.
  const std::string start = "cd " + (folder / ".") + "; env CREATURES_CPUCHECK_FORCE_FAIL=1 PATH=";
  EXPECT_EQ(Start(start + ".").output, message);
  EXPECT_THAT(Start(start + ".:" + (folder / "")).output,
              testing::AllOf(HasSubstr("zenity --question"), testing::Not(HasSubstr("kdialog"))));
}

TEST(StartUp, ACrashIsReportedAndAnnouncedOnce) {
  const TempFolder home;
  const std::string environment =
      "env -u XDG_CONFIG_HOME -u XDG_DATA_HOME -u XDG_STATE_HOME HOME=" + (home / ".") + " ";
  // Waits until a window of that name stands, then ends the program by the signal.
  const auto runUntil = [&](const std::string& window, const std::string& signal) {
    // The program's path arrives as "$@". The script ends with wait, so its own status is the
    // program's: 128 + signal after a crash, 0 after an orderly end.
    const std::string script = home / "run";
    WriteBytes(script, ToBytes(std::string(kAwait) +
                               "\"$@\" & program=$!\n"
                               "await 20 '" +
                               window +
                               "'\n"
                               "await 1 '^Crash Report$' && echo announced\n"
                               "kill -" +
                               signal + " $program; wait $program\n"));
    return Start(environment + "sh " + script);
  };
  const Outcome crashed = runUntil("^Orvane", "SEGV");
  EXPECT_EQ(crashed.status, 128 + SIGSEGV);
  EXPECT_THAT(crashed.output, HasSubstr("A crash report has been saved to: " +
                                        (home / "./.local/state/orvane/Crash Reports/Orvane_crash_")));

  // KILL gives the program no chance to note anything as it ends. The silence of the third run
  // therefore means that the report was marked as announced while its window was up.
  EXPECT_THAT(runUntil("^Crash Report$", "KILL").output, HasSubstr("announced"));
  const Outcome third = runUntil("^Orvane", "TERM");
  EXPECT_EQ(third.status, 0);
  EXPECT_EQ(third.output, "");
}

// The program ends with the only window, also when there is nothing to compare.
TEST(StartUp, ComparesTwoFiles) {
  const TempFolder home;
  const std::string script = home / "run";
  const struct {
    const char* file;
    const char* window;
    const char* key;
  } cases[] = {{"sample-c3.gen", "^Gene Compare - sample-c3 vs sample-c3$", "ctrl+w"},
               {"sample-c1.gen", "^Version Mismatch$", "Return"}};
  for (const auto& [file, window, key] : cases) {
    WriteBytes(script, ToBytes(kAwait + std::string("\"$@\" & program=$!\nawait 20 '") + window +
                               "'\nsleep .3; xdotool key " + key + "; wait $program\n"));
    // The two files follow the program's path and so reach it through "$@". If the key does not
    // end the program, timeout does, and the status is no longer 0.
    const Outcome outcome = Start("HOME=" + (home / ".") + " timeout 40 sh " + script,
                                  ORVANE_SAMPLES "/sample-c3.gen " ORVANE_SAMPLES "/" + std::string(file));
    EXPECT_EQ(outcome.status, 0) << file;
    EXPECT_EQ(outcome.output, "") << file;
  }
}

TEST(StartUp, RecoversTheWorkOfSeveralWindows) {
  const TempFolder folder;
  ::setenv("XDG_STATE_HOME", (folder / "").c_str(), 1);
  // Leaves two autosaves behind, one per keeper, in the state folder that the program inherits
  // through the environment. Each should bring up one question.
  for (const char* name : {"a.gen", "b.gen"}) {
    AutosaveKeeper keeper(1, [](bool) {});
    keeper.Save(*GenomeBuilder(1).AddBlank(2, 1).Build(), {folder / name, {}});
  }
  const std::string script = folder / "run";
  // The pause after alt+y lets the first question disappear, or the second await could find it
  // again. In the last title the dots match any character, so a 2 between two characters is what
  // counts.
  WriteBytes(script, ToBytes(kAwait + std::string("\"$@\" & program=$!\n"
                                                  "for question in 1 2; do\n"
                                                  "  await 20 '^Recover'\n"
                                                  "  sleep .3; xdotool key alt+y; sleep .3\n"
                                                  "done\n"
                                                  "await 20 '^Orvane - .2.'\n"
                                                  "sleep .5; kill -TERM $program; wait $program\n")));
  const Outcome outcome = Start("sh " + script);
  EXPECT_EQ(outcome.status, 0);
  EXPECT_EQ(outcome.output, "");
}
