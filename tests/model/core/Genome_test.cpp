/*
 * Checks that a genome keeps positions, identities and look-ups current while its gene list
 * changes, and that listeners hear of changes exactly as promised. The fixture fills m_genome with
 * five genes and then adds a listener that writes to m_calls, so many tests compare two records:
 * the letters that GetOrder builds from the genes, and the changes that were told. Some tests
 * build a genome of their own to keep their listeners apart from that record. The last test
 * compares copies of a sample genome with their original.
 */
#include "model/core/Genome.h"

#include <gmock/gmock.h>

#include <stdexcept>

#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/PoseGene.h"
#include "support/GenomeBuilder.h"

namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;
using Type = Genome::ChangeType;

// Genes that are told apart by their IDs: A is 0, B is 1 ...
class GenomeTest : public ::testing::Test {
 protected:
  GenomeTest() {
    m_genome.SetGameVersion(GameVersionRegistry::Find(3));
    for (int id = 0; id < 5; ++id) m_genome.AddGene(Make(1, 4, id));
    // Added after the five genes, so m_calls starts empty and holds just what a test causes.
    m_genome.AddChangeListener([this](Type type, std::uint64_t index) { m_calls.emplace_back(type, index); });
  }

  static std::unique_ptr<Gene> Make(int type, int subtype, int id = 0) {
    auto gene = CreateGene(static_cast<std::uint8_t>(type), static_cast<std::uint8_t>(subtype));
    gene->gene_id = static_cast<std::uint8_t>(id);
    return gene;
  }
  // The order as letters; also checks that all positions are current.
  std::string GetOrder() const {
    std::string order;
    for (std::size_t i = 0; i < m_genome.GetGeneCount(); ++i) {
      const Gene* gene = m_genome.GetGene(i);
      // ID 25 gives Z, the highest ID that still makes a capital letter.
      order += static_cast<char>('A' + gene->gene_id);
      EXPECT_EQ(gene->genomeIndex, static_cast<int>(i));
      EXPECT_EQ(gene->genome, &m_genome);
      EXPECT_EQ(m_genome.IndexOf(gene), static_cast<int>(i));
    }
    return order;
  }

  Genome m_genome;
  std::vector<std::pair<Type, std::uint64_t>> m_calls;
};

constexpr auto kAll = Genome::kWholeGenome;

TEST_F(GenomeTest, TellsEachChangeAndKeepsPositions) {
  // Position 10 lies past the end, so the gene is appended and 5 is told, not 10. The order then
  // runs ABCDEF, GABCDEF, GBCDEF, FBCDEG after the swap of both ends, and FBZDEG once Z replaces
  // C.
  m_genome.InsertGene(Make(1, 4, 5), 10);
  m_genome.InsertGene(Make(1, 4, 6), 0);
  m_genome.RemoveGene(1);
  m_genome.SwapGenes(0, 5);
  EXPECT_TRUE(m_genome.ReplaceGene(2, Make(1, 4, 25)));
  EXPECT_EQ(GetOrder(), "FBZDEG");
  EXPECT_THAT(m_calls, ElementsAre(Pair(Type::Added, 5), Pair(Type::Added, 0), Pair(Type::Removed, 1),
                                   Pair(Type::Swapped, 0), Pair(Type::Replaced, 2)));

  // Refused without a trace.
  m_calls.clear();
  // With six genes, 6 is the first position that doesn't exist. The refused order names 4 twice
  // and leaves out 5.
  const auto count = m_genome.GetChangeCount();
  m_genome.RemoveGene(6);
  m_genome.SwapGenes(1, 1);
  m_genome.SwapGenes(1, 6);
  EXPECT_FALSE(m_genome.ReplaceGene(6, Make(1, 4)));
  EXPECT_FALSE(m_genome.ReplaceGene(0, nullptr));
  m_genome.AddGene(nullptr);
  m_genome.ReorderGenes({0, 1, 2, 3, 4, 4});
  EXPECT_EQ(GetOrder(), "FBZDEG");
  EXPECT_THAT(m_calls, IsEmpty());
  EXPECT_EQ(m_genome.GetChangeCount(), count);
}

