/*
 * Turns findings into text for people: a heading, the summary, then one line for each finding in
 * the order given. Line breaks within a description become spaces to keep that shape.
 */
#include <algorithm>

#include "analysis/validation/GenomeValidator.h"
#include "model/genes/SummaryText.h"

const char* GenomeValidator::GetSeverityName(ValidationSeverity severity) {
  constexpr const char* kNames[] = {"INFO", "WARNING", "ERROR"};
  // The names stand in the order of the enum's values, 0 to 2, and must be changed together with
  // it.
  return kNames[static_cast<int>(severity)];
}

std::string GenomeValidator::DescribeOnOneLine(const ValidationIssue& issue) {
  std::string text = *issue.description;
  std::ranges::replace(text, '\n', ' ');
  return text;
}

std::string GenomeValidator::BuildReport(const std::vector<ValidationIssue>& issues) {
  // Also indexed by severity; each tag is padded to ten characters so that the categories line up.
  constexpr const char* kTags[] = {"[INFO]    ", "[WARNING] ", "[ERROR]   "};
  std::string report =
      "Genome Validation Report\n"
      "========================\n"
      "\n" +
      Summarize(issues) + "\n\n";
  if (!issues.empty())
    report +=
        "Issues:\n"
        "-------\n"
        "\n";
  for (const ValidationIssue& issue : issues) {
    report +=
        JoinText(kTags[static_cast<int>(issue.severity)], issue.category, ": ", DescribeOnOneLine(issue));
    if (issue.geneId) report += " [Gene: " + issue.geneSummary + "]";
    report += "\n";
  }
  return report;
}
