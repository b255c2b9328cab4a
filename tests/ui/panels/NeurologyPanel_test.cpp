/*
 * Checks the page that names the neurons of each lobe. The names live in one registry for the
 * whole process, which is loaded from and saved to a text file, while each page shows the rows of
 * one chosen lobe. The tests write the file, load the registry, work the page through its buttons
 * and queued dialog answers, and compare the rows or the file afterwards.
 */
#include "ui/panels/NeurologyPanel.h"

#include <wx/textdlg.h>

#include "model/vocabulary/NeuronNames.h"
#include "support/FakeHost.h"
#include "support/GameFiles.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

namespace {

// Answers a text entry dialog with this text and OK. The text is copied, since the dialog comes up
// only later.
Answers::Answer Type(const wxString& text) {
  return [text](wxDialog& dialog) {
    dynamic_cast<wxTextEntryDialog&>(dialog).SetValue(text);
    return wxID_OK;
  };
}

// A page in a window of its own.
struct NeuronPage {
  // The genome may be null; the page then still offers the lobes that have names in the registry.
  explicit NeuronPage(std::unique_ptr<Genome> genome) : host(std::move(genome)) {
    page = new NeurologyPanel(&host);
    page->SetGenome(host.GetGenome());
    list = FindChild<DarkModeListCtrl>(*page);
    lobes = FindChild<wxChoice>(*page);
    host.Show();
  }
  ~NeuronPage() { page->SetGenome(nullptr); }

  void Press(const wxString& label) const {
    wxWindow* button = wxWindow::FindWindowByLabel(label, page);
    page->UpdateWindowUI(wxUPDATE_UI_RECURSE);
    ASSERT_TRUE(button && button->IsEnabled()) << label;
    Send(*button, wxEVT_BUTTON, button->GetId());
  }
  // Selecting an entry from code sends no event, so the page is told of the choice by hand.
  void Choose(const wxString& lobe) const {
    ASSERT_TRUE(lobes->SetStringSelection(lobe));
    Send(*lobes, wxEVT_CHOICE, lobes->GetId());
  }
  // Puts all rows into one string such as "1=food 2= ", where a neuron without a name has nothing
  // after the equals sign.
  wxString GetRows() const {
    wxString rows;
    for (long row = 0; row < list->GetItemCount(); ++row)
      rows += list->GetItemText(row, 0) + L"=" + list->GetItemText(row, 1) + L" ";
    return rows;
  }

