#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "undo/BulkHeaderEditValues.h"
#include "undo/Command.h"

// Sets header fields of many genes at once.
class BulkHeaderEditOperation final : public GeneCommand {
 public:
  BulkHeaderEditOperation(EditHost& host, const std::vector<std::size_t>& geneIndices,
                          BulkHeaderEditValues values);
  void Execute() override;
  void Undo() override;
  std::string GetName() const override;

 private:
  // Smaller than a GeneLocator: with thousands of genes, filling this costs more than the change itself.
  struct EditedGene {
    std::uint64_t uniqueId;
    std::uint32_t index;                 // where it stood
    std::array<std::uint8_t, 4> before;  // switch-on time, flags, mutability degree, variant
  };
  template <typename Change>
  void ForEachGene(Change change);

  BulkHeaderEditValues m_values;
  std::vector<EditedGene> m_genes;
};
