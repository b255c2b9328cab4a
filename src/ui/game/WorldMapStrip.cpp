/*
 * Shows metarooms as a row of tiles that scrolls sideways, and reports the chosen one through a
 * callback. ShowMetarooms places the tiles in coordinates of the whole strip; painting, hit tests
 * and the hint convert between these and the window. Clicks and keys both go through Choose, which
 * expects SetSelected to be called before the callback returns, or takes the choice back.
 * m_selected is a metaroom and may mark several tiles, while m_current is one index into m_tiles,
 * so it is reset when the tiles are rebuilt.
 */
#include "ui/game/WorldMapStrip.h"

#include <wx/dcbuffer.h>
#include <wx/dcclient.h>
#include <wx/display.h>
#include <wx/graphics.h>
#include <wx/settings.h>

#include <algorithm>
#include <memory>

#include "ui/widgets/ToWx.h"

namespace {

constexpr int kStripHeight = 56;
constexpr int kGap = 6;
constexpr int kTileSize = MetaroomTileImages::kHeight;

}  // namespace

// A small popup that paints its own text. It is a child of the strip, which therefore destroys it.
class WorldMapStrip::Hint : public wxPopupWindow {
 public:
  explicit Hint(wxWindow* parent) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(parent, wxBORDER_NONE);
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) {
      wxAutoBufferedPaintDC dc(this);
      dc.SetBrush(wxBrush(wxSystemSettings::GetColour(wxSYS_COLOUR_INFOBK)));
      dc.SetPen(wxPen(wxColour(120, 120, 130)));
      dc.DrawRectangle(GetClientRect());
      dc.SetFont(GetFont());
      dc.SetTextForeground(wxSystemSettings::GetColour(wxSYS_COLOUR_INFOTEXT));
      dc.DrawText(m_text, 8, 4);
    });
  }

  // In the middle below a point of the screen, where its display has room.
  void ShowBelow(const wxPoint& anchor, const wxString& text) {
    m_text = text;
    // The extra 16 by 8 leaves the margins of 8 and 4 at which the text is drawn.
    const wxSize size = GetTextExtent(text) + wxSize(16, 8);
    int x = anchor.x - size.x / 2;
    const int number = wxDisplay::GetFromPoint(anchor);
    if (number != wxNOT_FOUND) {
      const wxRect area = wxDisplay(static_cast<unsigned>(number)).GetClientArea();
      x = std::max(x, area.x);
      // On a display from 0 to 1000, a hint 100 wide around 980 would start at 930 and end at
      // 1030, so it moves to 899.
      if (x + size.x >= area.x + area.width) x = area.x + area.width - size.x - 1;
    }
    SetSize(x, anchor.y + 6, size.x, size.y);
    Show();
    Refresh();
  }

 private:
  wxString m_text;
};

WorldMapStrip::WorldMapStrip(wxWindow* parent, Select select) : m_select(std::move(select)) {
  SetBackgroundStyle(wxBG_STYLE_PAINT);
  Create(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
         wxHSCROLL | wxBORDER_SUNKEN | wxFULL_REPAINT_ON_RESIZE);
  SetSizeHints(-1, kStripHeight, -1, kStripHeight);
  SetScrollRate(10, 0);
  SetName(wxS("Metarooms"));

  Bind(wxEVT_PAINT, &WorldMapStrip::OnPaint, this);
  Bind(wxEVT_KEY_DOWN, &WorldMapStrip::OnKey, this);
  // DrawTile frames the current tile only while the strip has the focus, so both focus events need
  // a repaint.
  const auto refresh = [this](wxFocusEvent& event) {
    event.Skip();
    Refresh();
  };
  Bind(wxEVT_SET_FOCUS, refresh);
  Bind(wxEVT_KILL_FOCUS, refresh);
  Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
    event.Skip();
    const int tile = FindTile(event.GetPosition());
    if (tile < 0) return;
    // The tile is chosen first, because that may scroll the strip, and the hint is placed by the
    // scrolled position.
    Choose(tile);
    ShowHint(tile);
  });
  Bind(wxEVT_MOTION, [this](wxMouseEvent& event) {
    event.Skip();
    const int tile = FindTile(event.GetPosition());
    if (tile != m_hovered) ShowHint(tile);
    m_hovered = tile;
  });
  Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent& event) {
    event.Skip();
    HideHint();
  });
  Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    event.Skip();
    HideHint();
    Refresh();
  });
}

