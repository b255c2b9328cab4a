/*
 * Checks that applying a gene editor can change other genes along with the edited ones as a single
 * undoable step. LobeEditor is the dialog under test: its SaveToBrain pushes each lobe and the
 * receptor back one place, then puts the edited lobes first. Each case fills a DialogContext
 * through its function pointer, applies the editor, compares order, step name and change count,
 * then undoes it and expects the former order without the note.
 */
#include "EditorHost.h"
#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/ReceptorGene.h"
#include "ui/dialogs/framework/GeneDialogTable.h"

namespace {

std::uint32_t GetPlace(const Gene& gene) {
  const auto* lobe = dynamic_cast<const BrainLobeGene*>(&gene);
  return lobe ? lobe->update_at_time : dynamic_cast<const ReceptorGene&>(gene).tissue;
}

// Puts its lobes at the start of the update order and moves the others back, and a receptor's tissue with
// them.
class LobeEditor final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {}
  void SaveToBrain(const BrainEdit& edit) const override {
    // The edited lobes get their 1 after this loop, so it holds even if they are in edit.genes
    // too. Editing the middle one of 1, 2, 3 moves the others to 2 and 4 and leaves it at 1.
    for (Gene* gene : edit.genes)
      if (auto* lobe = dynamic_cast<BrainLobeGene*>(gene))
        ++lobe->update_at_time;
      else
        ++dynamic_cast<ReceptorGene&>(*gene).tissue;
    for (Gene* gene : edit.edited) dynamic_cast<BrainLobeGene&>(*gene).update_at_time = 1;
    if (edit.ruleNotes) (*edit.ruleNotes)[1].generalNote = "why";
  }
};
constexpr GeneDialogType kLobes{0, 0, "Brain Lobe", "Brain Lobe Genes", nullptr};

struct BrainCase {
  const char* step;
  std::vector<std::uint32_t> order;
  void (*fill)(DialogContext&, const Genome&);
  int notedLobe;  // ID of the lobe that gets a note on its rule, -1 for none
};

void EditOne(DialogContext& context, const Genome& genome) {
  context.geneId = genome.GetGene(1)->uniqueId;
}
void EditNew(DialogContext& context, const Genome&) {
  context.pendingGene = CreateGene(0, 0);
  // The lobes built by the test have IDs 0 to 2, so a note found under 9 can only belong to the
  // inserted gene.
  context.pendingGene->gene_id = 9;
  context.insertIndex = 0;
}
void EditTwo(DialogContext& context, const Genome& genome) {
  context.batchGeneIds = {genome.GetGene(0)->uniqueId, genome.GetGene(2)->uniqueId};
}

std::vector<std::uint32_t> GetOrder(const Genome& genome) {
  std::vector<std::uint32_t> order;
  for (const Gene* gene : genome.GetGenes()) order.push_back(GetPlace(*gene));
  return order;
}

TEST(BrainEditing, ChangesTheRestOfTheBrainInTheSameStep) {
  const BrainCase cases[] = {{"Edit Brain Lobe Gene", {2, 1, 4, 10}, EditOne, 1},
                             {"Insert Gene", {1, 2, 3, 4, 10}, EditNew, 9},
                             {"Edit 2 Brain Lobe Genes", {1, 3, 1, 10}, EditTwo, -1}};
  for (const BrainCase& test : cases) {
    SCOPED_TRACE(test.step);
    EditorHost host(GenomeBuilder(3).Build());
    for (int i = 0; i < 3; ++i) {
      auto gene = CreateGene(0, 0);
      gene->gene_id = static_cast<std::uint8_t>(i);
      dynamic_cast<BrainLobeGene&>(*gene).update_at_time = static_cast<std::uint32_t>(i + 1);
      host.genome->AddGene(std::move(gene));
    }
    auto receptor = CreateGene(1, 0);
    dynamic_cast<ReceptorGene&>(*receptor).tissue = 9;
    host.genome->AddGene(std::move(receptor));
    DialogContext context = host.MakeContext();
    test.fill(context, *host.genome);
    auto* editor = new LobeEditor(kLobes, std::move(context));
    editor->Build();
    // Counting starts again here, so that setting up the genome and the dialog can't add to what
    // Apply reports.
    host.changes = 0;
    ASSERT_TRUE(editor->Apply());
    EXPECT_EQ(GetOrder(*host.genome), test.order);
    EXPECT_EQ(host.undo.GetUndoName(), test.step);
    EXPECT_EQ(host.changes, 1);
    EXPECT_EQ(host.wentTo.size(), test.fill == EditNew ? 1U : 0U);
    const SVRuleNotesManager& notes = host.genome->ruleNotes;
    EXPECT_EQ(notes.FindNotes(0, 0, test.notedLobe, 1) != nullptr, test.notedLobe >= 0);
    host.undo.Undo();
    EXPECT_EQ(GetOrder(*host.genome), (std::vector<std::uint32_t>{1, 2, 3, 9}));
    // A single Undo has to use up the whole history, which proves that order, new gene and note
    // went in together.
    EXPECT_FALSE(host.undo.CanUndo());
    EXPECT_FALSE(notes.FindNotes(0, 0, test.notedLobe, 1));
  }
}

}  // namespace
