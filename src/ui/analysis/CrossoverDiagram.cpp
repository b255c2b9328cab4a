/*
 * Shows a crossover analysis as a picture that scrolls sideways, and turns mouse, key and scroll
 * bar input into scrolling, zooming, hovering and selecting. What PaintDiagram draws is kept in
 * m_scene: SetAnalysis fills it, the handlers change its view, selection or hover, and OnPaint
 * passes it on whole. Handlers that move the view finish with UpdateView, which adjusts the scroll
 * bar and asks for a repaint. A timer advances the offspring playback, and the owner hears of
 * events through optional callbacks.
 */
#include "ui/analysis/CrossoverDiagram.h"

#include <wx/dcclient.h>
#include <wx/dcmemory.h>
#include <wx/graphics.h>
#include <wx/settings.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "ui/settings/Preferences.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"

using namespace Crossover;

namespace {

constexpr double kLine = 40;  // pixels that one step scrolls
// Pixels between a click and a drag: 3 to either side still count as a click, 4 start scrolling.
constexpr int kDragStart = 4;

// Skips a callback that the owner hasn't set. Arguments are copied, so they outlast a callback
// that replaces the analysis they came from.
template <typename Function, typename... Arguments>
void Call(const Function& function, Arguments... arguments) {
  if (function) function(arguments...);
}

// A row without a type name gets a fixed grey that isn't adjusted to the theme. An invalid colour
// from the preferences falls back to a lighter grey, which is.
wxColour GetGeneColour(const SideRow& row) {
  if (row.typeName.empty()) return {150, 150, 150};
  const wxColour colour = Preferences::GetOptions().GetGeneColor(row.typeName);
  return AdjustColourForTheme(colour.IsOk() ? colour : wxColour(200, 200, 200));
}

}  // namespace

CrossoverDiagram::CrossoverDiagram(wxWindow* parent)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
               wxHSCROLL | wxFULL_REPAINT_ON_RESIZE | wxWANTS_CHARS, wxS("panel")) {
  // Stops the system from erasing the background before each paint, which would flicker, as
  // OnPaint covers the whole client area.
  SetBackgroundStyle(wxBG_STYLE_PAINT);
  SetMinSize(FromDIP(wxSize(420, 180)));
  UpdateSize();
  Bind(wxEVT_PAINT, [this](wxPaintEvent&) { OnPaint(); });
  Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    UpdateSize();
    event.Skip();
  });
  for (const auto& type : {wxEVT_SCROLLWIN_TOP, wxEVT_SCROLLWIN_BOTTOM, wxEVT_SCROLLWIN_LINEUP,
                           wxEVT_SCROLLWIN_LINEDOWN, wxEVT_SCROLLWIN_PAGEUP, wxEVT_SCROLLWIN_PAGEDOWN,
                           wxEVT_SCROLLWIN_THUMBTRACK, wxEVT_SCROLLWIN_THUMBRELEASE})
    Bind(type, &CrossoverDiagram::OnScroll, this);
  Bind(wxEVT_MOUSEWHEEL, &CrossoverDiagram::OnMouseWheel, this);
  Bind(wxEVT_LEFT_DOWN, &CrossoverDiagram::OnLeftDown, this);
  Bind(wxEVT_LEFT_UP, &CrossoverDiagram::OnLeftUp, this);
  Bind(wxEVT_LEFT_DCLICK, &CrossoverDiagram::OnLeftDoubleClick, this);
  Bind(wxEVT_MOTION, &CrossoverDiagram::OnMouseMove, this);
  Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { SetHover({}); });
  // wx expects this handler in a window that captures the mouse. Resetting both flags turns later
  // movement back into hovering.
  Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { m_pressed = m_dragging = false; });
  Bind(wxEVT_KEY_DOWN, &CrossoverDiagram::OnKeyDown, this);
  // OnPaint draws a frame only while the window has the focus, so gaining or losing it needs a
  // repaint.
  for (const auto& type : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS})
    Bind(type, [this](wxFocusEvent& event) {
      Refresh();
      event.Skip();
    });
  m_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { OnTimer(); });
  FollowTheme(*this, [this] {
    UpdateColours();
    Refresh();
  });
}

// Keeps one colour a row, in the order of m_scene.rows, so it has to run again when the rows or
// the theme change.
void CrossoverDiagram::UpdateColours() {
  for (const int parent : {0, 1}) {
    m_scene.geneColours[parent].clear();
    for (const SideRow& row : m_scene.rows[parent]) m_scene.geneColours[parent].push_back(GetGeneColour(row));
  }
}

