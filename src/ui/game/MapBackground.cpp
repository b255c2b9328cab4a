/*
 * Keeps a scaled part of the world's picture as a bitmap and shifts it while the view moves. Draw
 * compares the view with m_place, which tells what the bitmap was rendered for, and calls Render
 * only if it doesn't fit. Render sets m_place before RenderArea, which measures from it. Rendering
 * needs at least one level, so HasPicture must be true before Draw.
 */
#include "ui/game/MapBackground.h"

#include <wx/dc.h>
#include <wx/dcmemory.h>
#include <wx/image.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMargin = 256;

// Worlds may claim any size.
int Floor(double value) {
  return static_cast<int>(std::floor(std::clamp(value, -1e9, 1e9)));
}
int Ceil(double value) {
  return static_cast<int>(std::ceil(std::clamp(value, -1e9, 1e9)));
}

// The smallest one that has a pixel for each of the window's.
const RgbImageBuffer& ChooseLevel(const std::vector<RgbImageBuffer>& levels, double scale) {
  // Levels must go from large to small. With widths 4000, 2000 and 1000 and a scale of 0.4, 2000
  // is taken: its ratio 0.5 still reaches the scale, 0.25 doesn't.
  std::size_t level = 0;
  while (level + 1 < levels.size() &&
         static_cast<double>(levels[level + 1].width) / levels.front().width >= scale)
    ++level;
  return levels[level];
}

// A part of a picture that is continued on its other side, where the world wraps.
wxImage CopyBlock(const RgbImageBuffer& source, int usableWidth, int column, int row, int width, int height) {
  wxImage block(width, height, false);
  unsigned char* target = block.GetData();
  // Folds negative columns too: with usableWidth 100, column -30 and width 50, a row takes pixels
  // 70 to 99, then 0 to 19.
  const int start = (column % usableWidth + usableWidth) % usableWidth;
  for (int y = 0; y < height; ++y) {
    for (int copied = 0, x = start; copied < width; x = 0) {
      const int count = std::min(width - copied, usableWidth - x);
      target = std::copy_n(source.GetPixel(x, row + y), 3 * count, target);
      copied += count;
    }
  }
  return block;
}

// As the screen wants it: made once, not in each frame.
wxBitmap ToScreenBitmap(const wxImage& image, double contentScale) {
  wxBitmap bitmap(image, wxBITMAP_SCREEN_DEPTH, contentScale);
  wxMemoryDC dc(bitmap);
  return bitmap;
}

}  // namespace

void MapBackground::SetLevels(PictureLevels levels) {
  // Without a bitmap IsUsable fails, so the next Draw renders from the new levels.
  m_bitmap = {};
  m_levels = std::move(levels);
}

MapPoint MapBackground::GetPosition(const MapView& view) const {
  double dx = m_place.originX - view.originX;
  // Takes the nearest way round: in a world 1000 wide, 940 becomes -60.
  if (view.world.wraps) dx = std::remainder(dx, view.world.width);
  return {RoundToScreen(dx * view.scale), RoundToScreen((m_place.originY - view.originY) * view.scale)};
}

bool MapBackground::IsUsable(const MapView& view, double contentScale) const {
  return m_bitmap.IsOk() && m_place.scale == view.scale && m_place.contentScale == contentScale &&
         m_place.viewWidth == view.viewWidth && m_place.viewHeight == view.viewHeight;
}

bool MapBackground::Holds(const MapView& view) const {
  const MapPoint at = GetPosition(view);
  // The rendered area exceeds the window by twice the margin. Its corner starts at -margin, which
  // leaves that much to move either way.
  return at.x <= 0 && -at.x <= 2 * m_place.marginX && at.y <= 0 && -at.y <= 2 * m_place.marginY;
}

