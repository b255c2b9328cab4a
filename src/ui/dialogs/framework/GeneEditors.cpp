/*
 * Opens the editors for a gene in the genome, for a new gene and for a batch. Each function first
 * checks its genes and finds the line of the table for their kind, then fills a context that names
 * genes by unique ID rather than by position. CreateAndShow takes it from there: it builds the
 * window, moves it off the others, registers it and shows it. A null result means that no editor
 * was opened.
 */
#include "ui/dialogs/framework/GeneEditors.h"

#include <wx/display.h>
#include <wx/msgdlg.h>

#include <algorithm>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/genes/HalfLivesGene.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/dialogs/framework/GeneDialogTable.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

namespace {

// A kind can be in the table without a function to make its editor, and then counts as having
// none.
const GeneDialogType* FindEditorType(const Gene& gene) {
  return HasGeneEditor(gene.type, gene.subtype) ? FindGeneDialogType(gene.type, gene.subtype) : nullptr;
}

// Says in the status bar when there is none.
const GeneDialogType* RequireEditorType(PanelHost& host, const Gene& gene) {
  const GeneDialogType* type = FindEditorType(gene);
  if (!type)
    host.ShowStatus(wxString::Format(wxS("There is no editor for %s genes."), ToWx(GetGeneFullName(gene))));
  return type;
}

DialogContext MakeContext(PanelHost& host) {
  DialogContext context;
  context.mainWindow = &host;
  // The host must have a genome here; the callers have checked that.
  context.expectedGenomeId = host.GetGenome()->GetGenomeId();
  return context;
}

// Null when the editor can't be built; the user then knows why.
BaseGeneDialog* CreateGeneDialog(const GeneDialogType& type, DialogContext context) {
  // Taken now, because the context is moved into the editor on the next line and the error message
  // still needs a parent.
  wxWindow* parent = context.mainWindow->GetWindow();
  BaseGeneDialog* dialog = type.create(type, std::move(context));
  // Both handlers fall through to Destroy, since the window exists even when Build fails.
  // MissingFieldError has to be caught first: it is a std::exception as well, and the user would
  // get a second message.
  try {
    dialog->Build();
    return dialog;
  } catch (const MissingFieldError&) {  // has told it itself
  } catch (const std::exception& error) {
    wxMessageBox(wxString::Format(wxS("The %s editor could not open this gene."), ToWx(type.word)) +
                     wxS("\n\n") + ToWx(error.what()),
                 wxS("Error"), wxOK | wxICON_ERROR, parent);
  }
  dialog->Destroy();
  return nullptr;
}

// Editors of one kind have one size: a new one would hide the last completely.
void MoveOffOthers(wxWindow& dialog, const std::vector<BaseGeneDialog*>& others) {
  const wxRect screen = wxDisplay(&dialog).GetClientArea();
  const int step = dialog.FromDIP(30);
  const auto isHidden = [&](const wxWindow* other) { return other->GetPosition() == dialog.GetPosition(); };
  // With others at (100, 100) and (130, 130) and a step of 30, a window at (100, 100) ends at
  // (160, 160). Only an equal position counts as hidden. The loop ends at the edge of the screen
  // at the latest, where the window stays put.
  while (std::ranges::any_of(others, isHidden)) {
    const wxRect next(dialog.GetPosition() + wxPoint(step, step), dialog.GetSize());
    if (!screen.Contains(next)) return;
    dialog.Move(next.GetPosition());
  }
}

BaseGeneDialog* CreateAndShow(const GeneDialogType& type, DialogContext context) {
  // Taken before the context is moved away.
  PanelHost& host = *context.mainWindow;
  BaseGeneDialog* dialog = CreateGeneDialog(type, std::move(context));
  if (!dialog) return nullptr;
  // Must come before Register. Otherwise the window would be among the others, find itself hidden
  // by itself and wander to the edge of the screen.
  MoveOffOthers(*dialog, host.GetGeneDialogs().GetDialogs());
  // Here the other editors of the same genes close, which AskToCloseEditors has announced for a
  // batch.
  host.GetGeneDialogs().Register(*dialog);
  dialog->Show();
  dialog->Raise();
  return dialog;
}

// Returns false so that a check can refuse and leave in one statement.
bool Refuse(PanelHost& host, const wxString& text) {
  wxMessageBox(text, wxS("Cannot Batch Edit"), wxOK | wxICON_WARNING, host.GetWindow());
  return false;
}

bool CheckBatch(PanelHost& host, const std::vector<std::size_t>& positions, bool selectFields) {
  const Genome& genome = *host.GetGenome();
  // Also true for an empty selection, so the check for one type needn't explain that case.
  if (std::ranges::none_of(positions, [&](std::size_t position) { return genome.GetGene(position); }))
    return Refuse(host, wxS("No valid genes selected."));
  if (!CanBatchEdit(&genome, positions))
    return Refuse(host, wxS("All selected genes must be of the same type for batch editing.\n\nSelect only "
                            "genes of a single type (e.g., all Pigment genes, all Receptor genes, etc.)"));
  // CanBatchEdit has made sure that there is a first gene, and it stands for all, as they are of
  // one kind.
  const wchar_t* obstacle =
      selectFields ? GetFieldChoiceObstacle(*genome.GetGene(positions.front())) : nullptr;
  return !obstacle || Refuse(host, obstacle);
}

// Open editors of the genes would close; false when the user would rather keep them.
bool AskToCloseEditors(PanelHost& host, const std::vector<std::uint64_t>& geneIds) {
  // Counts genes, not windows: a batch editor that holds three of them counts as three. Nothing is
  // closed yet.
  const auto open = std::ranges::count_if(
      geneIds, [&](std::uint64_t id) { return host.GetGeneDialogs().FindDialog(id) != nullptr; });
  if (open == 0) return true;
  const wxString text =
      open == 1
          ? wxString(
                wxS("One of the selected genes has an editor open. Starting the batch edit will close that "
                    "window and discard any edits you haven't applied with OK.\n\nStart the batch edit?"))
          : wxString::Format(
                wxS("%zu of the selected genes have editors open. Starting the batch edit will close those "
                    "windows and discard any edits you haven't applied with OK.\n\nStart the batch edit?"),
                static_cast<std::size_t>(open));
  return wxMessageBox(text, wxS("Batch Edit"), wxYES_NO | wxICON_WARNING, host.GetWindow()) == wxYES;
}

}  // namespace

