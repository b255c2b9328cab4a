/*
 * Drives real main windows through opening, editing, saving, recovering and closing genomes, and
 * checks what the windows hold as well as what is left on disk. The fixture points the state
 * folder and the current preferences into a temporary folder, which also takes the copied samples
 * and the recovery copies. Files are read in the background, so a test starts an opening and then
 * waits with WaitFor until the genome has come. Modal questions are met by an Answers object,
 * which must be alive when its dialog appears and lists its answers in the order of the questions.
 */
#include "app/MainWindow.h"

#include <gmock/gmock.h>
#include <wx/choicdlg.h>
#include <wx/filename.h>
#include <wx/srchctrl.h>
#include <wx/uiaction.h>

#include <cstdlib>
#include <filesystem>
#include <thread>

#include "model/core/ModelSettings.h"
#include "support/GenomeBuilder.h"
#include "support/StandIns.h"
#include "support/files.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/dialogs/notes/NotesViewerDialog.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/panels/MainWindows.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ToWx.h"
#include "undo/commands/ChangeIDCommand.h"
#include "undo/commands/GeneTextCommand.h"
#include "undo/commands/MoveGeneCommand.h"

namespace {

namespace fs = std::filesystem;

// The folder is declared first and so destroyed last, after the preferences whose file lies in it.
// The destructor body runs before either of them goes, so windows still have their preferences
// while they are taken down.
struct MainWindowTest : testing::Test {
  const TempFolder folder;
  std::unique_ptr<Preferences> preferences;

  // The state folder has to be set before a window or a keeper looks for recovery copies. setenv
  // copies its arguments, so the temporary string may end with the statement.
  MainWindowTest() {
    ::setenv("XDG_STATE_HOME", (folder / "").c_str(), 1);
    preferences = std::make_unique<Preferences>(folder / "preferences.ini");
    // Turned off so that no report joins the dialogs that the tests answer or the child windows
    // that they count.
    preferences->showMutationReportAfterLoad = false;
    // This hands over a bare pointer. The fixture keeps the ownership, and tests change options
    // through the same object that the windows read.
    Preferences::SetCurrent(preferences.get());
  }
  ~MainWindowTest() override {
    // Without a question, as at the end of a session.
    const std::vector<MainWindow*> windows = MainWindow::GetAll();
    // The loop runs over a copy of the list, so it stays valid when a destroyed window leaves the
    // list.
    for (MainWindow* window : windows) window->Destroy();
    // wxWidgets deletes top-level windows later, when events are handled. Without this step they
    // could outlive the preferences and the folder.
    Settle();
  }

  // copy_file throws when the target exists, so a test can copy a sample of one name only once.
  // Tests that loop over the same file copy it before the loop.
  std::string CopySample(const std::string& name) const {
    fs::copy_file(SamplePath(name), folder / name);
    return folder / name;
  }
  // Follows from XDG_STATE_HOME as the constructor sets it. Both have to change together.
  std::string RecoveryFolder() const { return folder / "orvane/Recovery"; }
  // Counts files that end in .autosave. A copy put aside as .autosave.unreadable has the extension
  // .unreadable and adds nothing.
  std::size_t CountAutosaves() const {
    std::size_t count = 0;
    std::error_code error;
    // With an error code the iterator of a missing folder is simply the end, so the count is 0
    // before anything was ever kept.
    for (const auto& entry : fs::directory_iterator(RecoveryFolder(), error))
      count += entry.path().extension() == ".autosave";
    return count;
  }
};

// Waits for the path as well as for a genome, because a window that already shows another genome
// would satisfy the first condition at once. A failed ASSERT leaves only this helper, not the test
// that called it.
void Load(MainWindow& window, const std::string& path, const std::string& genomeName = {}) {
  window.OpenFile(ToWx(path), false, ToWx(genomeName));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() && window.GetDocument().GetSource().path == path; }));
}

// Changes the id of the gene at index 1 through the undo manager, so the genome counts as modified
// and the edit can be undone. Needs a genome with at least two genes. Tests look for the default
// id 99 to tell whether the edit reached a file.
void Edit(MainWindow& window, std::uint8_t id = 99) {
  window.GetUndoManager().Submit(std::make_unique<ChangeIDCommand>(window, 1, id, false));
}

// As a program that was killed does.
void LeaveUnsavedWork(const GenomeSource& source) {
  // The keeper ends with the function, but its copy stays. The genome has a single gene, so a test
  // knows recovered work by a gene count of 1. The digest is that of the source as it is now: a
  // test that wants the file to differ from it writes to the file afterwards.
  AutosaveKeeper keeper(1, [](bool) {});
  keeper.Save(*GenomeBuilder(1).AddBlank(2, 1).Build(), source, ComputeGenomeDigest(source));
}

// The children of a frame include its panels and bars as well. IsTopLevel leaves only frames and
// dialogs, such as gene editors and the notes viewer.
int CountChildWindows(const MainWindow& window) {
  const wxWindowList& children = window.GetChildren();
  return static_cast<int>(std::count_if(children.begin(), children.end(),
                                        [](const wxWindow* child) { return child->IsTopLevel(); }));
}

