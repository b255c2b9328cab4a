/*
 * Drives gene editors through a host window while commands on the undo stack change the genome
 * around them. An editor belongs to the unique ID of its gene, so it survives inserts, deletes and
 * moves, and a change is loaded only into fields without input. Input also decides about closing:
 * an editor without it goes with its last gene, one with it waits for an undo. Answers to message
 * boxes are queued before the call that asks.
 */
#include <wx/checkbox.h>
#include <wx/msgdlg.h>
#include <wx/textctrl.h>

#include "EditorHost.h"
#include "model/genes/PigmentGene.h"
#include "ui/widgets/ChoiceControls.h"
#include "undo/commands/BulkHeaderEditOperation.h"
#include "undo/commands/DeleteGeneCommand.h"
#include "undo/commands/InsertGeneCommand.h"
#include "undo/commands/MoveGeneCommand.h"
#include "undo/commands/ReplaceGeneCommand.h"

namespace {

constexpr int kPigmentAmount = 1002;

wxTextCtrl& AmountOf(const wxWindow& editor) {
  return dynamic_cast<wxTextCtrl&>(*editor.FindWindow(kPigmentAmount));
}

// Gives a gene another amount from elsewhere.
void ChangeAmount(EditorHost& host, std::size_t position, int amount) {
  // The stored gene is not touched: a clone carries the new amount and a command puts it in, so
  // open editors hear of it and it can be undone.
  GeneInsertEntry entry;
  entry.gene = host.genome->GetGene(position)->Clone();
  dynamic_cast<PigmentGene&>(*entry.gene).amount = static_cast<std::uint8_t>(amount);
  ASSERT_TRUE(host.undo.Submit(std::make_unique<ReplaceGeneCommand>(host, position, std::move(entry), true)));
}

// Everything that may happen to a genome around an open editor.
TEST(OpenEditor, KeepsWhatWasTypedAndItsGene) {
  EditorHost host(MakePigments({0, 1, 2, 3, 4, 5}));
  const std::uint64_t id = host.genome->GetGene(2)->uniqueId;
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(2));
  AmountOf(*editor).SetValue(wxS("77"));
  auto* caption = FindChild<wxTextCtrl>(*editor);
  caption->SetValue(wxS("typed"));

  const auto submit = [&](auto command) {
    ASSERT_TRUE(host.undo.Submit(std::move(command)));
    EXPECT_EQ(AmountOf(*editor).GetValue(), wxS("77"));
    EXPECT_EQ(caption->GetValue(), wxS("typed"));
  };
  std::vector<GeneInsertEntry> entries(1);
  entries[0].gene = host.genome->GetGene(5)->Clone();
  submit(std::make_unique<InsertGeneCommand>(host, entries, 0));
  // The insert at 0 pushes the gene from position 2 to 3, and the title follows.
  EXPECT_TRUE(editor->GetTitle().Contains(wxS("(#3)")));
  // Removing position 1 brings the gene back to 2, which is why the move names 2; it then goes
  // behind the last of six.
  submit(std::make_unique<DeleteGeneCommand>(host, 1));
  submit(MoveGeneCommand::ToPosition(host, {2}, 6, false));
  BulkHeaderEditValues values;
  values.setSwitchOn = true;
  values.switchOnValue = 4;
  submit(std::make_unique<BulkHeaderEditOperation>(host, std::vector<std::size_t>{0, 1, 2, 3, 4, 5}, values));
  ChangeAmount(host, 0, 9);
  // Takes back the amount, the bulk edit and the move, while the insert and the delete stay; the
  // gene is at 2 again.
  for (int i = 0; i < 3; ++i) host.undo.Undo();
  EXPECT_EQ(AmountOf(*editor).GetValue(), wxS("77"));

  Send(*editor, wxEVT_BUTTON, wxID_OK);
  for (const Gene* gene : host.genome->GetGenes())
    EXPECT_EQ(dynamic_cast<const PigmentGene&>(*gene).amount, gene->uniqueId == id ? 77 : 200);
  EXPECT_EQ(host.genome->GetGeneCaption(*host.genome->FindGeneByUniqueId(id)), "typed");
}

