/*
 * Declares a gene editor that builds its controls, loads a gene into them and keeps a pointer to
 * one static text.
 */
#pragma once
#include "ui/dialogs/framework/BaseGeneDialog.h"

class AppearanceDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene& gene) override;
  void LoadFromGene(const Gene& gene) override;
  void AddRow(wxSizer* row, wxWindow* parent, const char* key, int id, int labelWidth, int controlWidth);
  void ShowNote(int variety);

  wxStaticText* m_extendedPartsNote = nullptr;
};
