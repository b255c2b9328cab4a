/*
 * Builds the start page and keeps it in step with two sources: the recent files in the preferences
 * and the creatures that the ConnectionManager knows of in one watched game, m_game. Selections in
 * the two lists are added together, and each change of either runs through UpdateLoadButtonLabel,
 * which also tells the pair buttons. The page is registered as a listener for m_game, so a change
 * of game has to go through WatchGame, which moves the registration along. Opening turns the
 * selection into paths, first the recent files, then the creatures' genome files.
 */
#include "ui/panels/CoverPanel.h"

#include <wx/button.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/wupdlock.h>

#include <algorithm>

#include "game/install/InstalledGames.h"
#include "ui/panels/GenomePairButtons.h"
#include "ui/panels/LiveCreatureTree.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Commands.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/ProductInfo.h"

namespace {

struct GameChoice {
  GameType game;
  const wchar_t* name;
};
constexpr GameChoice kGameChoices[] = {
    {GameType::C3, L"Docking Station / C3"}, {GameType::C2, L"Creatures 2"}, {GameType::C1, L"Creatures 1"}};

// The place in kGameChoices is also the place in the choice control, which is filled from the same
// array: Creatures 2 gives 1. OnGameChoice goes the other way by the same index.
int FindGameChoice(GameType game) {
  return static_cast<int>(std::ranges::find(kGameChoices, game, &GameChoice::game) - kGameChoices);
}

wxStaticText* CreateHeading(wxWindow* parent, const wxString& text) {
  auto* heading = new wxStaticText(parent, wxID_ANY, text);
  heading->SetFont(heading->GetFont().Bold());
  return heading;
}

// What the menu item of this command does.
void RunCommand(wxWindow* panel, int command) {
  // A command event that the panel doesn't handle passes on to its parents, so a menu handler
  // further up can serve the page's buttons too.
  wxCommandEvent event(wxEVT_MENU, command);
  event.SetEventObject(panel);
  panel->ProcessWindowEvent(event);
}

}  // namespace

CoverPanel::CoverPanel(wxWindow* parent) : BasePanel(parent) {
  auto* content = new wxBoxSizer(wxVERTICAL);
  // AddLargeButton adds to GetSizer(), so the sizer must be set before the first button is made.
  SetSizer(content);
  content->AddSpacer(FromDIP(20));
  auto* lists = new wxBoxSizer(wxHORIZONTAL);
  lists->Add(CreateRecentFiles(), wxSizerFlags(1).Expand().Border(wxRIGHT, FromDIP(10)));
  lists->Add(CreateRunningGame(), wxSizerFlags(1).Expand().Border(wxLEFT, FromDIP(10)));
  content->Add(lists, wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT, FromDIP(40)));

  content->AddSpacer(FromDIP(20));
  m_load = AddLargeButton(L"Load Genome", [this] { LoadSelected(); });
  m_liveMap = AddLargeButton(L"Load from Live Map...", [this] { RunCommand(this, CommandId::WorldMap); });
  m_pairButtons = new GenomePairButtons(this, [this] { return GetSelectedSources(); });
  content->Add(m_pairButtons, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, FromDIP(40)));

  auto* version = new wxStaticText(this, wxID_ANY, L"v" + ToWx(kProductVersion));
  version->SetFont(version->GetFont().Scaled(0.8F));
  FollowTheme(*version, [version] { version->SetForegroundColour(GetNoteColour()); });
  content->Add(version, wxSizerFlags().Right().Border(wxALL, FromDIP(5)));

  // Comes after the buttons, because the update of the load button's label at its end needs
  // m_load, m_pairButtons and m_creatures.
  RefreshRecentFiles();
  ConnectionManager* games = ConnectionManager::Get();
  // A game that has been detected already takes the place of the default. Otherwise the page
  // starts by watching Creatures 3.
  WatchGame(games && games->GetDetectedGame() != GameType::None ? games->GetDetectedGame() : m_game);
}

CoverPanel::~CoverPanel() {
  // The manager holds a pointer to this page and would go on calling it after its end.
  if (ConnectionManager* games = ConnectionManager::Get()) games->RemoveListener(m_game, this);
}