TEST(OpenEditor, ShowsWhatChangedInItsGene) {
  EditorHost host(MakePigments({0, 1}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  // Nothing was typed here, so the field takes the 9 and, after the undo, the 200.
  ChangeAmount(host, 0, 9);
  EXPECT_EQ(AmountOf(*editor).GetValue(), wxS("9"));
  host.undo.Undo();
  EXPECT_EQ(AmountOf(*editor).GetValue(), wxS("200"));
}

TEST(OpenEditor, GoesWithItsGeneAndItsGenome) {
  EditorHost host(MakePigments({0, 1, 2}));
  OpenGeneEditor(host, host.genome->GetGene(0));
  BaseGeneDialog* second = OpenGeneEditor(host, host.genome->GetGene(1));
  // The first editor has no input and closes with its gene; the second belongs to the gene that
  // moves up to position 0.
  host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0));
  EXPECT_EQ(host.dialogs.GetDialogs(), std::vector{second});

  host.dialogs.SetGenome(nullptr);
  EXPECT_TRUE(host.dialogs.GetRegisteredIds().empty());
  Settle();
  EXPECT_EQ(FindChild<wxDialog>(host), nullptr);
}

// Deleting one of two hundred genes must not cost what was typed for the others.
TEST(OpenEditor, OfABatchStaysForTheGenesThatAreLeft) {
  EditorHost host(MakePigments({0, 1, 2}));
  BaseGeneDialog* batch = OpenBatchEditor(host, {0, 1}, false);
  AmountOf(*batch).SetValue(wxS("77"));
  host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0));
  EXPECT_EQ(host.dialogs.GetDialogs(), std::vector{batch});
  // The returning gene is tied to the batch again, as opening it below yields the batch and not a
  // new editor.
  host.undo.Undo();
  EXPECT_EQ(AmountOf(*batch).GetValue(), wxS("77"));
  EXPECT_EQ(OpenGeneEditor(host, host.genome->GetGene(0)), batch);

  // Takes away genes 0 and 1, both of the batch. The typed 77 keeps it open with no gene left, and
  // Apply refuses with a message.
  for (int i = 0; i < 2; ++i) host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0));
  EXPECT_EQ(AmountOf(*batch).GetValue(), wxS("77"));
  {
    const Answers answers{Answers::Press(wxID_OK)};
    EXPECT_FALSE(batch->Apply()) << "the genes may come back";
  }
  // Typing the stored 200 again leaves no input, so the next change, the removal of gene 2, closes
  // the batch.
  AmountOf(*batch).SetValue(wxS("200"));
  host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0));
  EXPECT_TRUE(host.dialogs.GetDialogs().empty());
}

TEST(OpenEditor, WithInputWaitsForItsGeneToComeBack) {
  EditorHost host(MakePigments({0, 1}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  BaseGeneDialog* untouched = OpenGeneEditor(host, host.genome->GetGene(1));
  AmountOf(*editor).SetValue(wxS("77"));
  ASSERT_TRUE(host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0)));
  EXPECT_EQ(host.dialogs.GetDialogs(), (std::vector{editor, untouched}));
  {
    const Answers answers{Answers::Press(wxID_OK)};
    EXPECT_FALSE(editor->Apply());
  }
  // The undo brings back the gene that the editor waits for, so Apply works again.
  host.undo.Undo();
  ASSERT_TRUE(editor->Apply());
  EXPECT_EQ(host.GeneAt<PigmentGene>(0).amount, 77);
}

