/*
 * Builds and runs the window of the snippet library, with a tab for each game version, a search
 * field, a tag bar and a preview. Typing updates the tag bar and starts a short timer, choosing
 * tags rewrites the search text, and changing the tab clears both. Each of these ends in
 * RefreshSnippetList, which searches the library into m_shown, the one vector that the lists of
 * all tabs draw from. Selection changes are gathered into a single queued update of the preview.
 * The commands come from one table that serves buttons and context menu alike.
 */
#include "ui/library/GeneLibraryWindow.h"

#include <wx/accel.h>
#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/dnd.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/notebook.h>
#include <wx/sizer.h>
#include <wx/splitter.h>
#include <wx/srchctrl.h>
#include <wx/statline.h>
#include <wx/stattext.h>

#include <algorithm>
#include <filesystem>

#include "library/SnippetSearch.h"
#include "ui/editor/GeneDragAndDrop.h"
#include "ui/library/SnippetPreview.h"
#include "ui/library/SnippetTexts.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CloseKeys.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ModalWindows.h"
#include "ui/widgets/PageKeys.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kGap = 10;
constexpr int kListWidth = 300;
const wxSize kLeastSize(600, 400);

// The position here is also the index into m_lists and the tab number that KeepPlace saves, so a
// new order would make saved settings open another tab.
constexpr struct {
  const wchar_t* label;
  const char* key;
} kTabs[] = {{L"C1", "c1"}, {L"C2", "c2"}, {L"C3/DS", "c3"}};

// Names of snippets. It asks for a text only when it draws the row.
class SnippetList : public DarkModeListCtrl {
 public:
  SnippetList(wxWindow* parent, const std::vector<SnippetEntryPtr>& entries)
      : DarkModeListCtrl(parent, wxID_ANY, wxDefaultPosition, parent->FromDIP(wxSize(200, 100)),
                         wxLC_REPORT | wxLC_NO_HEADER | wxLC_VIRTUAL),
        m_entries(entries) {
    AppendColumn(wxString());
    // The single column follows the width of the list. Skip() lets the list handle its new size as
    // well.
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
      event.Skip();
      SetColumnWidth(0, GetClientSize().x);
    });
  }

 private:
  wxString OnGetItemText(long row, long) const override {
    const auto position = static_cast<std::size_t>(row);
    // The lists of all tabs share one vector, but only the list of the current tab gets its row
    // count updated. Another one may still have 40 rows when the vector holds 12 entries, and its
    // row 30 then gives an empty text.
    return position < m_entries.size() ? ShortText(m_entries[position]->metadata.name) : wxString();
  }

  // Refers to the window's m_shown, so the list must be destroyed before that member.
  const std::vector<SnippetEntryPtr>& m_entries;
};

// Makes a snippet of genes that are dropped on the window.
class LibraryDropTarget : public wxDropTarget {
 public:
  // The base class takes ownership of the data object, and m_genes stays as a typed pointer to it.
  // The member has its value before this body runs.
  explicit LibraryDropTarget(GeneLibraryWindow& window) : m_window(window) { SetDataObject(m_genes); }

  wxDragResult OnDragOver(wxCoord, wxCoord, wxDragResult suggested) override {
    // Accepts drops only as a copy, so the source keeps its genes.
    return suggested != wxDragNone && m_window.TakesDrops() ? wxDragCopy : wxDragNone;
  }
  wxDragResult OnData(wxCoord, wxCoord, wxDragResult) override {
    // Asked again because a dialog may have opened since the last movement. GetData() is what
    // fills m_genes, so it has to come before GetText().
    if (!m_window.TakesDrops() || !GetData()) return wxDragNone;
    const ClipboardGenes genes = TakeDroppedGenes(m_genes->GetText());
    if (!genes) return wxDragNone;
    // Later, so that the program that they come from need not wait for the user's answers.
    m_window.CallAfter([&window = m_window, genes] { window.CreateSnippetFromDroppedGenes(genes); });
    return wxDragCopy;
  }

 private:
  GeneLibraryWindow& m_window;
  CrossWindowGeneDataObject* m_genes = new CrossWindowGeneDataObject;
};

}  // namespace

struct GeneLibraryWindow::Command {
  int id;
  const wchar_t* label;
  void (GeneLibraryWindow::*run)();
  // The default is the largest value of the type, which means no limit. Commands that work on a
  // single snippet set 1.
  std::size_t most = ~std::size_t{0};  // snippets with which it can run
  bool startsGroup = false;            // of the menu
};

