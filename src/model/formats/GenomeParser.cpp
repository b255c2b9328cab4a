/*
 * Turns genome bytes into genes by going from marker to marker. ParseGenome drives a
 * GeneRecordWalk: Start finds the game and the first marker, then each ReadGene creates a gene,
 * reads its header and fields and moves to the next marker. That marker, not the fields, ends a
 * record, so fields can run into later genes, which ParseGenome collects for its warnings. Bytes
 * before the first marker and after the end marker are kept in the genome.
 */
#include "model/formats/GenomeParser.h"

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/formats/RawGenome.h"
#include "utils/TextEncoding.h"

namespace {

// Lets the log write into the gene that is being read, and into no other.
class CurrentGene {
 public:
  // The destructor clears the pointer on every way out, including exceptions, so the log can't
  // write into a gene that is gone. Guards must not be nested: the end of the inner one would
  // leave the outer one without its gene.
  CurrentGene(GeneticErrorLog& log, Gene& gene) : m_log(log) { m_log.currentGene = &gene; }
  ~CurrentGene() { m_log.currentGene = nullptr; }
  CurrentGene(const CurrentGene&) = delete;
  CurrentGene& operator=(const CurrentGene&) = delete;

 private:
  GeneticErrorLog& m_log;
};

// What a warning lists. A damaged file can give millions of entries; beyond the first ones they are counted.
class WarningList {
 public:
  explicit WarningList(std::string_view separator) : m_separator(separator) {}

  // The parts of one entry, put together only when it is listed.
  template <class... Parts>
  void Add(const Parts&... parts) {
    // Counts before it decides, so entries that aren't listed are still known: of 503 entries 500
    // are listed, and the text ends with "and 3 more".
    if (m_count++ >= kMostListed) return;
    if (m_count > 1) m_text += m_separator;
    ((m_text += parts), ...);
  }
  bool IsEmpty() const { return m_count == 0; }
  std::string GetText(std::string_view beforeRest) const {
    if (m_count <= kMostListed) return m_text;
    return m_text + std::string(beforeRest) + "and " + std::to_string(m_count - kMostListed) + " more";
  }

 private:
  static constexpr std::size_t kMostListed = 500;
  std::string_view m_separator;
  std::string m_text;
  std::size_t m_count = 0;
};

// Where the fields of a gene that ends early reach to.
struct EarlyEnd {
  std::size_t geneIndex;
  std::uint64_t readEnd;
};

std::string UnsupportedWarning(const GeneRecordWalk& walk) {
  WarningList genes("\n");
  for (const auto& gene : walk.unsupportedGenes)
    genes.Add("  Gene ", std::to_string(gene.geneIndex), ", ", GetGeneFullName(gene.type, gene.subtype),
              ", read as ", GetGeneFullName(gene.gameType, gene.gameSubtype));
  return "These gene types are unsupported in " + walk.GetGame().GetName() +
         ". Orvane displays their stored types. The list below shows the types the game uses.\n\n" +
         genes.GetText("\n  ");
}

std::string EarlyEndWarning(const std::vector<EarlyEnd>& earlyEnds) {
  const bool one = earlyEnds.size() == 1;
  WarningList genes(", ");
  for (const EarlyEnd& early : earlyEnds) genes.Add(std::to_string(early.geneIndex));
  return (one ? "Gene " : "Genes ") + genes.GetText(" ") +
         (one ? " ends before all of its" : " end before all of their") +
         " fields are read, so the game takes the rest from the genes that follow, and so does Orvane. "
         "When those genes are edited, moved or deleted, Orvane saves " +
         (one ? "that gene's" : "those genes'") + " remaining fields as it shows them.";
}

// Genes that start inside the fields of an earlier gene of their type; empty when there are none.
std::string CoveredGenesWarning(const Genome& genome, const std::vector<std::uint64_t>& starts,
                                const std::vector<EarlyEnd>& earlyEnds) {
  WarningList genes("\n");
  for (const EarlyEnd& early : earlyEnds) {
    const Gene& gene = *genome.GetGene(early.geneIndex);
    // The starts ascend and share their index with the genome's genes, so the scan can stop at the
    // first gene beyond the fields. If they reach to 340, genes starting at 300 and 330 are
    // covered, but one at 340 is not.
    for (std::size_t i = early.geneIndex + 1; i < starts.size() && starts[i] < early.readEnd; ++i) {
      const Gene& later = *genome.GetGene(i);
      if (later.type == gene.type && later.subtype == gene.subtype)
        genes.Add("  Gene ", std::to_string(i), ", covered by gene ", std::to_string(early.geneIndex));
    }
  }
  if (genes.IsEmpty()) return {};
  return "Each listed gene starts inside the fields of the earlier gene shown beside it. After reading that "
         "earlier gene, the game skips the listed gene when looking for the next gene of the same type.\n\n" +
         genes.GetText("\n  ");
}

}  // namespace

