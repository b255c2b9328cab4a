#pragma once
#include <cstdint>

class Gene;

// Which header fields of many genes are set, and to what.
struct BulkHeaderEditValues {
  bool setSwitchOn = false;
  bool setDuplicable = false;
  bool setMutable = false;
  bool setCut = false;
  bool setMutability = false;
  bool setSex = false;
  bool setCarry = false;
  bool setVariant = false;

  std::uint8_t switchOnValue = 0;
  bool duplicableValue = false;
  bool mutableValue = false;
  bool cutValue = false;
  std::uint8_t mutabilityValue = 128;
  int sexValue = 0;  // 0 both, 1 male only, 2 female only
  bool carryValue = false;
  std::uint8_t variantValue = 0;  // 0 to 8

  void ApplyTo(Gene& gene) const;
};
