#pragma once
#include <wx/app.h>
#include <wx/modalhook.h>
#include <wx/timer.h>
#include <memory>
#include <vector>
#include "ui/settings/Preferences.h"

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

  // Ends the program without asking anything: unsaved work is offered at the next start.
  void EndSession();

 private:
  void LoadPreferences();
  void CleanUpDataFiles();
  void ShowPreferencesProblem();
  void ShowCrashReportPrompt();

  // The dialogs that wait for an answer, the newest last.
  class ModalDialogs : public wxModalDialogHook {
   public:
    bool CancelAll();  // false when there are none

   private:
    int Enter(wxDialog* dialog) override;
    void Exit(wxDialog* dialog) override { std::erase(m_open, dialog); }
    std::vector<wxDialog*> m_open;
  };

  static inline int s_startStatus = 1;
  ModalDialogs m_modalDialogs;
  wxTimer m_endTimer;
  std::unique_ptr<Preferences> m_preferences;
  wxString m_fileToOpen;
};
