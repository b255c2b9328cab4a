#pragma once
#include <wx/notebook.h>

#include <string>
#include <vector>

#include "ui/dialogs/brain/UpdateScheduleBox.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/rules/RulePage.h"

// What the editors of lobes and tracts share: their pages, and in Creatures 3 the place in the update order
// and the two rules. An editor that overrides one of the functions below calls it as well.
class BrainGeneDialog : public BaseGeneDialog, public BrainEditDialogInterface {
 public:
  using BaseGeneDialog::BaseGeneDialog;

  void RefreshChoiceLists() override;
  void RefreshUpdateSchedule() override;
  void SelectPage(int page) override { SelectEditorPage(*m_book, page); }

 protected:
  bool HasPages() const override { return true; }
  void CreateBook();
  void FocusFirstPage() { m_book->GetPage(0)->SetFocus(); }
  // In a batch with the choice of these fields.
  Place AddPage(const wxString& title, const std::vector<std::string>& fieldKeys, int columns,
                bool hasBanner = true);
  void AddSchedule(const Place& page, std::string_view switchKey);
  void AddRulePages(int firstButtonId);  // last of all

  void LoadFromGene(const Gene& gene) override;
  void SaveToGene(Gene& gene) const override;
  void SaveToBrain(const BrainEdit& edit) const override;
  bool HasOtherInput() const override;
  bool HasUnsavedNotes() const override;
  void OnApplied() override;
  void FitToContents() override;

  // A titled box, and a row in one.
  static wxStaticBoxSizer* AddBoxTo(const Place& place, const wxString& title, int proportion = 0);
  static Place AddRowTo(const Place& place);

 private:
  bool HasRules() const { return GetGame() > 2; }

  wxNotebook* m_book = nullptr;
  UpdateScheduleBox m_schedule;
  RulePages m_rules;
};
