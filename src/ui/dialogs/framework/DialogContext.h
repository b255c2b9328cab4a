#pragma once
#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "model/core/Gene.h"

class Genome;
class PanelHost;
class wxTopLevelWindow;

// What a gene editor edits: one gene of the open genome, a new gene that stands in no genome yet, or several
// genes of one type. Genes of the genome are kept by their identity and looked up whenever they are needed.
struct DialogContext {
  PanelHost* mainWindow = nullptr;
  std::uint64_t expectedGenomeId = 0;  // of the genome that the editor was opened for

  std::uint64_t geneId = 0;                 // one gene
  std::unique_ptr<Gene> pendingGene;        // a new gene
  std::int64_t insertIndex = -1;            // where it will go, -1 for the end
  std::uint64_t insertAfterId = 0;          // the gene before that place, which may move meanwhile
  wxString newGeneCaption;                  // and its caption
  std::vector<std::uint64_t> batchGeneIds;  // several genes, in the order of their selection
  bool selectFields = false;                // the user ticks the fields to change in them

  std::optional<std::string> pendingNotes;  // edited, but not applied yet

  // Texts of the title and the header.
  std::int64_t geneIndex = -1;  // position in the genome; of the first gene of a batch
  wxString organLabel = wxS("[no organ]");
  wxString geneCaption;
  wxString geneTypeName;

  bool IsBatch() const { return !batchGeneIds.empty(); }

  // The genome that the editor was opened for; null when the window has another one by now.
  Genome* GetGenome() const;
  // The new gene, the one gene or the first that is left of the batch; null when it is gone.
  Gene* ResolveGene() const;
  // The genes of the batch that still exist, in batch order.
  std::vector<Gene*> ResolveBatchGenes() const;

  // Renews position and texts; does nothing when the gene is gone.
  void UpdateTexts();
};

// "[2] (#12) Ears (Creature: Appearance)". The type word stands in where nothing else is known.
wxString BuildDialogTitle(const DialogContext& context, const wxString& typeWord);
