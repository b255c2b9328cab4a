/*
 * Gives brain editor tests a main window whose Creatures 3 genome they fill with lobes and tracts,
 * and the user's actions on the editors. A test adds genes, opens an editor by position, works its
 * controls through the free functions, and compares the genome as short texts. Controls changed
 * from code mostly send no events, so these functions send the events that a user's action would.
 */
#pragma once
#include <wx/combobox.h>
#include <wx/notebook.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>

#include <string>
#include <vector>

#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "ui/dialogs/EditorControls.h"
#include "ui/dialogs/EditorHost.h"
#include "ui/dialogs/brain/UpdateScheduleBox.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

// A main window with a Creatures 3 brain to edit.
class BrainHost : public EditorHost {
 public:
  BrainHost() : EditorHost(GenomeBuilder(3).Build()) {}

  BrainLobeGene& AddLobe(const char* id, int time, int width = 4, int height = 4) {
    auto& lobe = Add<BrainLobeGene>();
    lobe.lobe_id = id;
    lobe.update_at_time = static_cast<std::uint32_t>(time);
    lobe.width = static_cast<std::uint8_t>(width);
    lobe.height = static_cast<std::uint8_t>(height);
    return lobe;
  }
  BrainTractGene& AddTract(const char* from, const char* to, int time, int lastNeuron = 3) {
    auto& tract = Add<BrainTractGene>();
    tract.src_lobe_id = from;
    tract.dst_lobe_id = to;
    tract.update_at_time = static_cast<std::uint16_t>(time);
    // Both ends get the same last neuron; the lower bounds stay as the factory made them.
    tract.src_upper_bound = tract.dst_upper_bound = static_cast<std::uint16_t>(lastNeuron);
    return tract;
  }

  BaseGeneDialog& Edit(std::size_t position) { return *OpenGeneEditor(*this, genome->GetGene(position)); }

  // "aaaa 1, aaaa->bbbb 0-3 0-3 3" for each lobe and tract.
  std::vector<std::string> Describe() const {
    std::vector<std::string> genes;
    // Genes that are neither lobes nor tracts are left out, and the rest keep the genome's order.
    for (const Gene* gene : genome->GetGenes())
      if (const auto* lobe = As<BrainLobeGene>(gene))
        genes.push_back(lobe->lobe_id + " " + std::to_string(lobe->update_at_time));
      else if (const auto* tract = As<BrainTractGene>(gene))
        genes.push_back(
            tract->src_lobe_id + "->" + tract->dst_lobe_id + " " + std::to_string(tract->src_lower_bound) +
            "-" + std::to_string(tract->src_upper_bound) + " " + std::to_string(tract->dst_lower_bound) +
            "-" + std::to_string(tract->dst_upper_bound) + " " + std::to_string(tract->update_at_time));
    return genes;
  }

 private:
  template <typename GeneClass>
  GeneClass& Add() {
    auto gene = CreateGene(GeneClass::kType, GeneClass::kSubtype);
    // Taken before the move below. The move hands over the pointer and leaves the gene where it
    // is, so the reference stays valid as long as the genome keeps the gene.
    auto& added = dynamic_cast<GeneClass&>(*gene);
    // The count before adding, so genes get the IDs 0, 1, 2 and so on, up to 255.
    added.gene_id = static_cast<std::uint8_t>(genome->GetGeneCount());
    genome->AddGene(std::move(gene));
    return added;
  }
};

// What the user does with lists and buttons.
inline void Pick(wxWindow& editor, int id, int entry) {
  wxWindow* list = editor.FindWindow(id);
  // Dropping down comes first, so that a list filled at that moment has its entries before one is
  // selected.
  Send(*list, wxEVT_COMBOBOX_DROPDOWN, id);
  SetChoiceSelection(list, entry);
  // In wxGTK a combo box is also a wxChoice, so the first cast alone would send it the wrong
  // event.
  Send(*list,
       dynamic_cast<wxChoice*>(list) && !dynamic_cast<wxComboBox*>(list) ? wxEVT_CHOICE : wxEVT_COMBOBOX, id);
  Send(*list, wxEVT_COMBOBOX_CLOSEUP, id);
  Settle();
}
inline std::vector<wxString> GetEntries(wxWindow& editor, int id) {
  wxWindow* list = editor.FindWindow(id);
  Send(*list, wxEVT_COMBOBOX_DROPDOWN, id);
  std::vector<wxString> entries;
  for (unsigned i = 0; i < GetChoiceCount(list); ++i)
    entries.push_back(GetChoiceString(list, static_cast<int>(i)));
  Send(*list, wxEVT_COMBOBOX_CLOSEUP, id);
  Settle();
  return entries;
}
inline void PressRadio(wxWindow& editor, int id) {
  auto& button = dynamic_cast<wxRadioButton&>(*editor.FindWindow(id));
  // SetValue selects the button without telling the editor, which the event then does.
  button.SetValue(true);
  Send(button, wxEVT_RADIOBUTTON, id);
}
inline void ChoosePlace(wxWindow& editor, int placement, int slot) {
  PressRadio(editor, placement);
  Pick(editor, UpdateScheduleBox::kSlot, slot);
}
inline void TypeNote(wxWindow& rulePage, const wxString& text) {
  auto* note = FindChild<wxTextCtrl>(rulePage);
  note->SetValue(text);
  // SetValue leaves the text marked as unmodified; this makes it look typed.
  note->MarkDirty();
}
inline void PressOk(wxWindow& editor) {
  Send(editor, wxEVT_BUTTON, wxID_OK);
  // Lets the closed editor go, so callers shouldn't use it after this.
  Settle();
}
