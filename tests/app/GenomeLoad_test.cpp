#include "app/GenomeLoad.h"

#include <gtest/gtest.h>

#include "analysis/validation/GeneticErrorsReport.h"
#include "support/files.h"

TEST(GenomeLoad, GeneticErrorsStayWithTheirGenes) {
  LoadRequest request;
  request.source.path = SamplePath("sample-c3.gen");
  const LoadedGenome loaded = LoadGenome(request);
  ASSERT_TRUE(loaded.genome) << loaded.error;
  const auto findPosition = [&] { return ListGenesWithErrors(*loaded.genome).at(0).position; };
  const int position = findPosition();
  loaded.genome->RemoveGene(1);
  EXPECT_EQ(findPosition(), position - 1);
}
