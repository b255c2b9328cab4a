/*
 * Shows the world of a running game in its own frame, with a picker of creatures and eggs, a
 * zoomable canvas and a status line. LoadWorld reads a snapshot through the game's script runner,
 * and ShowWorld spreads it over the views, by way of SelectMetaroom in games with metarooms and of
 * ShowOldWorld in the others. Loads, menus and selections go through RunOnce, whose busy flag
 * drops what arrives while earlier work is still going on. The snapshot, the chosen metaroom and
 * the first creature of a comparison stay between these calls, and a new load ends the comparison.
 */
#include "ui/game/WorldMapWindow.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/timer.h>

#include <algorithm>

#include "game/engine/ConnectionManager.h"
#include "game/world/CreatureTexts.h"
#include "game/world/WorldFiles.h"
#include "game/world/WorldQuery.h"
#include "ui/game/CreatureActions.h"
#include "ui/game/GameImages.h"
#include "ui/game/WorldMapCanvas.h"
#include "ui/game/WorldMapOverview.h"
#include "ui/game/WorldMapStrip.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/RunWithProgress.h"
#include "ui/widgets/ToWx.h"
#include "utils/TextEncoding.h"

namespace {

// Means that no metaroom is chosen. ShowWorld looks it up like any other id and takes the first
// metaroom when the lookup fails.
constexpr int kNoMetaroom = -1'000'000;
constexpr const wchar_t* kLoading = L"Loading world...";
constexpr const wchar_t* kHint =
    L"      Drag or scroll the map to move and zoom. Hold Shift and click two creatures or eggs to compare "
    L"them.";

class WorldMapWindow : public GenomeWindow<wxFrame>, private IConnectionListener {
 public:
  WorldMapWindow(PanelHost& host, GameType game);
  ~WorldMapWindow() override;
  bool FollowsHost() const override { return true; }  // opening a genome there leaves the map open

 private:
  // Decides which of m_strip and m_overview exists: the strip for C3, the overview for any other
  // game. The other pointer stays null, so code that both kinds of game reach has to check it.
  bool HasMetarooms() const { return m_game == GameType::C3; }
  void MakeHeader(wxWindow* parent, wxSizer* rows);
  void MakeViews(wxWindow* parent, wxSizer* rows);

  template <typename Work>
  void RunOnce(Work work);
  void RefreshWorld();
  void LoadWorld();
  void ShowWorld();
  void ShowOldWorld();
  void ShowNotConnected();
  void SelectMetaroom(int id);
  void ShowOffMap(std::vector<CreatureInfo> items);
  template <typename Read>
  WorldBackgrounds::Background ReadBackground(Read read);
  void FillPicker(std::vector<CreatureInfo> items);
  void OnPick(int choice);

  void ShowMenu(wxWindow& place, const CreatureInfo& item, const wxPoint& at);
  void Compare(const CreatureInfo& item);
  void CancelComparison();

  void OnConnectionStateChanged(GameType game, ConnectionState state, const std::string& message) override;
  void OnAutoDetectComplete(GameType detected) override;

  const GameType m_game;
  const CreatureActions m_actions;
  WorldSnapshot m_world;
  WorldBackgrounds m_backgrounds{DecodePng};
  int m_metaroom = kNoMetaroom;
  // Tells which file m_inventoryPicture came from. ShowOffMap reads the picture again only when
  // this changes.
  std::string m_inventoryIdentity;
  wxImage m_inventoryPicture;

  wxStaticText* m_title = nullptr;
  wxWindow* m_picker = nullptr;
  wxCheckBox* m_showHidden = nullptr;
  WorldMapStrip* m_strip = nullptr;        // of worlds with metarooms
  WorldMapOverview* m_overview = nullptr;  // of the others
  WorldMapCanvas* m_canvas = nullptr;
  wxStaticText* m_status = nullptr;

