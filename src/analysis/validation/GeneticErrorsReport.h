#pragma once
#include <string>
#include <vector>

#include "model/core/GeneticError.h"

class Genome;

struct GeneWithErrors {
  const GeneErrorEntry* entry;
  int position;       // where the gene stands now; -1 when it is gone
  std::string label;  // "#12 - Creature (Facial Expression)"
};

// The genes of the genome's error log, by their present position.
std::vector<GeneWithErrors> ListGenesWithErrors(const Genome& genome);

// "3 genetic errors for Creatures Adventures"
std::string BuildGeneticErrorsSummary(const Genome& genome);

// What the list says about an error: its own explanation, or one that fits the field.
std::string DescribeGeneticError(const GeneticError& error);

// The accepted characters, or "1-16".
std::string FormatValidRange(const GeneticError& error);

// The text file: the summary, then every gene with a line for each of its errors.
std::string BuildGeneticErrorsReport(const Genome& genome);
