#include "ui/panels/PanelHost.h"

#include <wx/window.h>

PanelHost* FindPanelHost(wxWindow* window) {
  for (; window; window = window->GetParent())
    if (auto* host = dynamic_cast<PanelHost*>(window)) return host;
  return nullptr;
}
