#pragma once
#include <wx/dialog.h>

#include "analysis/crossover/FolderCheck.h"

class CrossoverWindow;
class DarkModeListCtrl;
class WrappedTextPanel;
class wxGauge;

// Checks the genome of a crossover window against every genome file of a folder.
class CrossoverFolderDialog : public wxDialog {
 public:
  static constexpr const char* kCannotCheck =
      "This genome can't be checked right now because it can't be saved in the form the game reads.";

  CrossoverFolderDialog(CrossoverWindow& window, const wxString& folder);

  void Start();  // anew, with the genome as it is now

 private:
  void AddControls();
  void Stop();
  void TakeResult(std::size_t file, Crossover::FileResult result);
  void FillRow(long row);
  void Sort();
  void FitColumns();
  void ShowSummary();
  void UsePartner(long row);

  CrossoverWindow& m_window;
  const wxString m_folder;
  Crossover::FolderRun m_run;
  int m_runNumber = 0;
  std::vector<std::size_t> m_rows;  // the file that each row shows
  int m_sortColumn = -1;
  bool m_sortAscending = false;
  BackgroundJobOwner m_check;

  WrappedTextPanel* m_heading = nullptr;
  WrappedTextPanel* m_summary = nullptr;
  wxGauge* m_gauge = nullptr;
  wxWindow* m_stopButton = nullptr;
  DarkModeListCtrl* m_list = nullptr;
};
