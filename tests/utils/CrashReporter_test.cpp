/*
 * Checks that a crash leaves one complete report, or no file at all when it can't be written, and
 * that the newest report is found by its name. EXPECT_EXIT runs each crash in a child process,
 * which installs the handlers, sets the folder and dies from its signal. The parent then examines
 * the folder that both can see.
 */
#include "utils/CrashReporter.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>
#include <cstdlib>
#include <ctime>
#include <functional>
#include <thread>

#include "support/files.h"

using testing::ContainsRegex;
using testing::HasSubstr;

namespace {

// Uses more than 4 KiB of stack per call until none is left. The volatile array and the addition
// after the call keep the recursion from being optimized into a loop that needs no stack.
int Recurse(int depth) {
  if (depth < 0) return 0;
  volatile char room[4096];
  room[0] = static_cast<char>(depth);
  return Recurse(depth + 1) + room[0];
}

struct CrashCase {
  const char* name;
  std::function<void()> crash;
  int signal;
  const char* line;
};

}  // namespace

TEST(CrashReporter, LeavesOneReadableReportOfEveryCrash) {
  const CrashCase cases[] = {
      {"stack overflow", [] { std::exit(Recurse(0)); }, SIGSEGV,
       "Signal: 11 (SIGSEGV - Segmentation fault)\n"},
      {"stack overflow in a thread",
       [] {
         std::thread([] {
           // After an overflow a handler can't run on the thread's own stack. An alternate signal
           // stack belongs to a single thread, so this one needs its own, alive until the crash.
           const CrashReporter::SignalStack stack;
           std::exit(Recurse(0));
         }).join();
       },
       SIGSEGV, "Signal: 11 (SIGSEGV - Segmentation fault)\n"},
      {"abort in a thread", [] { std::thread([] { std::abort(); }).join(); }, SIGABRT,
       "Signal: 6 (SIGABRT - Abort)\n"},
      {"two threads at once",
       [] {
         // Both threads may enter the handler at the same time, and still a single report must
         // come out.
         std::thread other([] { std::raise(SIGFPE); });
         std::raise(SIGFPE);
         other.join();
       },
       SIGFPE, "Signal: 8 (SIGFPE - Floating point exception)\n"},
  };
  for (const CrashCase& row : cases) {
    SCOPED_TRACE(row.name);
    const TempFolder folder;
    const std::string reports = folder / "reports";
    std::filesystem::create_directory(reports);
    const std::time_t before = std::time(nullptr);
    EXPECT_EXIT(
        {
          CrashReporter::Install();
          CrashReporter::SetFolder(reports);
          row.crash();
        },
        testing::KilledBySignal(row.signal), "A crash report has been saved to: ");

    const std::string name = CrashReporter::FindNewestReport(reports);
    ASSERT_FALSE(name.empty());
    // A single entry also rules out temporary files left beside the report.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(reports), {}), 1);
    char earliest[64];
    std::strftime(earliest, sizeof earliest, "Orvane_crash_%Y%m%d_%H%M%S.txt", std::localtime(&before));
    // The date runs from year to second with fixed widths, so comparing names as text compares
    // times. The report can't be older than the moment before the crash.
    EXPECT_GE(name, earliest);

    const auto bytes = ReadBytes(reports + '/' + name);
    const std::string report(bytes.begin(), bytes.end());
    EXPECT_TRUE(report.starts_with("=== Orvane Crash Report ===\nVersion: 1.9.19\nTime: ")) << report;
    EXPECT_THAT(report, HasSubstr(row.line));
    EXPECT_THAT(report, ContainsRegex("\nFault Address: 0x[0-9a-f]+\n\n=== Call Stack ===\n#0  .+\n#1  "));
    // Frames are numbered from 0, so the list ends with #127 at the latest, however deep the
    // recursion went.
    EXPECT_THAT(report, testing::Not(HasSubstr("\n#128  ")));
    EXPECT_TRUE(report.ends_with("3. Any genome files you were working with (if possible to share)\n"));
  }
}

TEST(CrashReporter, LeavesNoPieceOfAReportThatDoesNotFitOnTheDisk) {
  const TempFolder reports;
  EXPECT_EXIT(
      {
        CrashReporter::Install();
        CrashReporter::SetFolder(reports / ".");
        std::signal(SIGXFSZ, SIG_IGN);
        const rlimit none{};
        setrlimit(RLIMIT_FSIZE, &none);
        std::raise(SIGSEGV);
      },
      testing::KilledBySignal(SIGSEGV), "");
  EXPECT_TRUE(std::filesystem::is_empty(reports / "."));
}

TEST(CrashReporter, FindsTheNewestReportOnly) {
  const TempFolder folder;
  EXPECT_EQ(CrashReporter::FindNewestReport(folder / "missing"), "");
  for (const char* name : {"Orvane_crash_20260101_090000.txt", "Orvane_crash_20260102_090000.txt",
                           "Orvane_crash_20260103_090000.log", "notes.txt", "zebra.txt"}) {
    WriteBytes(folder / name, {});
  }
  // The .log file has a later date and zebra.txt sorts last, yet neither has both the beginning
  // and the ending of a report's name.
  EXPECT_EQ(CrashReporter::FindNewestReport(folder / "."), "Orvane_crash_20260102_090000.txt");
}
