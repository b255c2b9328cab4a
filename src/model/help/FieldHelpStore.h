#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// What one or more fields of a gene type do in the games, as the help window and the tooltips show it.
struct FieldHelpEntry {
  std::string section;       // heading of the group that the entry belongs to
  std::string title;         // as a rule the label of the control that edits the field
  std::uint8_t games = 0;    // 1 Creatures 1, 2 Creatures 2, 4 the Creatures 3 family
  std::uint8_t targets = 0;  // 1 Creatures 3 / Docking Station, 2 Creatures Village, 4 Creatures Adventures
  std::vector<std::string> fieldKeys;  // a part after "/" names one value of the field: "tissue/brain"
  std::vector<std::string> topicKeys;  // things that are no fields of the gene: "header/caption"
  std::string text;
  std::string qualifier;  // the value or case that the entry is about, where the title does not say it
};

// The help entries of every gene type, in the order in which they are shown. Gene types are named by the
// type-name key of their genes ("ReceptorGene").
class FieldHelpRegistry {
 public:
  // Whether a gene type has a field in a game (1 to 3); game 0 asks for any game.
  using HasField = std::function<bool(std::string_view typeName, std::string_view key, int game)>;

  // All help texts of the program, put together on first use.
  static const FieldHelpRegistry& Instance();

  // An empty store. With `hasField`, added entries are also checked against the fields that they explain.
  explicit FieldHelpRegistry(HasField hasField = nullptr) : m_hasField(std::move(hasField)) {}

  // Adds the help texts of all gene types.
  void AddBuiltInHelp();

  // Throws std::logic_error for an entry that contradicts the fields or the entries already there.
  void AddHelpEntry(std::string_view typeName, FieldHelpEntry entry);

  // The entries that apply to a game (1 to 3) and a target game (the genome's TargetGame, 0 to 2).
  std::vector<const FieldHelpEntry*> FindHelpEntries(std::string_view typeName, int game,
                                                     int targetGame) const;

  // The entry that explains a key there, or null.
  const FieldHelpEntry* FindHelpEntry(std::string_view typeName, std::string_view key, int game,
                                      int targetGame) const;

 private:
  HasField m_hasField;
  std::map<std::string, std::vector<FieldHelpEntry>, std::less<>> m_entries;
};
