/*
 * Turns copied genes and their source genome into lines of text and back. ClipboardTextWriter puts
 * the game version before the genes and the source genome last; ClipboardTextReader relies on that
 * order, since the version decides how gene bytes are read and the source section ends the
 * reading. Unique IDs are not in the text: a copied gene names its original by position, and the
 * reader links the two again once the source genes have been read. The free functions at the end
 * check the marker and size and pass the rest on to these two classes.
 */
#include "model/formats/GeneClipboard.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <map>
#include <optional>

#include "model/core/GeneFactory.h"
#include "model/genes/OrganGene.h"
#include "utils/Base64.h"
#include "utils/TextEncoding.h"

// The text has a line for each value, "KEY:value"; texts and bytes are in base64. First the copied genes,
// then the genome that they come from, with its captions and rule notes.

namespace {

constexpr std::string_view kMarker = "PLCLIP:1.1\n";
constexpr std::size_t kMaximumTextSize = 64 * 1024 * 1024;
constexpr unsigned kRuleCount = 2;  // the init rule and the update rule

// Rule notes look the same in both parts, but for this before their keys.
constexpr std::string_view kGeneRulePrefix = "SVRULE_";
constexpr std::string_view kSourceRulePrefix = "SOURCE_SVRULE_";

// Gives copies, so that callers may move them on without touching the genome. A gene without rules
// gives an empty list, as do rules whose notes are empty.
std::vector<SVRuleNoteRecord> FindRuleNotes(const Genome& genome, const Gene& gene) {
  std::vector<SVRuleNoteRecord> records;
  for (unsigned rule = 0; gene.HasSVRules() && rule < kRuleCount; ++rule) {
    const auto* record = genome.ruleNotes.FindNotes(gene.type, gene.subtype, gene.gene_id, rule);
    if (record && !record->notes.IsEmpty()) records.push_back(*record);
  }
  return records;
}

// The bytes of an organ gene hold its values as floating-point numbers, which may be anything.
void LimitValues(OrganGene& organ) {
  // The test for finite values has to come first: clamping lets NaN through and would turn
  // infinity into 1. So 1.7 becomes 1, -0.2 becomes 0, and NaN and both infinities become 0.
  for (float* value : {&organ.clock_rate, &organ.repair_rate, &organ.life_force, &organ.init_clock,
                       &organ.zero_energy_damage})
    *value = std::isfinite(*value) ? std::clamp(*value, 0.0f, 1.0f) : 0.0f;
}

class ClipboardTextWriter {
 public:
  std::string Write(const ClipboardGeneData& data) {
    m_text = kMarker;
    // The reader passes over this line, as "GENES:" doesn't begin with "GENE:"; it goes by the
    // gene blocks themselves.
    Line("GENES", data.genes.size());
    Line("CUT", data.isCut ? 1 : 0);
    const GameVersion* game = data.sourceGenome ? data.sourceGenome->GetGameVersion() : nullptr;
    if (game) Line("DNA_VERSION", game->GetVersionNumber());
    // An entry without a gene is left out but keeps its number, so the positions in the text may
    // have gaps.
    for (std::size_t i = 0; i < data.genes.size(); ++i)
      if (data.genes[i].gene) WriteGene(i, data.genes[i], data.sourceGenome.get());
    if (data.sourceGenome) WriteSource(*data.sourceGenome);
    // A member isn't moved on return by itself, so without std::move the whole text would be
    // copied. The next Write assigns the text anew.
    return std::move(m_text);
  }

 private:
  static std::string ToText(const std::string& value) { return value; }
  // Also takes the one-byte types and IDs, which come out as digits and not as characters.
  static std::string ToText(std::integral auto value) { return std::to_string(value); }

  // "KEY:1:2:3"
  template <typename... Values>
  void Line(std::string_view key, const Values&... values) {
    m_text += key;
    ((m_text += ':', m_text += ToText(values)), ...);
    m_text += '\n';
  }
  // An empty text gets no line at all, and the reader then leaves its field empty. Base64 keeps
  // line breaks and colons of the text from being taken for those of the format.
  void TextLine(std::string_view key, const std::string& text) {
    if (!text.empty()) Line(key, EncodeBase64(text));
  }

