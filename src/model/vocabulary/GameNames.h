#pragma once
#include <string>
#include <string_view>
#include <vector>

// The names that the user's games give to chemicals, poses and rule variables. They are read from the game's
// name files at the first question and kept; numbers stand in for names that no file has. Games are 1, 2 and
// 3; any other number means "no game" and gets the numbers. Safe to call from any thread.

std::string GetChemicalName(int chemical, int game);
std::string GetChemicalCaption(int chemical, int game);
std::string GetPoseName(int pose, int game);
std::string GetPoseDescription(int pose, int game);
std::string GetVariableName(int slot, int game);      // 0 to 7 neuron, 8 to 15 dendrite; "Invalid" beyond
std::vector<std::string> GetVariableNames(int game);  // empty unless the game is Creatures 3
std::string GetVariableSlotLabel(int slot);           // "Dendrite Variable 1"

void SetChemicalName(int chemical, std::string_view name, int game);
void SetChemicalCaption(int chemical, std::string_view caption, int game);
void SetPoseName(int pose, std::string_view name, int game);
void SetPoseDescription(int pose, std::string_view description, int game);
void SetVariableName(int slot, std::string_view name, int game);

// A chemical or a pose as pages list it.
struct NameSlot {
  int number = 0;
  std::string name;
  std::string description;  // the caption of a chemical

  // Nobody has named it.
  bool IsFree() const { return name == std::to_string(number); }
  // Whatever the case.
  bool Contains(std::string_view lowerCaseText) const;
};

enum class NameFile { Chemicals, Poses, Variables };

// All chemicals or poses of the game.
std::vector<NameSlot> GetNameSlots(int game, NameFile file);
// One change for all of them. A slot without a name, or with its number for one, is free and has no
// description.
void SetNameSlots(int game, NameFile file, std::vector<NameSlot> slots);

// Reads the game's name files now. Whatever was in memory is gone.
void LoadVersionData(int game);
// Lets the next question read the files again. What isn't saved yet stays.
void MarkVersionDataStale(int game);

bool HasUnsavedNames(int game, NameFile file);
// Writes the user's file. Names that another running copy of the program wrote in the meantime stay, and are
// known here from then on; of two new names for the same thing this one's wins. False when nothing was
// written: a text has more than 65,535 bytes, or the file can't be read or written.
bool SaveNames(int game, NameFile file);
