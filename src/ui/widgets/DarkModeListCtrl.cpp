#include "ui/widgets/DarkModeListCtrl.h"

#include <wx/renderer.h>
#include <wx/settings.h>

namespace {

// Draws the arrow of a sorted column in the colour of the text. The toolkit's grey can't be seen when dark.
class ArrowRenderer : public wxDelegateRendererNative {
 public:
  ArrowRenderer() : wxDelegateRendererNative(GetDefault()) {}
  int DrawHeaderButton(wxWindow* window, wxDC& dc, const wxRect& place, int flags, wxHeaderSortIconType arrow,
                       wxHeaderButtonParams* params) override {
    wxHeaderButtonParams coloured = params ? *params : wxHeaderButtonParams();
    coloured.m_arrowColour = window->GetForegroundColour();
    return wxDelegateRendererNative::DrawHeaderButton(window, dc, place, flags, arrow, &coloured);
  }
};

}  // namespace

bool DarkModeListCtrl::Create(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                              long style, const wxValidator& validator, const wxString& name) {
  if (!wxListCtrl::Create(parent, id, position, size, style, validator, name)) return false;
  if (!dynamic_cast<ArrowRenderer*>(&wxRendererNative::Get()))
    delete wxRendererNative::Set(new ArrowRenderer);
  Bind(wxEVT_SYS_COLOUR_CHANGED, [this](wxSysColourChangedEvent& event) {
    ApplyColours();
    event.Skip();
  });
  return true;
}

void DarkModeListCtrl::SelectRow(long row) {
  constexpr long kState = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
  SetItemState(row, kState, kState);
  EnsureVisible(row);
}

wxPoint DarkModeListCtrl::FindMenuPlace(const wxPoint& eventPosition) {
  if (eventPosition != wxDefaultPosition) return eventPosition;
  const long row = GetFocusedRow();
  if (row != -1) EnsureVisible(row);
  wxRect place;
  const bool hasRow = row != -1 && GetItemRect(row, place);
  return ClientToScreen(hasRow ? place.GetBottomLeft() : wxPoint(0, 0));
}

// When a list gets shorter or higher at its end, the toolkit moves the rows twice, and a gap opens above them.
void DarkModeListCtrl::OnInternalIdle() {
  wxListCtrl::OnInternalIdle();
  Scroll(-1, GetScrollPos(wxVERTICAL));
}

void DarkModeListCtrl::ApplyColours() {
  SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
  SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOXTEXT));
  for (wxWindow* child : GetChildren()) {  // the rows and the header
    child->SetBackgroundColour(GetBackgroundColour());
    child->SetForegroundColour(GetForegroundColour());
  }
  Refresh();
}
