/*
 * Draws a whole world scaled into a low band, with dots for creatures and a frame for the part
 * given by ShowFrameOf. ShowWorld and size events first set the height that suits the world, then
 * rebuild the bitmap and m_area, the rectangle of the picture. Painting converts world places to
 * pixels through m_area, and GoTo converts clicks and drags back through it, so it must be up to
 * date before either.
 */
#include "ui/game/WorldMapOverview.h"

#include <wx/dcbuffer.h>
#include <wx/dcclient.h>
#include <wx/image.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr int kBorder = 4;
constexpr int kMinimumHeight = 60;
constexpr int kMaximumHeight = 180;

}  // namespace

WorldMapOverview::WorldMapOverview(wxWindow* parent, Go go) : m_go(std::move(go)) {
  SetBackgroundStyle(wxBG_STYLE_PAINT);
  Create(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE | wxBORDER_SUNKEN);
  SetCursor(wxCursor(wxCURSOR_HAND));
  SetSizeHints(-1, kMinimumHeight, -1, kMinimumHeight);
  DisableFocusFromKeyboard();

  Bind(wxEVT_PAINT, &WorldMapOverview::OnPaint, this);
  Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    event.Skip();
    UpdateHeight();
    RebuildBitmap();
  });
  Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
    event.Skip();
    // An empty area would make GoTo divide by zero, and a second capture is not allowed.
    if (m_area.IsEmpty() || HasCapture()) return;
    m_isDragging = true;
    CaptureMouse();
    GoTo(event.GetPosition());
  });
  Bind(wxEVT_MOTION, [this](wxMouseEvent& event) {
    event.Skip();
    if (m_isDragging && !m_area.IsEmpty()) GoTo(event.GetPosition());
  });
  Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) {
    event.Skip();
    // The flag is cleared before the release, so a later button release finds no drag to end.
    if (std::exchange(m_isDragging, false) && HasCapture()) ReleaseMouse();
  });
  Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { m_isDragging = false; });
}

void WorldMapOverview::ShowWorld(const WorldSnapshot& world, PictureLevels levels) {
  m_levels = std::move(levels);
  m_worldWidth = world.width;
  m_worldHeight = world.height;
  m_items = world.creatures;
  UpdateHeight();
  RebuildBitmap();
}

void WorldMapOverview::ShowFrameOf(const MapView& view) {
  m_view = view;
  Refresh();
}

// While the mouse is captured the point may lie outside the picture. Sideways it goes round the
// world: in a world 8000 wide shown 400 wide, 10 pixels left of the picture is -200, which becomes
// 7800. Vertically it stops at the edge.
void WorldMapOverview::GoTo(const wxPoint& point) {
  const double x = static_cast<double>(point.x - m_area.x) * m_worldWidth / m_area.width;
  const double y = static_cast<double>(point.y - m_area.y) * m_worldHeight / m_area.height;
  const double rest = std::fmod(x, m_worldWidth);
  m_go(rest < 0 ? rest + m_worldWidth : rest, std::clamp<double>(y, 0, m_worldHeight));
}

void WorldMapOverview::UpdateHeight() {
  const int width = GetClientSize().x;
  if (m_worldWidth < 1 || m_worldHeight < 1 || width < 1) return;
  // The height follows the proportions of the world: a client width of 408 leaves 400, so a world
  // of 8000 by 1200 needs 60, plus the borders, within the two limits.
  const double picture = static_cast<double>(width - 2 * kBorder) * m_worldHeight / m_worldWidth;
  const int frame = GetSize().y - GetClientSize().y + 2 * kBorder;
  const int height =
      static_cast<int>(std::lround(std::clamp<double>(picture + frame, kMinimumHeight, kMaximumHeight)));
  // Setting the hints leads to a new layout and size event, so an unchanged height must end the
  // chain here.
  if (height == GetMinHeight()) return;
  SetSizeHints(-1, height, -1, height);
  // Put off until the current event is done, as this can run inside a size event of that same
  // layout.
  GetParent()->CallAfter([parent = GetParent()] { parent->Layout(); });
}

void WorldMapOverview::RebuildBitmap() {
  const wxSize size = GetClientSize();
  m_bitmap = {};
  m_area =
      FitPicture(m_worldWidth, m_worldHeight, {kBorder, kBorder, size.x - 2 * kBorder, size.y - 2 * kBorder});
  Refresh();
  if (m_area.IsEmpty() || m_levels->empty()) return;
  const double scale = static_cast<double>(m_area.width) / m_worldWidth;
  // Takes the smallest level that need not be enlarged. With widths of 8000, 4000, 2000 and 500
  // and a scale of 0.125, the ratios are 0.5, 0.25 and 0.0625, so it stops at 2000.
  std::size_t level = 0;
  while (level + 1 < m_levels->size() &&
         static_cast<double>((*m_levels)[level + 1].width) / m_levels->front().width >= scale)
    ++level;
  const RgbImageBuffer& source = (*m_levels)[level];
  // The image borrows the pixels without copying or freeing them, and Scale only reads them, so
  // the const_cast changes nothing.
  const wxImage image(source.width, source.height, const_cast<std::uint8_t*>(source.pixels.data()), true);
  m_bitmap = wxBitmap(image.Scale(m_area.width, m_area.height, wxIMAGE_QUALITY_BILINEAR));
}

void WorldMapOverview::OnPaint(wxPaintEvent&) {
  wxAutoBufferedPaintDC dc(this);
  dc.SetBackground(wxBrush(wxColour(55, 55, 62)));
  dc.Clear();
  if (m_area.IsEmpty()) return;
  const wxRect area(m_area.x, m_area.y, m_area.width, m_area.height);
  if (m_bitmap.IsOk()) {
    dc.DrawBitmap(m_bitmap, area.GetPosition());
  } else {
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(wxBrush(wxColour(70, 70, 78)));
    dc.DrawRectangle(area);
  }

  const double sx = static_cast<double>(area.width) / m_worldWidth;
  const double sy = static_cast<double>(area.height) / m_worldHeight;
  const auto toX = [&](double x) { return area.x + static_cast<int>(sx * x); };
  const auto toY = [&](double y) { return area.y + static_cast<int>(sy * y); };
  dc.SetPen(*wxWHITE_PEN);
  for (const CreatureInfo& item : m_items) {
    if (!item.onMap) continue;
    const MarkerColour colour = GetGenusColour(item.genus);
    dc.SetBrush(wxBrush(wxColour(colour.red, colour.green, colour.blue)));
    dc.DrawEllipse(toX(item.x) - 3, toY(item.y) - 3, 6, 6);
  }

  const double width = m_view.GetVisibleWidth();
  const double height = m_view.GetVisibleHeight();
  if (width <= 0 || height <= 0) return;
  const wxDCClipper clip(dc, area);
  dc.SetBrush(*wxTRANSPARENT_BRUSH);
  dc.SetPen(wxPen(wxColour(255, 215, 80), 2));
  const wxRect frame(toX(m_view.originX), toY(m_view.originY), std::max(2, static_cast<int>(sx * width)),
                     std::max(2, static_cast<int>(sy * height)));
  dc.DrawRectangle(frame);
  // With a world 8000 wide, a view from 7500 to 8500 also shows 0 to 500. The same frame one
  // picture width to the left gives that part, and the clipping hides the rest of both.
  if (m_view.originX + width > m_worldWidth)  // goes on at the other end
    dc.DrawRectangle(wxRect(frame.GetPosition() - wxPoint(area.width, 0), frame.GetSize()));
}
