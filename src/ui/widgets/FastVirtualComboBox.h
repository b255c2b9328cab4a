#pragma once
#include <wx/eventfilter.h>
#include <wx/odcombo.h>

#include <string>
#include <vector>

// A read-only drop-down for long lists: it draws only the rows in sight, all of one height. While the list is
// open a letter selects the next entry that begins with it.
class FastVirtualComboBox : public wxOwnerDrawnComboBox, public wxEventFilter {
 public:
  FastVirtualComboBox() = default;
  ~FastVirtualComboBox() override;

  // A selection outside the list selects nothing.
  bool Create(wxWindow* parent, wxWindowID id, const wxArrayString& items, int selection);
  bool CreateFromUtf8(wxWindow* parent, const std::vector<std::string>& items, int selection);

  int FilterEvent(wxEvent& event) override;

 protected:
  void OnDrawItem(wxDC& dc, const wxRect& rect, int item, int flags) const override;
  wxCoord OnMeasureItem(size_t item) const override;
  wxCoord OnMeasureItemWidth(size_t) const override { return -1; }
  bool TryBefore(wxEvent& event) override;

 private:
  void OnDropDown(wxCommandEvent& event);
  void OnCloseUp(wxCommandEvent& event);
  void TellSelection();
  void ApplyColours();
  void RemoveFilterOnce();
  int SelectByKey(int key);
  int FindByKey(int key, int from, int to) const;

  int m_lastTypedKey = 0;
  wxLongLong m_lastTypedTime = 0;
  int m_lastTypedIndex = -1;
  bool m_filterInstalled = false;
  int m_toldSelection = -1;  // the selection that the dialog knows of
  mutable int m_itemHeight = -1;
  mutable wxFont m_itemHeightFont;
};

// The picker of a chemical: entry i is chemical i.
class FastChemicalComboBox : public FastVirtualComboBox {};

// `chemicals` has the 256 labels, such as those that the main window keeps for its genome; without it they
// are numbers.
FastChemicalComboBox* CreateFastChemicalComboBox(wxWindow* parent, int selection,
                                                 const wxArrayString* chemicals = nullptr);
