/*
 * Draws the genome's saved bytes as a picture of chromosomes, where the user can point at a mark
 * to see its gene or click it to go to that gene in the main window. RefreshMap draws the picture
 * and fills m_markers, on opening and when the genome changes. Mouse positions on the panel become
 * indexes into m_markers, through which PointAt and ShowGeneOf reach the gene. The panel itself
 * knows only a bitmap and a rectangle to frame.
 */
#include "ui/dialogs/tools/ChromosomeMapDialog.h"

#include <wx/button.h>
#include <wx/dcbuffer.h>
#include <wx/msgdlg.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/statbox.h>

#include <algorithm>

#include "analysis/ChromosomePicture.h"
#include "model/core/Genome.h"
#include "model/queries/GeneTexts.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ToWx.h"

namespace {

wxString DescribeGene(const Gene& gene) {
  const std::string caption = gene.genome->GetGeneCaption(gene);
  return ToWx(caption.empty() ? GetDefaultGeneLabel(gene, 3) : caption);
}

// The picture with the mark under the mouse framed.
class ChromosomePaintPanel : public wxPanel {
 public:
  explicit ChromosomePaintPanel(wxWindow* parent) : wxPanel(parent) {
    // Stops the system from erasing the background, which wxAutoBufferedPaintDC requires; OnPaint
    // therefore clears the area itself.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetMinSize(wxSize(kMapWidth, kMapHeight));
    SetCursor(wxCursor(wxCURSOR_HAND));
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) { OnPaint(); });
  }

  void ShowPicture(const wxBitmap& picture) {
    m_picture = picture;
    Refresh();
  }
  void Highlight(const wxRect& mark) {
    if (mark == m_highlight) return;
    // Redraws just the old and the new frame. List items are evaluated from left to right, so the
    // exchange yields the old mark before the new one follows. The margin of 2 covers the frame,
    // which is drawn 1 outside the mark with a pen 2 wide.
    for (const wxRect& changed : {std::exchange(m_highlight, mark), mark})
      if (!changed.IsEmpty()) RefreshRect(wxRect(changed).Inflate(2));
  }

 private:
  void OnPaint() {
    wxAutoBufferedPaintDC dc(this);
    dc.SetBackground(wxBrush(GetBackgroundColour()));
    dc.Clear();
    // Drawn unscaled at 0, 0, so mouse positions in the panel can be compared with marker
    // positions directly.
    if (m_picture.IsOk()) dc.DrawBitmap(m_picture, 0, 0);
    if (m_highlight.IsEmpty()) return;
    dc.SetPen(wxPen(wxColour(255, 255, 0), 2));
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    dc.DrawRectangle(wxRect(m_highlight).Inflate(1));
  }

  wxBitmap m_picture;
  wxRect m_highlight;
};

