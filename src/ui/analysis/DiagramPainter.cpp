/*
 * Draws the crossover diagram anew from a DiagramScene, in layers from the gene strips up to the
 * outlines of what is pointed at. PaintDiagram makes a DiagramPainter for one call, and Paint runs
 * the steps in an order that decides what covers what. The x of a gene comes from its row in the
 * analysis by way of the view, the y from the layout, so marks for one row line up across the
 * strips. Rectangles are gathered in a FillBatch and appear only when it is destroyed, which makes
 * the scopes of batches part of the drawing order. Pen, brush and font are state of the shared
 * context, so a step sets what it needs before it draws.
 */
#include "ui/analysis/DiagramPainter.h"

#include <wx/brush.h>
#include <wx/graphics.h>
#include <wx/pen.h>
#include <wx/settings.h>
#include <wx/window.h>

#include <algorithm>
#include <map>

#include "ui/analysis/CrossoverColours.h"

using namespace Crossover;

namespace {

constexpr double kStrip = DiagramLayout::kStripHeight;
constexpr double kRisk = DiagramLayout::kRiskHeight;
constexpr double kThinCurve = 2;
constexpr double kThickCurve = 5;  // pointed at, here or in the legend
// Smoothing takes most of the time of a curve. In a thicket of them nobody misses it.
constexpr std::size_t kMostSmoothCurves = 300;

// Replaces the alpha of the colour instead of scaling it. The opacity must lie in 0 to 255, as the
// cast would wrap other values; 110 is about 43 percent.
wxColour WithOpacity(const wxColour& colour, int opacity) {
  return {colour.Red(), colour.Green(), colour.Blue(), static_cast<unsigned char>(opacity)};
}

// Rectangles, filled together by colour: the more transparent ones first.
class FillBatch {
 public:
  explicit FillBatch(wxGraphicsContext& context) : m_context(context) {}
  // Nothing is drawn before this runs. The map is walked by ascending GetRGBA value, whose top
  // byte is the alpha: a tint of opacity 18 (0x12) is filled before one of 90 (0x5A), and opaque
  // colours (0xFF) come last.
  ~FillBatch() {
    m_context.SetPen(*wxTRANSPARENT_PEN);
    for (const auto& [key, group] : m_groups) {
      m_context.SetBrush(wxBrush(group.colour));
      m_context.FillPath(group.path);
    }
  }
  // A copy would fill the same paths again when destroyed and so darken translucent colours.
  FillBatch(const FillBatch&) = delete;
  FillBatch& operator=(const FillBatch&) = delete;

  void Add(const wxColour& colour, double x, double y, double width, double height) {
    const auto [entry, isNew] = m_groups.try_emplace(colour.GetRGBA());
    // A new group starts with a null path, which can't take rectangles until the context has
    // created one.
    if (isNew) entry->second = {colour, m_context.CreatePath()};
    entry->second.path.AddRectangle(x, y, width, height);
  }

 private:
  struct Group {
    wxColour colour;
    wxGraphicsPath path;
  };
  wxGraphicsContext& m_context;
  std::map<wxUint32, Group> m_groups;
};

class DiagramPainter {
 public:
  // Marks are one gene wide but at least 0.5, so that they don't vanish when zoomed out. The span
  // is the part of the diagram that has genes: with genes from -200 to 900 and a diagram from 100
  // to 700 it starts at 100 and is 600 wide. The outer max keeps the width at 0 when the genes end
  // left of the diagram.
  DiagramPainter(wxGraphicsContext& context, const wxWindow& window, const DiagramScene& scene)
      : m_context(context),
        m_window(window),
        m_scene(scene),
        m_analysis(*scene.analysis),
        m_view(scene.view),
        m_layout(scene.view.GetLayout()),
        m_playback(scene.playback),
        m_markWidth(std::max(0.5, scene.view.GetGeneWidth())),
        m_spanLeft(std::max(m_view.GetLeft(0), m_layout.left)),
        m_spanWidth(
            std::max(0.0, std::min(m_view.GetLeft(m_analysis.rows.size()), m_layout.right) - m_spanLeft)) {}