bool GeneRecordWalk::Fail(std::string message) {
  m_reader.errorMessage = std::move(message);
  return false;
}

bool GeneRecordWalk::Start() {
  if (m_reader.bytes.empty()) return Fail("The file is empty.");
  m_reader.position = 0;
  // A file of fewer than four bytes doesn't fail here; its tag is filled up with zeros.
  const std::string header = m_reader.ReadTag();
  m_game = GameVersionRegistry::FindByFileStart(header);
  if (!m_game)
    return Fail("Unknown genome format. Expected 'gene' (C1), 'dna2' (C2), or 'dna3' (C3), but got: '" +
                ToReadableText(header) + "'");
  m_reader.genome->SetGameVersion(m_game);
  m_firstMarker = FindNextGeneMarker(m_reader.bytes, m_game->GetFileHeaderLength());
  if (m_firstMarker == kNoMarker) return Fail("No 'gene' or 'gend' marker found in the genome data.");
  // ReadGene writes each gene back with this writer, which therefore needs the game before the
  // first record.
  m_writer.dnaVersion = m_game;
  Seek(m_firstMarker, 0);
  return true;
}

void GeneRecordWalk::Seek(std::uint64_t marker, std::uint64_t geneIndex) {
  m_marker = marker;
  m_geneIndex = geneIndex;
}

bool GeneRecordWalk::AtEndMarker() const {
  // The fourth letter tells 'gend' from 'gene'. There is no bounds check, so m_marker has to be
  // the start of a whole marker.
  return m_reader.bytes[m_marker + 3] == 'd';
}

// Reads type and subtype. Types beyond the game's are taken as the game takes them, unless there is a class
// for what is stored.
std::unique_ptr<Gene> GeneRecordWalk::CreateGeneAtCursor() {
  const auto type = static_cast<std::uint8_t>(m_reader.ReadByte());
  const auto subtype = static_cast<std::uint8_t>(m_reader.ReadByte());
  const int typeCount = m_game->GetGeneTypeCount();
  const auto gameType = static_cast<std::uint8_t>(type % typeCount);
  const int subtypeCount = m_game->GetSubtypeCount(gameType);
  // The number of subtypes belongs to the mapped type, so that comes first. With four types, a
  // stored 6 is taken as 2.
  const auto gameSubtype = static_cast<std::uint8_t>(subtype % subtypeCount);

  std::unique_ptr<Gene> gene = CreateGeneForReading(type, subtype);
  const bool isKnown = gene != nullptr;
  if (!isKnown) gene = CreateGeneForReading(gameType, gameSubtype);
  if (!gene) {
    Fail("Can't create gene number #" + std::to_string(m_geneIndex) + " (Type=" + std::to_string(gameType) +
         ", SubType=" + std::to_string(gameSubtype) + ")");
    return nullptr;
  }
  gene->type = isKnown ? type : gameType;
  gene->subtype = isKnown ? subtype : gameSubtype;
  // Set before anything is logged, because LogDifference files each entry under these three
  // values.
  m_reader.currentGeneIndex = m_geneIndex;
  m_reader.currentGeneCategory = GetGeneCategoryName(*gene);
  m_reader.currentGeneShortName = GetGeneShortName(*gene);

  // A gene is reported in one way only. If it keeps its stored type it is listed here, and the log
  // below finds no difference. If it fell back to the game's type, only the log records it.
  if (isKnown && (type != gameType || subtype != gameSubtype))
    unsupportedGenes.push_back({m_geneIndex, type, subtype, gameType, gameSubtype});
  const CurrentGene current(m_reader.geneticErrors, *gene);
  const auto log = [&](const char* field, int stored, int read, int count) {
    if (stored != read) m_reader.LogDifference({field, stored, read, 0, count - 1, {}, {}, {}, false});
  };
  log("Gene Type", type, gene->type, typeCount);
  log("Gene Subtype", subtype, gene->subtype, subtypeCount);
  return gene;
}

void GeneRecordWalk::ReadHeader(Gene& gene) {
  const auto read = [&] { return static_cast<std::uint8_t>(m_reader.ReadByte()); };
  gene.gene_id = read();
  gene.generation = read();
  gene.switch_on = read();
  gene.mutability = read();
  // A game without this byte, or without the variant byte, gets a fixed value and the cursor stays
  // put, so that the gene's own fields start at the right place.
  gene.mutability_degree = m_game->HasMutabilityByte() ? read() : std::uint8_t{128};
  const std::uint8_t variant = m_game->HasVariantByte() ? read() : std::uint8_t{0};
  if (variant > 8) ++m_reader.geneticErrorCount;  // counted, but not listed
  // Variants up to 8 stay as they are; 9 becomes 0 and 20 becomes 2.
  gene.expression_variant = variant % 9;
}

