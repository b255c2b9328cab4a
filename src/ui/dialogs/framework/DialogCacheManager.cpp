/*
 * Holds the choice lists of gene editors and rebuilds them when what they were made from has
 * changed. Name lists depend on the game version; lobe and neuron lists also on the bytes of the
 * brain genes and the revision of the neuron names. The getters check this before they answer, so
 * a list that was marked invalid is rebuilt at its next use. A change of the genome goes through
 * the listener, which compares the brain genes and refreshes the open editors only when these
 * differ.
 */
#include "ui/dialogs/framework/DialogCacheManager.h"

#include "model/fields/GeneFieldRegistry.h"
#include "model/help/FieldHelpStore.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/ChoiceTexts.h"
#include "model/vocabulary/NameTables.h"
#include "model/vocabulary/NeuronNames.h"
#include "ui/dialogs/framework/BrainDialogManager.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/widgets/ChoiceControls.h"

void DialogCacheManager::Initialize(Genome* genome, GeneDialogManager* dialogs) {
  // The name lists survive this, so another genome of the same game version uses them again.
  Reset();
  m_listener.SetGenome(genome);
  m_dialogs = dialogs;
  if (!genome) return;
  BuildNameLists();
  RefreshLobeCache();
  // Made on first use, which should not be when the first editor opens.
  GeneFieldRegistry::Instance();
  FieldHelpRegistry::Instance();
}

void DialogCacheManager::Reset() {
  m_listener.SetGenome(nullptr);
  m_dialogs = nullptr;
  m_lobesValid = false;
}

void DialogCacheManager::InvalidateNameLists() {
  m_namesBuilt = false;
}

void DialogCacheManager::BuildNameLists() {
  const Genome* genome = m_listener.GetGenome();
  const GameVersion* game = genome ? genome->GetGameVersion() : nullptr;
  if (m_namesBuilt && m_namesGame == game) return;
  m_poses = ToWxArray(BuildPoseChoices(game));
  m_chemicals = ToWxArray(BuildChemicalChoices(game));
  m_operations = ToWxArray(SVRuleOpcodeNames);
  m_operands = ToWxArray(SVRuleOperandNames);
  m_namesGame = game;
  m_namesBuilt = true;
}

const wxArrayString& DialogCacheManager::GetChemicalChoices() {
  BuildNameLists();
  return m_chemicals;
}
const wxArrayString& DialogCacheManager::GetPoseChoices() {
  BuildNameLists();
  return m_poses;
}
const wxArrayString& DialogCacheManager::GetSVRuleOperationChoices() {
  BuildNameLists();
  return m_operations;
}
const wxArrayString& DialogCacheManager::GetSVRuleOperandChoices() {
  BuildNameLists();
  return m_operands;
}

void DialogCacheManager::OnGenomeChanged() {
  std::vector<Bytes> genes = SnapshotBrainGenes(m_listener.GetGenome());
  // Changes to other genes also arrive here; equal brain genes mean that the lists still hold.
  if (genes == m_brainGenes) return;
  m_brainGenes = std::move(genes);
  // Must come before the refresh below, or an editor that asks for a list during it would get the
  // old one.
  m_lobesValid = false;
  if (!m_dialogs) return;
  m_dialogs->RefreshChoiceLists();
  BrainDialogManager(*m_dialogs).RefreshAll();
}

void DialogCacheManager::RefreshLobeCache() {
  const Genome* genome = m_listener.GetGenome();
  const GameVersion* game = genome ? genome->GetGameVersion() : nullptr;
  // Without a genome the revision for game 3 is compared.
  const std::uint64_t names = NeuronNameRegistry::Instance().GetRevision(genome ? genome->GetGame() : 3);
  if (m_lobesValid && m_lobesGame == game && m_neuronNames == names) return;
  m_lobesGame = game;
  m_neuronNames = names;
  m_brainGenes = SnapshotBrainGenes(genome);
  // Neuron lists were built for the old lobes and names. References that GetNeurons gave out end
  // here.
  m_neurons.clear();
  m_lobes = genome ? ToWxArray(BuildLobeChoices(genome, game)) : wxArrayString();
  m_lobesValid = true;
}

const wxArrayString& DialogCacheManager::GetLobeChoices() {
  RefreshLobeCache();
  return m_lobes;
}

const DialogCacheManager::NeuronList& DialogCacheManager::GetNeurons(int lobe, bool forInstinct) {
  RefreshLobeCache();
  // A list is built at the first request for this pair of lobe and purpose. Entries of a map don't
  // move, so the reference stays good while lists of other lobes are added.
  const auto [entry, isNew] = m_neurons.try_emplace({lobe, forInstinct});
  NeuronList& neurons = entry->second;
  if (isNew)
    neurons.choices =
        ToWxArray(BuildNeuronChoices(m_listener.GetGenome(), lobe, forInstinct, &neurons.count));
  return neurons;
}

const wxArrayString& DialogCacheManager::GetNeuronChoices(int lobe) {
  return GetNeurons(lobe, false).choices;
}

int DialogCacheManager::GetLobeNeuronCount(int lobe, bool forInstinct) {
  return GetNeurons(lobe, forInstinct).count;
}
