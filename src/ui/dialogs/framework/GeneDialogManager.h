#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "model/core/GenomeListener.h"
#include "ui/dialogs/framework/GeneSnapshot.h"

class BaseGeneDialog;
class PanelHost;
class wxWindow;

// The open gene editors of a main window, by the identity of their genes. A gene has one editor at most. They
// follow the genome: an editor shows what changed in its gene elsewhere, and closes with its genome. With its
// gene it closes unless something was typed; then it waits for the gene to come back.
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

  void CloseAll();
  // Before all or these close: true when nothing would be lost, or when the user agrees.
  bool ConfirmClosing(wxWindow* parent) const { return ConfirmClosing(parent, GetDialogs()); }
  static bool ConfirmClosing(wxWindow* parent, const std::vector<BaseGeneDialog*>& dialogs);
  void RefreshChoiceLists();

 private:
  void OnGenomeChanged();
  void FollowGene(BaseGeneDialog& dialog);

  PanelHost& m_host;
  GenomeListener m_listener{[this](Genome::ChangeType, std::uint64_t) { OnGenomeChanged(); }};
  std::map<std::uint64_t, BaseGeneDialog*> m_dialogs;
  std::map<const BaseGeneDialog*, GeneDialogSnapshot> m_snapshots;
};
