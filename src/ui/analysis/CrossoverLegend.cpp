/*
 * Lays out and draws a legend that wraps to the width it is given. UpdateLayout rebuilds the
 * entries and texts with their positions on each change of size and asks the parent for the height
 * that results; OnPaint and the pointer handling just read those positions. An entry is lit when
 * the pointer is on it here or when SetHighlightedItem names it from outside, and the two states
 * are kept apart.
 */
#include "ui/analysis/CrossoverLegend.h"

#include <wx/arrstr.h>
#include <wx/dcclient.h>
#include <wx/settings.h>

#include <algorithm>
#include <utility>

#include "ui/analysis/CrossoverColours.h"

namespace {

constexpr int kMinimumWidth = 50;
constexpr int kMargin = 4;
constexpr int kSwatchWidth = 8;
constexpr int kSwatchHeight = 16;
constexpr int kSwatchGap = 8;
constexpr int kEntryGap = 18;
constexpr int kTextOffset = kMargin + kSwatchWidth + kSwatchGap;

}  // namespace

CrossoverLegend::CrossoverLegend(wxWindow* parent)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, 0, wxS("Crossover legend")) {
  SetMinSize(wxSize(kMinimumWidth, 0));
  DisableFocusFromKeyboard();
  Bind(wxEVT_PAINT, [this](wxPaintEvent&) { OnPaint(); });
  Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    UpdateLayout();
    Refresh();
    event.Skip();
  });
  Bind(wxEVT_MOTION, [this](wxMouseEvent& event) {
    // The areas are those of the last layout. The gaps between entries belong to none of them, so
    // the pointer there clears the hover.
    const auto entry = std::ranges::find_if(
        m_entries, [&](const Entry& candidate) { return candidate.area.Contains(event.GetPosition()); });
    SetHoveredItem(entry == m_entries.end() ? Item::None : entry->item);
  });
  Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { SetHoveredItem(Item::None); });
  UpdateLayout();
}

void CrossoverLegend::UpdateLayout() {
  m_entries.clear();
  m_texts.clear();
  // Without a width every word would wrap, and the legend would ask for a huge height.
  if (GetClientSize().x <= 0) return;
  wxClientDC dc(this);
  int y = 0;
  AddSection(dc, wxS("Risk Strips and Curves:"),
             {{Item::FewGenesRisk, L"1-9 genes skipped or copied twice"},
              {Item::ManyGenesRisk, L"10 or more genes skipped or copied twice"}},
             y);
  AddSection(dc, wxS("Offspring Bands:"),
             {{Item::ThisGenome, L"This Genome"},
              {Item::PartnerGenome, L"Partner Genome"},
              {Item::ExtraCopy, L"Extra Copy"},
              {Item::MissingGene, L"Missing Gene"}},
             y);
  AddExplanation(dc, y);
  // This ends the cycle of layout and size event: the parent's Layout resizes the legend, which
  // comes back here, finds the same height and stops.
  if (y == GetMinHeight()) return;
  SetMinSize(wxSize(kMinimumWidth, y));
  // Put off until later because this mostly runs inside a size event, while the parent may still
  // be laying out its children.
  CallAfter([this] { GetParent()->Layout(); });
}

void CrossoverLegend::AddSection(wxDC& dc, const wxString& heading,
                                 std::initializer_list<std::pair<Item, const wchar_t*>> entries, int& y) {
  dc.SetFont(GetFont().Bold());
  m_texts.push_back({heading, {kMargin, y}, true});
  y += dc.GetCharHeight() + kMargin;
  dc.SetFont(GetFont());
  const int rowHeight = std::max(dc.GetCharHeight(), kSwatchHeight) + 2 * kMargin;
  int x = 0;
  for (const auto& [item, label] : entries) {
    // A label 100 pixels wide gives 20 + 100 + 4 = 124, so the next entry starts at 142.
    const int width = kTextOffset + dc.GetTextExtent(label).x + kMargin;
    // The first entry of a row stays there even if it is too wide, as a new row wouldn't give it
    // more room.
    if (x > 0 && x + width > GetClientSize().x) {
      x = 0;
      y += rowHeight;
    }
    m_entries.push_back({item, label, {x, y, width, rowHeight}});
    x += width + kEntryGap;
  }
  y += rowHeight + kMargin;
}

