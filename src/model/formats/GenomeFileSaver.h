#pragma once
#include <string>

#include "model/formats/GenomeFile.h"

class Genome;

enum class CaptionOutcome {
  Saved,    // or there was nothing to save
  Skipped,  // the user keeps captions only in the species defaults, or those on the disk were to stay
  Failed
};

struct GenomeSaveResult {
  bool saved = false;
  CaptionOutcome captions = CaptionOutcome::Failed;
  std::string message;  // for the user: why nothing was saved, or what is wrong with the captions
  std::string digest;   // of the genome as it is on the disk now; ComputeGenomeDigest would give the same
};

// Writes a genome to its place, with captions and notes beside it or, in an archive, next to it. Everything
// else in a container stays as it was. A failure leaves the old file whole. With keepCaptions, captions that
// the target has already stay too.
GenomeSaveResult SaveGenome(const Genome& genome, const GenomeSource& target, bool keepCaptions = false);