TEST_F(MainWindowTest, OpensAndSavesEveryKindOfFile) {
  MainWindow& window = *MainWindow::Create(wxString());
  for (const char* name :
       {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen", "sample-c1.egg", "sample-c2.egg", "sample.exp",
        "sample.exp2", "sample.creature", "sample.agents"}) {
    SCOPED_TRACE(name);
    const std::string path = CopySample(name);
    // Picks index 1, the second genome of a file that holds several. The selection is set by code,
    // and the button event then closes the dialog as a click on OK would.
    const auto chooseSecond = Answers::Operate([](wxDialog& dialog) {
      FindChild<wxListBox>(dialog)->SetSelection(1);
      Send(dialog, wxEVT_BUTTON, wxID_OK);
    });
    // Only these two samples bring up the list of genomes. For the others the second answer would
    // have no question.
    const bool several = std::string(name) == "sample-c2.egg" || std::string(name) == "sample.agents";
    // Null in the first round, then the genome of the sample before. A different pointer tells
    // that the new file has arrived, where a test for a genome alone would pass too early.
    const Genome* before = window.GetGenome();
    const auto isOpen = [&] { return window.GetGenome() != before; };
    {
      const auto pickFile = Answers::PickFile(ToWx(path));
      // The order is that of the dialogs: first the file, then the genome in it.
      std::unique_ptr<Answers> answers(several ? new Answers{pickFile, chooseSecond} : new Answers{pickFile});
      Send(window, wxEVT_MENU, CommandId::OpenGenome);
      ASSERT_TRUE(WaitFor(isOpen));
    }
    EXPECT_FALSE(window.GetDocument().IsModified());
    EXPECT_EQ(preferences->recentFiles.front(), ToWx(path));
    Edit(window);
    EXPECT_TRUE(window.GetTitle().EndsWith(wxS("*")));
    Send(window, wxEVT_MENU, CommandId::SaveGenome);
    EXPECT_FALSE(window.GetDocument().IsModified());

    // Taken again after the save, because the same file is now read a second time and has to
    // replace the genome that is shown.
    before = window.GetGenome();
    std::unique_ptr<Answers> answers(several ? new Answers{chooseSecond} : new Answers{});
    // The file just saved stands first in the recent files, as checked above, so this reads it
    // again. The id 99 below can then only come from the disk, not from the edited genome in
    // memory.
    Send(window, wxEVT_MENU, CommandId::RecentFile);
    ASSERT_TRUE(WaitFor(isOpen));
    EXPECT_EQ(window.GetGenome()->GetGene(1)->gene_id, 99);
  }
}

TEST_F(MainWindowTest, OpensAndSavesAFileWhoseNameIsNoUtf8) {
  // The byte F6 followed by r is no valid UTF-8. The escape ends before the r because that is no
  // hexadecimal digit, so the name is n, F6, r, n.
  const std::string path = folder / "n\xF6rn.gen";
  fs::copy_file(SamplePath("sample-c1.gen"), path);
  MainWindow& window = *MainWindow::Create(PathToWx(path));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  EXPECT_TRUE(window.GetTitle().EndsWith(wxString::FromUTF8(" n\u00F6rn"))) << window.GetTitle();
  Edit(window);
  EXPECT_TRUE(window.SaveGenome());
  // A difference from the sample shows that the save reached the file with the odd name and not
  // another one. The recent entry must also still lead to an existing file.
  EXPECT_NE(ReadBytes(path), ReadBytes(SamplePath("sample-c1.gen")));
  EXPECT_TRUE(wxFileName::FileExists(preferences->recentFiles.front()));
}

TEST_F(MainWindowTest, LooksForGenomesWhereThePreferencesSay) {
  // Adding a part and taking the parent again gives the folder without a slash at its end, the
  // form in which the file dialog reports its directory.
  const wxString chosen = ToWx(fs::path(folder / "x").parent_path().string());
  preferences->geneticsFolders[2] = chosen;  // of the game that the start page shows first
  // The cast to a reference throws if another kind of dialog comes up. Cancelling ends the command
  // without opening anything.
  const Answers answers{[&](wxDialog& dialog) {
    EXPECT_EQ(dynamic_cast<wxFileDialog&>(dialog).GetDirectory(), chosen);
    return wxID_CANCEL;
  }};
  Send(*MainWindow::Create(wxString()), wxEVT_MENU, CommandId::OpenGenome);
}

TEST_F(MainWindowTest, TypesALetterThatIsAShortcutWhereTextIsWritten) {
  // Makes a plain letter the shortcut for finding, the case in which a shortcut and typing compete
  // for the same key.
  SetShortcut(*preferences, *FindCommand("edit.find"), L"B");
  KeyboardShortcutRegistry::Get().LoadFromPreferences(*preferences);
  MainWindow& window = *MainWindow::Create(ToWx(CopySample("sample-c1.gen")));
  // Simulated keys go to whatever window has the keyboard, so the test may press none before this
  // one is active.
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() && window.IsActive(); }));
  window.GoToGene(0);
  const auto* searchBox = FindChild<wxSearchCtrl>(window);
  // The first B is pressed outside a text field and must act as the shortcut, which brings up the
  // search box and moves the focus there. The second is pressed inside the box and must arrive as
  // text.
  wxUIActionSimulator().Char('B');
  ASSERT_TRUE(WaitFor([&] { return searchBox->IsShownOnScreen() && searchBox->HasFocus(); }));
  wxUIActionSimulator().Char('B');
  // Char presses the key without Shift, so the box receives a small b.
  EXPECT_TRUE(WaitFor([&] { return searchBox->GetValue() == L"b"; }));
  // The registry is shared by the whole process. Default options are loaded again so that B is no
  // shortcut in the tests that follow.
  KeyboardShortcutRegistry::Get().LoadFromPreferences(PreferenceOptions());
}

TEST_F(MainWindowTest, TurnsItsPagesByKeysFromAllOfThem) {
  MainWindow& window = *MainWindow::Create(ToWx(CopySample("sample-c3.gen")));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() && window.IsActive(); }));
  const auto& book = *FindChild<wxNotebook>(window);
  const int count = static_cast<int>(book.GetPageCount());
  // Starts at page 0 and goes round once. With 3 pages the selections are 1, 2 and 0, since 3 % 3
  // is 0, so the last step proves the wrap. Waiting for each page ensures that the next key is
  // sent from that page, whose controls could otherwise swallow it.
  for (int page = 1; page <= count; ++page) {
    wxUIActionSimulator().Char(WXK_PAGEDOWN, wxMOD_CONTROL);
    ASSERT_TRUE(WaitFor([&] { return book.GetSelection() == page % count; })) << page;
  }
  // The loop ended at page 0, so one step back wraps to count - 1, and Ctrl+PageUp then goes on to
  // count - 2.
  wxUIActionSimulator().Char(WXK_TAB, wxMOD_CONTROL | wxMOD_SHIFT);
  EXPECT_TRUE(WaitFor([&] { return book.GetSelection() == count - 1; }));
  wxUIActionSimulator().Char(WXK_PAGEUP, wxMOD_CONTROL);
  EXPECT_TRUE(WaitFor([&] { return book.GetSelection() == count - 2; }));
}

