/*
 * Compares a child genome with the two parent genomes that it records and shows, gene by gene,
 * which of them it could have come from. ShowParentMatches gets the paths from FindParentFiles,
 * loads both files, lets FindGeneOrigins compare the genes and hands the result to a frame of its
 * own. In the frame, one index means the same thing throughout: a gene's place in the child, its
 * entry in the origins, its slot in the band and its row in the list. The selection lives in the
 * list; a click in the band sets it there, and the list's events repaint the band.
 */
#include "ui/analysis/ParentMatchesWindow.h"

#include <wx/dcbuffer.h>
#include <wx/filename.h>
#include <wx/frame.h>
#include <wx/msgdlg.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "analysis/crossover/ParentMatches.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeReader.h"
#include "ui/panels/GenomeFileDialogs.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/CloseKeys.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WrappedTextPanel.h"

namespace {

constexpr int kGap = 12;
constexpr const wxChar* kUnavailable = wxS("Parent Matches Unavailable");

// The enum value is the index, so the colours must stay in the order of ParentMatch, and a sixth
// value would need a sixth colour. The casts keep the low eight bits: 0x3E74BC gives 0x3E, 0x74
// and 0xBC as red, green and blue.
wxColour GetMatchColour(ParentMatch match) {
  constexpr std::array<unsigned long, 5> kColours = {0x3E74BC, 0xB15525, 0x5C8F50, 0x7F7F7F, 0xB8A771};
  const unsigned long rgb = kColours[static_cast<std::size_t>(match)];
  return {static_cast<unsigned char>(rgb >> 16), static_cast<unsigned char>(rgb >> 8),
          static_cast<unsigned char>(rgb)};
}
wxString GetMatchLabel(ParentMatch match) {
  return ToWx(kParentMatchLabels[static_cast<std::size_t>(match)]);
}

// In the order of the column numbers that MakeList writes to. The widths are scaled by FromDIP
// when the columns are added.
constexpr struct {
  const wchar_t* title;
  int width;
} kColumns[] = {{L"Child #", 70},
                {L"Gene", 320},
                {L"Parent match", 150},
                {L"Mother positions", 210},
                {L"Father positions", 210}};

// A snapshot: it outlives the genome and the window that it was opened from.
class ParentMatchesWindow : public wxFrame {
 public:
  // The child is read during construction alone, for the texts of the list; no reference to it is
  // kept. The band is made before the list, so its handlers may use m_list just because they run
  // later, when both exist.
  ParentMatchesWindow(const Genome& child, const std::array<std::string, 2>& paths,
                      std::vector<GeneOrigin> origins)
      : wxFrame(nullptr, wxID_ANY, wxS("Parent Matches")), m_origins(std::move(origins)) {
    auto* panel = new wxPanel(this);
    auto* layout = new wxBoxSizer(wxVERTICAL);
    constexpr int kSides = wxLEFT | wxRIGHT;
    // The share is the part of the spare height that a window takes. The list gets 1 and the rest
    // 0, so a taller window means more rows.
    const auto add = [&](wxWindow* window, int borders, int share = 0) {
      layout->Add(window, share, wxEXPAND | borders, FromDIP(kGap));
    };
    const auto addText = [&](const wxString& text, int borders) {
      auto* wrapped = new WrappedTextPanel(panel);
      wrapped->SetText(text);
      add(wrapped, borders);
    };
    addText(wxS("Each band shows where a gene in the current child genome could have come from. Identical "
                "genes in "
                "both parents can leave its origin ambiguous.\nAn unmatched gene may have mutated or been "
                "edited.\nThe duplication generation counter is ignored; the parentage header is excluded."),
            wxALL);
    for (const int parent : {0, 1}) {
      const wxString path = ToWx(paths[parent]);
      auto* text = new wxStaticText(panel, wxID_ANY, wxString());
      // SetLabelText shows an ampersand in a file name as it is; as a plain label it would mark a
      // shortcut letter.
      text->SetLabelText((parent == 0 ? wxS("Mother: ") : wxS("Father: ")) + wxFileName(path).GetFullName());
      text->SetToolTip(path);
      add(text, kSides | wxBOTTOM);
    }
    add(MakeBand(panel), kSides);
    layout->Add(MakeLegend(panel), 0, wxALL, FromDIP(kGap));
    addText(ToWx(CountOrigins(m_origins)), kSides | wxBOTTOM);
    add(MakeList(panel, child), kSides | wxBOTTOM, 1);
    panel->SetSizer(layout);
    SetSize(FromDIP(wxSize(1050, 720)));
    BindCloseKeys(*this, [this] { Close(); });
    m_list->SetFocus();
  }

