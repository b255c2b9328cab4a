/*
 * Reads the world of a running game into a WorldSnapshot. For the Creatures 3 family, ReadWorld
 * runs one long script whose reply holds seven sections of records with fields between bars, and
 * ReplyParser takes them apart; the older games go through ReadOldWorld. The script pieces and the
 * Read methods of the parser are two halves of one format: the order of sections and fields must
 * change in both together. Metarooms have to be read before the places that attach to them, and
 * the orders of places are applied only at the end, in Finish.
 */
#include "game/world/WorldQuery.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <map>
#include <optional>

#include "game/caos/CaosQueries.h"
#include "game/caos/CaosText.h"
#include "utils/LetterCase.h"

namespace {

// The scripts below spell out both separators, so a change here has to be made there too.
constexpr std::string_view kSection = "@@@SEC@@@";
constexpr std::string_view kRecord = "@@@REC@@@";
// Per section; a reply with more is refused as a whole.
constexpr std::size_t kMaximumRecords = 10'000;
constexpr int kSystemMetarooms[] = {5, 6, 9, 14};  // to pick worlds and look at agents

// Writes the world's name, the metarooms and the favourite places. emid gives the metaroom numbers
// as one text, which the loop reads letter by letter. va33 is the number so far, or -1 between
// numbers: for "12", code 49 makes 0*10+49-48 = 1, then code 50 makes 1*10+50-48 = 12. The blank
// added at the end makes sure that the last number is written out too.
constexpr const char* kMetarooms = R"(outs wnam
outs "@@@SEC@@@"
sets va30 emid
adds va30 " "
setv va31 strl va30
setv va32 1
setv va33 -1
reps va31
  setv va34 char va30 va32
  doif va34 ge 48 and va34 le 57
    doif va33 eq -1
      setv va33 0
    endi
    mulv va33 10
    addv va33 va34
    subv va33 48
  else
    doif va33 ne -1
      outv va33 outs "|"
      outs mloc va33 outs "|"
      outs bkds va33 outs "@@@REC@@@"
      setv va33 -1
    endi
  endi
  addv va32 1
repe
outs "@@@SEC@@@"
enum 1 3 0
  setv va10 spcs
  setv va11 gmap posx posy
  outv va10 outs "|"
  outv va11 outs "|"
  outs gall outs "@@@REC@@@"
next
outs "@@@SEC@@@"
)";

// Of a creature or an egg, whose moniker is in va00 then. va21 tells whether the inventory holds it.
constexpr const char* kMoniker = R"(  doif va00 <> ""
    setv va21 0
    seta va22 carr
    doif va22 <> null
      seta va23 targ
      targ va22
      doif fmly eq 1 and gnus eq 2 and spcs eq 11
        setv va21 1
      endi
      targ va23
    endi
    outs va00 outs "|"
)";

// Follows the codes of the name and completes the eight fields that ReadCreature expects: moniker,
// name, x, y, metaroom, genus, sex, carried. Its endi closes the doif that kMoniker opened, its
// next the enum from GetWorldScript.
constexpr const char* kCreature = R"(    outs "|"
    outv posx outs "|"
    outv posy outs "|"
    outv gmap posx posy outs "|"
    outv hist gnus va00 outs "|"
    outv hist gend va00 outs "|"
    outv va21 outs "@@@REC@@@"
  endi
next
outs "@@@SEC@@@"
)";

// Completes the first five fields of an egg, then looks in its history for an event of type 0 and,
// failing that, of type 1. va06 and va07 take the two monikers of that event; the codes of each
// name are written by the pieces put in between.
constexpr const char* kEgg = R"(    outv posx outs "|"
    outv posy outs "|"
    outv gmap posx posy outs "|"
    outv va21 outs "|"
    setv va05 hist find va00 0 -1
    doif va05 eq -1
      setv va05 hist find va00 1 -1
    endi
    doif va05 <> -1
      sets va06 hist mon1 va00 va05
      sets va07 hist mon2 va00 va05
      outs va06 outs "|"
)";

constexpr const char* kFather = R"(      outs "|"
      outs va07 outs "|"
)";

// Ends the eggs, then writes the orders of places and the inventory's gallery. An egg without a
// parent event gets three bare bars, so that it still has nine fields, the last four empty.
constexpr const char* kRest = R"(      outs "@@@REC@@@"
    else
      outs "|" outs "|" outs "|" outs "@@@REC@@@"
    endi
  endi
