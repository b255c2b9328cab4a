/*
 * Checks that genes can be copied, cut and pasted through the gene list panel and the clipboard
 * functions behind it. A test builds a small genome, puts genes on the clipboard, pastes, and then
 * compares the list, the selection or the undo name. Dialogs that a paste opens are answered by an
 * Answers object, which must be alive while the paste runs. The clipboard outlives a single test,
 * so the fixture empties it before each one. Within a test, copied genes stay there and can be
 * pasted again.
 */
#include "ui/editor/GenePaste.h"

#include <gmock/gmock.h>
#include <wx/checkbox.h>
#include <wx/checklst.h>
#include <wx/clipbrd.h>
#include <wx/msgdlg.h>
#include <wx/textctrl.h>

#include "ListWindow.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/GaitGene.h"
#include "support/TestPreferences.h"
#include "support/files.h"
#include "support/gui_test.h"
#include "ui/widgets/ClipboardText.h"

namespace {

using testing::HasSubstr;

// "5: 005 Bar" for each gene.
std::vector<std::string> ListGenes(const Genome& genome) {
  // The number in front is the real ID of the gene and the rest is its caption, which may carry a
  // three-digit number of its own. Listing both shows whether a paste kept the two in step.
  std::vector<std::string> list;
  for (const Gene* gene : genome.GetGenes())
    list.push_back(std::to_string(gene->gene_id) + ": " + genome.GetGeneCaption(*gene));
  return list;
}

// Captions are stored by type, subtype and ID and not in the gene, so they are set once the genome
// is built. Two entries with the same ID would share one caption.
std::unique_ptr<Genome> MakeReceptors(int game, const std::vector<std::pair<int, std::string>>& receptors) {
  GenomeBuilder builder(game);
  for (const auto& [id, caption] : receptors) builder.AddBlank(1, 0, {.id = id});
  auto genome = builder.Build();
  for (const auto& [id, caption] : receptors) genome->captions.SetAnnotation(1, 0, id, caption, "");
  return genome;
}

// Positions are indexes into the gene list, counted from 0, and not gene IDs. A position may be
// given twice to copy the same gene twice.
void Copy(const Genome& genome, const std::vector<std::size_t>& positions) {
  CopyGenesToClipboard(ClipboardGeneData::Of(genome, positions));
}

// Answers a question after looking at it.
Answers::Answer Expect(const std::string& title, const std::string& text, int answer = wxID_OK) {
  // Everything is captured by value, because the answer runs later, when the dialog opens. A
  // message box holds its text itself; for other dialogs the first static text counts. Without
  // either, the text is empty and only an empty expectation matches.
  return [=](wxDialog& dialog) {
    const auto* box = dynamic_cast<wxMessageDialog*>(&dialog);
    const auto* label = FindChild<wxStaticText>(dialog);
    EXPECT_EQ((box ? box->GetCaption() : dialog.GetTitle()).utf8_string(), title);
    EXPECT_THAT((box     ? box->GetMessage()
                 : label ? label->GetLabel()
                         : wxString())
                    .utf8_string(),
                HasSubstr(text));
    return answer;
  };
}

class GenePaste : public testing::Test {
 protected:
  void SetUp() override { ClearGeneClipboard(); }
};

}  // namespace

TEST_F(GenePaste, InsertsNewGenesAsOneStep) {
  ListWindow window(MakeReceptors(3, {{1, "001 One"}, {2, "002 Two"}, {4, "004 Four"}}));
  const auto before = ListGenes(*window.genome);
  // Positions 0, 0 and 1 copy gene 2 twice and then gene 0.
  ClipboardGeneData data = ClipboardGeneData::Of(*MakeReceptors(3, {{2, "002 Foo"}, {0, "Baz"}}), {0, 0, 1});
  // Both copies of gene 2 come with the same caption, so the second gets its own to be told apart
  // in the result.
  data.genes[1].caption = "002 Bar";
  CopyGenesToClipboard(std::move(data));

  window.panel->PasteAtEnd();
  // IDs 1, 2 and 4 are taken. The first copy of gene 2 gets the lowest free ID, 3, and its caption
  // changes from 002 to 003. The second finds 3 and 4 taken and gets 5. ID 0 is free, so that gene
  // keeps it, and "Baz" has no number to adapt.
  EXPECT_THAT(ListGenes(*window.genome), testing::ElementsAre("1: 001 One", "2: 002 Two", "4: 004 Four",
                                                              "3: 003 Foo", "5: 005 Bar", "0: Baz"));
  EXPECT_EQ(window.panel->GetSelectedGeneIndices(), (std::vector<std::size_t>{3, 4, 5}));
  EXPECT_EQ(window.undo.GetUndoName(), "Insert 3 Genes");
  window.undo.Undo();
  EXPECT_EQ(ListGenes(*window.genome), before);
  // One undo has removed all three genes and nothing is left to undo, so the paste was a single
  // step.
  EXPECT_FALSE(window.undo.CanUndo());
}

