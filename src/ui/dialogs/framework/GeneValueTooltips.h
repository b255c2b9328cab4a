#pragma once
#include <wx/string.h>

#include <initializer_list>
#include <string_view>

class Gene;
class wxWindow;
struct FieldHelpEntry;

// Explanations of gene values, which the user can switch off all at once.
namespace GeneValueTooltips {

void Set(wxWindow* control, const wxString& text);
// The help of a field for the gene's game, or null without any; null controls are passed over.
const FieldHelpEntry* SetForField(std::initializer_list<wxWindow*> controls, const Gene* gene,
                                  std::string_view fieldKey);
void RefreshAll();  // after the preference changed

}  // namespace GeneValueTooltips
