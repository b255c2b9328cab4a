/*
 * Turns short gene descriptions into genomes and compares the validator's findings with expected
 * lines. A Case lists genes and findings; RunCases puts the genes after a set of first genes, has
 * MakeGenome build a genome for each game named, applies the optional change, and matches the
 * lines of Validate one by one through ReadsAs. Positions in expected lines count the first genes
 * too, so changing that set shifts the numbers in the tables.
 */
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "analysis/validation/GenomeValidator.h"
#include "support/GenomeBuilder.h"

// Small genomes with what the validator shall say about them.

using Header = TestGeneHeader;
// Bit 8 stands for males and 16 for females; 24 sets both and limits the gene to neither. In the
// tables a gene with 32 drops out in Creatures 2 and 3 but still counts in Creatures 1.
inline constexpr Header kMales{.flags = 8}, kFemales{.flags = 16}, kBothSexes{.flags = 24},
    kCarried{.flags = 32};

struct TestGene {
  int type, subtype;
  Bytes body;  // filled up with zero bytes
  Header header = {};
};

inline Bytes BytesOf(std::initializer_list<int> values) {
  Bytes bytes;
  for (const int value : values) bytes.push_back(static_cast<std::uint8_t>(value));
  return bytes;
}
inline TestGene Receptor(int organ, int tissue, int locus, Header header = {}) {
  return {1, 0, BytesOf({organ, tissue, locus}), header};
}
inline TestGene Emitter(int organ, int tissue, int locus, int flags = 0, Header header = {}) {
  return {1, 1, BytesOf({organ, tissue, locus, 0, 0, 1, 0, flags}), header};
}
inline TestGene Reaction(int rate, Header header = {}) {
  return {1, 2, BytesOf({1, 0, 1, 0, 1, 0, 1, 0, rate}), header};
}
inline TestGene HalfLives(Header header = {}) {
  return {1, 3, {}, header};
}
inline TestGene Genus() {
  return {2, 1, {}};
}
inline TestGene Gait(int number, int firstPose, Header header = {}) {
  return {2, 4, BytesOf({number, firstPose}), header};
}
inline TestGene Organ(int clockRate = 128, Header header = {}) {
  return {3, 0, BytesOf({clockRate}), header};
}
inline TestGene OldLobe(Header header = {}) {  // 2 by 2 neurons, perceptible
  return {0, 0, BytesOf({0, 0, 2, 2, 1}), header};
}
// Reads four characters of the ID, so a shorter one must be padded. Width and height land at
// offsets 10 and 11, the tissue at 16.
inline TestGene Lobe(const char* id, int tissue, int width, int height, Header header = {}) {
  Bytes body = BytesOf({id[0], id[1], id[2], id[3], 0, 0, 0, 0, 0, 0, width, height, 0, 0, 0, 0, tissue});
  return {0, 0, body, header};
}
struct TractEnd {
  const char* lobe;
  int first, last, connections;
};
// Each end takes ten bytes: four of the name, zero bytes included, and three 16-bit words with the
// high byte first, so 2000 is stored as 7, 208.
inline TestGene Tract(bool random, TractEnd source, TractEnd destination) {
  Bytes body(2);
  for (const TractEnd& end : {source, destination}) {
    body.insert(body.end(), end.lobe, end.lobe + 4);
    for (const int word : {end.first, end.last, end.connections})
      for (const int byte : {word >> 8, word & 255}) body.push_back(static_cast<std::uint8_t>(byte));
  }
  body.push_back(random);
  return {0, 2, body};
}

using Genes = std::vector<TestGene>;

// Nothing is wrong with these genes, and they take the positions from 0 to 11: nine lobes of 2 by 2 neurons
// (in Creatures 3 with the tissues 0 to 8) and a pose with the number 1 among them.
inline Genes MakeHealthyGenes(int game) {
  Genes genes{Genus(), HalfLives()};
  for (int i = 0; i < 9; ++i)
    genes.push_back(game == 3 ? Lobe(("lob" + std::to_string(i)).c_str(), i, 2, 2) : OldLobe());
  genes.push_back({2, 3, {1}});
  return genes;
}

