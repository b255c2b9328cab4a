/*
 * Works out where markers and the picture go in a window, and which marker is under a point.
 * Positions are computed afresh from the area and an index, with nothing stored between calls.
 */
#include "game/world/MapMarkers.h"

#include <algorithm>

MapRect FitPicture(int width, int height, const MapRect& area) {
  if (area.IsEmpty() || width <= 0 || height <= 0) return {};
  // The tighter direction decides: a picture of 200 x 100 in an area of 100 x 100 gets scale 0.5,
  // is shown as 100 x 50 and starts 25 below the top.
  const double scale =
      std::min(static_cast<double>(area.height) / height, static_cast<double>(area.width) / width);
  // A very long, thin picture would otherwise round to a side of 0.
  const int shownWidth = std::max(1, static_cast<int>(width * scale));
  const int shownHeight = std::max(1, static_cast<int>(height * scale));
  return {area.x + (area.width - shownWidth) / 2, area.y + (area.height - shownHeight) / 2, shownWidth,
          shownHeight};
}

MapPoint GetGridPosition(const MapRect& area, bool hasPicture, std::size_t index) {
  constexpr int kPitch = 46;
  constexpr int kOffset = 18;
  const int left = hasPicture ? static_cast<int>(0.07 * area.width) : 0;
  const int right = hasPicture ? static_cast<int>(0.05 * area.width) : 0;
  const int top = hasPicture ? static_cast<int>(0.06 * area.height) : 0;
  const int usable = std::max(1, area.width - left - right);
  // At least one column, as the index is divided by it. A width of 256 without a picture gives
  // (256 - 18) / 46 = 5 columns, so index 5 starts the second row.
  const int columns = std::max(1, (usable - kOffset) / kPitch);
  const int number = static_cast<int>(index);
  const int first = kPitch / 2 + kOffset;
  return {area.x + left + first + number % columns * kPitch,
          area.y + top + first + number / columns * kPitch};
}

int FindMarkerAt(MapPoint point, std::size_t count, const std::function<MapPoint(std::size_t)>& getPosition) {
  long nearest = 100;  // ten pixels
  int found = -1;
  for (std::size_t i = 0; i < count; ++i) {
    const MapPoint position = getPosition(i);
    const long dx = static_cast<long>(position.x) - point.x;
    const long dy = static_cast<long>(position.y) - point.y;
    const long distance = dx * dx + dy * dy;
    // Distances stay squared, hence 100 for ten pixels. An equal distance goes on to replace the
    // earlier find, so the later marker wins.
    if (distance > nearest) continue;
    nearest = distance;
    found = static_cast<int>(i);
  }
  return found;
}

MarkerColour GetGenusColour(int genus) {
  constexpr MarkerColour kColours[] = {{80, 200, 90}, {210, 70, 70}, {200, 170, 90}};
  return genus >= 1 && genus <= 3 ? kColours[genus - 1] : MarkerColour{150, 150, 160};
}
