/*
 * Keeps the program's preferences in memory and moves them to and from a settings file. The
 * constructor opens the file and sets an unreadable one aside, Load fills the members from it, and
 * Save writes them back and flushes. Tables pair each key with a member and serve both directions,
 * so reading and writing can't drift apart. Values from the file are checked on the way in, and an
 * unusable number or switch falls back to its default. One instance can be made the current one,
 * which GetOptions then serves to the rest of the program.
 */
#include "ui/settings/Preferences.h"

#include <wx/tokenzr.h>

#include <algorithm>
#include <filesystem>
#include <type_traits>

#include "game/install/InstalledGames.h"
#include "game/install/RunningEngines.h"
#include "model/core/ModelSettings.h"
#include "ui/settings/SettingsFile.h"
#include "ui/widgets/ToWx.h"
#include "utils/DataDirectoryManager.h"

namespace {

// Not owned. Null until SetCurrent, and again once that instance is destroyed.
Preferences* g_current = nullptr;

struct GeneColor {
  const char* name;
  unsigned rgb;
};
// The name is the key in geneColors and the end of the key in the file, so a renamed entry no
// longer finds its stored colour.
constexpr GeneColor kGeneColors[] = {
    {"Brain Lobe", 0x46B4C8},
    {"Neuro Emitter", 0x82AFDC},
    {"Brain Organ", 0xA5C8EB},
    {"Brain Tract", 0xC8E1F5},
    {"Reaction", 0x5FBEB4},
    {"Emitter", 0x78CDC3},
    {"Initial Concentration", 0x96DCD2},
    {"Receptor", 0xB9EBE1},
    {"Half Lives", 0xC8E196},
    {"Instinct", 0xF0CD6E},
    {"Gait", 0xF5DC91},
    {"Genus", 0xFAEBB4},
    {"Stimulus", 0xFDF5D7},
    {"Facial Expression", 0xB487C8},
    {"Pose", 0xC8A5DC},
    {"Appearance", 0xDCC3EB},
    {"Pigment Bleed", 0xEBDCF5},
    {"Pigment", 0xF5EBFA},
    {"Organ", 0xDCCDB9},
};

// The toolkit's way of reading numbers stops the program at one that is too large, and takes any number for a
// switch.
int ReadNumber(const wxConfigBase& config, const wxString& key, int defaultValue) {
  // Read as long, then compared with its int form: where long has 64 bits, 5000000000 reads well
  // but changes in the cast, so the default is returned.
  long value = 0;
  if (!config.Read(key, &value) || value != static_cast<int>(value)) return defaultValue;
  return static_cast<int>(value);
}

bool ReadFlag(const wxConfigBase& config, const wxString& key, bool defaultValue) {
  // The default goes in as 0 or 1, so a missing key gives it back unchanged. A stored 2 is neither
  // and gives the default as well.
  const int value = ReadNumber(config, key, defaultValue);
  return value == 0 || value == 1 ? value == 1 : defaultValue;
}

wxString ReadText(const wxConfigBase& config, const wxString& key) {
  // A missing key and an empty value look the same to the caller.
  return config.Read(key, wxString());
}

// A switch or a number, and the key that it is kept under.
template <typename Group, typename Number = int>
struct SettingKey {
  const wchar_t* key;
  bool Group::*flag = nullptr;
  Number Group::*number = nullptr;

