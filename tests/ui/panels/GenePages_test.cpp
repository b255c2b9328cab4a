/*
 * Checks how panels that list genes keep up with a genome that changes underneath them: which rows
 * stay open or selected, how often a list is painted, where its view rests and which editor page
 * it opens. A page is built for a host window and given the host's genome; then genes are changed
 * directly or through undo commands, and the rows are read back from the control or its model.
 * Paint counts mean something only once earlier frames are drained, so a count is taken and thrown
 * away before the change that is measured.
 */
#include <gtk/gtk.h>
#include <wx/button.h>
#include <wx/uiaction.h>

#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "ui/brain/BrainHost.h"
#include "ui/panels/BrainPanel.h"
#include "ui/panels/BrainTableList.h"
#include "ui/panels/GenotypePanel.h"
#include "ui/panels/OrganViewPanel.h"
#include "ui/panels/OutlineCtrl.h"
#include "undo/commands/ChangeIDCommand.h"
#include "undo/commands/DeleteGeneCommand.h"

// The pages whose rows are genes.

namespace {

// Gives a page the genome of its host for the length of a test. The page is made with new and not
// deleted here; only its genome is taken away at the end.
template <typename Page>
struct ShownPage {
  explicit ShownPage(EditorHost& host) : page(*new Page(&host)) {
    // Makes the host lay itself out now that the page exists, before the genome fills the page.
    host.SendSizeEvent();
    page.SetGenome(host.GetGenome());
    Settle();
  }
  // The tests declare this after the host, so it runs first and the page lets go of the genome
  // while the host still has it.
  ~ShownPage() { page.SetGenome(nullptr); }
  Page& page;
};

// Counts the "draw" signals of a GTK widget. The handler writes to the counter through a pointer,
// so the object has to stay at its address.
class Drawings {
 public:
  explicit Drawings(GtkWidget* widget) {
    // The unary plus turns the lambda into a plain function pointer, which the callback cast
    // needs. Returning FALSE lets GTK go on and draw the widget as usual.
    g_signal_connect(widget, "draw", G_CALLBACK(+[](GtkWidget*, void*, int* count) {
                       ++*count;
                       return gboolean(FALSE);
                     }),
                     &m_count);
  }
  // Returns the draws since the last call and starts again from zero, so two calls around a change
  // measure just that change.
  int Take() {
    // What was asked for is drawn with the next frame.
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(60);
    // The condition looks at the clock and not at the count, so a second, needless draw within the
    // time is counted as well.
    WaitFor([&] { return std::chrono::steady_clock::now() > end; });
    return std::exchange(m_count, 0);
  }

 private:
  int m_count = 0;
};

// Reads the rows of an outline through its data model, so closed and scrolled-off rows can be
// found too.
struct Tree {
  explicit Tree(const wxWindow& page) : control(*FindChild<OutlineCtrl>(page)) {}

  // The first column holds an icon together with its text, so the variant has to be unpacked
  // before the text can be compared.
  wxString GetText(const wxDataViewItem& item) const {
    wxVariant value;
    control.GetModel()->GetValue(value, item, 0);
    wxDataViewIconText text;
    text << value;
    return text.GetText();
  }
  // The first row below `parent` that begins so.
  wxDataViewItem Find(const wxString& start, const wxDataViewItem& parent = wxDataViewItem()) const {
    // An item made by default stands for the invisible root, so without a parent the top-level
    // rows are searched. If no row matches, the same kind of item comes back and its IsOk() is
    // false.
    wxDataViewItemArray rows;
    control.GetModel()->GetChildren(parent, rows);
    for (const wxDataViewItem& row : rows)
      if (GetText(row).StartsWith(start)) return row;
    return wxDataViewItem();
  }
  OutlineCtrl& control;
};

// Two poses with the numbers 0 and 1 are renumbered, deleted and restored, while their category
// has to stay open and the one beside it closed.
TEST(GenePages, ACategoryStaysOpenWhileItsGenesChange) {
  EditorHost host(GenomeBuilder(3).AddBlank(2, 3).AddBlank(2, 3, {.id = 1}).Build());
  const ShownPage<GenotypePanel> shown(host);
  const Tree tree(shown.page);
  tree.control.Expand(tree.Find(L"Poses"));
  // Looks the rows up by text on each call instead of keeping items from before the change.
  const auto expectPoses = [&](const wxString& first, const wxString& second) {
    const wxDataViewItem poses = tree.Find(L"Poses");
    EXPECT_TRUE(tree.control.IsExpanded(poses));
    EXPECT_FALSE(tree.control.IsExpanded(tree.Find(L"Instincts")));
    EXPECT_TRUE(tree.Find(first, poses).IsOk()) << first;
    EXPECT_TRUE(tree.Find(second, poses).IsOk()) << second;
  };
  expectPoses(L"0000 Pose", L"0001 Pose");
  host.undo.Submit(std::make_unique<ChangeIDCommand>(host, 1, 7, false));
  expectPoses(L"0000 Pose", L"0007 Pose");
  host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 0));
  // Only the pose with number 7 is left, so both lookups ask for the same row.
  expectPoses(L"0007 Pose", L"0007 Pose");
  // The first undo brings back the deleted pose, the second turns number 7 into 1 again.
  host.undo.Undo();
  host.undo.Undo();
  expectPoses(L"0000 Pose", L"0001 Pose");
}