next
outs "@@@SEC@@@"
enum 1 4 0
  outv spcs outs "|"
  outv ov50 outs "@@@REC@@@"
next
outs "@@@SEC@@@"
enum 1 2 11
  outs gall outs "@@@REC@@@"
next
)";

// ParseLong may give more than an int holds where long is wider; 3000000000 counts as no number
// rather than being cut down.
std::optional<int> ParseInteger(std::string_view text) {
  const std::optional<long> number = ParseLong(text);
  using Limits = std::numeric_limits<int>;
  if (!number || *number < Limits::min() || *number > Limits::max()) return std::nullopt;
  return static_cast<int>(*number);
}

// Text that is no number keeps the value that the caller had set, which for a fresh CreatureInfo
// is its default.
void ReadInteger(std::string_view text, int& value) {
  value = ParseInteger(text).value_or(value);
}

// A position in the world; anything else leaves the value alone.
void ReadPosition(std::string_view text, double& value) {
  // from_chars doesn't skip leading blanks itself.
  text = TrimReply(text);
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  const bool isWhole = error == std::errc() && end == text.data() + text.size();
  constexpr double kLargest = std::numeric_limits<int>::max();
  // Text with a rest, such as "12abc", stops before the end and is refused. "inf" is parsed but
  // falls outside the range, and "nan" fails both comparisons.
  if (isWhole && number >= -kLargest && number <= kLargest) value = number;  // not for "nan"
}

bool ReadFlag(std::string_view text) {
  return ParseInteger(text).value_or(0) != 0;
}

// The name comes as character codes, so that its letters can't be mistaken for separators. False
// means that the codes could not be decoded, and the callers then drop the whole record.
bool ReadName(std::string_view codes, std::string& name) {
  const std::optional<std::string> text = DecodeCharCodes(codes);
  if (text) name = CleanName(*text);
  return text.has_value();
}

// Monikers and galleries name files, so that a long one has no meaning.
std::string ReadText(std::string_view text) {
  return text.size() > 1000 ? std::string() : TrimBlanks(text);
}

// Number 0 alone isn't enough to tell, so there the background decides: "DS_Splash" is left out,
// another picture under 0 stays. The other numbers are judged without looking at the background.
bool IsSystemMetaroom(int id, const std::string& firstBackground) {
  const std::string name = ToLowerAscii(firstBackground);
  return id == 0 ? name == "ds_splash" || name == "c3_splash"
                 : std::ranges::find(kSystemMetarooms, id) != std::end(kSystemMetarooms);
}

// Good for one reply only: records gather in m_world, which Parse moves out at the end.
class ReplyParser {
 public:
  explicit ReplyParser(bool showHidden) : m_showHidden(showHidden) {}

  // Returns null on success, else a literal that needs no freeing. The caller's world gets its
  // name as soon as the sections are counted, even if a later check fails; the rest is replaced
  // only on success.
  const char* Parse(std::string_view reply, WorldSnapshot& world) {
    constexpr const char* kUnexpected = "Unexpected response from the engine.";
    const std::vector<std::string> sections = SplitText(reply, kSection);
    if (sections.size() < 7) return kUnexpected;
    world.worldName = TrimReply(sections[0]);
    // One reader for each section after the name, in the order in which the script writes them.
    constexpr void (ReplyParser::*kReaders[])(const std::vector<std::string>&) = {
        &ReplyParser::ReadMetaroom, &ReplyParser::ReadPlace, &ReplyParser::ReadCreature,
        &ReplyParser::ReadEgg,      &ReplyParser::ReadOrder, &ReplyParser::ReadInventory};
    for (auto section = sections.begin(); const auto reader : kReaders) {
      // The increment comes first, which steps over the world's name.
      const std::vector<std::string> records = SplitText(*++section, kRecord);
      // One more is allowed because each record ends with a separator, which leaves an empty piece
      // behind the last.
      if (records.size() > kMaximumRecords + 1) return kUnexpected;
      for (const std::string& record : records)
        if (!record.empty()) (this->*reader)(SplitText(record, "|"));
      // Takes effect after the first reader, before places are looked at; later rounds pass, since
      // no reader removes a metaroom.
      if (m_world.metarooms.empty()) return "No metarooms reported by the engine.";
    }
    Finish();
    m_world.worldName = world.worldName;
    world = std::move(m_world);
    return nullptr;
  }

