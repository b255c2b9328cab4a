/*
 * Reads the creatures and eggs of a running Creatures 1 or 2 world through CAOS scripts, and tells
 * whether an egg is still to hatch. Lists are fetched page by page as marked records, and fetched
 * anew if the world changes between two pages. The world readers take the creatures first, because
 * their monikers decide which eggs count as hatched. Failures come back as false or StatusUnknown,
 * with the reason in the error text.
 */
#include "game/caos/CaosQueries.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <limits>
#include <set>

#include "game/caos/CaosText.h"
#include "utils/TextEncoding.h"

namespace {

// A reply counts only with both marks around it, so one that was cut short is noticed and not
// taken for values.
constexpr std::string_view kStart = "ORV";
constexpr std::string_view kEnd = "END";
constexpr std::string_view kRecord = "~R~";
constexpr std::string_view kCreatures = "4 0 0";
constexpr std::string_view kEggs = "2 5 0";
// Keeps a nonsensical count from driving the paging on and on.
constexpr long kMaximumObjects = 10'000;
constexpr std::chrono::seconds kWorldLimit(30);  // a world takes many questions

// Fills "%" signs one after the other.
std::string Fill(std::string_view pattern, std::initializer_list<std::string> values) {
  // The pattern must not have more signs than there are values; this is not checked. Inserted text
  // is not searched again, so a "%" inside a value stays as it is.
  std::string text;
  auto value = values.begin();
  for (const char c : pattern) {
    if (c == '%')
      text += *value++;
    else
      text += c;
  }
  return text;
}

// "dde: putv wldw" becomes "dde: puts [ORV],dde: putv wldw,dde: puts [END]"; ParseSentinelReply
// takes the marks off again.
std::string Frame(std::string_view commands) {
  return Fill("dde: puts [%],%,dde: puts [%]",
              {std::string(kStart), std::string(commands), std::string(kEnd)});
}

// Gives false so that callers can report and return in one statement.
bool Fail(std::string& error, std::string_view text) {
  error = text;
  return false;
}

// On failure the reply is left alone and the error is never empty.
bool Ask(const ScriptRunner& run, const std::string& script, std::string& reply, std::string& error) {
  ExecuteResult result = run(script);
  if (!result.ok) return Fail(error, result.error.empty() ? "Communication failed" : result.error);
  reply = std::move(result.reply);
  return true;
}

bool AskForValues(const ScriptRunner& run, std::string_view commands, std::vector<std::string>& values,
                  std::string& error) {
  std::string reply;
  return Ask(run, Frame(commands), reply, error) && ParseSentinelReply(reply, values, error);
}

// The same game for a limited time.
ScriptRunner LimitTime(const ScriptRunner& run) {
  using Clock = std::chrono::steady_clock;
  // The end is fixed when the runner is made, so all questions asked through it share the 30
  // seconds. It is checked before a script starts; one that is already running is not cut off.
  return [run, end = Clock::now() + kWorldLimit](const std::string& script) {
    if (Clock::now() < end) return run(script);
    ExecuteResult late;
    late.error = "The game did not answer.";
    return late;
  };
}

// As many numbers as were asked for, or nothing. The games have 32 bits.
std::vector<long> ParseNumbers(const std::vector<std::string>& values, std::size_t count) {
  std::vector<long> numbers;
  // Values after the first `count` are ignored, so a name may follow the numbers. The range takes
  // in signed and unsigned 32-bit values alike, since a moniker may come as either: -1 and
  // 4294967295 become the same one when cast.
  for (std::size_t i = 0; i < count && i < values.size(); ++i)
    if (const auto number = ParseLong(values[i]); number &&
                                                  *number >= std::numeric_limits<std::int32_t>::min() &&
                                                  *number <= std::numeric_limits<std::uint32_t>::max())
      numbers.push_back(*number);
  // One bad value makes the list too short, and then the whole is dropped; a partial list would
  // shift the fields.
  if (numbers.size() != count) numbers.clear();
  return numbers;
}

std::optional<std::uint32_t> ParseHexMoniker(std::string_view text) {
  text = TrimReply(text);
  std::uint32_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, 16);
  // The whole text must be hexadecimal digits. An empty text, a "0x" in front or more than 32 bits
  // give nothing.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

// A changed world is worth another attempt, a failure is not.
enum class PageResult { Done, WorldChanged, Failed };

// What two pages must agree on. The checksum notices an object that was replaced by another while
// the count stayed the same.
struct WorldState {
  long count = 0;
  long checksum = 0;
  bool operator==(const WorldState&) const = default;
};

// One reply full of records, from an object on.
class RecordReader {
 public:
  // Holds references only, so the arguments must outlive the reader.
  RecordReader(const ScriptRunner& run, const RecordQuery& query, Records& records, std::string& error)
      : m_run(run), m_query(query), m_records(records), m_error(error) {}

