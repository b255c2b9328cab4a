#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "model/queries/NamedLobes.h"
#include "ui/panels/BasePanel.h"

class DarkModeListCtrl;
class wxButton;
class wxStaticText;

// The page with the names that users give to neurons, one lobe at a time: lobes of the genome and others that
// have names already. What is typed here is in the NeuronNameRegistry at once, and in its file when it is
// saved.
class NeurologyPanel : public BasePanel {
 public:
  explicit NeurologyPanel(wxWindow* parent);

  void SetGenomeDeferred(Genome* genome) override;
  void RefreshDisplay() override;
  bool NeedsGenome() const override { return false; }  // names are there for Creatures 3 then

 private:
  struct Command;
  static const Command kCommands[];
  using Neurons = std::vector<std::pair<int, std::string>>;  // numbers and names

  wxSizer* CreateLobeRow();
  wxSizer* CreateNeuronButtons();
  void ShowContextMenu(wxPoint screenPosition);

  int GetGame() const { return GetGenome() ? GetGenome()->GetGame() : 3; }
  void ShowLobe(const std::string& key);
  void ShowNeurons();
  Neurons ListNeurons() const;
  long GetSelectedRow() const;  // -1 for none
  bool CheckLobe();             // else the user is told to select one
  void SetNeuronName(int neuron, const std::string& name);

  void AddLobe();
  void DeleteLobe();
  void AddNeuron();
  void EditNeuron();
  void ClearNeuron();
  void FindGenesUsingNeuron();
  void ResetToDefaults();
  void Save();

  wxWindow* m_lobeChoice = nullptr;
  wxStaticText* m_usage = nullptr;
  DarkModeListCtrl* m_list = nullptr;

  std::vector<NamedLobe> m_lobes;  // the entries of the choice
  std::string m_lobe;              // the key of the one that is shown
  std::set<int> m_unnamed;         // its neurons that wait for a name
  Neurons m_neurons;               // the rows
};
