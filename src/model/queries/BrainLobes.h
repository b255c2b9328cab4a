#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "model/vocabulary/LocusNames.h"
#include "utils/SafeFile.h"

class BrainLobeGene;
class Gene;
class Genome;

// Questions about the lobes of a brain. Creatures 1 and 2 number lobes by the order in which they build them,
// Creatures 3 by their tissue; a genome without a game counts as Creatures 3. Without a genome the answer is
// none.

using ExcludedGenes = std::set<const Gene*>;

// The engines that build Creatures 1 and 2 brains.
enum class BrainEngine : int { CommunityEdition = 0, Stock = 1 };

struct BrainLayoutEntry {
  BrainLobeGene* lobe = nullptr;  // null for a lobe that the engine adds
  int neuronCount = 0;
  bool perceptible = false;
};

// A size to try for one lobe.
struct LobeSizeOverride {
  const Gene* lobe = nullptr;
  int width = 0;
  int height = 0;
};

struct VerbNeuronMapping {
  int verbNeuron = -1;    // that the game trains for the action
  int directNeuron = -1;  // with the action's own number
  bool valid = false;
};

// A genome holds four blanks or zero bytes for a lobe that was never chosen.
bool NamesLobe(std::string_view lobeId);
// An ID as messages show it, whatever its bytes are.
std::string PrintableLobeId(std::string_view lobeId);

// The lobes that the game builds, in its order.
std::vector<BrainLobeGene*> GetApplicableBrainLobes(const Genome* genome,
                                                    const ExcludedGenes* excluded = nullptr);

// The number that other genes use for a lobe, or -1.
int GetBrainLobeIndex(const Genome* genome, const Gene* gene);
BrainLobeGene* GetBrainLobeAt(const Genome* genome, int position);

// The lobe behind a number that a gene holds: the last one of that tissue. An instinct means the first one,
// and verbs and nouns where it names the decision or attention lobe.
BrainLobeGene* FindBrainLobeByTissue(const Genome* genome, int number, bool forInstinct = false);
std::vector<BrainLobeGene*> FindBrainLobesByTissue(const Genome* genome, int number);

// The neuron of the verb lobe that Creatures 3 trains for an action, or -1.
int GetVerbNeuron(int action);
// Which neuron of the verb lobe an instinct of Creatures 3 means by an action. Invalid for any other lobe.
VerbNeuronMapping ResolveInstinctVerbNeuron(const Genome* genome, int number, int action);

// All lobes of a Creatures 1 or 2 brain as an engine builds them; empty for other genomes, and where the
// engine can't build the brain.
std::vector<BrainLayoutEntry> BuildBrainLayout(const Genome* genome, const ExcludedGenes* excluded = nullptr,
                                               BrainEngine engine = BrainEngine::CommunityEdition,
                                               const LobeSizeOverride* size = nullptr);
int CountBrainLayoutLobes(const Genome* genome, const ExcludedGenes* excluded = nullptr);
int GetBuiltNeuronCount(const Genome* genome, const Gene* lobe, int width, int height,
                        BrainEngine engine = BrainEngine::CommunityEdition);

// The Community Edition's layout in the form that locus names want. Kept until the genome changes.
const std::vector<LobeNeurons>& GetLobeNeurons(const Genome* genome);

// IDs from files have four bytes even when they name no lobe.
bool IsBlankLobeId(std::string_view lobeId);
// The last neuron that a tract of Creatures 3 can use: of the first lobe with this ID, 0 without one.
int GetLobeLastNeuronIndex(const Genome* genome, std::string_view lobeId);

// One image for each brain gene. Equal snapshots mean that none was added, removed, moved or changed.
std::vector<Bytes> SnapshotBrainGenes(const Genome* genome);
