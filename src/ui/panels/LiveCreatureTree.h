#pragma once
#include <wx/treectrl.h>

#include <string>
#include <vector>

#include "game/caos/LiveCreatures.h"

// The creatures of a running game, each with its mother and father below it.
class LiveCreatureTree : public wxTreeCtrl {
 public:
  explicit LiveCreatureTree(wxWindow* parent);

  void ShowCreatures(const std::vector<LiveCreature>& creatures);
  std::vector<std::string> GetSelectedMonikers() const;  // of parents too; one may come twice

 private:
  const std::string* FindMoniker(const wxTreeItemId& row) const;
  void OnMotion(wxMouseEvent& event);
};
