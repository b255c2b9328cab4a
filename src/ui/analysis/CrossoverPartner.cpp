/*
 * Finds, loads and describes the two genomes that are compared. A partner from the list, the file
 * dialog, the folder check or a reload goes through SetPartner, which loads a file or looks up an
 * open window and passes the genome to UsePartner; that one stores the result, refreshes the list
 * and runs the analysis. LoadThisGenome does the loading for a window that owns its genome, but
 * leaves the analysis to its caller. A failed or cancelled load keeps what was there before.
 */
#include <wx/dirdlg.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>

#include <algorithm>
#include <utility>

#include "analysis/GenomeFingerprint.h"
#include "ui/analysis/CrossoverFolderDialog.h"
#include "ui/analysis/CrossoverWindow.h"
#include "ui/panels/GenomeFileDialogs.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/SelectGenomeFileDialog.h"
#include "ui/widgets/ToWx.h"

// The genomes that the crossover window works with: where they come from, and the way back to their genes.

using namespace Crossover;

namespace {

wxString DescribeFile(const GenomeSource& file) {
  const wxString name = wxFileName(ToWx(file.path)).GetFullName();
  return file.genomeName.empty() ? name : name + wxS(" (") + ToWx(file.genomeName) + wxS(")");
}

wxString DescribeWindow(const PanelHost& window) {
  const wxString path = window.GetGenomePath();
  return wxString::Format(wxS("Window %d: "), window.GetWindowNumber()) +
         (path.empty() ? wxString(wxS("Untitled genome")) : wxFileName(path).GetFullName());
}

}  // namespace

void CrossoverWindow::ShowMessage(const wxString& text, long icon) {
  wxMessageBox(text, wxS("Crossover analysis"), wxOK | icon, this);
}

// Rebuilds the list of partners. m_partnerEntries runs parallel to the labels, because
// OnPartnerChoice uses the selected index to look up the source.
void CrossoverWindow::RefreshPartnerChoices() {
  using Kind = PartnerSource::Kind;
  std::vector<PartnerSource> entries;
  wxArrayString labels;
  int selected = -1;
  const auto add = [&](const PartnerSource& source, const wxString& label) {
    const bool isPartner = source.IsSame(m_partner.source);
    if (isPartner) selected = static_cast<int>(entries.size());
    // The window may show another genome by now; the result is still about the one that was read.
    labels.push_back(isPartner && source.kind == Kind::Window ? m_partnerLabel : label);
    entries.push_back(source);
  };
  if (m_partner.source.kind == Kind::None) add({}, wxS("(No partner chosen)"));
  if (m_partner.source.kind == Kind::File) add(m_partner.source, m_partnerLabel);
  // The window's own genome is left out, and so are windows without a genome.
  for (PanelHost* window : GetMainWindows())
    if (window != GetHost() && window->GetGenome())
      add({.kind = Kind::Window, .windowNumber = window->GetWindowNumber()}, DescribeWindow(*window));
  // The partner's window has closed or lost its genome. Its entry is kept, since the analysis
  // shown is still about it.
  if (selected < 0) {
    selected = static_cast<int>(entries.size());
    entries.push_back(m_partner.source);
    labels.push_back(m_partnerLabel + wxS(" (no longer open)"));
  }
  m_partnerEntries = std::move(entries);
  SetChoiceItems(m_partnerChoice, labels);
  SetChoiceSelection(m_partnerChoice, selected);
  UpdateControls();
}

void CrossoverWindow::OnPartnerChoice() {
  // With no selection the index is -1, which becomes a huge number here and fails the range check
  // as well.
  const auto index = static_cast<std::size_t>(GetChoiceSelection(m_partnerChoice));
  if (index >= m_partnerEntries.size()) return;
  const PartnerSource source = m_partnerEntries[index];
  if (source.kind == PartnerSource::Kind::None || source.IsSame(m_partner.source)) return;
  // The control already shows the new choice, so after a failure it is set back to the partner
  // still in use. After a success UsePartner has done the refresh.
  if (!SetPartner(source)) RefreshPartnerChoices();
}

wxString CrossoverWindow::FindGeneticsFolder() const {
  const Genome* genome = GetCheckedGenome();
  const GameType game = genome ? static_cast<GameType>(genome->GetGame()) : GameType::None;
  return Preferences::GetOptions().GetGeneticsFolder(game);
}

void CrossoverWindow::ChoosePartnerFile() {
  const Preferences* preferences = Preferences::Get();
  wxString folder = preferences ? preferences->lastOpenFolder : wxString();
  if (folder.empty()) folder = FindGeneticsFolder();
  // The folder of the current partner file goes before the last one opened, which goes before the
  // genetics folder of the game.
  if (m_partner.source.kind == PartnerSource::Kind::File)
    folder = wxFileName(ToWx(m_partner.source.file.path)).GetPath();
  const wxString path = ShowOpenGenomeDialog(this, wxS("Choose a partner genome file."), folder);
  if (!path.empty()) SetPartner({.kind = PartnerSource::Kind::File, .file = {FromWx(path), {}}});
}