void CrossoverDiagram::SetAnalysis(std::shared_ptr<const Analysis> analysis, CrossoverTextUtils::Rows rows,
                                   bool showAll) {
  m_timer.Stop();
  m_scene.playback.Clear();
  m_scene.analysis = std::move(analysis);
  m_scene.rows = std::move(rows);
  UpdateColours();
  m_scene.view.SetRowCount(m_scene.analysis ? m_scene.analysis->rows.size() : 0);
  if (showAll) m_scene.view.ShowAll();
  const std::size_t links = m_scene.analysis ? m_scene.analysis->links.size() : 0;
  // A selection survives a new analysis if its index still exists. With 5 links the last index is
  // 4, so a selected 5 becomes -1. This must come before FindAffectedKeys, which uses the index
  // unchecked.
  if (m_scene.selectedLink >= static_cast<int>(links)) m_scene.selectedLink = -1;
  FindAffectedKeys();
  m_scene.highlighted = LegendItem::None;
  // The old hit holds indices into the analysis just replaced, so it can't be kept.
  m_scene.hover = {};
  Call(onHoverItem, LegendItem::None);
  UnsetToolTip();
  UpdateSize();
}

void CrossoverDiagram::Clear() {
  SetAnalysis(nullptr, {}, true);
}

// Without a selection the old flags stay, so affectedKeys counts only while selectedLink isn't
// negative. Otherwise assign gives each key a cleared flag before the link's effects set theirs.
void CrossoverDiagram::FindAffectedKeys() {
  if (m_scene.selectedLink < 0) return;
  const Analysis& analysis = *m_scene.analysis;
  const Link& link = analysis.links[static_cast<std::size_t>(m_scene.selectedLink)];
  m_scene.affectedKeys.assign(analysis.keys.size(), false);
  for (const auto& effect : CrossoverTextUtils::ListLinkEffects(analysis, link))
    m_scene.affectedKeys[effect.key] = true;
}

// Doesn't call onLinkSelected, so an owner that sets the selection isn't told of its own change.
// OnLeftUp makes that call for clicks.
void CrossoverDiagram::SetSelectedLink(int index) {
  if (index == m_scene.selectedLink) return;
  m_scene.selectedLink = index;
  FindAffectedKeys();
  Refresh();
  if (index < 0) return;

  const Analysis& analysis = *m_scene.analysis;
  const Link& link = analysis.links[static_cast<std::size_t>(index)];
  const DiagramLayout& layout = m_scene.view.GetLayout();
  const auto centre = [&](int parent) {
    return m_scene.view.GetCentre(analysis.rowOf[parent][link.positions[parent]]);
  };
  const auto isVisible = [&](double x) { return x >= layout.left && x <= layout.right; };
  // One visible end is enough to leave the view alone. Otherwise the midpoint of the ends moves to
  // the middle: with ends at 900 and 1000 and a visible span from 100 to 700, it scrolls by 950 -
  // 400 = 550.
  if (isVisible(centre(0)) || isVisible(centre(1))) return;
  m_scene.view.ScrollBy((centre(0) + centre(1)) / 2 - (layout.left + layout.right) / 2);
  UpdateView();
}

void CrossoverDiagram::SetHighlightedItem(LegendItem item) {
  if (std::exchange(m_scene.highlighted, item) != item) Refresh();
}

void CrossoverDiagram::ShowOffspring(Offspring offspring) {
  if (!m_scene.analysis) return;
  SetHover({});
  m_scene.playback.Start(*m_scene.analysis, std::move(offspring));
  m_timer.Start(OffspringPlayback::kTickMilliseconds);
  Refresh();
}

void CrossoverDiagram::OnTimer() {
  const OffspringPlayback::Step step = m_scene.playback.Advance();
  if (!m_scene.playback.IsRunning()) m_timer.Stop();
  Refresh();
  // The callbacks come last, once the timer agrees with the playback, because the owner may change
  // the scene in them. A negative crossover means this tick reached none.
  if (step.crossover >= 0) Call(onCrossoverReached, static_cast<std::size_t>(step.crossover));
  if (step.finished) Call(onAnimationFinished);
}

void CrossoverDiagram::UpdateSize() {
  // Measures the widest label in the window's current font. At 70 pixels the view is given 33 + 70
  // = 103.
  int labels = 0;
  for (const wxString label : {wxS("This genome"), wxS("Partner"), wxS("Offspring")})
    labels = std::max(labels, GetTextExtent(label).x);
  const wxSize size = GetClientSize();
  m_scene.view.SetSize(size.x, size.y, 33 + labels);
  UpdateView();
}

