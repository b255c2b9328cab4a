/*
 * Gives genes their identity, their game and a byte image. The image is the eight header bytes in
 * the order of kHeader, followed by the body that the gene class supplies; GetBytes and SetBytes
 * walk the same table, so they stay in step.
 */
#include "model/core/Gene.h"

#include <atomic>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"

namespace {

// The header in the gene's own byte image; genome files have another order.
constexpr std::uint8_t Gene::*kHeader[] = {
    &Gene::type,      &Gene::subtype,    &Gene::gene_id,           &Gene::generation,
    &Gene::switch_on, &Gene::mutability, &Gene::mutability_degree, &Gene::expression_variant};

}  // namespace

std::uint64_t Gene::NextUniqueId() {
  static std::atomic<std::uint64_t> next{1};
  return next.fetch_add(1, std::memory_order_relaxed);
}

const GameVersion* Gene::GetGameVersion() const {
  return genome ? genome->GetGameVersion() : nullptr;
}

int Gene::GetGame() const {
  return genome ? genome->GetGame() : 3;
}

int Gene::GetKnownGame() const {
  const GameVersion* game = GetGameVersion();
  return game ? game->GetVersionNumber() : 0;
}

int Gene::GetTargetGame() const {
  return genome ? static_cast<int>(genome->GetTargetGame()) : 0;
}

Bytes Gene::GetBytes() const {
  Bytes bytes;
  for (const auto field : kHeader) bytes.push_back(this->*field);
  const Bytes body = GetBodyBytes();
  bytes.insert(bytes.end(), body.begin(), body.end());
  return bytes;
}

// Bytes 0 and 1 are type and subtype and must lead to this object's own class, since an object
// can't change its class.
bool Gene::SetBytes(const Bytes& bytes) {
  if (bytes.size() < std::size(kHeader)) return false;
  const GeneTypeInfo* info = FindGeneType(bytes[0], bytes[1]);
  if (!info || info->typeName != GetTypeName()) return false;
  // The body starts at byte 8. It is read before the header is stored, so a refused body leaves
  // the header as it was.
  std::size_t position = std::size(kHeader);
  if (!SetBodyBytes(bytes, position)) return false;
  for (std::size_t i = 0; i < std::size(kHeader); ++i) this->*kHeader[i] = bytes[i];
  return true;
}
