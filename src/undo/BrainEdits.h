#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class BrainLobeGene;
class Gene;

// What an edit of lobes changes beyond the fields that the user typed. These functions write into the working
// copies of an edit, which then go into the genome in one step; one gene, a new one and a batch take the same
// way.

// Tracts stay with their lobes: they take over a new lobe ID, and reach every neuron of a lobe whose size has
// changed. `edited` are the copies of the edited genes, `genes` all genes of the genome in order with these
// and other copies among them. The genome itself still holds the genes as they were.
void FollowEditedLobes(const std::vector<Gene*>& edited, const std::vector<Gene*>& genes);

// The four bytes of a typed lobe ID: small letters, filled up with blanks. Empty when nothing was typed.
std::string MakeLobeId(std::string_view text);

// Creatures 1 and 2 read a maximum below its minimum as another one, and such a genome can't be saved. Of
// each pair ("den0_min" and "den0_max", weights, strengths) the end that was not set follows the other.
void KeepDendriteRangesInOrder(BrainLobeGene& lobe, const std::function<bool(std::string_view)>& isSet);
