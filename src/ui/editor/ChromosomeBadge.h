#pragma once
#include <wx/bitmap.h>
#include <wx/panel.h>

#include "model/core/GenomeListener.h"

// A small picture of the open genome. A click opens the whole chromosome map.
class ChromosomeBadge : public wxPanel {
 public:
  explicit ChromosomeBadge(wxWindow* parent);

  void SetGenome(Genome* genome);

 private:
  void OnPaint();
  void OnLeftUp();

  GenomeListener m_listener{[this](Genome::ChangeType, std::uint64_t) { Refresh(); }};
  wxBitmap m_picture;
  std::pair<std::uint64_t, std::uint64_t> m_drawn;  // the genome and its change count
};
