/*
 * Checks two commands on the genes of a genome: the dialog that jumps to a gene by number, and the
 * menu that lists open gene windows and brings a chosen one to the front. FillGenesMenu() is
 * called before each look at the menu, since it rebuilds the entries from the windows open at that
 * time.
 */
#include <gmock/gmock.h>
#include <wx/menu.h>
#include <wx/spinctrl.h>

#include "model/core/GeneFactory.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/dialogs/EditorHost.h"
#include "ui/dialogs/tools/GenesMenu.h"
#include "ui/dialogs/tools/JumpToGene.h"

using testing::ElementsAre;

namespace {

std::unique_ptr<Genome> MakeThreeGenes() {
  return GenomeBuilder(3).AddBlank(2, 1).AddBlank(2, 6, {.id = 1}).AddBlank(2, 6, {.id = 2}).Build();
}

}  // namespace

TEST(JumpToGene, ShowsTheChosenGene) {
  FakeHost host(MakeThreeGenes());
  Answers answers{Answers::Operate([](wxDialog& dialog) {
    auto& number = *FindChild<wxSpinCtrl>(dialog);
    // Positions start at 0, so three genes end at 2.
    EXPECT_EQ(number.GetMax(), 2);
    number.SetValue(2);
    Send(dialog, wxEVT_BUTTON, wxID_OK);
  })};
  JumpToGene(host);
  EXPECT_THAT(host.wentTo, ElementsAre(2u));
}

TEST(JumpToGene, NeedsGenes) {
  FakeHost host;
  Answers answers{Answers::Press(wxID_OK)};
  JumpToGene(host);
  EXPECT_EQ(host.geneEditorPageShown, 0);
}

TEST(GenesMenu, ListsOpenGeneWindows) {
  EditorHost host(MakeThreeGenes());
  Genome& genome = *host.genome;
  genome.captions.SetAnnotation(2, 6, 1, "Fur & tail\tCtrl+S", "");
  auto* menu = new wxMenu;
  menu->Append(15000, wxS("Close All Gene Windows"));
  menu->AppendSeparator();
  auto* bar = new wxMenuBar;
  bar->Append(menu, wxS("&Genes"));
  host.SetMenuBar(bar);
  const auto getEntries = [&] {
    FillGenesMenu(host, *menu);
    std::vector<std::string> labels;
    // Skips the two fixed items, the close command and the separator.
    for (std::size_t i = 2; i < menu->GetMenuItemCount(); ++i)
      labels.push_back(menu->FindItemByPosition(i)->GetItemLabel().utf8_string());
    return labels;
  };

  EXPECT_THAT(getEntries(), ElementsAre());
  BaseGeneDialog* first = OpenGeneEditor(host, genome.GetGene(1));
  GeneInsertEntry entry;
  entry.gene = CreateGene(2, 6);
  entry.caption = "003 New fur";
  OpenNewGeneEditor(host, std::move(entry), -1);
  EXPECT_THAT(getEntries(), ElementsAre("(#1) Fur && tail Ctrl+S", "[New] 003 New fur"));
  // The window stays with its gene, not its position, so the label changes from #1 to #2.
  genome.SwapGenes(1, 2);
  EXPECT_THAT(getEntries(), ElementsAre("(#2) Fur && tail Ctrl+S", "[New] 003 New fur"));

  // The newer window has to be active first, or the wait below would prove nothing.
  WaitFor([&] { return !first->IsActive(); });
  Send(host, wxEVT_MENU, 1);  // some other command
  // 10000 is the id of the first listed window.
  wxCommandEvent chosen(wxEVT_MENU, 10000);
  menu->ProcessEvent(chosen);
  EXPECT_TRUE(WaitFor([&] { return first->IsActive(); }));

  CloseAllGeneWindows(host);
  EXPECT_THAT(getEntries(), ElementsAre());
  Settle();
}