bool GeneRecordWalk::ReadGene(GeneRecord& record) {
  m_reader.position = m_marker + 4;
  record.gene = CreateGeneAtCursor();
  if (!record.gene) return false;
  ReadHeader(*record.gene);
  const std::uint64_t headerEnd = m_reader.position;
  {
    // The guard in CreateGeneAtCursor ended with that call, so reading the fields needs one of its
    // own.
    const CurrentGene current(m_reader.geneticErrors, *record.gene);
    if (!record.gene->DeserializeFromGenome(m_reader)) return Fail("Failed to read gene-specific data");
  }
  record.start = m_marker;
  record.readEnd = m_reader.position;
  // Searched from the end of the header, not of the fields. If the header ends at 110, the fields
  // at 150 and a marker stands at 130, the record ends at 130 while readEnd is 150.
  record.end = FindNextGeneMarker(m_reader.bytes, headerEnd);
  if (record.end == kNoMarker)
    return Fail("Gene #" + std::to_string(m_geneIndex) + " at offset " + std::to_string(m_marker) +
                " is not followed by a 'gene' or 'gend' marker.");

  m_writer.cursor = 0;
  WriteGeneRecord(*record.gene, m_writer);
  // The buffer is reused and may be longer than this record, so only the part up to the cursor
  // counts.
  record.written = std::span(m_writer.bytes).first(m_writer.cursor);
  // Reached only on success; after a failure the walk still stands at the gene that failed.
  Seek(record.end, m_geneIndex + 1);
  return true;
}

// Real genomes have some hundreds. Headers set close together could fill the memory with genes.
constexpr std::size_t kMaximumGeneCount = 100'000;

bool ParseGenome(GenomeReader& reader, Genome& genome) {
  const GenomeBatch batch(genome);
  genome.Clear();
  reader.geneticErrorCount = 0;
  reader.warnings.clear();
  // Must be set before Start, which passes the game to the genome through this pointer.
  reader.genome = &genome;

  GeneRecordWalk walk(reader);
  if (!walk.Start()) return false;
  const std::span<const std::uint8_t> bytes = reader.bytes;
  const std::uint64_t headerLength = walk.GetGame().GetFileHeaderLength();
  genome.preambleBytes.assign(bytes.begin() + static_cast<std::ptrdiff_t>(headerLength),
                              bytes.begin() + static_cast<std::ptrdiff_t>(walk.GetFirstMarker()));

  std::vector<std::uint64_t> starts;
  std::vector<EarlyEnd> earlyEnds;
  GeneRecord record;
  while (!walk.AtEndMarker()) {
    // Tested before the next gene is read, so exactly 100,000 genes are accepted if the end marker
    // follows.
    if (starts.size() == kMaximumGeneCount) {
      reader.errorMessage = "The file holds more than " + std::to_string(kMaximumGeneCount) + " genes.";
      return false;
    }
    if (!walk.ReadGene(record)) return false;
    // The gene's start isn't stored yet, so the size of `starts` is this gene's index. Swapping
    // the two steps would shift it by one.
    if (record.readEnd > record.end) earlyEnds.push_back({starts.size(), record.readEnd});
    starts.push_back(record.start);
    // Has to come before the next ReadGene, which overwrites the bytes behind record.written, and
    // before the gene is moved away below.
    record.gene->sourceRecord = std::make_shared<const GeneSourceBytes>(
        walk.GetGame().GetVersionNumber(), bytes.subspan(record.start, record.end - record.start),
        record.written);
    genome.AddGene(std::move(record.gene));
  }
  // Skips the four letters of the end marker; the tail may be empty.
  genome.tailBytes.assign(bytes.begin() + static_cast<std::ptrdiff_t>(walk.GetMarker() + 4), bytes.end());
  genome.modified = true;

  if (!walk.unsupportedGenes.empty()) reader.warnings.push_back(UnsupportedWarning(walk));
  if (!earlyEnds.empty()) {
    reader.warnings.push_back(EarlyEndWarning(earlyEnds));
    // Needs all genes and their starts, since it looks at those that follow each early end.
    std::string covered = CoveredGenesWarning(genome, starts, earlyEnds);
    if (!covered.empty()) reader.warnings.push_back(std::move(covered));
  }
  return true;
}
