/*
 * Compares genes row by row, first the header from a fixed table and then the body from the fields
 * that the registry lists for a type and game. GetFieldDifferences builds the rows for two genes,
 * and Equals runs quick checks before it asks for those rows. GetComparedValues writes one gene's
 * side of the rows as strings, so that many genes can be compared without pairing them.
 * BodyComparison picks the fields for both uses in VisitRows, which keeps their choice and order
 * in step. Values are compared first; where they don't settle the matter, the shown texts do.
 */
#include <any>
#include <array>
#include <bit>
#include <cmath>
#include <cstdio>
#include <exception>
#include <set>
#include <string>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/UnitByte.h"
#include "model/queries/BodyFields.h"
#include "model/queries/ComparedValues.h"
#include "model/queries/GeneTexts.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/C1C2SVRule.h"
#include "model/vocabulary/FieldValueTexts.h"

namespace {

using FieldList = GeneFieldRegistry::FieldList;

// All eight bytes count for Equals, even those that have no row because the game doesn't use them.
std::array<std::uint8_t, 8> GetHeader(const Gene& gene) {
  return {gene.type,    gene.subtype,    gene.switch_on,         gene.mutability,
          gene.gene_id, gene.generation, gene.mutability_degree, gene.expression_variant};
}

// Two rules are compared by content, not by address. Two missing rules are the same, a missing and
// a present one are not.
bool SameRule(const C1C2SVRule* left, const C1C2SVRule* right) {
  return left && right ? *left == *right : left == right;
}

// Whether both values are of type Value and the same.
template <class Value>
bool BothHold(const std::any& left, const std::any& right) {
  // any_cast on a pointer gives null for another type instead of throwing. Equal numbers of
  // different types are therefore not the same: a std::uint8_t 5 doesn't match a std::int16_t 5.
  const auto* a = std::any_cast<Value>(&left);
  const auto* b = std::any_cast<Value>(&right);
  return a && b && *a == *b;
}

template <class... Values>
bool SameValueOf(const std::any& left, const std::any& right) {
  // False also for two empty values and for types outside the list.
  return (BothHold<Values>(left, right) || ...);
}

// Calls `action` with the types whose values can be compared.
template <class Action>
auto WithValueTypes(Action action) {
  // SameValue and EncodeValue share this list so that they agree on which values can be compared.
  // Its order decides the type letters in EncodeValue.
  return action.template operator()<std::uint8_t, std::uint16_t, std::int8_t, std::int16_t, std::int32_t,
                                    std::string, bool, float>();
}

// The kinds whose values decide alone; for the others, what is shown decides.
bool IsComparedByValue(FieldValueType type) {
  return type != FieldValueType::Flags && type != FieldValueType::Unknown;
}

// False means only that the values don't prove equality. CompareField then goes on to compare the
// texts.
bool SameValue(const GeneFieldDescriptor& field, const std::any& left, const std::any& right) {
  return IsComparedByValue(field.valueType) &&
         WithValueTypes([&]<class... Values>() { return SameValueOf<Values...>(left, right); });
}

std::string Encode(const std::string& text) {
  return text;
}
std::string Encode(float number) {
  // The bits keep every difference, whereas to_string stops at six decimals and would give
  // 0.0000001 and 0.0000002 the same code.
  return std::to_string(std::bit_cast<std::uint32_t>(number + 0.0f));  // both zeros are equal
}
std::string Encode(std::integral auto number) {
  return std::to_string(number);
}

// Two values have the same code when SameValue finds them the same. Empty where what is shown decides.
std::string EncodeValue(const GeneFieldDescriptor& field, const std::any& value) {
  std::string code;
  if (!IsComparedByValue(field.valueType)) return code;
  WithValueTypes([&]<class... Values>() {
    // The letter keeps the types apart: 5 becomes "a5" as std::uint8_t and "d5" as std::int16_t.
    // It moves on for each type, held or not, so a letter always stands for the same type. A value
    // of an unlisted type leaves the code empty.
    char type = 'a';
    const auto encode = [&]<class Value>(const Value* held) {
      if (held) code = type + Encode(*held);
      ++type;
    };
    (encode(std::any_cast<Values>(&value)), ...);
  });
  return code;
}

// A quick look at one field. Throws when a gene doesn't have the value that the field names.
bool MayBeEqual(const GeneFieldDescriptor& field, const Gene& left, const Gene& right) {
  // A field's own comparison takes precedence over its values, here as in CompareField.
  if (field.equals) return field.equals(&left, &right);
  const std::any a = field.getter(&left);
  const std::any b = field.getter(&right);
  switch (field.valueType) {
    case FieldValueType::UInt8:
    case FieldValueType::UInt16:
    case FieldValueType::Int8:
    case FieldValueType::Int16:
    case FieldValueType::Bool:
      return SameValue(field, a, b);
    case FieldValueType::String:
      // These fields hold a pointer to a rule, which SameValue doesn't know. If only the left
      // value is such a pointer, the cast of the right one throws and Equals answers false.
      if (const auto* rule = std::any_cast<const C1C2SVRule*>(&a))
        return SameRule(*rule, std::any_cast<const C1C2SVRule*>(b));
      return SameValue(field, a, b);
    case FieldValueType::Float:
      // Only a clear difference ends the comparison here: 0.5 and 0.50004 pass and are left to the
      // rows. Written as a negation, the test also lets NaN through.
      return !(std::fabs(std::any_cast<float>(a) - std::any_cast<float>(b)) > 0.0001f);
    default:
      // Fields of other types are decided by their rows.
      return true;
  }
}

// What one side of the comparison says about its game.
struct Side {
  // Only a reference is kept, so the gene must outlive the Side.
  const Gene& gene;
  const GameVersion* version;
  int game;