  PageResult ReadAll() {
    // Drops what an earlier attempt left behind.
    m_records.clear();
    std::optional<WorldState> first;
    // The 4 is for the record mark and its separator. Creatures of Creatures 2, at 572 each, come
    // 6 to a page (3468 / 576), its eggs, at 48, come 66 to a page.
    const long pageSize = 3468 / (m_query.recordSize + 4);
    for (long start = 0;; start += pageSize) {
      std::vector<std::string> values;
      WorldState state;
      if (!ReadPage(start, pageSize, values, state)) return PageResult::Failed;
      // Pages from two states of the world don't fit together: an object could be missing or come
      // twice.
      if (first && *first != state) return PageResult::WorldChanged;
      first = state;
      const std::size_t before = m_records.size();
      if (!AddRecords(values)) return PageResult::Failed;
      // With 100 objects and 39 to a page, the pages must bring 39, 39 and 22. An empty world is
      // read with one page that brings none.
      const long expected = std::min(pageSize, state.count - start);
      if (static_cast<long>(m_records.size() - before) != std::max(expected, 0L) ||
          state.count > kMaximumObjects) {
        m_error = "Unexpected reply from the game (record count mismatch).";
        return PageResult::Failed;
      }
      if (start + pageSize >= state.count) return PageResult::Done;
    }
  }

 private:
  bool ReadPage(long start, long size, std::vector<std::string>& values, WorldState& state) {
    // var0 counts all objects of the class, not just those of the page, and var1 adds up their
    // checksums. Fields are written only for positions from the start up to, but not including,
    // the end. The two totals follow the records on each page.
    const std::string commands = Fill(
        "setv var0 0,setv var1 0,enum %,addv var1 %,doif var0 ge %,doif var0 lt %,dde: puts [%],%,endi,"
        "endi,addv var0 1,next,dde: putv var0,dde: putv var1",
        {std::string(m_query.classifier), std::string(m_query.checksum), std::to_string(start),
         std::to_string(start + size), std::string(kRecord), std::string(m_query.fields)});
    if (!AskForValues(m_run, commands, values, m_error)) return false;
    // Taken from the back, as the number of values before them varies.
    const auto count = values.size() < 2 ? std::nullopt : ParseLong(values[values.size() - 2]);
    const auto checksum = values.size() < 2 ? std::nullopt : ParseLong(values.back());
    if (!count || !checksum) return Fail(m_error, "Unexpected reply from the game (missing object count).");
    state = {*count, *checksum};
    values.resize(values.size() - 2);
    return true;
  }

  bool AddRecords(const std::vector<std::string>& values) {
    for (auto start = values.begin(); start != values.end();) {
      if (*start != kRecord) return Fail(m_error, "Unexpected reply from the game (malformed record).");
      // A record reaches to the next mark or to the end of the values.
      const auto end = std::find(start + 1, values.end(), kRecord);
      std::vector<std::string> fields(start + 1, end);
      if (fields.size() < m_query.fieldCount)
        return Fail(m_error, "Unexpected reply from the game (short record).");
      // A "|" inside a text has split it into several values. The surplus is joined to the last
      // field again, so only that one may be free text: with seven fields, a name "A|B" arrives as
      // an eighth value and is put together here.
      for (std::size_t i = m_query.fieldCount; i < fields.size(); ++i)
        fields[m_query.fieldCount - 1] += '|' + fields[i];
      fields.resize(m_query.fieldCount);
      m_records.push_back(std::move(fields));
      start = end;
    }
    return true;
  }

