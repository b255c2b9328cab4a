#pragma once
#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/string.h>
#include <wx/textctrl.h>

#include <array>
#include <cstdint>

#include "ui/dialogs/framework/ChoiceValueMap.h"

class Gene;
class wxSizer;
struct DialogContext;

// The box at the top of every gene editor: caption, switch-on time, flags and what else the game's genes have
// in their header.
namespace GeneHeaderUtils {

struct GeneHeaderControls {
  wxTextCtrl* captionText = nullptr;
  wxWindow* switchOnChoice = nullptr;
  wxCheckBox* dupCheck = nullptr;
  wxCheckBox* mutCheck = nullptr;
  wxTextCtrl* degreeText = nullptr;  // not in Creatures 1
  wxCheckBox* cutCheck = nullptr;
  wxRadioButton* bothRadio = nullptr;
  wxRadioButton* maleRadio = nullptr;
  wxRadioButton* femaleRadio = nullptr;
  wxCheckBox* carryCheck = nullptr;   // not in Creatures 1
  wxTextCtrl* variantText = nullptr;  // Creatures 3 only
  wxControl* organLink = nullptr;     // where the editor wants it
  ChoiceValueMap switchOn;            // of switchOnChoice
  wxString loadedCaption;
  wxString shownCaption;  // what the control makes of it: some characters end its text
  std::array<std::uint8_t, 4> loadedHeader{};
};

wxSizer* CreateGeneHeader(wxWindow* parent, GeneHeaderControls& controls, const Gene* gene, bool withOrgan);
void LoadHeaderFromGene(const Gene& gene, GeneHeaderControls& controls, const wxString& organText);
void ApplyHeaderToGene(Gene& gene, const GeneHeaderControls& controls);
void LockHeader(const GeneHeaderControls& controls);  // only the caption can be changed then

// The caption box starts with the stored caption, or with that of the new gene.
void LoadCaption(GeneHeaderControls& controls, const DialogContext& context);

// After a change elsewhere: loads header and caption where they differ from what was loaded, so that nothing
// typed is lost without need.
void FollowHeader(const Gene& gene, GeneHeaderControls& controls, const DialogContext& context);

// A click on the organ opens its editor. The context must live as long as the controls.
void BindOrganClickHandler(GeneHeaderControls& controls, const DialogContext& context);

}  // namespace GeneHeaderUtils