void CrossoverDiagram::UpdateView() {
  const DiagramView& view = m_scene.view;
  // The total width is rounded up, so 1200.3 gives a range of 1201 and the last fraction isn't cut
  // off. When all fits, a range of 0 removes the bar.
  if (m_scene.analysis && view.NeedsScrollbar())
    SetScrollbar(wxHORIZONTAL, static_cast<int>(view.GetScroll()), static_cast<int>(view.GetVisibleWidth()),
                 static_cast<int>(std::ceil(view.GetTotalWidth())));
  else
    SetScrollbar(wxHORIZONTAL, 0, 0, 0);
  Refresh();
}

void CrossoverDiagram::OnPaint() {
  // Has to be created even if nothing gets drawn, since on Windows it marks the area as painted
  // and so ends the paint requests.
  wxPaintDC dc(this);
  const wxSize size = GetClientSize();
  wxBitmap picture;
  if (!picture.CreateWithDIPSize(size, GetContentScaleFactor())) return;
  {
    // In memory curves take a quarter of the time that they take in a window.
    wxMemoryDC memory(picture);
    memory.SetBackground(wxBrush(wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOW)));
    memory.Clear();
    const std::unique_ptr<wxGraphicsContext> context(wxGraphicsContext::Create(memory));
    if (context && m_scene.analysis) PaintDiagram(*context, *this, m_scene);
  }
  // The inner scope has closed the graphics context and then the memory DC by now, which releases
  // the bitmap for drawing.
  dc.DrawBitmap(picture, 0, 0);
  if (!HasFocus() || !m_scene.analysis) return;
  dc.SetPen(wxPen(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT)));
  dc.SetBrush(*wxTRANSPARENT_BRUSH);
  dc.DrawRectangle(GetClientRect());
}

void CrossoverDiagram::OnScroll(wxScrollWinEvent& event) {
  if (event.GetOrientation() != wxHORIZONTAL || !m_scene.analysis) return;
  DiagramView& view = m_scene.view;
  // Thumb events are what remains for the last branch, and their position is in the pixels that
  // UpdateView gave the scroll bar.
  const wxEventType type = event.GetEventType();
  if (type == wxEVT_SCROLLWIN_TOP)
    view.ScrollTo(0);
  else if (type == wxEVT_SCROLLWIN_BOTTOM)
    view.ScrollTo(view.GetTotalWidth());
  else if (type == wxEVT_SCROLLWIN_LINEUP)
    view.ScrollBy(-kLine);
  else if (type == wxEVT_SCROLLWIN_LINEDOWN)
    view.ScrollBy(kLine);
  else if (type == wxEVT_SCROLLWIN_PAGEUP)
    view.ScrollBy(-view.GetVisibleWidth());
  else if (type == wxEVT_SCROLLWIN_PAGEDOWN)
    view.ScrollBy(view.GetVisibleWidth());
  else
    view.ScrollTo(event.GetPosition());
  UpdateView();
}

void CrossoverDiagram::OnMouseWheel(wxMouseEvent& event) {
  if (!m_scene.analysis) return;
  // With the usual delta of 120 a rotation of -240 gives -2, and a smooth wheel's 30 gives 0.25.
  // The max prevents a division by zero.
  const double notches = static_cast<double>(event.GetWheelRotation()) / std::max(event.GetWheelDelta(), 1);
  if (event.GetWheelAxis() == wxMOUSE_WHEEL_HORIZONTAL || event.ShiftDown())
    m_scene.view.ScrollBy(kLine * notches);
  else
    m_scene.view.Zoom(event.GetX(), notches);
  UpdateView();
}

