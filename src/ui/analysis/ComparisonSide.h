#pragma once
#include <memory>
#include <string>

#include "model/core/Genome.h"
#include "ui/analysis/AnalysedGenome.h"

class wxWindow;

// One of the two genomes that a window compares. A plain value, so that a comparison that fails can be
// forgotten.
struct ComparisonSide {
  AnalysedGenome origin;
  std::string captionOverridePath = {};           // captions that the user attached
  std::shared_ptr<const Genome> windowCopy = {};  // of an open genome, for when its window has closed
  bool isUnsaved = false;                         // the open genome isn't what its file holds
};

// "norn.gen (unsaved changes)"
std::string GetComparisonSideTitle(const ComparisonSide& side, bool withExtension);

// The genome as it is now. Null after telling the user why, or when the user cancelled. `sideName` is "Left"
// or "Right".
std::unique_ptr<Genome> LoadComparisonSide(ComparisonSide& side, const wxString& sideName, wxWindow* parent);

// Replaces the genome's captions and notes with those of exactly this file. On failure they stay.
bool ReadCaptionFile(Genome& genome, const std::string& path);
