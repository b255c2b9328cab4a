#pragma once
#include <wx/panel.h>

#include <functional>
#include <vector>

#include "analysis/PartnerSource.h"

class PanelHost;
class wxButton;
class wxStaticText;

// The buttons of the start page that compare and cross two genomes, and below them the names of the two: what
// is selected on the page, with the open genome before it. What is missing is asked for.
class GenomePairButtons : public wxPanel {
 public:
  // Gives what is selected; Kind::None for a genome that can't be found.
  GenomePairButtons(wxWindow* parent, std::function<std::vector<PartnerSource>()> getSelected);

  void OnSelectionChanged() { m_isOutdated = true; }

 private:
  struct Analysis;
  static const Analysis kAnalyses[2];

  void UpdateLabels();
  void Start(const Analysis& analysis);
  PanelHost* FindHostWithGenome();
  bool AskForGenome(const wxString& title, std::vector<PartnerSource>& sources);

  const std::function<std::vector<PartnerSource>()> m_getSelected;
  std::vector<PartnerSource> m_selected;
  bool m_isOutdated = true;
  wxButton* m_buttons[2]{};
  wxStaticText* m_names[2]{};
};
