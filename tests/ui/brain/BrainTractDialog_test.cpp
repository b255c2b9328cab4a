#include <gmock/gmock.h>
#include <wx/uiaction.h>

#include "BrainHost.h"

namespace {

constexpr int kSourceStart = 2010, kSourceEnd = 2012, kSourceLobe = 2014, kSourceConnections = 2016;

struct CombBrain : BrainHost {
  CombBrain() {
    AddLobe("comb", 1, 40, 16);
    AddLobe("decn", 2, 4, 3);
    BrainTractGene& added = AddTract("comb", "decn", 3);
    added.src_lower_bound = 20;
    added.src_upper_bound = 300;
  }
  BrainTractGene& tract() { return GeneAt<BrainTractGene>(2); }
  std::string GetRange() {
    return std::to_string(tract().src_lower_bound) + "-" + std::to_string(tract().src_upper_bound);
  }
};

TEST(TractEditor, StoresTheNeuronsThatTheUserTypes) {
  const struct {
    int box;
    const char* typed;
    const char* range;
    int connections;
  } cases[] = {{kSourceEnd, "500", "20-500", 1},
               {kSourceEnd, "5", "5-5", 1},
               {kSourceStart, "400", "400-400", 1},
               {kSourceEnd, "639", "20-639", 1},
               {kSourceConnections, "0512", "20-300", 512},
               {kSourceConnections, "70000", "20-300", 65535},
               {kSourceConnections, "-5", "20-300", 0}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.typed);
    CombBrain host;
    BaseGeneDialog& editor = host.Edit(2);
    FindChild<wxNotebook>(editor)->SetSelection(1);
    ASSERT_TRUE(WaitFor([&] { return editor.IsActive(); }));
    auto& box = dynamic_cast<wxTextCtrl&>(*editor.FindWindow(test.box));
    box.SetFocus();
    box.SelectAll();
    wxUIActionSimulator user;
    user.Text(test.typed);
    ASSERT_TRUE(WaitFor([&] { return box.GetValue() == ToWx(test.typed); }));
    PressOk(editor);
    EXPECT_EQ(host.GetRange(), test.range);
    EXPECT_EQ(host.tract().src_no_connections, test.connections);
  }
}

TEST(TractEditor, AChosenLobeStaysChosen) {
  CombBrain host;
  BaseGeneDialog& editor = host.Edit(2);
  Pick(editor, kSourceLobe, 0);
  EXPECT_EQ(Shown(&editor, kSourceEnd), wxS("300")) << "the same lobe again changes nothing";
  Pick(editor, kSourceLobe, 1);
  EXPECT_EQ(Shown(&editor, kSourceStart) + Shown(&editor, kSourceEnd), wxS("011"));

  // It gets another name and size elsewhere, and so does the one that the gene names.
  for (const auto& [position, width] : {std::pair{1, 5}, std::pair{0, 2}}) {
    BaseGeneDialog& lobe = host.Edit(static_cast<std::size_t>(position));
    SetChoiceSelection(lobe.FindWindow(999), position + 2);  // "smel" and "visn"
    dynamic_cast<wxSpinCtrl&>(*lobe.FindWindow(1002)).SetValue(width);
    PressOk(lobe);
  }
  EXPECT_EQ(Shown(&editor, kSourceLobe), wxS("visn"));
  EXPECT_EQ(Shown(&editor, kSourceStart) + Shown(&editor, kSourceEnd), wxS("014"));
  PressOk(editor);
  EXPECT_THAT(host.Describe(), testing::ElementsAre("smel 1", "visn 2", "visn->visn 0-14 0-14 3"));
  host.undo.Undo();
  EXPECT_THAT(host.Describe(), testing::Contains("smel->visn 0-31 0-14 3"));
}

// Copies a lobe's update rule with its notes into the tract's.
TEST(TractEditor, TakesARuleOverOnlyWithItsOwnOk) {
  CombBrain host;
  host.GeneAt<BrainLobeGene>(0).update_rule.lines[0] = {3, 10, 0};
  SVNoteStruct notes;
  notes.instructionNotes[0] = "why";
  host.genome->ruleNotes.SetNotes(0, 0, 0, 1, notes);
  const Bytes before = host.genome->GetGenomeBytes();
  for (const int end : {wxID_CANCEL, wxID_OK}) {
    BaseGeneDialog& editor = host.Edit(2);
    {
      const Answers answers{Answers::Operate([](wxDialog& rule) {
        Pick(rule, 1001, 0);
        Pick(rule, 1002, 1);
        Send(rule, wxEVT_BUTTON, 1000);
        Send(rule, wxEVT_BUTTON, wxID_OK);
      })};
      Send(*editor.FindWindow(2101), wxEVT_BUTTON, 2101);
    }
    EXPECT_TRUE(editor.HasInput());
    Send(editor, wxEVT_BUTTON, end);
    Settle();
    EXPECT_EQ(host.undo.CanUndo(), end == wxID_OK);
    EXPECT_EQ(host.tract().update_rule == host.GeneAt<BrainLobeGene>(0).update_rule, end == wxID_OK);
    EXPECT_EQ(host.genome->ruleNotes.GetNotes(0, 2, 2, 1).instructionNotes[0], end == wxID_OK ? "why" : "");
  }
  host.undo.Undo();
  EXPECT_FALSE(host.undo.CanUndo());
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);
  EXPECT_EQ(host.genome->ruleNotes.GetCount(), 1U);
}

TEST(TractEditor, AsksBeforeNotesOnARuleAreLost) {
  CombBrain host;
  BaseGeneDialog& editor = host.Edit(2);
  auto& note = *FindChild<wxTextCtrl>(*FindChild<wxNotebook>(editor)->GetPage(2));
  const auto type = [&note](const wxString& text) {
    note.SetValue(text);
    note.MarkDirty();
  };
  type(wxS("why"));
  {
    const Answers answers{Answers::Press(wxID_NO)};
    EXPECT_FALSE(editor.Close());
  }
  type(wxString());
  const Answers none{};
  EXPECT_TRUE(editor.Close());
}

TEST(BrainEditors, TakeKeysAsSoonAsTheyOpen) {
  const std::pair<const char*, std::uint8_t> editors[] = {
      {"sample-c1.gen", 0}, {"sample-c2.gen", 0}, {"sample-c3.gen", 0}, {"sample-c3.gen", 2}};
  for (const auto& [file, subtype] : editors) {
    SCOPED_TRACE(testing::Message() << file << ", subtype " << int{subtype});
    EditorHost host(LoadSampleGenome(file));
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetBrainGenes(subtype).front());
    ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
    wxUIActionSimulator().Text("why");
    EXPECT_TRUE(WaitFor([&] { return FindChild<wxTextCtrl>(*editor)->GetValue().Contains(wxS("why")); }));
    editor->Destroy();
    Settle();
  }
}

TEST(TractEditor, KeepsAnIdThatNoLobeHas) {
  BrainHost host;
  host.AddLobe("aaaa", 1);
  host.AddTract("gone", "aaaa", 2, 900);
  BaseGeneDialog& editor = host.Edit(1);
  EXPECT_EQ(Shown(&editor, kSourceLobe), wxString());
  EXPECT_EQ(Shown(&editor, kSourceEnd), wxS("900"));
  Tick(wxWindow::FindWindowByLabel(wxS("Initialization Rule Runs Always"), &editor));
  PressOk(editor);
  EXPECT_THAT(host.Describe(), testing::Contains("gone->aaaa 0-900 0-900 2"));
  EXPECT_EQ(host.GeneAt<BrainTractGene>(1).init_rule_runs_always, 1);
}

}  // namespace
