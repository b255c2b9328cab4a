#pragma once
#include <wx/panel.h>

#include <functional>

#include "game/caos/ScriptRunner.h"

class DarkModeListCtrl;
class wxButton;
class wxTextCtrl;

// Scripts of the user's own for the running game: one to type, and a list that the preferences keep. All open
// ones show the same list.
class Scriptorium : public wxPanel {
 public:
  // `runAction` carries out what the user asked for, unless something else is under way.
  Scriptorium(wxWindow* parent, ScriptRunner run, std::function<void(std::function<void()>)> runAction);
  ~Scriptorium() override;

  void EnableScripts(bool enable);

 private:
  wxButton* AddButton(wxSizer* row, const wxString& label, void (Scriptorium::*action)());
  wxSizer* CreateOneShot();
  wxSizer* CreateList();

  void FillList();
  void StoreChange();
  long GetSelectedRow() const;
  bool RequireSelection(const wxString& message);
  void InjectOneShot();
  void AddScript();
  void RemoveScript();
  void RunScript();
  void ShowMenu();
  void OnMenu(int command, std::size_t row);
  void ShowResultTip(wxMouseEvent& event);

  const ScriptRunner m_run;
  const std::function<void(std::function<void()>)> m_runAction;
  wxTextCtrl* m_oneShot = nullptr;
  DarkModeListCtrl* m_list = nullptr;
  std::vector<wxWindow*> m_controls;  // that need a game
};
