/*
 * Draws a part of a world, rows on a picture or a plain text, with markers on top, and turns mouse
 * input into moving, zooming and calls of the owner's actions. ShowText, ShowArea and ShowInRows
 * start with Reset, which sets the mode and the items that painting and hit tests then read. Both
 * take places from GetMarkerPosition, so a marker is clicked where it is drawn. Dragging, zooming,
 * resizing and centring end in ViewChanged, which repaints and tells the owner.
 */
#include "ui/game/WorldMapCanvas.h"

#include <wx/dcbuffer.h>
#include <wx/dcclient.h>
#include <wx/graphics.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "game/world/CreatureTexts.h"
#include "ui/widgets/ToWx.h"

namespace {

const wxColour kBackground(40, 40, 46);
constexpr int kRefineMilliseconds = 200;

MapPoint ToMapPoint(const wxPoint& point) {
  return {point.x, point.y};
}
wxPoint ToWxPoint(const MapPoint& point) {
  return {point.x, point.y};
}

// The image is in physical pixels, rounded up so that nothing is cut off: a reach of 9 at scale
// 1.25 would give ceil(22.5) = 23 pixels a side.
wxBitmap MakeMarker(const CreatureInfo& item, bool isHovered, bool isHighlighted, double scale) {
  const int size = static_cast<int>(std::ceil(2 * kMarkerReach * scale));
  wxImage image(size, size);
  image.InitAlpha();
  // InitAlpha leaves a new image opaque. Without this the marker would sit on a black square.
  std::fill_n(image.GetAlpha(), size * size, static_cast<unsigned char>(0));
  const std::unique_ptr<wxGraphicsContext> gc(wxGraphicsContext::Create(image));
  const MarkerColour colour = GetGenusColour(item.genus);
  const wxColour fill(colour.red, colour.green, colour.blue);
  const bool isPlain = !isHovered && !isHighlighted;
  // From here on sizes are in logical units, whatever the scale of the display.
  gc->Scale(scale, scale);
  gc->SetBrush(wxBrush(isPlain ? fill : fill.ChangeLightness(150)));
  // Highlighting is tested before hovering, so a marker that is both gets the blue outline.
  gc->SetPen(isPlain         ? wxPen(*wxWHITE, item.isEgg ? 2 : 1)
             : isHighlighted ? wxPen(wxColour(90, 170, 255), 2)
                             : wxPen(wxColour(25, 25, 30), 2));
  // An egg is an upright oval: 2 units narrower and 2 taller than the circle of a creature.
  const int narrow = item.isEgg ? 1 : 0;
  const int halfWidth = kMarkerRadius - narrow;
  const int halfHeight = kMarkerRadius + narrow;
  gc->DrawEllipse(kMarkerReach - halfWidth, kMarkerReach - halfHeight, 2 * halfWidth, 2 * halfHeight);
  // The drawing reaches the image only on Flush or when the context is destroyed, and the context
  // still lives when the bitmap is made.
  gc->Flush();
  return wxBitmap(image, wxBITMAP_SCREEN_DEPTH, scale);
}

}  // namespace

WorldMapCanvas::WorldMapCanvas(wxWindow* parent, Actions actions)
    : m_actions(std::move(actions)), m_refineTimer(this) {
  // wxAutoBufferedPaintDC in OnPaint needs this style. The system then erases nothing, so OnPaint
  // must fill the whole window.
  SetBackgroundStyle(wxBG_STYLE_PAINT);
  Create(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE);
  SetBackgroundColour(kBackground);
  DisableFocusFromKeyboard();  // the list above it leads to all markers

  Bind(wxEVT_PAINT, &WorldMapCanvas::OnPaint, this);
  Bind(wxEVT_TIMER, [this](wxTimerEvent&) { Refresh(); });
  Bind(wxEVT_LEFT_DOWN, &WorldMapCanvas::OnLeftDown, this);
  Bind(wxEVT_LEFT_UP, &WorldMapCanvas::OnLeftUp, this);
  Bind(wxEVT_RIGHT_DOWN, &WorldMapCanvas::OnRightDown, this);
  Bind(wxEVT_MOTION, &WorldMapCanvas::OnMotion, this);
  Bind(wxEVT_MOUSEWHEEL, &WorldMapCanvas::OnWheel, this);
  // The capture is already gone here, so the drag ends without ReleaseMouse.
  Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { EndDrag(); });
  Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent& event) {
    event.Skip();
    if (m_hovered >= 0) Refresh();
    m_hovered = -1;
  });
  Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    event.Skip();
    const wxSize size = GetClientSize();
    m_view.Resize(size.x, size.y);
    ViewChanged();
  });
}

