/*
 * Looks up field descriptors and their labels in the gene field registry. Every lookup either
 * succeeds or ends in the same error message and exception, so callers need not check for a
 * missing field.
 */
#include "ui/dialogs/framework/FieldLabels.h"

#include <wx/msgdlg.h>

#include "model/fields/GeneFieldRegistry.h"
#include "ui/widgets/ToWx.h"

namespace {

// The message box blocks until the user closes it; only then does the exception carry the same
// text to the caller.
[[noreturn]] void ReportMissingField(std::string_view typeName, std::string_view fieldKey) {
  const wxString text =
      wxString::Format(wxS("Orvane could not display '%s' because its field definition is missing for '%s'."),
                       ToWx(fieldKey), ToWx(typeName));
  wxMessageBox(text, wxS("Gene Field Unavailable"), wxOK | wxICON_ERROR);
  throw MissingFieldError(FromWx(text));
}

wxString FindLabel(std::string_view typeName, std::string_view fieldKey,
                   std::string GeneFieldDescriptor::*label) {
  const GeneFieldRegistry& registry = GeneFieldRegistry::Instance();
  const GeneFieldDescriptor* field = registry.FindField(typeName, fieldKey);
  // An empty label counts as missing, just like an unknown field.
  if (!field || (field->*label).empty()) ReportMissingField(typeName, fieldKey);
  return ToWx(field->*label);
}

}  // namespace

wxString GetFieldLabel(std::string_view typeName, std::string_view fieldKey) {
  return FindLabel(typeName, fieldKey, &GeneFieldDescriptor::label);
}

wxString GetShortFieldLabel(std::string_view typeName, std::string_view fieldKey) {
  return FindLabel(typeName, fieldKey, &GeneFieldDescriptor::shortLabel);
}

const GeneFieldDescriptor& RequireField(std::string_view typeName, std::string_view fieldKey, int game) {
  const GeneFieldRegistry& registry = GeneFieldRegistry::Instance();
  const GeneFieldDescriptor* field = registry.FindFieldForGame(typeName, fieldKey, game);
  // Does not return, which makes the dereference below valid. Unlike the label lookups, this one
  // also fails when the field exists but not for the given game.
  if (!field) ReportMissingField(typeName, fieldKey);
  return *field;
}
