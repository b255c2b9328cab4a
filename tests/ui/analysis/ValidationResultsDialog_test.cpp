/*
 * Runs the validation results dialog on genomes with two findings, with none, and with nothing to
 * validate. The tests go from a finding to its gene by a double-click's event and by real key
 * presses, and export a report while the system refuses to write it. Each handler runs inside the
 * modal dialog, and messages that it causes use up the next replies of the same Answers object.
 */
#include "ui/analysis/ValidationResultsDialog.h"

#include <sys/resource.h>
#include <wx/listctrl.h>
#include <wx/uiaction.h>

#include <csignal>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "support/gui_test.h"

namespace {

constexpr int kExportReport = 6001;

void Activate(wxListCtrl& list, long row) {
  wxListEvent event(wxEVT_LIST_ITEM_ACTIVATED, list.GetId());
  event.SetEventObject(&list);
  event.m_itemIndex = row;
  list.ProcessWindowEvent(event);
}

// With the menu key, the arrow and Enter.
void OpenGeneByMenu(wxListCtrl& list, long row) {
  list.SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
  // The popup menu holds up the code until it closes. The keys are therefore queued first and
  // pressed once the menu's own loop is running.
  list.CallAfter([] {
    wxUIActionSimulator().Char(WXK_DOWN);
    wxUIActionSimulator().Char(WXK_RETURN);
  });
  wxContextMenuEvent menuKey(wxEVT_CONTEXT_MENU, list.GetId());
  list.ProcessWindowEvent(menuKey);
  Settle();
}

// Two findings: no half-lives, and a gait without poses at position 1.
std::unique_ptr<Genome> MakeGenomeWithFindings() {
  return GenomeBuilder(3).AddBlank(2, 1).AddBlank(2, 4).Build();
}

}  // namespace

TEST(ValidationResultsDialog, LeadsFromFindingsToGenes) {
  FakeHost host(MakeGenomeWithFindings());
  host.Show();
  std::vector<wxString> messages;
  const auto readMessage = [&](wxDialog& dialog) {
    messages.push_back(dialog.GetTitle());
    return wxID_OK;
  };
  const auto useList = [&](wxDialog& dialog) {
    // Simulated keys go to the active window, so the dialog has to be that before any are sent.
    ASSERT_TRUE(WaitFor([&] { return dialog.IsActive(); }));
    auto& list = *FindChild<wxListCtrl>(dialog);
    ASSERT_EQ(list.GetItemCount(), 2);
    EXPECT_EQ(list.GetItemText(1), wxS("WARNING"));
    EXPECT_EQ(list.GetItemText(1, 1), wxS("Empty Gait"));
    EXPECT_TRUE(list.GetItemText(1, 2).EndsWith(wxS("so it has no poses [Gait Gene 0 - Poses: ]")));

    Activate(list, 0);  // has no gene
    EXPECT_TRUE(messages.empty());
    Activate(list, 1);
    EXPECT_EQ(messages, std::vector<wxString>{wxS("Issue Details")});

    // Moves the first gene to the end, which brings the gait from position 1 to 0. The finding
    // must lead to the gene where it is now.
    host.genome->AddGene(host.genome->TakeGene(0));
    OpenGeneByMenu(list, 1);
    EXPECT_EQ(host.wentTo, std::vector<std::size_t>{0});
    // Removes the gait itself, so the same menu entry has to end in an error message.
    host.genome->RemoveGene(0);
    OpenGeneByMenu(list, 1);
    EXPECT_EQ(messages.back(), wxS("Error"));
    Send(dialog, wxEVT_BUTTON, wxID_CLOSE);
  };
  Answers answers{Answers::Operate(useList), readMessage, readMessage};
  ShowValidationResults(host);
}

TEST(ValidationResultsDialog, KeepsTheOldReportOnAFullDisk) {
  FakeHost host(MakeGenomeWithFindings());
  const TempFolder folder;
  const std::string path = folder / "report.txt";
  WriteBytes(path, ToBytes("old"));
  // By default this signal ends the process when a file grows past the limit. Ignored, it lets the
  // write fail with an error instead.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit unlimited;
  getrlimit(RLIMIT_FSIZE, &unlimited);
  // Lowers the soft limit to 20 bytes and keeps the hard one, because a process without privileges
  // can't raise a hard limit again.
  const rlimit full{20, unlimited.rlim_max};
  const auto readMessage = [](const wxString& title) {
    return [title](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), title);
      return wxID_OK;
    };
  };
  const auto pressExport = [&](wxDialog& dialog) {
    // The limit holds for the whole process, so it covers no more than the first export.
    setrlimit(RLIMIT_FSIZE, &full);
    Send(*dialog.FindWindow(kExportReport), wxEVT_BUTTON, kExportReport);
    setrlimit(RLIMIT_FSIZE, &unlimited);
    EXPECT_EQ(ReadBytes(path), ToBytes("old"));
    Send(*dialog.FindWindow(kExportReport), wxEVT_BUTTON, kExportReport);
    dialog.EndModal(wxID_CLOSE);
  };
  const auto pickFile = Answers::PickFile(wxString::FromUTF8(path));
  Answers answers{Answers::Operate(pressExport), pickFile, readMessage(wxS("Export Error")), pickFile,
                  readMessage(wxS("Export Complete"))};
  ShowValidationResults(host);
  // A full report is far longer than 20 bytes, so the first export did run into the limit.
  EXPECT_GT(ReadBytes(path).size(), 300u);
}

TEST(ValidationResultsDialog, HasNothingToExportOfASoundGenome) {
  FakeHost host(GenomeBuilder(3).AddBlank(2, 1).AddBlank(1, 3).Build());
  const auto look = [](wxDialog& dialog) {
    EXPECT_EQ(FindChild<wxStaticText>(dialog)->GetLabel(), wxS("Validation passed - no issues found."));
    EXPECT_EQ(dialog.FindWindow(kExportReport), nullptr);
    dialog.EndModal(wxID_CLOSE);
  };
  const auto readMessage = [](wxDialog& dialog) {
    EXPECT_EQ(dialog.GetTitle(), wxS("No Genome"));
    return wxID_OK;
  };
  Answers answers{Answers::Operate(look), readMessage, readMessage};
  ShowValidationResults(host);
  // A genome without genes gets the same message as no genome.
  host.genome->Clear();
  ShowValidationResults(host);
  host.genome.reset();
  ShowValidationResults(host);
}
