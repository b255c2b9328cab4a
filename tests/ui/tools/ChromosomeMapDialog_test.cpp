/*
 * Checks the chromosome map with mouse events sent straight to its picture: hovering over a mark
 * shows a tooltip, and a click goes to that gene in the host. The map stays open while the genome
 * changes, so the tests remove a gene and exchange the genome under a resting mouse.
 */
#include "ui/dialogs/tools/ChromosomeMapDialog.h"

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/panels/GenomeWindow.h"

namespace {

// What the mouse does over the picture.
void Mouse(wxWindow& picture, wxEventType type, const wxPoint& point) {
  wxMouseEvent event(type);
  event.SetPosition(point);
  picture.ProcessWindowEvent(event);
}

wxWindow& FindPicture(const wxWindow& map) {
  return *FindChild<wxPanel>(map);
}

// Inside the second mark of the sample genome's map; the first one is 77 pixels higher.
const wxPoint kSecondMark(20, 89);

}  // namespace

TEST(ChromosomeMap, AMarkShowsItsGene) {
  FakeHost host(LoadSampleGenome("sample-c3.gen"));
  ShowChromosomeMap(host);
  ASSERT_EQ(GetGenomeViews(host).size(), 1u);
  wxWindow* map = host.GetChildren().front();
  wxWindow& picture = FindPicture(*map);
  Mouse(picture, wxEVT_LEFT_DOWN, wxPoint(100, 100));
  EXPECT_TRUE(host.wentTo.empty());

  Mouse(picture, wxEVT_MOTION, kSecondMark);
  EXPECT_FALSE(picture.GetToolTipText().empty());
  host.genome->RemoveGene(0);  // the picture follows
  Settle();
  EXPECT_TRUE(picture.GetToolTipText().empty());
  // With gene 0 gone the second gene is drawn in the first place: (20, 89) becomes (20, 12).
  Mouse(picture, wxEVT_LEFT_DOWN, kSecondMark - wxPoint(0, 77));
  EXPECT_EQ(host.wentTo, std::vector<std::size_t>{0});
  EXPECT_TRUE(GetGenomeViews(host).empty());
}

TEST(ChromosomeMap, FollowsToAnotherGenomeWhileTheMouseRestsOnAMark) {
  FakeHost host(LoadSampleGenome("sample-c3.gen"));
  ShowChromosomeMap(host);
  GenomeView& map = *GetGenomeViews(host).front();
  wxWindow& picture = FindPicture(*host.GetChildren().front());
  Mouse(picture, wxEVT_MOTION, kSecondMark);
  // Detached first, because the next assignment destroys the genome whose mark is still under the
  // mouse.
  map.SetGenome(nullptr);
  host.genome = GenomeBuilder(3).AddBlank(2, 1).Build();
  Mouse(picture, wxEVT_LEFT_DOWN, kSecondMark);
  Mouse(picture, wxEVT_MOTION, wxPoint(0, 0));
  map.SetGenome(host.genome.get());
  Mouse(picture, wxEVT_MOTION, kSecondMark);
  Settle();
  Mouse(picture, wxEVT_LEFT_DOWN, kSecondMark);
  // Neither click counts: the first finds no genome, the second a genome with one gene and no
  // second mark.
  EXPECT_TRUE(host.wentTo.empty());
}

TEST(ChromosomeMap, NeedsGenes) {
  FakeHost host;
  Answers answers{Answers::Press(wxID_OK)};
  ShowChromosomeMap(host);
  EXPECT_TRUE(GetGenomeViews(host).empty());
}