// The order here is the order in the context menu. BindCommands keeps references to these entries,
// so the table has to outlive the window.
const GeneLibraryWindow::Command GeneLibraryWindow::kCommands[] = {
    {LibraryCommand::Insert, L"Insert...", &GeneLibraryWindow::InsertSelectedSnippets},
    {LibraryCommand::Copy, L"Copy", &GeneLibraryWindow::CopySelectedSnippets},
    {LibraryCommand::Compare, L"Compare Open Genome...", &GeneLibraryWindow::OnCheckGenome, 1, true},
    {LibraryCommand::Edit, L"Edit...", &GeneLibraryWindow::EditSelectedSnippet, 1, true},
    {LibraryCommand::Export, L"Export...", &GeneLibraryWindow::ExportSelectedSnippets},
    {LibraryCommand::Delete, L"Delete", &GeneLibraryWindow::DeleteSelectedSnippets, ~std::size_t{0}, true},
};

GeneLibraryWindow::GeneLibraryWindow() : wxFrame(nullptr, wxID_ANY, wxS("Gene Library")) {
  auto* panel = new wxPanel(this);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  const int gap = FromDIP(kGap);
  layout->Add(MakeToolbar(panel), 0, wxEXPAND | wxLEFT | wxRIGHT | wxTOP, gap);
  m_search = new wxSearchCtrl(panel, wxID_ANY);
  m_search->SetDescriptiveText(wxS("Search snippets or enter #tag"));
  layout->Add(m_search, 0, wxEXPAND | wxALL, gap);
  m_tags = new TagFilterBar(panel);
  m_tags->SetSelectionHandler([this](const TagFilterBar::Tags& tags) { OnTagFilterChanged(tags); });
  layout->Add(m_tags, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, gap);
  layout->Add(new wxStaticLine(panel), 0, wxEXPAND);

  m_splitter =
      new wxSplitterWindow(panel, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(850, 400)), wxSP_LIVE_UPDATE);
  m_splitter->SetMinimumPaneSize(FromDIP(200));
  m_splitter->SetSashGravity(0.4);  // the buttons on the right need their room in a small window
  wxWindow* lists = MakeLists(m_splitter);
  m_preview = new SnippetPreview(m_splitter);
  // Hidden because the splitter starts with the hint as its right pane. RefreshSnippetList swaps
  // the two when there are snippets to show.
  m_preview->Hide();
  m_emptyHint = MakeEmptyHint(m_splitter);
  m_splitter->SplitVertically(lists, m_emptyHint, FromDIP(kListWidth));
  // The preview is not a pane yet, so the splitter wouldn't count its height. Asking for it here
  // leaves enough room for the later swap.
  m_splitter->SetMinSize(wxSize(FromDIP(500), m_preview->GetSizer()->CalcMin().y));
  layout->Add(m_splitter, 1, wxEXPAND | wxALL, gap);
  panel->SetSizer(layout);

  m_search->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { OnSearchChanged(); });
  m_searchTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { RefreshSnippetList(); });
  BindCommands();
  // Comes before the first load, because it may choose another tab and the load fills only the
  // list of the current one.
  RestorePlace();
  ReloadLibrary();
  wxSize least = FromDIP(kLeastSize);
  least.IncTo(layout->CalcMin());  // in a lower window the controls would lie over each other
  SetMinClientSize(least);
  // The window takes ownership of the drop target.
  SetDropTarget(new LibraryDropTarget(*this));
  m_search->SetFocus();
}

// The notebook still tells of changes while it loses its pages.
GeneLibraryWindow::~GeneLibraryWindow() {
  // Marks the window as being deleted, which OnTabChanged and UpdatePreviewSoon check. The
  // children then go while the members still exist, among them m_shown, which the lists refer to.
  SendDestroyEvent();
  DestroyChildren();
}

wxWindow* GeneLibraryWindow::MakeToolbar(wxWindow* parent) {
  auto* toolbar = new wxPanel(parent);
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  const auto add = [&](wxWindow* control) {
    row->Add(control, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(kGap));
  };
  auto* importing = new wxButton(toolbar, wxID_ANY, wxS("Import"));
  importing->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { OnImport(); });
  add(importing);
  // Has no handler of its own. Its event travels up to the frame, where BindCommands has bound the
  // id for buttons as well as menus.
  add(new wxButton(toolbar, LibraryCommand::Export, wxS("Export")));
  m_onTop = new wxCheckBox(toolbar, wxID_ANY, wxS("Always on Top"));
  // Flips the style instead of setting it, so the box and the style have to start out equal.
  // RestorePlace changes both together, since SetValue sends no event.
  m_onTop->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { ToggleWindowStyle(wxSTAY_ON_TOP); });
  add(m_onTop);
  toolbar->SetSizer(row);
  return toolbar;
}

