/*
 * Moves the selection from the root to its first child before a key acts, except for Down and Tab;
 * without a child the key is dropped.
 */
#include "ui/widgets/TreeKeys.h"

#include <wx/treectrl.h>

void KeepKeysOffHiddenRoot(wxTreeCtrl& tree) {
  tree.Bind(wxEVT_CHAR, [&tree](wxKeyEvent& event) {
    event.Skip();
    const bool isMove = event.GetKeyCode() == WXK_DOWN || event.GetKeyCode() == WXK_TAB;
    if (isMove || tree.IsEmpty() || tree.GetSelection() != tree.GetRootItem()) return;
    wxTreeItemIdValue cookie;
    const wxTreeItemId first = tree.GetFirstChild(tree.GetRootItem(), cookie);
    if (first.IsOk())
      tree.SelectItem(first);
    else
      event.Skip(false);
  });
}
