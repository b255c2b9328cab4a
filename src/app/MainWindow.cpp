#include "app/MainWindow.h"
#include <wx/filename.h>
#include <wx/menu.h>
#include <wx/panel.h>
#include "app/PallastroApp.h"
#include "ui/settings/Commands.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/settings/PreferencesDialog.h"

MainWindow* MainWindow::Create(const wxString& path) {
  auto* window = new MainWindow(path);
  window->Show();
  window->Raise();
  return window;
}

MainWindow::MainWindow(const wxString& path)
    : wxFrame(nullptr, wxID_ANY, L"Orvane", wxDefaultPosition, wxSize(1200, 800)) {
  wxGetApp().GetMainWindows().push_back(this);
  if (!path.empty()) SetTitle(L"Orvane - " + wxFileName(path).GetName());

  auto* bar = new wxMenuBar;
  const auto append = [](wxMenu* menu, int id) {
    menu->Append(id, FindCommand(id)->menuText, FindCommand(id)->help);
  };
  auto* file = new wxMenu;
  append(file, CommandId::Exit);
  bar->Append(file, L"&File");
  auto* tools = new wxMenu;
  append(tools, CommandId::Options);
  bar->Append(tools, L"&Tools");
  SetMenuBar(bar);
  KeyboardShortcutRegistry::Get().RefreshMenuShortcuts(*this);
  (new wxPanel(this))->SetFocus();  // keys go to the window that has the focus

  Bind(
      wxEVT_MENU, [this](wxCommandEvent&) { Close(); }, CommandId::Exit);
  Bind(
      wxEVT_MENU, [this](wxCommandEvent&) { ShowPreferencesDialog(this, *Preferences::Get()); },
      CommandId::Options);
}

MainWindow::~MainWindow() {
  std::erase(wxGetApp().GetMainWindows(), this);
}
