#pragma once
#include <string>

// Writes a plain-text report when a fatal signal ends the program.
namespace CrashReporter {

// Installs the handler for SIGSEGV, SIGABRT, SIGBUS, SIGFPE and SIGILL and gives the calling thread a signal
// stack. Reports go to the temporary folder until SetFolder names their own one.
void Install();
void SetFolder(const std::string& folder);

// A stack overflow leaves no stack to report it from. A thread that may recurse deeply holds one of these.
class SignalStack {
 public:
  SignalStack();
  ~SignalStack();
  SignalStack(const SignalStack&) = delete;
  SignalStack& operator=(const SignalStack&) = delete;

 private:
  void* m_memory;
};

// File name of the newest report in the folder, empty when there is none.
std::string FindNewestReport(const std::string& folder);

}  // namespace CrashReporter
