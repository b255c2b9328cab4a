#pragma once
#include <bitset>
#include <cstdint>
#include <optional>
#include <string>

class Genome;

using GeneIdSet = std::bitset<256>;

// The IDs that the genes of this type and subtype have.
GeneIdSet GetGeneIds(const Genome& genome, std::uint8_t type, std::uint8_t subtype);

// The lowest ID from 1 that is not taken, then 0; none when all are taken.
std::optional<std::uint8_t> FindFreeGeneId(const GeneIdSet& taken);
std::optional<std::uint8_t> FindFreeGeneId(const Genome& genome, std::uint8_t type, std::uint8_t subtype);

// The description with its leading number changed, when that is the old ID in three or four digits: "012
// Sleep".
std::string RenumberDescription(const std::string& description, int oldId, int newId);
