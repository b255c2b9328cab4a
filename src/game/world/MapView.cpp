/*
 * Keeps a window's view of a world as an origin in world pixels and a scale, and converts places
 * between the two. Resize, ShowWorld, CentreOn and ZoomAt change the fields first and leave it to
 * Clamp to bring scale and origin back into range. A scale of 0 means not yet set up: Clamp fits
 * and centres the world once both sizes are known, and until then WorldToScreen answers kNowhere.
 */
#include "game/world/MapView.h"

#include <algorithm>
#include <cmath>

namespace {

double WrapInto(double value, double size) {
  // fmod keeps the sign, so -10 in a size of 100 has to be lifted to 90.
  const double rest = std::fmod(value, size);
  return rest < 0 ? rest + size : rest;
}

// Centred where all of it can be seen.
double ClampOrigin(double origin, int start, int size, double visible) {
  if (size <= visible) return start - (visible - size) / 2;
  return std::min(start + size - visible, std::max<double>(start, origin));
}

}  // namespace

int RoundToScreen(double position) {
  constexpr double kFar = 1e8;
  // Limited before rounding, because a larger number might not fit an int.
  return static_cast<int>(std::lround(std::clamp(position, -kFar, kFar)));
}

double MapView::GetFitScale() const {
  if (viewWidth <= 0 || viewHeight <= 0 || world.width <= 0 || world.height <= 0) return 0;
  const double vertical = static_cast<double>(viewHeight) / world.height;
  const double horizontal = static_cast<double>(viewWidth) / world.width;
  // A world that wraps has to fill the window, so that no place in it is visible twice; any other
  // must fit in whole.
  return world.wraps ? std::max(vertical, horizontal) : std::min(vertical, horizontal);
}

void MapView::Clamp() {
  const double fit = GetFitScale();
  if (fit <= 0) return;
  const bool isFirst = scale <= 0;
  const bool isFit = isFirst || fitted || scale <= fit * (1 + 1e-9);  // rounding must not end it
  fitted = isFit;
  // A fit of 0.5 allows zooming up to 2, and a fit of 1.5 up to 3.
  scale = isFit ? fit : std::min(scale, std::max(2 * fit, 2.0));
  if (isFirst) {
    originX = world.x + (world.width - GetVisibleWidth()) / 2;
    originY = world.y + (world.height - GetVisibleHeight()) / 2;
  }
  originX = world.wraps ? world.x + WrapInto(originX - world.x, world.width)
                        : ClampOrigin(originX, world.x, world.width, GetVisibleWidth());
  originY = ClampOrigin(originY, world.y, world.height, GetVisibleHeight());
}

void MapView::Resize(int width, int height) {
  viewWidth = width;
  viewHeight = height;
  Clamp();
}

void MapView::ShowWorld(const WorldRect& shown) {
  // Makes Clamp fit and centre the new world; for the same one the user's view is kept.
  if (world != shown) scale = 0;
  world = shown;
  Clamp();
}

void MapView::CentreOn(double x, double y) {
  if (scale <= 0) return;
  originX = x - GetVisibleWidth() / 2;
  originY = y - GetVisibleHeight() / 2;
  Clamp();
}

void MapView::ZoomAt(MapPoint point, double steps) {
  const double fit = GetFitScale();
  if (fit <= 0 || scale <= 0) return;
  const double old = scale;
  scale = std::clamp(old * std::pow(1.2, steps), fit, std::max(2 * fit, 2.0));
  fitted = false;  // unless Clamp finds it so
  // The place under the point is origin + point / scale and must not change: at x = 100, going
  // from scale 1 to 2 moves the origin by 50.
  originX += point.x / old - point.x / scale;
  originY += point.y / old - point.y / scale;
  Clamp();
}

MapPoint MapView::WorldToScreen(int margin, double x, double y) const {
  if (scale <= 0) return kNowhere;
  double dx = x - originX;
  if (world.wraps && world.width > 0) {
    dx = WrapInto(dx, world.width);
    // In a world 1000 wide at scale 1, a marker at 995 with margin 10 moves to -5, where its right
    // edge still shows.
    if (margin > (world.width - dx) * scale) dx -= world.width;
  }
  return {RoundToScreen(dx * scale), RoundToScreen((y - originY) * scale)};
}
