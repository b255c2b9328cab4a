#pragma once
#include <initializer_list>

class EditorField;
class wxSizer;
class wxWindow;

// What the ends of a slider and the places between them mean, to stand below its row. `labelWidth` is that of
// a label to the left of the slider.
wxSizer* CreateSliderScale(wxWindow* parent, const EditorField& slider,
                           std::initializer_list<const wchar_t*> texts, int labelWidth = 0);
