#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "model/queries/GeneFilter.h"
#include "model/queries/GeneTexts.h"

class Genome;

// Which genes the gene list shows, in which order and with which texts.
class GeneListRows {
 public:
};
