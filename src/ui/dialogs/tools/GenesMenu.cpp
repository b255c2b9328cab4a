/*
 * Keeps the lower part of a menu filled with the open gene windows and brings one to the front
 * when its item is chosen. The list object is attached to the menu on the first fill and refreshed
 * on every fill. An item's number is its offset into m_entries, so entries and items must be
 * rebuilt together.
 */
#include "ui/dialogs/tools/GenesMenu.h"

#include <wx/menu.h>

#include <vector>

#include "model/core/Genome.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/MenuText.h"

namespace {

constexpr int kFirstEntryId = 10'000;
constexpr int kLastEntryId = 14'999;
// Items at the top that the menu must already hold; Refresh leaves them in place.
constexpr std::size_t kFixedItems = 2;

struct Entry {
  std::uint64_t geneId;
  wxString label;
  bool operator==(const Entry&) const = default;
};

// The gene windows that a menu lists. It belongs to the menu.
class GeneWindowList : public wxClientData {
 public:
  GeneWindowList(PanelHost& host, wxMenu& menu) : m_host(host), m_menu(menu) {
    menu.Bind(
        wxEVT_MENU, [this](wxCommandEvent& event) { ShowWindow(event.GetId()); }, kFirstEntryId,
        kLastEntryId);
  }

  void Refresh();

 private:
  void ShowWindow(int id);

  PanelHost& m_host;
  wxMenu& m_menu;
  std::vector<Entry> m_entries;
};

wxString GetLabel(const BaseGeneDialog& dialog, PanelHost& host) {
  const DialogContext& context = dialog.GetContext();
  if (context.IsBatch()) return dialog.GetTitle();
  const Gene* gene = dialog.GetGene();
  if (!gene) return dialog.GetTitle();
  const wxString name = host.GetGeneDisplayName(gene);
  if (context.pendingGene)
    return wxS("[New] ") + (context.newGeneCaption.empty() ? name : context.newGeneCaption);
  const Genome* genome = host.GetGenome();
  return wxString::Format(wxS("(#%d) %s"), genome ? genome->IndexOf(gene) : -1, name);
}

void GeneWindowList::Refresh() {
  std::vector<Entry> entries;
  for (const BaseGeneDialog* dialog : m_host.GetGeneDialogs().GetDialogs())
    entries.push_back({dialog->GetGeneIds().front(), MenuText(GetLabel(*dialog, m_host), wxS("Gene"))});
  if (entries == m_entries) return;  // it may be open
  m_entries = std::move(entries);
  while (m_menu.GetMenuItemCount() > kFixedItems) m_menu.Destroy(m_menu.GetMenuItems().back());
  int id = kFirstEntryId;
  // Windows beyond the 5000 numbers of the range get no item.
  for (const Entry& entry : m_entries)
    if (id <= kLastEntryId) m_menu.Append(id++, entry.label);
}

void GeneWindowList::ShowWindow(int id) {
  // Number 10002 means the third entry. Its window is looked up by gene id and may be gone by now.
  BaseGeneDialog* dialog = m_host.GetGeneDialogs().FindDialog(m_entries.at(id - kFirstEntryId).geneId);
  if (dialog) dialog->BringToFront();
}

}  // namespace

void FillGenesMenu(PanelHost& host, wxMenu& menu) {
  // The menu owns the object from here on and deletes it with itself.
  if (!menu.GetClientObject()) menu.SetClientObject(new GeneWindowList(host, menu));
  static_cast<GeneWindowList*>(menu.GetClientObject())->Refresh();
}

void CloseAllGeneWindows(PanelHost& host) {
  // Asked before CloseAll, so a refusal ends the whole command.
  if (!host.GetGeneDialogs().ConfirmClosing(host.GetWindow())) return;
  host.GetGeneDialogs().CloseAll();
  host.RefreshGenesMenu();
}
