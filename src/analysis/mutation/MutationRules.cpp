/*
 * Holds the arithmetic that decides whether a byte is hit and how strongly it changes, for each
 * game. It draws no random numbers itself: callers pass them in, so a run can test one number
 * while an estimate counts or tries them all.
 */
#include "analysis/mutation/MutationRules.h"

#include <algorithm>
#include <cmath>

#include "model/genes/UnitByte.h"

namespace {

constexpr int kCreatures1Step = 1601;  // every number that it divides is a hit
constexpr int kFirstFlip = 8;          // smaller changes of a chemical are offsets

}  // namespace

// The map and the parameters are kept by reference and must outlive this object. The selection,
// chance and degree are fixed here, while the protection flags are read at each call.
MutationRules::MutationRules(const MutationSiteMap& map, const MutationParameters& parameters)
    : m_map(map),
      m_parameters(parameters),
      m_selected(SelectedGeneMask(map, parameters.allGenes, parameters.selectedGenes)),
      m_hasSettings(map.gameVersionNumber >= 3 && !parameters.vanillaEngine),
      m_chance(UnitToByte(parameters.chance)),
      m_degree(UnitToByte(parameters.degree)) {}

bool MutationRules::MayChange(const MutationSite& site) const {
  if (!m_selected[site.geneIndex]) return false;
  if (!m_hasSettings) return true;
  switch (site.protection) {
    case MutationSite::Variant:
      return !m_parameters.preventVariantMutations;
    case MutationSite::LobeIdentity:
      return !m_parameters.preventGorf;
    case MutationSite::Species:
      return !m_parameters.preventCrossSpeciesAppearanceMutations;
    default:
      return true;
  }
}

// A site is hit by the random numbers below 32,768 / divisor.
int MutationRules::GetDivisor(const MutationSite& site) const {
  // The integer divisions round down in this order, and the 1 added keeps the divisor above zero.
  // Mutability 0 with chance 0 gives 4801, so 7 numbers hit (0 to 6); 255 with 255 gives 1, so all
  // do.
  return (256 - site.mutability) * 4800 / 256 * (256 - m_chance) / 256 + 1;
}

bool MutationRules::IsHit(const MutationSite& site, int random) const {
  return IsCreatures1() ? random % kCreatures1Step == 0 : random * GetDivisor(site) < kRandomCount;
}

int MutationRules::CountHits(const MutationSite& site) const {
  // Must agree with IsHit. Both of its tests are met by 32,768 / divisor numbers, rounded up,
  // since 0 is a hit too: for 1601 that is 21.
  const int divisor = IsCreatures1() ? kCreatures1Step : GetDivisor(site);
  return (kRandomCount + divisor - 1) / divisor;
}

int MutationRules::GetSize(int random) const {
  const double part = m_map.gameVersionNumber == 2 ? random / 32767.0 : 2 * random / 65535.0;
  // The exponent falls from 128 at degree 0 to 1 at degree 1, and a high one makes large sizes
  // rare. At degree 0.5 it is 64.5, so even a part of 0.9 gives about 0.29, which ends as size 1.
  const double exponent =
      m_hasSettings ? (1.0f - m_parameters.degree) * 127.0f + 1.0f : (255 - m_degree) * 127 / 255.0 + 1.0;
  const double size = 255.0 * std::pow(part, exponent);
  return std::max(static_cast<int>(m_hasSettings ? size + 0.5 : size), 1);
}

bool MutationRules::IsOffset(const MutationSite& site, int size) const {
  return m_hasSettings && m_parameters.useOffsetChemicalMutations && site.isChemical && size < kFirstFlip;
}