bool MapBackground::Draw(wxDC& dc, const MapView& view, double contentScale, bool isSettled) {
  // A new zoom or window size gets the quicker render without margin. For a view of 800 by 600
  // that is just this area, and Draw gives true; once settled, the next Draw renders 1312 by 1112,
  // with margins of 256.
  if (!IsUsable(view, contentScale))
    Render(view, contentScale, false);
  else if (!m_place.coversWorld && (!Holds(view) || (isSettled && m_place.marginX + m_place.marginY == 0)))
    Render(view, contentScale, true);
  if (!m_bitmap.IsOk()) return false;
  const MapPoint at = GetPosition(view);
  dc.DrawBitmap(m_bitmap, at.x + m_offset.x, at.y + m_offset.y);
  return !m_place.coversWorld && m_place.marginX + m_place.marginY == 0;
}

void MapBackground::Render(const MapView& view, double contentScale, bool withMargin) {
  ++m_renderCount;
  const int marginX = withMargin ? std::min(view.viewWidth / 2, kMargin) : 0;
  const int marginY = withMargin ? std::min(view.viewHeight / 2, kMargin) : 0;
  m_place = {view.originX - marginX / view.scale,
             view.originY - marginY / view.scale,
             view.scale,
             contentScale,
             view.viewWidth,
             view.viewHeight,
             marginX,
             marginY,
             false};
  const int width = view.viewWidth + 2 * marginX;
  const int height = view.viewHeight + 2 * marginY;
  m_bitmap = RenderArea(view.world, width, height);

  const WorldRect& world = view.world;
  // Half a window pixel, lest rounding hide that the whole world is in the bitmap.
  const double slack = 0.5 / view.scale;
  m_place.coversWorld = !world.wraps && m_place.originX <= world.x + slack &&
                        m_place.originY <= world.y + slack &&
                        m_place.originX + width / view.scale >= world.x + world.width - slack &&
                        m_place.originY + height / view.scale >= world.y + world.height - slack;
}

wxBitmap MapBackground::RenderArea(const WorldRect& world, int width, int height) {
  const double contentScale = m_place.contentScale;
  const double deviceScale = m_place.scale * contentScale;
  const RgbImageBuffer& level = ChooseLevel(*m_levels, deviceScale);
  // Level pixels per world unit, which is one pixel of the first level.
  const double rx = static_cast<double>(level.width) / m_levels->front().width;
  const double ry = static_cast<double>(level.height) / m_levels->front().height;
  const int usableWidth = std::min(level.width, Ceil(world.width * rx));
  const int usableHeight = std::min(level.height, Ceil(world.height * ry));

  const double sx = (m_place.originX - world.x) * rx;
  const double sy = (m_place.originY - world.y) * ry;
  const auto limit = [](int value, int end) { return std::clamp(value, 0, end); };
  int column = Floor(sx);
  int endColumn = Ceil(sx + Ceil(contentScale * width) / deviceScale * rx) + 1;
  if (!world.wraps) {
    column = limit(column, usableWidth);
    endColumn = limit(endColumn, usableWidth);
  }
  const int row = limit(Floor(sy), usableHeight);
  const int endRow = limit(Ceil(sy + Ceil(contentScale * height) / deviceScale * ry) + 1, usableHeight);
  m_offset = {};
  if (endColumn <= column || endRow <= row) return {};

  const auto toDevice = [&](double pixels, double ratio) {
    return static_cast<int>(std::lround(pixels * deviceScale / ratio));
  };
  const wxImage block = CopyBlock(level, usableWidth, column, row, endColumn - column, endRow - row);
  // The block starts at a whole level pixel, so it must be shifted: with sx 10.6, column 10, rx 1,
  // deviceScale 4 and contentScale 2, the 0.6 pixels round to 2 device pixels and the offset is
  // -1. If the area begins left of a world that doesn't wrap, column is 0 and the offset turns
  // positive.
  m_offset = {static_cast<int>(std::lround(-toDevice(sx - column, rx) / contentScale)),
              static_cast<int>(std::lround(-toDevice(sy - row, ry) / contentScale))};
  return ToScreenBitmap(block.Scale(std::max(1, toDevice(endColumn - column, rx)),
                                    std::max(1, toDevice(endRow - row, ry)), wxIMAGE_QUALITY_BILINEAR),
                        contentScale);
}
