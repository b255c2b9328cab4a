#pragma once
#include <cstdint>
#include <string>

#include "model/genes/GeneOf.h"

// The species and the parents. Monikers that were not edited are written as the file held them.
class GenusGene final : public GeneOf<GenusGene> {
 public:
  static constexpr const char* kTypeName = "GenusGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 1;
  static constexpr int kFirstGame = 1;

  std::uint8_t genus = 0;
  std::string mum = "EVE_";
  std::string dad = "ADAM";

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  int GetBodyLength() const override;
  std::string GetSummary() const override;
  bool IsValid() const override;

 private:
  struct StoredMoniker {
    std::string field;  // with whatever follows the end of the text
    std::string text;
  };
  StoredMoniker m_mumAsRead;
  StoredMoniker m_dadAsRead;
};
