/*
 * Starts the work on another thread and blocks until it ends, so `work` and whatever it refers to
 * outlive the thread. Work done within 100 ms shows no dialog.
 */
#include "ui/widgets/RunWithProgress.h"

#include <wx/evtloop.h>
#include <wx/utils.h>

#include <chrono>
#include <future>

#include "ui/widgets/ProgressDialog.h"
#include "utils/CrashReporter.h"

void RunWithProgress(wxWindow* parent, const wxString& title, const wxString& status,
                     const std::function<void()>& work) {
  using namespace std::chrono_literals;
  std::future<void> done = std::async(std::launch::async, [&] {
    const CrashReporter::SignalStack stack;
    work();
  });
  if (done.wait_for(100ms) != std::future_status::ready) {
    // Disables the windows that exist now, so it must come before the dialog is made.
    const wxWindowDisabler disabler;
    auto* dialog = new ProgressDialog(parent, title);
    dialog->SetStatus(status);
    dialog->Show();
    while (done.wait_for(50ms) != std::future_status::ready) {
      dialog->Pulse();
      // Only what the screen needs: timers and queued calls may change what the work reads.
      if (wxEventLoopBase* loop = wxEventLoopBase::GetActive()) loop->YieldFor(wxEVT_CATEGORY_UI);
    }
    dialog->Destroy();
  }
  // Throws here, in the caller's thread, what the work threw.
  done.get();
}
