#pragma once
#include <wx/event.h>
#include <wx/timer.h>

#include <functional>
#include <memory>
#include <thread>

#include "app/GenomeLoad.h"

class ProgressDialog;
class wxWindow;
class wxWindowDisabler;

// One load of a window, read on a thread of its own. When it takes long enough to be noticed, it shows
// progress and holds all windows back.
class LoadJob : private wxEvtHandler {
 public:
  using Done = std::function<void(LoadRequest request, LoadedGenome result)>;

  // `done` is called from the event loop; it may destroy the job. Nothing is called when the job is destroyed
  // earlier.
  LoadJob(wxWindow* window, LoadRequest request, Done done);
  ~LoadJob() override;

  const GenomeSource& GetSource() const { return m_request.source; }

 private:
  void OnTimer();
  void Finish();

  wxWindow* m_window;
  LoadRequest m_request;
  Done m_done;
  LoadedGenome m_result;
  std::unique_ptr<wxWindowDisabler> m_disabler;
  ProgressDialog* m_progress = nullptr;
  wxTimer m_timer;
  bool m_isRead = false;
  std::thread m_thread;
};
