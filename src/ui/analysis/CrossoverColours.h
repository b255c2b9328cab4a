#pragma once
#include <wx/colour.h>

#include "analysis/crossover/DiagramHit.h"

// What the diagram and its legend have in common.

inline wxColour GetParentColour(int parent) {
  return parent == 0 ? wxColour(0x2F, 0x80, 0xED) : wxColour(0x9B, 0x59, 0xB6);
}

// Invalid for None.
inline wxColour GetItemColour(Crossover::LegendItem item) {
  using Crossover::LegendItem;
  switch (item) {
    case LegendItem::None:
      return {};
    case LegendItem::FewGenesRisk:
      return {0xF2, 0xA9, 0x00};
    case LegendItem::ThisGenome:
      return GetParentColour(0);
    case LegendItem::PartnerGenome:
      return GetParentColour(1);
    case LegendItem::ManyGenesRisk:
    case LegendItem::ExtraCopy:
    case LegendItem::MissingGene:
      return {0xD6, 0x27, 0x28};
  }
  return {};
}
constexpr int kExtraCopyOpacity = 110;  // over the gene's own colour
