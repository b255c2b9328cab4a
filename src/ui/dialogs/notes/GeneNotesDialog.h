#pragma once
#include <optional>
#include <string>

class wxWindow;

// Lets the user edit notes on a gene, plain text or RTF. Gives the new RTF, or nothing when the user
// cancelled or changed nothing.
std::optional<std::string> ShowGeneNotesDialog(wxWindow* parent, const std::string& notes);
