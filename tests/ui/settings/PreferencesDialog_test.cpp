/*
 * Drives the preferences dialog through scripted answers and checks what reaches the options in
 * memory, the file and the shortcut registry. An Answers list is set up before Show() and has one
 * entry per dialog in the order they open, so questions asked during an Operate() script take the
 * entries after it. The parent frame counts the wxID_APPLY menu events that tell it of changed
 * settings. The helpers find controls by label or name and send the events that a user's action
 * would cause.
 */
#include "ui/settings/PreferencesDialog.h"

#include <wx/clrpicker.h>

#include "support/files.h"
#include "support/gui_test.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/settings/Preferences.h"

namespace {

// Looks through all levels below parent. A missing label or a control of another class records a
// failure and gives null.
template <typename Control>
Control* FindByLabel(const wxWindow& parent, const wxString& label) {
  auto* control = dynamic_cast<Control*>(wxWindow::FindWindowByLabel(label, &parent));
  EXPECT_TRUE(control) << label.utf8_string();
  return control;
}

// FindWindowByName would find a label's neighbour.
template <typename Control>
Control* FindByName(wxWindow& parent, const wxString& name) {
  for (wxWindow* child : parent.GetChildren()) {
    if (auto* control = dynamic_cast<Control*>(child); control && control->GetName() == name) return control;
    if (Control* control = FindByName<Control>(*child, name)) return control;
  }
  return nullptr;
}

void Toggle(wxWindow& parent, const wxString& label) {
  auto* box = FindByLabel<wxCheckBox>(parent, label);
  Tick(box, !box->GetValue());
}

void Choose(wxWindow& parent, const wxString& name, int item) {
  auto* choice = FindByName<wxChoice>(parent, name);
  ASSERT_TRUE(choice);
  choice->SetSelection(item);
  // SetSelection() sends no event, so the dialog would not learn of the new choice without this
  // one.
  wxCommandEvent event(wxEVT_CHOICE, choice->GetId());
  event.SetInt(item);
  choice->ProcessWindowEvent(event);
}

void Click(wxWindow& button) {
  Send(button, wxEVT_BUTTON, button.GetId());
}
void Click(wxDialog& dialog, int id) {
  Send(*dialog.FindWindow(id), wxEVT_BUTTON, id);
}

// Sent to the dialog itself, so the focus plays no part. Control is the modifier passed on; other
// bits in modifiers have no effect.
void Press(wxDialog& dialog, int key, int modifiers = 0) {
  wxKeyEvent event(wxEVT_CHAR_HOOK);
  event.m_keyCode = key;
  event.SetControlDown(modifiers & wxMOD_CONTROL);
  dialog.ProcessWindowEvent(event);
}

}  // namespace

// Gives each test its own folder and a stored file. The order of the members matters: m_path needs
// m_folder and m_preferences needs m_path, and members are initialized as declared, before the
// constructor's body runs.
class PreferencesDialogTest : public testing::Test {
 protected:
  PreferencesDialogTest() {
    m_preferences.Load();
    m_preferences.recentFiles = {L"/a.gen"};
    m_preferences.lastOpenFolder = L"/last";
    m_preferences.Save();
    m_parent->Bind(
        wxEVT_MENU, [this](wxCommandEvent&) { ++m_applied; }, wxID_APPLY);
  }
  ~PreferencesDialogTest() override {
    // Destroy() merely queues a frame for deletion. Settle() comes next, while the fixture that
    // the bound handler captured still exists.
    m_parent->Destroy();
    Settle();
    KeyboardShortcutRegistry::Get().LoadFromPreferences(PreferenceOptions());
  }

  int Show() { return ShowPreferencesDialog(m_parent, m_preferences); }

  const TempFolder m_folder;
  const std::string m_path = m_folder / "preferences.ini";
  Preferences m_preferences{m_path};
  wxFrame* m_parent = new wxFrame(nullptr, wxID_ANY, L"Parent");
  int m_applied = 0;
};