  // The member's type picks the constructor, so one of the two pointers is set and the other stays
  // null. The readers and writers tell a switch from a number by that.
  constexpr SettingKey(const wchar_t* name, bool Group::*member) : key(name), flag(member) {}
  constexpr SettingKey(const wchar_t* name, Number Group::*member) : key(name), number(member) {}
};

// What the file lacks stays as it is.
template <typename Group, typename Number, std::size_t Count>
void ReadSettings(const wxConfigBase& config, const wxString& prefix,
                  const SettingKey<Group, Number> (&keys)[Count], std::type_identity_t<Group>& group) {
  // The present value is passed as the default, so it also survives a stored value that can't be
  // used.
  for (const auto& row : keys) {
    if (row.flag)
      group.*row.flag = ReadFlag(config, prefix + row.key, group.*row.flag);
    else
      group.*row.number = static_cast<Number>(ReadNumber(config, prefix + row.key, group.*row.number));
  }
}

// type_identity_t keeps the last parameter out of deduction. Group comes from the table alone, and
// a Preferences can be passed where the table is for its base, PreferenceOptions.
template <typename Group, typename Number, std::size_t Count>
bool WriteSettings(wxConfigBase& config, const wxString& prefix,
                   const SettingKey<Group, Number> (&keys)[Count], const std::type_identity_t<Group>& group) {
  return std::ranges::all_of(keys, [&](const auto& row) {
    // Switches are written as 0 or 1, the two values ReadFlag accepts. The first write that fails
    // ends the loop, and the keys after it aren't written.
    return config.Write(prefix + row.key, static_cast<long>(row.flag ? group.*row.flag : group.*row.number));
  });
}

constexpr SettingKey<PreferenceOptions> kOptions[] = {
    {L"UI/AlternatingRowBackgrounds", &PreferenceOptions::alternatingRowBackgrounds},
    {L"UI/DisplayGeneBadge", &PreferenceOptions::displayGeneBadge},
    {L"UI/ShowMutationReportAfterLoad", &PreferenceOptions::showMutationReportAfterLoad},
    {L"UI/SidebarStartupMode", &PreferenceOptions::sidebarStartupMode},
    {L"UI/PasteDuplicateAction", &PreferenceOptions::pasteDuplicateAction},
    {L"UI/PasteNonDuplicateAction", &PreferenceOptions::pasteNonDuplicateAction},
    {L"UI/NewGeneInsertionMode", &PreferenceOptions::newGeneInsertionMode},
    {L"UI/GeneCompareOpenMode", &PreferenceOptions::geneCompareOpenMode},
    {L"UI/RelativeDragDrop", &PreferenceOptions::relativeDragDrop},
    {L"UI/DeleteQuietly", &PreferenceOptions::deleteQuietly},
    {L"UI/UseDefaultCaptionFilesOnly", &PreferenceOptions::useDefaultCaptionFilesOnly},
    {L"UI/UseDefaultCaptionsAsFallback", &PreferenceOptions::useDefaultCaptionsAsFallback},
    {L"UI/DisplayBytesInsteadOfFloats", &PreferenceOptions::displayBytesInsteadOfFloats},
    {L"UI/ShowGeneValueTooltips", &PreferenceOptions::showGeneValueTooltips},
    {L"UI/PreserveCaptionsOnReplace", &PreferenceOptions::preserveCaptionsOnReplace},
    {L"UI/AutoUpdatePastedGeneIDs", &PreferenceOptions::autoUpdatePastedGeneIDs},
    {L"UI/Theme", &PreferenceOptions::theme},
    {L"Advanced/ComboBoxImplementation", &PreferenceOptions::comboBoxImplementation},
    {L"EngineConnection/PortConfigMode", &PreferenceOptions::portConfigMode},
    {L"EngineConnection/CustomPortNumber", &PreferenceOptions::customPortNumber},
    {L"AutoRecovery/Enabled", &PreferenceOptions::autoRecoveryEnabled},
    {L"UI/GeneColoringEnabled", &PreferenceOptions::geneColoringEnabled},
};

// Carries its own default, because these members lie outside PreferenceOptions and aren't reset
// with it in Load.
struct WindowKey {
  const wchar_t* key;
  int Preferences::*number;
  int defaultValue;
};
constexpr WindowKey kWindowKeys[] = {
    {L"WindowX", &Preferences::windowX, -1},
    {L"WindowY", &Preferences::windowY, -1},
    {L"WindowWidth", &Preferences::windowWidth, 516},
    {L"WindowHeight", &Preferences::windowHeight, 461},
};

// The key texts are what stored files contain, even where they differ from the member, as with
// Ignore and carry. Changing one loses the stored value.
constexpr SettingKey<DefaultGeneHeader, unsigned char> kHeaderKeys[] = {
    {L"SwitchOn", &DefaultGeneHeader::switchOn},
    {L"Duplicable", &DefaultGeneHeader::duplicable},
    {L"Mutable", &DefaultGeneHeader::mutableGene},
    {L"Removable", &DefaultGeneHeader::removable},
    {L"MutabilityWeighting", &DefaultGeneHeader::mutabilityWeighting},
    {L"Sex", &DefaultGeneHeader::sex},
    {L"Ignore", &DefaultGeneHeader::carry},
    {L"Variant", &DefaultGeneHeader::variant},
};

DefaultGeneHeader ReadHeader(const wxConfigBase& config, const wxString& prefix) {
  // Starts from a fresh header, so what the file lacks has that type's own defaults.
  DefaultGeneHeader header;
  ReadSettings(config, prefix, kHeaderKeys, header);
  return header;
}

// This and the helpers below give keys without a leading slash. They are resolved from the
// config's current path, which has to be the root when they are used.
wxString TypePrefix(const wxString& type) {
  return L"GeneHeaders/Types/" + type + L"/";
}
wxString GeneColorKey(const std::string& name) {
  return L"UI/GeneColors/" + ToWx(name);
}
wxString ScriptPrefix(std::size_t number) {
  return wxString::Format(L"AutoScripts/Script%zu/", number);
}
wxString ColumnKey(const wxString& view, const wxString& column) {
  return L"GeneCompare/" + view + L"Columns/" + column;
}

// The numbers of the script groups that a file holds, ascending. The file's own count may be anything.
std::vector<std::size_t> ListScripts(wxConfigBase& config) {
  std::vector<std::size_t> numbers;
  // Read before the path changes, as the key is relative. A negative count becomes 0, which lets
  // no group through.
  const unsigned long count =
      static_cast<unsigned long>(std::max(0, ReadNumber(config, L"AutoScripts/Count", 0)));
  // The closing slash makes the changer enter the group, as it takes what follows the last slash
  // for an entry's name. The old path returns at the end of the scope.
  const wxConfigPathChanger path(&config, L"/AutoScripts/");
  wxString group;
  long cookie = 0;
  for (bool more = config.GetFirstGroup(group, cookie); more; more = config.GetNextGroup(group, cookie)) {
    wxString digits;
    unsigned long number = 0;
    // Going through the groups that exist keeps a huge count from causing a huge loop. With a
    // count of 2 and the groups Script0, Script1 and Script7, the result is 0 and 1.
    if (group.StartsWith(L"Script", &digits) && digits.ToULong(&number) && number < count)
      numbers.push_back(number);
  }
  // Groups needn't arrive in numeric order: as text, Script10 comes before Script2.
  std::ranges::sort(numbers);
  return numbers;
}

// These keys start at the root, so they go with an empty prefix and work from whatever path the
// config is at.
constexpr SettingKey<GeneLibraryWindowState> kLibraryKeys[] = {
    {L"/GeneLibrary/WindowX", &GeneLibraryWindowState::x},
    {L"/GeneLibrary/WindowY", &GeneLibraryWindowState::y},
    {L"/GeneLibrary/WindowWidth", &GeneLibraryWindowState::width},
    {L"/GeneLibrary/WindowHeight", &GeneLibraryWindowState::height},
    {L"/GeneLibrary/AlwaysOnTop", &GeneLibraryWindowState::alwaysOnTop},
    {L"/GeneLibrary/VersionTab", &GeneLibraryWindowState::versionTab},
};

std::vector<AutoScript> ReadScripts(wxConfigBase& config) {
  std::vector<AutoScript> scripts;
  for (const std::size_t number : ListScripts(config)) {
    const wxString prefix = ScriptPrefix(number);
    // A script with only one of the two entries is left out; an empty text is accepted as long as
    // its entry exists.
    if (config.HasEntry(prefix + L"Name") && config.HasEntry(prefix + L"Script"))
      scripts.push_back({ReadText(config, prefix + L"Name"), ReadText(config, prefix + L"Script"), {}});
  }
  return scripts;
}

std::map<std::string, wxString, std::less<>> ReadKeyBindings(wxConfigBase& config) {
  std::map<std::string, wxString, std::less<>> bindings;
  if (!config.HasGroup(L"/Keybindings")) return bindings;
  const wxConfigPathChanger path(&config, L"/Keybindings/");
  wxString command;
  long cookie = 0;
  // A command whose stored text is empty gets no binding.
  for (bool more = config.GetFirstEntry(command, cookie); more; more = config.GetNextEntry(command, cookie))
    if (const wxString keys = ReadText(config, command); !keys.empty()) bindings[FromWx(command)] = keys;
  return bindings;
}

// True when the older file held the window's settings.
bool ImportGeneLibrary(const std::string& path, wxConfigBase& target) {
  Bytes bytes;
  if (ReadSettingsBytes(path, bytes) != ReadStage::Done) return false;
  SettingsFile source(path, bytes);
  if (!source.HasGroup(L"/GeneLibrary")) return false;
  // The old group is deleted only after the new file has been written and flushed, so a failed
  // write leaves the settings where they were.
  if (WriteGeneLibraryWindowState(target, ReadGeneLibraryWindowState(source)) &&
      source.DeleteGroup(L"/GeneLibrary")) {
    // The old file may hold other settings, which are kept. With nothing left in it, the file
    // itself goes, and the error code keeps a failed removal from throwing.
    if (source.GetNumberOfEntries() || source.GetNumberOfGroups()) {
      source.Flush();
    } else {
      std::error_code error;
      std::filesystem::remove(path, error);
    }
  }
  // Also true when the copy failed: it says that the settings were found here, so that the caller
  // looks no further.
  return true;
}

}  // namespace

