/*
 * Starts and ends the program and reports what goes wrong in between. Initialize answers a help
 * switch before the toolkit needs a desktop; otherwise OnInit has the command line parsed,
 * prepares folders and preferences, and opens a main window or a comparison of two files. Session
 * handling and start-up messages wait for FinishStart, which runs once the top window is mapped.
 * There are two ways out: OnExit takes the objects down in order, while OnEndSignal saves what it
 * can and leaves the process on the spot.
 */
#include "app/PallastroApp.h"

#include <glib-unix.h>
#include <gtk/gtk.h>
#include <wx/clipbrd.h>
#include <wx/cmdline.h>
#include <wx/filename.h>
#include <wx/log.h>
#include <wx/msgdlg.h>
#include <wx/toplevel.h>

#include <algorithm>
#include <array>
#include <csignal>
#include <cstdio>
#include <cstdlib>

#include "app/MainWindow.h"
#include "app/SessionClient.h"
#include "library/SnippetLibrary.h"
#include "model/core/ModelSettings.h"
#include "ui/analysis/ComparisonWindow.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/Icons.h"
#include "ui/widgets/ModalWindows.h"
#include "ui/widgets/MouseWheel.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/CrashReporter.h"
#include "utils/DataDirectoryManager.h"
#include "utils/ProductInfo.h"

namespace {

constexpr std::array kGenomeExtensions = {L"gen", L"creature", L"agents", L"exp", L"exp2", L"egg"};

// Warnings of start-up go to the error output: a message box before the first window would only be in the
// way.
class LogToErrorOutput {
 public:
  // m_log is declared before m_previous and so is already built when its address is handed over
  // here.
  LogToErrorOutput() : m_previous(wxLog::SetActiveTarget(&m_log)) {}
  ~LogToErrorOutput() { wxLog::SetActiveTarget(m_previous); }

 private:
  wxLogStderr m_log;
  wxLog* m_previous;
};

// Asks every main window to close because the session ends. The first one that stays stops the log-out. With
// a dialog open nothing can be closed; recovery copies then keep what is unsaved.
bool MayEndSession() {
  if (IsModalWindowOpen()) return true;
  // A copy, so the loop stays valid if closing a window changes the collection behind GetAll.
  const std::vector<MainWindow*> windows = MainWindow::GetAll();
  for (MainWindow* window : windows) {
    wxCloseEvent close(wxEVT_CLOSE_WINDOW, window->GetId());
    close.SetEventObject(window);
    close.SetLoggingOff(true);
    close.SetCanVeto(true);
    // The event is handled before this call returns, so the veto can be read right after it. If
    // the second of three windows vetoes, the third is not asked, but the first has already
    // handled its close.
    window->ProcessWindowEvent(close);
    if (close.GetVeto()) return false;
  }
  return true;
}

bool IsHelpSwitch(const wxString& argument) {
  return argument == L"-h" || argument == L"--help";
}

// Empty when the file can be opened.
wxString ReasonToRejectFile(const wxFileName& file) {
  // Tested first because FileExists is false for a folder too, and the user would be told that
  // nothing is there.
  if (wxFileName::DirExists(file.GetFullPath())) return L"it is a folder";
  if (!file.FileExists()) return L"there is no such file";
  const wxString extension = file.GetExt().Lower();
  const bool known =
      std::ranges::any_of(kGenomeExtensions, [&](const wchar_t* row) { return extension == row; });
  return known ? L"" : L"it is no genome file (.gen, .creature, .agents, .exp, .exp2 or .egg)";
}

void SetWindowIcons() {
  const wxIconBundle icons = LoadApplicationIcons();
  GList* list = nullptr;
  // The list only borrows the pixbufs, which the bundle keeps alive. GTK takes its own references,
  // so afterwards just the list nodes are freed.
  for (std::size_t i = 0; i < icons.GetIconCount(); ++i)
    list = g_list_append(list, icons.GetIconByIndex(i).GetPixbuf());
  gtk_window_set_default_icon_list(list);  // of every window to come
  g_list_free(list);
  for (wxWindow* window : wxTopLevelWindows) static_cast<wxTopLevelWindow*>(window)->SetIcons(icons);
}

// The system ends the program, and nobody may be there to answer a question. Windows are not destroyed: a
// dialog may be open in the middle of a function.
gboolean OnEndSignal(gpointer) {
  for (MainWindow* window : MainWindow::GetAll()) window->KeepUnsavedWork();
  if (Preferences* preferences = Preferences::Get()) preferences->Save();
  // No destructors or exit handlers run from here on, so whatever must survive has to be saved
  // above this line.
  std::_Exit(0);
}

}  // namespace