wxWindow* GeneLibraryWindow::MakeLists(wxWindow* parent) {
  auto* panel = new wxPanel(parent);
  m_tabs = new wxNotebook(panel, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxNB_BOTTOM);
  TurnPagesByKeys(*m_tabs);
  LayOutPagesBeforeFirstAllocation(m_tabs);
  for (std::size_t i = 0; i < m_lists.size(); ++i) {
    m_lists[i] = new SnippetList(m_tabs, m_shown);
    m_tabs->AddPage(m_lists[i], kTabs[i].label);
    // The toolkit is silent about rows that are selected together, but one of them gets the focus.
    for (const auto& type : {wxEVT_LIST_ITEM_SELECTED, wxEVT_LIST_ITEM_DESELECTED, wxEVT_LIST_ITEM_FOCUSED})
      m_lists[i]->Bind(type, [this](wxListEvent&) { UpdatePreviewSoon(); });
    m_lists[i]->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent&) { InsertSelectedSnippets(); });
    m_lists[i]->Bind(wxEVT_LIST_BEGIN_DRAG, [this](wxListEvent&) { StartSnippetDrag(); });
    m_lists[i]->Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent& event) {
      ShowContextMenu(GetList().FindMenuPlace(event.GetPosition()));
    });
  }
  // Starts on the last tab, C3/DS, until RestorePlace finds a saved one. ChangeSelection sends no
  // page event, so no list is filled here.
  m_tabs->ChangeSelection(std::size(kTabs) - 1);
  m_tabs->Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [this](wxBookCtrlEvent& event) {
    event.Skip();
    OnTabChanged();
  });
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(new wxStaticText(panel, wxID_ANY, wxS("Snippets:")), 0, wxALL, FromDIP(5));
  layout->Add(m_tabs, 1, wxEXPAND | wxALL, FromDIP(5));
  panel->SetSizer(layout);
  return panel;
}

wxWindow* GeneLibraryWindow::MakeEmptyHint(wxWindow* parent) {
  auto* panel = new wxPanel(parent);
  auto* text =
      new wxStaticText(panel, wxID_ANY,
                       wxS("Your library is empty.\n\nSelect genes in the main window and choose\n'Add "
                           "to Library' to get started."),
                       wxDefaultPosition, wxDefaultSize, wxALIGN_CENTRE_HORIZONTAL);
  text->SetFont(text->GetFont().Scaled(1.2F));
  FollowTheme(*text, [text] { text->SetForegroundColour(GetNoteColour()); });
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->AddStretchSpacer();
  layout->Add(text, 0, wxALIGN_CENTRE_HORIZONTAL);
  layout->AddStretchSpacer();
  panel->SetSizer(layout);
  return panel;
}

void GeneLibraryWindow::BindCommands() {
  for (const Command& command : kCommands)
    for (const auto& type : {wxEVT_MENU, wxEVT_BUTTON})
      BindAction(*this, type, command.id, [this, &command] { (this->*command.run)(); });
  // The key only produces a menu event with this id, and the binding below turns it into Close().
  wxAcceleratorEntry close(wxACCEL_CTRL, 'W', LibraryCommand::Close);
  SetAcceleratorTable(wxAcceleratorTable(1, &close));
  BindAction(*this, wxEVT_MENU, LibraryCommand::Close, [this] { Close(); });
  BindCloseKeys(*this, [this] { Close(); });
  Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent& event) {
    // Must precede Hide(), because KeepPlace does nothing for a hidden window. Closing normally
    // just hides the window, so that search and tab are still there next time. It is destroyed
    // only when the close can't be refused.
    KeepPlace();
    Hide();
    if (event.CanVeto())
      event.Veto();
    else
      Destroy();
  });
}

