#pragma once
#include <wx/colour.h>
#include <wx/confbase.h>
#include <wx/string.h>

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/GameTypes.h"

// Header flags that a new gene starts with.
struct DefaultGeneHeader {
  unsigned char switchOn = 0;  // life stage
  bool duplicable = true;
  bool mutableGene = true;
  bool removable = true;
  unsigned char mutabilityWeighting = 128;
  unsigned char sex = 0;  // 0 both, 1 male, 2 female
  bool carry = false;
  unsigned char variant = 0;
  bool useCustom = false;  // of a type's own header: it replaces the default one

  bool operator==(const DefaultGeneHeader&) const = default;
};

struct AutoScript {
  wxString name;
  wxString script;
  wxString result;  // output of the last run, never saved
};

// Values of the options about pasted and new genes.
namespace DuplicateAction {
enum : int { Ask, Insert, Replace };
}
namespace InsertionPlace {
enum : int { Ask, AfterSelection, AtEnd };
}

// What the preferences window shows and changes. A copy of it is all that the window works on.
struct PreferenceOptions {
  // Of Creatures 1, 2 and 3 / Docking Station; empty = found automatically.
  std::array<wxString, 3> geneticsFolders;

  bool alternatingRowBackgrounds = true;
  bool displayGeneBadge = true;
  bool showMutationReportAfterLoad = true;
  int sidebarStartupMode = 0;  // 0 expanded, 1 hidden
  int pasteDuplicateAction = DuplicateAction::Ask;
  int pasteNonDuplicateAction = InsertionPlace::Ask;
  int newGeneInsertionMode = InsertionPlace::Ask;
  int geneCompareOpenMode = 2;  // 0 show in the gene editor, 1 edit, 2 both
  bool relativeDragDrop = false;
  bool deleteQuietly = false;
  bool useDefaultCaptionFilesOnly = false;
  bool useDefaultCaptionsAsFallback = true;
  bool displayBytesInsteadOfFloats = false;
  bool showGeneValueTooltips = true;
  bool preserveCaptionsOnReplace = false;
  bool autoUpdatePastedGeneIDs = true;
  int theme = 0;                   // 0 as the desktop, 1 light, 2 dark
  int comboBoxImplementation = 3;  // 1 custom combo box, 2 standard combo box, 3 native drop-down
  int portConfigMode = 0;          // 0 the engine's own port file, 1 customPortNumber
  int customPortNumber = 20001;
  bool autoRecoveryEnabled = true;
  bool geneColoringEnabled = true;

  std::map<std::string, wxColour, std::less<>> geneColors;  // by the gene type's display name ("Brain Lobe")
  DefaultGeneHeader defaultGeneHeader;
  std::map<std::string, DefaultGeneHeader, std::less<>> customGeneHeaders;  // by type key ("Lobe")
  std::map<std::string, wxString, std::less<>> keyBindings;  // by command ("file.new"); "None" = no key

  PreferenceOptions() { ResetGeneColors(); }
  void ResetGeneColors();
  // Invalid for a name that has no colour. The case of the name matters.
  wxColour GetGeneColor(std::string_view displayName) const;

  // Where a game keeps its genomes, by the user's choice or found; empty when neither is known.
  wxString GetGeneticsFolder(GameType game) const;

  // Hands on what texts and captions depend on, and the port of the running game.
  void ApplyToModel() const;

  bool operator==(const PreferenceOptions&) const = default;
};

// Place and state of the gene library window.
struct GeneLibraryWindowState {
  int x = -1;
  int y = -1;
  int width = 900;
  int height = 600;
  bool alwaysOnTop = false;
  int versionTab = 2;

  bool operator==(const GeneLibraryWindowState&) const = default;
};
GeneLibraryWindowState ReadGeneLibraryWindowState(const wxConfigBase& config);
bool WriteGeneLibraryWindowState(wxConfigBase& config, const GeneLibraryWindowState& state);

// All settings of the user, kept in preferences.ini. Read and assign the fields directly; whoever changes one
// that must survive a crash calls Save at once. GUI thread only.
class Preferences : public PreferenceOptions {
 public:
  // The application's settings, to change or save them; null in a program without them (tests).
  static Preferences* Get();
  // To read them: the defaults without an application.
  static const PreferenceOptions& GetOptions();
  static void SetCurrent(Preferences* preferences);

  explicit Preferences(const std::string& path);  // opens the file; Load reads the settings
  ~Preferences();                                 // never writes

  void ImportLegacySettings();
  void Load();
  void Save();

  // Keeps the rules of the list: newest first, no path twice, at most 64. Saves.
  void AddRecentFile(const wxString& path);
  void RemoveRecentFile(const wxString& path);
  void ClearRecentFiles();

  bool GetCompareColumnVisible(const wxString& view, const wxString& column, bool defaultVisible) const;
  void SetCompareColumnVisible(const wxString& view, const wxString& column, bool visible);

  // For the few keys that have no field here.
  wxConfigBase& GetConfig() { return *m_config; }

  // What to tell the user when the file was there but could not be read; it was put aside, not overwritten.
  const wxString& GetProblem() const { return m_problem; }

  wxString lastOpenFolder;  // these two are never saved
  wxString lastSaveFolder;
  std::vector<wxString> recentFiles;
  int windowX = -1;  // these four are only kept: no window follows them
  int windowY = -1;
  int windowWidth = 516;
  int windowHeight = 461;
  bool addHeadstone = false;
  std::vector<AutoScript> autoScripts;

 private:
  std::unique_ptr<wxConfigBase> m_config;
  wxString m_problem;
};