// The target is a gap, counted before the genes are lifted out: A and E moved to 2 land between B
// and C, giving BAECD. Moved genes keep their order in the genome, so {3, 1} puts BD in front, not
// DB. If the block already lies around the target, the call succeeds but tells nobody. An empty
// list, a repeated position or one outside the genome returns false.
TEST_F(GenomeTest, MovesGenesAsOneBlock) {
  const struct {
    std::vector<std::size_t> positions;
    std::size_t target;
    bool result;
    const char* order;
    bool tells;
  } cases[] = {
      {{3, 1}, 0, true, "BDACE", true},  {{0, 2}, 5, true, "BDEAC", true},
      {{0, 4}, 2, true, "BAECD", true},  {{2, 3}, 2, true, "ABCDE", false},
      {{2, 3}, 4, true, "ABCDE", false}, {{1, 2, 3}, 2, true, "ABCDE", false},
      {{0}, 6, false, "ABCDE", false},   {{5}, 0, false, "ABCDE", false},
      {{}, 0, false, "ABCDE", false},    {{1, 1}, 0, false, "ABCDE", false},
  };
  for (const auto& test : cases) {
    Genome genome;
    for (int id = 0; id < 5; ++id) genome.AddGene(Make(1, 4, id));
    int calls = 0;
    genome.AddChangeListener([&](Type type, std::uint64_t index) {
      EXPECT_EQ(type, Type::Moved);
      EXPECT_EQ(index, kAll);
      ++calls;
    });
    EXPECT_EQ(genome.MoveGenes(test.positions, test.target), test.result);
    std::string order;
    for (const Gene* gene : genome.GetGenes()) order += static_cast<char>('A' + gene->gene_id);
    EXPECT_EQ(order, test.order);
    EXPECT_EQ(calls, test.tells);
  }
}

TEST_F(GenomeTest, BatchesTellOnce) {
  // A listener may itself open and close a batch.
  m_genome.AddChangeListener([this](Type, std::uint64_t) { const GenomeBatch batch(m_genome); });
  {
    const GenomeBatch outer(m_genome);
    {
      const GenomeBatch inner(m_genome);
      for (int id = 5; id < 8; ++id) m_genome.AddGene(Make(1, 4, id));
    }
    m_genome.RemoveGene(0);
    EXPECT_THAT(m_calls, IsEmpty());
    EXPECT_EQ(m_genome.IndexOf(m_genome.GetGene(2)), 2);
  }
  m_genome.EndBatch();  // one too many
  // Three additions and one removal become a single call, with the type of the last change and no
  // single position. The surplus EndBatch adds nothing.
  EXPECT_THAT(m_calls, ElementsAre(Pair(Type::Removed, kAll)));
  EXPECT_EQ(GetOrder(), "BCDEFGH");
}

TEST_F(GenomeTest, AFailingListenerStopsNobody) {
  Genome genome;
  int heard = 0;
  genome.AddChangeListener([](Type, std::uint64_t) { throw std::runtime_error("a window is in trouble"); });
  genome.AddChangeListener([&](Type, std::uint64_t) { ++heard; });
  genome.AddGene(CreateGene(2, 6));
  {
    // The listeners are called when this batch goes out of scope. An exception that escapes a
    // destructor normally ends the program, so the genome has to hold it back. One call for the
    // addition and one for the batch make heard 2.
    const GenomeBatch batch(genome);
    genome.RemoveGene(0);
  }
  EXPECT_EQ(heard, 2);
  EXPECT_EQ(genome.GetGeneCount(), 0u);
}

TEST_F(GenomeTest, ListenersMayLeaveWhileTheyAreCalled) {
  std::uint64_t second = 0;
  int calls = 0;
  // The lambda may refer to first before it has a value, because it runs only when a change is
  // told. It removes the second listener ahead of its turn, so calls ends at 1 and not at 101.
  const std::uint64_t first = m_genome.AddChangeListener([&](Type, std::uint64_t) {
    ++calls;
    m_genome.RemoveChangeListener(second);
    m_genome.RemoveChangeListener(first);
  });
  second = m_genome.AddChangeListener([&](Type, std::uint64_t) { calls += 100; });
  m_genome.NotifyAllChanged();
  m_genome.NotifyChanged(3);
  EXPECT_EQ(calls, 1);
  EXPECT_THAT(m_calls, ElementsAre(Pair(Type::Moved, kAll), Pair(Type::Moved, 3)));
}

TEST_F(GenomeTest, RefusedGenesStayWithTheCaller) {
  m_genome.SetGameVersion(GameVersionRegistry::Find(2));
  auto tract = Make(0, 2);
  const auto message = [&](auto change) {
    try {
      change();
    } catch (const std::runtime_error& error) {
      return std::string(error.what());
    }
    return std::string();
  };
  const std::string reason =
      "Brain Tract genes are only supported in Creatures 3 and later (current genome is C2)";
  // std::move by itself moves nothing. The methods must check the gene before they take over the
  // pointer, or tract would be null after the first refusal and the next call would have no tract
  // to refuse.
  EXPECT_EQ(message([&] { m_genome.AddGene(std::move(tract)); }), "Cannot add gene: " + reason);
  EXPECT_EQ(message([&] { m_genome.InsertGene(std::move(tract), 0); }), "Cannot insert gene: " + reason);
  EXPECT_EQ(message([&] { m_genome.ReplaceGene(0, std::move(tract)); }), "Cannot replace gene: " + reason);
  ASSERT_NE(tract, nullptr);

  // A gene that was read in that game is welcome again.
  tract->sourceRecord = std::make_shared<const GeneSourceBytes>(2, Bytes{1}, Bytes{1});
  m_genome.AddGene(std::move(tract));
  EXPECT_EQ(m_genome.GetGeneCount(), 6u);
}

