/*
 * Checks the input of an editor and turns it into one command for the undo manager. Apply commits
 * and validates the fields, then takes one of three ways: an existing gene, a new gene or a batch.
 * Each way saves the fields into copies, lets brain editors change other genes through
 * SaveToBrain, looks for gene markers that the edit has spelled and only then submits. A refusal
 * on the way drops the copies, so the genome changes as a whole or not at all.
 */
#include <wx/msgdlg.h>

#include <algorithm>

#include "model/core/Genome.h"
#include "model/formats/GenomeWriter.h"
#include "model/formats/RawGenome.h"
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
#include "undo/commands/WorkingGenes.h"

// How the values of an editor reach the genome: always as working copies inside one command.

namespace {

void ReportError(wxWindow* parent, const wxString& title, const wxString& text) {
  wxMessageBox(text, title, wxOK | wxICON_ERROR, parent);
}

// Where a new gene goes: behind the gene that it was meant to follow, wherever that stands by now.
std::size_t FindInsertPosition(const DialogContext& context, const Genome& genome) {
  // A negative index asks for the end of the genome.
  if (context.insertIndex < 0) return genome.GetGeneCount();
  const int before = genome.IndexOf(genome.FindGeneByUniqueId(context.insertAfterId));
  // With the predecessor at 7 the new gene goes to 8, even if it stood at 4 when the editor was
  // opened.
  if (before >= 0) return static_cast<std::size_t>(before) + 1;
  // The predecessor is gone, so the old index has to do, kept within the places a gene may take:
  // index 40 becomes 30 when only 30 genes are left.
  return std::clamp(static_cast<std::size_t>(context.insertIndex), genome.FirstMovableIndex(),
                    genome.GetGeneCount());
}

// Another gene may have got the ID since the new one was made; they would share their texts. False when no ID
// is free.
bool GiveOwnId(GeneInsertEntry& entry, const Genome& genome) {
  Gene& gene = *entry.gene;
  const auto& others = genome.GetGenesOfSubtype(gene.type, gene.subtype);
  // IDs count within one type and subtype. The new gene is not in the genome yet, so a match is
  // another gene.
  if (std::ranges::find(others, gene.gene_id, &Gene::gene_id) == others.end()) return true;
  const auto id = FindFreeGeneId(genome, gene.type, gene.subtype);
  if (!id) return false;
  // The caption comes first, because it needs the old number that the next line overwrites.
  entry.caption = RenumberDescription(entry.caption, gene.gene_id, *id);
  gene.gene_id = *id;
  return true;
}

// Whether the game would read a gene marker inside the edited gene where there was none before. (A gene that
// ends early in its file holds the marker of the next.)
bool SpellsNewMarker(const Gene& edited, const Gene& before, const GameVersion& game) {
  const Bytes now = GeneRecordBytes(edited, game);
  const Bytes old = GeneRecordBytes(before, game);
  // Markers are compared by position. One at 12 is fine when the old record has one at 12 as well,
  // and the search goes on from 13; otherwise it is new. Position 0 is left out, as only markers
  // inside the gene matter.
  for (auto at = FindNextGeneMarker(now, 1); at != kNoMarker; at = FindNextGeneMarker(now, at + 1))
    if (FindNextGeneMarker(old, at) != at) return true;
  return false;
}

std::unique_ptr<InsertGeneCommand> MakeInsertion(PanelHost& host, std::size_t position,
                                                 GeneInsertEntry entry) {
  // An entry owns its gene and can't be copied, which rules out an initializer list.
  std::vector<GeneInsertEntry> entries;
  entries.push_back(std::move(entry));
  return std::make_unique<InsertGeneCommand>(host, entries, position);
}

std::unique_ptr<Command> MakeReplacement(PanelHost& host, std::size_t position, std::unique_ptr<Gene> gene) {
  GeneInsertEntry entry;
  entry.gene = std::move(gene);
  return std::make_unique<ReplaceGeneCommand>(host, position, std::move(entry), true);
}

void AddChanges(BatchGeneCommand& batch, PanelHost& host, WorkingGenes& working) {
  const Genome& genome = *host.GetGenome();
  for (std::unique_ptr<Gene>& gene : working.TakeChanged()) {
    // The changed genes are copies, so their places are found by the unique ID that they share
    // with the originals.
    const int position = genome.IndexOf(genome.FindGeneByUniqueId(gene->uniqueId));
    batch.Add(MakeReplacement(host, position, std::move(gene)));
  }
}

std::vector<SVRuleNoteRecord> MakeRuleNotes(const Gene& gene, const std::array<SVNoteStruct, 2>& notes) {
  std::vector<SVRuleNoteRecord> records;
  // The index in the array is the number of the rule. If only the second has notes, the result is
  // a single record with rule 1.
  for (std::uint16_t rule = 0; rule < notes.size(); ++rule)
    if (!notes[rule].IsEmpty()) records.push_back({gene.type, gene.subtype, gene.gene_id, rule, notes[rule]});
  return records;
}

}  // namespace

