/*
 * Makes the texts for lobes, neurons, decisions and SV rules. Where a name depends on the game,
 * the genome is asked for it, and a plain number takes its place when there is no genome or no
 * name. Lobes are the main difference: games 1 and 2 know them by number, later ones by the ID in
 * a lobe gene.
 */
#include <cstdint>

#include "model/core/Genome.h"
#include "model/fields/FieldFormatters.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/NeuronNames.h"
#include "model/vocabulary/SVRule.h"
#include "utils/TextEncoding.h"

namespace {

// At most 50 bytes, without half a character at the cut.
std::string Shorten(std::string text) {
  constexpr std::size_t kLongest = 50;
  if (text.size() <= kLongest) return text;
  // The three dots count towards the limit: 51 bytes are cut to at most 47, which makes 50 at
  // most.
  return std::string(CutUtf8(text, kLongest - 3)) + "...";
}

// The key of a lobe among the neuron names; empty when the genome has no such lobe.
std::string GetNeuronNamesKey(const Genome& genome, int lobeNumber, bool forInstinct) {
  // In the old games the number itself is the key, so lobe 3 gives "3" if the layout has at least
  // four lobes.
  if (genome.GetGame() < 3) {
    return lobeNumber < CountBrainLayoutLobes(&genome) ? std::to_string(lobeNumber) : "";
  }
  const BrainLobeGene* lobe = FindBrainLobeByTissue(&genome, lobeNumber, forInstinct);
  return lobe ? lobe->lobe_id : "";
}

}  // namespace

std::string FormatLobe(const std::any& value, const Gene* gene) {
  // Text is passed through unchanged, so a field may hold either a lobe's name or its number.
  if (const auto* text = std::any_cast<std::string>(&value)) return *text;
  const auto* lobe = std::any_cast<std::uint8_t>(&value);
  if (!lobe) return "Invalid Lobe";
  if (*lobe == 255) return "(none)";
  if (const Genome* genome = gene ? gene->genome : nullptr) {
    if (genome->GetGame() < 3) {
      const std::string_view role = C1C2LobeRoleName(*lobe);
      if (role != "Custom") return std::string(role);
    } else if (const auto& lobes = genome->GetLobesByTissue(*lobe); !lobes.empty()) {
      // Several lobes can share a tissue; the first in the list gives the name.
      return JoinText(lobes.front()->lobe_id);
    }
  }
  return "Lobe " + std::to_string(*lobe);
}

std::string FormatDecision(int decision, int verbNeuron) {
  const std::string_view name = NameAt(C3DecisionNames, decision);
  std::string text = name.empty() ? "Unknown action (" + std::to_string(decision) + ")" : std::string(name);
  // The remark is limited to decisions 0 to 13; a negative verbNeuron changes nothing for others.
  if (verbNeuron < 0 && decision >= 0 && decision <= 13) text += " (no verb neuron)";
  return text;
}

std::string FormatNeuronName(int neuron, int lobeNumber, const Genome* genome, bool forInstinct) {
  std::string name;
  // 255 stands for no lobe, as in FormatLobe, so such a neuron is shown by its number alone:
  // "Neuron 4".
  if (genome && lobeNumber != 255) {
    const std::string lobe = GetNeuronNamesKey(*genome, lobeNumber, forInstinct);
    if (!lobe.empty()) name = NeuronNameRegistry::Instance().GetNeuronName(genome->GetGame(), lobe, neuron);
  }
  const std::string number = std::to_string(neuron);
  return name.empty() ? "Neuron " + number : name + " (" + number + ")";
}

std::string FormatSVRule(const std::any& value, const Gene* gene) {
  // The value must hold exactly a const SVRule*; a pointer to a non-const rule would count as
  // invalid. A null pointer of the right type is "No Rule".
  const auto* held = std::any_cast<const SVRule*>(&value);
  if (!held) return "Invalid Rule";
  if (!*held) return "No Rule";
  std::string text;
  for (const SVRuleInstruction& line : (*held)->lines) {
    // Opcode 0 ends the rule, so the lines after it aren't shown, and a rule that starts with it
    // reads "(empty)".
    if (line.opcode == 0) break;
    if (!text.empty()) text += "; ";
    text += FormatSVRuleInstruction(line, GetNamesGame(gene));
  }
  return text.empty() ? "(empty)" : Shorten(std::move(text));
}

std::string FormatC1C2SVRule(const std::any& value, const Gene*) {
  // The rule may be held by value or through a const pointer; just the pointer can be null.
  if (const auto* rule = std::any_cast<C1C2SVRule>(&value)) return rule->ToText();
  const auto* held = std::any_cast<const C1C2SVRule*>(&value);
  if (!held) return "Invalid Rule";
  return *held ? (*held)->ToText() : "No Rule";
}
