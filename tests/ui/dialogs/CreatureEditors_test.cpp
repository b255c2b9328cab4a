/*
 * Drives the dialogs for stimulus, genus, pose, gait, instinct, facial expression, organ and a few
 * related genes. Two tables set one control at a time, in a single gene or a batch, and compare
 * the resulting bytes; a third goes the other way and compares the text shown for given bytes. The
 * tests after them cover how controls depend on each other and on what is outside the dialog:
 * flags that follow other fields, a text kept in step with lists, and lists that follow a lobe or
 * the target game.
 */
#include <wx/collpane.h>
#include <wx/msgdlg.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

#include "EditorControls.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/GenusGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/StimulusGene.h"
#include "model/queries/ChoiceTexts.h"
#include "ui/widgets/ToWx.h"

namespace {

// Shown by the text itself, for warnings in several lines.
bool Says(const wxWindow& window, const wxString& text) {
  // Looks at descendants only, not at the window itself. A hidden label doesn't count, so a
  // warning that exists but isn't shown reads as absent.
  for (const wxWindow* child : window.GetChildren()) {
    wxString label = child->GetLabel();
    label.Replace(wxS("\n"), wxS(" "));
    if ((child->IsShownOnScreen() && label.Contains(text)) || Says(*child, text)) return true;
  }
  return false;
}

// In these strings a quote starts literal characters that run to the next space, and the other
// parts are hex bytes, with "00*8" for a repeated one.
constexpr const char *kStimulus = "05 00 FF 00 00 FF 7C FF 7C FF 7C FF 7C",
                     *kOldStimulus = "05 00 FF 00 00 00 00 00 00 00 00 00 00",
                     *kInstinct = "02 07 00 00 00 00 04 FF 7C", *kGait = "00 01 02 03 04 05 06 07 08",
                     *kFace = "00 09 80 00 7C 01 7C 02 7C FF 7C", *kOrgan = "01 02 03 04 05",
                     *kPose = "05 '0123X?01XX2310XA";

// Columns: game, gene type, subtype, body, control ID, new value, and the body expected
// afterwards. In game 3 the stimulus chemical lists begin with an entry for unused, stored as FF,
// and entry n is stored as n - 1: 109 gives 108, which is 6C. In game 1 the value goes in
// unshifted, so 40 gives 28 hex. Setting control 2100 to 10 writes 0A and, in game 3 only, also
// turns on flag 8 in byte 4.
const Edit kEdits[] = {
    {3, 2, 0, kStimulus, 2001, 98, "62 00 FF 00 00 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2100, 10, "05 0A FF 00 08 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2002, 3, "05 00 03 00 00 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, "05 00 03 00 00 FF 7C FF 7C FF 7C FF 7C", 2002, 16, kStimulus},
    {3, 2, 0, kStimulus, 2101, 1, "05 00 FF 01 08 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2003, 1, "05 00 FF 00 09 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2005, 1, "05 00 FF 00 04 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2011, 1, "05 00 FF 00 10 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2014, 1, "05 00 FF 00 80 FF 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2021, 109, "05 00 FF 00 00 6C 7C FF 7C FF 7C FF 7C"},
    {3, 2, 0, "05 00 FF 00 00 FF 7C FF 7C FF 7C 00 7C", 2024, 0, kStimulus},
    {3, 2, 0, kStimulus, 2102, 0, "05 00 FF 00 00 FF 00 FF 7C FF 7C FF 7C"},
    {3, 2, 0, kStimulus, 2105, 248, "05 00 FF 00 00 FF 7C FF 7C FF 7C FF F8"},
    {1, 2, 0, kOldStimulus, 2100, 10, "05 0A FF 00 00 00 00 00 00 00 00 00 00"},
    {2, 2, 0, kOldStimulus, 2002, 3, "05 00 02 00 00 00 00 00 00 00 00 00 00"},
    {1, 2, 0, kOldStimulus, 2004, 1, "05 00 FF 00 02 00 00 00 00 00 00 00 00"},
    {1, 2, 0, kOldStimulus, 2021, 40, "05 00 FF 00 00 28 00 00 00 00 00 00 00"},
    {2, 2, 0, kOldStimulus, 2105, 255, "05 00 FF 00 00 00 00 00 00 00 00 00 FF"},
    {2, 2, 1, "00 'EVE_ADAM", 2001, 3, "03 'EVE_ADAM"},
    {3, 2, 3, kPose, 1000, 255, "FF '0123X?01XX2310XA"},
    {3, 2, 3, kPose, 2002, 6, "05 '!123X?01XX2310XA"},
    {3, 2, 3, kPose, 2100, 7, "05 '0523X?01XX2310XA"},
    {3, 2, 3, kPose, 2113, 4, "05 '0123X?01XX23103A"},
    {2, 2, 3, "05 '!!7XXXXXXXXXXXX", 2102, 1, "05 '!!70XXXXXXXXXXX"},
    {3, 2, 4, kGait, 1000, 15, "0F 01 02 03 04 05 06 07 08"},
    {3, 2, 4, kGait, 1001, 255, "00 FF 02 03 04 05 06 07 08"},
    {1, 2, 4, kGait, 1008, 0, "00 01 02 03 04 05 06 07 00"},
    {3, 2, 5, kInstinct, 10000, 0, "00 00 00 00 00 00 04 FF 7C"},
    {3, 2, 5, kInstinct, 10002, 5, "02 07 00 00 05 00 04 FF 7C"},
    {3, 2, 5, kInstinct, 10008, 0, "02 07 00 00 00 00 00 FF 7C"},
    {3, 2, 5, kInstinct, 10009, 4, "02 07 00 00 00 00 04 03 7C"},
    {3, 2, 5, kInstinct, 10003, 0, "02 07 00 00 00 00 04 FF 00"},
    {1, 2, 5, kInstinct, 10001, 7, "02 07 07 00 00 00 04 FF 7C"},
    {2, 2, 5, kInstinct, 10007, 0, kInstinct},
    {2, 2, 5, kInstinct, 10009, 21, "02 07 00 00 00 00 04 15 7C"},
    {1, 2, 5, kInstinct, 10003, 255, "02 07 00 00 00 00 04 FF FF"},
    {3, 2, 7, "80 80", 2001, 3, "03 80"},
    {2, 2, 7, "80 80", 2002, 200, "80 C8"},
    {3, 2, 8, kFace, 2011, 5, "05 09 80 00 7C 01 7C 02 7C FF 7C"},
    {3, 2, 8, kFace, 2001, 255, "00 09 FF 00 7C 01 7C 02 7C FF 7C"},
    {3, 2, 8, kFace, 2012, 0, "00 09 80 FF 7C 01 7C 02 7C FF 7C"},
    {3, 2, 8, kFace, 2015, 20, "00 09 80 00 7C 01 7C 02 7C 13 7C"},
    {3, 2, 8, kFace, 2006, 62, "00 09 80 00 7C 01 7C 02 7C FF 3E"},
    {2, 3, 0, kOrgan, 12000, 255, "FF 02 03 04 05"},
    {3, 3, 0, kOrgan, 12001, 0, "01 00 03 04 05"},
    {3, 3, 0, kOrgan, 12002, 9, "01 02 09 04 05"},
    {3, 3, 0, kOrgan, 12003, 9, "01 02 03 09 05"},
    {3, 3, 0, kOrgan, 12004, 9, "01 02 03 04 09"},
};

TEST(CreatureEditors, ChangeTheBytesOfOneControl) {
  ExpectEdits(kEdits);
}

TEST(CreatureEditors, LeaveFieldsOfABatchThatAreNotTicked) {
  const BatchEdit edits[] = {
      {2, 0, "Amount 2", 2103, 7, [](Bytes& body) { body[8] = 7; }},
      {2, 0, "Significance", 2100, 10, [](Bytes& body) { body[1] = 10, body[4] |= 8; }},
      {2, 3, "Pose Number", 1000, 7, [](Bytes& body) { body[0] = 7; }},
      {2, 4, "Pose 3", 1003, 7, [](Bytes& body) { body[3] = 7; }},
      {2, 5, "Input 2 (Lobe + Neuron)", 10001, 3, [](Bytes& body) { body[2] = 3, body[3] = 0; }},
      {2, 5, "Action", 10008, 3, [](Bytes& body) { body[6] = 3; }},
      {2, 8, "Drive 2", 2013, 7, [](Bytes& body) { body[5] = 6; }}};
  for (const BatchEdit& edit : edits)
    ExpectBatchEdit(edit, [&](int gene) {
      // Poses are filled with the characters 0 to 2 because the editor refuses characters that a
      // body part doesn't take. The other subtypes get numbers below 90, which differ from gene to
      // gene, so a field that leaks from one to the next is seen.
      return Bytes(65, static_cast<std::uint8_t>(edit.subtype == 3 ? '0' + gene % 3 : gene % 90));
    });
}

// Values that a list doesn't have, and what stands for one.
TEST(CreatureEditors, ShowEveryValueInWords) {
  // The stimulus rows for game 3 show that its chemical bytes are rotated: 00 is 148, 6B (107) is
  // 255, and 6C (108) starts again at 1, while FF means unused. An input without a lobe shows its
  // neuron as unused too, even where the neuron byte is 07.
  const struct {
    int game, subtype;
    const char* body;
    int control;
    const wchar_t* text;
  } cases[] = {
      {3, 0, "05 00 FF 00*10", 2002, L"<none>"},
      {3, 0, "05 00 14 00*10", 2002, L"Unknown action (20)"},
      {3, 0, "05 00 FF 00 00 FF 7C 00 7C 6B 7C 6C 7C", 2021, L"Unused"},
      {3, 0, "05 00 FF 00 00 FF 7C 00 7C 6B 7C 6C 7C", 2022, L"148 (148)"},
      {3, 0, "05 00 FF 00 00 FF 7C 00 7C 6B 7C 6C 7C", 2023, L"255 (255)"},
      {3, 0, "05 00 FF 00 00 FF 7C 00 7C 6B 7C 6C 7C", 2024, L"1 (1)"},
      {1, 0, "05 00 03 00*10", 2002, L"Neuron 3"},
      {2, 3, "05 '!!7XXXXXXXXXXXX", 2100, L"!"},
      {2, 3, "05 '!!7XXXXXXXXXXXX", 2101, L"7"},
      {2, 3, "05 '!!7XXXXXXXXXXXX", 2113, L"X - Don't change"},
      {3, 4, "0C 00*8", 1000, L"Special gait 12"},
      {3, 4, "0C 00*8", 1008, L"<empty>"},
      {3, 5, "00 07 00*4 C8 28 7C", 10000, L"<NOT USED>"},
      {3, 5, "00 07 00*4 C8 28 7C", 10005, L"<NOT USED>"},
      {3, 5, "00 07 00*4 C8 28 7C", 10008, L"Unknown action (200)"},
      {3, 5, "00 07 00*4 C8 28 7C", 10009, L"Unknown drive (40)"},
      {3, 8, "07 00 80 11 00 FF 00*5", 2011, L"Happy (7)"},
      {3, 8, "07 00 80 28 00 FF 00*5", 2012, L"Unknown drive (40)"},
      {3, 8, "07 00 80 28 00 FF 00*5", 2013, L"None"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::Message() << test.body << ", control " << test.control);
    EditorHost host(GenomeBuilder(test.game).Add(2, test.subtype, Hex(test.body)).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    EXPECT_EQ(Shown(editor, test.control), test.text);
  }
}

TEST(GenusEditor, StoresACharacterAsOneByte) {
  const struct {
    const char *typed, *stored;
  } cases[] = {{"Bj\u00f6rn", "Bj\xF6rn"}, {"Ji\u0159\u00ed", "Ji\xED"}};
  for (const auto& test : cases) {
    EditorHost host(GenomeBuilder(3).AddFilled(2, 1, Hex("00 'EVE_")).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    Type(editor, 2002, wxString::FromUTF8(test.typed));
    Settle();
    ASSERT_TRUE(editor->Apply());
    EXPECT_EQ(host.GeneAt<GenusGene>(0).mum, test.stored);
  }
}

TEST(GenusEditor, LocksTheHeaderInOldGames) {
  for (const int game : {1, 2, 3}) {
    EditorHost host(GenomeBuilder(game).AddFilled(2, 1, Hex("00 'EVE_ADAM")).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    EXPECT_EQ(wxWindow::FindWindowByLabel(wxS("Dup"), editor)->IsEnabled(), game == 3);
  }
}

// Significance, intensity and modulation need a flag as soon as the user has set one of them.
TEST(StimulusEditor, KeepsTheResponseFlagInStep) {
  const wxString note = wxS("only take effect in the Community Edition");
  // Opening a gene must not touch the flag: with significance 0 it stays 8 or 0 as it was. Once
  // the user changes the significance, the flag follows it, so 10 sets it, and going back to 0
  // clears it even where the gene came with 8.
  const struct {
    int features;
    std::vector<int> significances;  // set one after the other
    int stored;
  } cases[] = {{8, {}, 8}, {0, {}, 0}, {0, {10}, 8}, {0, {10, 0}, 0}, {8, {10, 0}, 0}, {8, {10}, 8}};
  for (const auto& test : cases) {
    Bytes body = Hex("05 00 FF 00 00 FF 7C FF 7C FF 7C FF 7C");
    body[4] = static_cast<std::uint8_t>(test.features);
    EditorHost host(GenomeBuilder(3).Add(2, 0, body).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    EXPECT_EQ(Says(*editor, note), test.features != 0);
    for (const int significance : test.significances) Change(editor, 2100, significance);
    EXPECT_EQ(Says(*editor, note), test.stored != 0);
    ASSERT_TRUE(editor->Apply());
    EXPECT_EQ(host.GeneAt<StimulusGene>(0).features, test.stored);
  }
}

TEST(PoseEditor, KeepsTextAndListsInStep) {
  EditorHost host(GenomeBuilder(3).Add(2, 3, Hex("05 58*16")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  // The first character belongs to list 2002, the second to 2100, the third to 2101, and so on.
  // Characters not typed yet are filled up with X when the pose is stored.
  Type(editor, 1001, wxS("3?1"));
  EXPECT_EQ(Shown(editor, 2002), wxS("3 - Facing left (West)"));
  EXPECT_EQ(Shown(editor, 2100), wxS("? - Toward IT"));
  EXPECT_EQ(Shown(editor, 2101), wxS("1 - Leaning forward"));
  Type(editor, 1001, wxS("3?15"));
  {
    // The fourth character is the left thigh, which doesn't take a 5. The block ends before the
    // corrected text is applied, so a message at that point wouldn't be answered here.
    const Answers answers{[](wxDialog& dialog) {
      EXPECT_EQ(dynamic_cast<wxMessageDialog&>(dialog).GetMessage(),
                wxS("The pose string's Left Thigh can't be '5'. It takes one of X0123."));
      return wxID_OK;
    }};
    EXPECT_FALSE(editor->Apply());
  }
  Type(editor, 1001, wxS("3?1"));
  ASSERT_TRUE(editor->Apply());
  EXPECT_EQ(host.GeneAt<PoseGene>(0).pose_string, "3?1XXXXXXXXXXXXX");
}

TEST(PoseEditor, ListsTakeTheKeyboardOnlyWhileTheyAreSeen) {
  EditorHost host(GenomeBuilder(3).Add(2, 3, Hex("05 58*16")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  auto& pane = *FindChild<wxCollapsiblePane>(*editor);
  // The first round finds the pane closed and checks the state that the dialog opens with; the
  // others open and close it. The lists have to be disabled while hidden, or the Tab key would
  // stop at controls that nobody sees.
  for (const bool isOpen : {false, true, false}) {
    if (pane.IsExpanded() != isOpen) {
      pane.Collapse(!isOpen);
      wxCollapsiblePaneEvent event(&pane, pane.GetId(), !isOpen);  // only a click sends it
      pane.ProcessWindowEvent(event);
    }
    EXPECT_EQ(editor->FindWindow(2100)->IsEnabled(), isOpen);
  }
}

TEST(PoseEditor, TakesOnlyWhatAPoseCanHold) {
  EditorHost host(GenomeBuilder(2).Add(2, 3, Hex("05 30*15")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  // The simulator sends real key strokes to whatever has the focus, so the dialog must be active
  // before any are typed.
  ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
  auto& pose = dynamic_cast<wxTextCtrl&>(*editor->FindWindow(1001));
  pose.SetFocus();
  pose.SetSelection(0, 4);
  // The first four of fifteen zeros are selected. The "a" is dropped, each x becomes X, and the
  // remaining four characters replace the selection, which gives X3X1 and keeps the length at 15.
  // The keys arrive as events, hence the wait below.
  wxUIActionSimulator().Text("ax3x1");
  EXPECT_TRUE(WaitFor([&] { return pose.GetValue().StartsWith(wxS("X3X1")); })) << pose.GetValue();
  EXPECT_EQ(pose.GetValue().length(), 15U);
}

// A lobe of 4 x 4 neurons in tissue 1, and an instinct.
std::unique_ptr<Genome> MakeInstinct(const char* lobeId, const char* instinct) {
  // The two 04 bytes are width and height, and the closing 01 is the tissue. The lobe becomes gene
  // 0 and the instinct gene 1.
  const Bytes lobe = Hex(std::string("'") + lobeId + " 00 01 00*4 04 04 00*4 01");
  return GenomeBuilder(3).AddFilled(0, 0, lobe).Add(2, 5, Hex(instinct)).Build();
}

TEST(InstinctEditor, TellsWhichVerbNeuronTheGameMeans) {
  // Input 1 is unused and input 2 has lobe byte 02, one more than tissue 1, so control 10006 lists
  // the neurons of the verb lobe.
  EditorHost host(MakeInstinct("verb", "00 00 02 06 00 00 04 FF 7C"));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(1));
  EXPECT_EQ(Shown(editor, 10006), wxS("Get it"));
  EXPECT_TRUE(Says(*editor, wxS("In the original C3/DS engine, Input 2 adds input to the verb neuron for "
                                "Approach it.")));
  Change(editor, 10006, 1);
  EXPECT_FALSE(Says(*editor, wxS("In the original")));
}

TEST(InstinctEditor, KeepsANeuronThatTheGameWraps) {
  for (const bool chosen : {false, true}) {
    const std::unique_ptr<Genome> empty = GenomeBuilder(2).AddBlank(2, 5).Build();
    // Eight past the end of the lobe wraps round to neuron 8. The list shows that one, but the
    // gene must keep the larger number.
    const int neuron = CountLobeNeurons(empty.get(), 1) + 8;
    GenomeBuilder builder(2);
    builder.Add(2, 5, {1, static_cast<std::uint8_t>(neuron), 0, 0, 0, 0, 4, 0, 0});
    EditorHost host(builder.Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    EXPECT_EQ(Shown(editor, 10005), wxS("Neuron 8"));
    if (chosen) Change(editor, 10005, 9);
    // Choosing the wrapped neuron again has to bring back the number that the gene came with and
    // not a plain 8.
    if (chosen) Change(editor, 10005, 8);
    ASSERT_TRUE(editor->Apply());
    EXPECT_EQ(host.genome->GetGenomeBytes(), builder.GetBytes());
  }
}

TEST(InstinctEditor, FollowsTheLobe) {
  EditorHost host(MakeInstinct("driv", "02 03 00 00 00 00 04 FF 7C"));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(1));
  EXPECT_EQ(GetChoiceCount(editor->FindWindow(10005)), 16U);
  Change(editor, 10005, 5);
  host.GeneAt<BrainLobeGene>(0).width = 5;
  // Writing to the field tells nobody, so the open dialog learns of the new width only through
  // this call. The lobe grows from 4 x 4 to 5 x 4 neurons, and the choice made but not yet applied
  // has to survive the refill.
  host.genome->NotifyChanged(0);
  EXPECT_EQ(GetChoiceCount(editor->FindWindow(10005)), 20U);
  EXPECT_EQ(Shown(editor, 10005), wxS("Neuron 5"));
}

TEST(FacialExpressionEditor, FollowsTheTargetGame) {
  EditorHost host(GenomeBuilder(3).Add(2, 8, Hex("07 00 80 10 00 FF 00*5")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  const struct {
    TargetGame game;
    const wchar_t *expression, *drive;
  } cases[] = {{TargetGame::CreaturesVillage, L"Very Happy", L"DOWN"},
               {TargetGame::CreaturesAdventures, L"Very Happy", L"Unknown drive (16)"},
               {TargetGame::C3DockingStation, L"Happy (7)", L"DOWN"}};
  for (const auto& test : cases) {
    host.genome->SetTargetGame(test.game);
    // The same bytes, expression 7 and drive 16, take their names from the target game. The editor
    // stays open throughout, so its lists have to be refilled after each switch.
    host.dialogs.RefreshChoiceLists();
    EXPECT_EQ(Shown(editor, 2011), test.expression);
    EXPECT_EQ(Shown(editor, 2012), test.drive);
  }
}

}  // namespace
