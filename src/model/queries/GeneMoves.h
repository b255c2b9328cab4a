#pragma once
#include <cstddef>
#include <optional>
#include <vector>

class Genome;

// Where genes can go. A leading genus gene stays where it is. A target is the place before the gene that
// stands there before the move, as MoveGeneCommand takes it.

// For genes that shall stand as one block, with the first of them at `position` afterwards.
std::size_t FindMoveTarget(const Genome& genome, const std::vector<std::size_t>& genes, std::size_t position);

// Behind the genes of an organ, counted from 0. Nothing for an organ that the genome lacks.
std::optional<std::size_t> FindOrganEnd(const Genome& genome, std::size_t organ);

// Whether the move would change anything.
bool ChangesOrder(const Genome& genome, const std::vector<std::size_t>& genes, std::size_t target);

// As far as all of the genes can go, at most `offset` places.
int LimitMoveOffset(const Genome& genome, const std::vector<std::size_t>& genes, int offset);