// Tiles follow each other with a gap on both sides: widths of 44 and 60 start at 6 and 56 and make
// the strip 122 wide. m_selected is kept, but m_current stays at -1 until SetSelected or Choose
// sets it.
void WorldMapStrip::ShowMetarooms(const WorldSnapshot& world) {
  HideHint();
  m_tiles.clear();
  m_current = -1;
  int x = kGap;
  for (MetaroomTile& content : ArrangeMetaroomTiles(world.metarooms)) {
    Tile tile{std::move(content), {}, {}};
    tile.images = m_images.Get(tile.content.gallery, world.worldName, GetContentScaleFactor());
    int width = tile.images.normal.IsOk() ? tile.images.normal.GetLogicalWidth() : kTileSize;
    // The place fits the wider of the two images, so that selecting a tile does not shift its
    // neighbours.
    if (tile.images.selected.IsOk()) width = std::max<int>(width, tile.images.selected.GetLogicalWidth());
    tile.place = wxRect(x, 0, width, kStripHeight);
    x += width + kGap;
    m_tiles.push_back(std::move(tile));
  }
  SetVirtualSize(x, GetClientSize().y);
  Refresh();
}

void WorldMapStrip::SetSelected(int metaroom) {
  m_selected = metaroom;
  const auto isSelected = [&](const Tile& tile) { return tile.content.metaroom == metaroom; };
  // If the current tile already belongs to this metaroom it is kept. Otherwise the first match
  // would win, and the arrow keys could not get past a metaroom with several tiles.
  const bool isCurrent = m_current >= 0 && isSelected(m_tiles[static_cast<std::size_t>(m_current)]);
  const auto found = std::ranges::find_if(m_tiles, isSelected);
  if (!isCurrent) m_current = found == m_tiles.end() ? -1 : static_cast<int>(found - m_tiles.begin());
  if (m_current >= 0) ScrollTo(m_tiles[static_cast<std::size_t>(m_current)].place);
  Refresh();
}

// Scrolls just far enough to show the place and a gap beside it, and not at all when it is in
// view.
void WorldMapStrip::ScrollTo(const wxRect& place) {
  int unit = 1;
  GetScrollPixelsPerUnit(&unit, nullptr);
  unit = std::max(unit, 1);
  const int start = GetViewStart().x * unit;
  const int width = GetClientSize().x;
  int wanted = start;
  if (place.x < start)
    wanted = place.x - kGap;
  else if (place.GetRight() > start + width)
    wanted = place.x + place.width - width + kGap - 1;
  // Rounded so that the tile is whole.
  if (wanted != start) Scroll((std::max(wanted, 0) + (wanted > start ? unit - 1 : 0)) / unit, -1);
}

void WorldMapStrip::Choose(int tile) {
  const int metaroom = m_tiles[static_cast<std::size_t>(tile)].content.metaroom;
  // Set before the callback, so that a SetSelected call from inside it finds this tile current and
  // does not jump to the metaroom's first one.
  const int previous = std::exchange(m_current, tile);
  m_select(metaroom);
  if (m_selected != metaroom) m_current = previous;  // the map was busy
}

void WorldMapStrip::OnKey(wxKeyEvent& event) {
  const int last = static_cast<int>(m_tiles.size()) - 1;
  // With no current tile, -1, both arrows lead to tile 0. At either end the wanted tile equals the
  // current one and nothing is chosen.
  int wanted = -1;
  switch (event.GetKeyCode()) {
    case WXK_LEFT:
      wanted = std::max(m_current - 1, 0);
      break;
    case WXK_RIGHT:
      wanted = std::min(m_current + 1, last);
      break;
    case WXK_HOME:
      wanted = 0;
      break;
    case WXK_END:
      wanted = last;
      break;
    default:
      // Other keys go on to the default handling, such as Tab to leave the strip.
      return event.Skip();
  }
  // On an empty strip the left arrow and Home still ask for tile 0, so the count must be tested
  // too.
  if (last >= 0 && wanted != m_current) Choose(wanted);
}

// The hint

void WorldMapStrip::ShowHint(int tile) {
  // Also takes -1 from FindTile, so moving off the tiles hides the hint.
  if (tile < 0 || m_tiles[static_cast<std::size_t>(tile)].content.label.empty()) return HideHint();
  const Tile& shown = m_tiles[static_cast<std::size_t>(tile)];
  const wxRect row = GetRow();
  const int x = CalcScrolledPosition(wxPoint(shown.place.x + shown.place.width / 2, 0)).x;
  // Made when first needed, then only hidden and shown again.
  if (!m_hint) m_hint = new Hint(this);
  m_hint->ShowBelow(ClientToScreen(wxPoint(x, row.y + row.height)), ToWx(shown.content.label));
}

