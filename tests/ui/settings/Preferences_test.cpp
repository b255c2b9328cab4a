/*
 * Checks how Preferences keeps settings in a file: values that need escaping, damaged or odd
 * content, several objects writing to one path, and the import of an older file. Several tests
 * write through one object and read through a fresh one, so that nothing held in memory can hide a
 * value missing from the file. Save() has to merge with what others have stored since loading,
 * while AddRecentFile() and ClearRecentFiles() reach the file without it.
 */
#include "ui/settings/Preferences.h"

#include <gmock/gmock.h>

#include "support/files.h"
#include "support/gui_test.h"
#include "ui/widgets/ToWx.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

std::string ReadText(const std::string& path) {
  const auto bytes = ReadBytes(path);
  return {bytes.begin(), bytes.end()};
}

// Starts from the defaults and changes them, so that a setting which is not stored shows up as a
// difference after loading. A new setting has to be added here to be covered.
PreferenceOptions ChangeEverything() {
  PreferenceOptions options;
  for (wxString& folder : options.geneticsFolders) folder = L"/games/$HOME/Genetics";
  for (const auto flag :
       {&PreferenceOptions::alternatingRowBackgrounds, &PreferenceOptions::displayGeneBadge,
        &PreferenceOptions::showMutationReportAfterLoad, &PreferenceOptions::relativeDragDrop,
        &PreferenceOptions::deleteQuietly, &PreferenceOptions::useDefaultCaptionFilesOnly,
        &PreferenceOptions::useDefaultCaptionsAsFallback, &PreferenceOptions::displayBytesInsteadOfFloats,
        &PreferenceOptions::showGeneValueTooltips, &PreferenceOptions::preserveCaptionsOnReplace,
        &PreferenceOptions::autoUpdatePastedGeneIDs, &PreferenceOptions::autoRecoveryEnabled,
        &PreferenceOptions::geneColoringEnabled})
    options.*flag = !(options.*flag);
  int number = 7;  // also what no window offers is kept
  // Distinct numbers, from 7 for sidebarStartupMode to 15 for customPortNumber, also reveal two
  // keys that were mixed up.
  for (const auto field : {&PreferenceOptions::sidebarStartupMode, &PreferenceOptions::pasteDuplicateAction,
                           &PreferenceOptions::pasteNonDuplicateAction,
                           &PreferenceOptions::newGeneInsertionMode, &PreferenceOptions::geneCompareOpenMode,
                           &PreferenceOptions::theme, &PreferenceOptions::comboBoxImplementation,
                           &PreferenceOptions::portConfigMode, &PreferenceOptions::customPortNumber})
    options.*field = number++;
  options.geneColors["Brain Lobe"] = wxColour(0, 0, 0);
  options.defaultGeneHeader = {.switchOn = 3,
                               .duplicable = false,
                               .mutableGene = false,
                               .removable = false,
                               .mutabilityWeighting = 255,
                               .sex = 2,
                               .carry = true,
                               .variant = 8};
  options.customGeneHeaders["Organ"] = {.sex = 1, .useCustom = true};
  options.customGeneHeaders["Gait"] = {.variant = 4};
  options.keyBindings["file.new"] = L"Ctrl+\\";
  options.keyBindings["file.open"] = L"None";
  return options;
}

}  // namespace

TEST(Preferences, EverySettingSurvivesARestart) {
  const TempFolder folder;
  // The test does not create the config folder, so Save() has to.
  const std::string path = folder / "config/preferences.ini";
  // These texts hold what a config file may alter: environment variables to expand, quotes,
  // backslashes, outer spaces, line breaks, group and comment signs, and characters beyond ASCII.
  const std::vector<wxString> texts = {L"/tmp/$HOME/${USER}/a.gen",
                                       L"100% %s %PATH%",
                                       L"\"quoted\"",
                                       L"C:\\new\\table\\",
                                       L" spaces ",
                                       L"line\nbreak\ttab\r",
                                       L"[group] = #;",
                                       L"\x00e9\x4e2d\U0001F600",
                                       L"\\"};
  Preferences before(path);
  static_cast<PreferenceOptions&>(before) = ChangeEverything();
  before.recentFiles = texts;
  before.windowX = 12;
  before.addHeadstone = true;
  for (const wxString& text : texts) before.autoScripts.push_back({text, text, L"output"});
  before.Save();

  Preferences after(path);
  after.Load();
  EXPECT_TRUE(static_cast<PreferenceOptions&>(after) == static_cast<PreferenceOptions&>(before));
  EXPECT_EQ(after.recentFiles, texts);
  EXPECT_EQ(after.windowX, 12);
  EXPECT_TRUE(after.addHeadstone);
  ASSERT_EQ(after.autoScripts.size(), texts.size());
  for (std::size_t i = 0; i < texts.size(); ++i) {
    EXPECT_EQ(after.autoScripts[i].name, texts[i]);
    EXPECT_EQ(after.autoScripts[i].script, texts[i]);
    // The result of a script is not stored, so "output" is gone.
    EXPECT_EQ(after.autoScripts[i].result, L"");
  }
}