  void Paint() {
    DrawLabels();
    // Set after the labels, which this would cut off where they lie left of the diagram. Later
    // steps rely on it to trim curves and partly visible genes at both edges.
    m_context.Clip(m_layout.left, 0, m_layout.right - m_layout.left, m_window.GetClientSize().y);
    DrawGenes();
    DrawCopiedGenes();
    DrawRisks();
    DrawSelection();
    DrawLinks();
    if (m_playback.IsShown()) {
      DrawOffspring();
      DrawCrossovers();
    } else {
      DrawText(wxS("Click the Breed button to simulate a single offspring."), m_layout.left + 4,
               m_layout.offspringTop);
    }
    // Comes last so that no strip, curve or cell covers the outlines.
    DrawEmphasis();
    m_context.ResetClip();
  }

 private:
  // Calls action(row, parent, position) for every gene that can be seen.
  template <typename Action>
  void ForEachGene(Action action) const {
    // A row holds at most one gene of each parent, and a negative position stands for a gap. A row
    // of {3, -1} gives one call, for parent 0 and position 3.
    for (std::size_t row = m_view.GetFirstRow(); row < m_view.GetEndRow(); ++row)
      for (const int parent : {0, 1})
        if (const std::ptrdiff_t position = m_analysis.rows[row][parent]; position >= 0)
          action(row, parent, static_cast<std::size_t>(position));
  }
  std::size_t RowOf(int parent, std::size_t position) const { return m_analysis.rowOf[parent][position]; }
  double CentreOf(int parent, std::size_t position) const {
    return m_view.GetCentre(RowOf(parent, position));
  }

  // Also clears the brush, so that rectangles drawn afterwards are mere frames. SetFill does the
  // reverse and clears the pen; whichever ran last holds for the next shape.
  void SetPen(const wxColour& colour, double width) {
    m_context.SetPen(
        m_context.CreatePen(wxGraphicsPenInfo(colour, width).Join(wxJOIN_ROUND).Cap(wxCAP_ROUND)));
    m_context.SetBrush(*wxTRANSPARENT_BRUSH);
  }
  void FillTriangle(double x, double tip, double halfWidth, double base) {
    wxGraphicsPath path = m_context.CreatePath();
    AddTriangle(path, x, tip, halfWidth, base);
    m_context.FillPath(path);
  }
  // Tip and base are heights, and y grows downwards: a base greater than the tip makes the
  // triangle point up, a smaller one makes it point down.
  static void AddTriangle(wxGraphicsPath& path, double x, double tip, double halfWidth, double base) {
    path.MoveToPoint(x, tip);
    path.AddLineToPoint(x - halfWidth, base);
    path.AddLineToPoint(x + halfWidth, base);
    path.CloseSubpath();
  }
  void SetFill(const wxColour& colour) {
    m_context.SetPen(*wxTRANSPARENT_PEN);
    m_context.SetBrush(wxBrush(colour));
  }
  // In the middle of a strip.
  void DrawText(const wxString& text, double x, double top) {
    double width = 0, height = 0;
    // Must come before the measuring, which uses the current font. Half of the spare height goes
    // above the text: in a strip of 20, text 14 high starts 3 below the top.
    m_context.SetFont(m_window.GetFont(), m_text);
    m_context.GetTextExtent(text, &width, &height);
    m_context.DrawText(text, x, top + (kStrip - height) / 2);
  }

  void DrawLabels() {
    const wxString names[] = {wxS("This genome"), wxS("Partner")};
    for (const int parent : {0, 1}) {
      SetFill(GetParentColour(parent));
      m_context.DrawRectangle(8, m_layout.stripTop[parent] + 6, 8, 8);
      DrawText(names[parent], 21, m_layout.stripTop[parent]);
    }
    DrawText(wxS("Offspring"), 21, m_layout.offspringTop);
  }

  void DrawGenes() {
    {
      // The inner scope ends before the cells are filled, so this faint background stays beneath
      // them.
      FillBatch strips(m_context);
      for (const double top : m_layout.stripTop)
        strips.Add(WithOpacity(m_text, 18), m_spanLeft, top, m_spanWidth, kStrip);
    }
    // Cells at least 4 wide give up 1 to set them apart: a width of 10 is drawn as 9. At 3 there
    // is no gap, as it would take too much of the colour.
    const double gap = m_view.GetGeneWidth() >= 4 ? 1 : 0;
    FillBatch cells(m_context);
    ForEachGene([&](std::size_t row, int parent, std::size_t position) {
      cells.Add(m_scene.geneColours[parent][position], m_view.GetLeft(row), m_layout.stripTop[parent],
                std::max(0.5, m_view.GetGeneWidth() - gap), kStrip);
    });
  }

