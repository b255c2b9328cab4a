#pragma once
#include <wx/string.h>

#include <cstddef>
#include <functional>
#include <span>
#include <vector>

class wxWindow;

struct ChoosableColumn {
  const wchar_t* title;
  const wchar_t* key;  // in the preferences
  int width;
  bool isShownAtFirst;
};

// Which columns of a comparison view are shown. The preferences keep it.
class ColumnChoice {
 public:
  ColumnChoice(const wxString& view, std::span<const ChoosableColumn> columns);

  bool IsShown(std::size_t column) const { return m_isShown[column]; }
  // Lets the user show or hide columns; the last one stays.
  void ShowMenu(wxWindow& window, const std::function<void()>& onChange);

 private:
  void Toggle(std::size_t column);

  const wxString m_view;
  const std::span<const ChoosableColumn> m_columns;
  std::vector<bool> m_isShown;
};