TEST_F(GenePaste, TakesCutGenesOnce) {
  ListWindow window(MakeLetters("ABCDE"));
  window.panel->SelectGenes({1, 3}, EditHost::Scroll::Keep);
  window.panel->CutGenes();
  EXPECT_EQ(window.GetOrder(), "ACE");
  EXPECT_EQ(window.undo.GetUndoName(), "Cut Genes");
  window.panel->SelectGenes({0}, EditHost::Scroll::Keep);
  window.panel->PasteAfterSelection();
  // The first paste uses up the cut genes, so this one adds nothing. Otherwise B and D would
  // appear twice in the order below.
  window.panel->PasteAfterSelection();
  EXPECT_EQ(window.GetOrder(), "ABDCE");
  window.undo.Undo();
  // Two undos, one for the paste and one for the cut, are enough to restore the list. The second
  // paste therefore recorded no step.
  window.undo.Undo();
  EXPECT_EQ(window.GetOrder(), "ABCDE");

  window.panel->SelectGenes({4}, EditHost::Scroll::Keep);
  window.panel->CutGenes();
  // A single cut gene is named in the undo step. E is the fifth letter, so it has type 2, subtype
  // 6 and ID 5.
  EXPECT_EQ(window.undo.GetUndoName(), "Delete Gene 2.6.5");
}

TEST_F(GenePaste, AsksWhatTheOptionsLeaveOpen) {
  // Genes match by type, subtype and ID and not by caption. A and B have the IDs 1 and 2, just
  // like X and Y, which makes two matches; Z has ID 3.
  const auto conflicts = [](int answer) {
    return Expect("Paste Conflicts Found", "2 copied genes match genes in this genome. Replace the matches",
                  answer);
  };
  const auto location = [](int answer) {
    return Expect("Choose Paste Location", "Where would you like to paste the genes?", answer);
  };
  // Duplicate action 0 asks about matches, 1 pastes them as new genes and 2 replaces them.
  // Location action 0 asks for the place, 1 pastes after the selection and 2 at the end. The
  // location only matters if nothing is replaced. An empty genome has no matches, so there the
  // duplicate action does not come into play.
  const struct {
    std::string genome;  // "AB" are copied; the first gene is selected
    int duplicateAction, locationAction;
    Answers::Answer question;
    std::string result;
  } cases[] = {
      {"XYZ", 0, 0, conflicts(wxID_YES), "ABZ"},
      {"XYZ", 0, 0, conflicts(wxID_NO), "XYZAB"},
      {"XYZ", 0, 0, conflicts(wxID_APPLY), "XABYZ"},
      {"XYZ", 0, 0, conflicts(wxID_CANCEL), "XYZ"},
      {"XYZ", 2, 0, nullptr, "ABZ"},
      {"XYZ", 1, 0, location(wxID_NO), "XYZAB"},
      {"XYZ", 1, 1, nullptr, "XABYZ"},
      {"XYZ", 1, 2, nullptr, "XYZAB"},
      {"", 0, 0, location(wxID_NO), "AB"},
      {"", 0, 2, nullptr, "AB"},
  };
  TestPreferences preferences;
  // Copying once is enough for all cases, since copied genes are not used up by a paste as cut
  // ones are.
  Copy(*MakeLetters("AB"), {0, 1});
  for (const auto& test : cases) {
    preferences.pasteDuplicateAction = test.duplicateAction;
    preferences.pasteNonDuplicateAction = test.locationAction;
    ListWindow window(MakeLetters(test.genome));
    window.panel->SelectGenes({0}, EditHost::Scroll::Keep);
    // A case without a question gets an empty Answers, because its paste has to finish without a
    // dialog.
    const Answers answers = test.question ? Answers{test.question} : Answers{};
    window.panel->PasteGenes();
    EXPECT_EQ(window.GetOrder(), test.result) << test.genome << test.duplicateAction << test.locationAction;
  }
}

