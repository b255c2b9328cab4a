#pragma once
#include <memory>

#include "model/core/Genome.h"
#include "ui/dialogs/brain/BrainGeneDialog.h"
#include "ui/dialogs/framework/GeneDialogs.h"

// What the lobe editors of all games share: place and size in the brain.
class BrainLobeDialog : public BrainGeneDialog {
 public:
  using BrainGeneDialog::BrainGeneDialog;

  void RefreshLobeLists() override;

 protected:
  void AddSizeBox(const Place& place);
  void DescribeValues() override;
  void LoadFromGene(const Gene& gene) override;
  // The genome's, or for a new lobe what the genome will be with it.
  const Genome* GetBrain() const;

 private:
  void ImagineNewLobe();

  std::unique_ptr<Genome> m_imagined;
  const EditorField* m_width = nullptr;
  const EditorField* m_height = nullptr;
  wxStaticText* m_neuronCount = nullptr;
};

MakeGeneDialog MakeC1C2LobeDialog, MakeC3LobeDialog;
