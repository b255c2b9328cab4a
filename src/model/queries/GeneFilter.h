#pragma once
#include <array>
#include <bitset>
#include <cstddef>
#include <set>
#include <span>
#include <string>
#include <string_view>

class Gene;
class Genome;

// The filter language of the gene list: one key with a value, "chem:glucose", or free text.

enum class FilterKey : int {
  None,  // free text
  ChemicalRef,
  OrganRef,
  LobeRef,
  PoseRef,
  NeuronRef,
  Chemical,
  Organ,
  Lobe,
  Pose,
  Type,
  Subtype,
  Stage,
  Sex,
  Generation,
  Id,
  Mutability,
  Flags,
  Variant,
  Tissue,
  Depends,
  Requires
};

struct FilterKeyInfo {
  std::string_view form;         // "chemical:"
  std::string_view alternative;  // "chem:", or empty
  FilterKey key;
  std::string_view help;
};

// In the order in which they are offered.
std::span<const FilterKeyInfo> GetFilterKeys();
// The help text of a key's first form, exactly as written; a blank for anything else.
std::string_view GetFilterKeyHelp(std::string_view form);

struct FilterQuery {
  FilterKey key = FilterKey::None;
  std::string text;                 // the value in lower case; the whole text for free text
  bool hasNumber = false;           // the value is a number that the key can mean
  std::bitset<256> bytes;           // which values pass, of the bytes that the key looks at
  int neuron = -1;                  // for NeuronRef
  std::set<const Gene*> relatives;  // for Depends and Requires
};

// Reads a query and collects what it needs to know of the whole genome. Good until the genome changes.
FilterQuery ParseFilterQuery(std::string_view text, const Genome* genome);

// The texts of a gene that free text is searched in, all in lower case: description, type, ID, life stage,
// sex and position.
using SearchTexts = std::array<std::string, 6>;
SearchTexts GetSearchTexts(const Gene& gene, std::size_t position);
bool MatchesFreeText(const SearchTexts& texts, std::string_view lowerCaseText);

// Whether the gene at a position passes. Empty free text lets every gene pass.
bool MatchesFilterQuery(const FilterQuery& query, const Gene& gene, std::size_t position,
                        const Genome* genome);
