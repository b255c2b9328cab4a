#include "app/GenomeLoad.h"

#include "analysis/validation/GeneticErrorDetection.h"
#include "game/install/GameIdentity.h"
#include "model/formats/GenomeReader.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NeuronNames.h"
#include "utils/Sha256.h"

namespace {

constexpr const char* kUnknown = "unknown";  // is no digest of anything

// The captions that the recovered work was saved with, else those of its file. That file is read in any case:
// a save keeps what else it holds. True when there were any with the work.
bool LoadRecoveredCaptions(Genome& genome, const LoadRequest& request) {
  if (!request.source.IsUntitled()) LoadCaptions(genome, request.source);
  GeneAnnotationManager captions;
  SVRuleNotesManager ruleNotes;
  if (request.recovery->captionPath.empty() ||
      !CaptionFile().LoadCaptionsForGenome(request.recovery->captionPath, genome.GetGame(), &captions,
                                           &ruleNotes))
    return false;
  // The file may hold somebody else's by now, but also these: of a save that the program didn't survive.
  CaptionFileInfo& info = genome.captionFileState.info;
  const WorkBase& base = request.recovery->base;
  if (!(captions == genome.captions && ruleNotes == genome.ruleNotes))
    info.digest = info.IsFrom(base.captionPath) ? base.captionDigest : kUnknown;
  genome.captions = std::move(captions);
  genome.ruleNotes = std::move(ruleNotes);
  return true;
}

// What the source's genome was when the recovered work on it began, or what it is if that work was saved.
std::string FindBase(const LoadRequest& request, const Bytes& recovered) {
  if (request.source.IsUntitled()) return {};
  const std::string present = ComputeGenomeDigest(request.source);
  if (present == ComputeSha256Hex(recovered.data(), recovered.size())) return present;
  const std::string& base = request.recovery->base.genomeDigest;
  return base.empty() ? kUnknown : base;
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
    result.captionsRecovered = LoadRecoveredCaptions(*genome, request);
    result.digest = FindBase(request, reader.bytes);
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
