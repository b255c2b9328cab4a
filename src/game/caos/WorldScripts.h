#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/caos/ScriptRunner.h"

// Scripts that a world of the Creatures 3 family keeps for its agents, and changes to them.

struct ScriptNumber {
  int family;
  int genus;
  int species;
  int event;
};
std::string ToText(const ScriptNumber& number);  // "3 4 1 9"

// Without the frame ("scrp 3 4 1 9 ... endm") in which some games give it. Empty when the world has no such
// script.
ExecuteResult ReadWorldScript(const ScriptRunner& run, const ScriptNumber& number);

// Replaces a script for good. The old one is first kept in the folder, as a script that undoes the change.
ExecuteResult ReplaceWorldScript(const ScriptRunner& run, const ScriptNumber& number,
                                 std::string_view oldBody, std::string_view newBody,
                                 const std::string& keepFolder);

// Eggs hatch with any variant. The script with the choice that an egg may carry in its variable "ov_variant";
// nothing when it needs no change.
std::optional<std::string> AddVariantChoice(std::string_view body);

// The genus whose number a nestery keeps up, as the script of a dropped egg has it.
std::optional<int> FindCountedGenus(std::string_view body);
