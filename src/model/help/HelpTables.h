#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class FieldHelpRegistry;

// The form in which help texts are written down: a constexpr table for each gene type, a row for each entry.
namespace HelpTables {

inline constexpr std::uint8_t C1 = 1, C2 = 2, C3 = 4, AllGames = 7;
inline constexpr std::uint8_t DockingStation = 1, Village = 2, Adventures = 4, AllTargets = 7;

// A text in pieces, so that a sentence that several texts share stands in the program once.
struct Text {
  std::array<std::string_view, 6> pieces;

  template <class... Pieces>
  constexpr Text(Pieces... texts) : pieces{std::string_view(texts)...} {}
  std::string Join() const;
};

struct HelpRow {
  std::string_view section;  // empty where the row above has the same
  std::string_view title;
  std::uint8_t games;
  std::string_view fieldKeys;  // separated by blanks
  Text text;
  std::string_view qualifier = {};
  std::string_view topicKeys = {};
};

void AddHelpRows(FieldHelpRegistry& store, std::string_view typeName, std::span<const HelpRow> rows,
                 std::uint8_t targets = AllTargets);
std::vector<std::string> SplitWords(std::string_view words);

// Sentences that several gene types share.
inline constexpr std::string_view kUnusedBrainOrgan = "C3/DS doesn't use Brain Organ genes.";
inline constexpr std::string_view kUpdateOrder =
    "Lobes and tracts update one at a time, using changes made by earlier components. 'With' shares an "
    "update slot, where their order isn't guaranteed.";
inline constexpr std::string_view kUpdateSlot =
    "Slots are listed from earliest to latest. An unused update slot has no lobe or tract scheduled in it.";
inline constexpr std::string_view kAffectsLink =
    "Click to edit the linked gene, or right-click to show it in the Gene Editor.";

}  // namespace HelpTables