// What is shown

void WorldMapCanvas::Reset(Mode mode, std::vector<CreatureInfo> items) {
  // The hovered index and its tooltip belong to the old items and could point past the end of the
  // new ones. The highlight stays, because it is a moniker that can be looked up again in any
  // list.
  m_mode = mode;
  m_items = std::move(items);
  m_hovered = -1;
  m_picture = {};
  m_scaledPicture = {};
  UnsetToolTip();
  Refresh();
}

void WorldMapCanvas::ShowText(const wxString& text) {
  Reset(Mode::Text, {});
  m_text = text;
  m_background.SetLevels(std::make_shared<std::vector<RgbImageBuffer>>());
  m_view.ShowWorld({});
}

void WorldMapCanvas::ShowArea(const WorldRect& area, WorldBackgrounds::Background background,
                              std::vector<CreatureInfo> items) {
  Reset(Mode::Area, std::move(items));
  m_background.SetLevels(std::move(background.levels));
  m_log = std::move(background.log);
  const wxSize size = GetClientSize();
  m_view.Resize(size.x, size.y);
  m_view.ShowWorld(area);
  ViewChanged();
}

// The picture is set after Reset, which clears it. Neither this nor ShowText calls the viewChanged
// action.
void WorldMapCanvas::ShowInRows(const wxImage& picture, std::vector<CreatureInfo> items) {
  Reset(Mode::Rows, std::move(items));
  m_background.SetLevels(std::make_shared<std::vector<RgbImageBuffer>>());
  m_view.ShowWorld({});
  m_picture = picture;
}

// The owner must set this action, as calling an empty std::function throws.
void WorldMapCanvas::ViewChanged() {
  Refresh();
  m_actions.viewChanged();
}

void WorldMapCanvas::Highlight(const std::string& moniker) {
  // Refresh only queues a paint, so the new moniker is in place by the time the markers are drawn.
  if (m_highlighted != moniker) Refresh();
  m_highlighted = moniker;
}

void WorldMapCanvas::CentreOn(double x, double y) {
  if (!ShowsArea()) return;
  m_view.CentreOn(x, y);
  ViewChanged();
  // Paints at once instead of waiting for the event loop.
  Update();
}

// Markers

MapRect WorldMapCanvas::GetClientArea() const {
  const wxSize size = GetClientSize();
  return {0, 0, size.x, size.y};
}

MapRect WorldMapCanvas::GetPictureArea() const {
  const MapRect client = GetClientArea();
  return m_picture.IsOk() ? FitPicture(m_picture.GetWidth(), m_picture.GetHeight(), client) : client;
}

// Outside Area mode the place depends only on the index, so the order of the items decides the
// grid. In an area, items that are not on the map get kNowhere.
MapPoint WorldMapCanvas::GetMarkerPosition(std::size_t index) const {
  const CreatureInfo& item = m_items[index];
  if (m_mode != Mode::Area) return GetGridPosition(GetPictureArea(), m_picture.IsOk(), index);
  return item.onMap ? m_view.WorldToScreen(kMarkerReach, item.x, item.y) : kNowhere;
}

int WorldMapCanvas::FindMarker(const wxPoint& point) const {
  return FindMarkerAt(ToMapPoint(point), m_items.size(),
                      [this](std::size_t i) { return GetMarkerPosition(i); });
}

// Searches by moniker, since the caller's copy may come from an earlier list. The result is empty
// when the item is gone or its centre lies outside the window.
std::optional<wxPoint> WorldMapCanvas::FindVisibleMarker(const CreatureInfo& item) const {
  const auto found = std::ranges::find(m_items, item.moniker, &CreatureInfo::moniker);
  if (found == m_items.end()) return std::nullopt;
  const wxPoint at = ToWxPoint(GetMarkerPosition(static_cast<std::size_t>(found - m_items.begin())));
  return GetClientRect().Contains(at) ? std::optional(at) : std::nullopt;
}

void WorldMapCanvas::UpdateHover(const wxPoint& point) {
  const int marker = FindMarker(point);
  // Most mouse moves end here, without a new tooltip or a repaint.
  if (marker == m_hovered) return;
  m_hovered = marker;
  if (marker < 0)
    UnsetToolTip();
  else
    SetToolTip(ToWx(GetDescription(m_items[static_cast<std::size_t>(marker)])));
  Refresh();
}

