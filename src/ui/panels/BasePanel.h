#pragma once
#include <wx/panel.h>

#include <cstdint>
#include <optional>
#include <utility>

#include "model/core/GenomeListener.h"

// A notebook page that shows something of the open genome. It is drawn once for each change while it can be
// seen; a hidden page follows when it is shown. The owner of the genome detaches every page, with null,
// before it destroys one.
class BasePanel : public wxPanel {
 public:
  explicit BasePanel(wxWindow* parent);

  void SetGenome(Genome* genome);                  // attaches and draws
  virtual void SetGenomeDeferred(Genome* genome);  // attaches only
  void MarkDirty() { m_drawn.reset(); }               // something else changed that the page shows
  void RefreshIfDirty();
  void RefreshNow();

  // Shows what the genome holds now. There is one, unless the page doesn't need it.
  virtual void RefreshDisplay() = 0;
  // For pages that have something to show without a genome too.
  virtual bool NeedsGenome() const { return true; }
  // For pages that have more to do than to be drawn, even while they are hidden.
  virtual void OnGenomeChanged(Genome::ChangeType type, std::uint64_t index);

  Genome* GetGenome() const { return m_listener.GetGenome(); }

 protected:
  // Whether the genome changed since the page was drawn, or since a page that draws itself said so.
  bool IsDirty() const { return m_drawn != GetStamp(); }
  void MarkDrawn() { m_drawn = GetStamp(); }

 private:
  using Stamp = std::pair<std::uint64_t, std::uint64_t>;  // a genome and its change count
  Stamp GetStamp() const;

  GenomeListener m_listener;
  std::optional<Stamp> m_drawn;
};
