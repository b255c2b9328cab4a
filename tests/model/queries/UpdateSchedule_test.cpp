/*
 * Checks how a chosen place in the brain's update order turns into update times. A schedule is
 * loaded from a gene, may be given another place, and is then applied, which can renumber other
 * genes too. A place is relative to another gene instead of being a time, so a choice holds while
 * other edits move the genes.
 */
#include "model/queries/UpdateSchedule.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/BrainTractGene.h"

namespace {

using Place = UpdateSchedule::Place;

// Lobes aaaa, bbbb, cccc at 1, 2 and 3 and a tract without lobes, alone at 4.
struct Brain {
  Brain() {
    int time = 0;
    for (const char* id : {"aaaa", "bbbb", "cccc"}) genome.AddLobe(id, 0).update_at_time = ++time;
    genome.Add<BrainTractGene>([](BrainTractGene& tract) {
      tract.src_lobe_id = tract.dst_lobe_id = "    ";
      tract.update_at_time = 4;
    });
  }
  Gene& operator[](std::size_t position) { return *genome.GetGene(position); }
  void MoveLobe(std::size_t position, const Place& place) {
    UpdateSchedule other;
    other.Load((*this)[position], genome.GetGenes());
    other.SetPlace(place);
    EXPECT_EQ(other.Apply((*this)[position], genome.GetGenes()), UpdateSchedule::Result::Done);
  }
  // In gene order, not by time. A gene that is neither lobe nor tract makes the reference cast
  // throw.
  std::vector<int> GetTimes() const {
    std::vector<int> times;
    for (const Gene* gene : genome.GetGenes()) {
      const auto* lobe = dynamic_cast<const BrainLobeGene*>(gene);
      times.push_back(lobe ? static_cast<int>(lobe->update_at_time)
                           : dynamic_cast<const BrainTractGene&>(*gene).update_at_time);
    }
    return times;
  }

  TestGenome genome{3};
};

TEST(UpdateSchedule, KeepsWhatTheUserHasChosen) {
  for (const bool hearsOfChanges : {true, false}) {
    Brain brain;
    UpdateSchedule schedule;
    schedule.Load(brain[1], brain.genome.GetGenes());
    EXPECT_EQ(schedule.GetPlace(), (Place{true, JustAfter, 0}));
    schedule.SetPlace({true, With, 0});  // aaaa
    // cccc goes to 1, which pushes aaaa to 2 and bbbb to 3.
    brain.MoveLobe(2, {true, JustBefore, 0});
    EXPECT_THAT(brain.GetTimes(), testing::ElementsAre(2, 3, 1, 4));
    if (hearsOfChanges) schedule.Load(brain[1], brain.genome.GetGenes());
    // bbbb joins aaaa at its new time, 2, not at the 1 it had when the place was chosen. Slot 3 is
    // then empty, so the tract moves from 4 to 3.
    EXPECT_EQ(schedule.Apply(brain[1], brain.genome.GetGenes()), UpdateSchedule::Result::Done);
    EXPECT_THAT(brain.GetTimes(), testing::ElementsAre(2, 2, 1, 3));

    // Without a choice it shows where the gene has gone.
    schedule.Load(brain[1], brain.genome.GetGenes());
    EXPECT_FALSE(schedule.IsChanged());
    brain.MoveLobe(1, {false, With, 0});
    schedule.Load(brain[1], brain.genome.GetGenes());
    // A place whose first field is false reads back as the default Place.
    EXPECT_EQ(schedule.GetPlace(), Place());
  }
}

TEST(UpdateSchedule, LeavesTheOrderAloneUnlessTheUserChangesIt) {
  Brain brain;
  UpdateSchedule schedule;
  schedule.Load(brain[3], brain.genome.GetGenes());
  EXPECT_EQ(schedule.Apply(brain[3], brain.genome.GetGenes()), UpdateSchedule::Result::Done);
  EXPECT_THAT(brain.GetTimes(), testing::ElementsAre(1, 2, 3, 4));

  // The tract's lobe names are blank, so giving it a place fails and leaves it at time 0.
  schedule.SetPlace({true, With, 0});
  EXPECT_EQ(schedule.Apply(brain[3], brain.genome.GetGenes()), UpdateSchedule::Result::MissingLobe);
  EXPECT_THAT(brain.GetTimes(), testing::ElementsAre(1, 2, 3, 0));

  // A time of 65535 can't move up to make room, so Apply refuses and changes no time.
  dynamic_cast<BrainLobeGene&>(brain[2]).update_at_time = 65535;
  dynamic_cast<BrainLobeGene&>(brain[0]).update_at_time = 0;
  schedule.Load(brain[0], brain.genome.GetGenes());
  schedule.SetPlace({true, JustBefore, 0});
  EXPECT_EQ(schedule.Apply(brain[0], brain.genome.GetGenes()), UpdateSchedule::Result::PastLastSlot);
  EXPECT_THAT(brain.GetTimes(), testing::ElementsAre(0, 2, 65535, 0));
}

}  // namespace
