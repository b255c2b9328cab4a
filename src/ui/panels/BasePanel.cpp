/*
 * Ties a page to a genome and draws it when the stamp of its last drawing, a genome id and a
 * change count, no longer fits. Attaching always clears that stamp, even for the same genome.
 */
#include "ui/panels/BasePanel.h"

#include <wx/notebook.h>

BasePanel::BasePanel(wxWindow* parent)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL | wxBORDER_NONE,
              wxS("panel")),
      m_listener([this](Genome::ChangeType type, std::uint64_t index) { OnGenomeChanged(type, index); }) {}

BasePanel::Stamp BasePanel::GetStamp() const {
  const Genome* genome = GetGenome();
  return genome ? Stamp(genome->GetGenomeId(), genome->GetChangeCount()) : Stamp();
}

void BasePanel::SetGenome(Genome* genome) {
  SetGenomeDeferred(genome);
  RefreshIfDirty();
}

void BasePanel::SetGenomeDeferred(Genome* genome) {
  if (genome != GetGenome()) m_listener.SetGenome(genome);
  MarkDirty();
}

void BasePanel::RefreshNow() {
  // Returns before MarkDrawn, so a page that was dirty stays so.
  if (!GetGenome() && NeedsGenome()) return;
  RefreshDisplay();
  MarkDrawn();
}

void BasePanel::RefreshIfDirty() {
  if (IsDirty()) RefreshNow();
}

void BasePanel::OnGenomeChanged(Genome::ChangeType, std::uint64_t) {
  const auto* notebook = dynamic_cast<wxNotebook*>(GetParent());
  // A page outside a notebook has no current page to compare with, so its own shown state counts.
  const bool isVisible = notebook ? notebook->GetCurrentPage() == this : IsShown();
  if (isVisible) RefreshIfDirty();
}
