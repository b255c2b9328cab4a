/*
 * Works out which brain lobes a genome builds, in what order and at what size, and finds lobes by
 * position, tissue number or name. For games 1 and 2, ListLobes picks and orders the genes, and
 * LayOut turns them into neuron counts by the engine's minimums. Later games have no layout here
 * and go by tissue number. BrainFacts gathers the results for a whole genome, and the lookups get
 * it through FactsOf. A query with excluded genes or a trial size is laid out afresh.
 */
#include "model/queries/BrainLobes.h"

#include <algorithm>
#include <array>
#include <string>
#include <unordered_map>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/queries/GenomeFacts.h"
#include "utils/TextEncoding.h"

namespace {

// Indexed by action number: action 2 gives neuron 5, action 3 gives 13 and action 12 gives 4. Each
// number from 0 to 13 appears once, so no two actions share a neuron.
constexpr std::array<int, 14> kVerbNeurons{0, 1, 5, 13, 6, 8, 2, 3, 9, 10, 11, 12, 4, 7};

// What an engine demands of a brain: the fewest neurons by lobe, from lobe 1 on, and the fewest lobes.
struct EngineRules {
  // Entry 0 is never applied, because LayOut asks for minimums from position 1 on. It keeps the
  // index equal to the lobe's position.
  std::array<int, 8> minimumNeurons;
  std::size_t minimumLobes;
};
constexpr EngineRules kC1Rules{{0, 16, 40, 16, 40, 32, 16, 40}, 0};
constexpr EngineRules kC2CommunityRules{{0, 17, 40, 16, 40, 34, 16, 40}, 9};
constexpr EngineRules kC2StockRules{{0, 17, 40, 16, 40, 32, 16, 40}, 8};
constexpr std::size_t kMostStockLobes = 16;

struct LobeSize {
  int width;
  int height;

  int Neurons() const { return width * height; }

  // Widens a lobe that is too small, as the engines do; beyond 1024 neurons they build 32 by 32.
  void HoldAtLeast(int neurons) {
    // Must come first, because the next step divides by the height.
    height = height == 0 ? 3 : height;
    // Rounds up to whole columns: 40 neurons at height 3 need (40 + 2) / 3 = 14 columns, which
    // makes 42 neurons.
    width = std::max(width, (neurons + height - 1) / height);
    if (Neurons() > 1024) width = height = 32;
  }
};

// Lists the lobe genes that are built, generation 0 before all later ones. In games 1 and 2 the
// place in this list is the lobe's number, so leaving out an excluded gene moves the ones after it
// down. An excluded gene takes no place under the limit of 32 or 255. From game 3 on, the gene
// count is a limit that cuts nothing off.
std::vector<BrainLobeGene*> ListLobes(const Genome& genome, const ExcludedGenes* excluded) {
  const int game = genome.GetGame();
  const std::size_t most = game == 1 ? 32 : game == 2 ? 255 : genome.GetGeneCount();
  const auto all = GenesOf<BrainLobeGene>(genome);
  std::vector<BrainLobeGene*> lobes;
  for (const bool laterGenerations : {false, true}) {
    for (BrainLobeGene* lobe : all) {
      const bool built = game == 1   ? lobe->switch_on == 0
                         : game == 2 ? !(lobe->mutability & GeneFlags::DoNotExpress)
                                     : true;
      if (built && (lobe->generation != 0) == laterGenerations && lobes.size() < most &&
          !(excluded && excluded->contains(lobe)))
        lobes.push_back(lobe);
    }
  }
  return lobes;
}

// `lobes` as ListLobes gives them, of a Creatures 1 or 2 genome.
std::vector<BrainLayoutEntry> LayOut(const Genome& genome, const std::vector<BrainLobeGene*>& lobes,
                                     BrainEngine engine, const LobeSizeOverride* size) {
  const bool stock = engine == BrainEngine::Stock;
  // With 17 lobes there is no stock layout at all, and GetBuiltNeuronCount falls back to width
  // times height.
  if (stock && lobes.size() > kMostStockLobes) return {};
  const EngineRules& rules = genome.GetGame() == 1 ? kC1Rules : stock ? kC2StockRules : kC2CommunityRules;

  std::vector<BrainLayoutEntry> layout;
  LobeSize first{0, 0};
  // Runs past the genes when there are fewer than the rules want. Such a place has a null lobe and
  // starts at 0 by 0, so a minimum of 17 builds 6 by 3, or 18 neurons.
  for (std::size_t position = 0; position < std::max(lobes.size(), rules.minimumLobes); ++position) {
    const bool hasMinimum = position > 0 && position < rules.minimumNeurons.size();
    BrainLobeGene* lobe = position < lobes.size() ? lobes[position] : nullptr;
    LobeSize built{0, 0};
    if (lobe && size && size->lobe == lobe)
      built = {std::clamp(size->width, 0, 255), std::clamp(size->height, 0, 255)};
    else if (lobe)
      built = {lobe->width, lobe->height};
    else if (!hasMinimum && position > 0)
      built = {214, 3};  // the ninth lobe, where a genome has only eight
    if (hasMinimum) built.HoldAtLeast(rules.minimumNeurons[position]);
    // Entries hold a neuron count but no shape, and lobe 0 may have to grow from its own height
    // after the loop.
    first = position == 0 ? built : first;
    layout.push_back({lobe, built.Neurons(), lobe ? lobe->perceptible != 0 : position == 1});
  }

  // Lobe 0 of Creatures 2 holds a copy of every perceptible lobe.
  if (genome.GetGame() == 2) {
    int copied = 0;
    for (std::size_t position = 1; position < layout.size(); ++position)
      copied += layout[position].perceptible ? layout[position].neuronCount : 0;
    // Needs the final sizes of the other lobes, so it can't be done in the loop. If lobe 0 is 10
    // by 4 and the perceptible ones add up to 100, it grows to 25 by 4. Entry 0 exists, since both
    // rule sets for game 2 ask for at least 8 lobes.
    first.HoldAtLeast(copied);
    layout[0].neuronCount = first.Neurons();
  }
  return layout;
}

struct BrainFacts {
  std::vector<BrainLobeGene*> order;
  std::unordered_map<const Gene*, int> positions;
  std::unordered_map<std::string, BrainLobeGene*> firstById;
  std::vector<LobeNeurons> neurons;

