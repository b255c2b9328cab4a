#pragma once
#include <optional>
#include <string>

// Stands in for the user at the notes dialog.
extern std::optional<std::string> notesAnswer;
extern std::string notesShown;
