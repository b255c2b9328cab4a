/*
 * Shows the counts and any warning of one mutation run and turns the pressed button into a choice.
 * The buttons come from a table, and their handlers write to a local variable that is returned
 * once the modal loop ends. It changes no genome; acting on the choice is up to the caller.
 */
#include "ui/dialogs/tools/MutationPreviewDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/statline.h>
#include <wx/stattext.h>

#include "analysis/mutation/MutationRun.h"
#include "model/core/Genome.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kBorder = 10;

// The order here is the order on screen. Cancel has the standard id, which wxWidgets also triggers
// for the Escape key.
constexpr struct {
  wxWindowID id;
  const wchar_t* label;
  const wchar_t* help;
  MutationChoice choice;
} kButtons[] = {
    {6001, L"Accept", L"Apply these mutations to the genome", MutationChoice::Accept},
    {6002, L"Try Again", L"Discard these and generate new mutations", MutationChoice::TryAgain},
    {wxID_CANCEL, L"Cancel", L"Close the preview and keep the current genome.", MutationChoice::Cancel},
};

// The gene count is cast because %zu expects a size_t, while the count comes as a 64-bit integer.
wxString Summarize(const MutationRunResult& result, std::uint64_t geneCount) {
  if (result.totalMutations < 1)
    return wxS("This run produced no mutations. Try Again runs another simulation with the same settings.");
  return wxString::Format(wxS("Total mutations: %d %s\nGenes affected: %zu of %zu"), result.totalMutations,
                          result.totalMutations == 1 ? wxS("codon") : wxS("codons"),
                          result.affectedGenes.size(), static_cast<std::size_t>(geneCount));
}

}  // namespace

MutationChoice ShowMutationPreview(wxWindow* parent, const MutationRunResult& result,
                                   std::uint64_t geneCount) {
  constexpr int kWrapWidth = 360;
  constexpr int kNotAbove = wxLEFT | wxRIGHT | wxBOTTOM;
  wxDialog dialog(parent, wxID_ANY, wxS("Mutation Preview"));
  const int border = dialog.FromDIP(kBorder);
  auto* main = new wxBoxSizer(wxVERTICAL);

  auto* results = new wxStaticBoxSizer(wxVERTICAL, &dialog, wxS("Mutation Results"));
  // Wraps at a fixed width so that a long warning makes the dialog higher instead of wider. A
  // second text leaves out its top border, as the one above already has a bottom border.
  const auto addText = [&](const wxString& text, int borders) {
    auto* label = new wxStaticText(results->GetStaticBox(), wxID_ANY, text);
    label->Wrap(dialog.FromDIP(kWrapWidth));
    results->Add(label, 0, borders, border);
  };
  addText(Summarize(result, geneCount), wxALL);
  if (!result.warning.empty()) addText(ToWx(result.warning), kNotAbove);
  main->Add(results, 0, wxEXPAND | wxALL, border);

  auto* hint = new wxStaticText(&dialog, wxID_ANY, wxS("Apply the previewed mutations or try another run."));
  hint->SetFont(hint->GetFont().Italic());
  main->Add(hint, 0, kNotAbove, border);
  main->Add(new wxStaticLine(&dialog), 0, wxEXPAND | wxLEFT | wxRIGHT, border);

  // Remains the answer if the dialog is closed without any of the buttons.
  MutationChoice choice = MutationChoice::Cancel;
  // The button that Enter presses: Accept if there is something to apply, otherwise Try Again.
  const MutationChoice first = result.totalMutations > 0 ? MutationChoice::Accept : MutationChoice::TryAgain;
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  for (const auto& entry : kButtons) {
    auto* button = new wxButton(&dialog, entry.id, entry.label);
    button->SetToolTip(entry.help);
    // Capturing the locals by reference works because ShowModal returns before they go out of
    // scope. The choice is copied for each button.
    button->Bind(wxEVT_BUTTON, [&dialog, &choice, chosen = entry.choice](wxCommandEvent&) {
      choice = chosen;
      dialog.EndModal(chosen == MutationChoice::Cancel ? wxID_CANCEL : wxID_OK);
    });
    // Iterating by reference makes this address test true for the first button, which needs no gap
    // before it.
    row->Add(button, 0, wxLEFT, &entry == kButtons ? 0 : dialog.FromDIP(5));
    if (entry.choice != first) continue;
    button->SetDefault();
    button->SetFocus();
  }
  main->Add(row, 0, wxALIGN_RIGHT | wxALL, border);
  dialog.SetSizerAndFit(main);
  CentreDialog(dialog);
  dialog.ShowModal();
  return choice;
}
