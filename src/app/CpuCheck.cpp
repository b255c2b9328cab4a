// Says in words, before any static initialiser runs, that the processor lacks what the rest of the program is
// built for; without this the program would just die of SIGILL. Built for plain x86-64. The C library has not
// finished starting up either: only system calls and the stack are used here.
#include <cpuid.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <cstddef>

#include "utils/ProductInfo.h"

#define CPU_MESSAGE                                             \
  "This version of " ORVANE_PRODUCT_NAME                        \
  " needs a processor with AVX2 (most PCs from 2013 onward).\n" \
  "Please download the compatibility version from " ORVANE_DOWNLOAD_PAGE ".\n"

namespace {

constexpr char kConsoleMessage[] = ORVANE_PRODUCT_NAME ": " CPU_MESSAGE;

#define DIALOG_TEXT CPU_MESSAGE "\nOpen the download page?"
#define OPEN_BUTTON "Open Download Page"

constexpr const char* kZenity[] = {"zenity",
                                   "--question",
                                   "--width=460",
                                   "--title=" ORVANE_PRODUCT_NAME,
                                   "--text=" DIALOG_TEXT,
                                   "--ok-label=" OPEN_BUTTON,
                                   "--cancel-label=Quit",
                                   nullptr};
constexpr const char* kKdialog[] = {"kdialog",    "--title", ORVANE_PRODUCT_NAME, "--yes-label", OPEN_BUTTON,
                                    "--no-label", "Quit",    "--yesno",           DIALOG_TEXT,   nullptr};
constexpr const char* kXmessage[] = {"xmessage",          "-center",  "-title",
                                     ORVANE_PRODUCT_NAME, "-buttons", OPEN_BUTTON ":0,Quit:1",
                                     DIALOG_TEXT,         nullptr};
constexpr const char* kOpenPage[] = {"xdg-open", ORVANE_DOWNLOAD_PAGE, nullptr};

constexpr const char* const* kDialogTools[] = {kZenity, kKdialog, kXmessage};

// Value of a variable, null when it isn't set.
const char* FindVariable(char** environment, const char* name) {
  for (; *environment; ++environment) {
    const char* entry = *environment;
    const char* letter = name;
    while (*letter && *letter == *entry) ++letter, ++entry;
    if (!*letter && *entry == '=') return entry + 1;
  }
  return nullptr;
}

bool HasText(const char* value) {
  return value && *value;
}

bool HasFeatures() {
  // SSE3 to SSE4.2, FMA, CMPXCHG16B, MOVBE, POPCNT, XSAVE, AVX, F16C
  constexpr unsigned kLeaf1Ecx = 0x3CD83201;
  constexpr unsigned kLeaf7Ebx = 0x128;    // BMI1, AVX2, BMI2
  constexpr unsigned kExtendedEcx = 0x21;  // LAHF, LZCNT
  unsigned a = 0, b = 0, c = 0, d = 0;
  __cpuid_count(0, 0, a, b, c, d);
  if (a < 7) return false;
  __cpuid_count(1, 0, a, b, c, d);
  if ((c & kLeaf1Ecx) != kLeaf1Ecx) return false;
  __cpuid_count(7, 0, a, b, c, d);
  if ((b & kLeaf7Ebx) != kLeaf7Ebx) return false;
  __cpuid_count(0x80000000, 0, a, b, c, d);
  if (a <= 0x80000000) return false;
  __cpuid_count(0x80000001, 0, a, b, c, d);
  if ((c & kExtendedEcx) != kExtendedEcx) return false;
  asm volatile("xgetbv" : "=a"(a), "=d"(d) : "c"(0));
  return (a & 6) == 6;  // the system saves the registers of SSE and AVX
}

// Returns only when no program of that name could be started. Names a program by its whole path only: an
// element of PATH that is relative would run whatever lies in the current folder.
void ExecFromPath(const char* const* arguments, char** environment) {
  const char* path = FindVariable(environment, "PATH");
  if (!HasText(path)) path = "/usr/local/bin:/usr/bin:/bin";
  while (*path) {
    char candidate[4096];
    std::size_t length = 0;
    const bool absolute = *path == '/';
    const auto add = [&](char letter) {
      if (length < sizeof candidate) candidate[length++] = letter;
    };
    for (; *path && *path != ':'; ++path) add(*path);
    if (*path) ++path;
    add('/');
    for (const char* letter = arguments[0]; *letter; ++letter) add(*letter);
    add(0);
    if (!absolute || candidate[length - 1]) continue;
    ::execve(candidate, const_cast<char**>(arguments), environment);
  }
}

// Exit status of a dialog tool, or -1 when it gave none.
int RunTool(const char* const* arguments, char** environment) {
  const pid_t child = ::fork();
  if (child < 0) return -1;
  if (child == 0) {
    ExecFromPath(arguments, environment);
    ::_exit(127);
  }
  int status = 0;
  while (::waitpid(child, &status, 0) < 0) {
    if (errno != EINTR) return -1;
  }
  return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

void CheckProcessor(int, char**, char** environment) {
  const char* force = FindVariable(environment, "CREATURES_CPUCHECK_FORCE_FAIL");
  const bool forced = force && force[0] == '1' && !force[1];
  if (!forced && HasFeatures()) return;

  [[maybe_unused]] const ssize_t written =
      ::write(STDERR_FILENO, kConsoleMessage, sizeof kConsoleMessage - 1);
  if (!HasText(FindVariable(environment, "DISPLAY")) &&
      !HasText(FindVariable(environment, "WAYLAND_DISPLAY"))) {
    ::_exit(1);
  }
  for (const char* const* tool : kDialogTools) {
    const int status = RunTool(tool, environment);
    if (status == 1) break;
    if (status == 0) {
      if (::fork() == 0) {
        ExecFromPath(kOpenPage, environment);
        ::_exit(127);
      }
      break;
    }
  }
  ::_exit(1);
}

using EntryFunction = void (*)(int, char**, char**);
[[gnu::section(".preinit_array"), gnu::used]] const EntryFunction kEntry = CheckProcessor;

}  // namespace
