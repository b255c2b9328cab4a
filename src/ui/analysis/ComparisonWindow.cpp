/*
 * Runs a frame that compares two genomes and shows the differences on a summary page and a details
 * page. Compare loads both sides, works out the result and only then replaces m_result and
 * m_sides, after which RefreshResults filters the differences for both views. Refreshing, swapping
 * and clearing captions go through Compare again, while changing a filter or attaching captions
 * reuses the result in hand. The views report back through callbacks, and UpdateControls then
 * matches the buttons to the gene selected on the visible page.
 */
#include "ui/analysis/ComparisonWindow.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/datetime.h>
#include <wx/display.h>
#include <wx/evtloop.h>
#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/notebook.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/utils.h>
#include <wx/wrapsizer.h>

#include <chrono>
#include <optional>
#include <utility>

#include "analysis/comparison/ComparisonReports.h"
#include "analysis/comparison/ComparisonTexts.h"
#include "ui/analysis/ComparisonDetailsView.h"
#include "ui/analysis/ComparisonSummaryView.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/PageKeys.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ProgressDialog.h"
#include "ui/widgets/ToWx.h"
#include "utils/SafeFile.h"

namespace {

// The order matters. MakeMenus adds the side number to kOpenLeft and kLoadLeftCaptions, so side 1
// turns 9004 into 9005, which has to be kOpenRight. SetFilter is bound to the id range from
// kHidePositionOnly to kHideUpdateTime, so nothing else may come between those two.
enum Id {
  kExportHtml = 9000,
  kExportCsv,
  kHidePositionOnly,
  kHideUpdateTime,
  kOpenLeft,
  kOpenRight,
  kRefresh,
  kSwap,
  kLoadLeftCaptions,
  kLoadRightCaptions,
  kClearCaptions
};

constexpr int kGap = 10;

struct Entry {
  int id;  // 0 for a separator
  const wchar_t* label;
  const wchar_t* help;
  wxItemKind kind = wxITEM_NORMAL;
};
constexpr Entry kSeparator{0, L"", L""};
constexpr Entry kFileMenu[] = {
    {kExportHtml, L"Export as &HTML...\tCtrl+H", L"Export comparison to HTML file"},
    {kExportCsv, L"Export as &CSV...\tCtrl+C", L"Export comparison to CSV file"},
    kSeparator,
    {wxID_CLOSE, L"&Close\tCtrl+W", L"Close comparison window"},
};
constexpr Entry kViewMenu[] = {
    {kRefresh, L"&Refresh Comparison\tF5", L"Re-run the comparison"},
    {kSwap, L"&Swap Left and Right Genomes", L"Swap the left and right genomes"},
    kSeparator,
    {kHidePositionOnly, L"Hide &Position-Only Changes", L"Hide genes with only position changes",
     wxITEM_CHECK},
    {kHideUpdateTime, L"Hide &Brain Update Time Changes", L"Hide brain lobe and tract update time fields",
     wxITEM_CHECK},
    kSeparator,
    {kOpenLeft, L"Open &Left Genome\tCtrl+L", L"Open left genome in main window"},
    {kOpenRight, L"Open &Right Genome\tCtrl+R", L"Open right genome in main window"},
};
constexpr Entry kCaptionsMenu[] = {
    {kLoadLeftCaptions, L"Load &Left Captions...", L"Attach a .gno caption file to the left genome"},
    {kLoadRightCaptions, L"Load &Right Captions...", L"Attach a .gno caption file to the right genome"},
    kSeparator,
    {kClearCaptions, L"&Clear Caption Overrides", L"Revert both genomes to their automatic/default captions"},
};

// The array length is deduced, so a table can grow without a count to keep in step. The caller
// gets a bare pointer, and in MakeMenus the menu bar takes ownership of it.
template <std::size_t kCount>
wxMenu* MakeMenu(const Entry (&entries)[kCount]) {
  auto* menu = new wxMenu;
  for (const Entry& entry : entries) {
    if (entry.id == 0)
      menu->AppendSeparator();
    else
      menu->Append(entry.id, entry.label, entry.help, entry.kind);
  }
  return menu;
}

constexpr const wchar_t* kSideNames[] = {L"Left", L"Right"};

// The verb follows a preference that can change while the window is open, so UpdateControls
// compares this with the label on the button.
wxString GetShowLabel(std::size_t side) {
  const wxString verb = Preferences::GetOptions().geneCompareOpenMode == 0 ? wxS("Show") : wxS("Open");
  return verb + wxS(" in ") + kSideNames[side] + wxS(" Genome");
}

// Negative when the gene is missing on that side. With leftIndex -1 and rightIndex 12 only the
// right button is enabled, and only the right genome gets a menu entry.
int GetGeneIndex(const GeneDifference& gene, std::size_t side) {
  return side == 0 ? gene.leftIndex : gene.rightIndex;
}

// Shows how far a comparison is when it takes long enough to be noticed. Only what the screen needs happens
// meanwhile.
class ComparisonProgress {
 public:
  explicit ComparisonProgress(wxWindow* parent) : m_parent(parent) {}
  // The object lives on Compare's stack, so this also runs when the comparison throws. After the
  // body the members go, and m_disabler enables the other windows again.
  ~ComparisonProgress() {
    if (m_dialog) m_dialog->Destroy();
  }
  ComparisonProgress(const ComparisonProgress&) = delete;
  ComparisonProgress& operator=(const ComparisonProgress&) = delete;

