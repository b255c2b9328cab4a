#pragma once

class BrainLobeGene;
class BrainOrganGene;
class BrainTractGene;
class EmitterGene;
class GaitGene;
class InitialConcentrationGene;
class NeuroEmitterGene;
class OrganGene;
class PoseGene;
class ReactionGene;
class ReceptorGene;
class ValidationContext;

// The checks of the genome validator. Each adds what it finds to the context.
namespace GenomeValidator {

// Of the whole genome.
void CheckDuplicateGeneKeys(ValidationContext& context);
void CheckRequiredGenes(ValidationContext& context);
void CheckReplacingReceptors(ValidationContext& context);
void CheckBrainLobeCount(ValidationContext& context);

// Of one gene.
void CheckReceptor(ValidationContext& context, const ReceptorGene& receptor);
void CheckEmitter(ValidationContext& context, const EmitterGene& emitter);
void CheckReaction(ValidationContext& context, const ReactionGene& reaction);
void CheckInitialConcentration(ValidationContext& context, const InitialConcentrationGene& concentration);
void CheckBrainLobe(ValidationContext& context, const BrainLobeGene& lobe);
void CheckBrainOrgan(ValidationContext& context, const BrainOrganGene& organ);
void CheckBrainTract(ValidationContext& context, const BrainTractGene& tract);
void CheckNeuroEmitter(ValidationContext& context, const NeuroEmitterGene& emitter);
void CheckOrgan(ValidationContext& context, const OrganGene& organ);
void CheckPose(ValidationContext& context, const PoseGene& pose);
void CheckGait(ValidationContext& context, const GaitGene& gait);

// Parts of the checks of receptors and emitters, by the organ that the gene names. The gene takes effect in
// some kind of creature.
void CheckReceptorBrainLocus(ValidationContext& context, const ReceptorGene& receptor);
void CheckEmitterBrainLocus(ValidationContext& context, const EmitterGene& emitter);
void CheckReceptorCreatureLocus(ValidationContext& context, const ReceptorGene& receptor);
void CheckEmitterCreatureLocus(ValidationContext& context, const EmitterGene& emitter);

}  // namespace GenomeValidator