// Painting

void WorldMapCanvas::OnPaint(wxPaintEvent&) {
  wxAutoBufferedPaintDC dc(this);
  dc.SetBackground(wxBrush(kBackground));
  dc.Clear();
  if (m_mode == Mode::Text) {
    dc.SetFont(GetFont());
    dc.SetTextForeground(wxColour(200, 200, 200));
    dc.DrawText(m_text, 12, 12);
    return;
  }
  if (m_mode == Mode::Area)
    DrawArea(dc);
  else
    DrawRowsPicture(dc);
  DrawMarkers(dc);
}

void WorldMapCanvas::DrawArea(wxDC& dc) {
  if (m_view.scale <= 0) return;
  wxRect visible = GetClientRect();
  const WorldRect& world = m_view.world;
  // A world that does not wrap has edges, so the background is cut to them: corners at (50, 20)
  // and (450, 320) leave a rectangle of 400 by 300. A wrapping world may fill the whole window.
  if (!world.wraps) {
    const MapPoint start = m_view.WorldToScreen(0, world.x, world.y);
    const MapPoint end = m_view.WorldToScreen(0, static_cast<double>(world.x) + world.width,
                                              static_cast<double>(world.y) + world.height);
    visible.Intersect(wxRect(start.x, start.y, end.x - start.x, end.y - start.y));
  }
  if (visible.IsEmpty()) return;
  // The clipping ends with this method, so markers drawn afterwards may reach over the edge of the
  // world.
  const wxDCClipper clip(dc, visible);
  if (!m_background.HasPicture()) return DrawLog(dc, visible);
  // When Draw returns true, one more paint follows after the delay. While the timer runs, Draw is
  // told so by its last argument and the timer is not started again, so a quick series of paints
  // does not keep pushing the repaint back.
  if (m_background.Draw(dc, m_view, GetContentScaleFactor(), !m_refineTimer.IsRunning()) &&
      !m_refineTimer.IsRunning())
    m_refineTimer.StartOnce(kRefineMilliseconds);
}

void WorldMapCanvas::DrawLog(wxDC& dc, const wxRect& area) {
  dc.SetBrush(wxBrush(wxColour(70, 70, 78)));
  dc.SetPen(wxPen(wxColour(110, 110, 120)));
  dc.DrawRectangle(area);
  dc.SetFont(GetFont());
  dc.SetTextForeground(wxColour(220, 220, 220));
  const wxString text = m_log.empty() ? wxString(wxS("(background image unavailable)"))
                                      : wxS("Background unavailable - diagnostics:\n") + ToWx(m_log);
  int y = area.y + 10;
  // The escape character is switched off, as wxSplit would otherwise treat a backslash before a
  // line break as an escape.
  for (const wxString& line : wxSplit(text, '\n', '\0')) {
    dc.DrawText(line, area.x + 10, y);
    y += dc.GetCharHeight() + 2;
  }
}

void WorldMapCanvas::DrawRowsPicture(wxDC& dc) {
  const MapRect area = GetPictureArea();
  if (!m_picture.IsOk() || area.IsEmpty()) return;
  // Scaling is repeated only when the area changes size. A new picture needs no check, because
  // Reset drops the scaled one.
  if (!m_scaledPicture.IsOk() || m_scaledPicture.GetSize() != wxSize(area.width, area.height))
    m_scaledPicture = wxBitmap(m_picture.Scale(area.width, area.height, wxIMAGE_QUALITY_NEAREST));
  dc.DrawBitmap(m_scaledPicture, area.x, area.y);
}

// Later markers cover earlier ones, so the special ones come last. With five items, 1 highlighted
// and 3 hovered, the order is 0, 2, 4, 1, 3.
void WorldMapCanvas::DrawMarkers(wxDC& dc) {
  const auto isHighlighted = [&](const CreatureInfo& item) { return item.moniker == m_highlighted; };
  const auto found = std::ranges::find_if(m_items, isHighlighted);
  const int highlighted = found == m_items.end() ? -1 : static_cast<int>(found - m_items.begin());
  for (std::size_t i = 0; i < m_items.size(); ++i)
    if (static_cast<int>(i) != m_hovered && static_cast<int>(i) != highlighted)
      DrawMarker(dc, i, false, false);
  if (highlighted >= 0 && highlighted != m_hovered)
    DrawMarker(dc, static_cast<std::size_t>(highlighted), false, true);
  if (m_hovered >= 0) DrawMarker(dc, static_cast<std::size_t>(m_hovered), true, m_hovered == highlighted);
}

