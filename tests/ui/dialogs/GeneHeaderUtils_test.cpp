/*
 * Tests the part of an editor that shows a gene's header, and the links that open the editor of a
 * gene. The parametrised test opens a whole editor for each case and demands that OK writes back
 * the same bytes. One test drives the header functions without an editor, in the order create,
 * load, change, apply. The others use simulated keys and mouse, so they wait for an active window
 * first.
 */
#include <wx/choice.h>
#include <wx/radiobut.h>
#include <wx/uiaction.h>

#include "EditorHost.h"
#include "ui/dialogs/framework/GeneLink.h"
#include "ui/widgets/ToWx.h"

namespace {

// The header, which is the same in all editors.
struct HeaderCase {
  int game;
  TestGeneHeader header;
  const char* stage;
  const char* sex;
};

class Header : public testing::TestWithParam<HeaderCase> {};

TEST_P(Header, ShowsAndKeepsTheBytes) {
  const HeaderCase& test = GetParam();
  EditorHost host(GenomeBuilder(test.game).Add(2, 6, Hex("01 C8"), test.header).Build());
  const Bytes before = host.genome->GetGenomeBytes();
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  editor->ReloadFromGene();
  auto* stages = FindChild<wxChoice>(*editor);
  EXPECT_EQ(stages->GetStringSelection(), ToWx(test.stage));
  // Seven entries cover the stages 0 to 6. A byte beyond them, such as 255, gets an eighth of its
  // own, and so can survive the OK.
  EXPECT_EQ(stages->GetCount(), test.header.switchOn > 6 ? 8U : 7U);
  auto* sex = dynamic_cast<wxRadioButton*>(wxWindow::FindWindowByLabel(ToWx(test.sex), editor));
  EXPECT_TRUE(sex && sex->GetValue());
  EXPECT_EQ(wxWindow::FindWindowByLabel(wxS("Do not express (carry)"), editor) != nullptr, test.game > 1);
  Send(*editor, wxEVT_BUTTON, wxID_OK);
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);
}

// The text for the byte 255 depends on the game: Youth in 3, Never in 2. The flags try both bits
// for the sex: 0x18 = 0x10 + 0x08 shows B, 0x0F has only the lower of the two and shows M, 0x10
// only the higher and shows F.
INSTANTIATE_TEST_SUITE_P(Games, Header,
                         testing::Values(HeaderCase{3, {.switchOn = 255, .flags = 0x18}, "Youth (255)", "B"},
                                         HeaderCase{2, {.switchOn = 255, .flags = 0x0F}, "Never (255)", "M"},
                                         HeaderCase{1, {.switchOn = 3, .flags = 0x10}, "Adolescent", "F"}));

TEST(HeaderControls, LimitsTypedNumbers) {
  // Numbers out of range go to the nearer end, 300 to 255 and -5 to 0, while a text without a
  // number has to end as 255.
  const struct {
    const char* degree;
    int stored;
  } cases[] = {{"300", 255}, {"-5", 0}, {"", 255}, {"abc", 255}, {"17 ", 17}};
  for (const auto& test : cases) {
    const auto genome = MakePigments({0});
    wxFrame frame(nullptr, wxID_ANY, wxString());
    GeneHeaderUtils::GeneHeaderControls controls;
    // The controls are made with the frame as parent and are still used below, after the returned
    // object is gone.
    delete GeneHeaderUtils::CreateGeneHeader(&frame, controls, genome->GetGene(0), false);
    GeneHeaderUtils::LoadHeaderFromGene(*genome->GetGene(0), controls, wxString());
    controls.degreeText->SetValue(ToWx(test.degree));
    GeneHeaderUtils::ApplyHeaderToGene(*genome->GetGene(0), controls);
    EXPECT_EQ(genome->GetGene(0)->mutability_degree, test.stored) << test.degree;
  }
}

TEST(HeaderControls, TakeNoVariantThatWouldNotBeStored) {
  EditorHost host(MakePigments({0}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
  // Tab leads from this check box to the box for the variant. Of the 94 typed there, the gene must
  // get 4.
  wxWindow::FindWindowByLabel(wxS("Do not express (carry)"), editor)->SetFocus();
  Settle();
  wxUIActionSimulator user;
  user.Char(WXK_TAB);
  user.Text("94");
  Settle();
  Send(*editor, wxEVT_BUTTON, wxID_OK);
  EXPECT_EQ(host.genome->GetGene(0)->expression_variant, 4);
}

// By a real mouse and key, because a box swallows the clicks on a plain text.
TEST(GeneLink, OpensTheEditorOfItsGene) {
  EditorHost host(MakePigments({0}));
  DialogContext context = host.MakeContext();
  context.geneIndex = 0;
  wxDialog window(&host, wxID_ANY, wxS("Links"));
  auto* box = new wxStaticBoxSizer(wxVERTICAL, &window, wxS("Box"));
  wxControl* link = CreateGeneLink(box->GetStaticBox(), wxS("Fur & skin"));
  BindGeneLink(*link, context, [](const Genome* genome, std::int64_t) { return genome->GetGene(0); });
  box->Add(link);
  window.SetSizerAndFit(box);
  window.Show();
  wxUIActionSimulator user;
  for (const bool byMouse : {true, false}) {
    // In the second round the editor opened in the first has had the activation, so the window is
    // brought to the front again before the key is sent.
    window.Raise();
    ASSERT_TRUE(WaitFor([&] { return window.IsActive(); }));
    link->SetFocus();
    Settle();
    if (byMouse) {
      user.MouseMove(link->GetScreenRect().GetPosition() + link->GetSize() / 2);
      user.MouseClick();
    } else {
      user.Char(WXK_SPACE);
    }
    EXPECT_TRUE(WaitFor([&] { return host.dialogs.GetDialogs().size() == 1; })) << byMouse;
    // Empties the list, since the next round again waits for exactly one dialog.
    host.dialogs.CloseAll();
  }
}

}  // namespace
