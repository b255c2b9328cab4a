#pragma once
#include <wx/string.h>

#include <cstddef>
#include <string>

#include "analysis/PartnerSource.h"

class PanelHost;

// A genome that an analysis has read, which may have changed since.
struct AnalysedGenome {
  PartnerSource source;  // of an open genome also with its file
  std::string fingerprint;
};

AnalysedGenome DescribeOpenGenome(PanelHost& window);

// Shows a gene in the main window that has the genome, or opens its file. What to tell the user when that
// isn't possible, else empty.
wxString ShowAnalysedGene(const AnalysedGenome& genome, std::size_t gene);
