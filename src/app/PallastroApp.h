#pragma once
#include <wx/app.h>
#include <memory>
#include <vector>
#include "ui/settings/Preferences.h"

class MainWindow;
class wxCloseEvent;

// The application object: start-up, shutdown, and what all main windows share.
class PallastroApp : public wxApp {
 public:
  bool OnInit() override;
  int OnExit() override;
  void OnInitCmdLine(wxCmdLineParser& parser) override;
  bool OnCmdLineParsed(wxCmdLineParser& parser) override;

  // What main returns when OnInit ended the program.
  static int GetStartStatus() { return s_startStatus; }

  // An error in one handler must not cost the user everything that is open.
  bool OnExceptionInMainLoop() override;
  void OnAssertFailure(const wxChar* file, int line, const wxChar* function, const wxChar* condition,
                       const wxChar* message) override;

  // Open main windows in the order of their creation. They add and remove themselves.
  std::vector<MainWindow*>& GetMainWindows() { return m_mainWindows; }
  int TakeWindowNumber() { return m_nextWindowNumber++; }

  // Sends every main window a close event with IsLoggingOff, because the session ends. False when one vetoed it.
  // Without CanVeto the process ends right after it: a window must not ask, and must keep its recovery copy.
  bool EndSession(bool canVeto);

 private:
  void LoadPreferences();
  void CleanUpDataFiles();
  void FinishStart();
  void ShowPreferencesProblem();
  void ShowCrashReportPrompt();

  static inline int s_startStatus = 1;
  std::vector<MainWindow*> m_mainWindows;
  std::unique_ptr<Preferences> m_preferences;
  wxString m_fileToOpen;
  int m_nextWindowNumber = 1;
};

wxDECLARE_APP(PallastroApp);
