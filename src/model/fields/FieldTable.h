#pragma once
#include <any>
#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "model/core/Gene.h"
#include "model/fields/FieldFormatters.h"
#include "model/fields/GeneFieldRegistry.h"
#include "model/vocabulary/C1C2SVRule.h"
#include "model/vocabulary/SVRule.h"

// The only place where a gene is taken for its class. Throws std::bad_cast for a gene of another one.
template <class G, class AnyGene>
auto& GeneAs(AnyGene* gene) {
  using Target = std::conditional_t<std::is_const_v<AnyGene>, const G, G>;
  if (Target* target = dynamic_cast<Target*>(gene)) return *target;
  throw std::bad_cast();
}

// What getter and setter of a field exchange (Value), and how it is shown and read. The parsers take what
// users type, which isn't always what the formatters show: only numbers, texts and yes-or-no fields may be
// edited through their texts.
template <class Value>
struct FieldKind {
  using Formatter = std::string (*)(const std::any&, const Gene*);
  using Parser = std::any (*)(const std::string&);

  FieldValueType type;
  Formatter formatter;
  Parser parser = nullptr;

  constexpr FieldKind ShownBy(Formatter other) const { return {type, other, parser}; }
};

namespace FieldKinds {
using Control = FieldControlType;
using Type = FieldValueType;

inline constexpr FieldKind<std::uint8_t> Byte{Type::UInt8, FormatUInt8, ParseUInt8};
inline constexpr FieldKind<std::uint8_t> ByteFraction{Type::UInt8, FormatUnitFraction, ParseUInt8};
inline constexpr FieldKind<std::uint16_t> Word{Type::UInt16, FormatUInt16, ParseUInt16};
inline constexpr FieldKind<int> Int{Type::Int32, FormatInt32, ParseInt32};
inline constexpr FieldKind<std::string> Text{Type::String, FormatText, ParseText};
inline constexpr FieldKind<std::string> Moniker{Type::Moniker, FormatText, ParseText};
inline constexpr FieldKind<bool> YesNo{Type::Bool, FormatYesNo, ParseBool};
inline constexpr FieldKind<float> Float{Type::Float, FormatFloat, ParseFloat};
inline constexpr FieldKind<std::uint8_t> Flags{Type::Flags, FormatUInt8, ParseUInt8};
inline constexpr FieldKind<std::uint8_t> Chemical{Type::Chemical, FormatChemical, ParseChemical};
inline constexpr FieldKind<std::uint8_t> Drive{Type::Drive, FormatDrive, ParseDrive};
inline constexpr FieldKind<std::uint8_t> Organ{Type::Organ, FormatOrgan, ParseByteOrNone};
inline constexpr FieldKind<std::uint8_t> Tissue{Type::Tissue, FormatTissue, ParseByteOrNone};
inline constexpr FieldKind<std::uint8_t> Locus{Type::UInt8, FormatLocus, ParseUInt8};
inline constexpr FieldKind<std::uint8_t> Lobe{Type::Lobe, FormatLobe, ParseText};
inline constexpr FieldKind<std::uint8_t> LobeNeuron{Type::LobeNeuron, FormatUInt8, ParseUInt8};
inline constexpr FieldKind<std::uint8_t> Decision{Type::Neuron, FormatDecisionScript, ParseUInt8};
inline constexpr FieldKind<const SVRule*> Rule{Type::SVRule, FormatSVRule};
inline constexpr FieldKind<const C1C2SVRule*> OldRule{Type::String, FormatC1C2SVRule};
}  // namespace FieldKinds

// The setter of fields that show something which isn't changed through the registry.
inline void IgnoreValue(Gene*, const std::any&) {}

struct FieldNames {
  std::string key;
  std::string label;
  std::string shortLabel;
};

struct FieldRange {
  double min = 0.0;
  double max = 255.0;
};

// The path to an element of an array in the gene, or to a member of that element.
template <class G, class Array>
auto ElementOf(Array G::*array, std::size_t i) {
  return [array, i](auto& gene) -> auto& {
    return (gene.*array)[i];
  };
}
template <class G, class Array, class Element, class Value>
auto ElementOf(Array G::*array, std::size_t i, Value Element::*member) {
  return [array, i, member](auto& gene) -> auto& {
    return (gene.*array)[i].*member;
  };
}

// Adds the fields of one gene class to the registry, one call a field. A path leads from the gene to the
// field's value: a pointer to member, or a function that returns a reference into the gene. The caller may
// still change the descriptor that it gets back.
template <class G>
class FieldTable {
 public:
  explicit FieldTable(GeneFieldRegistry& registry, std::string_view typeName = G::kTypeName)
      : m_fields(registry.BeginGeneType(typeName)) {}

  // These two hold for the fields that follow.
  void Group(std::string name) { m_group = std::move(name); }
  void Games(int first, int last) {
    m_minGame = first;
    m_maxGame = last;
  }

  GeneFieldDescriptor& Add(GeneFieldDescriptor field) { return m_fields.emplace_back(std::move(field)); }

  template <class Value, class Path>
  GeneFieldDescriptor& Add(FieldNames name, const FieldKind<Value>& kind, FieldControlType control, Path path,
                           FieldRange range = {}) {
    const auto get = [path](const G& gene) { return static_cast<Value>(std::invoke(path, gene)); };
    const auto set = [path](G& gene, const Value& value) {
      auto& member = std::invoke(path, gene);
      if constexpr (std::is_same_v<Value, bool>) {
        // A byte that already reads so keeps its value.
        if (static_cast<bool>(member) == value) return;
      }
      member = static_cast<std::decay_t<decltype(member)>>(value);
    };
    return AddComputed(std::move(name), kind, control, get, set, range);
  }