  void DrawCopiedGenes() {
    FillBatch tints(m_context);
    // Only the genes revealed so far are tinted, so the tint spreads over the parents' strips as
    // the playback advances. It is translucent to let the gene colours show through.
    for (std::size_t i = 0; i < m_playback.GetRevealedCount(); ++i) {
      const OffspringGene& gene = m_playback.GetGenes()[i];
      if (const double x = m_view.GetLeft(RowOf(gene.parent, gene.position)); IsVisible(x))
        tints.Add(WithOpacity(GetParentColour(gene.parent), 90), x, m_layout.stripTop[gene.parent],
                  m_markWidth, kStrip);
    }
  }
  // Partly visible marks count too. With the left edge at 100 and marks 8 wide, x = 93 is visible
  // and x = 90 is not.
  bool IsVisible(double x) const { return x + m_markWidth >= m_layout.left && x <= m_layout.right; }

  void DrawRisks() {
    // Background and marks can share a batch because the background's low opacity of 12 puts it
    // before any more opaque mark.
    FillBatch marks(m_context);
    for (const double top : m_layout.riskTop)
      marks.Add(WithOpacity(m_text, 12), m_spanLeft, top, m_spanWidth, kRisk);
    ForEachGene([&](std::size_t row, int parent, std::size_t position) {
      const LegendItem risk = GetRiskLevel(m_analysis.FindPoint(parent, position));
      if (risk != LegendItem::None)
        marks.Add(GetItemColour(risk), m_view.GetLeft(row), m_layout.riskTop[parent], m_markWidth, kRisk);
    });
  }

  // Null when no link is selected. Otherwise it points into the links of the analysis, which lets
  // DrawLinks recognise the selected one by its address. The index must belong to this very
  // analysis.
  const Link* GetSelectedLink() const {
    return m_scene.selectedLink < 0 ? nullptr
                                    : &m_analysis.links[static_cast<std::size_t>(m_scene.selectedLink)];
  }

  void DrawSelection() {
    const Link* link = GetSelectedLink();
    if (!link) return;
    {
      FillBatch tints(m_context);
      ForEachGene([&](std::size_t row, int parent, std::size_t position) {
        // The flags are by key, not by position, so all visible genes with an affected key are
        // tinted, in both parents.
        if (m_scene.affectedKeys[m_analysis.keyOf[parent][position]])
          tints.Add(WithOpacity(m_highlight, 120), m_view.GetLeft(row), m_layout.stripTop[parent],
                    m_markWidth, kStrip);
      });
    }
    // The tints are filled by now, so the arrows lie on top. One sits above this genome's strip
    // and points down, the other below the partner's strip and points up, at the two genes of the
    // link.
    SetFill(m_highlight);
    FillTriangle(CentreOf(0, link->positions[0]), m_layout.stripTop[0] - 1, 5, m_layout.stripTop[0] - 6);
    FillTriangle(CentreOf(1, link->positions[1]), m_layout.stripTop[1] + kStrip + 1, 5,
                 m_layout.stripTop[1] + kStrip + 6);
  }

  // From a gene of this genome to one of the partner. False when it can't be seen.
  bool AddCurve(wxGraphicsPath& path, std::size_t here, std::size_t there) const {
    const double x0 = CentreOf(0, here), x1 = CentreOf(1, there);
    // Drops a curve only if both ends lie beyond the same edge. With a diagram from 100 to 700,
    // ends at 50 and 60 are skipped, while 50 and 900 are kept because the curve crosses the view.
    if (std::max(x0, x1) < m_layout.left - 1 || std::min(x0, x1) > m_layout.right + 1) return false;
    const double middle = (m_layout.curveTop + m_layout.curveBottom) / 2;
    path.MoveToPoint(x0, m_layout.curveTop);
    // Both control points are at half height, straight below and above the ends, so the curve
    // leaves and meets the strips vertically.
    path.AddCurveToPoint(x0, middle, x1, middle, x1, m_layout.curveBottom);
    return true;
  }

