#include <wx/msgdlg.h>

#include <algorithm>
#include <map>

#include "model/core/Genome.h"
#include "model/queries/GeneIds.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneDialogTable.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"
#include "undo/UndoManager.h"
#include "undo/commands/BatchGeneCommand.h"
#include "undo/commands/CommandSupport.h"
#include "undo/commands/DialogTransaction.h"
#include "undo/commands/InsertGeneCommand.h"
#include "undo/commands/ReplaceGeneCommand.h"

// How the values of an editor reach the genome: always as working copies inside one command.

namespace {

void ReportError(wxWindow* parent, const wxString& title, const wxString& text) {
  wxMessageBox(text, title, wxOK | wxICON_ERROR, parent);
}

// Where a new gene goes: behind the gene that it was meant to follow, wherever that stands by now.
std::size_t FindInsertPosition(const DialogContext& context, const Genome& genome) {
  if (context.insertIndex < 0) return genome.GetGeneCount();
  const int before = genome.IndexOf(genome.FindGeneByUniqueId(context.insertAfterId));
  if (before >= 0) return static_cast<std::size_t>(before) + 1;
  return std::clamp(static_cast<std::size_t>(context.insertIndex), genome.FirstMovableIndex(),
                    genome.GetGeneCount());
}

// Another gene may have got the ID since the new one was made; they would share their texts. False when no ID
// is free.
bool GiveOwnId(GeneInsertEntry& entry, const Genome& genome) {
  Gene& gene = *entry.gene;
  const auto& others = genome.GetGenesOfSubtype(gene.type, gene.subtype);
  if (std::ranges::find(others, gene.gene_id, &Gene::gene_id) == others.end()) return true;
  const auto id = FindFreeGeneId(genome, gene.type, gene.subtype);
  if (!id) return false;
  entry.caption = RenumberDescription(entry.caption, gene.gene_id, *id);
  gene.gene_id = *id;
  return true;
}

std::unique_ptr<InsertGeneCommand> MakeInsertion(PanelHost& host, std::size_t position,
                                                 GeneInsertEntry entry) {
  std::vector<GeneInsertEntry> entries;
  entries.push_back(std::move(entry));
  return std::make_unique<InsertGeneCommand>(host, entries, position);
}

std::unique_ptr<Command> MakeReplacement(PanelHost& host, std::size_t position, std::unique_ptr<Gene> gene) {
  GeneInsertEntry entry;
  entry.gene = std::move(gene);
  return std::make_unique<ReplaceGeneCommand>(host, position, std::move(entry), true);
}

// Working copies of the lobes and tracts that an edit doesn't name itself but may change.
class RestOfBrain {
 public:
  RestOfBrain(const Genome& genome, const std::vector<Gene*>& edited) : m_genes(genome.GetGenes()) {
    for (std::size_t i = 0; i < m_genes.size(); ++i) {
      const Gene* gene = m_genes[i];
      const auto copy = std::ranges::find(edited, gene->uniqueId, &Gene::uniqueId);
      if (copy != edited.end()) {
        m_genes[i] = *copy;
      } else if (gene->type == 0) {
        m_copies.emplace(i, CopyGene(*gene));
        m_genes[i] = m_copies.at(i).get();
      }
    }
  }

  const std::vector<Gene*>& GetGenes() const { return m_genes; }

  void AddChanges(BatchGeneCommand& batch, PanelHost& host) {
    for (auto& [position, copy] : m_copies)
      if (copy->GetBytes() != host.GetGenome()->GetGene(position)->GetBytes())
        batch.Add(MakeReplacement(host, position, std::move(copy)));
  }

 private:
  std::vector<Gene*> m_genes;
  std::map<std::size_t, std::unique_ptr<Gene>> m_copies;
};

std::vector<SVRuleNoteRecord> MakeRuleNotes(const Gene& gene, const std::array<SVNoteStruct, 2>& notes) {
  std::vector<SVRuleNoteRecord> records;
  for (std::uint16_t rule = 0; rule < notes.size(); ++rule)
    if (!notes[rule].IsEmpty()) records.push_back({gene.type, gene.subtype, gene.gene_id, rule, notes[rule]});
  return records;
}

}  // namespace

bool BaseGeneDialog::Apply() {
  // The editor need not follow what it changes itself.
  struct Applying {
    bool& flag;
    explicit Applying(bool& target) : flag(target) { flag = true; }
    ~Applying() { flag = false; }
  };
  try {
    if (!CheckNumbers() || !ValidateInput()) return false;
    const Applying applying(m_applying);
    if (m_context.IsBatch()) return ApplyToBatch();
    return m_context.pendingGene ? ApplyToNewGene() : ApplyToGene();
  } catch (const std::exception& error) {
    ReportError(this, wxS("Error"), ToWx(error.what()));
    return false;
  }
}

bool BaseGeneDialog::CheckNumbers() {
  const EditorField* wrong = m_fields.Commit();
  if (!wrong) return true;
  const auto [title, text] = wrong->DescribeError();
  ReportError(this, title, text);
  wrong->GetTextBox()->SetFocus();
  wrong->GetTextBox()->SelectAll();
  return false;
}

