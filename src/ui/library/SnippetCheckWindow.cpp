/*
 * Shows how a saved snippet compares with a genome, gene by gene, in a frame of its own.
 * CompareWithSnippet lets the user pick the snippet and wraps the comparison in a callback, which
 * ShowSnippetCheck hands to a new window. The window runs the callback once while it is built and
 * again at each press of Refresh, and keeps the latest result in m_result. Rows of the left list
 * stand in the order of the result's matches, so a row number is also an index into them, and
 * selecting a row fills the right list with the details of that gene.
 */
#include "ui/library/SnippetCheckWindow.h"

#include <wx/button.h>
#include <wx/choicdlg.h>
#include <wx/filename.h>
#include <wx/frame.h>
#include <wx/msgdlg.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/splitter.h>
#include <wx/stattext.h>

#include <utility>

#include "library/SnippetLibrary.h"
#include "ui/library/GeneLibrary.h"
#include "ui/library/SnippetTexts.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/CloseKeys.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kGap = 8;

// Widths are in device-independent pixels. MakeList starts with them, and FitColumns takes them as
// the lower limit.
struct Column {
  const wchar_t* title;
  int width;
};
constexpr Column kGeneColumns[] = {{L"Status", 80}, {L"Gene", 260}, {L"Pos", 50}};
constexpr Column kFieldColumns[] = {{L"Field", 150}, {L"Snippet", 140}, {L"Genome", 140}};

// By status.
constexpr struct {
  // The status cast to int is the index into this table, so the rows must keep the order of the
  // enum's values, and a status added there needs a row here.
  const wchar_t* name;
  // Red, green and blue for each theme: a changed gene gets 255, 255, 220 on the light one and 60,
  // 60, 30 on the dark one.
  unsigned char light[3], dark[3];
} kStatuses[] = {{L"Matched", {220, 255, 220}, {30, 60, 30}},
                 {L"Changed", {255, 255, 220}, {60, 60, 30}},
                 {L"Missing", {255, 220, 220}, {60, 30, 30}}};

// Asks for the theme at each call, so setting the colours again is enough after the theme has
// changed.
wxColour GetStatusColour(SnippetMatchStatus status) {
  const auto& colours = kStatuses[static_cast<int>(status)];
  const auto& colour = IsDarkTheme() ? colours.dark : colours.light;
  return {colour[0], colour[1], colour[2]};
}

