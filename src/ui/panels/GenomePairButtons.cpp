/*
 * Keeps two buttons and the names below them in step with the selection and the open genome, and
 * starts a comparison or a crossover check for the pair. A changed selection only raises a flag,
 * and UpdateLabels fetches the new one at the next UI update. Start doesn't use that copy: it
 * fetches the selection again, fills gaps through file dialogs and calls the functions in
 * kAnalyses. Both follow one rule: the open genome takes part only while fewer than two are
 * selected.
 */
#include "ui/panels/GenomePairButtons.h"

#include <wx/button.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <utility>

#include "model/core/Genome.h"
#include "ui/analysis/ComparisonWindow.h"
#include "ui/analysis/CrossoverWindow.h"
#include "ui/panels/GenomeFileDialogs.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ToWx.h"

// All that sets the two buttons apart: their wording and the calls that begin the work. The order
// of the table decides which button stands on the left.
struct GenomePairButtons::Analysis {
  const wchar_t* label;
  // Titles of file dialogs.
  const wchar_t* askForPartnerOfOpen;
  const wchar_t* askForPartnerOfSelected;
  const wchar_t* askForFirst;
  const wchar_t* askForSecond;
  const wchar_t* notFound;
  const wchar_t* sameFile;
  void (*startWithOpen)(PanelHost& host, const PartnerSource& partner);
  void (*startWithFiles)(const PartnerSource& first, const PartnerSource& second);
};

const GenomePairButtons::Analysis GenomePairButtons::kAnalyses[2] = {
    {L"Compare Genomes", L"Choose genome to compare with", L"Choose second genome to compare with",
     L"Choose first genome to compare", L"Choose second genome to compare with",
     L"Failed to determine files to compare",
     L"Cannot compare a genome with itself. Please select different genomes.",
     [](PanelHost& host, const PartnerSource& partner) {
       // The open genome is named by the number of its window, since its path is empty while it is
       // untitled.
       ShowComparison({.kind = PartnerSource::Kind::Window, .windowNumber = host.GetWindowNumber()}, partner);
     },
     ShowComparison},
    {L"Crossover Check", L"Choose partner genome for crossover check",
     L"Choose genome to check crossover against", L"Choose the first genome for the crossover check",
     L"Choose partner genome for crossover check", L"Failed to determine files to check",
     L"Choose two different genomes for the crossover check.",
     [](PanelHost& host, const PartnerSource& partner) { ShowCrossoverWindow(host, partner); },
     ShowCrossoverOfFiles},
};

GenomePairButtons::GenomePairButtons(wxWindow* parent,
                                     std::function<std::vector<PartnerSource>()> getSelected)
    : wxPanel(parent), m_getSelected(std::move(getSelected)) {
  auto* columns = new wxBoxSizer(wxHORIZONTAL);
  for (const int i : {0, 1}) {
    // The left column is aligned right and the right one left, so the two buttons meet in the
    // middle.
    const int towardsMiddle = i == 0 ? wxALIGN_RIGHT : wxALIGN_LEFT;
    m_buttons[i] =
        new wxButton(this, wxID_ANY, kAnalyses[i].label, wxDefaultPosition, FromDIP(wxSize(200, 45)));
    m_buttons[i]->SetFont(m_buttons[i]->GetFont().Scaled(1.15F));
    m_buttons[i]->Bind(wxEVT_BUTTON, [this, i](wxCommandEvent&) { Start(kAnalyses[i]); });
    // Without wxST_NO_AUTORESIZE the label would resize itself to each new name instead of keeping
    // the width of its column.
    m_names[i] = new wxStaticText(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
                                  towardsMiddle | wxST_ELLIPSIZE_MIDDLE | wxST_NO_AUTORESIZE);
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(m_buttons[i], wxSizerFlags().Align(towardsMiddle));
    column->Add(m_names[i], wxSizerFlags().Expand().Border(wxTOP, FromDIP(5)));
    columns->Add(column, wxSizerFlags(1).Border(i == 0 ? wxRIGHT : wxLEFT, FromDIP(5)));
  }
  SetSizer(columns);
  // Update events of child controls travel up to the parent as well; the id limits this handler to
  // the panel's own.
  Bind(
      wxEVT_UPDATE_UI, [this](wxUpdateUIEvent&) { UpdateLabels(); }, GetId());
}