  // Writes one block from GENE to END_GENE. `source` may be null; the block then has no
  // SOURCE_INDEX.
  void WriteGene(std::size_t position, const GeneInsertEntry& entry, Genome* source) {
    const Gene& gene = *entry.gene;
    Line("GENE", position);
    Line("TYPE", gene.type);
    Line("SUBTYPE", gene.subtype);
    {
      // The extra block ends the context as soon as the bytes have been made.
      const GeneGameContext layout(*entry.gene, source);
      Line("DATA", EncodeBase64(gene.GetBytes()));
    }
    // -1 when there is no source genome or the gene's original is not in it. The position written
    // here is matched with the number in a SOURCE_GENE line.
    const int original = source ? source->IndexOf(source->FindGeneByUniqueId(gene.uniqueId)) : -1;
    if (original >= 0) Line("SOURCE_INDEX", original);
    TextLine("CAPTION", entry.caption);
    TextLine("ANNOTATION", entry.notes);
    if (!entry.ruleNotes.empty()) Line("SVRULE_NOTES", entry.ruleNotes.size());
    for (const SVRuleNoteRecord& record : entry.ruleNotes) {
      WriteRuleNotes(kGeneRulePrefix, record);
      m_text += "END_SVRULE_NOTE\n";
    }
    m_text += "END_GENE\n";
  }

  // Used for single genes and for the source genome. The key line comes first, such as
  // "SVRULE_ID:1:2:5:0" for rule 0 of gene 5, and the notes below it belong to that key.
  void WriteRuleNotes(std::string_view prefix, const SVRuleNoteRecord& record) {
    const std::string start(prefix);
    Line(start + "ID", record.type, record.subtype, record.id, record.rule);
    TextLine(start + "GENERAL", record.notes.generalNote);
    // The index is written with each note because empty ones are left out: a lone note at 4 gives
    // just "SVRULE_INSTR:4:" and its text.
    for (std::size_t i = 0; i < record.notes.instructionNotes.size(); ++i)
      if (const std::string& note = record.notes.instructionNotes[i]; !note.empty())
        Line(start + "INSTR", i, EncodeBase64(note));
  }

  // Three lists, each behind its count. The reader expects them in exactly this order.
  void WriteSource(const Genome& source) {
    const std::vector<Gene*> genes = source.GetGenes();
    Line("SOURCE_GENOME_GENES", genes.size());
    for (std::size_t i = 0; i < genes.size(); ++i)
      Line("SOURCE_GENE", i, genes[i]->type, genes[i]->subtype, EncodeBase64(genes[i]->GetBytes()));

    // Those that no gene can have, and all but the first of a key, would come back as texts of other genes.
    std::vector<const GeneAnnotation*> annotations;
    for (const GeneAnnotation& record : source.captions.GetRecords())
      if ((!record.caption.empty() || !record.notes.empty()) &&
          source.captions.FindAnnotation(record.type, record.subtype, record.id) == &record)
        annotations.push_back(&record);
    Line("SOURCE_ANNOTATIONS", annotations.size());
    for (const GeneAnnotation* record : annotations) {
      Line("SOURCE_ANN", record->type, record->subtype, record->id);
      TextLine("SOURCE_CAP", record->caption);
      TextLine("SOURCE_ANN_TEXT", record->notes);
    }

    // Collected by gene, so notes that fit no gene of the genome are not written. They are
    // gathered before writing because their count has to stand first.
    std::vector<SVRuleNoteRecord> ruleNotes;
    for (const Gene* gene : genes)
      for (SVRuleNoteRecord& record : FindRuleNotes(source, *gene)) ruleNotes.push_back(std::move(record));
    Line("SOURCE_SVRULE_NOTES", ruleNotes.size());
    for (const SVRuleNoteRecord& record : ruleNotes) WriteRuleNotes(kSourceRulePrefix, record);
  }

