#pragma once
#include <string>
#include <vector>

class Gene;
class Genome;

// Creatures 3 updates lobes and tracts slot by slot; the slot is the gene's update time, and 0 leaves it out.
// `genes` are all genes of the genome in order, `edited` is the gene being edited, which may be null.

struct UpdateSlot {
  int slot = 0;  // 1 to 65535
  std::string label;
};

enum UpdatePlacement : int { NotUpdated = -1, JustBefore = 0, With = 1, JustAfter = 2, UpdateAlone = 3 };

// The slots that a gene can be placed at. Slots that hold the edited gene alone are left out.
std::vector<UpdateSlot> BrainUpdateOrder(const std::vector<Gene*>& genes, const Gene* edited);
std::vector<std::string> GetUpdateSlotLabels(const std::vector<Gene*>& genes, const Gene* edited);

// Where a lobe or tract stands among the others, as an UpdatePlacement.
int GetRelativeUpdateTime(const Gene* gene, const std::vector<Gene*>& genes);
// The same within the gene's own genome, without a walk for each gene.
int GetRelativeUpdateTime(const Gene* gene);

// The controls' values for a gene. slotIndex is a position in BrainUpdateOrder of the same genes and gene.
void GetUpdatePlacement(const Gene* gene, const std::vector<Gene*>& genes, bool& scheduled, int& placement,
                        int& slotIndex);

// Moves a gene to a new place; the others keep their order. False, with nothing changed, when an update time
// would pass 65535.
bool RescheduleBrainGene(Gene* gene, const std::vector<Gene*>& genes, bool scheduled, int placement,
                         int slotIndex);
