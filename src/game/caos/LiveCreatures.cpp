/*
 * Asks a running game for its creatures, in one of two ways. For Creatures 3 one script lists
 * monikers and names, and a second asks for the parents of all of them, with the answers matched
 * by position. For the other games it first collects the agent numbers, then asks for the data of
 * each creature and picks fields from it by a layout. When the list fails there are no creatures;
 * when only the parents fail, the creatures stay without them.
 */
#include "game/caos/LiveCreatures.h"

#include <cctype>
#include <cstdint>
#include <cstdio>
#include <cstdlib>

#include "game/caos/CaosQueries.h"
#include "game/caos/CaosText.h"
#include "game/install/GameFiles.h"
#include "utils/TextEncoding.h"

namespace {

void Warn(const char* what, const std::string& text) {
  const std::string readable = ToReadableText(text);
  std::printf("Warning: %s: %s\n", what, std::string(CutUtf8(readable, 200)).c_str());
}

// The Creatures 3 family

std::string MakeListScript() {
  // A creature named "Al" gives its moniker and then "|65 108 |". Agents with an empty moniker are
  // left out.
  return "enum 4 0 0\n"
         "  sets va00 gtos 0\n"
         "  doif va00 <> \"\"\n"
         "    outs va00\n"
         "    outs \"|\"\n" +
         CharCodesScript("hist name va00") +
         "    outs \"|\"\n"
         "  endi\n"
         "next\n";
}

// Answers "mother||father|||". NONE keeps the separators apart: two empty parents would give five
// bars in a row, which a split at "|||" would cut in the wrong place.
std::string MakeParentScript(const std::string& moniker) {
  return "sets va00 " + CaosQuote(moniker) +
         "\n"
         "sets va01 hist mon1 va00 0\n"
         "sets va02 hist mon2 va00 0\n"
         "doif va01 <> \"\"\n"
         "  outs va01\n"
         "else\n"
         "  outs \"NONE\"\n"
         "endi\n"
         "outs \"||\"\n"
         "doif va02 <> \"\"\n"
         "  outs va02\n"
         "else\n"
         "  outs \"NONE\"\n"
         "endi\n"
         "outs \"|||\"\n";
}

std::string ParseParent(std::string_view text) {
  text = TrimReply(text);
  return text == "NONE" ? std::string() : std::string(text);
}

void ReadParents(std::vector<LiveCreature>& creatures, const ScriptRunner& run) {
  std::string script;
  for (const LiveCreature& creature : creatures) script += MakeParentScript(creature.moniker);
  const ExecuteResult result = run(script);
  if (!result.ok) return Warn("Failed to fetch parent information for creatures", result.error);
  // The answers name no creature, so only the order of the script ties them to the list.
  auto creature = creatures.begin();
  for (const std::string& answer : SplitText(result.reply, "|||")) {
    // The last "|||" leaves an empty piece behind it, which belongs to no creature.
    if (answer.empty()) continue;
    if (creature == creatures.end()) break;
    const std::size_t middle = answer.find("||");
    if (middle != std::string::npos) {
      creature->mother = ParseParent(answer.substr(0, middle));
      creature->father = ParseParent(answer.substr(middle + 2));
    }
    // Moves on even when an answer has no "||", so that the later answers still meet their own
    // creatures.
    ++creature;
  }
}

// Pairs of a moniker and a name, each followed by a bar. Nothing when the reply is another kind of text.
std::vector<LiveCreature> ParseCreatureList(const std::string& reply) {
  std::vector<std::string> pieces = SplitText(reply, "|");
  // The bar after the last name leaves one blank piece, which would make the count odd. An empty
  // reply ends with no pieces and counts as a valid, empty list.
  if (TrimReply(pieces.back()).empty()) pieces.pop_back();
  std::vector<LiveCreature> creatures;
  bool valid = pieces.size() % 2 == 0;
  for (std::size_t i = 0; valid && i < pieces.size(); i += 2) {
    LiveCreature creature;
    creature.moniker = TrimReply(pieces[i]);
    const auto name = DecodeCharCodes(TrimReply(pieces[i + 1]));
    valid = !creature.moniker.empty() && name;
    if (!valid) break;
    // Two pieces make one creature, so the pair at i = 4 is "Unnamed Creature 3".
    creature.name = name->empty() ? "Unnamed Creature " + std::to_string(i / 2 + 1) : *name;
    creatures.push_back(std::move(creature));
  }
  // One bad pair discards the whole list.
  if (valid) return creatures;
  Warn("unexpected creature list reply", reply);
  return {};
}

LiveCreatures ReadFamilyOfC3(const ScriptRunner& run) {
  LiveCreatures result;
  const ExecuteResult world = run("outs wnam");
  // An engine reports errors as text too, but in words that no folder can have.
  if (world.ok && IsPlainFileName(TrimReply(world.reply))) result.worldName = TrimReply(world.reply);
  const ExecuteResult list = run(MakeListScript());
  if (!list.ok) return result;
  result.creatures = ParseCreatureList(list.reply);
  if (!result.creatures.empty()) ReadParents(result.creatures, run);
  return result;
}

// Creatures 1 and 2

// How the game describes a creature: fields with bars between them.
struct CreatureLayout {
  std::string_view checksum;
  // Counts the moniker at 0 and the name at 1, places that ParseCreature takes as fixed. The
  // parents below are indexes in the same count.
  std::size_t fieldCount;
  std::size_t mother;
  std::size_t father;
  std::string_view unnamed;
};
// The parents stand in a different order in the two games: father before mother here, mother
// before father in kC2Layout.
constexpr CreatureLayout kC1Layout = {"targ", 11, 3, 2, "<Un Named>"};
constexpr CreatureLayout kC2Layout = {"unid", 16, 2, 4, "<UnNamed>"};

// Creatures 1 writes a moniker as eight hexadecimal digits, the last character first.
std::string DecodeMonikerHex(const std::string& text) {
  // A text of another length passes unchanged, while eight characters that aren't all hexadecimal
  // give an empty moniker.
  if (text.size() != 8) return text;
  for (const char c : text)
    if (!std::isxdigit(static_cast<unsigned char>(c))) return {};
  return MonikerFromNumber(static_cast<std::uint32_t>(std::strtoul(text.c_str(), nullptr, 16)));
}

std::string ParseMoniker(GameType game, std::string_view field) {
  const std::string text(TrimReply(field));
  if (game == GameType::C1) return DecodeMonikerHex(text);
  const auto number = ParseLong(text);
  // Zero or an unreadable number means no moniker. The cast keeps the low 32 bits, so a number
  // printed as negative gives the same moniker as its unsigned form.
  return number && *number != 0 ? MonikerFromNumber(static_cast<std::uint32_t>(*number)) : std::string();
}

LiveCreature ParseCreature(GameType game, const CreatureLayout& layout, const std::string& data) {
  std::vector<std::string> fields = SplitText(data, "|");
  while (fields.size() > layout.fieldCount) {  // bars in the name
    // A Creatures 1 name "A|B" makes 12 pieces instead of 11. Joining pieces 1 and 2 restores the
    // name and moves the later fields back to their indexes.
    fields[1] += '|' + fields[2];
    fields.erase(fields.begin() + 2);
  }
  LiveCreature creature;
  creature.moniker = ParseMoniker(game, fields[0]);
  // The moniker serves as the name when the record is short or the name is empty or the game's
  // word for unnamed.
  creature.name = creature.moniker;
  // The indexes of the parents are valid only in a full record.
  if (fields.size() < layout.fieldCount) return creature;
  const std::string_view name = TrimReply(fields[1]);
  if (!name.empty() && name != layout.unnamed) creature.name = name;
  creature.mother = ParseMoniker(game, fields[layout.mother]);
  creature.father = ParseMoniker(game, fields[layout.father]);
  return creature;
}

LiveCreatures ReadCreaturesOfBridge(GameType game, const ScriptRunner& run) {
  const CreatureLayout& layout = game == GameType::C1 ? kC1Layout : kC2Layout;
  Records agents;
  std::string error;
  LiveCreatures result;
  // Each record has a single value, the agent's number, read below as agent[0].
  if (!EnumerateRecords(run, {"4 0 0", layout.checksum, "dde: putv targ", 1, 12}, agents, error))
    return result;
  for (const auto& agent : agents) {
    const auto number = ParseLong(agent[0]);
    std::string data;
    // An unreadable number gives up the whole list, but a creature whose data fails or is blank is
    // only skipped.
    if (!number) return {};
    if (!QueryCreatureText(run, *number, "data", data, error) || TrimReply(data).empty()) continue;
    LiveCreature creature = ParseCreature(game, layout, data);
    if (!creature.moniker.empty()) result.creatures.push_back(std::move(creature));
  }
  return result;
}

}  // namespace

LiveCreatures ReadLiveCreatures(GameType game, const ScriptRunner& run) {
  return game == GameType::C3 ? ReadFamilyOfC3(run) : ReadCreaturesOfBridge(game, run);
}