  const ScriptRunner& m_run;
  const RecordQuery& m_query;
  Records& m_records;
  std::string& m_error;
};

// The worlds are rings.
double Wrap(double x, int width) {
  // fmod keeps the sign of x, so in a world 8352 wide -100 becomes 8252. The width must not be 0.
  const double rest = std::fmod(x, width);
  return rest < 0 ? rest + width : rest;
}

template <typename Item>
void Place(Item& item, const C1C2World& world, double x, double y) {
  // Only x goes round; an object above or below the world keeps its y and is marked as off the
  // map.
  item.x = Wrap(x, world.worldWidth);
  item.y = y;
  item.onMap = y >= 0 && y < world.worldHeight;
}

// Where the values of an object stand in its record.
struct Layout {
  std::size_t position;  // x and y, or left, top, right and bottom
  bool hasBox;
};

template <typename Item>
void Place(Item& item, const C1C2World& world, const std::vector<long>& values, Layout layout) {
  // With a box the middle is taken, in whole numbers: left 100 and right 141 give 120. Four values
  // must follow the position then, otherwise two.
  const long* at = &values[layout.position];
  if (layout.hasBox)
    Place(item, world, static_cast<double>((at[0] + at[2]) / 2), static_cast<double>((at[1] + at[3]) / 2));
  else
    Place(item, world, static_cast<double>(at[0]), static_cast<double>(at[1]));
}

bool IsPrintable(std::string_view moniker) {
  return std::ranges::all_of(moniker, [](char c) { return c >= 0x20 && c <= 0x7E; });
}

// Eggs whose creature lives already have hatched.
bool ReadEggs(const ScriptRunner& run, const RecordQuery& query, Layout layout,
              const std::set<std::string>& living, C1C2World& world, std::string& error) {
  Records records;
  if (!EnumerateRecords(run, query, records, error)) return false;
  // Objects may be listed twice; the first record of an ID counts.
  std::set<long> seen;
  for (const auto& record : records) {
    const std::vector<long> values = ParseNumbers(record, query.fieldCount);
    if (values.empty()) return Fail(error, "Unexpected egg record from the game.");
    C1C2WorldEgg egg;
    // Both egg queries put the ID first and the moniker second.
    egg.moniker = MonikerFromNumber(static_cast<std::uint32_t>(values[1]));
    // A moniker of 0 becomes four zero bytes and fails the test for printable characters, so eggs
    // without genes are left out here too.
    if (!seen.insert(values[0]).second || !IsPrintable(egg.moniker) || living.contains(egg.moniker)) continue;
    Place(egg, world, values, layout);
    world.eggs.push_back(std::move(egg));
  }
  return true;
}

// Creatures 1 gives a creature's moniker as hexadecimal text, so the script can't compare it with
// the egg's number; each creature is asked for its own.
EggStatus CheckC1EggPending(const ScriptRunner& run, std::uint32_t moniker, std::string& error) {
  Records creatures;
  std::vector<std::string> values;
  const std::string commands = Fill(
      "setv var0 0,setv var1 0,enum %,doif obv0 eq %,addv var0 1,endi,next,enum %,addv var1 1,next,"
      "dde: putv var0,dde: putv var1,dde: putv totl 4 0 0",
      {std::string(kEggs), std::to_string(static_cast<std::int32_t>(moniker)), std::string(kCreatures)});
  if (!EnumerateRecords(run, {kCreatures, "targ", "dde: putv targ", 1, 12}, creatures, error) ||
      !AskForValues(run, commands, values, error))
    return EggStatus::StatusUnknown;
  const std::vector<long> counts = ParseNumbers(values, 3);
  if (counts.empty() || values.size() != 3) {
    error = "Unexpected reply from the game.";
    return EggStatus::StatusUnknown;
  }
  // No egg holds the moniker, so the creatures need not be asked.
  if (counts[0] == 0) return EggStatus::NotPending;
  for (const auto& creature : creatures) {
    std::string reply;
    if (!QueryCreatureText(run, ParseLong(creature[0]).value_or(0), "monk", reply, error))
      return EggStatus::StatusUnknown;
    // The creature lives already, even if its egg is still there.
    if (ParseHexMoniker(reply) == moniker) return EggStatus::NotPending;
  }
  // The total can be higher than the number of creatures the enumeration reached. One that can't
  // be asked may then be the one from this egg, so the answer stays open.
  return counts[2] > counts[1] ? EggStatus::MaybeHatching : EggStatus::Pending;
}

// Here "monk" is a number, so a single script can count both the eggs and the living creatures
// with the moniker.
EggStatus CheckC2EggPending(const ScriptRunner& run, std::uint32_t moniker, std::string& error) {
  const std::string number = std::to_string(static_cast<std::int32_t>(moniker));
  std::vector<std::string> values;
  const std::string commands = Fill(
      "setv var0 0,setv var1 0,enum %,doif obv0 eq %,addv var0 1,endi,next,enum %,doif monk eq %,"
      "addv var1 1,endi,next,dde: putv var0,dde: putv var1",
      {std::string(kEggs), number, std::string(kCreatures), number});
  if (!AskForValues(run, commands, values, error)) return EggStatus::StatusUnknown;
  const std::vector<long> counts = ParseNumbers(values, 2);
  if (counts.empty() || values.size() != 2) {
    error = "Unexpected reply from the game.";
    return EggStatus::StatusUnknown;
  }
  // An egg whose creature is among the living has hatched.
  return counts[0] > 0 && counts[1] == 0 ? EggStatus::Pending : EggStatus::NotPending;
}

EggStatus CheckC3EggPending(const ScriptRunner& run, const std::string& moniker, std::string& error) {
  std::string reply;
  // The reply is one bare number without marks, so it is read directly. Only state 1 counts as
  // pending.
  if (!Ask(run, "outv ooww " + CaosQuote(moniker), reply, error)) return EggStatus::StatusUnknown;
  const std::optional<long> state = ParseLong(reply);
  if (state) return *state == 1 ? EggStatus::Pending : EggStatus::NotPending;
  error = "Unexpected reply from the game: " + reply;
  return EggStatus::StatusUnknown;
}

}  // namespace