void GeneLibraryWindow::RestorePlace() {
  const GeneLibraryWindowState usual;
  const GeneLibraryWindowState state =
      Preferences::Get() ? ReadGeneLibraryWindowState(Preferences::Get()->GetConfig()) : usual;
  // Width and height are judged separately: a saved 500 by 700 gets the usual width but keeps its
  // height of 700.
  SetSize(FromDIP(wxSize(state.width < kLeastSize.x ? usual.width : state.width,
                         state.height < kLeastSize.y ? usual.height : state.height)));
  constexpr int kMostOutside = 51;
  const wxRect screen = wxGetClientDisplayRect();
  // Restores a position only if the window's corner lies well inside the screen. On a screen 1920
  // wide that starts at 0, GetRight() is 1919 and x may be 1868 at most. Otherwise the desktop
  // chooses the place.
  if (state.x >= 0 && state.y >= 0 && state.x < screen.GetRight() + 1 - kMostOutside &&
      state.y < screen.GetBottom() + 1 - kMostOutside)
    Move(state.x, state.y);
  m_onTop->SetValue(state.alwaysOnTop);
  if (state.alwaysOnTop) ToggleWindowStyle(wxSTAY_ON_TOP);
  // A saved number outside the table is ignored, which leaves the tab that MakeLists chose.
  if (state.versionTab >= 0 && state.versionTab < static_cast<int>(std::size(kTabs)))
    m_tabs->ChangeSelection(static_cast<std::size_t>(state.versionTab));
}

void GeneLibraryWindow::KeepPlace() {
  // A hidden window saved its place when it was closed, so there is nothing to add.
  if (!Preferences::Get() || !IsShown()) return;
  const wxSize size = ToDIP(GetClientSize());  // the desktop adds its frame to what SetSize asks for
  WriteGeneLibraryWindowState(
      Preferences::Get()->GetConfig(),
      {GetPosition().x, GetPosition().y, size.x, size.y, m_onTop->GetValue(), m_tabs->GetSelection()});
}

void GeneLibraryWindow::SetMainWindow(PanelHost& host) {
  // Keeps a number and not a pointer, since the main window may close before this one.
  // GetMainWindow looks the number up at each use and falls back to the window that was active
  // last.
  m_mainWindow = host.GetWindowNumber();
}

PanelHost* GeneLibraryWindow::GetMainWindow() const {
  PanelHost* host = FindMainWindow(m_mainWindow);
  return host ? host : FindLastActiveMainWindow();
}

std::string GeneLibraryWindow::GetGameTabKey() const {
  // Needs a selected tab, as an index of -1 would reach outside the table.
  return kTabs[m_tabs->GetSelection()].key;
}

DarkModeListCtrl& GeneLibraryWindow::GetList() const {
  return *m_lists[static_cast<std::size_t>(m_tabs->GetSelection())];
}

GeneLibraryWindow::Entries GeneLibraryWindow::GetSelectedSnippets() const {
  Entries selected;
  const DarkModeListCtrl& list = GetList();
  // Starting at -1 makes the search begin with row 0, and -1 as a result ends it. Rows index
  // m_shown unchecked, which holds because RefreshSnippetList changes the vector and the row count
  // of the current list together.
  for (long row = -1; (row = list.GetNextItem(row, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED)) != -1;)
    selected.push_back(m_shown[static_cast<std::size_t>(row)]);
  return selected;
}

SnippetEntryPtr GeneLibraryWindow::GetSelectedSnippet() const {
  const long row = GetList().GetFirstSelected();
  return row < 0 ? nullptr : m_shown[static_cast<std::size_t>(row)];
}

void GeneLibraryWindow::SelectSnippet(const std::string& name) {
  const auto found =
      std::ranges::find(m_shown, name, [](const SnippetEntryPtr& entry) { return entry->metadata.name; });
  // Looks only among the snippets that the present search and tab show, so one that is filtered
  // out is not selected. Of several with the same name the first is taken.
  if (found == m_shown.end()) return;
  GetList().SelectRow(found - m_shown.begin());
  GetList().SetFocus();
}

void GeneLibraryWindow::ReloadLibrary() {
  // Has to come first, since the tag counts and the list are both taken from the library.
  m_library.Refresh();
  RefreshTagFilter();
  RefreshSnippetList();
}

void GeneLibraryWindow::RefreshTagFilter() {
  // Counts the snippets of the current tab whatever the search text is, so the numbers need no
  // update while the user types.
  m_tags->SetTagCounts(m_library.GetTagCounts(GetGameTabKey()), m_library.Search({}, GetGameTabKey()).size());
}

void GeneLibraryWindow::RefreshSnippetList() {
  // A search that is still waiting would only repeat this one.
  m_searchTimer.Stop();
  DarkModeListCtrl& list = GetList();
  // The list remembers selected rows by number. Without this, a selected row 2 would stay selected
  // and stand for a different snippet after the search.
  for (long row = -1; (row = list.GetNextItem(row, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED)) != -1;)
    list.SetItemState(row, 0, wxLIST_STATE_SELECTED);
  m_shown = m_library.Search(FromWx(m_search->GetValue()), GetGameTabKey());
  list.SetItemCount(static_cast<long>(m_shown.size()));
  list.Refresh();

  wxWindow* const shown = m_splitter->GetWindow2();
  wxWindow* const wanted = m_shown.empty() ? m_emptyHint : m_preview;
  if (shown != wanted) {
    // The splitter neither hides nor destroys the window it lets go, so both have to be shown and
    // hidden by hand. That also allows swapping them back later.
    m_splitter->ReplaceWindow(shown, wanted);
    shown->Hide();
    wanted->Show();
  }
  // Nothing is selected any more, so the preview has to be told even if the list sends no event.
  UpdatePreviewSoon();
}

