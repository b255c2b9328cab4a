/*
 * Pastes copied genes into the genome of a panel. PasteIntoGenome checks that the genes fit, then
 * the mode leads to inserting them, replacing matching genes or replacing the selected ones; the
 * Ask mode first goes through the preferences, the dependency check and dialogs. The routes take
 * entries from the clipboard data, settle their IDs and build one command. They all end in Submit,
 * which hands it to the undo manager and empties the clipboard after a cut.
 */
#include "ui/editor/GenePaste.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "model/core/GeneFactory.h"
#include "model/queries/GeneTexts.h"
#include "model/queries/PastePlan.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/SmartPasteDialog.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ToWx.h"
#include "undo/UndoManager.h"
#include "undo/commands/BatchGeneCommand.h"
#include "undo/commands/InsertGeneCommand.h"
#include "undo/commands/ReplaceGeneCommand.h"

namespace {

// One paste. It works on the genes that it was given, whatever happens to the clipboard meanwhile.
class GenePaste {
 public:
  // Dereferences the host and the genome of the panel, so the caller must have tested both, and
  // also that there are genes.
  GenePaste(GeneEditorPanel& panel, const ClipboardGenes& genes, std::optional<std::size_t> dropPosition);

  // Tells the user why, when the genome's game doesn't have such genes.
  bool CheckPasteCompatibility() const;

  void Ask();
  void InsertAtEnd();
  void InsertAtPlace();  // where the genes were dropped, or after the selected ones
  void ReplaceMatching();
  void ReplaceSelected();

 private:
  bool ShowError(const wxString& title, const wxString& message) const;  // false
  int AskForPlace(const wxString& title, const wxString& question, bool offersReplace) const;
  void ShowPasteConflictDialog(std::size_t count);
  void PasteWithDependencyCheck();
  void InsertAsPreferred();
  std::size_t GetPlace() const;
  bool AssignPastedGeneIDs(std::vector<GeneInsertEntry>& entries) const;
  void Insert(std::vector<GeneInsertEntry> entries, std::size_t position);
  void Submit(std::unique_ptr<Command> command);

