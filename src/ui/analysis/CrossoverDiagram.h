#pragma once
#include <wx/timer.h>
#include <wx/window.h>

#include <functional>

#include "ui/analysis/DiagramPainter.h"

// Shows two parents and a child of theirs. The wheel zooms, dragging scrolls, a click selects a link, a
// double click opens a gene; the arrow keys, Home, End, + and - do the same as the wheel and the scrollbar.
class CrossoverDiagram : public wxWindow {
 public:
  explicit CrossoverDiagram(wxWindow* parent);

  // What the user did, and how far the animation is.
  std::function<void(int link)> onLinkSelected;  // -1: none
  std::function<void(int parent, std::size_t position)> onOpenGene;
  std::function<void(std::size_t crossover)> onCrossoverReached;  // or clicked
  std::function<void()> onAnimationFinished;
  std::function<void(Crossover::LegendItem item)> onHoverItem;

  // `showAll`: fits the whole into the window.
  void SetAnalysis(std::shared_ptr<const Crossover::Analysis> analysis, CrossoverTextUtils::Rows rows,
                   bool showAll);
  void Clear();
  int GetSelectedLink() const { return m_scene.selectedLink; }
  void SetSelectedLink(int link);  // scrolls to it
  void SetHighlightedItem(Crossover::LegendItem item);
  void ShowOffspring(Crossover::Offspring offspring);  // gene by gene
  const Crossover::OffspringPlayback& GetPlayback() const { return m_scene.playback; }

 private:
  void UpdateColours();
  void FindAffectedKeys();
  void UpdateSize();
  void UpdateView();  // after scrolling or zooming
  void SetHover(const Crossover::DiagramHit& hit);
  Crossover::DiagramHit FindHit(const wxMouseEvent& event) const;
  void OnPaint();
  void OnScroll(wxScrollWinEvent& event);
  void OnMouseWheel(wxMouseEvent& event);
  void OnLeftDown(wxMouseEvent& event);
  void OnLeftUp(wxMouseEvent& event);
  void OnLeftDoubleClick(wxMouseEvent& event);
  void OnMouseMove(wxMouseEvent& event);
  void OnKeyDown(wxKeyEvent& event);
  void OnTimer();

  DiagramScene m_scene;
  wxTimer m_timer;
  bool m_pressed = false;
  bool m_dragging = false;
  int m_pressX = 0;
  double m_pressScroll = 0;
};
