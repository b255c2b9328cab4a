/*
 * Carries out what a popup menu offers for one creature or egg of a running game, and tells the
 * user the result in message boxes. ShowMenu filters the table kMenu by game and by egg or
 * creature, then calls the chosen entry through its function pointer. Entries that need the genome
 * look for its file first and stop with a message if there is none, while export, hatching and
 * removal send a script to the game through RunAction and act on the number it replies. The bool
 * of the chosen entry travels back through ShowMenu, so that the caller knows whether its view of
 * the world may be out of date.
 */
#include "ui/game/CreatureActions.h"

#include <wx/menu.h>
#include <wx/msgdlg.h>

#include <filesystem>
#include <optional>

#include "game/caos/CaosText.h"
#include "game/engine/ConnectionManager.h"
#include "game/world/CreatureScripts.h"
#include "game/world/CreatureTexts.h"
#include "game/world/WorldFiles.h"
#include "model/core/GeneFactory.h"
#include "model/formats/AutosaveFiles.h"
#include "model/formats/GenomeReader.h"
#include "ui/analysis/ComparisonWindow.h"
#include "ui/game/EggExportDialog.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ClipboardText.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/RunWithProgress.h"
#include "ui/widgets/ToWx.h"
#include "utils/SafeFile.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kScriptMs = 30'000;  // an export writes a file
constexpr const wchar_t* kTitle = L"World Map";
constexpr const wchar_t* kExportTitle = L"Export Creature";

void Say(wxWindow& window, const wxString& text, long icon, const wxString& title = kTitle) {
  wxMessageBox(text, title, wxOK | icon, &window);
}
// No is the default button, so a careless Enter doesn't confirm. Closing the box counts as no too,
// because the result is compared with wxYES.
bool Ask(wxWindow& window, const wxString& text, const wxString& title) {
  return wxMessageBox(text, title, wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, &window) == wxYES;
}

wxString GetKind(const CreatureInfo& item) {
  return ToWx(GetKindWord(item));
}

// The world's name is read anew on each call; without a connection manager the search goes on with
// an empty name.
CreatureGenome FindGenome(GameType game, const CreatureInfo& item) {
  const ConnectionManager* games = ConnectionManager::Get();
  return FindCreatureGenome(game, item.moniker, games ? games->GetWorldName() : std::string());
}

// Tells the user when there is none, and perhaps for whom.
CreatureGenome FindGenomeOrSay(wxWindow& window, GameType game, const CreatureInfo& item,
                               const wxString& whose) {
  CreatureGenome genome = FindGenome(game, item);
  // An empty path is the sign of failure. Callers test it again and return silently, since the
  // user has been told here.
  if (genome.path.empty())
    Say(window,
        wxS("Could not find the genome file") + whose + wxS(".\nMoniker: ") + ToWx(GetReadableMoniker(item)) +
            wxS("\n\nLocations checked:\n") + ToWx(genome.locations),
        wxICON_WARNING);
  return genome;
}

// The number that the script gave; nothing, after telling why, when there is none.
std::optional<long> RunAction(wxWindow& window, GameType game, const CreatureInfo& item,
                              CreatureAction action) {
  // Both ways of failing before a script is sent leave their reason in result.error, so that one
  // place below reports them and the game's own errors alike.
  ExecuteResult result;
  const std::string script = GetActionScript(item, action);
  if (script.empty()) {
    result.error = "Unexpected moniker from the game: \"" + GetReadableMoniker(item) + "\"";
  } else if (ConnectionManager* games = ConnectionManager::Get()) {
    const ScriptRunner run = games->GetScriptRunner(game, kScriptMs);
    // The lambda writes into a local by reference, and the reply is read right after, so this call
    // must not return before the script has ended.
    RunWithProgress(&window, kTitle, wxS("Waiting for the game..."), [&] { result = run(script); });
  } else {
    result.error = "Not connected to " + std::string(GameTypeName(game)) + ".";
  }
  // A reply that isn't a number counts as a failure even if the script ran. A reply of -1 is a
  // number and goes to the caller, who knows its meaning.
  const std::optional<long> answer = result.ok ? ParseLong(result.reply) : std::nullopt;
  if (answer) return answer;
  // Here the outcome is unknown: the script may have run, or it ran and replied with nothing but
  // blanks. Calling that a failure could lead the user to do it twice, so this test must come
  // before the error message.
  if (result.mayHaveRun || (result.ok && TrimReply(result.reply).empty())) {
    Say(window, wxS("The game did not answer. It may have done it all the same: press Refresh to see."),
        wxICON_WARNING);
    return std::nullopt;
  }
  const wxString failure = action == CreatureAction::Export ? wxS("Failed to run the export:\n")
                                                            : wxS("Failed to run the command:\n");
  // When the script ran but gave no number, its reply is the only explanation there is. It is cut
  // so that a long one doesn't swell the message box.
  const std::string& reason = result.ok ? result.reply : result.error;
  Say(window, failure + ToWx(ToReadableText(CutUtf8(reason, 1000))), wxICON_ERROR);
  return std::nullopt;
}

}  // namespace

