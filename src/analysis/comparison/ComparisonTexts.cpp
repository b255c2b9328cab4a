/*
 * Puts a genome comparison into words: the cells of a summary table and of a detail table, and a
 * tree of lines about one gene. The three share the helpers for type names and captions, so a gene
 * is named alike in each. What changed is told from the type and fields of the FilteredDifference,
 * so hidden changes stay out of the texts. For the detail table, ListDetailRows makes the rows
 * first and GetDetailText then reads them cell by cell. Those rows point into the caller's list,
 * which must outlive them unchanged.
 */
#include "analysis/comparison/ComparisonTexts.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "model/core/GeneFactory.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/queries/GeneTexts.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/GameNames.h"
#include "utils/TextEncoding.h"

namespace {

constexpr const char* kArrow = " -> ";

// Empty when that side has no genome or no gene; GetDifferenceCaptions treats this like a gene
// without a caption.
std::string GetCaption(const Genome* genome, const Gene* gene) {
  return genome && gene ? genome->GetGeneCaption(*gene) : std::string();
}

std::string FormatPosition(int position) {
  return position < 0 ? "--" : std::to_string(position);
}

// Whole rules are too long for a row.
std::string TruncateValue(const std::string& value) {
  // Bytes are checked first: UTF-8 never has more characters than bytes, so 100 bytes fit without
  // decoding. Longer texts are counted and cut by character, which keeps multi-byte characters
  // whole: 80 two-byte characters (160 bytes) come back as they are, 120 become the first 100 and
  // three dots.
  constexpr std::size_t kLongest = 100;
  if (value.size() <= kLongest) return value;
  const std::u32string characters = ToCharacters(value);
  return characters.size() <= kLongest ? value : ToUtf8(characters.substr(0, kLongest)) + "...";
}

// Callers pass a column's distance from Caption, so Caption, LeftCaption and RightCaption must
// stay adjacent and in this order in both column enums. The result refers into `captions`; a
// caller that passes a temporary has to copy it within the same expression, as a return by value
// does.
const std::string& ChooseCaption(const DifferenceCaptions& captions, int which) {
  return which == 0 ? captions.combined : which == 1 ? captions.left : captions.right;
}

// A row is sorted by a number or by a text.
using SortKey = std::pair<int, std::string>;
// Within one column only one half of the key varies. Numbers therefore compare as numbers, 9
// before 10, but texts byte by byte: "10 fields changed" comes before "4 fields changed".
SortKey GetSortKey(const ComparisonResult& result, const FilteredDifference& difference,
                   SummaryColumn column) {
  // A negative index would sort first; INT_MAX puts genes that are missing on that side last when
  // ascending, and first when descending.
  const auto position = [](int index) { return SortKey(index < 0 ? INT_MAX : index, {}); };
  switch (column) {
    case SummaryColumn::Sign:
      // The minimum gives a type numbered above Changed the same key as Changed, so such rows sort
      // as one group.
      return {std::min(static_cast<int>(difference.type), static_cast<int>(DifferenceType::Changed)), {}};
    case SummaryColumn::GeneId:
      return {difference.gene->key.id, {}};
    case SummaryColumn::LeftIndex:
      return position(difference.gene->leftIndex);
    case SummaryColumn::RightIndex:
      return position(difference.gene->rightIndex);
    default:
      return {0, GetSummaryText(result, difference, column)};
  }
}

// The tree of one gene.
class GeneDescription {
 public:
  // Takes the left gene if there is one, and the genome of the same side, so that gene, genome and
  // position fit together. Both arguments are kept by reference and must outlive the object.
  GeneDescription(const ComparisonResult& result, const FilteredDifference& listed)
      : m_result(result),
        m_listed(listed),
        m_difference(*listed.gene),
        m_gene(m_difference.leftGene ? m_difference.leftGene : m_difference.rightGene),
        m_genome(m_difference.leftGene ? result.leftGenome.get() : result.rightGenome.get()) {}

