#include "ui/dialogs/framework/GeneDialogTable.h"

#include "ui/dialogs/biochemistry/InitialConcentrationDialog.h"
#include "ui/dialogs/creature/AppearanceDialog.h"
#include "ui/dialogs/creature/PigmentDialog.h"

namespace {

template <typename Dialog>
BaseGeneDialog* Make(const GeneDialogType& type, DialogContext context) {
  return new Dialog(type, std::move(context));
}

// A new editor is a subclass of BaseGeneDialog in a folder beside this one, and its name in the line of its
// genes.
constexpr GeneDialogType kTypes[] = {
    {0, 0, "Brain Lobe", "Brain Lobe Genes", nullptr},
    {0, 1, "Brain Organ", "Brain Organs", nullptr},
    {0, 2, "Brain Tract", "Tracts", nullptr},
    {1, 0, "Receptor", "Receptor Genes", nullptr},
    {1, 1, "Emitter", "Emitter Genes", nullptr},
    {1, 2, "Reaction", "Reaction Genes", nullptr},
    {1, 3, "Half-Lives", "Half-Lives Genes", nullptr},
    {1, 4, "Initial Concentration", "Initial Concentration Genes", Make<InitialConcentrationDialog>, 2},
    {1, 5, "Neuro-Emitter", "Neuro-Emitter Genes", nullptr},
    {2, 0, "Stimulus", "Stimulus Genes", nullptr},
    {2, 1, "Genus", "Genus Genes", nullptr},
    {2, 2, "Appearance", "Appearance Genes", Make<AppearanceDialog>},
    {2, 3, "Pose", "Pose Genes", nullptr},
    {2, 4, "Gait", "Gait Genes", nullptr},
    {2, 5, "Instinct", "Instinct Genes", nullptr},
    {2, 6, "Pigment", "Pigment Genes", Make<PigmentDialog>},
    {2, 7, "Pigment Bleed", "Pigment Bleed Genes", nullptr},
    {2, 8, "Facial Expression", "Facial Expression Genes", nullptr},
    {3, 0, "Organ", "Organ Genes", nullptr},
};

}  // namespace

const GeneDialogType* FindGeneDialogType(std::uint8_t type, std::uint8_t subtype) {
  for (const GeneDialogType& entry : kTypes)
    if (entry.type == type && entry.subtype == subtype) return &entry;
  return nullptr;
}