template <typename Action>
wxButton* CoverPanel::AddLargeButton(const wxString& label, Action action) {
  auto* button = new wxButton(this, wxID_ANY, label, wxDefaultPosition, FromDIP(wxSize(200, 45)));
  button->SetFont(button->GetFont().Scaled(1.15F));
  // The action is captured by value, since it has to outlive this call.
  button->Bind(wxEVT_BUTTON, [action](wxCommandEvent&) { action(); });
  GetSizer()->Add(button, wxSizerFlags().CentreHorizontal());
  GetSizer()->AddSpacer(FromDIP(10));
  return button;
}

// Recent files

wxSizer* CoverPanel::CreateRecentFiles() {
  auto* column = new wxBoxSizer(wxVERTICAL);
  column->Add(CreateHeading(this, L"Recent Files"), wxSizerFlags().Border(wxBOTTOM, FromDIP(5)));
  m_recentFiles = new DarkModeListCtrl(this, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(450, 400)),
                                       wxLC_LIST | wxBORDER_SIMPLE);
  m_recentFiles->SetMinSize(FromDIP(wxSize(150, 100)));  // else a small screen has no room for the game
  column->Add(m_recentFiles, wxSizerFlags(1).Expand());
  m_clear = new wxButton(this, wxID_ANY, L"Clear");
  column->Add(m_clear, wxSizerFlags().Right().Border(wxTOP, FromDIP(5)));

  m_clear->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { RunCommand(this, CommandId::ClearRecentFiles); });
  m_recentFiles->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) {
    // Opens the activated row alone, whatever else is selected.
    if (const std::string path = GetRecentFile(event.GetIndex()); !path.empty()) OpenHere({path, false});
  });
  const auto update = [this](wxListEvent& event) {
    // Lets the list go on with its own handling of the event.
    event.Skip();
    UpdateLoadButtonLabel();
  };
  m_recentFiles->Bind(wxEVT_LIST_ITEM_SELECTED, update);
  m_recentFiles->Bind(wxEVT_LIST_ITEM_DESELECTED, update);
  m_recentFiles->Bind(wxEVT_MOTION, [this](wxMouseEvent& event) {
    event.Skip();
    int flags = 0;
    // Off the rows HitTest gives -1, for which GetRecentFile returns an empty path, and so the
    // tooltip goes away.
    const wxString path = ToWx(GetRecentFile(m_recentFiles->HitTest(event.GetPosition(), flags)));
    // The mouse sends many of these events over one row. The tooltip is set again just when the
    // path differs.
    if (path != m_recentFiles->GetToolTipText()) m_recentFiles->SetToolTip(path);
  });
  return column;
}

void CoverPanel::RefreshRecentFiles() {
  const wxWindowUpdateLocker frozen(m_recentFiles);
  m_recentFiles->DeleteAllItems();
  const Preferences* preferences = Preferences::Get();
  const std::vector<wxString> paths = preferences ? preferences->recentFiles : std::vector<wxString>();
  for (std::size_t i = 0; i < paths.size(); ++i) {
    const wxFileName file(paths[i]);
    if (!file.FileExists()) continue;
    const long row = m_recentFiles->InsertItem(m_recentFiles->GetItemCount(), file.GetFullName());
    // Files that no longer exist are left out, so rows and preferences don't run in parallel. With
    // the first of two files missing, the second is in row 0 and carries index 1.
    m_recentFiles->SetItemData(row, static_cast<long>(i));
  }
  m_clear->Enable(m_recentFiles->GetItemCount() > 0);
  UpdateLoadButtonLabel();
}

std::string CoverPanel::GetRecentFile(long row) const {
  const Preferences* preferences = Preferences::Get();
  if (row < 0 || !preferences) return {};
  const auto index = static_cast<std::size_t>(m_recentFiles->GetItemData(row));
  // The preferences may have changed since the rows were filled, so an index past their end gives
  // an empty path.
  return index < preferences->recentFiles.size() ? FromWx(preferences->recentFiles[index]) : std::string();
}

std::vector<std::string> CoverPanel::GetSelectedRecentFiles() const {
  std::vector<std::string> paths;
  long row = -1;
  // The search starts behind the row it is given, hence -1 to include row 0. It ends with -1 as
  // well.
  while ((row = m_recentFiles->GetNextItem(row, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED)) >= 0)
    paths.push_back(GetRecentFile(row));
  return paths;
}

// Opening

