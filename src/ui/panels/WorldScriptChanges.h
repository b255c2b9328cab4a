#pragma once
#include "game/caos/ScriptRunner.h"

class wxWindow;

// Eggs that hatch as the user chose need changes to scripts of the running world. The user is asked first,
// and what is replaced is kept in the program's state folder.

// Creatures 3 and Docking Station: eggs with a variant. The egg can be laid whatever comes of it.
void OfferVariantChoice(wxWindow* parent, const ScriptRunner& run);

// Nesteries: whether the cot takes sex and variant from the egg now.
bool EnsureCotObeysEggs(wxWindow* parent, const ScriptRunner& run);
