/*
 * Ties a top-level window to a genome and gathers its updates. A changed genome, or another one in
 * a window that follows its host, marks the window as outdated and queues one call of
 * OnGenomeChanged.
 */
#include "ui/panels/GenomeWindow.h"

#include <wx/app.h>

#include "ui/panels/PanelHost.h"
#include "ui/widgets/CloseKeys.h"

GenomeView::GenomeView(wxTopLevelWindow& window, PanelHost* host) : m_window(window), m_host(host) {
  m_listener.SetGenome(host ? host->GetGenome() : nullptr);
  BindCloseKeys(window, [&window] { window.Close(); });
  window.Bind(wxEVT_CLOSE_WINDOW, [&window](wxCloseEvent&) { window.Destroy(); });
  window.Bind(wxEVT_SHOW, [this](wxShowEvent& event) {
    event.Skip();
    if (event.IsShown() && m_isOutdated) QueueChange();
  });
}

void GenomeView::SetGenome(Genome* genome) {
  if (genome == GetGenome()) return;
  m_listener.SetGenome(genome);
  // The listener has switched by now, so even a closing window lets go of the old genome.
  if (!IsOpen()) return;
  if (FollowsHost()) {
    QueueChange();
  } else if (!genome) {
    m_window.Hide();
    m_window.Destroy();
  }
}

void GenomeView::QueueChange() {
  m_isOutdated = true;
  if (std::exchange(m_isQueued, true)) return;
  m_window.CallAfter([this] {
    m_isQueued = false;
    // While the window is hidden m_isOutdated stays set, and the show handler queues the update
    // again.
    if (!m_isOutdated || !m_window.IsShown() || !IsOpen()) return;
    m_isOutdated = false;
    OnGenomeChanged();
  });
}

void GenomeView::BringToFront() {
  if (m_window.IsIconized()) m_window.Iconize(false);
  m_window.Show();
  m_window.Raise();
}

bool GenomeView::IsOpen() const {
  // A destroyed top-level window lives on until idle time, so being listed in wxTopLevelWindows
  // doesn't prove that it is open.
  return !wxTheApp->IsScheduledForDestruction(&m_window);
}

wxWindow* GetWindowOf(PanelHost* host) {
  return host ? host->GetWindow() : nullptr;
}

std::vector<GenomeView*> GetGenomeViews(const PanelHost& host) {
  std::vector<GenomeView*> views;
  for (wxWindow* window : wxTopLevelWindows)
    if (auto* view = dynamic_cast<GenomeView*>(window); view && view->GetHost() == &host && view->IsOpen())
      views.push_back(view);
  return views;
}
