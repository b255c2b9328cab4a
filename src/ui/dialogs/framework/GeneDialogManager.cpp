/*
 * Keeps track of the open gene editors and brings them up to date when the genome changes. An
 * editor is entered under the ID of each of its genes, together with a snapshot of the gene it
 * shows. Each change of the genome compares that snapshot with the gene as it is now, and only a
 * difference makes the editor reload its values or its header. Loops that may close editors run
 * over the copy from GetDialogs, because an editor that unregisters changes the map.
 */
#include "ui/dialogs/framework/GeneDialogManager.h"

#include <wx/msgdlg.h>

#include <algorithm>

#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/panels/PanelHost.h"

GeneDialogManager::~GeneDialogManager() {
  // The main window is going, so it hears nothing of its editors any more.
  for (BaseGeneDialog* dialog : GetDialogs()) {
    dialog->SetRegistry(nullptr);
    dialog->Destroy();
  }
}

void GeneDialogManager::SetGenome(Genome* genome) {
  if (genome == m_listener.GetGenome()) return;
  // The editors go while the listener still has the old genome. The same genome again leaves them
  // open.
  CloseAll();
  m_listener.SetGenome(genome);
}

void GeneDialogManager::Register(BaseGeneDialog& dialog) {
  for (const std::uint64_t id : dialog.GetGeneIds()) {
    // The entry is overwritten right away. When the replaced editor unregisters later, it no
    // longer matches this entry, which belongs to its successor.
    if (BaseGeneDialog* other = FindDialog(id); other && other != &dialog) other->Destroy();
    m_dialogs[id] = &dialog;
  }
  dialog.SetRegistry(this);
  // The starting point for FollowGene, which would otherwise compare the gene with an empty
  // snapshot and reload at the first change.
  if (const Gene* gene = dialog.GetGene()) m_snapshots[&dialog] = TakeGeneSnapshot(*gene);
  m_host.RefreshGenesMenu();
}

void GeneDialogManager::Unregister(const BaseGeneDialog& dialog) {
  // One editor can have several entries, so all are searched by pointer. A second call finds none
  // and leaves the menu alone.
  const auto count = std::erase_if(m_dialogs, [&](const auto& entry) { return entry.second == &dialog; });
  m_snapshots.erase(&dialog);
  if (count > 0) m_host.RefreshGenesMenu();
}

BaseGeneDialog* GeneDialogManager::FindDialog(std::uint64_t uniqueId) const {
  const auto entry = m_dialogs.find(uniqueId);
  return entry == m_dialogs.end() ? nullptr : entry->second;
}

std::vector<std::uint64_t> GeneDialogManager::GetRegisteredIds() const {
  std::vector<std::uint64_t> ids;
  for (const auto& [id, dialog] : m_dialogs) ids.push_back(id);
  return ids;
}

std::vector<BaseGeneDialog*> GeneDialogManager::GetDialogs() const {
  std::vector<BaseGeneDialog*> dialogs;
  for (const auto& [id, dialog] : m_dialogs)
    if (std::ranges::find(dialogs, dialog) == dialogs.end()) dialogs.push_back(dialog);
  return dialogs;
}

void GeneDialogManager::CloseAll() {
  for (BaseGeneDialog* dialog : GetDialogs()) dialog->Destroy();
}

bool GeneDialogManager::ConfirmClosing(wxWindow* parent, const std::vector<BaseGeneDialog*>& dialogs) {
  wxString names;
  // Only editors with input are named; when there are none, the question is skipped.
  for (const BaseGeneDialog* dialog : dialogs)
    if (dialog->HasInput()) names << wxS("\n") << dialog->GetTitle();
  return names.empty() ||
         wxMessageBox(wxS("These windows hold changes that you haven't applied with OK:\n") + names +
                          wxS("\n\nClose them and discard the changes?"),
                      wxS("Gene Windows"), wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, parent) == wxYES;
}

void GeneDialogManager::FollowGene(BaseGeneDialog& dialog) {
  const DialogContext& context = dialog.GetContext();
  const Gene* gene = dialog.GetGene();
  // A new gene is not in the genome yet, so nothing can change it there.
  if (!gene || context.pendingGene) return;
  if (context.IsBatch() && gene->uniqueId != context.batchGeneIds.front()) return;  // it only stands in
  GeneDialogSnapshot now = TakeGeneSnapshot(*gene);
  GeneDialogSnapshot& seen = m_snapshots[&dialog];
  if (now == seen) return;
  // Read before the snapshot is replaced. Other differences concern only the header, and what was
  // typed into the fields survives them.
  const bool bodyChanged = now.body != seen.body || now.ruleNotes != seen.ruleNotes;
  seen = std::move(now);
  if (bodyChanged)
    dialog.ReloadFromGene();
  else
    dialog.RefreshHeader();
}

// Once for each command, undo and other change.
void GeneDialogManager::OnGenomeChanged() {
  for (BaseGeneDialog* dialog : GetDialogs()) {
    const DialogContext& context = dialog->GetContext();
    // A batch editor lives on as long as one of its genes can be found.
    if (context.IsBatch() ? context.ResolveBatchGenes().empty() : !dialog->GetGene()) {
      if (!dialog->HasInput()) dialog->Destroy();
      continue;
    }
    FollowGene(*dialog);
    dialog->RefreshTitle();
  }
  m_host.RefreshGenesMenu();
}

void GeneDialogManager::RefreshChoiceLists() {
  for (BaseGeneDialog* dialog : GetDialogs()) dialog->RefreshChoiceLists();
}
