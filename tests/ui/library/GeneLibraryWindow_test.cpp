/*
 * Drives the gene library window as a user would: genes go from a host window into a stored
 * snippet, and from there into another genome. Events are sent straight to controls, dialogs are
 * answered by Answers objects that are set up beforehand, and the outcome is read from the rows,
 * the genome or the library itself. The fixture's hosts list decides which main windows the
 * library can see, so most of these tests fill it before they open the window.
 */
#include "ui/library/GeneLibraryWindow.h"

#include <gmock/gmock.h>
#include <wx/notebook.h>
#include <wx/srchctrl.h>
#include <wx/tglbtn.h>

#include <chrono>

#include "LibraryHost.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/BrainTractGene.h"
#include "support/RealPointer.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "undo/GeneNotes.h"

using testing::ElementsAre;

namespace {

// The bytes and texts of the genes from a position on.
std::vector<std::string> DescribeGenes(const Genome& genome, std::size_t first = 0) {
  // Each gene becomes one string, so two genomes compare equal only if record bytes, caption,
  // notes and rule notes all agree. Texts are looked up by the key of the gene, not by its
  // position, which lets genes be compared across genomes where they stand elsewhere.
  std::vector<std::string> genes;
  for (; first < genome.GetGeneCount(); ++first) {
    const Gene& gene = *genome.GetGene(first);
    const Bytes bytes = GeneRecordBytes(gene, *genome.GetGameVersion());
    const GeneAnnotation texts = GetGeneTexts(genome, GeneKey::Of(gene));
    std::string text(bytes.begin(), bytes.end());
    text += "|" + texts.caption + "|" + texts.notes;
    // A rule adds one part for each of its instruction notes, empty ones too, so a note that moves
    // to another slot shows up as a difference.
    for (const SVRuleNoteRecord& record : CollectRuleNotes(genome, GeneKey::Of(gene)))
      for (const std::string& note : record.notes.instructionNotes)
        text += "|" + std::to_string(record.rule) + record.notes.generalNote + note;
    genes.push_back(text);
  }
  return genes;
}

// A tract between the two last of three lobes, and an organ.
std::unique_ptr<Genome> MakeBrain() {
  // The lobes stand at positions 0 to 2 with ids 1 to 3, and the tract at position 3 with id 4.
  // The texts below are attached by type, subtype and id, so the caption "Senses" belongs to the
  // lobe "bbbb".
  const auto lobe = [](const std::string& id) { return Hex("'" + id); };
  auto genome = GenomeBuilder(3)
                    .AddFilled(0, 0, lobe("aaaa"), {.id = 1})
                    .AddFilled(0, 0, lobe("bbbb"), {.id = 2})
                    .AddFilled(0, 0, lobe("cccc"), {.id = 3})
                    .AddBlank(0, 2, {.id = 4})
                    .Build();
  auto& tract = dynamic_cast<BrainTractGene&>(*genome->GetGene(3));
  tract.src_lobe_id = "bbbb";
  tract.dst_lobe_id = "cccc";
  genome->captions.SetAnnotation(0, 0, 2, "Senses", "Keep\nthis");
  genome->captions.SetAnnotation(0, 2, 4, "From b to c", "");
  SVNoteStruct notes;
  notes.generalNote = "once a tick";
  // The note sits in slot 15 with the slots before it empty, so a copy that stopped at the first
  // empty slot would lose it.
  notes.instructionNotes[15] = "last";
  genome->ruleNotes.SetNotes(0, 0, 3, 1, notes);
  return genome;
}

}  // namespace

