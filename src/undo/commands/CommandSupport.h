#pragma once
#include <memory>
#include <string>

#include "model/core/Genome.h"
#include "undo/GeneLocator.h"
#include "undo/GeneNotes.h"

class EditHost;

// Names the gene at a position of the host's genome; throws std::out_of_range when there is none.
GeneLocator LocateGene(EditHost& host, std::size_t geneIndex);

// Where the gene stands; throws std::runtime_error when it is gone, so that no edit is dropped without a
// word.
std::size_t RequirePosition(const Genome& genome, const GeneLocator& gene);

// A working copy in the same genome, with the gene's identity and what was read differently.
std::unique_ptr<Gene> CopyGene(const Gene& gene);

// "1.2.5", as the names of commands show a gene.
std::string DottedKey(const GeneKey& key);
