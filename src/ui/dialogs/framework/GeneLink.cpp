/*
 * Makes a text control that stands for another gene and ties it to the dialog's context. The
 * target is looked up afresh at each click or menu call, from the context's genome and gene index,
 * so the link follows changes of position. A click opens the gene's editor, and the context menu
 * selects the gene in the list of the host.
 */
#include "ui/dialogs/framework/GeneLink.h"

#include <wx/hyperlink.h>
#include <wx/menu.h>

#include "model/core/Genome.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ThemeColours.h"

namespace {

// A static text hears nothing of the mouse when it stands in a box.
class GeneLink : public wxGenericHyperlinkCtrl {
 public:
  GeneLink(wxWindow* parent, const wxString& text)
      : wxGenericHyperlinkCtrl(parent, wxID_ANY, wxString(), wxS("gene"), wxDefaultPosition, wxDefaultSize,
                               wxBORDER_NONE | wxHL_ALIGN_LEFT) {
    // The base class needs a label or a URL, so it got "gene" as a URL. The label is set here to
    // go through the override below.
    SetLabelText(text);
    FollowTheme(*this, [this] { ApplyColours(); });
    Underline(false);
    Bind(wxEVT_MOTION, [this](wxMouseEvent& event) {
      // The control can be wider than its text, so the mouse must be over the label itself. Focus
      // underlines it too, for users of the keyboard.
      Underline(HasFocus() || GetLabelRect().Contains(event.GetPosition()));
      event.Skip();
    });
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent& event) {
      Underline(HasFocus());
      event.Skip();
    });
    const auto followFocus = [this](wxFocusEvent& event) {
      Underline(event.GetEventType() == wxEVT_SET_FOCUS);
      event.Skip();
    };
    Bind(wxEVT_SET_FOCUS, followFocus);
    Bind(wxEVT_KILL_FOCUS, followFocus);
  }

  // The toolkit draws the label as it is, mnemonics too.
  void SetLabel(const wxString& label) override {
    // SetLabelText doubles each ampersand and this takes the doubling back: "A & B" comes in as "A
    // && B" and is drawn as "A & B".
    wxGenericHyperlinkCtrl::SetLabel(RemoveMnemonics(label));
    Refresh();
  }

 private:
  void ApplyColours() {
    SetNormalColour(GetThemeLinkColour());
    SetVisitedColour(GetThemeLinkColour());
    SetHoverColour(IsDarkTheme() ? wxColour(100, 160, 255) : wxColour(100, 149, 237));
  }
  void Underline(bool on) {
    wxFont font = GetFont();
    // Mouse movement calls this constantly; without the test each move would set the font and
    // repaint.
    if (font.GetUnderlined() == on) return;
    font.SetUnderlined(on);
    SetFont(font);
    Refresh();
  }
};

void ShowContextMenu(wxControl& link, const wxPoint& place, PanelHost& host, const Gene& target) {
  // Taken before the menu opens, so the gene itself isn't needed after the user's choice.
  const int position = host.GetGenome()->IndexOf(&target);
  wxMenu menu;
  const int show = menu.Append(wxID_ANY, wxS("Show in Gene Editor"))->GetId();
  // A menu closed without a choice returns another id and ends here too.
  if (link.GetPopupMenuSelectionFromUser(menu, place) != show) return;
  host.ShowGeneEditorPage();
  host.SelectGenes({static_cast<std::size_t>(position)}, EditHost::Scroll::ToFirst);
  host.GetWindow()->Raise();
}

}  // namespace

wxControl* CreateGeneLink(wxWindow* parent, const wxString& text) {
  return new GeneLink(parent, text);
}

void BindGeneLink(wxControl& link, const DialogContext& context, FindLinkedGene find) {
  const auto findTarget = [&context, find] {
    const Genome* genome = context.GetGenome();
    // Without a genome or with a negative index there is no target, and click and menu do nothing.
    return genome && context.geneIndex >= 0 ? find(genome, context.geneIndex) : nullptr;
  };
  // The event isn't skipped, even without a target: an unhandled link event makes the toolkit open
  // the URL in a browser.
  link.Bind(wxEVT_HYPERLINK, [&context, findTarget](wxHyperlinkEvent&) {
    const Gene* target = findTarget();
    if (!target) return;
    context.mainWindow->ShowGeneEditorPage();
    OpenGeneEditor(*context.mainWindow, target);
  });
  link.Bind(wxEVT_CONTEXT_MENU, [&link, &context, findTarget](wxContextMenuEvent& event) {
    const bool fromKeyboard = event.GetPosition() == wxDefaultPosition;
    // The keyboard gives no position, so the menu opens below the link; otherwise the default
    // position stands for the mouse pointer.
    const wxPoint place = fromKeyboard ? wxPoint(0, link.GetSize().y) : wxDefaultPosition;
    if (const Gene* target = findTarget()) ShowContextMenu(link, place, *context.mainWindow, *target);
  });
}