TEST_F(MainWindowTest, UndoesEditsOfTheGenomeFromTheFilterField) {
  MainWindow& window = *MainWindow::Create(ToWx(CopySample("sample-c1.gen")));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() && window.IsActive(); }));
  Edit(window);
  // Moves the focus into the search field, where Ctrl+Z could be taken as undoing text. The field
  // is empty, so the key has to reach the genome.
  Send(window, wxEVT_MENU, CommandId::Find);
  ASSERT_TRUE(WaitFor([&] { return FindChild<wxSearchCtrl>(window)->HasFocus(); }));
  wxUIActionSimulator().Char('Z', wxMOD_CONTROL);
  // The edit above is the only entry in the history, so nothing to undo means that it was undone.
  EXPECT_TRUE(WaitFor([&] { return !window.GetUndoManager().CanUndo(); }));
}

TEST_F(MainWindowTest, NeverWritesOverAGamesOwnFile) {
  const std::string path = CopySample("sample-c3.gen");
  MainWindow& window = *MainWindow::Create(ToWx(path), true);
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  Edit(window);
  // Taken after the edit and just before the save, so that a write by the save command would show.
  // The time and the contents are both compared below.
  const auto time = fs::last_write_time(path);
  {
    const Answers answers{Answers::Press(wxID_CANCEL)};  // Save As
    Send(window, wxEVT_MENU, CommandId::SaveGenome);     // as Ctrl+S does, although the menu item is grey
  }
  EXPECT_EQ(fs::last_write_time(path), time);
  EXPECT_EQ(ReadBytes(path), ReadBytes(SamplePath("sample-c3.gen")));
}

TEST_F(MainWindowTest, OpensLiveCreaturesWithoutTouchingTheirGenomes) {
  const StandInGames games;
  // Comes before OpenGenomeWindow, which has to find the main windows from here on.
  MainWindow::OfferToOtherWindows();
  const std::string path = games.GetFolder(1) + "/Genetics/1ABC.gen";
  const GenomeSource source{path, {}};
  MainWindow& window = *MainWindow::Create(wxString());
  // The window has no genome yet, so it takes this one instead of a second window being made. The
  // second argument marks the genome as that of a living creature, which makes the window
  // read-only and keeps the path out of the recent files.
  OpenGenomeWindow(source, true);
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  EXPECT_TRUE(window.IsReadOnly());
  EXPECT_TRUE(preferences->recentFiles.empty());

  // Opened as a file first, it is protected as soon as it is asked for as a creature's.
  window.Destroy();
  // The first window has to be gone for good. A window that still showed this path would be
  // returned in place of a new one.
  Settle();
  MainWindow& other = *MainWindow::Create(ToWx(path));
  ASSERT_TRUE(WaitFor([&] { return other.GetGenome() != nullptr; }));
  EXPECT_FALSE(other.IsReadOnly());
  // The window that has the path is found again and turns read-only in place, without another
  // reading of the file.
  EXPECT_EQ(&OpenGenomeWindow(source, true), &other);
  EXPECT_TRUE(other.IsReadOnly());
}

TEST_F(MainWindowTest, JudgesAGenomeByTheGameItLiesIn) {
  const StandInGames games("Creatures Village");
  // Only the path is given, so the target game has to be derived from the installation around the
  // file.
  MainWindow& window = *MainWindow::Create(ToWx(games.GetFolder(3) + "/Genetics/norn.gen"));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  EXPECT_EQ(window.GetGenome()->GetTargetGame(), TargetGame::CreaturesVillage);
}

TEST_F(MainWindowTest, AsksBeforeItReplacesWhatOthersWrote) {
  const std::string path = CopySample("sample-c1.gen");
  MainWindow& window = *MainWindow::Create(ToWx(path));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  Edit(window);
  // A valid genome that differs from both the sample and the edit, so the check after a refused
  // save can tell whose bytes are in the file.
  const Bytes theirs = GenomeBuilder(1).AddBlank(2, 1).GetBytes();
  WriteBytes(path, theirs);
  {
    // No must leave everything as it was: the save reports false, the bytes of the others stay and
    // the genome remains modified, so the edit is not taken for saved.
    const Answers answers{Answers::Press(wxID_NO)};
    EXPECT_FALSE(window.SaveGenome());
  }
  EXPECT_EQ(ReadBytes(path), theirs);
  EXPECT_TRUE(window.GetDocument().IsModified());
  const Answers answers{Answers::Press(wxID_YES)};
  EXPECT_TRUE(window.SaveGenome());
}

TEST_F(MainWindowTest, ShowsLongNotesOnADamagedGenomeInAWindowThatScrolls) {
  GenomeBuilder builder(3);
  // 200 genes without contents yield far more notes than fit on a screen. The dialog has to stay
  // below 700 pixels in height all the same.
  for (int i = 0; i < 200; ++i) builder.Add(0, 0, {});
  WriteBytes(folder / "damaged.gen", builder.GetBytes());
  const Answers answers{Answers::Operate([](wxDialog& dialog) {
    EXPECT_TRUE(FindChild<wxTextCtrl>(dialog)->GetValue().Contains(wxS("Gene 2, covered by gene 0")));
    EXPECT_LT(dialog.GetSize().y, 700);
    dialog.EndModal(wxID_OK);
  })};
  Load(*MainWindow::Create(wxString()), folder / "damaged.gen");
  // The notes may come up after the genome is in place, so events are handled here while the
  // answer is still alive.
  Settle();
}

TEST_F(MainWindowTest, KeepsTheGenomeWhenAnotherCannotBeRead) {
  MainWindow& window = *MainWindow::Create(wxString());
  Load(window, CopySample("sample-c1.gen"));
  const Genome* genome = window.GetGenome();
  Edit(window);
  WriteBytes(folder / "bad.gen", ToBytes("rubbish"));
  bool told = false;
  // The first answer declines to save the edit, the second confirms the message about the
  // unreadable file.
  const Answers answers{Answers::Press(wxID_NO), [&](wxDialog&) {
                          told = true;
                          return wxID_OK;
                        }};
  window.OpenFile(ToWx(folder / "bad.gen"), false, wxString());
  ASSERT_TRUE(WaitFor([&] { return told; }));
  // The same pointer means that the genome was never let go, not that an equal one was read again.
  EXPECT_EQ(window.GetGenome(), genome);
  // Declining to save was meant for a genome that would be replaced. As it stays, its edit has to
  // be kept in a recovery copy like before.
  EXPECT_TRUE(WaitFor([&] { return CountAutosaves() == 1; }));  // the edit is still worth a copy
}

