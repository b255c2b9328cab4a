/*
 * Breaks segments of text into lines, remembers each line's height position and paints from that
 * list. New segments or a new width lead to UpdateHeight, which lays out the lines and passes the
 * height on as the minimum size. m_laidOutWidth tells which width the lines were made for.
 */
#include "ui/widgets/WrappedTextPanel.h"

#include <wx/arrstr.h>
#include <wx/dcclient.h>
#include <wx/settings.h>

namespace {

constexpr int kMinimumWidth = 50;
constexpr int kSegmentGap = 4;

}  // namespace

WrappedTextPanel::WrappedTextPanel(wxWindow* parent)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, 0, wxS("panel")) {
  SetMinSize(wxSize(kMinimumWidth, 0));
  DisableFocusFromKeyboard();
  Bind(wxEVT_SIZE, &WrappedTextPanel::OnSize, this);
  Bind(wxEVT_PAINT, &WrappedTextPanel::OnPaint, this);
}

void WrappedTextPanel::SetSegments(std::vector<Segment> segments) {
  m_segments = std::move(segments);
  // The old lines hold indexes into the old segments. With -1, painting makes new lines even if
  // UpdateHeight stopped because the panel had no width yet.
  m_laidOutWidth = -1;
  UpdateHeight();
  Refresh();
}

void WrappedTextPanel::SetText(const wxString& text) {
  std::vector<Segment> segments;
  if (!text.empty()) segments.push_back({text});
  SetSegments(std::move(segments));
}

wxFont WrappedTextPanel::GetSegmentFont(const Segment& segment) const {
  wxFont font = GetFont();
  if (segment.scale != 1.0) font.SetFractionalPointSize(font.GetFractionalPointSize() * segment.scale);
  if (segment.bold) font.SetWeight(wxFONTWEIGHT_BOLD);
  return font;
}

int WrappedTextPanel::LayoutLines(int width) {
  m_lines.clear();
  m_laidOutWidth = width;
  wxClientDC dc(this);
  int y = 0;
  for (std::size_t i = 0; i < m_segments.size(); ++i) {
    if (m_segments[i].text.empty()) continue;
    dc.SetFont(GetSegmentFont(m_segments[i]));
    const int lineHeight = dc.GetCharHeight();
    // An empty segment was skipped above, so it leaves no gap either.
    if (y > 0) y += kSegmentGap;
    const auto store = [&](const wxString& line) {
      m_lines.push_back({line, i, y});
      y += lineHeight;
    };
    // The '\0' turns off wxSplit's escape character, which would otherwise swallow backslashes in
    // the text.
    for (const wxString& paragraph : wxSplit(m_segments[i].text, '\n', '\0')) {
      wxString line;
      for (const wxString& word : wxSplit(paragraph, ' ', '\0')) {
        const wxString longer = line + ' ' + word;
        // The first word is taken unmeasured, so a word wider than the panel gets a line of its
        // own and is not broken.
        if (line.empty()) {
          line = word;
        } else if (dc.GetTextExtent(longer).x > width) {
          store(line);
          line = word;
        } else {
          line = longer;
        }
      }
      store(line);
    }
  }
  return y;
}

void WrappedTextPanel::UpdateHeight() {
  const int width = GetClientSize().x;
  if (width < 1) return;
  const int height = LayoutLines(width);
  // Without a new height the parent is left alone, which also ends the round of layout and size
  // events.
  if (height == GetMinHeight()) return;
  SetMinSize(wxSize(kMinimumWidth, height));
  // A size event can come from the parent's own Layout, so the next one waits until that is over.
  CallAfter([this] {
    if (GetParent()) GetParent()->Layout();
  });
}

void WrappedTextPanel::OnSize(wxSizeEvent& event) {
  if (GetClientSize().x != m_laidOutWidth) UpdateHeight();
  Refresh();
  event.Skip();
}

void WrappedTextPanel::OnPaint(wxPaintEvent&) {
  wxPaintDC dc(this);  // on the parent's own background
  if (GetClientSize().x != m_laidOutWidth) LayoutLines(GetClientSize().x);
  for (const Line& line : m_lines) {
    const Segment& segment = m_segments[line.segment];
    dc.SetFont(GetSegmentFont(segment));
    dc.SetTextForeground(
        wxSystemSettings::GetColour(segment.grey ? wxSYS_COLOUR_GRAYTEXT : wxSYS_COLOUR_WINDOWTEXT));
    dc.DrawText(line.text, 0, line.y);
  }
}
