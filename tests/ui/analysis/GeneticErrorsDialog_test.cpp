/*
 * Runs the genetic errors dialog on a genome with one known error. One test follows that error to
 * its gene and switches the target game until no error is left; the other exports the report to a
 * folder that stays and to one that vanishes. The dialog is modal, so the checks run inside
 * handlers that Answers calls while ShowGeneticErrorsDialog is still waiting.
 */
#include "ui/analysis/GeneticErrorsDialog.h"

#include <wx/listctrl.h>

#include "analysis/validation/GeneticErrorDetection.h"
#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/widgets/ChoiceControls.h"

namespace {

// A face that Creatures 3 doesn't know, behind a pigment gene; the later target games know it.
std::unique_ptr<Genome> MakeGenomeWithError() {
  auto genome = GenomeBuilder(3).AddBlank(2, 6).Add(2, 8, Hex("07 00 00 00 00 00 00 00 00 00 00")).Build();
  GeneticErrorLog log;
  // Detection fills the log, which then moves into the genome; the dialog gets nothing but the
  // host and its genome.
  DetectGeneticErrorsFromSourceBytes(*genome, log);
  SetGeneticErrors(*genome, std::move(log));
  return genome;
}

void Activate(wxListCtrl& list, long row) {
  wxListEvent event(wxEVT_LIST_ITEM_ACTIVATED, list.GetId());
  event.SetEventObject(&list);
  event.m_itemIndex = row;
  list.ProcessWindowEvent(event);
}

}  // namespace

TEST(GeneticErrorsDialog, LeadsToTheGenesAndChecksForAnotherGame) {
  FakeHost host(MakeGenomeWithError());
  GeneDialogManager editors(host);
  host.geneDialogs = &editors;
  // The face goes from position 1 to 0 after its error was logged, so the dialog must follow the
  // gene and not the logged position.
  host.genome->SwapGenes(0, 1);
  Answers answers{Answers::Operate([&](wxDialog& dialog) {
    auto& list = *FindChild<wxListCtrl>(dialog);
    ASSERT_EQ(list.GetItemCount(), 1);
    EXPECT_EQ(list.GetItemText(0), wxS("#0 - Creature (Facial Expression)"));
    EXPECT_EQ(list.GetItemText(0, 4), wxS("0-5"));
    Activate(list, 0);
    EXPECT_EQ(host.wentTo, std::vector<std::size_t>{0});

    auto* games = FindChild<wxChoice>(dialog);
    EXPECT_EQ(GetChoiceStringSelection(games), wxS("Creatures 3 / Docking Station"));
    // Entry 1 is Creatures Village / Playground, which knows the face. The choice sends no event
    // for a selection made from code, hence the Send.
    SetChoiceSelection(games, 1);
    Send(*games, wxEVT_CHOICE, games->GetId());
    EXPECT_EQ(list.GetItemCount(), 0);
    EXPECT_EQ(FindChild<wxStaticText>(dialog)->GetLabelText(),
              wxS("No genetic errors for Creatures Village / Playground"));
    EXPECT_EQ(host.refreshes, 1);
    Send(dialog, wxEVT_BUTTON, wxID_CLOSE);
  })};
  ShowGeneticErrorsDialog(host);
  ShowGeneticErrorsDialog(host);  // nothing to show any more
}

TEST(GeneticErrorsDialog, SaysWhenTheReportCouldNotBeWritten) {
  FakeHost host(MakeGenomeWithError());
  for (const bool folderStays : {true, false}) {
    auto folder = std::make_unique<TempFolder>();
    const std::string path = *folder / "report.txt";
    const auto pressExport = [](wxDialog& dialog) {
      wxWindow* button = dialog.FindWindow(6200);
      Send(*button, wxEVT_BUTTON, button->GetId());
      dialog.EndModal(wxID_CLOSE);
    };
    const auto pickFile = [&](wxDialog& dialog) {
      const int result = Answers::PickFile(wxString::FromUTF8(path))(dialog);
      // The folder goes after the path was picked and before anything is written, so that writing
      // fails and not the picking.
      if (!folderStays) folder.reset();
      return result;
    };
    const auto readMessage = [&](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), folderStays ? wxS("Export Complete") : wxS("Export Error"));
      return wxID_OK;
    };
    // The picker and the message open inside pressExport, while its Send is still running.
    Answers answers{Answers::Operate(pressExport), pickFile, readMessage};
    ShowGeneticErrorsDialog(host);
    if (!folderStays) continue;
    const Bytes report = ReadBytes(path);
    // The genes weren't swapped here, so the face is still gene #1.
    EXPECT_NE(std::string(report.begin(), report.end())
                  .find("Gene #1 - Creature (Facial Expression):\n  Expression: 7 read as 1"),
              std::string::npos);
  }
}
