#pragma once
#include <string>
#include <string_view>
#include <vector>

struct SnippetMetadata;

// What stands in the search box of the library: "#eyes" names a tag that a snippet must have, the rest is a
// text to be found in its name, description or tags. Case doesn't matter. Tags with blanks stand in quotes,
// #"blue eyes", where a quotation mark is doubled.
class SnippetSearch {
 public:
  explicit SnippetSearch(std::string_view query);

  const std::vector<std::string>& GetTags() const { return m_tags; }  // in lower case
  bool Matches(const SnippetMetadata& snippet) const;

 private:
  std::vector<std::string> m_tags;
  std::string m_text;
};

// How a tag is written in a search.
std::string FormatTagTerm(std::string_view tag);
