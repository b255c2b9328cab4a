/*
 * Finds the diagram element under the pointer and describes it in words. HitTest runs a temporary
 * HitFinder, which first picks a horizontal band by y and then a gene by its row, or a curve or
 * marker by its distance. The resulting DiagramHit holds only indices and a legend item.
 * DescribeHit looks these up again, so it needs the same analysis, rows and playback that the hit
 * was found with. The helpers for risk levels and offspring cells sit outside the finder, so that
 * other code can use the same rules.
 */
#include "analysis/crossover/DiagramHit.h"

#include <algorithm>
#include <cmath>

using namespace CrossoverTextUtils;

namespace Crossover {

namespace {

constexpr double kReach = 5;  // how far from a curve or marker the pointer may be
// The distance of a curve that is out of the question. It must exceed kReach, so that such a curve
// loses the comparisons in FindCurve.
constexpr double kFar = 1e9;

// Projects the pointer onto the line and clamps the result to the segment. For a segment from (0,
// 0) to (10, 0) and a pointer at (13, 4), t is cut from 1.3 to 1 and the distance is 5, measured
// from the end.
double DistanceToSegment(double x, double y, double x0, double y0, double x1, double y1) {
  const double dx = x1 - x0, dy = y1 - y0;
  // The squared length, which is what the projection divides by.
  const double length = dx * dx + dy * dy;
  // A segment without length would divide by zero, so t is 0 and the distance is that to its
  // single point.
  const double t = length > 0 ? std::clamp(((x - x0) * dx + (y - y0) * dy) / length, 0.0, 1.0) : 0;
  return std::hypot(x - x0 - t * dx, y - y0 - t * dy);
}

// Keeps references to its arguments, so it must not outlive them. HitTest uses it within one
// expression.
class HitFinder {
 public:
  HitFinder(const Analysis& analysis, const DiagramView& view, const OffspringPlayback& playback, double x,
            double y)
      : m_analysis(analysis),
        m_view(view),
        m_layout(view.GetLayout()),
        m_playback(playback),
        m_x(x),
        m_y(y) {}

  // The first band that contains the pointer wins. A pointer left or right of the diagram hits
  // nothing, and neither does one between the bands.
  DiagramHit Find() const {
    constexpr double kStrip = DiagramLayout::kStripHeight, kRisk = DiagramLayout::kRiskHeight;
    if (m_x < m_layout.left || m_x > m_layout.right) return {};
    if (IsWithin(m_layout.stripTop[0], m_layout.riskTop[0] + kRisk)) return FindGene(0);
    if (IsWithin(m_layout.riskTop[1], m_layout.stripTop[1] + kStrip)) return FindGene(1);
    if (IsWithin(m_layout.offspringTop, m_layout.offspringTop + kStrip)) return FindOffspringGene();
    if (IsWithin(m_layout.offspringTop + kStrip, m_layout.offspringTop + kStrip + 8))
      return FindMissingMarker();
    return IsWithin(m_layout.curveTop, m_layout.curveBottom) ? FindCurve() : DiagramHit();
  }

 private:
  // The top edge belongs to the band and the bottom edge doesn't, so bands that touch never share
  // a pointer position.
  bool IsWithin(double top, double bottom) const { return m_y >= top && m_y < bottom; }

  DiagramHit FindGene(int parent) const {
    const auto row = m_view.FindRow(m_x);
    // A negative entry marks a row in which this parent has no gene. A pointer outside the rows is
    // treated the same way.
    const std::ptrdiff_t position = row ? m_analysis.rows[*row][parent] : -1;
    if (position < 0) return {};
    const auto index = static_cast<std::size_t>(position);
    DiagramHit hit{DiagramHitKind::GeneCell, parent, position, m_analysis.FindCrossedLink(parent, index)};
    // The risk strip refers to the same gene as the cell beside it, so only the kind and the
    // legend item change.
    if (IsWithin(m_layout.riskTop[parent], m_layout.riskTop[parent] + DiagramLayout::kRiskHeight)) {
      hit.kind = DiagramHitKind::RiskCell;
      hit.item = GetRiskLevel(m_analysis.FindPoint(parent, index));
    }
    return hit;
  }

  // Several genes of the child can fall into one row, as copies from either parent share it. They
  // are gathered in copying order and split the band's height evenly, so the pointer's y picks the
  // copy.
  DiagramHit FindOffspringGene() const {
    const auto row = m_view.FindRow(m_x);
    if (!row || !m_playback.IsShown()) return {};
    std::vector<std::size_t> copies;
    // Genes that the playback hasn't revealed yet can't be hit.
    for (std::size_t i = 0; i < m_playback.GetRevealedCount(); ++i) {
      const OffspringGene& gene = m_playback.GetGenes()[i];
      if (m_analysis.rowOf[gene.parent][gene.position] == *row) copies.push_back(i);
    }
    if (copies.empty()) return {};
    const double height = GetOffspringCell(m_layout, 0, copies.size()).height;
    // With 3 copies, a pointer halfway down gives 1.5 and so index 1. The limit catches rounding
    // at the lower edge, which could otherwise give an index past the last copy.
    const std::size_t index =
        std::min(copies.size() - 1, static_cast<std::size_t>((m_y - m_layout.offspringTop) / height));
    const OffspringCell cell = GetOffspringCell(m_layout, index, copies.size());
    const OffspringGene& gene = m_playback.GetGenes()[copies[index]];
    DiagramHit hit{DiagramHitKind::OffspringCell};
    hit.offspringGene = static_cast<std::ptrdiff_t>(copies[index]);
    // In an extra copy, the part above the bottom stripe stands for the copy and the stripe for
    // the parent it came from. Other cells stand for the parent over their full height.
    hit.item = gene.extraCopy && m_y < cell.top + cell.height - cell.GetStripeHeight()
                   ? LegendItem::ExtraCopy
                   : GetParentItem(gene.parent);
    return hit;
  }

