#pragma once
#include <string>
#include <vector>

#include "analysis/validation/ValidationIssue.h"

class Genome;

// Looks at a genome as the engines of its game will read it and build creatures from it, and tells what will
// go wrong.
namespace GenomeValidator {

std::vector<ValidationIssue> Validate(const Genome* genome);

// "Validation complete: 2 errors, 1 warning"
std::string Summarize(const std::vector<ValidationIssue>& issues);

// The text file: the summary, then a line for each issue.
std::string BuildReport(const std::vector<ValidationIssue>& issues);

// What stands in the list and in the report, on one line.
std::string DescribeOnOneLine(const ValidationIssue& issue);
const char* GetSeverityName(ValidationSeverity severity);  // "WARNING"

}  // namespace GenomeValidator
