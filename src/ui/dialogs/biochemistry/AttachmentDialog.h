#pragma once
#include "model/vocabulary/LocusNames.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"

class WarningText;

// What the editors of receptors and emitters share: the box with the place in the creature. Organ, tissue and
// locus depend on each other and on the game; a Creatures 3 brain has a neuron and one of its variables in
// place of the locus. A link shows which organ or reaction the gene belongs to.
class AttachmentDialog : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

  void RefreshTitle() override;

 protected:
  struct Texts {
    const wchar_t* title;
    int firstId;  // of the organ list, followed by tissue and locus; neuron and variable have 20 and 21 more
    int organs;   // that the game knows
    int lastOrgan;  // that a gene can hold
    const wchar_t* warning;
    const wchar_t *noOrgan, *noReaction;  // above the gene
  };
  void AddAttachmentBox(const Texts& texts);
  static FieldChoice GetLocationChoice() { return {"location", wxS("Location (Organ, Tissue, Locus)")}; }

  void DescribeValues() override;

 private:
  int GetOrgan() const { return m_organ->GetValue(); }
  bool PicksNeuron() const;  // and a variable, not a locus
  int NormalizeTissue(int tissue) const;
  LocusPlace GetPlace() const;

  void AddLocusRow(wxStaticBoxSizer* box);
  void AddAffectsRow(wxStaticBoxSizer* box);
  wxArrayString GetTissues() const;
  wxArrayString GetLoci() const;
  wxArrayString GetNeurons() const;

  wxString DescribeLargeLobe() const;
  void ExplainPlace() const;
  const Gene* FindAffectedGene(const Genome* genome, std::int64_t position) const;
  bool ShowAffected();

  Texts m_texts{};
  EditorField *m_organ = nullptr, *m_tissue = nullptr, *m_locus = nullptr, *m_neuron = nullptr,
              *m_variable = nullptr;
  wxWindow* m_affects = nullptr;        // the caption; null in a batch
  wxControl* m_affectedGene = nullptr;  // a link
  wxControl* m_nothingFound = nullptr;  // stands in its place
  WarningText* m_warning = nullptr;
};