// The selection has to follow the gene itself and not its position, through two insertions before
// it and until it is removed.
TEST(GenePages, TheSameGeneOfAnOrganStaysSelected) {
  GenomeBuilder builder(3);
  // Seven other genes come first, so the reactions stand at 7 and 8. An insertion at 2 moves them
  // to 8 and 9, and a selection kept by position would then be on the wrong gene.
  for (int i = 0; i < 7; ++i) builder.AddBlank(1, 3);
  EditorHost host(builder.AddBlank(1, 2, {.id = 3}).AddBlank(1, 2, {.id = 4}).Build());
  const ShownPage<OrganViewPanel> shown(host);
  const Tree tree(shown.page);
  const auto expand = [&](const wxString& text, const wxDataViewItem& parent) {
    const wxDataViewItem row = tree.Find(text, parent);
    tree.control.Expand(row);
    return row;
  };
  const wxDataViewItem reactions = expand(L"Reactions", expand(L"Body", wxDataViewItem()));
  tree.control.Select(tree.Find(L"[007]", reactions));
  // Taken before the insertions, so that the editor opened later can be matched to this very gene
  // by its unique id.
  const Gene* gene = host.genome->GetGene(7);

  host.genome->InsertGene(CreateGene(2, 3), 2);
  EXPECT_TRUE(tree.GetText(tree.control.GetSelection()).StartsWith(L"[008]"));
  auto& edit = *FindChild<wxButton>(shown.page);
  // Buttons get their enabled state from update events that normally come when the program is
  // idle. Sending them here makes the state current before it is read.
  shown.page.UpdateWindowUI(wxUPDATE_UI_RECURSE);
  EXPECT_TRUE(edit.IsEnabled());
  Send(edit, wxEVT_BUTTON, edit.GetId());
  EXPECT_TRUE(host.dialogs.FindDialog(gene->uniqueId));

  // Also when it gets into another organ.
  host.genome->InsertGene(CreateGene(3, 0), 5);
  EXPECT_TRUE(tree.GetText(tree.control.GetSelection()).StartsWith(L"[009]"));
  // The selected gene has been pushed from 7 to 8 to 9 by now, so this removes it and leaves the
  // button nothing to edit.
  host.genome->RemoveGene(9);
  shown.page.UpdateWindowUI(wxUPDATE_UI_RECURSE);
  EXPECT_FALSE(edit.IsEnabled());
  // Closes what the button opened and lets that finish while the host still exists.
  host.dialogs.CloseAll();
  Settle();
}

// The poses take positions 0 to 199 and one gene of another category follows at 200, which gives a
// change in a closed category, in a visible row and in a row below the view.
TEST(GenePages, AreDrawnOnceForWhatTheyShowAndElseNotAtAll) {
  GenomeBuilder builder(3);
  for (int i = 0; i < 200; ++i) builder.AddBlank(2, 3, {.id = i});
  EditorHost host(builder.AddBlank(1, 0).Build());
  const ShownPage<GenotypePanel> shown(host);
  const Tree tree(shown.page);
  Drawings drawings(tree.control.GtkGetTreeView());
  const auto changeId = [&](std::size_t position) {
    // Drains the draws that earlier steps asked for, such as the expansion, so they are not
    // charged to this change.
    drawings.Take();
    // The field is written directly, so the page hears of it only through the notification on the
    // next line.
    host.genome->GetGene(position)->gene_id = 250;
    host.genome->NotifyChanged(position);
    return drawings.Take();
  };
  EXPECT_EQ(changeId(0), 0);  // its category is closed
  tree.control.Expand(tree.Find(L"Poses"));
  EXPECT_EQ(changeId(1), 1);
  EXPECT_EQ(changeId(199), 0);  // further down
  EXPECT_EQ(changeId(200), 0);
}