// One line of the menu. run returns whether the world may have changed; it is null for a
// separator, which can't be chosen.
struct CreatureActions::MenuEntry {
  const wchar_t* text;  // null for a separator
  bool (*isShown)(GameType game, const CreatureInfo& item);
  bool (*run)(const CreatureActions& actions, const CreatureInfo& item);
};

namespace {

bool Always(GameType, const CreatureInfo&) {
  return true;
}
// Each game but C3 counts as old, so IsOld and IsNew divide the games between them and one of the
// two egg entries is shown.
bool IsOld(GameType game, const CreatureInfo&) {
  return game != GameType::C3;
}
bool IsNew(GameType game, const CreatureInfo&) {
  return game == GameType::C3;
}
bool IsNewEgg(GameType game, const CreatureInfo& item) {
  return game == GameType::C3 && item.isEgg;
}
bool IsNewCreature(GameType game, const CreatureInfo& item) {
  return game == GameType::C3 && !item.isEgg;
}

}  // namespace

// Makes a plain function pointer of a member function, as MenuEntry needs. It returns false
// because the actions wrapped by it leave the world as it is.
template <void (CreatureActions::*kAction)(const CreatureInfo&) const>
bool Run(const CreatureActions& actions, const CreatureInfo& item) {
  (actions.*kAction)(item);
  return false;
}

// The order here is the order in the menu. The last separator is limited to C3 because the entries
// below it are too; elsewhere the menu would end with a bare line.
const CreatureActions::MenuEntry CreatureActions::kMenu[] = {
    {L"Open Genome", Always, Run<&CreatureActions::OpenGenome>},
    {nullptr, Always, nullptr},
    {L"Save Hatchery Egg...", IsOld, Run<&CreatureActions::SaveAsEgg>},
    {L"Save Egg Agent...", IsNew, Run<&CreatureActions::SaveAsEgg>},
    {L"Save Genome (.gen)...", Always, Run<&CreatureActions::SaveGenome>},
    {L"Export (.creature)...", IsNewCreature,
     [](const CreatureActions& actions, const CreatureInfo& item) { return actions.Export(item); }},
    {nullptr, Always, nullptr},
    {L"Copy Moniker", Always, Run<&CreatureActions::CopyMoniker>},
    {nullptr, IsNew, nullptr},
    {L"Hatch Now", IsNewEgg,
     [](const CreatureActions& actions, const CreatureInfo& item) { return actions.Hatch(item); }},
    {L"Remove Egg", IsNewEgg,
     [](const CreatureActions& actions, const CreatureInfo& item) { return actions.Remove(item); }},
    {L"Kill Creature", IsNewCreature,
     [](const CreatureActions& actions, const CreatureInfo& item) { return actions.Remove(item); }},
};

bool CreatureActions::ShowMenu(wxWindow& place, const CreatureInfo& item, const wxPoint& at) const {
  wxMenu menu;
  for (int i = 0; const MenuEntry& entry : kMenu) {
    // Counted before the test, so that hidden entries use up a number as well and an id is the
    // index plus one. "Hatch Now" has id 10 whatever is hidden above it, and is found again as
    // kMenu[9].
    ++i;
    if (!entry.isShown(m_game, item)) continue;
    if (entry.text)
      menu.Append(i, entry.text);
    else
      menu.AppendSeparator();
  }
  const int chosen = place.GetPopupMenuSelectionFromUser(menu, at);
  // A menu closed without a choice gives a negative id, which must not be used as an index.
  return chosen >= 1 && kMenu[chosen - 1].run(*this, item);
}

void CreatureActions::OpenGenome(const CreatureInfo& item) const {
  const CreatureGenome genome = FindGenomeOrSay(m_window, m_game, item, wxS(" for this ") + GetKind(item));
  if (genome.path.empty()) return;
  const GenomeSource source{genome.path, {}};
  PanelHost& host = OpenGenomeWindow(source, true);
  // What follows concerns saving an egg back, so it is skipped for creatures, and when the window
  // doesn't show this genome after all.
  if (!item.isEgg || !host.IsShowing(source)) return;
  // Only an egg with a genome file of its own may be saved back. The others share a file, and the
  // user is warned instead.
  if (genome.isOwnFile)
    host.AllowSavingEgg(m_game, item.moniker);
  else if (m_game == GameType::C3)
    Say(m_window,
        wxS("WARNING: This starter egg uses a shared genome. Use Save As to save your edits to a new file."),
        wxICON_WARNING);
  else
    Say(m_window,
        wxS("WARNING: This egg uses one of the game's own genome files (") + ToWx(GetReadableMoniker(item)) +
            wxS(".gen) and can't be saved back."),
        wxICON_WARNING);
}