void WorldMapStrip::HideHint() {
  // Forgetting the hovered tile lets the next motion over it bring the hint back.
  m_hovered = -1;
  if (m_hint) m_hint->Hide();
}

// Painting

wxRect WorldMapStrip::GetRow() const {
  const wxSize client = GetClientSize();
  // A scrollbar takes height from the client area, so the row shrinks with it: 56 gives a full row
  // of 44, but 41 gives 35, starting at 3.
  const int height = std::clamp(client.y - kGap, 0, kTileSize);
  return {0, (client.y - height) / 2, client.x, height};
}

// Only the row counts vertically. The gaps between tiles belong to none and give -1.
int WorldMapStrip::FindTile(const wxPoint& point) const {
  if (!GetRow().Contains(point)) return -1;
  const wxPoint place = CalcUnscrolledPosition(point);
  const auto found = std::ranges::find_if(m_tiles, [&](const Tile& tile) {
    return place.x >= tile.place.x && place.x < tile.place.x + tile.place.width;
  });
  return found == m_tiles.end() ? -1 : static_cast<int>(found - m_tiles.begin());
}

void WorldMapStrip::OnPaint(wxPaintEvent&) {
  wxAutoBufferedPaintDC dc(this);
  dc.SetBackground(wxBrush(wxColour(55, 55, 62)));
  dc.Clear();
  const wxRect row = GetRow();
  const std::unique_ptr<wxGraphicsContext> gc(wxGraphicsContext::Create(dc));
  if (row.IsEmpty() || !gc) return;
  for (const Tile& tile : m_tiles) DrawTile(*gc, tile, row);
}

void WorldMapStrip::DrawTile(wxGraphicsContext& gc, const Tile& tile, const wxRect& row) const {
  const wxRect place(CalcScrolledPosition(tile.place.GetPosition()).x, row.y, tile.place.width, row.height);
  // Tiles scrolled out of view are not drawn.
  if (!place.Intersects(row)) return;
  const bool isSelected = tile.content.metaroom == m_selected;
  const bool isCurrent =
      HasFocus() && m_current >= 0 && &tile == &m_tiles[static_cast<std::size_t>(m_current)];
  const wxBitmap& bitmap =
      isSelected && tile.images.selected.IsOk() ? tile.images.selected : tile.images.normal;
  if (bitmap.IsOk()) {
    // Images are shrunk to a low row but not enlarged. One of 60 by 44 in a row of 35 becomes 48
    // by 35, centred in its place with 6 free on each side.
    const double scale = std::min(1.0, row.height / bitmap.GetLogicalHeight());
    const double width = std::max(1.0, std::round(bitmap.GetLogicalWidth() * scale));
    const double height = std::max(1.0, std::round(bitmap.GetLogicalHeight() * scale));
    gc.DrawBitmap(bitmap, place.x + (place.width - width) / 2, row.y + (row.height - height) / 2, width,
                  height);
  } else {
    // Without a usable sprite a square with the metaroom's number stands in, inset by 1 so that
    // its outline of 2 stays inside the row.
    const double left = place.x + (place.width - row.height) / 2.0;
    gc.SetBrush(wxBrush(isSelected ? wxColour(92, 98, 140) : wxColour(55, 55, 62)));
    gc.SetPen(wxPen(isSelected ? wxColour(180, 205, 255) : wxColour(140, 146, 160), 2));
    gc.DrawRectangle(left + 1, row.y + 1, row.height - 2, row.height - 2);
    const int id = tile.content.metaroom;
    const wxString text = id == kOffMap ? wxString(wxS("...")) : wxString::Format(wxS("%d"), id);
    gc.SetFont(GetFont(), *wxWHITE);
    double width = 0;
    double height = 0;
    gc.GetTextExtent(text, &width, &height);
    gc.DrawText(text, left + (row.height - width) / 2, row.y + (row.height - height) / 2);
  }
  if (!isCurrent) return;
  gc.SetBrush(*wxTRANSPARENT_BRUSH);
  gc.SetPen(wxPen(wxColour(255, 215, 80), 2));
  // The frame reaches 2 pixels into the gaps, so it goes around the tile and does not cover it.
  gc.DrawRectangle(place.x - 2, place.y - 1, place.width + 4, place.height + 2);
}
