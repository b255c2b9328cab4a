/*
 * Describes a face and the four drives behind it for the codecs, and names them in the summary.
 * The body takes 11 bytes in a genome but 26 in the gene's own image, where each of the five
 * weights is a four-byte float.
 */
#include "model/genes/FacialExpressionGene.h"

#include "model/core/GeneticError.h"
#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/NameTables.h"

template <class Self, class Codec>
void FacialExpressionGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.expression_id);
  codec.Byte(gene.spare);
  codec.Coded(gene.expression_weighting, kUnit);
  int number = 0;
  for (auto& drive : gene.drives) {
    codec.Byte(drive.drive);
    codec.Coded(drive.weight, kSignedUnit, {"Drive Weight ", ++number, " (raw)"}, ReadUpTo(248));
  }
}

std::string FacialExpressionGene::GetSummary() const {
  const int target = GetTargetGame();
  const auto& names = GetFacialExpressionNames(target);
  // The remainder keeps an ID past the table in range: with 6 names, ID 8 would show the name at
  // index 2.
  std::string text = JoinText("Facial Expression Gene - ", names[expression_id % names.size()], " (",
                              expression_id, ")", ", Weight: ", expression_weighting);
  const std::size_t driveCount =
      target == static_cast<int>(TargetGame::CreaturesAdventures) ? 15 : C3DriveNames.size();
  // A drive number at or past the count is left out of the text.
  for (const Drive& drive : drives)
    if (drive.drive < driveCount) text += JoinText(", ", C3DriveNames[drive.drive], ": ", drive.weight);
  return text;
}

bool FacialExpressionGene::IsValid() const {
  return expression_id < GetFacialExpressionNames(GetTargetGame()).size();
}

template class GeneOf<FacialExpressionGene>;
