#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "analysis/crossover/OffspringSimulation.h"
#include "utils/BackgroundThread.h"

namespace Crossover {

enum class FileStatus { Pending, Checked, OtherGame, Unreadable };

// What breeding with the genome of one file would give.
struct FileResult {
  FileStatus status = FileStatus::Pending;
  std::string message;  // why it is unreadable
  int game = 0;
  std::size_t geneCount = 0;
  std::size_t outOfOrder = 0;
  std::size_t worstCrossover = 0;
  SimulationStats stats;  // without the counts of links
};

// The ".gen" files of a folder by name, hidden ones left out. False when the folder can't be read.
bool ListGenomeFiles(const std::string& folder, std::vector<std::string>& paths);

FileResult CheckFile(const Strand& thisGenome, const std::string& path, SimulationOptions options,
                     const std::stop_token& stop = {});

// Called for each file, on the thread that checked it.
using FileReport = std::function<void(std::size_t file, FileResult result)>;

// Checks files on several threads until the job is stopped; the files in hand are then given up. 0 threads:
// as many as the machine has.
void CheckFiles(std::shared_ptr<BackgroundJob> job, Strand thisGenome, SimulationOptions options,
                std::vector<std::string> paths, FileReport report, unsigned threads = 0);

// What the dialog shows of a run.
struct FolderRun {
  int game = 0;
  SimulationOptions options;
  std::vector<std::string> paths;
  std::vector<FileResult> results;  // one for each path
  std::size_t checkedCount = 0;
  bool isRunning = false;
};
std::string SummarizeFolderRun(const FolderRun& run);

enum class FolderColumn : int { File, Genes, OutOfOrder, Affected, TenOrMore, WorstCrossover };
constexpr int kFolderColumnCount = 6;
std::array<std::string, kFolderColumnCount> FormatFolderRow(const FolderRun& run, std::size_t file);
// Checked files come first. `column` is a FolderColumn or -1.
void SortFolderRows(const FolderRun& run, std::vector<std::size_t>& files, int column, bool ascending);

}  // namespace Crossover
