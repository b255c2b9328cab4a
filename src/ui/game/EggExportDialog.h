#pragma once
#include <wx/string.h>

class Genome;
class PanelHost;
class wxWindow;

// Lets the user save a genome as an egg that a game can hatch: a file for the Hatchery of Creatures 1 and 2,
// an egg agent for the Creatures 3 family. The name is suggested for the egg and may be empty.
void ShowEggExportDialog(wxWindow* parent, const Genome& genome, const wxString& suggestedName);
// The same for the genome of a main window, if it has one.
void ExportAsEgg(PanelHost& host);

// The name of a genome file as the games take it: without folder and extension, and "_" for what isn't an
// ASCII letter, a digit or one of "-._".
wxString SanitizeFileName(const wxString& text);
