/*
 * Drives real main windows on sample genomes and checks that editors, menus, titles and pages keep
 * up with the genome. A fixture opens the window, waits until its genome has been loaded and
 * closes it afterwards. The tests then change the genome through the undo manager, menu commands,
 * another load or key presses, and compare what the window shows with values worked out from the
 * model. Because part of the work happens in later events, checks usually come after Settle or
 * WaitFor.
 */
#include <wx/menu.h>
#include <wx/uiaction.h>

#include "app/MainWindow.h"
#include "model/genes/PigmentGene.h"
#include "support/RandomEdits.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/analysis/ComparisonWindow.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/settings/Commands.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

// What a main window shows of its genome while that changes.

namespace {

struct FollowingTest : testing::Test {
  const TempFolder folder;
  TestPreferences preferences;
  // Null before Open and again once a test has destroyed the window itself; the destructor relies
  // on that to avoid destroying it twice.
  MainWindow* window = nullptr;

  FollowingTest() {
    ::setenv("XDG_STATE_HOME", (folder / "").c_str(), 1);
    preferences.showMutationReportAfterLoad = false;
  }
  // Destroy on a top-level window only schedules the deletion, so the events have to run once more
  // while the fixture's folder and preferences still exist.
  ~FollowingTest() override {
    if (window) window->Destroy();
    Settle();
  }
  void Open(const char* sample) {
    window = MainWindow::Create(ToWx(SamplePath(sample)), true);
    ASSERT_TRUE(WaitFor([this] { return window->GetGenome() != nullptr; }));
  }
};

class CountingPage : public BasePanel {
 public:
  using BasePanel::BasePanel;
  void RefreshDisplay() override { ++drawings; }
  // Lets pending events run first, so that postponed drawings are counted too, then resets the
  // counter for the next change.
  int TakeDrawings() {
    Settle();
    return std::exchange(drawings, 0);
  }
  int drawings = 0;
};

// Builds the expected title afresh from the gene's id and the current genome, so an editor that
// kept old texts differs from it.
wxString MakeTitle(MainWindow& window, const Gene& gene) {
  DialogContext context;
  context.mainWindow = &window;
  context.expectedGenomeId = window.GetGenome()->GetGenomeId();
  context.geneId = gene.uniqueId;
  context.UpdateTexts();
  return BuildDialogTitle(context, wxString());
}

// Compares each open editor with its gene and its entry in the Genes menu. An ASSERT in here
// leaves just this function, which is why callers check HasFailure afterwards.
void ExpectEditorsToFollow(MainWindow& window) {
  const wxMenu& menu = *window.GetMenuBar()->GetMenu(window.GetMenuBar()->FindMenu(wxS("Genes")));
  std::vector<wxString> entries;
  for (const wxMenuItem* item : menu.GetMenuItems()) entries.push_back(item->GetItemLabelText());
  const std::vector<BaseGeneDialog*> editors = window.GetGeneDialogs().GetDialogs();
  EXPECT_EQ(entries.size(), editors.size() + 2);  // below "Close All" and a line
  for (std::size_t i = 0; i < editors.size(); ++i) {
    const Gene* gene = editors[i]->GetGene();
    ASSERT_TRUE(gene);
    EXPECT_EQ(editors[i]->GetTitle(), MakeTitle(window, *gene));
    const int position = window.GetGenome()->IndexOf(gene);
    // Entries stand in the order of the editors, after the two fixed ones: editor 0 belongs to
    // entry 2. The number is the gene's present position, so it has to change when a gene before
    // it is inserted, removed or moved.
    EXPECT_TRUE(entries.at(i + 2).StartsWith(wxString::Format(wxS("(#%d) "), position))) << entries.at(i + 2);
    if (const auto* pigment = dynamic_cast<const PigmentGene*>(gene)) {
      constexpr int kAmount = 1002;
      // The cast to the common text interface accepts a plain text field as well as a combo box,
      // and throws for any other control.
      const auto& amount = dynamic_cast<wxTextEntry&>(*editors[i]->FindWindow(kAmount));
      EXPECT_EQ(amount.GetValue(), wxString::Format(wxS("%d"), pigment->amount));
    }
  }
}

TEST_F(FollowingTest, EditorsMenusAndTitlesFollowAnyCommand) {
  Open("sample-c3.gen");
  RandomEdits edits(*window, 1, false);
  int steps = 0;
  const auto openEditors = [this] {
    // Stops opening at 12 editors. It is called again before each round and before the undo phase,
    // so editors that went away in between can be replaced.
    for (const Gene* gene : window->GetGenome()->GetGenesOfType(2))
      if (HasGeneEditor(gene->type, gene->subtype) && window->GetGeneDialogs().GetDialogs().size() < 12)
        OpenGeneEditor(*window, gene);
  };
  for (int round = 0; round < 4; ++round) {
    openEditors();
    for (int i = 0; i < 25; ++i, ++steps) {
      ASSERT_TRUE(window->GetUndoManager().Submit(edits.Next()));
      ExpectEditorsToFollow(*window);
      ASSERT_FALSE(HasFailure()) << window->GetUndoManager().GetUndoName();
    }
    EXPECT_TRUE(window->GetTitle().EndsWith(wxS("*")));
  }
  openEditors();
  // Four rounds of 25 commands leave steps at 100, so this loop takes back exactly what was
  // submitted, checking the editors on the way back too.
  while (steps-- > 0) {
    // Read before the undo, since afterwards the name would belong to the command before it.
    const std::string command = window->GetUndoManager().GetUndoName();
    ASSERT_TRUE(window->GetUndoManager().Undo());
    ExpectEditorsToFollow(*window);
    ASSERT_FALSE(HasFailure()) << "undo of " << command;
  }
}

TEST_F(FollowingTest, AnAcceptedMutationIsOneStepForAllWindows) {
  Open("sample-c3.gen");
  window->ShowGeneEditorPage();
  for (const int command : {int{CommandId::ShowChromosomeMap}, int{CommandId::CrossoverCheck}})
    Send(*window, wxEVT_MENU, command);
  MainWindow::OfferToOtherWindows();
  // Compares the open window with the file it was loaded from, so one more window depends on the
  // genome while it mutates.
  ShowComparison({.kind = PartnerSource::Kind::Window, .windowNumber = window->GetWindowNumber()},
                 {.kind = PartnerSource::Kind::File, .file = {SamplePath("sample-c3.gen"), {}}});
  // wxWidgets appends new top-level windows to this list, so the comparison is the last one only
  // until another window opens. It is kept because the test has to destroy it itself.
  wxWindow* comparison = wxTopLevelWindows.GetLast()->GetData();
  Settle();
  const Genome& genome = *window->GetGenome();
  // These are copies, while genome is a reference to the live object, so the checks below compare
  // the state before the mutation with the same genome after it.
  const Bytes before = genome.GetGenomeBytes();
  const GeneAnnotationManager captions = genome.captions;
  const SVRuleNotesManager ruleNotes = genome.ruleNotes;

  // Answers for two dialogs in turn: the first is confirmed with OK, in the second the accept
  // button is pressed.
  Answers answers{Answers::Press(wxID_OK), Answers::Operate([](wxDialog& dialog) {
                    constexpr int kAccept = 6001;
                    Send(*dialog.FindWindow(kAccept), wxEVT_BUTTON, kAccept);
                  })};
  Send(*window, wxEVT_MENU, CommandId::MutateGenome);
  Settle();
  EXPECT_NE(genome.GetGenomeBytes(), before);
  window->GetUndoManager().Undo();
  Settle();
  // If any window had added a step of its own, a single undo would leave something to take back
  // here.
  EXPECT_FALSE(window->GetUndoManager().CanUndo());
  EXPECT_EQ(genome.GetGenomeBytes(), before);
  EXPECT_EQ(genome.captions, captions);
  EXPECT_EQ(genome.ruleNotes, ruleNotes);
  comparison->Destroy();
}

TEST_F(FollowingTest, APageIsDrawnOnceForEachChangeAndNeverWhileItIsHidden) {
  Open("sample-c1.gen");
  auto* book = FindChild<PageBook>(*window);
  auto* page = new CountingPage(book);
  book->AddPanel(PageId::Export, page);
  book->ApplyPanelLayout(3);  // again, with the new page
  // The page joined the book after the genome was loaded, so it is given the genome by hand.
  page->SetGenome(window->GetGenome());
  UndoManager& history = window->GetUndoManager();
  // The order matters: the undo and redo at the end act on the batch just before them, and the
  // second pass starts from the genome the first one left.
  const std::function<void()> changes[] = {
      [&] { window->GetGenome()->NotifyChanged(0); },
      [&] { history.Submit(std::make_unique<DeleteGeneCommand>(*window, 5)); },
      [&] { history.Submit(std::make_unique<RenameGeneCommand>(*window, 5, "name")); },
      [&] {
        auto batch = std::make_unique<BatchGeneCommand>("Delete Multiple Genes");
        // From the back, so that deleting 9 leaves 7 and 5 in place; the other way round, deleting
        // 5 would shift them to 6 and 8. The three deletions together may cause one drawing.
        for (const std::size_t position : {9, 7, 5})
          batch->Add(std::make_unique<DeleteGeneCommand>(*window, position));
        history.Submit(std::move(batch));
      },
      [&] { history.Undo(); },
      [&] { history.Redo(); },
  };
  for (const bool isShown : {true, false}) {
    book->ShowPage(isShown ? PageId::Export : PageId::GeneEditor);
    // Throws away drawings caused by switching pages, so that the count starts at zero for the
    // first change.
    page->TakeDrawings();
    for (const auto& change : changes) {
      change();
      if (isShown) book->ShowPage(PageId::Export);  // an inserted or selected gene may show the list
      EXPECT_EQ(page->TakeDrawings(), isShown ? 1 : 0) << &change - changes;
    }
  }
  // Six changes went by while the page was hidden; showing it makes up for them with one drawing.
  book->ShowPage(PageId::Export);
  EXPECT_EQ(page->TakeDrawings(), 1);
}

TEST_F(FollowingTest, AWindowMayCloseBeforeThePagesOfItsNextGenomeAreDrawn) {
  for (const PageId page : {PageId::Genotype, PageId::Brain, PageId::OrganView, PageId::Biochemistry}) {
    Open("sample-c3.gen");
    FindChild<PageBook>(*window)->ShowPage(page);
    const Genome* old = window->GetGenome();
    window->OpenFile(ToWx(SamplePath("sample-c2.gen")), true, wxString());
    ASSERT_TRUE(WaitFor([&] { return window->GetGenome() && window->GetGenome() != old; }));
    window->SetSize(900, 600);
    // Destroyed with no Settle after the new genome arrived, so work queued for its pages meets a
    // closing window. The exchange clears the pointer for the next Open and for the fixture.
    std::exchange(window, nullptr)->Destroy();
    Settle();
  }
}

TEST_F(FollowingTest, KeysTurnThePagesWhateverHasTheFocus) {
  Open("sample-c3.gen");
  auto& book = *FindChild<PageBook>(*window);
  book.ShowPage(PageId::Cover);
  window->Raise();
  // A list uses Page Down for its own scrolling, which makes it a hard case for a key that should
  // turn the page.
  FindChild<DarkModeListCtrl>(*book.GetCurrentPanel())->SetFocus();
  // The simulator sends keys to whatever has the focus on the desktop, so the window must be
  // active before the first one.
  ASSERT_TRUE(WaitFor([&] { return window->IsActive() && wxWindow::FindFocus(); }));
  for (const PageId page : {PageId::Genotype, PageId::Brain, PageId::GeneEditor, PageId::OrganView}) {
    wxUIActionSimulator().Char(WXK_PAGEDOWN, wxMOD_CONTROL);
    // Waiting after each key keeps the next press from arriving before the page has turned.
    EXPECT_TRUE(WaitFor([&] { return book.IsCurrent(page); }));
  }
}

}  // namespace
