/*
 * Drives the mutation dialogs over a sample genome with scripted answers, then compares the
 * genome's bytes and its undo history with what they were. Each test queues its Answers first, one
 * for each modal dialog in the order they open, because MutateGenome only comes back once those
 * dialogs have ended. The fixture's copy of the bytes tells an accepted run from a dropped one.
 */
#include "ui/dialogs/tools/MutateGenome.h"

#include <wx/radiobut.h>

#include "support/files.h"
#include "ui/dialogs/EditorHost.h"
#include "ui/widgets/ToWx.h"

namespace {

// These must equal the ids of the preview's buttons: PressInPreview looks a button up by its id
// and dereferences what it finds.
enum Button { kAccept = 6001, kTryAgain };

// The control whose label begins like this.
template <typename Control>
Control& Find(wxWindow& window, const wxString& label) {
  // Searches breadth first. The vector grows inside the loop, so it is walked by index; push_back
  // would invalidate an iterator.
  std::vector<wxWindow*> waiting{&window};
  for (std::size_t i = 0; i < waiting.size(); ++i) {
    auto* control = dynamic_cast<Control*>(waiting[i]);
    if (control && control->GetLabel().StartsWith(label)) return *control;
    for (wxWindow* child : waiting[i]->GetChildren()) waiting.push_back(child);
  }
  throw std::runtime_error("no " + label.utf8_string());
}

Answers::Answer PressInPreview(int button) {
  return Answers::Operate([button](wxDialog& dialog) {
    EXPECT_EQ(dialog.GetTitle(), wxS("Mutation Preview"));
    Send(*dialog.FindWindow(button), wxEVT_BUTTON, button);
  });
}

struct MutateGenomeTest : testing::Test {
  EditorHost host{LoadSampleGenome("sample-c2.gen")};
  // Has to stay below host, as members are initialised in the order of their declaration.
  const Bytes before = host.genome->GetGenomeBytes();
};

TEST_F(MutateGenomeTest, ChangesNothingBeforeARunIsAccepted) {
  {
    // OK starts a run, trying again leads to a second preview, and cancelling that one drops
    // everything.
    Answers answers{Answers::Press(wxID_OK), PressInPreview(kTryAgain), PressInPreview(wxID_CANCEL)};
    MutateGenome(host, {}, false);
  }
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);
  EXPECT_FALSE(host.undo.CanUndo());

  // The caption and the open editor are there to be affected by the accepted run: captions must
  // survive it, while the editor must be closed.
  host.genome->captions.SetAnnotation(2, 1, 0, "caption", "");
  const GeneAnnotationManager captions = host.genome->captions;
  OpenGeneEditor(host, host.genome->GetGene(0));
  Answers answers{Answers::Press(wxID_OK), PressInPreview(kAccept)};
  MutateGenome(host, {}, false);
  EXPECT_NE(host.genome->GetGenomeBytes(), before);
  EXPECT_TRUE(host.dialogs.GetDialogs().empty());
  EXPECT_EQ(host.genome->captions, captions);
  EXPECT_TRUE(host.undo.Undo());
  EXPECT_EQ(host.genome->GetGenomeBytes(), before);
  // Nothing is left after one undo, so a whole run is a single step.
  EXPECT_FALSE(host.undo.CanUndo());
}

TEST_F(MutateGenomeTest, SelectedGenesAreOfferedForTheOpenGenomeOnly) {
  const TempFolder folder;
  host.source.path = folder / "norn.gen";
  WriteBytes(host.source.path, before);
  host.genome->modified = true;
  Answers answers{Answers::Operate([](wxDialog& dialog) {
    auto& selected = Find<wxRadioButton>(dialog, wxS("Selected genes (2 genes)"));
    EXPECT_TRUE(selected.GetValue());
    // The label is found by its first text, but the reference stays with the control while its
    // text changes from 2 genes to 466.
    auto& estimate = Find<wxStaticText>(dialog, wxS("Across 2 mutable genes"));
    auto& saved = Find<wxCheckBox>(dialog, wxS("Start from the saved"));
    Tick(&saved);
    EXPECT_FALSE(selected.IsEnabled());
    EXPECT_TRUE(estimate.GetLabel().StartsWith(wxS("Across 466 mutable genes")));
    EXPECT_TRUE(estimate.GetLabel().EndsWith(wxS("\n(based on the saved file)")));
    Tick(&saved, false);
    EXPECT_TRUE(selected.IsEnabled());
    dialog.EndModal(wxID_CANCEL);
  })};
  MutateGenome(host, {5, 6}, true);
}

TEST_F(MutateGenomeTest, StartsFromTheSavedGenome) {
  const TempFolder folder;
  host.source.path = folder / "norn.gen";
  WriteBytes(host.source.path, before);
  while (host.genome->GetGeneCount() > 10) host.genome->RemoveGene(9);
  // Index 9 was removed until ten genes remained, so these are the first nine and the last. The
  // file still holds the full sample.
  const Bytes edited = host.genome->GetGenomeBytes();
  host.genome->modified = true;
  const auto startFromSaved = Answers::Operate([](wxDialog& dialog) {
    Tick(&Find<wxCheckBox>(dialog, wxS("Start from the saved")));
    dialog.EndModal(wxID_OK);
  });
  {
    Answers answers{startFromSaved, PressInPreview(kAccept)};
    MutateGenome(host, {}, false);
  }
  // Memory held only ten genes, so this many can only come from the file. Undo must still return
  // to the unsaved edits.
  EXPECT_GT(host.genome->GetGeneCount(), 400u);
  host.undo.Undo();
  EXPECT_EQ(host.genome->GetGenomeBytes(), edited);

  // With an unreadable file the second dialog is one to confirm with OK instead of a preview, and
  // the genome stays as edited.
  WriteBytes(host.source.path, ToBytes("no genome"));
  Answers answers{startFromSaved, Answers::Press(wxID_OK)};
  MutateGenome(host, {}, false);
  EXPECT_EQ(host.genome->GetGenomeBytes(), edited);
}

}  // namespace
