#pragma once
#include <wx/radiobut.h>
#include <wx/slider.h>
#include <wx/textctrl.h>

#include <utility>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/BrainDialogManager.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/widgets/ChoiceControls.h"

// Creatures 3 pigment genes with these IDs: green, amount 200.
inline std::unique_ptr<Genome> MakePigments(std::initializer_list<int> ids) {
  GenomeBuilder builder(3);
  for (const int id : ids) builder.Add(2, 6, Hex("01 C8"), {.id = id});
  return builder.Build();
}

// As the user does it: takes an entry of a list, moves a slider, ticks a box, types a number or takes a radio
// button, counted from this one.
inline void Change(wxWindow& control, int position) {
  if (auto* slider = dynamic_cast<wxSlider*>(&control)) {
    slider->SetValue(position);
    Send(*slider, wxEVT_SLIDER, slider->GetId());
  } else if (dynamic_cast<wxCheckBox*>(&control)) {
    Tick(&control, position != 0);
  } else if (auto* text = dynamic_cast<wxTextCtrl*>(&control)) {
    text->SetValue(wxString::Format(wxS("%d"), position));
  } else if (auto* radio = dynamic_cast<wxRadioButton*>(&control)) {
    for (int i = 0; i < position; ++i) radio = dynamic_cast<wxRadioButton*>(radio->GetNextSibling());
    radio->SetValue(true);
    Send(*radio, wxEVT_RADIOBUTTON, radio->GetId());
  } else {
    SetChoiceSelection(&control, position);
    Send(control, wxEVT_CHOICE, control.GetId());
  }
}
inline void Change(const wxWindow& editor, int id, int position) {
  wxWindow* control = editor.FindWindow(id);
  ASSERT_TRUE(control) << "no control " << id;
  Change(*control, position);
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
