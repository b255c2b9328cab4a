#include <wx/msgdlg.h>

#include "model/core/Genome.h"
#include "model/queries/GeneIds.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneDialogTable.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"
#include "undo/GeneNotes.h"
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
  return std::min(static_cast<std::size_t>(context.insertIndex), genome.GetGeneCount());
}

bool IsIdTaken(const Genome& genome, const Gene& gene) {
  for (const Gene* other : genome.GetGenesOfSubtype(gene.type, gene.subtype))
    if (other->gene_id == gene.gene_id) return true;
  return false;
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
    if (!ValidateInput()) return false;
    const Applying applying(m_applying);
    if (m_context.IsBatch()) return ApplyToBatch();
    return m_context.pendingGene ? ApplyToNewGene() : ApplyToGene();
  } catch (const std::exception& error) {
    ReportError(this, wxS("Error"), ToWx(error.what()));
    return false;
  }
}

bool BaseGeneDialog::Submit(std::unique_ptr<Command> command) {
  return m_context.mainWindow->GetUndoManager().Submit(std::move(command));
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
  if (caption != m_header.loadedCaption) transaction->caption = FromWx(caption);
  if (m_context.pendingNotes) transaction->notes = *m_context.pendingNotes;
  SaveToTransaction(*transaction);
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

  // Another gene may have got the ID since this one was made; they would share their texts.
  if (IsIdTaken(*genome, *entry.gene)) {
    const auto id = FindFreeGeneId(*genome, m_type.type, m_type.subtype);
    if (!id) {
      ReportError(this, wxS("Error"),
                  wxS("Every ID from 0 to 255 is already used by a gene of this type, so a new one can't "
                      "have its own ID."));
      return false;
    }
    entry.caption = RenumberDescription(entry.caption, entry.gene->gene_id, *id);
    entry.gene->gene_id = *id;
  }
  std::vector<GeneInsertEntry> entries;
  entries.push_back(std::move(entry));
  return Submit(std::make_unique<InsertGeneCommand>(*m_context.mainWindow, entries,
                                                    FindInsertPosition(m_context, *genome)));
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
  auto batch = std::make_unique<BatchGeneCommand>(
      "Edit " + std::to_string(genes.size()) + " " + m_type.batchName, host);
  for (const Gene* gene : genes) {
    GeneInsertEntry edited;
    edited.gene = CopyGene(*gene);
    SaveAll(*edited.gene);
    auto command = std::make_unique<ReplaceGeneCommand>(host, genome.IndexOf(gene), std::move(edited), true);
    command->quiet = true;
    batch->Add(std::move(command));
  }
  return Submit(std::move(batch));
}
