/*
 * Collects the field descriptors of every gene type once, then answers look-ups by type, key and
 * game from lists of pointers made at that time. The field tables first append their descriptors
 * to one deque per type; after that a second pass sorts pointers to them into a list of all fields
 * and one list for each of the three games. The order matters, because a field added after the
 * second pass would be in none of the lists. Formatting a gene walks the list of its game and runs
 * each field's getter and formatter.
 */
#include "model/fields/GeneFieldRegistry.h"

#include <algorithm>
#include <cstdio>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/fields/FieldFormatters.h"
#include "model/fields/GeneFieldTables.h"

namespace {

// Searches from the back, so that of several fields with one key the last registered wins. Gives
// null when no field has the key.
const GeneFieldDescriptor* FindLast(const GeneFieldRegistry::FieldList& fields, std::string_view key) {
  const auto found =
      std::find_if(fields.rbegin(), fields.rend(), [key](const auto* field) { return field->key == key; });
  return found == fields.rend() ? nullptr : *found;
}

void ReportMissingGame(const Gene& gene) {
  std::printf(
      "ERROR: GetFormattedFields() called on gene without version information\n"
      "  Gene type: %s\n"
      "  Has parent genome: %s\n",
      gene.GetTypeName().c_str(), gene.genome ? "yes" : "no");
  if (gene.genome) std::puts("  Parent genome has version: no");
}

}  // namespace

GeneFieldRegistry& GeneFieldRegistry::Instance() {
  static GeneFieldRegistry registry;
  // Runs on every call, but the once flag lets only the first do the work; other threads wait
  // until it has finished. If filling throws, the flag stays unset and the next call tries again.
  registry.EnsureInitialized();
  return registry;
}

void GeneFieldRegistry::EnsureInitialized() {
  std::call_once(m_filled, [this] {
    // Filled elsewhere and published at the end: a failure half-way leaves this registry empty.
    GeneFieldRegistry filled;
    filled.RegisterAllFields();
    // Moving the map hands over its nodes, so the pointers in the lists still lead to the same
    // descriptors. A copy would leave them pointing into the local registry, which ends with this
    // block.
    m_types = std::move(filled.m_types);
  });
}

void GeneFieldRegistry::RegisterAllFields() {
  constexpr void (*kTables[])(GeneFieldRegistry&) = {RegisterBrainLobeFields,
                                                     RegisterBrainOrganFields,
                                                     RegisterBrainTractFields,
                                                     RegisterReceptorFields,
                                                     RegisterEmitterFields,
                                                     RegisterReactionFields,
                                                     RegisterHalfLivesFields,
                                                     RegisterInitialConcentrationFields,
                                                     RegisterNeuroEmitterFields,
                                                     RegisterStimulusFields,
                                                     RegisterGenusFields,
                                                     RegisterAppearanceFields,
                                                     RegisterPoseFields,
                                                     RegisterGaitFields,
                                                     RegisterInstinctFields,
                                                     RegisterPigmentFields,
                                                     RegisterPigmentBleedFields,
                                                     RegisterOrganFields,
                                                     RegisterFacialExpressionFields};
  // Both loops have to be done before the lists are built below, since the lists take the
  // addresses of the fields that are there by then.
  for (const GeneTypeInfo& type : GetGeneTypes()) RegisterCommonHeaderFields(*this, type.typeName);
  for (const auto registerFields : kTables) registerFields(*this);

  for (auto& [name, type] : m_types) {
    for (const GeneFieldDescriptor& field : type.fields) {
      type.all.push_back(&field);
      // Sorts the field into the list of each game that has it. With the rows {1, 1, 0, 7} and {2,
      // 3, 0, 15}, Creatures 1 gets a copy with maximum 7, and Creatures 2 and 3 get a copy each
      // with maximum 15. The list of all fields keeps the original with its general range.
      for (int game = 1; game <= 3; ++game) {
        if (!field.ExistsIn(game)) continue;
        // The first row that covers the game decides, so where rows overlap their order counts.
        const auto range = std::ranges::find_if(
            field.gameRanges, [=](const auto& row) { return row.firstGame <= game && game <= row.lastGame; });
        if (range == field.gameRanges.end()) {
          type.byGame[game - 1].push_back(&field);
          continue;
        }
        // A deque keeps its elements in place while it grows at the end, which the pointers stored
        // here rely on; a vector would move them.
        GeneFieldDescriptor& own = type.withOwnRange.emplace_back(field);
        own.minValue = range->minValue;
        own.maxValue = range->maxValue;
        type.byGame[game - 1].push_back(&own);
      }
    }
  }
}

