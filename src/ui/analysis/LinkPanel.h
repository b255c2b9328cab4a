#pragma once
#include <wx/splitter.h>

#include <functional>
#include <memory>

#include "analysis/crossover/CrossoverTexts.h"
#include "analysis/crossover/LinkOrder.h"

class DarkModeListCtrl;
class WrappedTextPanel;
class wxScrolledWindow;

// The lower half of the crossover window: the genes that stand out of order, and what a crossover at the
// selected one does.
class LinkPanel : public wxSplitterWindow {
 public:
  explicit LinkPanel(wxWindow* parent);

  std::function<void(int link)> onLinkSelected;  // by the user; -1: none
  std::function<void(int parent, std::size_t position)> onOpenGene;

  // Without an analysis the panel is empty. Until the statistics come there are no percentages.
  void SetAnalysis(std::shared_ptr<const Crossover::Analysis> analysis, CrossoverTextUtils::Rows rows);
  void SetStatistics(const Crossover::SimulationStats& stats);
  void SelectLink(int link);
  int GetFirstLink() const { return m_links.empty() ? -1 : static_cast<int>(m_links.front()); }

 private:
  wxWindow* MakeLinkList();
  wxWindow* MakeDetails();
  void PopulateLinkList();
  void ShowDetails(int link);
  std::string GetLinkCell(std::size_t row, int column) const;
  std::string GetEffectCell(std::size_t row, int column) const;
  void LayoutDetails();
  void FitColumns();
  void OnLinkDeselected();
  void ShowLinkMenu(long row);
  void ShowEffectMenu(long row);
  // The genes' positions in this genome and in the partner; -1 where there is none.
  void ShowOpenGeneMenu(wxWindow& list, std::array<std::ptrdiff_t, 2> positions);
  std::ptrdiff_t FindFirstPosition(int parent, std::size_t key) const;

  std::shared_ptr<const Crossover::Analysis> m_analysis;
  CrossoverTextUtils::Rows m_rows;
  std::vector<int> m_linkCounts;  // empty without statistics
  int m_simulationCount = 0;
  Crossover::LinkSort m_sort;
  std::vector<std::size_t> m_links;                      // by row
  std::vector<CrossoverTextUtils::EffectRow> m_effects;  // by row
  int m_selectedLink = -1;
  bool m_isUpdating = false;  // the panel itself changes the list

  DarkModeListCtrl* m_linkList = nullptr;
  DarkModeListCtrl* m_effectList = nullptr;
  wxScrolledWindow* m_details = nullptr;
  WrappedTextPanel* m_report = nullptr;
};