void PreferenceOptions::ResetGeneColors() {
  for (const GeneColor& color : kGeneColors) {
    // Shifts the wanted byte to the bottom and cuts off the rest. 0x46B4C8 gives 0x46 for red,
    // 0xB4 for green and 0xC8 for blue.
    const auto channel = [&](int shift) { return static_cast<unsigned char>(color.rgb >> shift); };
    geneColors[color.name] = wxColour(channel(16), channel(8), channel(0));
  }
}

wxColour PreferenceOptions::GetGeneColor(std::string_view displayName) const {
  const auto found = geneColors.find(displayName);
  // An unknown name gives a colour for which IsOk() is false; callers have to check for that.
  return found == geneColors.end() ? wxColour() : found->second;
}

// The model works on its own copies, so a changed option has no effect there until this is called.
void PreferenceOptions::ApplyToModel() const {
  ModelSettings& settings = ModelSettings::Get();
  settings.bytesInsteadOfFloats = displayBytesInsteadOfFloats;
  settings.defaultCaptionsOnly = useDefaultCaptionFilesOnly;
  settings.defaultCaptionsAsFallback = useDefaultCaptionsAsFallback;
  // In mode 0 the custom number is passed over but stays stored, so it is there again when the
  // mode changes back.
  SetCaosPortOverride(portConfigMode == 0 ? 0 : customPortNumber);
}

