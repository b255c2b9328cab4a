/*
 * Ties the diagram, the link panel, the legend and the summary to one analysis of two genomes.
 * RunAnalysis is the centre: it drops whatever is still pending, rebuilds the own side, analyses
 * it against the partner, hands the result to the views and starts the simulation for the
 * statistics. Edits to the same genome reach it through a timer, and BringUpToDate runs it at once
 * for callers that can't wait. When no analysis is possible, ClearAnalysis empties the views and
 * gives the reason. m_checkedState records which genome, at which change count, the last run
 * looked at.
 */
#include "ui/analysis/CrossoverWindow.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/display.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/splitter.h>
#include <wx/stattext.h>
#include <wx/utils.h>

#include <algorithm>
#include <chrono>
#include <utility>

#include "ui/analysis/CrossoverDiagram.h"
#include "ui/analysis/CrossoverLegend.h"
#include "ui/analysis/LinkPanel.h"
#include "ui/analysis/ParentMatchesWindow.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WrappedTextPanel.h"

using namespace Crossover;
using namespace CrossoverTextUtils;

namespace {

constexpr int kGap = 8;
constexpr int kRefreshDelay = 350;  // milliseconds, for edits that come in a row

// How long the first offspring may take before the others are left to a thread, so that no edit waits.
constexpr int kFirstOffspring = 100;
constexpr std::chrono::milliseconds kPatience(1);

constexpr int kNoticeDelay = 300;  // milliseconds; most figures are there before, and the text would only flash
constexpr const wchar_t* kSimulating = L"Simulating offspring...";

}  // namespace

CrossoverWindow::CrossoverWindow(PanelHost* host) : GenomeWindow(host, wxS("Crossover analysis")) {
  auto* panel = new wxPanel(this);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(MakeToolbar(panel), 0, wxEXPAND | wxALL, FromDIP(kGap));
  m_summary = new WrappedTextPanel(panel);
  layout->Add(m_summary, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(kGap));
  auto* splitter =
      new wxSplitterWindow(panel, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxSP_3DSASH | wxSP_LIVE_UPDATE);
  splitter->SetMinimumPaneSize(FromDIP(180));
  wxWindow* diagram = MakeDiagramPane(splitter);
  m_linkPanel = new LinkPanel(splitter);
  splitter->SplitHorizontally(diagram, m_linkPanel, FromDIP(380));
  layout->Add(splitter, 1, wxEXPAND);
  panel->SetSizer(layout);

  // The diagram and the link panel report selections to each other, and the diagram and the legend
  // do the same with the item under the pointer.
  m_diagram->onLinkSelected = [this](int link) { m_linkPanel->SelectLink(link); };
  m_diagram->onOpenGene = [this](int parent, std::size_t position) {
    const int gene = m_analysis->strands[parent].pieces[position].geneIndex;
    // The gene's index holds just for the genome as it was analysed, so nothing opens while an
    // edit is waiting to be taken in.
    if (parent != 0 || gene < 0 || !GetHost() || IsOutdated()) return;
    GetHost()->GoToGene(static_cast<std::size_t>(gene));
    GetHost()->GetWindow()->Raise();
  };
  m_diagram->onHoverItem = [this](LegendItem item) { m_legend->SetHighlightedItem(item); };
  m_diagram->onCrossoverReached = [this](std::size_t crossover) {
    const Offspring& offspring = m_diagram->GetPlayback().GetOffspring();
    m_offspringText->SetText(ToWx(DescribeOffspringCrossover(*m_analysis, offspring.crossovers[crossover])));
  };
  // The totals take the place of the text about the last crossover.
  m_diagram->onAnimationFinished = [this] {
    m_offspringText->SetText(ToWx(SummarizeOffspring(*m_analysis, m_diagram->GetPlayback().GetOffspring(),
                                                     GetOptions().communityEdition)));
  };
  m_legend->onHoverItem = [this](LegendItem item) { m_diagram->SetHighlightedItem(item); };
  m_linkPanel->onLinkSelected = [this](int link) { m_diagram->SetSelectedLink(link); };
  m_linkPanel->onOpenGene = [this](int parent, std::size_t position) { OpenGene(parent, position); };

  // False keeps the zoom and the scroll position while the user is editing.
  m_refreshTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { RunAnalysis(false); });
  m_noticeTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { ShowSummary({kSimulating}); });
  // Other windows may have opened, closed or changed their genome while this one was in the
  // background.
  Bind(wxEVT_ACTIVATE, [this](wxActivateEvent& event) {
    event.Skip();
    if (event.GetActive() && IsOpen()) RefreshPartnerChoices();
  });
  Bind(wxEVT_IDLE, [this](wxIdleEvent& event) {  // the genome may have been saved under another name
    event.Skip();
    UpdateTitle();
    // Before the window is active nothing keeps the focus, and keys get lost.
    if (!m_hasFocus && IsActive()) {
      m_hasFocus = true;
      m_fileButton->SetFocus();
    }
  });

  const wxSize screen = wxDisplay(this).GetClientArea().GetSize();
  wxSize size = FromDIP(wxSize(1180, 880));
  // Each side is cut to the screen on its own: on a usable area of 1024 by 768 both shrink, on one
  // of 1920 by 800 just the height does.
  size.DecTo(screen);
  SetSize(size);
  CentreOnScreen();
  UpdateTitle();
  RefreshPartnerChoices();
  // Without a host there is no genome yet; ShowCrossoverOfFiles loads one and sees to the
  // analysis.
  if (host) RunAnalysis(true);
}

