#include <algorithm>
#include <functional>
#include <memory>
#include <utility>

#include "model/core/GeneFactory.h"
#include "model/queries/GeneDetailText.h"
#include "ui/editor/GeneClipboardAccess.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/GenePaste.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ClipboardText.h"
#include "undo/UndoManager.h"
#include "undo/commands/BatchGeneCommand.h"
#include "undo/commands/DeleteGeneCommand.h"

// What the gene list does with the clipboard.

void GeneEditorPanel::CopyGenes() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  if (!selected.empty()) CopyGenesToClipboard(ClipboardGeneData::Of(*GetGenome(), selected));
}

void GeneEditorPanel::CutGenes() {
  std::vector<std::size_t> selected = GetSelectedGeneIndices();
  PanelHost* host = GetHost();
  if (!host || selected.empty() || !CheckGenusDeletion(selected)) return;
  CopyGenesToClipboard(ClipboardGeneData::Of(*GetGenome(), selected, true));
  if (selected.size() == 1) {
    host->GetUndoManager().Submit(std::make_unique<DeleteGeneCommand>(*host, selected[0]));
    return;
  }
  auto batch = std::make_unique<BatchGeneCommand>("Cut Genes", *host, BatchGeneCommand::Kind::Delete);
  std::ranges::sort(selected, std::greater<>());  // so that the positions hold
  for (const std::size_t position : selected)
    batch->Add(std::make_unique<DeleteGeneCommand>(*host, position, true));
  host->GetUndoManager().Submit(std::move(batch));
}

void GeneEditorPanel::CopyGenesAsText() {
  std::string text;
  for (const std::size_t position : GetSelectedGeneIndices()) {
    const Gene* gene = GetGenome()->GetGene(position);
    const GeneDetailContext context{GetGenome(), static_cast<std::int64_t>(position), GetGeneLabel(gene),
                                    GetGeneCategoryTitle(gene)};
    if (!text.empty()) text += "\n" + std::string(60, '-') + "\n\n";
    text += gene->GetDetailText(&context);
  }
  if (!text.empty()) CopyTextToClipboard(text);
}

bool GeneEditorPanel::CanPasteGenes() const {
  return GetGenome() && GetHost() && ClipboardHasGenes();
}

void GeneEditorPanel::PasteGenes() {
  PasteIntoGenome(*this, GetClipboardGeneData(), PasteMode::Ask);
}
void GeneEditorPanel::PasteAtEnd() {
  PasteIntoGenome(*this, GetClipboardGeneData(), PasteMode::InsertAtEnd);
}
void GeneEditorPanel::PasteAfterSelection() {
  PasteIntoGenome(*this, GetClipboardGeneData(), PasteMode::InsertAfterSelection);
}
void GeneEditorPanel::PasteReplaceMatching() {
  PasteIntoGenome(*this, GetClipboardGeneData(), PasteMode::ReplaceMatching);
}
void GeneEditorPanel::PasteReplaceSelected() {
  PasteIntoGenome(*this, GetClipboardGeneData(), PasteMode::ReplaceSelected);
}