TEST(Preferences, ReadsWhatAFileHoldsAndLeavesItAloneUntilSaved) {
  const TempFolder folder;
  const std::string path = folder / "preferences.ini";
  // RecentFile4 is read despite the gap before it, while RecentFile65 is past the limit of 64.
  // Script2 is the one entry with both a name and a script text. Count is far larger than the
  // scripts present and neither adds entries nor stops the reading.
  const std::string text =
      "GeneticsDrawer=/old\nRecentFile1=/tmp/$HOME/a.gen\nRecentFile4=/b.gen\nRecentFile65=/c.gen\n"
      "WindowX=99999999999\n"
      "[AutoScripts]\nCount=2000000000\n[AutoScripts/Script2]\nName=two\nScript=outs\n[AutoScripts/"
      "Script3]\nName=half\n"
      "[UI]\nTheme=7\nDeleteQuietly=maybe\n[UI/GeneColors]\nBrain\\ Lobe=no color\nOrgan=#010203\n"
      "[GeneHeaders]\nCustomTypes=Organ;Gait\n[GeneHeaders/Default]\nMutabilityWeighting=300\n"
      "[Keybindings]\nedit.find=\nfile.new=Ctrl+1\n";
  WriteBytes(path, ToBytes(text));
  {
    Preferences preferences(path);
    preferences.Load();
    EXPECT_EQ(preferences.geneticsFolders[2], L"/old");
    EXPECT_THAT(preferences.recentFiles, ElementsAre(L"/tmp/$HOME/a.gen", L"/b.gen"));
    // The number does not fit an int, so windowX is -1 instead of a cut-off value.
    EXPECT_EQ(preferences.windowX, -1);
    ASSERT_EQ(preferences.autoScripts.size(), 1U);
    EXPECT_EQ(preferences.autoScripts[0].name, L"two");
    EXPECT_EQ(preferences.theme, 7);
    EXPECT_FALSE(preferences.deleteQuietly);
    // "no color" cannot be parsed and gives way to the built-in color. Names are case-sensitive,
    // so "organ" has none.
    EXPECT_EQ(preferences.GetGeneColor("Brain Lobe"), wxColour(70, 180, 200));
    EXPECT_EQ(preferences.GetGeneColor("Organ"), wxColour(1, 2, 3));
    EXPECT_FALSE(preferences.GetGeneColor("organ").IsOk());
    EXPECT_EQ(preferences.customGeneHeaders.size(), 2U);
    // The low byte of the number is kept: 300 - 256 = 44.
    EXPECT_EQ(preferences.defaultGeneHeader.mutabilityWeighting, 44);
    EXPECT_EQ(preferences.keyBindings.size(), 1U);
    // Not saved: destroying the object must not write it to the file.
    preferences.theme = 1;
  }
  EXPECT_EQ(ReadText(path), text);

  Preferences preferences(path);
  preferences.Load();
  preferences.autoScripts.clear();
  preferences.Save();
  const std::string saved = ReadText(path);
  EXPECT_THAT(saved, HasSubstr("Count=0\n"));
  // Saving numbers the files anew without gaps, so RecentFile4 becomes RecentFile2.
  EXPECT_THAT(saved, HasSubstr("RecentFile2=/b.gen\n"));
  EXPECT_THAT(saved, testing::Not(HasSubstr("RecentFile4")));
  EXPECT_THAT(saved, testing::Not(HasSubstr("edit.find")));
}

TEST(Preferences, PutsAnUnreadableFileAsideAndSaysSo) {
  const TempFolder folder;
  const std::string path = folder / "preferences.ini";
  WriteBytes(path, std::vector<std::uint8_t>(4096));
  Preferences preferences(path);
  preferences.Load();
  EXPECT_TRUE(preferences.GetProblem().Contains(ToWx(path + ".unreadable")));
  // The content is kept in full under the new name, not thrown away.
  EXPECT_EQ(ReadBytes(path + ".unreadable").size(), 4096U);
  preferences.Save();
  EXPECT_TRUE(Preferences(path).GetProblem().empty());
}

