#pragma once
#include <cstdint>

#include "model/genes/GeneOf.h"

// The strength of one colour; in Creatures 1 also a colour bleed.
class PigmentGene final : public GeneOf<PigmentGene> {
 public:
  static constexpr const char* kTypeName = "PigmentGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 6;
  static constexpr int kFirstGame = 1;

  std::uint8_t color = 0;
  std::uint8_t amount = 128;
  bool gext = false;  // the gene carries the two values below
  std::uint8_t gext_rotation = 128;
  std::uint8_t gext_swap = 128;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  Bytes GetBodyBytes() const override;
  bool SetBodyBytes(const Bytes& bytes, std::size_t& position) override;
  int GetBodyLength() const override;
  bool DeserializeFromGenome(GenomeReader& reader) override;
  void SerializeToGenome(GenomeWriter& writer) const override;
  std::string GetSummary() const override;
  bool IsValid() const override;
};
