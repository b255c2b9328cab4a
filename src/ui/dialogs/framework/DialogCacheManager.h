#pragma once
#include <wx/arrstr.h>

#include <cstdint>
#include <map>
#include <vector>

#include "model/core/GenomeListener.h"
#include "utils/SafeFile.h"

class GeneDialogManager;

// The long lists that gene editors offer, made once for a genome, so that an editor opens without building
// them. One for each main window, new with each genome.
class DialogCacheManager {
 public:
  // `dialogs` hear when brain genes have changed, and with them lists or the update order.
  void Initialize(Genome* genome, GeneDialogManager* dialogs);
  void Reset();                // lets go of the genome
  void InvalidateNameLists();  // after chemical or pose names were changed

  // By the number that genes hold.
  const wxArrayString& GetChemicalChoices();
  const wxArrayString& GetPoseChoices();
  const wxArrayString& GetSVRuleOperationChoices();
  const wxArrayString& GetSVRuleOperandChoices();

  const wxArrayString& GetLobeChoices();
  const wxArrayString& GetNeuronChoices(int lobe);
  // An instinct reads some lobe numbers differently. 0 for a lobe that the genome lacks.
  int GetLobeNeuronCount(int lobe, bool forInstinct = false);

 private:
  struct NeuronList {
    wxArrayString choices;
    int count = 0;
  };
  void BuildNameLists();
  void OnGenomeChanged();
  void RefreshLobeCache();
  const NeuronList& GetNeurons(int lobe, bool forInstinct);

  GenomeListener m_listener{[this](Genome::ChangeType, std::uint64_t) { OnGenomeChanged(); }};
  GeneDialogManager* m_dialogs = nullptr;

  bool m_namesBuilt = false;
  const GameVersion* m_namesGame = nullptr;
  wxArrayString m_chemicals, m_poses, m_operations, m_operands;

  // Of the lobes, and what they were made from.
  bool m_lobesValid = false;
  const GameVersion* m_lobesGame = nullptr;
  std::uint64_t m_neuronNames = 0;
  std::vector<Bytes> m_brainGenes;
  wxArrayString m_lobes;
  std::map<std::pair<int, bool>, NeuronList> m_neurons;  // made when asked for
};
