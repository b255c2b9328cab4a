#include "app/GenomeLoad.h"

#include "analysis/validation/GeneticErrorDetection.h"
#include "game/install/GameIdentity.h"
#include "model/formats/GenomeReader.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NeuronNames.h"
#include "utils/Sha256.h"

namespace {

// The captions that the recovered work was saved with, else those of its file. That file is read in any case:
// a save keeps what else it holds.
void LoadRecoveredCaptions(Genome& genome, const LoadRequest& request) {
  if (!request.source.IsUntitled()) LoadCaptions(genome, request.source);
  const std::string& path = request.recovery->captionPath;
  if (!path.empty())
    CaptionFile().LoadCaptionsForGenome(path, genome.GetGame(), &genome.captions, &genome.ruleNotes);
}

// Whether the user saved the file again after its unsaved work was copied. The time of an archive tells
// nothing about one of its genomes.
bool IsNewerThanRecoveredWork(const LoadRequest& request) {
  if (IsMultiGenomeContainer(request.source.path)) return false;
  std::error_code error;
  const auto saved = std::filesystem::last_write_time(request.source.path, error);
  return !error && saved > request.recovery->writtenAt;
}

void ReadInto(LoadedGenome& result, const LoadRequest& request) {
  auto genome = MakeGenome();
  GenomeReader reader;
  bool read = false;
  if (request.recovery) {
    // The name ends in ".autosave", so it is read as a plain genome, wherever the work came from.
    read = reader.LoadFile(request.recovery->autosavePath, *genome);
  } else {
    read = ReadGenome(reader, request.source, *genome);
  }
  result.error = reader.errorMessage;
  result.geneticErrorCount = reader.geneticErrorCount;
  result.geneCount = genome->GetGeneCount();
  if (!read) return;

  result.notes = std::move(reader.warnings);
  if (genome->GetGame() == 3)
    genome->SetTargetGame(request.targetGame
                              ? *request.targetGame
                              : DetectEngineDialect(request.source.path, request.readOnlySource));
  // The user may have changed the name files.
  MarkVersionDataStale(genome->GetGame());
  NeuronNameRegistry::Instance().Load(genome->GetGame());
  DetectGeneticErrorsFromSourceBytes(*genome, reader.geneticErrors);
  SetGeneticErrors(*genome, std::move(reader.geneticErrors));
  if (request.recovery) {
    LoadRecoveredCaptions(*genome, request);
    result.digest = IsNewerThanRecoveredWork(request) ? "another" : ComputeGenomeDigest(request.source);
  } else {
    result.digest = ComputeSha256Hex(reader.bytes.data(), reader.bytes.size());
    LoadCaptions(*genome, request.source);
  }
  genome->modified = request.recovery.has_value();
  result.genome = std::move(genome);
}

}  // namespace

LoadedGenome LoadGenome(const LoadRequest& request) {
  LoadedGenome result;
  try {
    ReadInto(result, request);
  } catch (const std::exception& exception) {
    result.genome.reset();
    result.error = std::string("Exception loading genome: ") + exception.what();
  }
  return result;
}
