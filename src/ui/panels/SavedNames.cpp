/*
 * Keeps a table with one row for each kind of name list, holding the functions that test and save
 * it and the texts shown to the user. The functions after the table are loops or lookups over its
 * rows, crossed with the game numbers in kGames. Saving at the user's request passes through
 * SaveOrReport, which shows a failure at once, while KeepUnsavedNames calls the save functions
 * directly and shows nothing. A new list needs a row here and an enumerator at the same position
 * in SavedNames.
 */
#include "ui/panels/SavedNames.h"

#include <wx/msgdlg.h>

#include <algorithm>

#include "model/core/ModelSettings.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NeuronNames.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kGames[] = {1, 2, 3};

// Binds the file at compile time, which leaves a plain function of the game that fits the pointers
// in ListInfo.
template <NameFile kFile>
bool IsUnsaved(int game) {
  return HasUnsavedNames(game, kFile);
}
template <NameFile kFile>
bool Save(int game) {
  return SaveNames(game, kFile);
}

struct ListInfo {
  bool (*isUnsaved)(int game);
  bool (*save)(int game);
  const wchar_t* question;
  const wchar_t* savedFromPage;
  const wchar_t* menuCaption;
  const wchar_t* savedFromMenu;
  const wchar_t* errorCaption;
  const wchar_t* error;
  const char* pathInError = nullptr;  // of a file of Creatures 3
};

// In the order of the questions.
constexpr ListInfo kLists[] = {
    {IsUnsaved<NameFile::Chemicals>, Save<NameFile::Chemicals>,
     L"The Chemical list has changed. Save changes?", L"Chemical names saved successfully.",
     L"Save Chemical List", L"Chemical list saved successfully.", L"Save Error",
     L"Failed to save chemicals.txt file"},
    {IsUnsaved<NameFile::Poses>, Save<NameFile::Poses>, L"The Pose list has changed. Save changes?",
     L"Pose names saved successfully.", L"Save Pose List", L"Pose list saved successfully.", L"Save Error",
     L"Failed to save PoseName.txt file"},
    {IsUnsaved<NameFile::Variables>, Save<NameFile::Variables>,
     L"The Variable list has changed. Save changes?", L"Variable names saved successfully.",
     L"Save Variable List", L"Variable list saved successfully.", L"Error",
     L"Error saving variable names to:\n", "VariableName.txt"},
    {[](int game) { return NeuronNameRegistry::Instance().IsModified(game); },
     [](int game) { return NeuronNameRegistry::Instance().Save(game); },
     L"The Neurology configuration has changed. Save changes?", L"Neuron names saved successfully.",
     L"Save Neuron Names", L"Neuron names saved successfully.", L"Error",
     L"Failed to save neuron names to file."},
};

// The enumerator is the index, so kLists must keep the order of SavedNames: Neurons has the value
// 3 and gets the fourth row.
const ListInfo& GetInfo(SavedNames list) {
  return kLists[static_cast<std::size_t>(list)];
}

// Returns false only after the user has closed the error message, so callers needn't report the
// failure again.
bool SaveOrReport(wxWindow* parent, const ListInfo& list, int game) {
  if (list.save(game)) return true;
  wxString error = list.error;
  if (list.pathInError) error += ToWx(ModelSettings::Get().findUserGameDataFile(3, list.pathInError));
  wxMessageBox(error, list.errorCaption, wxOK | wxICON_ERROR, parent);
  return false;
}

// Games without changes count as done. all_of stops at the first failure: if games 1 and 3 have
// changes and 1 fails, 3 isn't tried, and the user sees one error instead of two.
bool SaveChanged(wxWindow* parent, const ListInfo& list) {
  return std::ranges::all_of(
      kGames, [&](int game) { return !list.isUnsaved(game) || SaveOrReport(parent, list, game); });
}

}  // namespace

bool HasUnsavedNames(SavedNames list) {
  return std::ranges::any_of(kGames, GetInfo(list).isUnsaved);
}

// For neurons `game` is ignored and the changed games are saved, so with no changes nothing is
// written and the success message still appears. The other lists are written for `game` whether
// they changed or not.
void SaveNamesOf(wxWindow* parent, SavedNames list, int game, SavedFrom source) {
  const ListInfo& info = GetInfo(list);
  const bool saved =
      list == SavedNames::Neurons ? SaveChanged(parent, info) : SaveOrReport(parent, info, game);
  if (!saved) return;
  if (source == SavedFrom::Page)
    wxMessageBox(info.savedFromPage, wxS("Save Complete"), wxOK | wxICON_INFORMATION, parent);
  else
    wxMessageBox(info.savedFromMenu, info.menuCaption, wxOK | wxICON_INFORMATION, parent);
}

bool OfferToSaveNames(wxWindow* parent) {
  for (const ListInfo& list : kLists) {
    if (!std::ranges::any_of(kGames, list.isUnsaved)) continue;
    const int answer =
        wxMessageBox(list.question, wxS("Orvane"), wxYES_NO | wxCANCEL | wxICON_QUESTION, parent);
    // After No the loop goes on to the next list, and the names stay unsaved in memory. Lists
    // saved before a Cancel stay saved.
    if (answer == wxCANCEL || (answer == wxYES && !SaveChanged(parent, list))) return false;
  }
  return true;
}

// The result of each save is dropped, so one failure doesn't keep the remaining lists and games
// from being saved.
void KeepUnsavedNames() {
  for (const ListInfo& list : kLists)
    for (const int game : kGames)
      if (list.isUnsaved(game)) list.save(game);
}
