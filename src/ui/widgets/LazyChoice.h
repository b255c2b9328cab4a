#pragma once
#include <wx/arrstr.h>
#include <wx/window.h>

#include <functional>

// A list of choices that holds only the entry it shows until the user opens it: for long lists, lists that
// change, and windows with many of them. It is of the kind that the user prefers.
class LazyChoice {
 public:
  struct Entries {
    wxArrayString texts;
    int selection = -1;
  };

  LazyChoice() = default;
  LazyChoice(const LazyChoice&) = delete;
  LazyChoice& operator=(const LazyChoice&) = delete;

  // getEntries is asked whenever the list opens, onPick told when the user chose another entry than the
  // selected one. The object must live as long as the control. Only one kind of list opens with thousands of
  // entries: mayBeHuge asks for that one, whatever the user prefers.
  wxWindow* Create(wxWindow* parent, wxWindowID id, std::function<Entries()> getEntries,
                   std::function<void(int)> onPick, bool mayBeHuge = false);

  void ShowText(const wxString& text);
  wxWindow* GetControl() const { return m_control; }

 private:
  void OnOpened();
  void OnPicked();
  void OnIdle();
  void Collapse();

  wxWindow* m_control = nullptr;
  std::function<Entries()> m_getEntries;
  std::function<void(int)> m_onPick;
  wxString m_text;
  int m_selection = -1;
  bool m_filled = false;
  bool m_closed = false;
};
