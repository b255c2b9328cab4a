#pragma once
#include <string>
#include <vector>

class GameVersion;
class Genome;

// Entries of the long lists that gene editors offer.

// One entry for each lobe number of the game: "Drive i/ps", or "Tissue 3: driv, visn" in Creatures 3.
std::vector<std::string> BuildLobeChoices(const Genome* genome, const GameVersion* game);
// The same for a genome and its own game. Kept until the genome changes.
const std::vector<std::string>& GetLobeChoices(const Genome* genome);

// The neurons of a lobe, at most 256; "<NOT USED>" for a lobe that doesn't exist. neuronCount gets the number
// of neurons that the lobe really has, 0 without a lobe. For forInstinct see FindBrainLobeByTissue.
std::vector<std::string> BuildNeuronChoices(const Genome* genome, int lobe, bool forInstinct = false,
                                            int* neuronCount = nullptr);

// "Glucose (3)" for all 256 chemicals.
std::vector<std::string> BuildChemicalChoices(const GameVersion* game);

// The steps of a gait: "<empty>", then poses 1 to 255 by name, or by number where the game has no name.
std::vector<std::string> BuildPoseChoices(const GameVersion* game);
