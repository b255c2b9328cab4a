#pragma once
#include <string_view>

class FieldHelpRegistry;

// Each adds the help of one gene type's own fields.
void RegisterBrainLobeHelp(FieldHelpRegistry& store);
void RegisterStimulusHelp(FieldHelpRegistry& store);
void RegisterGenusHelp(FieldHelpRegistry& store);
void RegisterAppearanceHelp(FieldHelpRegistry& store);
void RegisterPoseHelp(FieldHelpRegistry& store);
void RegisterGaitHelp(FieldHelpRegistry& store);
void RegisterInstinctHelp(FieldHelpRegistry& store);
void RegisterPigmentHelp(FieldHelpRegistry& store);
void RegisterPigmentBleedHelp(FieldHelpRegistry& store);
void RegisterFacialExpressionHelp(FieldHelpRegistry& store);
void RegisterOrganHelp(FieldHelpRegistry& store);
void RegisterBrainOrganHelp(FieldHelpRegistry& store);
void RegisterBrainTractHelp(FieldHelpRegistry& store);
void RegisterReceptorHelp(FieldHelpRegistry& store);
void RegisterEmitterHelp(FieldHelpRegistry& store);
void RegisterReactionHelp(FieldHelpRegistry& store);
void RegisterHalfLivesHelp(FieldHelpRegistry& store);
void RegisterInitialConcentrationHelp(FieldHelpRegistry& store);
void RegisterNeuroEmitterHelp(FieldHelpRegistry& store);

// Adds the help of the header that every gene has, in the words that fit the type.
void RegisterHeaderHelp(FieldHelpRegistry& store, std::string_view typeName);