const GeneFieldRegistry::TypeFields& GeneFieldRegistry::FindType(std::string_view typeName) const {
  // Gives callers an empty list for an unknown type, so that they get a valid reference and need
  // no null check.
  static const TypeFields kNone;
  const auto found = m_types.find(typeName);
  return found == m_types.end() ? kNone : found->second;
}

const GeneFieldDescriptor* GeneFieldRegistry::FindField(std::string_view typeName,
                                                        std::string_view key) const {
  return FindLast(GetFieldsForType(typeName), key);
}

const GeneFieldDescriptor* GeneFieldRegistry::FindFieldForGame(std::string_view typeName,
                                                               std::string_view key, int game) const {
  return FindLast(GetFieldsForTypeAndGame(typeName, game), key);
}

const GeneFieldRegistry::FieldList& GeneFieldRegistry::GetFieldsForType(std::string_view typeName) const {
  return FindType(typeName).all;
}

const GeneFieldRegistry::FieldList& GeneFieldRegistry::GetFieldsForGene(const Gene* gene) const {
  // The name is a temporary that ends with this statement, but the list that is returned belongs
  // to the registry and outlives it.
  return GetFieldsForType(gene ? gene->GetTypeName() : "");
}

const GeneFieldRegistry::FieldList& GeneFieldRegistry::GetFieldsForGeneAndGame(
    const Gene* gene, const GameVersion* game) const {
  return GetFieldsForTypeAndGame(gene ? gene->GetTypeName() : "", game ? game->GetVersionNumber() : 3);
}

const GeneFieldRegistry::FieldList& GeneFieldRegistry::GetFieldsForTypeAndGame(std::string_view typeName,
                                                                               int game) const {
  // Games 1 and 2 go to entries 0 and 1, and all other numbers to entry 2, so the index can't
  // leave the array: 0 and 7 both give the Creatures 3 list.
  return FindType(typeName).byGame[game == 1 || game == 2 ? game - 1 : 2];
}

std::vector<FormattedField> GeneFieldRegistry::GetFormattedFields(const Gene& gene) const {
  // The flags byte and the two texts made of it stand for these.
  static constexpr std::string_view kSingleFlags[] = {"is_mutable",   "is_duplicable",  "is_removable",
                                                      "is_male_only", "is_female_only", "is_ignored"};
  std::vector<FormattedField> rows;
  const GameVersion* game = gene.GetGameVersion();
  // Has to be checked here, because the look-up below would take a null game for Creatures 3 and
  // show fields that the gene may not have.
  if (!game) {
    ReportMissingGame(gene);
    return rows;
  }
  for (const GeneFieldDescriptor* field : GetFieldsForGeneAndGame(&gene, game)) {
    if (!field->listed || !field->getter ||
        std::ranges::find(kSingleFlags, field->key) != std::end(kSingleFlags)) {
      continue;
    }
    // A field that has a getter but no formatter still gets its row, with "N/A" as the text. The
    // formatter also receives the gene, as some texts depend on its game or genome.
    rows.emplace_back(field->label, field->formatter ? field->formatter(field->getter(&gene), &gene) : "N/A");
  }
  return rows;
}

std::vector<const FieldHelpEntry*> GeneFieldRegistry::FindHelpEntries(std::string_view typeName, int game,
                                                                      int targetGame) const {
  return FieldHelpRegistry::Instance().FindHelpEntries(typeName, game, targetGame);
}

const FieldHelpEntry* GeneFieldRegistry::FindHelpEntry(std::string_view typeName, std::string_view key,
                                                       int game, int targetGame) const {
  return FieldHelpRegistry::Instance().FindHelpEntry(typeName, key, game, targetGame);
}

const FieldHelpEntry* GeneFieldRegistry::FindHelpForGene(const Gene* gene, std::string_view key) const {
  // Without a gene there is neither a type nor a game to look under, so the answer is null.
  return gene ? FindHelpEntry(gene->GetTypeName(), key, GetNamesGame(gene), gene->GetTargetGame()) : nullptr;
}
