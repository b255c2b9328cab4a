#include "model/vocabulary/FieldValueTexts.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <cstdio>

#include "model/core/ModelSettings.h"
#include "model/genes/UnitByte.h"

namespace {

std::string HexByte(unsigned value) {
  char hex[8];
  std::snprintf(hex, sizeof hex, "0x%02X", value & 0xFF);
  return hex;
}

unsigned char Lower(char c) {
  return static_cast<unsigned char>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
}

}  // namespace

std::string FormatNeuronValue(const std::any& value) {
  const auto* neuron = std::any_cast<std::uint8_t>(&value);
  return neuron ? "Neuron " + std::to_string(*neuron) : "Invalid Neuron";
}

std::string FormatFixed(double number, int decimals) {
  char buffer[400];  // the largest double has 309 digits
  const auto end =
      std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed, decimals).ptr;
  return std::string(buffer, end);
}

std::string FormatDecimal3(float number) {
  return FormatFixed(number, 3);
}

std::string FormatFraction(float number) {
  if (ModelSettings::Get().bytesInsteadOfFloats) return std::to_string(UnitToByte(number));
  return FormatDecimal3(number);
}

std::string FormatFlagSet(NameList bitNames, const std::any& value) {
  const auto* flags = std::any_cast<std::uint8_t>(&value);
  if (!flags) return "Invalid Flags";
  std::string text;
  const auto add = [&text](std::string_view item) {
    if (!text.empty()) text += ", ";
    text += item;
  };
  unsigned unnamed = *flags;
  for (std::size_t bit = 0; bit < std::min<std::size_t>(bitNames.size(), 8); ++bit) {
    if (!(*flags >> bit & 1u)) continue;
    add(bitNames[bit]);
    unnamed &= ~(1u << bit);
  }
  if (unnamed) add("Unknown bits " + HexByte(unnamed));
  if (text.empty()) text = "None";
  return text + " (" + HexByte(*flags) + ")";
}

bool LessIgnoringCase(std::string_view a, std::string_view b) {
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                      [](char x, char y) { return Lower(x) < Lower(y); });
}

std::array<std::string, 2> DendriteFieldKeys(std::string_view key) {
  return {"den0_" + std::string(key), "den1_" + std::string(key)};
}
