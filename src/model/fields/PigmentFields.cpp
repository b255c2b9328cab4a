/*
 * Registers a pigment gene's colour and intensity, and for Creatures 1 the colour bleed values
 * that the gene can carry itself. Those values work together with the gext flag, which their
 * setters switch on.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/PigmentGene.h"

using namespace FieldKinds;

void RegisterPigmentFields(GeneFieldRegistry& registry) {
  using G = PigmentGene;
  FieldTable<G> table(registry);

  table.Group("Pigment");
  GeneFieldDescriptor& color = table.AddChoice({"color", "Color", "Color"}, PigmentColorNames, &G::color);
  // Takes the place of the choice's own formatter, so that a number without a name reads
  // "Unknown". The cast throws if the value isn't an int.
  color.formatter = [](const std::any& value, const Gene*) {
    return std::string(NameAt(PigmentColorNames, std::any_cast<int>(value), "Unknown"));
  };
  table.Add({"amount", "Intensity", "Amount"}, Byte, Control::Slider, &G::amount);

  // Creatures 1 has no gene for colour bleed; its pigment genes can carry one.
  table.Group("Gene Extension");
  table.Games(1, 1);
  table.Add({"gext", "Color Bleed Extension (gext)", "Gext"}, YesNo, Control::CheckBox, &G::gext);
  const auto addExtension = [&table](const char* key, const char* label, const char* shortLabel,
                                     std::uint8_t G::*member) {
    const auto get = [member](const G& gene) { return gene.*member; };
    // A change switches the extension on; giving the value back that is there doesn't.
    const auto set = [member](G& gene, std::uint8_t value) {
      // With the extension off and a rotation of 128, writing 128 leaves it off, while writing 130
      // stores 130 and switches it on. These setters never switch it off again.
      if (gene.*member == value) return;
      gene.*member = value;
      gene.gext = true;
    };
    table.AddComputed({key, label, shortLabel}, Byte, Control::Slider, get, set);
  };
  addExtension("gext_rotation", "Color Rotation (gext)", "Rot", &G::gext_rotation);
  addExtension("gext_swap", "Color Swap (gext)", "Swap", &G::gext_swap);
}
