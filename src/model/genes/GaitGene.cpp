/*
 * Describes a gait number and its eight poses, nine bytes in a genome as in the image, with
 * narrower limits for Creatures 1.
 */
#include "model/genes/GaitGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

constexpr ByteLimits GaitNumbers(int game) {
  return UpTo(game == 1 ? 7 : 15);
}

}  // namespace

template <class Self, class Codec>
void GaitGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.gait_number, "Gait Number", GaitNumbers(codec.game));
  int number = 0;
  // In a Creatures 1 genome a pose of 120 is written as 99; the image keeps 120.
  for (auto& pose : gene.poses) codec.Byte(pose, {"Pose ", ++number}, UpTo(codec.game == 1 ? 99 : 255));
}

std::string GaitGene::GetSummary() const {
  std::string text = JoinText("Gait Gene ", gait_number, " - Poses: ");
  // The first 0 ends the sequence.
  for (std::size_t i = 0; i < poses.size() && poses[i] != 0; ++i)
    text += JoinText(i == 0 ? "" : ", ", poses[i]);
  return text;
}

bool GaitGene::IsValid() const {
  return GaitNumbers(GetGame()).Hold(gait_number);
}

template class GeneOf<GaitGene>;
