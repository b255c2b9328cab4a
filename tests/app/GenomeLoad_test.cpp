/*
 * Loads genomes from files and checks what has to stay right around them: error positions after a
 * gene is removed, captions restored from an autosave, and names read from game data files. The
 * last test changes global settings and has to put them back.
 */
#include "app/GenomeLoad.h"

#include <gtest/gtest.h>

#include "analysis/validation/GeneticErrorsReport.h"
#include "model/core/ModelSettings.h"
#include "model/formats/GenomeFileSaver.h"
#include "model/vocabulary/GameNames.h"
#include "support/files.h"

TEST(GenomeLoad, GeneticErrorsStayWithTheirGenes) {
  LoadRequest request;
  request.source.path = SamplePath("sample-c3.gen");
  const LoadedGenome loaded = LoadGenome(request);
  ASSERT_TRUE(loaded.genome) << loaded.error;
  // Builds the list anew on each call. Removing gene 1 moves every later gene up by one, so the
  // first faulty gene must be reported one position lower.
  const auto findPosition = [&] { return ListGenesWithErrors(*loaded.genome).at(0).position; };
  const int position = findPosition();
  loaded.genome->RemoveGene(1);
  EXPECT_EQ(findPosition(), position - 1);
}

TEST(GenomeLoad, RecoveredCaptionsGoBackIntoTheirFile) {
  const TempFolder folder;
  const Bytes genes = ReadBytes(SamplePath("sample-c1.gen"));
  Bytes captions{2, 0, 1, 0, 2, 0, 1, 0, 0, 0, 0, 0, 4, 0, 'm', 'i', 'n', 'e', 0, 0};
  WriteBytes(folder / "a.gen", genes);
  // The tail 9, 8, 7 stands for content that saving has to carry over behind the captions.
  WriteBytes(folder / "a.gno", Bytes{0, 0, 9, 8, 7});
  WriteBytes(folder / "copy.autosave", genes);
  WriteBytes(folder / "copy.gno", captions);
  LoadRequest request;
  request.source.path = folder / "a.gen";
  // The optional must hold a value before its paths can be set through the arrow.
  request.recovery.emplace();
  request.recovery->autosavePath = folder / "copy.autosave";
  request.recovery->captionPath = folder / "copy.gno";
  const LoadedGenome loaded = LoadGenome(request);
  ASSERT_TRUE(loaded.genome) << loaded.error;
  SaveGenome(*loaded.genome, request.source);
  captions.insert(captions.end(), {9, 8, 7});  // what else the file holds
  EXPECT_EQ(ReadBytes(folder / "a.gno"), captions);
}

TEST(GenomeLoad, ReadsTheNameFilesAgain) {
  const TempFolder folder;
  // The function refers to the local folder but sits in global settings, so it must be removed
  // before this test ends.
  ModelSettings::Get().findGameDataFile = [&](int, std::string_view name) {
    return folder / std::string(name);
  };
  LoadRequest request;
  request.source.path = SamplePath("sample-c1.gen");
  LoadGenome(request);
  // No name file exists yet, so the number itself serves as the name.
  EXPECT_EQ(GetPoseName(0, 1), "0");
  // The length 6 is given because the text contains a zero byte, at which a plain string would
  // end.
  WriteBytes(folder / "PoseName.txt", ToBytes(std::string_view("\4\0calm", 6)));
  LoadGenome(request);
  EXPECT_EQ(GetPoseName(0, 1), "calm");
  ModelSettings::Get() = {};
  // Goes with the reset above, so that later tests don't keep "calm".
  MarkVersionDataStale(1);
}