wxString PreferenceOptions::GetGeneticsFolder(GameType game) const {
  GeneticsFolders folders;
  std::ranges::transform(geneticsFolders, folders.begin(), FromWx);
  // The leading colons are needed: inside the class, the plain name would find this member
  // function instead of the free one.
  return ToWx(::GetGeneticsFolder(folders, game));
}

GeneLibraryWindowState ReadGeneLibraryWindowState(const wxConfigBase& config) {
  GeneLibraryWindowState state;
  ReadSettings(config, wxString(), kLibraryKeys, state);
  return state;
}

bool WriteGeneLibraryWindowState(wxConfigBase& config, const GeneLibraryWindowState& state) {
  // True only if each value was written and the flush worked as well. ImportGeneLibrary relies on
  // this before it deletes its source.
  return WriteSettings(config, wxString(), kLibraryKeys, state) && config.Flush();
}

Preferences* Preferences::Get() {
  return g_current;
}
const PreferenceOptions& Preferences::GetOptions() {
  // Lets callers ask for options before there is a current instance. The reference otherwise
  // points into that instance and must not outlive it.
  static const PreferenceOptions defaults;
  return g_current ? *g_current : defaults;
}
void Preferences::SetCurrent(Preferences* preferences) {
  g_current = preferences;
}

