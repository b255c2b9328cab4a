#pragma once
#include <array>
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "analysis/comparison/FilteredDifferences.h"

// What the comparison of two genomes shows, in words. UTF-8.

std::string DifferenceTypeName(const GeneDifference& difference);      // "Organ (3)"
std::string DescribeDifference(const FilteredDifference& difference);  // "2 fields changed (Gain, Flags)"
std::string FormatSimilarity(const ComparisonResult& result);          // "96.0"

struct DifferenceCaptions {
  std::string combined;  // "Walk", or "Walk -> Run" when they differ
  std::string left;
  std::string right;
};
DifferenceCaptions GetDifferenceCaptions(const ComparisonResult& result, const GeneDifference& difference);

// One row for each gene.
enum class SummaryColumn {
  Sign,
  GeneType,
  GeneId,
  LeftIndex,
  RightIndex,
  Description,
  Caption,
  LeftCaption,
  RightCaption
};
constexpr std::size_t kSummaryColumnCount = 9;
std::string GetSummaryText(const ComparisonResult& result, const FilteredDifference& difference,
                           SummaryColumn column);
void SortDifferences(const ComparisonResult& result, std::vector<FilteredDifference>& differences,
                     SummaryColumn column, bool ascending);

// One row for each changed field, and for each gene without any.
struct DetailRow {
  const FilteredDifference* difference = nullptr;
  const FieldDifference* field = nullptr;
  bool isFirst = true;  // of its gene; the others don't repeat what is said of the gene
};
enum class DetailColumn {
  LeftIndex,
  RightIndex,
  GeneId,
  GeneType,
  Field,
  LeftValue,
  RightValue,
  Status,
  Caption,
  LeftCaption,
  RightCaption
};
constexpr std::size_t kDetailColumnCount = 11;
std::vector<DetailRow> ListDetailRows(const std::vector<FilteredDifference>& differences);
std::string GetDetailText(const ComparisonResult& result, const DetailRow& row, DetailColumn column);

// Everything about one gene, as a tree.
struct DetailLine {
  int level = 0;
  std::string text;
  bool isBold = false;
};
std::vector<DetailLine> DescribeGene(const ComparisonResult& result, const FilteredDifference& difference,
                                     bool withAllFields);
std::string JoinLines(const std::vector<DetailLine>& lines);  // indented

// The first text, with the characters that differ from the second one in brackets.
std::string MarkPoseDifferences(std::string_view text, std::string_view other);
