/*
 * Sends the open genome to a running game as a creature or an egg, removes the game's selected
 * creature, and hosts the Scriptorium. The work takes one path: a button calls RunAction, which
 * locks the page, the action builds a script, and Execute sends it with a progress display and
 * returns the reply. Births share GiveBirth, which first puts the genome file where the game can
 * read it and clears it away afterwards where the game doesn't need it. m_game follows the
 * genome's game, and UpdateControls derives what is enabled or shown from the genome, the
 * connection and m_isBusy.
 */
#include "ui/panels/ExportPanel.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/weakref.h>
#include <wx/wrapsizer.h>

#include <algorithm>
#include <optional>
#include <vector>

#include "game/caos/CaosText.h"
#include "game/caos/WorldScripts.h"
#include "game/install/PlacedGenome.h"
#include "model/core/Genome.h"
#include "model/genes/GenusGene.h"
#include "ui/game/EggExportDialog.h"
#include "ui/panels/PanelHost.h"
#include "ui/panels/Scriptorium.h"
#include "ui/panels/WorldScriptChanges.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/RunWithProgress.h"
#include "ui/widgets/ScrolledPage.h"
#include "ui/widgets/ToWx.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kScriptMs = 30'000;  // a busy world takes its time
constexpr unsigned long kNesteryNameLength = 8;

// LayEgg passes the chosen position on as the egg's number, so the order of these three lists
// matters: another order would lay another egg than the one named.
constexpr std::string_view kC1Eggs[] = {"Light blue swirly", "Light green speckled", "Green",
                                        "Purple speckled",   "Red with yellow bits", "Light blue spotty"};
constexpr std::string_view kGeneralEggs[] = {"Light green with pale blue patches",
                                             "Chicken egg",
                                             "Orange and yellow patterned",
                                             "Planet earth texture",
                                             "Dairy cow patterned",
                                             "Yellow, red and magenta patterned",
                                             "White with red freckles",
                                             "Polished shiney blue and murkey green",
                                             "Bright blue with white swirls",
                                             "Polished marble",
                                             "Checker board",
                                             "Light blue swirly (C1)",
                                             "Light green speckled (C1)",
                                             "Green (C1)",
                                             "Purple speckled (C1)",
                                             "Red with yellow bits (C1)",
                                             "Light blue spotty (C1)"};
constexpr std::string_view kNesteryEggs[] = {"Random", "Silver-blue", "Pale blue speckled", "Green",
                                             "Yellow with blue patches"};

wxArrayString GetEggNames(int game, bool hasNestery) {
  if (game == 1) return ToWxArray(kC1Eggs);
  if (hasNestery) return ToWxArray(kNesteryEggs);
  wxArrayString names = ToWxArray(kGeneralEggs);
  // Added behind the 17 general eggs, so they get positions 17 and 18, which GetUsualEgg counts
  // on.
  if (game == 3) {
    names.Add(wxS("Grendel Egg"));
    names.Add(wxS("Ettin Egg"));
  }
  return names;
}

// Grendels and Ettins of Creatures 3 have eggs of their own behind the general ones.
int GetUsualEgg(int game, bool hasNestery, int genus) {
  // Genus 1 gives 17 + 1 - 1 = 17, the Grendel egg, and genus 2 gives 18, the Ettin egg. Other
  // cases start with the first egg in the list.
  const bool hasOwn = game == 3 && !hasNestery && (genus == 1 || genus == 2);
  return hasOwn ? static_cast<int>(std::size(kGeneralEggs)) + genus - 1 : 0;
}

// A game of the Creatures 3 family that a script brings down says as little as one that has carried it out.
bool HasEnded(const ExecuteResult& result, const ScriptRunner& run) {
  // A failure or a reply with text settles the matter, so the extra script is run just after an
  // empty success.
  if (!result.ok || !TrimReply(result.reply).empty()) return false;
  // A living game answers this with the text. No reply counts as an end only if the test can't
  // have run either; when it may have run, the game gets the benefit of the doubt.
  const ExecuteResult test = run("outs \"connection_test\"");
  return test.reply.empty() && !test.mayHaveRun;
}