  std::vector<CreatureInfo> m_picked;          // what the picker lists
  std::optional<CreatureInfo> m_compareFirst;  // waits for a second one
  wxString m_statusText;                       // of the world
  // As a member it stops with the window, so it can't fire for one that was closed within the
  // delay.
  wxTimer m_firstLoad;
  bool m_isBusy = false;
  // Set by LoadWorld while the game is still connecting or being detected. The listener methods
  // start a load only while it is set.
  bool m_waitsForGame = false;
};

WorldMapWindow::WorldMapWindow(PanelHost& host, GameType game)
    : GenomeWindow(&host, wxS("World Map")), m_game(game), m_actions(*this, game) {
  SetSize(host.GetWindow()->GetSize());
  auto* panel = new wxPanel(this);
  auto* rows = new wxBoxSizer(wxVERTICAL);
  panel->SetSizer(rows);
  MakeHeader(panel, rows);
  MakeViews(panel, rows);
  m_status = new wxStaticText(panel, wxID_ANY, kLoading, wxDefaultPosition, wxDefaultSize,
                              wxST_ELLIPSIZE_END | wxST_NO_AUTORESIZE);
  rows->Add(m_status, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(8)));
  Layout();  // before it is shown, when it would have no room yet

  // The destructor takes the listener off again, or the manager would go on calling a destroyed
  // window. Both check for a manager that doesn't exist.
  if (ConnectionManager* games = ConnectionManager::Get()) games->AddListener(m_game, this);
  // The window is painted by then.
  m_firstLoad.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
    RunOnce([this] { LoadWorld(); });
    (m_strip ? m_strip : m_picker)->SetFocus();
  });
  m_firstLoad.StartOnce(50);
}

WorldMapWindow::~WorldMapWindow() {
  if (ConnectionManager* games = ConnectionManager::Get()) games->RemoveListener(m_game, this);
}

void WorldMapWindow::MakeHeader(wxWindow* parent, wxSizer* rows) {
  auto* header = new wxBoxSizer(wxHORIZONTAL);
  // Returns the control with its own type, so that the result can go straight into a typed member.
  const auto add = [&](auto* control, wxSizerFlags flags) {
    header->Add(control, flags.CentreVertical());
    return control;
  };
  const wxSizerFlags right = wxSizerFlags().Border(wxRIGHT, FromDIP(8));
  // The only control with a proportion, so it takes the spare width and pushes the others to the
  // right. A long title is cut with an ellipsis instead of widening the row.
  m_title = add(new wxStaticText(parent, wxID_ANY, wxS("World Map"), wxDefaultPosition, wxDefaultSize,
                                 wxST_ELLIPSIZE_END | wxST_NO_AUTORESIZE),
                wxSizerFlags(1).Border(wxLEFT | wxRIGHT, FromDIP(8)));
  m_title->SetFont(m_title->GetFont().Bold());
  m_picker = add(CreateChoiceControl(parent, wxID_ANY, {}), right);
  m_picker->SetName(wxS("Creatures and eggs"));
  // The least and greatest width are the same, which keeps long creature names from changing the
  // layout.
  m_picker->SetSizeHints(FromDIP(210), -1, FromDIP(210), -1);
  BindChoice(m_picker, [this](wxCommandEvent& event) { OnPick(event.GetSelection()); });
  m_showHidden = add(new wxCheckBox(parent, wxID_ANY, wxS("Show hidden metarooms")), right);
  m_showHidden->SetToolTip(wxS(
      "Include the engine's system metarooms (world picker, agent preview) in case your world uses them as "
      "real rooms"));
  m_showHidden->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { RefreshWorld(); });
  // In games without metarooms the box exists but is hidden, because LoadWorld reads its value in
  // either case. It then stays unchecked.
  m_showHidden->Show(HasMetarooms());
  auto* refresh = add(new wxButton(parent, wxID_ANY, wxS("Refresh")), right);
  refresh->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { RefreshWorld(); });
  rows->Add(header, wxSizerFlags().Expand().Border(wxTOP | wxBOTTOM, FromDIP(6)));
  FillPicker({});
}

