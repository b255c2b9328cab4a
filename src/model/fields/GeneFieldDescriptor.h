#pragma once
#include <any>
#include <functional>
#include <map>
#include <string>
#include <vector>

class Gene;

// What the std::any of a field's getter, setter, formatter and parser holds.
enum class FieldValueType : int {
  UInt8 = 0,
  UInt16 = 1,
  Int8 = 2,
  Int16 = 3,
  Int32 = 4,
  String = 5,
  Bool = 6,
  Float = 7,
  Chemical = 8,  // 8 to 14: unsigned 8-bit
  Organ = 9,
  Tissue = 10,
  Lobe = 11,
  Drive = 12,
  Neuron = 13,
  LifeStage = 14,
  UpdateTime = 15,      // int
  SVRule = 19,          // const SVRule*
  Flags = 21,           // unsigned 8-bit
  LobeNeuron = 23,      // unsigned 8-bit
  Computed = 24,        // int
  Moniker = 25,         // std::string
  HalfLivesTable = 26,  // const std::array<float, 256>*
  IntChoice = 27,       // int, named by valueLabels
  Unknown = 28
};

enum class FieldControlType : int {
  Spin = 0,
  Text = 1,
  Choice = 2,
  Slider = 3,
  CheckBox = 4,
  SVRuleEditor = 6,
  HalfLivesEditor = 8,
  Label = 10,
  None = 11
};

// One named field of one gene type.
struct GeneFieldDescriptor {
  std::string key;
  std::string label;
  std::string shortLabel;
  std::string group;
  FieldValueType valueType = FieldValueType::Unknown;
  FieldControlType controlType = FieldControlType::None;
  double minValue = 0.0;
  double maxValue = 255.0;
  // Games that accept other values. Lists and look-ups for a game have the range of that game.
  struct GameRange {
    int firstGame, lastGame;
    double minValue, maxValue;
  };
  std::vector<GameRange> gameRanges;
  bool hasSpecialValues = false;
  std::vector<int> specialValues;
  int maxLength = 0;
  std::map<int, std::string> valueLabels;
  std::function<std::any(const Gene*)> getter;
  std::function<void(Gene*, const std::any&)> setter;  // throws std::bad_any_cast for a value of another type
  std::function<std::string(const std::any&, const Gene*)> formatter;
  std::function<std::any(const std::string&)> parser;
  std::function<bool(const Gene*, const Gene*)> equals;
  bool readOnly = false;
  bool listed = true;
  int minGame = 1;
  int maxGame = 999;
  std::string radioGroupKey;
  std::string radioGroupLabel;

  bool ExistsIn(int game) const { return minGame <= game && game <= maxGame; }
};
