/*
 * Writes a gene as readable lines: a header, then its body fields under the headings of their
 * groups. A context from the caller brings the long header with position, label and organ; without
 * one there is a short header. In the long header, lines for bytes or flags that only some games
 * have also appear when the game is unknown. The fields come from the registry, which supplies
 * their labels, getters and formatters.
 */
#include "model/queries/GeneDetailText.h"

#include <map>
#include <string_view>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/queries/BodyFields.h"
#include "model/queries/GeneTexts.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/FieldValueTexts.h"

namespace {

// The Cut flag reads "Removable" here, unlike in the comparison rows, which call it "Cut".
std::string DescribeEditFlags(const Gene& gene) {
  return "  Mutable: " + YesOrNo(gene.mutability & GeneFlags::Mutable) +
         ", Duplicable: " + YesOrNo(gene.mutability & GeneFlags::Duplicable) +
         ", Removable: " + YesOrNo(gene.mutability & GeneFlags::Cut) + "\n";
}

std::string WriteHeader(const Gene& gene, const GeneDetailContext& context) {
  const GameVersion* version = gene.GetGameVersion();
  const int game = gene.GetGame();
  const std::string typeName = gene.GetTypeName();

  std::string text;
  if (context.index >= 0) text += "#" + std::to_string(static_cast<std::int32_t>(context.index)) + ": ";
  text += typeName + (context.label.empty() ? "" : " - " + context.label);
  text += " [ID: " + std::to_string(gene.gene_id) + "]\n\n----- Gene Header -----\n";
  text += "  Switch On: " + GetLifeStageName(game, gene.switch_on) + "\n" + DescribeEditFlags(gene);
  text += "  Sex: " + DescribeSex(gene, "") + "\n";
  if (!version || version->HasDoNotExpressFlag())
    text += "  Do not express (carry): " + YesOrNo(gene.mutability & GeneFlags::DoNotExpress) + "\n";
  // The variant shares the line of the degree, so it is shown only where the mutability byte is
  // shown as well.
  if (!version || version->HasMutabilityByte()) {
    text += "  Degree: " + std::to_string(gene.mutability_degree);
    if (!version || version->HasVariantByte())
      text += ", Variant: " + std::to_string(gene.expression_variant);
    text += "\n";
  }
  // Tells only whether an organ gene is found for the position, not which one. This needs the
  // genome and index of the context.
  if (game >= 2 && (typeName == "ReceptorGene" || typeName == "EmitterGene" || typeName == "ReactionGene")) {
    const bool hasOrgan = FindOrganGene(context.genome, context.index) != nullptr;
    text += std::string("  Organ: ") + (hasOrgan ? "Organ" : "(none)") + "\n";
  }
  return text;
}

std::string WriteShortHeader(const Gene& gene) {
  std::string text(GetGeneCategoryName(gene));
  text += " Gene [ID: " + std::to_string(gene.gene_id) + "]\n" + DescribeEditFlags(gene);
  text += "  Sex: " + DescribeSex(gene) + "\n";
  // Unlike the long header, this one mentions the flag only when it is set, and not at all for
  // Creatures 1.
  if (gene.mutability & GeneFlags::DoNotExpress && gene.GetGame() > 1) text += "  Status: Ignored\n";
  return text;
}

std::string WriteFields(const Gene& gene) {
  const GeneFieldRegistry& registry = GeneFieldRegistry::Instance();
  const GameVersion* version = gene.GetGameVersion();
  const GeneFieldRegistry::FieldList& fields =
      version ? registry.GetFieldsForGeneAndGame(&gene, version) : registry.GetFieldsForGene(&gene);

  // The map puts the groups in alphabetical order, while the fields within a group keep the order
  // of the registry. Its keys only view the names in the descriptors, so those must last until the
  // text is put together.
  std::map<std::string_view, std::string> groups;
  for (const GeneFieldDescriptor* field : fields) {
    if (!IsBodyField(*field)) continue;
    // Taking the entry before the getter is checked creates the group, so its heading appears even
    // if none of its fields can be read.
    std::string& lines = groups[field->group];
    if (field->getter) {
      lines += "  " + field->label + ": " +
               (field->formatter ? field->formatter(field->getter(&gene), &gene) : "N/A") + "\n";
    }
  }
  std::string text;
  for (const auto& [group, lines] : groups) {
    if (!group.empty() && group != "Default") text += "\n----- " + std::string(group) + " -----\n";
    text += lines;
  }
  return text;
}

}  // namespace

// The pointer alone decides on the header: an empty context still brings the long one, without
// position and label.
std::string WriteGeneDetailText(const Gene& gene, const GeneDetailContext* context) {
  return (context ? WriteHeader(gene, *context) : WriteShortHeader(gene)) + WriteFields(gene);
}

std::string Gene::GetDetailText(const GeneDetailContext* context) const {
  return WriteGeneDetailText(*this, context);
}

std::vector<FormattedField> Gene::GetFormattedFields() const {
  return GeneFieldRegistry::Instance().GetFormattedFields(*this);
}
