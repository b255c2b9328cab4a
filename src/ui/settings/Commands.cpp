/*
 * Holds one constant table of the program's commands, with menu label, help text and, for those
 * with a shortcut setting, an identifier, a category, a name and a default key. The table has two
 * parts: the first kShortcutCount entries have identifiers, and the rest have an empty one.
 * ShortcutCommands hands out the first part, and the two FindCommand functions search the whole
 * table by menu number or by identifier. The table is never copied or changed, so the pointers and
 * spans handed out stay valid while the program runs.
 */
#include "ui/settings/Commands.h"

#include <algorithm>
#include <array>

namespace {

// The number of entries before the blank line in the table: 21 menu commands and 7 panel actions
// without a menu number. A new command with an identifier belongs above that line, and this count
// must grow with it. The first static_assert after the table checks the border, so entry 27 must
// have an identifier and entry 28 must not. It doesn't look at the entries further in. An empty
// default key is allowed in the first part, as for pasting over the selected genes.
constexpr std::size_t kShortcutCount = 28;  // of the first ones

// clang-format off
constexpr auto kCommands = std::to_array<ProgramCommand>({
    {CommandId::NewGenome, L"&New Genome", L"Create a new genome",
     "file.new", L"File", L"New Genome", L"Ctrl+N"},
    {CommandId::NewWindow, L"New &Window", L"Open a new window",
     "file.new_window", L"File", L"New Window", L"Ctrl+Shift+N"},
    {CommandId::OpenGenome, L"&Open Genome...", L"Open an existing genome",
     "file.open", L"File", L"Open Genome", L"Ctrl+O"},
    {CommandId::SaveGenome, L"&Save Genome", L"Save the current genome",
     "file.save", L"File", L"Save Genome", L"Ctrl+S"},
    {CommandId::SaveGenomeAs, L"Save Genome &As...", L"Save the genome with a new name",
     "file.save_as", L"File", L"Save Genome As", L"Ctrl+Shift+S"},
    {CommandId::CloseWindow, L"&Close Window", L"Close the current window",
     "file.close", L"File", L"Close Window", L"Ctrl+W"},
    {CommandId::Undo, L"&Undo", L"Undo the last operation",
     "edit.undo", L"Edit", L"Undo", L"Ctrl+Z"},
    {CommandId::Redo, L"&Redo", L"Redo the last undone operation",
     "edit.redo", L"Edit", L"Redo", L"Ctrl+Shift+Z"},
    {CommandId::CutGene, L"Cu&t Gene", L"Cut the selected gene",
     "edit.cut", L"Edit", L"Cut Gene", L"Ctrl+X"},
    {CommandId::CopyGene, L"&Copy Gene", L"Copy the selected gene",
     "edit.copy", L"Edit", L"Copy Gene", L"Ctrl+C"},
    {CommandId::Paste, L"&Paste", L"Paste copied genes and check for matches",
     "edit.paste", L"Edit", L"Paste", L"Ctrl+V"},
    {CommandId::PasteReplaceMatching, L"Paste and &Replace Matching Genes",
     L"Replace the genes with the same type, subtype and ID as the pasted genes",
     "edit.paste_replace", L"Edit", L"Paste and Replace Matching Genes", L"Ctrl+Shift+V"},
    {CommandId::PasteReplaceSelected, L"Paste and Replace Se&lected Genes",
     L"Replace the selected genes with the pasted genes",
     "edit.paste_replace_selected", L"Edit", L"Paste and Replace Selected Genes", L""},
    {CommandId::PasteAtEnd, L"Paste &New Genes at End", L"Paste new genes at the end of the genome",
     "edit.paste_as_new", L"Edit", L"Paste New Genes at End", L"Ctrl+Alt+V"},
    {CommandId::SelectAll, L"Select &All", L"Select all genes",
     "edit.select_all", L"Edit", L"Select All", L"Ctrl+A"},
    {CommandId::BatchEditAll, L"&Batch Edit All Fields...", L"Batch edit all fields for selected genes",
     "edit.batch_edit_all", L"Edit", L"Batch Edit All Fields", L"Ctrl+Shift+Enter"},
    {CommandId::BatchEditSelected, L"Batch Edit Selected F&ields...",
     L"Edit selected fields across the selected genes",
     "edit.batch_edit_selective", L"Edit", L"Batch Edit Selected Fields", L"Shift+Enter"},
    {CommandId::Find, L"&Find...", L"Find genes",
     "edit.find", L"Edit", L"Find", L"Ctrl+F"},
    {CommandId::JumpToGene, L"&Jump to Gene...", L"Jump to a specific gene by number",
     "edit.jump_to_gene", L"Edit", L"Jump to Gene", L"Ctrl+G"},
    {CommandId::GeneLibrary, L"Gene &Library...", L"Open gene library for managing reusable gene snippets",
     "tools.gene_library", L"Tools", L"Gene Library", L"Ctrl+Shift+L"},
    {CommandId::HelpContents, L"Help &Contents", L"Show help contents",
     "help.contents", L"Help", L"Help Contents", L"F1"},
    {CommandId::None, L"", L"", "panel.rename", L"Panel", L"Rename Selected Item", L"F2"},
    {CommandId::None, L"", L"", "panel.delete_gene", L"Panel", L"Delete Selected Gene(s)", L"Delete"},
    {CommandId::None, L"", L"", "panel.edit_gene_inline", L"Panel", L"Open Gene Editor", L"Enter"},
    {CommandId::None, L"", L"", "panel.move_gene_up", L"Panel", L"Move Gene Up", L"Ctrl+Up"},
    {CommandId::None, L"", L"", "panel.move_gene_down", L"Panel", L"Move Gene Down", L"Ctrl+Down"},
    {CommandId::None, L"", L"", "panel.move_gene_up_10", L"Panel", L"Move Gene Up by 10", L"Ctrl+Shift+Up"},
    {CommandId::None, L"", L"", "panel.move_gene_down_10", L"Panel", L"Move Gene Down by 10", L"Ctrl+Shift+Down"},

    {CommandId::SaveChemicalList, L"Save &Chemical List...", L"Save the chemical names to file", ""},
    {CommandId::SavePoseList, L"Save &Pose List...", L"Save the pose names to file", ""},
    {CommandId::SaveVariableList, L"Save &Variable List...", L"Save the variable names to file", ""},
    {CommandId::SaveNeurologyConfiguration, L"Save &Neurology Configuration...",
     L"Save the neurology configuration to file", ""},
    {CommandId::ExportAsEgg, L"Export as &Egg...", L"Create an egg (egg agent or .egg) from this genome", ""},
    {CommandId::RevertToSaved, L"&Revert to Saved...", L"Discard all changes and reload from disk", ""},
    {CommandId::Exit, L"E&xit", L"Exit the application", ""},
    {CommandId::PasteAfterSelection, L"Paste as New After &Selection",
     L"Paste as new genes after current selection", ""},
    {CommandId::NewGene, L"&New Gene...", L"Create a new gene", ""},
    {CommandId::EditGene, L"&Edit Gene...", L"Edit the selected gene", ""},
    {CommandId::DeleteGene, L"&Delete Gene", L"Delete the selected gene", ""},
    {CommandId::ShowChromosomeMap, L"Show &Chromosome Map", L"Display chromosome map", ""},
    {CommandId::ShowAllNotes, L"Show All &Notes", L"View all gene and SVRule notes", ""},
    {CommandId::TargetCreatures3, L"Creatures 3 / Docking Station",
     L"Check this genome for Creatures 3 and Docking Station", ""},
    {CommandId::TargetVillage, L"Creatures Village / Playground",
     L"Check this genome for Creatures Village and Playground", ""},
    {CommandId::TargetAdventures, L"Creatures Adventures", L"Check this genome for Creatures Adventures", ""},
    {CommandId::CloseAllGeneWindows, L"Close All Gene Windows", L"Close all open gene edit dialogs", ""},
    {CommandId::ResetHeaders, L"&Reset Headers...", L"Reset genome headers", ""},
    {CommandId::ValidateGenome, L"&Validate Genome...", L"Validate genome integrity", ""},
    {CommandId::MutateGenome, L"&Mutate Genome...", L"Apply random mutations to the genome", ""},
    {CommandId::ShowAllGeneDetails, L"Show &All Gene Details...", L"Display all gene details in a table", ""},
    {CommandId::CompareGenomes, L"&Compare Genomes...", L"Compare two genomes", ""},
    {CommandId::CompareWithSnippet, L"Compare with Library &Snippet...",
     L"Compare this genome with a saved gene snippet", ""},
    {CommandId::CrossoverCheck, L"C&rossover Check...",
     L"See where breeding this genome with another loses or repeats genes", ""},
    {CommandId::SaveDefaultCaptions, L"Save &Default Captions for Species...",
     L"Save the current captions and notes as the species default", ""},
    {CommandId::Options, L"&Options...", L"Application options", ""},
    {CommandId::WorldMap, L"&World Map...", L"Show a live map of the running world's eggs and creatures", ""},
    {CommandId::About, L"&About Orvane...", L"About this application", ""},
    {CommandId::ClearRecentFiles, L"&Clear Recent Files", L"Clear the recent files list", ""},
});
// clang-format on

static_assert(!kCommands[kShortcutCount - 1].identifier.empty() &&
              kCommands[kShortcutCount].identifier.empty());
// These commands must keep their numbers. If an enumerator is added to CommandId in a place that
// shifts one of them, the build stops here instead of letting the number change unnoticed.
static_assert(CommandId::ShowChromosomeMap == 6052 && CommandId::Options == 6058 &&
              CommandId::WorldMap == 6067);
// RecentFile is checked here although the table has no entry for it, so looking up its number
// gives nullptr.
static_assert(CommandId::Find == 6049 && CommandId::RecentFile == 6013);

// Searches from the front and returns the first match, so identifiers and menu numbers need to be
// unique for the later entries to be found. The result points into kCommands itself, and callers
// must not delete it. The table has only some fifty entries, so a plain search is enough.
template <typename Match>
const ProgramCommand* FindIf(Match match) {
  const auto found = std::ranges::find_if(kCommands, match);
  // The end iterator points at no entry, so it must become nullptr before anything dereferences
  // it.
  return found == kCommands.end() ? nullptr : &*found;
}

}  // namespace

// A view of the front of the table, in the table's order. It includes the seven panel actions,
// whose menuCommand is None, so callers can't assume that each entry has a menu item.
std::span<const ProgramCommand> ShortcutCommands() {
  return std::span(kCommands).first(kShortcutCount);
}

const ProgramCommand* FindCommand(int menuCommand) {
  // The panel actions have None as their menu number. Without this check, None would match the
  // first of them and return "panel.rename" as if it were a menu command.
  if (menuCommand == CommandId::None) return nullptr;
  return FindIf([&](const ProgramCommand& command) { return command.menuCommand == menuCommand; });
}

// Finds panel actions as well as menu commands: "edit.find" gives the entry with menu number 6049,
// and "panel.rename" gives one with None. The comparison is exact, including upper and lower case.
const ProgramCommand* FindCommand(std::string_view identifier) {
  // The entries after the shortcuts have empty identifiers. Without this check, an empty text
  // would match the first of them, the command that saves the chemical list.
  if (identifier.empty()) return nullptr;
  return FindIf([&](const ProgramCommand& command) { return command.identifier == identifier; });
}
