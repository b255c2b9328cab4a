#pragma once
#include <string>

class Genome;
struct GenomeSource;

// Analysis windows keep the fingerprint of each genome whose genes they name, to notice when it has changed:
// the digest of the bytes that saving would write. Empty when there are none.
std::string GenomeFingerprint(const Genome* genome);
// The same for a genome on the disk.
std::string GenomeFileFingerprint(const GenomeSource& source);

// What has no fingerprint counts as changed.
inline bool IsSameGenome(const std::string& stored, const std::string& fresh) {
  return !stored.empty() && stored == fresh;
}
