#pragma once

class wxFrame;

// Gives the frame its menu bar: every command that the program has, with its text, help and shortcut.
void CreateMainMenu(wxFrame& frame);
