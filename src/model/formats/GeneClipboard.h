#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "model/core/GeneInsertEntry.h"
#include "model/core/Genome.h"

// Genes on their way from one genome to another, with a copy of the genome that they come from: a paste finds
// there what they need. A gene has the unique ID of its original in the source genome.
struct ClipboardGeneData {
  std::vector<GeneInsertEntry> genes;
  std::unique_ptr<Genome> sourceGenome;
  bool isCut = false;

  // Copies of the genes at these positions, in this order.
  static ClipboardGeneData Of(const Genome& genome, const std::vector<std::size_t>& positions,
                              bool cut = false);

  // The texts that its own genome stores for a gene, with a copy of the gene.
  static GeneInsertEntry CopyWithTexts(const Genome& genome, const Gene& gene);
};

// Copies for a paste, which changes their IDs and captions.
std::vector<GeneInsertEntry> TakePasteItems(const ClipboardGeneData& data);

// The text that the desktop's clipboard and drags between programs carry. ASCII only.
bool IsGeneClipboardText(std::string_view text);
std::string WriteClipboardText(const ClipboardGeneData& data);
// The text may come from anywhere. Genes that can't be read are left out; false when none is left.
bool ReadClipboardText(std::string_view text, ClipboardGeneData& data);
