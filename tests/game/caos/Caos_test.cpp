/*
 * Checks the text that goes to the games and the reading of what comes back: quoted strings,
 * patched scripts, creature lists, paged records and the header of bridge replies. Replies stands
 * in for the game wherever a function needs a runner, so the order of its strings must match the
 * order in which the function asks. The last test feeds damaged replies to the same parsers.
 */
#include <gmock/gmock.h>

#include "game/caos/CaosQueries.h"
#include "game/caos/CaosText.h"
#include "game/caos/CotScripts.h"
#include "game/caos/LiveCreatures.h"
#include "game/caos/Replies.h"
#include "game/engine/BridgeProtocol.h"
#include "support/files.h"

using testing::ElementsAre;

namespace {

// Writes the records from first up to but not including end, then the count and checksum of the
// whole list, which may be longer than this page.
std::string MakePage(int first, int end, int count, int checksum) {
  std::string page = "ORV|";
  for (int i = first; i < end; ++i) page += "~R~|" + std::to_string(i) + "|a|b|";
  return page + std::to_string(count) + "|" + std::to_string(checksum) + "|END";
}

}  // namespace

TEST(CaosText, QuotesAndDecodes) {
  // Quotes, backslashes and apostrophes get a backslash and the tab becomes \t. The control byte
  // 07 is dropped, while E9 passes as the single byte it is.
  EXPECT_EQ(CaosQuote("\"hi\"\t\x07\xE9\\'"), "\"\\\"hi\\\"\\t\xE9\\\\\\'\"");
  EXPECT_EQ(WriteGeneInjection("targ", "a"), "gene load targ 1 \"a\"\n");
  // Two parents are loaded into slots 2 and 3, crossed into slot 1 and then removed, so the result
  // is in slot 1 with one parent or two.
  EXPECT_EQ(WriteGeneInjection("targ", "a", "b"),
            "gene load targ 2 \"a\"\ngene load targ 3 \"b\"\ngene cros targ 1 targ 2 targ 3 0 0 0 0\n"
            "gene kill targ 2\ngene kill targ 3\n");
  // Codes may come as signed bytes: -23 is 256 - 23 = 233, which is é. The result is UTF-8.
  EXPECT_EQ(DecodeCharCodes("72 105 -23 "), "Hi\u00e9");
  EXPECT_EQ(DecodeCharCodes(""), "");
  EXPECT_EQ(DecodeCharCodes("256"), std::nullopt);
  EXPECT_EQ(DecodeCharCodes("7a"), std::nullopt);
}

