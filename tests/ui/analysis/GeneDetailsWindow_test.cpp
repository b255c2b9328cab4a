/*
 * Opens the list of all gene details over a fake main window, reads its cells straight from the
 * list's model, then takes the genome away and checks that the window still shows and exports what
 * it was opened with.
 */
#include "ui/analysis/GeneDetailsWindow.h"

#include <gmock/gmock.h>
#include <wx/dataview.h>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "support/gui_test.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/widgets/ToWx.h"

TEST(GeneDetailsWindow, ListsAndExportsWhatThereWas) {
  const TempFolder folder;
  FakeHost host(GenomeBuilder(3).AddBlank(2, 1).AddBlank(2, 6, {.id = 9}).Build());
  host.source.path = "/games/norn.gen";
  ShowAllGeneDetails(host);
  auto& window = dynamic_cast<wxFrame&>(*host.GetChildren().front());
  EXPECT_EQ(window.GetTitle(), wxS("All Gene Details - norn.gen"));
  const auto& table = *FindChild<wxDataViewCtrl>(window);
  const auto& model = dynamic_cast<const wxDataViewVirtualListModel&>(*table.GetModel());
  const unsigned last = model.GetCount() - 1;
  const auto getText = [&](unsigned row, unsigned column) {
    wxVariant value;
    model.GetValueByRow(value, row, column);
    return value.GetString();
  };
  EXPECT_EQ(getText(0, 3), wxS("Creature: Genus"));
  // The second row belongs to the same gene, whose name stands in its first row alone.
  EXPECT_EQ(getText(1, 3), wxString());
  EXPECT_EQ(getText(last, 4), wxS("Intensity"));

  // The main window goes on to another genome.
  GetGenomeViews(host).front()->SetGenome(nullptr);
  // Deletes the genome, so a model that still read from it would fail here.
  host.genome.reset();
  EXPECT_EQ(getText(last, 4), wxS("Intensity"));
  // Has no extension: the export adds ".txt" itself.
  const std::string path = folder / "details";
  Answers answers{Answers::PickFile(ToWx(path)), Answers::Press(wxID_OK)};
  constexpr int kExportText = 10001;
  Send(window, wxEVT_MENU, kExportText);
  const auto bytes = ReadBytes(path + ".txt");
  EXPECT_THAT(std::string(bytes.begin(), bytes.end()), testing::HasSubstr("Total Genes: 2\n"));
}
