/*
 * Keeps the help text of each control in one map, so that tooltips can be switched on and off
 * while editors are open. Setting a text stores it even when tooltips are off, and RefreshAll
 * later applies the preference to all stored controls. An entry leaves the map when its control is
 * destroyed, which keeps RefreshAll from using a dead pointer.
 */
#include "ui/dialogs/framework/GeneValueTooltips.h"

#include <wx/window.h>

#include <map>

#include "model/fields/GeneFieldRegistry.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ToWx.h"

namespace {

std::map<wxWindow*, wxString>& GetTexts() {
  static std::map<wxWindow*, wxString> texts;
  return texts;
}

void Show(wxWindow& control, const wxString& text) {
  if (Preferences::GetOptions().showGeneValueTooltips)
    control.SetToolTip(text);
  else
    control.UnsetToolTip();
}

}  // namespace

void GeneValueTooltips::Set(wxWindow* control, const wxString& text) {
  if (!control) return;
  const bool isNew = GetTexts().insert_or_assign(control, text).second;
  // A control that gets a new text already has its handler; binding again would pile them up.
  if (isNew)
    control->Bind(wxEVT_DESTROY, [control](wxWindowDestroyEvent& event) {
      // Destroy events of child windows also arrive here, and they must not remove the parent's
      // entry.
      if (event.GetEventObject() == control) GetTexts().erase(control);
      event.Skip();
    });
  Show(*control, text);
}

const FieldHelpEntry* GeneValueTooltips::SetForField(std::initializer_list<wxWindow*> controls,
                                                     const Gene* gene, std::string_view fieldKey) {
  const FieldHelpEntry* help = GeneFieldRegistry::Instance().FindHelpForGene(gene, fieldKey);
  if (!help) return nullptr;
  for (wxWindow* control : controls) Set(control, ToWx(help->text));
  return help;
}

void GeneValueTooltips::RefreshAll() {
  for (const auto& [control, text] : GetTexts()) Show(*control, text);
}
