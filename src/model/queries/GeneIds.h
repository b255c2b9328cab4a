#pragma once
#include <cstdint>
#include <optional>

class Genome;

// The lowest ID from 1 that no gene of this type and subtype has, then 0; none when all are taken.
std::optional<std::uint8_t> FindFreeGeneId(const Genome& genome, std::uint8_t type, std::uint8_t subtype);