  void DrawLink(std::size_t index, const wxColour& colour, double width) {
    const Link& link = m_analysis.links[index];
    const bool pointedAt =
        m_scene.hover.kind == DiagramHitKind::LinkCurve && m_scene.hover.link == static_cast<int>(index);
    // Without the test for None, links without a risk would match an empty legend highlight and
    // all be drawn thick.
    const bool explained = m_scene.highlighted != LegendItem::None &&
                           m_scene.highlighted == GetRiskLevel(m_analysis.WorstLinkEffect(link));
    wxGraphicsPath path = m_context.CreatePath();
    if (!AddCurve(path, link.positions[0], link.positions[1])) return;
    SetPen(colour, pointedAt || explained ? kThickCurve : width);
    m_context.StrokePath(path);
  }

  void DrawLinks() {
    // Exactly 300 crossed links are still smoothed. The mode stays with the context, so it is set
    // back after the loop for everything drawn later.
    if (m_analysis.CountCrossedLinks() > kMostSmoothCurves) m_context.SetAntialiasMode(wxANTIALIAS_NONE);
    for (std::size_t i = 0; i < m_analysis.links.size(); ++i) {
      const Link& link = m_analysis.links[i];
      // The selected link is left for after the loop, where it lies above the others, is smoothed,
      // and is drawn even if it isn't crossed.
      if (!link.crossed || &link == GetSelectedLink()) continue;
      const LegendItem risk = GetRiskLevel(m_analysis.WorstLinkEffect(link));
      DrawLink(i, risk == LegendItem::None ? WithOpacity(m_text, 110) : GetItemColour(risk), kThinCurve);
    }
    m_context.SetAntialiasMode(wxANTIALIAS_DEFAULT);
    if (GetSelectedLink()) DrawLink(static_cast<std::size_t>(m_scene.selectedLink), m_highlight, 3.5);
  }

  // Calls action(index, gene, x, cell) for the cells of the offspring that can be seen.
  template <typename Action>
  void ForEachOffspringCell(Action action) const {
    // Two passes, because a cell depends on how many revealed genes share its row. With two in a
    // row, the first gets its cell as number 0 of 2 and the second as number 1 of 2.
    std::vector<std::size_t> copies(m_analysis.rows.size()), drawn(copies.size());
    const std::vector<OffspringGene>& genes = m_playback.GetGenes();
    for (std::size_t i = 0; i < m_playback.GetRevealedCount(); ++i)
      ++copies[RowOf(genes[i].parent, genes[i].position)];
    for (std::size_t i = 0; i < m_playback.GetRevealedCount(); ++i) {
      const std::size_t row = RowOf(genes[i].parent, genes[i].position);
      const double x = m_view.GetLeft(row);
      // The counter rises only for visible genes. That keeps the numbering right, since x depends
      // on the row alone and genes of one row are visible or hidden together.
      if (IsVisible(x)) action(i, genes[i], x, GetOffspringCell(m_layout, drawn[row]++, copies[row]));
    }
  }

  // Calls action(parent, position, x) for each place of a gene that the complete offspring lacks.
  template <typename Action>
  void ForEachMissingGene(Action action) const {
    // While the playback runs, genes that are yet to be copied would look missing, so nothing is
    // reported before it has ended.
    if (!m_playback.IsShown() || m_playback.IsRunning()) return;
    for (const std::size_t key : m_playback.GetOffspring().effects.missing)
      for (const int parent : {0, 1})
        for (const std::size_t position : m_analysis.positions[parent][key])
          action(parent, position, CentreOf(parent, position));
  }
  void AddMissingMarker(wxGraphicsPath& path, double x) const {
    AddTriangle(path, x, m_layout.offspringTop + kStrip + 1, 4, m_layout.offspringTop + kStrip + 7);
  }

