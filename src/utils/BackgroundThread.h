#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <stop_token>

// Runs work on a thread that nobody waits for: whoever started it tells it to stop, and it looks at that
// often. Only the end of the program gives it a moment. Exceptions end in the work. False when no thread
// could be started.
bool RunInBackground(std::function<void()> work);

// What such work shares with whoever started it. Each may outlive the other.
class BackgroundJob {
 public:
  std::stop_token GetToken() const { return m_stop.get_token(); }
  // Doesn't wait for the work, and nothing is reported any more.
  void Stop() {
    const std::lock_guard lock(m_reporting);
    m_stop.request_stop();
  }
  // Calls report() from the work unless it was stopped. One call at a time; it must not stop the job.
  template <typename Report>
  void ReportBack(Report report) {
    const std::lock_guard lock(m_reporting);
    if (!m_stop.stop_requested()) report();
  }

 private:
  std::mutex m_reporting;
  std::stop_source m_stop;
};

// Stops its job with its owner.
class BackgroundJobOwner {
 public:
  BackgroundJobOwner() = default;
  ~BackgroundJobOwner() { Stop(); }
  BackgroundJobOwner(const BackgroundJobOwner&) = delete;
  BackgroundJobOwner& operator=(const BackgroundJobOwner&) = delete;

  void Stop() {
    if (m_job) m_job->Stop();
    m_job.reset();
  }
  std::shared_ptr<BackgroundJob> Begin() {  // ends the one before
    Stop();
    return m_job = std::make_shared<BackgroundJob>();
  }

 private:
  std::shared_ptr<BackgroundJob> m_job;
};