wxSizer* CrossoverWindow::MakeToolbar(wxWindow* parent) {
  constexpr int kCentred = wxALIGN_CENTRE_VERTICAL;
  auto* genomes = new wxBoxSizer(wxHORIZONTAL);
  auto* breeding = new wxBoxSizer(wxHORIZONTAL);
  const auto addButton = [&](wxSizer& row, const wxString& label, const wxString& tip,
                             void (CrossoverWindow::*action)()) {
    auto* button = new wxButton(parent, wxID_ANY, label);
    button->SetToolTip(tip);
    button->Bind(wxEVT_BUTTON, [this, action](wxCommandEvent&) { (this->*action)(); });
    row.Add(button, 0, kCentred | wxLEFT, FromDIP(kGap));
    return button;
  };
  const auto addOption = [&](const wxString& label, const wxString& tip, bool& value) {
    auto* box = new wxCheckBox(parent, wxID_ANY, label);
    box->SetToolTip(tip);
    // `value` refers to a member of this window, so the handler may write to it long after
    // MakeToolbar has returned.
    box->Bind(wxEVT_CHECKBOX, [this, &value](wxCommandEvent& event) {
      value = event.IsChecked();
      // The next offspring is bred from a new seed, not from the sequence begun under the old
      // options.
      m_random.reset();
      RunAnalysis(false);
    });
    breeding->Add(box, 0, kCentred | wxRIGHT, FromDIP(2 * kGap));
    return box;
  };

  genomes->Add(new wxStaticText(parent, wxID_ANY, wxS("Partner:")), 0, kCentred | wxRIGHT, FromDIP(kGap));
  m_partnerChoice = CreateChoiceControl(parent, wxID_ANY, {});
  m_partnerChoice->SetMinSize(FromDIP(wxSize(180, -1)));
  m_partnerChoice->SetToolTip(wxS("Choose an open genome or a file to breed with this genome."));
  BindChoice(m_partnerChoice, [this](wxCommandEvent&) { OnPartnerChoice(); });
  genomes->Add(m_partnerChoice, 1, kCentred);
  m_fileButton = addButton(*genomes, wxS("Choose File..."), wxS("Choose a partner genome file."),
                           &CrossoverWindow::ChoosePartnerFile);
  m_reloadButton =
      addButton(*genomes, wxS("Reload"), wxS("Refresh the partner from its file or open window."),
                &CrossoverWindow::Reload);
  addButton(*genomes, wxS("Compare Folder..."), wxS("Compare this genome with every .gen file in a folder."),
            &CrossoverWindow::CompareFolder);
  m_parentsButton =
      addButton(*genomes, wxS("Parent Matches..."),
                wxS("Compare this genome with its recorded parents when both genome files are available."),
                &CrossoverWindow::CompareParents);
  // UpdateControls shows the button once the host's genome turns out to have a file for a parent.
  m_parentsButton->Hide();

  m_randomEventsBox = addOption(wxS("Include random gene deletions and duplications"),
                                wxS("In C1, C2, and C3/DS, each crossover has a 1 in 81 chance of attempting "
                                    "a deletion or duplication. Gene "
                                    "flags decide whether the selected event is allowed."),
                                m_randomEvents);
  m_communityEditionBox = addOption(wxS("C2 Community Edition"),
                                    wxS("Stock C2 gives an offspring's genome 50,000 bytes of room beyond "
                                        "its longer parent, and copying more "
                                        "writes past it. The C2 Community Edition gives 15,000,000 bytes."),
                                    m_communityEdition);
  breeding->AddStretchSpacer();
  m_breedButton = addButton(*breeding, wxS("Breed"),
                            wxS("Simulate one offspring and show which parent supplied each gene."),
                            &CrossoverWindow::Breed);

  auto* rows = new wxBoxSizer(wxVERTICAL);
  rows->Add(genomes, 0, wxEXPAND | wxBOTTOM, FromDIP(kGap));
  rows->Add(breeding, 0, wxEXPAND);
  return rows;
}

