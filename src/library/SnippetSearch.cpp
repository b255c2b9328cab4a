#include "library/SnippetSearch.h"

#include <algorithm>

#include "library/GeneSnippet.h"
#include "utils/LetterCase.h"

namespace {

constexpr std::string_view kSpaces = " \t\n\v\f\r";
constexpr std::string_view kQuotedTag = "#\"";

// Takes the tag behind the opening quote from the start of the text. Without a closing one it is all of it.
std::string TakeQuoted(std::string_view& text) {
  std::string tag;
  while (!text.empty()) {
    const char c = text.front();
    text.remove_prefix(1);
    if (c == '"') {
      if (!text.starts_with('"')) break;
      text.remove_prefix(1);
    }
    tag += c;
  }
  return tag;
}

// Whether a text contains another in lower case.
bool Contains(std::string_view text, std::string_view lowerCase) {
  return std::ranges::search(text, lowerCase, {}, [](char c) { return ToLowerAscii(c); }).begin() !=
         text.end();
}

bool IsSame(std::string_view text, std::string_view lowerCase) {
  return std::ranges::equal(text, lowerCase, {}, [](char c) { return ToLowerAscii(c); });
}

}  // namespace

SnippetSearch::SnippetSearch(std::string_view query) {
  while (true) {
    query.remove_prefix(std::min(query.find_first_not_of(kSpaces), query.size()));
    if (query.empty()) return;
    std::string tag;
    if (query.starts_with(kQuotedTag)) {
      query.remove_prefix(kQuotedTag.size());
      tag = TakeQuoted(query);
      if (tag.empty()) continue;
    } else {
      const std::string_view word = query.substr(0, query.find_first_of(kSpaces));
      query.remove_prefix(word.size());
      if (!word.starts_with('#') || word.size() == 1) {
        m_text += (m_text.empty() ? "" : " ") + ToLowerAscii(word);
        continue;
      }
      tag = word.substr(1);
    }
    m_tags.push_back(ToLowerAscii(tag));
  }
}

bool SnippetSearch::Matches(const SnippetMetadata& snippet) const {
  const auto hasTag = [&](const std::string& wanted) {
    return std::ranges::any_of(snippet.tags, [&](const std::string& tag) { return IsSame(tag, wanted); });
  };
  if (!std::ranges::all_of(m_tags, hasTag)) return false;
  return m_text.empty() || Contains(snippet.name, m_text) || Contains(snippet.description, m_text) ||
         std::ranges::any_of(snippet.tags, [&](const std::string& tag) { return Contains(tag, m_text); });
}

std::string FormatTagTerm(std::string_view tag) {
  if (tag.find_first_of(kSpaces) == tag.npos && !tag.starts_with('"')) return "#" + std::string(tag);
  std::string term(kQuotedTag);
  for (const char c : tag) term.append(c == '"' ? 2 : 1, c);
  return term + '"';
}
