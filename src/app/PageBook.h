#pragma once
#include <wx/notebook.h>
#include <wx/timer.h>

#include <deque>
#include <map>

#include "ui/panels/BasePanel.h"

enum class PageId {
  Cover,
  Genotype,
  Brain,
  GeneEditor,
  OrganView,
  Biochemistry,
  Neurology,
  Poses,
  Variables,
  Export
};

// The pages of a main window. Which of them are seen depends on the game of the genome; the others wait.
class PageBook : public wxNotebook {
 public:
  explicit PageBook(wxWindow* parent);

  // The panel is a child of the book.
  void AddPanel(PageId id, BasePanel* panel);
  // Shows the pages that the game has, in their order. The page in sight stays where it can.
  void ApplyPanelLayout(int game);

  bool IsCurrent(PageId id) const;
  BasePanel* GetCurrentPanel() const { return dynamic_cast<BasePanel*>(GetCurrentPage()); }
  bool ShowPage(PageId id);  // false when the game has no such page
  void FocusPage();          // keys go to the page in sight

  // Gives all pages the genome. The one in sight is drawn now, the others one by one a little later.
  void SetGenome(Genome* genome);
  // Lets go of the genome at once.
  void DetachGenome();
  // After a change: the page in sight follows now, the others when they are shown.
  void RefreshPages();

 private:
  void OnPageChanged(wxBookCtrlEvent& event);
  void OnTimer(wxTimerEvent& event);

  std::map<PageId, BasePanel*> m_panels;
  int m_layoutGame = 0;
  wxTimer m_timer;
  std::deque<BasePanel*> m_waiting;  // for their first drawing
};
