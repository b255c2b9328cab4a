#include <wx/checkbox.h>
#include <wx/sizer.h>

#include "EditorHost.h"
#include "model/genes/ReceptorGene.h"
#include "ui/dialogs/framework/GeneDialogTable.h"
#include "ui/widgets/ChoiceControls.h"

namespace {

constexpr int kChemical = 1, kDigital = 2, kOrgan = 3;

// Has a list of its own for a field, a field of the registry, and one entry for what belongs together.
class ReceptorEditor final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxArrayString chemicals(3, std::array{wxS("None"), wxS("Salt"), wxS("Sugar")}.data());
    wxWindow* list = CreateChoiceControl(this, kChemical, chemicals);
    GetSizer()->Add(list);
    BindField("chemical", list);
    GetSizer()->Add(AddField(this, "digital_mode", kDigital));
    auto* inOrgan = new wxCheckBox(this, kOrgan, wxS("In an organ"));
    GetSizer()->Add(inOrgan);
    AddControls("location", {inOrgan});
  }
  BatchFields GetBatchFields() const override { return {{{"location", wxS("Location")}}, {"gain"}}; }
  void SaveToGene(Gene& gene) const override {
    if (IsFieldSelected("location")) dynamic_cast<ReceptorGene&>(gene).organ = 2;
  }
};
constexpr GeneDialogType kReceptors{1, 0, "Receptor", "Receptor Genes", nullptr};

TEST(EditorWithItsOwnControls, IsLoadedStoredAndOfferedForBatches) {
  EditorHost host(GenomeBuilder(3)
                      .Add(1, 0, Hex("00 00 00 09 00 00 FF FC"))
                      .Add(1, 0, Hex("01 02 03 01 00 00 00 03"))
                      .Build());
  DialogContext context = host.MakeContext();
  context.geneId = host.genome->GetGene(0)->uniqueId;
  auto* editor = new ReceptorEditor(kReceptors, std::move(context));
  editor->Build();
  wxWindow* list = editor->FindWindow(kChemical);
  EXPECT_EQ(GetChoiceCount(list), 4U) << "one more for a value that it lacks";
  Tick(editor->FindWindow(kDigital));
  ASSERT_TRUE(editor->Apply());
  EXPECT_EQ(host.GeneAt<ReceptorGene>(0).chemical, 9);
  EXPECT_EQ(host.GeneAt<ReceptorGene>(0).flags, 0xFE);
  editor->Destroy();

  DialogContext batch = host.MakeContext();
  for (const Gene* gene : host.genome->GetGenes()) batch.batchGeneIds.push_back(gene->uniqueId);
  batch.selectFields = true;
  editor = new ReceptorEditor(kReceptors, std::move(batch));
  editor->Build();
  EXPECT_FALSE(wxWindow::FindWindowByLabel(wxS("Gain"), editor));
  EXPECT_FALSE(editor->FindWindow(kOrgan)->IsEnabled());
  Tick(wxWindow::FindWindowByLabel(wxS("Location"), editor));
  Tick(wxWindow::FindWindowByLabel(wxS("Chemical"), editor));
  EXPECT_TRUE(editor->FindWindow(kOrgan)->IsEnabled());
  SetChoiceSelection(editor->FindWindow(kChemical), 2);
  ASSERT_TRUE(editor->Apply());
  editor->Destroy();
  for (std::size_t i = 0; i < 2; ++i) {
    EXPECT_EQ(host.GeneAt<ReceptorGene>(i).organ, 2);
    EXPECT_EQ(host.GeneAt<ReceptorGene>(i).chemical, 2);
  }
  EXPECT_EQ(host.GeneAt<ReceptorGene>(1).flags, 3);
}

}  // namespace
