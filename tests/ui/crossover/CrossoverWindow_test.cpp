#include "ui/analysis/CrossoverWindow.h"

#include <gmock/gmock.h>
#include <wx/button.h>
#include <wx/uiaction.h>

#include "support/CrossoverPair.h"
#include "support/FakeHost.h"
#include "support/TestPreferences.h"
#include "support/files.h"
#include "support/gui_test.h"
#include "ui/analysis/CrossoverDiagram.h"
#include "ui/analysis/CrossoverFolderDialog.h"
#include "ui/analysis/LinkPanel.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/panels/MainWindows.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/WrappedTextPanel.h"
#include "undo/commands/MoveGeneCommand.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

constexpr const char* kSimulating = "Simulating offspring...";

std::string TextOf(const WrappedTextPanel& panel) {
  wxString text;
  for (const auto& line : panel.GetLines()) text += (text.empty() ? wxS("") : wxS(" ")) + line.text;
  return text.utf8_string();
}

std::vector<std::string> RowOf(const DarkModeListCtrl& list, long row) {
  std::vector<std::string> cells;
  for (int column = 0; column < list.GetColumnCount(); ++column)
    cells.push_back(list.GetItemText(row, column).utf8_string());
  return cells;
}

void Press(wxWindow& window, const wxString& label) {
  auto* button = wxWindow::FindWindowByLabel(label, &window);
  ASSERT_TRUE(button && button->IsEnabled()) << label;
  Send(*button, wxEVT_BUTTON, button->GetId());
}

struct CrossoverWindowTest : testing::Test {
  TestPreferences preferences;
  TempFolder folder;
  FakeHost host{ParseTestGenome(GenomeWithIds(kSixty))};
  GeneDialogManager dialogs{host};
  const PartnerSource partner{PartnerSource::Kind::File,
                              {Write("partner.gen", GenomeWithIds(SixtyWithOneMoved())), {}}};

  CrossoverWindowTest() {
    host.geneDialogs = &dialogs;
    SetMainWindows(
        {[this] { return std::vector<PanelHost*>{&host}; }, [this]() -> PanelHost& { return host; }});
  }
  ~CrossoverWindowTest() override {
    host.DestroyChildren();
    SetMainWindows({});
  }

  std::string Write(const std::string& name, const Bytes& bytes) {
    WriteBytes(folder / name, bytes);
    return folder / name;
  }
  CrossoverWindow& Open(const PartnerSource& other) {
    ShowCrossoverWindow(host, other);
    return *FindGenomeWindow<CrossoverWindow>(&host);
  }
  static std::string SummaryNow(CrossoverWindow& window) {
    return TextOf(*FindChild<WrappedTextPanel>(window));
  }
  // On a busy machine any simulation may be left to the thread.
  static std::string Summary(CrossoverWindow& window) {
    EXPECT_TRUE(WaitFor([&] { return SummaryNow(window) != kSimulating; }, std::chrono::seconds(60)));
    return SummaryNow(window);
  }
  static DarkModeListCtrl& Links(CrossoverWindow& window) { return *FindChild<DarkModeListCtrl>(window); }
};

}  // namespace

TEST_F(CrossoverWindowTest, FollowsTheGenomeThroughAnEditAndItsUndo) {
  CrossoverWindow& window = Open(partner);
  const std::string before = Summary(window);
  EXPECT_THAT(before,
              StartsWith("33.8% of simulated offspring had missing shared genes or extra copies. 1.0% "
                         "affected 10 or more genes. 1 matching gene is out of order."));
  ASSERT_EQ(Links(window).GetItemCount(), 1);
  const auto row = RowOf(Links(window), 0);
  EXPECT_THAT(row,
              ElementsAre("050 Receptor", "050 Receptor", "#50", "#20", "Extra 30", "Skip 30", "34.14%"));

  // The moved gene comes to where the partner has it.
  host.undo.Submit(MoveGeneCommand::ToPosition(host, {50}, 20, false));
  EXPECT_TRUE(WaitFor([&] { return Links(window).GetItemCount() == 0; }));
  // Meanwhile the old summary stays, so that it doesn't flicker.
  EXPECT_TRUE(WaitFor([&] {
    return SummaryNow(window).find("Gene order causes no skipped genes or extra copies") != std::string::npos;
  }));
  host.undo.Undo();
  EXPECT_TRUE(WaitFor([&] { return Links(window).GetItemCount() == 1 && SummaryNow(window) == before; }));
  EXPECT_EQ(RowOf(Links(window), 0), row);
}

