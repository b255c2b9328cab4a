/*
 * Writes the result of a comparison as an HTML page or as CSV. The page lists only what
 * FilterDifferences lets through, but its cards and similarity are computed from the whole result,
 * so a card can count more genes than are listed. The CSV knows no filter. In the page, labels,
 * field names and values pass through HtmlEscape where they are inserted, and the small builders
 * return finished markup that must not be escaped again. The style sheet is made from one table of
 * rules with light and dark declarations.
 */
#include "analysis/comparison/ComparisonReports.h"

#include <algorithm>
#include <string_view>

#include "analysis/ReportText.h"
#include "analysis/comparison/ComparisonTexts.h"
#include "utils/ProductInfo.h"

namespace {

// One CSS rule in both colour schemes. The declarations are separated by a semicolon and a space,
// with no semicolon at the end, because FormatRule adds one to each. An empty dark text means that
// the light rule serves both schemes.
struct StyleRule {
  std::string_view selector;
  std::string_view light;
  std::string_view dark;
  // Changes only the layout of the written rule, not its meaning.
  bool isOnOneLine = false;
};
// clang-format off
constexpr StyleRule kStyle[] = {
    {"*", "box-sizing: border-box", "", true},
    {"body", "font-family: -apple-system, BlinkMacSystemFont, 'Segoe UI', Roboto, sans-serif; font-size: 13px; line-height: 1.5; color: #333; max-width: 1400px; margin: 0 auto; padding: 15px; background: #f5f5f5", "color: #e0e0e0; background: #1a1a1a"},
    {"h1", "font-size: 1.75em; color: #2c3e50; border-bottom: 3px solid #3498db; padding-bottom: 8px; margin-bottom: 20px", "color: #e0e0e0; border-bottom-color: #4a9eff"},
    {"h2", "font-size: 1.3em; color: #34495e; margin-top: 20px; border-bottom: 2px solid #95a5a6; padding-bottom: 6px", "color: #d0d0d0; border-bottom-color: #666"},
    {".summary-box", "background: white; border-radius: 6px; padding: 12px; margin-bottom: 15px; box-shadow: 0 2px 4px rgba(0,0,0,0.1)", "background: #2a2a2a; box-shadow: 0 2px 4px rgba(0,0,0,0.3)"},
    {".info-note", "background: #e8f4f8; border-left: 4px solid #3498db; padding: 10px 12px; margin: 10px 0; border-radius: 4px; font-size: 0.95em", "background: #1a3a4a; border-left-color: #4a9eff; color: #b8d4e8"},
    {".gene-diff", "background: white; border-radius: 5px; padding: 10px; margin-bottom: 10px; box-shadow: 0 1px 3px rgba(0,0,0,0.1)", "background: #2a2a2a; box-shadow: 0 1px 3px rgba(0,0,0,0.3)"},
    {".gene-header", "font-weight: bold; font-size: 1em; margin-bottom: 8px; padding: 6px; border-radius: 4px", ""},
    {".added", "background: #d4edda; color: #155724", "background: #1a3d1a; color: #90ee90", true},
    {".removed", "background: #f8d7da; color: #721c24", "background: #3d1a1a; color: #ff9090", true},
    {".modified", "background: #d1ecf1; color: #0c5460", "background: #1a2a3d; color: #90d0ff", true},
    {".reordered", "background: #fff3cd; color: #856404", "background: #3d3d1a; color: #ffee90", true},
    {".gene-info", "font-size: 0.85em; color: #666; margin: 4px 0", "color: #999"},
    {"table", "border-collapse: collapse; width: 100%; margin-top: 8px; background: white; font-size: 0.95em", "background: #2a2a2a"},
    {"th, td", "border: 1px solid #ddd; padding: 6px 8px; text-align: left", "border-color: #444"},
    {"th", "background-color: #34495e; color: white; font-weight: 600", "background-color: #3a3a3a; color: #e0e0e0"},
    {"tr:nth-child(even)", "background-color: #e9ecef", "background-color: #252525", true},
    {"tr:hover", "background-color: #fff3cd", "background-color: #3a3a1a", true},
    {".stats-grid", "display: grid; grid-template-columns: repeat(auto-fit, minmax(130px, 1fr)); gap: 8px; margin: 15px 0", ""},
    {".stat-card", "background: white; padding: 8px; border-radius: 5px; box-shadow: 0 2px 4px rgba(0,0,0,0.1); text-align: center", "background: #2a2a2a; box-shadow: 0 2px 4px rgba(0,0,0,0.3)"},
    {".stat-value", "font-size: 1.3em; font-weight: bold; margin: 4px 0", ""},
    {".stat-label", "color: #666; font-size: 0.8em", "color: #999"},
    {".footer", "text-align: center; color: #999; font-size: 0.75em; margin-top: 30px; padding: 15px; border-top: 1px solid #ddd", "color: #666; border-top-color: #444"},
    {".footer a", "color: #3498db; text-decoration: none", "", true},
    {".footer a:hover", "text-decoration: underline", "", true},
};
// clang-format on

std::string FormatRule(const StyleRule& rule, std::string_view declarations, const std::string& indent) {
  // Writes the selector and then one declaration after the other. The indent goes in front of each
  // line of the rule, which sets the dark rules off inside their media block.
  std::string text = indent + std::string(rule.selector) + " {";
  while (!declarations.empty()) {
    // The last declaration has no separator behind it, so find gives npos and the minimum turns
    // that into the length of the rest.
    const std::size_t end = std::min(declarations.find("; "), declarations.size());
    text += rule.isOnOneLine ? " " : "\n" + indent + "  ";
    text += std::string(declarations.substr(0, end)) + ";";
    // Skips the separator as well, but never more than is left, which remove_prefix doesn't allow.
    // For the last declaration "color: #999", end is 11 and end + 2 would be 13, so 11 are removed
    // and the loop ends.
    declarations.remove_prefix(std::min(end + 2, declarations.size()));
  }
  return text + (rule.isOnOneLine ? " }\n" : "\n" + indent + "}\n");
}

// The dark rules come after the light ones and have the same selectors, so they win where both set
// a property. They need to name only what changes; sizes and margins still come from the light
// rules. Putting the media block first would let the light colours override it.
std::string BuildStyle() {
  std::string text = "<style>\n";
  for (const StyleRule& rule : kStyle) text += FormatRule(rule, rule.light, "");
  text += "@media (prefers-color-scheme: dark) {\n";
  for (const StyleRule& rule : kStyle)
    if (!rule.dark.empty()) text += FormatRule(rule, rule.dark, "  ");
  return text + "}\n</style>\n";
}

// Shows only the file's name from the label. Both kinds of slash end a folder, and a label without
// one is kept whole, since npos + 1 is 0.
std::string DescribeGenome(const char* side, const std::string& label, int geneCount, const Genome* genome) {
  std::string text = std::string("<p><strong>") + side + " genome:</strong> " +
                     HtmlEscape(label.substr(label.find_last_of("/\\") + 1)) + " (" +
                     std::to_string(geneCount) + " genes)";
  // The genome may be null and its game may be unknown; the line then has no game in brackets. The
  // number of genes comes in separately, so it is shown in any case.
  if (genome && genome->GetGameVersion())
    text += " <span style=\"color: #3498db; font-weight: bold;\">[" + genome->GetGameVersion()->GetName() +
            "]</span>";
  return text + "</p>\n";
}

std::string BuildCards(const DifferenceCounts& counts) {
  // The styles are class names from kStyle, so renaming a selector there means changing it here
  // and in BuildGenes.
  const struct {
    const char* style;
    const char* label;
    int count;
  } cards[] = {{"added", "Added", counts.added},
               {"removed", "Removed", counts.removed},
               {"modified", "Modified", counts.modified},
               {"reordered", "Reordered", counts.reordered}};
  std::string text = "<div class=\"stats-grid\">\n";
  for (const auto& [style, label, count] : cards)
    text += std::string("<div class=\"stat-card ") + style + "\">\n  <div class=\"stat-label\">" + label +
            " Genes</div>\n  <div class=\"stat-value\">" + std::to_string(count) + "</div>\n</div>\n";
  return text + "</div>\n";
}

// A negative index means that the gene has no place on that side. Left 4 and right -1 give "Gene
// 4", left -1 and right 7 give "Gene 7", 4 and 7 give "Gene 4 -> 7", and equal places are written
// once.
std::string FormatPositions(const GeneDifference& gene) {
  const auto [left, right] = std::pair(gene.leftIndex, gene.rightIndex);
  std::string text = std::to_string(left < 0 ? right : left);
  if (left >= 0 && right >= 0 && left != right) text += " -> " + std::to_string(right);
  return " <span style=\"font-weight:normal;\">(Gene " + text + ")</span>";
}

// Writes a row for each field it is given and leaves the choice to the caller. The pointers are
// followed without a check, so none may be null.
std::string BuildFieldTable(const std::vector<const FieldDifference*>& fields) {
  std::string text = "<table>\n<tr><th>Field</th><th>Left Value</th><th>Right Value</th></tr>\n";
  for (const FieldDifference* field : fields)
    text += "<tr class=\"changed-field\"><td><strong>" + HtmlEscape(field->fieldName) + "</strong>" +
            (field->onlyInOneGame
                 ? " <span style=\"color: #ff9800; font-size: 0.85em;\">[!] version-specific</span>"
                 : "") +
            "</td><td>" + HtmlEscape(field->leftText) + "</td><td>" + HtmlEscape(field->rightText) +
            "</td></tr>\n";
  return text + "</table>\n";
}

std::string BuildGenes(const std::vector<FilteredDifference>& differences) {
  // The order must match the values of DifferenceType, which serve as the index. Reordered has no
  // entry, so the loop has to skip it before the lookup.
  constexpr const char* kStyles[] = {"added", "removed", "modified"};  // by type
  std::string text;
  for (const FilteredDifference& difference : differences) {
    if (difference.type == DifferenceType::Reordered) continue;  // only counted
    const GeneDifference& gene = *difference.gene;
    // The style follows the type of the filtered difference, while the name, number and positions
    // come from the gene itself.
    text += std::string("<div class=\"gene-diff\">\n<div class=\"gene-header ") +
            kStyles[static_cast<int>(difference.type)] + "\">" + HtmlEscape(DifferenceTypeName(gene)) + " #" +
            std::to_string(gene.key.id) + FormatPositions(gene) + "</div>\n";
    // The other types have no pair of values to set side by side, so their block is only the
    // heading.
    if (difference.type == DifferenceType::Changed) text += BuildFieldTable(difference.GetChangedFields());
    text += "</div>\n";
  }
  // The text is also empty when only reordered genes remain, because those are skipped above. The
  // note then appears although the card for them may show a number.
  return text.empty() ? "<div class=\"info-note\">No differences match the current filters.</div>\n" : text;
}

// The word goes into the page unescaped, so it must be plain text; the callers pass literals.
std::string BuildNote(const char* hidden) {
  return std::string("<div class=\"info-note\"><strong>Note:</strong> ") + hidden +
         " changes are hidden in this report.</div>\n";
}

}  // namespace

