/*
 * Paints a cached picture of the genome's bytes and renews it when the genome or its change count
 * differs from what was last drawn. Changes reported by the listener just ask for a repaint, so
 * several in a row can share one drawing.
 */
#include "ui/editor/ChromosomeBadge.h"

#include <wx/dcbuffer.h>

#include "analysis/ChromosomePicture.h"
#include "ui/dialogs/tools/ChromosomeMapDialog.h"
#include "ui/panels/PanelHost.h"

ChromosomeBadge::ChromosomeBadge(wxWindow* parent) : wxPanel(parent) {
  const wxSize size(kBadgeWidth, kBadgeHeight);
  SetMinSize(size);
  SetMaxSize(size);
  // wxAutoBufferedPaintDC requires this style, which also stops the background from being erased
  // first.
  SetBackgroundStyle(wxBG_STYLE_PAINT);
  SetCursor(wxCursor(wxCURSOR_HAND));
  SetToolTip(wxS("Click to view full chromosome map"));
  Bind(wxEVT_PAINT, [this](wxPaintEvent&) { OnPaint(); });
  Bind(wxEVT_LEFT_UP, [this](wxMouseEvent&) { OnLeftUp(); });
}

void ChromosomeBadge::SetGenome(Genome* genome) {
  m_listener.SetGenome(genome);
  Refresh();
}

// A badge that can't be seen isn't painted, so it costs nothing.
void ChromosomeBadge::OnPaint() {
  const Genome* genome = m_listener.GetGenome();
  // The genome's id is part of the stamp because two genomes can have the same change count.
  const auto stamp = genome ? std::pair(genome->GetGenomeId(), genome->GetChangeCount())
                            : std::pair(std::uint64_t{0}, std::uint64_t{0});
  if (!m_picture.IsOk() || stamp != m_drawn) {
    const Bytes none;
    const Bytes& bytes = genome ? genome->GetSaved().bytes : none;
    m_picture = MakeBitmap(bytes.empty() ? DrawEmptyBadge() : DrawChromosomeBadge(bytes));
    m_drawn = stamp;
  }
  wxAutoBufferedPaintDC dc(this);
  dc.DrawBitmap(m_picture, 0, 0);
  dc.SetPen(*wxBLACK_PEN);
  dc.SetBrush(*wxTRANSPARENT_BRUSH);
  dc.DrawRectangle(0, 0, kBadgeWidth, kBadgeHeight);
}

// Without a host or genes there is no map to show, so the click does nothing.
void ChromosomeBadge::OnLeftUp() {
  const Genome* genome = m_listener.GetGenome();
  PanelHost* host = FindPanelHost(this);
  if (host && genome && genome->GetGeneCount() > 0) ShowChromosomeMap(*host);
}