  void Report(int done, int total, std::string_view message) {
    using namespace std::chrono_literals;
    // A comparison that ends within 100 ms never shows a dialog. The clock starts when this object
    // is made, which Compare does after loading, so loading time doesn't count.
    if (std::chrono::steady_clock::now() - m_start < 100ms) return;
    if (!m_dialog) {
      // This has to precede the dialog, because it disables the top-level windows that exist at
      // that moment. The other way round the dialog would be disabled too.
      m_disabler.emplace();
      m_dialog = new ProgressDialog(m_parent, wxS("Comparing Genomes"));
      m_dialog->Show();
    }
    m_dialog->SetStatus(ToWx(message));
    m_dialog->SetProgress(done, total);
    // Report is called from within CompareGenomes, so the dialog gets its chance to repaint here.
    // Without an active event loop there is nothing to yield to.
    if (wxEventLoopBase* loop = wxEventLoopBase::GetActive()) loop->YieldFor(wxEVT_CATEGORY_UI);
  }

 private:
  wxWindow* m_parent;
  const std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();
  std::optional<wxWindowDisabler> m_disabler;
  ProgressDialog* m_dialog = nullptr;
};

}  // namespace

ComparisonWindow::ComparisonWindow() : wxFrame(nullptr, wxID_ANY, wxS("Gene Compare")) {
  MakeMenus();
  CreateStatusBar(2);
  const int widths[] = {-1, FromDIP(200)};
  SetStatusWidths(2, widths);
  SetStatusText(wxS("Ready"));

  auto* panel = new wxPanel(this);
  m_pages = new wxNotebook(panel, wxID_ANY);
  LayOutPagesBeforeFirstAllocation(m_pages);
  m_summary = new ComparisonSummaryView(m_pages);
  m_details = new ComparisonDetailsView(m_pages);
  m_pages->AddPage(m_summary, wxS("Summary"), true);
  m_pages->AddPage(m_details, wxS("Details"));
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(MakeToolbar(panel), 0, wxEXPAND | wxALL, FromDIP(5));
  layout->Add(m_pages, 1, wxEXPAND | wxALL, FromDIP(5));
  panel->SetSizer(layout);

  // Both pages share these handlers, so the controls and the gene menu behave alike whichever page
  // the event comes from.
  m_summary->onSelection = m_details->onSelection = [this] { UpdateControls(); };
  m_summary->onGeneMenu = m_details->onGeneMenu = [this](const GeneDifference& gene) { ShowGeneMenu(gene); };
  // Turning the page can change the current gene, since GetCurrentGene asks only the visible page.
  // Skip lets other handlers see the event as well.
  m_pages->Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [this](wxBookCtrlEvent& event) {
    event.Skip();
    UpdateControls();
  });
  TurnPagesByKeys(*m_pages);
  Bind(wxEVT_ACTIVATE, [this](wxActivateEvent& event) {
    event.Skip();
    if (event.GetActive()) UpdateControls();  // the preferences may be others now
  });

  const wxSize screen = wxDisplay(this).GetClientArea().GetSize();
  wxSize size = FromDIP(wxSize(1200, 800));
  // Each dimension is capped separately. At 100% scaling, on a screen with 1366 by 728 usable
  // pixels, 1200 by 800 becomes 1200 by 728.
  size.DecTo(screen);
  SetSize(size);
  CentreOnScreen();
  // Needs the menu bar and both toolbar buttons, so it comes last. m_result is still null, which
  // leaves the export entries disabled.
  UpdateControls();
}

