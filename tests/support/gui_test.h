#pragma once
#include <chrono>
#include <functional>
#include <queue>
#include <gtest/gtest.h>
#include <wx/wx.h>
#include <wx/evtloop.h>
#include <wx/filedlg.h>
#include <wx/modalhook.h>

inline bool WaitFor(const std::function<bool()>& condition, std::chrono::seconds limit = std::chrono::seconds(10)) {
  const auto end = std::chrono::steady_clock::now() + limit;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    static_cast<wxGUIEventLoop*>(wxEventLoopBase::GetActive())->DispatchTimeout(10);
  }
  return true;
}
inline void Settle() { wxTheApp->Yield(true); }  // queued events, CallAfter, deletion of destroyed windows
inline void Send(wxWindow& window, wxEventType type, int id) {  // what a click on a button or menu entry sends
  wxCommandEvent event(type, id);
  event.SetEventObject(&window);
  window.ProcessWindowEvent(event);
}

class Answers : public wxModalDialogHook {  // for the modal dialogs that open while it lives, in this order
 public:
  using Answer = std::function<int(wxDialog&)>;  // gives ShowModal's result; wxID_NONE lets the dialog open
  Answers(std::initializer_list<Answer> answers) : m_answers(answers) { Register(); }
  ~Answers() override { EXPECT_TRUE(m_answers.empty()) << m_answers.size() << " dialogs did not open"; }
  static Answer Press(int id) { return [id](wxDialog&) { return id; }; }  // also for message boxes: wxID_YES
  static Answer PickFile(const wxString& path) {
    return [path](wxDialog& dialog) {
      auto& files = dynamic_cast<wxFileDialog&>(dialog);
      files.SetPath(path);  // GTK reads the folder first, GetPath is empty until then
      EXPECT_TRUE(WaitFor([&] { return files.GetPath() == path; }));
      return wxID_OK;
    };
  }
  static Answer Operate(std::function<void(wxDialog&)> action) {  // on the open dialog; the action must end it
    return [action](wxDialog& dialog) {
      dialog.CallAfter([&dialog, action] { action(dialog); });
      return wxID_NONE;
    };
  }

 private:
  int Enter(wxDialog* dialog) override {
    if (m_answers.empty()) {
      ADD_FAILURE() << "unexpected dialog: " << dialog->GetTitle().utf8_string();
      return wxID_CANCEL;
    }
    const Answer answer = std::move(m_answers.front());
    m_answers.pop();
    return answer(*dialog);
  }
  std::queue<Answer> m_answers;
};

// The first control of a class inside a window, at any depth.
template <typename Control>
Control* FindChild(const wxWindow& window) {
  for (wxWindow* child : window.GetChildren()) {
    if (auto* control = dynamic_cast<Control*>(child)) return control;
    if (auto* control = FindChild<Control>(*child)) return control;
  }
  return nullptr;
}
