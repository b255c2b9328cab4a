#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "model/core/GeneInsertEntry.h"
#include "model/core/Genome.h"
#include "utils/SafeFile.h"

struct ClipboardGeneData;

struct SnippetCaption {
  std::string caption;
  std::string annotation;  // the gene's notes
};

// What a snippet says of itself. Names, texts and tags may hold any bytes: files come from other people.
struct SnippetMetadata {
  std::string name;
  std::string description;
  std::vector<std::string> tags;
  std::string created;  // "2024-05-01T13:07:09Z"
  std::string author;
  std::uint64_t gene_count = 0;
  std::string game_version;  // "C1", "C2" or "C3"
  // By the position of the gene; either list may be too short or too long.
  std::vector<SnippetCaption> captions;
  std::vector<std::vector<SVRuleNoteRecord>> rule_notes;  // without the key of the gene

  // How the metadata stand in a file.
  std::string ToJson() const;

  enum class Parts { All, WithoutGeneTexts };
  // Empty on success, else what is wrong. Fields that the text doesn't mention keep their values.
  std::string Parse(std::string_view json, Parts parts = Parts::All);
};

// Some genes of a genome with their captions and notes, for other genomes. A file has the bytes "GSNP", 1 and
// the length of the metadata (32 bits each, the low byte first), the metadata, and the genes as a genome
// file.
class GeneSnippet : public SnippetMetadata {
 public:
  static constexpr std::string_view kMagic = "GSNP";
  static constexpr std::uint32_t kFormatVersion = 1;
  static constexpr std::size_t kHeadSize = 12;  // of the file, before the metadata
  static constexpr std::uint64_t kLargestFile = 64 * 1024 * 1024;

  GeneSnippet();  // made now

  Genome genes;  // in the order of the genome that they come from
  std::string lastError;

  // At the end, with its texts. Throws for a gene that the game doesn't have.
  void AddGene(GeneInsertEntry entry);
  // A copy with its texts.
  GeneInsertEntry GetGeneWithTexts(std::size_t position) const;

  // These two give false on failure, with the reason in lastError.
  bool SaveToFile(const std::string& path);
  bool LoadFromFile(const std::string& path);
  bool Load(const Bytes& file);

  // Puts copies of the genes behind those that several snippets gave before. False, with the reason and the
  // data as they were, for genes of another game.
  bool AppendToGeneData(ClipboardGeneData& data, std::string& error) const;

 private:
  bool Fail(std::string message);
  std::optional<Bytes> ToBytes();
};

std::string CurrentUtcTimestamp();

// The length of the metadata, from the first kHeadSize bytes of a file or fewer. Nothing, with the reason,
// when they don't begin a snippet.
std::optional<std::uint32_t> ReadSnippetHead(std::string_view head, std::string& error);