void ComparisonWindow::MakeMenus() {
  auto* bar = new wxMenuBar;
  bar->Append(MakeMenu(kFileMenu), wxS("&File"));
  bar->Append(MakeMenu(kViewMenu), wxS("&View"));
  bar->Append(MakeMenu(kCaptionsMenu), wxS("&Captions"));
  SetMenuBar(bar);

  const auto bind = [this](int id, auto action) { BindAction(*this, wxEVT_MENU, id, action); };
  bind(kExportHtml, [this] { ExportReport(true); });
  bind(kExportCsv, [this] { ExportReport(false); });
  bind(wxID_CLOSE, [this] { Close(); });
  bind(kRefresh, [this] { Compare(m_sides); });
  // Compare takes its sides by value, so the window's own sides trade places only once the swapped
  // comparison has succeeded.
  bind(kSwap, [this] { Compare({m_sides[1], m_sides[0]}); });
  bind(kClearCaptions, [this] { ClearCaptionOverrides(); });
  for (const int side : {0, 1}) {
    bind(kOpenLeft + side, [this, side] { OpenSide(static_cast<std::size_t>(side)); });
    bind(kLoadLeftCaptions + side, [this, side] { AttachCaptions(static_cast<std::size_t>(side)); });
  }
  // The menu entries and the check boxes share ids but send different event types, so both types
  // are bound. Check box events are command events, which climb from the toolbar's panel up to
  // this frame.
  for (const auto& type : {wxEVT_MENU, wxEVT_CHECKBOX})
    Bind(
        type, [this](wxCommandEvent& event) { SetFilter(event); }, kHidePositionOnly, kHideUpdateTime);
}

wxSizer* ComparisonWindow::MakeToolbar(wxWindow* parent) {
  auto* row = new wxWrapSizer(wxHORIZONTAL, wxREMOVE_LEADING_SPACES);
  const auto add = [&](wxWindow* control) {
    row->Add(control, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(kGap));
  };
  for (const std::size_t side : {0, 1}) {
    m_showButtons[side] = new wxButton(parent, wxID_ANY, GetShowLabel(side));
    // The gene is looked up when the click comes, since the selection may have changed since the
    // button was made. The side is captured by value because the loop variable is gone by then.
    m_showButtons[side]->Bind(wxEVT_BUTTON, [this, side](wxCommandEvent&) {
      if (const GeneDifference* gene = GetCurrentGene()) ShowGene(side, *gene);
    });
    add(m_showButtons[side]);
  }
  row->Add(new wxStaticLine(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLI_VERTICAL), 0,
           wxEXPAND | wxRIGHT, FromDIP(kGap));
  // The check boxes aren't kept in members. SetFilter finds them by id, so they have to stay
  // inside this panel.
  add(new wxCheckBox(parent, kHidePositionOnly, wxS("Hide position-only changes")));
  add(new wxCheckBox(parent, kHideUpdateTime, wxS("Hide brain update time changes")));
  auto* refresh = new wxButton(parent, wxID_ANY, wxS("Refresh"));
  refresh->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Compare(m_sides); });
  add(refresh);
  return row;
}