  BrainFacts() = default;
  explicit BrainFacts(const Genome& genome) : order(ListLobes(genome, nullptr)) {
    for (BrainLobeGene* lobe : order) positions.emplace(lobe, static_cast<int>(positions.size()));
    // emplace leaves an existing entry alone, so the first gene with a given lobe_id wins. Genes
    // that ListLobes leaves out count here too.
    for (BrainLobeGene* lobe : GenesOf<BrainLobeGene>(genome)) firstById.emplace(lobe->lobe_id, lobe);
    // BuildBrainLayout lists the lobes itself. If it asked FactsOf for BrainFacts, it would need
    // the very object being built here.
    for (const BrainLayoutEntry& entry : BuildBrainLayout(&genome))
      neurons.push_back({entry.neuronCount, entry.perceptible});
  }
};

}  // namespace

// An empty id and one of four blanks are no name, but two blanks still count as one. IsBlankLobeId
// differs: it accepts blanks of any length.
bool NamesLobe(std::string_view lobeId) {
  const bool isBlank = lobeId.find_first_not_of(std::string_view(" \0", 2)) == std::string_view::npos;
  return !lobeId.empty() && !(isBlank && lobeId.size() == 4);
}

// With nothing but NULs, find_last_not_of gives npos, and adding 1 wraps to 0, so the id becomes
// empty.
std::string PrintableLobeId(std::string_view lobeId) {
  return ToReadableLine(lobeId.substr(0, lobeId.find_last_not_of('\0') + 1));
}

std::vector<BrainLobeGene*> GetApplicableBrainLobes(const Genome* genome, const ExcludedGenes* excluded) {
  return genome ? ListLobes(*genome, excluded) : std::vector<BrainLobeGene*>();
}

// From game 3 on this is a tissue number, not a place in the list, so GetBrainLobeAt undoes it
// only for games 1 and 2. The map is keyed by the genome's own genes, so the given gene is first
// traced to its original. A lobe that isn't built gives -1.
int GetBrainLobeIndex(const Genome* genome, const Gene* gene) {
  const auto* lobe = As<BrainLobeGene>(gene);
  if (!genome || !lobe) return -1;
  if (genome->GetGame() > 2) return lobe->tissue;
  const auto& positions = FactsOf<BrainFacts>(*genome).positions;
  const auto found = positions.find(genome->FindOriginal(lobe));
  return found == positions.end() ? -1 : found->second;
}

BrainLobeGene* GetBrainLobeAt(const Genome* genome, int position) {
  if (!genome || position < 0) return nullptr;
  const auto& order = FactsOf<BrainFacts>(*genome).order;
  return static_cast<std::size_t>(position) < order.size() ? order[position] : nullptr;
}