void CrossoverWindow::Reload() {
  // The own genome comes first, so that the analysis started by SetPartner already uses it.
  const bool hasNewGenome = m_ownGenome && LoadThisGenome(m_ownOrigin.source);
  const bool hasPartner = m_partner.source.kind != PartnerSource::Kind::None;
  // SetPartner runs the analysis itself when it succeeds. One is due here if there is no partner
  // or it failed to load, but the own genome is new.
  if (!(hasPartner && SetPartner(m_partner.source)) && hasNewGenome) RunAnalysis(true);
}

// Null after a message, or when the user cancelled.
std::unique_ptr<Genome> CrossoverWindow::LoadGenome(PartnerSource& source) {
  // The callback lets the user pick one of the names passed to it; an empty string stands for a
  // cancelled dialog.
  PartnerGenome result = LoadPartnerGenome(source.file, [&](const std::vector<std::string>& names) {
    SelectGenomeFileDialog dialog(this, names);
    dialog.SetTitle(wxS("Select Genome from ") + wxFileName(ToWx(source.file.path)).GetFullName());
    return dialog.ShowModal() == wxID_OK ? dialog.GetSelectedName() : std::string();
  });
  const std::string error = CrossoverTextUtils::DescribeLoadFailure(result);
  if (!error.empty()) ShowMessage(ToWx(error), wxICON_ERROR);
  // The caller's source is replaced only after a successful load, by the one that the loader
  // reports.
  if (result.genome) source.file = std::move(result.source);
  return std::move(result.genome);
}

bool CrossoverWindow::LoadThisGenome(PartnerSource source) {
  std::unique_ptr<Genome> genome = LoadGenome(source);
  if (!genome) return false;
  // The fingerprint is taken while `genome` still holds the genome, before the move below.
  m_ownOrigin = {std::move(source), GenomeFingerprint(genome.get())};
  m_ownGenome = std::move(genome);
  UpdateTitle();
  return true;
}

bool CrossoverWindow::SetPartner(PartnerSource source) {
  if (source.kind == PartnerSource::Kind::File) {
    const std::unique_ptr<Genome> genome = LoadGenome(source);
    return genome && UsePartner(*genome, source, DescribeFile(source.file));
  }
  // The window may have closed, or lost its genome, since the list was filled.
  PanelHost* window = FindMainWindow(source.windowNumber);
  if (!window || !window->GetGenome()) {
    ShowMessage(wxString::Format(wxS("Window %d is no longer open."), source.windowNumber), wxICON_ERROR);
    return false;
  }
  source.file = window->GetGenomeSource();
  source.readOnlySource = window->IsReadOnly();
  return UsePartner(*window->GetGenome(), source, DescribeWindow(*window));
}

bool CrossoverWindow::UsePartner(const Genome& genome, PartnerSource source, const wxString& label) {
  Side side;
  std::string error;
  // Built into a local first, so that a genome that can't be used leaves the partner and its side
  // untouched.
  if (!BuildSide(genome, side, error)) {
    ShowMessage(ToWx(error), wxICON_ERROR);
    return false;
  }
  m_sides[1] = std::move(side);
  // The genome itself isn't kept: one loaded from a file is freed as soon as SetPartner returns.
  // The fingerprint and the source remain for finding its genes later.
  m_partner = {std::move(source), GenomeFingerprint(&genome)};
  m_partnerLabel = label;
  RefreshPartnerChoices();
  RunAnalysis(true);
  return true;
}

void CrossoverWindow::OpenGene(int parent, std::size_t position) {
  if (!m_analysis || position >= m_analysis->strands[parent].pieces.size()) return;
  // The position counts the pieces of the analysed strand, while editors need the index in the
  // genome. A negative index means that there is no gene to open.
  const int gene = m_analysis->strands[parent].pieces[position].geneIndex;
  if (gene < 0) return;
  const auto index = static_cast<std::size_t>(gene);
  if (parent == 0 && GetHost()) {
    // After an edit the index may point to another gene, so nothing opens until the analysis has
    // caught up.
    if (!IsOutdated()) ShowGeneAt(*GetHost(), index);
    return;
  }
  const wxString problem = ShowAnalysedGene(parent == 0 ? m_ownOrigin : m_partner, index);
  if (!problem.empty()) ShowMessage(problem, wxICON_INFORMATION);
}

void CrossoverWindow::CompareFolder() {
  if (!BringUpToDate()) {
    ShowMessage(ToWx(CrossoverFolderDialog::kCannotCheck), wxICON_INFORMATION);
    return;
  }
  if (m_lastFolder.empty()) m_lastFolder = FindGeneticsFolder();
  wxDirDialog dialog(this, wxS("Choose a folder of .gen files to compare with this genome."), m_lastFolder,
                     wxDD_DEFAULT_STYLE | wxDD_DIR_MUST_EXIST);
  if (dialog.ShowModal() != wxID_OK) return;
  m_lastFolder = dialog.GetPath();
  // Closing the earlier dialog also stops its check.
  if (m_folderDialog) m_folderDialog->Close();
  auto* check = new CrossoverFolderDialog(*this, m_lastFolder);
  m_folderDialog = check;
  check->Show();
  check->Start();
}