 private:
  void ReadMetaroom(const std::vector<std::string>& fields) {
    const std::optional<int> id = ParseInteger(fields[0]);
    // Negative numbers are refused because -1 is kOffMap, which Finish gives to an entry of its
    // own.
    if (fields.size() < 3 || !id || *id < 0) return;
    if (!m_showHidden && IsSystemMetaroom(*id, TrimBlanks(fields[2].substr(0, fields[2].find(','))))) return;
    MetaroomInfo metaroom;
    metaroom.id = *id;
    ReadLocation(fields[1], metaroom);
    // Takes the first name that isn't empty from a list with commas: ",a,b" gives "a". With
    // nothing but commas, first becomes the length of the text and the result is empty.
    const std::size_t first = std::min(fields[2].find_first_not_of(','), fields[2].size());
    metaroom.background = ReadText(fields[2].substr(first, fields[2].find(',', first) - first));
    m_world.metarooms.push_back(std::move(metaroom));
  }

  // Expects four numbers, x, y, width and height. They are stored only once all four are read, so
  // a short or odd text leaves the metaroom at zeros instead of half filled.
  static void ReadLocation(std::string_view text, MetaroomInfo& metaroom) {
    constexpr std::string_view kSpaces = " \t\r\n";
    std::vector<int> numbers;
    for (std::size_t start = 0; numbers.size() < 4; ++start) {
      start = text.find_first_not_of(kSpaces, start);
      if (start == std::string_view::npos) return;
      const std::size_t end = std::min(text.find_first_of(kSpaces, start), text.size());
      const std::optional<int> number = ParseInteger(text.substr(start, end - start));
      if (!number) return;
      numbers.push_back(*number);
      start = end;
    }
    metaroom.x = numbers[0];
    metaroom.y = numbers[1];
    metaroom.width = numbers[2];
    metaroom.height = numbers[3];
  }

  void ReadPlace(const std::vector<std::string>& fields) {
    if (fields.size() < 3) return;
    const std::optional<int> species = ParseInteger(fields[0]);
    const std::optional<int> id = ParseInteger(fields[1]);
    // A place in a metaroom that was left out finds no match and is dropped. An unreadable number
    // becomes kOffMap, which no entry has yet at this point. The order stays 0 until Finish.
    const auto metaroom = std::ranges::find(m_world.metarooms, id.value_or(kOffMap), &MetaroomInfo::id);
    if (species && metaroom != m_world.metarooms.end())
      metaroom->places.push_back({*species, ReadText(fields[2]), 0});
  }

  void ReadCreature(const std::vector<std::string>& fields) {
    CreatureInfo creature;
    // Too few fields or an undecodable name drop the creature, while a bad number only leaves a
    // default, such as kOffMap for the metaroom.
    if (fields.size() < 8 || !ReadName(fields[1], creature.name)) return;
    creature.moniker = ReadText(fields[0]);
    ReadPosition(fields[2], creature.x);
    ReadPosition(fields[3], creature.y);
    ReadInteger(fields[4], creature.metaroom);
    ReadInteger(fields[5], creature.genus);
    ReadInteger(fields[6], creature.sex);
    creature.carried = ReadFlag(fields[7]);
    Add(std::move(creature));
  }

  void ReadEgg(const std::vector<std::string>& fields) {
    CreatureInfo egg;
    egg.isEgg = true;
    if (fields.size() < 5) return;
    egg.moniker = ReadText(fields[0]);
    ReadPosition(fields[1], egg.x);
    ReadPosition(fields[2], egg.y);
    ReadInteger(fields[3], egg.metaroom);
    egg.carried = ReadFlag(fields[4]);
    // An egg with fewer than nine fields is kept without parents; one whose parents' names can't
    // be decoded is dropped.
    if (fields.size() >= 9) {
      egg.motherMoniker = ReadText(fields[5]);
      egg.fatherMoniker = ReadText(fields[7]);
      if (!ReadName(fields[6], egg.motherName) || !ReadName(fields[8], egg.fatherName)) return;
    }
    Add(std::move(egg));
  }

  // Also drops those whose moniker was too long, as ReadText makes it empty. Creatures in
  // metarooms that were left out are kept.
  void Add(CreatureInfo creature) {
    if (!creature.moniker.empty()) m_world.creatures.push_back(std::move(creature));
  }

