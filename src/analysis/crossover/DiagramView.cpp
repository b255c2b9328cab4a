/*
 * Converts between x coordinates and gene rows for a diagram that can be zoomed and scrolled.
 * Changes to size, width or scroll position end in Clamp, which keeps them in range.
 */
#include "analysis/crossover/DiagramView.h"

#include <algorithm>
#include <cmath>

namespace Crossover {

namespace {

constexpr double kWidestGene = 28;
constexpr double kZoomStep = 1.2;

}  // namespace

// The right edge stays at least 1 past the left, however narrow the window.
DiagramLayout::DiagramLayout(int width, int height, double labelWidth)
    : left(labelWidth), right(std::max(width - 12.0, labelWidth + 1)), curveTop(36) {
  constexpr double kLeastCurveHeight = 48;
  curveBottom = std::max(height - 78.0, curveTop + kLeastCurveHeight);
  stripTop = {8, curveBottom + 8};
  riskTop = {30, curveBottom};
  offspringTop = curveBottom + 46;
}

double DiagramView::GetFittedWidth() const {
  return GetVisibleWidth() / static_cast<double>(std::max<std::size_t>(m_rowCount, 1));
}

void DiagramView::Clamp() {
  const double fitted = GetFittedWidth();
  // Genes never get narrower than the fitted width, and kWidestGene gives way when few rows need
  // wider ones.
  m_geneWidth = m_fitToWidth ? fitted : std::clamp(m_geneWidth, fitted, std::max(kWidestGene, fitted));
  m_scroll = std::clamp(m_scroll, 0.0, std::max(GetTotalWidth() - GetVisibleWidth(), 0.0));
  // The tolerance lets rounding errors still count as fitted, so zooming out fully follows later
  // size changes again.
  m_fitToWidth = m_geneWidth <= fitted * 1.0001;
}

void DiagramView::SetSize(int width, int height, double labelWidth) {
  m_layout = DiagramLayout(width, height, labelWidth);
  Clamp();
}

void DiagramView::ShowAll() {
  m_fitToWidth = true;
  m_scroll = 0;
  Clamp();
}

void DiagramView::ScrollTo(double position) {
  m_scroll = position;
  Clamp();
}

void DiagramView::Zoom(double x, double notches) {
  // Taken before the width changes, so that scrolling can bring the same spot back under the
  // pointer.
  const double row = (x - m_layout.left + m_scroll) / m_geneWidth;
  m_geneWidth *= std::pow(kZoomStep, notches);
  m_fitToWidth = false;
  Clamp();
  ScrollTo(row * m_geneWidth - (x - m_layout.left));
}

std::optional<std::size_t> DiagramView::FindRow(double x) const {
  const double row = (x - m_layout.left + m_scroll) / m_geneWidth;
  if (row < 0 || row >= static_cast<double>(m_rowCount)) return std::nullopt;
  return static_cast<std::size_t>(row);
}

std::size_t DiagramView::GetFirstRow() const {
  return static_cast<std::size_t>(std::max(m_scroll / m_geneWidth, 0.0));
}

std::size_t DiagramView::GetEndRow() const {
  // One row more than needed, limited to the row count.
  const double end = std::ceil((m_scroll + GetVisibleWidth()) / m_geneWidth) + 1;
  return std::min(m_rowCount, static_cast<std::size_t>(end));
}

}  // namespace Crossover