TEST_F(GeneLibraryTest, CarriesGenesWithAllTheyNeedIntoAnotherGenome) {
  LibraryHost from(1, MakeBrain()), to(2, MakeLetters("X"));
  // The dialog that asks for a genome is expected to show only "[1] from", without the part of the
  // title before the bracket.
  from.SetTitle(wxS("Orvane - [1] from"));
  hosts = {&from, &to};
  {
    // Only the tract is chosen. The first answer accepts the offer to take along what it needs,
    // the second names the snippet.
    Answers answers{Answers::Press(wxID_YES), Name(wxS("Senses"))};
    AddGenesToLibrary(from, {3});
  }
  Settle();
  ASSERT_THAT(GetRows(), ElementsAre("Senses"));
  const auto genes = DescribeGenes(*from.genome, 1);  // the first lobe isn't needed
  // Insertion at the end leaves the gene X at position 0, so what arrives can be compared from
  // position 1 on.
  Preferences::Get()->pasteNonDuplicateAction = InsertionPlace::AtEnd;
  const auto before = DescribeGenes(*to.genome);
  {
    Answers answers{[](wxDialog& dialog) {
      EXPECT_EQ(FindChild<wxListBox>(dialog)->GetString(0), wxS("[1] from"));
      // Index 1 is the second window listed, the one numbered 2.
      dynamic_cast<wxSingleChoiceDialog&>(dialog).SetSelection(1);
      return wxID_OK;
    }};
    Send(GetWindow(), wxEVT_BUTTON, LibraryCommand::Insert);
  }
  EXPECT_EQ(DescribeGenes(*to.genome, 1), genes);
  // A single undo has to take back the genes and all of their texts, after which the history is
  // empty.
  to.undo.Undo();
  EXPECT_EQ(DescribeGenes(*to.genome), before);
  EXPECT_FALSE(to.undo.CanUndo());
}

TEST_F(GeneLibraryTest, KeepsTheOrderOfTheGenome) {
  LibraryHost host(1, MakeLetters("ABCD"));
  hosts = {&host};
  Open(host);
  const auto getOrder = [&](const std::string& name) {
    // The captions of the stored genes are joined in the order of the snippet. MakeLetters names
    // its genes by letter, so the string shows the order directly.
    library.Refresh();
    std::string order;
    for (const SnippetEntryPtr& entry : library.Search(name, "")) {
      const auto snippet = library.LoadSnippet(*entry);
      for (const SnippetCaption& texts : snippet->captions) order += texts.caption;
    }
    return order;
  };
  {
    Answers answers{Name(wxS("chosen")), Name(wxS("dropped"))};
    // Positions 3, 0, 2 are D, A, C in the order of choice, yet the snippet must hold "ACD". The
    // dropped positions 2, 1 must likewise give "BC".
    AddGenesToLibrary(host, {3, 0, 2});
    GetWindow().CreateSnippetFromDroppedGenes(
        std::make_shared<ClipboardGeneData>(ClipboardGeneData::Of(*host.genome, {2, 1})));
  }
  EXPECT_EQ(getOrder("chosen"), "ACD");
  EXPECT_EQ(getOrder("dropped"), "BC");
}

TEST_F(GeneLibraryTest, FiltersByTagsWithBlanks) {
  Store("Calm", {"Blue eyes", "mood"});
  Store("Wild", {"blue"});
  LibraryHost host(1, MakeLetters("A"));
  GeneLibraryWindow& window = Open(host);
  // The label has the tag in lower case, though it was stored as "Blue eyes", followed by the
  // number of snippets that have it.
  auto* button = dynamic_cast<wxToggleButton*>(wxWindow::FindWindowByLabel(wxS("blue eyes (1)"), &window));
  ASSERT_TRUE(button);
  Send(*button, wxEVT_TOGGLEBUTTON, button->GetId());
  EXPECT_TRUE(button->GetValue());
  EXPECT_THAT(GetRows(), ElementsAre("Calm"));

  // A tag in the search must match as a whole: "blue" finds Wild but not Calm, whose tag is "blue
  // eyes". The search also takes over from the tag button, which has to come up again.
  FindChild<wxSearchCtrl>(window)->SetValue(wxS("#blue"));
  EXPECT_TRUE(WaitFor([] { return GetRows() == std::vector<std::string>{"Wild"}; }));
  EXPECT_FALSE(button->GetValue());

  auto* tabs = FindChild<wxNotebook>(window);
  // The second tab has no rows here, while the third lists both snippets in spite of the search
  // for one tag.
  tabs->SetSelection(1);
  EXPECT_TRUE(GetRows().empty());
  tabs->SetSelection(2);
  EXPECT_THAT(GetRows(), ElementsAre("Calm", "Wild"));
}

