#pragma once
#include <functional>
#include <optional>

#include "analysis/mutation/MutationRules.h"

class wxWindow;

struct MutationChoices {
  const MutationSiteMap& sites;  // of the open genome
  std::vector<std::uint64_t> selectedGenes;
  bool preferSelected = false;
  // Those of the genome as it was saved; null when that can't be read. Empty when there is no such genome.
  std::function<const MutationSiteMap*()> getSavedSites;
};

// Asks how to mutate, and says meanwhile how much will change. Nothing when cancelled.
std::optional<MutationParameters> ShowMutateGenomeDialog(wxWindow* parent, const MutationChoices& choices);