TEST_F(PreferencesDialogTest, CancelLeavesNoTrace) {
  const auto file = ReadBytes(m_path);
  // Copies the PreferenceOptions part alone, which is why lastOpenFolder gets a check of its own
  // below.
  const PreferenceOptions before = m_preferences;
  const auto changeMuch = [](wxDialog& dialog) {
    Toggle(dialog, L"Skip delete confirmation for genes");
    Click(*FindByName<wxButton>(dialog, L"New Genome"));
    Press(dialog, 'K', wxMOD_CONTROL);
    EXPECT_EQ(FindByName<wxButton>(dialog, L"New Genome")->GetLabel(), L"Ctrl+K");
    for (wxWindow* child : dialog.GetChildren())  // the page of colors has such a button too
      if (child->GetLabel() == L"Reset to Defaults") Click(*child);
    EXPECT_TRUE(dialog.FindWindow(wxID_APPLY)->IsEnabled());
    Click(dialog, wxID_CANCEL);  // "No" first
    Click(dialog, wxID_CANCEL);
  };
  {
    // After the script, Yes confirms the reset, No keeps the dialog open on the first Cancel and
    // Yes discards the changes on the second.
    const Answers answers{Answers::Operate(changeMuch), Answers::Press(wxID_YES), Answers::Press(wxID_NO),
                          Answers::Press(wxID_YES)};
    EXPECT_EQ(Show(), wxID_CANCEL);
  }
  EXPECT_TRUE(m_preferences == before);
  EXPECT_EQ(m_preferences.lastOpenFolder, L"/last");
  EXPECT_EQ(ReadBytes(m_path), file);
  EXPECT_EQ(KeyboardShortcutRegistry::Get().GetShortcut("file.new"), L"Ctrl+N");
  // Changing much and then cancelling notifies the parent once; the Cancel below, with nothing
  // changed, adds no event and asks no question.
  EXPECT_EQ(m_applied, 1);

  const Answers answers{Answers::Operate([](wxDialog& dialog) { Click(dialog, wxID_CANCEL); })};
  EXPECT_EQ(Show(), wxID_CANCEL);
  EXPECT_EQ(m_applied, 1);
}

TEST_F(PreferencesDialogTest, AppliesAndKeepsWhatItDoesNotShow) {
  m_preferences.geneCompareOpenMode = 1;
  const auto change = [&](wxDialog& dialog) {
    EXPECT_FALSE(
        FindByLabel<wxCheckBox>(dialog, L"Use alternating row backgrounds in Gene Editor")->IsEnabled());
    Toggle(dialog, L"Enable gene type coloring");
    EXPECT_TRUE(
        FindByLabel<wxCheckBox>(dialog, L"Use alternating row backgrounds in Gene Editor")->IsEnabled());
    EXPECT_FALSE(FindByName<wxColourPickerCtrl>(dialog, L"Organ")->IsEnabled());
    Choose(dialog, L"When creating new genes:", 2);
    // The list position is not the stored value here: item 0 ends up as comboBoxImplementation 1.
    Choose(dialog, L"Dropdown Style", 0);
    EXPECT_EQ(m_preferences.newGeneInsertionMode, 0);
    Click(dialog, wxID_APPLY);
    EXPECT_EQ(m_preferences.newGeneInsertionMode, 2);
    EXPECT_EQ(m_applied, 1);
    EXPECT_FALSE(dialog.FindWindow(wxID_APPLY)->IsEnabled());
    Click(dialog, wxID_OK);
  };
  const Answers answers{Answers::Operate(change)};
  EXPECT_EQ(Show(), wxID_OK);
  // OK applies again even though Apply left nothing pending: one event from each button.
  EXPECT_EQ(m_applied, 2);
  Preferences stored(m_path);
  stored.Load();
  EXPECT_EQ(stored.comboBoxImplementation, 1);
  EXPECT_FALSE(stored.geneColoringEnabled);
  EXPECT_EQ(stored.geneCompareOpenMode, 1);
  EXPECT_EQ(stored.recentFiles, m_preferences.recentFiles);
}

