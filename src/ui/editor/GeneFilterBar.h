#pragma once
#include <wx/panel.h>
#include <wx/timer.h>

#include <functional>

class wxSearchCtrl;
class wxStaticText;

// The bar above the gene list: what to look for, and where.
class GeneFilterBar : public wxPanel {
 public:
  using Listener = std::function<void(const wxString& query)>;

  // `onQuery` hears the query when the user pauses typing, and at once when it gets empty.
  GeneFilterBar(wxWindow* parent, Listener onQuery, std::function<void()> onClose);

  void SetQuery(const wxString& query);  // the listener is not called
  void FocusText();                      // and selects it

 private:
  wxString GetQuery() const;
  void ShowHelp();
  void OnKeyChosen();
  void OnText();

  const Listener m_onQuery;
  wxWindow* m_keyChoice = nullptr;
  wxSearchCtrl* m_searchBox = nullptr;
  wxStaticText* m_help = nullptr;
  wxTimer m_timer;
  bool m_isStepping = false;  // with keys like the arrows, perhaps on the way to a key further down
};
