/*
 * Tests checking one genome against every genome file in a folder. The files are listed first,
 * then a background job hands in one result per file by index, and the table rows, the summary and
 * the sorting are made from the collected run. The tests cover unusual folder entries, stopping in
 * the middle, and the order of rows.
 */
#include "analysis/crossover/FolderCheck.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <chrono>
#include <condition_variable>
#include <mutex>

#include "support/CrossoverPair.h"
#include "support/files.h"

using namespace Crossover;
using testing::ElementsAre;

namespace {

// Takes the results of a check until all have come.
struct Collector {
  // The report callback writes to the run while the test waits, so both go through the mutex until
  // the results are in.
  FolderRun run;
  std::mutex mutex;
  std::condition_variable changed;

  explicit Collector(const TempFolder& folder) {
    EXPECT_TRUE(ListGenomeFiles(folder / "", run.paths));
    // Results arrive by file index and in no promised order, so there must be a slot for every
    // path before the job begins.
    run.results.resize(run.paths.size());
    run.game = 3;
    run.options = {.includeRandomEvents = true};
  }
  FileReport MakeReport() {
    // The callback holds a pointer to this collector, which therefore has to outlive the job's
    // reports; the tests declare it before the job owner.
    return [this](std::size_t file, FileResult result) {
      const std::lock_guard lock(mutex);
      run.results[file] = std::move(result);
      // Counted only after the result is stored, so that a full count means every slot is filled.
      ++run.checkedCount;
      changed.notify_all();
    };
  }
  bool Wait() {
    std::unique_lock lock(mutex);
    // Gives false after 60 seconds, so a file that blocks the check fails the test instead of
    // hanging it.
    return changed.wait_for(lock, std::chrono::seconds(60),
                            [this] { return run.checkedCount == run.paths.size(); });
  }
};

}  // namespace

