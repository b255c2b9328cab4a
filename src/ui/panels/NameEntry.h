#pragma once
#include <wx/string.h>

#include <functional>
#include <optional>
#include <string>

class wxWindow;

// Asks for a name or a description; nothing when the user cancels. A text that is too long for the name files
// stays in the box until it is shorter.
std::optional<std::string> AskForNameText(wxWindow* parent, const wxString& question, const wxString& title,
                                          const std::string& text);

// Without the white space around it.
std::string StripBlanks(const std::string& text);

// A name as part of a question, which a long one would blow up.
wxString ShortName(const std::string& name);

// The user's key for renaming, in the list of names.
void BindRenameKey(wxWindow& list, std::function<void()> rename);
