#pragma once
#include <string>

#include "model/vocabulary/LocusNames.h"

class Gene;

// What a receptor or emitter does at a locus of a place, in the words of its game. Empty for other genes.
std::string DescribeLocus(const Gene* gene, const LocusPlace& place, int locus);
// The key of the help on tissues for an organ.
const char* GetTissueHelpKey(int organ);
