/*
 * Turns genes into the short texts of lists and titles. Labels prefer the caption that the genome
 * keeps and fall back to the ID with a name for type and subtype. The cells of the gene list are
 * put together from the smaller formatters here, and the sort keys reuse the cell texts except
 * where their bytes would sort wrongly. Functions that take a gene by pointer answer null with a
 * placeholder or an empty text.
 */
#include "model/queries/GeneTexts.h"

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NameTables.h"

namespace {

// Indexed by gene type, for subtypes without a known name. If subtype 9 of type 1 has none, gene 7
// is called "0007 Biochemistry 9" with four digits. A type past this table that has no name either
// is written as numbers, as in "Type 5.9".
constexpr std::string_view kUnknownKinds[] = {"Brain gene", "Biochemistry", "Creature"};

// Any gene of the last type is an organ.
const GeneTypeInfo* FindNames(const Gene& gene) {
  // The subtype of a type 3 gene is replaced by 0 for the lookup, so an unusual subtype gets the
  // same names as subtype 0.
  return FindGeneType(gene.type, gene.type == 3 ? 0 : gene.subtype);
}

// What a gene is about, for the types whose name says too little.
std::string GetSubject(const Gene& gene) {
  const int game = gene.GetGame();
  if (const auto* pose = As<PoseGene>(&gene)) {
    const std::string name = GetPoseName(pose->pose_number, game);
    // An unnamed pose comes back as its bare number. That counts as no subject, so the type label
    // gets no parentheses.
    return name == std::to_string(pose->pose_number) ? std::string() : name;
  }
  if (const auto* receptor = As<ReceptorGene>(&gene)) return GetChemicalName(receptor->chemical, game);
  if (const auto* emitter = As<EmitterGene>(&gene)) return GetChemicalName(emitter->chemical, game);
  const auto* concentration = As<InitialConcentrationGene>(&gene);
  return concentration ? GetChemicalName(concentration->chemical, game) : std::string();
}

std::string GetDegree(const Gene& gene, std::size_t digits) {
  // The dash of a gene that isn't mutable also serves in the sort key, where it comes before every
  // digit.
  return gene.mutability & GeneFlags::Mutable ? PadNumber(gene.mutability_degree, digits) : "-";
}

}  // namespace

std::string GetGeneLabel(const Gene* gene, const Genome* genome) {
  if (!gene) return "Unknown gene";
  genome = genome ? genome : gene->genome;
  if (std::string caption = genome ? genome->GetGeneCaption(*gene) : std::string(); !caption.empty())
    return caption;
  return GetDefaultGeneLabel(*gene, 4);
}

std::string GetDefaultGeneLabel(const Gene& gene, std::size_t idDigits) {
  std::string label = PadNumber(gene.gene_id, idDigits) + " ";
  if (const GeneTypeInfo* names = FindNames(gene)) return label.append(names->label);
  if (gene.type < std::size(kUnknownKinds))
    return label.append(kUnknownKinds[gene.type]) + " " + std::to_string(gene.subtype);
  return label + "Type " + std::to_string(gene.type) + "." + std::to_string(gene.subtype);
}

std::string GeneLabelWithType(const Gene* gene) {
  if (!gene) return "Unknown Gene";
  const GeneTypeInfo* names = FindNames(*gene);
  return (names ? "[" + std::string(names->prefix) + "] " : "") + gene->GetSummary();
}

std::string FormatOrganLabel(const Genome* genome, std::int64_t position) {
  const Gene* organ = FindOrganGene(genome, position);
  if (!organ) return "[no organ]";
  const std::string number = PadNumber(organ->gene_id, 3);
  const std::string caption = genome->GetGeneCaption(*organ);
  if (caption.empty()) return number + " Organ";
  // The number is added only where the caption doesn't begin with it: for gene 7 both "Heart" and
  // "007 Heart" give "007 Heart".
  return caption.starts_with(number) ? caption : number + " " + caption;
}

std::string FormatSwitchOn(const Gene* gene) {
  return gene ? GetLifeStageName(gene->GetGame(), gene->switch_on) : "-";
}

