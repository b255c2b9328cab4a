#pragma once
#include <cstddef>
#include <memory>
#include <vector>

class GeneEditorPanel;
class wxKeyEvent;
class wxMenu;

// What can be done with the selected genes: the menu of the list, its keys, and the buttons beside it.
namespace GeneListCommand {
enum : int {
  Edit = 1001,
  BatchEditAll,
  BatchEditSelected,
  Rename,
  ChangeId,
  Delete,
  New,
  NewHere,
  Cut,
  Copy,
  CopyAsText,
  Paste,
  PasteReplaceSelected,
  EditHeaders,
  Undo,
  Redo,
  MoveUp,
  MoveDown,
  MoveUp10,
  MoveDown10,
  MoveToTop,
  MoveToBottom,
  MoveToPosition,
  ShowRequired,
  ShowDependent,
  SelectAll,
  Find,
  SortBy = 1100,       // + column
  MoveToOrgan = 2000,  // + place of the organ in the genome
  Last = 2999
};
}

// Greys the buttons and menu items; every command checks again for itself.
bool CanRunGeneListCommand(const GeneEditorPanel& panel, const std::vector<std::size_t>& selected,
                           int command);
void RunGeneListCommand(GeneEditorPanel& panel, int command);

// False when the key is no shortcut of the list.
bool RunGeneListShortcut(GeneEditorPanel& panel, const wxKeyEvent& event);

std::unique_ptr<wxMenu> MakeGeneListMenu(const GeneEditorPanel& panel);