  FakeHost host;
  NeurologyPanel* page = nullptr;
  DarkModeListCtrl* list = nullptr;
  wxChoice* lobes = nullptr;
};

// Starts each test from a known file, by default with one name for "noun" and two for "verb".
struct NeuronPages : GameFiles {
  explicit NeuronPages(const std::string& file = "[Lobe noun]\n1=food\n[Lobe verb]\n0=rest\n2=push\n") {
    Write(3, "neuron_names.txt", file);
    NeuronNameRegistry::Instance().Load(3);
  }
  ~NeuronPages() override {
    // The registry outlives the test, so names left in it would show up in the next one.
    NeuronNameRegistry& names = NeuronNameRegistry::Instance();
    for (const std::string& lobe : names.GetNamedLobes(3)) names.RemoveLobe(3, lobe);
    names.Save(3);
  }
  // Leaves out everything up to the first blank line, so that only the sections of the lobes are
  // compared.
  std::string ReadNames() const {
    const Bytes bytes = ReadBytes(Path(3, "neuron_names.txt"));
    const std::string text(bytes.begin(), bytes.end());
    return text.substr(text.find("\n\n") + 2);
  }
};

// Both windows show "verb" when the first one renames neuron 0 and saves. The second still has
// rows from before that, and its own save must not write "rest" back.
TEST_F(NeuronPages, AWindowDoesNotBringBackOldNames) {
  NeuronPage first(LoadSampleGenome("sample-c3.gen"));
  NeuronPage second(LoadSampleGenome("sample-c3.gen"));
  first.Choose(L"verb");
  second.Choose(L"verb");
  {
    const Answers answers{Type(L"Zuc\u00E9"), Answers::Press(wxID_OK), Answers::Press(wxID_OK)};
    first.Press(L"Edit Neuron");
    first.Press(L"Save");
    EXPECT_EQ(ReadNames(), "[Lobe noun]\n1=food\n\n[Lobe verb]\n0=Zuc\u00E9\n2=push\n\n");
    second.Choose(L"noun");
    // Adds a lobe past both pages, so the second save must write what the registry holds now and
    // not what the page knew.
    NeuronNameRegistry::Instance().SetLobeNeuronNames(3, "driv", {{0, "pain"}});
    second.Press(L"Save");
  }
  EXPECT_EQ(ReadNames(),
            "[Lobe driv]\n0=pain\n\n[Lobe noun]\n1=food\n\n[Lobe verb]\n0=Zuc\u00E9\n2=push\n\n");
}

// Renames one neuron in a full sample file and expects every other byte to stay the same.
TEST_F(NeuronPages, SavingChangesOneLine) {
  const Bytes sample = ReadBytes(SamplePath("neuron_names.txt"));
  std::string text(sample.begin(), sample.end());
  Write(3, "neuron_names.txt", text);
  // The fixture has already loaded its own short file, so the registry has to read the sample in
  // its place.
  NeuronNameRegistry::Instance().Load(3);
  NeuronPage page(LoadSampleGenome("sample-c3.gen"));
  page.Choose(L"driv");
  const Answers answers{Type(L"pain & more"), Answers::Press(wxID_OK)};
  page.Press(L"Edit Neuron");
  page.Press(L"Save");
  // Finds the line of neuron 0 within the section of "driv"; the same key may occur in sections
  // before it.
  const std::size_t start = text.find("0=", text.find("[Lobe driv]"));
  text.replace(start, text.find('\n', start) - start, "0=pain & more");
  EXPECT_EQ(ReadBytes(Path(3, "neuron_names.txt")), ToBytes(text));
}

// Neurons without a name keep their rows only while their lobe is shown. Leaving "noun" and coming
// back drops 1 and 2 and keeps 3, the only one with a name.
TEST_F(NeuronPages, RowsWaitForNamesWhileTheirLobeIsShown) {
  NeuronPage page(nullptr);
  EXPECT_EQ(page.GetRows(), L"1=food ");
  page.Press(L"Add Neuron");
  page.Press(L"Add Neuron");
  // The new neurons 2 and 3 follow 1, so the last one added is in row 2 and the edit below names
  // neuron 3.
  EXPECT_EQ(page.list->GetFirstSelected(), 2);
  {
    const Answers answers{Type(L"toy")};
    page.Press(L"Edit Neuron");
  }
  page.list->SelectRow(0);
  page.Press(L"Clear Neuron");
  EXPECT_EQ(page.GetRows(), L"1= 2= 3=toy ");
  page.Choose(L"verb");
  page.Choose(L"noun");
  EXPECT_EQ(page.GetRows(), L"3=toy ");
}

TEST_F(NeuronPages, LobesComeAndGo) {
  NeuronPage page(nullptr);
  {
    // A name with a blank at its end and one with brackets are each refused with a message, while
    // a blank at the start is accepted. Brackets mark the section headings in the file.
    const Answers answers{Type(L"abc "), Answers::Press(wxID_OK), Type(L"a[b]"), Answers::Press(wxID_OK),
                          Type(L" abc")};
    for (int i = 0; i < 3; ++i) page.Press(L"Add Lobe");
  }
  EXPECT_EQ(page.lobes->GetStringSelection(), L" abc");
  EXPECT_EQ(page.GetRows(), L"0= ");
  // A new lobe without any names is no change worth saving, and it is gone from the choice once
  // another lobe is picked.
  EXPECT_FALSE(NeuronNameRegistry::Instance().IsModified(3));
  page.Choose(L"noun");
  EXPECT_EQ(page.lobes->GetCount(), 2u);
  {
    // There are no names to go back to, so the present ones stay.
    const Answers answers{Answers::Press(wxID_YES), Answers::Press(wxID_OK), Answers::Press(wxID_YES)};
    page.Press(L"Reset to Defaults");
    EXPECT_EQ(page.GetRows(), L"1=food ");
    page.Press(L"Delete Lobe");
  }
  EXPECT_EQ(page.lobes->GetStringSelection(), L"verb");
  EXPECT_EQ(page.lobes->GetCount(), 1u);
}

TEST_F(NeuronPages, FindsTheGenesOfANeuron) {
  NeuronPage page(LoadSampleGenome("sample-c3.gen"));
  page.Choose(L"driv");
  // Sends the menu command straight to the page; the host keeps the filter it was asked to show.
  Send(*page.page, wxEVT_MENU, 7010);
  ASSERT_EQ(page.host.geneFilters.size(), 1u);
  EXPECT_EQ(page.host.geneFilters[0], L"neuron_ref:4:0");
}

}  // namespace
