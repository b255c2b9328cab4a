/*
 * Packs a genome, and on request its captions, a father, pictures and breed files, into one
 * archive. WriteEggAgentFile checks the required names and hands over to a builder, whose steps
 * fill a shared list of carried files. The list then becomes the dependency tags and one chunk for
 * each file, behind the leading chunk that holds the tags. The first step that fails sets the
 * error text and ends the chain, so writing doesn't begin until everything is collected.
 */
#include "game/eggs/EggAgent.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>
#include <set>

#include "game/eggs/BreedFiles.h"
#include "model/core/Genome.h"
#include "model/formats/ContainerFile.h"
#include "model/formats/PrayArchive.h"
#include "notes/CaptionFile.h"
#include "utils/LetterCase.h"
#include "utils/TextEncoding.h"

namespace fs = std::filesystem;

namespace {

// Where the game puts a file.
enum Category : std::uint32_t { kImages = 2, kGenetics = 3, kBodyData = 4 };

constexpr WriteMessages kMessages = {
    "Failed to open output file: ", "Failed to finalize output file: ", "Failed to replace output file: "};

std::string GetFileName(const std::string& path) {
  return fs::path(path).filename().string();
}
std::string WithoutExtension(const std::string& name) {
  return fs::path(name).stem().string();
}

struct CarriedFile {
  std::string name;
  Category category;
  Bytes content;
};

class EggAgentBuilder {
 public:
  EggAgentBuilder(const Genome& genome, const EggAgentOptions& options, std::string& error)
      : m_genome(genome), m_options(options), m_error(error) {}

  // The order matters. FindBreed only notes names and paths, AddIcon steers clear of those names,
  // and AddBreed then reads the files and skips names that are carried by now. CheckNames comes
  // last because it has to see the complete list.
  bool CollectFiles() {
    return AddGenetics() && AddFather() && FindBreed() && AddIcon() && AddBreed() && CheckNames();
  }
  bool Write(const std::string& path);

 private:
  bool Fail(const std::string& message) {
    m_error = message;
    return false;
  }
  // Keeps m_names in step with m_files. Adding to m_files directly would let AddBreed carry a
  // second file of the same name.
  void Add(std::string name, Category category, Bytes content) {
    m_names.insert(ToLowerAscii(name));
    m_files.push_back({std::move(name), category, std::move(content)});
  }
  // Fail returns false, so the whole expression is true exactly when the file was read.
  bool Read(const std::string& path, const char* kind, Bytes& content) {
    return ReadWholeFileBytes(path, content) ||
           Fail(std::string("Failed to read ") + kind + " file: " + path);
  }

  bool AddGenetics();
  bool AddFather();
  bool FindBreed();
  bool AddIcon();
  bool AddCustomImage(const std::string& path, std::string& name);
  bool AddBreed();
  bool CheckNames();
  Bytes BuildTags() const;

  // Where to find a file that AddBreed will read later.
  struct BreedFile {
    std::string path;
    Category category;
  };

