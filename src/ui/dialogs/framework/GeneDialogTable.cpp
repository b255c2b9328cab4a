/*
 * Maps the type and subtype of a gene to what the program needs for its editor: the names for
 * titles, the function that makes it and a few settings of its look. The table is constant and
 * searched from the top, so an editor is added by naming its function in the line of its kind.
 */
#include "ui/dialogs/framework/GeneDialogTable.h"

namespace {

// A line names only what differs from the defaults in the struct. Half-Lives, for example, gets 3
// field columns and no organ in the header, while Initial Concentration asks for 2 columns. The
// order of the lines has no effect, as no pair of type and subtype occurs twice.
constexpr GeneDialogType kTypes[] = {
    {.type = 0, .subtype = 0, .word = "Brain Lobe", .batchName = "Brain Lobe Genes"},
    {.type = 0, .subtype = 1, .word = "Brain Organ", .batchName = "Brain Organs"},
    {.type = 0, .subtype = 2, .word = "Brain Tract", .batchName = "Tracts"},
    {.type = 1,
     .subtype = 0,
     .word = "Receptor",
     .batchName = "Receptor Genes",
     .create = MakeReceptorDialog,
     .showsOrgan = true},
    {.type = 1,
     .subtype = 1,
     .word = "Emitter",
     .batchName = "Emitter Genes",
     .create = MakeEmitterDialog,
     .showsOrgan = true},
    {.type = 1,
     .subtype = 2,
     .word = "Reaction",
     .batchName = "Reaction Genes",
     .create = MakeReactionDialog,
     .showsOrgan = true},
    {.type = 1,
     .subtype = 3,
     .word = "Half-Lives",
     .batchName = "Half-Lives Genes",
     .create = MakeHalfLivesDialog},
    {.type = 1,
     .subtype = 4,
     .word = "Initial Concentration",
     .batchName = "Initial Concentration Genes",
     .create = MakeInitialConcentrationDialog,
     .fieldColumns = 2},
    {.type = 1,
     .subtype = 5,
     .word = "Neuro-Emitter",
     .batchName = "Neuro-Emitter Genes",
     .create = MakeNeuroEmitterDialog},
    {.type = 2, .subtype = 0, .word = "Stimulus", .batchName = "Stimulus Genes"},
    {.type = 2, .subtype = 1, .word = "Genus", .batchName = "Genus Genes"},
    {.type = 2,
     .subtype = 2,
     .word = "Appearance",
     .batchName = "Appearance Genes",
     .create = MakeAppearanceDialog},
    {.type = 2, .subtype = 3, .word = "Pose", .batchName = "Pose Genes"},
    {.type = 2, .subtype = 4, .word = "Gait", .batchName = "Gait Genes"},
    {.type = 2, .subtype = 5, .word = "Instinct", .batchName = "Instinct Genes"},
    {.type = 2, .subtype = 6, .word = "Pigment", .batchName = "Pigment Genes", .create = MakePigmentDialog},
    {.type = 2, .subtype = 7, .word = "Pigment Bleed", .batchName = "Pigment Bleed Genes"},
    {.type = 2, .subtype = 8, .word = "Facial Expression", .batchName = "Facial Expression Genes"},
    {.type = 3, .subtype = 0, .word = "Organ", .batchName = "Organ Genes"},
};

}  // namespace

// Type 1 with subtype 4 gives Initial Concentration; type 1 with subtype 6 gives null. The table
// lasts as long as the program, so callers may keep the pointer.
const GeneDialogType* FindGeneDialogType(std::uint8_t type, std::uint8_t subtype) {
  for (const GeneDialogType& entry : kTypes)
    if (entry.type == type && entry.subtype == subtype) return &entry;
  return nullptr;
}
