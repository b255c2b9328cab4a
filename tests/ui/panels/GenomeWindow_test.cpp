/*
 * Checks the life of windows that belong to a genome: when they are told of changes, that there is
 * one of each type for a host, and when they close. Small window types count their change calls,
 * and the tests let pending events run before they read the counter, since several changes are
 * reported together.
 */
#include "ui/panels/GenomeWindow.h"

#include <wx/uiaction.h>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"

namespace {

// The second parameter sets whether the window outlives the loss of its genome or closes with it.
template <typename Base, bool kFollows = false>
struct CountingWindow : GenomeWindow<Base> {
  explicit CountingWindow(PanelHost* host) : GenomeWindow<Base>(host, wxS("Window")) {}
  bool FollowsHost() const override { return kFollows; }
  void OnGenomeChanged() override { ++changes; }
  int changes = 0;
};
using Dialog = CountingWindow<wxDialog>;
using Frame = CountingWindow<wxFrame>;
using Follower = CountingWindow<wxFrame, true>;

struct GenomeWindowTest : testing::Test {
  FakeHost host{GenomeBuilder(3).AddBlank(2, 1).AddBlank(2, 6).Build()};
  Genome& genome = *host.genome;
};

}  // namespace

// Two changes made before events are handled give one call. A hidden window gets none, but showing
// it again delivers what it missed, so the counter goes from 1 to 2.
TEST_F(GenomeWindowTest, HearsOnceOfAllChangesWhileItIsShown) {
  auto& window = ShowGenomeWindow<Frame>(host);
  ASSERT_TRUE(WaitFor([&] { return window.IsActive(); }));
  genome.SwapGenes(0, 1);
  genome.NotifyChanged(0);
  Settle();
  EXPECT_EQ(window.changes, 1);

  window.Hide();
  genome.NotifyChanged(0);
  Settle();
  EXPECT_EQ(window.changes, 1);
  window.Show();
  EXPECT_TRUE(WaitFor([&] { return window.changes == 2; }));
}

// Windows are told apart by their type and their host: a second request returns the frame already
// there, and another host finds none.
TEST_F(GenomeWindowTest, ThereIsOneOfAKind) {
  auto& frame = ShowGenomeWindow<Frame>(host);
  auto& dialog = ShowGenomeWindow<Dialog>(host);
  EXPECT_EQ(&ShowGenomeWindow<Frame>(host), &frame);
  dialog.Close();
  EXPECT_EQ(FindGenomeWindow<Dialog>(&host), nullptr);
  FakeHost other(GenomeBuilder(3).AddBlank(2, 1).Build());
  EXPECT_EQ(FindGenomeWindow<Frame>(&other), nullptr);
}

TEST_F(GenomeWindowTest, ClosesWithItsGenomeOrFollowsTheMainWindow) {
  ShowGenomeWindow<Frame>(host).SetGenome(nullptr);
  EXPECT_EQ(FindGenomeWindow<Frame>(&host), nullptr);

  auto& follower = ShowGenomeWindow<Follower>(host);
  const auto next = GenomeBuilder(3).AddBlank(2, 1).Build();
  // A follower stays open both without a genome and with a new one, and hears once of each switch.
  for (Genome* shown : {static_cast<Genome*>(nullptr), next.get()}) {
    const int before = follower.changes;
    follower.SetGenome(shown);
    Settle();
    EXPECT_EQ(follower.changes, before + 1);
    EXPECT_EQ(follower.GetGenome(), shown);
  }
  // A top-level window is deleted only later, when events are handled, so the reference can still
  // be read on the next line.
  follower.Destroy();
  EXPECT_EQ(follower.GetGenome(), nullptr);
}

TEST_F(GenomeWindowTest, ClosesOnEscapeAndControlW) {
  for (const auto& [key, modifiers] : {std::pair{int{WXK_ESCAPE}, int{wxMOD_NONE}}, {'W', wxMOD_CONTROL}}) {
    // With the focus on a button the key arrives at a child, so the window has to catch it from
    // there. Each round opens a new window, as the one before was closed.
    auto& window = ShowGenomeWindow<Frame>(host);
    (new wxButton(&window, wxID_ANY, wxS("Button")))->SetFocus();
    ASSERT_TRUE(WaitFor([&] { return window.IsActive(); }));
    wxUIActionSimulator().Char(key, modifiers);
    EXPECT_TRUE(WaitFor([&] { return !FindGenomeWindow<Frame>(&host); }));
  }
}