 private:
  wxWindow* MakeBand(wxWindow* parent) {
    m_band = new wxPanel(parent);
    m_band->SetMinSize(FromDIP(wxSize(-1, 42)));
    // wxAutoBufferedPaintDC needs this style. The system then leaves the background alone, and
    // PaintBand has to fill the whole area.
    m_band->SetBackgroundStyle(wxBG_STYLE_PAINT);
    m_band->Bind(wxEVT_PAINT, [this](wxPaintEvent&) { PaintBand(); });
    // Every slot's edges depend on the full width, so a new size repaints the whole band and not
    // just the uncovered part.
    m_band->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
      m_band->Refresh();
      event.Skip();
    });
    m_band->Bind(wxEVT_MOTION, [this](wxMouseEvent& event) {
      const long gene = FindGene(event.GetX());
      if (gene >= 0)
        m_band->SetToolTip(wxString::Format(wxS("Child gene #%ld: "), gene) +
                           GetMatchLabel(m_origins[static_cast<std::size_t>(gene)].match));
    });
    m_band->Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
      const long gene = FindGene(event.GetX());
      if (gene < 0) return;
      constexpr long kStates = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
      // Setting the state makes the list send its selection event, which repaints the band; no
      // Refresh is needed here.
      m_list->SetItemState(gene, kStates, kStates);
      m_list->EnsureVisible(gene);
    });
    return m_band;
  }

  wxSizer* MakeLegend(wxWindow* parent) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    for (std::size_t i = 0; i < kParentMatchLabels.size(); ++i) {
      const auto match = static_cast<ParentMatch>(i);
      auto* swatch = new wxPanel(parent, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(16, 16)));
      swatch->SetBackgroundColour(GetMatchColour(match));
      row->Add(swatch, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(4));
      row->Add(new wxStaticText(parent, wxID_ANY, GetMatchLabel(match)), 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT,
               FromDIP(kGap));
    }
    return row;
  }

  wxWindow* MakeList(wxWindow* parent, const Genome& child) {
    m_list = new DarkModeListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                  wxLC_REPORT | wxLC_SINGLE_SEL);
    for (const auto& [title, width] : kColumns)
      m_list->AppendColumn(title, wxLIST_FORMAT_LEFT, FromDIP(width));
    // The origins must be those of this child, one per gene in the same order, as GetGene(i) is
    // dereferenced unchecked.
    for (std::size_t i = 0; i < m_origins.size(); ++i) {
      const Gene& gene = *child.GetGene(i);
      const std::string caption = child.GetGeneCaption(gene);
      const auto& [match, positions] = m_origins[i];
      const long row = m_list->InsertItem(static_cast<long>(i), wxString::Format(wxS("#%zu"), i));
      m_list->SetItem(row, 1, ToWx(caption.empty() ? gene.GetSummary() : caption));
      m_list->SetItem(row, 2, GetMatchLabel(match));
      // Side 0, the mother, goes to column 3 and side 1, the father, to column 4.
      for (const int side : {0, 1})
        m_list->SetItem(row, 3 + side, ToWx(FormatMatchPositions(positions[side])));
    }
    // Deselection counts too: without it the marker would stay in the band after the list has lost
    // its selection.
    for (const auto& type : {wxEVT_LIST_ITEM_SELECTED, wxEVT_LIST_ITEM_DESELECTED})
      m_list->Bind(type, [this](wxListEvent& event) {
        m_band->Refresh();
        event.Skip();
      });
    return m_list;
  }

  // Maps a pixel to a gene, or to -1 without genes or width, which also avoids dividing by zero.
  // With 200 genes on 1000 pixels, x = 999 gives 199; x = 1000 would give 200 and is held at 199.
  // A negative x counts as 0.
  long FindGene(int x) const {
    const auto count = static_cast<long>(m_origins.size());
    const int width = m_band->GetClientSize().x;
    if (count == 0 || width <= 0) return -1;
    return std::min(count * std::max(x, 0) / width, count - 1);
  }

  void PaintBand() {
    wxAutoBufferedPaintDC dc(m_band);
    const auto [width, height] = std::pair(m_band->GetClientSize().x, m_band->GetClientSize().y);
    const std::size_t count = m_origins.size();
    // Both edges come from the same formula instead of adding up rounded widths, so neighbours
    // meet without gaps: three genes on 100 pixels start at 0, 33 and 66 and end at 100. Without
    // genes it is not called, so it cannot divide by zero.
    const auto getLeft = [&, w = static_cast<std::size_t>(std::max(width, 0))](std::size_t gene) {
      return static_cast<int>(gene * w / count);
    };
    dc.SetBackground(wxBrush(m_band->GetBackgroundColour()));
    dc.Clear();
    dc.SetPen(*wxTRANSPARENT_PEN);
    for (std::size_t i = 0; i < count; ++i) {
      dc.SetBrush(wxBrush(GetMatchColour(m_origins[i].match)));
      // With more genes than pixels some slots have no width; they still get one pixel. Of 2000
      // genes on 1000 pixels, genes 0 and 1 both fall on x = 0 and the later one covers the
      // earlier.
      dc.DrawRectangle(getLeft(i), 0, std::max(getLeft(i + 1) - getLeft(i), 1), height);
    }
    const long selected = m_list->GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED);
    if (selected < 0 || count == 0) return;
    // The middle of the selected slot: gene 2 of 4 on 100 pixels gives 2.5 * 100 / 4 = 62.5, drawn
    // at 62.
    const int x =
        static_cast<int>((static_cast<double>(selected) + 0.5) * width / static_cast<double>(count));
    // The thin white line goes over the wide black one, so that the marker stands out against
    // light and dark colours alike. The order matters.
    for (const wxPen& pen : {wxPen(*wxBLACK, 3), wxPen(*wxWHITE, 1)}) {
      dc.SetPen(pen);
      dc.DrawLine(x, 0, x, height);
    }
  }

  const std::vector<GeneOrigin> m_origins;
  wxPanel* m_band = nullptr;
  DarkModeListCtrl* m_list = nullptr;
};

}  // namespace

