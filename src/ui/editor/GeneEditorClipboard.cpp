/*
 * Copies, cuts and pastes the selected genes of the list. Copying and cutting turn the selected
 * positions into a ClipboardGeneData, cutting then removes the genes through TakeOutGenes, and the
 * paste functions differ only in the mode that they hand to PasteIntoGenome.
 */
#include "model/core/GeneFactory.h"
#include "model/queries/GeneDetailText.h"
#include "ui/editor/GeneClipboardAccess.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/GenePaste.h"
#include "ui/widgets/ClipboardText.h"

// What the gene list does with the clipboard.

void GeneEditorPanel::CopyGenes() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  if (!selected.empty()) CopyGenesToClipboard(ClipboardGeneData::Of(*GetGenome(), selected));
}

void GeneEditorPanel::CutGenes() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  // The check comes before the clipboard is touched, so a refused cut leaves its content alone.
  if (!GetHost() || selected.empty() || !CheckGenusDeletion(selected)) return;
  // Copied before the genes are taken out, since afterwards these positions name other genes or
  // none.
  CopyGenesToClipboard(ClipboardGeneData::Of(*GetGenome(), selected, true));
  TakeOutGenes(selected, "Cut Genes");
}

void GeneEditorPanel::CopyGenesAsText() {
  std::string text;
  for (const std::size_t position : GetSelectedGeneIndices()) {
    const Gene* gene = GetGenome()->GetGene(position);
    const GeneDetailContext context{GetGenome(), static_cast<std::int64_t>(position), GetGeneLabel(gene),
                                    GetGeneCategoryTitle(gene)};
    // The line of dashes goes between genes, not before the first: three genes get two of them.
    if (!text.empty()) text += "\n" + std::string(60, '-') + "\n\n";
    text += gene->GetDetailText(&context);
  }
  if (!text.empty()) CopyTextToClipboard(text);
}

bool GeneEditorPanel::CanPasteGenes() const {
  // The clipboard is asked last, and not at all without a genome or a host.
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