wxArrayString GetVariantNames() {
  constexpr int kVariantCount = 8;
  wxArrayString names;
  names.Add(wxS("Random"));
  for (int i = 1; i <= kVariantCount; ++i) names.Add(wxString::Format(wxS("Variant %d"), i));
  return names;
}

GameType GetGameOf(const Genome* genome) {
  // Without a genome, and for a number other than 1 or 2, the page takes Creatures 3.
  const int game = genome ? genome->GetGame() : 3;
  return game == 1 || game == 2 ? static_cast<GameType>(game) : GameType::C3;
}

}  // namespace

// The page

ExportPanel::ExportPanel(wxWindow* parent) : BasePanel(parent) {
  m_page = new ScrolledPage(this, FromDIP(wxSize(200, 200)), FromDIP(10));
  auto* content = new wxBoxSizer(wxVERTICAL);
  content->Add(CreateConnectionRow(), wxSizerFlags().Expand().Border(wxALL, FromDIP(5)));
  content->Add(new wxStaticLine(m_page), wxSizerFlags().Expand());
  content->Add(CreateCreatureExport(), wxSizerFlags().Expand().Border(wxALL, FromDIP(5)));

  auto* scripts = new wxStaticBoxSizer(wxVERTICAL, m_page, wxS("Scriptorium (Advanced)"));
  // The Scriptorium gets no connection of its own. Its scripts go through Execute and its actions
  // through RunAction, so they share the busy lock with the buttons of this page.
  m_scriptorium = new Scriptorium(
      scripts->GetStaticBox(), [this](const std::string& script) { return Execute(script); },
      [this](const std::function<void()>& action) { RunAction(action); });
  scripts->Add(m_scriptorium, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(5)));
  content->Add(scripts, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(5)));
  m_page->SetSizer(content);
  auto* whole = new wxBoxSizer(wxVERTICAL);
  whole->Add(m_page, wxSizerFlags(1).Expand());
  SetSizer(whole);
  SetSize(FromDIP(wxSize(600, 400)));  // scroll bars can't do with less than their own length
  // Comes last, because it ends in UpdateControls, which touches controls from each part built
  // above.
  WatchGame(m_game);
}

ExportPanel::~ExportPanel() {
  // Ends the registration made in WatchGame; the manager would otherwise call a page that is gone.
  if (ConnectionManager* games = ConnectionManager::Get()) games->RemoveListener(m_game, this);
}

wxSizer* ExportPanel::CreateConnectionRow() {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  m_connection = new wxStaticText(m_page, wxID_ANY, wxS("Not connected to Creatures"));
  row->Add(m_connection, wxSizerFlags(1).CentreVertical());
  m_reconnect = new wxButton(m_page, wxID_ANY, wxS("Reconnect"));
  m_reconnect->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Reconnect(); });
  row->Add(m_reconnect);
  return row;
}

wxSizer* ExportPanel::CreateCreatureExport() {
  auto* group = new wxStaticBoxSizer(wxVERTICAL, m_page, wxS("Creature Export"));
  // The rows appear in this order. Each function makes its controls as children of the group's
  // box, not of the page.
  for (const auto create : {&ExportPanel::CreateBirthRow, &ExportPanel::CreateParentRow,
                            &ExportPanel::CreateActionRow, &ExportPanel::CreateRemovalRow})
    group->Add((this->*create)(group->GetStaticBox()), wxSizerFlags().Expand().Border(wxALL, FromDIP(5)));
  return group;
}

