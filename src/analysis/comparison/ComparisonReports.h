#pragma once
#include <string>

#include "analysis/comparison/FilteredDifferences.h"

// A page for people, with what the window shows but for genes that only moved. `time` is when it is made.
std::string BuildHtmlReport(const ComparisonResult& result, ComparisonFilter filter, const std::string& time);

// A table for spreadsheets, with every difference whatever the filter.
std::string BuildCsvReport(const ComparisonResult& result);