Preferences::Preferences(const std::string& path) {
  CreatePrivateFolder(std::filesystem::path(path).parent_path().string());
  Bytes bytes;
  const ReadStage stage = ReadSettingsBytes(path, bytes);
  // A missing file is the normal first start. Any other failure moves the file aside, so that
  // saving the defaults doesn't overwrite it.
  if (stage != ReadStage::Done && stage != ReadStage::Missing) {
    const std::string aside = path + ".unreadable";
    std::error_code error;
    std::filesystem::rename(path, aside, error);
    m_problem = wxString::Format(L"Orvane could not read its settings and uses the default ones.\n\n%s\n%s",
                                 error ? L"The unreadable file is:" : L"The unreadable file was kept as:",
                                 ToWx(error ? path : aside));
    // Whatever was read before the failure is dropped, so the config starts empty and not from
    // half a file.
    bytes.clear();
  }
  m_config = std::make_unique<SettingsFile>(path, bytes);
}

Preferences::~Preferences() {
  // Another instance may have become the current one by now, and that one has to stay.
  if (g_current == this) g_current = nullptr;
}

void Preferences::ImportLegacySettings() {
  // Settings that are already in the present file win, so an import can't overwrite newer ones.
  if (m_config->HasGroup(L"/GeneLibrary")) return;
  const std::filesystem::path base =
      std::filesystem::path(DataDirectoryManager::GetConfigDir()).parent_path();
  // The || is there for its order: the second place is tried only if the first didn't hold the
  // settings.
  ImportGeneLibrary((base / "Orvane.conf").string(), *m_config) ||
      ImportGeneLibrary(DataDirectoryManager::GetLegacyDir(), *m_config);
}

void Preferences::Load() {
  // Replaces the whole base part, so a second Load leaves nothing behind from the first. Members
  // outside it are reset one by one below.
  static_cast<PreferenceOptions&>(*this) = PreferenceOptions();
  // Neither folder is read from the file or saved to it, so both last only as long as the program
  // runs.
  lastOpenFolder.clear();
  lastSaveFolder.clear();

  for (std::size_t i = 0; i < geneticsFolders.size(); ++i) {
    geneticsFolders[i] = ReadText(*m_config, wxString::Format(L"GeneticsDrawer/C%zu", i + 1));
  }
  if (std::ranges::all_of(geneticsFolders, &wxString::empty)) {
    geneticsFolders[2] = ReadText(*m_config, L"GeneticsDrawer");  // of releases that knew one folder
  }

  recentFiles.clear();
  // Keys count from 1 and the list from 0. Of a path that occurs twice the first place is kept,
  // which is the more recent one.
  for (std::size_t i = 1; i <= kMaximumRecentFiles; ++i) {
    const wxString path = ReadText(*m_config, RecentFileKey(i));
    // Two running copies can have left the same file in two places.
    if (!path.empty() && std::ranges::find(recentFiles, path) == recentFiles.end())
      recentFiles.push_back(path);
  }
  for (const WindowKey& row : kWindowKeys)
    this->*row.number = ReadNumber(*m_config, row.key, row.defaultValue);
  addHeadstone = ReadFlag(*m_config, L"Export/AddHeadstone", false);

  autoScripts = ReadScripts(*m_config);

  ReadSettings(*m_config, wxString(), kOptions, *this);
  for (auto& [name, color] : geneColors) {
    wxColour stored;
    // Set returns false for a missing or malformed colour, and the present one stays. Only names
    // already in geneColors are looked up, so other stored colours are ignored.
    if (stored.Set(ReadText(*m_config, GeneColorKey(name)))) color = stored;
  }
  defaultGeneHeader = ReadHeader(*m_config, L"GeneHeaders/Default/");

  keyBindings = ReadKeyBindings(*m_config);
  // wxTOKEN_STRTOK skips empty parts: "A;;B;" gives A and B.
  wxStringTokenizer types(ReadText(*m_config, L"GeneHeaders/CustomTypes"), L";", wxTOKEN_STRTOK);
  while (types.HasMoreTokens()) {
    const wxString type = types.GetNextToken();
    DefaultGeneHeader header = ReadHeader(*m_config, TypePrefix(type));
    header.useCustom = ReadFlag(*m_config, TypePrefix(type) + L"UseCustom", false);
    customGeneHeaders[FromWx(type)] = header;
  }
}

