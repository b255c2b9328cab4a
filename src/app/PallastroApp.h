#pragma once
#include <wx/app.h>

#include <memory>

#include "game/engine/ConnectionManager.h"
#include "ui/settings/Preferences.h"

// The application object: start-up, shutdown, and what all main windows share.
class PallastroApp : public wxApp {
 public:
  bool Initialize(int& count, wxChar** arguments) override;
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

 private:
  void LoadPreferences();
  void CleanUpDataFiles();
  void FinishStart();
  void ShowPreferencesProblem();
  void ShowCrashReportPrompt();

  static inline int s_startStatus = 1;
  std::unique_ptr<Preferences> m_preferences;
  std::unique_ptr<ConnectionManager> m_games;
  wxString m_fileToOpen;
  wxString m_fileToCompare;
};
