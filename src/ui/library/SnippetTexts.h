#pragma once
#include <wx/string.h>

#include <string>
#include <string_view>

#include "model/core/GeneKey.h"

// A name or tag from a snippet as a part of a label: one line of bearable length. Snippets come from other
// people.
wxString ShortText(std::string_view text);

// "Brain - Lobe (ID: 3) - Attention"
wxString DescribeSnippetGene(const GeneKey& key, const std::string& caption);
// "Brain (ID: 3)"
wxString DescribeGeneType(const GeneKey& key, bool withSubtype);
