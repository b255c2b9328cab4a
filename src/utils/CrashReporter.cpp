/*
 * Catches fatal signals, writes a report with the call stack and then lets the signal end the
 * process. Install and SetFolder prepare what the handler reads: the folders, the UTC offset and a
 * signal stack. HandleCrash lets one thread report, tries the set folder and then the temporary
 * one through SaveReport, names the file on stderr and ends through EndBy. FindNewestReport looks
 * for such a file by its name.
 */
#include "utils/CrashReporter.h"

#include <execinfo.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <climits>
#include <csignal>
#include <cstdint>
#include <cstring>
#include <ctime>
#include <filesystem>

#include "utils/ProductInfo.h"

// The handler may run with any lock held, the allocator's too. It only fills buffers on its stack and writes
// them, and reads values that were set before a crash could need them.

namespace {

constexpr int kSignals[] = {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL};
constexpr int kMaximumFrames = 128;
// The handler's buffers live here, some of them larger than PATH_MAX, besides the frames of the
// stack walk.
constexpr std::size_t kSignalStackSize = 256 * 1024;

// Plain arrays, so the handler can read them without allocating. An empty one is passed over.
char g_folder[PATH_MAX] = "";
char g_temporaryFolder[PATH_MAX] = "";
long g_utcOffset = 0;
// Kernel id of the thread that reports, 0 while there is none.
std::atomic<pid_t> g_reportingThread{0};

// A path that is too long leaves the target as it was rather than cut off.
void CopyPath(char (&target)[PATH_MAX], const std::string& path) {
  if (path.size() < PATH_MAX) std::memcpy(target, path.c_str(), path.size() + 1);
}

// A text that grows in a fixed buffer; what doesn't fit is left out.
template <std::size_t Size>
class TextBuffer {
 public:
  TextBuffer& Add(const char* text) {
    while (*text && m_length + 1 < Size) m_text[m_length++] = *text++;
    m_text[m_length] = 0;
    return *this;
  }
  // Fills the digits from the back, with zeros up to the width: 7 with width 2 gives "07". The
  // default width makes 0 a single "0". 64 digits are enough even for base 2.
  TextBuffer& AddNumber(std::uint64_t number, unsigned base = 10, int width = 1) {
    char digits[65];
    int first = 64;
    digits[first] = 0;
    for (; number || width > 0; number /= base, --width) digits[--first] = "0123456789abcdef"[number % base];
    return Add(digits + first);
  }
  const char* Get() const { return m_text; }
  // write may take only a part or be interrupted by a signal; both go on with the rest.
  bool Write(int file) const {
    for (std::size_t done = 0; done < m_length;) {
      const ssize_t written = ::write(file, m_text + done, m_length - done);
      if (written < 0 && errno != EINTR) return false;
      if (written > 0) done += static_cast<std::size_t>(written);
    }
    return true;
  }

 private:
  char m_text[Size] = "";
  std::size_t m_length = 0;
};
using Line = TextBuffer<512>;
using Path = TextBuffer<PATH_MAX>;

const char* SignalName(int number) {
  switch (number) {
    case SIGILL:
      return "SIGILL - Illegal instruction";
    case SIGABRT:
      return "SIGABRT - Abort";
    case SIGBUS:
      return "SIGBUS - Bus error";
    case SIGFPE:
      return "SIGFPE - Floating point exception";
    case SIGSEGV:
      return "SIGSEGV - Segmentation fault";
  }
  return "Unknown";
}

// "20260315_142501". localtime takes a lock, so the date is worked out here.
void AddTimestamp(auto& text) {
  // The offset turns UTC into local time, so the division by 86400 splits at local midnight.
  const std::int64_t local = std::time(nullptr) + g_utcOffset;
  const std::int64_t seconds = local % 86400;
  // Counted from 1 March of the year 0, so that leap days come last.
  const std::int64_t days = local / 86400 + 719468;
  // An era is 400 years, or 146097 days. For 15 March 2026, days is 739995: era 5, day 9510 of it,
  // year 26, day 14 of the year, shifted 0, so month 3, day 15 and year 5 * 400 + 26.
  const std::int64_t era = days / 146097;
  const std::int64_t dayOfEra = days % 146097;
  const std::int64_t yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36524 - dayOfEra / 146096) / 365;
  const std::int64_t dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
  // Months count from March as 0, and five of them from there have 153 days. January and February
  // are 10 and 11 and belong to the next calendar year, hence the 1 added to the year below.
  const std::int64_t shifted = (5 * dayOfYear + 2) / 153;
  const std::int64_t month = shifted < 10 ? shifted + 3 : shifted - 9;
  text.AddNumber(static_cast<std::uint64_t>(era * 400 + yearOfEra + (month <= 2)), 10, 4);
  text.AddNumber(static_cast<std::uint64_t>(month), 10, 2);
  text.AddNumber(static_cast<std::uint64_t>(dayOfYear - (153 * shifted + 2) / 5 + 1), 10, 2).Add("_");
  text.AddNumber(static_cast<std::uint64_t>(seconds / 3600), 10, 2);
  text.AddNumber(static_cast<std::uint64_t>(seconds / 60 % 60), 10, 2);
  text.AddNumber(static_cast<std::uint64_t>(seconds % 60), 10, 2);
}

