/*
 * Reads, writes, prints and checks a numbered pose, whose string length depends on the game.
 * Reading from a genome goes character by character, so that a stored byte the game takes for
 * something else can be logged. The other codecs treat the string as one text field.
 */
#include "model/genes/PoseGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/PoseTexts.h"

namespace {

// In ASCII this is 32 to 90, so lower-case letters fail IsValid.
constexpr int kFirstCharacter = ' ', kLastCharacter = 'Z';

// The character that the game makes of the next byte.
char ReadPoseCharacter(GenomeReader& reader, int game, std::size_t place) {
  const int stored = reader.ReadByte();
  const char read = NormalizePoseCharacter(stored, game, place);
  // A stored '!' and places from kPoseSettings on may be changed without a report.
  if (place < kPoseSettings && read != stored && stored != '!') {
    GeneticError error;
    // Places count from 0 in the code and from 1 in the report, so place 0 is "Pose Char 1".
    error.field = JoinText("Pose Char ", place + 1);
    error.storedValue = stored;
    error.readValue = read;
    error.minValue = kFirstCharacter;
    error.maxValue = kLastCharacter;
    error.validValues = GetPoseCharacters(game, place);
    reader.LogDifference(error);
  }
  return read;
}

}  // namespace

template <class Self, class Codec>
void PoseGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.pose_number, "Pose Number", UpTo(codec.game == 1 ? 99 : 255));
  const std::size_t length = GetPoseLength(codec.game);
  if constexpr (Codec::kReads && !Codec::kImage) {
    // The string gets its length for this game first, because the loop assigns to existing
    // characters.
    gene.pose_string.resize(length);
    for (std::size_t i = 0; i < length; ++i)
      gene.pose_string[i] = ReadPoseCharacter(codec.reader, codec.game, i);
  } else {
    TextField(codec, gene.pose_string, length, 'X');
  }
}

std::string PoseGene::GetSummary() const {
  return JoinText("Pose Gene - Number: ", pose_number, ", Pose: \"", pose_string, "\"");
}

// New genes hold 16 characters in every game.
bool PoseGene::IsValid() const {
  // A range instead of an exact length lets a new gene with 16 characters pass in a game whose
  // poses are shorter.
  return pose_string.size() >= GetPoseLength(GetGame()) && pose_string.size() <= 16 &&
         std::all_of(pose_string.begin(), pose_string.end(),
                     [](char c) { return kFirstCharacter <= c && c <= kLastCharacter; });
}

template class GeneOf<PoseGene>;
