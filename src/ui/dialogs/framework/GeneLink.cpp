#include "ui/dialogs/framework/GeneLink.h"

#include <wx/cursor.h>
#include <wx/menu.h>

#include "model/core/Genome.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ThemeColours.h"

namespace {

void Highlight(wxStaticText& link, bool on) {
  const wxColour pointedAt = IsDarkTheme() ? wxColour(100, 160, 255) : wxColour(100, 149, 237);
  link.SetForegroundColour(on ? pointedAt : GetThemeLinkColour());
  wxFont font = link.GetFont();
  font.SetUnderlined(on);
  link.SetFont(font);
  link.Refresh();
}

void ShowContextMenu(wxStaticText& link, PanelHost& host, const Gene& target) {
  const int position = host.GetGenome()->IndexOf(&target);
  wxMenu menu;
  const int show = menu.Append(wxID_ANY, wxS("Show in Gene Editor"))->GetId();
  if (link.GetPopupMenuSelectionFromUser(menu) != show) return;
  host.ShowGeneEditorPage();
  host.SelectGenes({static_cast<std::size_t>(position)}, EditHost::Scroll::ToFirst);
  host.GetWindow()->Raise();
}

}  // namespace

wxStaticText* CreateGeneLink(wxWindow* parent, const wxString& text) {
  auto* link = new wxStaticText(parent, wxID_ANY, wxString());
  link->SetLabelText(text);
  link->SetCursor(wxCursor(wxCURSOR_HAND));
  Highlight(*link, false);
  link->Bind(wxEVT_ENTER_WINDOW, [link](wxMouseEvent&) { Highlight(*link, true); });
  link->Bind(wxEVT_LEAVE_WINDOW, [link](wxMouseEvent&) { Highlight(*link, false); });
  link->Bind(wxEVT_SYS_COLOUR_CHANGED, [link](wxSysColourChangedEvent& event) {
    Highlight(*link, false);
    event.Skip();
  });
  return link;
}

void BindGeneLink(wxStaticText& link, const DialogContext& context, FindLinkedGene find) {
  const auto findTarget = [&context, find] {
    const Genome* genome = context.GetGenome();
    return genome && context.geneIndex >= 0 ? find(genome, context.geneIndex) : nullptr;
  };
  link.Bind(wxEVT_LEFT_DOWN, [&context, findTarget](wxMouseEvent&) {
    const Gene* target = findTarget();
    if (!target) return;
    context.mainWindow->ShowGeneEditorPage();
    OpenGeneEditor(*context.mainWindow, target);
  });
  link.Bind(wxEVT_CONTEXT_MENU, [&link, &context, findTarget](wxContextMenuEvent&) {
    if (const Gene* target = findTarget()) ShowContextMenu(link, *context.mainWindow, *target);
  });
}