void WorldMapWindow::MakeViews(wxWindow* parent, wxSizer* rows) {
  const wxSizerFlags sides = wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, FromDIP(6));
  if (HasMetarooms()) {
    m_strip = new WorldMapStrip(parent, [this](int id) { RunOnce([=, this] { SelectMetaroom(id); }); });
    rows->Add(m_strip, sides);
  } else {
    // m_canvas is still null here. The callback reads the member only when it is called, after
    // MakeViews has set it.
    m_overview = new WorldMapOverview(parent, [this](double x, double y) { m_canvas->CentreOn(x, y); });
    rows->Add(m_overview, sides);
  }
  m_canvas = new WorldMapCanvas(
      parent, {
                  .open = [this](const CreatureInfo& item) { RunOnce([&] { m_actions.OpenGenome(item); }); },
                  .compare = [this](const CreatureInfo& item) { RunOnce([&] { Compare(item); }); },
                  .showMenu = [this](const CreatureInfo& item,
                                     const wxPoint& at) { RunOnce([&] { ShowMenu(*m_canvas, item, at); }); },
                  .viewChanged =
                      [this] {
                        // The canvas pointer is null if the canvas reports a view from within its
                        // own constructor, and the overview is null in worlds with metarooms.
                        if (m_overview && m_canvas) m_overview->ShowFrameOf(m_canvas->GetView());
                      },
              });
  m_canvas->ShowText(HasMetarooms() ? wxS("Select a metaroom above.") : wxS(""));
  rows->Add(m_canvas, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(6)));
}

// Clicks that are made while the game is awaited arrive afterwards, when they would hit something else.
template <typename Work>
void WorldMapWindow::RunOnce(Work work) {
  if (m_isBusy) return;
  // The work runs before RunOnce returns, so callers may capture their locals by reference. The
  // flag is cleared by a queued event and not right after the work, so that clicks delivered
  // directly after it still find it set.
  m_isBusy = true;
  work();
  CallAfter([this] { m_isBusy = false; });
}

// Loading

void WorldMapWindow::RefreshWorld() {
  RunOnce([this] {
    ConnectionManager* games = ConnectionManager::Get();
    // This only starts the attempt. LoadWorld then finds the game connecting and waits, and
    // OnConnectionStateChanged loads the world when the attempt has ended.
    if (games && !games->IsConnected(m_game)) games->ConnectAsync(m_game);
    LoadWorld();
  });
}

void WorldMapWindow::LoadWorld() {
  CancelComparison();
  ConnectionManager* games = ConnectionManager::Get();
  // Detection counts as waiting too, whichever game it may find, since it could be this one. The
  // world shown so far stays visible during the wait.
  m_waitsForGame =
      games && !games->IsConnected(m_game) && (games->IsConnecting(m_game) || games->IsDetecting());
  if (m_waitsForGame) return m_status->SetLabelText(wxS("Connecting to game..."));
  if (!games || !games->IsConnected(m_game)) return ShowNotConnected();

  m_status->SetLabelText(kLoading);
  // Read into a local first, so that a failed read leaves m_world and the views as they were.
  WorldSnapshot world;
  std::string error;
  bool isRead = false;
  RunWithProgress(this, wxS("World Map"), kLoading,
                  [&, run = games->GetScriptRunner(m_game), showHidden = m_showHidden->GetValue()] {
                    isRead = ReadWorld(m_game, run, showHidden, world, error);
                  });
  // Passed on even when the read failed, provided that it got as far as the name.
  if (!world.worldName.empty()) games->SetWorldName(world.worldName);
  if (!isRead)
    return m_status->SetLabelText(wxS("Could not read the world: ") +
                                  ToWx(ToReadableLine(CutUtf8(error, 300))));
  m_world = std::move(world);
  ShowWorld();
}

void WorldMapWindow::ShowWorld() {
  // The condition can be a lambda or a pointer to a member, as count_if calls either through
  // std::invoke.
  const auto count = [&](auto condition) { return std::ranges::count_if(m_world.creatures, condition); };
  const long eggs = count(&CreatureInfo::isEgg);
  const long creatures = static_cast<long>(m_world.creatures.size()) - eggs;
  if (HasMetarooms()) {
    m_backgrounds.KeepOnly(m_world.metarooms);
    m_strip->ShowMetarooms(m_world);
    // Keeps the user's metaroom over a refresh while the world still has it. Otherwise front()
    // needs a successful read to give at least one metaroom.
    SelectMetaroom(m_world.FindMetaroom(m_metaroom) ? m_metaroom : m_world.metarooms.front().id);
    m_statusText = wxString::Format(wxS("%zu metarooms | %ld eggs | %ld creatures"), m_world.metarooms.size(),
                                    eggs, creatures);
  } else {
    ShowOldWorld();
    m_statusText = wxString::Format(wxS("%ld eggs | %ld creatures"), eggs, creatures);
    // These are included in the two counts before. With 5 eggs and 20 creatures of which 2 are not
    // on the map, the text is "5 eggs | 20 creatures (2 below the map, ...)".
    if (const long below = count([](const CreatureInfo& item) { return !item.onMap; }); below > 0)
      m_statusText +=
          wxString::Format(wxS(" (%ld below the map, available in the creature and egg list)"), below);
  }
  // Kept in a member so that CancelComparison can put it back after the prompt for a second
  // creature.
  m_statusText += kHint;
  m_status->SetLabelText(m_statusText);
}