TEST_F(GenomeTest, GivesGenesAwayAndTakesThemBack) {
  std::unique_ptr<Gene> b = m_genome.TakeGene(1);
  const std::uint64_t identity = b->uniqueId;
  EXPECT_EQ(b->genome, nullptr);
  // B was taken out of ABCDE and now trades places with A. Its uniqueId goes with it, so the
  // look-up finds B at its new position and no longer knows A.
  std::unique_ptr<Gene> a = m_genome.ExchangeGene(0, std::move(b));
  EXPECT_EQ(GetOrder(), "BCDE");
  EXPECT_EQ(m_genome.FindGeneByUniqueId(identity), m_genome.GetGene(0));
  EXPECT_EQ(m_genome.FindGeneByUniqueId(a->uniqueId), nullptr);
  m_genome.ReorderGenes({3, 1, 2, 0});
  EXPECT_EQ(GetOrder(), "ECDB");

  std::vector<std::unique_ptr<Gene>> others;
  others.push_back(std::move(a));
  const auto old = m_genome.ExchangeAllGenes(std::move(others));
  EXPECT_EQ(GetOrder(), "A");
  EXPECT_EQ(old.size(), 4u);
  EXPECT_EQ(m_genome.FindGeneByUniqueId(identity), nullptr);
}

TEST_F(GenomeTest, FindsTheOtherGeneOfAnIdentity) {
  // A clone has the uniqueId of its model, so two genes share one identity here. The one added
  // last is found; once it is gone, the look-up must fall back to the gene at position 0.
  auto twin = m_genome.GetGene(0)->Clone();
  const std::uint64_t identity = twin->uniqueId;
  m_genome.AddGene(std::move(twin));
  EXPECT_EQ(m_genome.FindGeneByUniqueId(identity), m_genome.GetGene(5));
  m_genome.RemoveGene(5);
  EXPECT_EQ(m_genome.FindGeneByUniqueId(identity), m_genome.GetGene(0));
  m_genome.RemoveGene(0);
  EXPECT_EQ(m_genome.FindGeneByUniqueId(identity), nullptr);
}

TEST_F(GenomeTest, LookUpsFollowChanges) {
  // The lobes land at positions 5, 6 and 7 and share one lobe ID; FindLobeById gives the last of
  // them.
  for (int tissue : {4, 7, 4}) {
    auto lobe = Make(0, 0);
    dynamic_cast<BrainLobeGene&>(*lobe).tissue = static_cast<std::uint8_t>(tissue);
    dynamic_cast<BrainLobeGene&>(*lobe).lobe_id = "driv";
    m_genome.AddGene(std::move(lobe));
  }
  EXPECT_EQ(m_genome.GetLobesByTissue(4).size(), 2u);
  EXPECT_EQ(m_genome.FindLobeById("driv"), m_genome.GetGene(7));
  EXPECT_EQ(m_genome.FindLobeById("verb"), nullptr);
  EXPECT_EQ(m_genome.GetBrainGenes(0).size(), 3u);
  EXPECT_EQ(m_genome.GetGenesOfType(1).size(), 5u);

  // An edited field shows after the genome has been told.
  dynamic_cast<BrainLobeGene&>(*m_genome.GetGene(7)).lobe_id = "verb";
  m_genome.NotifyChanged(7);
  EXPECT_EQ(m_genome.FindLobeById("verb"), m_genome.GetGene(7));
  EXPECT_EQ(m_genome.FindLobeById("driv"), m_genome.GetGene(6));

  EXPECT_FALSE(m_genome.StartsWithGenus());
  m_genome.InsertGene(Make(2, 1), 0);
  EXPECT_THAT(m_genome.WithoutLeadingGenus({0, 4}), ElementsAre(4));
}

TEST(GenomeCopy, HasTheSameGenesAndBytes) {
  const auto genome = LoadSampleGenome("sample-c2.gen");
  genome->SetTargetGame(TargetGame::CreaturesVillage);
  genome->captions.SetAnnotation(1, 0, 3, "Hunger", "");
  // CloneWithNotes takes the captions along, while Clone leaves them behind.
  const auto copy = genome->CloneWithNotes();
  EXPECT_EQ(copy->GetGenomeBytes(), genome->GetGenomeBytes());
  EXPECT_EQ(copy->GetGene(9)->uniqueId, genome->GetGene(9)->uniqueId);
  EXPECT_EQ(copy->GetTargetGame(), TargetGame::CreaturesVillage);
  EXPECT_EQ(copy->GetGeneCaption(1, 0, 3), "Hunger");
  EXPECT_EQ(genome->Clone()->GetGeneCaption(1, 0, 3), "");
  EXPECT_NE(copy->GetGenomeId(), genome->GetGenomeId());
  // Genes that are there can be copied, even if they could no longer be added.
  genome->SetGameVersion(GameVersionRegistry::Find(1));
  EXPECT_EQ(genome->Clone()->GetGeneCount(), genome->GetGeneCount());
}

}  // namespace