// Wraps the text word by word, measuring with the normal font that AddSection leaves set in `dc`.
// A word wider than the window gets a line to itself.
void CrossoverLegend::AddExplanation(wxDC& dc, int& y) {
  const wxString explanation =
      wxS("Curves connect matching genes that don't align. Scroll to zoom, drag to pan, or click a curve for "
          "more "
          "detail.");
  wxString line;
  const auto addLine = [&] {
    m_texts.push_back({line, {kMargin, y}, false});
    y += dc.GetCharHeight();
  };
  // The '\0' switches off the escape character of wxSplit.
  for (const wxString& word : wxSplit(explanation, ' ', '\0')) {
    const wxString longer = line.empty() ? word : line + ' ' + word;
    if (!line.empty() && dc.GetTextExtent(longer).x > GetClientSize().x - 2 * kMargin) {
      addLine();
      line = word;
    } else {
      line = longer;
    }
  }
  // The loop adds a line when the next word doesn't fit, so the last one is still pending.
  addLine();
}

wxColour CrossoverLegend::GetSwatchColour(Item item) const {
  const wxColour colour = GetItemColour(item);
  if (item != Item::ExtraCopy) return colour;
  constexpr double kOpacity = 0.43;
  const wxColour background = GetParent()->GetBackgroundColour();
  // Mixes the colour with the background by hand into an opaque one. Black on a white background
  // gives 0.57 * 255 = 145.35, cut to 145.
  const auto blend = [](int below, int above) {
    return static_cast<unsigned char>((1 - kOpacity) * below + kOpacity * above);
  };
  return {blend(background.Red(), colour.Red()), blend(background.Green(), colour.Green()),
          blend(background.Blue(), colour.Blue())};
}

void CrossoverLegend::OnPaint() {
  wxPaintDC dc(this);  // on the parent's own background
  const wxColour textColour = wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOWTEXT);
  const wxColour highlight = wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT);
  dc.SetTextForeground(textColour);
  for (const Text& text : m_texts) {
    dc.SetFont(text.bold ? GetFont().Bold() : GetFont());
    dc.DrawText(text.text, text.position);
  }
  dc.SetFont(GetFont());
  for (const auto& [item, label, area] : m_entries) {
    const bool highlighted = item == m_hoveredItem || item == m_highlightedItem;
    if (highlighted) {
      dc.SetPen(wxPen(highlight));
      dc.SetBrush(wxBrush(highlight));
      dc.DrawRoundedRectangle(area, 3);
    }
    // Pen, brush and text colour are set anew for each entry, since a highlighted one before it
    // changes them.
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(wxBrush(GetSwatchColour(item)));
    dc.DrawRectangle(area.x + kMargin, area.y + (area.height - kSwatchHeight) / 2, kSwatchWidth,
                     kSwatchHeight);
    dc.SetTextForeground(highlighted ? wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHTTEXT) : textColour);
    dc.DrawText(label, area.x + kTextOffset, area.y + (area.height - dc.GetCharHeight()) / 2);
  }
}

void CrossoverLegend::SetHighlightedItem(Item item) {
  if (std::exchange(m_highlightedItem, item) != item) Refresh();
}

void CrossoverLegend::SetHoveredItem(Item item) {
  // Tells the listener about changes alone, not about every movement of the pointer.
  // SetHighlightedItem doesn't call it at all, so the legend and the diagram can light each
  // other's items without a loop.
  if (std::exchange(m_hoveredItem, item) == item) return;
  if (onHoverItem) onHoverItem(item);
  Refresh();
}
