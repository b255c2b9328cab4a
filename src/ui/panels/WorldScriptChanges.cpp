/*
 * Changes egg scripts in the running world after asking the user. Both public functions read the
 * current scripts through `run`, work out the new text, ask once, and write with
 * ReplaceWorldScript, which also gets the old text and the folder for replaced scripts. They
 * differ in how they take failure: OfferVariantChoice reports it and goes on with the next script,
 * while EnsureCotObeysEggs stops and returns false, so its caller can tell whether the cot is
 * ready.
 */
#include "ui/panels/WorldScriptChanges.h"

#include <wx/msgdlg.h>

#include <algorithm>
#include <vector>

#include "game/caos/CotScripts.h"
#include "game/caos/WorldScripts.h"
#include "ui/widgets/ToWx.h"
#include "utils/DataDirectoryManager.h"

namespace {

// XDG_STATE_HOME is the variable for the user's state folder, and .local/state is its usual
// default.
std::string GetKeepFolder() {
  return DataDirectoryManager::GetXdgAppDir("XDG_STATE_HOME", ".local/state") + "/Replaced Scripts";
}

void ShowError(wxWindow* parent, const wxString& message) {
  wxMessageBox(message, wxS("Error"), wxOK | wxICON_ERROR, parent);
}

bool Ask(wxWindow* parent, const wxString& question, const wxString& caption) {
  return wxMessageBox(question, caption, wxYES_NO | wxICON_QUESTION, parent) == wxYES;
}

// The numbers are family, genus, species and event, as in "scrp 3 4 0 1000". The question in
// OfferVariantChoice spells out the same three scripts, so a change here needs one there.
constexpr struct {
  ScriptNumber number;
  const wchar_t* label;
} kEggScripts[] = {{{3, 4, 0, 1000}, L"incubator hatching"},
                   {{3, 4, 1, 9}, L"norn egg timer"},
                   {{3, 4, 0, 9}, L"grendel/ettin egg timer"}};

// Each script comes with its own test and its own patch, because the two need different changes.
// The question in EnsureCotObeysEggs names both numbers as well.
constexpr struct {
  ScriptNumber number;
  bool (*isPatched)(std::string_view source);
  std::optional<std::string> (*patch)(std::string_view source);
} kCotScripts[] = {{{2, 14, 6, 5}, IsEggDropScriptPatched, PatchEggDropScript},
                   {{2, 3, 11, 256}, IsHatchScriptPatched, PatchHatchScript}};

}  // namespace

void OfferVariantChoice(wxWindow* parent, const ScriptRunner& run) {
  // AddVariantChoice gives no value when it has nothing to change in a text. If that holds for all
  // three scripts, the user isn't asked.
  const auto needsChange = [&](const auto& script) {
    return AddVariantChoice(ReadWorldScript(run, script.number).reply).has_value();
  };
  if (std::ranges::none_of(kEggScripts, needsChange)) return;
  if (!Ask(parent,
           wxS("Orvane needs to modify the egg hatching scripts to support variant selection.\n\nThis will "
               "modify "
               "the following scripts:\n- scrp 3 4 0 1000 (incubator hatching)\n- scrp 3 4 1 9 (norn egg "
               "timer)\n"
               "- scrp 3 4 0 9 (grendel/ettin egg timer)\n\nThe scripts will be modified to use a named "
               "variable "
               "for the variant instead of hardcoded 0.\n\nDo you want to proceed?"),
           wxS("Modify Egg Scripts?")))
    return;
  for (const auto& script : kEggScripts) {
    // Reads each script again instead of reusing the text from before the question, since the
    // world may have changed while the dialog was open.
    const ExecuteResult source = ReadWorldScript(run, script.number);
    if (!source.ok || source.reply.empty()) {
      ShowError(parent, wxString::Format(wxS("Could not read %s script %s"), script.label,
                                         ToWx(ToText(script.number))));
      continue;
    }
    const auto changed = AddVariantChoice(source.reply);
    // The question appears as soon as one script needs the change, so the others may have nothing
    // to do here.
    if (!changed) continue;
    const ExecuteResult result =
        ReplaceWorldScript(run, script.number, source.reply, *changed, GetKeepFolder());
    if (!result.ok)
      ShowError(parent,
                wxString::Format(wxS("Failed to modify %s script: %s"), script.label, ToWx(result.error)));
  }
}

// Works in two passes. The first collects the changes and writes nothing, so if one script can't
// be patched, the other isn't touched either. The second writes them after the user agrees. No
// counts as failure, because the cot then still decides for itself.
bool EnsureCotObeysEggs(wxWindow* parent, const ScriptRunner& run) {
  struct Change {
    ScriptNumber number;
    std::string oldBody;
    std::string newBody;
  };
  std::vector<Change> changes;
  for (const auto& script : kCotScripts) {
    const ExecuteResult source = ReadWorldScript(run, script.number);
    if (source.ok && script.isPatched(source.reply)) continue;
    // A script that couldn't be read and one that `patch` doesn't accept end the same way, with no
    // value and one common message.
    const auto patched = source.ok ? script.patch(source.reply) : std::nullopt;
    if (!patched) {
      ShowError(parent,
                wxS("This world's cot scripts are not the ones Orvane can patch, so the cot will pick this "
                    "egg's sex and variant."));
      return false;
    }
    changes.push_back({script.number, source.reply, *patched});
  }
  // Both scripts were patched already, so the function succeeds without a question.
  if (changes.empty()) return true;
  if (!Ask(parent,
           wxS("This game hatches eggs on the nestery cot, which picks each baby's sex and variant itself. "
               "To use "
               "the Sex and Variant you chose, Orvane needs to patch two of the cot's scripts in this "
               "world:\n- "
               "scrp 2 14 6 5 (egg dropped on the cot)\n- scrp 2 3 11 256 (cot hatching)\n\nThe change is "
               "saved "
               "with the world.\n\nPatch the cot?"),
           wxS("Patch the Cot?")))
    return false;
  for (const Change& change : changes) {
    const ExecuteResult result =
        ReplaceWorldScript(run, change.number, change.oldBody, change.newBody, GetKeepFolder());
    if (result.ok) continue;
    ShowError(parent, wxString::Format(wxS("Failed to patch the cot script %s: %s"),
                                       ToWx(ToText(change.number)), ToWx(result.error)));
    // A script replaced earlier in this loop stays replaced. The next call skips it if isPatched
    // recognises it, and then tries the remaining one.
    return false;
  }
  return true;
}
