/*
 * Lays out a neuro-emitter gene field by field, sums it up in one line and checks its numbers.
 * Body passes the inputs, the rate and the emissions to the codec in a fixed order, and lobe
 * numbers are shifted by one on the way.
 */
#include "model/genes/NeuroEmitterGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

// This is the value in memory. Byte 1 is read as lobe 0, while bytes 0 and 255 are both read as
// 255, which is written as 255.
constexpr int kNoLobe = 255;

// Genomes count lobes from 1; 0 and 255 both mean no input.
constexpr ByteCode<std::uint8_t> kLobeFromOne{
    [](std::uint8_t lobe) { return static_cast<std::uint8_t>(lobe == kNoLobe ? kNoLobe : lobe + 1); },
    [](int byte) { return static_cast<std::uint8_t>(byte == 0 || byte == 255 ? kNoLobe : byte - 1); }};

void AppendItem(std::string& list, const std::string& item) {
  if (!list.empty()) list += ", ";
  list += item;
}

}  // namespace

template <class Self, class Codec>
void NeuroEmitterGene::Body(Self& gene, Codec& codec) {
  for (auto& input : gene.inputs) {
    codec.Coded(input.lobe, kLobeFromOne);
    codec.Byte(input.neuron);
  }
  codec.Coded(gene.bio_tick_rate, kUnit);
  for (auto& emission : gene.emissions) {
    codec.Byte(emission.chemical);
    codec.Coded(emission.amount, kUnit);
  }
}

// Skips empty inputs and emissions of amount 0. Lobe 2, neuron 5 and chemical 35 at 0.5 give
// "NeuroEmitter: L2N5 -> C35(0.5)".
std::string NeuroEmitterGene::GetSummary() const {
  std::string sources, outputs;
  for (const Input& input : inputs)
    if (input.lobe != kNoLobe) AppendItem(sources, JoinText("L", input.lobe, "N", input.neuron));
  for (const Emission& emission : emissions)
    if (emission.amount > 0.0f)
      AppendItem(outputs, JoinText("C", emission.chemical, "(", ShortNumber(emission.amount), ")"));
  return JoinText("NeuroEmitter: ", sources.empty() ? "no inputs" : sources, " -> ",
                  outputs.empty() ? "no outputs" : outputs);
}

// A rate of 0 fails, but an amount of 0 passes and is just left out of the summary.
bool NeuroEmitterGene::IsValid() const {
  return bio_tick_rate > 0.0f &&
         std::none_of(emissions.begin(), emissions.end(), [](const Emission& e) { return e.amount < 0.0f; });
}

template class GeneOf<NeuroEmitterGene>;
