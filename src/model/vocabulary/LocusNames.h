#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A lobe of a Creatures 1 or 2 brain, in the order in which the game builds them.
struct LobeNeurons {
  int count = 0;
  bool copiedToPerception = false;
};

// Where a receptor or an emitter attaches. Organ: 0 brain, 1 creature, 2 current organ, 3 current reaction.
struct LocusPlace {
  int game = 3;  // 0 counts as 3
  int organ = 0;
  int tissue = 0;  // as NormalizeTissue gives it
  bool isEmitter = false;
  // The brain of the genome, for Creatures 1 and 2: loci then go by the names of its neurons.
  const std::vector<LobeNeurons>* lobes = nullptr;
};

// Index = locus. Empty for a place that doesn't exist.
std::vector<std::string> GetLocusNames(const LocusPlace& place);
int CountLoci(const LocusPlace& place);
// One name of that list without building it; empty beyond its end.
std::string GetLocusName(const LocusPlace& place, int locus);

// The tissue that the game uses. The number of brain lobes matters in Creatures 1 and 2 alone; 0 when
// unknown.
int NormalizeTissue(int organ, int tissue, int game, int lobeCount);

// The label, with " (raw)" when the game uses another number than the gene holds.
std::string WithRawValue(std::string_view label, int normalized, int raw);

// lobeLabels: the labels of all brain tissues, in order.
std::string GetTissueName(int organ, int tissue, int normalizedTissue,
                          std::span<const std::string> lobeLabels);