TEST_F(MainWindowTest, AsksAboutAnEditMadeWhileAFileIsRead) {
  MainWindow& window = *MainWindow::Create(wxString());
  const std::string path = CopySample("sample-c1.gen");
  Load(window, path);
  window.OpenFile(ToWx(CopySample("sample-c2.gen")), false, wxString());
  // Made before events are handled again, so the genome was unmodified when the opening began and
  // is modified when the other file arrives. The question therefore has to come at the end of the
  // reading, too.
  Edit(window);
  bool asked = false;
  const Answers answers{[&](wxDialog&) {
    asked = true;
    return wxID_CANCEL;
  }};
  ASSERT_TRUE(WaitFor([&] { return asked; }));
  // Lets the cancelled opening run out, so that the checks below would notice a genome that is
  // replaced after all.
  Settle();
  EXPECT_EQ(window.GetDocument().GetSource().path, path);
  EXPECT_TRUE(window.GetDocument().IsModified());
}

TEST_F(MainWindowTest, ShowsAnEditThatWasSavedWhileTheFileWasRead) {
  MainWindow& window = *MainWindow::Create(wxString());
  Load(window, CopySample("sample-c1.gen"));
  const Genome* before = window.GetGenome();
  const Answers answers{Answers::Press(wxID_YES), Answers::Press(wxID_YES)};  // revert, save the edit
  // The file may be read before the edit is saved into it. Showing those bytes would hide an edit
  // that the user has just saved, so the test asks for the id 99 in the new genome.
  window.RevertToSaved();
  Edit(window);
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != before; }));
  EXPECT_EQ(window.GetGenome()->GetGene(1)->gene_id, 99);
}

