#pragma once
#include <wx/dialog.h>
#include <wx/frame.h>

#include <concepts>
#include <utility>
#include <vector>

#include "model/core/GenomeListener.h"

class PanelHost;

// What a GenomeWindow has to do with a genome.
class GenomeView {
 public:
  GenomeView(const GenomeView&) = delete;
  GenomeView& operator=(const GenomeView&) = delete;

  // Null for a window that stands without a main window.
  PanelHost* GetHost() const { return m_host; }
  // The genome that the window shows; null when it is gone.
  Genome* GetGenome() const { return m_listener.GetGenome(); }

  // Called by the main window: with null before its genome goes, and with the next one. The window closes
  // with its genome unless it follows the main window.
  void SetGenome(Genome* genome);
  virtual bool FollowsHost() const { return false; }
  // The title of the main window is another one now, and with it perhaps the name of the genome.
  virtual void OnHostRenamed() {}

  void BringToFront();
  bool IsOpen() const;

 protected:
  GenomeView(wxTopLevelWindow& window, PanelHost* host);
  virtual ~GenomeView() = default;

  // Once for all that changed in an event, and later when the window is hidden. Also when another genome
  // came, or none, where the window follows its host.
  virtual void OnGenomeChanged() {}
  void LetGo() { m_listener.SetGenome(nullptr); }

 private:
  void QueueChange();

  wxTopLevelWindow& m_window;
  PanelHost* m_host;
  GenomeListener m_listener{[this](Genome::ChangeType, std::uint64_t) { QueueChange(); }};
  bool m_isOutdated = false;
  bool m_isQueued = false;
};

wxWindow* GetWindowOf(PanelHost* host);                          // null for null
std::vector<GenomeView*> GetGenomeViews(const PanelHost& host);  // the open ones

// A modeless window on the genome of a main window, a wxDialog or wxFrame. It hears of the genome's changes
// and closes with it, and on Escape and Ctrl+W.
template <std::derived_from<wxTopLevelWindow> Base>
class GenomeWindow : public Base, public GenomeView {
 public:
  static constexpr bool kIsDialog = std::derived_from<Base, wxDialog>;
  static constexpr long kStyle = kIsDialog ? wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER : wxDEFAULT_FRAME_STYLE;

  GenomeWindow(PanelHost* host, const wxString& title, long style = kStyle)
      : Base(GetWindowOf(host), wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
             kIsDialog && !host ? style | wxDIALOG_NO_PARENT : style),
        GenomeView(static_cast<wxTopLevelWindow&>(*this), host) {}

  // Deleted later, when the genome may be gone.
  bool Destroy() override {
    LetGo();
    return Base::Destroy();
  }
};

// The host's open window of this kind; null when there is none.
template <typename Window>
Window* FindGenomeWindow(const PanelHost* host) {
  for (wxWindow* window : wxTopLevelWindows) {
    auto* found = dynamic_cast<Window*>(window);
    if (found && found->GetHost() == host && found->IsOpen()) return found;
  }
  return nullptr;
}

// Brings it to the front, or opens a Window(&host, arguments...).
template <typename Window, typename... Arguments>
Window& ShowGenomeWindow(PanelHost& host, Arguments&&... arguments) {
  auto* window = FindGenomeWindow<Window>(&host);
  if (!window) window = new Window(&host, std::forward<Arguments>(arguments)...);
  window->BringToFront();
  return *window;
}