namespace {

// A label and the control behind it.
wxStaticText* AddLabelled(wxWindow* box, wxSizer* row, const wxString& label, wxWindow* control,
                          int stretch = 0) {
  auto* text = new wxStaticText(box, wxID_ANY, label);
  // Screen readers and the keyboard go by the order of the controls.
  text->MoveBeforeInTabOrder(control);
  row->Add(text, wxSizerFlags().CentreVertical().Border(wxRIGHT, box->FromDIP(5)));
  row->Add(control, wxSizerFlags(stretch).CentreVertical().Border(wxRIGHT, box->FromDIP(10)));
  return text;
}

}  // namespace

wxSizer* ExportPanel::CreateBirthRow(wxWindow* box) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  // The positions go to the script as they are, so Random has to stay at 0. The variants follow
  // the same rule: "Variant 3" is at 3.
  m_sex = CreateChoiceControl(box, wxID_ANY, ToWxArray({"Random", "Male", "Female"}));
  AddLabelled(box, row, wxS("Sex:"), m_sex);
  m_variant = CreateChoiceControl(box, wxID_ANY, GetVariantNames());
  m_variantLabel = AddLabelled(box, row, wxS("Variant:"), m_variant);
  m_eggGraphic = CreateChoiceControl(box, wxID_ANY, ToWxArray({"No genome loaded"}));
  AddLabelled(box, row, wxS("Egg Graphic:"), m_eggGraphic, 1);
  m_layAsNorn = new wxCheckBox(box, wxID_ANY, wxS("Lay as a Norn egg"));
  m_layAsNorn->SetToolTip(
      wxS("Without a world patch, the incubator will only accept Norn eggs. To work around this, you can "
          "make this "
          "egg a Norn egg. It will still hatch as the right species. Downsides: Automatic hatching depends "
          "on how "
          "many Norns are in the world and this egg will update your live Norn score in the kit."));
  // UpdateControls shows it for a Creatures 2 genome whose genus isn't 0. LayEgg heeds the tick
  // only while the box is shown.
  m_layAsNorn->Hide();
  row->Add(m_layAsNorn, wxSizerFlags().CentreVertical());
  return row;
}

wxSizer* ExportPanel::CreateParentRow(wxWindow* box) {
  constexpr unsigned long kLongestMoniker = 32;
  auto* row = new wxWrapSizer(wxHORIZONTAL, 0);
  m_virginBirth = new wxCheckBox(box, wxID_ANY, wxS("Virgin Birth"));
  // While this is ticked ReadParent gives an empty moniker, so the "eve" in the greyed field isn't
  // used. It counts once the tick is taken away.
  m_virginBirth->SetValue(true);
  row->Add(m_virginBirth, wxSizerFlags().CentreVertical().Border(wxRIGHT, FromDIP(10)));
  m_parent = new wxTextCtrl(box, wxID_ANY, wxS("eve"), wxDefaultPosition, FromDIP(wxSize(200, -1)));
  m_parent->SetMaxLength(kLongestMoniker);
  m_parent->Disable();
  AddLabelled(box, row, wxS("Parent Moniker:"), m_parent);
  row->Add(new wxStaticText(box, wxID_ANY, wxS("(for non-virgin births)")),
           wxSizerFlags().CentreVertical().Border(wxRIGHT, FromDIP(10)));
  m_name = new wxTextCtrl(box, wxID_ANY, wxString(), wxDefaultPosition, FromDIP(wxSize(150, -1)));
  auto* name = new wxBoxSizer(wxHORIZONTAL);  // stays together
  AddLabelled(box, name, wxS("Name:"), m_name);
  row->Add(name, wxSizerFlags().CentreVertical());
  m_virginBirth->Bind(wxEVT_CHECKBOX,
                      [this](wxCommandEvent&) { m_parent->Enable(!m_virginBirth->GetValue()); });
  return row;
}

wxButton* ExportPanel::AddAction(wxWindow* box, wxSizer* row, const wxString& label,
                                 void (ExportPanel::*action)()) {
  auto* button = new wxButton(box, wxID_ANY, label);
  // The member pointer is captured by value and called inside RunAction, so a click while another
  // action is under way does nothing.
  button->Bind(wxEVT_BUTTON,
               [this, action](wxCommandEvent&) { RunAction([this, action] { (this->*action)(); }); });
  row->Add(button, wxSizerFlags().CentreVertical().Border(wxRIGHT, FromDIP(10)));
  return button;
}