  void DrawOffspring() {
    SetFill(WithOpacity(m_text, 18));
    m_context.DrawRectangle(m_spanLeft, m_layout.offspringTop, m_spanWidth, kStrip);
    {
      // Destroyed, and so drawn, from the last to the first.
      FillBatch extras(m_context), stripes(m_context), cells(m_context);
      ForEachOffspringCell([&](std::size_t, const OffspringGene& gene, double x, const OffspringCell& cell) {
        // The stripe in the parent's colour takes the bottom of the cell and the tint of an extra
        // copy the rest. For a cell at 100 with height 20 and a stripe of 4, the stripe covers 116
        // to 120 and the tint 100 to 116.
        const double stripe = cell.GetStripeHeight();
        cells.Add(m_scene.geneColours[gene.parent][gene.position], x, cell.top, m_markWidth, cell.height);
        stripes.Add(GetParentColour(gene.parent), x, cell.top + cell.height - stripe, m_markWidth, stripe);
        if (gene.extraCopy)
          extras.Add(WithOpacity(GetItemColour(LegendItem::ExtraCopy), kExtraCopyOpacity), x, cell.top,
                     m_markWidth, cell.height - stripe);
      });
    }
    wxGraphicsPath markers = m_context.CreatePath();
    ForEachMissingGene([&](int, std::size_t, double x) { AddMissingMarker(markers, x); });
    SetFill(GetItemColour(LegendItem::MissingGene));
    // A missing gene that both parents have in the same row adds the same triangle twice. The
    // default odd-even rule would cancel the two out; the winding rule fills them.
    m_context.FillPath(markers, wxWINDING_RULE);
  }

  void DrawCrossovers() {
    for (std::size_t i = 0; i < m_playback.GetReachedCrossovers(); ++i) DrawCrossover(i);
    // The cursor sits on the last revealed gene, so there must be one: with a count of 0 the
    // unsigned index would wrap around.
    if (m_playback.IsRunning() && m_playback.GetRevealedCount() > 0) DrawCopyCursor();
  }

  void DrawCrossover(std::size_t index) {
    const OffspringCrossover& crossover = m_playback.GetOffspring().crossovers[index];
    const LegendItem item = GetCrossoverItem(m_analysis, crossover);
    const wxColour colour = GetItemColour(item);
    const bool leavesThis = crossover.parent == 0;
    const bool emphasised = (m_scene.hover.kind == DiagramHitKind::CrossoverCurve &&
                             m_scene.hover.crossover == static_cast<int>(index)) ||
                            m_scene.highlighted == item;
    const bool isLast = m_playback.IsRunning() && index + 1 == m_playback.GetReachedCrossovers();
    wxGraphicsPath path = m_context.CreatePath();
    // A crossover leaves its parent at one position and goes on in the other parent, but AddCurve
    // wants this genome's position first. Leaving the partner at 7 for position 5 here therefore
    // passes 5, then 7.
    if (AddCurve(path, leavesThis ? crossover.at : crossover.to, leavesThis ? crossover.to : crossover.at)) {
      SetPen(colour, emphasised ? kThickCurve : isLast ? 4 : 2.5);
      m_context.StrokePath(path);
      // The arrowhead lies at the end where copying goes on: at the bottom pointing down when this
      // genome is left, at the top pointing up otherwise.
      const double tip = leavesThis ? m_layout.curveBottom : m_layout.curveTop;
      SetFill(colour);
      FillTriangle(CentreOf(1 - crossover.parent, crossover.to), tip, 5, leavesThis ? tip - 8 : tip + 8);
    }
    // Outside the condition above, so a random event is framed even when its curve is skipped. A
    // duplication marks the gene where the parent is left, a deletion the one where the other
    // parent is entered.
    if (crossover.event == RandomEvent::Duplication)
      DrawRandomEvent(crossover.parent, crossover.at, wxS("+1"), LegendItem::ExtraCopy);
    if (crossover.event == RandomEvent::Deletion)
      DrawRandomEvent(1 - crossover.parent, crossover.to, wxS("-1"), LegendItem::MissingGene);
  }

  void DrawRandomEvent(int parent, std::size_t position, const wxString& label, LegendItem item) {
    const wxColour colour = m_scene.highlighted == item ? m_highlight : GetItemColour(item);
    const double x = m_view.GetLeft(RowOf(parent, position));
    SetPen(colour, 2);
    m_context.DrawRectangle(x - 1, m_layout.stripTop[parent] - 1, m_markWidth + 2, kStrip + 2);
    m_context.SetFont(m_window.GetFont(), colour);
    m_context.DrawText(label, x + 3, parent == 0 ? m_layout.curveTop + 2 : m_layout.curveBottom - 18);
  }

