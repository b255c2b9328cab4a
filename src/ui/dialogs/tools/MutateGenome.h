#pragma once
#include <cstddef>
#include <vector>

class PanelHost;

// Lets the user mutate the open genome as the games do, look at the outcome, and keep it or try again.
// `selected` are the genes selected in the gene list; `preferSelected` offers to mutate only them.
void MutateGenome(PanelHost& host, const std::vector<std::size_t>& selected, bool preferSelected);