wxSizer* ExportPanel::CreateActionRow(wxWindow* box) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  m_layEgg = AddAction(box, row, wxS("Lay Egg"), &ExportPanel::LayEgg);
  m_createCreature = AddAction(box, row, wxS("Create Creature"), &ExportPanel::CreateCreature);
  AddAction(box, row, wxS("Create Egg Agent..."), &ExportPanel::CreateEggAgent);
  // Keeps its width whatever the text and shortens a long one with dots. ShowStatus puts the full
  // text in the tooltip.
  m_status = new wxStaticText(box, wxID_ANY, wxS("Idle"), wxDefaultPosition, wxDefaultSize,
                              wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
  m_status->SetMinSize(FromDIP(wxSize(200, -1)));
  row->Add(m_status, wxSizerFlags(1).CentreVertical());
  return row;
}

wxSizer* ExportPanel::CreateRemovalRow(wxWindow* box) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  m_removeCreature = AddAction(box, row, wxS("Remove Selected Creature"), &ExportPanel::RemoveCreature);
  m_addHeadstone = new wxCheckBox(box, wxID_ANY, wxS("Add Headstone"));
  m_addHeadstone->Hide();
  row->Add(m_addHeadstone, wxSizerFlags().CentreVertical());
  m_addHeadstone->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) {
    Preferences* preferences = Preferences::Get();
    if (!preferences) return;
    // Stored at each click, not at the end of the program. Setting the value from code, as below,
    // sends no event and so saves nothing.
    preferences->addHeadstone = m_addHeadstone->GetValue();
    preferences->Save();
  });
  if (const Preferences* preferences = Preferences::Get())
    m_addHeadstone->SetValue(preferences->addHeadstone);
  return row;
}

void ExportPanel::RefreshDisplay() {
  const GameType game = GetGameOf(GetGenome());
  // The same game needs no new registration, but the genome may have changed, so the controls are
  // brought up to date.
  if (game == m_game) return UpdateControls();
  WatchGame(game);
  // Listening starts before connecting, so the page is registered when the outcome is announced.
  if (ConnectionManager* games = ConnectionManager::Get()) games->ConnectAsync(game);
}

// The game

void ExportPanel::WatchGame(GameType game) {
  ConnectionManager* games = ConnectionManager::Get();
  // The old registration is under the old m_game, so it has to go before the member changes.
  if (games) games->RemoveListener(m_game, this);
  m_game = game;
  if (games) games->AddListener(m_game, this);
  UpdateControls();
}

void ExportPanel::Reconnect() {
  if (ConnectionManager* games = ConnectionManager::Get()) games->Reconnect(m_game);
}

bool ExportPanel::IsConnected() const {
  const ConnectionManager* games = ConnectionManager::Get();
  return games && games->IsConnected(m_game);
}

bool ExportPanel::HasNestery() const {
  const ConnectionManager* games = ConnectionManager::Get();
  return games && games->HasNestery(m_game);
}

void ExportPanel::OnConnectionStateChanged(GameType game, ConnectionState, const std::string&) {
  if (game == m_game) UpdateControls();
}

void ExportPanel::OnAutoDetectComplete(GameType detected) {
  // An open genome decides which game the page watches. Detection has a say only while there is
  // none.
  if (!GetGenome() && detected != GameType::None && detected != m_game) WatchGame(detected);
}

// What can be done

int ExportPanel::GetGenus() const {
  const auto genes = GetGenome() ? GenesOf<GenusGene>(*GetGenome()) : std::vector<GenusGene*>();
  // The first genus gene decides. A genome without one is treated like genus 0, the same as no
  // genome at all.
  return genes.empty() ? 0 : genes.front()->genus;
}

