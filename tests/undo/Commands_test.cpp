/*
 * Checks that edit commands change a genome as told, can be taken back and repeated exactly, and
 * leave nothing behind when they are refused. Tests hand commands to an UndoManager, which runs
 * them on the genome owned by a FakeEditHost; the host records selections, errors and reported
 * changes. StateOf takes snapshots to compare, and Witness checks that each successful step is
 * announced once, after the whole change is done. One test plays long random sequences, and the
 * others pin down single rules for moves, texts, batches and the history.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "FakeEditHost.h"
#include "model/core/GeneFactory.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/GaitGene.h"
#include "support/GenomeBuilder.h"
#include "support/RandomEdits.h"
#include "support/files.h"
#include "undo/UndoManager.h"
#include "undo/commands/BatchGeneCommand.h"
#include "undo/commands/BulkHeaderEditOperation.h"
#include "undo/commands/ChangeIDCommand.h"
#include "undo/commands/DeleteGeneCommand.h"
#include "undo/commands/DialogTransaction.h"
#include "undo/commands/GeneTextCommand.h"
#include "undo/commands/InsertGeneCommand.h"
#include "undo/commands/MoveGeneCommand.h"
#include "undo/commands/MutateGenomeCommand.h"
#include "undo/commands/ReplaceGeneCommand.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Everything of a genome that a command may change.
struct State {
  // The written records of the genes, one after another in genome order, so a changed order shows
  // as well as changed content.
  Bytes genes;
  // Two genes can have equal bytes. The identities show whether an undo brought back the same gene
  // or just one that looks like it.
  std::vector<std::uint64_t> identities;
  std::vector<GeneAnnotation> captions;
  std::vector<SVRuleNoteRecord> ruleNotes;
  bool operator==(const State&) const = default;
};

// Takes a snapshot and, on the way, checks the links between genome and genes: each gene must be
// found under its own genomeIndex and point back to this genome. The genome needs a game version,
// which is dereferenced here.
State StateOf(const Genome& genome) {
  State state;
  for (const Gene* gene : genome.GetGenes()) {
    const Bytes record = GeneRecordBytes(*gene, *genome.GetGameVersion());
    state.genes.insert(state.genes.end(), record.begin(), record.end());
    state.identities.push_back(gene->uniqueId);
    EXPECT_EQ(genome.GetGene(gene->genomeIndex), gene);
    EXPECT_EQ(gene->genome, &genome);
  }
  state.captions = genome.captions.GetRecords();
  state.ruleNotes = genome.ruleNotes.GetRecords();
  return state;
}

// Sees how a window hears of changes: once, with everything in place.
class Witness {
 public:
  // The listener takes its snapshot inside the callback, so m_heard is what a window would read at
  // that moment. It holds a pointer to this object, which must therefore live as long as the
  // genome reports changes.
  explicit Witness(FakeEditHost& host) : m_host(host), m_heard(StateOf(*host.GetGenome())) {
    host.GetGenome()->AddChangeListener([this](Genome::ChangeType, std::uint64_t) {
      ++m_calls;
      m_heard = StateOf(*m_host.GetGenome());
    });
  }

  // The state after a command that was carried out.
  State TakeState() {
    // Both counters are set back to zero as they are checked, so each call answers for exactly one
    // command, undo or redo. Skipping the call after a successful step makes the next one count 2
    // and fail.
    State state = StateOf(*m_host.GetGenome());
    EXPECT_EQ(std::exchange(m_calls, 0), 1);
    EXPECT_EQ(std::exchange(m_host.changes, 0), 1);
    EXPECT_TRUE(m_heard == state) << "listeners heard before all was in place";
    return state;
  }
  // Drops what was counted around a refused command, so that the next successful one starts from
  // zero again.
  void Forget() { m_calls = m_host.changes = 0; }

 private:
  FakeEditHost& m_host;
  State m_heard;
  int m_calls = 0;
};

// Gives the first genes several records each, as files may, and leaves room for `room` more in the stores.
void AddOddRecords(Genome& genome, std::size_t room) {
  // Dividing by two gives the genes 0 to 19 two records each, with different texts under the same
  // key. The genome needs at least 20 genes for this.
  for (std::size_t i = 0; i < 40; ++i) {
    const GeneKey key = GeneKey::Of(*genome.GetGene(i / 2));
    genome.captions.InsertRecord(i, {key.type, key.subtype, key.id, "twin", std::to_string(i)});
    genome.ruleNotes.InsertRecord(i, {key.type, key.subtype, key.id, 1, {{}, std::to_string(i)}});
  }
  // Filler records of type 999 then bring both stores to `room` records below the maximum. `room`
  // must not exceed that maximum, since the subtraction is unsigned.
  const std::size_t wanted = GetMaximumNoteCount(genome.GetGame()) - room;
  while (genome.captions.GetCount() < wanted) genome.captions.InsertRecord(wanted, {999, 0, 0, {}, {}});
  while (genome.ruleNotes.GetCount() < wanted) genome.ruleNotes.InsertRecord(wanted, {999, 0, 0, 0, {}});
}

// Receptors with these IDs, in a Creatures 3 genome without a genus gene.
std::unique_ptr<Genome> GenomeWithIds(const std::vector<int>& ids) {
  GenomeBuilder builder(3);
  for (const int id : ids) builder.AddBlank(1, 0, {.id = id});
  return builder.Build();
}

std::vector<int> IdsOf(const Genome& genome) {
  std::vector<int> ids;
  for (const Gene* gene : genome.GetGenes()) ids.push_back(gene->gene_id);
  return ids;
}

}  // namespace

TEST(Commands, RandomEditsAreTakenBackAndRepeatedExactly) {
  const struct {
    const char* name;
    unsigned rounds;
    std::size_t room;  // for more captions and rule notes
  } cases[] = {{"sample-c1.gen", 4, 65'000},
               {"sample-c2.gen", 4, 65'000},
               {"sample-c3.gen", 4, 2500},
               {"sample-c3.gen", 1, 5}};
  for (const auto& [name, rounds, room] : cases) {
    SCOPED_TRACE(std::string(name) + " with room for " + std::to_string(room));
    FakeEditHost host(LoadSampleGenome(name));
    Genome& genome = *host.GetGenome();
    genome.ReloadCaptions(SamplePath(name));
    AddOddRecords(genome, room);
    UndoManager history(host);
    Witness witness(host);
    for (unsigned round = 0; round < rounds; ++round) {
      RandomEdits edits(host, round, true);
      // states[i] is the genome after i successful commands, with the start at 0. The loop ends at
      // 151 states, that is 150 commands, which stays below the 200 steps the history keeps.
      std::vector<State> states{StateOf(genome)};
      while (states.size() <= 150) {
        if (history.Submit(edits.Next())) {
          states.push_back(witness.TakeState());
        } else {
          // A refused command must leave the genome just as the last successful one did, and it
          // adds no state, so the indexes keep matching the steps in the history.
          ASSERT_EQ(StateOf(genome), states.back()) << "refused: " << host.errors.back();
          witness.Forget();
        }
      }
      for (int i = 149; i >= 0; --i) {
        // The name is read before the undo, because afterwards the history already offers the next
        // older command.
        const std::string command = history.GetUndoName();
        ASSERT_TRUE(history.Undo());
        ASSERT_EQ(witness.TakeState(), states[i]) << "undo of " << command << ", step " << i;
      }
      for (int i = 1; i <= 150; ++i) {
        const std::string command = history.GetRedoName();
        ASSERT_TRUE(history.Redo());
        ASSERT_EQ(witness.TakeState(), states[i]) << "redo of " << command << ", step " << i;
      }
      // The next round goes on with the genome as the redos left it, but collects new states, so
      // its history has to start empty too.
      history.Clear();
    }
    EXPECT_THAT(host.errors, Contains(HasSubstr("longer than")));
    // Compares two truths: the error about too many captions must turn up with room for 5 records
    // and must be absent in the roomier cases. A run that never fills the store would thus fail as
    // well.
    EXPECT_EQ(room == 5, std::ranges::any_of(host.errors, [](const std::string& error) {
                return error.find("as many captions") != error.npos;
              }));
  }
}

TEST(Commands, MoveToWhereTheyAreTold) {
  struct Case {
    // The order in which genes are given matters just for the selection: `results` lists the new
    // position of each gene in the order of this list.
    std::vector<std::size_t> genes;
    std::size_t target;
    int offset;  // when it isn't 0, the target doesn't count
    std::vector<int> order;
    std::vector<std::size_t> results;
  };
  // In the first case the genes 1, 5 and 8 go before gene 3, in genome order although they are
  // given as 8, 1, 5. The target counts positions before the move: taking out gene 1 shifts gene 3
  // to position 2, where the moved genes now begin. Hence 8 lands on 4, 1 on 2 and 5 on 3.
  const Case cases[] = {
      {{8, 1, 5}, 3, 0, {0, 2, 1, 5, 8, 3, 4, 6, 7, 9}, {4, 2, 3}},
      {{2, 5}, 7, 0, {0, 1, 3, 4, 6, 2, 5, 7, 8, 9}, {5, 6}},
      {{2, 6}, 0, 2, {0, 1, 3, 4, 2, 5, 7, 8, 6, 9}, {4, 8}},
      {{3, 4}, 0, -1, {0, 1, 3, 4, 2, 5, 6, 7, 8, 9}, {2, 3}},
      {{3, 4}, 0, 1, {0, 1, 2, 5, 3, 4, 6, 7, 8, 9}, {4, 5}},
      {{8, 9}, 0, 5, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, {8, 9}},
  };
  for (const Case& test : cases) {
    FakeEditHost host(GenomeWithIds({0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
    UndoManager history(host);
    // By offset, each gene keeps its distance to the others: 2 and 6 moved by 2 land on 4 and 8.
    // The move stops at the end of the genome, so 8 and 9 moved by 5 stay where they are.
    history.Submit(test.offset ? MoveGeneCommand::ByOffset(host, test.genes, test.offset)
                               : MoveGeneCommand::ToPosition(host, test.genes, test.target, false));
    EXPECT_EQ(IdsOf(*host.GetGenome()), test.order);
    EXPECT_EQ(host.selected, test.results);
    history.Undo();
    EXPECT_THAT(IdsOf(*host.GetGenome()), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9));
    // Undo selects the old positions, again in the order in which the genes were given.
    EXPECT_EQ(host.selected, test.genes);
  }
}

TEST(Commands, LeadingGenusGeneStaysFirst) {
  FakeEditHost host(
      GenomeBuilder(3).AddBlank(2, 1, {.id = 0}).AddBlank(1, 0, {.id = 1}).AddBlank(1, 0, {.id = 2}).Build());
  UndoManager history(host);
  // The genus gene is among the moved genes and the target is position 0. It stays there all the
  // same, and gene 2 lands right behind it.
  history.Submit(MoveGeneCommand::ToPosition(host, {0, 2}, 0, false));
  EXPECT_THAT(IdsOf(*host.GetGenome()), ElementsAre(0, 2, 1));
  std::vector<GeneInsertEntry> entries;
  // The order is now 0, 2, 1, so the clones have the IDs 2 and 1. Position 0 belongs to the genus
  // gene, which pushes the insertion to positions 1 and 2.
  entries.push_back({host.GetGenome()->GetGene(1)->Clone(), "", "", {}});
  entries.push_back({host.GetGenome()->GetGene(2)->Clone(), "", "", {}});
  history.Submit(std::make_unique<InsertGeneCommand>(host, entries, 0));
  EXPECT_THAT(IdsOf(*host.GetGenome()), ElementsAre(0, 2, 1, 2, 1));
  EXPECT_THAT(host.selected, ElementsAre(1, 2));
}

TEST(Commands, TextsFollowTheIdUnlessItIsTaken) {
  FakeEditHost host(GenomeWithIds({7, 7}));
  Genome& genome = *host.GetGenome();
  // Captions are stored by type, subtype and ID, so both genes share this record. When the first
  // gene becomes 9, the other still needs it: 9 gets a record of its own, with the number in the
  // text changed from 007 to 009.
  genome.captions.SetAnnotation(1, 0, 7, "007 X", "");
  UndoManager history(host);
  history.Submit(std::make_unique<ChangeIDCommand>(host, 0, 9, true));
  const auto expectTwo = [&] {
    EXPECT_EQ(genome.captions.GetCount(), 2u);
    EXPECT_EQ(genome.GetGeneCaption(1, 0, 7), "007 X");
    EXPECT_EQ(genome.GetGeneCaption(1, 0, 9), "009 X");
  };
  expectTwo();
  history.Undo();
  EXPECT_EQ(genome.captions.GetCount(), 1u);
  EXPECT_THAT(IdsOf(genome), ElementsAre(7, 7));
  history.Redo();
  expectTwo();

  history.Submit(
      std::make_unique<ChangeIDCommand>(host, 0, 7, true));  // now there is a 7 with texts of its own
  // The record for 9 goes, as no gene uses it any more, and it must not overwrite the one that the
  // other gene has for 7.
  EXPECT_EQ(genome.captions.GetCount(), 1u);
  EXPECT_EQ(genome.GetGeneCaption(1, 0, 7), "007 X");
}

TEST(Commands, FullStoresTakeNoMoreTexts) {
  FakeEditHost host(GenomeWithIds({1, 2}));
  Genome& genome = *host.GetGenome();
  genome.captions.SetAnnotation(1, 0, 1, "001 X", "");
  while (genome.captions.GetCount() < 3001) genome.captions.InsertRecord(1, {999, 0, 0, {}, {}});
  UndoManager history(host);
  // The gene with ID 2 has no caption yet, so naming it would need one record more than the full
  // store takes. The ID change below succeeds because no other gene uses the record of ID 1, which
  // can pass to 9.
  EXPECT_FALSE(history.Submit(std::make_unique<RenameGeneCommand>(host, 1, "one more")));
  EXPECT_TRUE(history.Submit(std::make_unique<ChangeIDCommand>(host, 0, 9, true)));  // needs no more room
  EXPECT_EQ(genome.GetGeneCaption(1, 0, 9), "009 X");
}

TEST(Commands, ClearedNotesDontUncoverOthersOfTheSameKey) {
  FakeEditHost host(GenomeWithIds({1}));
  const SVRuleNotesManager& notes = host.GetGenome()->ruleNotes;
  // Each note is inserted at position 0, so the last one, "shown", stands in front and hides the
  // other of the same key.
  for (const char* note : {"hidden", "shown"})
    host.GetGenome()->ruleNotes.InsertRecord(0, {1, 0, 1, 0, {{}, note}});
  UndoManager history(host);
  auto edit = DialogTransaction::Begin(host, *host.GetGenome()->GetGene(0));
  edit->ruleNotes[0].generalNote.clear();
  history.Submit(std::move(edit));
  // If clearing just removed the front record, "hidden" would come to light here.
  EXPECT_TRUE(notes.GetNotes(1, 0, 1, 0).IsEmpty());
  history.Undo();
  EXPECT_EQ(notes.GetNotes(1, 0, 1, 0).generalNote, "shown");
  GeneInsertEntry replacement{host.GetGenome()->GetGene(0)->Clone(), "", "", {}};
  history.Submit(std::make_unique<ReplaceGeneCommand>(host, 0, std::move(replacement), false));
  // A replacement without notes clears out both records of the key, the hidden one included.
  EXPECT_EQ(notes.GetCount(), 0u);
}

TEST(Commands, RefusedGenesChangeNothing) {
  GenomeBuilder builder(2);
  for (int id = 0; id < 5; ++id) builder.AddBlank(1, 0, {.id = id});
  FakeEditHost host(builder.Build());
  UndoManager history(host);
  history.Submit(std::make_unique<RenameGeneCommand>(host, 0, "first"));
  history.Submit(std::make_unique<RenameGeneCommand>(host, 1, "second"));
  // Leaves one command to undo and one to redo. The refused commands below must disturb neither,
  // whereas a successful one would drop the redo.
  history.Undo();
  const State before = StateOf(*host.GetGenome());
  // The fake host sets this flag when it hears of a change, so a refused command that still
  // reports one is noticed.
  host.GetGenome()->modified = false;

  std::vector<GeneInsertEntry> entries;
  entries.push_back({CreateGene(1, 0), "a", "", {}});
  entries.push_back({CreateGene(0, 2), "b", "", {}});
  auto batch = std::make_unique<BatchGeneCommand>("Paste");
  // The deletion stands before the insertion that is refused. Since the state must be unchanged
  // afterwards, a batch has to take back the parts it has already carried out.
  batch->Add(std::make_unique<DeleteGeneCommand>(host, 3));
  batch->Add(std::make_unique<InsertGeneCommand>(host, entries, 2));
  EXPECT_FALSE(history.Submit(std::move(batch)));

  const auto mutated = GenomeBuilder(3).AddBlank(1, 0).AddBlank(0, 2).Build();
  mutated->GetGene(1)->sourceRecord = nullptr;
  EXPECT_FALSE(history.Submit(std::make_unique<MutateGenomeCommand>(host, *mutated, 1)));

  EXPECT_EQ(StateOf(*host.GetGenome()), before);
  EXPECT_FALSE(host.GetGenome()->modified);
  EXPECT_EQ(host.errors.size(), 2u);
  EXPECT_THAT(host.errors[0], testing::StartsWith("Cannot insert gene: "));
  EXPECT_EQ(history.GetUndoName(), "Rename Gene 1.0.0");
  EXPECT_EQ(history.GetRedoName(), "Rename Gene 1.0.1");
}

TEST(Commands, AMutatedGenomeKeepsWhatStandsBehindItsEnd) {
  FakeEditHost host(GenomeBuilder(2).AddBlank(2, 1).AddBlank(1, 0).Build());
  const Genome& genome = *host.GetGenome();
  const Bytes before = genome.GetSaved().bytes;
  // These bytes have 1, 2, 3 behind the end of the genome. The saved bytes must contain them after
  // the command and lose them again with the undo.
  const Bytes mutated = GenomeBuilder(2).AddBlank(2, 1).GetBytes({1, 2, 3});
  UndoManager history(host);
  history.Submit(std::make_unique<MutateGenomeCommand>(host, *ParseTestGenome(mutated), 1));
  EXPECT_EQ(genome.GetSaved().bytes, mutated);
  history.Undo();
  EXPECT_EQ(genome.GetSaved().bytes, before);
}

TEST(Commands, EditsOfAVanishedGeneAreNotDroppedSilently) {
  FakeEditHost host(GenomeWithIds({1, 1}));
  UndoManager history(host);
  std::vector<std::unique_ptr<Command>> edits;
  // All three edits are prepared while the gene exists and submitted after it is deleted. The
  // remaining gene has the same type, subtype and ID, so a search by these would hit the wrong
  // gene; the commands must go by identity.
  edits.push_back(DialogTransaction::Begin(host, *host.GetGenome()->GetGene(1)));
  edits.push_back(std::make_unique<RenameGeneCommand>(host, 1, "name"));
  edits.push_back(std::make_unique<ChangeIDCommand>(host, 1, 2, true));
  history.Submit(std::make_unique<DeleteGeneCommand>(host, 1));
  for (auto& edit : edits) EXPECT_FALSE(history.Submit(std::move(edit)));
  EXPECT_THAT(host.errors, testing::Each("The gene is no longer in the genome."));
  EXPECT_THAT(IdsOf(*host.GetGenome()), ElementsAre(1));  // the other one looks the same
  // The deletion is still the latest step, so the refused edits did not enter the history.
  EXPECT_EQ(history.GetUndoName(), "Delete Gene 1.0.1");
}

TEST(Commands, UnsubmittedDialogEditsHaveNoEffect) {
  FakeEditHost host(GenomeBuilder(3).AddBlank(2, 4).Build());
  const State before = StateOf(*host.GetGenome());
  {
    // The transaction works on a gene and texts of its own. Dropping it without a submit must
    // leave the genome alone.
    const auto edit = DialogTransaction::Begin(host, *host.GetGenome()->GetGene(0));
    dynamic_cast<GaitGene&>(edit->GetGene()).poses[0] = 9;
    edit->caption = "Walk";
  }
  EXPECT_EQ(StateOf(*host.GetGenome()), before);
  // A gene that belongs to no genome can't be edited this way; Begin answers with null.
  EXPECT_EQ(DialogTransaction::Begin(host, *CreateGene(2, 4)), nullptr);
}

TEST(Commands, BatchTellsListenersOnce) {
  FakeEditHost host(LoadSampleGenome("sample-c3.gen"));
  int calls = 0;
  host.GetGenome()->AddChangeListener([&](Genome::ChangeType, std::uint64_t index) {
    ++calls;
    // A batch touches many positions, so listeners get the value for the whole genome instead of
    // one index.
    EXPECT_EQ(index, Genome::kWholeGenome);
  });
  UndoManager history(host);
  auto batch = std::make_unique<BatchGeneCommand>("Delete Multiple Genes", BatchGeneCommand::Kind::Delete);
  // Counts down from 499 to 100, which makes 400 deletions from back to front. None of them shifts
  // a position that a later one names.
  for (std::size_t position = 500; position-- > 100;)
    batch->Add(std::make_unique<DeleteGeneCommand>(host, position));
  history.Submit(std::move(batch));
  EXPECT_EQ(calls, 1);
  EXPECT_THAT(host.selected, ElementsAre());
  history.Undo();
  EXPECT_EQ(calls, 2);
  EXPECT_EQ(host.selected.size(), 400u);
  // Although the genes were deleted from the back, the restored selection starts with the lowest
  // position.
  EXPECT_EQ(host.selected.front(), 100u);
}

TEST(UndoManager, KeepsTheLatestAndWhatArrivesMeanwhile) {
  FakeEditHost host(GenomeWithIds({1}));
  UndoManager history(host);
  // Of 205 renames the history keeps the last 200. Undoing them all leads back to the fifth one,
  // whose caption is "4".
  for (int i = 0; i < 205; ++i)
    history.Submit(std::make_unique<RenameGeneCommand>(host, 0, std::to_string(i)));
  int undone = 0;
  while (history.Undo()) ++undone;
  EXPECT_EQ(undone, 200);
  EXPECT_EQ(host.GetGenome()->GetGeneCaption(1, 0, 1), "4");

  // A listener that answers a change with a change of its own.
  bool answered = false;
  host.GetGenome()->AddChangeListener([&](Genome::ChangeType, std::uint64_t) {
    // The listener runs in the middle of a change, when an undo must be refused. A command
    // submitted there is carried out too, after the current one. The flag stops the listener from
    // answering its own answer without end.
    EXPECT_FALSE(history.Undo());
    if (!std::exchange(answered, true))
      history.Submit(std::make_unique<EditGeneNotesCommand>(host, 0, "answer"));
  });
  history.Submit(std::make_unique<RenameGeneCommand>(host, 0, "question"));
  // The answer lies on top of the question in the history, so two undos are needed to return to
  // "4".
  EXPECT_EQ(history.GetUndoName(), "Edit Notes of Gene 1.0.1");
  EXPECT_FALSE(history.CanRedo());
  history.Undo();
  history.Undo();
  EXPECT_EQ(host.GetGenome()->GetGeneCaption(1, 0, 1), "4");
}
