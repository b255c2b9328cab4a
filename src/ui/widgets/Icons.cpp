/*
 * Looks up SVG drawings by name in the compiled-in table and renders them at the sizes that
 * callers need. The bitmap, image and application icon functions all go through the same lookup,
 * which answers an unknown name with an invalid bundle. What follows differs: the image function
 * logs and returns an invalid image, and the bitmap function draws a coloured substitute.
 */
#include "ui/widgets/Icons.h"

#include <wx/dcmemory.h>
#include <wx/log.h>

#include <algorithm>
#include <array>

#include "ui/widgets/IconSources.h"
#include "ui/widgets/ToWx.h"

namespace {

struct IconWord {
  const wchar_t* word;
  std::string_view name;
  std::array<unsigned char, 3> ground;  // of the drawing that stands in for a missing icon
};
// The search takes the first row whose word occurs in the file name, with case counting, and
// dereferences the result without a check. The table therefore needs a row that matches whatever
// name comes, and that row has to stay last.
constexpr IconWord kWords[] = {
    {L"Organ", "organ_icon", {255, 200, 200}},
    {L"Emitter", "emitter_icon", {200, 255, 200}},
    {L"Receptor", "receptor_icon", {200, 200, 255}},
    {L"Reaction", "reaction_icon", {255, 255, 200}},
    {L"", "", {220, 220, 220}},
};

wxBitmap DrawSubstitute(const wxColour& ground, int size) {
  wxBitmap bitmap(size, size);
  wxMemoryDC dc(bitmap);
  dc.SetBackground(wxBrush(ground));
  dc.Clear();
  dc.SetPen(wxPen(wxColour(100, 100, 100)));
  dc.DrawRectangle(1, 1, size - 2, size - 2);
  dc.SetBrush(wxBrush(wxColour(50, 50, 50)));
  // Halves and quarters are whole numbers: size 16 gives an ellipse 8 wide that starts at 4.
  dc.DrawEllipse(size / 2 - size / 4, size / 2 - size / 4, size / 4 * 2, size / 4 * 2);
  return bitmap;
}

}  // namespace

wxBitmapBundle LoadIconBundle(std::string_view name) {
  const auto sources = GetIconSources();
  const auto found = std::ranges::find(sources, name, &IconSource::name);
  if (found == sources.end()) return {};
  return wxBitmapBundle::FromSVG(found->svg, wxSize(16, 16));
}

wxImage LoadEmbeddedImage(std::string_view name) {
  const wxBitmapBundle icon = LoadIconBundle(name);
  if (icon.IsOk()) return icon.GetBitmap(wxSize(16, 16)).ConvertToImage();
  wxLogDebug(L"Embedded resource '%s' not found", ToWx(name));
  return {};
}

wxBitmap LoadIconBitmap(const wxString& fileName, int size) {
  const IconWord& word =
      *std::ranges::find_if(kWords, [&](const IconWord& row) { return fileName.Contains(row.word); });
  const wxBitmapBundle icon = LoadIconBundle(word.name);
  if (icon.IsOk()) {
    // A size of 0 or less asks for the bundle's default size.
    wxBitmap bitmap = icon.GetBitmap(size > 0 ? wxSize(size, size) : wxDefaultSize);
    bitmap.SetScaleFactor(1);  // else a larger one is drawn as small as the smallest
    return bitmap;
  }
  // A bitmap needs at least one pixel, so sizes below 1 are raised.
  return DrawSubstitute(wxColour(word.ground[0], word.ground[1], word.ground[2]), std::max(size, 1));
}

wxIconBundle LoadApplicationIcons() {
  const wxBitmapBundle drawing = LoadIconBundle("Orvane");
  wxIconBundle icons;
  for (const int size : {16, 32, 48, 64, 128}) {
    wxIcon icon;
    icon.CopyFromBitmap(drawing.GetBitmap(wxSize(size, size)));
    icons.AddIcon(icon);
  }
  return icons;
}
