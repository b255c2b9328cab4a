#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "model/core/GenomeListener.h"
#include "ui/dialogs/framework/GeneSnapshot.h"

class BaseGeneDialog;
class PanelHost;

// The open gene editors of a main window, by the identity of their genes. A gene has one editor at most. They
// follow the genome: an editor shows what changed in its gene elsewhere, and closes with its gene or genome.
class GeneDialogManager {
 public:
  explicit GeneDialogManager(PanelHost& host) : m_host(host) {}
  ~GeneDialogManager();

  // Null lets go of the genome. Editors of another genome close.
  void SetGenome(Genome* genome);

  // Under all its genes; other editors of them close.
  void Register(BaseGeneDialog& dialog);
  void Unregister(const BaseGeneDialog& dialog);

  BaseGeneDialog* FindDialog(std::uint64_t uniqueId) const;
  std::vector<std::uint64_t> GetRegisteredIds() const;  // ascending; a batch editor has several
  std::vector<BaseGeneDialog*> GetDialogs() const;      // each once, in the order of their first gene

  // When the gene goes. The editor of a batch stays open until the last of its genes has gone.
  void CloseDialog(std::uint64_t uniqueId);
  void CloseAll();

  // For the undo commands: the gene was replaced by an edited copy. Loads it only where it differs.
  void NotifyGeneReplaced(std::uint64_t uniqueId, bool headerOnly);
  void RefreshTitles();
  void RefreshChoiceLists();

 private:
  void OnGenomeChanged();
  void FollowGene(BaseGeneDialog& dialog, bool headerOnly);

  PanelHost& m_host;
  GenomeListener m_listener{[this](Genome::ChangeType, std::uint64_t) { OnGenomeChanged(); }};
  std::map<std::uint64_t, BaseGeneDialog*> m_dialogs;
  std::map<const BaseGeneDialog*, GeneDialogSnapshot> m_snapshots;
};
