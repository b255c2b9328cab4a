/*
 * Starts detached threads and counts them, so that the end of the program can wait briefly for
 * those still running.
 */
#include "utils/BackgroundThread.h"

#include <chrono>
#include <condition_variable>
#include <exception>
#include <mutex>
#include <system_error>
#include <thread>
#include <utility>

#include "utils/CrashReporter.h"

namespace {

constexpr std::chrono::seconds kFarewell(2);

// A thread may still use objects that the end of the program destroys.
class RunningThreads {
 public:
  ~RunningThreads() {
    std::unique_lock lock(m_mutex);
    // Waits until the count is zero or the time is up.
    m_ended.wait_for(lock, kFarewell, [this] { return m_count == 0; });
  }
  void Enter() {
    const std::lock_guard lock(m_mutex);
    ++m_count;
  }
  void Leave() {
    const std::lock_guard lock(m_mutex);
    --m_count;
    m_ended.notify_all();
  }

 private:
  std::mutex m_mutex;
  std::condition_variable m_ended;
  int m_count = 0;
};

}  // namespace

bool RunInBackground(std::function<void()> work) {
  static RunningThreads running;
  // Counted before the thread exists, or the program could end without noticing it. A failed start
  // takes it back.
  running.Enter();
  try {
    std::thread([work = std::move(work)]() mutable {
      {
        // The inner block ends before Leave, so the signal stack is gone by then. The exchange
        // likewise destroys what the work captured.
        const CrashReporter::SignalStack stack;
        try {
          std::exchange(work, nullptr)();
        } catch (const std::exception&) {
        }
      }
      running.Leave();
    }).detach();
    return true;
  } catch (const std::system_error&) {
    running.Leave();
    return false;
  }
}
