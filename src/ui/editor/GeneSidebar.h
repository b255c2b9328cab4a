#pragma once
#include <wx/panel.h>

#include <vector>

class ChromosomeBadge;
class GeneEditorPanel;
class Genome;
class wxButton;
class wxCheckBox;

// The buttons beside the gene list. They can be hidden.
class GeneSidebar : public wxPanel {
 public:
  explicit GeneSidebar(GeneEditorPanel* panel);

  void SetGenome(Genome* genome);
  void UpdateButtons();    // for what is selected now
  void LoadPreferences();  // after they changed elsewhere
  bool IsDeletePromptSkipped() const;
  bool IsRelativeDrag() const;

 private:
  void AddButton(wxWindow* parent, wxSizer* sizer, const wchar_t* label, int command, int width);
  void ShowButtons(bool show);

  GeneEditorPanel* m_panel;
  wxButton* m_toggle = nullptr;
  wxWindow* m_contents = nullptr;
  std::vector<wxButton*> m_buttons;
  wxCheckBox* m_skipDeletePrompt = nullptr;
  wxCheckBox* m_relativeDrag = nullptr;
  ChromosomeBadge* m_badge = nullptr;
};
