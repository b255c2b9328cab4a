#pragma once

class wxTreeCtrl;

// For a tree with a hidden root. The toolkit lets keys fold the root before another line is selected; they
// then act on the first line.
void KeepKeysOffHiddenRoot(wxTreeCtrl& tree);