  // One bit of a byte.
  template <class Path>
  GeneFieldDescriptor& AddBit(FieldNames name, FieldControlType control, Path path, std::uint8_t bit,
                              const FieldKind<bool>& kind = FieldKinds::YesNo) {
    const auto get = [path, bit](const G& gene) { return (std::invoke(path, gene) & bit) != 0; };
    const auto set = [path, bit](G& gene, bool value) {
      auto& byte = std::invoke(path, gene);
      byte = static_cast<std::uint8_t>(value ? byte | bit : byte & ~bit);
    };
    return AddComputed(std::move(name), kind, control, get, set);
  }

  // A whole object, handed out as a pointer into the gene. The registry never changes it.
  template <class Object, class Path>
  GeneFieldDescriptor& AddObject(FieldNames name, const FieldKind<const Object*>& kind,
                                 FieldControlType control, Path path) {
    const auto get = [path](const G& gene) { return &std::invoke(path, gene); };
    GeneFieldDescriptor& field = AddComputed(std::move(name), kind, control, get, nullptr);
    field.setter = IgnoreValue;
    return field;
  }

  // A choice between named numbers from 0 on.
  template <class Path>
  GeneFieldDescriptor& AddChoice(FieldNames name, NameList names, Path path) {
    const FieldKind<int> kind{FieldValueType::IntChoice, nullptr};
    GeneFieldDescriptor& field = Add(std::move(name), kind, FieldControlType::Choice, path,
                                     {0, static_cast<double>(names.size()) - 1});
    for (std::size_t i = 0; i < names.size(); ++i) field.valueLabels.emplace(i, names[i]);
    field.formatter = [names](const std::any& value, const Gene*) {
      const int number = std::any_cast<int>(value);
      return std::string(NameAt(names, number, "Unknown (" + std::to_string(number) + ")"));
    };
    field.parser = [names](const std::string& text) -> std::any {
      const int position = FindName(names, text);
      return position >= 0 ? position : ReadLeadingInt(text);
    };
    return field;
  }

  // Whether Creatures 3 updates a lobe or tract at all; its update time says when.
  GeneFieldDescriptor& AddUpdateSwitch(std::string key, std::string label) {
    const auto get = [](const G& gene) { return gene.update_at_time != 0; };
    const auto set = [](G& gene, bool updated) {
      if (updated != (gene.update_at_time != 0)) gene.update_at_time = updated ? 1 : 0;
    };
    return AddComputed({std::move(key), std::move(label), "Update"}, FieldKinds::YesNo,
                       FieldControlType::CheckBox, get, set);
  }

  // A lobe and one of its neurons, gene.inputs[i].
  void AddInput(int i, std::string lobeLabel, std::string neuronLabel,
                std::string (*formatNeuron)(int neuron, int lobe, const Genome* genome)) {
    const std::string number = std::to_string(i + 1);
    Add({"lobe" + number, std::move(lobeLabel), "L" + number}, FieldKinds::Lobe, FieldControlType::Choice,
        ElementOf(&G::inputs, i, &G::Input::lobe));
    Add({"neuron" + number, std::move(neuronLabel), "N" + number}, FieldKinds::LobeNeuron,
        FieldControlType::Spin, ElementOf(&G::inputs, i, &G::Input::neuron))
        .formatter = [i, formatNeuron](const std::any& value, const Gene* gene) {
      const auto* byte = std::any_cast<std::uint8_t>(&value);
      if (!byte) return std::string("Invalid Neuron");
      return formatNeuron(*byte, gene ? GeneAs<G>(gene).inputs[i].lobe : 255, gene ? gene->genome : nullptr);
    };
  }

  // A heading that editors find by its key. It holds nothing of the gene.
  GeneFieldDescriptor& AddHeading(FieldNames name, const char* text) {
    const auto get = [text](const G&) { return std::string(text); };
    GeneFieldDescriptor& field =
        AddComputed(std::move(name), FieldKinds::Text, FieldControlType::None, get, nullptr);
    field.setter = IgnoreValue;
    return field;
  }

  // get: const G& to Value. set: G& and Value, or nullptr for what can't be set.
  template <class Value, class Get, class Set>
  GeneFieldDescriptor& AddComputed(FieldNames name, const FieldKind<Value>& kind, FieldControlType control,
                                   Get get, Set set, FieldRange range = {}) {
    GeneFieldDescriptor& field = m_fields.emplace_back();
    field.key = std::move(name.key);
    field.label = std::move(name.label);
    field.shortLabel = std::move(name.shortLabel);
    field.group = m_group;
    field.valueType = kind.type;
    field.controlType = control;
    field.minValue = range.min;
    field.maxValue = range.max;
    field.minGame = m_minGame;
    field.maxGame = m_maxGame;
    field.formatter = kind.formatter;
    field.parser = kind.parser;
    field.getter = [get](const Gene* gene) { return std::any(Value(get(GeneAs<G>(gene)))); };
    if constexpr (!std::is_null_pointer_v<Set>) {
      field.setter = [set](Gene* gene, const std::any& value) {
        set(GeneAs<G>(gene), std::any_cast<const Value&>(value));
      };
    }
    return field;
  }

 private:
  std::deque<GeneFieldDescriptor>& m_fields;
  std::string m_group;
  int m_minGame = 1;
  int m_maxGame = 999;
};
