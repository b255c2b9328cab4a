/*
 * Shows the shipped help page in a single frame of its own. The first call reads the page and
 * builds the frame; later calls raise that frame as long as it exists.
 */
#include "app/HelpWindow.h"

#include <wx/frame.h>
#include <wx/html/htmlwin.h>
#include <wx/msgdlg.h>
#include <wx/settings.h>
#include <wx/weakref.h>

#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/DataDirectoryManager.h"
#include "utils/SafeFile.h"

namespace {

// The toolkit's pages are black on white unless they say otherwise.
wxString UseThemeColours(wxString page) {
  const auto colour = [](const wxColour& value) { return value.GetAsString(wxC2S_HTML_SYNTAX); };
  // The last argument limits the replacement to the first tag.
  page.Replace(wxS("<body>"),
               wxString::Format(wxS("<body bgcolor=\"%s\" text=\"%s\" link=\"%s\">"),
                                colour(wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOW)),
                                colour(wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOWTEXT)),
                                colour(GetThemeLinkColour())),
               false);
  return page;
}

}  // namespace

void ShowHelpWindow() {
  // The weak reference turns null when the frame is destroyed, so the next call builds a new one
  // instead of using a dead pointer.
  static wxWeakRef<wxFrame> window;
  if (window) {
    window->Raise();
    return;
  }
  Bytes bytes;
  const std::string path = DataDirectoryManager::Instance().FindShippedDataFile("help/index.html");
  if (!ReadWholeFileBytes(path, bytes)) {
    wxMessageBox(wxS("The help page is missing from this installation."), wxS("Help"), wxOK | wxICON_ERROR);
    return;
  }
  const wxString page = ToWx(std::string(bytes.begin(), bytes.end()));

  auto* frame = new wxFrame(nullptr, wxID_ANY, wxS("Orvane Help"));
  frame->SetSize(frame->FromDIP(wxSize(720, 640)));
  frame->Centre();
  auto* html = new wxHtmlWindow(frame);
  html->SetStandardFonts();
  // The function holds the page as it was read, since a page that was coloured once has no plain
  // body tag left to replace.
  FollowTheme(*html, [html, page] { html->SetPage(UseThemeColours(page)); });
  html->Bind(wxEVT_CHAR_HOOK, [frame](wxKeyEvent& event) {
    if (event.GetKeyCode() == WXK_ESCAPE)
      frame->Close();
    else
      event.Skip();
  });
  frame->Show();
  html->SetFocus();
  window = frame;
}
