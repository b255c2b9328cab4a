#pragma once
#include <wx/string.h>

#include "library/GeneSnippet.h"

class wxWindow;

// Lets the user change the name, description and tags. False when they cancelled.
bool EditSnippetMetadata(wxWindow* parent, const wxString& title, SnippetMetadata& metadata);
