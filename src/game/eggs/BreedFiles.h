#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Genome;

// How a creature of the Creatures 3 family looks. Files are named after the body part, the species and sex, a
// life stage and the breed: "a40c.c16" is the head of a female Norn of breed c.

// The head that stands for the creature in the egg layer.
struct EggGlyphNames {
  std::string male;  // "a00c"
  std::string female;
};
EggGlyphNames GetEggGlyphNames(const Genome& genome);

constexpr std::string_view kBreedSpriteExtensions[] = {"s32", "c16"};
constexpr std::string_view kBodyDataExtensions[] = {"att"};

// The files that the genome's appearance genes ask for. Of files with the same name the one in the earlier
// folder counts.
std::vector<std::string> FindBreedFiles(const Genome& genome, const std::vector<std::string>& folders,
                                        std::span<const std::string_view> extensions);
