/*
 * Lets genes be dragged out of the gene list, within it and into it. StartDrag and DragGenes
 * describe the dragged genes in a GeneDrag, and g_drag points to it while the toolkit runs the
 * drag, so a drop in this program can reach the genes without reading their text. GeneDropTarget
 * marks the row under the pointer, scrolls near the edges and sorts out the drop: genes of the
 * same panel are moved, other genes are pasted, and a file goes to the host to be opened. Pasting
 * and opening are queued with CallAfter, so the drop itself ends first.
 */
#include "ui/editor/GeneDragAndDrop.h"

#include <wx/dnd.h>
#include <wx/timer.h>
#include <wx/utils.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <utility>
#include <vector>

#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/GenePaste.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ModalWindows.h"

namespace {

struct GeneDrag;
const GeneDrag* g_drag = nullptr;  // while one runs

// A drag that began in a list of this program.
struct GeneDrag {
  const GeneEditorPanel* source;  // null for another window
  // Positions mean something only in the genome they were taken from, so OnData compares this
  // before it moves anything.
  std::uint64_t genomeId;
  std::vector<std::size_t> positions;
  std::size_t anchor;  // the gene that the mouse took hold of
  ClipboardGenes genes;

  // Clears the pointer however the drag ends, so a later drop from another program isn't taken for
  // one of ours.
  ~GeneDrag() { g_drag = nullptr; }
};

// DoDragDrop returns only when the drag is over. That is why g_drag may point to an object on the
// caller's stack.
void Run(const GeneDrag& drag, wxWindow& window, int flags) {
  CrossWindowGeneDataObject data(WriteClipboardText(*drag.genes));
  wxDropSource source(data, &window);
  g_drag = &drag;
  source.DoDragDrop(flags);
}

void StartDrag(GeneEditorPanel& panel, long row) {
  VirtualGeneListCtrl& list = panel.GetList();
  const auto anchor = panel.GetGeneIndexOfRow(row);
  if (!anchor) return;
  GeneDrag drag{&panel, panel.GetGenome()->GetGenomeId(), {*anchor}, *anchor, nullptr};
  // A drag that begins on a selected row takes the whole selection, otherwise just the gene held.
  // With 3, 4 and 7 selected, dragging 4 takes all three with anchor 4, while dragging 9 takes 9
  // alone.
  if (list.GetItemState(row, wxLIST_STATE_SELECTED)) drag.positions = panel.GetSelectedGeneIndices();
  drag.genes = std::make_shared<ClipboardGeneData>(ClipboardGeneData::Of(*panel.GetGenome(), drag.positions));

  Run(drag, list, wxDrag_DefaultMove);
}

class GeneDropTarget : public wxDropTarget {
 public:
  explicit GeneDropTarget(GeneEditorPanel& panel);

  wxDragResult OnDragOver(wxCoord x, wxCoord y, wxDragResult suggested) override;
  void OnLeave() override;
  wxDragResult OnData(wxCoord x, wxCoord y, wxDragResult suggested) override;

 private:
  long FindRow(const wxPoint& point) const;
  void ScrollNearEdge();
  void MoveDraggedGenes(std::size_t target);
  wxDragResult OpenFile();

  GeneEditorPanel& m_panel;
  VirtualGeneListCtrl& m_list;
  // Both data objects pass to the composite made in the constructor, and that one to the drop
  // target's base class, so nothing here deletes them.
  CrossWindowGeneDataObject* m_genes = new CrossWindowGeneDataObject;
  // Belongs to the main window, but the toolkit never passes on a drop that a child refuses.
  wxFileDataObject* m_files = new wxFileDataObject;
  // Kept from the last OnDragOver, since the timer has no position of its own.
  wxPoint m_pointer;
  wxTimer m_scrollTimer;  // the toolkit is silent while the pointer rests
};

GeneDropTarget::GeneDropTarget(GeneEditorPanel& panel) : m_panel(panel), m_list(panel.GetList()) {
  auto* either = new wxDataObjectComposite;
  // True makes genes the preferred format when a drag offers both.
  either->Add(m_genes, true);
  either->Add(m_files);
  SetDataObject(either);
  m_scrollTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
    ScrollNearEdge();
    m_panel.ShowDropRow(FindRow(m_pointer));
  });
}

long GeneDropTarget::FindRow(const wxPoint& point) const {
  int flags = 0;
  return m_list.HitTest(point, flags);
}

// Scrolls by one row within 49 pixels of the top or bottom, by three within 19. With row 20 on
// top, y = 30 brings row 19 into view and y = 10 row 17. At the lower end, 25 rows a page and a
// distance of 10 ask for row 20 + 25 - 1 + 3 = 47, cut to the last row.
void GeneDropTarget::ScrollNearEdge() {
  constexpr int kEdge = 49, kFastEdge = 19;
  const long top = m_list.GetTopItem();
  const long last = m_list.GetItemCount() - 1;
  if (last < 0) return;
  wxRect topRow;  // begins below the column headers, which are no part of y
  if (!m_list.GetItemRect(top, topRow)) return;
  const int y = m_pointer.y;
  const int fromEnd = m_list.GetClientSize().GetHeight() - topRow.y - y;
  const auto step = [](int distance) { return distance <= kFastEdge ? 3 : 1; };
  if (y <= kEdge)
    m_list.EnsureVisible(std::max(top - step(y), 0L));
  else if (fromEnd <= kEdge)
    m_list.EnsureVisible(std::min(top + m_list.GetCountPerPage() - 1 + step(fromEnd), last));
}