  // These are references, so the genome, the options and the error text must outlive the builder.
  const Genome& m_genome;
  const EggAgentOptions& m_options;
  std::string& m_error;
  std::vector<CarriedFile> m_files;
  std::set<std::string> m_names;  // of the carried files, in small letters
  std::vector<std::string> m_breedNames;
  std::map<std::string, BreedFile> m_breed;  // by name in small letters
  std::string m_maleIcon;                    // file names; empty = no icon
  std::string m_femaleIcon;
};

// The mother's file is serialized from the genome in memory. The captions go beside it under the
// same name with ".gno", and a genome with neither captions nor rule notes succeeds without that
// file.
bool EggAgentBuilder::AddGenetics() {
  std::string reason;
  Bytes bytes = m_genome.GetGenomeBytes(&reason);
  if (bytes.empty()) return Fail("Failed to serialize genome: " + reason);
  Add(m_options.geneticsFileName + ".gen", kGenetics, std::move(bytes));
  if (!m_options.includeCaptions || (m_genome.captions.GetCount() == 0 && m_genome.ruleNotes.GetCount() == 0))
    return true;
  Bytes captions = SerializeCaptions(m_genome.captionFileState.info, m_genome.GetGame(), m_genome.captions,
                                     m_genome.ruleNotes, true, reason);
  if (captions.empty()) return Fail("Failed to include the gene captions: " + reason);
  Add(m_options.geneticsFileName + ".gno", kGenetics, std::move(captions));
  return true;
}

bool EggAgentBuilder::AddFather() {
  const EggAgentOptions::Father& father = m_options.father;
  if (!father.genome) return true;
  if (father.geneticsFileName.empty() || father.genomeFile.empty())
    return Fail("Crossover requires a second (father) genome.");
  // Both genomes are carried as name plus ".gen", so equal names would make two dependencies of
  // one file. Names that differ in letter case alone count as equal too.
  if (IsSameGameFile(father.geneticsFileName, m_options.geneticsFileName))
    return Fail("The father genome must have a different file name than the mother.");
  // Unlike the mother's, the father's bytes are taken from the options; his genome object is used
  // for finding his breed files.
  Add(father.geneticsFileName + ".gen", kGenetics, father.genomeFile);
  if (m_options.includeCaptions && !father.captionFile.empty())
    Add(father.geneticsFileName + ".gno", kGenetics, father.captionFile);
  return true;
}

// Before the icon, which must leave the breed's files their names.
bool EggAgentBuilder::FindBreed() {
  if (!m_options.includeBreedFiles) return true;
  const auto find = [&](const std::vector<std::string>& folders, std::span<const std::string_view> extensions,
                        Category category) {
    // The mother comes first, and try_emplace keeps the first path for a name. A file that both
    // parents need is therefore listed once. m_breedNames keeps the order of discovery, which the
    // map, sorted by name, would lose.
    for (const Genome* genome : {&m_genome, m_options.father.genome}) {
      if (!genome) continue;
      for (const std::string& path : FindBreedFiles(*genome, folders, extensions)) {
        std::string name = ToLowerAscii(GetFileName(path));
        if (m_breed.try_emplace(name, BreedFile{path, category}).second) m_breedNames.push_back(name);
      }
    }
  };
  find(m_options.imageFolders, kBreedSpriteExtensions, kImages);
  find(m_options.bodyDataFolders, kBodyDataExtensions, kBodyData);
  // Finding one kind of file is enough. Finding neither images nor body data is an error, since
  // breed files were asked for.
  return !m_breed.empty() || Fail(
                                 "No matching images or body data were found for this breed in the game "
                                 "directories. The breed may not be installed.");
}

bool EggAgentBuilder::AddIcon() {
  // This choice only names the head sprites. They are carried if AddBreed brings them along;
  // otherwise the tags refer to files outside the archive.
  if (m_options.icon == EggIcon::BreedHead) {
    const EggGlyphNames glyphs = GetEggGlyphNames(m_genome);
    m_maleIcon = glyphs.male + ".c16";
    m_femaleIcon = glyphs.female + ".c16";
  }
  // With Blank both icon names are still empty here, and BuildTags then leaves out the glyph,
  // gallery and animation tags.
  if (m_options.icon != EggIcon::CustomImages) return true;
  if (m_options.maleImagePath.empty()) return Fail("A custom egg image is required.");
  if (!AddCustomImage(m_options.maleImagePath, m_maleIcon)) return false;
  // The male's picture serves both sexes unless the female has a path of her own, in which case
  // the next call overwrites the name.
  m_femaleIcon = m_maleIcon;
  return m_options.femaleImagePath.empty() || AddCustomImage(m_options.femaleImagePath, m_femaleIcon);
}

// A picture that is carried already isn't carried again; another one of the same name gets a free one.
bool EggAgentBuilder::AddCustomImage(const std::string& path, std::string& name) {
  Bytes content;
  if (!Read(path, "image", content)) return false;
  const std::string wanted = ToGameFileName(GetFileName(path));
  name = wanted;
  // Tries "egg.c16", then "egg_2.c16", "egg_3.c16" and so on. The number is put on the wanted
  // name, not on the last attempt, so suffixes don't pile up.
  for (int number = 2;; ++number) {
    const std::string key = ToLowerAscii(name);
    const auto carried = std::ranges::find_if(
        m_files, [&](const CarriedFile& file) { return IsSameGameFile(file.name, name); });
    // The same picture under the same name is reused, for example when both sexes point to one
    // file. The caller gets the spelling of the name that is carried.
    if (carried != m_files.end() && carried->content == content) {
      name = carried->name;
      return true;
    }
    const auto ofBreed = m_breed.find(key);
    Bytes breedContent;
    const bool isBreedFile = ofBreed != m_breed.end();
    // A name is free when no carried file has it and no breed file claims it. A breed file with
    // the same bytes doesn't stand in the way, as AddBreed will skip it; one that can't be read
    // counts as different.
    if (carried == m_files.end() &&
        (!isBreedFile || (ReadWholeFileBytes(ofBreed->second.path, breedContent) && breedContent == content)))
      break;
    name = WithoutExtension(wanted) + "_" + std::to_string(number) + fs::path(wanted).extension().string();
  }
  Add(name, kImages, std::move(content));
  return true;
}

bool EggAgentBuilder::AddBreed() {
  for (const std::string& name : m_breedNames) {
    const BreedFile& file = m_breed.at(name);
    Bytes content;
    // The name is taken when a custom picture equal to this breed file was added before.
    if (m_names.contains(name)) continue;
    if (!Read(file.path, file.category == kImages ? "image" : "body data", content)) return false;
    Add(GetFileName(file.path), file.category, std::move(content));
  }
  return true;
}

// The archive would cut a longer name, and the game look for the whole one.
bool EggAgentBuilder::CheckNames() {
  for (const CarriedFile& file : m_files)
    if (file.name.size() > kMaximumPrayNameLength)
      return Fail("A file name is too long for an egg agent: " + DecodeLatin1(file.name));
  return true;
}

Bytes EggAgentBuilder::BuildTags() const {
  // The maps sort the tags by name, so "Dependency 10" is written before "Dependency 2". The
  // number in the name, not the position, tells which file is meant.
  std::map<std::string, std::uint32_t> numbers = {{"Agent Type", 0}, {"Script Count", 0}};
  std::map<std::string, std::string> texts = {{"Genetics File", m_options.geneticsFileName}};
  numbers["Dependency Count"] = static_cast<std::uint32_t>(m_files.size());
  for (std::size_t i = 0; i < m_files.size(); ++i) {
    // Tags count from 1: m_files[0] becomes "Dependency 1" with "Dependency Category 1".
    const std::string number = std::to_string(i + 1);
    numbers["Dependency Category " + number] = m_files[i].category;
    texts["Dependency " + number] = m_files[i].name;
  }
  // "Genetics File" keeps naming the mother's genome in a cross; these two tags come in addition.
  if (m_options.father.genome) {
    texts["Mother Genetics File"] = m_options.geneticsFileName;
    texts["Father Genetics File"] = m_options.father.geneticsFileName;
  }
  if (!m_maleIcon.empty()) {
    texts["Egg Glyph File"] = m_maleIcon;
    texts["Egg Glyph File 2"] = m_femaleIcon;
    // Gallery tags go without the extension: "a00c.c16" is the glyph file and "a00c" the gallery.
    texts["Egg Gallery male"] = WithoutExtension(m_maleIcon);
    texts["Egg Gallery female"] = WithoutExtension(m_femaleIcon);
    texts["Egg Animation String"] = m_options.animation.empty() ? "0" : m_options.animation;
  }

  Bytes bytes;
  // A text is its length as a 32-bit little-endian number and then its bytes, with no terminator:
  // "Egg" is 3, 0, 0, 0 and three letters.
  const auto appendText = [&](const std::string& text) {
    AppendUInt32LE(bytes, text.size());
    bytes.insert(bytes.end(), text.begin(), text.end());
  };
  // The layout is the count of numbers, the pairs of name and number, the count of texts, and the
  // pairs of name and text. The numeric block must come first.
  AppendUInt32LE(bytes, numbers.size());
  for (const auto& [name, value] : numbers) {
    appendText(name);
    AppendUInt32LE(bytes, value);
  }
  AppendUInt32LE(bytes, texts.size());
  for (const auto& [name, value] : texts) {
    appendText(name);
    appendText(value);
  }
  return bytes;
}

// The contents are moved out of m_files into the chunks, so a builder is good for one call.
bool EggAgentBuilder::Write(const std::string& path) {
  std::vector<PrayChunk> chunks;
  chunks.push_back(MakePrayFileChunk(m_options.eggName, BuildTags()));
  // The helper makes a chunk for a file, so the type and flags are replaced to turn it into the
  // egg's tag chunk.
  chunks.front().type = PrayType("EGGS");
  chunks.front().flags = 0;  // not compressed
  for (CarriedFile& file : m_files) chunks.push_back(MakePrayFileChunk(file.name, std::move(file.content)));
  return WritePrayFile(m_error, path, chunks, kMessages);
}

}  // namespace

