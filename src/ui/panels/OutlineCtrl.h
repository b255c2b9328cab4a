#pragma once
#include <wx/dataview.h>
#include <wx/menu.h>

#include <functional>
#include <set>
#include <utility>
#include <vector>

#include "model/queries/OutlineRow.h"

// A tree about a genome. It asks for the texts of genes when they come into sight, so that thousands of them
// cost nothing, and is drawn again only when something in sight has changed.
class OutlineCtrl : public wxDataViewCtrl {
 public:
  struct Column {
    wxString title;
    int width;
  };
  // Without columns there is one that has no title and is as wide as its texts.
  OutlineCtrl(wxWindow* parent, const std::vector<Column>& columns);

  // To be set by the owner.
  std::function<wxString(const OutlineRow&)> getGeneText;      // in the first column
  std::function<void(const OutlineRow&)> onActivate;           // a row without others below it
  std::function<void(const OutlineRow&, wxMenu&)> onFillMenu;  // no menu opens when it stays empty

  // What was open and selected stays so.
  void ShowRows(std::vector<OutlineRow> rows);
  const OutlineRow* GetSelectedRow() const;  // null for none

 private:
  class Model;
  using RowId = std::pair<std::uint64_t, int>;

  void Rebuild(std::vector<OutlineRow> rows);
  void ScrollToTop(int row);
  std::pair<int, int> GetRowsInSight() const;  // first and last
  wxDataViewItem FindTopRow();
  void OpenMenu(wxPoint place);
  void OnKey(wxKeyEvent& event);
  void MakeRoomFor(const wxString& text, int level);

  wxObjectDataPtr<Model> m_model;
  std::set<RowId> m_open;
  bool m_fitsTexts;
  int m_width = 0;  // that the texts need, as far as they were seen
};
