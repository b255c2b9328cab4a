/*
 * Checks how a brain lobe gene reads, writes, limits and validates its body in games 1 to 3. The
 * tests mostly create a lobe in a GameFixture, change fields or bytes, and send it through the
 * genome form with Write and Read or through the image with GetBytes and SetBytes. Both forms hold
 * the same fields in different layouts, so an expected offset belongs to one form and one game.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "GeneFixture.h"
#include "model/genes/BrainLobeGene.h"

namespace {

std::unique_ptr<BrainLobeGene> CreateLobe(GameFixture& game) {
  return game.Create<BrainLobeGene>(0, 0);
}

// A start past the end gives an empty result, as the limit keeps the iterator inside the bytes.
Bytes Tail(const Bytes& bytes, std::size_t start) {
  return Bytes(bytes.begin() + static_cast<std::ptrdiff_t>(std::min(start, bytes.size())), bytes.end());
}

constexpr std::size_t kBodyLength = 196;

TEST(BrainLobeGene, WideFansTravelInAnExtensionBlock) {
  GameFixture game(2);
  const auto lobe = CreateLobe(game);
  lobe->dendrites[0].fanwidth = 12;
  // 11 bytes before the body, 196 of body and 10 of extension make 217. The body byte of the fan
  // holds 8, and the real width follows in the block: length 5, kind 1, then flags and width of
  // dendrites 0 (00 0C) and 1 (00 00).
  const Bytes record = GeneRecordBytes(*lobe, game.version);
  EXPECT_EQ(record.size(), 217u);
  EXPECT_EQ(record[11 + 22 + 4], 8);
  EXPECT_EQ(Tail(record, 207), Hex("'gext 05 01 00 0C 00 00"));

  const auto read = CreateLobe(game);
  game.Read(*read, Tail(record, 11));
  EXPECT_EQ(read->dendrites[0].fanwidth, 12);
  EXPECT_TRUE(read->extensionBlocks.empty());
}

TEST(BrainLobeGene, UnknownExtensionBlocksAreKept) {
  GameFixture game(2);
  Bytes body = game.Write(*CreateLobe(game));
  body[109 + 4] = 8;  // what a wide fan leaves in the body
  // The length of a block counts its kind byte. Kind 1 becomes fields of the two dendrites, while
  // kinds 2 and 7 are kept raw.
  const Bytes blocks = Hex("'gext 05 01 03 00 04 09 'gext 03 02 AA BB 'gext 01 07");
  body.insert(body.end(), blocks.begin(), blocks.end());

  const auto lobe = CreateLobe(game);
  game.Read(*lobe, body);
  EXPECT_EQ(lobe->dendrites[0].wiring_flags, 3);
  EXPECT_EQ(lobe->dendrites[1].fanwidth, 9);
  EXPECT_EQ(lobe->extensionBlocks.size(), 2u);
  EXPECT_EQ(game.Write(*lobe), body);

  const Bytes image = lobe->GetBodyBytes();
  // The image starts with the number of blocks, and its lengths leave out the kind: 05 01 becomes
  // 01 04.
  EXPECT_EQ(Tail(image, kBodyLength), Hex("03 01 04 03 00 04 09 02 02 AA BB 07 00"));
  const auto restored = CreateLobe(game);
  ASSERT_TRUE(restored->SetBytes(lobe->GetBytes()));
  EXPECT_EQ(game.Write(*restored), body);
  EXPECT_EQ(game.Write(*lobe->Clone()), body);
}

TEST(BrainLobeGene, ExtensionsEndBeforeTheNextGene) {
  GameFixture game(2);
  const Bytes body = game.Write(*CreateLobe(game));
  // In the fifth case length 2 takes 09 and the g of 'genx, which is no marker: 4 + 1 + 2 = 7
  // bytes. In the second a marker follows at once, so not even a length is taken.
  const struct {
    const char* after;
    std::size_t consumed;
    std::size_t blocks;
  } cases[] = {
      {"'gene 00", 0, 0},
      {"'gext 'gene", 4, 0},
      {"'gext 00 'gend", 5, 0},
      {"'gext 05 01 00 0C 'gend", 8, 1},  // cut short: not the block that is known
      {"'gext 02 09 'genx 'gend", 7, 1},
      {"'gext", 4, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.after);
    Bytes bytes = body;
    const Bytes after = Hex(c.after);
    bytes.insert(bytes.end(), after.begin(), after.end());
    const auto lobe = CreateLobe(game);
    EXPECT_EQ(game.Read(*lobe, bytes).position, kBodyLength + c.consumed);
    EXPECT_EQ(lobe->extensionBlocks.size(), c.blocks);
    EXPECT_EQ(lobe->dendrites[0].fanwidth, 0);
  }
}

TEST(BrainLobeGene, RulesTakeTheLengthOfTheGame) {
  for (const auto& [number, length] : {std::pair{1, 112u}, std::pair{2, 196u}}) {
    GameFixture game(number);
    const auto lobe = CreateLobe(game);
    // A rule that holds too few or too many bytes is filled or cut on writing, so the body keeps
    // its length.
    for (const std::size_t held : {0, 8, 12, 40}) {
      lobe->celltype_state_rule.bytes.assign(held, 1);
      EXPECT_EQ(game.Write(*lobe).size(), length);
      EXPECT_EQ(lobe->GetBodyLength(), static_cast<int>(length));
    }
  }
}

TEST(BrainLobeGene, PositionsAreLimitedNotCut) {
  // Keeping only the low byte would turn 300 into 44, but the limit of game 1 gives 63. Game 3
  // writes two bytes, high one first: 300 is 1 * 256 + 44.
  const struct {
    int game, x;
    std::size_t offset;
    Bytes written;
  } cases[] = {{1, 300, 0, {63}}, {2, -1, 0, {0}}, {3, 70000, 6, {255, 255}}, {3, 300, 6, {1, 44}}};
  for (const auto& c : cases) {
    GameFixture game(c.game);
    const auto lobe = CreateLobe(game);
    lobe->x_position = c.x;
    Bytes field = Tail(game.Write(*lobe), c.offset);
    field.resize(c.written.size());
    EXPECT_EQ(field, c.written) << c.x;
  }
}

TEST(BrainLobeGene, TheImageOfCreatures3HoldsItsReservedFields) {
  GameFixture game(3);
  const auto lobe = CreateLobe(game);
  lobe->lobe_id = "ab";
  lobe->reserved_word = 0x1234;
  lobe->reserved_flags = {1, 0, 1};
  std::iota(lobe->spare.begin(), lobe->spare.end(), 1);
  const Bytes image = lobe->GetBodyBytes();
  EXPECT_EQ(image.size(), 126u);
  EXPECT_EQ(Tail(image, 119), Hex("01 02 03 04 05 06 07"));
  const auto restored = CreateLobe(game);
  ASSERT_TRUE(restored->SetBytes(lobe->GetBytes()));
  EXPECT_EQ(restored->GetBodyBytes(), image);
  EXPECT_EQ(restored->reserved_word, 0x1234);
  EXPECT_EQ(restored->lobe_id, "ab  ");

  lobe->lobe_id.clear();
  const auto unnamed = CreateLobe(game);
  game.Read(*unnamed, game.Write(*lobe));
  EXPECT_EQ(unnamed->lobe_id, "");
}

TEST(BrainLobeGene, Validity) {
  const struct {
    const char* what;
    int game;
    void (*change)(BrainLobeGene&);
    bool valid;
  } cases[] = {
      {"new", 3, [](BrainLobeGene&) {}, true},
      {"no width", 3, [](BrainLobeGene& l) { l.width = 0; }, false},
      {"wide in Creatures 3", 3, [](BrainLobeGene& l) { l.width = 64; }, true},
      {"wide in Creatures 2", 2, [](BrainLobeGene& l) { l.width = 64; }, false},
      {"outside the grid", 1, [](BrainLobeGene& l) { l.x_position = -1; }, false},
      {"unknown life stage", 3, [](BrainLobeGene& l) { l.switch_on = 7; }, false},
      {"unknown opcode", 3, [](BrainLobeGene& l) { l.init_rule.lines[2].opcode = 69; }, false},
      {"unknown operand", 3, [](BrainLobeGene& l) { l.update_rule.lines[2].operand = 16; }, false},
      {"operand that is not read", 3, [](BrainLobeGene& l) { l.update_rule.lines[6].operand = 16; }, true},
      {"after the end", 3, [](BrainLobeGene& l) { l.update_rule.lines[8].opcode = 69; }, true},
  };
  for (const auto& c : cases) {
    GameFixture game(c.game);
    const auto lobe = CreateLobe(game);
    c.change(*lobe);
    EXPECT_EQ(lobe->IsValid(), c.valid) << c.what;
  }
}

// The layout depends on the game, and here neither the gene nor the reader or writer has one.
TEST(BrainLobeGene, NeedsAGameToReadAndWrite) {
  BrainLobeGene lobe;
  GenomeReader reader;
  GenomeWriter writer;
  EXPECT_THROW(lobe.DeserializeFromGenome(reader), std::runtime_error);
  EXPECT_THROW(lobe.SerializeToGenome(writer), std::runtime_error);
}

}  // namespace
