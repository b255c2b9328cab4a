#pragma once
#include <wx/listctrl.h>

// The toolkit's list, which also follows when the desktop turns dark or light while it is open.
class DarkModeListCtrl : public wxListCtrl {
 public:
  DarkModeListCtrl() = default;
  DarkModeListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position = wxDefaultPosition,
                   const wxSize& size = wxDefaultSize, long style = wxLC_ICON,
                   const wxValidator& validator = wxDefaultValidator,
                   const wxString& name = wxASCII_STR(wxListCtrlNameStr)) {
    Create(parent, id, position, size, style, validator, name);
  }
  bool Create(wxWindow* parent, wxWindowID id, const wxPoint& position = wxDefaultPosition,
              const wxSize& size = wxDefaultSize, long style = wxLC_ICON,
              const wxValidator& validator = wxDefaultValidator,
              const wxString& name = wxASCII_STR(wxListCtrlNameStr));

  // Rows, or -1.
  long GetFirstSelected() const { return GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED); }
  long GetFocusedRow() const { return GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_FOCUSED); }
  // For a list in which one row can be selected. Gives it the focus too.
  void SelectRow(long row);

  // Where the menu of a wxContextMenuEvent opens, on the screen: at the mouse, or below the row that has the
  // focus when the event comes from the keyboard.
  wxPoint FindMenuPlace(const wxPoint& eventPosition);

  void OnInternalIdle() override;

 private:
  void ApplyColours();
};
