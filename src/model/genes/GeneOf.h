#pragma once
#include <memory>
#include <string>

#include "model/core/Gene.h"

// What the gene classes share. Derived gives kTypeName, kType, kSubtype, kFirstGame and one
// description of its body:
//
//   template <class Self, class Codec>
//   static void Body(Self& gene, Codec& codec);
//
// It names the fields in their order, and from it come reading and writing, in genomes and in the gene's own
// image. The operations are defined in GeneBody.h for the source file of each class, which ends with
// `template class GeneOf<Derived>;`.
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

  Bytes GetBodyBytes() const override;
  bool SetBodyBytes(const Bytes& bytes, std::size_t& position) override;
  int GetBodyLength() const override;
  bool DeserializeFromGenome(GenomeReader& reader) override;
  void SerializeToGenome(GenomeWriter& writer) const override;

 protected:
  GeneOf() {
    type = Derived::kType;
    subtype = Derived::kSubtype;
  }

  // The other gene as one of this class. Throws std::invalid_argument when it is none.
  const Derived& AsSameType(const Gene& other) const;
};
