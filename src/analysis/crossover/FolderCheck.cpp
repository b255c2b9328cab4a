/*
 * Compares one genome with the genome files of a folder and turns the outcomes into a summary,
 * table cells and a row order. In CheckFiles several threads take files from a shared counter;
 * CheckFile reads, analyses and simulates one, and the result goes to the report callback. The
 * text and sorting functions work on a FolderRun that the caller fills. They know a file by its
 * index in the paths, which also stands for the name order that ListGenomeFiles gives.
 */
#include "analysis/crossover/FolderCheck.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <thread>
#include <tuple>
#include <utility>

#include "analysis/crossover/CrossoverTexts.h"
#include "model/formats/GenomeReader.h"
#include "model/vocabulary/RateTexts.h"
#include "utils/LetterCase.h"
#include "utils/SafeFile.h"
#include "utils/TextEncoding.h"

namespace fs = std::filesystem;

namespace Crossover {

namespace {

// The Community Edition lets genomes grow to some 15 million bytes.
constexpr std::uint64_t kLargestGenome = 16 * 1024 * 1024;

bool ReadFile(const std::string& path, Strand& strand, std::string& error) {
  Bytes bytes;
  const ReadResult read = ReadWholeFileBytes(path, bytes, kLargestGenome);
  if (read) return ReadStrand(bytes, strand, error);
  error = read.stage == ReadStage::TooLarge ? "it is too large for a genome" : "it can't be opened";
  return false;
}

void Check(const Strand& thisGenome, const std::string& path, SimulationOptions options,
           const std::stop_token& stop, FileResult& result) {
  // The worst outcome is set first, so that an early return after a failed read or analysis leaves
  // the file unreadable. Checked is set last, once the other fields are filled.
  result.status = FileStatus::Unreadable;
  Strand strand;
  if (!ReadFile(path, strand, result.message)) return;
  result.game = strand.game;
  // Counted before the strand is moved into Analyse, and before the games are compared, because
  // the row of a file from another game shows its gene count too.
  result.geneCount = strand.CountGenes();
  if (strand.game != thisGenome.game) {
    result.status = FileStatus::OtherGame;
    return;
  }
  const auto analysis = Analyse(thisGenome, std::move(strand), result.message, stop);
  if (!analysis) return;
  result.outOfOrder = analysis->CountCrossedLinks();
  for (const Link& link : analysis->links)
    result.worstCrossover = std::max(result.worstCrossover, analysis->WorstLinkEffect(link));
  result.stats = RunSimulations(analysis, options, stop);
  result.stats.linkCounts = {};
  result.status = FileStatus::Checked;
}

std::string CountSkipped(std::size_t count, const char* one, const char* many) {
  if (count == 0) return {};
  return count == 1 ? std::string(" 1 file ") + one : " " + std::to_string(count) + " files " + many;
}

}  // namespace

bool ListGenomeFiles(const std::string& folder, std::vector<std::string>& paths) {
  paths.clear();
  std::error_code error;
  // With an error code a folder that can't be read doesn't throw: the loop ends and the caller
  // gets false, with the paths found until then.
  fs::directory_iterator entry(folder, error);
  for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
    const std::string name = entry->path().filename().string();
    std::error_code entryError;  // a pipe would never end
    if (!name.starts_with('.') && ToLowerAscii(name).ends_with(".gen") && entry->is_regular_file(entryError))
      paths.push_back(entry->path().string());
  }
  // A directory is listed in no particular order. SortFolderRows relies on this sort when it takes
  // a file's index for its name.
  std::ranges::sort(paths);
  return !error;
}

FileResult CheckFile(const Strand& thisGenome, const std::string& path, SimulationOptions options,
                     const std::stop_token& stop) {
  FileResult result;
  try {
    Check(thisGenome, path, options, stop, result);
  } catch (const std::bad_alloc&) {
    // The result is declared outside the try block, so what Check had filled in, such as the gene
    // count, survives beside the message.
    result.status = FileStatus::Unreadable;
    result.message = kNotEnoughMemory;
  }
  return result;
}

void CheckFiles(std::shared_ptr<BackgroundJob> job, Strand thisGenome, SimulationOptions options,
                std::vector<std::string> paths, FileReport report, unsigned threads) {
  if (threads == 0) threads = std::max(std::thread::hardware_concurrency(), 1u);
  // More threads than files would find nothing to do: 8 threads and 3 files start 3. An empty list
  // starts none, and then nothing is reported.
  threads = static_cast<unsigned>(std::min<std::size_t>(threads, paths.size()));
  // Shared by the threads without a lock, as all of it is const but the atomic counter. Each
  // thread's lambda holds a shared_ptr, so the last one to finish frees it.
  struct Files {
    const Strand thisGenome;
    const std::vector<std::string> paths;
    const FileReport report;
    std::atomic<std::size_t> next = 0;
  };
  const auto files = std::make_shared<Files>(std::move(thisGenome), std::move(paths), std::move(report));
  for (unsigned i = 0; i < threads; ++i)
    RunInBackground([job, files, options] {
      const std::stop_token stop = job->GetToken();
      // The increment gives each index to one thread. The stop is tested first, so that no further
      // file is taken after it; a file already in hand sees the same token through CheckFile.
      for (std::size_t file; !stop.stop_requested() && (file = files->next++) < files->paths.size();) {
        FileResult result = CheckFile(files->thisGenome, files->paths[file], options, stop);
        job->ReportBack([&] { files->report(file, std::move(result)); });
      }
    });
}