TEST_F(MainWindowTest, ShowsTheFileThatWasChosenLast) {
  MainWindow& window = *MainWindow::Create(wxString());
  GenomeBuilder builder(3);
  for (int i = 0; i < 20'000; ++i) builder.AddBlank(2, 6);
  WriteBytes(folder / "long.gen", builder.GetBytes());  // to be read yet when the question is answered
  const std::string agents = CopySample("sample.agents");
  // The long file is asked for while the question about the archive is open, and the question is
  // answered after that. The answer is the last choice, so the long file must not replace the
  // archive when its reading ends.
  const Answers answers{Answers::Operate([&](wxDialog& dialog) {
    window.OpenFile(ToWx(folder / "long.gen"), false, wxString());
    Send(dialog, wxEVT_BUTTON, wxID_OK);
  })};
  window.OpenFile(ToWx(agents), false, wxString());
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  // Gives the long file the time to arrive, without which the check of the path would pass too
  // easily.
  Settle();
  EXPECT_EQ(window.GetDocument().GetSource().path, agents);
}

TEST_F(MainWindowTest, ShowsNothingThatIsReadAfterItWasClosed) {
  MainWindow& window = *MainWindow::Create(wxString());
  window.OpenFile(ToWx(CopySample("sample-c3.gen")), false, wxString());
  // Sleeping handles no events, so the result of the reading waits undelivered when the window is
  // closed.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));  // it has been read
  window.Close();
  const std::string agents = CopySample("sample.agents");
  // Lives on through the end of the test with no answers in it. The archive would ask which genome
  // to show, so a window that still opened it would need one.
  const Answers noQuestions{};
  // Runs while the closed window waits for its deletion. A window in that state must neither show
  // the earlier file nor begin with another.
  window.CallAfter([&] {
    EXPECT_FALSE(window.GetGenome());
    window.OpenFile(ToWx(agents), false, wxString());
  });
  Settle();
  EXPECT_TRUE(MainWindow::GetAll().empty());
}

TEST_F(MainWindowTest, OffersTheWorkOfEveryDeadWindow) {
  const std::string agents = CopySample("sample.agents");
  std::string error;
  std::vector<std::string> names;
  ASSERT_TRUE(ListGenomes(error, agents, names));
  ASSERT_EQ(names.size(), 2u);
  const std::vector<GenomeSource> sources{{agents, names[0]}, {agents, names[1]}, {}};
  // What two windows on one archive and an untitled one leave when the program is killed.
  std::uint8_t id = 90;
  for (const GenomeSource& source : sources) {
    // The ids become 91, 92 and 93, so each copy holds a genome of its own. The annotation is
    // stored for the same type, subtype and id, which makes it the caption of gene 1.
    auto genome = GenomeBuilder(3).AddBlank(2, 1).AddBlank(2, 6, {.id = ++id}).Build();
    genome->captions.SetAnnotation(2, 6, id, "mine", "");
    AutosaveKeeper keeper(1, [](bool written) { EXPECT_TRUE(written); });
    keeper.Save(*genome, source);
  }
  ASSERT_EQ(CountAutosaves(), 3u);
  {
    // One new window asks about all three copies. It takes one of the genomes itself and two more
    // windows are made, which gives 3 and not 4.
    const Answers answers{Answers::Press(wxID_YES), Answers::Press(wxID_YES), Answers::Press(wxID_YES)};
    MainWindow::Create(wxString());
  }
  ASSERT_EQ(MainWindow::GetAll().size(), 3u);
  ASSERT_TRUE(WaitFor([] {
    return std::ranges::all_of(MainWindow::GetAll(), [](MainWindow* window) { return window->GetGenome(); });
  }));
  std::vector<GenomeSource> shown;
  for (const MainWindow* window : MainWindow::GetAll()) {
    EXPECT_TRUE(window->GetDocument().IsModified());
    const Genome& genome = *window->GetDocument().GetGenome();
    EXPECT_EQ(genome.GetGeneCaption(*genome.GetGene(1)), "mine");
    shown.push_back(window->GetDocument().GetSource());
  }
  EXPECT_THAT(shown, testing::UnorderedElementsAreArray(sources));
  // Recovered work is still unsaved, so its copies must stay until it is saved or given up.
  EXPECT_EQ(CountAutosaves(), 3u);

  // What lives is offered to nobody; what was saved or given up leaves no copy.
  MainWindow::Create(wxString());
  // The three recovered windows and the new empty one. No answers are alive here, because copies
  // that belong to living windows are not offered.
  EXPECT_EQ(MainWindow::GetAll().size(), 4u);
  // Closing changes the list, so the loop runs over a copy of it.
  for (MainWindow* window : std::vector<MainWindow*>(MainWindow::GetAll())) {
    // A window without a genome has nothing to save and asks nothing. For the others No gives the
    // work up, which also removes the copy.
    std::unique_ptr<Answers> answers(window->GetGenome() ? new Answers{Answers::Press(wxID_NO)}
                                                         : new Answers{});
    window->Close();
  }
  Settle();
  EXPECT_EQ(CountAutosaves(), 0u);
}

TEST_F(MainWindowTest, ShowsTheRecoveredWorkOfTheFileItStartsWith) {
  for (const GenomeSource& source :
       {GenomeSource{CopySample("sample-c1.gen"), {}}, {CopySample("sample.agents"), "heath.gen"}}) {
    LeaveUnsavedWork(source);
    // The first answer recovers the work, the second declines to save it when the window closes.
    // For the archive no list of genomes comes up, since the copy already names the one inside it.
    const Answers answers{Answers::Press(wxID_YES), Answers::Press(wxID_NO)};
    MainWindow& window = *MainWindow::Create(ToWx(source.path));
    ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
    EXPECT_EQ(MainWindow::GetAll().size(), 1u);
    // The sample has more genes than this. A count of 1 shows that the copy is in the window and
    // not the file.
    EXPECT_EQ(window.GetGenome()->GetGeneCount(), 1u);
    EXPECT_EQ(window.GetDocument().GetSource(), source);
    window.Close();
    Settle();
  }
}

TEST_F(MainWindowTest, TellsUnsavedWorkOfOneNameApart) {
  std::vector<std::string> questions;
  // Records each question before declining it. The cast throws if a dialog of another kind comes
  // up.
  const Answers::Answer decline = [&](wxDialog& dialog) {
    questions.push_back(FromWx(dynamic_cast<wxMessageDialog&>(dialog).GetMessage()));
    return wxID_NO;
  };
  for (const char* path : {"/c1/norn.gen", "/c2/norn.gen", "/c2/ettin.gen"}) LeaveUnsavedWork({path, {}});
  const Answers answers{decline, decline, decline};
  MainWindow::Create(wxString());
  // Two files are called norn, so their questions need the full path, while ettin is clear by its
  // name alone. The order of the questions is left open.
  EXPECT_THAT(questions,
              testing::UnorderedElementsAre(testing::StartsWith("Recover unsaved changes to ettin?\n"),
                                            testing::HasSubstr(" to norn (/c1/norn.gen)?\n"),
                                            testing::HasSubstr(" to norn (/c2/norn.gen)?\n")));
}

TEST_F(MainWindowTest, AsksBeforeRecoveredWorkReplacesWhatWasSavedLater) {
  const std::string path = CopySample("sample-c1.gen");
  LeaveUnsavedWork({path, {}});
  MainWindow* window = nullptr;
  {
    // Cancelling neither recovers nor discards: the window shows the file itself, with more than
    // one gene, and the copy stays for the next opening.
    const Answers answers{Answers::Press(wxID_CANCEL)};  // closed without an answer: asked again another time
    window = MainWindow::Create(ToWx(path));
  }
  ASSERT_TRUE(WaitFor([&] { return window->GetGenome() != nullptr; }));
  EXPECT_GT(window->GetGenome()->GetGeneCount(), 1u);
  const fs::file_time_type time = fs::last_write_time(path);
  const Bytes newer = GenomeBuilder(1).AddBlank(2, 1).AddBlank(2, 1).GetBytes();
  WriteBytes(path, newer);
  // The file now looks older than when the copy was made. A comparison of times would miss the
  // change, so it has to be noticed by the contents.
  fs::last_write_time(path, time - std::chrono::hours(1));  // as an unpacked file has it

  // Yes recovers the copy. No then refuses to write it over the newer file, so the save reports
  // false and the bytes stay.
  const Answers answers{Answers::Press(wxID_YES), Answers::Press(wxID_NO)};
  window->OpenFile(ToWx(path), false, wxString());
  ASSERT_TRUE(WaitFor([&] { return window->GetDocument().IsModified(); }));
  EXPECT_FALSE(window->SaveGenome());
  EXPECT_EQ(ReadBytes(path), newer);
}

TEST_F(MainWindowTest, KnowsItsOwnSaveThatTheProgramDidNotSurvive) {
  const std::string path = CopySample("sample-c1.gen");
  LeaveUnsavedWork({path, {}});
  // The digest in the copy is that of the sample, which the file no longer matches. But the file
  // equals the work in the copy, so it is taken for a save of the program's own and the later save
  // asks nothing: only one answer is provided.
  WriteBytes(path, GenomeBuilder(1).AddBlank(2, 1).GetBytes());  // what the copy holds
  const Answers answers{Answers::Press(wxID_YES)};
  MainWindow& window = *MainWindow::Create(ToWx(path));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  // Uses gene 0 instead of Edit, because the recovered genome has a single gene and index 1 would
  // lie beyond it.
  window.GetUndoManager().Submit(std::make_unique<ChangeIDCommand>(window, 0, 7, false));
  EXPECT_TRUE(window.SaveGenome());
}

TEST_F(MainWindowTest, RecoveredWorkKeepsCaptionsThatItsWindowDidNotShow) {
  const Bytes sample = ReadBytes(SamplePath("sample-c2.gno"));
  const std::string path = CopySample("sample-c2.gen"), own = CopySample("sample-c2.gno");
  // The first round leaves the copy while the captions of the file are still hidden, the second
  // after they were read again. Both have to end with the full captions in the window and on disk.
  for (const bool readAgain : {false, true}) {
    ModelSettings::Get().defaultCaptionsOnly = true;
    {
      MainWindow& window = *MainWindow::Create(ToWx(path));
      ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
      // The first round saves the id 99 into the file, so the second needs another id to be a
      // change.
      Edit(window, readAgain ? 98 : 99);
      Settle();
      ModelSettings::Get().defaultCaptionsOnly = false;
      if (readAgain) {
        const Answers answers{Answers::Press(wxID_YES)};  // the history goes
        window.ApplyPreferences();
        Settle();
      }
      window.KeepUnsavedWork();  // as after a kill
      window.Destroy();
      Settle();
    }
    const Answers answers{Answers::Press(wxID_YES)};
    MainWindow& window = *MainWindow::Create(ToWx(path));
    ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
    // Only the captions of the file itself come to so many. The count shows that the recovery did
    // not take the hidden ones for deleted.
    EXPECT_GT(window.GetGenome()->captions.GetCount(), 300u);
    EXPECT_TRUE(window.SaveGenome());
    // The size is compared, so entries that were dropped while saving would show.
    EXPECT_EQ(ReadBytes(own).size(), sample.size());
    window.Destroy();
    Settle();
  }
}

TEST_F(MainWindowTest, PutsRecoveryCopiesAsideThatCannotBeRead) {
  const std::string path = CopySample("sample-c1.gen");
  LeaveUnsavedWork({path, {}});
  // Overwrites the copy in its place, so it is still found and offered but cannot be read.
  WriteBytes(AutosavePathForFile({path, {}}), ToBytes("damaged"));
  // The first answer agrees to recover, the second confirms the message that this failed. The
  // window then falls back to the file, unmodified.
  const Answers answers{Answers::Press(wxID_YES), Answers::Press(wxID_OK)};
  MainWindow& window = *MainWindow::Create(ToWx(path));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  EXPECT_FALSE(window.GetDocument().IsModified());
  MainWindow::Create(wxString());  // asks nothing
  EXPECT_EQ(ReadBytes(AutosavePathForFile({path, {}}) + ".unreadable"), ToBytes("damaged"));
}

TEST_F(MainWindowTest, KeepsACopyWhenTheSessionEndsWithoutAsking) {
  MainWindow& window = *MainWindow::Create(wxString());
  Load(window, CopySample("sample-c2.gen"));
  Edit(window);
  // A forced close cannot be refused, so nothing is asked. The edit has to survive as a recovery
  // copy instead.
  window.Close(true);
  Settle();
  EXPECT_TRUE(MainWindow::GetAll().empty());
  EXPECT_EQ(CountAutosaves(), 1u);
}

TEST_F(MainWindowTest, RecoversTheGameThatWasChosenLast) {
  const wxString path = ToWx(CopySample("sample-c3.gen"));
  // Returns the window, which is why it checks with EXPECT: ASSERT can only be used in functions
  // that return nothing.
  const auto open = [&] {
    MainWindow& window = *MainWindow::Create(path);
    EXPECT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
    return &window;
  };
  MainWindow* window = open();
  Edit(*window);
  // Events are handled before the game changes, so a copy with the former game may already exist.
  // The choice has to lead to a newer copy, although no gene changes with it.
  Settle();
  Send(*window, wxEVT_MENU, CommandId::TargetVillage);
  Settle();
  window->Destroy();
  Settle();
  const Answers answers{Answers::Press(wxID_YES)};
  EXPECT_EQ(open()->GetGenome()->GetTargetGame(), TargetGame::CreaturesVillage);
}

TEST_F(MainWindowTest, LeavesOneCopyOfWorkThatChangedItsPlace) {
  const auto genome = GenomeBuilder(3).AddBlank(2, 1).Build();
  {
    AutosaveKeeper keeper(1, [](bool) {});
    // One keeper follows its work from name to name, as a window does when a genome is saved under
    // another one. The copies for a.gen and b.gen have to go when the next is written.
    for (const char* name : {"a.gen", "b.gen", "c.gen"}) keeper.Save(*genome, {folder / name, {}});
    keeper.Save(*MakeGenome(), {folder / "c.gen", {}});  // all genes deleted: what was there last stays
  }
  EXPECT_EQ(CountAutosaves(), 1u);
}

TEST_F(MainWindowTest, KeepsWorkUnsavedUntilItsCaptionsAreInAFile) {
  // The captions file beside the chosen target holds rubbish, so the captions of the genome cannot
  // be put there safely and the save counts as incomplete.
  WriteBytes(folder / "other.gno", ToBytes("not to be read"));
  auto genome = GenomeBuilder(3).AddBlank(2, 1).Build();
  genome->captions.SetAnnotation(2, 1, 1, "mine", "");
  // The keeper ends with this statement and leaves a copy of an untitled genome, as the empty
  // source says.
  std::make_unique<AutosaveKeeper>(1, [](bool) {})->Save(*genome, {});
  const Answers answers{Answers::Press(wxID_YES), Answers::PickFile(ToWx(folder / "other.gen")),
                        Answers::Press(wxID_OK)};  // recover, save, warning
  MainWindow& window = *MainWindow::Create(wxString());
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  // False although a target was chosen: the caption "mine" is in no file yet, so the genome has to
  // stay modified and worth a copy.
  EXPECT_FALSE(window.SaveGenome());
  EXPECT_TRUE(window.GetDocument().IsModified());
  Settle();
  window.KeepUnsavedWork();
  const std::vector<RecoverableWork> left = FindRecoverableWork();
  // A single copy, now under the new path. The one of the untitled genome must not be left beside
  // it, or the same work would be offered twice.
  ASSERT_EQ(left.size(), 1u);
  EXPECT_EQ(left[0].source.path, folder / "other.gen");
}

TEST_F(MainWindowTest, ReadsCaptionsAgainWhenTheirSettingsChange) {
  const std::string path = CopySample("sample-c2.gen");
  CopySample("sample-c2.gno");
  MainWindow& window = *MainWindow::Create(ToWx(path));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  const std::size_t count = window.GetGenome()->captions.GetCount();
  ASSERT_GT(count, 0u);

  ModelSettings::Get().defaultCaptionsOnly = true;
  window.ApplyPreferences();
  // With only default captions allowed, those of the file leave the window. That is a change of
  // view, so the genome does not become modified.
  EXPECT_EQ(window.GetGenome()->captions.GetCount(), 0u);
  EXPECT_FALSE(window.GetDocument().IsModified());

  Edit(window);
  // A caption of the user's own brings the count to 1, which tells below whether the captions were
  // read again.
  window.GetGenome()->captions.SetAnnotation(2, 1, 1, "Mother", "");
  ModelSettings::Get().defaultCaptionsOnly = false;
  {
    // Reading the captions again would cost the history, so it is asked about first. No keeps the
    // caption and the edit.
    const Answers answers{Answers::Press(wxID_NO)};
    window.ApplyPreferences();
  }
  EXPECT_EQ(window.GetGenome()->captions.GetCount(), 1u);
  const Answers answers{Answers::Press(wxID_YES)};  // asked again
  window.ApplyPreferences();
  // The history was dropped when the captions were read again, so this changes nothing and the
  // count stays that of the file.
  window.GetUndoManager().Undo();  // must not take away texts that the edit never saw
  EXPECT_EQ(window.GetGenome()->captions.GetCount(), count);

  window.GetUndoManager().Submit(MoveGeneCommand::ByOffset(window, {5}, 1));
  ModelSettings::Get().defaultCaptionsAsFallback = false;
  window.ApplyPreferences();
  ModelSettings::Get().defaultCaptionsAsFallback = true;
  // The setting changes nothing in the texts of this genome. So nothing is read anew, no question
  // comes and the move can still be undone.
  EXPECT_TRUE(window.GetUndoManager().CanUndo());  // the texts are the same
}

TEST_F(MainWindowTest, ReplacesNoCaptionsThatItDidNotShow) {
  const Bytes sample = ReadBytes(SamplePath("sample-c2.gno"));
  const std::string own = CopySample("sample-c2.gno");
  ModelSettings::Get().defaultCaptionsOnly = true;
  MainWindow& window = *MainWindow::Create(ToWx(CopySample("sample-c2.gen")));
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome() != nullptr; }));
  window.GetUndoManager().Submit(std::make_unique<RenameGeneCommand>(window, 1, "mine"));
  {
    // The window does not show the captions of the file, so saving "mine" over them would lose
    // them. The genome is saved without captions and says so the first time only, hence one answer
    // for two saves.
    const Answers answers{Answers::Press(wxID_OK)};  // saved without captions
    EXPECT_TRUE(window.SaveGenome());
    EXPECT_TRUE(window.SaveGenome());  // told once
  }
  ModelSettings::Get().defaultCaptionsOnly = false;
  {
    // Declining to read the captions leaves the window with what it had. The file beside the
    // genome is still not its own, so the save has to leave it alone and warn again.
    const Answers answers{Answers::Press(wxID_NO), Answers::Press(wxID_OK)};  // read others, saved without
    window.ApplyPreferences();
    EXPECT_TRUE(window.SaveGenome());
  }
  EXPECT_EQ(ReadBytes(own), sample);

  const std::string other = folder / "other.gno";
  {
    // Under a new name no captions lie beside the genome, so those of the window can be written
    // there.
    const Answers answers{Answers::PickFile(ToWx(folder / "other.gen"))};
    EXPECT_TRUE(window.SaveGenomeAs());
  }
  EXPECT_EQ(ReadBytes(other)[0], 2);
  // Having written this file once gives no right to replace it later: its contents now come from
  // elsewhere and have to survive the save.
  WriteBytes(other, sample);  // from elsewhere, while the window shows what it had
  EXPECT_TRUE(window.SaveGenome());
  EXPECT_EQ(ReadBytes(other), sample);
}

