/*
 * Lays out a row of texts below a slider, spread from its left end to its right end.
 */
#include "ui/dialogs/framework/SliderScale.h"

#include <wx/sizer.h>
#include <wx/stattext.h>

#include "ui/dialogs/framework/EditorField.h"

wxSizer* CreateSliderScale(wxWindow* parent, const EditorField& slider,
                           std::initializer_list<const wchar_t*> texts, int labelWidth) {
  auto* scale = new wxBoxSizer(wxHORIZONTAL);
  if (labelWidth > 0) scale->AddSpacer(parent->FromDIP(labelWidth + 10));
  for (const wchar_t* text : texts) {
    // Stretching space goes between texts only, so the outer ones stand at the ends.
    if (text != *texts.begin()) scale->AddStretchSpacer();
    scale->Add(new wxStaticText(parent, wxID_ANY, text));
  }
  // Leaves out the width of the slider's number box, so that the last text ends below the slider.
  scale->AddSpacer(slider.GetTextBox()->GetSize().x + parent->FromDIP(4));
  return scale;
}
