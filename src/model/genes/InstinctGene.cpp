/*
 * Describes an instinct's inputs, decision and reinforcement. Lobes are held in one form, with 255
 * for none, and converted to the numbering of the game on the way to and from a genome.
 */
#include "model/genes/InstinctGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

constexpr int kNoLobe = 255;

// In a genome 0 means no input. Creatures 3 counts lobes from 1; the older games have no way to name lobe 0.
constexpr ByteCode<std::uint8_t> kLobeFromOne{
    [](std::uint8_t lobe) { return static_cast<std::uint8_t>(lobe + 1); },
    [](int byte) { return static_cast<std::uint8_t>(byte - 1); }};
// 255 goes out as 0 and 0 comes back as 255; a lobe of 9 is written as 7.
constexpr ByteCode<std::uint8_t> kOldLobe{
    [](std::uint8_t lobe) { return static_cast<std::uint8_t>(lobe == kNoLobe ? 0 : std::min<int>(lobe, 7)); },
    [](int byte) { return static_cast<std::uint8_t>(byte == 0 ? kNoLobe : byte); }};

}  // namespace

template <class Self, class Codec>
void InstinctGene::Body(Self& gene, Codec& codec) {
  const bool old = codec.game != 3;
  int number = 0;
  for (auto& input : gene.inputs) {
    // For game 3 the byte arithmetic wraps: 255 + 1 becomes 0, and 0 - 1 becomes 255.
    codec.Coded(input.lobe, old ? kOldLobe : kLobeFromOne, {"Input ", ++number, " Lobe"},
                ReadUpTo(old ? 7 : 255));
    codec.Byte(input.neuron);
  }
  // The highest script is 15 for game 1 and 16 for game 2.
  codec.Byte(gene.decision_script, "Decision Script ID", UpTo(old ? 14 + codec.game : 255));
  codec.Byte(gene.reinforcement_drive);
  // Stays a coded byte in the image too, so the image's meaning depends on the game.
  codec.CodedEverywhere(gene.reinforcement_amount, old ? kUnit : kSignedUnit, "Reinforcement Amount (raw)",
                        ReadUpTo(old ? 255 : 248));
}

std::string InstinctGene::GetSummary() const {
  std::string list;
  for (const Input& input : inputs)
    if (input.lobe != kNoLobe)
      list += JoinText(list.empty() ? "" : ", ", "Lobe ", input.lobe, "/Neuron ", input.neuron);
  return JoinText("Instinct Gene - Decision: ", decision_script, ", Drive: ", reinforcement_drive,
                  ", Amount: ", reinforcement_amount, " - Inputs: ", list);
}

template class GeneOf<InstinctGene>;
