#pragma once
#include <wx/dialog.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include <array>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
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

// Where controls go: into a titled box, or into the sizer of a page.
struct Place {
  Place(wxStaticBoxSizer* box);
  Place(wxWindow* page, wxSizer* rows) : parent(page), sizer(rows) {}

  wxWindow* parent;
  wxSizer* sizer;
};

// The frame of all gene editors: it finds the gene, shows title, banner, header, notes and help, loads the
// fields, checks and stores them as one step of the undo history, follows the genome and closes.
//
// How to write an editor
//
// Derive a class in a .cpp file of its own (the neighbours in creature/ and biochemistry/ show how), with a
// function MakeXDialog that GeneDialogs.h declares and the line of its genes in GeneDialogTable.cpp names.
// From then on the tests open it for genes of every game. Usually BuildControls is the only override:
//
//   void BuildControls(const Gene&) override {
//     wxStaticBoxSizer* box = AddBox(wxS("Chemical Information"));
//     AddRow(box, "chemical", {.id = kChemical, .labelWidth = 90});
//     AddRow(box, "gain", {.id = kGain, .textId = kGainText, .labelWidth = 90, .width = 250});
//   }
//
// A row is one field of the registry: its label, control, help, loading, storing, and its part in batches.
// What the user did not touch keeps every byte. FieldOptions (EditorField.h) says how a row may differ:
//   - a list that begins with "None", a rate stored upside down: toPosition and toValue;
//   - a list with names of its own: items. The frame fills it again when names or lobes have changed;
//   - neurons that depend on a lobe: follows; what stands together in a gene (lobe and neuron) is one group;
//   - controls that make sense only sometimes: enabledIf, shownIf;
//   - a number that is no field of the registry, or a part of one: value;
//   - a batch with ticked fields that starts with neutral values: neutral.
// AddRow gives the field back. Keep the pointer to ask for its value, say in DescribeValues, which is the
// place for texts and warnings that depend on what is chosen.
//
// An editor never touches a gene of the genome: it writes into the copies that SaveToGene and SaveToBrain
// get.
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
  void RefreshChoiceLists() override;
  bool Destroy() override;
  void BringToFront();  // with what was typed

  // Whether OK would change anything that the user typed or chose here.
  bool HasInput() const;

  // What OK does. False when the editor stays open, because the user has something to correct or the genome
  // refused the edit.
  bool Apply();

 protected:
  // From top to bottom into GetSizer(), by AddBox and otherwise. `gene` is the one that is loaded afterwards;
  // of a batch the first.
  virtual void BuildControls(const Gene& gene) = 0;
  // After loading, and after each change by the user, also while he types.
  virtual void DescribeValues() {}
  virtual BatchFields GetBatchFields() const { return {}; }
  // For what rows can't do. After the fields were loaded, at the start and again when the gene was changed
  // elsewhere. Rows then load only what has changed in the gene.
  virtual void LoadFromGene(const Gene&) {}
  // After the fields were stored. This is a working copy, never the genome's own gene, and may be one that is
  // only made to see what would change.
  virtual void SaveToGene(Gene&) const {}
  // Tells the user what is wrong and returns false to keep the editor open. Numbers of rows were checked.
  virtual bool ValidateInput() { return true; }
  // Last of all, for editors of brain genes: what changes with them in the rest of the brain.
  virtual void SaveToBrain(const BrainEdit&) const {}
  // Whether the user changed what neither a row nor SaveToGene puts into the gene, such as its place in an
  // order.
  virtual bool HasOtherInput() const { return false; }
  // Notes that the user has written here and only OK saves. A closing editor asks before they are lost.
  virtual bool HasUnsavedNotes() const { return m_context.pendingNotes != m_loadedNotes; }
  // After the edit has become a step of the undo history.
  virtual void OnApplied() {}

  // An editor with a notebook calls AddPageTop for each page; the frame then puts nothing above everything.
  virtual bool HasPages() const { return false; }
  // The header on the first page, and in a batch the banner and the choice of these fields on every page. High
  // pages can do without the banner.
  void AddPageTop(const Place& page, const std::vector<std::string>& fieldKeys, int columns = 3,
                  bool hasBanner = true);

  // A titled box below the others.
  wxStaticBoxSizer* AddBox(const wxString& title);
  // Two boxes of one width beside each other.
  std::array<wxStaticBoxSizer*, 2> AddBoxPair(const wxString& left, const wxString& right);
  // Two columns, for rows whose labels stand beside each other.
  static Place AddGrid(const Place& place);
  // A field with its label: a row of its own in a vertical sizer, two cells in a grid, and one after the
  // other in a horizontal sizer. The field lives as long as the editor.
  EditorField& AddRow(const Place& place, std::string_view fieldKey, FieldOptions options = {});
  // The same for a control that the editor makes and places, such as one with a list of its own kind.
  EditorField& BindField(std::string_view fieldKey, wxWindow* control, FieldOptions options = {});
  // Controls that the editor itself loads and stores: the frame explains them and enables them when their
  // group is ticked in a batch.
  void AddControls(std::string_view group, std::initializer_list<wxWindow*> controls);

  // "Body Area:", as the registry calls the field.
  wxString GetLabel(std::string_view fieldKey) const;
  bool HasField(std::string_view fieldKey) const;  // in this game

  // False for a field that the user left out of a batch edit.
  bool IsFieldSelected(std::string_view fieldKey) const;
  // Whether the user ticks the fields to change; their controls are then enabled by the frame alone.
  bool HasFieldSelection() const { return m_context.IsBatch() && m_context.selectFields; }
  int GetGame() const;  // 1, 2 or 3
  // Where the gene stands, or where a new one will.
  std::size_t GetGenePosition() const;
  virtual void FitToContents();
  void LockHeader();  // all but the caption

 private:
  EditorField& MakeField(std::string_view fieldKey, FieldOptions options);
  void ExplainField(const EditorField& field, std::string_view fieldKey) const;
  void OnValuesChanged();
  FieldSelectionPanel* AddTop(const Place& place, int columns, bool hasBanner = true);
  void BuildButtons(const Gene& gene);
  void FocusFirstControl();
  void LoadAll(const Gene& gene);
  void FinishLoading(const Gene& gene);
  void SaveAll(Gene& gene) const;
  bool IsBrainEditor() const;
  bool ConfirmLosingNotes();
  bool CheckNumbers();
  bool CheckMarkers(const Gene& edited, const Gene& before);
  bool ApplyToGene();
  bool ApplyToNewGene();
  bool ApplyToBatch();
  bool Submit(std::unique_ptr<Command> command);

  const GeneDialogType& m_type;
  DialogContext m_context;
  GeneDialogManager* m_registry = nullptr;
  GeneHeaderUtils::GeneHeaderControls m_header;
  EditorFields m_fields{[this] { return GetGene(); }, [this] { OnValuesChanged(); }};
  std::vector<FieldSelectionPanel*> m_fieldSelections;  // one, or one for each page
  std::unique_ptr<Gene> m_loaded;                       // the gene as it was loaded last
  std::optional<std::string> m_loadedNotes;
  bool m_applying = false;
};