void ExportPanel::UpdateControls() {
  const Genome* genome = GetGenome();
  // The busy flag counts as much as the connection, so controls tied to this are greyed from the
  // start of an action until RunAction's deferred end.
  const bool isReady = IsConnected() && !m_isBusy;
  UpdateConnectionStatus();
  UpdateEggGraphics();
  // With a nestery, eggs can be laid for genus 0 only. LayEgg makes the same test itself.
  m_layEgg->Enable(isReady && genome && !(HasNestery() && GetGenus() != 0));
  m_createCreature->Enable(isReady && genome);
  m_removeCreature->Enable(isReady);
  m_scriptorium->EnableScripts(isReady);

  // No genome is treated as Creatures 3, as in GetGameOf, so the variant control is there on an
  // empty page.
  const bool hasVariants = !genome || genome->GetGame() == 3;
  m_variantLabel->Show(hasVariants);
  m_variant->Show(hasVariants);
  m_layAsNorn->Show(genome && genome->GetGame() == 2 && GetGenus() != 0);
  m_addHeadstone->Show(HasNestery());

  m_name->Enable(genome && genome->GetGame() == 3);
  // A limit of 0 means no limit, which undoes the eight letters once the nestery is gone.
  m_name->SetMaxLength(HasNestery() ? kNesteryNameLength : 0);
  // The limit holds for typing and leaves text that is already there, so a longer name is cut
  // here. ChangeValue does it without a text event.
  if (HasNestery() && m_name->GetValue().length() > kNesteryNameLength)
    m_name->ChangeValue(m_name->GetValue().Left(kNesteryNameLength));
  // Controls have come and gone above, so the scrolled size is worked out again before the layout.
  m_page->FitInside();
  m_page->Layout();
}

void ExportPanel::UpdateConnectionStatus() {
  const ConnectionManager* games = ConnectionManager::Get();
  const wxString name = ToWx(GameTypeName(m_game));
  m_connection->SetLabelText(!games ? wxString(wxS("The game connection is unavailable."))
                             : games->IsConnected(m_game)
                                 ? wxS("Connected to: ") + ToWx(games->GetGameDisplayName(m_game)) +
                                       wxS(" (Socket)")
                             : games->IsConnecting(m_game) ? wxS("Connecting to ") + name + wxS("...")
                                                           : wxS("Game not detected (") + name + wxS(")"));
  // Doesn't ask for a connection, since it is most needed without one. It is greyed only during an
  // action or without a manager.
  m_reconnect->Enable(games && !m_isBusy);
}

void ExportPanel::UpdateEggGraphics() {
  const Genome* genome = GetGenome();
  EggList list;
  if (genome) list = {genome->GetGenomeId(), genome->GetGame(), GetGenus(), HasNestery()};
  // UpdateControls runs at each change of connection or busy state. Filling the control each time
  // would throw away the egg that the user chose, so it is left alone until game, genome, genus or
  // nestery differ.
  if (list == m_eggList) return;
  m_eggList = list;
  SetChoiceItems(m_eggGraphic,
                 genome ? GetEggNames(list.game, list.hasNestery) : ToWxArray({"No genome loaded"}));
  SetChoiceSelection(m_eggGraphic, genome ? GetUsualEgg(list.game, list.hasNestery, list.genus) : 0);
}

// The first line; the rest shows under the mouse.
void ExportPanel::ShowStatus(const wxString& text) {
  m_status->SetLabelText(text.BeforeFirst('\n'));
  m_status->SetToolTip(text);
  // Paints the text at once, as the action that called this goes on working and may keep the event
  // loop from doing it.
  m_status->Update();
}

void ExportPanel::ShowError(const wxString& message) {
  wxMessageBox(message, wxS("Error"), wxOK | wxICON_ERROR, this);
}

// Actions