TEST_F(GeneLibraryTest, ReachesTheLastOfManyTags) {
  std::vector<std::string> tags;
  // Forty tags with two-digit numbers sort the same way as text and as numbers, so 49 is surely
  // the last.
  for (int i = 10; i < 50; ++i) tags.push_back("a long tag " + std::to_string(i));
  Store("Calm", tags);
  LibraryHost host(1, MakeLetters("A"));
  GeneLibraryWindow& window = Open(host);
  const wxWindow* last = wxWindow::FindWindowByLabel(wxS("a long tag 49 (1)"), &window);
  const wxWindow* next = wxWindow::FindWindowByLabel(wxS(">"), &window);
  ASSERT_TRUE(last && next);
  // The button must be at least as wide as its label wants, or the text would be cut off.
  EXPECT_GE(last->GetSize().x, last->GetBestSize().x);
  // Each poll presses ">" once if it is enabled, and the wait ends when the right edge of the last
  // tag no longer reaches past that button.
  EXPECT_TRUE(WaitFor([&] {
    if (next->IsEnabled()) Send(const_cast<wxWindow&>(*next), wxEVT_BUTTON, next->GetId());
    return last->GetScreenRect().GetRight() <= next->GetScreenRect().x;
  }));
}

TEST_F(GeneLibraryTest, SurvivesWhatOthersDoMeanwhile) {
  Store("Calm");
  LibraryHost host(1, MakeLetters("A"));
  hosts = {&host};
  GeneLibraryWindow& window = Open(host);
  Select({0});
  const auto deleteFiles = [&] { std::filesystem::remove_all(library.GetLibraryDirectory()); };
  {
    // The files vanish and the list is refreshed while the dialog for the selected snippet is
    // still open. Saving then meets a snippet that is gone, and two more dialogs have to be
    // acknowledged.
    Answers answers{Answers::Operate([&](wxDialog& dialog) {
                      deleteFiles();
                      RefreshGeneLibrary();
                      EXPECT_FALSE(window.TakesDrops());
                      FindChild<wxTextCtrl>(dialog)->SetValue(wxS("Calmer"));
                      Send(*dialog.FindWindow(wxID_OK), wxEVT_BUTTON, wxID_OK);
                    }),
                    Answers::Press(wxID_OK), Answers::Press(wxID_OK)};
    Send(window, wxEVT_MENU, LibraryCommand::Edit);
  }
  EXPECT_TRUE(GetRows().empty());

  Store("Calm");
  RefreshGeneLibrary();
  Select({0});
  // This time no refresh follows the deletion, so the selected row still stands for a missing file
  // when the command runs. The command has to report that and drop the row.
  deleteFiles();
  {
    Answers answers{Answers::Press(wxID_OK)};
    Send(window, wxEVT_MENU, LibraryCommand::Compare);
  }
  EXPECT_TRUE(GetRows().empty());
}

TEST_F(GeneLibraryTest, WorksForTheMainWindowThatWasActiveLast) {
  std::vector<std::unique_ptr<LibraryHost>> windows;
  for (int number = 1; number <= 3; ++number) {
    windows.push_back(std::make_unique<LibraryHost>(number, MakeLetters("A")));
    hosts.push_back(windows.back().get());
  }
  // Window 2 was active last, before it window 1, and before that window 3.
  for (const int number : {3, 1, 2}) NoteActiveMainWindow(number);
  GeneLibraryWindow& window = Open(*windows[1]);
  EXPECT_EQ(window.GetMainWindow(), hosts[1]);
  // Only the list of hosts shrinks; the windows vector keeps the window itself alive. Window 3 now
  // stands at index 1, so an answer of window 1 shows that recent activity counts and not the
  // place in the list.
  hosts.erase(hosts.begin() + 1);
  EXPECT_EQ(window.GetMainWindow(), windows[0].get());
  hosts.clear();
  EXPECT_EQ(window.GetMainWindow(), nullptr);
}

