#pragma once
#include <wx/timer.h>

#include <string>
#include <vector>

#include "analysis/PartnerSource.h"
#include "game/engine/ConnectionManager.h"
#include "ui/panels/BasePanel.h"

class DarkModeListCtrl;
class GenomePairButtons;
class LiveCreatureTree;
class wxButton;
class wxSizer;
class wxStaticText;

// The start page: recent files, and the creatures of a running game to open as if they were files.
class CoverPanel : public BasePanel, private IConnectionListener {
 public:
  explicit CoverPanel(wxWindow* parent);
  ~CoverPanel() override;

  void RefreshRecentFiles();
  void RefreshDisplay() override {}

  // The game that the page watches.
  GameType GetGame() const { return m_game; }

  // What the user selected, files first.
  struct SelectedGenome {
    std::string path;
    bool isLive = false;  // a file of the running game, which must never be written over
  };
  std::vector<SelectedGenome> CollectSelectedGenomes() const;

 private:
  wxSizer* CreateRecentFiles();
  wxSizer* CreateRunningGame();
  template <typename Action>
  wxButton* AddLargeButton(const wxString& label, Action action);

  std::vector<std::string> GetSelectedRecentFiles() const;
  std::string GetRecentFile(long row) const;
  std::vector<PartnerSource> GetSelectedSources() const;
  void UpdateLoadButtonLabel();
  void LoadSelected();
  void OpenHere(const SelectedGenome& genome);

  void WatchGame(GameType game);
  void UpdateConnectionStatus();
  void ShowCreatures();
  void OnGameChoice(int choice);
  void Reconnect();
  void OnConnectionStateChanged(GameType game, ConnectionState state, const std::string& message) override;
  void OnAutoDetectComplete(GameType detected) override;
  void OnCreaturesRead(GameType game) override;

  DarkModeListCtrl* m_recentFiles = nullptr;
  wxButton* m_clear = nullptr;
  wxStaticText* m_status = nullptr;
  LiveCreatureTree* m_creatures = nullptr;
  wxButton* m_reload = nullptr;
  wxWindow* m_gameChoice = nullptr;
  wxButton* m_load = nullptr;
  wxButton* m_liveMap = nullptr;
  GenomePairButtons* m_pairButtons = nullptr;
  GameType m_game = GameType::C3;
};
