#pragma once
#include <cstdint>
#include <vector>

#include "model/formats/MutationSites.h"

// What the user asks of a mutation. The four engine settings start as the Community Edition has them.
struct MutationParameters {
  float chance = 0.5f;  // the parents' chance and degree of mutation, 0 to 1
  float degree = 0.5f;
  bool vanillaEngine = false;  // the first Creatures 3 engine, which has none of these settings
  bool preventVariantMutations = true;
  bool preventGorf = true;  // keep lobe names and tissues, and the lobes that tracts join
  bool preventCrossSpeciesAppearanceMutations = false;
  bool useOffsetChemicalMutations = true;
  bool allGenes = true;
  std::vector<std::uint64_t> selectedGenes;  // positions; they count unless all genes do
  bool startFromSaved = false;
};

// How the games mutate a byte. Every random number here has 15 bits. A run and the estimate of its size ask
// the same rules.
class MutationRules {
 public:
  static constexpr int kRandomCount = 32'768;

  MutationRules(const MutationSiteMap& map, const MutationParameters& parameters);

  bool IsCreatures1() const { return m_map.gameVersionNumber == 1; }
  // False when its gene wasn't selected or an engine setting protects it.
  bool MayChange(const MutationSite& site) const;

  // Whether the site is hit with this random number, and with how many of them it is.
  bool IsHit(const MutationSite& site, int random) const;
  int CountHits(const MutationSite& site) const;

  // For all games but Creatures 1: the bits that a hit flips, at least one.
  int GetSize(int random) const;
  // Whether the byte is raised or lowered by about that size instead.
  bool IsOffset(const MutationSite& site, int size) const;

 private:
  int GetDivisor(const MutationSite& site) const;

  const MutationSiteMap& m_map;
  const MutationParameters& m_parameters;
  const std::vector<bool> m_selected;
  const bool m_hasSettings;
  const int m_chance;  // as a byte
  const int m_degree;
};