std::vector<CoverPanel::SelectedGenome> CoverPanel::CollectSelectedGenomes() const {
  std::vector<SelectedGenome> genomes;
  for (const std::string& path : GetSelectedRecentFiles()) genomes.push_back({path, false});
  const ConnectionManager* games = ConnectionManager::Get();
  for (const std::string& moniker : m_creatures->GetSelectedMonikers()) {
    const std::string path = FindLiveGenome(m_game, moniker, games ? games->GetWorldName() : std::string());
    // Creatures without a genome file are left out here, so the result can be shorter than the
    // selection. LoadSelected and GetSelectedSources each deal with that difference.
    if (!path.empty()) genomes.push_back({path, true});
  }
  return genomes;
}

std::vector<PartnerSource> CoverPanel::GetSelectedSources() const {
  std::vector<PartnerSource> sources;
  for (const SelectedGenome& genome : CollectSelectedGenomes())
    sources.push_back({PartnerSource::Kind::File, {genome.path, {}}, genome.isLive});
  // Creatures whose files can't be found.
  sources.resize(GetSelectedRecentFiles().size() + m_creatures->GetSelectedMonikers().size());
  return sources;
}

void CoverPanel::UpdateLoadButtonLabel() {
  if (!m_load) return;  // not built yet
  m_pairButtons->OnSelectionChanged();
  // Counts what is selected, not what can be found on disk. Two files and a creature read "Load 3
  // Genomes"; a single item is named by its kind.
  const std::size_t files = GetSelectedRecentFiles().size();
  const std::size_t count = files + m_creatures->GetSelectedMonikers().size();
  m_load->SetLabel(count == 0   ? wxString(L"Load Genome File...")
                   : count > 1  ? wxString::Format(L"Load %zu Genomes", count)
                   : files == 0 ? wxString(L"Load Live Creature")
                                : wxString(L"Load Recent File"));
}

void CoverPanel::OpenHere(const SelectedGenome& genome) {
  if (PanelHost* host = FindPanelHost(this)) host->OpenFile(ToWx(genome.path), genome.isLive, wxString());
}

void CoverPanel::LoadSelected() {
  const std::vector<SelectedGenome> genomes = CollectSelectedGenomes();
  // Creatures are selected but not one genome came of the whole selection. Without this case the
  // click would fall through to the file dialog below, as if nothing were selected.
  if (genomes.empty() && !m_creatures->GetSelectedMonikers().empty()) {
    wxMessageBox(L"The game's folders hold no genome file of this creature.", L"Load Live Creature",
                 wxOK | wxICON_WARNING, this);
    return;
  }
  if (genomes.empty()) return RunCommand(this, CommandId::OpenGenome);
  // The first genome goes to the host of this page, the others to OpenGenomeWindow. From here on
  // just the local list is used, not the lists on the page, which opening a file may change.
  OpenHere(genomes.front());
  for (std::size_t i = 1; i < genomes.size(); ++i) OpenGenomeWindow({genomes[i].path, {}}, genomes[i].isLive);
}

// The running game

wxSizer* CoverPanel::CreateRunningGame() {
  auto* column = new wxBoxSizer(wxVERTICAL);
  m_status = CreateHeading(this, L"Checking for game...");
  column->Add(m_status, wxSizerFlags().Border(wxBOTTOM, FromDIP(5)));
  m_creatures = new LiveCreatureTree(this);
  column->Add(m_creatures, wxSizerFlags(1).Expand());

  auto* row = new wxBoxSizer(wxHORIZONTAL);
  m_reload = new wxButton(this, wxID_ANY, L"Reload List");
  wxArrayString games;
  for (const auto& choice : kGameChoices) games.Add(choice.name);
  m_gameChoice = CreateChoiceControl(this, wxID_ANY, games);
  m_gameChoice->SetName(L"Game");
  auto* reconnect = new wxButton(this, wxID_ANY, L"Reconnect");
  row->Add(m_reload);
  row->AddStretchSpacer();
  row->Add(m_gameChoice, wxSizerFlags().CentreVertical());
  row->AddStretchSpacer();
  row->Add(reconnect);
  column->Add(row, wxSizerFlags().Expand().Border(wxTOP, FromDIP(5)));

  m_creatures->Bind(wxEVT_TREE_ITEM_ACTIVATED, [this](wxTreeEvent&) { LoadSelected(); });
  m_creatures->Bind(wxEVT_TREE_SEL_CHANGED, [this](wxTreeEvent&) { UpdateLoadButtonLabel(); });
  m_creatures->Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
    // The tree still needs the click to select or expand items.
    event.Skip();
    int flags = 0;
    // A click beside the items clears the selection, which gives the user a way back to loading
    // from a file.
    if (m_creatures->HitTest(event.GetPosition(), flags).IsOk()) return;
    m_creatures->UnselectAll();
    UpdateLoadButtonLabel();
  });
  m_reload->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) {
    if (ConnectionManager* manager = ConnectionManager::Get()) manager->RefreshCreatures(m_game);
  });
  reconnect->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Reconnect(); });
  BindChoice(m_gameChoice, [this](wxCommandEvent& event) { OnGameChoice(event.GetSelection()); });
  return column;
}

