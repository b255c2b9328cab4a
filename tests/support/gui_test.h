#pragma once
#include <gtest/gtest.h>
#include <wx/evtloop.h>
#include <wx/filedlg.h>
#include <wx/modalhook.h>
#include <wx/wx.h>

#include <chrono>
#include <functional>
#include <queue>

inline bool WaitFor(const std::function<bool()>& condition,
                    std::chrono::seconds limit = std::chrono::seconds(10)) {
  const auto end = std::chrono::steady_clock::now() + limit;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    static_cast<wxGUIEventLoop*>(wxEventLoopBase::GetActive())->DispatchTimeout(10);
  }
  return true;
}

// Lets queued events, CallAfter and the deletion of destroyed windows happen.
inline void Settle() {
  wxTheApp->Yield(true);
}

// A busy desktop lays a new window out long after it has become active. What is drawn has its place and size;
// what the window does about them may still be queued.
inline bool WaitUntilDrawn(wxWindow& window) {
  bool drawn = false;
  const auto onPaint = [&](wxPaintEvent& event) {
    event.Skip();
    drawn = true;
  };
  window.Bind(wxEVT_PAINT, onPaint);
  window.Refresh();
  WaitFor([&] { return drawn; });
  window.Unbind(wxEVT_PAINT, onPaint);
  Settle();
  return drawn;
}

// What a click on a button or menu entry sends.
inline void Send(wxWindow& window, wxEventType type, int id) {
  wxCommandEvent event(type, id);
  event.SetEventObject(&window);
  window.ProcessWindowEvent(event);
}

// A click on a check box that gives it this value.
inline void Tick(wxWindow* box, bool value = true) {
  auto& check = dynamic_cast<wxCheckBox&>(*box);
  check.SetValue(value);
  wxCommandEvent event(wxEVT_CHECKBOX, check.GetId());
  event.SetEventObject(&check);
  event.SetInt(value);
  check.ProcessWindowEvent(event);
}

// For the modal dialogs that open while it lives, in this order.
class Answers : public wxModalDialogHook {
 public:
  using Answer = std::function<int(wxDialog&)>;  // gives ShowModal's result; wxID_NONE lets the dialog open
  Answers(std::initializer_list<Answer> answers) : m_answers(answers) { Register(); }
  ~Answers() override { EXPECT_TRUE(m_answers.empty()) << m_answers.size() << " dialogs did not open"; }
  // Also for message boxes: wxID_YES.
  static Answer Press(int id) {
    return [id](wxDialog&) { return id; };
  }
  static Answer PickFile(const wxString& path) {
    return [path](wxDialog& dialog) {
      auto& files = dynamic_cast<wxFileDialog&>(dialog);
      files.SetPath(path);  // GTK reads the folder first, GetPath is empty until then
      EXPECT_TRUE(WaitFor([&] { return files.GetPath() == path; }));
      return wxID_OK;
    };
  }
  // On the open dialog; the action must end it.
  static Answer Operate(std::function<void(wxDialog&)> action) {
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
