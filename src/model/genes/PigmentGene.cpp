/*
 * Handles a pigment gene, whose body is a colour and an amount, with an optional tagged extension
 * for rotation and swap. The flag gext decides whether the extension is written, counted and
 * shown. Body bytes carry it for every game, but genomes just for game 1.
 */
#include "model/genes/PigmentGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/NameTables.h"

namespace {

constexpr ByteLimits kColors = UpTo(2);

constexpr std::string_view kExtensionTag = "gext";
// Four characters of the tag and two value bytes; the offsets 4 and 5 in SetBodyBytes depend on
// this layout.
constexpr std::size_t kExtensionLength = 6;  // tag, rotation, swap

}  // namespace

template <class Self, class Codec>
void PigmentGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.color, "Pigment Channel", kColors);
  codec.Byte(gene.amount);
}

Bytes PigmentGene::GetBodyBytes() const {
  Bytes bytes = GeneOf::GetBodyBytes();
  if (gext) {
    bytes.insert(bytes.end(), kExtensionTag.begin(), kExtensionTag.end());
    bytes.insert(bytes.end(), {gext_rotation, gext_swap});
  }
  return bytes;
}

// The base class reads colour and amount first and moves position to where the tag may begin. The
// length is tested before std::equal, so a short rest is not read past its end. Without a tag gext
// becomes false and position stays, leaving the remaining bytes to the caller.
bool PigmentGene::SetBodyBytes(const Bytes& bytes, std::size_t& position) {
  if (!GeneOf::SetBodyBytes(bytes, position)) return false;
  gext = bytes.size() - position >= kExtensionLength &&
         std::equal(kExtensionTag.begin(), kExtensionTag.end(), bytes.begin() + position);
  if (gext) {
    gext_rotation = bytes[position + 4];
    gext_swap = bytes[position + 5];
    position += kExtensionLength;
  }
  return true;
}

// Must agree with GetBodyBytes: 2 bytes for colour and amount, plus 6 with the extension.
int PigmentGene::GetBodyLength() const {
  return gext ? 8 : 2;
}

// In a genome the extension exists in Creatures 1 only.
bool PigmentGene::DeserializeFromGenome(GenomeReader& reader) {
  GeneOf::DeserializeFromGenome(reader);
  if (reader.GetGame() == 1 && reader.LooksAt(kExtensionTag)) {
    // LooksAt leaves the position at the tag, so it has to be stepped over before the two values
    // are read.
    reader.position += kExtensionTag.size();
    gext = true;
    gext_rotation = static_cast<std::uint8_t>(reader.ReadByte());
    gext_swap = static_cast<std::uint8_t>(reader.ReadByte());
  }
  return true;
}

void PigmentGene::SerializeToGenome(GenomeWriter& writer) const {
  GeneOf::SerializeToGenome(writer);
  if (writer.GetGame() == 1 && gext) {
    writer.PutTag(kExtensionTag);
    writer.PutByte(gext_rotation);
    writer.PutByte(gext_swap);
  }
}

std::string PigmentGene::GetSummary() const {
  // Up to 63 is faint, 64 to 191 is normal and 192 or more is strong.
  const char* strength = amount < 64 ? "Faint" : amount < 192 ? "Normal" : "Strong";
  std::string text = JoinText("Pigment Gene - ", NameAt(PigmentColorNames, color, "Unknown"), " channel, ",
                              strength, " (", amount, ")");
  if (gext) text += JoinText(" [gext: Rot=", gext_rotation, " Swap=", gext_swap, "]");
  return text;
}

bool PigmentGene::IsValid() const {
  return kColors.Hold(color);
}

template class GeneOf<PigmentGene>;
