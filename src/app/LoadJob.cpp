/*
 * Reads a genome on a worker thread and hands the result over in the event loop. The worker's last
 * step posts Finish; if a modal window is open then, the timer posts it again once that window is
 * gone.
 */
#include "app/LoadJob.h"

#include <wx/utils.h>

#include "ui/widgets/ModalWindows.h"
#include "ui/widgets/ProgressDialog.h"
#include "utils/CrashReporter.h"

namespace {

constexpr int kPulseMilliseconds = 100;

}  // namespace

LoadJob::LoadJob(wxWindow* window, LoadRequest request, Done done)
    : m_window(window), m_request(std::move(request)), m_done(std::move(done)) {
  m_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { OnTimer(); });
  m_timer.Start(kPulseMilliseconds);
  m_thread = std::thread([this] {
    const CrashReporter::SignalStack stack;
    m_result = LoadGenome(m_request);
    CallAfter([this] { Finish(); });
  });
}

LoadJob::~LoadJob() {
  // The thread writes to members of this object, so the destructor waits for the read to end.
  if (m_thread.joinable()) m_thread.join();
  if (m_progress) m_progress->Destroy();
}

void LoadJob::OnTimer() {
  if (IsModalWindowOpen()) return;
  if (m_isRead) {
    m_timer.Stop();
    CallAfter([this] { Finish(); });  // which may destroy this timer
    return;
  }
  if (!m_progress) {
    m_disabler = std::make_unique<wxWindowDisabler>();
    m_progress = new ProgressDialog(m_window, wxS("Loading Genome"));
    m_progress->SetStatus(wxS("Reading genome file..."));
    m_progress->Show();
  }
  m_progress->Pulse();
}

void LoadJob::Finish() {
  m_isRead = true;
  if (IsModalWindowOpen()) {  // its function may still use the old genome
    m_timer.Start(kPulseMilliseconds);
    return;
  }
  m_thread.join();
  m_timer.Stop();
  if (m_progress) m_progress->Destroy();
  m_progress = nullptr;
  m_disabler.reset();
  // Moved to a local first, because the call may destroy this job and m_done with it.
  const Done done = std::move(m_done);
  done(std::move(m_request), std::move(m_result));
}
