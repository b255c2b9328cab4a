/*
 * Gives the library tests a clean snippet store, main windows with numbers, and shortcuts to the
 * open library window. Tests put their windows into hosts, store snippets with Store and show the
 * window with Open, after which the static helpers find it again among the top-level windows.
 */
#pragma once
#include <wx/listctrl.h>
#include <wx/notebook.h>

#include <filesystem>

#include "library/SnippetLibrary.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/library/GeneLibrary.h"
#include "ui/library/GeneLibraryWindow.h"
#include "ui/panels/MainWindows.h"
#include "ui/paste/ListWindow.h"

// A main window with a gene list and a number of its own.
class LibraryHost : public ListWindow {
 public:
  LibraryHost(int number, std::unique_ptr<Genome> openGenome)
      : ListWindow(std::move(openGenome)), m_number(number) {}
  int GetWindowNumber() const override { return m_number; }

 private:
  const int m_number;
};

// The library of a user who has just begun, with main windows on some genomes.
class GeneLibraryTest : public testing::Test {
 protected:
  GeneLibraryTest() {
    // The lambda reads hosts at each call, so a test may add or remove windows later without
    // registering again.
    SetMainWindows({[this] { return hosts; }, {}});
    std::filesystem::remove_all(library.GetLibraryDirectory());
    // The library is a single instance shared by all tests, so it must notice that the files of
    // the test before are gone.
    library.Refresh();
  }
  ~GeneLibraryTest() override {
    // The window is closed and its pending events run first; then the lambda, which captures this
    // fixture, is withdrawn before the fixture goes.
    CloseGeneLibrary();
    Settle();
    SetMainWindows({});
  }

  // Stores one gene lettered like the name, so "Calm" holds the gene C. A failed ASSERT_TRUE only
  // returns from here; the calling test carries on.
  void Store(const std::string& name, std::vector<std::string> tags = {}) {
    GeneSnippet snippet;
    snippet.name = name;
    snippet.tags = std::move(tags);
    snippet.game_version = "C3";
    const auto genome = MakeLetters(name.substr(0, 1));
    snippet.genes.SetGameVersion(genome->GetGameVersion());
    snippet.AddGene(ClipboardGeneData::CopyWithTexts(*genome, *genome->GetGene(0)));
    ASSERT_TRUE(library.SaveSnippet(snippet)) << library.GetLastError();
  }

  GeneLibraryWindow& Open(LibraryHost& host) {
    ShowGeneLibrary(host);
    Settle();
    return GetWindow();
  }
  static GeneLibraryWindow& GetWindow() {
    // Only a shown window counts, which passes over one that is hidden but not yet destroyed.
    for (wxWindow* window : wxTopLevelWindows)
      if (auto* found = dynamic_cast<GeneLibraryWindow*>(window); found && found->IsShown()) return *found;
    throw std::logic_error("the library isn't open");
  }
  static wxListCtrl& GetList() {
    return dynamic_cast<wxListCtrl&>(*FindChild<wxNotebook>(GetWindow())->GetCurrentPage());
  }
  static std::vector<std::string> GetRows() {
    std::vector<std::string> rows;
    for (long row = 0; row < GetList().GetItemCount(); ++row)
      rows.push_back(GetList().GetItemText(row).utf8_string());
    return rows;
  }
  // Adds rows to the selection; rows selected earlier are not deselected here.
  static void Select(std::initializer_list<long> rows) {
    for (const long row : rows) GetList().SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    Settle();
  }

  // Declared first, so the test preferences are in place before the fixture asks for the library.
  const TestPreferences preferences;
  SnippetLibrary& library = SnippetLibrary::Instance();
  std::vector<PanelHost*> hosts;
};

// Fills in the dialog about a snippet.
inline Answers::Answer Name(const wxString& name) {
  // The name is captured by value, because the answer runs long after this function has returned.
  return Answers::Operate([name](wxDialog& dialog) {
    FindChild<wxTextCtrl>(dialog)->SetValue(name);
    Send(*dialog.FindWindow(wxID_OK), wxEVT_BUTTON, wxID_OK);
  });
}
