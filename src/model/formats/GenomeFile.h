#pragma once
#include <string>
#include <vector>

#include "utils/SafeFile.h"

class Genome;
class GenomeReader;

// Where a genome lives on the disk.
struct GenomeSource {
  std::string path;        // empty for an untitled genome
  std::string genomeName;  // which genome of an archive or egg; as stored, never a path

  bool IsUntitled() const { return path.empty(); }
  bool operator==(const GenomeSource&) const = default;
};

// What kind of file holds the genome; the extension decides, whatever its case.
enum class GenomeFileKind { Plain, Creature, Agents, Export, Egg };
GenomeFileKind GetGenomeFileKind(const std::string& path);
// Archives and eggs: their genomes have names.
bool IsMultiGenomeContainer(const std::string& path);

// The names of the genomes in an archive or egg.
bool ListGenomes(std::string& error, const std::string& path, std::vector<std::string>& names);

// The genome's bytes as the source holds them. Without a genome name an egg gives the mother's.
bool ExtractGenomeBytes(std::string& error, const GenomeSource& source, Bytes& bytes);
// Reads the genome of any source. For whoever opens what the user chose.
bool ReadGenome(GenomeReader& reader, const GenomeSource& source, Genome& genome);

// The digest of the genome's bytes as they are on the disk now; empty when they can't be read.
std::string ComputeGenomeDigest(const GenomeSource& source);

// Captions and notes that belong to a source, or the species defaults, as the settings say. Replaces those
// that the genome has.
void LoadCaptions(Genome& genome, const GenomeSource& source);

// The file that holds a genome's captions, for all kinds but archives.
std::string GetCaptionPath(const GenomeSource& source);
// The entry of an archive that holds the captions of a genome in it.
std::string GetCaptionEntryName(const std::string& genomeName);
// How `sourcePath` of captions names such an entry.
std::string GetCaptionEntryPath(const GenomeSource& source);

// "norn", or "norn.gen in pack" for a genome that has a name in its file.
std::string DescribeSource(const GenomeSource& source);
