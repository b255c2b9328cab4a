#pragma once
#include <wx/window.h>

#include <vector>

// A text wrapped to the width of the panel, which asks its parent for the height that the text needs.
class WrappedTextPanel : public wxWindow {
 public:
  struct Segment {
    wxString text;
    bool bold = false;
    bool grey = false;
    double scale = 1.0;  // of the panel's own font
  };
  struct Line {
    wxString text;
    std::size_t segment = 0;
    int y = 0;
  };

  explicit WrappedTextPanel(wxWindow* parent);

  void SetSegments(std::vector<Segment> segments);
  void SetText(const wxString& text);
  const std::vector<Line>& GetLines() const { return m_lines; }

  int LayoutLines(int width);  // gives the height
  void UpdateHeight();

 private:
  wxFont GetSegmentFont(const Segment& segment) const;
  void OnSize(wxSizeEvent& event);
  void OnPaint(wxPaintEvent& event);

  std::vector<Segment> m_segments;
  std::vector<Line> m_lines;
  int m_laidOutWidth = -1;
};
