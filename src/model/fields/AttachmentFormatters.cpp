/*
 * Turns the organ, tissue and locus bytes of receptors and emitters into text. The meaning of each
 * byte depends on the ones before it: the organ decides how a tissue is named, and both decide how
 * a locus is named. Attachment therefore collects them from the gene first, and the byte to show
 * comes separately as the value. A value that doesn't hold exactly a std::uint8_t gives an
 * "Invalid ..." text instead of an exception.
 */
#include <cstdint>

#include "model/core/Genome.h"
#include "model/fields/FieldFormatters.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/ChoiceTexts.h"
#include "model/queries/GeneTexts.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/LocusNames.h"

namespace {

// The place of a receptor or an emitter; another gene has none.
struct Attachment {
  // 255 stays in place for a gene that is neither receptor nor emitter; FormatLocus still works
  // with it then.
  int organ = 255;
  int tissue = 255;
  bool isEmitter = false;
  const Genome* genome = nullptr;

  explicit Attachment(const Gene* gene) {
    if (const auto* receptor = As<ReceptorGene>(gene)) {
      Set(*receptor, false);
    } else if (const auto* emitter = As<EmitterGene>(gene)) {
      Set(*emitter, true);
    }
  }

  bool Exists() const { return m_exists; }

  // Takes the tissue as an argument because FormatTissue asks about the value it shows, which need
  // not be the one in the gene. Lobes are counted just for games 1 and 2; without a genome the
  // rules of game 3 apply.
  int Normalize(int rawTissue) const {
    const int game = genome ? genome->GetGame() : 3;
    return NormalizeTissue(organ, rawTissue, game, game < 3 ? CountBrainLayoutLobes(genome) : 0);
  }

 private:
  template <class AttachedGene>
  void Set(const AttachedGene& gene, bool emitter) {
    organ = gene.organ;
    tissue = gene.tissue;
    isEmitter = emitter;
    genome = gene.genome;
    m_exists = true;
  }

  bool m_exists = false;
};

std::string InParentheses(const char* text, const std::string& detail) {
  return detail.empty() ? text : std::string(text) + " (" + detail + ")";
}

std::string DescribeCurrentOrgan(const Genome* genome, int position) {
  const std::string label = position < 0 ? "" : FormatOrganLabel(genome, position);
  // The comparison relies on the exact text that FormatOrganLabel gives; an empty result makes
  // InParentheses leave the parentheses out.
  return label == "[no organ]" ? "" : label;
}

// "007 Caption"
std::string DescribeCurrentReaction(const Genome* genome, int position) {
  // A position of 0 or more implies a genome, since FormatOrgan passes -1 without one. That is why
  // the genome can be used below once a reaction is found.
  const ReactionGene* reaction = position < 0 ? nullptr : FindCurrentReaction(genome, position);
  if (!reaction) return "";
  const std::string text = PadNumber(reaction->gene_id, 3);
  const std::string caption = genome->GetGeneCaption(*reaction);
  return caption.empty() ? text : text + " " + caption;
}

}  // namespace

std::string FormatOrgan(const std::any& value, const Gene* gene) {
  const auto* organ = std::any_cast<std::uint8_t>(&value);
  if (!organ) return "Invalid Organ";
  const Genome* genome = gene ? gene->genome : nullptr;
  // Organs 2 and 3 are relative to where the gene stands. With -1 they read plainly "Current
  // Organ" and "Current Reaction".
  const int position = genome ? genome->IndexOf(gene) : -1;
  switch (*organ) {
    case 0:
      return "Brain";
    case 1:
      return "Creature";
    case 2:
      return InParentheses("Current Organ", DescribeCurrentOrgan(genome, position));
    case 3:
      return InParentheses("Current Reaction", DescribeCurrentReaction(genome, position));
    case 255:
      return "(none)";
    default:
      return "Organ " + std::to_string(*organ);
  }
}

std::string FormatTissue(const std::any& value, const Gene* gene) {
  const auto* tissue = std::any_cast<std::uint8_t>(&value);
  if (!tissue) return "Invalid Tissue";
  const Attachment place(gene);
  if (place.Exists()) {
    return GetTissueName(place.organ, *tissue, place.Normalize(*tissue), GetLobeChoices(place.genome));
  }
  return *tissue == 255 ? "(none)" : "Tissue " + std::to_string(*tissue);
}

std::string FormatLocus(const std::any& value, const Gene* gene) {
  const auto* locus = std::any_cast<std::uint8_t>(&value);
  if (!locus) return "Invalid Locus";
  const Attachment place(gene);
  // Neuron names of the lobes are looked up just for the brain in the old games; otherwise the
  // name look-up gets null for them.
  const bool namedByNeurons = place.organ == 0 && IsOldGame(gene);
  // A reaction has one locus, whatever the gene says.
  const int index = place.organ == 3 ? 0 : *locus;
  const std::string name = GetLocusName({.game = GetNamesGame(gene),
                                         .organ = place.organ,
                                         .tissue = place.Normalize(place.tissue),
                                         .isEmitter = place.isEmitter,
                                         .lobes = namedByNeurons ? &GetLobeNeurons(place.genome) : nullptr},
                                        index);
  // For organ 3 and a locus byte of 5, the name is that of index 0, and WithRawValue gets both 0
  // and 5. Without a name the text shows the byte itself, "Locus 5".
  return name.empty() ? "Locus " + std::to_string(*locus) : WithRawValue(name, index, *locus);
}