void ExportPanel::RunAction(const std::function<void()>& action) {
  // Progress displays can let events through, so a second action could start inside the first. It
  // is dropped, not queued.
  if (m_isBusy) return;
  m_isBusy = true;
  // Clicks that came meanwhile arrive before this call. A button that was greyed has lost the keyboard.
  const wxWeakRef<wxWindow> focused(FindFocus());
  // Used for its deleter, which runs even for a null pointer, and does so however the action is
  // left, by a return or an exception.
  const std::shared_ptr<void> end(nullptr, [this, focused](void*) {
    // Put off to the event loop, so m_isBusy is still true when clicks that were waiting are
    // handled, and RunAction drops them.
    CallAfter([this, focused] {
      m_isBusy = false;
      UpdateControls();
      wxWindow* now = FindFocus();
      // True when the user has moved to another control of this page in the meantime. That choice
      // is kept; otherwise the keyboard goes back to the button that was pressed.
      const bool isElsewhere = now && now != focused && now != this && IsDescendant(now);
      if (focused && !isElsewhere) focused->SetFocus();
    });
  });
  // Follows the setting of m_isBusy, so this call greys the buttons for the length of the action.
  UpdateControls();
  action();
}

ExecuteResult ExportPanel::Execute(const std::string& script) {
  ExecuteResult result;
  ConnectionManager* games = ConnectionManager::Get();
  // Set in advance for the return below; a script that is run replaces the whole result.
  result.error = !games ? "The game connection is unavailable." : "Not connected to engine";
  if (!IsConnected()) return result;
  const ScriptRunner run = games->GetScriptRunner(m_game, kScriptMs);
  // The test for a living game gets a runner without the long time limit, which is meant for real
  // scripts.
  const ScriptRunner test = games->GetScriptRunner(m_game);
  RunWithProgress(this, ToWx(games->GetGameDisplayName(m_game)), wxS("Waiting for the game..."),
                  [&] {
                    result = run(script);
                    // Just the Creatures 3 family is tested, since there an empty reply can mean
                    // either success or a crash.
                    if (m_game != GameType::C3 || !HasEnded(result, test)) return;
                    result = {};
                    result.error = "The engine closed the connection without replying";
                    // The script was sent before the game went away, so its effect is unknown. The
                    // flag makes the line after the progress display add its warning to the error.
                    result.mayHaveRun = true;
                  });
  if (result.mayHaveRun) result.error += ". The game may have done it all the same.";
  return result;
}

bool ExportPanel::CheckGenomeAndGame() {
  if (GetGenome() && IsConnected()) return true;
  ShowError(GetGenome() ? wxS("Creatures engine is not available") : wxS("No genome loaded"));
  return false;
}

bool ExportPanel::ReadParent(std::string& moniker) {
  moniker.clear();
  // Spaces around the moniker are dropped, so a field with nothing but spaces counts as empty, the
  // same as a virgin birth.
  if (!m_virginBirth->GetValue()) moniker = FromWx(m_parent->GetValue().Strip(wxString::both));
  // Creatures 3 takes the text as it was typed. The older games need the bare form, but an empty
  // one passes in all of them. The order spares an empty moniker the check.
  if (m_game == GameType::C3 || moniker.empty() || IsBareMoniker(moniker)) return true;
  ShowError(wxS("The parent's moniker must have one to four letters or digits in this game."));
  m_parent->SetFocus();
  return false;
}

bool ExportPanel::AgreeToName(const wxString& name) {
  // The name is turned into Latin-1 and back, and whatever comes out changed is what the game
  // would show. "Zoë" has a place for each letter and passes without a question; "Łucja" does not,
  // as Latin-1 has no Ł.
  const wxString shown = ToWx(DecodeLatin1(EncodeLatin1(FromWx(name))));
  return shown == name ||
         wxMessageBox(
             wxString::Format(wxS("The game doesn't know every letter of this name, and will call the "
                                  "creature \"%s\".\n\nCreate it all the same?"),
                              shown),
             wxS("Name"), wxYES_NO | wxICON_QUESTION, this) == wxYES;
}

