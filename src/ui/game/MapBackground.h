#pragma once
#include <wx/bitmap.h>

#include "game/world/MapView.h"
#include "game/world/WorldBackgrounds.h"

class wxDC;

// The picture behind a map, as large as its window shows it. It is rendered with some margin, so that moving
// the map only moves the picture.
class MapBackground {
 public:
  void SetLevels(PictureLevels levels);
  bool HasPicture() const { return !m_levels->empty(); }

  // While the user zooms only what can be seen is rendered. Draw gives true when it left out the margin,
  // which it makes up for once the zoom `isSettled`.
  bool Draw(wxDC& dc, const MapView& view, double contentScale, bool isSettled);

  int GetRenderCount() const { return m_renderCount; }

 private:
  struct Place {  // of the rendered picture in the world and the window
    double originX = 0;
    double originY = 0;
    double scale = 0;
    double contentScale = 0;
    int viewWidth = 0;
    int viewHeight = 0;
    int marginX = 0;
    int marginY = 0;
    bool coversWorld = false;
  };

  bool IsUsable(const MapView& view, double contentScale) const;
  bool Holds(const MapView& view) const;
  MapPoint GetPosition(const MapView& view) const;
  void Render(const MapView& view, double contentScale, bool withMargin);
  wxBitmap RenderArea(const WorldRect& world, int width, int height);

  PictureLevels m_levels = std::make_shared<std::vector<RgbImageBuffer>>();
  wxBitmap m_bitmap;
  Place m_place;
  MapPoint m_offset;  // of the bitmap, whose pixels are no whole pixels of the world
  int m_renderCount = 0;
};