bool WriteEggAgentFile(std::string& error, const std::string& path, const Genome& genome,
                       const EggAgentOptions& options) {
  // The error text doubles as the result of the check: it is cleared when both names are present.
  // The builder then writes to the same string.
  error = options.eggName.empty()            ? "Egg name is required."
          : options.geneticsFileName.empty() ? "Genetics file name is required."
                                             : "";
  if (!error.empty()) return false;
  EggAgentBuilder builder(genome, options, error);
  return builder.CollectFiles() && builder.Write(path);
}

// For example, "a:b?.c16" becomes "a_b_.c16".
std::string ToGameFileName(std::string_view name) {
  constexpr std::string_view kForbidden = "\\/:*?\"<>|";
  std::string text = EncodeLatin1(name);
  // Where char is signed, ISO-8859-1 letters above 127 are negative. Without the cast they would
  // count as control characters and become "_".
  for (char& c : text)
    if (kForbidden.find(c) != std::string_view::npos || static_cast<unsigned char>(c) < 32) c = '_';
  return text;
}

bool IsSameGameFile(std::string_view a, std::string_view b) {
  // Both names are decoded before their case is folded, so that folding works on text rather than
  // on raw ISO-8859-1 bytes.
  return ToLowerCase(DecodeLatin1(a)) == ToLowerCase(DecodeLatin1(b));
}