  explicit Side(const Gene& g) : gene(g), version(g.GetGameVersion()), game(g.GetGame()) {}

  // An unknown game counts as having the property, so that its row is shown rather than lost.
  bool Has(bool (GameVersion::*property)() const) const { return !version || (version->*property)(); }
  bool HasFlag(std::uint8_t flag) const { return gene.mutability & flag; }
};

// A row appears for both genes as soon as one of their games has it.
struct HeaderRow {
  const char* name;
  bool (GameVersion::*shownFor)() const;  // null: always
  std::string (*text)(const Side&);
};

// GetComparedValues finds the generation row by this name.
constexpr const char* kGenerationRow = "Generation";

// The order of the table is the order of the rows, and so of the places in GetComparedValues. "Do
// not express" ignores the flag in Creatures 1, where the bit may be set without being shown as
// such.
const HeaderRow kHeaderRows[] = {
    {"Mutable", nullptr, [](const Side& side) { return YesOrNo(side.HasFlag(GeneFlags::Mutable)); }},
    {"Duplicable", nullptr, [](const Side& side) { return YesOrNo(side.HasFlag(GeneFlags::Duplicable)); }},
    {"Cut", nullptr, [](const Side& side) { return YesOrNo(side.HasFlag(GeneFlags::Cut)); }},
    {"Sex Restriction", nullptr, [](const Side& side) { return DescribeSex(side.gene); }},
    {"Mutability Degree", &GameVersion::HasMutabilityByte,
     [](const Side& side) { return std::to_string(side.gene.mutability_degree); }},
    {"Do not express", &GameVersion::HasDoNotExpressFlag,
     [](const Side& side) { return YesOrNo(side.game >= 2 && side.HasFlag(GeneFlags::DoNotExpress)); }},
    {"Gene ID", nullptr, [](const Side& side) { return std::to_string(side.gene.gene_id); }},
    {kGenerationRow, nullptr, [](const Side& side) { return std::to_string(side.gene.generation); }},
    {"Expression Variant", &GameVersion::HasVariantByte,
     [](const Side& side) { return std::to_string(side.gene.expression_variant); }},
};

// The stage has to stay the first row, because GetComparedValues replaces the value of its first
// entry with the stage number.
std::vector<FieldDifference> CompareHeaders(const Side& left, const Side& right) {
  std::vector<FieldDifference> rows;
  rows.reserve(std::size(kHeaderRows) + 1);
  // Two games may name one stage differently.
  const std::string stage = GetLifeStageName(left.game, left.gene.switch_on);
  // The same byte is the same stage whatever the two games call it. Different bytes are compared
  // by name.
  rows.push_back(left.gene.switch_on == right.gene.switch_on
                     ? FieldDifference::Equal("Switch On", stage)
                     : FieldDifference::Compared("Switch On", stage,
                                                 GetLifeStageName(right.game, right.gene.switch_on)));
  for (const HeaderRow& row : kHeaderRows)
    if (!row.shownFor || left.Has(row.shownFor) || right.Has(row.shownFor))
      rows.push_back(FieldDifference::Compared(row.name, row.text(left), row.text(right)));
  return rows;
}

const GeneFieldDescriptor* FindByKey(const FieldList& fields, const std::string& key) {
  for (const GeneFieldDescriptor* field : fields)
    if (field->key == key) return field;
  return nullptr;
}

std::string GetText(const GeneFieldDescriptor& field, const std::any& value, const Gene& gene) {
  return field.formatter ? field.formatter(value, &gene) : "N/A";
}

// Compares the bodies of two genes whose games are known.
class BodyComparison {
 public:
  // Both sides are held by reference and must outlive the object. Fields that only the right gene
  // has are appended when the games differ; within one game the left list serves for both.
  BodyComparison(const Side& left, const Side& right)
      : m_left(left),
        m_right(right),
        m_leftFields(GeneFieldRegistry::Instance().GetFieldsForGeneAndGame(&left.gene, left.version)),
        m_rightFields(GeneFieldRegistry::Instance().GetFieldsForGeneAndGame(&right.gene, right.version)),
        m_fields(m_leftFields) {
    for (const GeneFieldDescriptor* field : m_rightFields)
      if (left.game != right.game && !FindByKey(m_leftFields, field->key)) m_fields.push_back(field);
  }

