/*
 * Describes the fields of a brain lobe gene for the field registry. One FieldTable passes through
 * both helpers and keeps its current group and game span between calls, so the shared fields must
 * come before AddLobeFields narrows that span to Creatures 3. The cell fields are registered
 * between the two, through the registry rather than the table.
 */
#include "model/core/Genome.h"
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/BrainLobeGene.h"
#include "model/queries/BrainLobes.h"
#include "utils/TextEncoding.h"

using namespace FieldKinds;

namespace {

using G = BrainLobeGene;

// Shows 255 as "(none)", the text that ParseByteOrNone reads back as 255. The cast is by value, so
// a value of another type throws instead of giving a fixed text.
std::string FormatLobeTissue(const std::any& value, const Gene*) {
  const int tissue = std::any_cast<std::uint8_t>(value);
  return tissue == 255 ? "(none)" : std::to_string(tissue);
}

int GetNeuronCount(const G& lobe) {
  return GetBuiltNeuronCount(lobe.genome, &lobe, lobe.width, lobe.height);
}

// Always four characters. A letter of more than one byte is not cut in two.
void SetLobeId(G& lobe, const std::string& text) {
  // Spaces fill what the cut leaves: "ab" gets two of them, and a two-byte letter that starts at
  // the fourth byte is dropped for one space.
  constexpr std::size_t kLength = 4;
  lobe.lobe_id = CutUtf8(text, kLength);
  lobe.lobe_id.resize(kLength, ' ');
}

void AddSharedFields(FieldTable<G>& table) {
  table.Group("Definition");
  GeneFieldDescriptor& lobeId = table.AddComputed(
      {"lobe_id", "Lobe ID", "ID"}, Text, Control::Text, [](const G& lobe) { return lobe.lobe_id; },
      SetLobeId);
  lobeId.maxLength = 4;
  // Set on this field alone, since Games would also limit the position and size fields below.
  lobeId.minGame = 3;

  table.Group("Position");
  table.Add({"x_position", "X", "X"}, Int, Control::Spin, &G::x_position, {0, 65535}).gameRanges = {
      {1, 2, 0, 63}};
  table.Add({"y_position", "Y", "Y"}, Int, Control::Spin, &G::y_position, {0, 65535}).gameRanges = {
      {1, 2, 0, 63}};
  table.Group("Size");
  table.Add({"width", "Width", ""}, Byte, Control::Spin, &G::width).gameRanges = {{1, 2, 1, 63}};
  table.Add({"height", "Height", ""}, Byte, Control::Spin, &G::height).gameRanges = {{1, 2, 1, 63}};
  // Has no parser, and the field gets no setter: the count is worked out from the gene at each
  // reading.
  constexpr FieldKind<int> kCount{Type::Computed, FormatInt32};
  table
      .AddComputed({"neuron_count", "Neuron Count", "Neurons"}, kCount, Control::Label, GetNeuronCount,
                   nullptr)
      .readOnly = true;
}

// Of Creatures 3.
void AddLobeFields(FieldTable<G>& table) {
  table.Games(3, 999);
  table.Group("Color");
  table.Add({"red", "Red", ""}, Byte, Control::Slider, &G::red);
  table.Add({"green", "Green", ""}, Byte, Control::Slider, &G::green);
  table.Add({"blue", "Blue", ""}, Byte, Control::Slider, &G::blue);

  table.Group("Processing");
  GeneFieldDescriptor& tissue =
      table.Add({"tissue", "Tissue ID", ""}, Tissue.ShownBy(FormatLobeTissue), Control::Text, &G::tissue);
  tissue.hasSpecialValues = true;
  tissue.specialValues = {255};
  constexpr FieldKind<int> kUpdateTime{Type::UpdateTime, FormatInt32, ParseInt32};
  table.Add({"update_at_time", "Update Time", ""}, kUpdateTime, Control::Spin, &G::update_at_time);
  table.Add({"init_rule_runs_always", "Initialization Rule Runs Always", ""}, YesNo, Control::CheckBox,
            &G::init_rule_runs_always);

  table.Group("SVRules");
  table.AddObject({"sv_initialize_neuron", "Initialize Neuron Rule", ""}, Rule, Control::SVRuleEditor,
                  &G::init_rule);
  table.AddObject({"sv_update_neuron", "Update Neuron Rule", ""}, Rule, Control::SVRuleEditor,
                  &G::update_rule);

  table.Group("Processing");
  // Works on update_at_time too: switching off writes 0 and switching on again writes 1, so a time
  // of 12 does not come back.
  table.AddUpdateSwitch("update_enabled", "Update Lobe");
}

}  // namespace

void RegisterBrainLobeFields(GeneFieldRegistry& registry) {
  FieldTable<G> table(registry);
  AddSharedFields(table);
  RegisterBrainLobeCellFields(registry);
  AddLobeFields(table);
  // A finished descriptor bypasses the table's group and games, so its first game is set here.
  table.Add(RelativeUpdateTimeField("Timing")).minGame = 3;
}
