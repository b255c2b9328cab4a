/*
 * Edits genes through real editors and compares the genome before OK, after it and after an undo.
 * The first tests cover single genes, new genes and batches, with their captions and notes. Others
 * sweep over generated genomes: MakeEveryKind builds the genes of a game, CollectControls and
 * FindOtherPosition pick the controls and the values to try, and FindChangedBits tells which bits
 * a control has touched. Edits go through the undo stack, so a sweep can return to its starting
 * bytes and go on with the next control.
 */
#include <gmock/gmock.h>
#include <wx/msgdlg.h>
#include <wx/richtext/richtextctrl.h>
#include <wx/textctrl.h>

#include <map>
#include <optional>
#include <set>

#include "EditorControls.h"
#include "model/core/GeneFactory.h"
#include "model/core/ModelSettings.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/PigmentGene.h"
#include "support/TestPreferences.h"
#include "ui/dialogs/framework/GeneDialogTable.h"
#include "ui/widgets/ChoiceControls.h"
#include "undo/commands/DeleteGeneCommand.h"
#include "undo/commands/ReplaceGeneCommand.h"

namespace {

constexpr int kPigmentColour = 1000, kPigmentAmount = 1002, kNotes = 2000;

// Relies on the caption being the first text box that a search of the editor meets.
void TypeCaption(const wxWindow& editor, const wxString& text) {
  FindChild<wxTextCtrl>(editor)->SetValue(text);
}

// An accepted OK closes the editor and Settle lets it be destroyed, so the reference may be dead
// afterwards; a refused OK leaves it open.
void PressOk(wxWindow& editor) {
  Send(editor, wxEVT_BUTTON, wxID_OK);
  Settle();
}

// Opens the notes, looks at them and writes others.
void EditNotes(wxWindow& editor, const wxString& expected, const wxString& text) {
  // The notes open in a dialog that has to be answered during the Send below, so the work on it is
  // queued first.
  const Answers answers{Answers::Operate([&](wxDialog& dialog) {
    auto* notes = FindChild<wxRichTextCtrl>(dialog);
    EXPECT_EQ(notes->GetValue(), expected);
    notes->SelectAll();
    notes->WriteText(text);
    Send(dialog, wxEVT_BUTTON, wxID_OK);
  })};
  Send(editor, wxEVT_BUTTON, kNotes);
}

GeneInsertEntry MakeNewPigment(int id, const char* caption) {
  GeneInsertEntry entry;
  entry.gene = CreateGene(2, 6);
  entry.gene->gene_id = static_cast<std::uint8_t>(id);
  entry.caption = caption;
  return entry;
}

TEST(Editing, OneGeneIsOneStepWithItsTexts) {
  EditorHost host(MakePigments({7}));
  host.genome->captions.SetAnnotation(2, 6, 7, "Walk", "old");
  const std::uint64_t id = host.genome->GetGene(0)->uniqueId;
  const Bytes before = host.genome->GetGenomeBytes();

  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  ASSERT_TRUE(editor);
  Type(editor, kPigmentAmount, wxS("10"));
  TypeCaption(*editor, wxS("Run"));
  EditNotes(*editor, wxS("old"), wxS("young"));
  EXPECT_EQ(host.genome->GetGenomeBytes(), before) << "nothing is changed before OK";
  PressOk(*editor);

  const auto expect = [&](int amount, const char* caption, const char* notes) {
    EXPECT_EQ(host.GeneAt<PigmentGene>(0).amount, amount);
    EXPECT_EQ(host.genome->GetGene(0)->uniqueId, id);
    EXPECT_EQ(host.genome->captions.GetAnnotation(2, 6, 7).caption, caption);
    EXPECT_THAT(host.genome->captions.GetAnnotation(2, 6, 7).notes, testing::HasSubstr(notes));
  };
  expect(10, "Run", "young");
  EXPECT_EQ(host.undo.GetUndoName(), "Edit Pigment Gene");
  EXPECT_TRUE(host.dialogs.GetDialogs().empty());
  host.undo.Undo();
  expect(200, "Walk", "old");
  // A single undo has brought back amount, caption and notes, so they were one step.
  EXPECT_FALSE(host.undo.CanUndo());
  host.undo.Redo();
  expect(10, "Run", "young");
}

TEST(Editing, NewGenesNeverShareAnId) {
  EditorHost host(MakePigments({1, 2, 4}));
  // Both new genes ask for ID 3, the gap between 2 and 4. One goes to position 1, behind gene 1,
  // the other with -1 to the end.
  BaseGeneDialog* first = OpenNewGeneEditor(host, MakeNewPigment(3, "003 Fur - Pigment"), 1);
  BaseGeneDialog* second = OpenNewGeneEditor(host, MakeNewPigment(3, "003 Skin - Pigment"), -1);
  EXPECT_EQ(first->GetTitle(), wxS("[1] NEW - 003 Fur - Pigment (Creature: Pigment)"));
  EditNotes(*second, wxString(), wxS("smooth"));
  host.genome->MoveGenes({0}, 3);  // the new gene still follows the one that it was meant to follow
  PressOk(*first);
  PressOk(*second);

  ASSERT_EQ(host.genome->GetGeneCount(), 5U);
  std::vector<int> ids;
  for (const Gene* gene : host.genome->GetGenes()) ids.push_back(gene->gene_id);
  // The move leaves 2, 4, 1. The first OK puts 3 behind 1; the second finds 3 taken and gets 5,
  // the next free ID, and its caption changes from 003 to 005.
  EXPECT_EQ(ids, (std::vector<int>{2, 4, 1, 3, 5}));
  EXPECT_EQ(host.genome->captions.GetAnnotation(2, 6, 3).caption, "003 Fur - Pigment");
  EXPECT_EQ(host.genome->captions.GetAnnotation(2, 6, 3).notes, "");
  EXPECT_EQ(host.genome->captions.GetAnnotation(2, 6, 5).caption, "005 Skin - Pigment");
  EXPECT_THAT(host.genome->captions.GetAnnotation(2, 6, 5).notes, testing::HasSubstr("smooth"));
  host.undo.Undo();
  EXPECT_EQ(host.genome->GetGeneCount(), 4U);
  EXPECT_FALSE(host.genome->captions.FindAnnotation(2, 6, 5));
}

TEST(Editing, BatchChangesOnlyTickedFieldsInOneStep) {
  GenomeBuilder builder(3);
  std::vector<std::size_t> all;
  for (int i = 0; i < 200; ++i) {
    // Amount and switch-on value differ from gene to gene, so a batch that writes more than the
    // ticked field shows up below.
    builder.Add(2, 6, {1, static_cast<std::uint8_t>(i)}, {.id = i, .switchOn = i % 7});
    all.push_back(i);
  }
  EditorHost host(builder.Build());
  host.genome->captions.SetAnnotation(2, 6, 150, "mine", "too");
  const Bytes before = host.genome->GetGenomeBytes();
  BaseGeneDialog* editor = OpenBatchEditor(host, all, true);
  ASSERT_TRUE(editor);
  EXPECT_FALSE(editor->FindWindow(kPigmentColour)->IsEnabled());
  Tick(wxWindow::FindWindowByLabel(wxS("Color"), editor));
  EXPECT_TRUE(editor->FindWindow(kPigmentColour)->IsEnabled());
  SetChoiceSelection(editor->FindWindow(kPigmentColour), 2);
  host.changes = 0;
  PressOk(*editor);

  for (std::size_t i = 0; i < 200; ++i) {
    EXPECT_EQ(host.GeneAt<PigmentGene>(i).color, 2);
    EXPECT_EQ(host.GeneAt<PigmentGene>(i).amount, i);
    EXPECT_EQ(host.GeneAt<PigmentGene>(i).switch_on, i % 7);
  }
  EXPECT_EQ(host.genome->captions.GetAnnotation(2, 6, 150).notes, "too");
  EXPECT_EQ(host.undo.GetUndoName(), "Edit 200 Pigment Genes");
  EXPECT_EQ(host.changes, 1) << "one autosave, one refresh";
  host.undo.Undo();
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);
  EXPECT_FALSE(host.undo.CanUndo());
}

