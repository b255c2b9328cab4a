/*
 * Tests the crossover diagram without drawing it: the zoom and scroll arithmetic of the view, the
 * timing of the offspring playback, and the search for what lies under a pointer position. The hit
 * tests combine all of these, since a hit depends on the analysis, the view's layout and how far
 * the playback has come. Pixel positions in them follow from the row width that the view derives
 * from its size.
 */
#include <gmock/gmock.h>

#include "analysis/crossover/DiagramHit.h"
#include "support/CrossoverPair.h"

using namespace Crossover;

namespace {

DiagramView ViewOf(std::size_t rows, int width) {
  DiagramView view;
  view.SetRowCount(rows);
  // The view keeps 12 pixels for itself, so the caller's width is what the genes get: a size of
  // 212 leaves 200.
  view.SetSize(width + 12, 400, 0);
  return view;
}

// One label per piece, in strand order, so that a piece's index also finds its label.
CrossoverTextUtils::Rows RowsOf(const Analysis& analysis) {
  CrossoverTextUtils::Rows rows;
  for (const int parent : {0, 1})
    for (const StrandPiece& piece : analysis.strands[parent].pieces)
      rows[parent].push_back({"gene " + std::to_string(piece.key.id), "Receptor"});
  return rows;
}

Offspring CopyOf(std::vector<OffspringSegment> segments, std::vector<OffspringCrossover> crossovers = {}) {
  Offspring offspring;
  offspring.segments = std::move(segments);
  offspring.crossovers = std::move(crossovers);
  return offspring;
}

}  // namespace

TEST(DiagramView, ZoomsAroundThePointerWithinItsLimits) {
  DiagramView view = ViewOf(40, 800);
  EXPECT_EQ(view.GetGeneWidth(), 20);
  // Forty rows in 800 pixels are 20 each, which already shows everything, so zooming out further
  // has no effect.
  view.Zoom(400, -3);
  EXPECT_EQ(view.GetGeneWidth(), 20);
  EXPECT_FALSE(view.NeedsScrollbar());
  view.Zoom(410, 9);
  EXPECT_EQ(view.GetGeneWidth(), 28);
  // At 20 pixels the centre of row 20 is 20 * 20 + 10 = 410, exactly the pointer, and it has to
  // stay there while the rows grow.
  EXPECT_NEAR(view.GetCentre(20), 410, 1e-6);
  EXPECT_TRUE(view.NeedsScrollbar());
  view.ScrollTo(1e6);
  // Scrolling stops where the last row meets the right edge: 1,120 - 800 = 320.
  EXPECT_EQ(view.GetScroll(), 40 * 28 - 800);
}

// A wheel that can't change anything must not keep a diagram from following its window.
TEST(DiagramView, KeepsShowingAllOfFewGenes) {
  DiagramView view = ViewOf(9, 800);
  view.Zoom(400, 1);
  view.SetSize(212, 400, 0);
  EXPECT_EQ(view.GetEndRow(), 9u);
  EXPECT_NEAR(view.GetTotalWidth(), 200, 1e-6);
  // 788 / 170 is about 4.6 pixels, so rows may have fractional widths and still fit without a
  // scrollbar.
  EXPECT_FALSE(ViewOf(170, 788).NeedsScrollbar());
}

TEST(OffspringPlayback, PausesAtEachCrossover) {
  const auto analysis = AnalysePair(CountUp(81), CountUp(81));
  // The same crossover takes 35 ticks longer when a random deletion happens at it.
  for (const auto& [event, ticks] :
       {std::pair(RandomEvent::None, 46), std::pair(RandomEvent::Deletion, 81)}) {
    OffspringPlayback playback;
    playback.Start(*analysis, CopyOf({{0, 0, 41}, {1, 41, 81}}, {{0, 41, 41, 41, event}}));
    int tick = 0;
    // The limit of 1,000 ticks turns a playback that never finishes into a failed count instead of
    // a hang.
    for (OffspringPlayback::Step step; !step.finished && tick < 1'000;) {
      step = playback.Advance();
      ++tick;
      // While the playback stands at the crossover, the 41 genes of the first segment stay
      // revealed and no more are added.
      if (step.crossover == 0) {
        EXPECT_EQ(playback.GetRevealedCount(), 41u);
      }
    }
    EXPECT_EQ(tick, ticks);
    EXPECT_EQ(playback.GetRevealedCount(), 81u);
  }
}

TEST(DiagramHit, FindsAndExplainsWhatIsUnderThePointer) {
  const auto analysis = AnalysePair(kSixty, SixtyWithOneMoved());
  const auto rows = RowsOf(*analysis);
  DiagramView view = ViewOf(analysis->rows.size(), 610);  // 61 rows of 10 pixels
  OffspringPlayback playback;
  const auto find = [&](double x, double y) { return HitTest(*analysis, view, playback, x, y); };
  const auto describe = [&](double x, double y) {
    return DescribeHit(*analysis, rows, playback, find(x, y));
  };

  // The moved gene stands in row 20 of the partner and in row 51 of this genome.
  EXPECT_EQ(
      describe(515, 20),
      "This genome #50: gene 50 (Receptor, ID 50)\nAt a crossover here, copying resumes at the other "
      "parent's #20. The offspring gets 30 extra copies.\nThis gene does not align between the two parents.");
  EXPECT_EQ(find(515, 33).kind, DiagramHitKind::RiskCell);
  EXPECT_EQ(find(515, 33).item, LegendItem::ManyGenesRisk);
  EXPECT_EQ(
      describe(5, 20),
      "This genome #0: gene 0 (Receptor, ID 0)\nA crossover can't occur here: the first crossover comes "
      "after at least 10 genes.");
  EXPECT_EQ(find(205, 20), DiagramHit());  // only the partner has a gene there

  // The link joins the centres of rows 51 and 20, at 515 and 205, so halfway down its curve passes
  // x = (515 + 205) / 2 = 360.
  const double middle = (view.GetLayout().curveTop + view.GetLayout().curveBottom) / 2;
  EXPECT_EQ(find(360, middle).kind, DiagramHitKind::LinkCurve);
  EXPECT_EQ(
      describe(360, middle),
      "This genome: gene 50 (#50). Partner: gene 50 (#20). Matching type, subtype, and ID: Receptor, ID "
      "50.\nCrossover from this genome: Extra 30\nCrossover from partner: Skip 30");
  EXPECT_EQ(find(360, middle + 20), DiagramHit());

  // This genome up to gene 50, then the partner from its gene 50 on: genes 20 to 49 twice.
  playback.Start(*analysis, CopyOf({{0, 0, 50}, {1, 20, 60}}, {{0, 50, 20, 50}}));
  while (playback.IsRunning()) playback.Advance();
  // The lambdas hold the playback by reference, so the same point now gives the finished
  // crossover, which wins over the link beneath it.
  EXPECT_EQ(find(360, middle).kind, DiagramHitKind::CrossoverCurve);
  const double band = view.GetLayout().offspringTop;
  // Both copies of gene 30 belong to row 31 and lie one below the other. The second is offspring
  // gene 61: 50 genes come from this genome, then 11 more lead from the partner's #20 to its #31.
  EXPECT_EQ(describe(315, band + 2), "Offspring gene 30 came from this genome's #30: gene 30.");
  EXPECT_EQ(describe(315, band + 12),
            "Offspring gene 61 came from the partner's #31: gene 30.\nThis is an extra copy.");
  EXPECT_EQ(find(315, band + 19).item, LegendItem::PartnerGenome);
}
