#pragma once
#include <wx/string.h>

#include <string>

#include "model/core/TargetGame.h"

class wxWindow;

// Shows the help of all fields of a gene type beside the parent, which has one such window at most.
void ShowGeneHelpWindow(wxWindow* parent, const std::string& typeName, int game, TargetGame target,
                        const wxString& title);
