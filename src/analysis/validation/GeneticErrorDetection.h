#pragma once
#include <vector>

#include "model/core/GeneticError.h"
#include "model/core/TargetGame.h"
#include "utils/SafeFile.h"

class Genome;

// Genetic errors that can only be seen in the whole genome: facial expressions as the target game reads them,
// bytes behind a gene's own end included. The readers log all others. These functions may run on any thread
// that has the genome for itself.

// geneBytes has the bytes of each gene, from its marker on, in the order of the genome.
void DetectFacialExpressionErrors(const Genome& genome, const std::vector<Bytes>& geneBytes,
                                  const Bytes& trailingBytes, GeneticErrorLog& log);

// The same on the bytes that the genes were read from; nothing when a gene was made in the program.
void DetectGeneticErrorsFromSourceBytes(const Genome& genome, GeneticErrorLog& log);

// The errors that the genome would have if it were saved and read again now. The log comes in with the
// present ones, which stay in part when the genome can't be written.
void RecheckGeneticErrors(const Genome& genome, GeneticErrorLog& log);

// Gives a log of these genes to their genome. From then on its entries follow the genes wherever they go.
void SetGeneticErrors(Genome& genome, GeneticErrorLog log);

// Sets the game that the genome is judged for and its genetic errors. False when the genome had that target
// already. The caller refreshes its views; the genome's bytes don't change.
bool ChangeTargetGame(Genome& genome, TargetGame game);