  std::string m_text;
};

// Takes a text apart, line by line. Nothing is ever made by a number that the text states, only by its lines.
class ClipboardTextReader {
 public:
  // Keeps a view only; the text must outlive the reader.
  explicit ClipboardTextReader(std::string_view text) : m_rest(text) {}

  // False when the text is no gene data at all.
  bool Read(ClipboardGeneData& data) {
    // Lines with an unknown key are skipped. A gene position that is no number or out of range is
    // different: it refuses the whole text.
    while (!AtEnd()) {
      const std::string_view line = Next();
      if (const auto position = After(line, "GENE:")) {
        const auto number = ReadNumber(*position);
        if (!number || *number < 0 || *number > kMaximumPosition) return false;
        ReadGene(static_cast<std::size_t>(*number));
      } else if (const auto cut = After(line, "CUT:")) {
        data.isCut = *cut == "1";
      } else if (const auto version = After(line, "DNA_VERSION:")) {
        m_game = GameVersionRegistry::Find(static_cast<int>(ReadNumber(*version).value_or(0)));
        // Has to happen before the first gene is read, since MakeGene reads the bytes with
        // m_layout as their genome.
        m_layout.SetGameVersion(m_game);
      } else if (const auto count = After(line, "SOURCE_GENOME_GENES:")) {
        ReadSource(ReadNumber(*count).value_or(0), data);
        // ReadSource has taken the rest of what the writer puts out, so nothing behind it is
        // looked at.
        break;
      }
    }
    // Waits until here because m_sourceIds is filled by the source section, which comes after the
    // genes. The map hands the genes over by position, so blocks 2 and 0 come out as 0 and 2.
    for (auto& [position, read] : m_genes) {
      // A gene whose original was left out, or that names none, keeps the unique ID it was made
      // with.
      if (read.sourceIndex && m_sourceIds.contains(*read.sourceIndex))
        read.entry.gene->uniqueId = m_sourceIds[*read.sourceIndex];
      data.genes.push_back(std::move(read.entry));
    }
    // A source genome alone is not enough; without a readable copied gene the result is false.
    return !data.genes.empty();
  }

 private:
  // No genome has so many genes; the writer counts from 0.
  static constexpr std::int64_t kMaximumPosition = 1'000'000;

  // What a gene block gives. The index is held back until the source genes are known.
  struct ReadEntry {
    GeneInsertEntry entry;
    std::optional<std::int64_t> sourceIndex;
  };

  bool AtEnd() const { return m_rest.empty(); }
  std::string_view Peek() const { return m_rest.substr(0, m_rest.find('\n')); }
  // At the end of the text this gives an empty line, which matches no key, so callers may ask for
  // a line without checking first.
  std::string_view Next() {
    const std::string_view line = Peek();
    // The last line may lack its line break; the limit then keeps the prefix from being one longer
    // than the text.
    m_rest.remove_prefix(std::min(line.size() + 1, m_rest.size()));
    return line;
  }

  static std::optional<std::string_view> After(std::string_view line, std::string_view key) {
    if (!line.starts_with(key)) return std::nullopt;
    return line.substr(key.size());
  }

