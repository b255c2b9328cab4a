#pragma once
#include <any>
#include <array>
#include <string>
#include <string_view>

#include "model/vocabulary/NameTables.h"

// "Neuron 5"; "Invalid Neuron" when the value isn't an unsigned byte.
std::string FormatNeuronValue(const std::any& value);

std::string YesOrNo(bool yes);
std::string FormatHexByte(int value);                           // "0F"
std::string PadNumber(std::size_t number, std::size_t digits);  // "007"

// Fixed notation, whatever the locale.
std::string FormatFixed(double number, int decimals);

// Three decimals.
std::string FormatFixed3(float number);

// Three decimals, or the byte that the games store for a fraction when the user prefers bytes.
std::string FormatFraction(float number);

// "A, C (0x05)" for the names of bits 0, 1, 2...; "Invalid Flags" when the value isn't an unsigned byte.
std::string FormatFlagSet(NameList bitNames, const std::any& value);

// Orders names by their bytes with A to Z read as a to z.
bool LessIgnoringCase(std::string_view a, std::string_view b);

// The keys of a field in both dendrite types: "den0_min" and "den1_min" for "min".
std::array<std::string, 2> DendriteFieldKeys(std::string_view key);
