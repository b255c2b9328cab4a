/*
 * Checks that a genome has the genes a creature can't do without, and that single organ, brain
 * organ, initial concentration, pose and gait genes have settings that the engine can use. The
 * check for required genes looks at the whole genome, and for half-lives at each creature kind in
 * turn. The others take one gene and report on that gene. Several findings depend on the game,
 * because the engines treat the same value differently. Pose strings are compared character by
 * character with the sets that GetPoseCharacters gives for the game and position.
 */
#include <algorithm>
#include <string>
#include <string_view>

#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/core/Genome.h"
#include "model/genes/BrainOrganGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/BrainLabels.h"
#include "utils/TextEncoding.h"

namespace {

// Works per creature kind rather than per genome: a Half-Lives gene that is limited to males still
// leaves females without one, and that is reported.
void CheckHalfLivesAtBirth(ValidationContext& context) {
  const auto hasHalfLives = [&](const CreatureKind& kind) {
    return std::ranges::any_of(context.genome.GetGenesOfSubtype(1, 3), [&](const Gene* gene) {
      // Both conditions have to hold for the same gene. One that applies to the kind but switches
      // on later doesn't help at birth.
      return context.GetStage(*gene) == 0 && GeneAppliesTo(*gene, context.game, kind);
    });
  };
  const auto& kinds = context.GetKinds();
  const auto lacking = std::ranges::find_if_not(kinds, hasHalfLives);
  if (lacking == kinds.end()) return;
  std::string text = "No Half-Lives gene switches on at 'Embryo'";
  // Chooses between three wordings. If no kind has the gene, the first sentence stands alone. In
  // Creatures 3 the kinds also differ by variant, so the text is replaced by one that names no
  // sex. Otherwise the first kind without the gene tells which sex to name.
  if (std::ranges::none_of(kinds, hasHalfLives))
    text += ".";
  else if (context.game == 3)
    text = "For some sexes or 'Variant' values, no Half-Lives gene switches on at 'Embryo'.";
  else
    text += lacking->male ? " in males." : " in females.";
  context.AddWarning("No Half-Lives Gene at Birth",
                     text +
                         " Until an applicable Half-Lives gene switches on, every chemical decays completely "
                         "at each biochemistry update.");
}

// The limits 0.0 and 1.0 themselves count as normal, so 1.0 passes and 1.01 is reported.
bool IsUnusual(float fraction) {
  return fraction < 0.0f || fraction > 1.0f;
}

// The characters that an engine takes at a position of a pose string. Some of them lead past its tables.
struct PoseCharacters {
  std::string_view accepted;
  // The accepted characters that also have a proper meaning. One that is accepted but missing here
  // is described by the text in the third field.
  std::string_view defined;
  std::string_view otherwise = {};
};

// In games other than 3, a '5' at position 0 is accepted but not defined, so it is reported as a
// direction past the tables. A '!' at a later position is likewise accepted but stands for a
// negative angle.
PoseCharacters GetPoseCharacters(int game, std::size_t position) {
  if (game != 3 && position == 0)
    return {"?!X0123456789", "?!X0123", "a direction past the end of its tables"};
  if (game != 3) return {"?!X0123456789", "?X0123456789", "a negative angle with no image"};
  const std::string_view accepted = position == 0 ? "?!X0123" : position == 1 ? "?X012345" : "X0123";
  // In game 3 both sets are the same, so an accepted character is also defined and the third field
  // can stay empty.
  return {accepted, accepted};
}

}  // namespace

void GenomeValidator::CheckRequiredGenes(ValidationContext& context) {
  if (context.genome.GetCreatureGenes(1).empty())
    context.AddError("Required Genes", "No Genus gene found - genome must have at least one Genus gene");
  CheckHalfLivesAtBirth(context);
}

