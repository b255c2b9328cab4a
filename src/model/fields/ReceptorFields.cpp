/*
 * Registers the receptor gene's fields, each tied to a member of ReceptorGene, in named groups.
 * The flags byte is registered three times: whole, shown as words through FormatReceptorFlags, and
 * bit by bit as two check boxes with the masks 1 and 2. All three work on the same member.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/ReceptorGene.h"

using namespace FieldKinds;

namespace {

std::string FormatReceptorFlags(const std::any& value, const Gene*) {
  // The order follows the masks of the check boxes below: "Reduces" goes with 1 and "Digital" with
  // 2.
  static constexpr auto kWords = MakeNames("Reduces ", "Digital ");
  return FormatBitWords(kWords, value);
}

}  // namespace

void RegisterReceptorFields(GeneFieldRegistry& registry) {
  using G = ReceptorGene;
  FieldTable<G> table(registry);

  table.Group("Location");
  table.Add({"organ", "Organ", "Organ"}, Organ, Control::Choice, &G::organ);
  table.Add({"tissue", "Tissue", "Tissue"}, Tissue, Control::Choice, &G::tissue);
  table.Add({"locus", "Locus", "Locus"}, Locus, Control::Spin, &G::locus);
  table.Group("Receptor");
  table.Add({"chemical", "Chemical", "Chem"}, Chemical, Control::Choice, &G::chemical);
  table.Add({"threshold", "Threshold", "Thresh"}, Float, Control::Text, &G::threshold, {0.0, 1.0});
  table.Add({"nominal", "Nominal", "Nom"}, Float, Control::Text, &G::nominal, {0.0, 1.0});
  table.Add({"gain", "Gain", "Gain"}, Float, Control::Text, &G::gain);
  table.Add({"flags", "Flags", "Flags"}, Flags.ShownBy(FormatReceptorFlags), Control::None, &G::flags);
  table.AddBit({"output_reduces", "Output REDUCES with increased stimulation", "Reduces Output"},
               Control::CheckBox, &G::flags, 1);
  table.AddBit({"digital_mode", "Digital (output = nominal +/- gain if sig > threshold)", "Digital"},
               Control::CheckBox, &G::flags, 2);
}
