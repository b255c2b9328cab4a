/*
 * Turns a filter text into a FilterQuery and tests genes against it. ParseFilterQuery finds the
 * key by its prefix and does the work that is the same for every gene: it reads the value once
 * into a set of passing byte values, or for requires and depends into a set of gene pointers.
 * MatchesFilterQuery then fetches the bytes that the key looks at in one gene and passes it when
 * one of them is in the set. Free text, subtypes and definition keys without a usable number are
 * compared as text instead. Both steps need the same genome, as names and relatives are taken from
 * it.
 */
#include "model/queries/GeneFilter.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <optional>
#include <vector>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/PoseGene.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/FilterValues.h"
#include "model/queries/GeneReferences.h"
#include "model/queries/GeneTexts.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NameTables.h"
#include "utils/LetterCase.h"

namespace {

// Each form must end in its only colon: it keeps "chemical_ref:" from matching "chemical:", and
// ParseFilterQuery takes everything after the first colon as the value. No form may be the
// beginning of another, since the last row that matches wins there.
constexpr FilterKeyInfo kFilterKeys[] = {
    {"chemical:", "chem:", FilterKey::Chemical, "Initial Concentration and Half-Lives genes"},
    {"chemical_ref:", "chem_ref:", FilterKey::ChemicalRef, "Genes that reference this chemical"},
    {"organ:", "", FilterKey::Organ, "Organ definition genes"},
    {"organ_ref:", "", FilterKey::OrganRef, "Genes that belong to this organ"},
    {"lobe:", "", FilterKey::Lobe, "Brain lobe definition genes"},
    {"lobe_ref:", "", FilterKey::LobeRef, "Genes that reference this lobe"},
    {"neuron_ref:", "", FilterKey::NeuronRef,
     "Genes that reference this neuron (format: lobeId:neuronIndex)"},
    {"pose:", "", FilterKey::Pose, "Pose definition genes"},
    {"pose_ref:", "", FilterKey::PoseRef, "Genes that reference this pose"},
    {"type:", "", FilterKey::Type, "Genes of this type (brain/biochemistry/creature/organ)"},
    {"subtype:", "", FilterKey::Subtype, "Genes of this subtype"},
    {"stage:", "", FilterKey::Stage, "Genes that switch on at this life stage"},
    {"sex:", "", FilterKey::Sex, "Genes with this sex restriction"},
    {"gen:", "generation:", FilterKey::Generation, "Genes from this generation"},
    {"id:", "", FilterKey::Id, "Genes with this ID or ID range"},
    {"mut:", "mutability:", FilterKey::Mutability, "Genes with this mutation degree"},
    {"flags:", "", FilterKey::Flags, "Genes with these M/D/C flags (e.g. m-c, dc, !m)"},
    {"variant:", "var:", FilterKey::Variant, "Genes with this variant number"},
    {"tissue:", "", FilterKey::Tissue, "Genes with this tissue type"},
    {"requires:", "", FilterKey::Requires, "Genes required by this gene (dependencies)"},
    {"depends:", "", FilterKey::Depends, "Genes that depend on this gene"},
};

std::string_view Trim(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\n\v\f\r";
  const std::size_t first = text.find_first_not_of(kBlanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

// The whole text as a number, or nothing.
std::optional<std::int64_t> ReadNumber(std::string_view text) {
  // from_chars reads a minus but no plus, so one plus is dropped first. "+-5" keeps its plus and
  // fails, as do "12a", where reading stops early, and numbers too large for 64 bits.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  std::int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() && !text.empty() ? std::optional(number)
                                                                                   : std::nullopt;
}

// Only the first text is lowered here, so a part with capitals would never be found. An empty part
// is found in every text.
bool Contains(std::string_view text, std::string_view lowerCasePart) {
  return ToLowerCase(text).find(lowerCasePart) != std::string::npos;
}

template <class Passes>
std::bitset<256> SelectBytes(Passes passes) {
  std::bitset<256> bytes;
  for (int byte = 0; byte < 256; ++byte) bytes[byte] = passes(byte);
  return bytes;
}

// Only Creatures 3 gives its lobes names.
bool HasLobeId(const Gene& gene, std::string_view lowerCasePart) {
  const auto* lobe = As<BrainLobeGene>(&gene);
  return lobe && lobe->GetGame() > 2 && Contains(lobe->lobe_id, lowerCasePart);
}

// "m-c" by position, or letters in any order with "!" before those that must be absent.
std::bitset<256> SelectFlags(std::string_view pattern) {
  // The place of a letter here is its bit: m is bit 0, d bit 1, c bit 2.
  constexpr std::string_view kLetters = "mdc";
  const auto fits = [](char c, char letter) { return c == letter || c == '-'; };
  // Only a pattern of exactly three characters, each its own letter or "-", counts by position.
  // "m-c" does: present becomes 5 and absent 2, so 5 passes and 7 does not. "cdm" is read as
  // letters in any order.
  const bool byPosition = std::equal(pattern.begin(), pattern.end(), kLetters.begin(), kLetters.end(), fits);
  int present = 0;
  int absent = 0;
  bool negated = false;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    if (pattern[i] == '!' && !negated) {
      negated = true;
      continue;
    }
    const std::size_t letter = byPosition ? i : kLetters.find(pattern[i]);
    // A character that is no letter spoils the whole pattern; so does "-" outside the form by
    // position, or a second "!" in a row.
    if (letter == kLetters.npos) return {};
    (negated || pattern[i] == '-' ? absent : present) |= 1 << letter;
    negated = false;
  }
  // An empty pattern, a trailing "!" and a letter both wanted and forbidden let nothing pass. Bits
  // above the three letters are ignored.
  return SelectBytes([=](int flags) {
    return !negated && (present | absent) != 0 && (flags & present) == present && (flags & absent) == 0;
  });
}

std::bitset<256> SelectSex(std::string_view sex) {
  const bool male = sex == "male" || sex == "m";
  const bool female = sex == "female" || sex == "f";
  const bool both = sex == "both" || sex == "neutral" || sex == "-";
  // Both bits set counts like neither set. An unknown word leaves all three choices false, so
  // nothing passes.
  return SelectBytes([=](int flags) {
    const bool maleOnly = flags & GeneFlags::MaleOnly;
    const bool femaleOnly = flags & GeneFlags::FemaleOnly;
    return maleOnly == femaleOnly ? both : maleOnly ? male : female;
  });
}

// A stage name wins over a number. The number is compared with the byte as stored and also with
// the stage that WrapLifeStage makes of it; either is enough.
std::bitset<256> SelectStage(std::string_view text, std::optional<std::int64_t> number, int game) {
  const NameList names = GetLifeStageNames(game);
  for (std::size_t stage = 0; stage < names.size(); ++stage)
    if (ToLowerCase(names[stage]) == text) number = stage;
  return SelectBytes(
      [=](int switchOn) { return number == switchOn || number == WrapLifeStage(game, switchOn); });
}

// "5-10" gives 5 to 10, and "250-300" ends at 255 because only bytes are tried. A range with an
// open end such as "5-", with blanks beside the dash or with its ends swapped lets nothing pass.
std::bitset<256> SelectIds(std::string_view text, std::optional<std::int64_t> number) {
  std::optional<std::int64_t> low = number;
  std::optional<std::int64_t> high = number;
  if (const std::size_t dash = text.find('-'); dash != text.npos) {
    low = ReadNumber(text.substr(0, dash));
    high = ReadNumber(text.substr(dash + 1));
  }
  return SelectBytes([=](int id) { return low && high && *low <= id && id <= *high; });
}

std::optional<std::int64_t> ReadType(std::string_view text, std::optional<std::int64_t> number) {
  for (std::size_t type = 0; type < GeneTypeNames.size(); ++type)
    if (ToLowerCase(GeneTypeNames[type]) == text) return type;
  return text == "biochem" ? 1 : number;
}

// The numbers whose names hold a part.
std::bitset<256> SelectByName(FilterKey key, std::string_view part, const Genome* genome) {
  // Without a genome, chemicals and poses take their names from game 3, while organs and lobes
  // find nothing.
  const int game = genome ? genome->GetGame() : 3;
  switch (key) {
    case FilterKey::ChemicalRef:
      return SelectBytes([&](int chemical) { return Contains(GetChemicalName(chemical, game), part); });
    case FilterKey::PoseRef:
      return SelectBytes([&](int pose) { return Contains(GetPoseName(pose, game), part); });
    case FilterKey::OrganRef:
      return SelectBytes([&](int id) { return genome && Contains(genome->GetGeneCaption(3, 0, id), part); });
    case FilterKey::LobeRef:
    case FilterKey::Tissue: {
      std::bitset<256> tissues;
      for (const Gene* gene : genome ? genome->GetBrainGenes(0) : std::vector<Gene*>())
        if (HasLobeId(*gene, part)) tissues.set(GetBrainLobeIndex(genome, gene));
      return tissues;
    }
    // Keys without names end here, so "gen:abc" selects nothing. The definition keys do too, but
    // MatchesFilterQuery compares their labels instead.
    default:
      return {};
  }
}

// The position is the gene's place in the genome, not its ID. Requires follows the target's own
// references; Depends searches all genes for a reference that resolves to the target, which only a
// lobe or a pose can be.
std::set<const Gene*> FindRelatives(FilterKey key, std::int64_t position, const Genome& genome) {
  std::set<const Gene*> relatives;
  const Gene* target = position < 0 ? nullptr : genome.GetGene(position);
  if (key == FilterKey::Requires) {
    for (const GeneDependency& reference : GetGeneDependencies(target))
      for (const Gene* gene : ResolveGeneReference(reference, &genome)) relatives.insert(gene);
  } else if (As<BrainLobeGene>(target) || As<PoseGene>(target)) {
    for (const Gene* gene : genome.GetGenes()) {
      for (const GeneDependency& reference : GetGeneDependencies(gene)) {
        const std::vector<Gene*> needed = ResolveGeneReference(reference, &genome);
        if (std::find(needed.begin(), needed.end(), target) != needed.end()) {
          relatives.insert(gene);
          break;
        }
      }
    }
  }
  // A lobe can name itself as a dendrite source, but a gene is not listed as its own relative.
  relatives.erase(target);
  return relatives;
}

// Whether a key that lists definitions looks at the gene at all.
bool IsDefinition(FilterKey key, const Gene& gene) {
  // Type and subtype as one number: type 1 with subtype 3 gives 13. The pairs stay distinct only
  // while subtypes are below 10.
  const int kind = gene.type * 10 + gene.subtype;
  switch (key) {
    case FilterKey::Chemical:
      return kind == 13 || kind == 14;
    case FilterKey::Organ:
      return kind == 30 || kind == 1;
    case FilterKey::Lobe:
      return kind == 0;
    default:
      return kind == 23;
  }
}

}  // namespace

std::span<const FilterKeyInfo> GetFilterKeys() {
  return kFilterKeys;
}

std::string_view GetFilterKeyHelp(std::string_view form) {
  for (const FilterKeyInfo& info : kFilterKeys)
    if (info.form == form) return info.help;
  return " ";
}

FilterQuery ParseFilterQuery(std::string_view text, const Genome* genome) {
  FilterQuery query;
  query.text = ToLowerCase(text);
  for (const FilterKeyInfo& info : kFilterKeys)
    if (query.text.starts_with(info.form) ||
        (!info.alternative.empty() && query.text.starts_with(info.alternative)))
      query.key = info.key;
  // Without a key the text keeps its outer blanks, and a blank before a key also makes it free
  // text.
  if (query.key == FilterKey::None) return query;
  query.text = Trim(std::string_view(query.text).substr(query.text.find(':') + 1));

  const std::optional<std::int64_t> number = ReadNumber(query.text);
  const auto selectNumber = [](std::optional<std::int64_t> n) {
    return SelectBytes([n](int byte) { return n == byte; });
  };
  switch (query.key) {
    case FilterKey::Type:
      query.bytes = selectNumber(ReadType(query.text, number));
      break;
    case FilterKey::Stage:
      query.bytes = SelectStage(query.text, number, genome ? genome->GetGame() : 3);
      break;
    case FilterKey::Sex:
      query.bytes = SelectSex(query.text);
      break;
    case FilterKey::Flags:
      query.bytes = SelectFlags(query.text);
      break;
    case FilterKey::Id:
      query.bytes = SelectIds(query.text, number);
      break;
    case FilterKey::NeuronRef: {
      // "3:12" selects lobe 3 and neuron 12. Without a colon both cuts are held to the text's
      // length, so the neuron part is empty and neuron becomes -1, which matches nothing.
      const std::size_t colon = std::min(query.text.find(':'), query.text.size());
      const std::string_view places = query.text;
      query.bytes = selectNumber(ReadNumber(places.substr(0, colon)));
      const auto neuron = ReadNumber(places.substr(std::min(colon + 1, places.size())));
      query.neuron = neuron && *neuron >= 0 && *neuron < 256 ? static_cast<int>(*neuron) : -1;
      break;
    }
    case FilterKey::Requires:
    case FilterKey::Depends:
      // Without a genome or a number the set stays empty and no gene passes.
      if (genome && number) query.relatives = FindRelatives(query.key, *number, *genome);
      break;
    default:
      query.bytes = selectNumber(number);
      // Any bit set means that the number fits a byte. "chem:300" sets none, so the 300 is then
      // looked for as text.
      query.hasNumber = query.bytes.any();
      if (!query.hasNumber && !query.text.empty()) query.bytes = SelectByName(query.key, query.text, genome);
  }
  return query;
}

SearchTexts GetSearchTexts(const Gene& gene, std::size_t position) {
  SearchTexts texts{GetGeneLabel(&gene),
                    FormatGeneTypeLabel(&gene, true),
                    FormatGeneCell(&gene, position, GeneColumn::Id),
                    FormatSwitchOn(&gene),
                    std::string(FormatSexLetter(&gene)),
                    std::to_string(position)};
  std::transform(texts.begin(), texts.end(), texts.begin(), ToLowerCase);
  return texts;
}

bool MatchesFreeText(const SearchTexts& texts, std::string_view lowerCaseText) {
  return std::any_of(texts.begin(), texts.end(), [lowerCaseText](const std::string& text) {
    return text.find(lowerCaseText) != std::string::npos;
  });
}

bool MatchesFilterQuery(const FilterQuery& query, const Gene& gene, std::size_t position,
                        const Genome* genome) {
  switch (query.key) {
    case FilterKey::None:
      return query.text.empty() || MatchesFreeText(GetSearchTexts(gene, position), query.text);
    // Even a number is looked for in the label's text here; the parsed bytes are not used.
    case FilterKey::Subtype:
      return Contains(FormatGeneTypeLabel(&gene, false), query.text);
    case FilterKey::Requires:
    case FilterKey::Depends:
      return query.relatives.contains(&gene);
    case FilterKey::NeuronRef: {
      const std::vector<NeuronPlace> neurons = GetNamedNeurons(gene, genome);
      return query.neuron >= 0 && std::any_of(neurons.begin(), neurons.end(), [&](const NeuronPlace& place) {
               // Lobe and neuron must fit in the same place; the lobe of one and the number of
               // another make no match.
               return query.bytes[place.lobe] && place.neuron == query.neuron;
             });
    }
    case FilterKey::Chemical:
    case FilterKey::Organ:
    case FilterKey::Lobe:
    case FilterKey::Pose:
      if (!IsDefinition(query.key, gene)) return false;
      // An empty value is found in every label, so "chem:" alone passes all of the key's
      // definition genes, while "chem_ref:" alone passes none.
      if (!query.hasNumber) {
        return Contains(GetGeneLabel(&gene, genome), query.text) ||
               (query.key == FilterKey::Lobe && HasLobeId(gene, query.text));
      }
      break;
    default:
      break;
  }
  const std::vector<int> bytes = GetFilterBytes(query.key, gene, position, genome);
  return std::any_of(bytes.begin(), bytes.end(), [&](int byte) { return byte >= 0 && query.bytes[byte]; });
}
