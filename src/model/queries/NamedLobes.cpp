/*
 * Lists lobes by the key under which their neuron names are kept, and finds them in a genome.
 * There are two schemes, and NumbersLobes chooses between them: in games before 3 the key is a
 * decimal number that also serves as the tissue, otherwise it derives from the lobe ID and the
 * tissue is read from the gene. A missing genome falls under the second scheme.
 */
#include "model/queries/NamedLobes.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>
#include <set>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/NeuronNames.h"

namespace {

constexpr int kNoTissue = 255;

bool NumbersLobes(const Genome* genome) {
  return genome && genome->GetGame() < 3;
}

// Nothing for a key that is no number.
std::optional<int> ReadLobeNumber(std::string_view key) {
  int number = 0;
  const char* end = key.data() + key.size();
  const auto [stop, error] = std::from_chars(key.data(), end, number);
  // The whole key has to be a number: "7" and "07" both give 7, while "7a", "-1" and an empty key
  // give nothing.
  if (error != std::errc() || stop != end || number < 0) return std::nullopt;
  return number;
}

// The key is shown as it was written. A role of "Custom" says too little, so lobe 12 would then
// read "12 - Lobe 12".
std::string DescribeNumberedLobe(std::string_view key, int number) {
  const std::string_view role = C1C2LobeRoleName(number);
  return std::string(key) + " - " + (role == "Custom" ? "Lobe " + std::to_string(number) : std::string(role));
}

std::vector<const BrainLobeGene*> FindLobesWithKey(const Genome* genome, std::string_view key) {
  std::vector<const BrainLobeGene*> lobes;
  for (const BrainLobeGene* lobe : GetApplicableBrainLobes(genome))
    if (NeuronNameRegistry::GetLobeKey(lobe->lobe_id) == key) lobes.push_back(lobe);
  return lobes;
}

}  // namespace

std::vector<NamedLobe> ListNamedLobes(const Genome* genome, std::string_view another) {
  const int game = genome ? genome->GetGame() : 3;
  std::vector<std::string> keys = NeuronNameRegistry::Instance().GetNamedLobes(game);
  if (!another.empty()) keys.emplace_back(another);
  std::vector<NamedLobe> lobes;
  if (NumbersLobes(genome)) {
    const int count = static_cast<int>(GetApplicableBrainLobes(genome).size());
    for (int number = 0; number < count; ++number) keys.push_back(std::to_string(number));
    std::map<int, std::string> numbered;
    // Keys from the registry and the extra one come before the generated numbers, and try_emplace
    // keeps the first for each number: a registered "07" stays and the generated "7" is dropped.
    // Keys that are no numbers fall out. The map puts 2 before 10, which sorting by text would
    // not.
    for (std::string& key : keys)
      if (const auto number = ReadLobeNumber(key)) numbered.try_emplace(*number, std::move(key));
    for (const auto& [number, key] : numbered) lobes.push_back({key, DescribeNumberedLobe(key, number)});
    return lobes;
  }
  for (const BrainLobeGene* lobe : GetApplicableBrainLobes(genome))
    if (NeuronNameRegistry::CanName(lobe->lobe_id))
      keys.emplace_back(NeuronNameRegistry::GetLobeKey(lobe->lobe_id));
  // The set removes keys that are both registered and in the genome, and sorts the rest as text.
  for (const std::string& key : std::set<std::string>(keys.begin(), keys.end()))
    lobes.push_back({key, PrintableLobeId(key)});
  return lobes;
}

bool HasLobe(const Genome* genome, std::string_view key) {
  if (!NumbersLobes(genome)) return !FindLobesWithKey(genome, key).empty();
  const auto number = ReadLobeNumber(key);
  return number && GetBrainLobeAt(genome, *number);
}

std::vector<int> FindLobeTissues(const Genome* genome, std::string_view key) {
  // HasLobe is true only for a key that reads as a number, so the optional has a value when it is
  // dereferenced.
  if (NumbersLobes(genome))
    return HasLobe(genome, key) ? std::vector<int>{*ReadLobeNumber(key)} : std::vector<int>();
  std::set<int> tissues;
  // Lobes with tissue 255 are passed over, so an empty result doesn't prove that the lobe is
  // missing. DescribeLobeUse therefore asks HasLobe as well.
  for (const BrainLobeGene* lobe : FindLobesWithKey(genome, key))
    if (lobe->tissue != kNoTissue) tissues.insert(lobe->tissue);
  return {tissues.begin(), tissues.end()};
}

std::string JoinNumbers(const std::vector<int>& numbers) {
  std::string text;
  for (const int number : numbers) text += (text.empty() ? "" : ", ") + std::to_string(number);
  return text;
}

std::string DescribeLobeUse(const Genome* genome, std::string_view key) {
  if (!genome || key.empty()) return {};
  const std::string lobe = PrintableLobeId(key);
  const std::vector<int> tissues = FindLobeTissues(genome, key);
  // The order of the checks matters: an existing lobe without a tissue is told from an absent one
  // only after the tissue list came back empty. With numbered lobes an existing lobe has its own
  // number as tissue, so the second sentence is for lobes known by ID.
  if (!tissues.empty())
    return "Lobe '" + lobe + "' uses tissue: " + JoinNumbers(tissues) + " in current genome";
  if (HasLobe(genome, key))
    return "Lobe '" + lobe + "' exists in genome but has no tissue assignment (tissue 255)";
  if (!NumbersLobes(genome)) return "Lobe '" + lobe + "' is not used in the current genome";
  // A key that is no number asks for the role of -1, so that the sentence can still be formed.
  const std::string role(C1C2LobeRoleName(ReadLobeNumber(key).value_or(-1)));
  return "Lobe " + lobe + " (" + role + ") is not used in the current genome";
}
