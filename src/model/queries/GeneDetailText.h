#pragma once
#include <cstdint>
#include <string>

class Gene;
class Genome;

// What a caller knows about a gene beyond the gene itself.
struct GeneDetailContext {
  const Genome* genome = nullptr;
  std::int64_t index = -1;  // not shown when negative
  std::string label;        // shown behind the type name unless empty
  std::string category;
};

// Header and fields of a gene as lines of text, for the clipboard and for reports.
std::string WriteGeneDetailText(const Gene& gene, const GeneDetailContext* context = nullptr);
