#pragma once
#include <wx/window.h>

#include <functional>
#include <vector>

#include "analysis/crossover/DiagramHit.h"

// Explains the colours of the crossover diagram, and highlights there what the pointer is on here. It asks
// its parent for the height that its text needs.
class CrossoverLegend : public wxWindow {
 public:
  using Item = Crossover::LegendItem;
  explicit CrossoverLegend(wxWindow* parent);

  std::function<void(Item item)> onHoverItem;
  void SetHighlightedItem(Item item);

 private:
  struct Entry {
    Item item;
    wxString label;
    wxRect area;
  };
  struct Text {
    wxString text;
    wxPoint position;
    bool bold;
  };

  void UpdateLayout();
  void AddSection(wxDC& dc, const wxString& heading,
                  std::initializer_list<std::pair<Item, const wchar_t*>> entries, int& y);
  void AddExplanation(wxDC& dc, int& y);
  wxColour GetSwatchColour(Item item) const;
  void OnPaint();
  void SetHoveredItem(Item item);

  std::vector<Entry> m_entries;
  std::vector<Text> m_texts;
  Item m_hoveredItem = Item::None;
  Item m_highlightedItem = Item::None;
};