  // Works once per object, as the lines are moved out at the end.
  std::vector<DetailLine> Build(bool withAllFields) {
    m_lines.push_back({0, "Gene Information"});
    Add("Type: " + DifferenceTypeName(m_difference));
    AddCaption();
    Add("Gene ID: " + std::to_string(m_difference.key.id));
    if (m_genome) AddChemistry();
    AddPosition();
    // Field rows are shown as changes. Without any, a gene found on one side only lists its own
    // fields, and just on request; other genes end with their position.
    if (!m_difference.fields.empty())
      AddChanges(withAllFields);
    else if (withAllFields &&
             (m_listed.type == DifferenceType::Added || m_listed.type == DifferenceType::Removed))
      AddFields();
    return std::move(m_lines);
  }

 private:
  void Add(std::string text, bool isBold = false) { m_lines.push_back({1, std::move(text), isBold}); }

  // Bold only when both sides have a caption and these differ; a caption on one side alone stays
  // plain.
  void AddCaption() {
    const auto [combined, left, right] = GetDifferenceCaptions(m_result, m_difference);
    if (!combined.empty()) Add("Caption: " + combined, !left.empty() && !right.empty() && left != right);
  }

  void AddChemistry() {
    // Must be the index on the side that m_genome came from, since the organ is looked up by it
    // there.
    const int position = m_difference.leftGene ? m_difference.leftIndex : m_difference.rightIndex;
    const auto* receptor = As<ReceptorGene>(m_gene);
    const auto* emitter = As<EmitterGene>(m_gene);
    if (!receptor && !emitter && !As<ReactionGene>(m_gene)) return;
    std::string organ = "Organ: " + FormatOrganLabel(m_genome, position);
    if (const Gene* owner = FindOrganGene(m_genome, position)) {
      // Counts the organ starts listed before the owner, which is itself left out, so numbering
      // begins at 0: after two earlier starts the owner gets 2.
      const auto& organs = m_genome->GetGenesOfType(OrganGene::kType);
      const auto number = std::count_if(organs.begin(), std::ranges::find(organs, owner),
                                        [&](const Gene* gene) { return IsOrganStart(*gene, m_genome); });
      organ += " (" + std::to_string(number) + ")";
    }
    Add(std::move(organ));
    if (receptor || emitter)
      Add("Affects: " +
          GetChemicalName(receptor ? receptor->chemical : emitter->chemical, m_genome->GetGame()));
  }

  // Bold marks a difference: indices 12 and 15 give a bold "Position: 12 -> 15", while 12 on both
  // sides gives a plain "Position: 12".
  void AddPosition() {
    const auto [left, right] = std::pair(m_difference.leftIndex, m_difference.rightIndex);
    if (right < 0)
      Add("Position: " + std::to_string(left) + " (left only)", true);
    else if (left < 0)
      Add("Position: " + std::to_string(right) + " (right only)", true);
    else if (left == right)
      Add("Position: " + std::to_string(left));
    else
      Add("Position: " + std::to_string(left) + kArrow + std::to_string(right), true);
  }

  void AddFields() {
    const std::vector<FormattedField> fields = m_gene->GetFormattedFields();
    if (!fields.empty()) m_lines.push_back({0, "Fields"});
    for (const auto& [name, value] : fields) Add(name + ": " + ToReadableLine(value));
  }

  void AddChanges(bool withAllFields) {
    m_lines.push_back({0, "Field Changes"});
    // Goes through the unchanged fields too, because `withAllFields` prints them; a hidden update
    // time is already left out by GetFields.
    for (const FieldDifference* field : m_listed.GetFields()) {
      // Binds by position, so these names must follow the member order of FieldDifference.
      const auto& [name, left, right, isDifferent, onlyInOneGame] = *field;
      // Each side is marked against the other: "123" and "133" give "1[2]3 -> 1[3]3".
      if (isDifferent && name == "Pose String")
        Add(name + ": " + MarkPoseDifferences(left, right) + kArrow + MarkPoseDifferences(right, left), true);
      else if (isDifferent)
        Add(name + ": " + left + kArrow + right, true);
      else if (withAllFields)
        Add(name + ": " + ToReadableLine(left));
    }
  }

