#pragma once
#include <string>
#include <string_view>
#include <vector>

class Genome;

// The lobes whose neurons can have names, as the user sees them in a list. A lobe is known by the key that
// its names have in the NeuronNameRegistry. Without a genome the game is Creatures 3.

struct NamedLobe {
  std::string key;
  std::string text;
  bool operator==(const NamedLobe&) const = default;
};

// Those of the genome, those that have names, and `another` one.
std::vector<NamedLobe> ListNamedLobes(const Genome* genome, std::string_view another = {});

bool HasLobe(const Genome* genome, std::string_view key);
// The numbers that other genes use for the lobe, ascending. Several when it was cloned, none for a lobe that
// has no tissue.
std::vector<int> FindLobeTissues(const Genome* genome, std::string_view key);
// A sentence about the lobe in the genome; empty without one.
std::string DescribeLobeUse(const Genome* genome, std::string_view key);
std::string JoinNumbers(const std::vector<int>& numbers);  // "4, 9"