std::string MonikerFromNumber(std::uint32_t number) {
  std::string moniker;
  // The lowest byte is the first character: 0x34333231 gives "1234".
  for (int i = 0; i < 4; ++i) moniker += static_cast<char>(number >> 8 * i & 0xFF);
  return moniker;
}

std::uint32_t MonikerToNumber(std::string_view moniker) {
  std::uint32_t number = 0;
  // The reverse. Characters after the fourth are ignored and missing ones count as zero. The cast
  // to unsigned keeps a byte above 0x7F from filling the higher bits with ones.
  for (std::size_t i = 0; i < 4 && i < moniker.size(); ++i)
    number |= static_cast<std::uint32_t>(static_cast<unsigned char>(moniker[i])) << 8 * i;
  return number;
}

bool QueryCreatureText(const ScriptRunner& run, long agent, std::string_view field, std::string& reply,
                       std::string& error) {
  // The creature is looked up by its number among those that exist now, so one that has gone since
  // is passed over. The reply has no marks.
  return Ask(run,
             Fill("enum %,doif targ eq %,dde: getb %,endi,next",
                  {std::string(kCreatures), std::to_string(agent), std::string(field)}),
             reply, error);
}

bool ParseSentinelReply(std::string_view reply, std::vector<std::string>& values, std::string& error) {
  std::vector<std::string> pieces = SplitText(reply, "|");
  // Two pieces at least, so that one piece can't serve as both marks. "ORV|END" is valid and gives
  // no values. The error quotes no more than 80 bytes of the reply.
  if (pieces.size() < 2 || pieces.front() != kStart || pieces.back() != kEnd)
    return Fail(error, "Unexpected reply from the game: \"" + std::string(CutUtf8(reply, 80)) + "\"");
  values.assign(pieces.begin() + 1, pieces.end() - 1);
  return true;
}

bool EnumerateRecords(const ScriptRunner& run, const RecordQuery& query, Records& records,
                      std::string& error) {
  // Each attempt starts again from the first object.
  for (int attempt = 0; attempt < 3; ++attempt) {
    const PageResult result = RecordReader(run, query, records, error).ReadAll();
    if (result != PageResult::WorldChanged) return result == PageResult::Done;
  }
  return Fail(error, "The world kept changing while it was being read. Press Refresh to try again.");
}

