#pragma once
#include <functional>
#include <string>

#include "game/caos/BirthScripts.h"
#include "game/engine/ConnectionManager.h"
#include "ui/panels/BasePanel.h"

class Scriptorium;
class ScrolledPage;
class wxButton;
class wxCheckBox;
class wxSizer;
class wxStaticText;
class wxTextCtrl;

// The page that brings the open genome to life in a running game, as a creature or as an egg, and that sends
// scripts to the game.
class ExportPanel : public BasePanel, private IConnectionListener {
 public:
  explicit ExportPanel(wxWindow* parent);
  ~ExportPanel() override;

  void RefreshDisplay() override;

 private:
  wxSizer* CreateConnectionRow();
  wxSizer* CreateCreatureExport();
  wxSizer* CreateBirthRow(wxWindow* box);
  wxSizer* CreateParentRow(wxWindow* box);
  wxSizer* CreateActionRow(wxWindow* box);
  wxSizer* CreateRemovalRow(wxWindow* box);
  wxButton* AddAction(wxWindow* box, wxSizer* row, const wxString& label, void (ExportPanel::*action)());

  // The game: that of the genome, or without one any that is found running.
  void WatchGame(GameType game);
  void Reconnect();
  bool IsConnected() const;
  bool HasNestery() const;
  void OnConnectionStateChanged(GameType game, ConnectionState state, const std::string& message) override;
  void OnAutoDetectComplete(GameType detected) override;

  int GetGenus() const;  // 0 without a genome
  void UpdateControls();
  void UpdateConnectionStatus();
  void UpdateEggGraphics();
  void ShowStatus(const wxString& text);
  void ShowError(const wxString& message);

  // One action at a time: clicks while the game is awaited are dropped.
  void RunAction(const std::function<void()>& action);
  ExecuteResult Execute(const std::string& script);

  void CreateCreature();
  void LayEgg();
  void CreateEggAgent();
  void RemoveCreature();
  bool CheckGenomeAndGame();
  bool ReadParent(std::string& moniker);
  bool AgreeToName(const wxString& name);
  bool AgreeToFolder();
  struct Birth;
  void GiveBirth(const Birth& birth);

  ScrolledPage* m_page = nullptr;  // a small screen can't show it whole
  wxStaticText* m_connection = nullptr;
  wxButton* m_reconnect = nullptr;
  wxWindow* m_sex = nullptr;
  wxStaticText* m_variantLabel = nullptr;
  wxWindow* m_variant = nullptr;
  wxWindow* m_eggGraphic = nullptr;
  wxCheckBox* m_layAsNorn = nullptr;
  wxCheckBox* m_virginBirth = nullptr;
  wxTextCtrl* m_parent = nullptr;
  wxTextCtrl* m_name = nullptr;
  wxButton* m_layEgg = nullptr;
  wxButton* m_createCreature = nullptr;
  wxButton* m_removeCreature = nullptr;
  wxCheckBox* m_addHeadstone = nullptr;
  wxStaticText* m_status = nullptr;
  Scriptorium* m_scriptorium = nullptr;

  struct EggList {  // what the list of egg graphics was made for
    std::uint64_t genomeId = 0;
    int game = -1;
    int genus = -1;
    bool hasNestery = false;
    bool operator==(const EggList&) const = default;
  } m_eggList;
  GameType m_game = GameType::C3;
  bool m_isBusy = false;
};
