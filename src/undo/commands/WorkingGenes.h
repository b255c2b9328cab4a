#pragma once
#include <memory>
#include <vector>

#include "model/core/Gene.h"
#include "utils/SafeFile.h"

class Genome;

// Copies of all genes of a genome, for an edit that may change any of them: the genome itself stays as it is.
class WorkingGenes {
 public:
  // Genes that have a copy among `edited` are represented by that one. Its owner sees to it.
  WorkingGenes(const Genome& genome, const std::vector<Gene*>& edited);

  const std::vector<Gene*>& GetGenes() const { return m_genes; }  // in the genome's order
  // The copies that were changed since, `edited` apart. To be called once.
  std::vector<std::unique_ptr<Gene>> TakeChanged();

 private:
  std::vector<Gene*> m_genes;
  struct Copy {
    std::unique_ptr<Gene> gene;
    Bytes before;
  };
  std::vector<Copy> m_copies;
};