bool PallastroApp::Initialize(int& count, wxChar** arguments) {
  // Help needs no desktop, which the toolkit is about to ask for.
  if (!std::any_of(arguments, arguments + count, IsHelpSwitch)) return wxApp::Initialize(count, arguments);
  wxCmdLineParser parser(count, arguments);
  OnInitCmdLine(parser);
  std::fputs(FromWx(parser.GetUsageString()).c_str(), stdout);
  // The status starts at 1, so a rejected command line counts as a failure, while help, which also
  // returns false, counts as success.
  s_startStatus = 0;
  return false;
}

bool PallastroApp::OnInit() {
  CrashReporter::Install();
  SetAppName(L"Orvane");
  SetAppDisplayName(L"Orvane");
  SetVendorName(L"Orvane");
  // The base class parses the command line here through OnInitCmdLine and OnCmdLineParsed. The two
  // file members are filled only after this call.
  if (!wxApp::OnInit()) return false;

  // GLib calls the handler from the main loop and not inside the signal itself, so it may allocate
  // memory and write files.
  for (const int signal : {SIGTERM, SIGHUP}) g_unix_signal_add(signal, OnEndSignal, nullptr);
  wxInitAllImageHandlers();
  LetMouseWheelScrollPages();
  {
    const LogToErrorOutput log;
    DataDirectoryManager::MigrateLegacyDirectory();
    const std::string crashReports = DataDirectoryManager::GetCrashReportDir();
    CreatePrivateFolder(crashReports);
    CrashReporter::SetFolder(crashReports);
    LoadPreferences();
    CleanUpDataFiles();
  }
  SnippetLibrary::Instance().EnsureLibraryDirectory();
  SnippetLibrary::Instance().Refresh();
  // Tasks from the manager are queued and run later in the main event loop, not inside the call
  // that hands them over.
  m_games = std::make_unique<ConnectionManager>([this](std::function<void()> task) { CallAfter(task); });
  m_games->AutoDetect();
  MainWindow::OfferToOtherWindows();
  // No file or one file leads to a main window, with an empty path when there is none. Two files
  // open the comparison alone.
  if (m_fileToCompare.empty()) {
    MainWindow::Create(m_fileToOpen);
  } else {
    const auto getSource = [](const wxString& path) {
      return PartnerSource{.kind = PartnerSource::Kind::File, .file = {FromWx(path), {}}};
    };
    ShowComparison(getSource(m_fileToOpen), getSource(m_fileToCompare));
  }
  // The toolkit shows a window only when the desktop has answered; messages would not find their place
  // before.
  const auto finish = [](gpointer app) -> gboolean {
    const wxWindow* window = static_cast<PallastroApp*>(app)->GetTopWindow();
    if (window && !gtk_widget_get_mapped(window->GetHandle())) return G_SOURCE_CONTINUE;
    static_cast<PallastroApp*>(app)->FinishStart();
    return G_SOURCE_REMOVE;
  };
  // Asks again every 20 ms until the top window is mapped, then removes itself, so FinishStart
  // runs once. The lambda captures nothing because GLib takes a plain function pointer; the
  // application travels as the data argument.
  g_timeout_add_full(G_PRIORITY_LOW, 20, finish, this, nullptr);
  return true;
}

void PallastroApp::FinishStart() {
  SetWindowIcons();
  // Comes before the two messages below, which block until they are answered: a log-out during
  // that time must already be noticed.
  ConnectToSessionManager({MayEndSession, [this] { OnEndSignal(this); }});
  ShowPreferencesProblem();
  ShowCrashReportPrompt();
}

int PallastroApp::OnExit() {
  wxTheClipboard->Flush();  // genes copied here can still be pasted elsewhere
  m_games.reset();
  if (m_preferences) m_preferences->Save();
  m_preferences.reset();
  return wxApp::OnExit();
}

void PallastroApp::OnInitCmdLine(wxCmdLineParser& parser) {
  static const wxCmdLineEntryDesc kDescription[] = {
      {wxCMD_LINE_SWITCH, "h", "help", "Show this help message", wxCMD_LINE_VAL_NONE, 0},
      {wxCMD_LINE_PARAM, nullptr, nullptr, "genome file (.gen)", wxCMD_LINE_VAL_STRING,
       wxCMD_LINE_PARAM_OPTIONAL},
      {wxCMD_LINE_PARAM, nullptr, nullptr, "second genome file (.gen) for comparison", wxCMD_LINE_VAL_STRING,
       wxCMD_LINE_PARAM_OPTIONAL},
      wxCMD_LINE_DESC_END,
  };
  parser.SetDesc(kDescription);
  // A leading slash must stay part of a path and not begin a switch.
  parser.SetSwitchChars(L"-");
}