  // These refer to objects owned elsewhere, so a GenePaste should live no longer than the call
  // that makes it.
  GeneEditorPanel& m_panel;
  PanelHost& m_host;
  const Genome& m_genome;
  const PreferenceOptions& m_options;
  const ClipboardGenes m_genes;
  // Taken once at the start, so the dialogs and the insertion speak of the same selection.
  const std::vector<std::size_t> m_selectedGenes;  // in the order of the list
  // Empty unless the genes were dropped. When set, it goes before the selection and the preferred
  // place.
  const std::optional<std::size_t> m_dropPosition;
};

GenePaste::GenePaste(GeneEditorPanel& panel, const ClipboardGenes& genes,
                     std::optional<std::size_t> dropPosition)
    : m_panel(panel),
      m_host(*panel.GetHost()),
      m_genome(*panel.GetGenome()),
      m_options(Preferences::GetOptions()),
      m_genes(genes),
      m_selectedGenes(panel.GetSelectedGeneIndices()),
      m_dropPosition(dropPosition) {}

// Always returns false, so that a check can report and fail in one return statement.
bool GenePaste::ShowError(const wxString& title, const wxString& message) const {
  wxMessageBox(message, title, wxOK | wxICON_ERROR, &m_panel);
  return false;
}

// Goes from the general to the particular: first whether the source version is known, then whether
// it is the same, then gene by gene. The first failure is shown and ends the paste before anything
// changes.
bool GenePaste::CheckPasteCompatibility() const {
  const GameVersion* source = m_genes->sourceGenome ? m_genes->sourceGenome->GetGameVersion() : nullptr;
  const GameVersion* game = m_genome.GetGameVersion();
  if (!source)
    return ShowError(
        wxS("DNA Version Unknown"),
        wxS("The copied genes have no DNA version. Copy them again from their original genome."));
  // A genome without a version takes genes of any known version, and the test of single genes
  // below, which needs a version, is left out.
  if (!game) return true;
  // Compares pointers, so two versions are the same only if they are the same object.
  if (game != source)
    return ShowError(
        wxS("DNA Version Mismatch"),
        wxString::Format(wxS("Cannot paste genes from a %s genome into a %s genome.\n\nGenes can only be "
                             "copied and pasted between genomes of the same DNA version."),
                         ToWx(source->GetName()), ToWx(game->GetName())));
  for (const GeneInsertEntry& entry : m_genes->genes)
    if (!Genome::IsGeneSupported(game, *entry.gene))
      return ShowError(wxS("Gene Not Supported"),
                       wxString::Format(wxS("Cannot paste these genes: %s."),
                                        ToWx(GetUnsupportedReason(*entry.gene, game))));
  return true;
}

void GenePaste::Ask() {
  // Any count above 0 leads to the question of replacing or inserting. Without conflicts, genes
  // that the copies depend on are looked for instead.
  if (const std::size_t conflicts = CountPasteConflicts(*m_genes, m_genome))
    ShowPasteConflictDialog(conflicts);
  else
    PasteWithDependencyCheck();
}

void GenePaste::ShowPasteConflictDialog(std::size_t count) {
  // A stored choice answers the question in advance; any other setting opens the dialog.
  if (m_options.pasteDuplicateAction == DuplicateAction::Insert) return InsertAsPreferred();
  if (m_options.pasteDuplicateAction == DuplicateAction::Replace) return ReplaceMatching();
  const wxString question =
      wxString::Format(count == 1 ? wxS("%zu copied gene matches a gene in this genome. Replace the match or "
                                        "insert the copy as a new gene?")
                                  : wxS("%zu copied genes match genes in this genome. Replace the matches or "
                                        "insert the copies as new genes?"),
                       count);
  // Cancel matches no case, so nothing is pasted.
  switch (AskForPlace(wxS("Paste Conflicts Found"), question, true)) {
    case wxID_YES:
      return ReplaceMatching();
    case wxID_NO:
      return InsertAtEnd();
    case wxID_APPLY:
      return InsertAtPlace();
  }
}

void GenePaste::InsertAsPreferred() {
  const int place = m_options.pasteNonDuplicateAction;
  // A drop has already said where the genes go, so it overrides the preference. The dialog below
  // is thus reached only without a drop position.
  if (m_dropPosition || place == InsertionPlace::AfterSelection) return InsertAtPlace();
  if (place == InsertionPlace::AtEnd) return InsertAtEnd();
  switch (AskForPlace(wxS("Choose Paste Location"), wxS("Where would you like to paste the genes?"), false)) {
    case wxID_NO:
      return InsertAtEnd();
    case wxID_APPLY:
      return InsertAtPlace();
  }
}

// Returns the id of the button pressed: wxID_YES to replace, wxID_NO for the end, wxID_APPLY for
// the drop or selection, and wxID_CANCEL. The switches of the callers depend on these meanings.
int GenePaste::AskForPlace(const wxString& title, const wxString& question, bool offersReplace) const {
  wxDialog dialog(&m_panel, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
                  wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  const auto addButton = [&](int id, const wxString& label) {
    auto* button = new wxButton(&dialog, id, label);
    // The id is captured by value because the parameter is gone when the button is pressed; the
    // dialog outlives its buttons and can be captured by reference.
    button->Bind(wxEVT_BUTTON, [&dialog, id](wxCommandEvent&) { dialog.EndModal(id); });
    buttons->Add(button, wxSizerFlags().Border(wxALL, 5));
  };
  if (offersReplace) addButton(wxID_YES, wxS("Replace"));
  addButton(wxID_NO, wxS("Insert at End"));
  // With neither a drop nor a selection this button is left out, as GetPlace would then give the
  // end of the genome, which has its own button.
  if (m_dropPosition)
    addButton(wxID_APPLY, wxS("Insert at Drop Location"));
  else if (!m_selectedGenes.empty())
    addButton(wxID_APPLY, wxS("Insert After Selection"));
  addButton(wxID_CANCEL, wxS("Cancel"));

  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(new wxStaticText(&dialog, wxID_ANY, question), wxSizerFlags().Border(wxALL, 10));
  sizer->Add(buttons, wxSizerFlags().Centre().Border(wxALL, 10));
  dialog.SetSizerAndFit(sizer);
  CentreDialog(dialog);
  return dialog.ShowModal();
}

void GenePaste::PasteWithDependencyCheck() {
  const DependencyCheckResult report = FindMissingDependencies(*m_genes, m_genome);
  // With nothing missing and no warnings there is nothing to ask about, and the preferred place
  // decides.
  if (report.dependencyGenes.empty() && report.warnings.empty()) return InsertAsPreferred();
  const std::vector<Gene*> chosen = ShowSmartPasteDialog(&m_panel, *m_genes, report);
  // The dialog gives back the genes to paste, and none means that nothing is pasted. They go
  // straight to GetPlace, without the preference or the question for a place.
  if (!chosen.empty()) Insert(TakeGenesInOrder(*m_genes, chosen), GetPlace());
}

// The index before which to insert: the drop position, else behind the selected gene furthest
// down, else the end of the genome. The selection is in the order of the list, which may be sorted
// by a column, so the largest index is searched for: with 9, 4 and 7 selected the genes go to 10.
std::size_t GenePaste::GetPlace() const {
  if (m_dropPosition) return *m_dropPosition;
  const auto last = std::ranges::max_element(m_selectedGenes);
  return last == m_selectedGenes.end() ? m_genome.GetGeneCount() : *last + 1;
}

void GenePaste::InsertAtEnd() {
  Insert(TakePasteItems(*m_genes), m_genome.GetGeneCount());
}

void GenePaste::InsertAtPlace() {
  Insert(TakePasteItems(*m_genes), GetPlace());
}

// Changes the IDs in the entries themselves. The free function returns a gene that found no free
// ID, or null when all went well. The leading :: is needed, because the member of the same name
// hides that function here.
bool GenePaste::AssignPastedGeneIDs(std::vector<GeneInsertEntry>& entries) const {
  const Gene* gene = ::AssignPastedGeneIDs(entries, m_genome, m_options.autoUpdatePastedGeneIDs);
  return !gene || ShowError(wxS("Cannot Paste"),
                            wxString::Format(wxS("Every ID from 0 to 255 is already used by a gene of type "
                                                 "\"%s\" in this genome or among the genes being pasted, so "
                                                 "a pasted one can't have its own ID. Nothing was pasted."),
                                             ToWx(FormatGeneTypeLabel(gene, false))));
}

// If the undo manager refuses the command, cut genes stay on the clipboard and can be pasted
// again. Copied ones stay in either case.
void GenePaste::Submit(std::unique_ptr<Command> command) {
  if (m_host.GetUndoManager().Submit(std::move(command)) && m_genes->isCut)
    ClearGeneClipboard();  // cut genes are pasted once
}

// IDs are settled before the command is made, so a failure leaves the genome as it was.
void GenePaste::Insert(std::vector<GeneInsertEntry> entries, std::size_t position) {
  if (AssignPastedGeneIDs(entries)) Submit(std::make_unique<InsertGeneCommand>(m_host, entries, position));
}

// Splits the copies into those with a match, which replace it, and the others, which are inserted.
// IDs are assigned here just for the others. One batch holds all of it, so that it is undone in
// one step.
void GenePaste::ReplaceMatching() {
  PasteMatches matches = MatchPastedGenes(TakePasteItems(*m_genes), m_genome);
  if (!AssignPastedGeneIDs(matches.others)) return;
  auto batch = std::make_unique<BatchGeneCommand>("Paste and Replace Matching Genes");
  // The positions are those of the genome as it is now, so the replacements are added before the
  // insertion, which can shift indices: one gene inserted at 3 would move a match from 5 to 6.
  for (PasteReplacement& match : matches.replacements)
    batch->Add(std::make_unique<ReplaceGeneCommand>(m_host, match.position, std::move(match.entry),
                                                    m_options.preserveCaptionsOnReplace));
  if (!matches.others.empty())
    batch->Add(std::make_unique<InsertGeneCommand>(m_host, matches.others, GetPlace()));
  Submit(std::move(batch));
}

// Pairs copies and selected genes by their order, so both numbers must be equal. With the list
// showing gene 9 above gene 4, the first copy replaces 9. The loop just collects commands; if a
// later pair doesn't fit, the batch is dropped and no gene has been replaced.
void GenePaste::ReplaceSelected() {
  const wxString title = wxS("Cannot Paste and Replace");
  std::vector<GeneInsertEntry> entries = TakePasteItems(*m_genes);
  if (entries.size() != m_selectedGenes.size()) {
    ShowError(title,
              wxString::Format(
                  wxS("Select one gene to replace for each copied gene. %zu %s copied and %zu %s selected."),
                  entries.size(), entries.size() == 1 ? wxS("gene was") : wxS("genes were"),
                  m_selectedGenes.size(), m_selectedGenes.size() == 1 ? wxS("gene is") : wxS("genes are")));
    return;
  }
  auto batch = std::make_unique<BatchGeneCommand>("Paste and Replace Selected Genes");
  for (std::size_t i = 0; i < entries.size(); ++i) {
    const Gene& old = *m_genome.GetGene(m_selectedGenes[i]);
    if (old.type != entries[i].gene->type || old.subtype != entries[i].gene->subtype) {
      ShowError(title, wxString::Format(
                           wxS("The copied genes replace the selected genes in the order they are listed, "
                               "and each copied gene must be the same kind as the gene it replaces.\n\nGene "
                               "%zu is %s, but the copied gene that would replace it is %s."),
                           m_selectedGenes[i], ToWx(FormatGeneTypeLabel(&old, false)),
                           ToWx(FormatGeneTypeLabel(entries[i].gene.get(), false))));
      return;
    }
    // Hands over the ID of the gene being replaced, which is why it must be read before the batch
    // is submitted.
    SetPastedGeneID(entries[i], old.gene_id, m_options.autoUpdatePastedGeneIDs);
    batch->Add(std::make_unique<ReplaceGeneCommand>(m_host, m_selectedGenes[i], std::move(entries[i]),
                                                    m_options.preserveCaptionsOnReplace));
  }
  Submit(std::move(batch));
}

// Searches depth first and gives the first list found, or null. Child windows that are top-level,
// such as dialogs, are passed over with all they contain, so a list in another window is not taken
// for that of this one. The starting window itself may be top-level.
GeneEditorPanel* FindGeneList(wxWindow& window) {
  if (auto* panel = dynamic_cast<GeneEditorPanel*>(&window)) return panel;
  for (wxWindow* child : window.GetChildren())
    if (GeneEditorPanel* panel = child->IsTopLevel() ? nullptr : FindGeneList(*child)) return panel;
  return nullptr;
}

}  // namespace

void PasteIntoGenome(GeneEditorPanel& panel, const ClipboardGenes& genes, PasteMode mode,
                     std::optional<std::size_t> dropPosition) {
  // These tests are what the constructor of GenePaste relies on; without genes, a genome or a host
  // the call does nothing.
  if (!genes || !panel.GetGenome() || !panel.GetHost()) return;
  GenePaste paste(panel, genes, dropPosition);
  if (!paste.CheckPasteCompatibility()) return;
  switch (mode) {
    case PasteMode::Ask:
      return paste.Ask();
    case PasteMode::InsertAtEnd:
      return paste.InsertAtEnd();
    case PasteMode::InsertAfterSelection:
      return paste.InsertAtPlace();
    case PasteMode::ReplaceMatching:
      return paste.ReplaceMatching();
    case PasteMode::ReplaceSelected:
      return paste.ReplaceSelected();
  }
}

void PasteIntoMainWindow(PanelHost& host, const ClipboardGenes& genes) {
  // The page is asked for before the search, which looks through the windows that exist at that
  // moment. If no list is found, nothing is pasted.
  host.ShowGeneEditorPage();
  host.GetWindow()->Raise();
  if (GeneEditorPanel* panel = FindGeneList(*host.GetWindow()))
    PasteIntoGenome(*panel, genes, PasteMode::Ask);
}
