#pragma once
#include <vector>

#include "app/GenomeLoad.h"

// Asks about every copy of unsaved work that no living window owns; with a source only about its own. Gives
// what the user wants back, ready to load. What the user declines is deleted.
std::vector<LoadRequest> OfferRecovery(const GenomeSource* source = nullptr);
