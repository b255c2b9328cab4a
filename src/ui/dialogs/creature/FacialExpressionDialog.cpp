/*
 * Builds the editor for a facial expression gene: the expression with its weighting, then four
 * lines that each pair a drive with an amount. The names offered depend on the genome's target
 * game, which the list functions look up whenever they are called.
 */
#include "model/core/GeneticError.h"
#include "model/core/Genome.h"
#include "model/vocabulary/NameTables.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/widgets/ChoiceControls.h"

namespace {

constexpr int kWeight = 2001, kWeightText = 2002, kFirstAmount = 2003, kFirstAmountText = 2007;
constexpr int kExpression = 2011, kFirstDrive = 2012;
constexpr std::size_t kAdventuresDrives = 15;

class FacialExpressionDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    const Place general = AddLine(AddBox(wxS("General")));
    // A stored number past the end of the list wraps round: with 6 names, 8 would show the entry
    // at position 2. The list must not be empty, because its size is the divisor.
    AddRow(general, "expression_id",
           {.id = kExpression,
            .labelWidth = 80,
            .width = 120,
            .toPosition = [this](int value) { return value % static_cast<int>(GetExpressions().size()); },
            .toValue = [](int position) { return position; },
            .items = [this] { return ToWxArray(GetExpressions()); }});
    AddRow(general, "expression_weighting",
           {.id = kWeight, .textId = kWeightText, .labelWidth = 60, .width = 200});

    wxStaticBoxSizer* drives = AddBox(wxS("Drives"));
    for (int i = 0; i < 4; ++i) AddDrive(AddLine(drives), i);
  }

  // The index counts from 0 and the gene's fields from 1, so index 3 binds "drive4" and
  // "drive4_weight" with the IDs 2015, 2006 and 2010.
  void AddDrive(const Place& line, int i) {
    const std::string key = "drive" + std::to_string(i + 1);
    AddRow(line, key,
           {.id = kFirstDrive + i,
            .label = wxString(),
            .width = 200,
            .toPosition = PositionAfterNone,
            .toValue = ValueAfterNone,
            .items = [this] { return ListDrives(); },
            .unlisted = [](int value) { return wxString::Format(wxS("Unknown drive (%d)"), value); }});
    AddRow(line, key + "_weight",
           {.id = kFirstAmount + i,
            .textId = kFirstAmountText + i,
            .labelWidth = 70,
            .width = 200,
            .format = SliderControlUtils::FormatType::SignedByteFraction});
  }

  Place AddLine(wxStaticBoxSizer* box) {
    auto* line = new wxBoxSizer(wxHORIZONTAL);
    box->Add(line, 0, wxEXPAND);
    return {box->GetStaticBox(), line};
  }

  // Falls back to 0 when there is no genome.
  int GetTarget() const {
    const Genome* genome = GetContext().GetGenome();
    return genome ? static_cast<int>(genome->GetTargetGame()) : 0;
  }
  const std::vector<std::string>& GetExpressions() const { return GetFacialExpressionNames(GetTarget()); }

  wxArrayString ListDrives() const {
    wxArrayString items = ToWxArray(C3DriveNames);
    // The cut has to come before "None" is inserted. It keeps 15 drives, which makes 16 entries;
    // the other way round, one drive would be lost.
    if (GetTarget() == static_cast<int>(TargetGame::CreaturesAdventures))
      items.RemoveAt(kAdventuresDrives, items.size() - kAdventuresDrives);
    items.Insert(wxS("None"), 0);
    return items;
  }
};

}  // namespace

BaseGeneDialog* MakeFacialExpressionDialog(const GeneDialogType& type, DialogContext context) {
  return new FacialExpressionDialog(type, std::move(context));
}
