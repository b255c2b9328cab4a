#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include "model/core/FieldDifference.h"
#include "model/core/GeneSourceBytes.h"
#include "utils/SafeFile.h"

class GameVersion;
class Genome;
class GenomeReader;
class GenomeWriter;
struct GeneDetailContext;

// Bits of Gene::mutability.
namespace GeneFlags {
constexpr std::uint8_t Mutable = 1, Duplicable = 2, Cut = 4, MaleOnly = 8, FemaleOnly = 16, DoNotExpress = 32;
}
constexpr int kLastExpressionVariant = 8;

struct ReadDifference {
  int storedValue = 0;
  int valueAsRead = 0;
  int minimum = 0;
  int maximum = 0;
};

using FormattedField = std::pair<std::string, std::string>;  // label, value

// Base of the nineteen gene classes: the header, the identity and what everybody may ask of a gene.
class Gene {
 public:
  virtual ~Gene() = default;
  Gene& operator=(const Gene&) = delete;

  std::uint64_t uniqueId;  // identity for the whole run; copies and clones keep it
  std::shared_ptr<const GeneSourceBytes> sourceRecord;
  int genomeIndex = 0;  // kept up to date by the genome
  std::uint16_t reservedWord = 1;

  std::uint8_t type = 0;
  std::uint8_t subtype = 0;
  std::uint8_t switch_on = 0;
  std::uint8_t mutability = GeneFlags::Mutable | GeneFlags::Duplicable | GeneFlags::Cut;  // the flags byte
  std::uint8_t gene_id = 0;
  std::uint8_t generation = 0;
  std::uint8_t mutability_degree = 128;
  std::uint8_t expression_variant = 0;

  // Fields whose stored byte the game reads as another value; filled by the genetic error log while reading.
  std::unordered_set<std::string> fieldsReadDifferently;
  std::unordered_map<std::string, ReadDifference> valuesReadDifferently;

  Genome* genome = nullptr;  // not owned

  // The gene's own header-and-body image. The body part of lobes, poses and instincts depends on the game of
  // the gene's genome: read it back only into a gene of the same game.
  Bytes GetBytes() const;
  // False, with the gene as it was, when the bytes are too few or name another gene class than this one.
  bool SetBytes(const Bytes& bytes);

  // The genome's game; null without one.
  const GameVersion* GetGameVersion() const;
  // Its number; 3 for a gene without a genome, or whose genome has no game.
  int GetGame() const;
  // The same with 0 for such a gene: chemicals and poses then go by their numbers.
  int GetKnownGame() const;
  // The genome's target game as a number; 0 without a genome.
  int GetTargetGame() const;

  bool IsGenus() const { return type == 2 && subtype == 1; }

  virtual Bytes GetBodyBytes() const = 0;
  virtual bool SetBodyBytes(const Bytes& bytes, std::size_t& position) = 0;
  virtual std::string GetSummary() const = 0;
  virtual bool IsValid() const { return true; }  // whether the game accepts the values of the body
  virtual std::unique_ptr<Gene> Clone() const = 0;
  virtual int GetBodyLength() const = 0;
  virtual std::string GetDetailText(const GeneDetailContext* context = nullptr) const;
  virtual std::string GetTypeName() const = 0;  // the class name, by which the field registry knows the type
  virtual std::vector<FormattedField> GetFormattedFields() const;
  virtual bool DeserializeFromGenome(GenomeReader& reader) = 0;
  virtual void SerializeToGenome(GenomeWriter& writer) const = 0;
  virtual bool HasSVRules() const { return false; }
  virtual bool Equals(const Gene& other) const;
  virtual std::vector<FieldDifference> GetFieldDifferences(const Gene& other) const;
  virtual int GetMinimumGameVersion() const = 0;

  // The next value of the run-wide counter, for a copy that is to be a gene of its own.
  static std::uint64_t NextUniqueId();

 protected:
  Gene() : uniqueId(NextUniqueId()) {}
  Gene(const Gene&) = default;  // a working copy: same identity, same genome
};

// The gene as one of a class: As<ReactionGene>(gene). Null when it is another one or null.
template <class GeneClass>
GeneClass* As(Gene* gene) {
  return dynamic_cast<GeneClass*>(gene);
}
template <class GeneClass>
const GeneClass* As(const Gene* gene) {
  return dynamic_cast<const GeneClass*>(gene);
}