TEST(Preferences, RunningCopiesKeepEachOthersChanges) {
  const TempFolder folder;
  const std::string path = folder / "preferences.ini";
  Preferences(path).Save();
  Preferences first(path);
  Preferences second(path);
  for (Preferences* copy : {&first, &second}) copy->Load();
  first.theme = 2;
  first.keyBindings["file.new"] = L"Ctrl+\\";
  first.autoScripts = {{L"World", L"outs wnam", {}}};
  first.Save();
  // second was loaded before theme changed. It has to store its color without putting its old
  // theme over the 2 in the file.
  second.geneColors["Brain Lobe"] = *wxBLACK;
  second.Save();
  second.deleteQuietly = true;
  // Replaces the list in this object, yet the script stored by first has to stay beside the new
  // one.
  second.autoScripts = {{L"Game", L"outs gnam", {}}};
  second.Save();
  // A removal is a change too: file.new must leave the file, while what second stored stays.
  first.keyBindings.clear();
  first.Save();

  Preferences next(path);
  next.Load();
  EXPECT_EQ(next.theme, 2);
  EXPECT_EQ(next.GetGeneColor("Brain Lobe"), *wxBLACK);
  EXPECT_TRUE(next.deleteQuietly);
  ASSERT_EQ(next.autoScripts.size(), 2U);
  EXPECT_EQ(next.autoScripts[0].script + next.autoScripts[1].script, L"outs wnamouts gnam");
  EXPECT_THAT(next.keyBindings, IsEmpty());
}

TEST(Preferences, RunningCopiesKeepEachOthersRecentFiles) {
  const TempFolder folder;
  const std::string path = folder / "preferences.ini";
  Preferences first(path), second(path);
  for (const wchar_t* file : {L"/b", L"/a"}) first.AddRecentFile(file);
  second.Load();
  Preferences third(path);
  third.Load();
  first.AddRecentFile(L"/first");
  third.AddRecentFile(L"/third");
  // Moves /b to the front without a second entry. /first, which third did not load, has come in
  // from the file and stands before /third.
  third.AddRecentFile(L"/b");
  Preferences next(path);
  next.Load();
  EXPECT_THAT(next.recentFiles, ElementsAre(L"/b", L"/first", L"/third", L"/a"));
  third.ClearRecentFiles();
  Preferences last(path);
  last.Load();
  EXPECT_THAT(last.recentFiles, IsEmpty());
}

TEST(Preferences, KeepsTheRulesOfTheRecentFiles) {
  const TempFolder folder;
  Preferences preferences(folder / "preferences.ini");
  for (int i = 0; i < 66; ++i) preferences.AddRecentFile(wxString::Format(L"/%d.gen", i));
  // The 66 files left /65.gen to /2.gen, 64 in all. /10.gen moves to the front without changing
  // the size; /10.GEN differs in case, so it is new and pushes /2.gen out.
  preferences.AddRecentFile(L"/10.gen");
  preferences.AddRecentFile(L"/10.GEN");
  EXPECT_EQ(preferences.recentFiles.size(), 64U);
  EXPECT_EQ(preferences.recentFiles[0], L"/10.GEN");
  EXPECT_EQ(preferences.recentFiles[1], L"/10.gen");
  EXPECT_EQ(preferences.recentFiles[2], L"/65.gen");
  preferences.ClearRecentFiles();
  preferences.Load();
  EXPECT_THAT(preferences.recentFiles, IsEmpty());
}

TEST(Preferences, TakesTheGeneLibraryFromAnOlderFileOnce) {
  const TempFolder folder;
  // The older file is looked up in this folder, so the variable has to be set before the import.
  // It belongs to the whole process and is removed at the end.
  setenv("XDG_CONFIG_HOME", (folder / "").c_str(), 1);
  const std::string old = folder / "Orvane.conf";
  WriteBytes(old, ToBytes("[GeneLibrary]\nWindowX=5\nAlwaysOnTop=1\n"));
  Preferences preferences(folder / "orvane/preferences.ini");
  preferences.ImportLegacySettings();
  const GeneLibraryWindowState state = ReadGeneLibraryWindowState(preferences.GetConfig());
  EXPECT_TRUE(state == (GeneLibraryWindowState{.x = 5, .alwaysOnTop = true}));
  // Without the old file a later start has nothing to import again.
  EXPECT_FALSE(std::filesystem::exists(old));
  unsetenv("XDG_CONFIG_HOME");
}