TEST_F(MainWindowTest, ClosesTheWindowsOfTheOldGenome) {
  MainWindow& window = *MainWindow::Create(wxString());
  Load(window, CopySample("sample-c3.gen"));
  const Gene* pigment = window.GetGenome()->GetCreatureGenes(6).front();
  ASSERT_TRUE(OpenGeneEditor(window, pigment));
  ShowNotesViewer(window);
  // Set directly instead of by an edit, which leaves the history empty but makes Exit ask.
  // Cancelling has to keep the editor and the notes viewer open, hence 2 child windows.
  window.GetGenome()->modified = true;
  {
    const Answers answers{Answers::Press(wxID_CANCEL)};
    Send(window, wxEVT_MENU, CommandId::Exit);
  }
  Settle();
  ASSERT_EQ(CountChildWindows(window), 2);
  // Taken back so that opening the next file asks nothing.
  window.GetGenome()->modified = false;

  // A function with an open dialog may still use the genome: the next one waits for it.
  const Genome* old = window.GetGenome();
  window.OpenFile(ToWx(CopySample("sample-c1.gen")), false, wxString());
  {
    wxDialog dialog(&window, wxID_ANY, wxS("Question"));
    wxTimer timer;
    timer.Bind(wxEVT_TIMER, [&](wxTimerEvent&) {
      // The other file has had 300 milliseconds to be read, and the event loop of the dialog is
      // running. Still the old genome has to be in place, because the caller of a dialog may hold
      // pointers into it.
      EXPECT_EQ(window.GetGenome(), old);
      dialog.EndModal(wxID_OK);
    });
    timer.StartOnce(300);
    dialog.ShowModal();
  }
  ASSERT_TRUE(WaitFor([&] { return window.GetGenome()->GetGame() == 1; }));
  Settle();
  EXPECT_EQ(CountChildWindows(window), 0);
  // Commands refer to the genome they were made for, so the history may not pass over to the next
  // one.
  EXPECT_FALSE(window.GetUndoManager().CanUndo());
}

