/*
 * Turns the lobe and tract genes of a genome into rows of text with a summary line. Both list
 * functions walk the genes in the order that GenesOf gives, and a set of gene IDs, new for each
 * call, tells clones from first genes and later supplies the count. The cells of a row must stay
 * in the order of the matching title list, since only their position ties them together.
 */
#include "model/queries/BrainTables.h"

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/GeneIds.h"
#include "utils/TextEncoding.h"

namespace {

std::string YesNo(bool value) {
  return value ? "Yes" : "No";
}

std::string FormatUpdateTime(std::uint32_t time) {
  return time == 0 ? "don't update" : std::to_string(time);
}

std::string FormatBounds(int lower, int upper) {
  return std::to_string(lower) + " to " + std::to_string(upper);
}

// A blank ID becomes empty text, so a tract with neither end chosen shows as "->".
std::string FormatLobeId(const std::string& id) {
  return IsBlankLobeId(id) ? std::string() : PrintableLobeId(id);
}

// Whether an earlier gene has the ID.
bool IsClone(const Gene& gene, GeneIdSet& seen) {
  // The old state must be read before the ID is marked, or each gene would be its own clone.
  // Because the call marks the ID, make it just once for each gene: a second call for the same
  // gene would answer true.
  const bool isClone = seen[gene.gene_id];
  seen.set(gene.gene_id);
  return isClone;
}

}  // namespace

std::vector<std::string> GetLobeTableTitles() {
  return {"Lobe ID", "Name", "Clone", "Update Time", "Tissue ID",           "Neurons",
          "X",       "Y",    "Width", "Height",      "Initialization Rule", "Update Rule"};
}

std::vector<std::string> GetTractTableTitles() {
  return {"Tract",    "Clone",          "Update Time",         "Source Bound", "Destination Bound",
          "Migrates", "No Connections", "Initialization Rule", "Update Rule"};
}

BrainTable ListLobeTable(const Genome* genome) {
  BrainTable table;
  GeneIdSet seen;
  int neurons = 0;
  for (const BrainLobeGene* lobe : genome ? GenesOf<BrainLobeGene>(*genome) : std::vector<BrainLobeGene*>()) {
    const bool isClone = IsClone(*lobe, seen);
    const int size = lobe->width * lobe->height;
    const int game = lobe->GetKnownGame();
    // A clone still shows its size in its row but adds nothing here. Lobes of 4 x 5 and 3 x 3 with
    // a 4 x 5 clone of the first give 29 neurons in 2 active lobes.
    if (!isClone) neurons += size;
    table.rows.push_back(
        {lobe->uniqueId,
         {FormatLobeId(lobe->lobe_id), genome->GetGeneCaption(*lobe), YesNo(isClone),
          FormatUpdateTime(lobe->update_at_time), std::to_string(lobe->tissue), std::to_string(size),
          std::to_string(lobe->x_position), std::to_string(lobe->y_position), std::to_string(lobe->width),
          std::to_string(lobe->height), SummarizeSVRule(lobe->init_rule, game),
          SummarizeSVRule(lobe->update_rule, game)}});
  }
  // A clone sets a bit that is already set, so the count is that of distinct gene IDs.
  table.summary = std::to_string(neurons) + " neurons in " + std::to_string(seen.count()) + " active lobes";
  return table;
}

BrainTable ListTractTable(const Genome* genome) {
  BrainTable table;
  GeneIdSet seen;
  for (const BrainTractGene* tract :
       genome ? GenesOf<BrainTractGene>(*genome) : std::vector<BrainTractGene*>()) {
    const int game = tract->GetKnownGame();
    table.rows.push_back(
        {tract->uniqueId,
         {FormatLobeId(tract->src_lobe_id) + "->" + FormatLobeId(tract->dst_lobe_id),
          YesNo(IsClone(*tract, seen)), FormatUpdateTime(tract->update_at_time),
          FormatBounds(tract->src_lower_bound, tract->src_upper_bound),
          FormatBounds(tract->dst_lower_bound, tract->dst_upper_bound), YesNo(tract->random_dendrites),
          tract->no_connections_is_random ? "Random" : "Specified", SummarizeSVRule(tract->init_rule, game),
          SummarizeSVRule(tract->update_rule, game)}});
  }
  table.summary = std::to_string(seen.count()) + " active tracts";
  return table;
}

std::string SummarizeSVRule(const SVRule& rule, int game) {
  constexpr std::size_t kLimit = 40;
  std::string text;
  for (const SVRuleInstruction& line : rule.lines) {
    if (!text.empty()) text += ", ";
    text += FormatSVRuleInstruction(line, game);
    // Text of exactly 40 bytes stays whole. Beyond that it is cut to 37 bytes or fewer, which
    // leaves room for the three dots, and the remaining lines are never formatted.
    if (text.size() > kLimit) return std::string(CutUtf8(text, kLimit - 3)) + "...";
  }
  return text;
}
