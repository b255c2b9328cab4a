#pragma once
#include <wx/defs.h>

#include <span>
#include <string_view>

// Menu command ids of the main window.
namespace CommandId {
enum : int {
  None = -1,
  Exit = wxID_EXIT,
  Undo = wxID_UNDO,
  Redo = wxID_REDO,
  HelpContents = wxID_HELP,
  About = wxID_ABOUT,
  NewGenome = 6001,
  NewWindow,
  OpenGenome,
  SaveGenome,
  SaveGenomeAs,
  SaveChemicalList,
  SavePoseList,
  SaveVariableList,
  SaveNeurologyConfiguration,
  ExportAsEgg,
  CloseWindow,
  RevertToSaved,
  RecentFile,  // + position in the list; 20 ids
  ClearRecentFiles = 6033,
  CutGene = 6036,
  CopyGene,
  Paste,
  PasteReplaceMatching,
  PasteReplaceSelected,
  PasteAtEnd,
  PasteAfterSelection,
  SelectAll,
  DeleteGene,
  NewGene,
  EditGene,
  BatchEditAll,
  BatchEditSelected,
  Find,
  JumpToGene = 6051,
  ShowChromosomeMap,
  ShowAllGeneDetails,
  ShowAllNotes,
  TargetCreatures3,
  TargetVillage,
  TargetAdventures,
  Options,
  ResetHeaders,
  ValidateGenome,
  CompareGenomes,
  CompareWithSnippet,
  CrossoverCheck,
  MutateGenome,
  SaveDefaultCaptions,
  GeneLibrary,
  WorldMap,
  CloseAllGeneWindows = 15000,
};
}

// One command of the program: its menu item, if it has one, and its shortcut, if the user can choose one.
struct ProgramCommand {
  int menuCommand;          // CommandId::None: only the panels look for its keys
  const wchar_t* menuText;  // with the mnemonic
  const wchar_t* help;
  std::string_view identifier;  // "file.new"; empty: no shortcut
  const wchar_t* category = L"";
  const wchar_t* label = L"";  // in the list of shortcuts
  const wchar_t* defaultShortcut = L"";
};

// Those with a shortcut, in the order of the shortcuts page.
std::span<const ProgramCommand> ShortcutCommands();

// Null when there is none.
const ProgramCommand* FindCommand(int menuCommand);
const ProgramCommand* FindCommand(std::string_view identifier);
