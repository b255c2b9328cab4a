/*
 * Registers a gait gene's number and its eight pose slots as fields, each slot being one element
 * of the gene's poses array. The byte stays in the gene as it is; the two formatters only decide
 * which words stand for it.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/GaitGene.h"

using namespace FieldKinds;

namespace {

std::string FormatGait(const std::any& value, const Gene*) {
  // The pointer form of any_cast gives null for another type instead of throwing, so a wrong value
  // ends as "Invalid Gait".
  const auto* gait = std::any_cast<std::uint8_t>(&value);
  return gait ? "Gait " + std::to_string(*gait) : "Invalid Gait";
}

std::string FormatStep(const std::any& value, const Gene* gene) {
  const auto* pose = std::any_cast<std::uint8_t>(&value);
  // A slot with 0 counts as unused. Other bytes, and values of another type, go on to FormatPose.
  return pose && *pose == 0 ? "<empty>" : FormatPose(value, gene);
}

}  // namespace

void RegisterGaitFields(GeneFieldRegistry& registry) {
  using G = GaitGene;
  FieldTable<G> table(registry);

  table.Group("Gait");
  table.Add({"gait_number", "Gait Number", "Gait#"}, Byte.ShownBy(FormatGait), Control::Spin, &G::gait_number)
      .gameRanges = {{1, 1, 0, 7}, {2, 3, 0, 15}};
  table.Group("Poses");
  for (int i = 0; i < 8; ++i) {
    // Keys count from 1 and elements from 0: "pose1" is poses[0] and "pose8" is poses[7].
    const std::string number = std::to_string(i + 1);
    table
        .Add({"pose" + number, "Pose " + number, "P" + number}, Byte.ShownBy(FormatStep), Control::Spin,
             ElementOf(&G::poses, i))
        .gameRanges = {{1, 1, 0, 99}};
  }
}
