/*
 * Cuts scripts into words and finds or replaces a run of them. FindCommand cuts the script and the
 * wanted command in the same way and compares them word by word. Words and matches are views into
 * the script, so its text must outlive them, and ReplaceCommand gets the place of a match from the
 * pointers.
 */
#include "game/caos/CaosWords.h"

#include <algorithm>

#include "utils/LetterCase.h"

namespace {

constexpr std::string_view kSpaces = " \t\n\v\f\r";

bool IsSpace(char c) {
  return kSpaces.find(c) != std::string_view::npos;
}

// The length of the word at the start of a text. A string that is never closed ends with the script.
std::size_t GetWordLength(std::string_view text) {
  // Space ends a word only outside quotes. Within them a backslash skips the next character, so \"
  // doesn't close the string.
  bool isString = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '"')
      isString = !isString;
    else if (isString && text[i] == '\\')
      ++i;
    else if (!isString && IsSpace(text[i]))
      return i;
  }
  return text.size();
}

bool IsNumber(std::string_view word) {
  return std::ranges::all_of(word, [](char c) { return c >= '0' && c <= '9'; });
}

// Only the script's word is lowered, so patterns must be written in lower case.
bool IsWord(std::string_view word, std::string_view pattern) {
  return pattern == "#" ? IsNumber(word) : ToLowerAscii(word) == pattern;
}

}  // namespace

std::vector<std::string_view> SplitCaosWords(std::string_view script) {
  std::vector<std::string_view> words;
  while (true) {
    script.remove_prefix(std::min(script.find_first_not_of(kSpaces), script.size()));
    if (script.empty()) return words;
    words.push_back(script.substr(0, GetWordLength(script)));
    script.remove_prefix(words.back().size());
  }
}

std::optional<std::string_view> FindCommand(std::string_view script, std::string_view command) {
  const std::vector<std::string_view> words = SplitCaosWords(script);
  const std::vector<std::string_view> wanted = SplitCaosWords(command);
  const auto found = std::ranges::search(words, wanted, IsWord);
  if (found.empty()) return std::nullopt;
  // The match runs from the start of its first word to the end of its last, with whatever space
  // stood between.
  const char* end = found.back().data() + found.back().size();
  return std::string_view(found.front().data(), static_cast<std::size_t>(end - found.front().data()));
}

std::optional<std::string> ReplaceCommand(std::string_view script, std::string_view command,
                                          std::string_view replacement) {
  const auto found = FindCommand(script, command);
  if (!found) return std::nullopt;
  const auto start = static_cast<std::size_t>(found->data() - script.data());
  // Replaces the first match only and keeps the rest of the script as it was.
  return std::string(script.substr(0, start))
      .append(replacement)
      .append(script.substr(start + found->size()));
}
