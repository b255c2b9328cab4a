#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "utils/SafeFile.h"

// The standard alphabet with "=" at the end, without line breaks.
std::string EncodeBase64(std::span<const std::uint8_t> bytes);
std::string EncodeBase64(std::string_view text);

// Nothing for a text that holds any other character, or that ends within a group of four.
std::optional<Bytes> DecodeBase64(std::string_view text);