TEST_F(MainWindowTest, AsksBeforeItClosesAnEditorWithInput) {
  MainWindow& window = *MainWindow::Create(wxString());
  Load(window, CopySample("sample-c1.gen"));
  const BaseGeneDialog* editor = OpenGeneEditor(window, window.GetGenome()->GetGene(1));
  FindChild<wxTextCtrl>(*editor)->SetValue(wxS("mine"));
  window.SetFocus();
  // No leaves the editor with its input, Yes closes it. Both go through the command of the main
  // window, which closes the editor here and not the window, so the genome is still there at the
  // end.
  for (const int answer : {wxID_NO, wxID_YES}) {
    const Answers answers{Answers::Press(answer)};
    Send(window, wxEVT_MENU, CommandId::CloseWindow);
    EXPECT_EQ(window.GetGeneDialogs().GetDialogs().empty(), answer == wxID_YES);
  }
  EXPECT_TRUE(window.GetGenome());
}

TEST_F(MainWindowTest, MakesAGenomeForTheChosenGame) {
  MainWindow& window = *MainWindow::Create(wxString());
  const Answers answers{[](wxDialog& dialog) {
    auto& choice = dynamic_cast<wxSingleChoiceDialog&>(dialog);
    // The dialog opens with index 2 selected. Another one is chosen, so the result cannot come
    // from the default.
    EXPECT_EQ(choice.GetSelection(), 2);
    choice.SetSelection(4);
    return wxID_OK;
  }};
  Send(window, wxEVT_MENU, CommandId::NewGenome);
  // Needs no waiting, because nothing is read from disk: the genome is there when the command
  // returns.
  const Genome& genome = *window.GetGenome();
  EXPECT_EQ(genome.GetTargetGame(), TargetGame::CreaturesAdventures);
  EXPECT_EQ(genome.GetGeneCount(), 1u);
  EXPECT_TRUE(genome.StartsWithGenus());
  // A new genome has nothing worth saving yet, although it has no file. It starts with the one
  // genus gene and already has bytes.
  EXPECT_FALSE(genome.modified);
  EXPECT_FALSE(genome.GetGenomeBytes().empty());
  EXPECT_TRUE(window.GetDocument().GetSource().IsUntitled());
}