void WorldMapWindow::ShowOldWorld() {
  // Read once and given to both views, the overview taking only its levels.
  const WorldBackgrounds::Background background =
      ReadBackground([this] { return m_backgrounds.GetOldWorld(m_game, m_world.width, m_world.height); });
  m_overview->ShowWorld(m_world, background.levels);
  m_canvas->ShowArea({0, 0, m_world.width, m_world.height, true}, background, m_world.creatures);
  FillPicker(m_world.creatures);
  m_title->SetLabelText(ToWx(GameTypeName(m_game)));
}

// Empties the snapshot along with the canvas, the picker and the strip or overview, so that
// creatures of a game that is gone can't be picked any more.
void WorldMapWindow::ShowNotConnected() {
  m_world = {};
  m_metaroom = kNoMetaroom;
  m_canvas->ShowText(HasMetarooms() ? wxS("Select a metaroom above.") : wxS(""));
  if (m_strip) m_strip->ShowMetarooms(m_world);
  // An empty list instead of a null pointer, so the overview gets something it can look into.
  if (m_overview) m_overview->ShowWorld(m_world, std::make_shared<std::vector<RgbImageBuffer>>());
  FillPicker({});
  m_status->SetLabelText(wxS("Not connected to ") + ToWx(GameTypeName(m_game)) +
                         wxS(". Connect from the Cover page, then press Refresh."));
}

void WorldMapWindow::OnConnectionStateChanged(GameType, ConnectionState state, const std::string&) {
  // Any state but Connecting ends the wait, failures included, because LoadWorld asks the manager
  // again and then reads the world or says that there is no connection. It is queued, so that the
  // manager's call returns before a load starts.
  if (!m_waitsForGame || state == ConnectionState::Connecting) return;
  CallAfter([this] { RunOnce([this] { LoadWorld(); }); });
}

void WorldMapWindow::OnAutoDetectComplete(GameType) {
  // Which game was detected doesn't matter here: LoadWorld checks whether this one is connected.
  if (m_waitsForGame) CallAfter([this] { RunOnce([this] { LoadWorld(); }); });
}

// Relies on RunWithProgress returning only when the work is done, since the work writes to a local
// of this method and the callers' lambdas refer to theirs.
template <typename Read>
WorldBackgrounds::Background WorldMapWindow::ReadBackground(Read read) {
  WorldBackgrounds::Background background;
  RunWithProgress(this, wxS("World Map"), wxS("Reading background..."), [&] { background = read(); });
  return background;
}

void WorldMapWindow::SelectMetaroom(int id) {
  const MetaroomInfo* metaroom = m_world.FindMetaroom(id);
  // An id that the present snapshot lacks changes nothing, not even the selection.
  if (!metaroom) return;
  m_metaroom = id;
  m_strip->SetSelected(id);
  std::vector<CreatureInfo> items = m_world.GetCreaturesIn(id);
  // The picker gets a copy, because the items themselves are moved to the canvas below.
  FillPicker(items);
  wxString title = ToWx(GetMetaroomLabel(*metaroom));
  if (id != kOffMap) title += wxString::Format(wxS("  (metaroom %d)"), id);
  m_title->SetLabelText(title);
  if (id == kOffMap) return ShowOffMap(std::move(items));
  // Without a width and height there is no area to draw, so the creatures are lined up in rows
  // with no picture. kOffMap has to be handled before this, as it brings its own picture.
  if (metaroom->width < 1 || metaroom->height < 1) return m_canvas->ShowInRows({}, std::move(items));
  m_canvas->ShowArea({metaroom->x, metaroom->y, metaroom->width, metaroom->height, false},
                     ReadBackground([&] { return m_backgrounds.GetMetaroom(*metaroom, m_world.worldName); }),
                     std::move(items));
}