// Has no parent window, so it doesn't close along with the main window whose genome it compares.
class SnippetCheckWindow : public wxFrame {
 public:
  explicit SnippetCheckWindow(SnippetCheckRefresh refresh)
      : wxFrame(nullptr, wxID_ANY, wxS("Compare with Library Snippet")), m_refresh(std::move(refresh)) {
    auto* panel = new wxPanel(this);
    auto* layout = new wxBoxSizer(wxVERTICAL);
    const int gap = FromDIP(kGap);
    auto* head = new wxBoxSizer(wxHORIZONTAL);
    m_summary = new wxStaticText(panel, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
                                 wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_MIDDLE);
    head->Add(m_summary, 1, wxALIGN_CENTRE_VERTICAL | wxRIGHT, gap);
    auto* refreshButton = new wxButton(panel, wxID_ANY, wxS("Refresh"));
    refreshButton->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Update(); });
    head->Add(refreshButton, 0, wxALIGN_CENTRE_VERTICAL);
    layout->Add(head, 0, wxEXPAND | wxALL, gap);

    m_warning =
        new wxStaticText(panel, wxID_ANY,
                         wxS("Warning: the snippet's game version differs from this genome's, so some "
                             "fields may not be directly comparable."));
    layout->Add(m_warning, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, gap);

    auto* splitter = new wxSplitterWindow(panel, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(800, 400)),
                                          wxSP_3D | wxSP_LIVE_UPDATE);
    splitter->SetMinimumPaneSize(FromDIP(120));
    m_genes = MakeList(splitter, kGeneColumns);
    m_fields = MakeList(splitter, kFieldColumns);
    splitter->SplitVertically(m_genes, m_fields, FromDIP(400));
    layout->Add(splitter, 1, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, gap);
    panel->SetSizer(layout);

    // Bound before the first Update(), because that selects row 0, and this handler is the one
    // place from which the field list gets filled.
    m_genes->Bind(wxEVT_LIST_ITEM_SELECTED, [this](wxListEvent& event) {
      ShowGeneDetails(static_cast<std::size_t>(event.GetIndex()));
    });
    BindCloseKeys(*this, [this] { Close(); });
    SetSize(FromDIP(wxSize(900, 520)));
    // Needs the labels and both lists, so it comes after they are made.
    Update();
    // The name arrives with the result, so the title can't be completed before the first Update().
    // Later refreshes leave the title alone.
    if (!m_result.snippetName.empty()) SetTitle(GetTitle() + wxS(" - ") + ShortText(m_result.snippetName));
    FollowTheme(*this, [this] { ShowColours(); });
    CentreOnScreen();
    m_genes->SetFocus();
  }

 private:
  // The number of columns is deduced from the array, so it can't disagree with the table that is
  // passed.
  template <std::size_t kCount>
  static DarkModeListCtrl* MakeList(wxWindow* parent, const Column (&columns)[kCount]) {
    auto* list = new DarkModeListCtrl(parent, wxID_ANY, wxDefaultPosition, parent->FromDIP(wxSize(200, 100)),
                                      wxLC_REPORT | wxLC_SINGLE_SEL);
    for (const Column& column : columns)
      list->AppendColumn(column.title, wxLIST_FORMAT_LEFT, list->FromDIP(column.width));
    return list;
  }

  // As wide as their texts, and no narrower than at first.
  template <std::size_t kCount>
  static void FitColumns(DarkModeListCtrl& list, const Column (&columns)[kCount]) {
    for (int i = 0; i < static_cast<int>(kCount); ++i) {
      // Autosizing measures the cells and not the header, so a column of short numbers could
      // become too narrow for its title. The check below widens it again, for the Pos column to
      // 50.
      list.SetColumnWidth(i, wxLIST_AUTOSIZE);
      if (const int least = list.FromDIP(columns[i].width); list.GetColumnWidth(i) < least)
        list.SetColumnWidth(i, least);
    }
  }

  // Appends at the end, which keeps the rows in the order of the calls. InsertItem sets the first
  // cell only, so cells must hold at least one text.
  static void AddRow(DarkModeListCtrl& list, const std::vector<wxString>& cells) {
    const long row = list.InsertItem(list.GetItemCount(), cells[0]);
    for (std::size_t i = 1; i < cells.size(); ++i) list.SetItem(row, static_cast<int>(i), cells[i]);
  }

  void Update() {
    auto [result, label] = m_refresh();
    // Replaced before the lists are filled, because ShowColours and ShowGeneDetails read the
    // member.
    m_result = std::move(result);
    // A version name of c3 becomes " (C3)" behind the snippet's name, and an empty one adds
    // nothing.
    const wxString game = m_result.gameVersionName.empty()
                              ? wxString()
                              : wxS(" (") + ShortText(m_result.gameVersionName).Upper() + wxS(")");
    // SetLabelText shows an ampersand in a name as it is, where SetLabel would take it for the
    // mark of a shortcut key.
    m_summary->SetLabelText(wxString::Format(
        wxS("'%s'%s vs. %s (%d matched, %d changed, %d missing)"), ShortText(m_result.snippetName), game,
        label, m_result.Count(SnippetMatchStatus::Matched), m_result.Count(SnippetMatchStatus::Changed),
        m_result.Count(SnippetMatchStatus::Missing)));
    // Showing or hiding doesn't move the other controls. The layout on the next line gives the
    // space of a hidden warning to the lists, or takes it back.
    m_warning->Show(m_result.versionMismatch);
    m_warning->GetParent()->Layout();

    m_genes->DeleteAllItems();
    m_fields->DeleteAllItems();
    // A negative index means that the gene has no place in the genome, and the Pos column shows
    // "--" for it.
    for (const SnippetGeneMatch& match : m_result.matches)
      AddRow(*m_genes,
             {kStatuses[static_cast<int>(match.status)].name, DescribeSnippetGene(match.key, match.caption),
              match.genomeIndex < 0 ? wxString(wxS("--")) : wxString::Format(wxS("%d"), match.genomeIndex)});
    FitColumns(*m_genes, kGeneColumns);
    // Comes after the rows are there, as the colours belong to the single items.
    ShowColours();
    // Gives the field list its content again after it was emptied above. Without any matches it
    // stays empty.
    if (m_genes->GetItemCount() > 0) m_genes->SelectRow(0);
  }

  void ShowColours() {
    m_warning->SetBackgroundColour(GetStatusColour(SnippetMatchStatus::Missing));
    for (std::size_t i = 0; i < m_result.matches.size(); ++i)
      m_genes->SetItemBackgroundColour(static_cast<long>(i), GetStatusColour(m_result.matches[i].status));
  }

  void ShowGeneDetails(std::size_t row) {
    // An event index of -1 turns into the largest size_t in the handler's cast, so this check
    // stops it too.
    if (row >= m_result.matches.size()) return;
    const SnippetGeneMatch& match = m_result.matches[row];
    m_fields->DeleteAllItems();
    // Missing and Matched genes get a row of explanation, while a Changed one is described by its
    // field differences alone.
    if (match.status == SnippetMatchStatus::Missing)
      AddRow(*m_fields, {wxS("Not present"), wxS("no matching gene in the genome")});
    if (match.status == SnippetMatchStatus::Matched)
      AddRow(*m_fields, {wxS("Exact match"), wxS("The gene matches the saved snippet.")});
    for (const FieldDifference& field : match.fieldChanges)
      AddRow(*m_fields, {ToWx(field.fieldName), ToWx(ToReadableLine(field.leftText)),
                         ToWx(ToReadableLine(field.rightText))});
    FitColumns(*m_fields, kFieldColumns);
  }

  // Is called for as long as the window lives, so it must own or look up whatever it uses.
  const SnippetCheckRefresh m_refresh;
  SnippetCheckResult m_result;
  wxStaticText* m_summary = nullptr;
  wxStaticText* m_warning = nullptr;
  DarkModeListCtrl* m_genes = nullptr;
  DarkModeListCtrl* m_fields = nullptr;
};

}  // namespace

