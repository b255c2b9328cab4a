/*
 * Checks the bodies of all gene types in the three games, as bytes in a genome and as the image
 * that GetBodyBytes and SetBodyBytes use. The first tests run over each type that a game has and
 * compare round trips; the later ones pin exact bytes in tables. Together they fix two different
 * rules: reading a genome replaces bad bytes as the game does and records an error, while an image
 * is taken as it is and limited only when it is written to a genome.
 */
#include <gtest/gtest.h>

#include "GeneFixture.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/PigmentGene.h"

namespace {

// Every gene type of every game.
template <class Test>
void ForEachGeneType(Test test) {
  // A failed ASSERT in the test leaves only that call, so the loop goes on with the next gene
  // type. The trace names the type and game of a failure.
  for (int game = 1; game <= 3; ++game) {
    GameFixture fixture(game);
    for (const GeneTypeInfo& info : GetGeneTypes()) {
      if (!fixture.version.HasGeneType(info.type, info.subtype)) continue;
      SCOPED_TRACE("Creatures " + std::to_string(game) + " " + std::string(info.typeName));
      test(fixture, info);
    }
  }
}

// Bytes that the games take as another value without calling it an error.
bool IsChangedSilently(const GeneTypeInfo& info, std::size_t offset, int value) {
  // Offsets 0, 2 and 4 hold the lobes of the three inputs, and offset 16 holds the last pose
  // character of game 3. Without these exceptions the exact comparison below would fail, as no
  // error is counted for them.
  if (info.typeName == "NeuroEmitterGene") return value == 0 && (offset == 0 || offset == 2 || offset == 4);
  if (info.typeName == "PoseGene") return value == '!' || (offset == 16 && (value < ' ' || value > 'Z'));
  return false;
}

TEST(GeneBodies, EveryByteOfEveryGeneSurvives) {
  ForEachGeneType([](GameFixture& game, const GeneTypeInfo& info) {
    const auto original = game.Create(info.type, info.subtype);
    const Bytes start = game.Write(*original);
    for (std::size_t offset = 0; offset < start.size(); ++offset) {
      for (int value = 0; value < 256; ++value) {
        Bytes body = start;
        body[offset] = static_cast<std::uint8_t>(value);
        const auto gene = game.Create(info.type, info.subtype);
        // Only a body that was read without errors has to come back unchanged. After a replaced
        // byte, the first written form is what the clone and the restored gene are measured
        // against.
        const bool exact = game.Read(*gene, body).geneticErrorCount == 0;
        const Bytes written = game.Write(*gene);
        if (exact && !IsChangedSilently(info, offset, value)) {
          ASSERT_EQ(written, body) << "offset " << offset << ", value " << value;
        }

        // The clone has no genome, so its layout can come only from the version that the fixture
        // gives to the writer.
        const auto clone = gene->Clone();
        ASSERT_EQ(clone->genome, nullptr);
        ASSERT_EQ(game.Write(*clone), written) << "cloned, offset " << offset << ", value " << value;

        const auto restored = game.Create(info.type, info.subtype);
        const Bytes image = gene->GetBytes();
        ASSERT_TRUE(restored->SetBytes(image));
        ASSERT_EQ(restored->GetBytes(), image) << "offset " << offset << ", value " << value;
        ASSERT_EQ(game.Write(*restored), written) << "restored, offset " << offset << ", value " << value;
      }
    }
  });
}

TEST(GeneBodies, AnImageThatIsTooShortChangesNothing) {
  ForEachGeneType([](GameFixture& game, const GeneTypeInfo& info) {
    const auto gene = game.Create(info.type, info.subtype);
    const Bytes before = gene->GetBodyBytes();
    // One byte is missing and the rest is 5A, so a gene that stored fields before it checked the
    // length would show it in its image.
    Bytes cut(before.size() - 1, 0x5A);
    std::size_t position = 0;
    EXPECT_FALSE(gene->SetBodyBytes(cut, position));
    EXPECT_EQ(position, 0u);
    EXPECT_EQ(gene->GetBodyBytes(), before);
  });
}

TEST(GeneBodies, MissingBytesAreReadAsZeros) {
  ForEachGeneType([](GameFixture& game, const GeneTypeInfo& info) {
    const auto gene = game.Create(info.type, info.subtype);
    const GenomeReader reader = game.Read(*gene, {});
    EXPECT_EQ(reader.position, 0u);
    // Only the lengths are compared, because zeros need not survive: a lobe width of 0, for
    // example, is read as 1.
    EXPECT_EQ(game.Write(*gene).size(), game.Write(*game.Create(info.type, info.subtype)).size());
  });
}

// Sixteen lines of three bytes: seven with an opcode, then nine of zeros, 48 bytes in all.
const std::string kNewLobeRule = "27 0B F8 24 0B 00 25 0B 00 26 0B 00 28 0B 00 29 0B 00 2A 00 00 00*27";

TEST(GeneBodies, NewGenesHaveTheseBytes) {
  // Hex takes 'UNKN as four characters and 00*6 as six zero bytes. Amounts are one byte in the
  // genome but floats in the image, low byte first: the reaction rate 80 is 00 00 00 3F, or 0.5,
  // and the receptor's FF is 00 00 80 3F, or 1.
  const struct {
    int type, subtype, game;
    std::string inGenome;
    std::string image;  // not looked at when empty
  } cases[] = {
      {0, 0, 3, "'UNKN 00*6 08 08 80 80 80 00*10 " + kNewLobeRule + " " + kNewLobeRule,
       "00*4 08 08 00*2 'UNKN 00*5 80 80 80 00*3 " + kNewLobeRule + " " + kNewLobeRule + " 00*7"},
      {0, 0, 1, "00*2 08 08 00*108", ""},
      {0, 0, 2, "00*2 08 08 00*192", ""},
      {0, 2, 3, "00*11 01 00*9 01 00*106", "00*10 01 00*9 01 00*107"},
      {1, 0, 3, "00*6 FF 00", "00*12 00 00 80 3F 00"},
      {1, 1, 1, "00*5 01 FF 00", "00*8 01 00 00 80 3F 00"},
      {1, 2, 1, "01 00 01 00 01 00 01 00 80", "01 00 01 00 01 00 01 00 00 00 00 3F"},
      {1, 2, 3, "01 00 01 00 01 00 01 00 80", "01 00 01 00 01 00 01 00 00 00 00 3F"},
      {1, 3, 2, "FF*256", ""},
      {1, 4, 3, "00*2", "00*5"},
      {1, 5, 3, "FF 00 FF 00 FF 00 FF 00*8", "FF 00 FF 00 FF 00 00 00 80 3F 00*20"},
      {2, 0, 2, "00*5 FF 7C FF 7C FF 7C FF 7C", "00*5 FF 7C FF 7C FF 7C FF 7C"},
      {2, 1, 2, "00 'EVE_ 'ADAM", "00 'EVE_ 00*28 'ADAM 00*28"},
      {2, 1, 3, "00 'EVE_ 00*28 'ADAM 00*28", "00 'EVE_ 00*28 'ADAM 00*28"},
      {2, 2, 1, "00*2", "00*3"},
      {2, 2, 3, "00*3", "00*3"},
      {2, 3, 2, "00 58*15", "00 58*15"},
      {2, 3, 3, "00 58*16", "00 58*16"},
      {2, 4, 3, "00*9", "00*9"},
      {2, 5, 2, "00*7 FF 00", "FF 00 FF 00 FF 00 00 FF 00"},
      {2, 5, 3, "00*7 FF 7C", "FF 00 FF 00 FF 00 00 FF 7C"},
      {2, 6, 1, "00 80", "00 80"},
      {2, 7, 2, "80 80", "80 80"},
      {2, 8, 3, "00*3 FF 7C FF 7C FF 7C FF 7C", "00*6 FF 00*4 FF 00*4 FF 00*4 FF 00*4"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(GetGeneFullName(c.type, c.subtype) + " of game " + std::to_string(c.game));
    GameFixture game(c.game);
    const auto gene = game.Create(c.type, c.subtype);
    EXPECT_EQ(game.Write(*gene), Hex(c.inGenome));
    if (!c.image.empty()) {
      EXPECT_EQ(gene->GetBodyBytes(), Hex(c.image));
    }
  }

  // One byte of each of these is drawn at random.
  GameFixture game(2);
  Bytes brainOrgan = game.Write(*game.Create(0, 1)), organ = game.Write(*game.Create(3, 0));
  ASSERT_EQ(brainOrgan.size(), 5u);
  ASSERT_EQ(organ.size(), 5u);
  // The random bytes are the biotick of the brain organ and the initial clock of the organ. The
  // length checks above have to come first, as they guard these indexes.
  brainOrgan[3] = organ[3] = 0;
  EXPECT_EQ(brainOrgan, Hex("80 0A 80 00 02"));
  EXPECT_EQ(organ, Hex("80 14 80 00 80"));
}

TEST(GeneBodies, BytesOutOfRangeAreReadAsTheGameDoes) {
  // Numbers out of range wrap instead of stopping at the limit: in game 1 the pose number 150 is
  // read as 50. Signed amounts end at 248, so 250 becomes 1. Writing differs, as
  // WritingLimitsWhatTheGameCannotRead shows.
  const struct {
    int type, subtype, game;
    std::size_t offset;
    int stored, readAs;
    const char* field;
  } cases[] = {
      {1, 0, 1, 0, 2, 0, "Organ Type"},
      {1, 0, 2, 0, 3, 0, "Organ Type"},
      {1, 1, 1, 0, 2, 0, "Organ Type"},
      {1, 1, 3, 0, 3, 0, "Organ Type"},
      {1, 1, 3, 5, 0, 1, "Rate Codon"},
      {1, 2, 2, 0, 0, 1, "Reactant 1 Proportion"},
      {1, 2, 2, 6, 17, 2, "Product 2 Proportion"},
      {2, 0, 1, 0, 40, 4, "Stimulus Type"},
      {2, 0, 3, 8, 250, 1, "Amount 2"},
      {2, 1, 3, 0, 5, 1, "Genus"},
      {2, 2, 2, 0, 5, 0, "Body Region"},
      {2, 2, 3, 1, 255, 0, "Visual Variety"},
      {2, 3, 1, 0, 150, 50, "Pose Number"},
      {2, 3, 2, 1, 200, '7', "Pose Char 1"},
      {2, 3, 3, 3, '5', 'X', "Pose Char 3"},
      {2, 3, 3, 15, 'A', 'X', "Pose Char 15"},
      {2, 4, 1, 0, 9, 1, "Gait Number"},
      {2, 4, 1, 8, 101, 1, "Pose 8"},
      {2, 5, 1, 2, 8, 0, "Input 2 Lobe"},
      {2, 5, 1, 6, 16, 0, "Decision Script ID"},
      {2, 5, 3, 8, 250, 1, "Reinforcement Amount (raw)"},
      {2, 6, 3, 0, 3, 0, "Pigment Channel"},
      {2, 8, 3, 4, 250, 1, "Drive Weight 1 (raw)"},
      {0, 0, 1, 2, 0, 1, "Width"},
      {0, 0, 2, 9 + 11, 46, 0, "State Rule 12"},
      {0, 0, 1, 65 + 14, 30, 0, "Gain Strength Rule 1"},
      {0, 0, 3, 25 + 3, 70, 1, "Init Rule line 2 opcode"},
      {0, 2, 3, 25, 9, 1, "Destination NGF State Var Index"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.field) + " of game " + std::to_string(c.game));
    GameFixture game(c.game);
    const auto gene = game.Create(c.type, c.subtype);
    Bytes body = game.Write(*gene);
    body[c.offset] = static_cast<std::uint8_t>(c.stored);
    const GenomeReader reader = game.Read(*gene, body);
    // With the replaced value put in, the same body serves as the expected output, which also
    // proves that no neighbouring byte moved.
    body[c.offset] = static_cast<std::uint8_t>(c.readAs);
    EXPECT_EQ(game.Write(*gene), body);
    EXPECT_EQ(reader.geneticErrorCount, 1);
    ASSERT_EQ(reader.geneticErrors.genes.size(), 1u);
    const GeneticError& error = reader.geneticErrors.genes.begin()->second.errors.at(0);
    EXPECT_EQ(error.field, c.field);
    EXPECT_EQ(error.storedValue, c.stored);
    EXPECT_EQ(error.readValue, c.readAs);
  }
}

// What an editor or another game may have left in a gene, given as its image.
TEST(GeneBodies, WritingLimitsWhatTheGameCannotRead) {
  // Here values stop at the nearest limit: the pose 150 (96) becomes 99 (63) in game 1. In the
  // last case the weights 0.5, 1.5, -2 and 0 become BA, F8, 00 and 7C, since zero lies at 124 and
  // a full step is 124: 124 + 0.5 * 124 = 186. The reaction rate 1.2 gives FF in game 2 but 00 in
  // game 3.
  const struct {
    int type, subtype, game;
    const char *image, *written;
  } cases[] = {
      {1, 1, 3, "05 00*7 00 00 00 C0 3F 00", "02 00*4 01 FF 00"},
      {1, 2, 2, "00 00 FF 00 01 00 10 00 9A 99 99 3F", "01 00 10 00 01 00 10 00 FF"},
      {1, 2, 3, "00 00 FF 00 01 00 10 00 9A 99 99 3F", "01 00 10 00 01 00 10 00 00"},
      {1, 4, 3, "07 00 00 C0 7F", "07 00"},  // no number
      {1, 4, 3, "07 00 00 80 7F", "07 FF"},  // infinite
      {1, 4, 3, "07 33 33 33 3F", "07 B3"},  // 0.7
      {1, 4, 3, "07 CD CC CC BE", "07 00"},  // -0.4
      {2, 0, 1, "28 00*4 FF FA FF 7C FF 7C FF 7C", "23 00*4 FF FA FF 7C FF 7C FF 7C"},
      {2, 2, 1, "05 1E 03", "04 09"},
      {2, 2, 2, "05 1E 05", "04 19 04"},
      {2, 4, 1, "10 96 05 00*6", "07 63 05 00*6"},
      {2, 4, 3, "10 96 05 00*6", "0F 96 05 00*6"},
      {2, 5, 1, "09 01 FF 02 00 03 10 07 80", "07 01 00 02 00 03 0F 07 80"},
      {2, 6, 2, "03 40 'gext 64 C8", "02 40"},
      {2, 8, 3, "06 09 00 00 80 3F 00 00 00 00 3F FF 00 00 C0 3F FF 00 00 00 C0 FF 00*4",
       "06 09 FF 00 BA FF F8 FF 00 FF 7C"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(GetGeneFullName(c.type, c.subtype) + " " + c.image);
    GameFixture game(c.game);
    const auto gene = game.Create(c.type, c.subtype);
    std::size_t position = 0;
    // Loading has to accept the bad values, otherwise there would be nothing left for the writer
    // to limit.
    ASSERT_TRUE(gene->SetBodyBytes(Hex(c.image), position));
    EXPECT_EQ(game.Write(*gene), Hex(c.written));
  }
}

TEST(GeneBodies, PigmentsOfCreatures1CarryAnExtension) {
  const Bytes extended = Hex("01 40 'gext 64 C8");
  GameFixture first(1), second(2);
  const auto gene = first.Create<PigmentGene>(2, 6);
  first.Read(*gene, extended);
  EXPECT_TRUE(gene->gext);
  EXPECT_EQ(first.Write(*gene), extended);
  EXPECT_EQ(gene->GetBodyBytes(), extended);
  EXPECT_EQ(gene->GetBodyLength(), 8);

  // An image without extension takes it away again.
  std::size_t position = 0;
  // The extension needs both of its bytes. With one missing, the gene takes the short form, stops
  // at position 2 and drops the extension it had.
  EXPECT_TRUE(gene->SetBodyBytes(Hex("01 40 'gext 64"), position));
  EXPECT_EQ(position, 2u);
  EXPECT_EQ(first.Write(*gene), Hex("01 40"));

  // Game 2 knows no such extension and leaves the six bytes unread.
  EXPECT_EQ(second.Read(*second.Create(2, 6), extended).position, 2u);
}

}  // namespace
