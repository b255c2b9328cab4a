#pragma once
#include <wx/image.h>
#include <wx/timer.h>
#include <wx/window.h>

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

#include "game/world/MapMarkers.h"
#include "game/world/WorldSnapshot.h"
#include "ui/game/MapBackground.h"

// A part of a world with a marker for each creature and egg, to move and zoom with the mouse.
class WorldMapCanvas : public wxWindow {
 public:
  // What the user does with a marker. They get a copy: the map may change meanwhile.
  struct Actions {
    std::function<void(const CreatureInfo& item)> open;
    std::function<void(const CreatureInfo& item)> compare;
    std::function<void(const CreatureInfo& item, const wxPoint& at)> showMenu;
    std::function<void()> viewChanged;
  };
  WorldMapCanvas(wxWindow* parent, Actions actions);

  void ShowText(const wxString& text);  // and nothing else
  // Keeps its place and zoom while the area is the same. Without a picture its log is shown.
  void ShowArea(const WorldRect& area, WorldBackgrounds::Background background,
                std::vector<CreatureInfo> items);
  // Markers without a place in the world, in rows on a picture, which may be invalid.
  void ShowInRows(const wxImage& picture, std::vector<CreatureInfo> items);

  void Highlight(const std::string& moniker);  // empty for none
  void CentreOn(double x, double y);
  // Where the marker of an item can be seen now.
  std::optional<wxPoint> FindVisibleMarker(const CreatureInfo& item) const;

  bool ShowsArea() const { return m_mode == Mode::Area; }
  const MapView& GetView() const { return m_view; }
  const MapBackground& GetBackground() const { return m_background; }

 private:
  enum class Mode { Text, Area, Rows };

  void Reset(Mode mode, std::vector<CreatureInfo> items);
  void ViewChanged();
  MapRect GetClientArea() const;
  MapRect GetPictureArea() const;  // of the picture behind rows
  MapPoint GetMarkerPosition(std::size_t index) const;
  int FindMarker(const wxPoint& point) const;
  void UpdateHover(const wxPoint& point);

  void OnPaint(wxPaintEvent& event);
  void DrawArea(wxDC& dc);
  void DrawLog(wxDC& dc, const wxRect& area);
  void DrawRowsPicture(wxDC& dc);
  void DrawMarkers(wxDC& dc);
  void DrawMarker(wxDC& dc, std::size_t index, bool isHovered, bool isHighlighted);

  void OnLeftDown(wxMouseEvent& event);
  void OnLeftUp(wxMouseEvent& event);
  void OnRightDown(wxMouseEvent& event);
  void OnMotion(wxMouseEvent& event);
  void OnWheel(wxMouseEvent& event);
  void EndDrag();

  const Actions m_actions;
  Mode m_mode = Mode::Text;
  wxString m_text;
  std::vector<CreatureInfo> m_items;
  std::string m_highlighted;
  int m_hovered = -1;
  // Drawn once for each look: egg, colour, hovered, highlighted, scale.
  std::map<std::tuple<bool, MarkerColour, bool, bool, double>, wxBitmap> m_markers;

  MapView m_view;
  MapBackground m_background;
  std::string m_log;
  wxTimer m_refineTimer;

  wxImage m_picture;
  wxBitmap m_scaledPicture;

  bool m_isDragging = false;
  wxPoint m_dragStart;
  double m_dragOriginX = 0;
  double m_dragOriginY = 0;
};
