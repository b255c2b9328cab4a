#include "model/genes/PoseGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

constexpr int kFirstCharacter = ' ', kLastCharacter = 'Z';

constexpr std::size_t PoseLength(int game) {
  return game == 3 ? 16 : 15;
}

// What a game accepts at a position, counted from 1; the last position of Creatures 3 takes anything.
constexpr std::string_view AllowedCharacters(int game, std::size_t position) {
  if (game != 3) return "?!X0123456789";
  return position == 1 ? "?!X0123" : position == 2 ? "?X012345" : "X0123";
}

// The character that the game makes of the next byte.
char ReadPoseCharacter(GenomeReader& reader, int game, std::size_t position) {
  const int stored = reader.ReadByte();
  const bool printable = kFirstCharacter <= stored && stored <= kLastCharacter;
  const char character = static_cast<char>(printable ? stored : stored % 59 + kFirstCharacter);
  if (position == 16) return character;
  const std::string_view allowed = AllowedCharacters(game, position);
  const char read = allowed.find(character) != allowed.npos ? character : 'X';
  if (read != stored && stored != '!') {
    GeneticError error;
    error.field = JoinText("Pose Char ", position);
    error.storedValue = stored;
    error.readValue = read;
    error.minValue = kFirstCharacter;
    error.maxValue = kLastCharacter;
    error.validValues = allowed;
    reader.LogDifference(error);
  }
  return read;
}

}  // namespace

template <class Self, class Codec>
void PoseGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.pose_number, "Pose Number", UpTo(codec.game == 1 ? 99 : 255));
  const std::size_t length = PoseLength(codec.game);
  if constexpr (Codec::kReads && !Codec::kImage) {
    gene.pose_string.resize(length);
    for (std::size_t i = 0; i < length; ++i)
      gene.pose_string[i] = ReadPoseCharacter(codec.reader, codec.game, i + 1);
  } else {
    TextField(codec, gene.pose_string, length, 'X');
  }
}

std::string PoseGene::GetSummary() const {
  return JoinText("Pose Gene - Number: ", pose_number, ", Pose: \"", pose_string, "\"");
}

// New genes hold 16 characters in every game.
bool PoseGene::IsValid() const {
  return pose_string.size() >= PoseLength(GetGame()) && pose_string.size() <= 16 &&
         std::all_of(pose_string.begin(), pose_string.end(),
                     [](char c) { return kFirstCharacter <= c && c <= kLastCharacter; });
}

template class GeneOf<PoseGene>;