  void ReadOrder(const std::vector<std::string>& fields) {
    if (fields.size() < 2) return;
    const std::optional<int> species = ParseInteger(fields[0]);
    const std::optional<int> order = ParseInteger(fields[1]);
    // If a species comes twice, the last order counts.
    if (species && order) m_orders[*species] = *order;
  }

  void ReadInventory(const std::vector<std::string>& fields) {
    // The first gallery that isn't empty wins.
    if (m_world.inventoryGallery.empty()) m_world.inventoryGallery = ReadText(fields[0]);
  }

  void Finish() {
    for (MetaroomInfo& metaroom : m_world.metarooms)
      for (FavouritePlace& place : metaroom.places) {
        // A place whose species has no order gets the key of its metaroom: in metaroom 7 that is
        // 1000007.
        const auto order = m_orders.find(place.species);
        place.order = order == m_orders.end() ? GetUnorderedKey(metaroom) : order->second;
      }
    // A metaroom stands where its foremost place does: orders 8 and 3 give 3. Without places it
    // keeps its own high key, and equal keys stay in the order of the reply.
    std::ranges::stable_sort(m_world.metarooms, {}, [](const MetaroomInfo& metaroom) {
      long key = GetUnorderedKey(metaroom);
      for (const FavouritePlace& place : metaroom.places) key = std::min(key, place.order);
      return key;
    });
    // Added after the sort, since its key of 999999 would put it before the metarooms without an
    // order, while ArrangeMetaroomTiles expects it at the end.
    if (m_world.GetCreaturesIn(kOffMap).empty()) return;
    MetaroomInfo offMap;
    offMap.id = kOffMap;
    m_world.metarooms.push_back(offMap);
  }

  const bool m_showHidden;
  WorldSnapshot m_world;
  std::map<int, int> m_orders;  // of the species of favourite places
};

template <typename Item>
CreatureInfo ToCreatureInfo(const Item& item, bool isEgg) {
  CreatureInfo info;
  info.isEgg = isEgg;
  info.moniker = item.moniker;
  info.x = item.x;
  info.y = item.y;
  // These worlds are a single picture without a list of metarooms. The default kOffMap would make
  // everything count as off the map.
  info.metaroom = 0;
  info.onMap = item.onMap;
  info.showParents = !isEgg;
  return info;
}

bool ReadOldWorld(GameType game, const ScriptRunner& run, WorldSnapshot& world, std::string& error) {
  C1C2World old;
  // The caller's world is cleared only after this has succeeded, so a failed read leaves it as it
  // was.
  if (!(game == GameType::C1 ? ReadC1World : ReadC2World)(run, old, error)) return false;
  world = {};
  world.width = old.worldWidth;
  world.height = old.worldHeight;
  for (const C1C2WorldCreature& creature : old.creatures) {
    CreatureInfo info = ToCreatureInfo(creature, false);
    info.name = creature.name;
    info.genus = creature.genus;
    info.sex = creature.species;  // where these games keep it
    world.creatures.push_back(std::move(info));
  }
  for (const C1C2WorldEgg& egg : old.eggs) world.creatures.push_back(ToCreatureInfo(egg, true));
  return true;
}

}  // namespace

// Each creature or egg is one enum loop put together from pieces; gtos 0 gives the moniker of a
// creature, gtos 1 that of an egg. CharCodesScript supplies the lines that write a name as codes,
// and must stand exactly where the name's field belongs.
std::string GetWorldScript() {
  return std::string(kMetarooms) + "enum 4 0 0\n  sets va00 gtos 0\n" + kMoniker +
         CharCodesScript("hist name va00") + kCreature + "enum 3 4 0\n  sets va00 gtos 1\n" + kMoniker +
         kEgg + CharCodesScript("hist name va06") + kFather + CharCodesScript("hist name va07") + kRest;
}

bool ParseWorldReply(std::string_view reply, bool showHidden, WorldSnapshot& world, std::string& error) {
  const char* failure = ReplyParser(showHidden).Parse(reply, world);
  if (failure) error = failure;
  return !failure;
}

bool ReadWorld(GameType game, const ScriptRunner& run, bool showHidden, WorldSnapshot& world,
               std::string& error) {
  if (game != GameType::C3) return ReadOldWorld(game, run, world, error);
  const ExecuteResult result = run(GetWorldScript());
  if (result.ok) return ParseWorldReply(result.reply, showHidden, world, error);
  error = result.error;
  return false;
}
