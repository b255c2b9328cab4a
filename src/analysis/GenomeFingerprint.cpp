/*
 * Hashes the bytes that a genome serializes to. A genome on the disk is first read into memory and
 * then takes the same path, so both digests can be compared; no genome, no bytes, a failed read or
 * a standard exception gives an empty string.
 */
#include "analysis/GenomeFingerprint.h"

#include <exception>

#include "model/core/Genome.h"
#include "model/formats/GenomeFile.h"
#include "model/formats/GenomeReader.h"
#include "utils/Sha256.h"

std::string GenomeFingerprint(const Genome* genome) {
  if (!genome) return {};
  try {
    const Bytes bytes = genome->GetGenomeBytes();
    return bytes.empty() ? std::string() : ComputeSha256Hex(bytes.data(), bytes.size());
  } catch (const std::exception&) {
    return {};
  }
}

std::string GenomeFileFingerprint(const GenomeSource& source) {
  // Without a name it isn't settled which genome of the file is meant.
  if (source.genomeName.empty() && GetGenomeFileKind(source.path) == GenomeFileKind::Agents) return {};
  try {
    GenomeReader reader;
    const auto genome = MakeGenome();
    return ReadGenome(reader, source, *genome) ? GenomeFingerprint(genome.get()) : std::string();
  } catch (const std::exception&) {
    return {};
  }
}
