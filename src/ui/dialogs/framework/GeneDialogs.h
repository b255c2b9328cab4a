#pragma once
#include "ui/dialogs/framework/DialogContext.h"

class BaseGeneDialog;
struct GeneDialogType;

// Every gene editor is a class in a .cpp file of its own, behind one of these functions.
using MakeGeneDialog = BaseGeneDialog*(const GeneDialogType& type, DialogContext context);

// brain/
MakeGeneDialog MakeBrainLobeDialog, MakeBrainOrganDialog, MakeBrainTractDialog;
// biochemistry/
MakeGeneDialog MakeReceptorDialog, MakeEmitterDialog, MakeReactionDialog, MakeHalfLivesDialog,
    MakeInitialConcentrationDialog, MakeNeuroEmitterDialog;
// creature/
MakeGeneDialog MakeStimulusDialog, MakeGenusDialog, MakeAppearanceDialog, MakePoseDialog, MakeGaitDialog,
    MakeInstinctDialog, MakePigmentDialog, MakePigmentBleedDialog, MakeFacialExpressionDialog,
    MakeOrganDialog;