  const ComparisonResult& m_result;
  const FilteredDifference& m_listed;
  // Members are initialised in the order of declaration, and m_gene and m_genome are worked out
  // from this one, so it must stay above them.
  const GeneDifference& m_difference;
  const Gene* m_gene;
  const Genome* m_genome;
  std::vector<DetailLine> m_lines;
};

}  // namespace

// A negative organ number means that there is none to show. A type and subtype that FindGeneType
// doesn't know become "Unknown".
std::string DifferenceTypeName(const GeneDifference& difference) {
  const GeneTypeInfo* type = FindGeneType(difference.key.type, difference.key.subtype);
  const std::string name(type ? type->editName : "Unknown");
  return difference.organNumber < 0 ? name : name + " (" + std::to_string(difference.organNumber) + ")";
}

std::string DescribeDifference(const FilteredDifference& difference) {
  switch (difference.type) {
    case DifferenceType::Added:
      return "Only in right genome";
    case DifferenceType::Removed:
      return "Only in left genome";
    case DifferenceType::Reordered:
      return "Order changed";
    case DifferenceType::Changed:
      break;
  }
  // Only visible changes count, so a hidden update time is neither numbered nor named.
  const std::vector<const FieldDifference*> changed = difference.GetChangedFields();
  std::string text =
      std::to_string(changed.size()) + (changed.size() == 1 ? " field changed" : " fields changed");
  // Up to three names are listed; four changes give just "4 fields changed".
  if (changed.size() > 3) return text;
  std::string names;
  for (const FieldDifference* field : changed) names += (names.empty() ? "" : ", ") + field->fieldName;
  return text + " (" + names + ")";
}

std::string FormatSimilarity(const ComparisonResult& result) {
  // Two empty genomes count as equal and get 100 without ComputeSimilarity being asked.
  const bool areEmpty = result.leftGeneCount == 0 && result.rightGeneCount == 0;
  return FormatFixed(areEmpty ? 100 : ComputeSimilarity(result), 1);
}

DifferenceCaptions GetDifferenceCaptions(const ComparisonResult& result, const GeneDifference& difference) {
  DifferenceCaptions captions{{},
                              GetCaption(result.leftGenome.get(), difference.leftGene),
                              GetCaption(result.rightGenome.get(), difference.rightGene)};
  const auto& [combined, left, right] = captions;
  // Equal captions are written once, and a missing one leaves the other without an arrow; with
  // none on either side the text stays empty.
  captions.combined = left.empty() ? right : right.empty() || left == right ? left : left + kArrow + right;
  return captions;
}

std::string GetSummaryText(const ComparisonResult& result, const FilteredDifference& difference,
                           SummaryColumn column) {
  const GeneDifference& gene = *difference.gene;
  switch (column) {
    case SummaryColumn::Sign:
      // Changed and reordered genes share the "~".
      return difference.type == DifferenceType::Added     ? "+"
             : difference.type == DifferenceType::Removed ? "-"
                                                          : "~";
    case SummaryColumn::GeneType:
      return DifferenceTypeName(gene);
    case SummaryColumn::GeneId:
      return std::to_string(gene.key.id);
    case SummaryColumn::LeftIndex:
      return FormatPosition(gene.leftIndex);
    case SummaryColumn::RightIndex:
      return FormatPosition(gene.rightIndex);
    case SummaryColumn::Description:
      return DescribeDifference(difference);
    case SummaryColumn::Caption:
    case SummaryColumn::LeftCaption:
    case SummaryColumn::RightCaption:
      break;
  }
  return ChooseCaption(GetDifferenceCaptions(result, gene),
                       static_cast<int>(column) - static_cast<int>(SummaryColumn::Caption));
}

void SortDifferences(const ComparisonResult& result, std::vector<FilteredDifference>& differences,
                     SummaryColumn column, bool ascending) {
  // Keys are made once per row, before sorting, since building one can mean formatting a whole
  // text.
  std::vector<std::pair<SortKey, FilteredDifference>> rows;
  rows.reserve(differences.size());
  for (FilteredDifference& difference : differences) {
    SortKey key = GetSortKey(result, difference, column);
    rows.emplace_back(std::move(key), std::move(difference));
  }
  // Descending swaps the operands instead of reversing the list, so rows with equal keys keep
  // their earlier order both ways: keys 5a, 3, 5b become 5a, 5b, 3.
  std::ranges::stable_sort(
      rows, [&](const SortKey& a, const SortKey& b) { return ascending ? a < b : b < a; },
      &std::pair<SortKey, FilteredDifference>::first);
  std::ranges::transform(rows, differences.begin(), [](auto& row) { return std::move(row.second); });
}