TEST(FolderCheck, ComesToTheEndOfAFolderWithAnythingInIt) {
  TempFolder folder;
  WriteBytes(folder / "a.GEN", GenomeWithIds(SixtyWithOneMoved()));
  WriteBytes(folder / "c1.gen", GenomeWithIds({1, 2, 3}, 1));
  WriteBytes(folder / "damaged.gen", ToBytes("dna3gene"));
  WriteBytes(folder / "huge.gen", ToBytes("dna3"));
  // The cast matters, as 3 << 30 overflows a 32 bit int. The file gets its size of 3 GiB without
  // the test having to write that much.
  std::filesystem::resize_file(folder / "huge.gen", std::uintmax_t{3} << 30);
  WriteBytes(folder / "many.gen", GenomeWithIds(std::vector<int>(10'001, 1)));
  WriteBytes(folder / ".hidden.gen", GenomeWithIds({1}));
  WriteBytes(folder / "notes.txt", ToBytes("gene"));
  std::filesystem::create_directory(folder / "folder.gen");
  // Opening a pipe for reading normally blocks until something writes to it, so it must not get
  // into the list of files.
  ASSERT_EQ(::mkfifo((folder / "pipe.gen").c_str(), 0600), 0);

  Collector collector(folder);
  FolderRun& run = collector.run;
  BackgroundJobOwner job;
  CheckFiles(job.Begin(), StrandOf(GenomeWithIds(kSixty)), run.options, run.paths, collector.MakeReport());
  ASSERT_TRUE(collector.Wait());
  std::vector<std::string> cells;
  for (std::size_t i = 0; i < run.paths.size(); ++i)
    for (const std::string& cell : FormatFolderRow(run, i)) cells.push_back(cell);
  // Nine entries were made, but the hidden file, the text file, the folder and the pipe are not
  // listed. An upper case extension is accepted. The percentages are shares of 10,000 simulations,
  // so 3,384 affected offspring show as 33.8%.
  EXPECT_THAT(cells,
              ElementsAre("a.GEN", "60", "1", "33.8%", "1.0%", "30",                                      //
                          "c1.gen", "3", "From Creatures 1", "", "", "",                                  //
                          "damaged.gen", "", "Can't read: The genome has no 'gend' marker.", "", "", "",  //
                          "huge.gen", "", "Can't read: it is too large for a genome", "", "", "",         //
                          "many.gen", "", "Can't read: The genome has more than 10,000 genes.", "", "", ""));
  EXPECT_EQ(
      SummarizeFolderRun(run),
      "Finished checking 5 files. 1 file was from another game and was skipped. 3 files could not be read "
      "and were skipped. Each file was tested in 10,000 simulations. Includes random gene deletions and "
      "duplications. Byte mutations are excluded.");
}

TEST(FolderCheck, GivesUpTheFilesInHandWhenItIsStopped) {
  TempFolder folder;
  // Odd files match the genome in 4,000 * 4,000 = 16 million pairs, which is allowed but slow;
  // even files share no gene with it. No file may be finished before the job is stopped.
  for (int i = 0; i < 40; ++i)
    WriteBytes(folder / (std::to_string(i) + ".gen"), GenomeWithIds(std::vector<int>(4'000, i % 2)));
  Collector collector(folder);
  BackgroundJobOwner job;
  CheckFiles(job.Begin(), StrandOf(GenomeWithIds(std::vector<int>(4'000, 1))), {}, collector.run.paths,
             collector.MakeReport());
  job.Stop();
  // Read without the mutex, so this relies on no report coming in once Stop has returned.
  EXPECT_EQ(collector.run.checkedCount, 0u);
  EXPECT_THAT(SummarizeFolderRun(collector.run),
              testing::StartsWith("Stopped after checking 0 of 40 files."));

  std::stop_source stop;
  stop.request_stop();
  const Strand genome = StrandOf(GenomeWithIds({1, 2}));
  WriteBytes(folder / "0.gen", GenomeWithIds({1, 2}));
  // The same call without a stop succeeds, which shows that the next result comes from the stop
  // and not from the file.
  EXPECT_EQ(CheckFile(genome, folder / "0.gen", {}).status, FileStatus::Checked);
  EXPECT_EQ(CheckFile(genome, folder / "0.gen", {}, stop.get_token()).status, FileStatus::Unreadable);
  const auto analysis = AnalysePair(kSixty, SixtyWithOneMoved());
  EXPECT_GT(RunSimulations(analysis, {}).offspringAffected, 0);
  EXPECT_EQ(RunSimulations(analysis, {}, stop.get_token()).offspringAffected, 0);
}

TEST(FolderCheck, SortsCheckedFilesFirst) {
  FolderRun run;
  run.paths = {"a", "b", "c", "d"};
  run.results.resize(4);
  for (const std::size_t i : {0, 2, 3}) run.results[i].status = FileStatus::Checked;
  run.results[1].status = FileStatus::OtherGame;
  run.results[1].geneCount = 900;
  run.results[0].geneCount = 10;
  run.results[2].geneCount = 30;
  run.results[3].geneCount = 10;
  run.results[3].stats.offspringAffected = 5;
  const auto sorted = [&](int column, bool ascending) {
    std::vector<std::size_t> files{0, 1, 2, 3};
    SortFolderRows(run, files, column, ascending);
    return files;
  };
  // File 3 leads because its offspring were affected, 0 and 2 are equal and keep their order, and
  // the file from another game comes last.
  EXPECT_THAT(sorted(-1, false), ElementsAre(3, 0, 2, 1));
  // File 1 stays last in spite of its 900 genes. Files 3 and 0 tie at 10 and fall back on the
  // affected offspring, and that order is not reversed when the column ascends.
  EXPECT_THAT(sorted(static_cast<int>(FolderColumn::Genes), false), ElementsAre(2, 3, 0, 1));
  EXPECT_THAT(sorted(static_cast<int>(FolderColumn::Genes), true), ElementsAre(3, 0, 2, 1));
  EXPECT_THAT(sorted(static_cast<int>(FolderColumn::File), false), ElementsAre(3, 2, 0, 1));
}
