#pragma once

class wxFrame;

// Gives the frame its menu bar: every command that the program has, with its text, help and shortcut.
void CreateMainMenu(wxFrame& frame);

// The File menu has one command that belongs to the page in sight; CommandId::None for a page without one.
void ShowPageCommand(wxFrame& frame, int command);
