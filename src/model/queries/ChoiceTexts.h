#pragma once
#include <set>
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
int CountLobeNeurons(const Genome* genome, int lobe, bool forInstinct = false);

// A gene holds a neuron in one byte. Empty unless one of the lobes has more neurons than that.
std::string WarnOfLargeLobes(const Genome* genome, const std::set<int>& lobes, bool forInstinct = false);

// What a stimulus of Creatures 1 or 2 can set off: "<none>", then neuron 0 and the following.
std::vector<std::string> BuildStimulusNeuronChoices(const Genome* genome);
std::string DescribeUnlistedStimulusNeuron(const Genome* genome, int neuron);

// "Glucose (3)" for all 256 chemicals.
std::vector<std::string> BuildChemicalChoices(const GameVersion* game);

// The steps of a gait: "<empty>", then poses 1 to 255 by name, or by number where the game has no name.
std::vector<std::string> BuildPoseChoices(const GameVersion* game);

// "12 - Walk left" for every pose that a gene can define.
std::vector<std::string> BuildPoseNumberChoices(const GameVersion* game);