// Any user of the machine could pass for a game, and name the folder to write to.
bool ExportPanel::AgreeToFolder() {
  // The manager is used without a test, since both callers of GiveBirth go through
  // CheckGenomeAndGame first, which needs a connected one. No is the default answer, so a hasty
  // Enter writes nothing.
  return !ConnectionManager::Get()->IsOfOtherUser(m_game) ||
         wxMessageBox(
             wxS("Another user of this computer started the game that answers here. Orvane would write "
                 "the genome into the folder that this game names.\n\nGo on?"),
             wxS("Game of Another User"), wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, this) == wxYES;
}

// What creatures and eggs have in common: the genome goes into the game's folder, a script makes it live.
struct ExportPanel::Birth {
  // Called only after the genome has been placed, because the script has to name the file and its
  // name isn't known before.
  std::function<std::string(ScriptDialect dialect, const BirthOptions& options)> buildScript;
  // Handed to PlaceGenome. Eggs set it from the genome's bytes; creatures leave it empty.
  std::optional<std::uint64_t> nameSeed;
  bool keepsGenome = false;  // in Creatures 1 and 2 the file is the creature's own from then on
  wxString success;
};

// Runs in a fixed order: ask the user, place the file, build and send the script, clear the file
// away, report. The questions come first, so a refusal leaves nothing behind in the game's folder.
void ExportPanel::GiveBirth(const Birth& birth) {
  BirthOptions options;
  if (!ReadParent(options.parent) || !AgreeToFolder()) return ShowStatus(wxS("Idle"));
  // A control without a selection gives -1, which becomes 0, the entry for Random.
  options.sex = std::max(0, GetChoiceSelection(m_sex));
  options.variant = m_game == GameType::C3 ? std::max(0, GetChoiceSelection(m_variant)) : 0;

  std::string error;
  const Bytes bytes = GetGenome()->GetGenomeBytes(&error);
  PlacedGenome genome;
  if (bytes.empty()) {
    ShowError(wxS("Failed to get genome data: ") + ToWx(error));
  } else {
    const PanelHost* host = FindPanelHost(this);
    const wxString file = host ? wxFileName(host->GetGenomePath()).GetName() : wxString();
    genome = PlaceGenome(m_game, bytes, FromWx(file), birth.nameSeed);
    // Each of the two failures has shown its own message by now. Both leave the path empty, so the
    // one test below ends the birth for either.
    if (genome.path.empty()) ShowError(ToWx(genome.error));
  }
  if (genome.path.empty()) return ShowStatus(wxS("Failed to generate script"));

  options.genome = genome.name;
  // HasNestery is asked last, so it makes a difference only within the Creatures 3 family.
  const ScriptDialect dialect = m_game == GameType::C1   ? ScriptDialect::C1
                                : m_game == GameType::C2 ? ScriptDialect::C2
                                : HasNestery()           ? ScriptDialect::Nestery
                                                         : ScriptDialect::C3;
  // The script is built as the argument, so whatever the builder sends to the game itself is
  // finished before this script starts.
  ExecuteResult result = Execute(birth.buildScript(dialect, options));
  // Waits for the script, which needs the file. It stays only for a creature in Creatures 1 or 2;
  // eggs and all births in Creatures 3 have it removed, whether the script succeeded or not.
  if (!birth.keepsGenome || m_game == GameType::C3) RemovePlacedGenome(genome);
  const bool lacksBubble = result.reply.find(kNoBubbleReply) != std::string::npos;
  // A Creatures 3 birth is expected to say nothing, so its reply is handed on as an error. The one
  // about the bubbles is spared, because the creature does exist then.
  if (m_game == GameType::C3 && !lacksBubble) result = TakeReplyAsError(std::move(result));
  ShowStatus(!result.ok    ? ToWx(result.error)
             : lacksBubble ? wxString(wxS("Creature created but all selector bubbles are in use."))
                           : birth.success);
  // Also done after a failure, since a script that reported an error may have made the creature
  // all the same.
  if (ConnectionManager* games = ConnectionManager::Get()) games->RefreshCreatures(m_game);
}