void GenomeValidator::CheckOrgan(ValidationContext& context, const OrganGene& organ) {
  // A negative rate is reported in the same way as zero.
  if (organ.clock_rate <= 0.0f)
    context.AddWarning(
        "Zero Clock Rate",
        context.game == 2
            ? "A zero Clockrate stops regular processing of the organ's receptors, emitters and reactions. A "
              "Current Organ > Clock Rate receptor can raise the rate during ATP-free processing at birth, "
              "at a new life stage or on loading. It needs regular processing to update at other times."
            : "A zero Clockrate stops regular processing of the organ's emitters and reactions unless a "
              "Current Organ > Clock Rate receptor raises the rate. These receptors still update when "
              "emitters and reactions aren't being processed.",
        &organ);
  if (IsUnusual(organ.repair_rate))
    context.AddWarning("Unusual Organ Vulnerability",
                       JoinText("Organ vulnerability is ", organ.repair_rate, " (typically 0.0-1.0)"),
                       &organ);
  if (IsUnusual(organ.life_force))
    context.AddWarning("Unusual Life Force",
                       JoinText("Organ starting life force is ", organ.life_force, " (typically 0.0-1.0)"),
                       &organ);
}

void GenomeValidator::CheckInitialConcentration(ValidationContext& context,
                                                const InitialConcentrationGene& concentration) {
  const int stage = context.GetStage(concentration);
  // Stage 0 is 'Embryo', the one that C2 uses, and a gene marked as not expressed isn't expected
  // to act. The upper limit keeps the name lookup below within the known life stages.
  if (context.game != 2 || concentration.mutability & GeneFlags::DoNotExpress || stage == 0 ||
      stage >= kLifeStageCount)
    return;
  context.AddWarning("Unused Initial Concentration",
                     JoinText("'Switch On' is '", GetLifeStageName(2, stage),
                              "'. C2 uses only Initial Concentration genes set to 'Embryo', so this gene "
                              "never sets its chemical."),
                     &concentration);
}

void GenomeValidator::CheckBrainOrgan(ValidationContext& context, const BrainOrganGene& organ) {
  if (context.game != 2 || organ.mutability & GeneFlags::DoNotExpress) return;
  // The switch-on time comes first: a gene that isn't used because of it doesn't need a second
  // warning about its clock rate.
  if (organ.switch_on != 0)
    context.AddWarning("Unused Brain Organ",
                       "Only Brain Organ genes set to Embryo are used in C2. The brain uses another "
                       "applicable Brain Organ gene, or default values if none apply.",
                       &organ);
  else if (organ.clock_rate == 0)
    context.AddWarning("Zero Clock Rate",
                       "If this gene is used, zero Clockrate stops regular ATP use and life force decay "
                       "without slowing lobe updates. With Biotick start at 1.000 (255 in byte display), it "
                       "still makes one attempt on the first brain update.",
                       &organ);
}

void GenomeValidator::CheckPose(ValidationContext& context, const PoseGene& pose) {
  // Characters from position 15 on aren't checked, so a longer string gets no finding for its
  // tail.
  constexpr std::size_t kReadCharacters = 15;
  if (pose.pose_string.empty()) return context.AddError("Invalid Pose String", "Pose string is empty", &pose);
  const std::string_view text = std::string_view(pose.pose_string).substr(0, kReadCharacters);
  // A zero character ends the string early, as in C. Positions that are missing after it, or after
  // the end of a short string, aren't reported.
  for (std::size_t position = 0; position < text.size() && text[position] != '\0'; ++position) {
    const PoseCharacters characters = GetPoseCharacters(context.genome.GetGame(), position);
    const std::string character = ToReadableLine(text.substr(position, 1));
    // The accepted set has to be tested first. A character in neither set, such as 'Z', would
    // otherwise be reported as undefined instead of invalid.
    if (characters.accepted.find(text[position]) == std::string_view::npos)
      context.AddWarning("Invalid Pose Character",
                         JoinText("Pose position ", position, " has invalid character '", character,
                                  "' (will be replaced with 'X' by engine)"),
                         &pose);
    else if (characters.defined.find(text[position]) == std::string_view::npos)
      context.AddWarning("Undefined Pose Character",
                         JoinText("Pose position ", position, " has '", character,
                                  "', which the engine reads as ", characters.otherwise),
                         &pose);
  }
}

void GenomeValidator::CheckGait(ValidationContext& context, const GaitGene& gait) {
  // Only the first pose matters here. A 0 further on ends the gait too, but leaves it with the
  // poses before that.
  if (gait.poses[0] == 0)
    context.AddWarning("Empty Gait", "Gait's first pose is 0, which ends the gait, so it has no poses",
                       &gait);
}
