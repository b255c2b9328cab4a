/*
 * Runs the GUI tests inside a toolkit that main starts and ends by hand, with one event loop kept
 * active for the helpers that wait. Toolkit assertions and critical GTK messages become test
 * failures.
 */
#include <gtk/gtk.h>
#include <wx/init.h>
#include <wx/log.h>

#include "support/gui_test.h"

struct TestApp : wxApp {
  bool OnInit() override {
    // A test that closes its last frame must not end the application for the next one.
    SetExitOnFrameDelete(false);
    delete wxLog::SetActiveTarget(new wxLogStderr);  // else the log opens message boxes
    return true;
  }
  void OnAssertFailure(const wxChar* file, int line, const wxChar*, const wxChar* what,
                       const wxChar*) override {
    ADD_FAILURE_AT(wxString(file).utf8_str(), line) << "toolkit assertion: " << wxString(what).utf8_string();
  }
};

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  // Installed before the toolkit starts, so that messages from its start count too.
  g_log_set_writer_func(
      [](GLogLevelFlags level, const GLogField* fields, gsize count, gpointer data) {
        EXPECT_FALSE(level & G_LOG_LEVEL_CRITICAL) << "GTK-CRITICAL, see the error output";
        return g_log_writer_default(level, fields, count, data);
      },
      nullptr, nullptr);
  wxApp::SetInstance(new TestApp);
  if (!wxEntryStart(argc, argv) || !wxTheApp->CallOnInit()) return 2;
  auto* loop = new wxGUIEventLoop;
  // WaitFor dispatches events through the active loop.
  wxEventLoopBase::SetActive(loop);
  const int result = RUN_ALL_TESTS();
  wxEventLoopBase::SetActive(nullptr);
  delete loop;
  wxTheApp->OnExit();
  wxEntryCleanup();
  return result;
}