void GeneLibraryWindow::OnSearchChanged() {
  constexpr int kWaitMilliseconds = 150;
  const SnippetSearch search(FromWx(m_search->GetValue()));
  // The tag bar follows each change at once, while the list waits for a pause. StartOnce begins
  // the wait anew: keys at 0, 100 and 200 ms lead to one search at 350 ms.
  m_tags->SetSelectedTags({search.GetTags().begin(), search.GetTags().end()});
  m_searchTimer.StartOnce(kWaitMilliseconds);
}

void GeneLibraryWindow::OnTagFilterChanged(const TagFilterBar::Tags& tags) {
  std::string text;
  for (const std::string& tag : tags) text += (text.empty() ? "" : " ") + FormatTagTerm(tag);
  // Replaces the whole search text, including words typed beside the tags. ChangeValue sends no
  // text event, so OnSearchChanged doesn't run in turn and start the timer.
  m_search->ChangeValue(ToWx(text));
  RefreshSnippetList();
}

void GeneLibraryWindow::OnTabChanged() {
  // The notebook reports page changes even while it is being taken down, when the controls used
  // below may be gone.
  if (IsBeingDeleted()) return;
  m_search->ChangeValue(wxString());
  m_tags->SetSelectedTags({});
  RefreshTagFilter();
  RefreshSnippetList();
}

// Once for many rows that change together.
void GeneLibraryWindow::UpdatePreviewSoon() {
  // exchange sets the flag and returns its former value, so only the first of many calls queues an
  // update.
  if (IsBeingDeleted() || std::exchange(m_isPreviewQueued, true)) return;
  CallAfter([this] {
    // Cleared before the preview is filled, so that a change of selection during that work can
    // queue another update. The selection is read only now and is therefore the final one.
    m_isPreviewQueued = false;
    m_preview->ShowSnippet(GetSelectedSnippet(), static_cast<std::size_t>(GetList().GetSelectedItemCount()));
  });
}

void GeneLibraryWindow::ShowContextMenu(wxPoint screenPosition) {
  const auto count = static_cast<std::size_t>(GetList().GetSelectedItemCount());
  wxMenu menu;
  for (const Command& command : kCommands) {
    if (command.startsGroup) menu.AppendSeparator();
    // Only the text of Delete tells the number, as in "Delete 3 Snippets". With 3 selected, Edit
    // and Compare are disabled because their limit is 1, and with none selected every command is.
    const bool severalGo = command.id == LibraryCommand::Delete && count > 1;
    menu.Append(command.id,
                severalGo ? wxString::Format(wxS("Delete %zu Snippets"), count) : wxString(command.label))
        ->Enable(count > 0 && count <= command.most);
  }
  // Returns only after the menu has closed, so the menu can live on the stack. The chosen id
  // reaches the handlers of BindCommands.
  PopupMenu(&menu, ScreenToClient(screenPosition));
}

void GeneLibraryWindow::ShowMessage(const wxString& title, const wxString& text, long icon) {
  wxMessageBox(text, title, wxOK | icon, this);
}

bool GeneLibraryWindow::CheckSnippetExists(const SnippetEntry& entry) {
  std::error_code error;
  // With an error code the check doesn't throw, and a path that can't be examined counts as
  // missing.
  if (std::filesystem::exists(entry.path, error)) return true;
  ShowMessage(
      wxS("Snippet Not Found"),
      wxString::Format(wxS("The snippet '%s' no longer exists on disk.\n\nIt may have been deleted or "
                           "moved by another application."),
                       ShortText(entry.metadata.name)),
      wxICON_WARNING);
  // Drops the missing snippet from the list. The message comes first, as it still needs the
  // entry's name.
  ReloadLibrary();
  return false;
}

bool GeneLibraryWindow::TakesDrops() const {
  // Refuses what is being dragged out of this same window, which would only duplicate it. While a
  // modal window is open, the questions about a new snippet would get in its way.
  return !m_isDraggingOut && !IsModalWindowOpen();
}
