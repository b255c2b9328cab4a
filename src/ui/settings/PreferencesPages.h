#pragma once
#include <wx/bookctrl.h>
#include <wx/checkbox.h>
#include <wx/scrolwin.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include <functional>
#include <initializer_list>
#include <vector>

#include "ui/settings/Preferences.h"

// What the pages of the preferences window work on together: a copy of the options. Controls write into it at
// once; the user's settings only change when the window applies it.
class PreferencesEdit {
 public:
  explicit PreferencesEdit(const PreferenceOptions& current) : options(current) {}

  PreferenceOptions options;

  // A page registers how its controls show the options, and how they follow what other controls say.
  void OnLoad(std::function<void()> show) { m_shows.push_back(std::move(show)); }
  void OnChange(std::function<void()> follow) { m_follows.push_back(std::move(follow)); }

  void Load() const;
  void MarkModified() const { Run(m_follows); }

 private:
  static void Run(const std::vector<std::function<void()>>& functions);
  std::vector<std::function<void()>> m_shows;
  std::vector<std::function<void()>> m_follows;
};

void CreateGeneralTab(wxBookCtrlBase* book, PreferencesEdit& edit);
void CreateUITab(wxBookCtrlBase* book, PreferencesEdit& edit);
void CreateDefaultHeadersTab(wxBookCtrlBase* book, PreferencesEdit& edit);
void CreateGeneColorsTab(wxBookCtrlBase* book, PreferencesEdit& edit);
void CreateKeyboardShortcutsTab(wxBookCtrlBase* book, PreferencesEdit& edit);
void CreateAdvancedTab(wxBookCtrlBase* book, PreferencesEdit& edit);
void CreatePathsTab(wxBookCtrlBase* book, PreferencesEdit& edit);

// Lets the user change one header. False on Cancel.
bool EditDefaultHeader(wxWindow* parent, const wxString& displayName, DefaultGeneHeader& header);

// Building blocks of the pages.

// A page that scrolls vertically and stacks what is added to its sizer.
wxScrolledWindow* AddPage(wxBookCtrlBase* book, const wxString& title);

// A frame with a title, which stacks what is added to it.
wxStaticBoxSizer* AddGroup(wxWindow* page, const wxString& title);

struct CheckRow {
  const wchar_t* label;
  const wchar_t* tooltip;
  bool PreferenceOptions::*value;
};
wxCheckBox* AddCheckBox(wxWindow* parent, wxSizer* sizer, PreferencesEdit& edit, const CheckRow& row);

struct ChoiceRow {
  const wchar_t* label;
  std::initializer_list<const wchar_t*> items;
  const wchar_t* tooltip;
  int PreferenceOptions::*value;
  int firstValue = 0;   // what the first item stands for
  bool native = false;  // whatever drop-downs the user prefers
};
// A label and its drop-down, as two cells.
void AddChoice(wxWindow* parent, wxSizer* grid, PreferencesEdit& edit, const ChoiceRow& row);

enum class NoteColour { Normal, Grey };
void AddNote(wxWindow* parent, wxSizer* sizer, const wxString& text, int wrapWidth, NoteColour colour);

// The text must hold no markup.
wxStaticText* CreateBoldText(wxWindow* parent, const wxString& text);

// A path that is shortened in the middle when there is no room for it.
wxStaticText* CreatePathText(wxWindow* parent);
void ShowFolder(wxStaticText* text, const wxString& folder);  // empty: "(not configured)"
