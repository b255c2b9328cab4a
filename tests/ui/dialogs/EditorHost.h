#pragma once
#include <utility>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/BrainDialogManager.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/dialogs/framework/GeneEditors.h"

// Creatures 3 pigment genes with these IDs: green, amount 200.
inline std::unique_ptr<Genome> MakePigments(std::initializer_list<int> ids) {
  GenomeBuilder builder(3);
  for (const int id : ids) builder.Add(2, 6, Hex("01 C8"), {.id = id});
  return builder.Build();
}

// A main window as gene editors need it: they are registered, and hear of changes.
class EditorHost : public FakeHost {
 public:
  explicit EditorHost(std::unique_ptr<Genome> openGenome) : FakeHost(std::move(openGenome)) {
    geneDialogs = &dialogs;
    brainDialogs = &brain;
    dialogCache = &cache;
    dialogs.SetGenome(genome.get());
    cache.Initialize(genome.get(), &dialogs);
    Show();
    EXPECT_TRUE(WaitFor([this] { return IsActive(); }));  // editors open beside a window that is there
  }

  GeneDialogManager dialogs{*this};
  BrainDialogManager brain{dialogs};
  DialogCacheManager cache;

  DialogContext MakeContext() {
    DialogContext context;
    context.mainWindow = this;
    context.expectedGenomeId = genome->GetGenomeId();
    return context;
  }

  template <typename GeneClass>
  GeneClass& GeneAt(std::size_t position) {
    return dynamic_cast<GeneClass&>(*genome->GetGene(position));
  }
};