bool BaseGeneDialog::Submit(std::unique_ptr<Command> command) {
  if (!m_context.mainWindow->GetUndoManager().Submit(std::move(command))) return false;
  OnApplied();
  return true;
}

std::size_t BaseGeneDialog::GetGenePosition() const {
  const Genome& genome = *m_context.GetGenome();
  return m_context.pendingGene ? FindInsertPosition(m_context, genome) : genome.IndexOf(GetGene());
}

bool BaseGeneDialog::IsBrainEditor() const {
  return m_type.type == 0;
}

bool BaseGeneDialog::ApplyToGene() {
  const Gene* gene = GetGene();
  auto transaction = gene ? DialogTransaction::Begin(*m_context.mainWindow, *gene) : nullptr;
  if (!transaction) {
    ReportError(this, wxS("Error"), wxS("This gene is no longer in the genome. No changes were applied."));
    return false;
  }
  SaveAll(transaction->GetGene());
  const wxString caption = m_header.captionText->GetValue();
  if (caption != m_header.shownCaption) transaction->caption = FromWx(caption);
  if (m_context.pendingNotes) transaction->notes = *m_context.pendingNotes;
  if (IsBrainEditor())
    SaveToBrain({{&transaction->GetGene()}, transaction->EditBrainGenes(), &transaction->ruleNotes});
  return Submit(std::move(transaction));
}

bool BaseGeneDialog::ApplyToNewGene() {
  const Genome* genome = m_context.GetGenome();
  if (!genome) {
    ReportError(this, wxS("Error"), wxS("No genome available"));
    return false;
  }
  GeneInsertEntry entry;
  entry.gene = CopyGene(*m_context.pendingGene);
  SaveAll(*entry.gene);
  const wxString typed = m_header.captionText->GetValue();
  entry.caption = FromWx(typed.empty() ? m_context.geneCaption : typed);
  entry.notes = m_context.pendingNotes.value_or(std::string());
  if (!GiveOwnId(entry, *genome)) {
    ReportError(this, wxS("Error"),
                wxS("Every ID from 0 to 255 is already used by a gene of this type, so a new one can't have "
                    "its own ID."));
    return false;
  }

  PanelHost& host = *m_context.mainWindow;
  const std::size_t position = FindInsertPosition(m_context, *genome);
  if (!IsBrainEditor()) return Submit(MakeInsertion(host, position, std::move(entry)));
  RestOfBrain rest(*genome, {});
  std::array<SVNoteStruct, 2> ruleNotes;
  BrainEdit edit{{entry.gene.get()}, rest.GetGenes(), &ruleNotes};
  edit.genes.insert(edit.genes.begin() + static_cast<std::ptrdiff_t>(position), entry.gene.get());
  SaveToBrain(edit);
  entry.ruleNotes = MakeRuleNotes(*entry.gene, ruleNotes);

  auto insertion = MakeInsertion(host, position, std::move(entry));
  auto batch = std::make_unique<BatchGeneCommand>(insertion->GetName());
  rest.AddChanges(*batch, host);
  batch->Add(std::move(insertion));
  if (!Submit(std::move(batch))) return false;
  host.GoToGene(position);  // as after any other insertion; a batch leaves the list alone
  return true;
}

// True also when nothing was left to change or the user gave up: the editor has no further use then.
bool BaseGeneDialog::ApplyToBatch() {
  std::vector<Gene*> genes = m_context.ResolveBatchGenes();
  std::erase_if(genes, [this](const Gene* gene) {
    return gene->type != m_type.type || gene->subtype != m_type.subtype;
  });
  const std::size_t total = m_context.batchGeneIds.size();
  if (genes.empty()) {
    ReportError(this, wxS("Batch Edit Failed"),
                wxS("None of the selected genes can still be edited. No changes were applied."));
    return true;
  }
  if (genes.size() < total &&
      wxMessageBox(
          wxString::Format(wxS("%zu of %zu genes are no longer available. Apply changes to the rest?"),
                           total - genes.size(), total),
          wxS("Some Genes Invalid"), wxYES_NO | wxICON_WARNING, this) != wxYES)
    return true;

  PanelHost& host = *m_context.mainWindow;
  const Genome& genome = *m_context.GetGenome();
  auto batch =
      std::make_unique<BatchGeneCommand>("Edit " + std::to_string(genes.size()) + " " + m_type.batchName);
  std::vector<std::unique_ptr<Gene>> copies;
  std::vector<Gene*> edited;
  for (const Gene* gene : genes) {
    copies.push_back(CopyGene(*gene));
    SaveAll(*copies.back());
    edited.push_back(copies.back().get());
  }
  if (IsBrainEditor()) {
    RestOfBrain rest(genome, edited);
    SaveToBrain({edited, rest.GetGenes(), nullptr});
    rest.AddChanges(*batch, host);
  }
  for (std::size_t i = 0; i < genes.size(); ++i)
    batch->Add(MakeReplacement(host, genome.IndexOf(genes[i]), std::move(copies[i])));
  return Submit(std::move(batch));
}
