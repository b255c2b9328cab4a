#pragma once
#include <wx/panel.h>

#include <cstdint>

#include "model/core/GenomeListener.h"

// A notebook page that shows something of the open genome. It rebuilds itself only while it can be seen; a
// hidden page remembers that it is out of date. The owner of the genome detaches every page before it
// destroys one.
class BasePanel : public wxPanel {
 public:
  explicit BasePanel(wxWindow* parent);

  virtual void SetGenome(Genome* genome);          // attaches and refreshes
  virtual void SetGenomeDeferred(Genome* genome);  // attaches only
  virtual void ResetGenome(Genome* genome) { SetGenome(genome); }
  virtual void MarkDirty() { m_refreshPending = true; }
  virtual void RefreshIfDirty() { RefreshIfNeeded(); }
  virtual void RefreshNow();
  virtual void RefreshIfNeeded();
  virtual void RefreshDisplay() = 0;
  virtual void OnGenomeChanged(Genome::ChangeType type, std::uint64_t index);

  Genome* GetGenome() const { return m_listener.GetGenome(); }

 protected:
  bool m_refreshPending = false;

 private:
  GenomeListener m_listener;
};