PanelHost* GenomePairButtons::FindHostWithGenome() {
  PanelHost* host = FindPanelHost(this);
  return host && host->GetGenome() ? host : nullptr;
}

void GenomePairButtons::UpdateLabels() {
  // UI updates come often, so the selection is fetched only after it was flagged as changed.
  if (std::exchange(m_isOutdated, false)) m_selected = m_getSelected();
  std::vector<wxString> names;
  if (PanelHost* host = m_selected.size() < 2 ? FindHostWithGenome() : nullptr)
    names.push_back(host->GetGenomePath().empty() ? wxString(wxS("Untitled"))
                                                  : wxFileName(host->GetGenomePath()).GetFullName());
  for (const PartnerSource& source : m_selected)
    names.push_back(wxFileName(ToWx(source.file.path)).GetFullName());
  // Must be taken before the resize, which always leaves two names. With one genome selected and
  // none open, the second name becomes the placeholder and the buttons end in "..."; of three
  // selected, the first two are named.
  const bool isComplete = names.size() >= 2;
  names.resize(2, wxS("(Choose file or live creature...)"));
  for (const int i : {0, 1}) {
    const wxString label = kAnalyses[i].label + wxString(isComplete ? wxS("") : wxS("..."));
    // Setting a label repaints it, so one that hasn't changed is left alone.
    if (m_buttons[i]->GetLabel() != label) m_buttons[i]->SetLabel(label);
    if (m_names[i]->GetLabelText() != names[i]) m_names[i]->SetLabelText(names[i]);
  }
}

// False when the user cancelled.
bool GenomePairButtons::AskForGenome(const wxString& title, std::vector<PartnerSource>& sources) {
  // Relies on Start having checked that the preferences exist.
  Preferences& preferences = *Preferences::Get();
  wxString folder = preferences.lastOpenFolder;
  if (folder.empty()) {
    PanelHost* host = FindHostWithGenome();
    folder = preferences.GetGeneticsFolder(host ? static_cast<GameType>(host->GetGenome()->GetGame())
                                                : GameType::None);
  }
  const wxString path = ShowOpenGenomeDialog(this, title, folder);
  if (path.empty()) return false;
  preferences.lastOpenFolder = wxFileName(path).GetPath();
  sources.push_back({.kind = PartnerSource::Kind::File, .file = {FromWx(path), {}}});
  return true;
}

// With a genome open, one selected genome is enough and none leads to one dialog. Without an open
// genome, one selected leads to one dialog and none to two. Cancelling any dialog ends the whole
// action.
void GenomePairButtons::Start(const Analysis& analysis) {
  if (!Preferences::Get()) return;
  std::vector<PartnerSource> sources = m_getSelected();
  PanelHost* host = sources.size() < 2 ? FindHostWithGenome() : nullptr;
  if (host) {
    if (sources.empty() && !AskForGenome(analysis.askForPartnerOfOpen, sources)) return;
  } else if (sources.size() == 1) {
    if (!AskForGenome(analysis.askForPartnerOfSelected, sources)) return;
  } else if (sources.empty()) {
    if (!AskForGenome(analysis.askForFirst, sources) || !AskForGenome(analysis.askForSecond, sources)) return;
  }

  const PartnerSource& first = sources.front();
  // With a host, sources may hold just one entry, so sources[1] must not be read; first stands in
  // for it. That is also why the host is tested before IsSame, which would otherwise compare first
  // with itself.
  const PartnerSource& second = host ? first : sources[1];
  if (first.kind == PartnerSource::Kind::None || second.kind == PartnerSource::Kind::None)
    wxMessageBox(analysis.notFound, wxS("Error"), wxOK | wxICON_ERROR, this);
  else if (host)
    analysis.startWithOpen(*host, first);
  else if (first.IsSame(second))
    wxMessageBox(analysis.sameFile, wxS("Same File Selected"), wxOK | wxICON_WARNING, this);
  else
    analysis.startWithFiles(first, second);
}