bool ReadC2World(const ScriptRunner& game, C1C2World& world, std::string& error) {
  const ScriptRunner run = LimitTime(game);
  std::vector<std::string> values;
  if (!AskForValues(run, "dde: putv wldw,dde: putv wldh", values, error)) return false;
  const std::vector<long> size = ParseNumbers(values, 2);
  constexpr long kLargest = std::numeric_limits<std::int32_t>::max();
  // Wrap divides by the width, so 0 has to be refused, and ParseNumbers lets through values too
  // large for the int they are stored in.
  if (values.size() != 2 || size.empty() || std::min(size[0], size[1]) <= 0 ||
      std::max(size[0], size[1]) > kLargest)
    return Fail(error, "The game reported an invalid world size.");
  world = {static_cast<int>(size[0]), static_cast<int>(size[1]), {}, {}};

  constexpr RecordQuery kCreatureQuery = {kCreatures, "unid",
                                          "dde: putv unid,dde: putv gnus,dde: putv spcs,dde: putv monk,dde: "
                                          "putv posx,dde: putv posy,dde: getb cnam",
                                          7, 572};
  Records records;
  if (!EnumerateRecords(run, kCreatureQuery, records, error)) return false;
  std::set<long> seen;
  std::set<std::string> living;
  for (const auto& record : records) {
    // Six numbers; the seventh field is the name and is read as text below.
    const std::vector<long> fields = ParseNumbers(record, 6);
    if (fields.empty()) return Fail(error, "Unexpected creature record from the game.");
    if (!seen.insert(fields[0]).second) continue;
    C1C2WorldCreature creature;
    creature.moniker = MonikerFromNumber(static_cast<std::uint32_t>(fields[3]));
    creature.name = CleanName(record[6]);
    creature.genus = static_cast<int>(fields[1]);
    creature.species = static_cast<int>(fields[2]);
    Place(creature, world, fields, {4, false});
    living.insert(creature.moniker);
    world.creatures.push_back(std::move(creature));
  }
  constexpr RecordQuery kEggQuery = {kEggs, "unid",
                                     "dde: putv unid,dde: putv obv0,dde: putv posx,dde: putv posy", 4, 48};
  return ReadEggs(run, kEggQuery, {2, false}, living, world, error);
}

bool ReadC1World(const ScriptRunner& game, C1C2World& world, std::string& error) {
  // Each creature costs two more questions here, all under the same limit.
  const ScriptRunner run = LimitTime(game);
  world = {8352, 1200, {}, {}};
  constexpr RecordQuery kCreatureQuery = {kCreatures, "targ",
                                          "dde: putv targ,dde: putv gnus,dde: putv spcs,dde: putv posl,dde: "
                                          "putv post,dde: putv posr,dde: putv posb",
                                          7, 84};
  Records records;
  if (!EnumerateRecords(run, kCreatureQuery, records, error)) return false;
  std::set<long> seen;
  std::set<std::string> living;
  for (const auto& record : records) {
    const std::vector<long> fields = ParseNumbers(record, 7);
    if (fields.empty()) return Fail(error, "Unexpected creature record from the game.");
    if (!seen.insert(fields[0]).second) continue;
    std::string moniker;
    C1C2WorldCreature creature;
    if (!QueryCreatureText(run, fields[0], "monk", moniker, error)) return false;
    // A creature without a moniker is left out; only one that can't be read makes the whole
    // reading fail.
    if (TrimReply(moniker).empty()) continue;
    const auto number = ParseHexMoniker(moniker);
    if (!number) return Fail(error, "Unexpected moniker from the game: \"" + moniker + "\"");
    if (!QueryCreatureText(run, fields[0], "cnam", creature.name, error)) return false;
    creature.name = CleanName(creature.name);
    creature.moniker = MonikerFromNumber(*number);
    creature.genus = static_cast<int>(fields[1]);
    creature.species = static_cast<int>(fields[2]);
    // The box starts at the fourth field: posl, post, posr, posb.
    Place(creature, world, fields, {3, true});
    living.insert(creature.moniker);
    world.creatures.push_back(std::move(creature));
  }
  constexpr RecordQuery kEggQuery = {
      kEggs, "targ",
      "dde: putv targ,dde: putv obv0,dde: putv posl,dde: putv post,dde: putv posr,dde: putv posb", 6, 72};
  return ReadEggs(run, kEggQuery, {2, true}, living, world, error);
}

EggStatus CheckEggPending(const ScriptRunner& run, GameType game, const std::string& moniker,
                          std::string& error) {
  // Before the check below, as the monikers of these games are not bound to four characters.
  if (game != GameType::C1 && game != GameType::C2) return CheckC3EggPending(run, moniker, error);
  if (moniker.size() != 4 || !IsPrintable(moniker)) {
    error = "Not a Creatures 1/2 egg moniker: " + moniker;
    return EggStatus::StatusUnknown;
  }
  const std::uint32_t number = MonikerToNumber(moniker);
  return game == GameType::C1 ? CheckC1EggPending(run, number, error) : CheckC2EggPending(run, number, error);
}
