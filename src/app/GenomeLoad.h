#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "model/core/Genome.h"
#include "model/formats/AutosaveFiles.h"
#include "model/formats/GenomeFile.h"

// What a window is asked to show.
struct LoadRequest {
  GenomeSource source;
  bool readOnlySource = false;
  std::optional<TargetGame> targetGame;  // else that of the installation the genome lies in

  // Unsaved work to read in place of the source. Its files are this window's as long as it has the slot.
  std::optional<RecoverableWork> recovery;
  std::unique_ptr<AutosaveSlot> recoverySlot;
};

struct LoadedGenome {
  std::unique_ptr<Genome> genome;  // null when it could not be read
  // Of the genome in the file; of the one that recovered work is based on, so that saving asks first when the
  // file holds another one by now.
  std::string digest;
  bool captionsRecovered = false;
  std::string error;
  int geneticErrorCount = 0;
  std::size_t geneCount = 0;  // also of a genome that failed half-way
  std::vector<std::string> notes;
};

// Reads a genome with its captions and genetic errors. Needs no window: it runs on a thread of its own.
LoadedGenome LoadGenome(const LoadRequest& request);
