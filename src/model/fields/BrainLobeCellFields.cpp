/*
 * Registers the fields of a brain lobe gene that exist in games 1 and 2: display, cell body, and
 * the same set for each of the two dendrite types. RegisterBrainLobeCellFields adds the cell
 * fields itself and calls AddDendriteFields once per type, which builds keys, labels and member
 * paths from the type number. The game span set on the table is state that all these steps share,
 * so a step that narrows it has to set it back. Rules are shown but can't be edited here.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/BrainLobeGene.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/FieldValueTexts.h"

using namespace FieldKinds;

namespace {

using G = BrainLobeGene;

std::string FormatPerceptible(const std::any& value, const Gene*) {
  static constexpr auto kTexts = MakeNames("No (0)", "Yes (1)", "Yes, mutually exclusive (2)");
  const int perceptible = std::any_cast<std::uint8_t>(value);
  // The string is built within this statement because the fallback is a temporary that ends with
  // it. A value of 3 has no text in the list and reads "3".
  return std::string(NameAt(kTexts, perceptible, std::to_string(perceptible)));
}

std::string FormatCellFlags(const std::any& value, const Gene*) {
  const int flags = std::any_cast<std::uint8_t>(value);
  return flags & 1 ? "WTA (1)" : std::to_string(flags);
}

std::string FormatWiringFlags(const std::any& value, const Gene*) {
  // Nothing but its place in the list ties a name to its flag, so the order must stay as it is.
  static constexpr auto kBits =
      MakeNames("Sequential dendrites", "Swap destination axes", "Per-axis scaling", "Inset target by fanout",
                "Interleave", "Split lobe by dtype", "Fanout dendrite 0");
  return FormatFlagSet(kBits, value);
}

// The name function is a template argument, so each use makes a plain function with the signature
// of a formatter. The number always follows the name, which keeps values with equal names apart.
template <std::string_view (*Name)(int)>
std::string FormatNamedByte(const std::any& value, const Gene*) {
  const int number = std::any_cast<std::uint8_t>(value);
  return std::string(Name(number)) + " (" + std::to_string(number) + ")";
}

// The path is a template parameter because the state rule is a direct member of the gene, while
// dendrite rules are reached through ElementOf.
template <class Path>
void AddRule(FieldTable<G>& table, const std::string& key, const std::string& label, Path path) {
  table.AddObject({key, label, ""}, OldRule, Control::Label, path).readOnly = true;
}

// `type` is the index into the gene's dendrites and also picks the key, so it must be 0 or 1 as in
// the calls below. For 1 the labels begin with "Dendrite 1 " or "D1 ".
void AddDendriteFields(FieldTable<G>& table, std::size_t type) {
  const std::string number = std::to_string(type);
  const auto key = [type](const char* name) { return DendriteFieldKeys(name)[type]; };
  const std::string d = "D" + number + " ";
  const std::string dendrite = "Dendrite " + number + " ";
  // Leads from the gene through the dendrite of this type to one of its members, whatever the
  // member's type; numbers and rules both use it.
  const auto in = [type](auto LobeDendrite::*member) { return ElementOf(&G::dendrites, type, member); };
  const auto add = [&](const char* name, const std::string& label, std::uint8_t LobeDendrite::*member,
                       const FieldKind<std::uint8_t>& kind = Byte,
                       FieldRange range = {}) -> GeneFieldDescriptor& {
    // The new field is returned so that a caller can still adjust it, as the first fanout field
    // does with its last game.
    return table.Add({key(name), label, ""}, kind, Control::Spin, in(member), range);
  };
  const auto addRule = [&](const char* name, const std::string& label, C1C2SVRule LobeDendrite::*member) {
    AddRule(table, key(name), label, in(member));
  };
  using D = LobeDendrite;

  table.Group(dendrite + "- Connection");
  add("source", dendrite + "Source Lobe", &D::source, Byte.ShownBy(FormatNamedByte<C1C2LobeRoleName>));
  add("min", dendrite + "Min Count", &D::min);
  add("max", dendrite + "Max Count", &D::max);
  add("spread", dendrite + "Spread Type", &D::spread, Byte.ShownBy(FormatNamedByte<DendriteSpreadName>),
      {0, 3});
  // The fanout has two entries under one key. The span is still 1 to 2 here, so maxGame cuts this
  // one, with its range of 0 to 8, down to game 1; the next entry serves game 2 without that
  // range.
  add("fanwidth", d + "Fanout", &D::fanwidth, Byte, {0, 8}).maxGame = 1;
  table.Games(2, 2);
  add("fanwidth", d + "Fanout", &D::fanwidth);
  add("wiring_flags", d + "Wiring Flags (CE)", &D::wiring_flags, Byte.ShownBy(FormatWiringFlags));
  // Back to both games, or the groups from here on would be registered for game 2 alone.
  table.Games(1, 2);

  table.Group(dendrite + "- Initialization");
  add("initial_ltw_min", d + "Min LTW", &D::initial_ltw_min);
  add("initial_ltw_max", d + "Max LTW", &D::initial_ltw_max);
  add("initial_strength_min", d + "Min. Strength", &D::initial_strength_min);
  add("initial_strength_max", d + "Max. Strength", &D::initial_strength_max);

  table.Group(dendrite + "- Learning");
  add("migration", dendrite + "Migration Type", &D::migration,
      Byte.ShownBy(FormatNamedByte<DendriteMigrationName>), {0, 2});
  add("relax_sus", d + "Relax Susceptibility", &D::relax_sus);
  add("relax_stw", d + "Relax STW", &D::relax_stw);
  add("ltw_rate", d + "LTW gain rate", &D::ltw_rate);

  table.Group(dendrite + "- Strength");
  add("gain_strength", dendrite + "Gain Strength Rate", &D::gain_strength);
  add("lose_strength", dendrite + "Lose Strength Rate", &D::lose_strength);

  table.Group(dendrite + "- Learning Rules");
  addRule("gain_strength_rule", d + "Gain Strength Rule", &D::gain_strength_rule);
  addRule("lose_strength_rule", d + "Lose Strength Rule", &D::lose_strength_rule);
  addRule("sus_rule", d + "Susceptibility Rule", &D::sus_rule);
  addRule("reinforce_rule", d + "Reinforcement Rule", &D::reinforce_rule);
  // The two propagation rules are offered for game 2 only.
  table.Games(2, 2);
  addRule("charge_back_prop_rule", d + "Charge Back Propagation Rule", &D::charge_back_prop_rule);
  addRule("charge_forward_prop_rule", d + "Charge Forward Propagation Rule", &D::charge_forward_prop_rule);
  // The next call for a dendrite relies on this span. If it stayed at 2 to 2, the source, count
  // and spread fields of dendrite 1 would be missing in game 1, and its first fanout field would
  // run from game 2 to game 1.
  table.Games(1, 2);
}

}  // namespace

void RegisterBrainLobeCellFields(GeneFieldRegistry& registry) {
  FieldTable<G> table(registry);
  // Must come before the first field: AddDendriteFields also expects this span on entry and leaves
  // it behind.
  table.Games(1, 2);

  table.Group("Display");
  table.Add({"perceptible", "Perceptible", ""}, Byte.ShownBy(FormatPerceptible), Control::Spin,
            &G::perceptible, {0, 2});
  table.Group("Cell Body");
  table.Add({"celltype_threshold", "Cell Threshold", ""}, Byte, Control::Spin, &G::celltype_threshold);
  table.Add({"celltype_leakage", "Cell Leakage (Decay)", ""}, Byte, Control::Spin, &G::celltype_leakage);
  table.Add({"celltype_rest_state", "Cell Rest State", ""}, Byte, Control::Spin, &G::celltype_rest_state);
  table.Add({"celltype_attenuation", "Cell Input Attenuation", ""}, Byte, Control::Spin,
            &G::celltype_attenuation);
  table.Add({"celltype_flags", "Cell Flags (WTA)", ""}, Byte.ShownBy(FormatCellFlags), Control::Spin,
            &G::celltype_flags);
  AddRule(table, "celltype_state_rule", "State Rule", &G::celltype_state_rule);

  AddDendriteFields(table, 0);
  AddDendriteFields(table, 1);
}
