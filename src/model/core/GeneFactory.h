#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "model/core/Gene.h"

class GameVersion;

// What is said of a pair of type and subtype.
struct GeneTypeInfo {
  std::uint8_t type, subtype;
  std::string_view typeName;   // "HalfLivesGene": the key of the field registry
  std::string_view shortName;  // "Half-Lives": the list of all notes, genetic errors
  std::string_view fullName;   // "Half Lives": messages, help, and the key of its colour in the preferences
  std::string_view title;      // "Biochemistry: Halflives": the gene list, titles of editors
  std::string_view label;      // "Half-lives": a gene without a caption, behind its ID
  std::string_view prefix;     // "Half-lives": in brackets before the summary of a gene
  std::string_view editName;   // "Half-Lives": "Undo Edit Half-Lives Gene"
  int firstGame;
  std::unique_ptr<Gene> (*create)();  // a blank gene
};

// All nineteen pairs, by type and subtype.
std::span<const GeneTypeInfo> GetGeneTypes();
const GeneTypeInfo* FindGeneType(std::uint8_t type, std::uint8_t subtype);

// A new gene for the user; null for a pair that no class has.
std::unique_ptr<Gene> CreateGene(std::uint8_t type, std::uint8_t subtype);
// A blank gene for the parser to fill.
std::unique_ptr<Gene> CreateGeneForReading(std::uint8_t type, std::uint8_t subtype);

// "Brain", "Biochemistry", "Creature", "Organ" or "Unknown". These two texts live as long as the program.
std::string_view GetGeneCategoryName(const Gene& gene);
std::string_view GetGeneShortName(const Gene& gene);
std::string GetGeneFullName(const Gene& gene);
std::string GetGeneFullName(std::uint8_t type, std::uint8_t subtype);
std::string GetGeneCategoryTitle(const Gene* gene);

// Why the gene can't live in a genome of that game; empty when it can.
std::string GetUnsupportedReason(const Gene& gene, const GameVersion* game);

// "Gene 12 (Brain Lobe)", for messages.
std::string GeneLabel(const Gene& gene, std::uint64_t index);
