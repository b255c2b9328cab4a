#pragma once
#include <array>
#include <string>

class PanelHost;
class wxWindow;

// The files of the two parents that a window's genome records; both empty unless both are there.
std::array<std::string, 2> FindParentFiles(PanelHost& host);

// Shows which parent could have given the host's genome each of its genes, as it is now. Messages stand over
// `parent`.
void ShowParentMatches(PanelHost& host, wxWindow* parent);