  void DrawCopyCursor() {
    const OffspringGene& gene = m_playback.GetGenes()[m_playback.GetRevealedCount() - 1];
    const double x = m_view.GetLeft(RowOf(gene.parent, gene.position));
    SetPen(GetParentColour(gene.parent), 2);
    // Frames the gene in its parent's strip and the same row in the offspring strip, to show
    // source and destination together.
    for (const double top : {m_layout.stripTop[gene.parent], m_layout.offspringTop})
      m_context.DrawRectangle(x - 2, top - 2, m_markWidth + 4, kStrip + 4);
  }

  // Outlines of what is pointed at, here or in the legend.
  void DrawEmphasis() {
    SetPen(m_highlight, 1.5);
    const DiagramHit& hover = m_scene.hover;
    const LegendItem highlighted = m_scene.highlighted;
    const auto isHovered = [&](DiagramHitKind kind, int parent, std::size_t position) {
      return hover.kind == kind && hover.parent == parent &&
             hover.position == static_cast<std::ptrdiff_t>(position);
    };
    const auto outline = [&](double x, double top, double height) {
      m_context.DrawRectangle(x - 1, top - 1, m_markWidth + 2, height + 2);
    };
    // Looks up the risks again only if something could match, which spares ordinary paints a
    // second walk over the genes.
    if (highlighted != LegendItem::None || hover.kind == DiagramHitKind::RiskCell)
      ForEachGene([&](std::size_t row, int parent, std::size_t position) {
        const LegendItem risk = GetRiskLevel(m_analysis.FindPoint(parent, position));
        if ((risk != LegendItem::None && risk == highlighted) ||
            isHovered(DiagramHitKind::RiskCell, parent, position))
          outline(m_view.GetLeft(row), m_layout.riskTop[parent], kRisk);
      });
    for (const int parent : {0, 1})
      if (highlighted == GetParentItem(parent))
        m_context.DrawRectangle(m_layout.left, m_layout.stripTop[parent], m_layout.right - m_layout.left,
                                kStrip);

    if (highlighted != LegendItem::None || hover.kind == DiagramHitKind::OffspringCell)
      ForEachOffspringCell(
          [&](std::size_t index, const OffspringGene& gene, double x, const OffspringCell& cell) {
            // An item highlighted in the legend matches in all cells that have it. The pointer
            // matches one cell only, and there just the part it is on, stripe or remainder.
            const auto isMeant = [&](LegendItem item) {
              return highlighted == item ||
                     (hover.offspringGene == static_cast<std::ptrdiff_t>(index) && hover.item == item);
            };
            const double stripe = cell.GetStripeHeight();
            if (isMeant(GetParentItem(gene.parent))) outline(x, cell.top + cell.height - stripe, stripe);
            if (gene.extraCopy && isMeant(LegendItem::ExtraCopy)) outline(x, cell.top, cell.height - stripe);
          });
    ForEachMissingGene([&](int parent, std::size_t position, double x) {
      if (highlighted != LegendItem::MissingGene &&
          !isHovered(DiagramHitKind::MissingMarker, parent, position))
        return;
      wxGraphicsPath path = m_context.CreatePath();
      AddMissingMarker(path, x);
      m_context.StrokePath(path);
    });
  }

  // Members are initialised in the order of declaration. The span further down is computed from
  // the analysis, view and layout, so these references have to stay above it.
  wxGraphicsContext& m_context;
  const wxWindow& m_window;
  const DiagramScene& m_scene;
  const Analysis& m_analysis;
  const DiagramView& m_view;
  const DiagramLayout& m_layout;
  const OffspringPlayback& m_playback;
  const double m_markWidth;
  const double m_spanLeft, m_spanWidth;  // of the genes that can be seen
  // Read anew for each painter, so a change of the system colours shows with the next paint.
  const wxColour m_text = wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOWTEXT);
  const wxColour m_highlight = wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT);
};

}  // namespace

void PaintDiagram(wxGraphicsContext& context, const wxWindow& window, const DiagramScene& scene) {
  DiagramPainter(context, window, scene).Paint();
}
