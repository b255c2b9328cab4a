#pragma once
#include <wx/gdicmn.h>

#include "game/GameTypes.h"
#include "game/world/WorldSnapshot.h"

class wxWindow;

// What can be done with the creatures and eggs of a running game. The user is told how it went.
class CreatureActions {
 public:
  CreatureActions(wxWindow& window, GameType game) : m_window(window), m_game(game) {}

  void OpenGenome(const CreatureInfo& item) const;
  void Compare(const CreatureInfo& first, const CreatureInfo& second) const;
  // Shows the menu of an item and does what was chosen. True when the world may have changed by it.
  bool ShowMenu(wxWindow& place, const CreatureInfo& item, const wxPoint& at) const;

 private:
  void SaveAsEgg(const CreatureInfo& item) const;
  void SaveGenome(const CreatureInfo& item) const;
  void CopyMoniker(const CreatureInfo& item) const;
  bool Export(const CreatureInfo& item) const;
  bool Hatch(const CreatureInfo& item) const;
  bool Remove(const CreatureInfo& item) const;

  struct MenuEntry;
  static const MenuEntry kMenu[];

  wxWindow& m_window;
  const GameType m_game;
};