wxWindow* CrossoverWindow::MakeDiagramPane(wxWindow* parent) {
  auto* pane = new wxPanel(parent);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  m_diagram = new CrossoverDiagram(pane);
  m_offspringText = new WrappedTextPanel(pane);
  m_legend = new CrossoverLegend(pane);
  // The diagram takes all spare height; the text and the legend get what they ask for.
  layout->Add(m_diagram, 1, wxEXPAND);
  layout->Add(m_offspringText, 0, wxEXPAND | wxLEFT | wxRIGHT | wxTOP, FromDIP(kGap));
  layout->Add(m_legend, 0, wxEXPAND | wxALL, FromDIP(kGap));
  pane->SetSizer(layout);
  return pane;
}

wxString CrossoverWindow::GetThisGenomeName() const {
  if (GetHost()) {
    const wxString path = GetHost()->GetGenomePath();
    return path.empty() ? wxString(wxS("Untitled genome")) : wxFileName(path).GetFullName();
  }
  const GenomeSource& file = m_ownOrigin.source.file;
  if (file.IsUntitled()) return wxS("This genome");
  const wxString name = wxFileName(ToWx(file.path)).GetFullName();
  return file.genomeName.empty() ? name : name + wxS(" (") + ToWx(file.genomeName) + wxS(")");
}

void CrossoverWindow::UpdateTitle() {
  const wxString title = wxS("Crossover analysis - ") + GetThisGenomeName();
  // This is called on every idle event, so the title is set only when it differs.
  if (GetTitle() != title) SetTitle(title);
}

// The game is known just while the own side is built. Before that, or after a failure, the
// defaults have to do.
SimulationOptions CrossoverWindow::GetOptions() const {
  return m_isBuilt ? MakeSimulationOptions(GetStrand().game, m_randomEvents, m_communityEdition)
                   : SimulationOptions();
}

void CrossoverWindow::UpdateControls() {
  // Without a usable genome the game counts as 0, which disables both options.
  const int game = m_isBuilt ? GetStrand().game : 0;
  m_breedButton->Enable(m_analysis != nullptr);
  m_reloadButton->Enable(m_partner.source.kind != PartnerSource::Kind::None || m_ownGenome);
  const bool hasRandomEvents = game >= 1 && game <= 3;
  m_randomEventsBox->Enable(hasRandomEvents);
  // The box looks unticked for a game without random events, but m_randomEvents keeps the user's
  // choice for the next genome that has them. SetValue sends no event, so this starts no new
  // analysis.
  m_randomEventsBox->SetValue(hasRandomEvents && m_randomEvents);
  m_communityEditionBox->Enable(game == 2);
  m_communityEditionBox->SetValue(m_communityEdition);
  const bool hasParents = GetHost() && !FindParentFiles(*GetHost())[0].empty();
  // Show returns true only if the visibility changed, which saves needless layouts.
  if (m_parentsButton->Show(hasParents)) m_parentsButton->GetParent()->Layout();
}

void CrossoverWindow::ShowSummary(std::vector<wxString> paragraphs) {
  std::vector<WrappedTextPanel::Segment> segments;
  for (wxString& text : paragraphs) {
    // The list is still empty for the first paragraph alone, which makes that one the headline.
    const bool isHeadline = segments.empty();
    segments.push_back({std::move(text), isHeadline, false, isHeadline ? 1.15 : 1.0});
  }
  m_summary->SetSegments(std::move(segments));
}

void CrossoverWindow::SelectLink(int link) {
  m_diagram->SetSelectedLink(link);
  m_linkPanel->SelectLink(link);
}