  // As the C library reads one: blanks before it and anything behind it don't matter.
  static std::optional<std::int64_t> ReadNumber(std::string_view text) {
    // With nothing but blanks the search gives npos, which the limit turns into the whole length.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\v\f\r"), text.size()));
    // std::from_chars accepts a minus but no plus.
    if (text.starts_with('+')) text.remove_prefix(1);
    std::int64_t number = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), number);
    // "12abc" gives 12; a text without digits or a number too big for 64 bits gives nothing.
    return result.ec == std::errc() ? std::optional(number) : std::nullopt;
  }

  // "1:2:text": so many numbers, each with a colon behind it, and the rest.
  template <std::size_t Count>
  struct Fields {
    std::array<std::int64_t, Count> numbers;
    std::string_view rest;
  };
  // With a Count of 2, "3:7:abc" gives 3, 7 and "abc", while "3:7" gives nothing because the
  // second number has no colon behind it. Callers whose last field is a number therefore ask for
  // one less and read it from `rest`.
  template <std::size_t Count>
  static std::optional<Fields<Count>> ReadFields(std::string_view text) {
    Fields<Count> fields;
    for (std::int64_t& number : fields.numbers) {
      const std::size_t colon = text.find(':');
      const auto read = ReadNumber(text.substr(0, colon));
      if (colon == std::string_view::npos || !read) return std::nullopt;
      number = *read;
      text.remove_prefix(colon + 1);
    }
    fields.rest = text;
    return fields;
  }

  // Text that isn't valid base64 counts as empty and doesn't cost the gene.
  static std::string ReadText(std::string_view code) {
    const Bytes bytes = DecodeBase64(code).value_or(Bytes());
    return DecodeText({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  }

  // Null unless the bytes are those of a gene of this type and subtype.
  static std::unique_ptr<Gene> MakeGene(std::int64_t type, std::int64_t subtype, std::string_view code,
                                        Genome& layout) {
    auto gene = CreateGeneForReading(static_cast<std::uint8_t>(type), static_cast<std::uint8_t>(subtype));
    const auto bytes = DecodeBase64(code);
    if (!gene || !bytes) return nullptr;
    // Made after the gene and so destroyed before it. It must be there when SetBytes runs, because
    // the game decides how the bytes are read.
    const GeneGameContext context(*gene, &layout);
    if (!gene->SetBytes(*bytes)) return nullptr;
    if (auto* organ = As<OrganGene>(gene.get())) LimitValues(*organ);
    return gene;
  }

  // Reads up to END_GENE or the end of the text. The keys may come in any order, and a repeated
  // one replaces its earlier value, apart from rule notes, which are merged by rule.
  void ReadGene(std::size_t position) {
    ReadEntry read;
    std::int64_t type = 0, subtype = 0;
    std::string_view bytes;
    while (!AtEnd()) {
      const std::string_view line = Next();
      if (line == "END_GENE") break;
      if (const auto typeText = After(line, "TYPE:")) {
        type = ReadNumber(*typeText).value_or(-1);
      } else if (const auto subtypeText = After(line, "SUBTYPE:")) {
        subtype = ReadNumber(*subtypeText).value_or(-1);
      } else if (const auto data = After(line, "DATA:")) {
        bytes = *data;
      } else if (const auto index = After(line, "SOURCE_INDEX:")) {
        read.sourceIndex = ReadNumber(*index);
      } else if (const auto caption = After(line, "CAPTION:")) {
        read.entry.caption = ReadText(*caption);
      } else if (const auto notes = After(line, "ANNOTATION:")) {
        read.entry.notes = ReadText(*notes);
      } else if (const auto count = After(line, "SVRULE_NOTES:")) {
        ReadGeneRuleNotes(ReadNumber(*count).value_or(0), read.entry.ruleNotes);
      }
    }
    // Made only now, as type, subtype and bytes stand on separate lines and all three are needed.
    read.entry.gene = MakeGene(type, subtype, bytes, m_layout);
    // An unreadable gene is dropped together with its texts. Of two readable genes with the same
    // position the later one stays.
    if (read.entry.gene) m_genes.insert_or_assign(position, std::move(read));
  }

  // False for a line that does not belong to the notes of a rule.
  static bool ReadRuleNoteLine(std::string_view line, std::string_view prefix, SVNoteStruct& notes) {
    const auto rest = After(line, prefix);
    if (!rest) return false;
    if (const auto general = After(*rest, "GENERAL:")) {
      notes.generalNote = ReadText(*general);
    } else if (const auto instruction = After(*rest, "INSTR:")) {
      const auto fields = ReadFields<1>(*instruction);
      // A negative index becomes a huge one and missing fields give SIZE_MAX, so the one
      // comparison below rejects both, along with an index past the end.
      const std::size_t number = fields ? static_cast<std::size_t>(fields->numbers[0]) : SIZE_MAX;
      if (number < notes.instructionNotes.size()) notes.instructionNotes[number] = ReadText(fields->rest);
    } else {
      return false;
    }
    return true;
  }

  // "type:subtype:ID:rule". Nothing for a rule that no gene has.
  static std::optional<SVRuleNoteRecord> ReadRuleKey(std::string_view text) {
    const auto fields = ReadFields<3>(text);
    const auto rule = fields ? ReadNumber(fields->rest) : std::nullopt;
    // `rule` has a value only if `fields` has one, so the key can be built from them below without
    // another check.
    if (!rule || *rule < 0 || *rule >= kRuleCount) return std::nullopt;
    const auto byte = [&](int i) { return static_cast<std::uint8_t>(fields->numbers[i]); };
    return SVRuleNoteRecord{byte(0), byte(1), byte(2), static_cast<std::uint16_t>(*rule), {}};
  }

  // Reads up to `count` blocks, each closed by END_SVRULE_NOTE. A count that is too high does no
  // harm to memory, as the end of the text stops the loop.
  void ReadGeneRuleNotes(std::int64_t count, std::vector<SVRuleNoteRecord>& records) {
    for (std::int64_t i = 0; i < count && !AtEnd(); ++i) {
      std::optional<SVRuleNoteRecord> key;
      SVNoteStruct notes;
      while (!AtEnd()) {
        const std::string_view line = Next();
        if (line == "END_SVRULE_NOTE") break;
        if (const auto id = After(line, "SVRULE_ID:"))
          key = ReadRuleKey(*id);
        else
          ReadRuleNoteLine(line, kGeneRulePrefix, notes);
      }
      // A block without a usable key is dropped, though it still counts as one.
      if (!key) continue;
      key->notes = std::move(notes);
      const auto present = std::ranges::find(records, key->rule, &SVRuleNoteRecord::rule);
      if (present != records.end())
        *present = std::move(*key);  // a gene has no more notes than rules
      else
        records.push_back(std::move(*key));
    }
  }

  // Without genes there is no source genome, and `sourceGenome` stays null.
  void ReadSource(std::int64_t geneCount, ClipboardGeneData& data) {
    if (geneCount <= 0) return;
    data.sourceGenome = MakeGenome();
    Genome& source = *data.sourceGenome;
    // Comes before the genes, whose bytes are read with this genome as their context.
    source.SetGameVersion(m_game);
    {
      // The batch covers the adding of genes and ends before captions and notes are read.
      const GenomeBatch batch(source);
      // Takes one line for each gene stated, readable or not, so that the next line is the heading
      // of the annotations.
      for (std::int64_t i = 0; i < geneCount && !AtEnd(); ++i)
        if (const auto line = After(Next(), "SOURCE_GENE:")) ReadSourceGene(*line, source);
    }
    if (const auto count = After(Next(), "SOURCE_ANNOTATIONS:"))
      ReadSourceAnnotations(ReadNumber(*count).value_or(0), source);
    if (const auto count = After(Next(), "SOURCE_SVRULE_NOTES:"))
      ReadSourceRuleNotes(ReadNumber(*count).value_or(0), source);
  }

  void ReadSourceGene(std::string_view line, Genome& source) {
    const auto fields = ReadFields<3>(line);
    if (!fields) return;
    auto gene = MakeGene(fields->numbers[1], fields->numbers[2], fields->rest, source);
    // A file may hold genes that its game doesn't have; without its bytes such a gene can't stay.
    if (!gene || !Genome::IsGeneSupported(m_game, *gene)) return;
    // Uses the position from the text, not the one in `source`: if gene 2 is left out, gene 3
    // moves up to place 2 but must still be found as 3. The ID is taken before the gene is moved
    // away.
    m_sourceIds[fields->numbers[0]] = gene->uniqueId;
    source.AddGene(std::move(gene));
  }

  // Each pass takes a key line and then the caption and notes that follow it, in this order. A
  // line that isn't a readable key uses up a pass.
  void ReadSourceAnnotations(std::int64_t count, Genome& source) {
    for (std::int64_t i = 0; i < count && !AtEnd(); ++i) {
      const auto key = After(Next(), "SOURCE_ANN:");
      const auto fields = key ? ReadFields<2>(*key) : std::nullopt;
      const auto id = fields ? ReadNumber(fields->rest) : std::nullopt;
      if (!id) continue;
      // Looks before it takes, because empty texts have no line and the next line may already be
      // another key.
      const auto takeText = [this](std::string_view textKey) {
        const auto code = After(Peek(), textKey);
        if (code) Next();
        return code ? ReadText(*code) : std::string();
      };
      std::string caption = takeText("SOURCE_CAP:");
      std::string notes = takeText("SOURCE_ANN_TEXT:");
      source.captions.SetAnnotation(static_cast<unsigned>(fields->numbers[0]),
                                    static_cast<unsigned>(fields->numbers[1]), static_cast<unsigned>(*id),
                                    std::move(caption), std::move(notes));
    }
  }

  // Unlike the annotations, only notes with a usable key are counted. The lines of a note whose
  // key was refused are skipped one at a time, and since each pass takes at least one line, the
  // loop ends.
  void ReadSourceRuleNotes(std::int64_t count, Genome& source) {
    for (std::int64_t i = 0; i < count && !AtEnd();) {
      const auto id = After(Next(), "SOURCE_SVRULE_ID:");
      const auto key = id ? ReadRuleKey(*id) : std::nullopt;
      if (!key) continue;
      SVNoteStruct notes;
      while (ReadRuleNoteLine(Peek(), kSourceRulePrefix, notes)) Next();
      source.ruleNotes.SetNotes(key->type, key->subtype, key->id, key->rule, std::move(notes));
      ++i;
    }
  }

  std::string_view m_rest;
  const GameVersion* m_game = nullptr;
  Genome m_layout;                                    // gives the genes read their game
  // Holds only entries whose gene could be read, so Read may use the gene without a null check.
  std::map<std::size_t, ReadEntry> m_genes;           // by the position that the text gives them
  std::map<std::int64_t, std::uint64_t> m_sourceIds;  // unique ID by position in the text
};

}  // namespace

