#pragma once
#include <string>
#include <vector>

class Gene;

// One gene's side of a row of GetFieldDifferences. The row shows a difference when both parts are unequal:
// equal values can read differently in two genes, and unequal ones alike.
struct ComparedValue {
  std::string value;
  std::string text;
  bool isGeneration = false;
};

// For comparing many genes of one type and game with each other: the lists then match place by place.
std::vector<ComparedValue> GetComparedValues(const Gene& gene);
