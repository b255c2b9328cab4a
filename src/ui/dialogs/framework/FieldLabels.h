#pragma once
#include <wx/string.h>

#include <string_view>

// The registry's label of a field. A field that doesn't exist is a fault of the program: tells the user and
// throws std::runtime_error.
wxString GetFieldLabel(std::string_view typeName, std::string_view fieldKey);
// The same for the short label.
wxString GetShortFieldLabel(std::string_view typeName, std::string_view fieldKey);
