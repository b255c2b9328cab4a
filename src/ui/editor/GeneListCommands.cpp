/*
 * Keeps the commands of the gene list in tables, from which the menus are filled and ids and
 * shortcuts are looked up. A row says how many selected genes it needs, what else must hold and
 * what to run; CanRun judges it both for greying an item and again before running it. Organs and
 * sort columns have no rows: their ids are a base plus an index, and RunGeneListCommand decodes
 * them by range before it searches the tables.
 */
#include "ui/editor/GeneListCommands.h"

#include <gtk/gtk.h>
#include <wx/event.h>
#include <wx/menu.h>

#include <algorithm>
#include <span>
#include <string_view>
#include <vector>

#include "model/core/Genome.h"
#include "model/queries/GeneMoves.h"
#include "model/queries/GeneTexts.h"
#include "model/queries/Organs.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/dialogs/tools/BulkHeaderEditDialog.h"
#include "ui/dialogs/tools/MutateGenome.h"
#include "ui/editor/GeneClipboardAccess.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/NewGeneDialog.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/library/GeneLibrary.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/widgets/MenuText.h"
#include "ui/widgets/ToWx.h"
#include "undo/UndoManager.h"

namespace {

using Panel = GeneEditorPanel;
using Genes = std::vector<std::size_t>;

// The offset is a template argument because a row holds a plain function pointer, which can't
// carry a value of its own.
template <int kOffset>
void MoveBy(Panel& panel) {
  panel.MoveGenesBy(panel.GetSelectedGeneIndices(), kOffset);
}
template <int kOffset>
bool CanMoveBy(const Panel& panel, const Genes& selected) {
  // The selection is tested first, so the genome is dereferenced only when something is selected.
  // A limited offset of 0 means that the genes can't move that way at all; a shorter move than
  // asked for still counts.
  return !selected.empty() && LimitMoveOffset(*panel.GetGenome(), selected, kOffset) != 0;
}

void MoveToOrgan(Panel& panel, std::size_t organ) {
  // The menu id carries just the organ's place, so its end is looked up again when the command
  // runs. Without a genome or such an organ nothing moves.
  const auto end = panel.GetGenome() ? FindOrganEnd(*panel.GetGenome(), organ) : std::nullopt;
  if (end) panel.MoveGenes(panel.GetSelectedGeneIndices(), *end, true);
}

// Asks the filter for the genes around the selected one.
void ShowRelatives(Panel& panel, const wxString& key) {
  const Genes selected = panel.GetSelectedGeneIndices();
  // The filter gets the gene's index in the genome, not its ID: gene 7 with the key "requires:"
  // gives "requires:7". With none or several selected the filter stays as it is.
  if (selected.size() == 1) panel.SetFilterText(key + wxString::Format(wxS("%zu"), selected.front()));
}

// Null without a host. The Undo and Redo rows test this in mayRun, and their run dereferences it
// unchecked, so run must not be called without CanRun.
UndoManager* GetUndo(const Panel& panel) {
  PanelHost* host = panel.GetHost();
  return host ? &host->GetUndoManager() : nullptr;
}

// Has the signature of mayRun, to stand in the tables directly. Rows whose run dereferences the
// host rely on it.
bool HasHost(const Panel& panel, const Genes&) {
  return panel.GetHost() && panel.GetGenome();
}

// An empty clipboard counts as 0, which FillMenu treats as plural, so the greyed item then reads
// "Paste Genes".
std::size_t CountClipboardGenes() {
  const ClipboardGenes genes = GetClipboardGeneData();
  return genes ? genes->genes.size() : 0;
}

// Declared ahead because kMenu points to them, while their bodies come after the tables and
// FillMenu.
void FillMoveMenu(wxMenu& menu, const Panel& panel);
void FillOrganMenu(wxMenu& menu, const Panel& panel);
void FillSortMenu(wxMenu& menu, const Panel& panel);

// One row of a menu, or a key or button without a menu item. The defaults make an empty row a
// separator, so a row names just what differs. Both limits on the selection are inclusive, and
// mayRun adds conditions that a count can't express. Lambdas in the rows must not capture, since
// they have to convert to function pointers.
struct ListCommand {
  int id = wxID_SEPARATOR;
  std::string_view shortcut = {};                  // the identifier that its key belongs to
  const wchar_t* label = nullptr;                  // none: only a key or a button
  const wchar_t* pluralLabel = nullptr;            // unless one gene is selected; %zu stands for their number
  std::size_t fewest = 0, most = ~std::size_t{0};  // selected genes with which it can run
  std::size_t shownFrom = 0;                       // selected genes; with fewer the menu leaves it out
  bool hidden = false;                             // and so it does whenever it can't run
  // Null for separators and submenus, which FindListCommand therefore passes over.
  void (*run)(Panel& panel) = nullptr;
  bool (*mayRun)(const Panel& panel, const Genes& selected) = nullptr;
  void (*fillSubmenu)(wxMenu& menu, const Panel& panel) = nullptr;
  std::size_t (*countGenes)() = nullptr;  // that the label speaks of, if not the selected ones
};

// The rows stand in the order of the menu. An empty row is a separator that is always there, while
// one with shownFrom = 1 goes away when nothing is selected, so that it doesn't remain beside
// items that have gone too. A row without shownFrom or hidden stays in the menu and is greyed when
// it can't run.
constexpr ListCommand kMenu[] = {
    {.id = GeneListCommand::Edit,
     .shortcut = "panel.edit_gene_inline",
     .label = L"Edit Gene",
     .fewest = 1,
     .most = 1,
     .shownFrom = 1,
     .run = [](Panel& panel) { panel.EditSelectedGene(); }},
    {.id = GeneListCommand::BatchEditAll,
     .shortcut = "edit.batch_edit_all",
     .label = L"Batch Edit All Fields for %zu Genes",
     .shownFrom = 2,
     .run = [](Panel& panel) { panel.BatchEditSelectedGenes(false); },
     .mayRun = [](const Panel& panel, const Genes&) { return panel.CanBatchEditSelectedGenes(false); }},
    {.id = GeneListCommand::BatchEditSelected,
     .shortcut = "edit.batch_edit_selective",
     .label = L"Batch Edit Selected Fields for %zu Genes",
     .shownFrom = 2,
     .run = [](Panel& panel) { panel.BatchEditSelectedGenes(true); },
     .mayRun = [](const Panel& panel, const Genes&) { return panel.CanBatchEditSelectedGenes(true); }},
    {.shownFrom = 1},
    {.id = GeneListCommand::Rename,
     .shortcut = "panel.rename",
     .label = L"Rename Gene...",
     .fewest = 1,
     .most = 1,
     .run = [](Panel& panel) { panel.RenameSelectedGene(); }},
    {.id = GeneListCommand::ChangeId,
     .label = L"Change ID...",
     .fewest = 1,
     .most = 1,
     .run = [](Panel& panel) { panel.ChangeSelectedGeneId(); }},
    {.id = GeneListCommand::Delete,
     .shortcut = "panel.delete_gene",
     .label = L"Delete Gene",
     .pluralLabel = L"Delete Genes",
     .fewest = 1,
     .run = [](Panel& panel) { panel.DeleteSelectedGenes(); }},
    {},
    {.id = GeneListCommand::Cut,
     .shortcut = "edit.cut",
     .label = L"Cut Gene",
     .pluralLabel = L"Cut Genes",
     .fewest = 1,
     .run = [](Panel& panel) { panel.CutGenes(); }},
    {.id = GeneListCommand::Copy,
     .shortcut = "edit.copy",
     .label = L"Copy Gene",
     .pluralLabel = L"Copy Genes",
     .fewest = 1,
     .run = [](Panel& panel) { panel.CopyGenes(); }},
    {.id = GeneListCommand::CopyAsText,
     .label = L"Copy Gene as Text",
     .pluralLabel = L"Copy Genes as Text",
     .fewest = 1,
     .run = [](Panel& panel) { panel.CopyGenesAsText(); }},
    {.id = GeneListCommand::Paste,
     .shortcut = "edit.paste",
     .label = L"Paste Gene",
     .pluralLabel = L"Paste Genes",
     .run = [](Panel& panel) { panel.PasteGenes(); },
     .mayRun = [](const Panel& panel, const Genes&) { return panel.CanPasteGenes(); },
     .countGenes = CountClipboardGenes},
    {.id = GeneListCommand::PasteReplaceSelected,
     .shortcut = "edit.paste_replace_selected",
     .label = L"Paste and Replace Selected Gene",
     .pluralLabel = L"Paste and Replace Selected Genes",
     .fewest = 1,
     .run = [](Panel& panel) { panel.PasteReplaceSelected(); },
     .mayRun = [](const Panel& panel, const Genes&) { return panel.CanPasteGenes(); }},
    {},
    {.id = GeneListCommand::EditHeaders,
     .label = L"Edit Header...",
     .pluralLabel = L"Edit Headers...",
     .fewest = 1,
     .shownFrom = 1,
     .run = [](Panel& panel) { EditGeneHeaders(*panel.GetHost(), panel.GetSelectedGeneIndices()); },
     .mayRun = HasHost},
    {.shownFrom = 1},
    {.id = GeneListCommand::AddToLibrary,
     .label = L"Add Gene to Library...",
     .pluralLabel = L"Add Genes to Library...",
     .fewest = 1,
     .shownFrom = 1,
     .run = [](Panel& panel) { AddGenesToLibrary(*panel.GetHost(), panel.GetSelectedGeneIndices()); },
     .mayRun = HasHost},
    {.id = GeneListCommand::Mutate,
     .label = L"Mutate Gene...",
     .pluralLabel = L"Mutate %zu Selected Genes...",
     .fewest = 1,
     .shownFrom = 1,
     .run = [](Panel& panel) { MutateGenome(*panel.GetHost(), panel.GetSelectedGeneIndices(), true); },
     .mayRun = HasHost},
    {.shownFrom = 1},
    {.id = GeneListCommand::Undo,
     .shortcut = "edit.undo",
     .label = L"Undo",
     .run = [](Panel& panel) { GetUndo(panel)->Undo(); },
     .mayRun = [](const Panel& panel, const Genes&) { return GetUndo(panel) && GetUndo(panel)->CanUndo(); }},
    {.id = GeneListCommand::Redo,
     .shortcut = "edit.redo",
     .label = L"Redo",
     .run = [](Panel& panel) { GetUndo(panel)->Redo(); },
     .mayRun = [](const Panel& panel, const Genes&) { return GetUndo(panel) && GetUndo(panel)->CanRedo(); }},
    {},
    {.id = wxID_ANY, .label = L"Move", .fillSubmenu = FillMoveMenu},
    {.id = GeneListCommand::MoveToPosition,
     .label = L"Move to Position...",
     .fewest = 1,
     .most = 1,
     .run = [](Panel& panel) { panel.AskForPosition(); }},
    {.id = wxID_ANY, .label = L"Move to Organ", .shownFrom = 1, .fillSubmenu = FillOrganMenu},
    {},
    {.id = GeneListCommand::ShowRequired,
     .label = L"Show Genes Required By This Gene",
     .fewest = 1,
     .most = 1,
     .run = [](Panel& panel) { ShowRelatives(panel, wxS("requires:")); }},
    {.id = GeneListCommand::ShowDependent,
     .label = L"Show Genes That Depend On This Gene",
     .fewest = 1,
     .most = 1,
     .run = [](Panel& panel) { ShowRelatives(panel, wxS("depends:")); }},
    {.id = wxID_ANY, .label = L"Sort By", .fillSubmenu = FillSortMenu},
    {},
    {.id = GeneListCommand::NewHere,
     .label = L"Create a New Gene Here",
     .hidden = true,
     .run = [](Panel& panel) { CreateNewGeneAfter(*panel.GetHost(), *panel.GetMenuGene()); },
     .mayRun = [](const Panel& panel, const Genes&) { return panel.GetHost() && panel.GetMenuGene(); }},
};

// The four moves by an offset set no fewest, because CanMoveBy already refuses an empty selection.
// They are greyed at the ends of the genome, whereas the moves to top and bottom need just a
// selection.
constexpr ListCommand kMoveMenu[] = {
    {.id = GeneListCommand::MoveUp,
     .shortcut = "panel.move_gene_up",
     .label = L"Up",
     .run = MoveBy<-1>,
     .mayRun = CanMoveBy<-1>},
    {.id = GeneListCommand::MoveDown,
     .shortcut = "panel.move_gene_down",
     .label = L"Down",
     .run = MoveBy<1>,
     .mayRun = CanMoveBy<1>},
    {.id = GeneListCommand::MoveUp10,
     .shortcut = "panel.move_gene_up_10",
     .label = L"Up 10",
     .run = MoveBy<-10>,
     .mayRun = CanMoveBy<-10>},
    {.id = GeneListCommand::MoveDown10,
     .shortcut = "panel.move_gene_down_10",
     .label = L"Down 10",
     .run = MoveBy<10>,
     .mayRun = CanMoveBy<10>},
    {},
    {.id = GeneListCommand::MoveToTop,
     .label = L"To Top",
     .fewest = 1,
     .run = [](Panel& panel) { panel.MoveGenes(panel.GetSelectedGeneIndices(), 0); }},
    {.id = GeneListCommand::MoveToBottom,
     .label = L"To Bottom",
     .fewest = 1,
     .run =
         [](Panel& panel) {
           // The target is a place between genes: 0 is before the first, and the count, one past
           // the last index, is behind the last.
           panel.MoveGenes(panel.GetSelectedGeneIndices(), panel.GetGenome()->GetGeneCount());
         }},
};

// These rows have no label and must not be given to FillMenu. They are found by id or shortcut
// like the others.
constexpr ListCommand kKeysAndButtons[] = {
    {.id = GeneListCommand::SelectAll,
     .shortcut = "edit.select_all",
     .run = [](Panel& panel) { panel.SelectAllGenes(); }},
    {.id = GeneListCommand::Find,
     .shortcut = "edit.find",
     .run = [](Panel& panel) { panel.ToggleFilterBar(); }},
    {.id = GeneListCommand::New, .run = [](Panel& panel) { panel.CreateGene(); }, .mayRun = HasHost},
};

// Gives the first row that can be run and fits, in the order menu, move menu, keys and buttons.
// The order matters for shortcuts: if two rows match the same key, the earlier one wins. The
// pointer stays valid, as the tables live as long as the program.
template <class Predicate>
const ListCommand* FindListCommand(Predicate fits) {
  for (const std::span<const ListCommand> table :
       {std::span<const ListCommand>(kMenu), std::span<const ListCommand>(kMoveMenu),
        std::span<const ListCommand>(kKeysAndButtons)})
    for (const ListCommand& command : table)
      if (command.run && fits(command)) return &command;
  return nullptr;
}

// The count is checked before mayRun, so a condition is asked only for a selection within the
// row's limits. The selection is a parameter because RunGeneListShortcut passes a shortened one.
bool CanRun(const Panel& panel, const ListCommand& command, const Genes& selected) {
  return selected.size() >= command.fewest && selected.size() <= command.most &&
         (!command.mayRun || command.mayRun(panel, selected));
}

// Why several genes can't be edited together.
wxString GetBatchHelp(const Panel& panel, int command) {
  const bool selectFields = command == GeneListCommand::BatchEditSelected;
  if ((command != GeneListCommand::BatchEditAll && !selectFields) ||
      panel.CanBatchEditSelectedGenes(selectFields))
    return {};
  // If even editing all fields is impossible, the types differ. Past this test the command must be
  // BatchEditSelected, since BatchEditAll would have returned above, and the obstacle lies in
  // choosing fields.
  if (!panel.CanBatchEditSelectedGenes(false))
    return wxS("Batch editing requires all selected genes to be the same type");
  // FillMenu shows the two batch rows from two selected genes on, so there is a front gene to ask
  // about.
  return GetFieldChoiceObstacle(*panel.GetGenome()->GetGene(panel.GetSelectedGeneIndices().front()));
}

// Appends the rows that are to be seen to the menu, and calls itself through fillSubmenu for the
// move menu. The selection is read once, so one menu is built on one state.
void FillMenu(wxMenu& menu, const Panel& panel, std::span<const ListCommand> commands) {
  const Genes selected = panel.GetSelectedGeneIndices();
  for (const ListCommand& command : commands) {
    const bool canRun = CanRun(panel, command, selected);
    // Comes before the test for separators, so they can be left out by shownFrom as well.
    if (selected.size() < command.shownFrom || (command.hidden && !canRun)) continue;
    if (command.id == wxID_SEPARATOR) {
      menu.AppendSeparator();
      continue;
    }
    // Anything but exactly one gene takes the plural, also none. Paste goes by the clipboard
    // instead: with one copied gene and three selected it still reads "Paste Gene".
    const bool plural =
        command.pluralLabel && (command.countGenes ? command.countGenes() : selected.size()) != 1;
    wxString label = plural ? command.pluralLabel : command.label;
    // A plain replacement of text, not formatting, so labels without the mark pass unchanged.
    // Three selected genes give "Mutate 3 Selected Genes...".
    label.Replace(wxS("%zu"), wxString::Format(wxS("%zu"), selected.size()));
    if (command.fillSubmenu) {
      auto submenu = std::make_unique<wxMenu>();
      command.fillSubmenu(*submenu, panel);
      // The parent menu takes ownership with release(). An empty submenu, as for a genome without
      // organs, is left out and freed by the unique_ptr.
      if (submenu->GetMenuItemCount() > 0) menu.AppendSubMenu(submenu.release(), label);
      continue;
    }
    if (!command.shortcut.empty())
      label = KeyboardShortcutRegistry::Get().GetMenuLabel(command.shortcut, label);
    wxMenuItem* item = menu.Append(command.id, label);
    item->Enable(canRun);
    const std::string help = FromWx(GetBatchHelp(panel, command.id));
    // GTK keeps its own copy of the text, so the local string may go away. Null means no tooltip.
    gtk_widget_set_tooltip_text(item->GetMenuItem(), help.empty() ? nullptr : help.c_str());
  }
}

void FillMoveMenu(wxMenu& menu, const Panel& panel) {
  FillMenu(menu, panel, kMoveMenu);
}

void FillOrganMenu(wxMenu& menu, const Panel& panel) {
  constexpr std::size_t kLongest = 50;
  // Ids count up with the organs, so the third one gets MoveToOrgan + 2, and RunGeneListCommand
  // subtracts the base again. Organs must therefore not be skipped or reordered here.
  int id = GeneListCommand::MoveToOrgan;
  for (const std::size_t position : GetOrganGeneIndices(panel.GetGenome())) {
    // There are 1000 ids, 2000 to 2999; the next one would be MoveUp. Further organs get no item.
    if (id > GeneListCommand::LastOrgan) return;
    wxString label = ToWx(GetGeneLabel(panel.GetGenome()->GetGene(position)));
    // A label of 51 characters or more keeps its first 47 and gets three dots, which makes 50.
    if (label.length() > kLongest) label = label.Left(kLongest - 3) + wxS("...");
    menu.Append(id++, MenuText(label, wxS("Organ")));
  }
}

// The column titles, for the keyboard.
void FillSortMenu(wxMenu& menu, const Panel& panel) {
  const VirtualGeneListCtrl& list = panel.GetList();
  for (int column = 0; column < list.GetColumnCount(); ++column) {
    wxListItem title;
    // GetColumn fills in just what the mask asks for; without it the title would stay empty.
    title.SetMask(wxLIST_MASK_TEXT);
    if (list.GetColumnWidth(column) > 0 && list.GetColumn(column, title))
      menu.Append(GeneListCommand::SortBy + column, title.GetText());
  }
}

}  // namespace

