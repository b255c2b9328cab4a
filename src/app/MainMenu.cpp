/*
 * Builds the menu bar from tables of command ids and swaps the one File command that depends on
 * the page in sight. CreateMainMenu goes through kMenus, and MakeMenu turns each number into a
 * separator, a submenu or an item whose text and help come from FindCommand. ShowPageCommand works
 * on the finished bar, so it needs CreateMainMenu to have run for the frame.
 */
#include "app/MainMenu.h"

#include <wx/frame.h>
#include <wx/menu.h>

#include <span>

#include "ui/settings/Commands.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/settings/RecentFilesMenu.h"

namespace {

// These markers stand among command ids in the tables below. MakeMenu tests for them first, so a
// command with the same number could not be shown.
constexpr int kSeparator = -2;
constexpr int kRecentFiles = -3;
constexpr int kTargetGame = -4;

// clang-format off
constexpr int kFile[] = {
    CommandId::NewWindow, kSeparator,
    CommandId::NewGenome, CommandId::OpenGenome, kSeparator,
    CommandId::SaveGenome, CommandId::SaveGenomeAs, kSeparator,
    CommandId::ExportAsEgg, kSeparator,
    CommandId::RevertToSaved, kSeparator,
    kRecentFiles, kSeparator,
    CommandId::CloseWindow, CommandId::Exit};
constexpr int kEdit[] = {
    CommandId::Undo, CommandId::Redo, kSeparator,
    CommandId::CutGene, CommandId::CopyGene, CommandId::Paste, CommandId::PasteReplaceMatching,
    CommandId::PasteReplaceSelected, CommandId::PasteAtEnd, CommandId::PasteAfterSelection, kSeparator,
    CommandId::SelectAll, kSeparator,
    CommandId::NewGene, CommandId::EditGene, CommandId::BatchEditAll, CommandId::BatchEditSelected, CommandId::DeleteGene, kSeparator,
    CommandId::Find, CommandId::JumpToGene};
constexpr int kView[] = {
    CommandId::ShowChromosomeMap, CommandId::ShowAllNotes, kTargetGame};
constexpr int kGenes[] = {
    CommandId::CloseAllGeneWindows, kSeparator};
constexpr int kTools[] = {
    CommandId::ResetHeaders, CommandId::ValidateGenome, CommandId::MutateGenome, kSeparator,
    CommandId::ShowAllGeneDetails, CommandId::CompareGenomes, CommandId::CompareWithSnippet, CommandId::CrossoverCheck, kSeparator,
    CommandId::GeneLibrary, kSeparator,
    CommandId::SaveDefaultCaptions, kSeparator,
    CommandId::Options};
constexpr int kLive[] = {
    CommandId::WorldMap};
constexpr int kHelp[] = {
    CommandId::HelpContents, kSeparator,
    CommandId::About};
// clang-format on

constexpr struct {
  // The order here is the order in the bar. File must stay first, since ShowPageCommand takes menu
  // 0 for it.
  const wchar_t* title;
  std::span<const int> items;
} kMenus[] = {{L"&File", kFile},   {L"&Edit", kEdit}, {L"&View", kView}, {L"&Genes", kGenes},
              {L"&Tools", kTools}, {L"&Live", kLive}, {L"&Help", kHelp}};

wxMenuItem* Append(wxMenu& menu, int id, wxItemKind kind = wxITEM_NORMAL) {
  // The result is used without a test for null, so an id in the tables must be known to
  // FindCommand.
  const ProgramCommand& command = *FindCommand(id);
  return menu.Append(id, command.menuText, command.help, kind);
}

wxMenu* MakeTargetGameMenu() {
  auto* menu = new wxMenu;
  // Radio items that follow each other form one group, in which the toolkit keeps a single one
  // checked.
  for (const int id : {CommandId::TargetCreatures3, CommandId::TargetVillage, CommandId::TargetAdventures})
    Append(*menu, id, wxITEM_RADIO);
  return menu;
}

wxMenu* MakeMenu(std::span<const int> items) {
  auto* menu = new wxMenu;
  for (const int id : items) {
    if (id == kSeparator) {
      menu->AppendSeparator();
    } else if (id == kRecentFiles) {
      auto* recent = new wxMenu;
      RebuildRecentFilesMenu(recent);
      menu->AppendSubMenu(recent, wxS("&Recent Files"));
    } else if (id == kTargetGame) {
      menu->AppendSubMenu(MakeTargetGameMenu(), wxS("Target &Game"));
    } else {
      Append(*menu, id);
    }
  }
  return menu;
}

}  // namespace

void CreateMainMenu(wxFrame& frame) {
  auto* bar = new wxMenuBar;
  for (const auto& menu : kMenus) bar->Append(MakeMenu(menu.items), menu.title);
  frame.SetMenuBar(bar);
  // Runs after SetMenuBar, so that the frame already has the menus whose shortcuts are refreshed.
  KeyboardShortcutRegistry::Get().RefreshMenuShortcuts(frame);
}

void ShowPageCommand(wxFrame& frame, int command) {
  wxMenu& file = *frame.GetMenuBar()->GetMenu(0);
  // Takes out the command of the previous page; the wanted one stays if it is there already. With
  // CommandId::None all four go.
  for (const int id : {CommandId::SaveChemicalList, CommandId::SavePoseList, CommandId::SaveVariableList,
                       CommandId::SaveNeurologyConfiguration})
    if (id != command && file.FindItem(id)) file.Destroy(id);
  if (command == CommandId::None || file.FindItem(command)) return;
  std::size_t position = 0;
  // Puts the command right below Save As: with that at position 6, the new item becomes number 7
  // and the separator moves down.
  file.FindChildItem(CommandId::SaveGenomeAs, &position);
  const ProgramCommand& shown = *FindCommand(command);
  file.Insert(position + 1, command, shown.menuText, shown.help);
}
