#include <wx/listbox.h>
#include <wx/msgdlg.h>

#include "EditorControls.h"
#include "EditorHost.h"
#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/ReactionGene.h"
#include "ui/dialogs/biochemistry/WarningText.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kRateText = 4001, kHalfLifeText = 3001;

bool Shows(const BaseGeneDialog* editor, const char* text) {
  return wxWindow::FindWindowByLabel(ToWx(text), editor) != nullptr;
}

// The controls that stand beside a label.
template <class Control>
std::vector<Control*> FindBeside(const BaseGeneDialog* editor, const char* label) {
  std::vector<Control*> found;
  for (wxWindow* child : wxWindow::FindWindowByLabel(ToWx(label), editor)->GetParent()->GetChildren())
    if (auto* control = dynamic_cast<Control*>(child)) found.push_back(control);
  return found;
}
wxTextCtrl* FindProportion(const BaseGeneDialog* editor, std::size_t slot) {
  return FindBeside<wxTextCtrl>(editor, "Reactants:").at(slot);
}

TEST(ReactionEditor, RefusesProportionsThatNoGeneHolds) {
  const struct {
    const char* text;
    int stored;  // 0: refused
  } cases[] = {{"0", 0}, {"17", 0}, {"-1", 0}, {"x", 0}, {"", 0}, {"016", 16}};
  for (const auto& test : cases) {
    EditorHost host(GenomeBuilder(3).Add(1, 2, Hex("01 03 02 04 03 05 04 06 80")).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    FindProportion(editor, 1)->SetValue(ToWx(test.text));
    if (test.stored == 0) {
      const Answers answers{[](wxDialog& dialog) {
        EXPECT_EQ(dynamic_cast<wxMessageDialog&>(dialog).GetMessage(),
                  wxS("Reactant 2 proportion must be an integer from 1 to 16."));
        EXPECT_EQ(dialog.GetTitle(), wxS("Invalid Reaction Proportion"));
        return wxID_OK;
      }};
      EXPECT_FALSE(editor->Apply());
    } else {
      EXPECT_TRUE(editor->Apply());
    }
    EXPECT_EQ(host.GeneAt<ReactionGene>(0).slots[1].proportion, test.stored ? test.stored : 2);
  }
}

// The file ends inside the gene.
TEST(ReactionEditor, OpensAGeneThatIsCutShort) {
  EditorHost host(GenomeBuilder(3).Add(1, 2, Hex("03 05")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  EXPECT_EQ(FindProportion(editor, 0)->GetValue(), wxS("3"));
  EXPECT_EQ(FindProportion(editor, 3)->GetValue(), wxS("1"));
  EXPECT_TRUE(editor->Apply());
}

TEST(ReactionEditor, ShowsTheRateAsTheGameStoresIt) {
  const struct {
    int game;
    const char *slowest, *fastest, *speed;
  } cases[] = {
      {1, "Extremely slow", "Instant", "Max to 0 in about 1.8 secs (4 biochemistry updates)"},
      {2, "Never", "Instant", "Max to 0 in about 1.6 secs (4 organ runs at Clockrate 0.502)"},
      {3, "Never", "Fastest", "Half-life of about 0.9 secs (2.2 organ runs at Clockrate 0.500)"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.game);
    EditorHost host(GenomeBuilder(test.game).Add(1, 2, Hex("01 03 01 04 01 05 01 06 08")).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    EXPECT_EQ(Shown(editor, kRateText), wxS("8"));
    for (const char* text : {test.slowest, test.fastest, test.speed})
      EXPECT_TRUE(Shows(editor, text)) << text;
    Type(editor, kRateText, wxS("9"));
    EXPECT_TRUE(editor->Apply());
    EXPECT_EQ(host.genome->GetGenomeBytes(),
              GenomeBuilder(test.game).Add(1, 2, Hex("01 03 01 04 01 05 01 06 09")).GetBytes());
  }
}

TEST(ReactionEditor, KnowsTheOrganOfANewGene) {
  EditorHost host(GenomeBuilder(3).Add(3, 0, Hex("FF 00 00 00 00")).AddBlank(3, 0).Build());
  GeneInsertEntry entry;
  entry.gene = CreateGene(1, 2);
  const BaseGeneDialog* editor = OpenNewGeneEditor(host, std::move(entry), 1);
  EXPECT_FALSE(Shows(editor, "Clockrate 0: no regular organ runs"));
}

void SelectChemical(const BaseGeneDialog* editor, int chemical) {
  auto* list = FindChild<wxListBox>(*editor);
  list->SetSelection(chemical);
  Send(*list, wxEVT_LISTBOX, list->GetId());
}

TEST(HalfLivesEditor, KeepsWhatWasChangedForEachChemical) {
  EditorHost host(GenomeBuilder(2).AddBlank(1, 3).Build());
  host.GeneAt<HalfLivesGene>(0).half_lives[9] = 0.3f;  // no byte says so exactly
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  EXPECT_TRUE(Shows(editor, "Extremely slow"));
  SelectChemical(editor, 4);
  Type(editor, kHalfLifeText, wxS("64"));
  EXPECT_TRUE(Shows(editor, "Max to 0 in about 40 secs (198 biochemistry updates)"));
  SelectChemical(editor, 5);
  EXPECT_EQ(Shown(editor, kHalfLifeText), wxS("0"));
  Type(editor, kHalfLifeText, wxS("255"));

  // Another value elsewhere leaves the edits alone.
  host.GeneAt<HalfLivesGene>(0).half_lives[6] = 1.0f;
  editor->ReloadFromGene();
  EXPECT_EQ(Shown(editor, kHalfLifeText), wxS("255"));
  EXPECT_TRUE(editor->Apply());
  const auto& stored = host.GeneAt<HalfLivesGene>(0).half_lives;
  EXPECT_EQ(stored[4], 64 / 255.0f);
  EXPECT_EQ(stored[5], 1.0f);
  EXPECT_EQ(stored[6], 1.0f);
  EXPECT_EQ(stored[7], 0.0f);
  EXPECT_EQ(stored[9], 0.3f);
}

TEST(HalfLivesEditor, GivesABatchAllValues) {
  EditorHost host(GenomeBuilder(3).AddFilled(1, 3, Hex("01 02 03")).AddFilled(1, 3, Hex("07 08")).Build());
  BaseGeneDialog* editor = OpenBatchEditor(host, {0, 1}, false);
  SelectChemical(editor, 1);
  Type(editor, kHalfLifeText, wxS("9"));
  EXPECT_TRUE(editor->Apply());
  EXPECT_EQ(host.undo.GetUndoName(), "Edit 2 Half-Lives Genes");
  EXPECT_EQ(host.GeneAt<HalfLivesGene>(0).half_lives, host.GeneAt<HalfLivesGene>(1).half_lives);
  EXPECT_EQ(host.GeneAt<HalfLivesGene>(1).half_lives[1], 9 / 255.0f);
  EXPECT_EQ(host.GeneAt<HalfLivesGene>(1).half_lives[2], 3 / 255.0f);
}

TEST(NeuroEmitterEditor, KeepsNeuronsThatItsListsLack) {
  auto genome = GenomeBuilder(3).AddBlank(0, 0).AddFilled(1, 5, Hex("04 46 00 09 00 05 03")).Build();
  auto& lobe = dynamic_cast<BrainLobeGene&>(*genome->GetGene(0));
  lobe.lobe_id = "driv";
  lobe.tissue = 3;
  lobe.width = lobe.height = 8;
  dynamic_cast<NeuroEmitterGene&>(*genome->GetGene(1)).inputs[2].lobe = 254;  // as the clipboard may bring it
  EditorHost host(std::move(genome));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(1));
  std::vector<wxWindow*> lists = FindBeside<wxWindow>(editor, "Neuron");
  std::erase_if(lists, [](const wxWindow* control) { return GetChoiceCount(control) == 0; });
  ASSERT_EQ(lists.size(), 6U);
  const char* shown[] = {"Tissue 3: driv", "Neuron 70 (past the lobe's end)", "<NOT USED>", "<NOT USED>",
                         "Lobe 254",       "Neuron 5 (past the lobe's end)"};
  for (std::size_t i = 0; i < lists.size(); ++i)
    EXPECT_EQ(GetChoiceStringSelection(lists[i]), ToWx(shown[i]));
  EXPECT_TRUE(Shows(editor, "Reads its inputs about every 17 secs\n(85 biochemistry updates)"));
  const Bytes before = host.genome->GetGenomeBytes();
  EXPECT_TRUE(editor->Apply());
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);

  Choose(lists[2], 4);
  Choose(lists[3], 2);
  Choose(lists[0], 1);
  EXPECT_TRUE(editor->Apply());
  const auto& inputs = host.GeneAt<NeuroEmitterGene>(1).inputs;
  EXPECT_EQ(inputs[0].lobe, 0);
  EXPECT_EQ(inputs[0].neuron, 0);
  EXPECT_EQ(inputs[1].lobe, 3);
  EXPECT_EQ(inputs[1].neuron, 2);
}

TEST(NeuroEmitterEditor, WarnsOfLobesThatItCantReachWhole) {
  auto genome = GenomeBuilder(3).AddBlank(0, 0).AddFilled(1, 5, Hex("04 00 04 01 00 00")).Build();
  auto& lobe = dynamic_cast<BrainLobeGene&>(*genome->GetGene(0));
  lobe.lobe_id = "driv";
  lobe.tissue = 3;
  lobe.width = 20;
  lobe.height = 15;
  EditorHost host(std::move(genome));
  const BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(1));
  wxString warning = FindChild<WarningText>(*editor)->GetLabelText();
  warning.Replace(wxS("\n"), wxS(" "));
  EXPECT_EQ(warning,
            wxS("Warning: The following lobe has more than 256 neurons: Tissue 3: driv (300 neurons). Only "
                "neurons 0-255 can be referenced due to genome format limitations."));
}

}  // namespace
