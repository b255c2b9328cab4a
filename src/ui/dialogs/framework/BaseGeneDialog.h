#pragma once
#include <wx/dialog.h>

#include <memory>
#include <string_view>

#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/EditorFields.h"
#include "ui/dialogs/framework/GeneEditDialogInterface.h"
#include "ui/dialogs/framework/GeneHeaderUtils.h"

class Command;
class DialogTransaction;
class FieldSelectionPanel;
class wxBoxSizer;
class wxSizer;
class wxStaticBoxSizer;
struct GeneDialogType;

struct SliderLayout {
  wxWindowID sliderId = wxID_ANY;
  wxWindowID textBoxId = wxID_ANY;
  SliderControlUtils::FormatType format = SliderControlUtils::FormatType::Integer;
  int maximum = 255;
  wxString label;  // may be empty
  int labelWidth = 0;
  int sliderWidth = 200;
  int textBoxWidth = 60;
};

// The frame of all gene editors: it finds the gene, shows title, banner, header, notes and help, applies the
// edit as one step of the undo history, follows the genome and closes. An editor builds its controls and
// names the fields that they show; what fits no field it loads and stores itself.
class BaseGeneDialog : public wxDialog, public GeneEditDialogInterface {
 public:
  // Use OpenGeneEditor and its sisters.
  BaseGeneDialog(const GeneDialogType& type, DialogContext context);
  ~BaseGeneDialog() override;
  void Build();  // once, right after the construction

  const DialogContext& GetContext() const { return m_context; }
  // Under which the editor is registered: one, or those of the batch.
  const std::vector<std::uint64_t>& GetGeneIds() const { return m_geneIds; }

  Gene* GetGene() const override;
  void ReloadFromGene() override;
  void RefreshHeader() override;
  void RefreshTitle() override;

  // What OK does: true when the edit was applied and the editor closes.
  bool Apply();

 protected:
  // Makes the controls between header and buttons. `gene` is the one that will be loaded, the first of a
  // batch.
  virtual void BuildControls(const Gene& gene) = 0;
  // Called after the fields were loaded, and whenever they are again.
  virtual void LoadFromGene(const Gene&) {}
  // Called after the fields were stored, with a working copy; the genome's own gene never comes here.
  virtual void SaveToGene(Gene&) {}
  // Tells the user what is wrong and returns false to keep the editor open.
  virtual bool ValidateInput() { return true; }
  // What the editor of one gene changes beside its values: rule notes, update times of other brain genes.
  virtual void SaveToTransaction(DialogTransaction&) {}

  // A titled box below what is there already; its controls are children of GetStaticBox().
  wxStaticBoxSizer* AddBox(const wxString& title);
  // "Body Area:", from the field registry.
  wxString GetLabel(std::string_view fieldKey) const;
  // The control of a field of the registry, which the frame loads, stores, explains and offers for batches.
  wxWindow* AddField(wxWindow* parent, std::string_view fieldKey, wxWindowID id = wxID_ANY);
  // The same as a slider with its text box, for a field of whole numbers or fractions.
  wxSizer* AddSlider(wxWindow* parent, std::string_view fieldKey, const SliderLayout& layout,
                     SliderControlUtils::SliderWithTextBox& row);
  // Controls whose value the editor loads and stores itself; store only what IsFieldSelected accepts.
  void AddControls(std::string_view fieldKey, std::initializer_list<wxWindow*> controls);
  // False for a field that the user did not tick in a batch edit of chosen fields.
  bool IsFieldSelected(std::string_view fieldKey) const;

  EditorFields& GetFields() { return m_fields; }
  int GetGame() const;  // 1, 2 or 3
  // Fits the window to what it shows now.
  void FitToContents();

 private:
  void BuildTop(const Gene& gene);
  void BuildButtons(const Gene& gene);
  void LoadAll(const Gene& gene);
  void SaveAll(Gene& gene);
  bool ApplyToGene();
  bool ApplyToNewGene();
  bool ApplyToBatch();
  bool Submit(std::unique_ptr<Command> command);
  void OnOK();
  void OnClose(wxCloseEvent& event);

  const GeneDialogType& m_type;
  DialogContext m_context;
  std::vector<std::uint64_t> m_geneIds;
  GeneHeaderUtils::GeneHeaderControls m_header;
  EditorFields m_fields;
  FieldSelectionPanel* m_fieldSelection = nullptr;
  wxBoxSizer* m_mainSizer = nullptr;
};