// Looks in the tables only, so it is false for unknown ids and also for those of organs and sort
// columns.
bool CanRunGeneListCommand(const GeneEditorPanel& panel, const std::vector<std::size_t>& selected, int id) {
  const ListCommand* command = FindListCommand([id](const ListCommand& each) { return each.id == id; });
  return command && CanRun(panel, *command, selected);
}

void RunGeneListCommand(GeneEditorPanel& panel, int id) {
  // The ranges are tested first because their ids are in no table. 2003 is the organ at place 3
  // and 1203 is column 3; the sort range ends where that of the organs begins.
  if (id >= GeneListCommand::MoveToOrgan && id <= GeneListCommand::LastOrgan) {
    MoveToOrgan(panel, static_cast<std::size_t>(id - GeneListCommand::MoveToOrgan));
  } else if (id >= GeneListCommand::SortBy && id < GeneListCommand::MoveToOrgan) {
    panel.SortBy(static_cast<GeneColumn>(id - GeneListCommand::SortBy));
  } else if (CanRunGeneListCommand(panel, panel.GetSelectedGeneIndices(), id)) {
    // The row is found again without a test for null, since CanRunGeneListCommand is true only if
    // it exists.
    FindListCommand([id](const ListCommand& command) { return command.id == id; })->run(panel);
  }
}

