/*
 * Moves a game's chemical names between its name slots and a catalogue file. Import reads and
 * parses the chosen file, asks the user, and then overwrites the slots in one call. Export fits
 * the present names into a template catalogue before it asks where to save. Both report each
 * failure in a message box and stop there, so a failed step leaves the later ones undone.
 */
#include "ui/panels/ChemicalCatalogue.h"

#include <wx/filedlg.h>
#include <wx/msgdlg.h>

#include <algorithm>
#include <optional>

#include "model/core/ModelSettings.h"
#include "model/vocabulary/Catalogue.h"
#include "model/vocabulary/GameNames.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/ToWx.h"
#include "utils/SafeFile.h"

namespace {

constexpr const wchar_t* kFileTypes = L"Catalogue files (*.catalogue)|*.catalogue|All files (*.*)|*.*";

std::optional<std::string> ReadText(const std::string& path) {
  Bytes bytes;
  // An empty path counts as a failed read, so callers have one test for a template that wasn't
  // found and a file that can't be opened.
  if (path.empty() || !ReadWholeFileBytes(path, bytes)) return std::nullopt;
  return std::string(bytes.begin(), bytes.end());
}

void Show(wxWindow* parent, long icon, const wxString& title, const wxString& text) {
  wxMessageBox(text, title, wxOK | icon, parent);
}

}  // namespace

void ImportChemicalCatalogue(wxWindow* parent, int game) {
  wxFileDialog dialog(parent, wxS("Import Chemical Names from Catalogue"), wxString(), wxString(),
                      MakeCaseInsensitiveWildcard(kFileTypes), wxFD_OPEN | wxFD_FILE_MUST_EXIST);
  if (dialog.ShowModal() != wxID_OK) return;
  const auto fail = [&](const wxString& text) { Show(parent, wxICON_ERROR, wxS("Import Error"), text); };

  std::vector<CatalogueEntry> entries;
  std::string error;
  const auto text = ReadText(FromWx(dialog.GetPath()));
  // The same error string is filled here or by the parser. The test below stops at a missing text,
  // so the parser never gets one.
  if (!text) error = "Couldn't open catalogue file \"" + FromWx(ReadablePath(dialog.GetPath())) + "\"";
  if (!text || !ParseCatalogue(*text, entries, error))
    return fail(wxString::Format(wxS("Failed to parse catalogue file:\n\n%s"), ToWx(error)));
  const CatalogueEntry* entry = FindCatalogueEntry(entries, kChemicalNamesArray);
  if (!entry || !entry->isArray) return fail(wxS("The catalogue file has no \"chemical_names\" array."));

  // This number is just for the messages. An array of 300 strings is announced as 256, one of 90
  // as 90.
  const int count = static_cast<int>(std::min<std::size_t>(entry->strings.size(), 256));
  const wxString question = wxString::Format(
      wxS("Import %d chemical names from catalogue?\n\nThis will replace current chemical names."), count);
  if (wxMessageBox(question, wxS("Confirm Import"), wxYES_NO | wxICON_QUESTION, parent) != wxYES) return;
  // Nothing has been changed up to here, so a No above leaves the names alone.
  std::vector<NameSlot> slots = GetNameSlots(game, NameFile::Chemicals);
  const std::vector<std::string> names = GetChemicalNamesFromCatalogue(*entry);
  // A slot takes the string at its own number, not at its place in the list, so gaps or another
  // order among the slots don't shift the names.
  for (NameSlot& slot : slots) slot.name = names[slot.number];
  SetNameSlots(game, NameFile::Chemicals, std::move(slots));
  Show(parent, wxICON_INFORMATION, wxS("Import Complete"),
       wxString::Format(wxS("Successfully imported %d chemical names from catalogue."), count));
}

void ExportChemicalCatalogue(wxWindow* parent, int game) {
  const auto fail = [&](const wxString& text) { Show(parent, wxICON_ERROR, wxS("Export Error"), text); };
  // The template is looked up among the files of game 3, whichever game the names come from.
  const std::string templatePath = ModelSettings::Get().FindGameDataFile(3, "ChemicalNames.catalogue");
  const auto text = ReadText(templatePath);
  if (!text) return fail(wxS("Couldn't read the chemical catalogue template:\n") + ToWx(templatePath));
  std::vector<std::string> names;
  for (NameSlot& slot : GetNameSlots(game, NameFile::Chemicals)) names.push_back(std::move(slot.name));
  std::string catalogue, error;
  // Built before the file dialog opens, so the user isn't asked for a path when the template is of
  // no use.
  if (!BuildChemicalCatalogue(*text, names, catalogue, error))
    return fail(wxString::Format(wxS("The chemical catalogue template can't be used:\n%s\n\n%s"),
                                 ToWx(templatePath), ToWx(error)));

  wxFileDialog dialog(parent, wxS("Export Chemical Names as Catalogue"), wxString(),
                      wxS("ChemicalNames.catalogue"), MakeCaseInsensitiveWildcard(kFileTypes),
                      wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
  if (dialog.ShowModal() != wxID_OK) return;
  const wxString path = ReadablePath(dialog.GetPath());
  if (!WriteFileAtomicallyQuiet(FromWx(dialog.GetPath()), Bytes(catalogue.begin(), catalogue.end())))
    return fail(wxS("Couldn't write the catalogue file:\n") + path);
  Show(parent, wxICON_INFORMATION, wxS("Export Complete"),
       wxS("Successfully exported chemical names to:\n") + path);
}
