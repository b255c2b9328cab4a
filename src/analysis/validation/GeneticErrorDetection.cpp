/*
 * Finds facial expression genes that the target game reads differently from what is stored, and
 * keeps the genome's error log up to date with them. The bytes of the genes are joined into one
 * stream, and expression and drives are then read from the start of each gene's body. The bytes
 * come from the source records or, if the genome can't be written and read back, from each gene
 * written anew. RecheckGeneticErrors renews a log, and SetGeneticErrors ties it to the genome's
 * genes and stores it. Changing the target game goes through both, because the findings depend on
 * the game.
 */
#include "analysis/validation/GeneticErrorDetection.h"

#include <array>
#include <map>
#include <string>
#include <string_view>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/FacialExpressionGene.h"

namespace {

using std::to_string;

constexpr int kDriveCount = 15;  // up to Comfort
constexpr int kAmountCount = 249;
constexpr std::size_t kSlotCount = 8;  // four pairs of drive and amount
constexpr std::size_t kFirstSlot = 3;  // behind expression, spare byte and weighting

using Slots = std::array<int, kSlotCount>;
using Drives = std::map<int, int>;  // amount by drive

GeneticError MakeError(std::string field, int stored, int read, int maximum, std::string explanation) {
  GeneticError error;
  error.field = std::move(field);
  error.storedValue = stored;
  error.readValue = read;
  error.maxValue = maximum;
  error.explanation = std::move(explanation);
  // Marks the record as made here, so that RemoveWholeGenomeRecords can take it out before a new
  // pass and leave the other errors in place.
  error.fromWholeGenomeCheck = true;
  return error;
}

// The game folds the number of an expression that it doesn't have.
void CheckExpression(int expression, TargetGame game, std::vector<GeneticError>& errors) {
  const std::vector<std::string>& names = GetFacialExpressionNames(static_cast<int>(game));
  const int count = static_cast<int>(names.size());
  if (expression < count) return;
  // With 6 names, for example, a stored 8 is read as 2, while 5 is the highest number that is read
  // as it stands.
  const int read = expression % count;
  const std::string& name = names[static_cast<std::size_t>(read)];
  const bool plural = game != TargetGame::CreaturesAdventures;
  const std::string reader = game == TargetGame::CreaturesVillage      ? "Creatures Village and Playground"
                             : game == TargetGame::CreaturesAdventures ? "Creatures Adventures"
                                                                       : "Creatures 3 and Docking Station";
  GeneticError error = MakeError("Expression", expression, read, count - 1,
                                 reader + (plural ? " read" : " reads") + " this as " + name);
  error.description = "Expression: " + to_string(expression) + " read as " + to_string(read) + " (" + name +
                      ") by " + reader + " (valid: 0-" + to_string(count - 1) + ")";
  errors.push_back(std::move(error));
}

// Creatures Adventures takes the drives as a row of bytes: one that is no drive has no amount, and everything
// behind it is read one place early.
void CheckDrives(const Slots& slots, std::vector<GeneticError>& errors) {
  // The first map holds the drives as the pairs were stored, the second as the game reads them.
  // Comparing maps ignores order, so a shift that changes no drive or amount isn't an error.
  Drives stored, read;
  // Amounts are folded in the same way in both maps, 250 to 1 for example, so folding alone makes
  // no difference. If a drive occurs twice, the later amount wins in both.
  for (std::size_t slot = 0; slot < kSlotCount; slot += 2)
    if (slots[slot] < kDriveCount) stored[slots[slot]] = slots[slot + 1] % kAmountCount;

  std::array<std::size_t, kSlotCount / 2> readFrom{};
  std::string shift;
  std::size_t cursor = 0;
  // Notes where each of the four reads starts. With slots 255, 10, 3, 20 the first read finds no
  // drive and moves on by one, so the second takes 10 as its drive and 3 as its amount. The last
  // read starts at slot 6 at the latest, so its amount is still within the eight slots.
  for (std::size_t& from : readFrom) {
    from = cursor;
    if (slots[cursor] < kDriveCount) {
      read[slots[cursor]] = slots[cursor + 1] % kAmountCount;
      cursor += 2;
    } else {
      // Only the first slot without a drive is named, because that is where the shift begins.
      if (shift.empty()) shift = DriveSlotLabel(cursor) + " is None or past Comfort";
      cursor += 1;
    }
  }
  if (stored == read) return;

  const auto add = [&](std::size_t slot, std::size_t from, int maximum, const std::string& explanation) {
    // A slot read from another place can hold the same value by chance, and then there is nothing
    // to report.
    if (slots[slot] == slots[from]) return;
    GeneticError error = MakeError(DriveSlotLabel(slot), slots[slot], slots[from], maximum, explanation);
    error.description = error.field + ": " + to_string(slots[slot]) + " read as " + to_string(slots[from]) +
                        " (" + explanation + ")";
    errors.push_back(std::move(error));
  };
  for (std::size_t pair = 0; pair < readFrom.size(); ++pair) {
    const std::size_t slot = 2 * pair, from = readFrom[pair];
    if (slot == from) continue;
    add(slot, from, kDriveCount - 1,
        shift + ", so Creatures Adventures reads " + DriveSlotLabel(from) + " as this drive");
    // An amount is read only behind a valid drive. Without one, the game takes no amount for this
    // pair.
    if (slots[from] < kDriveCount)
      add(slot + 1, from + 1, kAmountCount - 1,
          "Creatures Adventures reads " + DriveSlotLabel(from + 1) + " as this amount");
  }
}

// The total has to fall by as many records as are erased, or it would no longer match the entries.
// Genes left without errors are dropped afterwards, so that they don't appear with an empty list.
void RemoveWholeGenomeRecords(GeneticErrorLog& log) {
  for (auto& [position, entry] : log.genes)
    log.totalCount -= static_cast<int>(
        std::erase_if(entry.errors, [](const GeneticError& error) { return error.fromWholeGenomeCheck; }));
  std::erase_if(log.genes, [](const auto& gene) { return gene.second.errors.empty(); });
}

}  // namespace