// When several lobes share a number, the last is used. An instinct instead goes by the name of the
// first, swapped where needed, and gets the first gene with that name, or null if there is none. A
// null genome gives an empty list and so never reaches GetGame.
BrainLobeGene* FindBrainLobeByTissue(const Genome* genome, int number, bool forInstinct) {
  const std::vector<BrainLobeGene*> lobes = FindBrainLobesByTissue(genome, number);
  if (lobes.empty() || !forInstinct || genome->GetGame() < 3) return lobes.empty() ? nullptr : lobes.back();
  const std::string& named = lobes.front()->lobe_id;
  const std::string meant = named == "decn" ? "verb" : named == "attn" ? "noun" : named;
  const auto& firstById = FactsOf<BrainFacts>(*genome).firstById;
  const auto found = firstById.find(meant);
  return found == firstById.end() ? nullptr : found->second;
}

std::vector<BrainLobeGene*> FindBrainLobesByTissue(const Genome* genome, int number) {
  // The range is checked before the cast, or 256 would become tissue 0.
  if (!genome || number < 0 || number > 255) return {};
  if (genome->GetGame() > 2) return genome->GetLobesByTissue(static_cast<std::uint8_t>(number));
  BrainLobeGene* lobe = GetBrainLobeAt(genome, number);
  return lobe ? std::vector{lobe} : std::vector<BrainLobeGene*>();
}

int GetVerbNeuron(int action) {
  return action >= 0 && action < static_cast<int>(kVerbNeurons.size()) ? kVerbNeurons[action] : -1;
}

// Gives the neuron from the action table, then the bare action number taken as a neuron, each -1
// if the lobe has no such neuron. In a verb lobe of 40 neurons, action 3 gives 13 and 3, and
// action 20 gives -1 and 20.
VerbNeuronMapping ResolveInstinctVerbNeuron(const Genome* genome, int number, int action) {
  const BrainLobeGene* lobe =
      genome && genome->GetGame() > 2 ? FindBrainLobeByTissue(genome, number, true) : nullptr;
  if (!lobe || lobe->lobe_id != "verb") return {};
  const int neurons = lobe->width * lobe->height;
  const auto ifBuilt = [neurons](int neuron) { return neuron >= 0 && neuron < neurons ? neuron : -1; };
  return {ifBuilt(GetVerbNeuron(action)), ifBuilt(action), true};
}

std::vector<BrainLayoutEntry> BuildBrainLayout(const Genome* genome, const ExcludedGenes* excluded,
                                               BrainEngine engine, const LobeSizeOverride* size) {
  if (!genome || genome->GetGame() > 2) return {};
  return LayOut(*genome, ListLobes(*genome, excluded), engine, size);
}

int CountBrainLayoutLobes(const Genome* genome, const ExcludedGenes* excluded) {
  return static_cast<int>(excluded ? BuildBrainLayout(genome, excluded).size()
                                   : GetLobeNeurons(genome).size());
}

// Tells what a lobe would be built as at a trial size, without changing the gene. At position 2,
// where the minimum is 40, a size of 5 by 3 gives 42. A lobe that isn't in the layout gets the
// plain product.
int GetBuiltNeuronCount(const Genome* genome, const Gene* lobe, int width, int height, BrainEngine engine) {
  lobe = genome ? genome->FindOriginal(lobe) : nullptr;
  if (!lobe || genome->GetGame() > 2) return width * height;
  const LobeSizeOverride size{lobe, width, height};
  for (const BrainLayoutEntry& entry : LayOut(*genome, FactsOf<BrainFacts>(*genome).order, engine, &size))
    if (entry.lobe == lobe) return entry.neuronCount;
  return width * height;
}

// Returns a reference, so the cases without a layout need an empty list that outlives the call.
const std::vector<LobeNeurons>& GetLobeNeurons(const Genome* genome) {
  static const std::vector<LobeNeurons> none;
  return genome && genome->GetGame() < 3 ? FactsOf<BrainFacts>(*genome).neurons : none;
}

bool IsBlankLobeId(std::string_view lobeId) {
  return std::ranges::all_of(lobeId, [](char byte) { return byte == ' ' || byte == '\0'; });
}

// Uses the size in the gene, not the built one. A missing lobe gives 0 just as a lobe of one
// neuron does, so 0 doesn't prove that the lobe exists.
int GetLobeLastNeuronIndex(const Genome* genome, std::string_view lobeId) {
  if (!genome || lobeId.empty()) return 0;
  for (const BrainLobeGene* lobe : GenesOf<BrainLobeGene>(*genome))
    if (lobe->lobe_id == lobeId) return std::max(lobe->width * lobe->height - 1, 0);
  return 0;
}

// A null genome gives an empty list, the same as a genome without genes of type 0.
std::vector<Bytes> SnapshotBrainGenes(const Genome* genome) {
  std::vector<Bytes> images;
  if (genome)
    for (const Gene* gene : genome->GetGenesOfType(0)) images.push_back(gene->GetBytes());
  return images;
}