void CoverPanel::WatchGame(GameType game) {
  ConnectionManager* games = ConnectionManager::Get();
  // Must come before m_game changes, since the registration is removed under the game it was made
  // for.
  if (games) games->RemoveListener(m_game, this);
  m_game = game;
  SetChoiceSelection(m_gameChoice, FindGameChoice(game));
  if (games) games->AddListener(m_game, this);
  UpdateConnectionStatus();
  ShowCreatures();
}

void CoverPanel::UpdateConnectionStatus() {
  const ConnectionManager* games = ConnectionManager::Get();
  const bool isConnected = games && games->IsConnected(m_game);
  // Stands when the manager is there but is neither connected, connecting nor detecting.
  wxString status = L"No running game detected";
  if (!games)
    status = L"Running Game (Not Connected)";
  else if (isConnected)
    status = L"Running Game (" + ToWx(games->GetGameDisplayName(m_game)) + L")";
  else if (games->IsConnecting(m_game))
    status = L"Connecting to game...";
  else if (games->IsDetecting())
    status = L"Checking for game...";
  m_status->SetLabelText(status);
  m_reload->Enable(isConnected);
  m_liveMap->Enable(isConnected);
  // Without a connection the tree is filled again from what the manager now has for the game, with
  // no wait for OnCreaturesRead.
  if (!isConnected) ShowCreatures();
}

void CoverPanel::ShowCreatures() {
  const ConnectionManager* games = ConnectionManager::Get();
  m_creatures->ShowCreatures(games ? games->GetCreatures(m_game).creatures : std::vector<LiveCreature>());
  UpdateLoadButtonLabel();
}

void CoverPanel::OnConnectionStateChanged(GameType game, ConnectionState, const std::string&) {
  if (game == m_game) UpdateConnectionStatus();
}

void CoverPanel::OnCreaturesRead(GameType game) {
  if (game == m_game) ShowCreatures();
}

// Pages that have a game, or are about to, keep it.
void CoverPanel::OnAutoDetectComplete(GameType detected) {
  const ConnectionManager* games = ConnectionManager::Get();
  const bool hasGame = games->IsConnected(m_game) || games->IsConnecting(m_game);
  // The update in the other branch is needed even when no game was found, or the status would go
  // on saying that it is checking.
  if (detected != GameType::None && detected != m_game && !hasGame)
    WatchGame(detected);
  else
    UpdateConnectionStatus();
}

void CoverPanel::OnGameChoice(int choice) {
  ConnectionManager* games = ConnectionManager::Get();
  // Choosing the watched game again ends here too, so it keeps the folders and starts no new
  // connection.
  if (!games || choice < 0 || kGameChoices[choice].game == m_game) return;
  if (Preferences* preferences = Preferences::Get()) {  // file dialogs start in the new game's folder
    preferences->lastOpenFolder.clear();
    preferences->lastSaveFolder.clear();
  }
  // The page listens to the new game before anything is asked of it, so news of the connection or
  // the creatures finds it registered.
  WatchGame(kGameChoices[choice].game);
  if (games->IsConnected(m_game))
    games->RefreshCreatures(m_game);
  else
    games->ConnectAsync(m_game);
  // WatchGame set the status before ConnectAsync was called, so it is set again to show the
  // attempt.
  UpdateConnectionStatus();
}

void CoverPanel::Reconnect() {
  if (ConnectionManager* games = ConnectionManager::Get()) games->AutoDetect(m_game);
  UpdateConnectionStatus();
}