// The rows point to the elements of `differences`, so sorting or resizing that list afterwards
// makes them show other genes or dangle.
std::vector<DetailRow> ListDetailRows(const std::vector<FilteredDifference>& differences) {
  std::vector<DetailRow> rows;
  for (const FilteredDifference& difference : differences) {
    // While the size still equals this, the gene has no row yet. That marks its first row, and
    // afterwards tells whether it needs one without a field.
    const std::size_t first = rows.size();
    for (const FieldDifference* field : difference.GetChangedFields())
      rows.push_back({&difference, field, rows.size() == first});
    if (rows.size() == first) rows.push_back({&difference});
  }
  return rows;
}

// Columns about the field are answered first, for each row. Those about the gene follow and are
// filled only in its first row.
std::string GetDetailText(const ComparisonResult& result, const DetailRow& row, DetailColumn column) {
  using enum DetailColumn;
  const GeneDifference& gene = *row.difference->gene;
  // For rows without a field. The listed type decides, so a removed gene reads "(removed)" on the
  // left and "---" on the right, and one that isn't added or removed shows its two positions.
  const auto choose = [&](const char* removed, const char* added, std::string moved) {
    return row.difference->type == DifferenceType::Removed ? removed
           : row.difference->type == DifferenceType::Added ? added
                                                           : std::move(moved);
  };
  const FieldDifference* field = row.field;
  switch (column) {
    case Field:
      if (!field) return choose("(entire gene)", "(entire gene)", "(position only)");
      return field->fieldName + (field->onlyInOneGame ? " [!]" : "");
    case LeftValue:
      return field ? TruncateValue(field->leftText)
                   : choose("(removed)", "---", "Pos " + std::to_string(gene.leftIndex));
    case RightValue:
      return field ? TruncateValue(field->rightText)
                   : choose("---", "(added)", "Pos " + std::to_string(gene.rightIndex));
    case Status:
      if (!field) return choose("REMOVED", "ADDED", "REORDERED");
      return field->onlyInOneGame ? "VERSION" : "CHANGED";
    default:
      break;
  }
  // Has to come after the field columns, which the later rows of a gene still fill.
  if (!row.isFirst) return {};
  switch (column) {
    case LeftIndex:
      return FormatPosition(gene.leftIndex);
    case RightIndex:
      return FormatPosition(gene.rightIndex);
    case GeneId:
      return std::to_string(gene.key.id);
    case GeneType:
      return DifferenceTypeName(gene);
    default:
      return ChooseCaption(GetDifferenceCaptions(result, gene),
                           static_cast<int>(column) - static_cast<int>(Caption));
  }
}

std::vector<DetailLine> DescribeGene(const ComparisonResult& result, const FilteredDifference& difference,
                                     bool withAllFields) {
  return GeneDescription(result, difference).Build(withAllFields);
}

// Two spaces for each level, which must not be negative, and a line break after the last line too.
std::string JoinLines(const std::vector<DetailLine>& lines) {
  std::string text;
  for (const DetailLine& line : lines)
    text += std::string(2 * static_cast<std::size_t>(line.level), ' ') + line.text + "\n";
  return text;
}

// Compares byte by byte and treats the shorter text as padded with spaces: "12" against "123"
// gives "12[ ]", and the other way round "12[3]". A trailing space against nothing is therefore
// not marked.
std::string MarkPoseDifferences(std::string_view text, std::string_view other) {
  std::string marked;
  for (std::size_t i = 0; i < std::max(text.size(), other.size()); ++i) {
    const char own = i < text.size() ? text[i] : ' ';
    const char theirs = i < other.size() ? other[i] : ' ';
    marked += own == theirs ? std::string(1, own) : std::string{'[', own, ']'};
  }
  return marked;
}
