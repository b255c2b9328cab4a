/*
 * Describes a read-only field that is worked out from the gene on request: the getter computes a
 * number and the formatter turns it into text.
 */
#include "model/core/Gene.h"
#include "model/fields/FieldFormatters.h"
#include "model/fields/GeneFieldTables.h"
#include "model/queries/BrainUpdateOrder.h"

namespace {

constexpr auto kTexts = MakeNames("Just before", "With", "Just after", "Update Alone");

}  // namespace

std::string FormatRelativeUpdateTime(const std::any& value, const Gene*) {
  // Throws std::bad_any_cast unless the value holds an int, which the getter below has to supply.
  const int time = std::any_cast<int>(value);
  if (time == NotUpdated) return "Not updated";
  return std::string(NameAt(kTexts, time, "Unknown (" + std::to_string(time) + ")"));
}

GeneFieldDescriptor RelativeUpdateTimeField(std::string shortLabel) {
  GeneFieldDescriptor field;
  field.key = "relative_update_time";
  field.label = "Relative Update Time";
  field.shortLabel = std::move(shortLabel);
  field.group = "Processing";
  field.valueType = FieldValueType::Computed;
  field.maxValue = 3.0;
  // The index is the value, 0 to 3, so maxValue must follow the list's length.
  for (std::size_t i = 0; i < kTexts.size(); ++i) field.valueLabels.emplace(i, kTexts[i]);
  field.getter = [](const Gene* gene) { return std::any(GetRelativeUpdateTime(gene)); };
  field.formatter = FormatRelativeUpdateTime;
  field.readOnly = true;
  return field;
}