// Only what has changed in the gene is loaded again.
TEST(OpenEditor, KeepsWhatWasTypedBesideAChange) {
  EditorHost host(MakePigments({0}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  EXPECT_FALSE(editor->HasInput());
  wxWindow* colour = editor->FindWindow(1000);
  SetChoiceSelection(colour, 2);
  auto* duplicated = wxWindow::FindWindowByLabel(wxS("Dup"), editor);
  Tick(duplicated, false);
  EXPECT_TRUE(editor->HasInput());
  GeneInsertEntry entry;
  entry.gene = host.genome->GetGene(0)->Clone();
  dynamic_cast<PigmentGene&>(*entry.gene).amount = 9;
  // Cut goes in the gene while Dup is unticked in the editor. Both are flags of one field, so the
  // boxes have to be merged one by one, and OK leaves just Mutable.
  entry.gene->mutability &= ~GeneFlags::Cut;
  host.undo.Submit(std::make_unique<ReplaceGeneCommand>(host, 0, std::move(entry), true));
  EXPECT_EQ(AmountOf(*editor).GetValue(), wxS("9"));
  EXPECT_EQ(GetChoiceSelection(colour), 2);
  EXPECT_FALSE(dynamic_cast<wxCheckBox*>(duplicated)->GetValue());
  ASSERT_TRUE(editor->Apply());
  EXPECT_EQ(host.genome->GetGene(0)->mutability, GeneFlags::Mutable);
}

TEST(OpenEditors, AskOnceBeforeTheyCloseWithInput) {
  EditorHost host(MakePigments({0, 1, 2}));
  EXPECT_TRUE(host.dialogs.ConfirmClosing(&host));
  for (std::size_t i = 0; i < 3; ++i) {
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(i));
    if (i < 2) AmountOf(*editor).SetValue(wxS("77"));
  }
  // One message names the editors with input, here #0 and #1 but not the untouched #2. No makes
  // the first call return false; Yes, queued second, makes the next one return true.
  const Answers answers{[](wxDialog& dialog) {
                          const wxString text = dynamic_cast<wxMessageDialog&>(dialog).GetMessage();
                          EXPECT_TRUE(text.Contains(wxS("(#0)")) && text.Contains(wxS("(#1)")));
                          EXPECT_FALSE(text.Contains(wxS("(#2)")));
                          return wxID_NO;
                        },
                        Answers::Press(wxID_YES)};
  EXPECT_FALSE(host.dialogs.ConfirmClosing(&host));
  EXPECT_TRUE(host.dialogs.ConfirmClosing(&host));
}

TEST(OpenEditor, OneForEachGene) {
  EditorHost host(MakePigments({0, 1, 2, 3}));
  BaseGeneDialog* single = OpenGeneEditor(host, host.genome->GetGene(0));
  AmountOf(*single).SetValue(wxS("77"));
  EXPECT_EQ(OpenGeneEditor(host, host.genome->GetGene(0)), single);
  EXPECT_EQ(AmountOf(*single).GetValue(), wxS("77"));

  {
    // The batch wants gene 0, whose single editor holds input, so a question comes first: No gives
    // no batch and keeps the editor, Yes replaces it.
    const Answers answers{Answers::Press(wxID_NO), Answers::Press(wxID_YES)};
    EXPECT_EQ(OpenBatchEditor(host, {0, 1, 2}, false), nullptr);
    EXPECT_EQ(host.dialogs.GetDialogs(), std::vector{single});
    ASSERT_NE(OpenBatchEditor(host, {0, 1, 2}, false), nullptr);
  }
  Settle();
  BaseGeneDialog* batch = host.dialogs.GetDialogs().at(0);
  EXPECT_EQ(batch->GetTitle(), wxS("[1] Batch Edit 3 Genes - Creature: Pigment"));
  EXPECT_EQ(host.dialogs.GetRegisteredIds().size(), 3U);
  for (const std::uint64_t id : host.dialogs.GetRegisteredIds())
    EXPECT_EQ(host.dialogs.FindDialog(id), batch);
  EXPECT_EQ(OpenGeneEditor(host, host.genome->GetGene(0)), batch);
}

TEST(OpenEditor, LeavesTheOthersInSight) {
  EditorHost host(MakePigments({0, 1, 2}));
  std::vector<wxPoint> places;
  for (std::size_t i = 0; i < 3; ++i) {
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(i));
    ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
    Settle();
    // Earlier editors stay open, so a repeated position would cover one of them. It is read after
    // activation and pending events, when the window has settled.
    EXPECT_EQ(std::ranges::count(places, editor->GetScreenPosition()), 0);
    places.push_back(editor->GetScreenPosition());
  }
}

TEST(OpenEditor, KindsWithoutAnEditorSaySo) {
  for (const int subtype : {0, 1, 3, 4, 5, 8}) {
    // Kinds that do have an editor are passed over; the rest must return null and leave one status
    // text.
    if (HasGeneEditor(2, subtype)) continue;
    EditorHost host(GenomeBuilder(3).AddBlank(2, subtype).Build());
    EXPECT_EQ(OpenGeneEditor(host, host.genome->GetGene(0)), nullptr);
    EXPECT_EQ(host.statusTexts.size(), 1U);
  }
}

}  // namespace
