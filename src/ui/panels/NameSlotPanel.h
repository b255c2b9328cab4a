#pragma once
#include <wx/timer.h>

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "model/vocabulary/GameNames.h"
#include "ui/panels/BasePanel.h"

class DarkModeListCtrl;
class wxSearchCtrl;
class wxStaticText;
struct NameSlotTexts;

// The pages Biochemistry and Poses: the numbered chemicals or poses of the genome's game, with the names and
// descriptions that the user gives them.
class NameSlotPanel : public BasePanel {
 public:
  NameSlotPanel(wxWindow* parent, NameFile file);

  void RefreshDisplay() override;
  bool NeedsGenome() const override { return false; }
  void OnGenomeChanged(Genome::ChangeType, std::uint64_t) override {}  // genes hold none of these names

  void ToggleSearch();  // shows the search bar, or hides it and what it filters

 private:
  struct Command;
  static const Command kCommands[];
  class List;

  wxWindow* CreateSearchBar();
  wxSizer* CreateButtons();
  void ShowContextMenu(wxPoint screenPosition);
  void Run(int id);
  void Activate();

  void ShowSlots();
  void ShowCounts(const std::vector<NameSlot>& all);
  void FitColumns();
  void SelectSlot(int number);
  const NameSlot* GetSelected() const;
  void Store(const NameSlot& slot);

  int GetGame() const;  // 0 without one
  bool HasGame() const { return GetGame() != 0; }
  bool HasEditable() const;  // the selected slot may have a name of its own
  bool HasNamed() const;     // and has one
  bool HasSelected() const { return GetSelected() != nullptr; }
  bool HasUnsaved() const;
  bool CanImport() const;
  bool CanExport() const;

  // What the commands do. They tell the user why, where they can't.
  void Rename();
  void Describe();
  void Delete();
  void Add();
  void AddHere();
  void NameFree(int number);
  void FindGenes();
  void Import();
  void Export();
  void Save();

  const NameFile m_file;
  const NameSlotTexts& m_texts;
  wxWindow* m_searchBar = nullptr;
  wxSearchCtrl* m_searchBox = nullptr;
  wxTimer m_searchTimer;
  List* m_list = nullptr;
  wxStaticText* m_counts = nullptr;

  std::string m_filter;                   // in lower case
  std::vector<NameSlot> m_slots;          // the rows
  std::pair<int, std::uint64_t> m_shown;  // the game, and the state of its names
};