std::string BuildHtmlReport(const ComparisonResult& result, ComparisonFilter filter,
                            const std::string& time) {
  std::string text =
      "<!DOCTYPE html>\n<html lang=\"en\">\n<head>\n<meta charset=\"UTF-8\">\n"
      "<meta name=\"viewport\" content=\"width=device-width, initial-scale=1.0\">\n"
      "<title>Genome Comparison Report</title>\n" +
      BuildStyle() +
      "</head>\n<body>\n<h1>Genome Comparison Report</h1>\n<div class=\"summary-box\">\n<h2>Summary</h2>\n" +
      DescribeGenome("Left", result.leftLabel, result.leftGeneCount, result.leftGenome.get()) +
      DescribeGenome("Right", result.rightLabel, result.rightGeneCount, result.rightGenome.get()) +
      "<p><strong>Similarity:</strong> " + FormatSimilarity(result) + "%</p>\n";
  // The notes belong to the summary box, whose closing tag is written only after them. Each active
  // filter adds its own, so a reader of the page learns that the list may be shorter than the
  // cards suggest.
  if (filter.hidePositionOnly) text += BuildNote("Position-only");
  if (filter.hideBrainUpdateTime) text += BuildNote("Brain update time");
  return text + "</div>\n" + BuildCards(CountDifferences(result)) + "<h2>Detailed Differences</h2>\n" +
         BuildGenes(FilterDifferences(result, filter)) + "<div class=\"footer\">\nGenerated on " + time +
         " by " + kProductName + " v" + kProductVersion + "\n</div>\n</body>\n</html>\n";
}

