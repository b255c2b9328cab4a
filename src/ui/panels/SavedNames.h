#pragma once
class wxWindow;

// Saving the names that users keep: from their pages, from the File menu, and when a window closes.

enum class SavedNames { Chemicals, Poses, Variables, Neurons };

// Of any game. Names outlast the genome that was open when they were changed.
bool HasUnsavedNames(SavedNames list);

enum class SavedFrom { Page, FileMenu };
// Saves the list of one game, and says whether that worked. Neuron names of other games go with it.
void SaveNamesOf(wxWindow* parent, SavedNames list, int game, SavedFrom source);

// Asks about each list that has unsaved names. False when the user cancels, or when a list that he wants to
// keep can't be saved.
bool OfferToSaveNames(wxWindow* parent);
// Without a question, when nobody may be there to answer it.
void KeepUnsavedNames();
