#pragma once
#include <cstdint>
#include <string>

#include "model/genes/GeneOf.h"

// The species and the parents. Monikers that were not edited are written as the file held them.
class GenusGene final : public GeneOf<GenusGene> {
 public:
  static constexpr const char* kTypeName = "GenusGene";
  static constexpr int kFirstGame = 1;

  std::uint8_t genus = 0;
  std::string mum = "EVE_";
  std::string dad = "ADAM";

  ORVANE_GENE_BODY

 private:
  struct StoredMoniker {
    Bytes bytes;       // the field exactly as last read
    std::string text;  // its text as last read
  };
  StoredMoniker m_mumAsRead;
  StoredMoniker m_dadAsRead;
};