bool CrossoverWindow::IsOutdated() const {
  // The id tells genomes apart and the count tells the states of one genome apart; having no
  // genome counts as a pair of zeros.
  const Genome* genome = GetCheckedGenome();
  return m_checkedState != (genome ? std::pair(genome->GetGenomeId(), genome->GetChangeCount())
                                   : std::pair<std::uint64_t, std::uint64_t>());
}

void CrossoverWindow::OnGenomeChanged() {
  if (!IsOutdated()) return;
  const Genome* genome = GetCheckedGenome();
  // Edits to the same genome restart the timer, so a burst leads to one run: with edits at 0, 200
  // and 400 ms it comes at about 750 ms. Another genome is analysed at once and fitted into the
  // window.
  if (genome && genome->GetGenomeId() == m_checkedState.first)
    m_refreshTimer.StartOnce(kRefreshDelay);
  else
    RunAnalysis(true);
}

// Returns whether the own genome could be built, not whether there is an analysis: it is true
// without a partner too, which is enough for the folder check.
bool CrossoverWindow::BringUpToDate() {
  if (IsOutdated()) RunAnalysis(false);
  return m_isBuilt;
}

// m_isBuilt and m_checkedState are left alone, so the options still follow the game of the own
// genome when just the partner is missing or doesn't fit.
void CrossoverWindow::ClearAnalysis(const wxString& message) {
  m_analysis.reset();
  m_diagram->Clear();
  m_linkPanel->SetAnalysis(nullptr, {});
  ShowSummary({message});
  m_offspringText->SetText({});
  m_legend->Hide();
  m_legend->GetParent()->Layout();
  UpdateControls();
}

void CrossoverWindow::RunAnalysis(bool showAll) {
  // Whatever an earlier run left pending is stopped first: a refresh that this run makes needless,
  // a notice that would cover the new summary, and a simulation of the old analysis.
  m_refreshTimer.Stop();
  m_noticeTimer.Stop();
  m_simulation.Stop();
  m_isBuilt = false;
  const Genome* genome = GetCheckedGenome();
  // Recorded before anything can fail, so that a genome that can't be built isn't tried again
  // until it changes.
  m_checkedState = genome ? std::pair(genome->GetGenomeId(), genome->GetChangeCount())
                          : std::pair<std::uint64_t, std::uint64_t>();
  if (!genome) return ClearAnalysis(wxS("This window has no genome to check."));
  std::string error;
  // The own side is built before the partner is looked at, because the folder check and the
  // options need it even without one.
  m_isBuilt = BuildSide(*genome, m_sides[0], error);
  if (!m_isBuilt) return ClearAnalysis(ToWx(error));
  if (m_partner.source.kind == PartnerSource::Kind::None)
    return ClearAnalysis(wxS("Choose a second genome to run the crossover check."));
  const auto& [own, partner] = m_sides;
  if (own.strand.game != partner.strand.game)
    return ClearAnalysis(ToWx("This genome is from " + GetGameDisplayName(own.strand.game) +
                              "; the partner is from " + GetGameDisplayName(partner.strand.game) +
                              ". Choose two genomes from the same game."));

  const wxBusyCursor busy;
  // The old analysis and the selection are fetched before the views get the new one. The shared
  // pointer keeps the old links alive for FindSameLink.
  const auto before = m_analysis;
  const int selected = m_diagram->GetSelectedLink();
  m_analysis = Analyse(own.strand, partner.strand, error);
  if (!m_analysis) return ClearAnalysis(ToWx(error));
  m_diagram->SetAnalysis(m_analysis, {own.rows, partner.rows}, showAll);
  m_linkPanel->SetAnalysis(m_analysis, {own.rows, partner.rows});
  m_offspringText->SetText({});
  m_legend->Show();
  m_legend->GetParent()->Layout();
  // The old figures may stay for a moment after an edit or a change of options. If the previous
  // run ended in ClearAnalysis, `before` is null and there are none to keep.
  StartSimulation(before && !showAll);
  const int same = before && selected >= 0 ? FindSameLink(*before, selected) : -1;
  // When the selected link is gone or no longer out of order, the first link of the panel takes
  // its place.
  SelectLink(same >= 0 ? same : m_linkPanel->GetFirstLink());
  UpdateControls();
}