TEST_F(GenePaste, PutsDroppedGenesWhereTheyFell) {
  Copy(*MakeLetters("AB"), {0, 1});
  ListWindow window(MakeLetters("XYZ"));
  // Every text contains the empty string, so only the title is checked here.
  const Answers answers{Expect("Paste Conflicts Found", "", wxID_APPLY)};
  // The drop position takes the place of the selection: the answer that otherwise inserts after
  // the selected gene now inserts before index 2, between Y and Z.
  PasteIntoGenome(*window.panel, GetClipboardGeneData(), PasteMode::Ask, 2);
  EXPECT_EQ(window.GetOrder(), "XYABZ");

  // The gene of type 2 and subtype 1 keeps the first place. Genes dropped at position 0 therefore
  // land at 1 and 2.
  ListWindow withGenus(GenomeBuilder(3).AddBlank(2, 1).AddBlank(2, 2).Build());
  PasteIntoGenome(*withGenus.panel, GetClipboardGeneData(), PasteMode::Ask, 0);
  EXPECT_EQ(withGenus.panel->GetSelectedGeneIndices(), (std::vector<std::size_t>{1, 2}));
}

TEST_F(GenePaste, RefusesGenesThatTheGenomeCannotHold) {
  ListWindow window(MakeReceptors(1, {{1, "One"}}));
  auto full = GenomeBuilder(1);
  // This takes each ID from 0 to 255 for this type and subtype, which leaves none for a pasted
  // gene.
  for (int id = 0; id < 256; ++id) full.AddBlank(1, 0, {.id = id});
  ListWindow fullWindow(full.Build());

  ClipboardGeneData unknown = ClipboardGeneData::Of(*MakeReceptors(1, {{1, ""}}), {0});
  unknown.sourceGenome->SetGameVersion(nullptr);
  ClipboardGeneData organ = ClipboardGeneData::Of(*GenomeBuilder(2).AddBlank(3, 0).Build(), {0});
  // The gene comes from a game 2 genome but is labelled with the version of the target. It so
  // passes the version check and reaches the check of the gene type.
  organ.sourceGenome->SetGameVersion(window.genome->GetGameVersion());
  struct Case {
    ListWindow& window;
    ClipboardGeneData data;
    Answers::Answer message;
  } cases[] = {
      {window, std::move(unknown), Expect("DNA Version Unknown", "The copied genes have no DNA version.")},
      {window, ClipboardGeneData::Of(*MakeReceptors(2, {{1, ""}}), {0}),
       Expect("DNA Version Mismatch",
              "Cannot paste genes from a Creatures 2 genome into a Creatures 1 genome.")},
      {window, std::move(organ),
       Expect("Gene Not Supported",
              "Cannot paste these genes: Organ genes are only supported in Creatures 2")},
      {fullWindow, ClipboardGeneData::Of(*MakeReceptors(1, {{1, ""}}), {0}),
       Expect("Cannot Paste", "by a gene of type \"Biochemistry: ")},
  };
  // The loop variable is not const because the data is moved out of each case; a case can be run
  // only once.
  for (Case& test : cases) {
    CopyGenesToClipboard(std::move(test.data));
    const Answers answers{test.message};
    test.window.panel->PasteAtEnd();
    EXPECT_FALSE(test.window.undo.CanUndo());
  }
}

