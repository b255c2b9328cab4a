#pragma once
#include <string>

#include "analysis/crossover/CrossoverTexts.h"
#include "analysis/crossover/DiagramView.h"
#include "analysis/crossover/OffspringPlayback.h"

namespace Crossover {

// What the legend explains. Pointing at an element highlights its item there, and the other way round.
enum class LegendItem {
  None,
  FewGenesRisk,   // 1 to 9 genes skipped or copied twice
  ManyGenesRisk,  // 10 or more
  ThisGenome,
  PartnerGenome,
  ExtraCopy,
  MissingGene
};
LegendItem GetRiskLevel(std::size_t affectedGenes);
LegendItem GetRiskLevel(const CrossoverPoint* point);  // None for null and where no crossover can be
inline LegendItem GetParentItem(int parent) {
  return parent == 0 ? LegendItem::ThisGenome : LegendItem::PartnerGenome;
}
// How a crossover of a child is shown: by its risk, else as the parent in which copying resumes.
LegendItem GetCrossoverItem(const Analysis& analysis, const OffspringCrossover& crossover);

enum class DiagramHitKind {
  None,
  GeneCell,
  RiskCell,
  LinkCurve,
  CrossoverCurve,
  OffspringCell,
  MissingMarker
};

// An element of the diagram. What doesn't belong to its kind is -1 or 0.
struct DiagramHit {
  DiagramHitKind kind = DiagramHitKind::None;
  int parent = 0;
  std::ptrdiff_t position = -1;
  int link = -1;  // a crossed one
  std::ptrdiff_t offspringGene = -1;
  int crossover = -1;
  LegendItem item = LegendItem::None;

  bool operator==(const DiagramHit&) const = default;
};

// The copies that a child has of the gene in a row share the height of its band, in the order of copying.
struct OffspringCell {
  double top = 0;
  double height = 0;
  double GetStripeHeight() const {
    return height / 2 < 4 ? height / 2 : 4;
  }  // its parent's colour, at the bottom
};
OffspringCell GetOffspringCell(const DiagramLayout& layout, std::size_t index, std::size_t count);

DiagramHit HitTest(const Analysis& analysis, const DiagramView& view, const OffspringPlayback& playback,
                   double x, double y);
// Empty for nothing.
std::string DescribeHit(const Analysis& analysis, const CrossoverTextUtils::Rows& rows,
                        const OffspringPlayback& playback, const DiagramHit& hit);

}  // namespace Crossover
