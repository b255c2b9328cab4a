/*
 * Registers the table of 256 half-lives as one object with its own editor, plus a field that
 * describes the slider for a single chemical. Both are unlisted, which keeps them out of the
 * formatted rows.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/HalfLivesGene.h"

using namespace FieldKinds;

namespace {

std::string FormatHalfLives(const std::any&, const Gene*) {
  return "256 Chemical Half-Lives";
}

}  // namespace

void RegisterHalfLivesFields(GeneFieldRegistry& registry) {
  using G = HalfLivesGene;
  FieldTable<G> table(registry);

  table.Group("Chemistry");
  constexpr FieldKind<const std::array<float, 256>*> kTable{Type::HalfLivesTable, FormatHalfLives};
  table
      .AddObject({"half_lives", "Chemical Half-Lives", "Half-Lives"}, kTable, Control::HalfLivesEditor,
                 &G::half_lives)
      .listed = false;
  // Describes the control for one chosen chemical; the values are in the table.
  GeneFieldDescriptor& one = table.AddComputed(
      {"half_life", "Half life of selected chemical", "Half-life"}, Byte, Control::Slider,
      [](const G&) { return 0; }, nullptr);
  one.setter = IgnoreValue;
  one.listed = false;
}