void CrossoverDiagram::OnKeyDown(wxKeyEvent& event) {
  DiagramView& view = m_scene.view;
  const double middle = (view.GetLayout().left + view.GetLayout().right) / 2;
  // HasModifiers ignores Shift, so Shift+Tab still gets through, while combinations with Ctrl or
  // Alt are passed on.
  if (event.HasModifiers() || !m_scene.analysis) return event.Skip();
  switch (event.GetKeyCode()) {
    case WXK_LEFT:
      view.ScrollBy(-kLine);
      break;
    case WXK_RIGHT:
      view.ScrollBy(kLine);
      break;
    case WXK_PAGEUP:
      view.ScrollBy(-view.GetVisibleWidth());
      break;
    case WXK_PAGEDOWN:
      view.ScrollBy(view.GetVisibleWidth());
      break;
    case WXK_HOME:
      view.ScrollTo(0);
      break;
    case WXK_END:
      view.ScrollTo(view.GetTotalWidth());
      break;
    case '+':
    case '=':
    case WXK_NUMPAD_ADD:
      view.Zoom(middle, 1);
      break;
    case '-':
    case WXK_NUMPAD_SUBTRACT:
      view.Zoom(middle, -1);
      break;
    // wxWANTS_CHARS brings Tab here instead of moving the focus, so without this the keyboard
    // couldn't leave the diagram.
    case WXK_TAB:
      Navigate(event.ShiftDown() ? wxNavigationKeyEvent::IsBackward : wxNavigationKeyEvent::IsForward);
      return;
    default:
      return event.Skip();
  }
  UpdateView();
}

DiagramHit CrossoverDiagram::FindHit(const wxMouseEvent& event) const {
  if (!m_scene.analysis) return {};
  return Crossover::HitTest(*m_scene.analysis, m_scene.view, m_scene.playback, event.GetX(), event.GetY());
}

void CrossoverDiagram::OnLeftDown(wxMouseEvent& event) {
  SetFocus();
  m_pressX = event.GetX();
  m_pressScroll = m_scene.view.GetScroll();
  m_pressed = true;
  m_dragging = false;
  if (!HasCapture()) CaptureMouse();
}

void CrossoverDiagram::OnLeftUp(wxMouseEvent& event) {
  if (HasCapture()) ReleaseMouse();
  // A click is a press and release without a drag between. wx sends a double click in place of the
  // second press, so the release after it finds m_pressed false and selects nothing.
  const bool clicked = std::exchange(m_pressed, false) && !std::exchange(m_dragging, false);
  if (!clicked || !m_scene.analysis) return;
  const DiagramHit hit = FindHit(event);
  if (hit.kind == DiagramHitKind::OffspringCell || hit.kind == DiagramHitKind::MissingMarker) return;
  // There is no return here, so a click on a crossover curve goes on to the selection below.
  if (hit.kind == DiagramHitKind::CrossoverCurve)
    Call(onCrossoverReached, static_cast<std::size_t>(hit.crossover));
  if (hit.link == m_scene.selectedLink) return;
  SetSelectedLink(hit.link);
  Call(onLinkSelected, hit.link);
}

void CrossoverDiagram::OnLeftDoubleClick(wxMouseEvent& event) {
  const DiagramHit hit = FindHit(event);
  const auto position = static_cast<std::size_t>(hit.position);
  switch (hit.kind) {
    case DiagramHitKind::None:
      return;
    // A link joins a gene of each parent, and the double click opens the one of parent 0.
    case DiagramHitKind::LinkCurve:
      return Call(onOpenGene, 0, m_scene.analysis->links[static_cast<std::size_t>(hit.link)].positions[0]);
    case DiagramHitKind::OffspringCell: {
      const OffspringGene& gene = m_scene.playback.GetGenes()[static_cast<std::size_t>(hit.offspringGene)];
      return Call(onOpenGene, gene.parent, gene.position);
    }
    default:
      return Call(onOpenGene, hit.parent, position);
  }
}

void CrossoverDiagram::OnMouseMove(wxMouseEvent& event) {
  if (!m_pressed || !event.LeftIsDown()) return SetHover(FindHit(event));
  const int distance = event.GetX() - m_pressX;
  // Once begun, a drag stays one even if the pointer comes back to where it started, or the
  // release would count as a click.
  m_dragging = m_dragging || std::abs(distance) >= kDragStart;
  if (!m_dragging || !m_scene.analysis) return;
  // Counts from the press and not from the last movement, so errors don't add up. Pressed at 300
  // with scroll 100 and now at 250, the distance is -50 and the scroll becomes 150.
  m_scene.view.ScrollTo(m_pressScroll - distance);
  UpdateView();
}

void CrossoverDiagram::SetHover(const DiagramHit& hit) {
  if (hit == m_scene.hover) return;
  const LegendItem before = std::exchange(m_scene.hover, hit).item;
  // Compares items and not whole hits, so moving between two genes with the same item changes the
  // tooltip without calling the owner.
  if (hit.item != before) Call(onHoverItem, hit.item);
  if (hit.kind == DiagramHitKind::None)
    UnsetToolTip();
  else
    SetToolTip(ToWx(DescribeHit(*m_scene.analysis, m_scene.rows, m_scene.playback, hit)));
  Refresh();
}