void ExportPanel::CreateCreature() {
  if (!CheckGenomeAndGame()) return;
  // The field is enabled for Creatures 3 genomes only. In the other games it may still hold an old
  // text, which must not reach the script.
  const wxString name = m_name->IsEnabled() ? m_name->GetValue().Strip(wxString::both) : wxString();
  if (!AgreeToName(name)) return;
  ShowStatus(wxS("Creating creature..."));
  Birth birth;
  // Captures the local name by reference, which holds because GiveBirth calls the builder before
  // it returns.
  birth.buildScript = [&](ScriptDialect dialect, const BirthOptions& options) {
    return BuildCreatureScript(dialect, options, FromWx(name));
  };
  birth.keepsGenome = true;
  birth.success = wxS("Creature created successfully");
  GiveBirth(birth);
}

void ExportPanel::LayEgg() {
  if (!CheckGenomeAndGame() || (HasNestery() && GetGenus() != 0)) return;
  ShowStatus(wxS("Laying egg..."));
  const ScriptRunner run = [this](const std::string& script) { return Execute(script); };
  Birth birth;
  // Beyond building text, this can send scripts of its own through run: the nestery case may
  // adjust the cot, and the plain Creatures 3 case may offer the choice of variants.
  birth.buildScript = [&](ScriptDialect dialect, const BirthOptions& options) {
    // The look is read from the controls when the script is built, after the questions in
    // GiveBirth have been answered.
    EggLook look{std::max(0, GetChoiceSelection(m_eggGraphic)), GetGenus(),
                 m_layAsNorn->IsShown() && m_layAsNorn->GetValue()};
    if (dialect == ScriptDialect::Nestery)
      look.cotObeysEgg = (options.sex != 0 || options.variant != 0) && EnsureCotObeysEggs(this, run);
    else if (dialect == ScriptDialect::C3 && options.variant != 0)
      OfferVariantChoice(this, run);
    return BuildEggScript(dialect, options, look);
  };
  birth.nameSeed = GetEggSeed(GetGenome()->GetGenomeBytes());
  birth.success = HasNestery() ? wxS("Egg laid in the nestery basket.") : wxS("Egg laid successfully");
  GiveBirth(birth);
}

void ExportPanel::CreateEggAgent() {
  // Needs a genome but no connection, which is why UpdateControls doesn't grey this button.
  const PanelHost* host = FindPanelHost(this);
  if (!GetGenome())
    wxMessageBox(wxS("Please open a genome before creating an egg."), wxS("Information"),
                 wxOK | wxICON_INFORMATION, this);
  else
    ShowEggExportDialog(this, *GetGenome(), host ? wxFileName(host->GetGenomePath()).GetName() : wxString());
}

void ExportPanel::RemoveCreature() {
  constexpr ScriptNumber kEggDropped = {2, 14, 6, 5};
  if (!IsConnected()) return ShowError(wxS("Creatures engine is not available"));
  std::string script = BuildRemovalScript();
  if (HasNestery()) {
    // Reads the world's own script for this event first, since the removal script has to fit the
    // genus that it counts.
    const ExecuteResult rule =
        ReadWorldScript([this](const std::string& query) { return Execute(query); }, kEggDropped);
    script = BuildNesteryRemovalScript(m_addHeadstone->GetValue(), FindCountedGenus(rule.reply));
  }
  const ExecuteResult result = Execute(script);
  const std::string_view reply = TrimReply(result.reply);
  // An error comes first, then whatever the game said, and the page's own words only when it said
  // nothing.
  ShowStatus(!result.ok       ? ToWx(result.error)
             : !reply.empty() ? ToWx(reply)
                              : wxString(wxS("Selected creature removed")));
  // Asked for whatever the outcome, so the list of creatures shows what the game really has.
  if (ConnectionManager* games = ConnectionManager::Get()) games->RefreshCreatures(m_game);
}
