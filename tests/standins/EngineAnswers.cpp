/*
 * Answers the scripts of the Creatures 3 family from the state of a World, and also holds the two
 * text helpers that the answers for the older games use. AnswerEngineScript goes through the rows
 * from top to bottom, and the first match reads its values, mostly quoted strings, and builds the
 * reply. Scripts that make, hatch or remove life change the world, so later listings show the
 * result. The selected creature is shared in the same way: LoadGenes sets it and KillSelected
 * removes it.
 */
#include <algorithm>
#include <sstream>

#include "standins/Answers.h"

namespace {

// The characters of an UTF-8 text as the game's own numbers, each followed by a blank.
std::string ToCharCodes(const std::string& text) {
  std::string codes;
  for (std::size_t i = 0; i < text.size(); ++i) {
    int code = static_cast<unsigned char>(text[i]);
    // Joins a two-byte sequence: C3 A9 gives 3 << 6 | 0x29 = 233. The further increment of i skips
    // the second byte. Longer sequences are not decoded, so names must stay below U+0800.
    if (code >= 0xC0) code = (code & 0x1F) << 6 | (text[++i] & 0x3F);
    codes += std::to_string(code) + ' ';
  }
  return codes;
}

// Gives what stands between the quote directly behind the given words and the next quote, or an
// empty text if the words don't occur so.
std::string ReadString(const std::string& script, const std::string& before) {
  return Between(script, before + '"', "\"");
}

Answer ListCreatures(World& world, const std::string&) {
  std::string reply;
  for (const Creature& creature : world.creatures)
    reply += creature.moniker + '|' + ToCharCodes(creature.name) + '|';
  return {reply};
}

Answer ListParents(World& world, const std::string& script) {
  std::string reply;
  // One script can ask for many creatures. Each match is read from its own position, and the
  // increment moves past it, or find would return the same one for ever.
  for (std::size_t at = 0; (at = script.find("sets va00 \"", at)) != std::string::npos; ++at) {
    const Creature* creature = world.FindCreature(ReadString(script.substr(at), "sets va00 "));
    const auto parent = [&](const std::string& moniker) { return moniker.empty() ? "NONE" : moniker; };
    // An unknown moniker still gets a full record, which keeps the answers in step with the
    // questions.
    reply += creature ? parent(creature->mother) + "||" + parent(creature->father) + "|||" : "NONE||NONE|||";
  }
  return {reply};
}

Answer DescribeWorld(World& world, const std::string&) {
  std::ostringstream reply;
  reply << world.name << "@@@SEC@@@";
  // Each record ends with its own mark and each section with another, so an empty list still
  // leaves its section in place. The room numbers 12 and 15 come back in the list of favourite
  // places, and 12 is where LoadGenes puts new life.
  reply << "0|0 0 800 600|ds_splash@@@REC@@@12|0 0 3000 2000|meadow,meadow_night@@@REC@@@"
        << "15|3000 500 1280 768|pond@@@REC@@@@@@SEC@@@";
  reply << "7|12|fav_place_Meadow@@@REC@@@9|15|fav_place_Pond@@@REC@@@@@@SEC@@@";
  // The x value gets .5 attached, so 893 is sent as 893.5 and readers have to cope with a
  // fraction.
  for (const Creature& c : world.creatures)
    reply << c.moniker << '|' << ToCharCodes(c.name) << '|' << c.x << ".5|" << c.y << '|' << c.room << "|1|"
          << c.sex << "|0@@@REC@@@";
  reply << "@@@SEC@@@";
  for (const Egg& e : world.eggs)
    reply << e.moniker << '|' << e.x << '|' << e.y << '|' << e.room << "|0|" << e.mother << '|'
          << ToCharCodes(world.GetName(e.mother)) << '|' << e.father << '|'
          << ToCharCodes(world.GetName(e.father)) << "@@@REC@@@";
  reply << "@@@SEC@@@7|2@@@REC@@@9|1@@@REC@@@@@@SEC@@@ship_inventory@@@REC@@@";
  return {reply.str()};
}

// Both ways of making life begin with a genome of the game's folder.
Answer LoadGenes(World& world, const std::string& script) {
  const std::size_t load = script.find("gene load ");
  // Other words may stand between the command and the file name. The inner substr takes everything
  // from the command up to the first quote, and ReadString then returns what is quoted there.
  const std::string genome =
      ReadString(script.substr(load), script.substr(load, script.find('"', load) - load));
  const std::string moniker = world.Conceive(genome);
  if (moniker.empty()) return {"Genome file not found: " + genome, true};
  // The second genome stands behind a 3. If there is none, the life has one source only, and both
  // parents are left empty below.
  const std::string father = Has(script, " 3 \"") ? ReadString(script, " 3 ") : "";
  if (!Has(script, "new: crea")) {
    world.eggs.push_back({moniker, genome, father, 12, 2500, 950});
    return {};
  }
  // The name may be set directly or by way of va61; the second is tried only if the first is
  // missing or empty.
  std::string name = ReadString(script, "hist name gtos 0 ");
  if (name.empty()) name = ReadString(script, "sets va61 ");
  // Reads the word behind the fixed start of the command. A missing word gives 0, and the max
  // below turns 0 into 1.
  const int sex = std::atoi(WordAfter(script, "new: crea 4 pntr 1").c_str());
  world.creatures.push_back(
      {moniker, name, father.empty() ? "" : genome, father, std::max(sex, 1), 12, 893, 900});
  world.selected = moniker;
  return {};
}

Answer RunOnMoniker(World& world, const std::string& script) {
  const std::string moniker = ReadString(script, "doif va00 = ");
  const auto egg = std::ranges::find(world.eggs, moniker, &Egg::moniker);
  // The replies are codes: -1 for a moniker that is neither egg nor creature, 1 for a refusal and
  // 0 for success.
  if (egg == world.eggs.end() && !world.FindCreature(moniker)) return {"-1"};
  // Whoever has no name can't leave: an export that the game refuses.
  if (Has(script, "pray expo") && world.GetName(moniker).empty()) return {"1"};
  // The egg is hatched only by this pose. Other scripts that come this far, an export included,
  // end with the moniker being removed from the world.
  if (Has(script, "pose 3") && egg != world.eggs.end()) {
    world.Hatch(*egg);
  } else {
    world.Remove(moniker);
  }
  return {"0"};
}

Answer KillSelected(World& world, const std::string& script) {
  // A script that tests for an empty selection itself gets the text of its own else branch, which
  // is no failure. One without the test runs into the game's error.
  if (world.selected.empty() && Has(script, "doif va50 ne null")) return {ReadString(script, "else\nouts ")};
  if (world.selected.empty()) return {"Invalid agent handle: TARG is NULL", true};
  world.Remove(world.selected);
  return {};
}

// Joins the four words behind the command with single blanks, as in "4 1 0 9". Reading and storing
// both use it, so they arrive at the same key. The command must occur in the script, which the
// choice of the row has already made sure of.
std::string ReadScriptNumber(const std::string& script, const char* command) {
  std::istringstream words(script.substr(script.find(command) + std::char_traits<char>::length(command)));
  std::string number;
  std::string word;
  for (int i = 0; i < 4 && words >> word; ++i) number += (i ? " " : "") + word;
  return number;
}

Answer ReadScript(World& world, const std::string& script) {
  return {world.scripts[ReadScriptNumber(script, "outs sorc ")]};
}

Answer StoreScript(World& world, const std::string& script) {
  // The first line holds the number and is left out. The search for endm runs from the end, so the
  // same word earlier in the script doesn't cut the body short.
  const std::size_t body = script.find('\n') + 1;
  world.scripts[ReadScriptNumber(script, "scrp ")] = script.substr(body, script.rfind("endm") - body);
  return {};
}

Answer IsEggPending(World& world, const std::string& script) {
  const std::string moniker = ReadString(script, "outv ooww ");
  // The answer is 1 while an egg with this moniker is in the world, and 0 otherwise.
  return {std::ranges::find(world.eggs, moniker, &Egg::moniker) == world.eggs.end() ? "0" : "1"};
}

// The first row whose words a script holds.
constexpr struct {
  // The more general words have to stand lower. The last row fits any script that prints a quoted
  // text, which those of DescribeWorld and some of KillSelected do as well.
  const char* words;
  Answer (*answer)(World& world, const std::string& script);
} kRows[] = {
    {"outs \"@@@SEC@@@\"", DescribeWorld},
    {"hist mon1 va00 0", ListParents},
    {"sets va97 hist name va00", ListCreatures},
    {"setv va01 -1", RunOnMoniker},
    {"gene load ", LoadGenes},
    {"kill targ", KillSelected},
    {"outs sorc ", ReadScript},
    {"scrp ", StoreScript},
    {"outv ooww ", IsEggPending},
    {"outs wnam", [](World& world, const std::string&) { return Answer{world.name}; }},
    {"outs gnam", [](World& world, const std::string&) { return Answer{world.gameName}; }},
    {"outs \"", [](World&, const std::string& script) { return Answer{ReadString(script, "outs ")}; }},
};

}  // namespace

std::string Between(const std::string& text, const std::string& start, const std::string& end) {
  const std::size_t from = text.find(start);
  if (from == std::string::npos) return {};
  const std::size_t first = from + start.size();
  // If the end isn't found, the count is larger than what is left, and substr returns the rest of
  // the text.
  return text.substr(first, text.find(end, first) - first);
}

std::string WordAfter(const std::string& text, const std::string& start) {
  const std::size_t from = text.find(start);
  // Words end at white space only, so punctuation stays attached: "6,doif" is one word. A missing
  // start gives an empty word.
  std::istringstream words(from == std::string::npos ? std::string() : text.substr(from + start.size()));
  std::string word;
  words >> word;
  return word;
}

Answer AnswerEngineScript(World& world, const std::string& script) {
  for (const auto& row : kRows)
    if (Has(script, row.words)) return row.answer(world, script);
  // An unknown script is a failure, and its first 40 characters show which row is needed.
  return {"Unrecognised command near: " + script.substr(0, 40), true};
}
