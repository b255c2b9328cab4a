#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/GameTypes.h"
#include "game/caos/ScriptRunner.h"

// Questions to a running game. On failure `error` says why, in words for the user.

// The four characters of a Creatures 1 or 2 moniker, which the games keep as a number, and back.
std::string MonikerFromNumber(std::uint32_t number);
std::uint32_t MonikerToNumber(std::string_view moniker);

// Creatures 1 and 2: a field ("monk", "cnam") of the creature with this number.
bool QueryCreatureText(const ScriptRunner& run, long agent, std::string_view field, std::string& reply,
                       std::string& error);

// Replies of Creatures 1 and 2 hold their values between "ORV|" and "|END", so that a part of one shows.
bool ParseSentinelReply(std::string_view reply, std::vector<std::string>& values, std::string& error);

// What to read of all objects of a class, in Creatures 1 and 2.
struct RecordQuery {
  std::string_view classifier;  // "4 0 0" for creatures, "2 5 0" for eggs
  std::string_view checksum;    // a number of each object, by which a changed world shows
  std::string_view fields;      // commands that give one value each
  std::size_t fieldCount;       // the last field may hold separators
  int recordSize;               // about how long one record is: a reply holds 3468 characters
};
using Records = std::vector<std::vector<std::string>>;
bool EnumerateRecords(const ScriptRunner& run, const RecordQuery& query, Records& records,
                      std::string& error);

struct C1C2WorldCreature {
  std::string moniker;
  std::string name;
  int genus = 0;
  int species = 0;
  double x = 0;
  double y = 0;
  bool onMap = false;
};
struct C1C2WorldEgg {
  std::string moniker;
  double x = 0;
  double y = 0;
  bool onMap = false;
};
struct C1C2World {
  int worldWidth = 0;
  int worldHeight = 0;
  std::vector<C1C2WorldCreature> creatures;
  std::vector<C1C2WorldEgg> eggs;  // that have not hatched
};
bool ReadC1World(const ScriptRunner& run, C1C2World& world, std::string& error);
bool ReadC2World(const ScriptRunner& run, C1C2World& world, std::string& error);

enum class EggStatus {
  Pending,
  NotPending,     // hatched or removed
  MaybeHatching,  // Creatures 1 can't say from which egg a creature is hatching now
  StatusUnknown,
};
EggStatus CheckEggPending(const ScriptRunner& run, GameType game, const std::string& moniker,
                          std::string& error);