TEST_F(PreferencesDialogTest, RecordsShortcutsAndTakesThemFromOthers) {
  const auto record = [](wxDialog& dialog) {
    auto* newGenome = FindByName<wxButton>(dialog, L"New Genome");
    auto* open = FindByName<wxButton>(dialog, L"Open Genome");
    Click(*open);
    Click(*newGenome);  // moves the recording
    EXPECT_EQ(open->GetLabel(), L"Ctrl+O");
    EXPECT_EQ(newGenome->GetLabel(), L"Press a key combo...");
    // A modifier by itself does not end the recording, nor does the plain letter Q further down.
    Press(dialog, WXK_CONTROL, wxMOD_CONTROL);
    // Ctrl+O belongs to Open Genome, so a question follows. No ends the recording and leaves the
    // old shortcut in place.
    Press(dialog, 'O', wxMOD_CONTROL);  // "No"
    EXPECT_EQ(newGenome->GetLabel(), L"Ctrl+N");
    Click(*newGenome);
    Press(dialog, 'Q');                 // which fields need for typing
    Press(dialog, 'O', wxMOD_CONTROL);  // "Yes"
    EXPECT_EQ(newGenome->GetLabel(), L"Ctrl+O");
    EXPECT_EQ(open->GetLabel(), L"(none)");
    Click(*newGenome);
    Press(dialog, WXK_ESCAPE);
    EXPECT_EQ(newGenome->GetLabel(), L"Ctrl+O");
    Click(*newGenome);
    wxFocusEvent leaving(wxEVT_KILL_FOCUS);
    newGenome->ProcessWindowEvent(leaving);
    EXPECT_EQ(newGenome->GetLabel(), L"Ctrl+O");
    auto* save = FindByName<wxButton>(dialog, L"Save Genome");
    Click(*save);
    Press(dialog, WXK_BACK);
    EXPECT_EQ(save->GetLabel(), L"(none)");
    Click(dialog, wxID_OK);
  };
  const Answers answers{Answers::Operate(record), Answers::Press(wxID_NO), Answers::Press(wxID_YES)};
  EXPECT_EQ(Show(), wxID_OK);

  Preferences restarted(m_path);
  restarted.Load();
  KeyboardShortcutRegistry& registry = KeyboardShortcutRegistry::Get();
  registry.LoadFromPreferences(restarted);
  EXPECT_EQ(registry.GetShortcut("file.new"), L"Ctrl+O");
  // A shortcut taken away has to be read back as empty, not as the default Ctrl+O.
  EXPECT_EQ(registry.GetShortcut("file.open"), L"");
  EXPECT_EQ(registry.GetShortcut("file.save"), L"");
}

TEST_F(PreferencesDialogTest, EditsTheHeaderOfAType) {
  const auto editHeader = Answers::Operate([](wxDialog& dialog) {
    std::vector<wxTextCtrl*> fields;
    for (wxWindow* child : dialog.GetChildren())
      for (wxWindow* control : child->GetChildren())
        if (auto* field = dynamic_cast<wxTextCtrl*>(control)) fields.push_back(field);
    // The first field is the mutability weighting and the second the variant, as the expected
    // header at the end shows.
    ASSERT_EQ(fields.size(), 2U);
    for (const wchar_t* refused : {L"256", L"-1", L"12a", L""}) {
      fields[0]->ChangeValue(refused);
      Click(dialog, wxID_OK);
    }
    fields[0]->ChangeValue(L"255");
    fields[1]->ChangeValue(L"9");
    Click(dialog, wxID_OK);
    fields[1]->ChangeValue(L"8");
    Click(dialog, wxID_OK);
  });
  m_preferences.customGeneHeaders["Lobe"] = {.switchOn = 9};  // no list entry: stays
  const auto configure = [](wxDialog& dialog) {
    Click(*FindByName<wxButton>(dialog, L"Brain Lobe"));
    Click(dialog, wxID_OK);
  };
  const auto refused = Answers::Press(wxID_OK);  // "Invalid Input"
  // Five refusals: four for the texts tried in the first field and one for variant 9. The header
  // dialog stays open after each, until 255 and 8 are accepted.
  const Answers answers{Answers::Operate(configure), editHeader, refused, refused, refused, refused, refused};
  EXPECT_EQ(Show(), wxID_OK);
  EXPECT_TRUE(m_preferences.customGeneHeaders["Lobe"] ==
              (DefaultGeneHeader{.switchOn = 9, .mutabilityWeighting = 255, .variant = 8}));
  EXPECT_TRUE(m_preferences.defaultGeneHeader == DefaultGeneHeader());
}
