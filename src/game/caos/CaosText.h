#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Text for and from CAOS, the script language of the games.

// A string literal. Control characters without an escape are dropped.
std::string CaosQuote(std::string_view text);

// Commands that put a genome of the Genetics folder, or the cross of two, into the first slot of an agent
// ("targ"). Without a father the child is the mother's copy.
std::string WriteGeneInjection(std::string_view agent, std::string_view mother, std::string_view father = {});

// A number from 0 to 3: an egg of the game's egg sprite looks one of four ways.
constexpr std::string_view kRandomEggImageExpression = "rand 0 3";

// A script that gives a text ("hist name va00") as the numbers of its characters, so that nothing in it can
// be taken for a separator, and what the numbers mean, in UTF-8. Nothing for a reply of another kind.
std::string CharCodesScript(std::string_view expression);
std::optional<std::string> DecodeCharCodes(std::string_view reply);

// Without spaces, control characters and NULs around it.
std::string_view TrimReply(std::string_view text);
// The same for texts that hold blanks of any alphabet.
std::string TrimBlanks(std::string_view text);
// A name as lists and labels can show it: in one line, of no more than a few hundred characters.
std::string CleanName(std::string_view name);
// A whole number with nothing but space around it.
std::optional<long> ParseLong(std::string_view text);
std::vector<std::string> SplitText(std::string_view text, std::string_view separator);  // keeps empty pieces
