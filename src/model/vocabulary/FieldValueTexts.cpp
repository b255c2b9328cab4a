/*
 * Turns single field values into the short texts that users read. A value may come typed or in a
 * std::any, and a std::any of the wrong type gives an "Invalid" text instead of an exception. The
 * formatters build on one another, so a change to FormatFixed or FormatHexByte also alters the
 * fraction or flag texts.
 */
#include "model/vocabulary/FieldValueTexts.h"

#include <algorithm>
#include <charconv>
#include <cstdint>

#include "model/core/ModelSettings.h"
#include "model/genes/UnitByte.h"
#include "utils/LetterCase.h"

std::string FormatNeuronValue(const std::any& value) {
  const auto* neuron = std::any_cast<std::uint8_t>(&value);
  return neuron ? "Neuron " + std::to_string(*neuron) : "Invalid Neuron";
}

std::string YesOrNo(bool yes) {
  return yes ? "Yes" : "No";
}

std::string FormatHexByte(int value) {
  constexpr std::string_view kDigits = "0123456789ABCDEF";
  // The shift binds tighter than the mask, and bits above the lowest eight are dropped: 0x1AB
  // gives "AB".
  return {kDigits[value >> 4 & 15], kDigits[value & 15]};
}

std::string PadNumber(std::size_t number, std::size_t digits) {
  const std::string text = std::to_string(number);
  return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}

std::string FormatFixed(double number, int decimals) {
  char buffer[400];  // the largest double has 309 digits
  const auto end =
      std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed, decimals).ptr;
  // to_chars writes no terminating zero, so the end pointer sets the length.
  return std::string(buffer, end);
}

std::string FormatFixed3(float number) {
  return FormatFixed(number, 3);
}

std::string FormatFraction(float number) {
  if (ModelSettings::Get().bytesInsteadOfFloats) return std::to_string(UnitToByte(number));
  return FormatFixed3(number);
}

std::string FormatFlagSet(NameList bitNames, const std::any& value) {
  const auto* flags = std::any_cast<std::uint8_t>(&value);
  if (!flags) return "Invalid Flags";
  std::string text;
  const auto add = [&text](std::string_view item) {
    if (!text.empty()) text += ", ";
    text += item;
  };
  // Bits that get a name are cleared here and the rest are shown together: names A, B, C and the
  // value 0x15 give "A, C, Unknown bits 0x10 (0x15)".
  int unnamed = *flags;
  for (std::size_t bit = 0; bit < std::min<std::size_t>(bitNames.size(), 8); ++bit) {
    if (!(*flags >> bit & 1)) continue;
    add(bitNames[bit]);
    unnamed &= ~(1 << bit);
  }
  if (unnamed) add("Unknown bits 0x" + FormatHexByte(unnamed));
  if (text.empty()) text = "None";
  return text + " (0x" + FormatHexByte(*flags) + ")";
}

bool LessIgnoringCase(std::string_view a, std::string_view b) {
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) {
    // Where char is signed, bytes from 128 up would be negative and sort before the letters
    // without the casts.
    return static_cast<unsigned char>(ToLowerAscii(x)) < static_cast<unsigned char>(ToLowerAscii(y));
  });
}

std::array<std::string, 2> DendriteFieldKeys(std::string_view key) {
  return {"den0_" + std::string(key), "den1_" + std::string(key)};
}