TEST_F(MainWindowTest, ShowsOneGenomeInOneWindow) {
  const std::string path = CopySample("sample-c1.gen");
  MainWindow* first = MainWindow::Create(ToWx(path));
  // The path is spelled differently but names the same file. The first window has not finished
  // reading at this point, so a file that is still being opened has to count as well.
  EXPECT_EQ(MainWindow::Create(ToWx(folder / "./sample-c1.gen")), first);
  ASSERT_TRUE(WaitFor([&] { return first->GetGenome() != nullptr; }));
  MainWindow* second = MainWindow::Create(wxString());
  second->OpenFile(ToWx(path), false, wxString());
  Settle();
  // The second window leaves the file to the first and stays empty.
  EXPECT_EQ(second->GetGenome(), nullptr);
}

TEST_F(MainWindowTest, OpensAFileAtAGeneInItsOwnWindowAnEmptyOrANewOne) {
  MainWindow::OfferToOtherWindows();
  const GenomeSource source{CopySample("sample-c1.gen"), {}};
  fs::copy_file(source.path, folder / "live.gen");
  const GenomeSource live{folder / "live.gen", {}};

  MainWindow& empty = *MainWindow::Create(wxString());
  EXPECT_EQ(&OpenGenomeWindow(source, false), &empty);
  ASSERT_TRUE(WaitFor([&] { return empty.GetGenome() != nullptr; }));
  // The position is kept and not the pointer, because the copy is read into a genome object of its
  // own with the gene at the same index.
  const int pigment = empty.GetGenome()->IndexOf(empty.GetGenome()->GetCreatureGenes(6).front());
  // Asks for exactly one editor, so a second editor for the same gene would fail as well.
  const auto showsGene = [&](PanelHost& window) {
    const std::vector<BaseGeneDialog*> editors = window.GetGeneDialogs().GetDialogs();
    return editors.size() == 1 && window.GetGenome()->IndexOf(editors.front()->GetGene()) == pigment;
  };
  // The genome is already open here, so the editor is there when the call returns. For the live
  // copy below the file has to be read first, which takes waiting.
  OpenGenomeFileAtGene(source, false, pigment);
  EXPECT_TRUE(showsGene(empty));

  preferences->geneCompareOpenMode = 1;
  OpenGenomeFileAtGene(live, true, pigment);
  PanelHost* other = FindMainWindow(live);
  // With this option the live copy gets a window of its own and does not replace the genome in the
  // first one.
  ASSERT_TRUE(other && other != &empty);
  EXPECT_TRUE(WaitFor([&] { return showsGene(*other); }));
  EXPECT_TRUE(other->IsReadOnly());
  EXPECT_THAT(GetMainWindows(), testing::ElementsAre(&empty, other));

  EXPECT_THAT(preferences->recentFiles, testing::ElementsAre(ToWx(source.path)));
  // The file is shown already, so nothing is read and the window turns read-only at once. Its path
  // leaves the recent files, where genomes of living creatures have no place.
  empty.OpenFile(ToWx(source.path), true, wxString());  // it lives after all
  EXPECT_TRUE(empty.IsReadOnly());
  EXPECT_THAT(preferences->recentFiles, testing::IsEmpty());
  empty.Destroy();
  // Checked without Settle: a window that waits for its deletion must not be found any more.
  EXPECT_EQ(FindMainWindow(source), nullptr);
}

TEST_F(MainWindowTest, HandsItsNextGenomeToWindowsThatFollowIt) {
  // By returning true a window asks to be kept when its host changes genomes, where others are
  // closed with the old one.
  struct Follower : GenomeWindow<wxFrame> {
    explicit Follower(PanelHost* host) : GenomeWindow(host, wxS("Follower")) {}
    bool FollowsHost() const override { return true; }
  };
  MainWindow& window = *MainWindow::Create(wxString());
  // Shown while the host has no genome yet, so the follower also has to manage without one. The
  // reference is used after both loads, which needs the window to survive them.
  const auto& follower = ShowGenomeWindow<Follower>(window);
  for (const char* name : {"sample-c1.gen", "sample-c3.gen"}) {
    Load(window, CopySample(name));
    EXPECT_EQ(follower.GetGenome(), window.GetGenome());
  }
}

}  // namespace
