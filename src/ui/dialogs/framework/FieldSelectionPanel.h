#pragma once
#include <wx/checkbox.h>
#include <wx/panel.h>

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class wxCollapsiblePane;
class wxFlexGridSizer;

using FieldChoice = std::pair<std::string, wxString>;  // field key and label

// The fields that a batch edit can change. The controls of a field wait until the user ticks it.
class FieldSelectionPanel : public wxPanel {
 public:
  // Game 0 offers the fields of every game. Extra fields come last, also where their keys are excluded.
  // One with the key of an offered field only gives that another label.
  FieldSelectionPanel(wxWindow* parent, std::string_view typeName, int maxColumns,
                      const std::vector<FieldChoice>& extraFields,
                      const std::vector<std::string>& excludedKeys, int game);

  bool OffersField(std::string_view fieldKey) const;
  bool IsFieldSelected(std::string_view fieldKey) const;  // also when its box is hidden
  void RegisterFieldControl(std::string_view fieldKey, wxWindow* control);
  // For editors with pages; no keys show all fields.
  void ShowOnlyFields(const std::vector<std::string>& fieldKeys);
  void SetFocus() override;  // to the first box

 private:
  void ArrangeBoxes(const std::vector<wxCheckBox*>& boxes);

  wxCollapsiblePane* m_pane = nullptr;  // null when there is nothing to offer
  wxFlexGridSizer* m_grid = nullptr;
  int m_maxColumns = 3;
  std::map<std::string, wxCheckBox*, std::less<>> m_checkBoxes;
  std::map<std::string, std::vector<wxWindow*>, std::less<>> m_fieldControls;
};
