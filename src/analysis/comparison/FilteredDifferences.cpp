/*
 * Decides which differences of a comparison are listed, and as what, once the user's filter is
 * applied. FilterDifferences makes the entries, and each entry then leaves its hidden field out
 * whenever it is asked for its fields. Entries and field lists point into the ComparisonResult,
 * which must outlive them.
 */
#include "analysis/comparison/FilteredDifferences.h"

#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"

namespace {

// The name of a brain gene's update time; null for other genes.
const char* GetUpdateTimeName(GeneKey key) {
  if (key.type != BrainLobeGene::kType) return nullptr;
  if (key.subtype == BrainLobeGene::kSubtype) return "Update Time";
  return key.subtype == BrainTractGene::kSubtype ? "Update At Time" : nullptr;
}

std::vector<const FieldDifference*> ListFields(const FilteredDifference& difference, bool onlyChanged) {
  // Null hides nothing; otherwise the field with this name is skipped, changed or not.
  const char* hidden = difference.hidesUpdateTime ? GetUpdateTimeName(difference.gene->key) : nullptr;
  std::vector<const FieldDifference*> shown;
  for (const FieldDifference& field : difference.gene->fields)
    if ((field.isDifferent || !onlyChanged) && (!hidden || field.fieldName != hidden))
      shown.push_back(&field);
  return shown;
}

}  // namespace

std::vector<const FieldDifference*> FilteredDifference::GetFields() const {
  return ListFields(*this, false);
}

std::vector<const FieldDifference*> FilteredDifference::GetChangedFields() const {
  return ListFields(*this, true);
}

std::vector<FilteredDifference> FilterDifferences(const ComparisonResult& result, ComparisonFilter filter) {
  std::vector<FilteredDifference> list;
  for (const GeneDifference& gene : result.differences) {
    FilteredDifference listed{&gene, gene.type, filter.hideBrainUpdateTime && GetUpdateTimeName(gene.key)};
    if (gene.leftGene && gene.rightGene) {
      // With the update time hidden, another visible change is needed to count as changed.
      const bool isChanged =
          gene.isModified && (!listed.hidesUpdateTime || !listed.GetChangedFields().empty());
      if (!isChanged && (!gene.moved || filter.hidePositionOnly)) continue;
      // A lobe that moved and otherwise differs only in its hidden time becomes Reordered;
      // unmoved, it was skipped above.
      if (!isChanged) listed.type = DifferenceType::Reordered;
    }
    list.push_back(listed);
  }
  return list;
}