TEST_F(GenePaste, ReplacesSelectedGenesInTheOrderOfTheList) {
  ListWindow window(MakeReceptors(3, {{1, "001 One"}, {2, "002 Two"}, {3, "003 Three"}}));
  Copy(*MakeReceptors(3, {{7, "007 Foo"}, {8, "Bar"}}), {0, 1});
  {
    // The scope ends this answer before the next paste, which has matching counts and opens no
    // dialog.
    const Answers answers{Expect(
        "Cannot Paste and Replace",
        "Select one gene to replace for each copied gene. 2 genes were copied and 1 gene is selected.")};
    window.panel->SelectGenes({0}, EditHost::Scroll::Keep);
    window.panel->PasteReplaceSelected();
  }
  window.panel->SelectGenes({1, 2}, EditHost::Scroll::Keep);
  window.panel->PasteReplaceSelected();
  // A replaced gene passes its ID on to the new one: 7 becomes 2 and the caption follows from 007
  // to 002. The first copied gene goes to the upper selected position.
  EXPECT_THAT(ListGenes(*window.genome), testing::ElementsAre("1: 001 One", "2: 002 Foo", "3: Bar"));
  EXPECT_EQ(window.undo.GetUndoName(), "Paste and Replace Selected Genes");
  window.undo.Undo();
  EXPECT_THAT(ListGenes(*window.genome), testing::ElementsAre("1: 001 One", "2: 002 Two", "3: 003 Three"));

  // A gene can only replace one of its own type and subtype. This one has subtype 1, the selected
  // one subtype 0.
  Copy(*GenomeBuilder(3).AddBlank(1, 1).Build(), {0});
  const Answers answers{Expect("Cannot Paste and Replace", "Gene 1 is Biochemistry: ")};
  window.panel->SelectGenes({1}, EditHost::Scroll::Keep);
  window.panel->PasteReplaceSelected();
  EXPECT_FALSE(window.undo.CanUndo());
}

TEST_F(GenePaste, ReplacesMatchingGenesAndInsertsTheRest) {
  ListWindow window(MakeReceptors(3, {{1, "001 One"}, {2, "002 Two"}}));
  // Both copies match gene 1, but it can be replaced only once. The second is inserted as a new
  // gene with the next free ID, so "001 Bar" becomes "003 Bar".
  ClipboardGeneData data = ClipboardGeneData::Of(*MakeReceptors(3, {{1, "001 Foo"}}), {0, 0});
  data.genes[1].caption = "001 Bar";
  CopyGenesToClipboard(std::move(data));
  window.panel->PasteReplaceMatching();
  EXPECT_THAT(ListGenes(*window.genome), testing::ElementsAre("1: 001 Foo", "2: 002 Two", "3: 003 Bar"));
  EXPECT_EQ(window.undo.GetUndoName(), "Paste and Replace Matching Genes");
  window.undo.Undo();
  EXPECT_THAT(ListGenes(*window.genome), testing::ElementsAre("1: 001 One", "2: 002 Two"));
}

