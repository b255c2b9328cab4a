/*
 * Keeps genes with their captions and notes as a snippet, in memory and in a file. A file starts
 * with the magic, the version at byte 4 and the length of the JSON at byte 8; the JSON follows,
 * then the genes as genome bytes. ToBytes and Load are mirror images and must change together.
 * Captions and rule notes are lists beside the genes, matched by position, and may be shorter than
 * them. Most failures go through Fail into lastError.
 */
#include "library/GeneSnippet.h"

#include <algorithm>
#include <ctime>
#include <exception>
#include <utility>

#include "model/core/GeneFactory.h"
#include "model/formats/GeneClipboard.h"
#include "model/formats/GenomeReader.h"
#include "utils/TextEncoding.h"

namespace {

// Lowest byte first, whatever the machine: 258 becomes 2, 1, 0, 0.
std::string WriteNumber(std::uint32_t number) {
  std::string bytes;
  for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
  return bytes;
}

// Needs at least four bytes; the callers check that. The cast to an unsigned byte keeps one above
// 127 from turning negative and filling the higher bits.
std::uint32_t ReadNumber(std::string_view bytes) {
  std::uint32_t number = 0;
  for (int i = 0; i < 4; ++i)
    number |= std::uint32_t{static_cast<std::uint8_t>(bytes[static_cast<std::size_t>(i)])} << 8 * i;
  return number;
}

// Beyond the end of the list it gives an empty value, as a gene may have no texts.
template <typename List>
typename List::value_type GetAt(const List& list, std::size_t position) {
  return position < list.size() ? list[position] : typename List::value_type();
}

}  // namespace