// Nobody keeps the pointer: a wxFrame destroys itself once it is closed.
void ShowSnippetCheck(SnippetCheckRefresh refresh) {
  (new SnippetCheckWindow(std::move(refresh)))->Show();
}

void CompareWithSnippet(PanelHost& host) {
  constexpr const wchar_t* kTitle = L"Compare with Library Snippet";
  if (!host.GetGenome()) {
    wxMessageBox(wxS("Please open a genome first to check against a snippet"), wxS("No Genome Loaded"),
                 wxOK | wxICON_INFORMATION, host.GetWindow());
    return;
  }
  // Comes before GetEntries(), so that the choice is offered from the refreshed library.
  RefreshGeneLibrary();
  SnippetLibrary& library = SnippetLibrary::Instance();
  const std::vector<SnippetEntryPtr> entries = library.GetEntries();  // the list may change meanwhile
  if (entries.empty()) {
    wxMessageBox(
        wxS("Your gene library has no snippets yet. Save a group of genes to the library first, then "
            "check a genome against it."),
        wxS("Empty Library"), wxOK | wxICON_INFORMATION, host.GetWindow());
    return;
  }
  wxArrayString names;
  for (const SnippetEntryPtr& entry : entries)
    names.push_back(wxString::Format(wxS("%s (%s)"), ShortText(entry->metadata.name),
                                     ShortText(entry->metadata.game_version)));
  wxSingleChoiceDialog dialog(host.GetWindow(), wxS("Choose a snippet to compare with this genome."), kTitle,
                              names);
  dialog.SetSize(dialog.FromDIP(wxSize(450, 500)));  // libraries are long
  CentreDialog(dialog);
  if (dialog.ShowModal() != wxID_OK) return;
  // The names were added in the order of entries, so the selection is an index into this copy,
  // whatever has happened to the library's own list while the dialog was open.
  const std::shared_ptr<const GeneSnippet> snippet =
      library.LoadSnippet(*entries[static_cast<std::size_t>(dialog.GetSelection())]);
  if (!snippet) {
    wxMessageBox(wxS("Failed to load the selected snippet."), wxS("Error"), wxOK | wxICON_ERROR,
                 host.GetWindow());
    return;
  }
  // The snippet is shared with the callback and stays as it was loaded here. The main window is
  // kept by number and looked up at each refresh, since a pointer could outlive it.
  ShowSnippetCheck([number = host.GetWindowNumber(), snippet]() -> SnippetCheckUpdate {
    PanelHost* window = FindMainWindow(number);
    // When the window has closed or holds no genome, the empty update leaves the lists without
    // rows.
    if (!window || !window->GetGenome()) return {};
    const wxString path = window->GetGenomePath();
    return {CheckSnippetAgainstGenome(*window->GetGenome(), *snippet),
            path.empty() ? wxString(wxS("(unsaved genome)")) : ReadablePath(wxFileName(path).GetFullName())};
  });
}
