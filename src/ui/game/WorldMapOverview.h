#pragma once
#include <wx/bitmap.h>
#include <wx/window.h>

#include <functional>
#include <vector>

#include "game/world/MapMarkers.h"
#include "game/world/WorldBackgrounds.h"
#include "game/world/WorldSnapshot.h"

// A whole world of Creatures 1 or 2 in a band, with a frame around what the map shows.
class WorldMapOverview : public wxWindow {
 public:
  // Called with a place in the world that the map should show.
  using Go = std::function<void(double x, double y)>;
  WorldMapOverview(wxWindow* parent, Go go);

  void ShowWorld(const WorldSnapshot& world, PictureLevels levels);  // of no size for none
  void ShowFrameOf(const MapView& view);

 private:
  void UpdateHeight();
  void RebuildBitmap();
  void GoTo(const wxPoint& point);
  void OnPaint(wxPaintEvent& event);

  const Go m_go;
  PictureLevels m_levels = std::make_shared<std::vector<RgbImageBuffer>>();
  int m_worldWidth = 0;
  int m_worldHeight = 0;
  std::vector<CreatureInfo> m_items;
  MapView m_view;
  MapRect m_area;  // of the picture
  wxBitmap m_bitmap;
  bool m_isDragging = false;
};
