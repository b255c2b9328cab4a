#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

enum class ValidationSeverity : int { Info = 0, Warning = 1, Error = 2 };

// One finding about a genome. It outlives the gene that it is about.
struct ValidationIssue {
  ValidationSeverity severity = ValidationSeverity::Info;
  std::string_view category;                       // a literal
  std::shared_ptr<const std::string> description;  // one text for all genes of the same finding
  std::uint64_t geneId = 0;                        // the gene's uniqueId; 0 for the genome as a whole
  std::string geneSummary;                         // on one line
};
