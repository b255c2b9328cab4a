#pragma once
#include <wx/timer.h>
#include <wx/weakref.h>

#include <memory>
#include <optional>
#include <random>

#include "analysis/crossover/CrossoverTexts.h"
#include "ui/analysis/AnalysedGenome.h"
#include "ui/panels/GenomeWindow.h"
#include "utils/BackgroundThread.h"

class CrossoverDiagram;
class CrossoverLegend;
class LinkPanel;
class WrappedTextPanel;
class wxCheckBox;

// Shows what breeding a genome ("this genome") with a partner gives. With a main window it follows the genome
// there; without one it has read the genome from a file.
class CrossoverWindow : public GenomeWindow<wxFrame> {
 public:
  explicit CrossoverWindow(PanelHost* host);

  bool FollowsHost() const override { return true; }

  // False, after a message where that helps, when the genome can't be read; the old one then stays.
  bool SetPartner(PartnerSource source);
  bool LoadThisGenome(PartnerSource source);  // only without a main window
  void RunAnalysis(bool showAll);

  // Checks the genome again if it has changed since. False when there is nothing that could be bred.
  bool BringUpToDate();
  // After that.
  const Crossover::Strand& GetStrand() const { return m_sides[0].strand; }
  Crossover::SimulationOptions GetOptions() const;
  wxString GetThisGenomeName() const;

 protected:
  void OnGenomeChanged() override;

 private:
  // Controls
  wxSizer* MakeToolbar(wxWindow* parent);
  wxWindow* MakeDiagramPane(wxWindow* parent);
  void UpdateTitle();
  void UpdateControls();
  void ShowSummary(std::vector<wxString> paragraphs);
  void SelectLink(int link);

  // The check
  const Genome* GetCheckedGenome() const { return GetHost() ? GetGenome() : m_ownGenome.get(); }
  bool IsOutdated() const;
  void ClearAnalysis(const wxString& message);
  void StartSimulation(bool keepSummary);
  void ShowStatistics(const Crossover::SimulationStats& stats);
  int FindSameLink(const Crossover::Analysis& before, int link) const;
  void Breed();
  void CompareParents();

  // The partner
  void RefreshPartnerChoices();
  void OnPartnerChoice();
  void ChoosePartnerFile();
  void Reload();
  std::unique_ptr<Genome> LoadGenome(PartnerSource& source);
  bool UsePartner(const Genome& genome, PartnerSource source, const wxString& label);
  void ShowMessage(const wxString& text, long icon);
  void OpenGene(int parent, std::size_t position);
  void CompareFolder();
  wxString FindGeneticsFolder() const;

  std::unique_ptr<Genome> m_ownGenome;
  AnalysedGenome m_ownOrigin;
  AnalysedGenome m_partner;
  wxString m_partnerLabel;
  std::vector<PartnerSource> m_partnerEntries;  // by item of the selector
  wxString m_lastFolder;

  std::array<Crossover::Side, 2> m_sides;
  bool m_isBuilt = false;                                  // this genome has a strand
  std::pair<std::uint64_t, std::uint64_t> m_checkedState;  // the genome and its count of changes
  std::shared_ptr<const Crossover::Analysis> m_analysis;
  BackgroundJobOwner m_simulation;  // must end with this window
  std::optional<std::mt19937> m_random;
  bool m_randomEvents = true;
  bool m_communityEdition = false;
  bool m_hasFocus = false;  // or had it already
  wxTimer m_refreshTimer;
  wxTimer m_noticeTimer;  // until the summary says that the figures take a while

  wxWindow* m_partnerChoice = nullptr;
  wxWindow* m_fileButton = nullptr;
  wxWindow* m_reloadButton = nullptr;
  wxWindow* m_breedButton = nullptr;
  wxWindow* m_parentsButton = nullptr;
  wxCheckBox* m_randomEventsBox = nullptr;
  wxCheckBox* m_communityEditionBox = nullptr;
  WrappedTextPanel* m_summary = nullptr;
  CrossoverDiagram* m_diagram = nullptr;
  WrappedTextPanel* m_offspringText = nullptr;
  CrossoverLegend* m_legend = nullptr;
  LinkPanel* m_linkPanel = nullptr;
  wxWeakRef<wxWindow> m_folderDialog;
};

// Shows the crossover window of a main window with a genome, and takes the partner if one is given.
void ShowCrossoverWindow(PanelHost& host, const PartnerSource& partner = {});
// The same for two files, without a main window.
void ShowCrossoverOfFiles(const PartnerSource& thisGenome, const PartnerSource& partner);
