#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

class Gene;
class Genome;

// How genes are called in lists, titles and questions.

// The text of the gene list, which is never empty: the caption, or a name made of ID and type. The caption
// comes from `genome`, or from the gene's own genome when none is given.
std::string GetGeneLabel(const Gene* gene, const Genome* genome = nullptr);
// That name: "007 Receptor" with three digits.
std::string GetDefaultGeneLabel(const Gene& gene, std::size_t idDigits);

// "[Receptor] " and the like, followed by the gene's summary.
std::string GeneLabelWithType(const Gene* gene);

// "007 Heart" for the organ that the gene at a position belongs to, or "[no organ]".
std::string FormatOrganLabel(const Genome* genome, std::int64_t position);

std::string FormatSwitchOn(const Gene* gene);
std::string FormatFlagLetters(const Gene* gene);                                 // "M-C"
std::string_view FormatSexLetter(const Gene* gene);                              // "F", "M" or "-"
std::string DescribeSex(const Gene& gene, const std::string& suffix = " only");  // "Male only" or "Both"
// "Biochemistry: Chemical Receptor", with details followed by its chemical or pose in parentheses.
std::string FormatGeneTypeLabel(const Gene* gene, bool withDetails);

// Columns of the gene list.
enum class GeneColumn : int {
  Position,
  Generation,
  Id,
  Variant,
  SwitchOn,
  Sex,
  Flags,
  Degree,
  Description,
  Type
};

// The text of a cell; empty for a column that doesn't exist.
std::string FormatGeneCell(const Gene* gene, std::size_t position, GeneColumn column);
// Rows sorted by the bytes of these keys stand in the order of the column's values.
std::string GetGeneSortKey(const Gene* gene, std::size_t position, GeneColumn column);
