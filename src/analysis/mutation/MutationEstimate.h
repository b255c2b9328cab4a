#pragma once
#include <string>

#include "analysis/mutation/MutationRules.h"

// How many bytes a run changes on average.
double EstimateMutations(const MutationSiteMap& map, const MutationParameters& parameters);
// The same as a sentence for the user, or why nothing would change.
std::string DescribeMutationEstimate(const MutationSiteMap& map, const MutationParameters& parameters);
