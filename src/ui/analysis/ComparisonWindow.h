#pragma once
#include <wx/frame.h>

#include <array>
#include <memory>

#include "analysis/comparison/FilteredDifferences.h"
#include "ui/analysis/ComparisonSide.h"

class ComparisonDetailsView;
class ComparisonSummaryView;
class wxButton;
class wxNotebook;
class wxSizer;

// Two genomes side by side: a snapshot of open genomes or files, with ways to their genes.
class ComparisonWindow : public wxFrame {
 public:
  ComparisonWindow();

  enum class Outcome { Done, Failed, DifferentGames };
  // Loads both genomes and shows where they differ. When that isn't possible the user has been told why, and
  // everything stays as it was.
  Outcome Compare(std::array<ComparisonSide, 2> sides);

 private:
  void MakeMenus();
  wxSizer* MakeToolbar(wxWindow* parent);
  void UpdateControls();
  void UpdateStatusBar();
  void SetFilter(const wxCommandEvent& event);
  void RefreshResults();

  const GeneDifference* GetCurrentGene() const;
  void ShowGene(std::size_t side, const GeneDifference& gene);
  void ShowGeneMenu(const GeneDifference& gene);
  void OpenSide(std::size_t side);
  void AttachCaptions(std::size_t side);
  void ClearCaptionOverrides();
  void ExportReport(bool asHtml);

  std::array<ComparisonSide, 2> m_sides;       // left, right
  std::shared_ptr<ComparisonResult> m_result;  // null before the first comparison
  ComparisonFilter m_filter;

  std::array<wxButton*, 2> m_showButtons{};
  wxNotebook* m_pages = nullptr;
  ComparisonSummaryView* m_summary = nullptr;
  ComparisonDetailsView* m_details = nullptr;
};

// Compares two genomes, each from a file or a main window, in a new window.
void ShowComparison(const PartnerSource& left, const PartnerSource& right);