BaseGeneDialog* OpenGeneEditor(PanelHost& host, const Gene* gene) {
  const Genome* genome = host.GetGenome();
  // The gene must be in the host's present genome, because the editor finds it there again by its
  // ID.
  if (!gene || !genome || genome->IndexOf(gene) < 0) return nullptr;
  // Bringing the open editor to the front keeps what was typed; a second one would close it when
  // registered.
  if (BaseGeneDialog* open = host.GetGeneDialogs().FindDialog(gene->uniqueId)) {
    open->BringToFront();
    return open;
  }
  const GeneDialogType* type = RequireEditorType(host, *gene);
  if (!type) return nullptr;
  DialogContext context = MakeContext(host);
  context.geneId = gene->uniqueId;
  return CreateAndShow(*type, std::move(context));
}

BaseGeneDialog* OpenNewGeneEditor(PanelHost& host, GeneInsertEntry entry, std::int64_t insertIndex) {
  Genome* genome = host.GetGenome();
  if (!entry.gene || !genome) return nullptr;
  // Looked up while the entry still owns the gene, which moves into the context below.
  const GeneDialogType* type = FindEditorType(*entry.gene);
  if (!type) {
    wxMessageBox(wxS("Cannot create editor for this gene type"), wxS("Error"), wxOK | wxICON_ERROR,
                 host.GetWindow());
    return nullptr;
  }
  DialogContext context = MakeContext(host);
  entry.gene->genome = genome;  // whose rules it follows from now on
  context.pendingGene = std::move(entry.gene);
  context.newGeneCaption = ToWx(entry.caption);
  // Empty notes stay unset, and ApplyToNewGene reads that as no notes.
  if (!entry.notes.empty()) context.pendingNotes = std::move(entry.notes);
  context.insertIndex = insertIndex;
  // An index of 5 remembers the gene at 4, so the new one can follow it even if genes move in the
  // meantime. At 0 or below there is no predecessor to remember.
  if (const Gene* before = insertIndex > 0 ? genome->GetGene(insertIndex - 1) : nullptr)
    context.insertAfterId = before->uniqueId;
  return CreateAndShow(*type, std::move(context));
}

BaseGeneDialog* OpenBatchEditor(PanelHost& host, const std::vector<std::size_t>& positions,
                                bool selectFields) {
  const Genome* genome = host.GetGenome();
  if (!genome || !CheckBatch(host, positions, selectFields)) return nullptr;
  DialogContext context = MakeContext(host);
  // CheckBatch has confirmed a gene at each position, so none of these is null.
  for (const std::size_t position : positions)
    context.batchGeneIds.push_back(genome->GetGene(position)->uniqueId);
  context.selectFields = selectFields;

  const GeneDialogType* type = RequireEditorType(host, *genome->GetGene(positions.front()));
  // The type is settled first; the user is not asked to give up open editors for a batch that has
  // no editor.
  if (!type || !AskToCloseEditors(host, context.batchGeneIds)) return nullptr;
  return CreateAndShow(*type, std::move(context));
}

bool HasGeneEditor(std::uint8_t type, std::uint8_t subtype) {
  const GeneDialogType* entry = FindGeneDialogType(type, subtype);
  return entry && entry->create;
}

bool CanBatchEdit(const Genome* genome, const std::vector<std::size_t>& positions) {
  // A batch needs at least two positions.
  if (!genome || positions.size() < 2) return false;
  const Gene* first = genome->GetGene(positions.front());
  // A position without a gene rules out the whole selection, as does a gene of another type or
  // subtype.
  return first && std::ranges::all_of(positions, [&](std::size_t position) {
           const Gene* gene = genome->GetGene(position);
           return gene && gene->type == first->type && gene->subtype == first->subtype;
         });
}

// Null means that the fields can be chosen. The texts are literals, so the pointer stays valid.
const wchar_t* GetFieldChoiceObstacle(const Gene& gene) {
  return gene.IsGenus()             ? L"Genus genes do not support field selection (only one allowed)"
         : As<HalfLivesGene>(&gene) ? L"Half-Lives genes do not support field selection"
                                    : nullptr;
}
