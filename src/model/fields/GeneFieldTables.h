#pragma once
#include <string>
#include <string_view>

#include "model/fields/GeneFieldDescriptor.h"

class GeneFieldRegistry;

// The tables of fields, one for each gene class, in the order in which they are registered.
void RegisterBrainLobeFields(GeneFieldRegistry& registry);
void RegisterBrainOrganFields(GeneFieldRegistry& registry);
void RegisterBrainTractFields(GeneFieldRegistry& registry);
void RegisterReceptorFields(GeneFieldRegistry& registry);
void RegisterEmitterFields(GeneFieldRegistry& registry);
void RegisterReactionFields(GeneFieldRegistry& registry);
void RegisterHalfLivesFields(GeneFieldRegistry& registry);
void RegisterInitialConcentrationFields(GeneFieldRegistry& registry);
void RegisterNeuroEmitterFields(GeneFieldRegistry& registry);
void RegisterStimulusFields(GeneFieldRegistry& registry);
void RegisterGenusFields(GeneFieldRegistry& registry);
void RegisterAppearanceFields(GeneFieldRegistry& registry);
void RegisterPoseFields(GeneFieldRegistry& registry);
void RegisterGaitFields(GeneFieldRegistry& registry);
void RegisterInstinctFields(GeneFieldRegistry& registry);
void RegisterPigmentFields(GeneFieldRegistry& registry);
void RegisterPigmentBleedFields(GeneFieldRegistry& registry);
void RegisterOrganFields(GeneFieldRegistry& registry);
void RegisterFacialExpressionFields(GeneFieldRegistry& registry);

// The fields that every gene has. Registered first, they lead the list of each gene class.
void RegisterCommonHeaderFields(GeneFieldRegistry& registry, std::string_view typeName);

// Parts of the brain lobe's table: cells and dendrites of Creatures 1 and 2.
void RegisterBrainLobeCellFields(GeneFieldRegistry& registry);

// Where a lobe or tract stands in the update order, in words.
GeneFieldDescriptor RelativeUpdateTimeField(std::string shortLabel);