std::string FormatFlagLetters(const Gene* gene) {
  // Each letter stands at the index of its bit: M is bit 0, D bit 1 and C bit 2. A mutability of 5
  // has bits 0 and 2 and gives "M-C"; a null gene gives three dashes.
  std::string letters = "MDC";
  for (int bit = 0; bit < 3; ++bit)
    if (!gene || !(gene->mutability & (1 << bit))) letters[bit] = '-';
  return letters;
}

std::string_view FormatSexLetter(const Gene* gene) {
  // Masking leaves only the two sex bits. With neither or both of them set, the value equals
  // neither flag and the result is a dash.
  const int sex = gene ? gene->mutability & (GeneFlags::MaleOnly | GeneFlags::FemaleOnly) : 0;
  return sex == GeneFlags::FemaleOnly ? "F" : sex == GeneFlags::MaleOnly ? "M" : "-";
}

// MaleOnly is tested first and decides when both flags are set. The suffix goes to the texts for
// one sex, not to "Both".
std::string DescribeSex(const Gene& gene, const std::string& suffix) {
  return gene.mutability & GeneFlags::MaleOnly     ? "Male" + suffix
         : gene.mutability & GeneFlags::FemaleOnly ? "Female" + suffix
                                                   : "Both";
}

std::string FormatGeneTypeLabel(const Gene* gene, bool withDetails) {
  if (!gene) return {};
  const std::string subtype = std::to_string(gene->subtype);
  // Must come before the lookup in GeneTypeNames, which has no entry for such a type. The subtype
  // is still shown, marked as ignored, because it means nothing without a known type.
  if (gene->type >= GeneTypeNames.size())
    return "<unknown type " + std::to_string(gene->type) + ">: <ignored " + subtype + ">";
  std::string label = std::string(GeneTypeNames[gene->type]) + ": ";
  label += NameAt(GetSubtypeNames(gene->type), gene->subtype, "<unknown id" + subtype + ">");
  const std::string subject = withDetails ? GetSubject(*gene) : std::string();
  return subject.empty() ? label : label + " (" + subject + ")";
}

std::string FormatGeneCell(const Gene* gene, std::size_t position, GeneColumn column) {
  if (!gene) return {};
  switch (column) {
    case GeneColumn::Position:
      return PadNumber(position, 4);
    case GeneColumn::Generation:
      return std::to_string(gene->generation);
    case GeneColumn::Id:
      return PadNumber(gene->gene_id, 4);
    case GeneColumn::Variant:
      return std::to_string(gene->expression_variant);
    case GeneColumn::SwitchOn:
      return FormatSwitchOn(gene);
    case GeneColumn::Sex:
      return std::string(FormatSexLetter(gene));
    case GeneColumn::Flags:
      return FormatFlagLetters(gene);
    case GeneColumn::Degree: {
      // Parentheses mark a gene that is carried but not expressed. Game 1 is left out, so the
      // DoNotExpress bit changes nothing there.
      const bool carried = gene->mutability & GeneFlags::DoNotExpress && gene->GetGame() > 1;
      return carried ? "(" + GetDegree(*gene, 1) + ")" : GetDegree(*gene, 1);
    }
    case GeneColumn::Description:
      return GetGeneLabel(gene);
    case GeneColumn::Type:
      return FormatGeneTypeLabel(gene, true);
  }
  return {};
}

// Keys are compared as text, so numbers need leading zeros: generations 9 and 10 become "009" and
// "010", whereas the cell texts would put "10" before "9". The ID cell is padded already and goes
// through the default case. The degree key leaves out the parentheses of the cell, so carried
// genes sort among the others by their degree. A new column with plain numbers needs a case of its
// own here.
std::string GetGeneSortKey(const Gene* gene, std::size_t position, GeneColumn column) {
  if (!gene) return {};
  switch (column) {
    case GeneColumn::Position:
      return PadNumber(position, 6);
    case GeneColumn::Generation:
      return PadNumber(gene->generation, 3);
    case GeneColumn::Variant:
      return PadNumber(gene->expression_variant, 3);
    case GeneColumn::Degree:
      return GetDegree(*gene, 3);
    default:
      return FormatGeneCell(gene, position, column);
  }
}