  // Works only once the playback is shown and no longer running.
  DiagramHit FindMissingMarker() const {
    if (!m_playback.IsShown() || m_playback.IsRunning()) return {};
    // A missing gene can have several positions in both parents. The first one within reach is
    // taken, even if a later one is nearer.
    for (const std::size_t key : m_playback.GetOffspring().effects.missing)
      for (const int parent : {0, 1})
        for (const std::size_t position : m_analysis.positions[parent][key])
          if (std::abs(m_view.GetCentre(m_analysis.rowOf[parent][position]) - m_x) <= kReach) {
            DiagramHit hit{DiagramHitKind::MissingMarker, parent, static_cast<std::ptrdiff_t>(position)};
            hit.item = LegendItem::MissingGene;
            return hit;
          }
    return {};
  }

  // Looks for the nearest curve, first among the crossed links and then among the crossovers
  // reached by the playback. Both loops share the best distance, so a crossover has to be at least
  // as near as the link found before it.
  DiagramHit FindCurve() const {
    DiagramHit hit;
    double best = kReach;
    for (std::size_t i = 0; i < m_analysis.links.size(); ++i) {
      const Link& link = m_analysis.links[i];
      const double distance = link.crossed ? GetDistance(link.positions[0], link.positions[1]) : kFar;
      // On a tie the earlier link stays, unlike below. A link that isn't crossed has the distance
      // kFar and always drops out here.
      if (distance >= best) continue;
      best = distance;
      hit = {DiagramHitKind::LinkCurve};
      hit.link = static_cast<int>(i);
      hit.item = GetRiskLevel(m_analysis.WorstLinkEffect(link));
    }
    for (std::size_t i = 0; i < m_playback.GetReachedCrossovers(); ++i) {
      const OffspringCrossover& crossover = m_playback.GetOffspring().crossovers[i];
      // GetDistance expects the position in parent 0 first, so the ends are swapped for a
      // crossover that leaves the partner.
      const bool fromThis = crossover.parent == 0;
      const double distance =
          fromThis ? GetDistance(crossover.at, crossover.to) : GetDistance(crossover.to, crossover.at);
      if (distance > best) continue;  // the last one is drawn on top
      best = distance;
      hit = {DiagramHitKind::CrossoverCurve, crossover.parent, static_cast<std::ptrdiff_t>(crossover.at),
             m_analysis.FindCrossedLink(crossover.parent, crossover.at)};
      hit.crossover = static_cast<int>(i);
      hit.item = GetCrossoverItem(m_analysis, crossover);
    }
    return hit;
  }

  // From the pointer to the curve between two genes.
  double GetDistance(std::size_t here, std::size_t there) const {
    constexpr int kSteps = 16;
    const double x0 = m_view.GetCentre(m_analysis.rowOf[0][here]);
    const double x1 = m_view.GetCentre(m_analysis.rowOf[1][there]);
    // The curve never goes beyond its ends in x, so a pointer further out than kReach can skip the
    // steps below.
    if (m_x < std::min(x0, x1) - kReach || m_x > std::max(x0, x1) + kReach) return kFar;
    const double top = m_layout.curveTop, height = m_layout.curveBottom - top;
    double best = kFar, lastX = x0, lastY = top;
    // Measures against 16 straight pieces instead of the exact curve.
    for (int i = 1; i <= kSteps; ++i) {
      const double t = static_cast<double>(i) / kSteps, u = 1 - t;
      // A cubic Bézier curve whose inner control points are at half the height, each at the x of
      // its nearer end. At t = 0.5 both x and y are exactly halfway.
      const double across = t * t * (3 * u + t);  // the share of x1; the control points stand above the ends
      const double x = x0 + (x1 - x0) * across;
      const double y = top + height * (1.5 * u * u * t + 1.5 * u * t * t + t * t * t);
      best = std::min(best, DistanceToSegment(m_x, m_y, lastX, lastY, x, y));
      lastX = x;
      lastY = y;
    }
    return best;
  }

