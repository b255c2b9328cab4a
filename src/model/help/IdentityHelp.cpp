/*
 * Supplies the field help for the gene types registered as "GenusGene" and "AppearanceGene". Two
 * constexpr tables hold the wording, and two functions hand them to AddHelpRows, which makes one
 * registry entry from a row. The games mask separates rows that describe the same field, so the
 * wording can differ between games without a branch in the code. The only state changed is the
 * registry that the caller passes in.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// The rows for "genus" carry the masks 1, 2 and 4, while "mum" and "dad" each have one row for C1
// | C2 (3) and one for C3 (4). The masks for a key share no bit, so a single game matches one row;
// keep that when splitting or merging rows. Only the first row writes the section, so a row put
// above it has to take the name over.
constexpr HelpRow kGenus[] = {
    {"Species Gene", "Species", C1, "genus",
     "Sets the creature's species, body sprites, starting words, voice and action scripts. By default, "
     "creatures only mate with their own species. Stock C1 only has Norn and Grendel body sprites."},
    {"", "Species", C2, "genus",
     "Sets the creature's species, default body sprites, starting words, voice and action scripts. By "
     "default, creatures only mate with their own species. Appearance genes can override the body sprites. "
     "C2 has no Geat starting words or voice."},
    {"", "Species", C3, "genus",
     "Sets the creature's species, default body sprites, starting words, voice and action scripts. By "
     "default, creatures only mate with their own species. Appearance genes can override the body sprites."},
    {"", "Mother's Moniker", C1 | C2, "mum",
     "The mother's moniker (unique ID), used for family recognition and parent records. Breeding and egg "
     "creation replace it in the new genome. Hatching a genome file directly keeps it."},
    {"", "Mother's Moniker", C3, "mum",
     "The mother's moniker (unique ID), used for family relationship inputs in the Detail lobe. Breeding "
     "fills this in. The game clears it when loading or cloning a genome file. Stock brains ignore these "
     "inputs."},
    {"", "Father's Moniker", C1 | C2, "dad",
     "The father's moniker (unique ID), used for family recognition and parent records. Breeding and egg "
     "creation replace it in the new genome. Hatching a genome file directly keeps it."},
    {"", "Father's Moniker", C3, "dad",
     "The father's moniker (unique ID), used for family relationship inputs in the Detail lobe. Breeding "
     "fills this in. The game clears it when loading or cloning a genome file. Stock brains ignore these "
     "inputs."},
};

// The key "genus" occurs here as well as in kGenus, and the type name passed to AddHelpRows tells
// them apart. Here it has rows for C2 and C3 only, so no entry explains a donor species for C1.
// The compiler merges neighboring literals without a separator, which is why the blank that closes
// a line of text must stay.
constexpr HelpRow kAppearance[] = {
    {"Appearance Setting", "Body Area", C1, "region",
     "Selects the body parts that use this 'Parts ID'. If several genes affect the same area, the last in "
     "genome order takes priority. 'Tail + create' requires tail sprites. Stock C1 has none and can't create "
     "the creature without them."},
    {"", "Body Area", C2, "region",
     "Selects the body parts that use this 'Parts ID' and donor species. If several genes affect the same "
     "area, the last in genome order takes priority. 'Tail + create' is required for a tail."},
    {"", "Body Area", C3, "region",
     "Selects the body parts that use this 'Parts ID' and donor species. 'Head' includes the ears. At each "
     "life stage, the last gene for an area in genome order takes priority. 'Tail' and 'Hair' use the head's "
     "settings unless a gene for that part takes effect at that stage."},
    {"", "Parts ID", C1, "variety",
     "Selects the breed slot for this area's sprites and body data, using the creature's species. If files "
     "are missing, the game may use an earlier slot."},
    {"", "Parts ID", C2, "variety",
     "Selects the breed slot for this area's sprites and body data. If files are missing, the game may use "
     "an earlier slot."},
    {"", "Parts ID", C3, "variety",
     "Selects the breed slot for this area's sprites and body data. If files are missing, the game tries "
     "earlier slots, then later ones. Slots 1A to FE require the Community Edition."},
    {"", "Species of bodypart donor", C2, "genus",
     "Selects the species for this area's sprites and body data. The creature keeps its own species. 'Female "
     "Norn parts (4)' uses female Norn files for both sexes. Missing Geat sprites crash stock C2. The "
     "Community Edition uses Norn sprites instead."},
    {"", "Species of bodypart donor", C3, "genus",
     "Selects the species for this area's sprites and body data. The creature keeps its own species. 'Norn "
     "(4)' is the same as 'Norn'. If files are missing, the game may use another species, preferring earlier "
     "entries in the list."},
};

}  // namespace

// The targets argument stays at its default, AllTargets (7), so only the games mask narrows these
// rows.
void RegisterGenusHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "GenusGene", kGenus);
}
void RegisterAppearanceHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "AppearanceGene", kAppearance);
}
