#pragma once
#include <wx/popupwin.h>
#include <wx/scrolwin.h>

#include <functional>
#include <string>
#include <vector>

#include "game/world/WorldSnapshot.h"
#include "ui/game/MetaroomTileImages.h"

class wxGraphicsContext;

// A row of tiles to choose a metaroom from, with the mouse or the arrow keys.
class WorldMapStrip : public wxScrolledCanvas {
 public:
  using Select = std::function<void(int metaroom)>;
  WorldMapStrip(wxWindow* parent, Select select);

  void ShowMetarooms(const WorldSnapshot& world);
  void SetSelected(int metaroom);  // and scrolls it into view

 private:
  class Hint;  // the label of a tile, below it
  struct Tile {
    MetaroomTile content;
    MetaroomTileImages::Tile images;
    wxRect place;  // on the whole strip
  };

  wxRect GetRow() const;
  int FindTile(const wxPoint& point) const;
  void Choose(int tile);
  void ScrollTo(const wxRect& place);
  void ShowHint(int tile);
  void HideHint();
  void OnPaint(wxPaintEvent& event);
  void DrawTile(wxGraphicsContext& gc, const Tile& tile, const wxRect& row) const;
  void OnKey(wxKeyEvent& event);

  const Select m_select;
  MetaroomTileImages m_images;
  std::vector<Tile> m_tiles;
  int m_selected = kOffMap;
  int m_current = -1;  // the tile that the arrow keys start from; a metaroom may have several
  int m_hovered = -1;
  Hint* m_hint = nullptr;
};
