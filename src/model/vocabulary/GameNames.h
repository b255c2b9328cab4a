#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "utils/SafeFile.h"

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

// Reads the game's name files now. Whatever was in memory is gone.
void LoadVersionData(int game);
// Lets the next question read the files again, unless something isn't saved yet.
void MarkVersionDataStale(int game);

enum class NameFile { Chemicals, Poses, Variables };

std::string_view GetNameFileName(NameFile file);  // "chemicals.txt"
bool HasUnsavedNames(int game, NameFile file);
// The bytes to write into the user's file. Nothing when a text is too long for the format, or when the
// present file exists but couldn't be read, so that saving would destroy it.
std::optional<Bytes> BuildNameFile(int game, NameFile file);
// To be called after the bytes were written.
void MarkNamesSaved(int game, NameFile file);
