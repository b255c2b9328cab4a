/*
 * CollectGeneDetails takes all texts out of a genome once, and the three builders then work from
 * the GeneDetails alone. A row names its gene by position in the list of genes, and its flag tells
 * whether it is the gene's first. The page and the plain text write the gene's own texts only at
 * that first row, while the table repeats them in each. Each builder treats special characters for
 * its own format, so the collected texts stay unescaped.
 */
#include "analysis/GeneDetailsReport.h"

#include <algorithm>
#include <string_view>

#include "analysis/ReportText.h"
#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/queries/GeneTexts.h"
#include "utils/ProductInfo.h"
#include "utils/TextEncoding.h"

namespace {

constexpr std::size_t kLongestValue = 200;  // characters
// Padding for field names in the plain text, counted in bytes. Longer names are not cut.
constexpr std::size_t kFieldWidth = 30;

constexpr std::string_view kStyle =
    R"(<style>
body { font-family: Arial, sans-serif; margin: 20px; }
h1 { color: #333; }
table { border-collapse: collapse; width: 100%; margin-top: 20px; }
th { background-color: #f2f2f2; text-align: left; padding: 8px; border: 1px solid #ddd; }
td { padding: 8px; border: 1px solid #ddd; }
tr:nth-child(even) { background-color: #f9f9f9; }
.gene-header { font-weight: bold; }
.separator { background-color: #f0f0f0; text-align: center; }
.footer { text-align: center; color: #999; font-size: 0.75em; margin-top: 30px; padding: 15px; border-top: 1px solid #ddd; }
.footer a { color: #3498db; text-decoration: none; }
.footer a:hover { text-decoration: underline; }
</style>
)";

// Limits a value by characters, not bytes, so a value of exactly 200 characters stays whole even
// when it takes 300 bytes.
std::string ShortenValue(const std::string& stored) {
  std::string value = DecodeText(stored);
  std::size_t characters = 0;
  // A text of at most 200 bytes can't have more than 200 characters, so the loop is skipped for
  // it.
  for (std::size_t i = 0; value.size() > kLongestValue && i < value.size(); ++i) {
    // In UTF-8 a byte of the form 10xxxxxx continues a character. Cutting only in front of other
    // bytes never splits one.
    const bool startsCharacter = (value[i] & 0xC0) != 0x80;
    // Compares the count before this character. The 201st finds 200 there, so the text is cut
    // right in front of it.
    if (startsCharacter && characters++ == kLongestValue) return value.substr(0, i) + "...";
  }
  return value;
}

// The apostrophe is left as it is: the results stand between tags, not inside an attribute, where
// it could end the value.
std::string EscapeCell(const std::string& text) {
  return HtmlEscape(text, "&<>\"");
}

}  // namespace

std::optional<GeneDetails> CollectGeneDetails(const Genome& genome, const std::string& path,
                                              const DetailsProgress& progress) {
  GeneDetails details;
  // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is kept.
  details.genomeName = DecodeText(path.substr(path.rfind('/') + 1));
  const std::size_t count = genome.GetGeneCount();
  // About a hundred reports for a large genome: 838 genes give a step of 8. Small genomes get a
  // step of 1, because count / 100 would be 0 below 100 genes and the modulo would divide by it.
  const std::size_t step = count < 200 ? 1 : count / 100;
  for (std::size_t i = 0; i < count; ++i) {
    // Asked before gene i is read, so i is the number of finished genes and the first call says 0.
    // Giving up drops what was collected.
    if (i % step == 0 && !progress(i)) return std::nullopt;
    const Gene& gene = *genome.GetGene(i);
    details.genes.push_back(
        {gene.uniqueId, std::to_string(gene.gene_id), DecodeText(GetGeneLabel(&gene, &genome)),
         std::string(GetGeneCategoryName(gene)) + ": " + std::string(GetGeneShortName(gene))});
    // The exchange yields true for the first field and false from then on. A gene without fields
    // gets no row, so the reports only count it in their total.
    bool startsGene = true;
    for (auto& [field, value] : gene.GetFormattedFields())
      details.rows.push_back({i, std::exchange(startsGene, false), std::move(field), ShortenValue(value)});
  }
  return details;
}

std::string BuildDetailsPage(const GeneDetails& details, const std::string& time) {
  const std::string name = EscapeCell(details.genomeName);
  std::string text = "<!DOCTYPE html>\n<html>\n<head>\n<meta charset=\"UTF-8\">\n<title>All Gene Details - " +
                     name + "</title>\n";
  text += kStyle;
  text += "</head>\n<body>\n<h1>All Gene Details</h1>\n<p>Genome: " + name +
          "</p>\n<p>Total Genes: " + std::to_string(details.genes.size()) +
          "</p>\n<table>\n<thead>\n<tr>\n<th>Gene #</th>\n<th>Gene ID</th>\n<th>Description</th>\n"
          "<th>Gene Type</th>\n<th>Field</th>\n<th>Value</th>\n</tr>\n</thead>\n<tbody>\n";
  const auto addCell = [&text](const std::string& cell) { text += "<td>" + EscapeCell(cell) + "</td>\n"; };
  for (const GeneDetails::Row& row : details.rows) {
    const GeneDetails::GeneTexts& gene = details.genes[row.gene];
    text += row.startsGene ? "<tr class=\"gene-header\">\n" : "<tr>\n";
    // Later rows of a gene get empty cells instead of none, which keeps field and value in their
    // columns.
    for (const std::string& cell : {std::to_string(row.gene), gene.id, gene.description, gene.type})
      addCell(row.startsGene ? cell : std::string());
    addCell(row.field);
    addCell(row.value);
    text += "</tr>\n";
  }
  return text + "</tbody>\n</table>\n<div class=\"footer\">\nGenerated on " + time + " by " + kProductName +
         " v" + kProductVersion + "\n</div>\n</body>\n</html>\n";
}

std::string BuildDetailsText(const GeneDetails& details) {
  std::string text = "ALL GENE DETAILS\n================\nGenome: " + details.genomeName +
                     "\nTotal Genes: " + std::to_string(details.genes.size()) + "\n\n";
  for (const GeneDetails::Row& row : details.rows) {
    const GeneDetails::GeneTexts& gene = details.genes[row.gene];
    if (row.startsGene)
      text += "\nGene " + std::to_string(row.gene) + ": " + gene.description + " (ID: " + gene.id +
              ", Type: " + gene.type + ")\n";
    // The sizes are unsigned, so the difference must not go below zero. A name of 34 bytes counts
    // as 30 and gets no spaces, while one of 12 gets 18.
    text += "  " + row.field + std::string(kFieldWidth - std::min(row.field.size(), kFieldWidth), ' ') +
            row.value + "\n";
  }
  return text;
}

std::string BuildDetailsTable(const GeneDetails& details) {
  CsvTable table;
  table.AddRow({"Gene #", "Gene ID", "Description", "Gene Type", "Field", "Value"});
  for (const GeneDetails::Row& row : details.rows) {
    const GeneDetails::GeneTexts& gene = details.genes[row.gene];
    // Each row carries its gene's texts, so it still makes sense after a spreadsheet has sorted or
    // filtered the rows.
    table.AddRow({std::to_string(row.gene), gene.id, DisarmFormula(gene.description), gene.type, row.field,
                  DisarmFormula(row.value)});
  }
  return table.Take();
}
