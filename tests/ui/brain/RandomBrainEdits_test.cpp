
#include <random>

#include "BrainHost.h"
#include "model/core/GeneInsertEntry.h"
#include "model/queries/NewGene.h"

namespace {

constexpr int kLobeId = 999, kWidth = 1002, kHeight = 1003, kRedText = 1005, kSourceStart = 2010,
              kSourceLobe = 2014, kSourceConnections = 2016;

// Edits the sample's brain with its editors, while another one is open with typed input.
class RandomBrainEdits : public EditorHost {
 public:
  explicit RandomBrainEdits(unsigned seed) : EditorHost(LoadSampleGenome("sample-c3.gen")), m_random(seed) {}

  void OpenOnlooker() {
    const bool isTract = Below(2) == 0;
    Gene* gene = Any(isTract ? 2 : 0);
    m_onlooker = OpenGeneEditor(*this, gene);
    m_typed = wxString() << Below(200);
    m_typedBox = isTract ? kSourceConnections : kRedText;
    Type(m_onlooker, m_typedBox, m_typed);
    FindChild<wxTextCtrl>(*m_onlooker)->SetValue(wxS("typed"));
    if (!dynamic_cast<wxCheckBox&>(*m_onlooker->FindWindow(UpdateScheduleBox::kUpdated)).GetValue())
      Tick(m_onlooker->FindWindow(UpdateScheduleBox::kUpdated));
    ChoosePlace(*m_onlooker, UpdateScheduleBox::kWith, static_cast<int>(Below(10)));
    if (isTract) Pick(*m_onlooker, kSourceLobe, static_cast<int>(Below(5)));
    if (isTract) m_start = Shown(m_onlooker, kSourceStart);
  }
  void CheckOnlooker() {
    EXPECT_EQ(Shown(m_onlooker, m_typedBox), m_typed);
    EXPECT_EQ(FindChild<wxTextCtrl>(*m_onlooker)->GetValue(), wxS("typed"));
    EXPECT_TRUE(dynamic_cast<wxRadioButton&>(*m_onlooker->FindWindow(UpdateScheduleBox::kWith)).GetValue());
    if (m_typedBox != kSourceConnections) return;
    EXPECT_NE(Shown(m_onlooker, kSourceLobe), wxString());
    EXPECT_EQ(Shown(m_onlooker, kSourceStart), m_start);
  }
  void CloseOnlooker() {
    m_onlooker->Destroy();
    Settle();
  }

  // What it did: often several changes in one step, because opening editors takes most of the time.
  std::set<std::string> EditSomething() {
    std::set<std::string> done;
    const auto also = [&](const char* what) { return Below(3) != 0 && done.insert(what).second; };
    switch (Below(5)) {
      case 0: {
        BaseGeneDialog& editor = Open(0);
        if (also("rename")) SetChoiceSelection(editor.FindWindow(kLobeId), static_cast<int>(Below(10)));
        if (also("resize"))
          for (const int size : {kWidth, kHeight})
            dynamic_cast<wxSpinCtrl&>(*editor.FindWindow(size)).SetValue(static_cast<int>(Below(30)));
        if (also("reschedule")) Reschedule(editor);
        PressOk(editor);
        return done;
      }
      case 1: {
        BaseGeneDialog& editor = Open(2);
        if (also("reconnect")) Pick(editor, kSourceLobe, static_cast<int>(Below(5)));
        if (also("reschedule")) Reschedule(editor);
        PressOk(editor);
        return done;
      }
      case 2: {
        GeneInsertEntry entry;
        const int subtype = Below(2) == 0 ? 0 : 2;
        entry.gene = CreateGene(0, subtype);
        entry.gene->genome = genome.get();
        entry.gene->gene_id = static_cast<std::uint8_t>(100 + Below(100));
        BaseGeneDialog& editor = *OpenNewGeneEditor(
            *this, std::move(entry), static_cast<std::int64_t>(1 + Below(genome->GetGeneCount())));
        if (subtype == 2) Pick(editor, kSourceLobe, static_cast<int>(Below(5)));
        if (subtype == 2) Pick(editor, kSourceLobe + 1, static_cast<int>(Below(5)));
        Reschedule(editor);
        TypeNote(*FindChild<wxNotebook>(editor)->GetPage(2 + Below(2)), wxS("rule note"));
        PressOk(editor);
        return {"insert"};
      }
      case 3: {
        BaseGeneDialog& editor = *OpenBatchEditor(*this, Several(0), true);
        Tick(wxWindow::FindWindowByLabel(wxS("Width"), &editor));
        dynamic_cast<wxSpinCtrl&>(*editor.FindWindow(kWidth)).SetValue(static_cast<int>(Below(30)));
        PressOk(editor);
        return {"edit lobes"};
      }
      default: {
        BaseGeneDialog& editor = *OpenBatchEditor(*this, Several(2), true);
        Tick(wxWindow::FindWindowByLabel(wxS("Destination Lobe ID"), &editor));
        Pick(editor, kSourceLobe + 1, static_cast<int>(Below(5)));
        PressOk(editor);
        return {"edit tracts"};
      }
    }
  }

