/*
 * Describes the fields of an emitter gene: where it attaches, what it emits and how it treats its
 * signal. One flags byte appears both whole and bit by bit, and the analogue field is the digital
 * bit seen from the other side, so a write to one of these can show in the others.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/EmitterGene.h"

using namespace FieldKinds;

namespace {

constexpr std::uint8_t kDigital = 2;

std::string FormatEmitterFlags(const std::any& value, const Gene*) {
  // Word i belongs to bit i, so the order must follow the bits 1, 2 and 4: flags of 5 give "Clear
  // Invert ".
  static constexpr auto kWords = MakeNames("Clear ", "Digital ", "Invert ");
  return FormatBitWords(kWords, value);
}

}  // namespace

void RegisterEmitterFields(GeneFieldRegistry& registry) {
  using G = EmitterGene;
  FieldTable<G> table(registry);
  // Two fields for the two sides of one choice.
  const auto inEmitterType = [](GeneFieldDescriptor& field) {
    field.radioGroupKey = "emitter_type";
    field.radioGroupLabel = "Emitter Type";
  };

  table.Group("Location");
  table.Add({"organ", "Organ", "Organ"}, Organ, Control::Choice, &G::organ, {0, 2});
  table.Add({"tissue", "Tissue", "Tissue"}, Tissue, Control::Choice, &G::tissue);
  table.Add({"locus", "Locus", "Locus"}, Locus, Control::Spin, &G::locus);
  table.Group("Emitter");
  table.Add({"chemical", "Chemical", "Chem"}, Chemical, Control::Choice, &G::chemical);
  table.Add({"threshold", "Threshold", "Thresh"}, Float, Control::Text, &G::threshold, {0.0, 1.0});
  table.Add({"rate", "Sample Rate", "Sample Rate"}, Byte, Control::Spin, &G::rate, {1, 255});
  table.Add({"gain", "Gain", "Gain"}, Float, Control::Text, &G::gain);
  table.Add({"flags", "Flags", "Flags"}, Flags.ShownBy(FormatEmitterFlags), Control::None, &G::flags);
  table.AddBit({"clear_source", "Clear source byte after reading", "Clear Source"}, Control::CheckBox,
               &G::flags, 1);
  inEmitterType(table.AddBit({"digital_mode", "Digital (output = Gain if signal > threshold)", "Digital"},
                             Control::None, &G::flags, kDigital));
  table.AddBit({"invert_signal", "Invert input signal (s = 1 - s)", "Invert Signal"}, Control::CheckBox,
               &G::flags, 4);
  // Analogue has no bit of its own; it is the absence of kDigital, so exactly one of the two modes
  // reads true.
  const auto isAnalogue = [](const G& gene) { return (gene.flags & kDigital) == 0; };
  const auto setAnalogue = [](G& gene, bool analogue) {
    // Changes the digital bit alone: 7 becomes 5 for analogue, and 7 again for digital. The cast
    // is there because the bit operators yield int.
    gene.flags = static_cast<std::uint8_t>(analogue ? gene.flags & ~kDigital : gene.flags | kDigital);
  };
  inEmitterType(
      table.AddComputed({"analogue_mode", "Analogue (output = (signal - threshold) * Gain)", "Analogue"},
                        YesNo, Control::None, isAnalogue, setAnalogue));
}