  void AddRows(std::vector<FieldDifference>& rows) {
    rows.reserve(rows.size() + m_fields.size());
    VisitRows([&](const GeneFieldDescriptor& field) {
      rows.push_back(field.radioGroupKey.empty() ? CompareField(field) : CompareOptions(field));
    });
  }

  // The left gene's side of these rows.
  void AddValues(std::vector<ComparedValue>& values) {
    // The entry is made before anything is read. If the getter throws, the entry stays behind
    // empty and later ones keep their places, while AddRows simply has no row for that field.
    VisitRows([&](const GeneFieldDescriptor& field) {
      ComparedValue& side = values.emplace_back();  // also for a field that can't be read
      if (field.radioGroupKey.empty()) {
        const std::any value = field.getter(&m_left.gene);
        side.text = GetText(field, value, m_left.gene);
        side.value = EncodeValue(field, value);
      } else {
        side.text = CompareOptions(field).leftText;
      }
      // Without a code the text stands for the value too, so such a field is judged by its text
      // alone.
      if (side.value.empty()) side.value = side.text;
    });
  }

 private:
  template <class Action>
  void VisitRows(Action action) {
    // The flags are left out because the header rows show them. Rules and half-lives have no rows
    // here; GetComparedValues appends them on its own.
    for (const GeneFieldDescriptor* field : m_fields) {
      if (!IsBodyField(*field) || field->key == "mutability" || field->key == "flags" ||
          field->valueType == FieldValueType::SVRule || field->valueType == FieldValueType::Computed ||
          field->valueType == FieldValueType::HalfLivesTable)
        continue;
      // The first field of a choice stands for the whole group and later ones are passed over. The
      // group is marked before the action runs, so it isn't tried again if that throws.
      if (!field->radioGroupKey.empty() && !m_groupsDone.insert(field->radioGroupKey).second) continue;
      try {
        action(*field);
      } catch (const std::exception&) {
        // A field that can't be read has no row.
      }
    }
  }

  // Several yes-or-no fields that are one choice make one row.
  FieldDifference CompareOptions(const GeneFieldDescriptor& first) const {
    // Goes through all fields of the group and keeps the label of the last one that is set.
    // "Unknown" remains when none is set.
    const auto chosen = [&](const Gene& gene) {
      std::string text = "Unknown";
      for (const GeneFieldDescriptor* field : m_fields) {
        if (field->radioGroupKey == first.radioGroupKey && field->getter) {
          const std::any value = field->getter(&gene);
          const bool* set = std::any_cast<bool>(&value);
          text = set && *set ? field->shortLabel : text;
        }
      }
      return text;
    };
    return FieldDifference::Compared(first.radioGroupLabel, chosen(m_left.gene), chosen(m_right.gene));
  }

  FieldDifference CompareField(const GeneFieldDescriptor& field) const {
    // Within one game the field fits both genes. Between games each side needs its own descriptor,
    // found by key, since getter and formatter may differ.
    const bool sameGame = m_left.game == m_right.game;
    const GeneFieldDescriptor* left = sameGame ? &field : FindByKey(m_leftFields, field.key);
    const GeneFieldDescriptor* right = sameGame ? &field : FindByKey(m_rightFields, field.key);
    const std::any leftValue = left ? left->getter(&m_left.gene) : std::any();
    const std::any rightValue = right ? right->getter(&m_right.gene) : std::any();
    if (!left || !right) {
      const auto text = [](const GeneFieldDescriptor* own, const std::any& value, const Side& side) {
        // The version is used without a check, because a BodyComparison is made only when the
        // games of both sides are known.
        return own ? GetText(*own, value, side.gene) : "N/A (not in " + side.version->GetShortName() + ")";
      };
      return FieldDifference::Compared(field.label, text(left, leftValue, m_left),
                                       text(right, rightValue, m_right), true);
    }
    std::string leftText = GetText(*left, leftValue, m_left.gene);
    // Equal values show the left text for both genes, even if two games would word them
    // differently.
    if (field.equals ? field.equals(&m_left.gene, &m_right.gene) : SameValue(field, leftValue, rightValue))
      return FieldDifference::Equal(field.label, std::move(leftText));
    return FieldDifference::Compared(field.label, std::move(leftText),
                                     GetText(*right, rightValue, m_right.gene));
  }

