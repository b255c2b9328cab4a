#pragma once
#include <array>
#include <string>
#include <vector>

#include "model/genes/InstinctGene.h"

class Genome;

// What an instinct can name as an input, and what becomes of it in the game.
using InstinctInputs = std::array<InstinctGene::Input, 3>;

// "<NOT USED>", then lobe 0 and the following in Creatures 3, lobes 1 to 7 in the others.
std::vector<std::string> BuildInstinctLobeChoices(const Genome* genome);

// The neurons of a lobe, which are actions in the verb lobe of Creatures 3; "<NOT USED>" without a lobe.
std::vector<std::string> BuildInstinctNeuronChoices(const Genome* genome, int lobe);
// The neuron that Creatures 1 and 2 find behind a number that the lobe doesn't have.
int WrapInstinctNeuron(const Genome* genome, int lobe, int neuron);
std::string DescribeUnlistedInstinctNeuron(const Genome* genome, int lobe, int neuron);

// Warnings, empty when there is nothing to say.
std::string WarnOfLargeInputLobes(const Genome* genome, const InstinctInputs& inputs);
std::string WarnOfUnperceivedInputs(const Genome* genome, const InstinctInputs& inputs);
// The original engine of Creatures 3 takes an action's number for that of its verb neuron. One line an input.
std::string DescribeMisreadInputs(const Genome* genome, const InstinctInputs& inputs);
