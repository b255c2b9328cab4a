/*
 * Works the dialog for new genes as a user would: pick a kind, press a create button, answer the
 * caption question, then apply the editor that opens. The genome gains the gene only when the
 * editor is applied, so the tests can hold several unfinished genes at once. They check the ids,
 * places, headers and texts that the finished genes get. Create is the shared path through the
 * dialog, and it needs one of the CreateNewGene functions to have opened that dialog before.
 */
#include "ui/editor/NewGeneDialog.h"

#include <gmock/gmock.h>
#include <wx/choice.h>
#include <wx/richtext/richtextctrl.h>
#include <wx/textdlg.h>

#include "support/GenomeBuilder.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/dialogs/EditorHost.h"
#include "ui/dialogs/framework/DialogButtonUtils.h"

namespace {

enum Button { kCreate = 6001, kCreateAndClose };

class NewGeneDialogTest : public testing::Test {
 protected:
  // Leaves a gap in the ids of the 2/6 genes: 1, 2 and 4 are taken, so 3 is the first free one.
  // The four genes have the indices 0 to 3, which makes 4 the index of a gene added at the end.
  NewGeneDialogTest()
      : host(GenomeBuilder(3)
                 .AddBlank(2, 1)
                 .AddBlank(2, 6, {.id = 1})
                 .AddBlank(2, 6, {.id = 2})
                 .AddBlank(2, 6, {.id = 4})
                 .Build()) {}

  // Leaves the text field alone, so the gene gets whatever caption the question proposes.
  static int AcceptCaption(wxDialog&) { return wxID_OK; }
  wxDialog& GetDialog() { return *FindChild<wxDialog>(host); }
  // The editor of the new gene, or null.
  BaseGeneDialog* Create(const wchar_t* kind, int button = kCreate,
                         const Answers::Answer& nameGene = AcceptCaption) {
    // The new editor is recognised as the one that was not open before the click.
    const std::vector<BaseGeneDialog*> before = host.dialogs.GetDialogs();
    FindChild<wxChoice>(GetDialog())->SetStringSelection(kind);
    // Must exist before the button event is sent, since the caption question opens and ends inside
    // that call.
    Answers answers{nameGene};
    Send(GetDialog(), wxEVT_BUTTON, button);
    for (BaseGeneDialog* dialog : host.dialogs.GetDialogs())
      if (std::ranges::find(before, dialog) == before.end()) return dialog;
    return nullptr;
  }
  static void TypeNotes(BaseGeneDialog& editor, const char* text) {
    // Capturing by reference is fine here, as the notes dialog has ended before Send returns and
    // the text goes out of scope.
    Answers answers{Answers::Operate([&](wxDialog& dialog) {
      FindChild<wxRichTextCtrl>(dialog)->WriteText(wxString::FromUTF8(text));
      Send(dialog, wxEVT_BUTTON, wxID_OK);
    })};
    Send(editor, wxEVT_BUTTON, DialogButtonUtils::kNotesButton);
  }

  EditorHost host;
};

}  // namespace

TEST_F(NewGeneDialogTest, GenesMadeTogetherGetTheirOwnIdsAndNotes) {
  CreateNewGene(host, std::nullopt);
  BaseGeneDialog* first = Create(L"Pigment");
  // Made while the first gene is still only in its editor. The genome alone would offer id 3
  // again, so the ids of open editors have to count too: the first gets 3 and the second, as 4 is
  // taken, 5.
  BaseGeneDialog* second = Create(L"Pigment", kCreateAndClose);
  TypeNotes(*first, "one");
  TypeNotes(*second, "two");
  EXPECT_TRUE(first->Apply());
  EXPECT_TRUE(second->Apply());

  const Genome& genome = *host.genome;
  ASSERT_EQ(genome.GetGeneCount(), 6u);
  EXPECT_EQ(genome.GetGene(4)->gene_id, 3);
  EXPECT_EQ(genome.GetGene(5)->gene_id, 5);
  const auto expectTexts = [&](int id, const std::string& caption, const std::string& notes) {
    const GeneAnnotation texts = genome.captions.GetAnnotation(2, 6, id);
    EXPECT_EQ(texts.caption, caption);
    EXPECT_THAT(texts.notes, testing::HasSubstr(notes));
  };
  expectTexts(3, "003 <no caption> - Pigment", "one");
  expectTexts(5, "005 <no caption> - Pigment", "two");
}