 private:
  std::size_t Below(std::size_t limit) {
    return std::uniform_int_distribution<std::size_t>(0, limit - 1)(m_random);
  }
  // Not the one that is open.
  Gene* Any(int subtype) {
    const auto& genes = genome->GetBrainGenes(static_cast<std::uint8_t>(subtype));
    Gene* gene = genes[Below(genes.size())];
    return dialogs.FindDialog(gene->uniqueId) ? Any(subtype) : gene;
  }
  std::vector<std::size_t> Several(int subtype) {
    std::set<std::size_t> positions;
    while (positions.size() < 3) positions.insert(static_cast<std::size_t>(genome->IndexOf(Any(subtype))));
    return {positions.begin(), positions.end()};
  }
  BaseGeneDialog& Open(int subtype) { return *OpenGeneEditor(*this, Any(subtype)); }
  void Reschedule(BaseGeneDialog& editor) {
    Tick(editor.FindWindow(UpdateScheduleBox::kUpdated), Below(4) != 0);
    ChoosePlace(editor, UpdateScheduleBox::kJustBefore + static_cast<int>(Below(3)),
                static_cast<int>(Below(20)));
  }

  std::mt19937 m_random;
  BaseGeneDialog* m_onlooker = nullptr;
  int m_typedBox = 0;
  wxString m_typed, m_start;
};

// Several short runs, so that they can go side by side.
class RandomBrainEditsTest : public testing::TestWithParam<unsigned> {};
INSTANTIATE_TEST_SUITE_P(Seeds, RandomBrainEditsTest, testing::Values(1U, 2U, 3U));

TEST_P(RandomBrainEditsTest, OneUndoGivesEverythingBackAndOthersKeepWhatWasTyped) {
  RandomBrainEdits host(GetParam());
  std::map<std::string, int> done;
  for (int round = 0; round < 40 && !testing::Test::HasFailure(); ++round) {
    if (round % 10 == 0) host.OpenOnlooker();
    const Bytes before = host.genome->GetGenomeBytes();
    const auto notes = host.genome->ruleNotes.GetRecords();
    const std::set<std::string> changes = host.EditSomething();
    SCOPED_TRACE(testing::PrintToString(changes) + " in round " + std::to_string(round));
    host.CheckOnlooker();
    if (host.undo.CanUndo()) {
      for (const std::string& change : changes) ++done[change];
      const Bytes after = host.genome->GetGenomeBytes();
      EXPECT_FALSE(after.empty());
      host.undo.Undo();
      EXPECT_FALSE(host.undo.CanUndo());
      host.CheckOnlooker();
      host.undo.Redo();
      EXPECT_EQ(host.genome->GetGenomeBytes(), after);
      host.undo.Undo();
      host.CheckOnlooker();
    }
    EXPECT_EQ(host.genome->GetGenomeBytes(), before);
    EXPECT_EQ(host.genome->ruleNotes.GetRecords(), notes);
    if (round % 3 == 0) host.undo.Redo();  // the next edits meet another brain
    host.undo.Clear();
    if (round % 10 == 9) host.CloseOnlooker();
  }
  EXPECT_EQ(done.size(), 7U);
}

}  // namespace
