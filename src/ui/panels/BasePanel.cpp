#include "ui/panels/BasePanel.h"

#include <wx/notebook.h>

BasePanel::BasePanel(wxWindow* parent)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL | wxBORDER_NONE,
              wxS("panel")),
      m_listener([this](Genome::ChangeType type, std::uint64_t index) { OnGenomeChanged(type, index); }) {}

void BasePanel::SetGenome(Genome* genome) {
  SetGenomeDeferred(genome);
  RefreshIfNeeded();
}

void BasePanel::SetGenomeDeferred(Genome* genome) {
  if (genome != GetGenome()) m_listener.SetGenome(genome);
  m_refreshPending = true;
}

void BasePanel::RefreshNow() {
  if (!GetGenome()) return;
  RefreshDisplay();
  m_refreshPending = false;
}

void BasePanel::RefreshIfNeeded() {
  if (m_refreshPending) RefreshNow();
}

void BasePanel::OnGenomeChanged(Genome::ChangeType, std::uint64_t) {
  m_refreshPending = true;
  const auto* notebook = dynamic_cast<wxNotebook*>(GetParent());
  const bool visible = notebook ? notebook->GetCurrentPage() == this : IsShown();
  if (visible) RefreshNow();
}
