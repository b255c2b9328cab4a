#pragma once
#include <cstddef>
#include <vector>

class PanelHost;

// Lets the user set header fields of many genes, as one step of the undo history.
void EditGeneHeaders(PanelHost& host, const std::vector<std::size_t>& positions);
void ResetAllHeaders(PanelHost& host);  // of every gene of the open genome
