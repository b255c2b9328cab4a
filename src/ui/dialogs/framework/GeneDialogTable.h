#pragma once
#include <cstdint>

#include "ui/dialogs/framework/DialogContext.h"

class BaseGeneDialog;

// One line for each of the nineteen kinds of genes.
struct GeneDialogType {
  std::uint8_t type, subtype;
  const char* word;       // "Neuro-Emitter", in titles
  const char* errorName;  // "Neuro Emitter", in "The ... editor could not open this gene."
  const char* batchName;  // "Neuro-Emitter Genes", behind "Edit 5 "
  BaseGeneDialog* (*create)(const GeneDialogType& type, DialogContext context);  // null: no editor
  int fieldColumns = 3;                                                          // of the choice of fields
};

// Null for a kind that no gene class has.
const GeneDialogType* FindGeneDialogType(std::uint8_t type, std::uint8_t subtype);
