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

  void OnInternalIdle() override;

 private:
  void ApplyColours();
};
