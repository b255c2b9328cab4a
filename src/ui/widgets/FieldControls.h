#pragma once
#include <wx/arrstr.h>
#include <wx/string.h>

#include "model/fields/GeneFieldDescriptor.h"

class Gene;
class wxWindow;

// Between one field of a gene and the control that shows it. What goes wrong is written to the standard
// output; gene and control then keep what they had.

// What the user sees in a control: its text, or the number of its position, entry or state.
struct ShownValue {
  int number = 0;
  wxString text;
  bool operator==(const ShownValue&) const = default;
};
ShownValue ReadShownValue(const wxWindow* control);

// Shows the gene's value. Does nothing without control, gene or getter.
void UpdateControlFromGene(wxWindow* control, const GeneFieldDescriptor& field, const Gene* gene);
// Stores the control's value. Does nothing for a read-only field.
void SaveControlToGene(wxWindow* control, const GeneFieldDescriptor& field, Gene* gene);

// The control for a field, with the gene's value; null for fields that editors build themselves. `chemicals`
// as in CreateFastChemicalComboBox. The caller sets the value tooltip.
wxWindow* CreateFieldControl(wxWindow* parent, const GeneFieldDescriptor& field, const Gene* gene,
                             const wxArrayString* chemicals = nullptr);
// The list of a field to choose from, with nothing selected.
wxWindow* CreateFieldChoice(wxWindow* parent, const GeneFieldDescriptor& field, const Gene* gene,
                            const wxArrayString* chemicals = nullptr);

// "Lobe:" for "Lobe" and "Lobe:"; an empty text stays empty.
wxString LabelWithColon(const wxString& text);