TEST(Editing, BatchAsksWhenGenesHaveGone) {
  for (const int answer : {wxID_NO, wxID_YES}) {
    EditorHost host(MakePigments({1, 2, 3, 4}));
    // Opened with false, the batch needs no ticked box: after Yes the typed 5 goes to the three
    // genes that are left.
    BaseGeneDialog* editor = OpenBatchEditor(host, {0, 1, 2, 3}, false);
    Type(editor, kPigmentAmount, wxS("5"));
    host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0));
    {
      const Answers answers{[answer](wxDialog& dialog) {
        EXPECT_EQ(dynamic_cast<wxMessageDialog&>(dialog).GetMessage(),
                  wxS("1 of 4 genes are no longer available. Apply changes to the rest?"));
        return answer;
      }};
      PressOk(*editor);
    }
    const bool applied = answer == wxID_YES;
    for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(host.GeneAt<PigmentGene>(i).amount, applied ? 5 : 200);
    // After No the delete is still the last step, named after type 2, subtype 6 and ID 1. The
    // editor closes with either answer.
    EXPECT_EQ(host.undo.GetUndoName(), applied ? "Edit 3 Pigment Genes" : "Delete Gene 2.6.1");
    EXPECT_TRUE(host.dialogs.GetDialogs().empty());
  }
}

