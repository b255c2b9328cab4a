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
  New = 1003,
  Edit = 1011,
  BatchEditAll,
  BatchEditSelected,
  Rename,
  ChangeId,
  Delete,
  NewHere,
  ShowRequired,
  ShowDependent,
  EditHeaders,
  CopyAsText,
  AddToLibrary,
  Mutate,
  MoveToPosition,
  SelectAll = 1100,
  Find,
  SortBy = 1200,       // + column
  MoveToOrgan = 2000,  // + place of the organ in the genome
  LastOrgan = 2999,
  MoveUp,
  MoveDown,
  MoveUp10,
  MoveDown10,
  MoveToTop,
  MoveToBottom,
  Copy,
  Cut,
  Paste,
  PasteReplaceSelected,
  Undo,
  Redo,
};
}

// Greys the buttons and menu items; every command checks again for itself.
bool CanRunGeneListCommand(const GeneEditorPanel& panel, const std::vector<std::size_t>& selected,
                           int command);
void RunGeneListCommand(GeneEditorPanel& panel, int command);

// False when the key is no shortcut of the list.
bool RunGeneListShortcut(GeneEditorPanel& panel, const wxKeyEvent& event);

std::unique_ptr<wxMenu> MakeGeneListMenu(const GeneEditorPanel& panel);
