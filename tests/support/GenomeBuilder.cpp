/*
 * Assembles genome files as raw bytes and hands them to the program's reader. A builder begins
 * with the file's opening mark, each added gene appends its marker, header and body, and GetBytes
 * puts the end marker on a copy, so that more genes can follow later. Build and the sample loader
 * both go through ParseTestGenome, where a parse error fails the test.
 */
#include "support/GenomeBuilder.h"

#include <algorithm>

#include "model/formats/GenomeReader.h"
#include "support/files.h"

// Words are parted by exactly one space: an empty word between two spaces makes stoul throw.
// Quoted characters therefore can't contain a space.
Bytes Hex(const std::string& text) {
  Bytes bytes;
  std::size_t start = 0;
  while (start < text.size()) {
    // Behind the last word find gives npos, which is cut to the text's size; start then lies past
    // the end and the loop stops.
    const std::size_t end = std::min(text.find(' ', start), text.size());
    const std::string word = text.substr(start, end - start);
    if (word[0] == '\'') {
      bytes.insert(bytes.end(), word.begin() + 1, word.end());
    } else {
      // In "00*4" the count starts at index 3, so this gives 4; a plain "FF" counts once.
      const std::size_t times = word.size() > 2 ? std::stoul(word.substr(3)) : 1;
      bytes.insert(bytes.end(), times, static_cast<std::uint8_t>(std::stoul(word.substr(0, 2), nullptr, 16)));
    }
    start = end + 1;
  }
  return bytes;
}

namespace {

void Append(Bytes& bytes, std::string_view text) {
  bytes.insert(bytes.end(), text.begin(), text.end());
}

// Body bytes by type and subtype in Creatures 1, 2 and 3; 0 where the game has no such gene.
constexpr struct {
  // The lengths are indexed by game - 1: type 2, subtype 1 has 9 bytes in games 1 and 2, but 65 in
  // game 3.
  int type, subtype, length[3];
} kBodyLengths[] = {
    {0, 0, {112, 196, 121}}, {0, 1, {0, 5, 5}},    {0, 2, {0, 0, 128}},     {1, 0, {8, 8, 8}},
    {1, 1, {8, 8, 8}},       {1, 2, {9, 9, 9}},    {1, 3, {256, 256, 256}}, {1, 4, {2, 2, 2}},
    {1, 5, {0, 0, 15}},      {2, 0, {13, 13, 13}}, {2, 1, {9, 9, 65}},      {2, 2, {2, 3, 3}},
    {2, 3, {16, 16, 17}},    {2, 4, {9, 9, 9}},    {2, 5, {9, 9, 9}},       {2, 6, {2, 2, 2}},
    {2, 7, {0, 2, 2}},       {2, 8, {0, 0, 11}},   {3, 0, {0, 5, 5}},
};

}  // namespace

GenomeBuilder::GenomeBuilder(int game) : m_game(game) {
  if (game > 1) Append(m_bytes, game == 2 ? "dna2" : "dna3");
}

GenomeBuilder& GenomeBuilder::AddRaw(const Bytes& bytes) {
  m_bytes.insert(m_bytes.end(), bytes.begin(), bytes.end());
  return *this;
}

GenomeBuilder& GenomeBuilder::Add(int type, int subtype, const Bytes& body, const TestGeneHeader& header) {
  Append(m_bytes, "gene");
  // The order is that of the file. Each value is cut to one byte, so 256 is written as 0.
  for (const int value : {type, subtype, header.id, header.generation, header.switchOn, header.flags})
    m_bytes.push_back(static_cast<std::uint8_t>(value));
  if (m_game >= 2) m_bytes.push_back(static_cast<std::uint8_t>(header.mutability));
  if (m_game >= 3) m_bytes.push_back(static_cast<std::uint8_t>(header.variant));
  return AddRaw(body);
}

GenomeBuilder& GenomeBuilder::AddFilled(int type, int subtype, Bytes body, const TestGeneHeader& header) {
  for (const auto& entry : kBodyLengths) {
    if (entry.type != type || entry.subtype != subtype) continue;
    // Fills up with zeros behind the given bytes, and cuts a body that is longer than the table
    // says.
    body.resize(static_cast<std::size_t>(entry.length[m_game - 1]));
    return Add(type, subtype, body, header);
  }
  ADD_FAILURE() << "no gene " << type << ", " << subtype;
  return *this;
}

Bytes GenomeBuilder::GetBytes(const Bytes& tail) const {
  Bytes bytes = m_bytes;
  Append(bytes, "gend");
  // The tail lies behind the end marker, where no gene is expected any more.
  bytes.insert(bytes.end(), tail.begin(), tail.end());
  return bytes;
}

std::unique_ptr<Genome> GenomeBuilder::Build() const {
  return ParseTestGenome(GetBytes());
}

std::unique_ptr<Genome> ParseTestGenome(const Bytes& bytes) {
  auto genome = MakeGenome();
  GenomeReader reader;
  EXPECT_TRUE(reader.Parse(bytes, *genome)) << reader.errorMessage;
  return genome;
}

std::unique_ptr<Genome> LoadSampleGenome(std::string_view name) {
  return ParseTestGenome(ReadBytes(SamplePath(std::string(name))));
}