bool PallastroApp::OnCmdLineParsed(wxCmdLineParser& parser) {
  // The parser accepts at most two parameters, so the index stays inside this array.
  wxString* const files[] = {&m_fileToOpen, &m_fileToCompare};
  for (std::size_t i = 0; i < parser.GetParamCount(); ++i) {
    wxFileName file(parser.GetParam(i));
    wxString reason = ReasonToRejectFile(file);
    // The first file may have any known extension, the second only .gen: "a.creature b.gen"
    // passes, "a.gen b.creature" does not.
    if (i > 0 && reason.empty() && file.GetExt().Lower() != L"gen")
      reason = L"only a .gen file can be compared with the first one";
    if (!reason.empty()) {
      const wxString message =
          wxString::Format(L"Orvane: cannot open \"%s\": %s\n", parser.GetParam(i), reason);
      std::fputs(FromWx(message).c_str(), stderr);
      return false;
    }
    // Resolved against the working directory of the start, so a later change of directory does no
    // harm.
    file.MakeAbsolute();
    *files[i] = file.GetFullPath();
  }
  return true;
}

void PallastroApp::LoadPreferences() {
  m_preferences = std::make_unique<Preferences>(DataDirectoryManager::GetPreferencesPath());
  // Only a plain pointer is registered; m_preferences remains the owner.
  Preferences::SetCurrent(m_preferences.get());
  m_preferences->ImportLegacySettings();
  m_preferences->Load();
  // Has to follow Load, or the model would be given values from before the file was read.
  m_preferences->ApplyToModel();
  ModelSettings::Get().findGameDataFile = [](int game, std::string_view fileName) {
    return DataDirectoryManager::Instance().FindGameDataFile(game, fileName);
  };
  ModelSettings::Get().findUserGameDataFile = [](int game, std::string_view fileName) {
    return DataDirectoryManager::Instance().FindUserGameDataFile(game, fileName);
  };
  KeyboardShortcutRegistry::Get().LoadFromPreferences(*m_preferences);
  SetApplicationTheme(m_preferences->theme);
}

void PallastroApp::CleanUpDataFiles() {
  DataDirectoryManager& folders = DataDirectoryManager::Instance();
  folders.MigrateLegacyDataFiles();
  // The returned files are those that could not be removed. They cost a warning each, and the
  // start goes on.
  for (const std::string& file : folders.CleanupShippedFiles()) {
    wxLogWarning(L"Could not remove stale data file: %s", ToWx(file));
  }
}

void PallastroApp::ShowPreferencesProblem() {
  if (m_preferences->GetProblem().empty()) return;
  wxMessageBox(m_preferences->GetProblem(), L"Preferences", wxOK | wxICON_WARNING, GetTopWindow());
}

void PallastroApp::ShowCrashReportPrompt() {
  constexpr const wchar_t* kLastShown = L"/CrashReports/LastShown";
  const wxString folder = ToWx(DataDirectoryManager::GetCrashReportDir());
  const wxString newest = ToWx(CrashReporter::FindNewestReport(FromWx(folder)));
  wxConfigBase& config = m_preferences->GetConfig();
  // Names are compared as text, so a report counts as new only if its name sorts after the last
  // one shown.
  if (newest.empty() || newest <= config.Read(kLastShown, wxString())) return;
  // Stored before the dialog opens: whatever the answer, and even if the program dies meanwhile,
  // this report is not announced again.
  config.Write(kLastShown, newest);
  config.Flush();

  wxMessageDialog dialog(
      GetTopWindow(),
      wxString::Format(
          L"%s quit unexpectedly the last time it ran. It saved a crash report to:\n\n%s\n\nPlease send the "
          L"report to %s and describe what you were doing when it crashed.",
          ToWx(kProductName), folder + L"/" + newest, ToWx(kSupportAddress)),
      L"Crash Report", wxYES_NO | wxICON_WARNING);
  dialog.SetYesNoLabels(L"Open Folder", L"Close");
  if (dialog.ShowModal() == wxID_YES) OpenFolder(GetTopWindow(), folder);
}

bool PallastroApp::OnExceptionInMainLoop() {
  wxString reason;
  try {
    // Throws the exception being handled once more to learn its type. This works only because the
    // toolkit calls this method from inside a catch block.
    throw;
  } catch (const std::exception& error) {
    reason = ToWx(error.what());
  } catch (...) {
    reason = L"unknown error";
  }
  wxMessageBox(L"The last action failed: " + reason, L"Error", wxOK | wxICON_ERROR, GetTopWindow());
  // True keeps the main loop running; false would end the program.
  return true;
}

void PallastroApp::OnAssertFailure(const wxChar* file, int line, const wxChar* function,
                                   const wxChar* condition, const wxChar* message) {
  // Replaces the toolkit's assertion dialog, and the program carries on. The message is null when
  // an assertion has no text, hence the empty string.
  std::fprintf(stderr, "%ls:%d: %ls: %ls %ls\n", file, line, function, condition, message ? message : L"");
}

wxIMPLEMENT_APP_NO_MAIN(PallastroApp);
