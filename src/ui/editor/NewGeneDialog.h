#pragma once
#include <cstddef>
#include <optional>

class PanelHost;

// The ways to new genes. A window beside the main window lets the user choose their kind, and each of them
// enters the genome when the user applies its editor.

// Goes behind the selected gene or to the end, as the user's preferences say or the user answers.
// `selectedGene` is the first selected one of the gene list.
void CreateNewGene(PanelHost& host, std::optional<std::size_t> selectedGene);
void CreateNewGeneAfter(PanelHost& host, std::size_t position);
