#pragma once
#include <memory>

#include "model/formats/GeneClipboard.h"

// The gene clipboard: one for the whole program, and its text on the desktop's clipboard for other running
// copies. What it holds never changes, so whoever took it can keep it while the user copies something else.
// Reading asks the desktop's clipboard, which can take a while: not for update events.

using ClipboardGenes = std::shared_ptr<const ClipboardGeneData>;

// Gives what the clipboard holds then.
ClipboardGenes CopyGenesToClipboard(ClipboardGeneData data);
bool ClipboardHasGenes();
// Genes that another program put on the desktop's clipboard, or else the last ones copied here; null for
// none.
ClipboardGenes GetClipboardGeneData();
// Other text on the desktop's clipboard stays there.
void ClearGeneClipboard();