void ComparisonWindow::UpdateControls() {
  const GeneDifference* gene = GetCurrentGene();
  for (const std::size_t side : {0, 1}) {
    wxButton& button = *m_showButtons[side];
    button.Enable(gene && GetGeneIndex(*gene, side) >= 0);
    // This runs on selections, page changes and activation, so the toolbar is laid out again only
    // when a label has really changed. The two verbs may differ in width, hence the layout.
    if (button.GetLabel() == GetShowLabel(side)) continue;
    button.SetLabel(GetShowLabel(side));
    button.GetParent()->Layout();
  }
  for (const int id : {int{kExportHtml}, int{kExportCsv}}) GetMenuBar()->Enable(id, m_result != nullptr);
}

// Requires a result, so call it only after a successful comparison. The counts come from the whole
// result without m_filter, so hiding changes doesn't alter them.
void ComparisonWindow::UpdateStatusBar() {
  const auto [added, removed, modified, reordered] = CountDifferences(*m_result);
  SetStatusText(wxString::Format(
      wxS("Left: %d genes | Right: %d genes | Added: %d | Removed: %d | Modified: %d | Reordered: %d"),
      m_result->leftGeneCount, m_result->rightGeneCount, added, removed, modified, reordered));
  SetStatusText(ToWx(FormatSimilarity(*m_result) + "% similar"), 1);
}

// From the menu or from the check box with the same number.
void ComparisonWindow::SetFilter(const wxCommandEvent& event) {
  const int id = event.GetId();
  (id == kHidePositionOnly ? m_filter.hidePositionOnly : m_filter.hideBrainUpdateTime) = event.IsChecked();
  // Brings the control that wasn't used into line with the one that was. Neither Check nor
  // SetValue sends an event, so SetFilter doesn't end up calling itself.
  GetMenuBar()->Check(id, event.IsChecked());
  // The notebook's parent is the panel that also holds the toolbar. The cast relies on these ids
  // belonging to check boxes there.
  static_cast<wxCheckBox*>(m_pages->GetParent()->FindWindow(id))->SetValue(event.IsChecked());
  RefreshResults();
}

// Filtering starts from the complete result each time, so switching a filter off brings hidden
// genes back without another comparison.
void ComparisonWindow::RefreshResults() {
  if (!m_result) return;
  const std::vector<FilteredDifference> differences = FilterDifferences(*m_result, m_filter);
  m_details->SetDifferences(m_result, differences);
  m_summary->SetDifferences(m_result, differences);
}

// New genomes and the new result are held in locals until the end of the try block. An early
// return or an exception before that point leaves m_result and m_sides matching each other and
// what the views show.
ComparisonWindow::Outcome ComparisonWindow::Compare(std::array<ComparisonSide, 2> sides) {
  try {
    std::array<std::unique_ptr<Genome>, 2> genomes;
    for (const std::size_t side : {0, 1}) {
      genomes[side] = LoadComparisonSide(sides[side], kSideNames[side], this);
      // No message appears here, unlike after an exception, so LoadComparisonSide has to have told
      // the user why it returned null.
      if (!genomes[side]) return Outcome::Failed;
    }
    const GameVersion *left = genomes[0]->GetGameVersion(), *right = genomes[1]->GetGameVersion();
    // Versions are compared by address, so genomes of one version must share a GameVersion object.
    // A genome without a version is let through against any other.
    if (left && right && left != right) {
      wxMessageBox(ToWx("Choose two genomes from the same game version.\n\nThe left genome is from " +
                        left->GetName() + " and the right genome is from " + right->GetName() + "."),
                   wxS("Version Mismatch"), wxOK | wxICON_ERROR, this);
      return Outcome::DifferentGames;
    }
    ComparisonProgress progress(this);
    auto result = std::make_shared<ComparisonResult>(CompareGenomes(
        [&](int done, int total, std::string_view message) {
          progress.Report(done, total, message);
          return true;
        },
        *genomes[0], *genomes[1]));
    result->leftLabel = GetComparisonSideTitle(sides[0], true);
    result->rightLabel = GetComparisonSideTitle(sides[1], true);
    // CompareGenomes only had references, and now the result takes the genomes over, so they live
    // as long as a view holds the result. Moving a unique_ptr leaves the genome at its address, so
    // pointers to it stay valid.
    result->leftGenome = std::move(genomes[0]);
    result->rightGenome = std::move(genomes[1]);
    m_result = std::move(result);
    m_sides = std::move(sides);
  } catch (const std::exception& error) {
    wxMessageBox(wxS("The genomes can't be compared: ") + ToWx(error.what()), wxS("Error"),
                 wxOK | wxICON_ERROR, this);
    return Outcome::Failed;
  }
  // Reads m_sides because sides has been moved from by now.
  SetTitle(ToWx("Gene Compare - " + GetComparisonSideTitle(m_sides[0], false) + " vs " +
                GetComparisonSideTitle(m_sides[1], false)));
  UpdateStatusBar();
  RefreshResults();
  return Outcome::Done;
}

