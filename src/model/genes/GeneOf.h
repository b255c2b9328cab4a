#pragma once
#include <memory>
#include <string>

#include "model/core/Gene.h"

// What every gene class answers by its name alone. Derived gives kTypeName and kFirstGame.
template <class Derived>
class GeneOf : public Gene {
 public:
  std::string GetTypeName() const override { return Derived::kTypeName; }
  int GetMinimumGameVersion() const override { return Derived::kFirstGame; }

  // Identity, source bytes, header and body of this gene; belongs to no genome.
  std::unique_ptr<Gene> Clone() const override {
    auto copy = std::make_unique<Derived>(static_cast<const Derived&>(*this));
    copy->genome = nullptr;
    copy->genomeIndex = 0;
    copy->reservedWord = 1;
    copy->fieldsReadDifferently.clear();
    copy->valuesReadDifferently.clear();
    return copy;
  }

 protected:
  GeneOf() = default;
  GeneOf(std::uint8_t geneType, std::uint8_t geneSubtype) {
    type = geneType;
    subtype = geneSubtype;
  }
};

// The operations that each gene class writes itself.
#define ORVANE_GENE_BODY                                                 \
  Bytes GetBodyBytes() const override;                                   \
  bool SetBodyBytes(const Bytes& bytes, std::size_t& position) override; \
  std::string GetSummary() const override;                               \
  bool IsValid() const override;                                         \
  int GetBodyLength() const override;                                    \
  bool DeserializeFromGenome(GenomeReader& reader) override;             \
  void SerializeToGenome(GenomeWriter& writer) const override;