void WorldMapWindow::ShowOffMap(std::vector<CreatureInfo> items) {
  const std::string& gallery = m_world.inventoryGallery;
  const std::string path =
      gallery.empty() ? gallery : FindGameFile("Images Directory", gallery, ".c16", m_world.worldName);
  // The identity is stored before the file is read and also when reading fails, so an unreadable
  // file is not tried again at every visit, only once its identity changes. A failure leaves an
  // empty picture.
  if (const std::string identity = GetFileIdentity(path); identity != m_inventoryIdentity) {
    m_inventoryIdentity = identity;
    std::vector<SpriteFrame> frames;
    std::string error;
    const bool isRead = !path.empty() && LoadC16Sprite(path, frames, error);
    m_inventoryPicture = isRead ? ToImage(frames.front()) : wxImage();
  }
  m_canvas->ShowInRows(m_inventoryPicture, std::move(items));
}

// The list of creatures and eggs

void WorldMapWindow::FillPicker(std::vector<CreatureInfo> items) {
  constexpr std::size_t kLongest = 1000;  // more would take the desktop's list many seconds
  // Of 2500 creatures the first 1000 are listed. The canvas has its own list and still gets all of
  // them.
  items.resize(std::min(items.size(), kLongest));
  m_picked = std::move(items);
  wxArrayString texts;
  // Row 0 is this prompt, so row n of the control belongs to m_picked[n - 1]. OnPick counts on
  // that shift.
  texts.Add(wxS("Select a creature or egg..."));
  for (const CreatureInfo& item : m_picked) texts.Add(ToWx(GetListText(item)));
  SetChoiceItems(m_picker, texts);
  SelectFirstChoice(m_picker);
  m_picker->Enable(!m_picked.empty());
}

void WorldMapWindow::OnPick(int choice) {
  // Row 0 is the prompt and a negative row means no selection.
  if (choice < 1 || m_isBusy) return;
  RunOnce([&] {
    const auto index = static_cast<std::size_t>(choice) - 1;
    if (index < m_picked.size()) {
      // A copy, because ShowMenu may load the world again, which refills m_picked while the item
      // is still in use.
      const CreatureInfo item = m_picked[index];
      if (item.onMap) m_canvas->CentreOn(item.x, item.y);
      // Looked for only after centring, which may have brought the marker into view. Without a
      // visible marker the menu opens at the lower edge of the picker.
      if (const auto marker = m_canvas->FindVisibleMarker(item))
        ShowMenu(*m_canvas, item, *marker);
      else
        ShowMenu(*m_picker, item, wxPoint(0, m_picker->GetSize().y));
    }
    // Back to the prompt, so that choosing the same creature again counts as a change.
    SelectFirstChoice(m_picker);
  });
}

void WorldMapWindow::ShowMenu(wxWindow& place, const CreatureInfo& item, const wxPoint& at) {
  // True from the actions leads to a fresh snapshot. The callers already run inside RunOnce, so
  // LoadWorld is called directly: a nested RunOnce would find the flag set and drop it.
  if (m_actions.ShowMenu(place, item, at)) LoadWorld();
}

// Comparing

void WorldMapWindow::Compare(const CreatureInfo& item) {
  // The first call only remembers the item and asks for another. The second compares the two, or
  // just ends the comparison when it is the same creature again.
  if (!m_compareFirst) {
    m_compareFirst = item;
    m_canvas->Highlight(item.moniker);
    m_status->SetLabelText(wxS("Shift-click another creature or egg to compare with ") +
                           ToWx(GetShortLabel(item)) + wxS("."));
    return;
  }
  // Copied out before CancelComparison empties the optional.
  const CreatureInfo first = *m_compareFirst;
  CancelComparison();
  if (first.moniker != item.moniker) m_actions.Compare(first, item);
}

void WorldMapWindow::CancelComparison() {
  m_compareFirst.reset();
  m_canvas->Highlight({});
  m_status->SetLabelText(m_statusText);
}

}  // namespace

void ShowWorldMap(PanelHost& host, GameType game) {
  auto* window = new WorldMapWindow(host, game);
  // Sized first, so that the window doesn't appear without its layout. Each call makes another
  // window and keeps no pointer to it.
  GiveSizeBeforeShowing(*window);
  window->BringToFront();
}
