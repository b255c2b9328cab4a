#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Scripts of the games by their words, whatever the space between them and their letter case. A text in
// double quotes is one word.

// Views into the script.
std::vector<std::string_view> SplitCaosWords(std::string_view script);

// Where a command like "newc 4 targ" first stands; "#" stands for any number. Nothing without it.
std::optional<std::string_view> FindCommand(std::string_view script, std::string_view command);
std::optional<std::string> ReplaceCommand(std::string_view script, std::string_view command,
                                          std::string_view replacement);