GeneInsertEntry ClipboardGeneData::CopyWithTexts(const Genome& genome, const Gene& gene) {
  GeneAnnotation texts = genome.captions.GetAnnotation(gene.type, gene.subtype, gene.gene_id);
  return {gene.Clone(), std::move(texts.caption), std::move(texts.notes), FindRuleNotes(genome, gene)};
}

// Positions without a gene are passed over, so there may be fewer entries than positions. The
// source genome is cloned whole, however few genes are copied.
ClipboardGeneData ClipboardGeneData::Of(const Genome& genome, const std::vector<std::size_t>& positions,
                                        bool cut) {
  ClipboardGeneData data;
  data.isCut = cut;
  data.sourceGenome = genome.CloneWithNotes();
  for (const std::size_t position : positions)
    if (const Gene* gene = genome.GetGene(position)) data.genes.push_back(CopyWithTexts(genome, *gene));
  return data;
}

// The data keeps its own entries, so the same copy can be pasted more than once.
std::vector<GeneInsertEntry> TakePasteItems(const ClipboardGeneData& data) {
  std::vector<GeneInsertEntry> items;
  for (const GeneInsertEntry& entry : data.genes)
    if (entry.gene) items.push_back(entry.Copy());
  return items;
}

// The marker must match in full, version and line break included. The size limit of 64 MiB is
// checked here, before any parsing.
bool IsGeneClipboardText(std::string_view text) {
  return text.starts_with(kMarker) && text.size() <= kMaximumTextSize;
}

std::string WriteClipboardText(const ClipboardGeneData& data) {
  return ClipboardTextWriter().Write(data);
}

// Clears `data` first. When the result is false `genes` is empty, but `isCut` or `sourceGenome`
// may already be set.
bool ReadClipboardText(std::string_view text, ClipboardGeneData& data) {
  data = {};
  return IsGeneClipboardText(text) && ClipboardTextReader(text.substr(kMarker.size())).Read(data);
}