inline std::unique_ptr<Genome> MakeGenome(int game, const Genes& genes) {
  GenomeBuilder builder(game);
  int id = 0;
  for (TestGene gene : genes) {
    // An ID of 0 means that the case chose none. It becomes the gene's position, which keeps genes
    // of one kind from being reported as duplicates.
    gene.header.id = gene.header.id ? gene.header.id : id;
    ++id;
    builder.AddFilled(gene.type, gene.subtype, gene.body, gene.header);
  }
  return builder.Build();
}

// "#12 WARNING Empty Gait: ..."
inline std::vector<std::string> Validate(const Genome& genome) {
  std::vector<std::string> lines;
  for (const ValidationIssue& issue : GenomeValidator::Validate(&genome)) {
    const Gene* gene = genome.FindGeneByUniqueId(issue.geneId);
    // An issue that concerns no single gene has ID 0 and an empty summary; the two must agree with
    // each other and with the lookup.
    EXPECT_EQ(gene != nullptr, issue.geneId != 0);
    EXPECT_EQ(gene != nullptr, !issue.geneSummary.empty());
    lines.push_back((gene ? "#" + std::to_string(genome.IndexOf(gene)) + " " : "") +
                    GenomeValidator::GetSeverityName(issue.severity) + " " + std::string(issue.category) +
                    ": " + *issue.description);
  }
  return lines;
}

// Whether the parts between the "..." of a text stand in the line, from its beginning to its end.
MATCHER(ReadsAs, "") {
  const std::string& line = std::get<0>(arg);
  std::string_view rest = line, pattern = std::get<1>(arg);
  bool atStart = true;
  while (true) {
    const std::size_t gap = pattern.find("...");
    const std::string_view part = pattern.substr(0, gap);
    // The last part is searched from the end so that it can match the line's tail: for "a...b" and
    // "a b b" a search from the front would stop at the first b and leave a rest. A pattern
    // without a gap must equal the whole line.
    const std::size_t place = gap == pattern.npos && !atStart ? rest.rfind(part) : rest.find(part);
    if (place == rest.npos || (atStart && place != 0)) return false;
    rest.remove_prefix(place + part.size());
    if (gap == pattern.npos) return rest.empty();
    pattern.remove_prefix(gap + 3);
    atStart = false;
  }
}

struct Case {
  // One digit per game; the case runs once for each.
  const char* games;
  Genes genes;
  std::vector<const char*> findings = {};
  void (*change)(Genome& genome) = nullptr;  // for values that no file can hold
};

inline void RunCases(const std::vector<Case>& cases, const std::function<Genes(int game)>& makeFirstGenes) {
  for (std::size_t i = 0; i < cases.size(); ++i) {
    for (const char* game = cases[i].games; *game; ++game) {
      SCOPED_TRACE("case " + std::to_string(i) + " in Creatures " + *game + ": " +
                   (cases[i].findings.empty() ? "nothing" : cases[i].findings[0]));
      Genes genes = makeFirstGenes(*game - '0');
      genes.insert(genes.end(), cases[i].genes.begin(), cases[i].genes.end());
      const auto genome = MakeGenome(*game - '0', genes);
      if (cases[i].change) cases[i].change(*genome);
      EXPECT_THAT(Validate(*genome), testing::Pointwise(ReadsAs(), cases[i].findings));
    }
  }
}

template <class GeneClass>
GeneClass& GeneAt(Genome& genome, std::size_t position) {
  // Casting to a reference throws std::bad_cast for a gene of another class, so a wrong position
  // fails the test instead of changing the wrong gene.
  return dynamic_cast<GeneClass&>(*genome.GetGene(position));
}
