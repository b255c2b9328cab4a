#include "analysis/comparison/ComparisonTexts.h"

#include <gmock/gmock.h>

#include "analysis/comparison/ComparisonReports.h"
#include "support/GenomeBuilder.h"

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

namespace {

// An organ with two receptors, one of which changes, and a gene of its own on each side; a pose that moves.
ComparisonResult MakeResult() {
  const auto build = [](const char* receptor, int ownId, bool poseFirst) {
    GenomeBuilder builder(3);
    if (poseFirst) builder.AddBlank(2, 3, {.id = 9});
    builder.AddBlank(3, 0).AddFilled(1, 0, Hex(receptor), {.id = 5}).AddBlank(1, 2, {.id = ownId});
    builder.AddBlank(2, 2);
    if (!poseFirst) builder.AddBlank(2, 3, {.id = 9});
    return builder.Build();
  };
  auto left = build("00 00 00 23 80", 1, false);
  auto right = build("00 00 00 24 40", 2, true);
  left->captions.SetAnnotation(1, 0, 5, "Heat", "");
  right->captions.SetAnnotation(1, 0, 5, "\"Cold\" & <ice>", "");
  ComparisonResult result = CompareGenomes({}, *left, *right);
  result.leftLabel = "a&b.gen";
  result.rightLabel = "c.gen (unsaved changes)";
  result.leftGenome = std::move(left);
  result.rightGenome = std::move(right);
  return result;
}

std::vector<std::string> GetSummary(const ComparisonResult& result,
                                    const std::vector<FilteredDifference>& list) {
  std::vector<std::string> rows;
  for (const FilteredDifference& difference : list) {
    std::string row;
    for (std::size_t column = 0; column < kSummaryColumnCount; ++column)
      row +=
          (column == 0 ? "" : "|") + GetSummaryText(result, difference, static_cast<SummaryColumn>(column));
    rows.push_back(row);
  }
  return rows;
}

}  // namespace

TEST(ComparisonTexts, ListsGenesAndFields) {
  const ComparisonResult result = MakeResult();
  std::vector<FilteredDifference> list = FilterDifferences(result, {});
  const std::string receptor =
      "~|Receptor|5|1|2|2 fields changed (Chemical, Threshold)|Heat -> \"Cold\" & <ice>|Heat|\"Cold\" & "
      "<ice>";
  EXPECT_THAT(GetSummary(result, list),
              ElementsAre(receptor, "-|Reaction|1|2|--|Only in left genome|||",
                          "+|Reaction|2|--|3|Only in right genome|||", "~|Pose|9|4|0|Order changed|||"));
  SortDifferences(result, list, SummaryColumn::RightIndex, false);
  EXPECT_EQ(GetSummary(result, list)[0], "-|Reaction|1|2|--|Only in left genome|||");
  SortDifferences(result, list, SummaryColumn::Description, true);
  EXPECT_EQ(GetSummary(result, list)[0], receptor);

  list = FilterDifferences(result, {.hidePositionOnly = true});
  std::vector<std::string> rows;
  for (const DetailRow& row : ListDetailRows(list)) {
    std::string text;
    for (int column = 0; column <= static_cast<int>(DetailColumn::Caption); ++column)
      text += (column == 0 ? "" : "|") + GetDetailText(result, row, static_cast<DetailColumn>(column));
    rows.push_back(text);
  }
  EXPECT_THAT(rows, ElementsAre("1|2|5|Receptor|Chemical|35|36|CHANGED|Heat -> \"Cold\" & <ice>",
                                "||||Threshold|0.502|0.251|CHANGED|",
                                "2|--|1|Reaction|(entire gene)|(removed)|---|REMOVED|",
                                "--|3|2|Reaction|(entire gene)|---|(added)|ADDED|"));
}