// Page 0 is the summary because the constructor adds it first. The pointer may be null, and
// callers ask anew each time instead of keeping it.
const GeneDifference* ComparisonWindow::GetCurrentGene() const {
  return m_pages->GetSelection() == 0 ? m_summary->GetSelectedGene() : m_details->GetSelectedGene();
}

void ComparisonWindow::ShowGene(std::size_t side, const GeneDifference& gene) {
  // The index counts genes in the genome as the comparison read it. Once that genome has changed
  // the same number may mean another gene, which is why several failures ask for a refresh.
  const int position = GetGeneIndex(gene, side);
  if (position < 0) return;
  constexpr const wchar_t* kAdvice = L"\n\nUse Refresh Comparison to update the results.";
  const AnalysedGenome& genome = m_sides[side].origin;
  // This title serves both cases of a changed genome, and the closed window and the changed file
  // replace it.
  wxString title = wxS("Genome Changed"), text;
  switch (JumpToGene(genome, static_cast<std::size_t>(position))) {
    case JumpFailure::None:
      return;
    case JumpFailure::WindowClosed:
      title = wxS("Window Closed");
      text = kWindowClosed;
      break;
    case JumpFailure::GenomeChanged:
      text = wxString(wxS("The genome in that window has changed since this comparison was made.")) + kAdvice;
      break;
    case JumpFailure::OtherWindowChanged:
      text =
          wxS("The genome open in that window no longer matches the one this comparison read.\n\nSave the "
              "genome, then use Refresh Comparison to update the results.");
      break;
    case JumpFailure::FileChanged:
      title = wxS("File Changed");
      text = wxFileName(ToWx(genome.source.file.path)).GetFullName() +
             wxS(" has changed since this comparison read it.") + kAdvice;
      break;
  }
  wxMessageBox(text, title, wxOK | wxICON_INFORMATION, this);
}

void ComparisonWindow::ShowGeneMenu(const GeneDifference& gene) {
  wxMenu menu;
  for (const std::size_t side : {0, 1}) {
    if (GetGeneIndex(gene, side) < 0) continue;
    const int id = menu.Append(wxID_ANY, GetShowLabel(side))->GetId();
    // The menu is a local and the gene is captured by reference, which works because PopupMenu
    // doesn't return until the menu has closed.
    BindAction(menu, wxEVT_MENU, id, [this, side, &gene] { ShowGene(side, gene); });
  }
  PopupMenu(&menu);
}

// Prefers the main window that the genome came from, if it's still open. Otherwise it opens the
// file, so a genome whose window has closed can still come back from disk. An untitled genome has
// no file, and then a side with a windowCopy gets a message.
void ComparisonWindow::OpenSide(std::size_t side) {
  const PartnerSource& source = m_sides[side].origin.source;
  PanelHost* window =
      source.kind == PartnerSource::Kind::Window ? FindMainWindow(source.windowNumber) : nullptr;
  if (window)
    window->GetWindow()->Raise();
  else if (!source.file.IsUntitled())
    OpenGenomeWindow(source.file, source.readOnlySource);
  else if (m_sides[side].windowCopy)
    wxMessageBox(kWindowClosed, wxS("Window Closed"), wxOK | wxICON_INFORMATION, this);
}

