#pragma once
#include <optional>
#include <string>
#include <string_view>

// Scripts that bring a genome to life in a running game, and that take a creature out of it.

// How a game wants to be spoken to. The worlds of Creatures Village and its kin have a nestery, where eggs
// lie in a basket until they are dropped on a cot.
enum class ScriptDialect { C1, C2, C3, Nestery };

struct BirthOptions {
  std::string genome;  // a file in the game's Genetics folder, without its extension
  std::string parent;  // a moniker; empty for a virgin birth
  int sex = 0;         // 0 random, 1 male, 2 female
  int variant = 0;     // 0 random
};

// Monikers are bare words in the scripts of Creatures 1 and 2.
bool IsBareMoniker(std::string_view moniker);

// Creatures 1 and 2 give no names.
std::string BuildCreatureScript(ScriptDialect dialect, const BirthOptions& options,
                                const std::string& creatureName = {});
// What a nestery says when the creature was born but nobody shows its name.
constexpr std::string_view kNoBubbleReply = "no bubble";

struct EggLook {
  int graphic = 0;  // number in the game's list
  int genus = 0;
  bool layAsNorn = false;    // Creatures 2
  bool cotObeysEgg = false;  // nestery: its scripts take sex and variant from the egg
};
std::string BuildEggScript(ScriptDialect dialect, const BirthOptions& options, const EggLook& look);

// Removes the selected creature. A nestery also tidies up behind it, and may lay an egg in its place when too
// few of the genus are left that its own rule counts.
std::string BuildRemovalScript();
std::string BuildNesteryRemovalScript(bool addHeadstone, std::optional<int> countedGenus);
