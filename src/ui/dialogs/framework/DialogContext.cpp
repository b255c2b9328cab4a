/*
 * Finds the genes of an editor from their stored ids and builds the texts that name them. The
 * lookups begin with GetGenome, except that a pending gene is returned without one. UpdateTexts
 * stores position, caption, type and organ in the context, and BuildDialogTitle puts the title
 * together from these stored texts, so the texts must be renewed first for the title to be
 * current.
 */
#include "ui/dialogs/framework/DialogContext.h"

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/queries/GeneTexts.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

Genome* DialogContext::GetGenome() const {
  Genome* genome = mainWindow ? mainWindow->GetGenome() : nullptr;
  // The window may have opened another genome since, in which the stored ids would not mean the
  // genes of this editor.
  return genome && genome->GetGenomeId() == expectedGenomeId ? genome : nullptr;
}

Gene* DialogContext::ResolveGene() const {
  if (pendingGene) return pendingGene.get();
  const Genome* genome = GetGenome();
  if (!genome) return nullptr;
  if (!IsBatch()) return genome->FindGeneByUniqueId(geneId);
  // Genes that were deleted meanwhile are passed over, so the batch keeps a gene to show while one
  // is left.
  for (const std::uint64_t id : batchGeneIds)
    if (Gene* gene = genome->FindGeneByUniqueId(id)) return gene;
  return nullptr;
}

std::vector<Gene*> DialogContext::ResolveBatchGenes() const {
  std::vector<Gene*> genes;
  // Missing genes leave no null behind, so the result can be shorter than batchGeneIds and its
  // indices need not match.
  if (const Genome* genome = GetGenome())
    for (const std::uint64_t id : batchGeneIds)
      if (Gene* gene = genome->FindGeneByUniqueId(id)) genes.push_back(gene);
  return genes;
}

void DialogContext::UpdateTexts() {
  const Gene* gene = ResolveGene();
  const Genome* genome = GetGenome();
  if (!gene || !genome) return;
  geneIndex = genome->IndexOf(gene);
  geneCaption = mainWindow->GetGeneDisplayName(gene);
  geneTypeName = ToWx(GetGeneCategoryTitle(gene));
  // A gene without a position keeps the organ label that was set before.
  if (geneIndex >= 0) organLabel = ToWx(FormatOrganLabel(genome, geneIndex));
}

wxString BuildDialogTitle(const DialogContext& context, const wxString& typeWord) {
  wxString title;
  const int window = context.mainWindow ? context.mainWindow->GetWindowNumber() : 0;
  if (window > 0) title << '[' << window << wxS("] ");
  const wxString& type = context.geneTypeName;
  if (context.IsBatch()) {
    title << wxS("Batch Edit ") << context.batchGeneIds.size() << wxS(" Genes");
    return type.empty() ? title : title + wxS(" - ") + type;
  }
  const bool isNew = context.pendingGene != nullptr;
  const wxString& caption =
      isNew && !context.newGeneCaption.empty() ? context.newGeneCaption : context.geneCaption;
  if (isNew) title << wxS("NEW - ");
  if (context.geneIndex >= 0)
    title << wxString::Format(wxS("(#%lld) "), static_cast<long long>(context.geneIndex));
  title << caption;
  if (!type.empty()) title << wxS(" (") << type << ')';
  // For a new gene the title already holds "NEW - " and is not empty, so missing caption and type
  // are checked separately.
  if (title.empty() || (isNew && caption.empty() && type.empty())) title << typeWord;
  return title;
}