TEST_F(NewGeneDialogTest, GoesWhereTheUserWants) {
  TestPreferences preferences;
  using namespace InsertionPlace;
  // With index 1 selected, 2 is the place right behind it and 4 the end of the four genes. Without
  // a selection there is nothing to ask, even in Ask mode.
  const struct {
    int mode;
    std::optional<std::size_t> selected;
    int answer;  // wxID_NONE: no question
    std::size_t expected;
  } cases[] = {{Ask, 1, wxID_YES, 2},
               {Ask, 1, wxID_NO, 4},
               {Ask, std::nullopt, wxID_NONE, 4},
               {AfterSelection, 1, wxID_NONE, 2},
               {AtEnd, 1, wxID_NONE, 4}};
  for (const auto& [mode, selected, answer, expected] : cases) {
    preferences.newGeneInsertionMode = mode;
    if (answer == wxID_NONE) {
      CreateNewGene(host, selected);
    } else {
      Answers answers{Answers::Press(answer)};
      CreateNewGene(host, selected);
    }
    BaseGeneDialog* editor = Create(L"Appearance", kCreateAndClose);
    EXPECT_TRUE(editor->Apply());
    editor->Close();
    // The fixture has only the subtypes 1 and 6, so a 2 at this index can only be the new gene.
    EXPECT_EQ(host.genome->GetGene(expected)->subtype, 2) << mode;
    // Back to four genes, or the expected indices of the next case would be off by one.
    EXPECT_TRUE(host.undo.Undo());
    Settle();
  }
  // Cancelling the question about the place must not open the dialog for new genes at all.
  Answers answers{Answers::Press(wxID_CANCEL)};
  preferences.newGeneInsertionMode = Ask;
  CreateNewGene(host, 1);
  EXPECT_EQ(FindChild<wxDialog>(host), nullptr);
}

TEST_F(NewGeneDialogTest, StaysBehindItsGeneWhileOthersMove) {
  CreateNewGeneAfter(host, 1);
  // The gene chosen at index 1 is now at 3, so the new one belongs at 4. Had the dialog remembered
  // the index, it would land at 2.
  host.genome->SwapGenes(1, 3);
  EXPECT_TRUE(Create(L"Appearance")->Apply());
  EXPECT_EQ(host.genome->GetGene(4)->subtype, 2);
}

TEST_F(NewGeneDialogTest, HasTheDefaultHeaderOfItsKind) {
  TestPreferences preferences;
  preferences.defaultGeneHeader = {
      .switchOn = 2, .duplicable = false, .sex = 1, .carry = true, .variant = 12};
  // Only the entry with useCustom set counts. Appearance therefore gets the degree 9 from its own
  // header, whereas the 9 stored for Pigment is ignored and Pigment keeps 128. The shared
  // default's variant of 12 is expected to arrive as 3.
  preferences.customGeneHeaders["Appearance"] = {.mutabilityWeighting = 9, .sex = 2, .useCustom = true};
  preferences.customGeneHeaders["Pigment"] = {.mutabilityWeighting = 9, .useCustom = false};
  const struct {
    const wchar_t* kind;
    int switchOn, flags, degree, variant;
  } cases[] = {{L"Pigment", 2, 1 | 4 | 8 | 32, 128, 3}, {L"Appearance", 0, 7 | 16, 9, 0}};
  CreateNewGene(host, std::nullopt);
  for (const auto& [kind, switchOn, flags, degree, variant] : cases) {
    const Gene& gene = *Create(kind)->GetGene();
    EXPECT_EQ(gene.switch_on, switchOn);
    EXPECT_EQ(gene.mutability, flags);
    EXPECT_EQ(gene.mutability_degree, degree);
    EXPECT_EQ(gene.expression_variant, variant);
  }
}

TEST_F(NewGeneDialogTest, NothingIsMadeWithoutACaption) {
  CreateNewGene(host, std::nullopt);
  EXPECT_EQ(Create(L"Pigment", kCreate, Answers::Press(wxID_CANCEL)), nullptr);
  EXPECT_EQ(Create(L"Pigment", kCreate,
                   [](wxDialog& dialog) {
                     // Confirming an empty caption counts as no caption, just like cancelling. The
                     // cast to a reference throws if some other dialog opens here.
                     dynamic_cast<wxTextEntryDialog&>(dialog).SetValue(wxString());
                     return wxID_OK;
                   }),
            nullptr);
  // The dialog stays open for another attempt.
  EXPECT_TRUE(GetDialog().IsShown());
}