void ComparisonWindow::AttachCaptions(std::size_t side) {
  if (!m_result) {
    wxMessageBox(wxS("That genome failed to load, so captions can't be attached."), wxS("No Genome"),
                 wxOK | wxICON_INFORMATION, this);
    return;
  }
  wxFileDialog dialog(
      this, wxS("Choose captions for the ") + wxString(kSideNames[side]).Lower() + wxS(" genome"), wxString(),
      wxString(), MakeCaseInsensitiveWildcard(wxS("Caption files (*.gno)|*.gno|All files (*.*)|*.*")),
      wxFD_OPEN | wxFD_FILE_MUST_EXIST);
  if (dialog.ShowModal() != wxID_OK) return;
  const std::string path = FromWx(dialog.GetPath());
  // The captions go straight into the genome that the current result owns. The views share that
  // result, so refreshing them is enough and nothing is compared again.
  if (!ReadCaptionFile(side == 0 ? *m_result->leftGenome : *m_result->rightGenome, path)) {
    wxMessageBox(wxS("Failed to load the selected captions file."), wxS("Error"), wxOK | wxICON_ERROR, this);
    return;
  }
  // Stored only after a successful read, so a file that failed isn't remembered. As part of the
  // side, the path moves along when the sides are swapped.
  m_sides[side].captionOverridePath = path;
  RefreshResults();
}

// Attached captions have been read into the genomes themselves, so dropping them means loading
// both again through Compare. The paths are cleared in a copy, and m_sides keeps its own if that
// fails. With no override on either side the copies are equal and nothing is loaded.
void ComparisonWindow::ClearCaptionOverrides() {
  std::array<ComparisonSide, 2> sides = m_sides;
  for (ComparisonSide& side : sides) side.captionOverridePath.clear();
  if (sides[0].captionOverridePath != m_sides[0].captionOverridePath ||
      sides[1].captionOverridePath != m_sides[1].captionOverridePath)
    Compare(std::move(sides));
}

void ComparisonWindow::ExportReport(bool asHtml) {
  if (!m_result) return;
  wxFileDialog dialog(this, asHtml ? wxS("Export as HTML") : wxS("Export as CSV"), wxString(), wxString(),
                      MakeCaseInsensitiveWildcard(asHtml ? wxS("HTML files (*.html)|*.html")
                                                         : wxS("CSV files (*.csv)|*.csv")),
                      wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
  if (dialog.ShowModal() != wxID_OK) return;
  const std::string time = FromWx(wxDateTime::Now().Format(wxS("%Y-%m-%d %H:%M:%S")));
  // The HTML report is given the window's filter, while the CSV report is built from the complete
  // result, whatever is hidden on screen.
  const std::string text = asHtml ? BuildHtmlReport(*m_result, m_filter, time) : BuildCsvReport(*m_result);
  if (WriteFileSafely(FromWx(dialog.GetPath()), Bytes(text.begin(), text.end())))
    wxMessageBox(wxS("Comparison report saved."), wxS("Export Complete"), wxOK | wxICON_INFORMATION, this);
  else
    wxMessageBox(wxS("Failed to export comparison"), wxS("Export Error"), wxOK | wxICON_ERROR, this);
}

void ShowComparison(const PartnerSource& left, const PartnerSource& right) {
  auto* window = new ComparisonWindow;
  // Compares before showing, so a version mismatch discards a window that never appeared. That
  // needs Destroy, as wx otherwise deletes a frame when it's closed. After Failed the window is
  // still shown, with m_result null.
  const auto outcome = window->Compare({ComparisonSide{{left, {}}}, ComparisonSide{{right, {}}}});
  if (outcome == ComparisonWindow::Outcome::DifferentGames) {
    window->Destroy();
    return;
  }
  GiveSizeBeforeShowing(*window);
  window->Show();
}
