/*
 * Checks that DescribeLocus picks the right explanation for a receptor or emitter locus, given the
 * game, organ, tissue and locus number. Each case builds a genome with one blank gene, asks for
 * the text and looks for phrases typical of it, so other wording can change freely.
 */
#include "model/help/AttachmentHelp.h"

#include <gtest/gtest.h>

#include "support/GenomeBuilder.h"

namespace {

// By words that only the right text has.
TEST(AttachmentHelp, ExplainsEachLocus) {
  const struct {
    int subtype, game, organ, tissue, locus;
    std::vector<const char*> words;
  } cases[] = {
      {0, 3, 1, 0, 2, {"requests the selected stage", "average their", "receptors in other organs"}},
      {0, 3, 1, 0, 9, {"average their", "receptors in other organs"}},
      {0, 3, 1, 2, 1, {"chance of conception"}},
      {0, 3, 1, 4, 7, {"events 64-71"}},
      {0, 3, 1, 4, 8, {"chooses the walking gait"}},
      {0, 3, 2, 0, 1, {"short-term organ damage", "Different attachments"}},
      {0, 3, 3, 0, 5, {"speeds up the reaction", "doesn't use 'Locus'", "Different attachments"}},
      {0, 2, 0, 0, 0, {"affect the whole lobe", "Different attachments"}},
      {1, 3, 1, 4, 2, {"shared placeholder"}},
      {1, 3, 1, 0, 1, {"no defined source value"}},
      {1, 3, 1, 4, 22, {"for the same gait"}},
      {1, 3, 1, 5, 0, {"for the same drive"}},
  };
  for (const auto& test : cases) {
    const auto genome = GenomeBuilder(test.game).AddBlank(1, test.subtype).Build();
    const std::string text = DescribeLocus(
        genome->GetGene(0),
        {.game = test.game, .organ = test.organ, .tissue = test.tissue, .isEmitter = test.subtype == 1},
        test.locus);
    // Each search starts where the last phrase was found, so the phrases have to stand in the text
    // in the listed order. After a miss the loop stops, because a search from npos would fail for
    // the remaining phrases as well.
    std::size_t place = 0;
    for (const char* words : test.words) {
      place = text.find(words, place);
      EXPECT_NE(place, std::string::npos)
          << words << " of " << test.organ << " " << test.tissue << " " << test.locus << ":\n"
          << text;
      if (place == std::string::npos) break;
    }
  }
}

}  // namespace
