/*
 * Registers a reaction gene's two reactants, two products and rate. All four substances lie in one
 * slots array, reactants in 0 and 1 and products in 2 and 3, and one helper serves both halves.
 */
#include "model/core/ModelSettings.h"
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/ReactionGene.h"

using namespace FieldKinds;

namespace {

using G = ReactionGene;

// Creatures 3 stores the complement of the rate, and a byte on display is the one that the game stores.
std::string FormatRate(const std::any& value, const Gene* gene) {
  const auto* rate = std::any_cast<float>(&value);
  const bool complement = ModelSettings::Get().bytesInsteadOfFloats && !IsOldGame(gene);
  // With bytes on display, a Creatures 3 rate of 0.25 is passed on as 0.75. Only the text changes,
  // not the gene. Older games, and values that aren't floats, pass through as they are.
  return FormatFloat(rate && complement ? std::any(1.0f - *rate) : value, gene);
}

// Two of the four slots: "Reactant 1", "Reactant 2".
void AddSlots(FieldTable<G>& table, int first, const std::string& name, const std::string& shortName) {
  table.Group(name + "s");
  for (int i = 0; i < 2; ++i) {
    const int slot = first + i;
    const std::string number = std::to_string(i + 1);
    // The start slot picks the key as well as the elements: first = 2 and i = 1 give slot 3 and
    // the key "product2". A start other than 0 is taken for the products.
    const std::string key = (first == 0 ? "reactant" : "product") + number;
    const std::string label = name + " " + number;
    const std::string shortLabel = shortName + number;
    table.Add({key + "_proportion", label + " Proportion", shortLabel + " Prop"}, Byte, Control::Spin,
              ElementOf(&G::slots, slot, &G::Slot::proportion), {1, 16});
    table.Add({key + "_chemical", label, shortLabel}, Chemical, Control::Choice,
              ElementOf(&G::slots, slot, &G::Slot::chemical));
  }
}

}  // namespace

void RegisterReactionFields(GeneFieldRegistry& registry) {
  FieldTable<G> table(registry);

  AddSlots(table, 0, "Reactant", "R");
  AddSlots(table, 2, "Product", "P");
  table.Group("Reaction");
  table.Add({"rate", "Rate", "Rate"}, Float.ShownBy(FormatRate), Control::Slider, &G::rate, {0.0, 1.0});
  table.Group("UI");
  table.AddHeading({"reactants", "Reactants", "Reactants"}, "Reactants");
  table.AddHeading({"products", "Products", "Products"}, "Products");
}