// Removing a row above the view has to shift the scroll offset by one row, so that the same rows
// stay in sight.
TEST(GenePages, TheirViewStaysWhereItIs) {
  GenomeBuilder builder(3);
  for (int i = 0; i < 200; ++i) builder.AddBlank(2, 3, {.id = i});
  EditorHost host(builder.Build());
  const ShownPage<GenotypePanel> shown(host);
  const Tree tree(shown.page);
  tree.control.Expand(tree.Find(L"Poses"));
  tree.control.Select(tree.Find(L"0150", tree.Find(L"Poses")));
  tree.control.EnsureVisible(tree.control.GetSelection());
  Drawings drawings(tree.control.GtkGetTreeView());
  const auto removeGene = [&] {  // the place of the view after it
    host.genome->RemoveGene(3);
    drawings.Take();
    GdkRectangle place;
    // The rectangle is in tree coordinates, so its y says how far the view is scrolled down from
    // the first row.
    gtk_tree_view_get_visible_rect(GTK_TREE_VIEW(tree.control.GtkGetTreeView()), &place);
    return place.y;
  };
  drawings.Take();
  const int place = removeGene();
  const int height = tree.control.GetItemRect(tree.control.GetSelection()).height;
  // Makes sure that the view is far down the list and the removed row, the fourth, really lies
  // above it.
  EXPECT_GT(place, 100 * height);
  EXPECT_NEAR(removeGene(), place - height, 3);  // with the gap between rows
  EXPECT_EQ(tree.GetText(tree.control.GetSelection()), L"0150 Pose");
}

// Genes 0 and 1 are lobes and gene 2 is something else: renumbering gene 2 must not paint the
// list, while deleting gene 1 must paint it once.
TEST(GenePages, TheBrainFollowsLobesOnly) {
  BrainHost host;
  host.AddLobe("aaaa", 1);
  host.AddLobe("bbbb", 2);
  host.genome->AddGene(CreateGene(1, 0));
  const ShownPage<BrainPanel> shown(host);
  const auto& lobes = *FindChild<BrainTableList>(shown.page);
  ASSERT_EQ(lobes.GetItemCount(), 2);
  // The rows are painted by a child window of the list, so the draws are counted there.
  Drawings drawings(lobes.GetChildren().back()->GetHandle());
  drawings.Take();
  host.undo.Submit(std::make_unique<ChangeIDCommand>(host, 2, 9, false));
  EXPECT_EQ(drawings.Take(), 0);
  host.undo.Submit(std::make_unique<DeleteGeneCommand>(host, 1));
  EXPECT_EQ(drawings.Take(), 1);
  EXPECT_EQ(lobes.GetItemCount(), 1);
  EXPECT_EQ(lobes.GetItemText(0, 0), L"aaaa");
}

// Picks entries of the context menu by keyboard and checks that the editor of the lobe opens at
// the matching notebook page.
TEST(GenePages, TheBrainOpensEditorsAtTheirRules) {
  BrainHost host;
  host.AddLobe("aaaa", 1);
  host.AddTract("aaaa", "aaaa", 2);
  const ShownPage<BrainPanel> shown(host);
  auto& lobes = *FindChild<BrainTableList>(shown.page);
  const auto chooseEntry = [&](int entry) {
    Settle();
    // The open menu holds up the code that showed it until it is closed, so the keys are queued
    // first and typed while the menu is up.
    lobes.CallAfter([entry] {
      wxUIActionSimulator keys;
      for (int i = 0; i < entry; ++i) keys.Char(WXK_DOWN);
      keys.Char(WXK_RETURN);
    });
    wxContextMenuEvent event(wxEVT_CONTEXT_MENU, lobes.GetId(), wxDefaultPosition);
    lobes.ProcessWindowEvent(event);
    Settle();
  };
  const std::uint64_t lobe = host.genome->GetGene(0)->uniqueId;
  BaseGeneDialog* editor = nullptr;
  // In the second round the editor is already open, so the same dialog has to turn to page 3
  // instead of a second one appearing.
  for (const int page : {2, 3}) {
    // Simulated keys go to whatever window has the focus, and the editor of the round before may
    // have taken it.
    host.Raise();
    lobes.SetFocus();
    ASSERT_TRUE(WaitFor([&] { return host.IsActive(); }));
    chooseEntry(page);  // behind the first, which opens the editor alone
    ASSERT_TRUE(host.dialogs.FindDialog(lobe));
    EXPECT_TRUE(!editor || editor == host.dialogs.FindDialog(lobe));
    editor = host.dialogs.FindDialog(lobe);
    EXPECT_EQ(FindChild<wxNotebook>(*editor)->GetSelection(), page);
  }
  host.dialogs.CloseAll();
  Settle();
}

}  // namespace
