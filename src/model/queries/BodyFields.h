#pragma once
#include "model/fields/GeneFieldRegistry.h"

// Whether a field shows a value of the gene's body; the header is told apart from it.
inline bool IsBodyField(const GeneFieldDescriptor& field) {
  return field.listed && field.group != "Header" && field.group != "UI";
}