void CreatureActions::Compare(const CreatureInfo& first, const CreatureInfo& second) const {
  PartnerSource sides[2];
  wxString missing;
  // The pointer moves along with the items, so sides[0] belongs to the first and sides[1] to the
  // second. Both are looked up before anything is reported, and one message can name both missing
  // files.
  for (PartnerSource* side = sides; const CreatureInfo* item : {&first, &second}) {
    const CreatureGenome genome = FindGenome(m_game, *item);
    if (genome.path.empty()) missing += wxS("\n  ") + ToWx(GetShortLabel(*item));
    *side++ = {.kind = PartnerSource::Kind::File, .file = {genome.path, {}}, .readOnlySource = true};
  }
  if (missing.empty())
    ShowComparison(sides[0], sides[1]);
  else
    Say(m_window, wxS("Could not find the genome file(s) to compare:") + missing, wxICON_WARNING);
}

void CreatureActions::SaveAsEgg(const CreatureInfo& item) const {
  const CreatureGenome file = FindGenomeOrSay(m_window, m_game, item, wxS(" for this ") + GetKind(item));
  if (file.path.empty()) return;
  GenomeReader reader;
  const std::unique_ptr<Genome> genome = MakeGenome();
  // The dialog gets a reference to this local genome, which lives until the dialog has closed.
  if (ReadGenome(reader, {file.path, {}}, *genome))
    ShowEggExportDialog(&m_window, *genome, ToWx(item.moniker));
  else
    Say(m_window, wxS("Failed to read the genome file:\n") + ToWx(reader.errorMessage), wxICON_WARNING);
}

void CreatureActions::SaveGenome(const CreatureInfo& item) const {
  const CreatureGenome genome = FindGenomeOrSay(m_window, m_game, item, wxString());
  if (genome.path.empty()) return;
  const wxString target =
      ChooseSavePath(&m_window, wxS("Export Genome"), wxString(), ToWx(item.moniker) + wxS(".gen"),
                     wxS("Genome files (*.gen)|*.gen"), wxS("gen"));
  if (target.empty()) return;
  Bytes bytes;
  const std::string path = FromWx(target);
  // Choosing the source itself as the target skips reading and writing, and is still reported as a
  // success.
  const bool isSame = IsSamePath(path, genome.path);  // then all is there
  if (isSame || (ReadWholeFileBytes(genome.path, bytes) && WriteFileSafely(path, bytes)))
    Say(m_window, wxS("Genome exported:\n") + ReadablePath(target), wxICON_INFORMATION);
  else
    Say(m_window, wxS("Failed to write the genome file."), wxICON_ERROR);
}

void CreatureActions::CopyMoniker(const CreatureInfo& item) const {
  CopyTextToClipboard(item.moniker);
}

bool CreatureActions::Export(const CreatureInfo& item) const {
  const wxString name = ToWx(GetDisplayName(item));
  if (!Ask(m_window,
           wxS("Export ") + name +
               wxS(" as a .creature file?\n\nExporting removes the creature from this world and saves it to "
                   "Docking Station's creature export folder."),
           kExportTitle))
    return false;
  const std::optional<long> answer = RunAction(m_window, m_game, item, CreatureAction::Export);
  if (!answer) return false;
  // The script replies -1 for a creature that is gone and 0 for success; other numbers mean that
  // it wasn't exported.
  if (*answer == -1)
    Say(m_window, wxS("That creature is no longer in the world."), wxICON_INFORMATION, kExportTitle);
  else if (*answer == 0)
    Say(m_window,
        name +
            wxS(" was exported and removed from the world.\n\nFind it in Docking Station's creature import "
                "screen."),
        wxICON_INFORMATION, kExportTitle);
  else
    Say(m_window, wxS("The creature could not be exported (it may already be on disk)."), wxICON_WARNING,
        kExportTitle);
  // True even when nothing was exported: -1 shows that the caller's list is out of date.
  return true;
}

bool CreatureActions::Hatch(const CreatureInfo& item) const {
  const std::optional<long> answer = RunAction(m_window, m_game, item, CreatureAction::Hatch);
  if (answer)
    Say(m_window,
        *answer == -1 ? wxS("That egg is no longer in the world.")
                      : wxS("The egg will hatch shortly (subject to the world's breeding limit)."),
        wxICON_INFORMATION);
  return false;  // not yet
}

bool CreatureActions::Remove(const CreatureInfo& item) const {
  if (!Ask(m_window,
           wxS("Permanently remove this ") + GetKind(item) + wxS(" from the world?\n\n") +
               ToWx(GetDisplayName(item)),
           wxS("Remove ") + GetKind(item)))
    return false;
  const std::optional<long> answer = RunAction(m_window, m_game, item, CreatureAction::Remove);
  // An empty optional doesn't equal -1, so a failure that RunAction has reported gets no second
  // message. Success is silent.
  if (answer == -1)
    Say(m_window, wxS("That ") + GetKind(item) + wxS(" is no longer in the world."), wxICON_INFORMATION);
  return answer.has_value();
}
