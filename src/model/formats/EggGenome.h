#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "utils/SafeFile.h"

// Put another genome into an egg and keep everything else.
bool ReplaceEggMotherGenome(std::string& error, const std::string& path,
                            std::span<const std::uint8_t> genome);
bool ReplaceEggFatherGenome(std::string& error, const std::string& path,
                            std::span<const std::uint8_t> genome);

// The egg with another genome in the place of the one at `offset`, whose length stands right before it.
Bytes BuildEggWithGenome(std::span<const std::uint8_t> egg, std::uint64_t offset, std::uint64_t length,
                         std::span<const std::uint8_t> genome);

bool IsEggGenomeBytes(std::span<const std::uint8_t> genome);
bool IsMoniker(std::string_view text);
