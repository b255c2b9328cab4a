#pragma once
#include <string>

class Genome;

// All genomes of a species can share one caption file. Which one a genome gets is the user's choice
// (ModelSettings).

// "default_norn.gno", by the genome's first genus gene.
std::string SpeciesDefaultCaptionName(const Genome& genome);
// Where that file lies; empty when the game's data has none.
std::string SpeciesDefaultCaptionPath(const Genome& genome);

// Loads captions and notes into the genome. `path` is the genome's own file or its caption file.
void LoadCaptionsWithSpeciesDefaults(Genome& genome, const std::string& path);
