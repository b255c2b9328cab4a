#pragma once
#include <compare>
#include <cstddef>
#include <functional>

#include "game/world/MapView.h"

// Where the creatures and eggs of a map stand.

constexpr int kMarkerRadius = 6;
constexpr int kMarkerReach = kMarkerRadius + 3;  // with its outline

// A part of a window.
struct MapRect {
  int x = 0;
  int y = 0;
  int width = 0;
  int height = 0;

  bool IsEmpty() const { return width <= 0 || height <= 0; }
  bool operator==(const MapRect&) const = default;
};

// As large as fits, in the middle.
MapRect FitPicture(int width, int height, const MapRect& area);

// What has no place in the world stands in rows, inside the frame of a picture if there is one.
MapPoint GetGridPosition(const MapRect& area, bool hasPicture, std::size_t index);

// The marker at a point, the last one of several that are as near; -1 for none.
int FindMarkerAt(MapPoint point, std::size_t count, const std::function<MapPoint(std::size_t)>& getPosition);

struct MarkerColour {
  unsigned char red;
  unsigned char green;
  unsigned char blue;

  auto operator<=>(const MarkerColour&) const = default;
};
MarkerColour GetGenusColour(int genus);
