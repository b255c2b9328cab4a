#pragma once
#include <cstdint>
#include <string>
#include <vector>

enum class OutlineIcon { None, Organ, Emitter, Receptor, Reaction, Facts };

// A row of a tree about a genome. Rows come in the order in which they are read: those below a row follow it
// with a higher level.
struct OutlineRow {
  int level = 0;
  std::uint64_t gene = 0;  // the identity of the gene that the row is about; 0 for none
  int part = 0;            // tells the rows about one gene apart; 0 is the gene itself
  OutlineIcon icon = OutlineIcon::None;
  std::vector<std::string> texts;  // by column; empty for genes whose text is only made when it is seen
};
