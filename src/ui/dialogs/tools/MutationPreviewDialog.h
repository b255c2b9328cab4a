#pragma once
#include <cstdint>

class wxWindow;
struct MutationRunResult;

enum class MutationChoice { Accept, TryAgain, Cancel };

// Shows what a run did. `geneCount` is the number of genes that it was allowed to change.
MutationChoice ShowMutationPreview(wxWindow* parent, const MutationRunResult& result,
                                   std::uint64_t geneCount);
