#include <algorithm>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeParser.h"
#include "model/formats/GenomeWriter.h"
#include "model/formats/RawGenome.h"

namespace {

using ByteSpan = std::span<const std::uint8_t>;

// How one gene is written. Where it still has the bytes that it had after reading, the file's own bytes are
// written again; each check that fails takes some of them back.
struct GenePlan {
  std::uint64_t currentStart = 0;           // its present record within all of them
  const GeneSourceBytes* source = nullptr;  // null when the present bytes are written as they are
  std::vector<bool> keepCurrent;            // offsets where the file's byte must not return
  bool inFull = false;                      // no longer cut where the gene ended early
};

class GenomeSerializer {
 public:
  GenomeSerializer(const Genome& genome, const GameVersion& game) : m_genome(genome), m_game(game) {}

  // False with a message when the game would read another genome than the one that is meant.
  bool Run();

  const Bytes& GetBytes() const { return m_reader.bytes; }
  std::string errorMessage;

 private:
  std::size_t GetHeaderLength() const { return static_cast<std::size_t>(m_game.GetGeneHeaderLength()); }
  ByteSpan GetCurrent(std::size_t i) const {
    const std::uint64_t start = m_plans[i].currentStart;
    return ByteSpan(m_current).subspan(start, m_plans[i + 1].currentStart - start);
  }
  ByteSpan GetOutput(std::size_t i) const {
    return ByteSpan(m_reader.bytes).subspan(m_starts[i], m_starts[i + 1] - m_starts[i]);
  }
  bool HoldsMarker(std::size_t i) const {
    return FindNextGeneMarker(GetOutput(i), GetHeaderLength()) != kNoMarker;
  }

  void MakePlans();
  void Assemble();
  void AppendOutput(std::size_t i, Bytes& bytes) const;
  void Rewrite(std::size_t i);
  bool RemoveMarkers(std::size_t i);
  void Complete(std::size_t i);
  bool ReadBack();
  bool Agrees(std::size_t i, const GeneRecord& record) const;
  bool DiffersBehindItsEnd(std::size_t i, const GeneRecord& record) const;
  bool GiveWay(std::size_t i, const GeneRecord* record);
  bool KeepDifferingBytes(std::size_t i, const GeneRecord& record);
  bool Fail(std::size_t i);

