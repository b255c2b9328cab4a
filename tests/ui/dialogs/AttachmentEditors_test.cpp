#include "EditorControls.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReceptorGene.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WarningText.h"

namespace {

constexpr int kReceptorOrgan = 14000, kEmitterOrgan = 13000, kEmitterRate = 13008;

struct Place {
  int organ, tissue, locus;
  bool operator==(const Place&) const = default;
};
void PrintTo(const Place& place, std::ostream* out) {
  *out << place.organ << " " << place.tissue << " " << place.locus;
}

// A gene behind nine lobes, with this place, which the clipboard may have brought.
std::unique_ptr<Genome> MakeGenome(int game, int subtype, const Place& place) {
  GenomeBuilder builder(game);
  for (int i = 0; i < 9; ++i) builder.AddBlank(0, 0, {.id = i});
  auto genome = builder.AddBlank(1, subtype).Build();
  const auto set = [&](auto* gene) {
    if (!gene) return;
    gene->organ = static_cast<std::uint8_t>(place.organ);
    gene->tissue = static_cast<std::uint8_t>(place.tissue);
    gene->locus = static_cast<std::uint8_t>(place.locus);
  };
  set(As<ReceptorGene>(genome->GetGene(9)));
  set(As<EmitterGene>(genome->GetGene(9)));
  return genome;
}

Place GetPlace(const Gene* gene) {
  if (const auto* receptor = As<ReceptorGene>(gene))
    return {receptor->organ, receptor->tissue, receptor->locus};
  const auto* emitter = As<EmitterGene>(gene);
  return {emitter->organ, emitter->tissue, emitter->locus};
}

TEST(Attachment, ShowsValuesByNameAndStoresWhatFollowsFromAChoice) {
  const struct {
    int game, subtype;
    Place place;
    const char *organ, *tissue, *locus;
    int list, position;  // 0 organ, 1 tissue, 2 locus, -1 none
    Place stored;
  } cases[] = {
      {1, 0, {3, 0, 7}, "Current Reaction (3)", "<no tissue>", "Reaction Rate (7)", -1, 0, {3, 0, 7}},
      {1, 1, {2, 0, 0}, "Creature", "Somatic", "Muscle energy used", -1, 0, {1, 0, 0}},
      {3, 0, {5, 4, 0}, "Current Reaction", "<no tissue> (4)", "Reaction Rate", -1, 0, {3, 4, 0}},
      {3, 0, {1, 6, 2}, "Creature", "Tissue 6 (no such tissue)", "Locus 2 (no such locus)", -1, 0, {1, 6, 2}},
      {3, 0, {1, 4, 5}, "Creature", "Sensorimotor", "Involuntary Action 5", 0, 2, {2, 0, 0}},
      {3, 1, {1, 4, 5}, "Creature", "Sensorimotor", "Crowdedness", 1, 2, {1, 2, 0}},
      {3, 0, {1, 0, 2}, "Creature", "Somatic", "become youth", 2, 1, {1, 0, 1}},
      {3, 0, {0, 4, 203}, "Brain", "Tissue 4: ", "", 0, 1, {1, 0, 0}},
      {2, 0, {0, 12, 2}, "Brain", "Verb i/ps (12)", "Rest State", 1, 3, {0, 3, 2}},
      {2, 0, {0, 12, 2}, "Brain", "Verb i/ps (12)", "Rest State", 1, 4, {0, 4, 0}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::Message() << "game " << test.game << ", subtype " << test.subtype << ", "
                                    << testing::PrintToString(test.place) << ", list " << test.list);
    EditorHost host(MakeGenome(test.game, test.subtype, test.place));
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(9));
    const int organ = test.subtype == 0 ? kReceptorOrgan : kEmitterOrgan;
    EXPECT_EQ(Shown(editor, organ), ToWx(test.organ));
    EXPECT_EQ(Shown(editor, organ + 1), ToWx(test.tissue));
    if (editor->FindWindow(organ + 2)->IsShown()) {
      EXPECT_EQ(Shown(editor, organ + 2), ToWx(test.locus));
    }
    if (test.list >= 0) Change(editor, organ + test.list, test.position);
    EXPECT_TRUE(editor->Apply());
    EXPECT_EQ(GetPlace(host.genome->GetGene(9)), test.stored);
  }
}