void DetectFacialExpressionErrors(const Genome& genome, const std::vector<Bytes>& geneBytes,
                                  const Bytes& trailingBytes, GeneticErrorLog& log) {
  const GameVersion* version = genome.GetGameVersion();
  // The index of a gene is also the index of its bytes, so both lists need the same length.
  if (!version || !version->IsDna3() || geneBytes.size() != genome.GetGeneCount()) return;

  // The genes are joined because a body can be too short for the fields read from it. The reads
  // then run on into the next gene, the end marker or the trailing bytes. Genes of 20 and 30 bytes
  // start at 0 and 20, and the marker at 50.
  Bytes stream;
  std::vector<std::size_t> starts;
  for (const Bytes& bytes : geneBytes) {
    starts.push_back(stream.size());
    stream.insert(stream.end(), bytes.begin(), bytes.end());
  }
  constexpr std::string_view kEndMarker = "gend";
  stream.insert(stream.end(), kEndMarker.begin(), kEndMarker.end());
  stream.insert(stream.end(), trailingBytes.begin(), trailingBytes.end());

  for (std::size_t i = 0; i < geneBytes.size(); ++i) {
    const auto* gene = dynamic_cast<const FacialExpressionGene*>(genome.GetGene(i));
    if (!gene) continue;
    const std::size_t body = starts[i] + static_cast<std::size_t>(version->GetGeneHeaderLength());
    const auto byteAt = [&](std::size_t position) {
      // Behind the whole stream there is nothing left to read, and the byte counts as 0.
      return body + position < stream.size() ? int{stream[body + position]} : 0;
    };
    std::vector<GeneticError> errors;
    CheckExpression(byteAt(0), genome.GetTargetGame(), errors);
    if (genome.GetTargetGame() == TargetGame::CreaturesAdventures) {
      Slots slots;
      for (std::size_t slot = 0; slot < kSlotCount; ++slot) slots[slot] = byteAt(kFirstSlot + slot);
      CheckDrives(slots, errors);
    }
    for (const GeneticError& error : errors)
      log.Add(i, GetGeneCategoryName(*gene), GetGeneShortName(*gene), error);
  }
}

void DetectGeneticErrorsFromSourceBytes(const Genome& genome, GeneticErrorLog& log) {
  std::vector<Bytes> geneBytes;
  for (const Gene* gene : genome.GetGenes()) {
    // One gene without source bytes would leave a gap in the stream, so the log stays as it is.
    if (!gene->sourceRecord) return;
    const auto source = gene->sourceRecord->GetSourceBytes();
    geneBytes.emplace_back(source.begin(), source.end());
  }
  DetectFacialExpressionErrors(genome, geneBytes, genome.tailBytes, log);
}

// Prefers to write the genome and read it again, which replaces the whole log with fresh findings.
// If that fails, only the records made here are renewed and the other errors in the log stay.
void RecheckGeneticErrors(const Genome& genome, GeneticErrorLog& log) {
  GenomeReader reader;
  Genome reread;
  Bytes bytes = genome.GetGenomeBytes();
  if (!bytes.empty() && reader.Parse(std::move(bytes), reread)) {
    // Has to come before the detection, which chooses its names and the drive check by target
    // game.
    reread.SetTargetGame(genome.GetTargetGame());
    log = std::move(reader.geneticErrors);
    DetectGeneticErrorsFromSourceBytes(reread, log);
    return;
  }

  // Without this, the detection below would add its records a second time.
  RemoveWholeGenomeRecords(log);
  if (!genome.GetGameVersion()) return;
  std::vector<Bytes> geneBytes;
  for (const Gene* gene : genome.GetGenes())
    geneBytes.push_back(GeneRecordBytes(*gene, *genome.GetGameVersion()));
  DetectFacialExpressionErrors(genome, geneBytes, {}, log);
}

void SetGeneticErrors(Genome& genome, GeneticErrorLog log) {
  // The log may come from a genome that was only read for the recheck, so no pointer to one of its
  // genes is kept.
  log.currentGene = nullptr;
  // Links each entry to the gene now at its position by unique id. An entry whose position has no
  // gene keeps the id it had.
  for (auto& [position, entry] : log.genes)
    if (const Gene* gene = genome.GetGene(position)) entry.uniqueId = gene->uniqueId;
  genome.geneticErrors = std::move(log);
}

bool ChangeTargetGame(Genome& genome, TargetGame game) {
  if (genome.GetTargetGame() == game) return false;
  // The recheck reads the target game from the genome, so it has to be set first. The work is done
  // on a copy of the log, which replaces the stored one at the end.
  genome.SetTargetGame(game);
  GeneticErrorLog log = genome.geneticErrors;
  RecheckGeneticErrors(genome, log);
  SetGeneticErrors(genome, std::move(log));
  return true;
}
