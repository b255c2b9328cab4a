/*
 * Checks a genome as a whole and gene by gene, and returns what it found as a list of issues.
 * Validate makes one context, which holds the genome and the issues, and hands it to the checks in
 * turn. Checks of single genes sit in tables by type and subtype, and RunPass picks those that fit
 * a gene. Summarize needs only the finished list.
 */
#include "analysis/validation/GenomeValidator.h"

#include <algorithm>
#include <array>
#include <map>
#include <span>

#include "analysis/validation/GeneNumbers.h"
#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/core/GeneKey.h"
#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainOrganGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/GeneReferences.h"

namespace {

// A check for the genes of a type and subtype that are of its class.
struct GeneCheck {
  int type;
  int subtype;  // -1 for any
  void (*run)(ValidationContext& context, const Gene& gene);
};

// Gives checks of different gene classes one signature, so that their addresses fit in a table. A
// gene whose numbers fit but whose class is another one is passed over.
template <class CheckedGene, void (*check)(ValidationContext&, const CheckedGene&)>
void Run(ValidationContext& context, const Gene& gene) {
  if (const auto* checked = dynamic_cast<const CheckedGene*>(&gene)) check(context, *checked);
}

constexpr GeneCheck kChemistryPass[] = {
    {1, 0, Run<ReceptorGene, GenomeValidator::CheckReceptor>},
    {1, 1, Run<EmitterGene, GenomeValidator::CheckEmitter>},
    {1, 2, Run<ReactionGene, GenomeValidator::CheckReaction>},
    {1, 4, Run<InitialConcentrationGene, GenomeValidator::CheckInitialConcentration>},
};
constexpr GeneCheck kBrainAndOrganPass[] = {
    {0, 0, Run<BrainLobeGene, GenomeValidator::CheckBrainLobe>},
    {0, 1, Run<BrainOrganGene, GenomeValidator::CheckBrainOrgan>},
    {0, 2, Run<BrainTractGene, GenomeValidator::CheckBrainTract>},
    {1, 5, Run<NeuroEmitterGene, GenomeValidator::CheckNeuroEmitter>},
    {3, -1, Run<OrganGene, GenomeValidator::CheckOrgan>},
};
constexpr GeneCheck kCreaturePass[] = {
    {2, 3, Run<PoseGene, GenomeValidator::CheckPose>},
    {2, 4, Run<GaitGene, GenomeValidator::CheckGait>},
};

void RunPass(ValidationContext& context, std::span<const GeneCheck> checks) {
  // Genes form the outer loop, so a pass goes through the genome in order. The type must fit even
  // where the subtype is -1: {3, -1} takes genes of type 3 with any subtype.
  for (const Gene* gene : context.genome.GetGenes())
    for (const GeneCheck& check : checks)
      if (gene->type == check.type && (gene->subtype == check.subtype || check.subtype < 0))
        check.run(context, *gene);
}

void CheckDependencies(ValidationContext& context) {
  const GenomeIntegrityReport report = CheckGenomeIntegrity(&context.genome);
  for (const Gene* gene : report.genesWithMissingDependencies)
    context.AddError("Missing Dependencies", "This gene depends on genes that could not be found.", gene);
  if (report.genesWithMissingDependencies.empty()) return;  // the only message is that all is well
  for (const std::string& message : report.messages) context.AddWarning("Dependencies", message);
}

// The key as the gene will be saved: the file's own bytes return where nobody changed them.
GeneKey GetSavedKey(const Gene& gene, int game) {
  GeneKey key = GeneKey::Of(gene);
  // Source bytes count only for the game version of their record; for another one the key stays as
  // the program holds it.
  if (!gene.sourceRecord || gene.sourceRecord->gameVersion != game) return key;
  const auto source = gene.sourceRecord->GetSourceBytes(), parsed = gene.sourceRecord->GetParsedBytes();
  std::size_t offset = 4;  // behind the marker
  for (std::uint8_t* value : {&key.type, &key.subtype, &key.id}) {
    // A byte stored as 9 and parsed as 2 gives 9 again while the key still has 2; after a change
    // to 3 it stays 3. Records too short for a field leave it alone.
    if (offset < source.size() && offset < parsed.size() && *value == parsed[offset]) *value = source[offset];
    ++offset;
  }
  return key;
}

constexpr std::array kSeverities = {ValidationSeverity::Error, ValidationSeverity::Warning,
                                    ValidationSeverity::Info};

}  // namespace

// Genes with the same key get an error only when others stand between them. Keys A, A, B, A give A
// two runs and one error for positions 0, 1 and 3; A, A, B gives none.
void GenomeValidator::CheckDuplicateGeneKeys(ValidationContext& context) {
  struct Places {
    std::vector<std::size_t> positions;
    int runs = 0;  // of genes that stand together
  };
  std::map<GeneKey, Places> keys;
  const Places* previous = nullptr;
  for (std::size_t position = 0; position < context.genome.GetGeneCount(); ++position) {
    Places& places = keys[GetSavedKey(*context.genome.GetGene(position), context.game)];
    places.positions.push_back(position);
    // A new run starts when the entry differs from that of the gene before. Comparing addresses
    // works because a std::map doesn't move its entries on insertion.
    if (&places != previous) ++places.runs;
    previous = &places;
  }
  for (const auto& [key, places] : keys) {
    if (places.runs < 2) continue;
    context.AddForGenes(
        ValidationSeverity::Error, "Duplicate IDs",
        JoinText("Genes ", FormatGeneNumbers(places.positions), " share type ", key.type, ", subtype ",
                 key.subtype, " and ID ", key.id,
                 " but aren't next to each other. Crossover lines parents' genomes up at the first gene with "
                 "these, so offspring can repeat or lose the genes between them."),
        places.positions);
  }
}

std::vector<ValidationIssue> GenomeValidator::Validate(const Genome* genome) {
  if (!genome)
    return {{ValidationSeverity::Error, "General", std::make_shared<std::string>("No genome loaded"), 0, {}}};
  ValidationContext context(*genome);
  CheckDuplicateGeneKeys(context);
  CheckDependencies(context);
  RunPass(context, kChemistryPass);
  RunPass(context, kBrainAndOrganPass);
  CheckRequiredGenes(context);
  RunPass(context, kCreaturePass);
  CheckReplacingReceptors(context);
  CheckBrainLobeCount(context);
  // The issues are a member of the context, so without std::move they would be copied.
  return std::move(context.issues);
}

std::string GenomeValidator::Summarize(const std::vector<ValidationIssue>& issues) {
  // Indexed by the number of the severity, so Info, Warning and Error must stay 0, 1 and 2.
  constexpr const char* kNames[] = {" info message", " warning", " error"};  // by severity
  if (issues.empty()) return "Validation passed - no issues found.";
  std::string text;
  for (const ValidationSeverity severity : kSeverities) {
    const auto count = std::ranges::count(issues, severity, &ValidationIssue::severity);
    // Severities without issues are left out, and the empty text marks the first one named: one
    // error and three infos give "Validation complete: 1 error, 3 info messages".
    if (count > 0)
      text += JoinText(text.empty() ? "Validation complete: " : ", ", count,
                       kNames[static_cast<int>(severity)], count == 1 ? "" : "s");
  }
  return text;
}