TEST(Attachment, PicksNeuronAndVariableInACreatures3Brain) {
  auto genome = MakeGenome(3, 1, {0, 3, 203});
  auto& lobe = dynamic_cast<BrainLobeGene&>(*genome->GetGene(2));
  lobe.lobe_id = "driv";
  lobe.tissue = 3;
  lobe.width = lobe.height = 10;
  EditorHost host(std::move(genome));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(9));
  auto* warning = FindChild<WarningText>(*editor);
  wxWindow* locus = editor->FindWindow(kEmitterOrgan + 2);
  wxWindow* neuron = locus->GetNextSibling();
  EXPECT_FALSE(locus->IsShown());
  EXPECT_EQ(GetChoiceCount(neuron), 64U);
  EXPECT_EQ(GetChoiceStringSelection(neuron), wxS("Neuron 50"));
  wxString text = warning->GetLabelText();
  text.Replace(wxS("\n"), wxS(" "));
  EXPECT_EQ(text,
            wxS("Warning: Tissue 3: driv has 100 neurons. An emitter's locus reaches only neurons 0-63."));
  EXPECT_TRUE(warning->IsShown());
  Change(*neuron, 3);
  EXPECT_TRUE(editor->Apply());
  EXPECT_EQ(GetPlace(host.genome->GetGene(9)), (Place{0, 3, 15}));

  Change(editor, kEmitterOrgan + 1, 4);
  EXPECT_FALSE(warning->IsShown());
  Change(editor, kEmitterOrgan, 1);
  EXPECT_TRUE(locus->IsShown());
  EXPECT_FALSE(neuron->IsShown());
}

// The lists of the old place must not stay.
TEST(Attachment, FollowsAnUndo) {
  EditorHost host(MakeGenome(3, 0, {1, 0, 2}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(9));
  Change(editor, kReceptorOrgan, 2);
  Change(editor, kReceptorOrgan + 2, 1);
  Send(*editor, wxEVT_BUTTON, wxID_OK);
  editor = OpenGeneEditor(host, host.genome->GetGene(9));
  EXPECT_EQ(Shown(editor, kReceptorOrgan + 2), wxS("Repair Rate"));
  host.undo.Undo();
  EXPECT_EQ(Shown(editor, kReceptorOrgan + 2), wxS("become youth"));
  EXPECT_EQ(GetChoiceCount(editor->FindWindow(kReceptorOrgan + 2)), 7U);
}

TEST(Attachment, LinksToTheOrganOrReactionAbove) {
  EditorHost host(GenomeBuilder(3)
                      .AddBlank(1, 0)
                      .AddBlank(3, 0, {.id = 7})
                      .AddBlank(1, 2, {.id = 4})
                      .AddBlank(1, 0)
                      .Build());
  host.genome->captions.SetAnnotation(3, 0, 7, "Heart", "");
  const auto finds = [](const BaseGeneDialog* editor, const char* text) {
    const wxWindow* window = wxWindow::FindWindowByLabel(ToWx(text), editor);
    return window && window->IsShown();
  };
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(3));
  EXPECT_FALSE(finds(editor, "Affects:"));
  Change(editor, kReceptorOrgan, 2);
  EXPECT_TRUE(finds(editor, "Affects:"));
  EXPECT_TRUE(finds(editor, "(#1) Heart"));
  Change(editor, kReceptorOrgan, 3);
  EXPECT_TRUE(finds(editor, "(#2) 0004 Reaction"));

  editor = OpenGeneEditor(host, host.genome->GetGene(0));
  Change(editor, kReceptorOrgan, 2);
  EXPECT_TRUE(finds(editor, "No organ found above this receptor"));
}

TEST(Attachment, StoresTheLowestRateForNone) {
  EditorHost host(GenomeBuilder(3).AddBlank(1, 1).Build());
  host.GeneAt<EmitterGene>(0).rate = 0;
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  EXPECT_EQ(Shown(editor, kEmitterRate), wxS("1"));
  EXPECT_TRUE(editor->Apply());
  EXPECT_EQ(host.GeneAt<EmitterGene>(0).rate, 1);
}

}  // namespace
