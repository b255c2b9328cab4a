/*
 * Checks the dialog that edits the headers of several genes at once, opened by EditGeneHeaders()
 * for chosen positions and by ResetAllHeaders() for the whole genome. A script ticks the box of a
 * field, which enables the control for its new value, sets that value and applies. The results are
 * then read from the genome and the undo history of the FakeHost.
 */
#include "ui/dialogs/tools/BulkHeaderEditDialog.h"

#include <wx/radiobut.h>
#include <wx/textctrl.h>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"

namespace {

// These have to equal the dialog's control ids, which run from 6001 to 6010, so the order matters.
enum Box { kSwitchOn = 6001, kDup, kMut, kCut, kDegree, kSex, kCarry, kVariant, kApply, kCancel };

std::unique_ptr<Genome> MakeThreeGenes(int game) {
  return GenomeBuilder(game).AddBlank(2, 1).AddBlank(2, 6, {.flags = 8}).AddBlank(2, 6, {.flags = 8}).Build();
}

// The enabled control of the new values with this label, or of this class.
template <typename Control>
Control& FindEnabled(wxWindow& window, const wxString& label = wxString()) {
  std::vector<Control*> found;
  // std::function gives the lambda a name by which it can call itself.
  const std::function<void(wxWindow&)> search = [&](wxWindow& parent) {
    for (wxWindow* child : parent.GetChildren()) {
      auto* control = dynamic_cast<Control*>(child);
      if (control && control->IsEnabled() && (label.empty() || control->GetLabel() == label))
        found.push_back(control);
      search(*child);
    }
  };
  search(window);
  EXPECT_EQ(found.size(), 1u);
  return *found.at(0);
}

}  // namespace

TEST(BulkHeaderEditDialog, SetsTickedFieldsInOneStep) {
  FakeHost host(MakeThreeGenes(3));
  Answers answers{Answers::Operate([](wxDialog& dialog) {
    EXPECT_EQ(dialog.GetTitle(), wxS("Edit Headers (2 genes selected)"));
    wxWindow& apply = *dialog.FindWindow(kApply);
    EXPECT_EQ(apply.GetLabel(), wxS("Apply to 2 genes"));
    // Nothing is ticked yet, so there is nothing to apply.
    EXPECT_FALSE(apply.IsEnabled());
    Tick(dialog.FindWindow(kSex));
    Tick(dialog.FindWindow(kDegree));
    FindEnabled<wxRadioButton>(dialog, wxS("F")).SetValue(true);
    FindEnabled<wxTextCtrl>(dialog).SetValue(wxS("12"));
    EXPECT_TRUE(apply.IsEnabled());
    Send(apply, wxEVT_BUTTON, kApply);
  })};
  EditGeneHeaders(host, {1, 2});
  const auto expectGene = [&](std::size_t position, int flags, int degree) {
    EXPECT_EQ(host.genome->GetGene(position)->mutability, flags) << position;
    EXPECT_EQ(host.genome->GetGene(position)->mutability_degree, degree) << position;
  };
  expectGene(0, 7, 128);
  // F turns the flags from 8 into 16: the old value of the sex field is replaced, not added to.
  expectGene(1, 16, 12);
  expectGene(2, 16, 12);
  EXPECT_TRUE(host.undo.Undo());
  expectGene(1, 8, 128);
  // No second step is left, so both genes and both fields were one edit.
  EXPECT_FALSE(host.undo.CanUndo());
}

TEST(BulkHeaderEditDialog, RefusesNumbersThatNoGeneCanHold) {
  FakeHost host(MakeThreeGenes(3));
  const struct {
    int box;
    const wchar_t* text;
    bool isAccepted;
  } cases[] = {{kDegree, L"256", false}, {kDegree, L"-1", false}, {kDegree, L"2a", false},
               {kDegree, L"", false},    {kDegree, L"0", true},   {kDegree, L"255", true},
               {kVariant, L"9", false},  {kVariant, L"8", true}};
  for (const auto& [box, text, isAccepted] : cases) {
    Answers answers{Answers::Operate([&](wxDialog& dialog) {
      Tick(dialog.FindWindow(box));
      FindEnabled<wxTextCtrl>(dialog).SetValue(text);
      if (!isAccepted) {
        // Takes the message about the bad number. The dialog stays open, so the script goes on: it
        // unticks the bad field and ticks another, since Apply needs something to change.
        Answers refusal{Answers::Press(wxID_OK)};
        Send(dialog, wxEVT_BUTTON, kApply);
        Tick(dialog.FindWindow(box), false);  // then any text will do
        Tick(dialog.FindWindow(kCut));
      }
      Send(dialog, wxEVT_BUTTON, kApply);
    })};
    EditGeneHeaders(host, {1});
    // Accepted and refused rows both end in one edit; undoing it gives the next row the original
    // genes.
    EXPECT_TRUE(host.undo.Undo()) << text;
  }
}

TEST(BulkHeaderEditDialog, OffersWhatTheGameHas) {
  const struct {
    int game;
    bool degree, carry, variant;
  } cases[] = {{1, false, false, false}, {2, true, true, false}, {3, true, true, true}};
  for (const auto& [game, degree, carry, variant] : cases) {
    FakeHost host(MakeThreeGenes(game));
    Answers answers{Answers::Operate([&](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), wxS("Reset All Headers (3 genes)"));
      // The degree control exists for all three games and is disabled in game 1; carry and variant
      // are not created where a game lacks them.
      EXPECT_EQ(dialog.FindWindow(kDegree)->IsEnabled(), degree) << game;
      EXPECT_EQ(dialog.FindWindow(kCarry) != nullptr, carry) << game;
      EXPECT_EQ(dialog.FindWindow(kVariant) != nullptr, variant) << game;
      Send(dialog, wxEVT_BUTTON, kCancel);
    })};
    ResetAllHeaders(host);
    EXPECT_FALSE(host.undo.CanUndo());
  }
}

TEST(BulkHeaderEditDialog, AsksForAGenome) {
  FakeHost host(MakeThreeGenes(3));
  host.genome.reset();
  Answers answers{[](wxDialog& dialog) {
    EXPECT_EQ(dialog.GetTitle(), wxS("No Genome"));
    return wxID_OK;
  }};
  ResetAllHeaders(host);
}
