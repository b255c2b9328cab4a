#include "analysis/comparison/FilteredDifferences.h"

#include <algorithm>
#include <iterator>

#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"

namespace {

bool IsUpdateTime(GeneKey key, const FieldDifference& field) {
  if (key.type != BrainLobeGene::kType) return false;
  return (key.subtype == BrainLobeGene::kSubtype && field.fieldName == "Update Time") ||
         (key.subtype == BrainTractGene::kSubtype && field.fieldName == "Update At Time");
}

bool IsChanged(const FieldDifference* field) {
  return field->isDifferent;
}

}  // namespace

std::vector<const FieldDifference*> FilteredDifference::GetChangedFields() const {
  std::vector<const FieldDifference*> changed;
  std::ranges::copy_if(fields, std::back_inserter(changed), IsChanged);
  return changed;
}

std::vector<FilteredDifference> FilterDifferences(const ComparisonResult& result, ComparisonFilter filter) {
  std::vector<FilteredDifference> list;
  for (const GeneDifference& difference : result.differences) {
    FilteredDifference listed{&difference, difference.type, {}};
    if (difference.leftGene && difference.rightGene) {
      for (const FieldDifference& field : difference.fields)
        if (!filter.hideBrainUpdateTime || !IsUpdateTime(difference.key, field))
          listed.fields.push_back(&field);
      if (std::ranges::none_of(listed.fields, IsChanged)) {
        if (!difference.moved || filter.hidePositionOnly) continue;
        listed.type = DifferenceType::Reordered;
      }
    }
    list.push_back(std::move(listed));
  }
  return list;
}
