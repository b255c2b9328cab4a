#pragma once
#include <wx/dialog.h>
#include <wx/stattext.h>

#include <array>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "notes/SVRuleNotesManager.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/EditorFields.h"
#include "ui/dialogs/framework/FieldSelectionPanel.h"
#include "ui/dialogs/framework/GeneEditDialogInterface.h"
#include "ui/dialogs/framework/GeneHeaderUtils.h"

class Command;
class GeneDialogManager;
class wxSizer;
class wxStaticBoxSizer;
struct GeneDialogType;

// An edit of lobes or tracts before it goes into the genome as one step. All genes may be changed.
struct BrainEdit {
  std::vector<Gene*> edited;                         // the one gene, the new gene or those of a batch
  std::vector<Gene*> genes;                          // all genes of the genome in order, these among them
  std::array<SVNoteStruct, 2>* ruleNotes = nullptr;  // of the one gene: init rule and update rule
};

// How the fields that a batch can change differ from the registry's list.
struct BatchFields {
  std::vector<FieldChoice> extra;     // such as one entry for a lobe and its neuron
  std::vector<std::string> excluded;  // which the editor can't change for many genes, or not alone
};

struct SliderLayout {
  wxWindowID sliderId = wxID_ANY;
  wxWindowID textBoxId = wxID_ANY;
  SliderControlUtils::FormatType format = SliderControlUtils::FormatType::Integer;
  int minimum = 0;
  int maximum = 255;
  wxString label{};  // may be empty
  int labelWidth = 0;
  SliderControlUtils::LabelPosition labelPosition = SliderControlUtils::LabelPosition::Left;
  int sliderWidth = 200;
  int textBoxWidth = 60;
  long style = wxSL_HORIZONTAL;
};

// The frame of all gene editors: it finds the gene, shows title, banner, header, notes and help, applies the
// edit as one step of the undo history, follows the genome and closes. An editor makes its controls and says
// which fields they show; what is no field of the registry it loads and stores itself.
class BaseGeneDialog : public wxDialog, public GeneEditDialogInterface {
 public:
  // Made by OpenGeneEditor and its sisters only.
  BaseGeneDialog(const GeneDialogType& type, DialogContext context);
  ~BaseGeneDialog() override;
  void Build();  // once, right after the construction

  const DialogContext& GetContext() const { return m_context; }
  // Under which the editor is registered: one, or those of the batch.
  std::vector<std::uint64_t> GetGeneIds() const;
  void SetRegistry(GeneDialogManager* registry) { m_registry = registry; }

  Gene* GetGene() const override;
  void ReloadFromGene() override;
  void RefreshHeader() override;
  void RefreshTitle() override;
  bool Destroy() override;
  void BringToFront();  // with what was typed

  // What OK does. False when the editor stays open, because the user has something to correct or the genome
  // refused the edit.
  bool Apply();

 protected:
  // From top to bottom into GetSizer(), by AddBox and otherwise. `gene` is the one that is loaded afterwards;
  // of a batch the first.
  virtual void BuildControls(const Gene& gene) = 0;
  virtual BatchFields GetBatchFields() const { return {}; }
  // After the fields were loaded, at the start and again when the gene was changed elsewhere.
  virtual void LoadFromGene(const Gene&) {}
  // After the fields were stored. This is a working copy, never the genome's own gene, and may be one that is
  // only made to see what would change.
  virtual void SaveToGene(Gene&) const {}
  // Tells the user what is wrong and returns false to keep the editor open. Rows of AddSlider are checked.
  virtual bool ValidateInput() { return true; }
  // Last of all, for editors of brain genes: what changes with them in the rest of the brain.
  virtual void SaveToBrain(const BrainEdit&) const {}

  // A titled box below the others. Its controls are children of GetStaticBox().
  wxStaticBoxSizer* AddBox(const wxString& title);
  // "Body Area:", as the registry calls the field.
  wxString GetLabel(std::string_view fieldKey) const;
  wxStaticText* AddLabel(wxWindow* parent, std::string_view fieldKey, int minWidth = 0, long style = 0) const;
  bool HasField(std::string_view fieldKey) const;  // in this game
  static void WidenTo(wxWindow& control, int minWidth);
  // The control of a field, which the frame loads, stores, explains and offers for batches.
  wxWindow* AddField(wxWindow* parent, std::string_view fieldKey, wxWindowID id = wxID_ANY);
  // The same for a control that the editor makes, such as a list with names of its own.
  void BindField(std::string_view fieldKey, wxWindow* control);
  // The same as a slider with its text box.
  wxSizer* AddSlider(wxWindow* parent, std::string_view fieldKey, const SliderLayout& layout,
                     SliderControlUtils::SliderWithTextBox& row);
  static wxSizer* CreateSlider(wxWindow* parent, const SliderLayout& layout,
                               SliderControlUtils::SliderWithTextBox& row);
  // "Rotation must be between 0 and 255"
  bool CheckNumber(const wxString& name, const SliderControlUtils::SliderWithTextBox& row);
  // Controls whose value the editor itself loads and stores; it stores only what IsFieldSelected accepts.
  void AddControls(std::string_view fieldKey, std::initializer_list<wxWindow*> controls);

  // False for a field that the user left out of a batch edit.
  bool IsFieldSelected(std::string_view fieldKey) const;
  // Whether the user ticks the fields to change; their controls are then enabled by the frame alone.
  bool HasFieldSelection() const { return m_fieldSelection != nullptr; }
  int GetGame() const;  // 1, 2 or 3
  void FitToContents();

 private:
  void BuildTop(const Gene& gene);
  void BuildButtons(const Gene& gene);
  void LoadAll(const Gene& gene);
  void SaveAll(Gene& gene) const;
  bool IsBrainEditor() const;
  bool ApplyToGene();
  bool ApplyToNewGene();
  bool ApplyToBatch();
  bool Submit(std::unique_ptr<Command> command);

  const GeneDialogType& m_type;
  DialogContext m_context;
  GeneDialogManager* m_registry = nullptr;
  GeneHeaderUtils::GeneHeaderControls m_header;
  EditorFields m_fields;
  std::vector<std::pair<wxString, SliderControlUtils::SliderWithTextBox>> m_sliders;  // by label
  FieldSelectionPanel* m_fieldSelection = nullptr;
  bool m_applying = false;
};
