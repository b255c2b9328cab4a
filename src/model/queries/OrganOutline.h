#pragma once
#include <string>
#include <vector>

#include "model/queries/OutlineRow.h"

class Gene;
class Genome;

// The organs of a genome with their receptors, emitters and reactions, and the numbers of them.
struct OrganOutline {
  std::vector<OutlineRow> rows;
  std::string summary;
};
OrganOutline ListOrgans(const Genome& genome);

// "Emitters: 2, Receptors: 1, Reactions: 0 (Total: 3)"
std::string FormatOrganSummary(int emitters, int receptors, int reactions);

// A receptor, emitter or reaction as a row of its organ: "[007] - F [Chem = Starch] Gene 3".
std::string FormatOrganGene(const Gene& gene);