std::string SummarizeFolderRun(const FolderRun& run) {
  const std::size_t count = run.paths.size();
  if (count == 0) return "This folder has no .gen files.";
  std::string text;
  if (run.checkedCount < count)
    text = (run.isRunning ? "Checked " : "Stopped after checking ") + std::to_string(run.checkedCount) +
           " of " + std::to_string(count) + " files.";
  else
    text = "Finished checking " + CrossoverTextUtils::FormatCount(count, "file", "files") + ".";

  const auto countOf = [&](FileStatus status) {
    return static_cast<std::size_t>(std::ranges::count(run.results, status, &FileResult::status));
  };
  text += CountSkipped(countOf(FileStatus::OtherGame), "was from another game and was skipped.",
                       "were from another game and were skipped.");
  text += CountSkipped(countOf(FileStatus::Unreadable), "could not be read and was skipped.",
                       "could not be read and were skipped.");
  text += " Each file was tested in " + FormatThousands(kSimulationCount) + " simulations. ";
  text += run.options.includeRandomEvents
              ? "Includes random gene deletions and duplications. Byte mutations are excluded."
              : "Random gene deletions and duplications are excluded.";
  if (run.game == 2)
    text += std::string(" Uses ") + (run.options.communityEdition ? "the C2 Community Edition" : "stock C2") +
            "'s genome memory allocation.";
  return text;
}

// The cell numbers follow FolderColumn. A pending file shows its name alone; a skipped one has its
// reason in the OutOfOrder cell.
std::array<std::string, kFolderColumnCount> FormatFolderRow(const FolderRun& run, std::size_t file) {
  using CrossoverTextUtils::FormatShare;
  const FileResult& result = run.results[file];
  std::array<std::string, kFolderColumnCount> cells;
  cells[0] = ToReadableText(fs::path(run.paths[file]).filename().string());
  switch (result.status) {
    case FileStatus::Pending:
      break;
    case FileStatus::Checked:
      cells[1] = std::to_string(result.geneCount);
      cells[2] = std::to_string(result.outOfOrder);
      cells[3] = FormatShare(result.stats.offspringAffected, result.stats.simulations);
      cells[4] = FormatShare(result.stats.offspringTenOrMore, result.stats.simulations);
      cells[5] = std::to_string(result.worstCrossover);
      break;
    case FileStatus::OtherGame:
      cells[1] = std::to_string(result.geneCount);
      cells[2] = "From " + GetGameDisplayName(result.game);
      break;
    case FileStatus::Unreadable:
      cells[2] = "Can't read: " + result.message;
      break;
  }
  return cells;
}

void SortFolderRows(const FolderRun& run, std::vector<std::size_t>& files, int column, bool ascending) {
  const auto key = [&](std::size_t file) -> std::size_t {
    const FileResult& result = run.results[file];
    switch (static_cast<FolderColumn>(column)) {
      case FolderColumn::File:
        return file;  // the paths are in order
      case FolderColumn::Genes:
        return result.geneCount;
      case FolderColumn::OutOfOrder:
        return result.outOfOrder;
      case FolderColumn::Affected:
        return static_cast<std::size_t>(result.stats.offspringAffected);
      case FolderColumn::TenOrMore:
        return static_cast<std::size_t>(result.stats.offspringTenOrMore);
      case FolderColumn::WorstCrossover:
        return result.worstCrossover;
    }
    // Column -1 ends up here: with the same key for each file, the tie-break below decides alone.
    return 0;
  };
  std::ranges::sort(files, [&](std::size_t a, std::size_t b) {
    const FileResult& first = run.results[a];
    const FileResult& second = run.results[b];
    const bool isChecked = first.status == FileStatus::Checked;
    // Comes before the key, so that reversing the direction doesn't lift skipped or pending files
    // above checked ones.
    if (isChecked != (second.status == FileStatus::Checked)) return isChecked;
    // A valid order only because equal keys don't get here; when descending, each of them would
    // come before the other.
    if (key(a) != key(b)) return (key(a) < key(b)) == ascending;
    // The operands are swapped for the two counts but not for the index: more affected children
    // come first, then the earlier name. The index leaves no ties, so an unstable sort still gives
    // the same rows each time.
    return std::tie(second.stats.offspringAffected, second.stats.offspringTenOrMore, a) <
           std::tie(first.stats.offspringAffected, first.stats.offspringTenOrMore, b);
  });
}

}  // namespace Crossover
