#pragma once

// A part of a world, in its own pixels.
struct WorldRect {
  int x = 0;
  int y = 0;
  int width = 0;
  int height = 0;
  bool wraps = false;  // from right to left, as the worlds of Creatures 1 and 2 do

  bool operator==(const WorldRect&) const = default;
};

struct MapPoint {
  int x = 0;
  int y = 0;

  bool operator==(const MapPoint&) const = default;
};
constexpr MapPoint kNowhere = {-1000, -1000};

// What a window of some size shows of a world.
struct MapView {
  WorldRect world;
  int viewWidth = 0;
  int viewHeight = 0;
  double originX = 0;  // the place at the window's top left corner
  double originY = 0;
  double scale = 0;     // window pixels for each pixel of the world; 0 until it is first shown
  bool fitted = false;  // the whole world is shown, also when the window changes its size

  double GetVisibleWidth() const { return scale > 0 ? viewWidth / scale : 0; }
  double GetVisibleHeight() const { return scale > 0 ? viewHeight / scale : 0; }

  // Keeps the view inside the world, and the scale between the whole world and twice that or two pixels for
  // one.
  void Clamp();
  void Resize(int width, int height);
  void ShowWorld(const WorldRect& shown);  // fits another one than before
  void CentreOn(double x, double y);
  void ZoomAt(MapPoint point, double steps);  // which stays where it is

  // Near the seam of a world that wraps a point may stand left or right of the window; `margin` is how far
  // left of it something can still be seen.
  MapPoint WorldToScreen(int margin, double x, double y) const;

 private:
  double GetFitScale() const;  // 0 without a size
};

// Rounded, and no farther away than a window can draw.
int RoundToScreen(double position);
