#pragma once
#include <wx/panel.h>

#include <set>
#include <string>
#include <vector>

class wxKeyEvent;
class wxListBox;
class wxPopupWindow;
class wxTextCtrl;

// Where tags are typed, with a button for each one that takes it away again. While the user types, a list
// suggests tags that are known already.
class TagInputWidget : public wxPanel {
 public:
  TagInputWidget(wxWindow* parent, int id);

  // Without blanks around it and in lower case. Does nothing when it is there or nothing is left of it.
  void AddTag(const std::string& tag);
  void SetTags(const std::vector<std::string>& tags);
  const std::vector<std::string>& GetTags() const { return m_tags; }
  void SetAvailableTags(const std::set<std::string>& tags);
  // Makes a tag of what is still in the text box.
  void TakeTypedText();

 private:
  void CreateTagChip(const std::string& tag);
  void RemoveTag(const std::string& tag);
  void UpdateSuggestions();
  void AcceptSuggestion(int position);
  void HideSuggestions();
  void OnKey(wxKeyEvent& event);
  void UpdateMinHeight();

  std::vector<std::string> m_tags;
  std::set<std::string> m_suggestions;
  wxTextCtrl* m_text = nullptr;
  wxPanel* m_chips = nullptr;
  wxPopupWindow* m_popup = nullptr;
  wxListBox* m_list = nullptr;
};
