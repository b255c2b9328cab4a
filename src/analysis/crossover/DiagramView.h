#pragma once
#include <array>
#include <cstddef>
#include <optional>

namespace Crossover {

// Where the bands of the diagram lie, in pixels: from the top this genome's strip, its risk strip, the
// curves, the partner's risk strip, the partner's strip and the offspring.
struct DiagramLayout {
  static constexpr double kStripHeight = 20;  // also of the offspring
  static constexpr double kRiskHeight = 6;

  DiagramLayout() : DiagramLayout(0, 0, 0) {}
  DiagramLayout(int width, int height, double labelWidth);

  double left, right;
  double curveTop, curveBottom;
  std::array<double, 2> stripTop, riskTop;  // by parent
  double offspringTop;
};

// What a window shows of the rows of an alignment, side by side.
class DiagramView {
 public:
  void SetRowCount(std::size_t count) { m_rowCount = count; }
  void SetSize(int width, int height, double labelWidth);
  void ShowAll();

  void ScrollTo(double position);
  void ScrollBy(double distance) { ScrollTo(m_scroll + distance); }
  void Zoom(double x, double notches);  // the row at x stays there

  const DiagramLayout& GetLayout() const { return m_layout; }
  double GetGeneWidth() const { return m_geneWidth; }
  double GetScroll() const { return m_scroll; }
  double GetVisibleWidth() const { return m_layout.right - m_layout.left; }
  double GetTotalWidth() const { return static_cast<double>(m_rowCount) * m_geneWidth; }
  bool NeedsScrollbar() const { return !m_fitToWidth && GetTotalWidth() > GetVisibleWidth(); }

  double GetLeft(std::size_t row) const {
    return m_layout.left + static_cast<double>(row) * m_geneWidth - m_scroll;
  }
  double GetCentre(std::size_t row) const { return GetLeft(row) + m_geneWidth / 2; }
  std::optional<std::size_t> FindRow(double x) const;
  // Those that can be seen, the last one excluded.
  std::size_t GetFirstRow() const;
  std::size_t GetEndRow() const;

 private:
  double GetFittedWidth() const;
  void Clamp();

  DiagramLayout m_layout;
  std::size_t m_rowCount = 0;
  double m_geneWidth = 1;
  double m_scroll = 0;
  bool m_fitToWidth = true;
};

}  // namespace Crossover