bool BaseGeneDialog::Apply() {
  // The editor need not follow what it changes itself.
  struct Applying {
    // The destructor clears the flag on every way out, also when saving throws.
    bool& flag;
    explicit Applying(bool& target) : flag(target) { flag = true; }
    ~Applying() { flag = false; }
  };
  try {
    // The numbers are committed first, so ValidateInput runs only when each of them could be read.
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

bool BaseGeneDialog::CheckMarkers(const Gene& edited, const Gene& before) {
  // Without a known game there is no record layout to compare, and the gene passes.
  const GameVersion* game = m_context.GetGenome()->GetGameVersion();
  if (!game || !SpellsNewMarker(edited, before, *game)) return true;
  ReportError(
      this, wxS("Invalid Input"),
      wxS("With these values the gene contains the bytes \"gene\" or \"gend\", which the game reads as "
          "a gene marker. Change one of the values that you have edited."));
  return false;
}

bool BaseGeneDialog::Submit(std::unique_ptr<Command> command) {
  // OnApplied must not run for a command that the undo manager has turned down.
  if (!m_context.mainWindow->GetUndoManager().Submit(std::move(command))) return false;
  OnApplied();
  return true;
}

std::size_t BaseGeneDialog::GetGenePosition() const {
  const Genome& genome = *m_context.GetGenome();
  // For a new gene this is the place it would take now, counted without the gene itself.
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
  // Only a caption that the user has changed is handed over.
  if (caption != m_header.shownCaption) transaction->caption = FromWx(caption);
  // Absent notes mean untouched ones. Notes that are present but empty are handed over too, so
  // that they can be cleared.
  if (m_context.pendingNotes) transaction->notes = *m_context.pendingNotes;
  if (IsBrainEditor())
    SaveToBrain({{&transaction->GetGene()}, transaction->EditAllGenes(), &transaction->ruleNotes});
  // Comes after SaveToBrain, which can still change the gene. The original in the genome serves as
  // the state before.
  if (!CheckMarkers(transaction->GetGene(), *gene)) return false;
  return Submit(std::move(transaction));
}

bool BaseGeneDialog::ApplyToNewGene() {
  const Genome* genome = m_context.GetGenome();
  if (!genome) {
    ReportError(this, wxS("Error"), wxS("No genome available"));
    return false;
  }
  GeneInsertEntry entry;
  // Editing a copy leaves the pending gene as it was, so the user can correct the input and apply
  // again after a refusal.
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
  // Genes outside the brain touch no others, and the insertion alone is enough. The markers are
  // checked before the entry is moved away.
  if (!IsBrainEditor())
    return CheckMarkers(*entry.gene, *m_context.pendingGene) &&
           Submit(MakeInsertion(host, position, std::move(entry)));
  WorkingGenes others(*genome, {});
  std::array<SVNoteStruct, 2> ruleNotes;
  BrainEdit edit{{entry.gene.get()}, others.GetGenes(), &ruleNotes};
  // SaveToBrain gets the genes in the order they will have, with the new one already in its place.
  // At position 3, the gene that was at 3 follows it.
  edit.genes.insert(edit.genes.begin() + static_cast<std::ptrdiff_t>(position), entry.gene.get());
  SaveToBrain(edit);
  if (!CheckMarkers(*entry.gene, *m_context.pendingGene)) return false;
  // The records carry the gene's ID, so they are made after GiveOwnId has settled it and before
  // the entry is moved.
  entry.ruleNotes = MakeRuleNotes(*entry.gene, ruleNotes);

  auto insertion = MakeInsertion(host, position, std::move(entry));
  auto batch = std::make_unique<BatchGeneCommand>(insertion->GetName());
  // The replacements go in before the insertion because their positions are counted without the
  // new gene. An insertion at 5 would move a gene from 8 to 9.
  AddChanges(*batch, host, others);
  batch->Add(std::move(insertion));
  if (!Submit(std::move(batch))) return false;
  host.GoToGene(position);  // as after any other insertion; a batch leaves the list alone
  return true;
}

// True also when the user gave up: the editor has no further use then.
bool BaseGeneDialog::ApplyToBatch() {
  std::vector<Gene*> genes = m_context.ResolveBatchGenes();
  // The fields of this editor fit only one kind of gene, so a gene that has become another kind
  // counts as lost.
  std::erase_if(genes, [this](const Gene* gene) {
    return gene->type != m_type.type || gene->subtype != m_type.subtype;
  });
  const std::size_t total = m_context.batchGeneIds.size();
  if (genes.empty()) {
    ReportError(this, wxS("Batch Edit Failed"),
                wxS("None of the selected genes can still be edited. No changes were applied."));
    return false;
  }
  // With 5 genes chosen and 3 left, the question speaks of 2 of 5.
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
  // The genes, copies and pointers run in parallel by index. The pointers stay valid while the
  // vector of copies grows, since each gene has its own allocation.
  std::vector<std::unique_ptr<Gene>> copies;
  std::vector<Gene*> edited;
  for (const Gene* gene : genes) {
    copies.push_back(CopyGene(*gene));
    SaveAll(*copies.back());
    edited.push_back(copies.back().get());
  }
  if (IsBrainEditor()) {
    // The edited copies are handed in along with the genome, so that SaveToBrain works with the
    // new values. A batch passes null for the rule notes.
    WorkingGenes others(genome, edited);
    SaveToBrain({edited, others.GetGenes(), nullptr});
    AddChanges(*batch, host, others);
  }
  // All are checked before the first copy is moved into the batch; a single new marker stops the
  // whole edit.
  for (std::size_t i = 0; i < genes.size(); ++i)
    if (!CheckMarkers(*copies[i], *genes[i])) return false;
  for (std::size_t i = 0; i < genes.size(); ++i)
    batch->Add(MakeReplacement(host, genome.IndexOf(genes[i]), std::move(copies[i])));
  return Submit(std::move(batch));
}
