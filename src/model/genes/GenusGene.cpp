/*
 * Reads and writes the genus and two parent monikers, whose width in a genome depends on the game.
 */
#include "model/genes/GenusGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/NameTables.h"

namespace {

constexpr ByteLimits kGenera = UpTo(3);

int GetMonikerLength(int game) {
  return GameVersionRegistry::Find(game)->GetMonikerLength();
}

}  // namespace

template <class Self, class Codec>
void GenusGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.genus, "Genus", kGenera);
  // The gene's own image has the width of game 3 whatever the game.
  const auto width = static_cast<std::size_t>(GetMonikerLength(Codec::kImage ? 3 : codec.game));
  const auto moniker = [&](auto& text, auto& asRead) {
    if constexpr (Codec::kReads) {
      TextField(codec, asRead.field, width, '\0');
      // The text ends at the first zero byte, or fills the field if there is none.
      text = asRead.field.substr(0, asRead.field.find('\0'));
      asRead.text = text;
    } else {
      // An unedited text is written from the stored field: "AB", a zero and "X" were read as "AB"
      // and go back with the "X".
      TextField(codec, text == asRead.text ? asRead.field : text, width, '\0');
    }
  };
  moniker(gene.mum, gene.m_mumAsRead);
  moniker(gene.dad, gene.m_dadAsRead);
}

int GenusGene::GetBodyLength() const {
  return 1 + 2 * GetMonikerLength(GetGame());
}

std::string GenusGene::GetSummary() const {
  std::string text = JoinText("Genus ", genus);
  if (IsValid()) text += JoinText(" (", GenusNames[genus], ")");
  if (!mum.empty() || !dad.empty()) text += JoinText(" - Parents: ", dad, " + ", mum);
  return text;
}

bool GenusGene::IsValid() const {
  return kGenera.Hold(genus);
}

template class GeneOf<GenusGene>;
