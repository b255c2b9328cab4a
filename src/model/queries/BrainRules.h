#pragma once
#include <string>

class Gene;
struct SVRule;

// The two rules of lobes and tracts in Creatures 3, numbered as in the store of their notes.
enum BrainRule : unsigned { InitRule = 0, UpdateRule = 1 };

SVRule* FindSVRule(Gene& gene, unsigned rule);  // null for any other gene
const SVRule* FindSVRule(const Gene& gene, unsigned rule);

// "driv" for a lobe, "driv > decn" for a tract; empty for other genes and lobes without an ID.
std::string GetRuleSourceName(const Gene& gene);
