/*
 * Tests the lobe editors: the Creatures 3 one, which has to keep tracts in step with their lobes,
 * and the one for games 1 and 2, with its dendrites, flags and rules. Most tests build a genome,
 * open an editor for one gene or a batch, set controls, press OK and compare the genes or the
 * bytes of the whole genome. The later ones press real keys, so they wait for the window to be
 * active and check where the focus is.
 */
#include <gmock/gmock.h>
#include <gtk/gtk.h>
#include <wx/uiaction.h>

#include "BrainHost.h"
#include "model/formats/GenomeWriter.h"
#include "support/TestPreferences.h"
#include "ui/widgets/FastVirtualComboBox.h"

namespace {

constexpr int kLobeId = 999, kWidth = 1002;
// The entry of the ID list that brings up the text box for an ID of one's own.
constexpr int kCustom = 10;

void Spin(wxWindow& editor, int id, int value) {
  auto& box = dynamic_cast<wxSpinCtrl&>(*editor.FindWindow(id));
  box.SetValue(value);
  Send(box, wxEVT_SPINCTRL, id);
}

// The control that a label belongs to; it was made first.
template <typename Control>
Control& Labelled(const wxWindow& editor, int page, const char* label) {
  // The search stays within one page because labels repeat: "Maximum #" is on page 2 and on page
  // 4.
  const wxWindow* from = FindChild<wxNotebook>(editor)->GetPage(static_cast<std::size_t>(page));
  wxWindow* labelled = wxWindow::FindWindowByLabel(ToWx(label), from);
  while (labelled && !dynamic_cast<Control*>(labelled)) labelled = labelled->GetPrevSibling();
  return dynamic_cast<Control&>(*labelled);
}

TEST(LobeEditor, TakesAnIdOfTheUsersOwn) {
  // A typed ID is put in lower case and filled up with spaces, "Ab" to "ab  ". A blank one is
  // dropped, and the letter outside ASCII in the fifth case becomes a space. Where nothing is
  // typed, the stored ID keeps its capital or its zero bytes.
  const struct {
    const char *stored, *typed, *id;
  } cases[] = {{"verb", "Ab", "ab  "},    {"verb", " ", "verb"},           {"verb", "", "verb"},
               {"Driv", nullptr, "Driv"}, {"verb", "caf\xC3\xA9", "caf "}, {"x\0\0\0", nullptr, "x"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.id);
    BrainHost host;
    std::string stored = test.stored;
    // The conversion from a C string stops at the first zero, so the zeros of "x" are put back
    // here.
    stored.resize(4, '\0');
    host.AddLobe("", 1).lobe_id = stored;
    host.AddTract("", "decn", 2).src_lobe_id = stored;
    const Bytes before = host.genome->GetGenomeBytes();
    BaseGeneDialog& editor = host.Edit(0);
    if (test.typed) {
      SetChoiceSelection(editor.FindWindow(kLobeId), kCustom);
      Send(*editor.FindWindow(kLobeId), wxEVT_CHOICE, kLobeId);
      wxTextCtrl& box = dynamic_cast<wxTextCtrl&>(*editor.FindWindow(kLobeId)->GetNextSibling());
      EXPECT_TRUE(box.IsShown() && box.IsEnabled());
      box.SetValue(ToWx(test.typed));
    }
    PressOk(editor);
    std::string expected = test.id;
    expected.resize(4, '\0');
    EXPECT_EQ(host.GeneAt<BrainLobeGene>(0).lobe_id, expected);
    EXPECT_EQ(host.GeneAt<BrainTractGene>(1).src_lobe_id, expected);
    // Renaming leaves the tract's range alone, as the lobe keeps its size.
    EXPECT_EQ(host.GeneAt<BrainTractGene>(1).src_upper_bound, 3);
    // A case that changes nothing may leave nothing to undo. Otherwise one undo has to bring back
    // the lobe and the tract together.
    if (host.undo.CanUndo()) host.undo.Undo();
    EXPECT_EQ(host.genome->GetGenomeBytes(), before);
  }
}

TEST(LobeEditor, ABatchTakesTheTractsAlong) {
  // With the height of 4, width 5 gives 20 neurons, so the tract ends at 19. Width 0 gives none,
  // and the end stays at 0 instead of going below it.
  for (const auto& [width, tract] :
       {std::pair{5, "aaaa->bbbb 0-19 0-19 3"}, std::pair{0, "aaaa->bbbb 0-0 0-0 3"}}) {
    BrainHost host;
    // The lobes differ in red, so a batch that wrote more than its ticked fields would show in the
    // check of red below.
    host.AddLobe("aaaa", 1).red = 1;
    host.AddLobe("bbbb", 2).red = 2;
    host.AddTract("aaaa", "bbbb", 3);
    BaseGeneDialog& editor = *OpenBatchEditor(host, {0, 1}, true);
    EXPECT_FALSE(editor.FindWindow(kWidth)->IsEnabled());
    Tick(wxWindow::FindWindowByLabel(wxS("Width"), &editor));
    Spin(editor, kWidth, width);
    PressOk(editor);
    EXPECT_THAT(host.Describe(), testing::ElementsAre("aaaa 1", "bbbb 2", tract));
    EXPECT_EQ(host.GeneAt<BrainLobeGene>(1).red, 2);
    EXPECT_EQ(host.undo.GetUndoName(), "Edit 2 Brain Lobe Genes");
  }
}

struct OldLobes : EditorHost {
  OldLobes(int game, int count) : EditorHost(MakeLobes(game, count)) {}
  // Static because it runs before the base class exists.
  static std::unique_ptr<Genome> MakeLobes(int game, int count) {
    GenomeBuilder builder(game);
    for (int i = 0; i < count; ++i) builder.AddFilled(0, 0, {1, 1, 4, 4}, {.id = i});
    return builder.Build();
  }
  BaseGeneDialog& EditNew() {
    GeneInsertEntry entry;
    entry.gene = CreateGene(0, 0);
    entry.gene->gene_id = 99;
    // The new gene isn't in the genome yet, so it has to be told which one it will belong to.
    entry.gene->genome = genome.get();
    auto& lobe = dynamic_cast<BrainLobeGene&>(*entry.gene);
    lobe.width = lobe.height = 4;
    return *OpenNewGeneEditor(*this, std::move(entry), -1);
  }
  BaseGeneDialog& Edit() { return *OpenGeneEditor(*this, &lobe()); }
  // The last gene, which is the new one once EditNew's editor has been accepted.
  BrainLobeGene& lobe() { return GeneAt<BrainLobeGene>(genome->GetGeneCount() - 1); }
};

TEST(OldLobeEditor, CountsTheNeuronsOfANewLobeWhereItWillStand) {
  OldLobes host(2, 5);
  BaseGeneDialog& editor = host.EditNew();
  // Lobes count from 0, so behind five others the new one is #5.
  EXPECT_TRUE(wxWindow::FindWindowByLabel(wxS("Lobe #5"), &editor));
  const wxWindow* count = wxWindow::FindWindowByLabel(wxS("36 neurons"), &editor);
  ASSERT_TRUE(count);
  EXPECT_EQ(
      count->GetToolTipText(),
      wxS("Width x Height is 16. The Community Edition builds 36 neurons, and the original engine 32."));
  // 10 x 4 is 40, more than the 36 that a lobe of 16 was raised to, so the plain product counts.
  // The label found above must change in place.
  Spin(editor, kWidth, 10);
  EXPECT_EQ(count->GetLabel(), wxS("40 neurons"));
  PressOk(editor);
  EXPECT_EQ(host.lobe().width, 10);
}

TEST(OldLobeEditor, OpensWithTheKeyboardOnItsFirstPage) {
  OldLobes host(2, 2);
  for (const bool isBatch : {false, true}) {
    SCOPED_TRACE(isBatch);
    BaseGeneDialog& editor = isBatch ? *OpenBatchEditor(host, {0, 1}, false) : host.Edit();
    const wxWindow* page = FindChild<wxNotebook>(editor)->GetPage(0);
    // The focus arrives some time after the window opens, so the test waits for it.
    EXPECT_TRUE(WaitFor([&] { return page->IsDescendant(wxWindow::FindFocus()); }));
    editor.Close();
    Settle();
  }
}

TEST(OldLobeEditor, StoresWhatItsControlsSay) {
  OldLobes host(1, 1);
  BaseGeneDialog& editor = host.EditNew();
  EXPECT_EQ(FindChild<wxNotebook>(editor)->GetPageCount(), 6U);
  auto& source = *FindChild<wxChoice>(*FindChild<wxNotebook>(editor)->GetPage(2));
  auto& other = dynamic_cast<wxTextCtrl&>(*source.GetNextSibling());
  EXPECT_FALSE(other.IsShown());
  // Entry 8 stands for a number of one's own and shows the text box beside the list.
  source.SetSelection(8);
  Send(source, wxEVT_CHOICE, source.GetId());
  EXPECT_TRUE(other.IsShown());
  // The source is one byte, so 300 doesn't fit and turns the box red.
  other.SetValue(wxS("300"));
  EXPECT_EQ(other.GetBackgroundColour(), *wxRED);
  other.SetValue(wxS("12"));
  EXPECT_NE(other.GetBackgroundColour(), *wxRED);

  Spin(editor, Labelled<wxSpinCtrl>(editor, 2, "Minimum #").GetId(), 10);
  // Set after a minimum of 10, the maximum of 5 pulls the minimum down with it, and both are
  // stored as 5.
  Spin(editor, Labelled<wxSpinCtrl>(editor, 2, "Maximum #").GetId(), 5);
  wxTextCtrl& leakage = Labelled<wxTextCtrl>(editor, 1, "Leakage rate");
  // Typed as 35 but stored as 32, as the check below shows.
  leakage.SetValue(wxS("35"));
  EXPECT_TRUE(
      wxWindow::FindWindowByLabel(wxS("Max gap to Rest State: about 9.9 secs (22 brain updates)"), &editor));
  // The third flag is bit 2, hence the 4 below.
  Tick(&Labelled<wxCheckBox>(editor, 1, "Flag 3"));
  PressOk(editor);
  const LobeDendrite& dendrite = host.lobe().dendrites[0];
  EXPECT_EQ(dendrite.source, 12);
  EXPECT_EQ(dendrite.min, 5);
  EXPECT_EQ(dendrite.max, 5);
  EXPECT_EQ(host.lobe().celltype_leakage, 32);
  EXPECT_EQ(host.lobe().celltype_flags, 4);
}

// The game reads a maximum below the minimum as another one, and such a genome can't be saved.
TEST(OldLobeEditor, ABatchOfMaximaTakesTheMinimaAlong) {
  OldLobes host(1, 2);
  host.GeneAt<BrainLobeGene>(0).dendrites[1].min = 3;
  host.GeneAt<BrainLobeGene>(0).dendrites[1].max = host.GeneAt<BrainLobeGene>(1).dendrites[1].max = 20;
  host.GeneAt<BrainLobeGene>(1).dendrites[1].min = 10;
  BaseGeneDialog& editor = *OpenBatchEditor(host, {0, 1}, true);
  Tick(wxWindow::FindWindowByLabel(wxS("Dendrite 1 Max Count"), &editor));
  Spin(editor, Labelled<wxSpinCtrl>(editor, 4, "Maximum #").GetId(), 5);
  PressOk(editor);
  // A minimum of 3 already fits under the new maximum of 5 and stays; the 10 has to come down to
  // 5.
  for (const auto& [position, minimum] : {std::pair{0U, 3}, std::pair{1U, 5}}) {
    EXPECT_EQ(host.GeneAt<BrainLobeGene>(position).dendrites[1].min, minimum);
    EXPECT_EQ(host.GeneAt<BrainLobeGene>(position).dendrites[1].max, 5);
  }
  EXPECT_FALSE(host.genome->GetGenomeBytes().empty());
}

TEST(OldLobeEditor, KeepsWiringFlagsThatNeedEachOther) {
  OldLobes host(2, 1);
  BaseGeneDialog& editor = host.Edit();
  // The steps build on each other. Interleave (bit 4) needs sequential dendrites (bit 0) and
  // per-axis scaling (bit 2), so turning it on gives 10101, and dropping bit 0 takes bit 4 along.
  // Inset (bit 3) needs bit 2 alone, so dropping that clears bits 2, 3 and 4 and leaves 00001.
  // Swap (bit 1) is then added without the others.
  const struct {
    const char* flag;
    bool on;
    int flags;
  } steps[] = {{"Interleave", true, 0b10101},
               {"Sequential dendrites", false, 0b00100},
               {"Inset target by fanout", true, 0b01100},
               {"Interleave", true, 0b11101},
               {"Per-axis scaling", false, 0b00001},
               {"Swap destination axes", true, 0b00011}};
  for (const auto& step : steps) {
    Tick(&Labelled<wxCheckBox>(editor, 2, step.flag), step.on);
    ASSERT_TRUE(editor.Apply());
    EXPECT_EQ(host.lobe().dendrites[0].wiring_flags, step.flags) << step.flag;
  }
}

constexpr int kStateRule = 1019;

// Unlike Send, this is a real key press and reaches whatever has the focus.
void Press(int key, int modifiers = 0) {
  wxUIActionSimulator().Char(key, modifiers);
  Settle();
}
// The toolkit doesn't tell when the focus is in a part of a list.
bool HasFocus(wxWindow& window) {
  GtkWidget* focus = gtk_window_get_focus(GTK_WINDOW(wxGetTopLevelParent(&window)->GetHandle()));
  return focus && (focus == window.GetHandle() || gtk_widget_is_ancestor(focus, window.GetHandle()));
}
void TabTo(wxWindow& window) {
  // A list can have several parts that take the focus. The bound of four turns a lost focus into a
  // failure instead of an endless loop.
  for (int i = 0; i < 4 && !HasFocus(window); ++i) Press(WXK_TAB);
  EXPECT_TRUE(HasFocus(window));
}
bool IsListOpen(const wxWindow& list) {
  // The program's own combo box knows whether its popup is open; for the others the GTK property
  // tells.
  if (const auto* combo = dynamic_cast<const FastVirtualComboBox*>(&list)) return combo->IsPopupShown();
  gboolean open = false;
  g_object_get(list.GetHandle(), "popup-shown", &open, nullptr);
  return open;
}

// From list to list with Tab, the first four opened and left by Return and Escape in turn, and OK.
void ReadRuleWithKeys(wxDialog& dialog) {
  EXPECT_TRUE(WaitFor([&] { return dialog.IsActive(); }));
  int key = WXK_RETURN, opened = 0;
  for (wxWindow* list : dialog.GetChildren()) {
    if (GetChoiceCount(list) == 0) continue;
    TabTo(*list);
    // From the fifth list on, reaching it with Tab is enough.
    if (++opened > 4) continue;
    Press(WXK_DOWN, wxMOD_ALT);
    EXPECT_TRUE(WaitFor([&] { return IsListOpen(*list); }, std::chrono::seconds(5)));
    // Passes on the current key and sets the other one for the next list: Return, Escape, Return,
    // Escape.
    Press(std::exchange(key, key == WXK_RETURN ? WXK_ESCAPE : WXK_RETURN));
    EXPECT_TRUE(WaitFor([&] { return !IsListOpen(*list); }, std::chrono::seconds(5)));
  }
  TabTo(*dialog.FindWindow(wxID_OK));
  // After a failure the focus may not be on OK, so Return might not close the modal dialog and the
  // test would hang.
  if (testing::Test::HasFailure()) return dialog.EndModal(wxID_CANCEL);
  Press(WXK_RETURN);
}

TEST(OldLobeEditor, ReadingARuleWithTheKeyboardKeepsItsBytes) {
  TestPreferences preferences;
  for (const int kind : {1, 2, 3}) {
    SCOPED_TRACE(kind);
    preferences.comboBoxImplementation = kind;
    OldLobes host(1, 1);
    host.lobe().celltype_state_rule.bytes = Hex("FF 17 00 0A 1D 09 00 01");
    const Bytes before = host.genome->GetGenomeBytes();
    BaseGeneDialog& editor = host.Edit();
    // Has to stand ready before the button is pressed, because the rule dialog is modal and Send
    // returns after it closes.
    Answers answers{Answers::Operate(ReadRuleWithKeys)};
    Send(*editor.FindWindow(kStateRule), wxEVT_BUTTON, kStateRule);
    PressOk(editor);
    EXPECT_TRUE(host.dialogs.GetDialogs().empty());
    EXPECT_EQ(host.genome->GetGenomeBytes(), before);
  }
}

// The toolkit's number boxes take these keys for a jump to their ends.
TEST(OldLobeEditor, TurningItsPagesChangesNoNumber) {
  OldLobes host(2, 1);
  // A value of 5 lies away from both ends of the range, so a jump to either would change the
  // bytes.
  host.lobe().dendrites[0].min = host.lobe().dendrites[0].max = 5;
  const Bytes before = host.genome->GetGenomeBytes();
  BaseGeneDialog& editor = host.Edit();
  EXPECT_TRUE(WaitFor([&] { return editor.IsActive(); }));
  auto& book = *FindChild<wxNotebook>(editor);
  for (const int page : {0, 2})
    for (const int key : {WXK_PAGEDOWN, WXK_PAGEUP}) {
      book.SetSelection(static_cast<std::size_t>(page));
      Settle();
      // The keys matter when a number box has the focus, so each round puts it there again.
      FindChild<wxSpinCtrl>(*book.GetCurrentPage())->SetFocus();
      Press(key, wxMOD_CONTROL);
      // From page 2 the keys lead to 3 and 1. From page 0, Page Up goes round to the last of the
      // six: (0 + 5) % 6 is 5.
      EXPECT_EQ(book.GetSelection(), key == WXK_PAGEDOWN ? page + 1 : (page + 5) % 6);
    }
  PressOk(editor);
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);
}

}  // namespace
