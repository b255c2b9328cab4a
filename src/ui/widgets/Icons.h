#pragma once
#include <wx/bitmap.h>
#include <wx/bmpbndl.h>
#include <wx/iconbndl.h>
#include <wx/image.h>

#include <string_view>

// An icon of data/icons by its name ("organ_icon"), sharp at every scale; invalid for an unknown name.
wxBitmapBundle LoadIconBundle(std::string_view name);

// The same as an image 16 pixels wide.
wxImage LoadEmbeddedImage(std::string_view name);

// The icon that a file name like "Organ.svg" stands for, `size` pixels wide; a plain drawing when there is
// none.
wxBitmap LoadIconBitmap(const wxString& fileName, int size);

// The program's icon for windows and the task bar.
wxIconBundle LoadApplicationIcons();