class ChromosomeMapDialog : public GenomeWindow<wxDialog> {
 public:
  explicit ChromosomeMapDialog(PanelHost* host) : GenomeWindow(host, wxS("Chromosome Map")) {
    auto* main = new wxBoxSizer(wxVERTICAL);
    auto* map = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Gene Map"));
    m_panel = new ChromosomePaintPanel(map->GetStaticBox());
    map->Add(m_panel, 1, wxEXPAND | wxALL, FromDIP(5));
    main->Add(map, 1, wxEXPAND | wxALL, FromDIP(5));
    auto* close = new wxButton(this, wxID_CLOSE, wxS("Close"));
    close->SetDefault();
    main->Add(close, 0, wxALIGN_RIGHT | wxALL, FromDIP(10));
    SetSizerAndFit(main);
    CentreDialog(*this);
    close->SetFocus();

    Bind(
        wxEVT_BUTTON, [this](wxCommandEvent&) { Close(); }, wxID_CLOSE);
    m_panel->Bind(wxEVT_MOTION, [this](wxMouseEvent& event) { PointAt(FindMarker(event.GetPosition())); });
    m_panel->Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { PointAt(kNone); });
    m_panel->Bind(wxEVT_LEFT_DOWN,
                  [this](wxMouseEvent& event) { ShowGeneOf(FindMarker(event.GetPosition())); });
    RefreshMap();
  }

  bool FollowsHost() const override { return true; }

 private:
  static constexpr std::size_t kNone = ~std::size_t{0};

  void OnGenomeChanged() override { RefreshMap(); }

  void RefreshMap() {
    const Genome* genome = GetGenome();
    if (!genome) return;  // another one is on its way
    const Bytes& bytes = genome->GetSaved().bytes;
    // For the same genome without bytes the last picture stays. A different genome is drawn even
    // then, or the map would go on showing the previous one.
    const bool isNew = std::exchange(m_genomeId, genome->GetGenomeId()) != genome->GetGenomeId();
    if (bytes.empty() && !isNew) return;  // it can't be written at the moment
    // Done before m_markers is refilled, since m_hover is an index into the old list.
    if (bytes != m_drawnBytes || isNew) PointAt(kNone);
    m_drawnBytes = bytes;
    m_panel->ShowPicture(MakeBitmap(DrawChromosomeMap(*genome, m_markers)));
  }

  std::size_t FindMarker(const wxPoint& point) const {
    const auto found = std::ranges::find_if(
        m_markers, [&point](const GeneMarker& marker) { return GetPlace(marker).Contains(point); });
    return found == m_markers.end() ? kNone : static_cast<std::size_t>(found - m_markers.begin());
  }
  static wxRect GetPlace(const GeneMarker& marker) {
    return {marker.x, marker.y, GeneMarker::kWidth, GeneMarker::kHeight};
  }

  void PointAt(std::size_t marker) {
    // Motion events come in a stream; without this the tooltip would be set again for each of
    // them.
    if (marker == m_hover) return;
    m_hover = marker;
    m_panel->Highlight(marker == kNone ? wxRect() : GetPlace(m_markers[marker]));
    if (const Gene* gene = FindGene(marker))
      m_panel->SetToolTip(DescribeGene(*gene));
    else
      m_panel->UnsetToolTip();
  }

  // Null for none, and for a gene that is gone.
  const Gene* FindGene(std::size_t marker) const {
    // Looked up by id, since the genome may have changed after the markers were made.
    return marker != kNone && GetGenome() ? GetGenome()->FindGeneByUniqueId(m_markers[marker].geneId)
                                          : nullptr;
  }

  void ShowGeneOf(std::size_t marker) {
    const Gene* gene = FindGene(marker);
    if (!gene || !GetHost()) return;
    GetHost()->GoToGene(static_cast<std::size_t>(gene->genomeIndex));
    GetHost()->GetWindow()->Raise();
    // Comes last, because the window is on its way out after this.
    Close();
  }

  ChromosomePaintPanel* m_panel = nullptr;
  std::vector<GeneMarker> m_markers;
  std::size_t m_hover = kNone;
  Bytes m_drawnBytes;
  std::uint64_t m_genomeId = 0;  // whose they are
};

}  // namespace

void ShowChromosomeMap(PanelHost& host) {
  const Genome* genome = host.GetGenome();
  // A map that is already open is shown even if the genome has no genes.
  if ((genome && genome->GetGeneCount() > 0) || FindGenomeWindow<ChromosomeMapDialog>(&host))
    ShowGenomeWindow<ChromosomeMapDialog>(host).SetFocus();
  else
    wxMessageBox(wxS("Open a genome that contains genes."), wxS("Chromosome Map"), wxOK | wxICON_INFORMATION,
                 host.GetWindow());
}

wxBitmap MakeBitmap(const ChromosomePicture& picture) {
  constexpr bool kKeepsPixels = true;  // they stay ours
  // wxImage only borrows the pixels, three bytes each for red, green and blue, so the picture must
  // live until the bitmap has been made from them. The cast is there because the constructor takes
  // a pointer to non-const data.
  return wxImage(picture.width, picture.height, const_cast<unsigned char*>(picture.pixels.data()),
                 kKeepsPixels);
}
