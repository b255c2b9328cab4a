#pragma once
#include <cstddef>
#include <string>

#include "model/formats/GenomeFile.h"
#include "notes/CaptionFile.h"

class Genome;

enum class CaptionOutcome {
  Saved,    // or there was nothing to save
  Skipped,  // the user keeps captions only in the species defaults, or those on the disk were to stay
  Failed
};

// Digests of what lies at a genome's place; empty where there is nothing.
struct StoredWork {
  std::string genome;
  std::string captions;
};

struct SaveConditions {
  // Captions that the target has already stay.
  bool keepCaptions = false;
  // Nothing is saved over the work of others: a genome with another digest than this one (if there is one),
  // or captions and notes that it neither has itself nor was read with.
  bool protectOthers = false;
  std::string knownGenome;
  // What the user agreed to replace all the same.
  StoredWork agreed;
};

struct GenomeSaveResult {
  bool saved = false;
  CaptionOutcome captions = CaptionOutcome::Failed;
  std::string message;  // for the user: why nothing was saved, or what is wrong with the captions
  std::string digest;   // of the genome as it is on the disk now; ComputeGenomeDigest would give the same
  CaptionFileInfo captionInfo;  // of the captions as they are on the disk now, if they were written

  // Nothing was saved, because somebody else's work is there.
  bool othersGenome = false;
  std::size_t othersCaptionCount = 0;  // captions and notes that would be lost
  StoredWork present;
  bool HasConflict() const { return othersGenome || othersCaptionCount > 0; }
};

// Writes a genome to its place, with captions and notes beside it or, in an archive, next to it. Everything
// else in a container stays as it was. A failure leaves the old file whole. Other running copies of the
// program that save into the same folder wait meanwhile.
GenomeSaveResult SaveGenome(const Genome& genome, const GenomeSource& target,
                            const SaveConditions& conditions = {});
