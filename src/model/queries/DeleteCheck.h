#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <vector>

class Gene;
class Genome;

// What a genome would lose with the genes at some positions.

struct DeleteRefusal {
  std::string title;
  std::string reason;
};

// A creature needs a genus gene, and games look for it at the top. Nothing when the genes may go.
std::optional<DeleteRefusal> CheckGenusDeletion(const Genome& genome,
                                                const std::vector<std::size_t>& positions);

// The genes that stay and refer to a lobe or pose that goes, or that will mean another lobe by the same
// number; in genome order.
std::vector<Gene*> FindBrokenReferences(const Genome& genome, const std::vector<std::size_t>& positions);
