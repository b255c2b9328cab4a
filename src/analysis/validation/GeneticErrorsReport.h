#pragma once
#include <string>

#include "model/core/GeneticError.h"

class Genome;

// "3 genetic errors for Creatures Adventures"
std::string BuildGeneticErrorsSummary(const Genome& genome);

// What the list says about an error: its own explanation, or one that fits the field.
std::string DescribeGeneticError(const GeneticError& error);

// The accepted characters, or "1-16".
std::string FormatValidRange(const GeneticError& error);

// The text file: the summary, then every gene with a line for each of its errors.
std::string BuildGeneticErrorsReport(const Genome& genome);
