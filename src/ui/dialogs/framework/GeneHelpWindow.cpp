/*
 * Shows the help of a gene type's fields in a modeless window beside its parent.
 * ShowGeneHelpWindow searches the parent's children for such a window: one for the same target
 * game comes to the front, one for another game is replaced. A new window writes its whole text
 * while it is constructed and destroys itself when closed, so no caller has to keep or free it.
 */
#include "ui/dialogs/framework/GeneHelpWindow.h"

#include <wx/app.h>
#include <wx/dialog.h>
#include <wx/display.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>

#include <algorithm>

#include "model/fields/GeneFieldRegistry.h"
#include "ui/dialogs/framework/DialogButtonUtils.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kGap = 8;
constexpr int kWidth = 460;
constexpr int kLowestHeight = 360;

// Texts in three fonts, one behind the other.
class HelpText {
 public:
  explicit HelpText(wxTextCtrl& control)
      : m_control(control),
        m_normal(control.GetFont()),
        m_bold(m_normal.Bold()),
        m_heading(m_bold.Scaled(1.2f)) {}

  void AddEntry(const FieldHelpEntry& entry) {
    if (!m_control.IsEmpty()) Add("\n\n", m_normal);
    // A heading appears where the section differs from that of the entry before, so entries of one
    // section must come in a row or their heading repeats.
    if (entry.section != m_section) {
      m_section = entry.section;
      Add(entry.section, m_heading);
      Add("\n\n", m_normal);
    }
    Add(entry.qualifier.empty() ? entry.title : entry.title + " (" + entry.qualifier + ")", m_bold);
    Add("\n" + entry.text, m_normal);
  }

 private:
  void Add(const std::string& text, const wxFont& font) {
    // The end of the text before appending is where the new text starts; the style must cover that
    // part alone.
    const long start = m_control.GetLastPosition();
    m_control.AppendText(ToWx(text));
    wxTextAttr style;
    style.SetFont(font);
    m_control.SetStyle(start, m_control.GetLastPosition(), style);
  }

  wxTextCtrl& m_control;
  // The order matters: members are initialised as declared, and each of these fonts is made from
  // the one before.
  wxFont m_normal, m_bold, m_heading;
  std::string m_section;
};

// To the right of the parent, else to its left, else at the edge of the screen.
wxRect PlaceBeside(const wxWindow& parent, const wxRect& screen) {
  const wxRect other = parent.GetScreenRect();
  const int gap = parent.FromDIP(kGap);
  const int width = std::min(parent.FromDIP(kWidth), screen.width);
  const int height = std::min(std::max(other.height, parent.FromDIP(kLowestHeight)), screen.height);
  // At a scale of 100 %, a parent at x 1000 with width 800 on a screen of 1920 gives 1808. The
  // window would end at 2268, so it moves to the left side, at 532.
  int x = other.x + other.width + gap;
  if (x + width > screen.x + screen.width) x = other.x - width - gap;
  // With no room on the left either, the window covers part of the parent.
  if (x < screen.x) x = screen.x + screen.width - width;
  // The height is already limited to that of the screen, so the lowest allowed y is never above
  // the screen's top.
  const int y = std::min(std::max(other.y, screen.y), screen.y + screen.height - height);
  return {x, y, width, height};
}

class GeneHelpWindow : public wxDialog {
 public:
  GeneHelpWindow(wxWindow* parent, const std::string& typeName, int game, TargetGame targetGame,
                 const wxString& title)
      : wxDialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
                 wxCAPTION | wxSYSTEM_MENU | wxCLOSE_BOX | wxMINIMIZE_BOX | wxRESIZE_BORDER),
        target(targetGame) {
    auto* text = new wxTextCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
                                wxTE_MULTILINE | wxTE_READONLY | wxTE_RICH2);
    HelpText help(*text);
    for (const FieldHelpEntry* entry :
         GeneFieldRegistry::Instance().FindHelpEntries(typeName, game, static_cast<int>(target)))
      help.AddEntry(*entry);
    // Appending has moved to the end of the text, and the reader should start at the top.
    text->SetInsertionPoint(0);
    text->ShowPosition(0);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(text, 1, wxEXPAND | wxALL, FromDIP(kGap));
    SetSizer(sizer);
    SetMinSize(FromDIP(wxSize(300, 240)));
    SetSize(PlaceBeside(*parent, wxDisplay(parent).GetClientArea()));
    // By default closing just hides a dialog, and it would stay among the parent's children.
    Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent&) { Destroy(); });
    DialogButtonUtils::SetupDialogAccelerators(*this);
  }

  const TargetGame target;
};

}  // namespace

void ShowGeneHelpWindow(wxWindow* parent, const std::string& typeName, int game, TargetGame target,
                        const wxString& title) {
  // Loops over a copy of the list, so that destroying a window can't disturb the loop.
  for (wxWindow* child : wxWindowList(parent->GetChildren())) {
    auto* open = dynamic_cast<GeneHelpWindow*>(child);
    // A destroyed top-level window stays in the list until the program is idle; without this test
    // a closing window could be raised and then vanish.
    if (!open || wxTheApp->IsScheduledForDestruction(open)) continue;
    if (open->target == target) {
      open->Show();
      open->Raise();
      return;
    }
    open->Destroy();
  }
  (new GeneHelpWindow(parent, typeName, game, target, title))->Show();
}