wxDragResult GeneDropTarget::OnDragOver(wxCoord x, wxCoord y, wxDragResult suggested) {
  if (IsModalWindowOpen()) return wxDragNone;  // the toolkit lets drops through to the windows behind
  if (GetMatchingPair() == wxDF_FILENAME) return wxDragCopy;
  constexpr int kScrollMilliseconds = 40;
  m_pointer = {x, y};
  m_panel.ShowDropRow(FindRow(m_pointer));
  // Starting a running timer would begin its interval anew, and a steadily moving pointer would
  // hold off the scrolling.
  if (!m_scrollTimer.IsRunning()) m_scrollTimer.Start(kScrollMilliseconds);
  return suggested == wxDragCopy ? wxDragCopy : wxDragMove;
}

// Without the stop, the list would scroll on after the pointer has gone.
void GeneDropTarget::OnLeave() {
  m_scrollTimer.Stop();
  m_panel.ShowDropRow(-1);
}

void GeneDropTarget::MoveDraggedGenes(std::size_t target) {
  // Holding Alt turns the sidebar's choice into its opposite for this drop.
  const bool isRelative = m_panel.IsRelativeDrag() != wxGetKeyState(WXK_ALT);
  // The target is one past the gene dropped on, hence the - 1. With anchor 4, a drop on gene 9
  // gives target 10 and an offset of 5; a drop on gene 2 gives 3 - 1 - 4 = -2, which is why the
  // values are made signed first.
  if (isRelative)
    m_panel.MoveGenesBy(g_drag->positions, static_cast<int>(target) - 1 - static_cast<int>(g_drag->anchor));
  else
    m_panel.MoveGenes(g_drag->positions, target);
}

wxDragResult GeneDropTarget::OpenFile() {
  // GetData fills m_files, so it has to run before the names are read. Of several files the first
  // is taken.
  if (!GetData() || m_files->GetFilenames().empty()) return wxDragNone;
  m_panel.CallAfter([host = m_panel.GetHost(), path = m_files->GetFilenames()[0]] {
    if (host && !IsModalWindowOpen()) host->OpenFile(path, false, wxString());
  });
  return wxDragCopy;
}

// The toolkit has told us before that the drag left the list.
wxDragResult GeneDropTarget::OnData(wxCoord x, wxCoord y, wxDragResult) {
  if (IsModalWindowOpen()) return wxDragNone;
  if (GetMatchingPair() == wxDF_FILENAME) return OpenFile();
  const Genome* genome = m_panel.GetGenome();
  if (!genome) return wxDragNone;
  // Below the rows there is no gene, and the drop goes to the end of the genome. On a row it goes
  // behind that row's gene, in genome order even if the list is sorted otherwise.
  const auto above = m_panel.GetGeneIndexOfRow(FindRow({x, y}));
  const std::size_t position = above ? *above + 1 : genome->GetGeneCount();
  if (g_drag && g_drag->source == &m_panel) {
    if (g_drag->genomeId != genome->GetGenomeId()) return wxDragNone;  // a file was loaded in the meantime
    MoveDraggedGenes(position);
    return wxDragMove;
  }

  // For a drag of this program the data isn't fetched, because TakeDroppedGenes then returns the
  // dragged genes and ignores the text.
  const ClipboardGenes genes = g_drag || GetData() ? TakeDroppedGenes(m_genes->GetText()) : nullptr;
  if (!genes) return wxDragNone;
  // Later, so that the program that they come from need not wait for the user's answers.
  m_panel.CallAfter([&panel = m_panel, genes, position] {
    wxGetTopLevelParent(&panel)->Raise();
    PasteIntoGenome(panel, genes, PasteMode::Ask, position);
  });
  return wxDragCopy;
}

}  // namespace

CrossWindowGeneDataObject::CrossWindowGeneDataObject(std::string text)
    : wxDataObjectSimple(wxDataFormat(wxS("Orvane_Genes"))), m_text(std::move(text)) {}

// The buffer must hold GetDataSize() bytes. No terminating zero is written.
bool CrossWindowGeneDataObject::GetDataHere(void* buffer) const {
  std::memcpy(buffer, m_text.data(), m_text.size());
  return true;
}

bool CrossWindowGeneDataObject::SetData(std::size_t length, const void* bytes) {
  m_text.assign(static_cast<const char*>(bytes), length);
  return true;
}

// The null source matches no panel, so even a drop on a gene list of this program is a paste and
// not a move.
void DragGenes(wxWindow& window, ClipboardGenes genes) {
  const GeneDrag drag{nullptr, 0, {}, 0, std::move(genes)};
  Run(drag, window, wxDrag_CopyOnly);
}

ClipboardGenes TakeDroppedGenes(const std::string& text) {
  if (g_drag) return g_drag->genes;
  auto genes = std::make_shared<ClipboardGeneData>();
  if (!ReadClipboardText(text, *genes)) return nullptr;
  // Genes read from a dropped text count as copied, whatever the text says.
  genes->isCut = false;
  return genes;
}

void EnableGeneDragAndDrop(GeneEditorPanel& panel) {
  // The list takes ownership of its drop target.
  panel.GetList().SetDropTarget(new GeneDropTarget(panel));
  panel.GetList().Bind(wxEVT_LIST_BEGIN_DRAG,
                       [&panel](wxListEvent& event) { StartDrag(panel, event.GetIndex()); });
}