TEST_F(CrossoverWindowTest, ShowsTheNextGenomeOfItsMainWindow) {
  CrossoverWindow& window = Open(partner);
  host.genome->NotifyChanged(3);  // a check is due
  window.SetGenome(nullptr);
  host.genome.reset();
  Settle();
  EXPECT_EQ(Summary(window), "This window has no genome to check.");
  host.genome = ParseTestGenome(GenomeWithIds({1, 2, 3}, 1));
  window.SetGenome(host.genome.get());
  Settle();
  EXPECT_EQ(
      Summary(window),
      "This genome is from Creatures 1; the partner is from Creatures 3. Choose two genomes from the same "
      "game.");
}

// Genes that offspring collect in thousands: the figures come later, the selection stays.
TEST_F(CrossoverWindowTest, LeavesSlowSimulationsToAThread) {
  std::vector<int> ids;
  for (int i = 0; i < 2'400; ++i) ids.push_back(i % 2 == 0 ? 0 : 1 + i / 2 % 255);
  host.genome = ParseTestGenome(GenomeWithIds(ids, 1));
  std::ranges::reverse(ids);
  CrossoverWindow& window = Open({PartnerSource::Kind::File, {Write("slow.gen", GenomeWithIds(ids, 1)), {}}});
  EXPECT_EQ(SummaryNow(window), kSimulating);
  DarkModeListCtrl& links = Links(window);
  EXPECT_TRUE(links.GetItemText(0, 6).empty());
  links.SetItemState(5, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
  const int selected = FindChild<CrossoverDiagram>(window)->GetSelectedLink();
  const std::vector<std::string> row = RowOf(links, 5);
  ASSERT_TRUE(WaitFor([&] { return !links.GetItemText(0, 6).empty(); }, std::chrono::seconds(60)));
  EXPECT_THAT(Summary(window), HasSubstr("of simulated offspring"));
  EXPECT_EQ(FindChild<CrossoverDiagram>(window)->GetSelectedLink(), selected);
  const std::vector<std::string> after =
      RowOf(links, links.GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED));
  EXPECT_TRUE(std::equal(row.begin(), row.end() - 1, after.begin()));
  window.RunAnalysis(false);  // and closes while the next ones run
}

TEST_F(CrossoverWindowTest, ChecksAFolderAgainAndTakesAPartnerFromIt) {
  CrossoverWindow& window = Open({});
  EXPECT_EQ(Summary(window), "Choose a second genome to run the crossover check.");
  Write("other.gen", GenomeWithIds({1, 2}, 2));
  Write("text.gen", Hex("00 00 00 00"));
  auto* dialog = new CrossoverFolderDialog(window, wxString::FromUTF8(folder / ""));
  dialog->Show();
  dialog->Start();
  auto* list = FindChild<DarkModeListCtrl>(*dialog);
  const auto summary = [&] {
    std::string text;
    for (wxWindow* child : dialog->GetChildren())
      if (const auto* panel = dynamic_cast<WrappedTextPanel*>(child)) text = TextOf(*panel);
    return text;
  };
  for (int run = 0; run < 2; ++run) {
    ASSERT_TRUE(WaitFor([&] { return !wxWindow::FindWindowByLabel(wxS("Stop"), dialog)->IsEnabled(); }));
    EXPECT_THAT(summary(), StartsWith("Finished checking 3 files. 1 file was from another game"));
    EXPECT_THAT(RowOf(*list, 0), ElementsAre("partner.gen", "60", "1", "33.8%", "1.0%", "30"));
    if (run == 0) Press(*dialog, wxS("Check Again"));
  }
  int width = 0;  // the long reason in the last row pushes no figure out of sight
  for (int column = 0; column < list->GetColumnCount(); ++column) width += list->GetColumnWidth(column);
  EXPECT_LE(width, list->GetClientSize().x);
  wxListEvent event(wxEVT_LIST_ITEM_ACTIVATED, list->GetId());
  event.m_itemIndex = 1;  // of another game
  list->ProcessWindowEvent(event);
  EXPECT_THAT(Summary(window), StartsWith("Choose"));
  event.m_itemIndex = 0;
  list->ProcessWindowEvent(event);
  EXPECT_THAT(Summary(window), StartsWith("33.8%"));
}

TEST_F(CrossoverWindowTest, OpensThePartnersGeneUnlessItHasChanged) {
  preferences.geneCompareOpenMode = 0;
  CrossoverWindow& window = Open(partner);
  FindChild<CrossoverDiagram>(window)->onOpenGene(0, 7);
  auto* links = FindChild<LinkPanel>(window);
  links->onOpenGene(0, 8);
  EXPECT_THAT(host.wentTo, ElementsAre(7, 8));
  links->onOpenGene(1, 9);  // the host opens the file in a window
  EXPECT_THAT(host.openedFiles, ElementsAre(wxString::FromUTF8(partner.file.path)));

  Write("partner.gen", GenomeWithIds({1, 2, 3}));
  const Answers answers{Answers::Press(wxID_OK)};
  links->onOpenGene(1, 9);
  EXPECT_EQ(host.openedFiles.size(), 1u);
}

TEST_F(CrossoverWindowTest, StandsWithoutAMainWindowOnTwoFiles) {
  const std::string path = Write("own.gen", GenomeWithIds(kSixty));
  ShowCrossoverOfFiles({PartnerSource::Kind::File, {path, {}}}, partner);
  auto* window = FindGenomeWindow<CrossoverWindow>(nullptr);
  ASSERT_TRUE(window);
  EXPECT_EQ(window->GetTitle(), wxS("Crossover analysis - own.gen"));
  EXPECT_THAT(Summary(*window), StartsWith("33.8%"));
  Write("own.gen", GenomeWithIds(SixtyWithOneMoved()));
  Press(*window, wxS("Reload"));
  EXPECT_THAT(Summary(*window), HasSubstr("Gene order causes no skipped genes"));
  window->Close();
  Settle();
}

TEST_F(CrossoverWindowTest, BreedsOneOffspringGeneByGene) {
  CrossoverWindow& window = Open(partner);
  auto* diagram = FindChild<CrossoverDiagram>(window);
  Press(window, wxS("Breed"));
  EXPECT_TRUE(diagram->GetPlayback().IsRunning());
  ASSERT_TRUE(WaitFor([&] { return !diagram->GetPlayback().IsRunning(); }));
  EXPECT_GE(diagram->GetPlayback().GetGenes().size(), 30u);
}

TEST_F(CrossoverWindowTest, SelectsTheLinkUnderThePointer) {
  CrossoverWindow& window = Open(partner);
  auto* diagram = FindChild<CrossoverDiagram>(window);
  ASSERT_TRUE(WaitFor([&] { return window.IsActive(); }));
  Settle();
  const int link = diagram->GetSelectedLink();
  EXPECT_GE(link, 0);
  const wxSize size = diagram->GetClientSize();
  wxUIActionSimulator mouse;
  const auto click = [&](int x, int y) {
    mouse.MouseMove(diagram->ClientToScreen(wxPoint(x, y)));
    mouse.MouseClick();
  };
  click(size.x - 20, size.y / 3);  // nothing is there
  EXPECT_TRUE(WaitFor([&] { return diagram->GetSelectedLink() == -1; }));
  EXPECT_EQ(Links(window).GetSelectedItemCount(), 0);
  // This genome's gene 50 stands in row 51 of 61.
  const int left = 33 + diagram->GetTextExtent(wxS("This genome")).x;
  click(left + (size.x - 12 - left) * 103 / 122, 18);
  EXPECT_TRUE(WaitFor([&] { return diagram->GetSelectedLink() == link; }));
  EXPECT_THAT(host.wentTo, IsEmpty());
  EXPECT_EQ(Links(window).GetSelectedItemCount(), 1);
}
