#pragma once
#include <cstdint>

#include "ui/dialogs/framework/GeneDialogs.h"

// One line of the table for each of the nineteen kinds of genes.
struct GeneDialogType {
  std::uint8_t type, subtype;
  const char* word;                  // stands in titles where nothing else is known
  const char* batchName;             // behind "Edit 5 "
  MakeGeneDialog* create = nullptr;  // null: no editor
  int fieldColumns = 3;              // in the choice of fields for a batch
  bool showsOrgan = false;           // in the header
};

// Null for a kind that no gene class has.
const GeneDialogType* FindGeneDialogType(std::uint8_t type, std::uint8_t subtype);