// The file is always a new one, so nobody can put a link in its place beforehand.
int CreateReport(const char* folder, Path& path) {
  if (!*folder) return -1;
  for (int attempt = 0; attempt < 10; ++attempt) {
    path = {};
    path.Add(folder).Add("/").Add(kProductName).Add("_crash_");
    AddTimestamp(path);
    // Reports from the same second get one more digit, "142501" becoming "1425011".
    if (attempt > 0) path.AddNumber(static_cast<unsigned>(attempt));
    path.Add(".txt");
    const int file = ::open(path.Get(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, 0600);
    // Only a name that is taken is worth another attempt.
    if (file >= 0 || errno != EEXIST) return file;
  }
  return -1;
}

// False when the disk has no room for all of it.
bool WriteReport(int file, int signal, const siginfo_t* info) {
  Line head;
  head.Add("=== ").Add(kProductName).Add(" Crash Report ===\nVersion: ").Add(kProductVersion).Add("\nTime: ");
  AddTimestamp(head);
  head.Add("\n\nSignal: ")
      .AddNumber(static_cast<unsigned>(signal))
      .Add(" (")
      .Add(SignalName(signal))
      .Add(")\n");
  if (info) {
    head.Add("Fault Address: 0x").AddNumber(reinterpret_cast<std::uintptr_t>(info->si_addr), 16).Add("\n");
  }
  // Written before the stack is walked, so the head is in the file even if the walk faults.
  head.Add("\n=== Call Stack ===\n").Write(file);

  void* frames[kMaximumFrames];
  const int count = backtrace(frames, kMaximumFrames);
  for (int i = 0; i < count; ++i) {
    Line().Add("#").AddNumber(static_cast<unsigned>(i)).Add("  ").Write(file);
    // Writes straight to the file, where backtrace_symbols would allocate. One frame at a time
    // lets each have its number.
    backtrace_symbols_fd(frames + i, 1, file);
  }

  return TextBuffer<1024>()
      .Add("\n=== Instructions ===\nPlease send this file to: ")
      .Add(kSupportAddress)
      .Add(
          "\n\nTo help fix this bug faster, also describe:\n"
          "1. The exact steps you took before the crash\n"
          "2. Whether this crash happens every time or is intermittent\n"
          "3. Any genome files you were working with (if possible to share)\n")
      .Write(file);
}

bool SaveReport(const char* folder, int signal, const siginfo_t* info, Path& path) {
  const int file = CreateReport(folder, path);
  if (file < 0) return false;
  const bool whole = WriteReport(file, signal, info);
  ::close(file);
  // An incomplete report is removed, and the caller can go on to the next folder.
  if (!whole) ::unlink(path.Get());
  return whole;
}

void EndBy(int signal) {
  // With the default action back, the process ends by the original signal, and its parent sees
  // that.
  std::signal(signal, SIG_DFL);
  ::raise(signal);  // takes effect when the handler returns
}

void HandleCrash(int signal, siginfo_t* info, void*) {
  pid_t expected = 0;
  const pid_t self = ::gettid();
  // On failure `expected` receives the id of the thread that reports, which tells a second fault
  // in this thread from a crash in another one.
  if (!g_reportingThread.compare_exchange_strong(expected, self)) {
    if (expected == self) return EndBy(signal);  // a fault while reporting
    for (;;) ::pause();  // another thread writes its report, and ends the process when that is whole
  }
  std::signal(SIGALRM, SIG_DFL);
  ::alarm(10);  // whatever happens below, the process ends

  Path path;
  if (SaveReport(g_folder, signal, info, path) || SaveReport(g_temporaryFolder, signal, info, path)) {
    TextBuffer<PATH_MAX + 512>()
        .Add("\n*** CRASH ***\nA crash report has been saved to: ")
        .Add(path.Get())
        .Add("\nPlease send this file to: ")
        .Add(kSupportAddress)
        .Add("\n\n")
        .Write(STDERR_FILENO);
  }
  EndBy(signal);
}

}  // namespace

namespace CrashReporter {

void Install() {
  std::error_code error;
  CopyPath(g_temporaryFolder, std::filesystem::temp_directory_path(error).string());
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  // Read once, so a later change to or from summer time doesn't show in the reports.
  if (localtime_r(&now, &local)) g_utcOffset = local.tm_gmtoff;
  void* frame;
  backtrace(&frame, 1);  // the first call loads a library

  // Static, so that it lasts until the program ends.
  static const SignalStack stack;
  struct sigaction action {};
  action.sa_sigaction = HandleCrash;
  // SA_SIGINFO brings the fault address, SA_ONSTACK runs the handler on the thread's signal stack
  // if it has one.
  action.sa_flags = SA_SIGINFO | SA_ONSTACK;
  sigemptyset(&action.sa_mask);
  for (const int signal : kSignals) sigaction(signal, &action, nullptr);
}

void SetFolder(const std::string& folder) {
  CopyPath(g_folder, folder);
}

SignalStack::SignalStack()
    : m_memory(
          ::mmap(nullptr, kSignalStackSize, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0)) {
  // Without memory the thread just has no stack of its own for signals, and the destructor has
  // nothing to undo.
  if (m_memory == MAP_FAILED) return;
  stack_t stack{};
  stack.ss_sp = m_memory;
  stack.ss_size = kSignalStackSize;
  sigaltstack(&stack, nullptr);
}

// Must run on the thread that made it, as sigaltstack concerns the calling thread only. The stack
// is switched off before its memory goes.
SignalStack::~SignalStack() {
  if (m_memory == MAP_FAILED) return;
  stack_t stack{};
  stack.ss_flags = SS_DISABLE;
  sigaltstack(&stack, nullptr);
  ::munmap(m_memory, kSignalStackSize);
}

std::string FindNewestReport(const std::string& folder) {
  const std::string prefix = std::string(kProductName) + "_crash_";
  std::string newest;
  std::error_code error;
  for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end;
       entry.increment(error)) {
    const std::string name = entry->path().filename().string();
    // Date and time have fixed widths, so the greatest name is the latest. An added digit sorts
    // after the plain name, because "." comes before the digits.
    if (name.starts_with(prefix) && name.ends_with(".txt") && name > newest) newest = name;
  }
  return newest;
}

}  // namespace CrashReporter
