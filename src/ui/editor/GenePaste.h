#pragma once
#include <cstddef>
#include <optional>

#include "ui/editor/GeneClipboardAccess.h"

class GeneEditorPanel;
class PanelHost;

enum class PasteMode { Ask, InsertAtEnd, InsertAfterSelection, ReplaceMatching, ReplaceSelected };

// Pastes genes into the genome of a gene list as one step of its undo history, after asking what has to be
// asked. Genes that were dropped go before the gene at `dropPosition` unless the user wants them elsewhere.
void PasteIntoGenome(GeneEditorPanel& panel, const ClipboardGenes& genes, PasteMode mode,
                     std::optional<std::size_t> dropPosition = std::nullopt);

// The same in the gene list of a main window, which comes to the front.
void PasteIntoMainWindow(PanelHost& host, const ClipboardGenes& genes);
