#pragma once
class wxWindow;

// Chemical names in the form in which the games of the Creatures 3 family keep them.
void ImportChemicalCatalogue(wxWindow* parent, int game);  // in place of the game's present names
void ExportChemicalCatalogue(wxWindow* parent, int game);
