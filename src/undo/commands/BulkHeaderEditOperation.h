#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "undo/BulkHeaderEditValues.h"
#include "undo/Command.h"
#include "undo/GeneLocator.h"

// Sets header fields of many genes at once.
class BulkHeaderEditOperation final : public GeneCommand {
 public:
  BulkHeaderEditOperation(EditHost& host, const std::vector<std::size_t>& geneIndices,
                          BulkHeaderEditValues values);
  void Execute() override;
  void Undo() override;
  std::string GetName() const override;

 private:
  struct EditedGene {
    GeneLocator place;
    std::array<std::uint8_t, 4> before;  // switch-on time, flags, mutability degree, variant
  };
  template <typename Change>
  void ForEachGene(Change change);

  BulkHeaderEditValues m_values;
  std::vector<EditedGene> m_genes;
};