std::array<std::string, 2> FindParentFiles(PanelHost& host) {
  const Genome* child = host.GetGenome();
  if (!child) return {};
  ParentPlaces places{
      host.GetGenomeSource().path,
      [child] {
        return FromWx(Preferences::GetOptions().GetGeneticsFolder(static_cast<GameType>(child->GetGame())));
      },
      {}};
  for (PanelHost* window : GetMainWindows()) places.openPaths.push_back(window->GetGenomeSource().path);
  // One path alone is dropped as well, so callers need to test just the first.
  auto paths = FindParentGenomeFiles(child, places);
  if (paths[0].empty() || paths[1].empty()) paths = {};
  return paths;
}

void ShowParentMatches(PanelHost& host, wxWindow* parent) {
  const std::array<std::string, 2> paths = FindParentFiles(host);
  if (paths[0].empty()) {
    wxMessageBox(wxS("Both recorded parent genome files must be available to show parent matches."),
                 kUnavailable, wxOK | wxICON_INFORMATION, parent);
    return;
  }
  // There is a genome here: without one FindParentFiles returns empty paths, and the function has
  // already returned.
  const Genome& child = *host.GetGenome();
  std::array<std::unique_ptr<Genome>, 2> genomes{MakeGenome(), MakeGenome()};
  for (const int side : {0, 1}) {
    GenomeReader reader;
    // A file that loads but belongs to another game version is refused like an unreadable one. The
    // first parent that fails ends the function, so there is one message at most.
    if (reader.LoadFile(paths[side], *genomes[side]) &&
        genomes[side]->GetGameVersion() == child.GetGameVersion())
      continue;
    wxMessageBox(wxS("The parent file could not be loaded as the child's genome version:\n") +
                     ToWx(paths[side]) + wxS("\n") + ToWx(reader.errorMessage),
                 kUnavailable, wxOK | wxICON_INFORMATION, parent);
    return;
  }
  // The loaded parents are freed on return; the window takes over the origins and copies what else
  // it shows. As a wxFrame it destroys itself when closed, so nobody deletes it here.
  auto* window = new ParentMatchesWindow(child, paths, FindGeneOrigins(child, *genomes[0], *genomes[1]));
  // Not its child, so that it stays when the window over which it opens is closed.
  const wxRect below = parent->GetRect();
  // Centred over the parent: one at x = 100 and 1250 wide puts a window 1050 wide at x = 200.
  window->Move(below.GetPosition() + (below.GetSize() - window->GetSize()) / 2);
  window->Show();
}
