/*
 * Provides genomes to analysis windows, from a file or from a genome in memory. LoadPartnerGenome
 * wraps Read, which settles the entry of a container through ChooseEntry, parses the bytes and
 * loads the captions. Each step returns its own PartnerFailure, and a standard exception on the
 * way becomes a failure with a reason. CopyOpenGenome goes through bytes too: it serializes the
 * genome and parses the result.
 */
#include "analysis/PartnerSource.h"

#include <algorithm>
#include <new>

#include "model/formats/GenomeReader.h"

namespace {

// Settles which genome of an archive or egg is meant.
PartnerFailure ChooseEntry(GenomeSource& source, const ChooseGenomeName& choose, std::string& reason) {
  std::vector<std::string> names;
  if (!ListGenomes(reason, source.path, names)) return PartnerFailure::List;
  if (names.empty()) return PartnerFailure::Empty;
  // A name that is already settled is only checked against the present contents; the user isn't
  // asked again.
  if (!source.genomeName.empty())
    return std::ranges::count(names, source.genomeName) > 0 ? PartnerFailure::None : PartnerFailure::Gone;
  // The function is called only for two or more genomes, so callers may pass an empty one when the
  // source is a plain file or names its genome.
  std::string name = names.size() == 1 ? names.front() : choose(names);
  if (name.empty()) return PartnerFailure::Cancelled;
  source.genomeName = std::move(name);
  return PartnerFailure::None;
}

PartnerFailure Read(const ChooseGenomeName& choose, PartnerGenome& result) {
  auto genome = MakeGenome();
  GenomeReader reader;
  bool read = false;
  if (IsMultiGenomeContainer(result.source.path)) {
    const PartnerFailure failure = ChooseEntry(result.source, choose, result.reason);
    if (failure != PartnerFailure::None) return failure;
    Bytes bytes;
    if (!ExtractGenomeBytes(result.reason, result.source, bytes)) return PartnerFailure::Extract;
    read = reader.Parse(std::move(bytes), *genome);
  } else {
    read = reader.LoadFile(result.source.path, *genome);
  }
  if (!read) {
    result.reason = reader.errorMessage;
    return PartnerFailure::Read;
  }
  // Needs the source after ChooseEntry, which has filled in the name of the chosen genome.
  LoadCaptions(*genome, result.source);
  // Handed over as the last step, so a failure or an exception before it leaves the pointer null.
  result.genome = std::move(genome);
  return PartnerFailure::None;
}

}  // namespace

// Whether the source is read-only doesn't count. Two sources of kind None are the same.
bool PartnerSource::IsSame(const PartnerSource& other) const {
  if (kind != other.kind) return false;
  if (kind == Kind::File) return file == other.file;
  return kind == Kind::None || windowNumber == other.windowNumber;
}

PartnerGenome LoadPartnerGenome(const GenomeSource& source, const ChooseGenomeName& choose) {
  PartnerGenome result;
  result.source = source;
  try {
    result.failure = Read(choose, result);
  } catch (const std::exception& exception) {
    // Lack of memory gets a wording of its own, since the text of bad_alloc is meant for
    // programmers.
    const bool memory = dynamic_cast<const std::bad_alloc*>(&exception);
    result.reason = memory ? kNotEnoughMemory : exception.what();
    result.failure = PartnerFailure::Read;
  }
  return result;
}

std::unique_ptr<Genome> CopyOpenGenome(const Genome& genome) {
  auto copy = MakeGenome();
  GenomeReader reader;
  Bytes bytes = genome.GetGenomeBytes();
  // Without bytes, or when they can't be parsed again, the genome is cloned directly.
  if (bytes.empty() || !reader.Parse(std::move(bytes), *copy)) return genome.CloneWithNotes();
  copy->SetTargetGame(genome.GetTargetGame());
  copy->captions = genome.captions;
  copy->ruleNotes = genome.ruleNotes;
  return copy;
}