  // Members are initialised in this order, and m_fields is copied from m_leftFields, so it has to
  // stay behind it. It is a copy because the constructor adds to it.
  const Side& m_left;
  const Side& m_right;
  const FieldList& m_leftFields;
  const FieldList& m_rightFields;
  FieldList m_fields;  // those of the left game, then what only the right game has
  // Not cleared between visits: a second AddRows or AddValues on the same object would skip the
  // choices.
  std::set<std::string> m_groupsDone;
};

void ReportMissingGame(const char* name, const Side& side) {
  std::printf("  %s gene type: %s, has genome: %s", name, side.gene.GetTypeName().c_str(),
              side.gene.genome ? "yes" : "no");
  if (side.gene.genome) std::printf(", has version: %s", side.version ? "yes" : "no");
  std::printf("\n");
}

}  // namespace

// Compares the gene with itself to get the same rows as a real comparison, and takes the left side
// of each. Header and body come first, then rule lines or half-lives as the gene's type demands.
// Those are added even when the game is unknown and the body rows are missing.
std::vector<ComparedValue> GetComparedValues(const Gene& gene) {
  std::vector<ComparedValue> values;
  values.reserve(64);
  const auto add = [&](std::string text) { values.push_back({text, text}); };
  const auto addRule = [&](const SVRule& rule) {
    for (const SVRuleInstruction& line : rule.lines)
      add(DescribeComparedInstruction(line, gene.GetKnownGame()));
  };
  const Side side(gene);
  for (const FieldDifference& row : CompareHeaders(side, side)) {
    add(row.leftText);
    values.back().isGeneration = row.fieldName == kGenerationRow;
  }
  // Puts the number beside the stage name, in keeping with CompareHeaders, where either the same
  // byte or the same name makes the row equal.
  values.front().value = std::to_string(gene.switch_on);
  if (side.version) BodyComparison(side, side).AddValues(values);
  if (const auto* lobe = As<BrainLobeGene>(&gene)) {
    addRule(lobe->init_rule);
    addRule(lobe->update_rule);
  } else if (const auto* tract = As<BrainTractGene>(&gene)) {
    addRule(tract->init_rule);
    addRule(tract->update_rule);
  } else if (const auto* halfLives = As<HalfLivesGene>(&gene)) {
    // Compared as the byte that a half-life converts to, so tiny differences in the float don't
    // count.
    for (const float halfLife : halfLives->half_lives) add(std::to_string(UnitToByte(halfLife)));
  }
  return values;
}

// Goes from cheap to costly: header bytes, then a quick look at single fields, then the full rows
// with their texts. Most of the formatting is spared when an early step finds a difference.
bool Gene::Equals(const Gene& other) const {
  if (GetHeader(*this) != GetHeader(other)) return false;
  try {
    for (const GeneFieldDescriptor* field :
         GeneFieldRegistry::Instance().GetFieldsForTypeAndGame(GetTypeName(), GetGame()))
      if (IsBodyField(*field) && field->valueType != FieldValueType::SVRule &&
          field->valueType != FieldValueType::HalfLivesTable && !MayBeEqual(*field, *this, other))
        return false;
    for (const FieldDifference& row : GetFieldDifferences(other))
      if (row.isDifferent) return false;
    return true;
  } catch (const std::exception&) {
    // Genes with a field that can't be read count as unequal.
    return false;
  }
}

std::vector<FieldDifference> Gene::GetFieldDifferences(const Gene& other) const {
  // An empty list here means that the genes can't be compared, not that they are the same.
  if (GetTypeName() != other.GetTypeName()) return {};
  const Side left(*this);
  const Side right(other);
  std::vector<FieldDifference> rows = CompareHeaders(left, right);
  // If either game is unknown, the result holds the header rows alone and a report goes to the
  // standard output.
  if (left.version && right.version) {
    BodyComparison(left, right).AddRows(rows);
  } else {
    std::printf("ERROR: GetFieldDifferences() called on genes without version information\n");
    ReportMissingGame("Left", left);
    ReportMissingGame("Right", right);
  }
  return rows;
}
