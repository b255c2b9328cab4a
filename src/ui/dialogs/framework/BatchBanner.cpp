/*
 * Builds a coloured panel with a bold count of the genes and, below it, one line of their
 * positions in the genome. The texts are made once from the genes passed in, and the panel is
 * returned without being placed, so the caller adds it to a sizer.
 */
#include "ui/dialogs/framework/BatchBanner.h"

#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>

#include "model/core/Genome.h"

namespace {

constexpr std::size_t kMostNumbers = 20;
const wxColour kBackground(255, 250, 205);

// "Editing genes: 3, 4, 9", as the gene list numbers them.
wxString ListPositions(const Genome& genome, const std::vector<Gene*>& genes) {
  wxString text = wxS("Editing genes: ");
  // With 23 genes the loop stops after twenty positions and the text ends in ", ... (3 more)".
  for (std::size_t i = 0; i < std::min(genes.size(), kMostNumbers); ++i)
    text << (i ? wxS(", ") : wxS("")) << genome.IndexOf(genes[i]);
  if (genes.size() > kMostNumbers)
    text << wxString::Format(wxS(", ... (%zu more)"), genes.size() - kMostNumbers);
  return text;
}

}  // namespace

wxWindow* CreateBatchBanner(wxWindow* parent, const Genome& genome, const std::vector<Gene*>& genes) {
  auto* banner = new wxPanel(parent);
  banner->SetBackgroundColour(kBackground);
  const int border = parent->FromDIP(5);
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  auto* title =
      new wxStaticText(banner, wxID_ANY, wxString::Format(wxS("Batch Editing %zu Genes"), genes.size()));
  title->SetFont(title->GetFont().Bold());
  // The small width and the ellipsis keep a long list from widening the dialog.
  auto* detail = new wxStaticText(banner, wxID_ANY, ListPositions(genome, genes), wxDefaultPosition,
                                  parent->FromDIP(wxSize(100, -1)), wxST_ELLIPSIZE_END);
  detail->SetFont(detail->GetFont().Smaller());
  // The background is a fixed light colour, so the light text of a dark theme would be hard to
  // read on it.
  for (wxWindow* text : {title, detail}) text->SetForegroundColour(*wxBLACK);
  sizer->Add(title, 0, wxEXPAND | wxALL, border);
  sizer->Add(detail, 1, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, border);
  banner->SetSizer(sizer);
  return banner;
}