TEST_F(GeneLibraryTest, DragsGenesIntoAndOutOfTheLibrary) {
  for (const char* name : {"A", "B", "C"}) Store(name);
  LibraryHost host(1, GenomeBuilder(3).AddBlank(2, 2).AddBlank(2, 2).Build());
  hosts = {&host};
  Preferences::Get()->pasteDuplicateAction = DuplicateAction::Insert;
  GeneLibraryWindow& window = Open(host);
  // The library covers x from 20 to 660 and the host starts at 700, so neither window hides a
  // point that the mouse has to reach in the other.
  ShowWindowAt(host, {wxPoint(700, 30), wxSize(500, 400)});
  ShowWindowAt(window, {wxPoint(20, 30), wxSize(640, 500)});
  Select({0, 1, 2});
  const auto findRow = [](wxListCtrl& list, long row) {
    wxRect rect;
    EXPECT_TRUE(list.GetItemRect(row, rect));
    // GetItemRect gives client coordinates, while the simulated mouse needs a point on the screen.
    return list.ClientToScreen(wxPoint(100, rect.y + rect.height / 2));
  };
  // Dragging one of three selected rows carries all three snippets.
  Drag(findRow(GetList(), 1), findRow(host.panel->GetList(), 0));
  EXPECT_TRUE(WaitFor([&] { return host.GetOrder() == "ABC"; })) << host.GetOrder();
  host.undo.Undo();
  EXPECT_EQ(host.genome->GetGeneCount(), 2u);

  // Nothing comes of a drop on the library itself.
  Drag(findRow(GetList(), 1), findRow(GetList(), 2) + wxPoint(0, 80));
  EXPECT_EQ(GetRows().size(), 3u);

  EXPECT_TRUE(WaitFor([&] { return window.TakesDrops(); }));  // the refused genes have flown back

  host.panel->SelectAllGenes();
  // Must live on through the WaitFor below, since the dialog may open only once the drop is
  // processed there.
  Answers answers{Name(wxS("Looks"))};
  Drag(findRow(host.panel->GetList(), 0), findRow(GetList(), 2) + wxPoint(0, 80));
  EXPECT_TRUE(WaitFor([] { return GetRows().size() == 4; }));
  EXPECT_EQ(library.GetEntries().back()->metadata.gene_count, 2u);
}

TEST_F(GeneLibraryTest, ListsThousandsOfSnippetsWithinAFrame) {
  Store("Calm", {"mood"});
  const std::string folder = library.GetLibraryDirectory();
  // The copies are made directly on disk before the window opens, giving 5000 files besides the
  // one stored.
  for (int i = 0; i < 5000; ++i)
    std::filesystem::copy_file(folder + "/Calm.snippet", folder + "/" + std::to_string(i) + ".snippet");
  LibraryHost host(1, MakeLetters("A"));
  auto* tabs = FindChild<wxNotebook>(Open(host));
  using Milliseconds = std::chrono::duration<double, std::milli>;
  // The fastest of ten runs counts, because other work on the machine can only make a run slower.
  // The start value merely has to be above the limit.
  Milliseconds best(1000);
  for (int i = 0; i < 10; ++i) {
    tabs->SetSelection(1);
    Settle();
    const auto start = std::chrono::steady_clock::now();
    tabs->SetSelection(2);
    // Settling belongs to the measured time, so that work put off to pending events is counted as
    // well.
    Settle();
    best = std::min(best, Milliseconds(std::chrono::steady_clock::now() - start));
  }
  EXPECT_EQ(GetList().GetItemCount(), 5001);
  // At 60 frames a second one frame lasts 1000 / 60, or about 16.7, milliseconds.
  EXPECT_LT(best.count(), 16);
}
