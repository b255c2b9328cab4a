#pragma once
#include <atomic>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Requests to other programs on this machine: one connection each, which the other side closes after its
// answer.

// Ends all waiting of other threads at once, when the program is about to end.
class StopSignal {
 public:
  StopSignal();
  ~StopSignal();
  StopSignal(const StopSignal&) = delete;
  StopSignal& operator=(const StopSignal&) = delete;

  void Raise();
  bool IsRaised() const { return m_raised; }
  int GetDescriptor() const { return m_descriptor; }  // readable once raised

 private:
  std::atomic<bool> m_raised = false;
  int m_descriptor;
};

struct ExchangeLimits {
  int connectMs = 2000;
  int silenceMs = 5000;  // between two pieces
  int totalMs = 60'000;
};

enum class ExchangeStage { Refused, ConnectTimeout, Send, Receive, TooLarge, Stopped, Done };

// The stage is where it failed, if it did.
struct ExchangeResult {
  ExchangeStage stage = ExchangeStage::Refused;
  std::string reply;

  explicit operator bool() const { return stage == ExchangeStage::Done; }
  bool HasReachedServer() const {
    return stage != ExchangeStage::Refused && stage != ExchangeStage::ConnectTimeout;
  }
};

ExchangeResult ExchangeWithPort(int port, std::string_view request, const ExchangeLimits& limits,
                                const StopSignal* stop = nullptr);
// Asks all of them at the same time.
std::vector<ExchangeResult> ExchangeWithPorts(std::span<const int> ports, std::string_view request,
                                              const ExchangeLimits& limits, const StopSignal* stop = nullptr);

// Whether anything listens there. It isn't spoken to.
bool CanConnect(int port, int timeoutMs);
