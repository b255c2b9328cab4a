#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "model/core/Genome.h"
#include "model/formats/GenomeFile.h"

// Where an analysis window takes a genome from.
struct PartnerSource {
  enum class Kind { None, File, Window };
  Kind kind = Kind::None;
  GenomeSource file = {};       // for a file
  bool readOnlySource = false;  // handed back when a main window opens the file
  int windowNumber = 0;         // for a genome that is open in a main window

  bool IsSame(const PartnerSource& other) const;
};

// The step that failed. Windows word it differently.
enum class PartnerFailure {
  None,
  Cancelled,  // no genome was chosen
  List,       // the archive or egg can't be read
  Empty,      // it holds no genome
  Gone,       // it no longer holds the one that the source names
  Extract,    // the genome can't be taken out of it
  Read
};

struct PartnerGenome {
  std::unique_ptr<Genome> genome;  // null on failure
  GenomeSource source;             // with the name of the genome in an archive or egg, once it is settled
  PartnerFailure failure = PartnerFailure::None;
  std::string reason;
};

// Asks which of several genomes is meant. Empty when the user cancelled.
using ChooseGenomeName = std::function<std::string(const std::vector<std::string>& names)>;

// Reads a genome of any kind of file with its captions; writes nothing anywhere. Never throws.
PartnerGenome LoadPartnerGenome(const GenomeSource& source, const ChooseGenomeName& choose);

// A genome that is open in a window as its file would hold it after saving, with captions and notes. One that
// can't be saved is copied as it is.
std::unique_ptr<Genome> CopyOpenGenome(const Genome& genome);