bool RunGeneListShortcut(GeneEditorPanel& panel, const wxKeyEvent& event) {
  const ListCommand* command = FindListCommand([&event](const ListCommand& each) {
    return !each.shortcut.empty() && KeyboardShortcutRegistry::Get().Matches(each.shortcut, event);
  });
  if (!command) {
    // Ctrl+Backspace deletes as well, but a shortcut in the registry that matches it comes first.
    const bool deletes = event.GetKeyCode() == WXK_BACK && event.GetModifiers() == wxMOD_CONTROL;
    if (deletes) panel.DeleteSelectedGenes();
    return deletes;
  }
  // Of several genes, what works on one takes the first.
  Genes selected = panel.GetSelectedGeneIndices();
  // With five genes selected, Rename has most = 1, so the check sees one gene and passes. The
  // shortened list serves the check alone; run gets the panel and reads the selection there. Rows
  // without a limit keep the whole selection.
  selected.resize(std::min(selected.size(), command->most));
  const bool canRun = CanRun(panel, *command, selected);
  if (canRun) command->run(panel);
  // A key that belongs to a command is used up even when the command can't run, so it does nothing
  // else in the list. Edit is the exception and is passed on.
  return canRun || command->id != GeneListCommand::Edit;  // the list opens the gene that has the focus
}

// Reads the state of the panel at the time of the call, so a menu is made anew each time it opens.
// The caller owns it.
std::unique_ptr<wxMenu> MakeGeneListMenu(const GeneEditorPanel& panel) {
  auto menu = std::make_unique<wxMenu>();
  FillMenu(*menu, panel, kMenu);
  // The last row is hidden when no gene is under the menu, which leaves the separator before it at
  // the end. The menu is never empty here, as rows like Rename are shown with any selection.
  wxMenuItem* last = menu->GetMenuItems().GetLast()->GetData();
  if (last->IsSeparator()) menu->Destroy(last);
  return menu;
}
