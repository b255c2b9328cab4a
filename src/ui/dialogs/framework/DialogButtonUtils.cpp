/*
 * Makes the button row of a gene editor, lets the close keys act as Cancel, and edits notes. Help
 * and notes look up the genome at the moment they are used, through the panel host or the dialog
 * context. Edited notes go into the context's pendingNotes and not into the genome.
 */
#include "ui/dialogs/framework/DialogButtonUtils.h"

#include <wx/app.h>
#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/sizer.h>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/fields/GeneFieldRegistry.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/GeneHelpWindow.h"
#include "ui/dialogs/notes/GeneNotesDialog.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/CloseKeys.h"
#include "ui/widgets/ToWx.h"

namespace {

void AddHelpButton(wxSizer& row, wxWindow* parent, const Gene& gene) {
  const int game = gene.GetGame();
  const std::string typeName = gene.GetTypeName();
  const GeneFieldRegistry& registry = GeneFieldRegistry::Instance();
  // A gene that stands in no genome gets no Help button, nor does a type without help entries.
  if (!gene.genome || registry.FindHelpEntries(typeName, game, gene.GetTargetGame()).empty()) return;

  const wxString title = wxString::Format(wxS("%s Help (C%d)"), ToWx(GetGeneFullName(gene)), game);
  auto* help = new wxButton(parent, wxID_ANY, wxS("Help"));
  // The lambda copies type name, game and title instead of keeping the gene, which may be gone by
  // the time of the click. Without a host or genome the click does nothing.
  help->Bind(wxEVT_BUTTON, [parent, typeName, game, title](wxCommandEvent&) {
    PanelHost* host = FindPanelHost(parent);
    const Genome* genome = host ? host->GetGenome() : nullptr;
    if (genome) ShowGeneHelpWindow(parent, typeName, game, genome->GetTargetGame(), title);
  });
  row.Add(help, 0, wxALL | wxALIGN_CENTRE_VERTICAL, parent->FromDIP(5));
}

void Cancel(wxDialog& dialog) {
  // Remembered before the event, because its handler may end the modal loop. A dialog that was
  // modal and no longer is has been dealt with and must not be closed again.
  const bool modal = dialog.IsModal();
  wxCommandEvent event(wxEVT_BUTTON, wxID_CANCEL);
  event.SetEventObject(&dialog);
  dialog.ProcessWindowEvent(event);
  // Still modal here means that no handler has ended the loop. A modeless dialog is closed unless
  // the handler has already scheduled its destruction.
  if (dialog.IsModal())
    dialog.EndModal(wxID_CANCEL);
  else if (!modal && !wxTheApp->IsScheduledForDestruction(&dialog))
    dialog.Close();
}

}  // namespace

wxSizer* DialogButtonUtils::CreateStandardButtonLayout(wxWindow* parent, int notesId, const Gene* gene) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(new wxButton(parent, notesId, wxS("Notes")), 0, wxALL | wxALIGN_CENTRE_VERTICAL,
           parent->FromDIP(5));
  if (gene) AddHelpButton(*row, parent, *gene);
  row->AddStretchSpacer();
  auto* buttons = new wxStdDialogButtonSizer;
  auto* ok = new wxButton(parent, wxID_OK);
  ok->SetDefault();
  buttons->AddButton(ok);
  buttons->AddButton(new wxButton(parent, wxID_CANCEL));
  // Realize puts the buttons into the order of the platform and so must follow the AddButton
  // calls.
  buttons->Realize();
  row->Add(buttons, 0, wxALIGN_CENTRE_VERTICAL);
  return row;
}

void DialogButtonUtils::SetupDialogAccelerators(wxDialog& dialog) {
  BindCloseKeys(dialog, [&dialog] { Cancel(dialog); });
}

void DialogButtonUtils::EditGeneNotes(wxWindow* parent, DialogContext& context) {
  const Gene* gene = context.ResolveGene();
  if (context.IsBatch() || !gene) return;
  std::string notes = context.pendingNotes.value_or(std::string());
  const Genome* genome = context.GetGenome();
  // Notes from an earlier visit go first, even when they were emptied. A new gene has none in the
  // genome and starts with an empty text.
  if (!context.pendingNotes && !context.pendingGene && genome)
    notes = genome->captions.GetAnnotation(gene->type, gene->subtype, gene->gene_id).notes;
  // A result without a value leaves the earlier pending notes as they were.
  if (auto edited = ShowGeneNotesDialog(parent, notes)) context.pendingNotes = std::move(edited);
}