// The link with the same key, counted among all with that key; -1 when it isn't out of order any more.
int CrossoverWindow::FindSameLink(const Analysis& before, int link) const {
  // Links hold indexes into the key table of their own analysis, so the keys themselves are
  // compared.
  const GeneKey key = before.keys[before.links[static_cast<std::size_t>(link)].key];
  auto occurrence = std::count_if(before.links.begin(), before.links.begin() + link,
                                  [&](const Link& other) { return before.keys[other.key] == key; });
  for (std::size_t i = 0; i < m_analysis->links.size(); ++i) {
    // The count goes down only on links with the right key. For the third link with a key it
    // starts at 2: the first match lowers it to 1, the second to 0, and the third is taken.
    if (m_analysis->keys[m_analysis->links[i].key] != key || occurrence-- > 0) continue;
    return m_analysis->links[i].crossed ? static_cast<int>(i) : -1;
  }
  return -1;
}

// `keepSummary`: the old one is still about the same parents.
void CrossoverWindow::StartSimulation(bool keepSummary) {
  const auto run = std::make_shared<SimulationRun>(m_analysis, GetOptions());
  const auto start = std::chrono::steady_clock::now();
  // This first batch runs here and is timed. If it stays within kPatience the rest is finished
  // here too, without a thread or a notice.
  run->Simulate(kFirstOffspring);
  if (std::chrono::steady_clock::now() - start > kPatience) {
    // The old summary stays up until the delay is over; ShowStatistics stops the timer if the
    // figures arrive sooner.
    if (keepSummary)
      m_noticeTimer.StartOnce(kNoticeDelay);
    else
      ShowSummary({kSimulating});
    const auto job = m_simulation.Begin();
    const auto show = [this, run, analysis = m_analysis] {
      // Figures of an analysis that has since been replaced are dropped. Holding the old pointer
      // also keeps its address from being used again, so comparing the pointers is enough.
      if (analysis == m_analysis) ShowStatistics(run->GetStats());
    };
    const bool started = RunInBackground([this, job, run, show] {
      // The token lets m_simulation.Stop() end the work early. Only `show`, posted through
      // CallAfter, touches the window.
      run->Finish(job->GetToken());
      job->ReportBack([&] { CallAfter(show); });
    });
    if (started) return;
  }
  // Reached when the first batch was quick or when no thread could be started; the user then waits
  // for the rest.
  run->Finish();
  ShowStatistics(run->GetStats());
}

void CrossoverWindow::ShowStatistics(const SimulationStats& stats) {
  // Otherwise a late notice would overwrite the figures.
  m_noticeTimer.Stop();
  const Summary summary = SummarizeSimulations(*m_analysis, stats, GetOptions());
  ShowSummary({ToWx(summary.headline), ToWx(summary.explanation), ToWx(summary.details)});
  m_linkPanel->SetStatistics(stats);
}

void CrossoverWindow::CompareParents() {
  // The host can be taken for granted, as UpdateControls shows the button only when there is one.
  ShowParentMatches(*GetHost(), this);
}

void CrossoverWindow::Breed() {
  // An edit may still be waiting for the refresh timer, and the offspring should come from the
  // genome as it is now.
  BringUpToDate();
  if (!m_analysis) return;
  // Seeded once and then carried on, so that repeated clicks give different offspring.
  if (!m_random) m_random.emplace(std::random_device()());
  // Stays until the diagram reports a crossover or the end of the animation.
  m_offspringText->SetText(kSimulating);
  m_diagram->ShowOffspring(SimulateOffspring(*m_analysis, *m_random, GetOptions()));
}

void ShowCrossoverWindow(PanelHost& host, const PartnerSource& partner) {
  if (!host.GetGenome()) {
    wxMessageBox(wxS("Open a genome to run a crossover check."), wxS("No Genome Loaded"),
                 wxOK | wxICON_INFORMATION, host.GetWindow());
    return;
  }
  auto& window = ShowGenomeWindow<CrossoverWindow>(host);
  // Without a partner given, the window keeps the one it has.
  if (partner.kind != PartnerSource::Kind::None) window.SetPartner(partner);
}

void ShowCrossoverOfFiles(const PartnerSource& thisGenome, const PartnerSource& partner) {
  auto* window = new CrossoverWindow(nullptr);
  // The window is shown before loading, since the loads may open dialogs and messages on top of
  // it.
  window->BringToFront();
  window->LoadThisGenome(thisGenome);
  // SetPartner runs the analysis when it succeeds; otherwise this run fills the window with the
  // reason why there is none.
  if (!window->SetPartner(partner)) window->RunAnalysis(true);
}