std::string BuildCsvReport(const ComparisonResult& result) {
  // Indexed by the type like kStyles in BuildGenes, but with a fourth entry, since reordered genes
  // get rows here.
  constexpr const char* kTypes[] = {"Added", "Removed", "Modified", "Reordered"};
  CsvTable table;
  table.AddRow({"Difference Type", "Gene Type", "Gene ID", "Left Position", "Right Position", "Field",
                "Left Value", "Right Value"});
  for (const GeneDifference& gene : result.differences) {
    // Writes one row with the gene's columns repeated, so that each row can be read alone. The
    // positions are written as stored, so a side without the gene shows its negative index. Only
    // the two values are checked for formulas; a value such as -5 stays a number.
    const auto addRow = [&](const std::string& field, const std::string& left, const std::string& right) {
      table.AddRow({kTypes[static_cast<int>(gene.type)], DifferenceTypeName(gene),
                    std::to_string(gene.key.id), std::to_string(gene.leftIndex),
                    std::to_string(gene.rightIndex), field, DisarmFormula(left), DisarmFormula(right)});
    };
    // A gene that was added, removed or moved gets a row with empty field columns, as it might
    // otherwise not appear at all. A changed gene is represented by its differing fields alone:
    // with three of them it takes three rows.
    if (gene.type != DifferenceType::Changed) addRow("", "", "");
    for (const FieldDifference& field : gene.fields)
      if (field.isDifferent) addRow(field.fieldName, field.leftText, field.rightText);
  }
  return table.Take();
}