  const Analysis& m_analysis;
  const DiagramView& m_view;
  const DiagramLayout& m_layout;
  const OffspringPlayback& m_playback;
  const double m_x, m_y;
};

// Goes from the most basic obstacle to the actual effect: no matching gene, no point, no allowed
// crossover.
std::string DescribeGene(const Analysis& analysis, const Rows& rows, int parent, std::size_t position) {
  const int other = 1 - parent;
  std::string text = std::string(parent == 0 ? "This genome" : "Partner") + " " +
                     FormatPosition(analysis.strands[parent], position) + ": " +
                     rows[parent][position].label + " (" + DescribeGeneId(analysis, rows, parent, position) +
                     ")\n";
  // Must come before the check for a point, or a gene without a match would be explained as a
  // later member of a group.
  if (analysis.counts[other][analysis.keyOf[parent][position]] == 0)
    return text + "The other parent has no gene with this type and ID.";
  const CrossoverPoint* point = analysis.FindPoint(parent, position);
  if (!point)
    return text +
           "Only the first gene in this consecutive group with the same type, subtype, and ID can be a "
           "crossover "
           "point.";
  if (!point->allowed) {
    text += "A crossover can't occur here: the first crossover comes after at least 10 genes.";
  } else {
    text += "At a crossover here, copying resumes at the other parent's " +
            FormatPosition(analysis.strands[other], point->to) + ". ";
    text += point->HasEffects() ? "The offspring " + DescribeOffspringChange(*point) + "."
                                : "No genes are skipped or copied twice.";
  }
  // Added whether or not a crossover is allowed here, as being out of line doesn't depend on that.
  if (analysis.FindCrossedLink(parent, position) >= 0)
    text += "\nThis gene does not align between the two parents.";
  return text;
}

std::string DescribeCurve(const Analysis& analysis, const Rows& rows, const Link& link) {
  return DescribeLinkGenes(analysis, rows, link) +
         "\nCrossover from this genome: " + FormatLinkCrossoverCell(analysis, link, 0) +
         "\nCrossover from partner: " + FormatLinkCrossoverCell(analysis, link, 1);
}

// The index is the gene's place in the child's copying order, counted from 0.
std::string DescribeOffspringGene(const Analysis& analysis, const Rows& rows, const OffspringGene& gene,
                                  std::ptrdiff_t index) {
  return "Offspring gene " + std::to_string(index) + " came from " +
         FormatOwnPosition(analysis, gene.parent, gene.position) + ": " +
         rows[gene.parent][gene.position].label + "." + (gene.extraCopy ? "\nThis is an extra copy." : "");
}

}  // namespace

// 9 affected genes still count as few, 10 as many.
LegendItem GetRiskLevel(std::size_t affectedGenes) {
  if (affectedGenes == 0) return LegendItem::None;
  return affectedGenes < 10 ? LegendItem::FewGenesRisk : LegendItem::ManyGenesRisk;
}

LegendItem GetRiskLevel(const CrossoverPoint* point) {
  return point && point->allowed ? GetRiskLevel(point->CountEffects()) : LegendItem::None;
}

// A harmless crossover that leaves parent 0 gets the partner's item, as copying goes on there.
LegendItem GetCrossoverItem(const Analysis& analysis, const OffspringCrossover& crossover) {
  const LegendItem risk = GetRiskLevel(analysis.FindPoint(crossover.parent, crossover.at));
  return risk == LegendItem::None ? GetParentItem(1 - crossover.parent) : risk;
}

// The count must be at least 1 and the index below it. With 4 copies, index 1 covers the second
// quarter of the band.
OffspringCell GetOffspringCell(const DiagramLayout& layout, std::size_t index, std::size_t count) {
  const double height = DiagramLayout::kStripHeight / static_cast<double>(count);
  return {layout.offspringTop + static_cast<double>(index) * height, height};
}

DiagramHit HitTest(const Analysis& analysis, const DiagramView& view, const OffspringPlayback& playback,
                   double x, double y) {
  return HitFinder(analysis, view, playback, x, y).Find();
}

std::string DescribeHit(const Analysis& analysis, const Rows& rows, const OffspringPlayback& playback,
                        const DiagramHit& hit) {
  // For a position of -1 this wraps to a huge number, so only the kinds that set a position may
  // use it.
  const auto position = static_cast<std::size_t>(hit.position);
  switch (hit.kind) {
    case DiagramHitKind::None:
      return {};
    case DiagramHitKind::GeneCell:
    case DiagramHitKind::RiskCell:
      return DescribeGene(analysis, rows, hit.parent, position);
    case DiagramHitKind::LinkCurve:
      return DescribeCurve(analysis, rows, analysis.links[static_cast<std::size_t>(hit.link)]);
    case DiagramHitKind::CrossoverCurve:
      return DescribeOffspringCrossover(
          analysis, playback.GetOffspring().crossovers[static_cast<std::size_t>(hit.crossover)]);
    case DiagramHitKind::OffspringCell:
      return DescribeOffspringGene(analysis, rows,
                                   playback.GetGenes()[static_cast<std::size_t>(hit.offspringGene)],
                                   hit.offspringGene);
    case DiagramHitKind::MissingMarker:
      return "Missing from the offspring: " + rows[hit.parent][position].label + ".";
  }
  return {};
}

}  // namespace Crossover
