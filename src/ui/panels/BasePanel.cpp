#include "ui/panels/BasePanel.h"

#include <wx/notebook.h>

BasePanel::BasePanel(wxWindow* parent)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL | wxBORDER_NONE,
              wxS("panel")) {}

BasePanel::~BasePanel() {
  if (m_genome && m_listenerId) m_genome->RemoveChangeListener(m_listenerId);
}

void BasePanel::SetGenome(Genome* genome) {
  SetGenomeDeferred(genome);
  RefreshIfNeeded();
}

void BasePanel::SetGenomeDeferred(Genome* genome) {
  if (genome != m_genome) {
    if (m_genome && m_listenerId) m_genome->RemoveChangeListener(m_listenerId);
    m_genome = genome;
    m_listenerId = 0;
    if (genome)
      m_listenerId = genome->AddChangeListener(
          [this](Genome::ChangeType type, std::uint64_t index) { OnGenomeChanged(type, index); });
  }
  m_refreshPending = true;
}

void BasePanel::RefreshNow() {
  if (!m_genome) return;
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
