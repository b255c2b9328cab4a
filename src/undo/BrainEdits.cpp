/*
 * Works out what follows from edited brain lobes. FollowEditedLobes compares the edited copies
 * with the genes still in the genome, then carries new IDs and sizes over to both ends of each
 * tract. The other functions bring a typed lobe ID and the dendrite ranges into the form that a
 * lobe needs.
 */
#include "undo/BrainEdits.h"

#include <algorithm>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "utils/LetterCase.h"
#include "utils/TextEncoding.h"

namespace {

constexpr std::size_t kLobeIdLength = 4;

struct EditedLobe {
  std::string oldId, newId;
  bool resized;
  std::uint16_t lastNeuron;
};

std::vector<EditedLobe> FindEditedLobes(const std::vector<Gene*>& edited) {
  std::vector<EditedLobe> lobes;
  for (const Gene* gene : edited) {
    const auto* after = As<BrainLobeGene>(gene);
    const auto* before =
        As<BrainLobeGene>(gene->genome ? gene->genome->FindGeneByUniqueId(gene->uniqueId) : nullptr);
    if (!after || !before) continue;  // a tract, or a new lobe, which no tract belongs to yet
    // Neurons count from 0, so a lobe of 5 by 4 ends at 19. A lobe without area gives 0 instead of
    // -1.
    lobes.push_back({before->lobe_id, after->lobe_id,
                     after->width != before->width || after->height != before->height,
                     static_cast<std::uint16_t>(std::max(after->width * after->height - 1, 0))});
  }
  return lobes;
}

void FollowLobes(const std::vector<EditedLobe>& lobes, std::string& lobeId, std::uint16_t& first,
                 std::uint16_t& last) {
  // A blank ID names no lobe, so it must not match a lobe whose ID is blank as well.
  if (IsBlankLobeId(lobeId)) return;
  // Looked up once and among the old IDs only, so two lobes can swap theirs: a tract of the first
  // gets the second's ID and isn't turned back. The loop below compares new IDs and therefore has
  // to come after this.
  const auto renamed = std::ranges::find(lobes, lobeId, &EditedLobe::oldId);
  if (renamed != lobes.end()) lobeId = renamed->newId;
  for (const EditedLobe& lobe : lobes) {
    if (!lobe.resized || lobe.newId != lobeId) continue;
    first = 0;
    last = lobe.lastNeuron;
  }
}

}  // namespace

void FollowEditedLobes(const std::vector<Gene*>& edited, const std::vector<Gene*>& genes) {
  const std::vector<EditedLobe> lobes = FindEditedLobes(edited);
  for (Gene* gene : genes) {
    auto* tract = As<BrainTractGene>(gene);
    if (!tract) continue;
    FollowLobes(lobes, tract->src_lobe_id, tract->src_lower_bound, tract->src_upper_bound);
    FollowLobes(lobes, tract->dst_lobe_id, tract->dst_lower_bound, tract->dst_upper_bound);
  }
}

std::string MakeLobeId(std::string_view text) {
  const std::size_t first = text.find_first_not_of(" \t");
  if (first == std::string_view::npos) return {};
  // " Dri" loses its leading blank and becomes "dri" here; the resize then makes it "dri ".
  std::string id(CutUtf8(ToLowerCase(text.substr(first)), kLobeIdLength));
  id.resize(kLobeIdLength, ' ');
  return id;
}

void KeepDendriteRangesInOrder(BrainLobeGene& lobe, const std::function<bool(std::string_view)>& isSet) {
  constexpr struct {
    std::string_view minimumKey, maximumKey;
    std::uint8_t LobeDendrite::*minimum;
    std::uint8_t LobeDendrite::*maximum;
  } kRanges[] = {
      {"min", "max", &LobeDendrite::min, &LobeDendrite::max},
      {"initial_ltw_min", "initial_ltw_max", &LobeDendrite::initial_ltw_min, &LobeDendrite::initial_ltw_max},
      {"initial_strength_min", "initial_strength_max", &LobeDendrite::initial_strength_min,
       &LobeDendrite::initial_strength_max}};
  for (std::size_t i = 0; i < lobe.dendrites.size(); ++i) {
    for (const auto& range : kRanges) {
      std::uint8_t& minimum = lobe.dendrites[i].*range.minimum;
      std::uint8_t& maximum = lobe.dendrites[i].*range.maximum;
      if (minimum <= maximum) continue;
      // When both ends were set, the minimum wins: 200 and 150 become 200 and 200. If only the
      // maximum was set, to 50 under a minimum of 80, the minimum drops to 50. A pair with neither
      // end set stays as it is.
      if (isSet(DendriteFieldKeys(range.minimumKey)[i]))
        maximum = minimum;
      else if (isSet(DendriteFieldKeys(range.maximumKey)[i]))
        minimum = maximum;
    }
  }
}