void Preferences::Save() {
  for (std::size_t i = 0; i < geneticsFolders.size(); ++i) {
    m_config->Write(wxString::Format(L"GeneticsDrawer/C%zu", i + 1), geneticsFolders[i]);
  }
  for (std::size_t i = 1; i <= kMaximumRecentFiles; ++i) {
    if (i <= recentFiles.size()) {
      m_config->Write(RecentFileKey(i), recentFiles[i - 1]);
    } else {
      // Without this, a list that has become shorter would get its old paths back at the next
      // Load. The false keeps the group even if it is left empty.
      m_config->DeleteEntry(RecentFileKey(i), false);
    }
  }
  for (const WindowKey& row : kWindowKeys) m_config->Write(row.key, static_cast<long>(this->*row.number));
  m_config->Write(L"Export/AddHeadstone", static_cast<long>(addHeadstone));

  // Groups of a formerly longer list stay in the file, but ListScripts ignores them by this count:
  // after going from five scripts to two, Script2 to Script4 are no longer read.
  m_config->Write(L"AutoScripts/Count", static_cast<long>(autoScripts.size()));
  for (std::size_t i = 0; i < autoScripts.size(); ++i) {
    m_config->Write(ScriptPrefix(i) + L"Name", autoScripts[i].name);
    m_config->Write(ScriptPrefix(i) + L"Script", autoScripts[i].script);
  }

  WriteSettings(*m_config, wxString(), kOptions, *this);
  for (const auto& [name, color] : geneColors) {
    // Gives text such as #46B4C8, which wxColour::Set can read back in Load.
    m_config->Write(GeneColorKey(name), color.GetAsString(wxC2S_HTML_SYNTAX));
  }
  WriteSettings(*m_config, L"GeneHeaders/Default/", kHeaderKeys, defaultGeneHeader);

  // Cleared first, because writing the map alone would leave the entries of bindings that were
  // removed from it.
  m_config->DeleteGroup(L"/Keybindings");
  for (const auto& [command, keys] : keyBindings) m_config->Write(L"/Keybindings/" + ToWx(command), keys);

  wxString types;
  for (const auto& [key, header] : customGeneHeaders) {
    const wxString type = ToWx(key);
    // Load splits the list at the semicolon, so a type's name can't contain one. A type that isn't
    // listed is not read, even if its group is still there.
    if (!types.empty()) types += L";";
    types += type;
    m_config->Write(TypePrefix(type) + L"UseCustom", static_cast<long>(header.useCustom));
    WriteSettings(*m_config, TypePrefix(type), kHeaderKeys, header);
  }
  m_config->Write(L"GeneHeaders/CustomTypes", types);
  m_config->Flush();
}

void Preferences::AddRecentFile(const wxString& path) {
  // Removing the path first moves a known file to the front without doubling it: A, B, C with C
  // added becomes C, A, B. The oldest path drops out when the list is full.
  std::erase(recentFiles, path);
  recentFiles.insert(recentFiles.begin(), path);
  if (recentFiles.size() > kMaximumRecentFiles) recentFiles.resize(kMaximumRecentFiles);
  Save();
}

void Preferences::RemoveRecentFile(const wxString& path) {
  // An unknown path changes nothing, so the file isn't written.
  if (std::erase(recentFiles, path) > 0) Save();
}

void Preferences::ClearRecentFiles() {
  recentFiles.clear();
  Save();
}

bool Preferences::GetCompareColumnVisible(const wxString& view, const wxString& column,
                                          bool defaultVisible) const {
  // Column choices have no member and pass by Load and Save: they are read straight from the
  // config and flushed as soon as they are set.
  return ReadFlag(*m_config, ColumnKey(view, column), defaultVisible);
}

void Preferences::SetCompareColumnVisible(const wxString& view, const wxString& column, bool visible) {
  m_config->Write(ColumnKey(view, column), static_cast<long>(visible));
  m_config->Flush();
}