TEST_F(GenePaste, OffersTheGenesThatCopiedOnesNeed) {
  // A tract between two lobes, and a gait whose pose is missing.
  const auto source = GenomeBuilder(3)
                          .AddBlank(0, 2)
                          .AddBlank(2, 4)
                          .AddBlank(0, 0, {.id = 1})
                          .AddBlank(0, 0, {.id = 2})
                          .Build();
  // Genes keep the order in which they were added: the tract is 0, the gait 1 and the two lobes
  // are 2 and 3. Tract and lobes are linked by equal lobe IDs.
  auto& tract = dynamic_cast<BrainTractGene&>(*source->GetGene(0));
  dynamic_cast<BrainLobeGene&>(*source->GetGene(2)).lobe_id = tract.src_lobe_id = "driv";
  dynamic_cast<BrainLobeGene&>(*source->GetGene(3)).lobe_id = tract.dst_lobe_id = "verb";
  // The source has no pose 9, so this dependency can only be reported and not offered. Index 0 is
  // shown to the user as position 1.
  dynamic_cast<GaitGene&>(*source->GetGene(1)).poses[0] = 9;
  source->captions.SetAnnotation(0, 0, 1, "Drives", "");
  // The genes were changed directly, so the genome has to be told before they are copied.
  source->NotifyAllChanged();
  Copy(*source, {0, 1});

  ListWindow window(GenomeBuilder(3).Build());
  {
    const Answers answers{Answers::Operate([](wxDialog& dialog) {
      EXPECT_EQ(FindChild<wxStaticText>(dialog)->GetLabel(),
                wxS("Pasting 2 genes. Found 2 missing dependencies."));
      auto& list = *FindChild<wxCheckListBox>(dialog);
      auto& all = *FindChild<wxCheckBox>(dialog);
      auto& warnings = *FindChild<wxTextCtrl>(dialog);
      auto& pasteSelected = *dialog.FindWindow(wxID_APPLY);
      // Two copied genes come first, then the two lobes they need.
      ASSERT_EQ(list.GetCount(), 4u);
      EXPECT_TRUE(list.GetString(3).EndsWith(wxS(" (required dependency)")));
      const wxString missing =
          wxS("- Missing Pose with number 9 (required by gait position 1) - not found in source genome\n");
      EXPECT_EQ(warnings.GetValue(), missing);

      Tick(&all, false);
      EXPECT_FALSE(pasteSelected.IsEnabled());
      // Checking an entry in code sends no event, so it is sent by hand below. Entry 0 is the
      // tract and 2 is its source lobe; the other lobe stays unchecked and causes the warning.
      list.Check(0);
      list.Check(2);
      Send(list, wxEVT_CHECKLISTBOX, list.GetId());
      EXPECT_TRUE(pasteSelected.IsEnabled());
      EXPECT_TRUE(warnings.GetValue().StartsWith(
          missing +
          wxS("\nWarning: The selected genes depend on the unchecked genes listed below.\n- [Brain Lobe] ")));
      Send(pasteSelected, wxEVT_BUTTON, wxID_APPLY);
    })};
    window.panel->PasteGenes();
  }
  // The lobe is placed before the tract that needs it, although it came later in the source.
  ASSERT_EQ(window.genome->GetGeneCount(), 2u);
  EXPECT_EQ(window.genome->GetGeneCaption(*window.genome->GetGene(0)), "Drives");
  EXPECT_EQ(window.genome->GetGene(1)->subtype, 2);

  window.undo.Undo();
  // Two dialogs follow each other: the first declines the dependencies, the second confirms that.
  // Only the tract and the gait are then pasted.
  const Answers answers{
      Answers::Operate(
          [](wxDialog& dialog) { Send(*dialog.FindWindow(wxID_IGNORE), wxEVT_BUTTON, wxID_IGNORE); }),
      Expect("Confirm Paste Without Dependencies",
             "The required dependencies are available but will not be included.", wxID_YES)};
  window.panel->PasteGenes();
  EXPECT_EQ(window.genome->GetGeneCount(), 2u);
}

TEST_F(GenePaste, PrefersGenesOfOtherPrograms) {
  Copy(*MakeLetters("A"), {0});
  // Text that holds no genes does not displace the copied ones.
  ASSERT_TRUE(CopyTextToClipboard("a word"));
  EXPECT_EQ(GetClipboardGeneData()->genes.at(0).caption, "A");
  // Text in the gene format stands for a copy made by another program and wins over the gene
  // copied before.
  ASSERT_TRUE(CopyTextToClipboard(WriteClipboardText(ClipboardGeneData::Of(*MakeLetters("BC"), {0, 1}))));
  EXPECT_EQ(GetClipboardGeneData()->genes.size(), 2u);
  ClearGeneClipboard();
  EXPECT_FALSE(ClipboardHasGenes());
}

// A genome may hold a gene that its game lacks, as long as the program knows its bytes in the file.
TEST_F(GenePaste, PutsEveryGeneBackWhereItCameFrom) {
  auto genome = GenomeBuilder(1).AddRaw(ToBytes("gene\x03")).AddRaw(Bytes(10)).Build();
  ListWindow window(std::move(genome));
  window.panel->SelectAllGenes();
  window.panel->CopyGenes();
  window.panel->PasteAtEnd();
  EXPECT_EQ(window.genome->GetGeneCount(), 2u);
}

TEST_F(GenePaste, CopiesGenesAsText) {
  ListWindow window(MakeLetters("AB"));
  window.panel->SelectAllGenes();
  window.panel->CopyGenesAsText();
  // The clipboard can only be read while it is open; the locker closes it at the end of the test.
  const wxClipboardLocker lock;
  wxTextDataObject text;
  ASSERT_TRUE(wxTheClipboard->GetData(text));
  // Genes are numbered by position from 0, with a line of 60 dashes between them.
  EXPECT_THAT(text.GetText().utf8_string(),
              testing::AllOf(HasSubstr("#0: PigmentGene - A"),
                             HasSubstr("\n" + std::string(60, '-') + "\n\n#1: PigmentGene - B")));
}