TEST(Editing, AFailedOkKeepsTheEditor) {
  EditorHost host(MakePigments({1}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  Type(editor, kPigmentAmount, wxS("10"));
  // The gene is taken inside a batch, unheard by the editor, so OK itself has to find it missing.
  const GenomeBatch unheard(*host.genome);
  const auto gene = host.genome->TakeGene(0);
  {
    const Answers answers{Answers::Press(wxID_OK)};
    PressOk(*editor);
  }
  EXPECT_EQ(host.dialogs.GetDialogs(), std::vector{editor});
  EXPECT_FALSE(host.undo.CanUndo());
}

// Searches depth first and returns the first box with this text, or null. To find a certain field,
// its text must be unique in the editor, as 7 is meant to be below.
wxTextCtrl* FindText(const wxWindow& window, const wxString& text) {
  for (wxWindow* child : window.GetChildren()) {
    auto* box = dynamic_cast<wxTextCtrl*>(child);
    if (box && box->GetValue() == text) return box;
    if (auto* deeper = FindText(*child, text)) return deeper;
  }
  return nullptr;
}

// The game would read a gene there.
TEST(Editing, RefusesValuesThatSpellAMarker) {
  GenomeBuilder builder(3);
  // The header already spells g, e, n. The degree comes next, and 101 is the ASCII code of e, so
  // storing it would complete the word gene.
  builder.Add(2, 6, Hex("01 C8"), {.generation = 'g', .switchOn = 'e', .flags = 'n', .mutability = 7});
  EditorHost host(builder.Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  wxTextCtrl* degree = FindText(*editor, wxS("7"));
  ASSERT_TRUE(degree);
  degree->SetValue(wxS("101"));
  {
    const Answers answers{Answers::Press(wxID_OK)};
    EXPECT_FALSE(editor->Apply());
  }
  // Too large for a byte. The event below acts as leaving the field, which cuts 1000 to 255; that
  // completes no marker and is accepted.
  degree->SetValue(wxS("1000"));
  wxFocusEvent left(wxEVT_KILL_FOCUS);
  degree->ProcessWindowEvent(left);
  EXPECT_EQ(degree->GetValue(), wxS("255")) << "shows what will be stored";
  EXPECT_TRUE(editor->Apply());
  EXPECT_EQ(host.genome->GetGene(0)->mutability_degree, 255);
}

// A gene of each kind that the game has, with small, large or mixed bytes.
std::unique_ptr<Genome> MakeEveryKind(int game, int filling) {
  // The kinds come in the same order for each filling, so one position holds the same kind in all
  // genomes of a game. The test that replaces genes by position counts on it.
  GenomeBuilder builder(game);
  for (int type = 0; type < 4; ++type)
    for (int subtype = 0; subtype < 9; ++subtype) {
      if (!FindGeneDialogType(type, subtype) || !GameVersionRegistry::Find(game)->HasGeneType(type, subtype))
        continue;
      Bytes body;
      // The mixed bytes step by 37, which is odd, so 256 steps modulo 256 meet each value once;
      // subtype 6 starts with 6, 43, 80.
      for (int i = 0; i < 256; ++i)
        body.push_back(static_cast<std::uint8_t>(filling == 0 ? 0 : filling == 1 ? 255 : i * 37 + subtype));
      builder.AddFilled(
          type, subtype, body,
          {.id = 255, .generation = 3, .switchOn = 255, .flags = 0xFF, .mutability = 1, .variant = 8});
    }
  return builder.Build();
}

// An untouched OK must not change a byte, whatever the controls can show. Every editor of the table takes
// part. Each opens with other bytes for each kind of drop-down lists, and then follows its gene to the rest.
class EditingGame : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Games, EditingGame, testing::Values(1, 2, 3));

TEST_P(EditingGame, UntouchedOkKeepsEveryByte) {
  TestPreferences preferences;
  // The length is given because the text holds a zero byte, where a plain literal would end: 5 + 1
  // + 6 + 1 + 5 = 18.
  const std::string caption("first\0second\nthird", 18);
  const int game = GetParam();
  for (int filling = 0; filling < 3; ++filling) {
    preferences.comboBoxImplementation = filling + 1;
    const BytesOnDisplay bytesShown(filling == 1);
    EditorHost host(MakeEveryKind(game, filling));
    // These are the two other fillings, so 1 is followed by 2 and 0.
    const std::unique_ptr<Genome> others[] = {MakeEveryKind(game, (filling + 1) % 3),
                                              MakeEveryKind(game, (filling + 2) % 3)};
    for (std::size_t i = 0; i < host.genome->GetGeneCount(); ++i) {
      const Gene& gene = *host.genome->GetGene(i);
      if (!HasGeneEditor(gene.type, gene.subtype)) continue;
      // A replacement may put another object in the place of this gene, so the key is taken now
      // and later lookups go by position.
      const GeneKey key = GeneKey::Of(gene);
      host.genome->captions.SetAnnotation(key.type, key.subtype, key.id, caption, "note");
      BaseGeneDialog* editor = OpenGeneEditor(host, &gene);
      ASSERT_TRUE(editor);
      const auto expectNoChange = [&](const char* when) {
        SCOPED_TRACE(testing::Message() << GetGeneFullName(*host.genome->GetGene(i)) << " of game " << game
                                        << ", bytes " << filling << ", " << when);
        const Bytes bytes = host.genome->GetGenomeBytes();
        EXPECT_TRUE(editor->Apply());
        EXPECT_EQ(host.genome->GetGenomeBytes(), bytes);
        const GeneAnnotation texts = host.genome->captions.GetAnnotation(key.type, key.subtype, key.id);
        EXPECT_EQ(texts.caption, caption);
        EXPECT_EQ(texts.notes, "note");
      };
      expectNoChange("opened");
      for (const auto& other : others) {
        GeneInsertEntry entry;
        entry.gene = other->GetGene(i)->Clone();
        host.undo.Submit(std::make_unique<ReplaceGeneCommand>(host, i, std::move(entry), true));
        expectNoChange("followed");
      }
      // The undo loop below then restores this gene's own bytes before the next one opens.
      editor->Destroy();
      while (host.undo.CanUndo()) host.undo.Undo();
    }
    Settle();
  }
}

// Another value for a control; none where it has only one, and for texts.
std::optional<int> FindOtherPosition(const wxWindow& control) {
  if (!control.IsEnabled() || !control.IsShownOnScreen()) return {};
  if (const auto* slider = dynamic_cast<const wxSlider*>(&control))
    return slider->GetValue() == slider->GetMax() ? slider->GetMin() : slider->GetMax();
  if (const auto* box = dynamic_cast<const wxCheckBox*>(&control)) return !box->GetValue();
  // A radio button that is on cannot be turned off by itself. One that is off is taken with 0,
  // which Change counts as this very button.
  if (const auto* radio = dynamic_cast<const wxRadioButton*>(&control))
    return radio->GetValue() ? std::nullopt : std::optional(0);
  const int count = static_cast<int>(GetChoiceCount(&control));
  // Takes the next entry and wraps at the end: with 4 entries, selection 3 gives 0.
  return count > 1 ? std::optional((GetChoiceSelection(&control) + 1) % count) : std::nullopt;
}

// Goes depth first in child order, so a place in the list means the same control on each pass
// while the layout stays. Skipping the header skips its children too.
void CollectControls(const wxWindow& window, std::vector<wxWindow*>& controls) {
  for (wxWindow* child : window.GetChildren()) {
    if (child->GetLabel() == wxS("Gene Header")) continue;  // the same in all editors
    if (FindOtherPosition(*child)) controls.push_back(child);
    CollectControls(*child, controls);
  }
}

// Those that differ, by their place in the genome.
std::map<std::size_t, int> FindChangedBits(const Bytes& before, const Bytes& after) {
  // Maps a position to its flipped bits, so 0x05 turned into 0x06 gives 3. A different length is
  // reported, and then just the common part is compared.
  std::map<std::size_t, int> changed;
  EXPECT_EQ(before.size(), after.size());
  for (std::size_t i = 0; i < std::min(before.size(), after.size()); ++i)
    if (before[i] != after[i]) changed[i] = before[i] ^ after[i];
  return changed;
}

// Whatever the editor: each control changes the gene in its own way, and one step brings all back.
class EditingType : public testing::TestWithParam<int> {};
// A brain changes as a whole.
INSTANTIATE_TEST_SUITE_P(GeneTypes, EditingType, testing::Values(1, 2, 3));

TEST_P(EditingType, EachControlChangesBitsOfItsOwn) {
  EditorHost host(MakeEveryKind(3, 2));
  const Bytes before = host.genome->GetGenomeBytes();
  for (std::size_t i = 0; i < host.genome->GetGeneCount(); ++i) {
    const Gene* gene = host.genome->GetGene(i);
    if (gene->type != GetParam() || !HasGeneEditor(gene->type, gene->subtype)) continue;
    // Holds what the controls of this editor have changed; an insert fails if an earlier control
    // flipped the very same bits.
    std::set<std::map<std::size_t, int>> changes;
    BaseGeneDialog* editor = OpenGeneEditor(host, gene);
    // A count of 1 lets the first pass run, which then learns the real one. The controls are
    // collected anew each time, so no pointer is kept across Apply and undo, which make the editor
    // load again.
    for (std::size_t place = 0, count = 1; place < count; ++place) {
      std::vector<wxWindow*> controls;
      CollectControls(*editor, controls);
      count = controls.size();
      SCOPED_TRACE(testing::Message() << GetGeneFullName(*host.genome->GetGene(i)) << ", control "
                                      << controls.at(place)->GetId() << ", " << place);
      Change(*controls[place], *FindOtherPosition(*controls[place]));
      EXPECT_TRUE(editor->Apply());
      const auto changed = FindChangedBits(before, host.genome->GetGenomeBytes());
      EXPECT_FALSE(changed.empty());
      EXPECT_TRUE(changes.insert(changed).second) << "as another control does";
      host.undo.Undo();  // the editor follows
      EXPECT_EQ(host.genome->GetGenomeBytes(), before);
      EXPECT_FALSE(host.undo.CanUndo());
    }
    editor->Destroy();
    Settle();
  }
}

// Values that no file brings, but the clipboard does.
TEST(Editing, ValuesWithoutAListEntryAreShownAndKept) {
  EditorHost host(GenomeBuilder(3).Add(2, 6, Hex("01 C8")).Add(1, 4, Hex("21 80")).Build());
  host.GeneAt<PigmentGene>(0).color = 7;
  host.GeneAt<InitialConcentrationGene>(1).amount = 0.3f;
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  EXPECT_EQ(GetChoiceStringSelection(editor->FindWindow(kPigmentColour)), wxS("Unknown (7)"));
  editor->ReloadFromGene();
  // The reload must not add the Unknown entry a second time.
  EXPECT_EQ(GetChoiceCount(editor->FindWindow(kPigmentColour)), 4U);
  PressOk(*editor);
  // 0.3 lies between 76/255 and 77/255, so an untouched OK has to keep the float and not rebuild
  // it from a byte.
  PressOk(*OpenGeneEditor(host, host.genome->GetGene(1)));
  EXPECT_EQ(host.GeneAt<PigmentGene>(0).color, 7);
  EXPECT_EQ(host.GeneAt<InitialConcentrationGene>(1).amount, 0.3f);
}

}  // namespace
