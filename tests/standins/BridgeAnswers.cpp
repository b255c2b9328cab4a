/*
 * Answers the scripts of Creatures 1 and 2 from the state of a World. AnswerBridgeScript picks a
 * row by its words, and the function of that row cuts its values out of the script, reads or
 * changes the world and builds the reply. Agents are not stored: GetAgents numbers them anew for
 * each script by their place in the world. Listing and describing must both go through it to agree
 * on the numbers, which shift when a creature or egg in front is removed.
 */
#include <algorithm>
#include <cstdio>
#include <sstream>

#include "standins/Answers.h"

namespace {

// A creature or an egg, as scripts see both.
struct Agent {
  long number;
  std::string moniker;
  int x;
  int y;
  int genus;
};

std::vector<Agent> GetAgents(const World& world, bool eggs) {
  std::vector<Agent> agents;
  // Creatures count from 100 and eggs from 500, so the third creature is 102. The last value of
  // each agent is its genus, 5 for eggs and 1 for creatures.
  long number = eggs ? 500 : 100;
  if (eggs)
    for (const Egg& egg : world.eggs) agents.push_back({number++, egg.moniker, egg.x, egg.y, 5});
  else
    for (const Creature& creature : world.creatures)
      agents.push_back({number++, creature.moniker, creature.x, creature.y, 1});
  return agents;
}

std::string ToHex(const std::string& moniker) {
  // Eight hex digits and the closing zero. An empty moniker stays an empty text and doesn't become
  // 00000000.
  char text[9] = "";
  if (!moniker.empty()) std::snprintf(text, sizeof text, "%08X", ToNumber(moniker));
  return text;
}

std::string ToDecimal(const std::string& moniker) {
  // The number is signed, so monikers from 0x80000000 upwards come out negative: 0xFFFFFFFF gives
  // -1. No moniker gives 0.
  return std::to_string(moniker.empty() ? 0 : static_cast<std::int32_t>(ToNumber(moniker)));
}

std::string DescribeCreature(const World& world, const Creature& creature) {
  // The two games differ in more than the number format: Creatures 1 names the father first,
  // Creatures 2 the mother, and the text for a missing name is spelled differently. The fixed
  // values behind them only fill the remaining places.
  if (world.game == 1)
    return ToHex(creature.moniker) + '|' + (creature.name.empty() ? "<Un Named>" : creature.name) + '|' +
           ToHex(creature.father) + '|' + ToHex(creature.mother) + "|1|2|3|4|5|6|7";
  return ToDecimal(creature.moniker) + '|' + (creature.name.empty() ? "<UnNamed>" : creature.name) + '|' +
         ToDecimal(creature.mother) + "|x|" + ToDecimal(creature.father) + "|1|2|3|4|5|6|7|8|9|10|11";
}

std::string GetText(World& world, const std::string& moniker, const std::string& field) {
  // Without a creature of this moniker every field is an empty text, not a failure.
  const Creature* creature = world.FindCreature(moniker);
  if (!creature) return {};
  if (field == "monk") return world.game == 1 ? ToHex(moniker) : ToDecimal(moniker);
  if (field == "cnam") return creature->name;
  return field == "data" ? DescribeCreature(world, *creature) : std::string();
}

std::string GetNumber(const Agent& agent, const std::string& variable) {
  // The edges form a box of 40 by 60 around the position: x = 100 gives posl 80 and posr 120.
  const struct {
    const char* name;
    long value;
  } values[] = {
      {"targ", agent.number}, {"unid", agent.number}, {"gnus", agent.genus},  {"spcs", 1},
      {"posx", agent.x},      {"posy", agent.y},      {"posl", agent.x - 20}, {"posr", agent.x + 20},
      {"post", agent.y - 30}, {"posb", agent.y + 30}};
  for (const auto& row : values)
    if (variable == row.name) return std::to_string(row.value);
  return ToDecimal(agent.moniker);  // monk, obv0
}

// One page of a list: "... var0 ge 0,doif var0 lt 6,dde: puts [~R~],FIELDS,endi,..."
Answer ListAgents(World& world, const std::string& script) {
  const std::vector<Agent> agents = GetAgents(world, Has(script, "enum 2 5 0"));
  // The word found may run on, as in "0,doif", but stoul stops at the comma. If the page starts
  // behind the last agent, the loop below adds no rows.
  const std::size_t first = std::stoul(WordAfter(script, "var0 ge "));
  const std::size_t end = std::min(agents.size(), std::stoul(WordAfter(script, "var0 lt ")));
  std::string reply = "ORV|";
  long checksum = 0;
  // Count and checksum cover all agents and not just this page, so each page of an unchanged world
  // ends alike. Three creatures give 100 + 101 + 102 = 303.
  for (const Agent& agent : agents) checksum += agent.number;
  for (std::size_t i = first; i < end; ++i) {
    reply += "~R~|";
    std::istringstream fields(Between(script, "puts [~R~],", ",endi"));
    for (std::string field; std::getline(fields, field, ',');) {
      // Takes the last word of a field: "dde: getb cnam" gives cnam. Without a blank rfind gives
      // npos, and adding 1 wraps to 0, which keeps the whole field.
      const std::string name = field.substr(field.rfind(' ') + 1);
      reply +=
          (Has(field, "getb") ? GetText(world, agents[i].moniker, name) : GetNumber(agents[i], name)) + '|';
    }
  }
  return {reply + std::to_string(agents.size()) + '|' + std::to_string(checksum) + "|END"};
}

// Who carries a moniker: eggs and creatures. Creatures 1 can only count creatures.
Answer CountCarriers(World& world, const std::string& script) {
  // Monikers are compared as signed decimal text, so the script has to hold the number just as
  // ToDecimal writes it.
  const std::string wanted = Between(script, "doif obv0 eq ", ",");
  const auto count = [&](bool eggs) {
    return std::to_string(std::ranges::count_if(
        GetAgents(world, eggs), [&](const Agent& agent) { return ToDecimal(agent.moniker) == wanted; }));
  };
  if (world.game == 2) return {"ORV|" + count(true) + '|' + count(false) + "|END"};
  const std::string all = std::to_string(world.creatures.size());
  return {"ORV|" + count(true) + '|' + all + '|' + all + "|END"};
}

Answer DescribeAgent(World& world, const std::string& script) {
  // The number is the one that a list gave out, counted from 100. Only creatures are searched, and
  // an unknown number gives an empty answer.
  const long wanted = std::stol(Between(script, "doif targ eq ", ","));
  for (const Agent& agent : GetAgents(world, false))
    if (agent.number == wanted) return {GetText(world, agent.moniker, Between(script, "getb ", ","))};
  return {};
}

Answer MakeLife(World& world, const std::string& script) {
  const std::string genome = WordAfter(script, "tokn ");
  const bool isCross = Has(script, "new: gene tokn");
  // Called for a plain genome as well, since this is also how a missing genome is noticed.
  std::string moniker = world.Conceive(genome);
  if (moniker.empty()) return {"Can't find the genome " + genome, true};
  // Without a cross the new life keeps the moniker of its genome, so the file just made for a
  // child is deleted again.
  if (!isCross) {
    std::filesystem::remove(world.nursery / (moniker + ".gen"));
    moniker = genome;
  }
  // A cross names two genomes, each behind tokn. With a single one this text isn't found and the
  // father stays empty.
  const std::string father = Between(script, "tokn " + genome + " tokn ", " ");
  if (!Has(script, "new: crea")) {
    world.eggs.push_back({moniker, genome, father, 0, 2600, 870});
    return {};
  }
  world.creatures.push_back({moniker, "", isCross ? genome : "", father, 1, 0, 2591, 927});
  // Later scripts such as kill targ act on the selected creature.
  world.selected = moniker;
  return {};
}

Answer KillSelected(World& world, const std::string&) {
  if (world.selected.empty()) return {"No creature is selected", true};
  world.Remove(world.selected);
  return {};
}

// The order decides when a script holds the words of several rows. A list may ask for fields with
// "dde: getb ", so its row has to stand before the one of DescribeAgent.
constexpr struct {
  const char* words;
  Answer (*answer)(World& world, const std::string& script);
} kRows[] = {
    {"puts [~R~]", ListAgents},
    {"doif obv0 eq ", CountCarriers},
    {"dde: getb ", DescribeAgent},
    {"dde: putv wldw", [](World&, const std::string&) { return Answer{"ORV|8000|2400|END"}; }},
    {"tokn ", MakeLife},
    {"kill targ", KillSelected},
    {"dde: putv 1", [](World&, const std::string&) { return Answer{"1"}; }},
};

}  // namespace

Answer AnswerBridgeScript(World& world, const std::string& script) {
  for (const auto& row : kRows)
    if (Has(script, row.words)) return row.answer(world, script);
  return {"Unknown command: " + script.substr(0, 40), true};
}
