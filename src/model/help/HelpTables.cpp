/*
 * Turns the constexpr help rows into registry entries with their own strings, joining shared text
 * pieces and splitting key lists on blanks. Row order matters, as a section name carries down.
 */
#include "model/help/HelpTables.h"

#include <algorithm>

#include "model/help/FieldHelpStore.h"

namespace HelpTables {

std::string Text::Join() const {
  std::string text;
  for (std::string_view piece : pieces) text += piece;
  return text;
}

std::vector<std::string> SplitWords(std::string_view words) {
  std::vector<std::string> found;
  while (!words.empty()) {
    // Without a blank, find gives npos, so both clamps keep the view in range: "mum" ends at 3 and
    // empties it. Two blanks in a row yield an empty word.
    const std::size_t end = std::min(words.find(' '), words.size());
    found.emplace_back(words.substr(0, end));
    words.remove_prefix(std::min(end + 1, words.size()));
  }
  return found;
}

void AddHelpRows(FieldHelpRegistry& store, std::string_view typeName, std::span<const HelpRow> rows,
                 std::uint8_t targets) {
  std::string_view section;
  for (const HelpRow& row : rows) {
    // The carried section starts empty in each call, so a table's first row must name one.
    if (!row.section.empty()) section = row.section;
    store.AddHelpEntry(typeName, {.section = std::string(section),
                                  .title = std::string(row.title),
                                  .games = row.games,
                                  .targets = targets,
                                  .fieldKeys = SplitWords(row.fieldKeys),
                                  .topicKeys = SplitWords(row.topicKeys),
                                  .text = row.text.Join(),
                                  .qualifier = std::string(row.qualifier)});
  }
}

}  // namespace HelpTables
