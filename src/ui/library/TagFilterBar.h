#pragma once
#include <wx/panel.h>

#include <cstddef>
#include <functional>
#include <map>
#include <set>
#include <string>

class wxButton;
class wxScrolledWindow;
class wxToggleButton;

// A strip of buttons, one for each tag with the number of its snippets. It can be scrolled when it is too
// long.
class TagFilterBar : public wxPanel {
 public:
  using Tags = std::set<std::string>;  // in lower case
  using TagCounts = std::map<std::string, std::size_t>;

  explicit TagFilterBar(wxWindow* parent);

  // Told when the user has pressed a button.
  void SetSelectionHandler(std::function<void(const Tags&)> handler) { m_onSelected = std::move(handler); }
  void SetTagCounts(TagCounts counts, std::size_t snippetCount);
  // Also tags that have no button.
  void SetSelectedTags(Tags tags);

 private:
  wxToggleButton* AddButton(const wxString& label);
  void OnToggled(const std::string& tag);
  void ShowState(wxToggleButton* button, bool isPressed);
  void ShowSelection();
  void ScrollBy(int pixels);
  void UpdateScrollButtons();

  std::function<void(const Tags&)> m_onSelected;
  Tags m_selected;
  TagCounts m_counts;
  std::size_t m_snippetCount = 0;
  wxButton* m_arrows[2]{};
  wxScrolledWindow* m_strip = nullptr;
  wxPanel* m_row = nullptr;  // in the strip, as wide as its buttons
  wxToggleButton* m_all = nullptr;
  std::map<std::string, wxToggleButton*> m_buttons;
};
