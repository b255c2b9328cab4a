/*
 * Gives one way to reach a genome and its captions, whatever kind of file holds them. The
 * extension alone picks the kind, and from there ExtractGenomeBytes, ListGenomes and the caption
 * functions hand over to the code for archives, exports or eggs. ReadGenome leaves files with a
 * single genome to the reader and extracts the bytes itself for archives and eggs. Captions come
 * from an entry inside an archive, from a path worked out for the source, or from the species
 * defaults.
 */
#include "model/formats/GenomeFile.h"

#include <filesystem>

#include "model/core/Genome.h"
#include "model/core/ModelSettings.h"
#include "model/formats/EggFile.h"
#include "model/formats/ExportFile.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/PrayArchive.h"
#include "model/formats/SpeciesCaptions.h"
#include "notes/CaptionPaths.h"
#include "utils/LetterCase.h"
#include "utils/Sha256.h"
#include "utils/TextEncoding.h"

namespace {

// Extensions must be in lower case here, as the path's own is lowered before comparing.
constexpr struct {
  std::string_view extension;
  GenomeFileKind kind;
} kKinds[] = {{".creature", GenomeFileKind::Creature},
              {".agents", GenomeFileKind::Agents},
              {".exp", GenomeFileKind::Export},
              {".exp2", GenomeFileKind::Export},
              {".egg", GenomeFileKind::Egg}};

// The reason for a failure is dropped, since the caller then falls back to the defaults. The
// source path is set only once the captions have been parsed.
bool LoadArchiveCaptions(Genome& genome, const GenomeSource& source) {
  std::string error;
  Bytes bytes;
  const std::string entry = FindCaptionChunkName(source.path, source.genomeName, error);
  if (entry.empty() || !ExtractPrayFileChunk(error, source.path, entry, bytes)) return false;
  if (!genome.captionFileState.Parse(bytes, genome.GetGame(), &genome.captions, &genome.ruleNotes))
    return false;
  genome.captionFileState.info.sourcePath = GetCaptionEntryPath(source);
  return true;
}

}  // namespace

GenomeFileKind GetGenomeFileKind(const std::string& path) {
  const std::string extension = ToLowerCase(std::filesystem::path(path).extension().string());
  for (const auto& row : kKinds)
    if (extension == row.extension) return row.kind;
  // Any other extension, or none, means a plain genome file.
  return GenomeFileKind::Plain;
}

bool IsMultiGenomeContainer(const std::string& path) {
  const GenomeFileKind kind = GetGenomeFileKind(path);
  return kind == GenomeFileKind::Agents || kind == GenomeFileKind::Egg;
}

// Whatever is not an archive is opened as an egg, so callers should ask IsMultiGenomeContainer
// first.
bool ListGenomes(std::string& error, const std::string& path, std::vector<std::string>& names) {
  if (GetGenomeFileKind(path) == GenomeFileKind::Agents) return ListPrayGenomeFiles(error, path, names);
  EggFile egg;
  const bool done = egg.ListGenomes(path, names);
  error = egg.error;
  return done;
}

// The genome name matters for archives and eggs only; the other kinds ignore it.
bool ExtractGenomeBytes(std::string& error, const GenomeSource& source, Bytes& bytes) {
  switch (GetGenomeFileKind(source.path)) {
    case GenomeFileKind::Plain:
      return ReadFileContents(source.path, bytes, error);
    case GenomeFileKind::Creature:
      return ExtractPrayGenome(error, source.path, bytes);
    case GenomeFileKind::Agents:
      return ExtractPrayFileChunk(error, source.path, source.genomeName, bytes);
    case GenomeFileKind::Export:
      return ExtractExportGenomeFromFile(error, source.path, bytes);
    case GenomeFileKind::Egg: {
      EggFile egg;
      const bool done = egg.ReadGenome(source.path, source.genomeName, bytes);
      // The message must be copied out because `egg` ends with this block.
      error = egg.error;
      return done;
    }
  }
  // Reached only by a value outside the enumeration, as each kind returns above.
  return false;
}

// On failure the reason is in `reader.errorMessage`, also when the bytes could not be extracted
// and the reader never ran.
bool ReadGenome(GenomeReader& reader, const GenomeSource& source, Genome& genome) {
  if (!IsMultiGenomeContainer(source.path)) return reader.LoadFile(source.path, genome);
  const bool egg = GetGenomeFileKind(source.path) == GenomeFileKind::Egg;
  std::string reason;
  Bytes bytes;
  if (!ExtractGenomeBytes(reason, source, bytes)) {
    reader.errorMessage =
        "Failed to extract genome from " + std::string(egg ? ".egg" : ".agents") + " file: " + reason;
    return false;
  }
  if (reader.Parse(std::move(bytes), genome)) return true;
  // Keeps the reader's own message if it left one.
  if (reader.errorMessage.empty()) reader.errorMessage = "Failed to read genes from genome file";
  return false;
}

// Covers the extracted genome and not the whole file, so a change elsewhere in an archive leaves
// the digest as it was. For an export it includes a "dna2" that reading has added.
std::string ComputeGenomeDigest(const GenomeSource& source) {
  std::string error;
  Bytes bytes;
  return ExtractGenomeBytes(error, source, bytes) ? ComputeSha256Hex(bytes.data(), bytes.size())
                                                  : std::string();
}

// Clears first, so nothing of an earlier source remains if no captions are found.
void LoadCaptions(Genome& genome, const GenomeSource& source) {
  genome.captions.Clear();
  genome.ruleNotes.Clear();
  if (GetGenomeFileKind(source.path) != GenomeFileKind::Agents) {
    LoadCaptionsWithSpeciesDefaults(genome, GetCaptionPath(source));
    return;
  }
  // The setting is tested first, so with defaults only the archive isn't even opened. An archive
  // without usable captions goes on to the defaults as well.
  if (!ModelSettings::Get().defaultCaptionsOnly && LoadArchiveCaptions(genome, source)) return;
  // Nothing can lie below a file, so this finds the defaults only.
  LoadCaptionsWithSpeciesDefaults(genome, source.path + "/");
}

std::string GetCaptionPath(const GenomeSource& source) {
  // The name of an egg's captions doesn't tell that the egg is a link.
  return GetGenomeFileKind(source.path) == GenomeFileKind::Egg
             ? CaptionPathForEgg(FollowLinks(source.path), source.genomeName)
             : source.path;
}

std::string GetCaptionEntryName(const std::string& genomeName) {
  return CaptionFilePathFor(genomeName);
}

std::string GetCaptionEntryPath(const GenomeSource& source) {
  return source.path + "/" + GetCaptionEntryName(source.genomeName);
}

std::string DescribeSource(const GenomeSource& source) {
  if (source.IsUntitled()) return "an untitled genome";
  // Drops the folder and the last extension only: "a.b.gen" becomes "a.b".
  const std::string name = std::filesystem::path(source.path).stem().string();
  return source.genomeName.empty() ? name : ToReadableText(source.genomeName) + " in " + name;
}
