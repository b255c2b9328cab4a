/*
 * Registers a pose gene's number, which Creatures 1 limits to 0 to 99, and its pose string with a
 * maximum length of 16.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/PoseGene.h"

using namespace FieldKinds;

void RegisterPoseFields(GeneFieldRegistry& registry) {
  using G = PoseGene;
  FieldTable<G> table(registry);

  table.Group("Pose");
  table.Add({"pose_number", "Pose Number", "Pose#"}, Byte.ShownBy(FormatPose), Control::Spin, &G::pose_number)
      .gameRanges = {{1, 1, 0, 99}};
  table.Add({"pose_string", "Pose String", "Pose"}, Text, Control::Text, &G::pose_string).maxLength = 16;
}
