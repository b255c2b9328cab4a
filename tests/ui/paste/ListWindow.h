#pragma once
#include <memory>
#include <string>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "ui/editor/GeneEditorPanel.h"

// A main window with nothing but the gene list.
class ListWindow : public FakeHost {
 public:
  explicit ListWindow(std::unique_ptr<Genome> openGenome)
      : FakeHost(std::move(openGenome)), panel(new GeneEditorPanel(this)) {
    panel->SetGenome(genome.get());
  }
  ~ListWindow() override { panel->SetGenome(nullptr); }

  void SelectGenes(const std::vector<std::size_t>& positions, Scroll scroll) override {
    panel->SelectGenes(positions, scroll);
  }

  // The captions of all genes, one behind the other.
  std::string GetOrder() const {
    std::string order;
    for (const Gene* gene : genome->GetGenes()) order += genome->GetGeneCaption(*gene);
    return order;
  }

  GeneEditorPanel* const panel;
};

// A pigment gene of Creatures 3 for each letter, which is its caption; IDs count from 1.
inline std::unique_ptr<Genome> MakeLetters(std::string_view letters) {
  GenomeBuilder builder(3);
  for (std::size_t i = 1; i <= letters.size(); ++i) builder.AddBlank(2, 6, {.id = static_cast<int>(i)});
  auto genome = builder.Build();
  for (unsigned i = 0; i < letters.size(); ++i)
    genome->captions.SetAnnotation(2, 6, i + 1, std::string(1, letters[i]), "");
  return genome;
}
