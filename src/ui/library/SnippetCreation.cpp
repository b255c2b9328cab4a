/*
 * Turns genes selected in a genome, or dropped onto the library window, into a stored snippet.
 * Both ways sort the genes by their place in the genome, one with a map keyed by position and the
 * other with a sort against the source genome, and then hand them to StoreNewSnippet. That puts
 * them into a GeneSnippet and alternates between the dialog for the metadata and the attempt to
 * save.
 */
#include <wx/msgdlg.h>
#include <wx/notebook.h>

#include <algorithm>
#include <map>
#include <set>
#include <stdexcept>

#include "model/queries/GeneReferences.h"
#include "ui/library/EditSnippetDialog.h"
#include "ui/library/GeneLibraryWindow.h"
#include "ui/library/SnippetTexts.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

// How genes become a snippet. It holds them in the order of their genome: an organ owns the genes behind it.

namespace {

// What the genes at these positions need and is not among them; those first that others need.
std::vector<Gene*> FindNeededGenes(const Genome& genome, const std::vector<std::size_t>& positions) {
  // Starts with the selection, so insert() reports as new neither a selected gene nor one that an
  // earlier gene already needed. Each gene is therefore listed once at most.
  std::set<const Gene*> known;
  for (const std::size_t position : positions) known.insert(genome.GetGene(position));
  std::vector<Gene*> needed;
  for (const std::size_t position : positions)
    for (Gene* gene : CollectRequiredGenes(genome.GetGene(position), &genome))
      if (known.insert(gene).second) needed.push_back(gene);
  return OrderGenesByDependency(needed, &genome);
}

wxString ListGenes(const std::vector<Gene*>& genes) {
  constexpr std::size_t kMostLines = 20;  // else the buttons would be below the screen
  wxString lines;
  for (std::size_t i = 0; i < std::min(genes.size(), kMostLines); ++i)
    lines += (i > 0 ? wxS("\n  - ") : wxS("  - ")) + DescribeGeneType(GeneKey::Of(*genes[i]), false);
  // With 23 genes, 20 get a line and the last line says "... and 3 more".
  if (genes.size() > kMostLines)
    lines += wxString::Format(wxS("\n  ... and %zu more"), genes.size() - kMostLines);
  return lines;
}

}  // namespace

void GeneLibraryWindow::CreateSnippetFromGenes(PanelHost& host, std::vector<std::size_t> positions) {
  const Genome* genome = host.GetGenome();
  if (!genome) return;
  // Must come before the copying, which dereferences the gene at each position.
  std::erase_if(positions, [&](std::size_t position) { return !genome->GetGene(position); });
  if (positions.empty()) return ShowMessage(wxS("Error"), wxS("No valid genes selected."), wxICON_ERROR);

  // Copies first: nobody knows what happens to the genome while a question is open.
  const std::vector<Gene*> needed = FindNeededGenes(*genome, positions);
  const wxString neededList = ListGenes(needed);
  // The map does the sorting: positions 7 and 2 with a needed gene at 4 come out as 2, 4, 7. A
  // position that occurs twice is kept once.
  std::map<std::size_t, GeneInsertEntry> genes;
  const auto copy = [&](std::size_t position) {
    genes.emplace(position, ClipboardGeneData::CopyWithTexts(*genome, *genome->GetGene(position)));
  };
  // Numbers and not pointers, because they are used again after the question, when the genes may
  // be gone.
  std::vector<std::size_t> neededPositions;
  for (const Gene* gene : needed) neededPositions.push_back(static_cast<std::size_t>(gene->genomeIndex));
  std::ranges::for_each(positions, copy);
  std::ranges::for_each(neededPositions, copy);
  const GameVersion* const game = genome->GetGameVersion();

  if (!needed.empty()) {
    const int answer = wxMessageBox(
        wxString::Format(
            wxS("The selected genes have dependencies not included in your selection:\n\n%s\n\nWould "
                "you like to include these dependencies in the snippet?"),
            neededList),
        wxS("Include Dependencies?"), wxYES_NO | wxCANCEL | wxICON_QUESTION, this);
    if (answer == wxCANCEL) return;
    // The needed genes are in the map already, so Yes has nothing to do and No takes them out
    // again.
    if (answer == wxNO)
      for (const std::size_t position : neededPositions) genes.erase(position);
  }
  std::vector<GeneInsertEntry> entries;
  for (auto& [position, entry] : genes) entries.push_back(std::move(entry));
  StoreNewSnippet(wxS("New Snippet"), game, std::move(entries));
}

// The pointer itself must not be null, as it is dereferenced before any check.
void GeneLibraryWindow::CreateSnippetFromDroppedGenes(const ClipboardGenes& genes) {
  const Genome* source = genes->sourceGenome.get();
  if (!source || !source->GetGameVersion())
    return ShowMessage(
        wxS("Error"),
        wxS("These genes don't say which game version they are from, so they can't be saved as a "
            "snippet."),
        wxICON_ERROR);
  std::vector<GeneInsertEntry> entries = TakePasteItems(*genes);
  // The unique id leads back to the gene's place in the source genome. Genes that compare equal
  // keep the order in which they came.
  std::ranges::stable_sort(entries, {}, [&](const GeneInsertEntry& entry) {
    return source->IndexOf(source->FindGeneByUniqueId(entry.gene->uniqueId));
  });
  StoreNewSnippet(wxS("New Snippet from Dropped Genes"), source->GetGameVersion(), std::move(entries));
}

// Asks for the name until the snippet is stored or the user gives up.
void GeneLibraryWindow::StoreNewSnippet(const wxString& title, const GameVersion* game,
                                        std::vector<GeneInsertEntry> genes) {
  const auto showError = [this](const std::string& reason) {
    ShowMessage(wxS("Error"), wxS("Failed to save snippet:\n") + ToWx(reason), wxICON_ERROR);
  };
  GeneSnippet snippet;
  // The game may be null here; the snippet's version name is then left as it is.
  snippet.genes.SetGameVersion(game);
  if (game) snippet.game_version = game->GetShortName();
  try {
    for (GeneInsertEntry& entry : genes) snippet.AddGene(std::move(entry));
  } catch (const std::runtime_error& error) {  // a damaged file may hold genes that its game doesn't have
    // Nothing has been written yet, so giving up here leaves the library as it was.
    return showError(error.what());
  }
  // The dialog edits the snippet in place, so after a failed save it opens again with what the
  // user has entered.
  while (EditSnippetMetadata(this, title, snippet)) {
    if (m_library.SaveSnippet(snippet)) {
      // Games count from 1 and tabs from 0, so a snippet of game 3 goes to tab 2.
      const int tab = snippet.genes.GetGame() - 1;
      if (m_tabs->GetSelection() != tab) m_tabs->SetSelection(static_cast<std::size_t>(tab));
      // The new snippet has to be in the list before it can be selected by its name.
      ReloadLibrary();
      return SelectSnippet(snippet.name);
    }
    showError(m_library.GetLastError());
  }
}
