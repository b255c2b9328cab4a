/*
 * Rebuilds the menu from scratch on each call, from the first ten entries of the list in the
 * preferences, followed by the command that clears it. Without entries a disabled line takes their
 * place.
 */
#include "ui/settings/RecentFilesMenu.h"
#include "ui/widgets/ToWx.h"

#include <wx/filename.h>
#include <wx/menu.h>

#include <algorithm>

#include "ui/settings/Commands.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/MenuText.h"

namespace {

constexpr std::size_t kShownFiles = 10;

}  // namespace

void RebuildRecentFilesMenu(wxMenu* menu) {
  if (!menu) return;
  while (menu->GetMenuItemCount() > 0) menu->Destroy(menu->FindItemByPosition(0));

  const Preferences* preferences = Preferences::Get();
  if (!preferences || preferences->recentFiles.empty()) {
    menu->Append(wxID_ANY, L"(No recent files)", L"No recent files available")->Enable(false);
    return;
  }
  const std::vector<wxString>& files = preferences->recentFiles;
  for (std::size_t i = 0; i < std::min(kShownFiles, files.size()); ++i) {
    // A missing file is skipped but keeps its number, so that the id still leads to the right
    // place in recentFiles: if the second of three is gone, the menu shows 1 and 3, with the
    // offsets 0 and 2.
    if (!wxFileName::FileExists(files[i])) continue;
    menu->Append(
        CommandId::RecentFile + static_cast<int>(i),
        wxString::Format(L"&%zu %s", i + 1, MenuText(ReadablePath(wxFileName(files[i]).GetFullName()), L"")),
        wxString::Format(L"Open %s", ReadablePath(files[i])));
  }
  if (menu->GetMenuItemCount() == 0) return;
  menu->AppendSeparator();
  const ProgramCommand& clear = *FindCommand(CommandId::ClearRecentFiles);
  menu->Append(clear.menuCommand, clear.menuText, clear.help);
}