  const Genome& m_genome;
  const GameVersion& m_game;
  Bytes m_current;                      // the records of all genes as they are meant
  std::vector<GenePlan> m_plans;        // one for each gene, and an end
  std::vector<std::uint64_t> m_starts;  // of each gene in the assembled genome, then of the end marker
  GenomeReader m_reader;                // holds the assembled genome
};

void GenomeSerializer::MakePlans() {
  GenomeWriter writer;
  writer.dnaVersion = &m_game;
  m_plans.resize(m_genome.GetGeneCount() + 1);
  for (std::size_t i = 0; i < m_genome.GetGeneCount(); ++i) {
    const Gene& gene = *m_genome.GetGene(i);
    m_plans[i].currentStart = writer.cursor;
    if (gene.sourceRecord && gene.sourceRecord->gameVersion == m_game.GetVersionNumber())
      m_plans[i].source = gene.sourceRecord.get();
    WriteGeneRecord(gene, writer);
  }
  m_plans.back().currentStart = writer.cursor;
  m_current = std::move(writer.bytes);
}

void GenomeSerializer::AppendOutput(std::size_t i, Bytes& bytes) const {
  const GenePlan& plan = m_plans[i];
  const ByteSpan current = GetCurrent(i);
  const std::size_t start = bytes.size();
  bytes.insert(bytes.end(), current.begin(), current.end());
  if (!plan.source) return;

  const ByteSpan source = plan.source->GetSourceBytes();
  const ByteSpan parsed = plan.source->GetParsedBytes();
  const bool sameLength = parsed.size() == current.size();
  if (sameLength && source.data() != parsed.data())
    for (std::size_t j = 0; j < std::min(current.size(), source.size()); ++j)
      if (parsed[j] == current[j] && (plan.keepCurrent.empty() || !plan.keepCurrent[j]))
        bytes[start + j] = source[j];

  if (source.size() >= parsed.size()) {
    const ByteSpan extra = source.subspan(parsed.size());
    bytes.insert(bytes.end(), extra.begin(), extra.end());
  } else if (sameLength && !plan.inFull &&
             std::ranges::equal(current.subspan(source.size()), parsed.subspan(source.size()))) {
    bytes.resize(start + source.size());
  }
}

void GenomeSerializer::Assemble() {
  Bytes& bytes = m_reader.bytes;
  bytes.reserve(m_current.size() + m_genome.preambleBytes.size() + m_genome.tailBytes.size() + 8);
  const std::string header = m_game.GetHeaderMagic();
  bytes.assign(header.begin(), header.end());
  bytes.insert(bytes.end(), m_genome.preambleBytes.begin(), m_genome.preambleBytes.end());
  for (std::size_t i = 0; i < m_genome.GetGeneCount(); ++i) {
    m_starts.push_back(bytes.size());
    AppendOutput(i, bytes);
  }
  m_starts.push_back(bytes.size());
  for (const char c : {'g', 'e', 'n', 'd'}) bytes.push_back(static_cast<std::uint8_t>(c));
  const Bytes& tail = m_genome.tailBytes;
  if (std::any_of(tail.begin(), tail.end(), [](std::uint8_t byte) { return byte != 0; }))
    bytes.insert(bytes.end(), tail.begin(), tail.end());
}

// Puts a gene's bytes into the assembled genome again after its plan has changed.
void GenomeSerializer::Rewrite(std::size_t i) {
  Bytes output;
  AppendOutput(i, output);
  Bytes& bytes = m_reader.bytes;
  const auto start = bytes.begin() + static_cast<std::ptrdiff_t>(m_starts[i]);
  const std::size_t oldLength = GetOutput(i).size();
  if (output.size() == oldLength) {
    std::copy(output.begin(), output.end(), start);
    return;
  }
  const auto rest = bytes.erase(start, start + static_cast<std::ptrdiff_t>(oldLength));
  bytes.insert(rest, output.begin(), output.end());
  for (std::size_t j = i + 1; j < m_starts.size(); ++j) m_starts[j] += output.size() - oldLength;
}

// For a gene that ended early before another gene than now: its last fields would change. Written in full it
// keeps them, but for the marker of the gene that was there: its "g", which no gene can hold, becomes an "f".
void GenomeSerializer::Complete(std::size_t i) {
  m_plans[i].inFull = true;
  Rewrite(i);
  for (auto at = FindNextGeneMarker(GetOutput(i), GetHeaderLength()); at != kNoMarker;
       at = FindNextGeneMarker(GetOutput(i), at)) {
    --m_current[m_plans[i].currentStart + at];
    Rewrite(i);
  }
}

bool GenomeSerializer::Agrees(std::size_t i, const GeneRecord& record) const {
  const ByteSpan current = GetCurrent(i);
  return record.start == m_starts[i] && record.end == m_starts[i + 1] &&
         std::ranges::equal(record.written, current);
}

// Whether nothing differs but what a gene that ends early reads from the genes behind it.
bool GenomeSerializer::DiffersBehindItsEnd(std::size_t i, const GeneRecord& record) const {
  const std::size_t length = GetOutput(i).size();
  const ByteSpan current = GetCurrent(i);
  return length < current.size() && record.written.size() == current.size() &&
         std::ranges::equal(record.written.first(length), current.first(length));
}

// Forbids the file's bytes where the game would read something else. False when that changes nothing.
bool GenomeSerializer::KeepDifferingBytes(std::size_t i, const GeneRecord& record) {
  const ByteSpan current = GetCurrent(i);
  if (record.written.size() != current.size()) return false;
  std::vector<bool>& keep = m_plans[i].keepCurrent;
  keep.resize(current.size());
  bool isNew = false;
  for (std::size_t j = 0; j < std::min(current.size(), GetOutput(i).size()); ++j)
    if (record.written[j] != current[j] && !keep[j]) keep[j] = isNew = true;
  return isNew;
}

// Gives up some of the file's bytes for a gene that the game would not read as meant. False when none are
// left.
bool GenomeSerializer::GiveWay(std::size_t i, const GeneRecord* record) {
  GenePlan& plan = m_plans[i];
  if (!plan.source) return false;
  if (!record || !KeepDifferingBytes(i, *record)) {
    if (!plan.inFull && GetOutput(i).size() < GetCurrent(i).size())
      plan.inFull = true;
    else
      plan.source = nullptr;
  }
  Rewrite(i);
  return true;
}

bool GenomeSerializer::RemoveMarkers(std::size_t i) {
  while (HoldsMarker(i))
    if (!GiveWay(i, nullptr)) return false;
  return true;
}

// Reads the assembled genome as the game does and compares it with what is meant. After a gene has given way,
// reading goes on at the first gene whose fields reach into it, so that the time stays in proportion.
bool GenomeSerializer::ReadBack() {
  Genome target;
  m_reader.genome = &target;
  GeneRecordWalk walk(m_reader);
  const auto unreadable = [&] {
    errorMessage = "The saved genome could not be read back: " + m_reader.errorMessage;
    return false;
  };
  if (!walk.Start()) return unreadable();
  // Only bytes before the first gene, kept from another game's file, can lead elsewhere.
  if (&walk.GetGame() != &m_game || walk.GetFirstMarker() != m_starts[0]) return Fail(0);

  const std::size_t count = m_genome.GetGeneCount();
  std::vector<std::uint64_t> readEnds(count);
  std::vector<std::size_t> firstReaders(count);  // the first gene whose fields reach into this one
  GeneRecord record;
  for (std::size_t i = 0; i < count;) {
    std::size_t first = i > 0 ? firstReaders[i - 1] : 0;
    while (first < i && readEnds[first] <= m_starts[i]) ++first;
    firstReaders[i] = first;

    m_reader.geneticErrors = {};  // only those of a gene that can't be saved are wanted
    if (!walk.ReadGene(record)) return unreadable();
    readEnds[i] = record.readEnd;
    if (Agrees(i, record)) {
      ++i;
      continue;
    }
    if (DiffersBehindItsEnd(i, record))
      Complete(i);
    else if (!GiveWay(i, &record) || !RemoveMarkers(i))
      return Fail(i);
    i = first;
    walk.Seek(m_starts[i], i);
  }
  return true;
}

bool GenomeSerializer::Fail(std::size_t i) {
  const Gene& gene = *m_genome.GetGene(i);
  const std::string label = GeneLabel(gene, i);
  if (HoldsMarker(i)) {
    const GeneSourceBytes* source = gene.sourceRecord.get();
    if (source && source->GetSourceBytes().size() < source->GetParsedBytes().size())
      errorMessage =
          label +
          " ends early in the loaded file, and the game reads its last fields from the genes after "
          "it. Those fields have been edited, but they can't be written out in full because they "
          "contain a gene marker.";
    else
      errorMessage =
          label +
          " contains the bytes \"gene\" or \"gend\", which the game reads as a gene marker. Change "
          "the value that holds them.";
    return false;
  }
  errorMessage = "Orvane could not save " + label + " without changing how the game reads it.";
  const auto entry = m_reader.geneticErrors.genes.find(i);
  if (entry == m_reader.geneticErrors.genes.end()) return false;
  for (const GeneticError& error : entry->second.errors) {
    const std::string range = !error.validValues.empty() ? error.validValues
                                                         : FormatStoredByte(error, error.minValue) + "-" +
                                                               FormatStoredByte(error, error.maxValue);
    errorMessage += " " + error.field + " is " + FormatStoredByte(error, error.storedValue) + ", outside " +
                    range + ", so the game reads it as " + FormatStoredByte(error, error.readValue) + ".";
  }
  return false;
}

bool GenomeSerializer::Run() {
  MakePlans();
  Assemble();
  for (std::size_t i = 0; i < m_genome.GetGeneCount(); ++i)
    if (!RemoveMarkers(i)) return Fail(i);
  return ReadBack();
}

}  // namespace

Bytes GenomeWriter::SerializeGenome(const Genome& genome, Bytes* bestEffort) {
  bytes.clear();
  cursor = 0;
  errorMessage.clear();
  dnaVersion = genome.GetGameVersion();
  if (bestEffort) bestEffort->clear();
  if (genome.GetGeneCount() == 0)
    errorMessage = "Cannot serialize a genome with no genes";
  else if (!dnaVersion)
    errorMessage = "The genome has no DNA version";
  if (!errorMessage.empty()) return {};

  GenomeSerializer serializer(genome, *dnaVersion);
  if (!serializer.Run()) {
    errorMessage = std::move(serializer.errorMessage);
    if (bestEffort) *bestEffort = serializer.GetBytes();
    return {};
  }
  bytes = serializer.GetBytes();
  cursor = bytes.size();
  return bytes;
}
