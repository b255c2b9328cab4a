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

// Why a gene can't be shown.
enum class JumpFailure {
  None,
  WindowClosed,        // and the genome was never saved
  GenomeChanged,       // in the window that it was read from
  OtherWindowChanged,  // the window that has its file open shows something else
  FileChanged
};
// Shows a gene in the main window that has the genome, or opens its file.
JumpFailure JumpToGene(const AnalysedGenome& genome, std::size_t gene);

// The same with what to tell the user when that isn't possible, else empty.
wxString ShowAnalysedGene(const AnalysedGenome& genome, std::size_t gene);

constexpr const wchar_t* kWindowClosed =
    L"That genome's window has closed, and the genome was never saved, so it can't be reopened.";