TEST(CotScripts, ArePatchedOnceAndOnlyWhereTheyFit) {
  const std::string blanks(50'000, ' ');
  // The first seta is only the end of a longer word, and the last comes after the message; neither
  // may be touched. The one between is found across 50,000 blanks and in another letter case.
  const std::string source =
      "xseta va16 targ\nseta" + blanks + "va16 TARG\n mesg wrt+ targ 256 va00 0 0 seta va16 targ";
  const auto patched = PatchEggDropScript(source);
  EXPECT_EQ(patched,
            "xseta va16 targ\ndoif ov91 ne 0 setv va00 ov91 endi setv va17 ov90 seta va16 targ\n "
            "mesg wrt+ targ 256 va00 va17 0 seta va16 targ");
  EXPECT_FALSE(IsEggDropScriptPatched(source));
  EXPECT_TRUE(IsEggDropScriptPatched(*patched));
  EXPECT_EQ(PatchEggDropScript("seta va16 targ"), std::nullopt);
  EXPECT_EQ(PatchEggDropScript("seta va16 target mesg wrt+ targ 256 va00 0 0"), std::nullopt);
  const auto hatching = PatchHatchScript("newc 4 targ 1 va80 _P1_ stop");
  EXPECT_EQ(hatching, "doif _p2_ ne 0 setv va80 _p2_ endi newc 4 targ 1 va80 _p1_ stop");
  EXPECT_TRUE(IsHatchScriptPatched(*hatching));
}

TEST(LiveCreatures, AreReadWithTwoScripts) {
  // The length of 17 is given because the text ends in a null byte that a plain literal would
  // lose. The third reply has five fields for each creature, with the mother first and the father
  // third.
  Replies game{{"Garden\n", std::string("abc|65 66 |def||\0", 17), "NONE||def|||abc||NONE|||"}, {}};
  const LiveCreatures live = ReadLiveCreatures(GameType::C3, game.GetRunner());
  EXPECT_EQ(live.worldName, "Garden");
  ASSERT_EQ(live.creatures.size(), 2u);
  EXPECT_EQ(live.creatures[0].name, "AB");
  EXPECT_EQ(live.creatures[0].father, "def");
  EXPECT_EQ(live.creatures[1].name, "Unnamed Creature 2");
  EXPECT_EQ(live.creatures[1].mother, "abc");

  ASSERT_EQ(game.scripts.size(), 3u);
  EXPECT_EQ(game.scripts[1].size(), 246u);
  EXPECT_EQ(HashStart(game.scripts[1]), "44906575f834e732");
  const std::string one = game.scripts[2].substr(0, 195);
  EXPECT_EQ(HashStart(one), "f1eae22abd2ced35");
}

TEST(LiveCreatures, AnErrorIsNeitherAWorldNorACreature) {
  Replies game{{"Error: no world\nin line 1", "Unknown command"}, {}};
  const LiveCreatures live = ReadLiveCreatures(GameType::C3, game.GetRunner());
  EXPECT_EQ(live.worldName, "");
  EXPECT_EQ(live.creatures.size(), 0u);
}

TEST(Records, ComeInPagesOfOneAndTheSameWorld) {
  const RecordQuery query = {"4 0 0", "unid", "dde: putv unid,dde: getb cnam", 2, 572};
  // The second page reports another count and checksum than the first, so the world has changed
  // and reading starts again from the first page. Mixing both runs could lose or repeat records.
  Replies game{{MakePage(0, 6, 7, 50), MakePage(6, 8, 8, 60), MakePage(0, 6, 8, 60), MakePage(6, 8, 8, 60)},
               {}};
  Records records;
  std::string error;
  ASSERT_TRUE(EnumerateRecords(game.GetRunner(), query, records, error)) << error;
  EXPECT_EQ(records.size(), 8u);
  // The query has two fields, so the last one takes the rest of the record, bars included.
  EXPECT_THAT(records[7], ElementsAre("7", "a|b"));
  EXPECT_NE(game.scripts[1].find("doif var0 ge 6,doif var0 lt 12"), std::string::npos);
}

TEST(Records, SayWhyTheyCannotBeRead) {
  const RecordQuery query = {"4 0 0", "unid", "dde: putv unid", 1, 12};
  // A record is the mark ~R~ and its fields, here one. In the last row that leaves a single
  // record, with 2 as the count and 0 as the checksum.
  const struct {
    const char* reply;
    const char* error;  // null for an empty list
  } cases[] = {
      {"ORV|0|0|END", nullptr},
      {"ORV|0|0|END|", "Unexpected reply from the game: \"ORV|0|0|END|\""},
      {"ORV|END", "Unexpected reply from the game (missing object count)."},
      {"ORV|x|1|0|END", "Unexpected reply from the game (malformed record)."},
      {"ORV|~R~|1|0|END", "Unexpected reply from the game (short record)."},
      {"ORV|~R~|1|2|0|END", "Unexpected reply from the game (record count mismatch)."},
  };
  for (const auto& row : cases) {
    Replies game{{row.reply}, {}};
    Records records;
    std::string error;
    EXPECT_EQ(EnumerateRecords(game.GetRunner(), query, records, error), !row.error) << row.reply;
    EXPECT_EQ(error, row.error ? row.error : "");
  }
  // The lowest byte is the first letter: 1128415537 is hexadecimal 43424131, and 31 41 42 43 reads
  // "1ABC".
  EXPECT_EQ(MonikerFromNumber(1128415537), "1ABC");
}

TEST(BridgeProtocol, AcceptsWholeRepliesOnly) {
  // The header is the protocol, a status and the length of the body. FAIL is a whole reply too, so
  // it leaves the error empty; that is for replies that can't be read.
  const struct {
    const char* reply;
    const char* status;
    const char* error;
  } cases[] = {
      {"SFC-CAOS/1 OK 1\n1", "OK", ""},
      {"SFC-CAOS/1 FAIL 3\nbad", "FAIL", ""},
      {"", "", "The engine closed the connection without replying"},
      {"SFC-CAOS/1 OK 1", "", "The engine's reply has no header"},
      {"SFC-CAOS/1 OK\n1", "", "The reply is not an SFC-CAOS/1 reply"},
      {"SFC-CAOS/1 OK 1 2\n1", "", "The reply is not an SFC-CAOS/1 reply"},
      {"SFC-CAOS/1 OK 2\n1", "", "The engine's reply was cut short"},
      {"SFC-CAOS/1 OK 1\r\n1", "", "The engine's reply was cut short"},
      {"SFC-CAOS/1 OK 00000000001\n1", "", "The engine's reply was cut short"},
  };
  for (const auto& row : cases) {
    const BridgeReply reply = ParseBridgeReply(row.reply);
    EXPECT_EQ(reply.status, row.status) << row.reply;
    EXPECT_EQ(reply.error, row.error) << row.reply;
  }
}

TEST(GameReplies, MayBeDamaged) {
  const auto toText = [](const std::vector<std::uint8_t>& bytes) {
    return std::string(bytes.begin(), bytes.end());
  };
  FeedDamaged(ToBytes("SFC-CAOS/1 OK 5\nhello"), [&](const auto& bytes) { ParseBridgeReply(toText(bytes)); });
  // Three copies let the reader ask for more pages or start again; a fourth request fails and so
  // ends the reading. Nothing is compared, as returning at all is what counts.
  FeedDamaged(ToBytes("ORV|~R~|1|a|~R~|2|b|2|3|END"), [&](const auto& bytes) {
    Replies game{std::vector<std::string>(3, toText(bytes)), {}};
    Records records;
    std::string error;
    EnumerateRecords(game.GetRunner(), {"4 0 0", "targ", "dde: putv targ", 2, 12}, records, error);
  });
}
