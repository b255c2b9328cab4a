/*
 * Keeps one shown flag for each column of a view, read from the preferences and written back at
 * each toggle. The menu flips a flag first and then calls the view, which can read the new state
 * through IsShown.
 */
#include "ui/analysis/ColumnChoice.h"

#include <wx/menu.h>
#include <wx/window.h>

#include <algorithm>

#include "ui/settings/Preferences.h"

ColumnChoice::ColumnChoice(const wxString& view, std::span<const ChoosableColumn> columns)
    : m_view(view), m_columns(columns) {
  const Preferences* preferences = Preferences::Get();
  for (const ChoosableColumn& column : columns)
    m_isShown.push_back(preferences
                            ? preferences->GetCompareColumnVisible(view, column.key, column.isShownAtFirst)
                            : column.isShownAtFirst);
  // If the preferences hide every column, the view starts with its first choice again, as Toggle
  // relies on one being shown.
  if (std::ranges::count(m_isShown, true) > 0) return;
  for (std::size_t i = 0; i < columns.size(); ++i) m_isShown[i] = columns[i].isShownAtFirst;
}

void ColumnChoice::ShowMenu(wxWindow& window, const std::function<void()>& onChange) {
  wxMenu menu;
  for (std::size_t i = 0; i < m_columns.size(); ++i) {
    const wxString title = m_columns[i].title;
    wxMenuItem* item = menu.AppendCheckItem(wxID_ANY, title.empty() ? wxString(wxS("Gutter")) : title);
    item->Check(m_isShown[i]);
    // The callback may be held by reference, since PopupMenu returns only after the menu has
    // closed.
    const auto toggle = [this, i, &onChange](wxCommandEvent&) {
      Toggle(i);
      onChange();
    };
    menu.Bind(wxEVT_MENU, toggle, item->GetId());
  }
  window.PopupMenu(&menu);
}

void ColumnChoice::Toggle(std::size_t column) {
  // Leaves the flag alone when this is the only column shown.
  if (m_isShown[column] && std::ranges::count(m_isShown, true) == 1) return;
  m_isShown[column] = !m_isShown[column];
  if (Preferences* preferences = Preferences::Get())
    preferences->SetCompareColumnVisible(m_view, m_columns[column].key, m_isShown[column]);
}
