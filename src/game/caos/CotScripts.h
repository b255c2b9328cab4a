#pragma once
#include <optional>
#include <string>
#include <string_view>

// The cot on which some worlds hatch eggs picks the sex and variant of each baby itself. Two of its scripts,
// "2 14 6 5" (egg dropped) and "2 3 11 256" (hatching), can be changed to take what an egg carries in its
// variables OV90 and OV91.

bool IsEggDropScriptPatched(std::string_view source);
bool IsHatchScriptPatched(std::string_view source);

// Nothing when the script lacks the commands that would be replaced.
std::optional<std::string> PatchEggDropScript(std::string_view source);
std::optional<std::string> PatchHatchScript(std::string_view source);