void WorldMapCanvas::DrawMarker(wxDC& dc, std::size_t index, bool isHovered, bool isHighlighted) {
  const wxPoint at = ToWxPoint(GetMarkerPosition(index));
  // The window is widened by the reach of a marker, so that one whose centre is just outside still
  // shows its visible part.
  if (!GetClientRect().Inflate(kMarkerReach).Contains(at)) return;
  const CreatureInfo& item = m_items[index];
  const double scale = GetContentScaleFactor();
  // A new look gets an invalid bitmap from the map, which the next line fills. The scale is in the
  // key, so a move to another display does not reuse bitmaps of the wrong size.
  wxBitmap& marker = m_markers[{item.isEgg, GetGenusColour(item.genus), isHovered, isHighlighted, scale}];
  if (!marker.IsOk()) marker = MakeMarker(item, isHovered, isHighlighted, scale);
  dc.DrawBitmap(marker, at - wxPoint(kMarkerReach, kMarkerReach));
}

// The mouse

void WorldMapCanvas::OnLeftDown(wxMouseEvent& event) {
  event.Skip();
  const int marker = FindMarker(event.GetPosition());
  if (marker >= 0) {
    const CreatureInfo item = m_items[static_cast<std::size_t>(marker)];
    (event.ShiftDown() ? m_actions.compare : m_actions.open)(item);
  } else if (ShowsArea() && m_view.scale > 0 && !HasCapture()) {
    m_isDragging = true;
    m_dragStart = event.GetPosition();
    m_dragOriginX = m_view.originX;
    m_dragOriginY = m_view.originY;
    SetCursor(wxCursor(wxCURSOR_HAND));
    CaptureMouse();
  }
}

// Leaves the capture alone, because it also runs when the capture has been lost. OnLeftUp releases
// it.
void WorldMapCanvas::EndDrag() {
  m_isDragging = false;
  SetCursor(wxNullCursor);
}

void WorldMapCanvas::OnLeftUp(wxMouseEvent& event) {
  event.Skip();
  if (!m_isDragging) return;
  EndDrag();
  if (HasCapture()) ReleaseMouse();
}

void WorldMapCanvas::OnRightDown(wxMouseEvent& event) {
  event.Skip();
  const int marker = FindMarker(event.GetPosition());
  if (marker < 0) return;
  const CreatureInfo item = m_items[static_cast<std::size_t>(marker)];
  m_actions.showMenu(item, event.GetPosition());
}

void WorldMapCanvas::OnMotion(wxMouseEvent& event) {
  event.Skip();
  if (!m_isDragging) return UpdateHover(event.GetPosition());
  // The whole way from the start is used, not the step since the last event, so rounding and
  // clamping do not add up. At scale 2, moving 100 pixels right lowers originX by 50.
  const wxPoint moved = event.GetPosition() - m_dragStart;
  if (m_view.scale > 0) {
    m_view.originX = m_dragOriginX - moved.x / m_view.scale;
    m_view.originY = m_dragOriginY - moved.y / m_view.scale;
    m_view.Clamp();
  }
  ViewChanged();
}

void WorldMapCanvas::OnWheel(wxMouseEvent& event) {
  // The wheel is passed on when there is nothing to zoom. A delta of 0 would divide by zero below.
  if (!ShowsArea() || m_view.scale <= 0 || event.GetWheelDelta() == 0) return event.Skip();
  constexpr double kSideStep = 40;
  // Fine wheels give fractions: a rotation of 30 with a delta of 120 is a quarter step.
  const double steps = static_cast<double>(event.GetWheelRotation()) / event.GetWheelDelta();
  if (event.GetWheelAxis() == wxMOUSE_WHEEL_HORIZONTAL) {
    // The side step is in screen pixels, so at scale 0.5 one step moves 80 world units.
    m_view.originX += steps * kSideStep / m_view.scale;
    m_view.Clamp();
  } else {
    m_view.ZoomAt(ToMapPoint(event.GetPosition()), steps);
  }
  ViewChanged();
  // The pointer stands still while the markers move under it, so no motion event would update the
  // hover.
  if (!m_isDragging) UpdateHover(event.GetPosition());
}