TEST(ComparisonTexts, DescribesAGene) {
  const ComparisonResult result = MakeResult();
  const std::vector<FilteredDifference> list = FilterDifferences(result, {});
  EXPECT_EQ(JoinLines(DescribeGene(result, list[0], false)), R"(Gene Information
  Type: Receptor
  Caption: Heat -> "Cold" & <ice>
  Gene ID: 5
  Organ: 000 Organ (0)
  Affects: 35
  Position: 1 -> 2
Field Changes
  Chemical: 35 -> 36
  Threshold: 0.502 -> 0.251
)");
  EXPECT_THAT(JoinLines(DescribeGene(result, list[1], false)), EndsWith("\n  Position: 2 (left only)\n"));
  EXPECT_THAT(JoinLines(DescribeGene(result, list[1], true)), HasSubstr("\nFields\n  Switch On: "));
  EXPECT_EQ(MarkPoseDifferences("abcd", "abxd"), "ab[c]d");
  EXPECT_EQ(MarkPoseDifferences("ab", "abc"), "ab[ ]");
  EXPECT_EQ(MarkPoseDifferences("abc", "ab"), "ab[c]");
}

TEST(ComparisonReports, WritesAPageWithoutMovedGenes) {
  const std::string page = BuildHtmlReport(MakeResult(), {.hidePositionOnly = true}, "2026-01-02 03:04:05");
  const std::size_t body = page.find("<h1>");
  EXPECT_EQ(page.substr(body), R"(<h1>Genome Comparison Report</h1>
<div class="summary-box">
<h2>Summary</h2>
<p><strong>Left genome:</strong> a&amp;b.gen (5 genes) <span style="color: #3498db; font-weight: bold;">[Creatures 3]</span></p>
<p><strong>Right genome:</strong> c.gen (unsaved changes) (5 genes) <span style="color: #3498db; font-weight: bold;">[Creatures 3]</span></p>
<p><strong>Similarity:</strong> 38.0%</p>
<div class="info-note"><strong>Note:</strong> Position-only changes are hidden in this report.</div>
</div>
<div class="stats-grid">
<div class="stat-card added">
  <div class="stat-label">Added Genes</div>
  <div class="stat-value">1</div>
</div>
<div class="stat-card removed">
  <div class="stat-label">Removed Genes</div>
  <div class="stat-value">1</div>
</div>
<div class="stat-card modified">
  <div class="stat-label">Modified Genes</div>
  <div class="stat-value">1</div>
</div>
<div class="stat-card reordered">
  <div class="stat-label">Reordered Genes</div>
  <div class="stat-value">1</div>
</div>
</div>
<h2>Detailed Differences</h2>
<div class="gene-diff">
<div class="gene-header modified">Receptor #5 <span style="font-weight:normal;">(Gene 1 -> 2)</span></div>
<table>
<tr><th>Field</th><th>Left Value</th><th>Right Value</th></tr>
<tr class="changed-field"><td><strong>Chemical</strong></td><td>35</td><td>36</td></tr>
<tr class="changed-field"><td><strong>Threshold</strong></td><td>0.502</td><td>0.251</td></tr>
</table>
</div>
<div class="gene-diff">
<div class="gene-header removed">Reaction #1 <span style="font-weight:normal;">(Gene 2)</span></div>
</div>
<div class="gene-diff">
<div class="gene-header added">Reaction #2 <span style="font-weight:normal;">(Gene 3)</span></div>
</div>
<div class="footer">
Generated on 2026-01-02 03:04:05 by Orvane v1.9.19
</div>
</body>
</html>
)");
  EXPECT_THAT(page, HasSubstr("\n* { box-sizing: border-box; }\nbody {\n  font-family: "));
  EXPECT_THAT(page, HasSubstr("\n@media (prefers-color-scheme: dark) {\n  body {\n    color: #e0e0e0;\n"));
}

TEST(ComparisonReports, WritesATableOfEverything) {
  ComparisonResult result = MakeResult();
  GeneDifference& receptor = result.differences[0];
  for (FieldDifference& field : receptor.fields) {
    if (field.fieldName == "Chemical") field.leftText = "=1+1", field.rightText = "say \"hi\"";
    if (field.fieldName == "Threshold") field.leftText = "-0.5", field.rightText = "-2+3";
  }
  EXPECT_EQ(
      BuildCsvReport(result),
      R"("Difference Type","Gene Type","Gene ID","Left Position","Right Position","Field","Left Value","Right Value"
"Modified","Receptor","5","1","2","Chemical","'=1+1","say ""hi"""
"Modified","Receptor","5","1","2","Threshold","-0.5","'-2+3"
"Removed","Reaction","1","2","-1","","",""
"Added","Reaction","2","-1","3","","",""
"Reordered","Pose","9","4","0","","",""
)");
}
