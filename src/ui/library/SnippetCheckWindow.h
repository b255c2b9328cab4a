#pragma once
#include <wx/string.h>

#include <functional>
#include <memory>

#include "analysis/comparison/SnippetCheck.h"

class PanelHost;

struct SnippetCheckUpdate {
  SnippetCheckResult result;
  wxString genomeLabel;
};
// Checks the genome as it is now.
using SnippetCheckRefresh = std::function<SnippetCheckUpdate()>;

// Shows which genes of a snippet a genome has. The window stays until the user closes it.
void ShowSnippetCheck(SnippetCheckRefresh refresh);

// The main window's command: lets the user choose a snippet of the library, and shows the same.
void CompareWithSnippet(PanelHost& host);
