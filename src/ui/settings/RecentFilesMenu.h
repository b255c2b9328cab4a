#pragma once
class wxMenu;

// Fills the "&Recent Files" menu from the preferences: CommandId::RecentFile + position,
// CommandId::ClearRecentFiles.
void RebuildRecentFilesMenu(wxMenu* menu);
