/*
 * Takes the user from choosing mutation parameters to an undoable change of the genome. Site maps
 * of the open genome, or of its saved copy read on demand, serve both the dialog's estimate and
 * the runs. Runs repeat with fresh random numbers until one is accepted or given up, and an
 * accepted result goes to the undo manager as a command. The open gene dialogs are asked about at
 * the start but closed only once there is a command to submit.
 */
#include "ui/dialogs/tools/MutateGenome.h"

#include <wx/msgdlg.h>

#include <chrono>
#include <filesystem>
#include <random>

#include "analysis/mutation/MutationRun.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeFile.h"
#include "model/formats/GenomeReader.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/dialogs/tools/MutateGenomeDialog.h"
#include "ui/dialogs/tools/MutationPreviewDialog.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"
#include "undo/UndoManager.h"
#include "undo/commands/MutateGenomeCommand.h"

namespace {

void Tell(PanelHost& host, const wxString& title, const wxString& text, long icon = wxICON_ERROR) {
  wxMessageBox(text, title, wxOK | icon, host.GetWindow());
}

// The open genome as it is on the disk, read when it is first asked for.
class SavedGenomeReader {
 public:
  explicit SavedGenomeReader(PanelHost& host) : m_host(host) {}

  // Only unsaved edits make a difference.
  bool IsAvailable() const {
    // With an error code the file test doesn't throw; a failed query counts as no file.
    std::error_code error;
    const GenomeSource& source = m_host.GetGenomeSource();
    return !source.IsUntitled() && !m_host.IsReadOnly() && m_host.GetGenome()->modified &&
           std::filesystem::is_regular_file(source.path, error);
  }

  // Reads at most once: success leaves m_genome set and failure leaves m_error filled, so later
  // calls just repeat the outcome. The map belongs to this object, which must outlive its use.
  const MutationSiteMap* GetSites() {
    if (!m_genome && m_error.empty()) Read();
    return m_genome ? &m_sites : nullptr;
  }
  const Genome* GetGenome() const { return m_genome.get(); }
  const std::string& GetError() const { return m_error; }

 private:
  void Read() {
    const GenomeSource& source = m_host.GetGenomeSource();
    auto genome = MakeGenome();
    GenomeReader reader;
    if (!ReadGenome(reader, source, *genome)) {
      m_error = reader.errorMessage;
      // The name is what follows the last slash, "a.gen" for "x/a.gen". Without a slash, rfind
      // gives npos, and adding 1 wraps to 0, which keeps the whole path.
      if (m_error.empty() || IsMultiGenomeContainer(source.path))
        m_error = "Could not read the genome from " + source.path.substr(source.path.rfind('/') + 1) + ".";
      return;
    }
    genome->SetTargetGame(m_host.GetGenome()->GetTargetGame());
    LoadCaptions(*genome, source);
    m_sites.Build(*genome);
    // Set last, because GetSites takes a genome that is there as the sign that m_sites is built.
    m_genome = std::move(genome);
  }

  PanelHost& m_host;
  std::unique_ptr<Genome> m_genome;
  MutationSiteMap m_sites;
  std::string m_error;
};

std::mt19937 MakeRandomEngine() {
  const auto now = std::chrono::system_clock::now().time_since_epoch().count();
  // The clock is mixed in because a random_device may be deterministic on some platforms. The cast
  // keeps the low 32 bits of the tick count.
  std::seed_seq seed{std::random_device{}(), static_cast<std::uint32_t>(now)};
  return std::mt19937(seed);
}

// Until the user accepts a run or has enough of them. Null when nothing is to change.
std::unique_ptr<MutateGenomeCommand> RunUntilAccepted(PanelHost& host, const Genome& genome,
                                                      const MutationSiteMap& sites,
                                                      const MutationParameters& parameters) {
  const std::uint64_t geneCount = CountSelectedGenes(sites, parameters.allGenes, parameters.selectedGenes);
  for (;;) {
    // Seeded anew on each pass, so Try Again doesn't replay the same numbers with the same
    // parameters.
    std::mt19937 random = MakeRandomEngine();
    const MutationRunResult result =
        RunMutation(genome, sites, parameters, [&random] { return static_cast<std::uint32_t>(random()); });
    if (!result.genome) {
      Tell(host, wxS("Mutate Genome"), ToWx(result.error));
      return nullptr;
    }
    const MutationChoice choice = ShowMutationPreview(host.GetWindow(), result, geneCount);
    if (choice == MutationChoice::TryAgain) continue;
    // Accepting a run without mutations counts as cancelling, so no empty step gets into the undo
    // history.
    if (choice == MutationChoice::Cancel || result.totalMutations == 0) return nullptr;
    return std::make_unique<MutateGenomeCommand>(host, *result.genome, result.totalMutations);
  }
}

}  // namespace

void MutateGenome(PanelHost& host, const std::vector<std::size_t>& selected, bool preferSelected) {
  const Genome* genome = host.GetGenome();
  if (!genome)
    return Tell(host, wxS("No Genome Loaded"), wxS("Please open a genome first"), wxICON_INFORMATION);
  if (!host.GetGeneDialogs().ConfirmClosing(host.GetWindow())) return;

  MutationSiteMap sites;
  sites.Build(*genome);
  SavedGenomeReader saved(host);
  MutationChoices choices{sites, {selected.begin(), selected.end()}, preferSelected, {}};
  // The dialog calls this when it first needs the saved sites. It refers to the local reader,
  // which lives until after the dialog has closed.
  if (saved.IsAvailable()) choices.getSavedSites = [&saved] { return saved.GetSites(); };
  const std::optional<MutationParameters> parameters = ShowMutateGenomeDialog(host.GetWindow(), choices);
  if (!parameters) return;

  // If the dialog has already read the saved file for its estimate, this returns the same map
  // without reading again.
  const MutationSiteMap* base = parameters->startFromSaved ? saved.GetSites() : &sites;
  if (!base)
    return Tell(host, wxS("Error"), wxS("Failed to reload genome from disk:\n") + ToWx(saved.GetError()));
  if (!base->error.empty())
    return Tell(host, wxS("Mutate Genome"),
                wxS("Orvane could not prepare the genome for mutation.\n\n") + ToWx(base->error));
  // The saved genome can't be null here: its site map was checked above, and GetSites gives one
  // only together with a genome.
  auto command =
      RunUntilAccepted(host, parameters->startFromSaved ? *saved.GetGenome() : *genome, *base, *parameters);
  if (!command) return;
  host.GetGeneDialogs().CloseAll();
  host.GetUndoManager().Submit(std::move(command));
  host.RefreshGenesMenu();
}