std::string CurrentUtcTimestamp() {
  const std::time_t now = std::time(nullptr);
  std::tm utc{};
  ::gmtime_r(&now, &utc);
  char text[32];
  // strftime returns the number of letters written, which becomes the length of the string.
  return {text, std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", &utc)};
}

// Gives the length of the JSON. Each size check stands before the number that needs it, so a file
// cut short is told apart by where it ends.
std::optional<std::uint32_t> ReadSnippetHead(std::string_view head, std::string& error) {
  const auto fail = [&error](std::string message) {
    error = std::move(message);
    return std::nullopt;
  };
  if (!head.starts_with(GeneSnippet::kMagic)) return fail("Invalid snippet file: wrong magic number");
  if (head.size() < 8) return fail("Invalid snippet file: failed to read version");
  const std::uint32_t version = ReadNumber(head.substr(4));
  if (version != GeneSnippet::kFormatVersion)
    return fail("Unsupported snippet file version: " + std::to_string(version));
  if (head.size() < GeneSnippet::kHeadSize) return fail("Invalid snippet file: failed to read metadata size");
  return ReadNumber(head.substr(8));
}

GeneSnippet::GeneSnippet() {
  created = CurrentUtcTimestamp();
}

bool GeneSnippet::Fail(std::string message) {
  lastError = std::move(message);
  return false;
}

void GeneSnippet::AddGene(GeneInsertEntry entry) {
  genes.AddGene(std::move(entry.gene));
  gene_count = genes.GetGeneCount();
  // Brings the list to one entry per earlier gene, so that the new texts land at the new gene's
  // position. With 3 genes and 1 caption, the count is now 4, the list grows to 3 and the new
  // caption gets index 3. A list that was too long is cut.
  captions.resize(gene_count - 1);
  captions.push_back({std::move(entry.caption), std::move(entry.notes)});
  rule_notes.resize(gene_count - 1);
  rule_notes.push_back(std::move(entry.ruleNotes));
}

GeneInsertEntry GeneSnippet::GetGeneWithTexts(std::size_t position) const {
  // The position must be below the gene count, as the gene is used without a check.
  const Gene& gene = *genes.GetGene(position);
  SnippetCaption texts = GetAt(captions, position);
  GeneInsertEntry entry{gene.Clone(), std::move(texts.caption), std::move(texts.annotation),
                        GetAt(rule_notes, position)};
  // The notes are copies, made to point at this gene by its present type, subtype and number.
  for (SVRuleNoteRecord& record : entry.ruleNotes) {
    record.type = gene.type;
    record.subtype = gene.subtype;
    record.id = gene.gene_id;
  }
  return entry;
}

std::optional<Bytes> GeneSnippet::ToBytes() {
  std::string error;
  // An empty result means failure, with the reason in error.
  const Bytes genome = genes.GetGenomeBytes(&error);
  if (genome.empty()) {
    Fail("Failed to serialize genes: " + error);
    return std::nullopt;
  }
  const std::string json = ToJson();
  std::string start(kMagic);
  start += WriteNumber(kFormatVersion) + WriteNumber(static_cast<std::uint32_t>(json.size())) + json;
  Bytes bytes(start.begin(), start.end());
  bytes.insert(bytes.end(), genome.begin(), genome.end());
  return bytes;
}

bool GeneSnippet::SaveToFile(const std::string& path) {
  lastError.clear();
  if (genes.GetGeneCount() == 0) return Fail("Cannot save empty snippet");
  if (name.empty()) return Fail("Snippet must have a name");
  if (!genes.GetGameVersion()) return Fail("Snippet has no known game version");
  const std::optional<Bytes> bytes = ToBytes();
  if (!bytes) return false;
  // The same limit as in LoadFromFile, so that what is saved can be loaded.
  if (bytes->size() > kLargestFile)
    return Fail("The snippet is larger than 64 MB and could not be read again");
  return WriteFileAtomically(
      path, *bytes, lastError,
      {.writeFailed = "Failed to write file: ", .replaceFailed = "Failed to replace "});
}

// If reading fails, the snippet in memory stays as it was; Load is what clears it.
bool GeneSnippet::LoadFromFile(const std::string& path) {
  Bytes file;
  const ReadResult result = ReadWholeFileBytes(path, file, kLargestFile);
  if (result.stage == ReadStage::TooLarge) return Fail("Invalid snippet file: larger than 64 MB");
  if (!result) return Fail("Failed to open file for reading: " + ToReadableText(path));
  return Load(file);
}

bool GeneSnippet::Load(const Bytes& file) {
  lastError.clear();
  // Resets only the metadata part of the object; the genes are cleared separately.
  static_cast<SnippetMetadata&>(*this) = {};
  genes.Clear();
  const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
  const auto length = ReadSnippetHead(text, lastError);
  if (!length) return false;
  // The subtraction can't fall below zero, because ReadSnippetHead has already asked for kHeadSize
  // bytes.
  if (*length > text.size() - kHeadSize) return Fail("Invalid snippet file: failed to read metadata");
  lastError = Parse(text.substr(kHeadSize, *length));
  if (!lastError.empty()) return false;

  GenomeReader reader;
  if (!reader.Parse(Bytes(file.begin() + kHeadSize + *length, file.end()), genes)) {
    genes.Clear();
    return Fail("Failed to deserialize genes: " + reader.errorMessage);
  }
  // The genes themselves decide the version and the count, whatever the JSON said.
  game_version = genes.GetGameVersion()->GetShortName();
  gene_count = genes.GetGeneCount();
  return true;
}

// Adds the genes of this snippet to those of others, all of one game. The checks come before the
// first gene is added, so a refused snippet leaves data.genes unchanged, though sourceGenome may
// have been created by then.
bool GeneSnippet::AppendToGeneData(ClipboardGeneData& data, std::string& error) const {
  const auto fail = [&error](std::string message) {
    error = std::move(message);
    return false;
  };
  const std::string title = "'" + name + "'";
  const GameVersion* game = genes.GetGameVersion();
  if (!game) return fail(title + " doesn't say which game version its genes are from.");
  if (!data.sourceGenome) data.sourceGenome = MakeGenome();
  const GameVersion* others = data.sourceGenome->GetGameVersion();
  // Versions are compared by address. A genome without a version yet accepts any game.
  if (others && others != game)
    return fail(title + " is from " + std::string(game->GetName()) + ", not " +
                std::string(others->GetName()) + " like the other snippets.");
  // A damaged file may hold genes that no other genome of the game would take.
  for (const Gene* gene : genes.GetGenes())
    if (!Genome::IsGeneSupported(game, *gene)) return fail(title + ": " + GetUnsupportedReason(*gene, game));

  data.sourceGenome->SetGameVersion(game);
  const GenomeBatch batch(*data.sourceGenome);
  for (std::size_t i = 0; i < genes.GetGeneCount(); ++i) {
    // Two separate copies are made: one with its texts for the list, one for the source genome.
    // The snippet keeps its own.
    data.genes.push_back(GetGeneWithTexts(i));
    data.sourceGenome->AddGene(genes.GetGene(i)->Clone());
  }
  return true;
}
