#pragma once
#include <wx/colour.h>

#include <array>
#include <memory>
#include <vector>

#include "analysis/crossover/DiagramHit.h"

class wxGraphicsContext;
class wxWindow;

// Everything that a picture of the crossover diagram depends on.
struct DiagramScene {
  std::shared_ptr<const Crossover::Analysis> analysis;
  CrossoverTextUtils::Rows rows;
  std::array<std::vector<wxColour>, 2> geneColours;  // by position
  Crossover::DiagramView view;
  Crossover::OffspringPlayback playback;
  int selectedLink = -1;
  std::vector<bool> affectedKeys;  // by the crossovers at the selected link
  Crossover::DiagramHit hover;
  Crossover::LegendItem highlighted = Crossover::LegendItem::None;  // in the legend
};

// Needs an analysis. The window gives font and size.
void PaintDiagram(wxGraphicsContext& context, const wxWindow& window, const DiagramScene& scene);
