#pragma once
#include <cstddef>
#include <string>
#include <vector>

// Damaged genomes have findings about thousands of genes; a message names so many of them.
constexpr std::size_t kMostNamedGenes = 50;

// "#4, #9 and #12". Beyond the limit: "#4, #9 and 25 more".
std::string FormatGeneNumbers(const std::vector<std::size_t>& positions, std::size_t most = kMostNamedGenes);
