/*
 * Registers the stimulus gene's fields and the formatters that turn their raw bytes into text. The
 * formatters get the gene along with the value, because names, chemical numbers and the scale of
 * amounts depend on the game it belongs to. The features byte appears once whole, kept out of
 * listings, and again as eight separate bits, four under "Features" and four under "Chemical
 * Flags".
 */
#include "model/core/ModelSettings.h"
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/StimulusGene.h"
#include "model/genes/UnitByte.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/StimulusNames.h"

using namespace FieldKinds;

namespace {

std::string FormatStimulus(const std::any& value, const Gene* gene) {
  // The pointer form of any_cast gives null for another type instead of throwing, so a wrong value
  // ends as a text.
  const auto* stimulus = std::any_cast<std::uint8_t>(&value);
  if (!stimulus) return "Invalid Stimulus";
  const std::string_view name = NameAt(GetStimulusNames(GetNamesGame(gene)), *stimulus);
  // A number without a name is still shown, for example as "Stimulus 40".
  return name.empty() ? "Stimulus " + std::to_string(*stimulus) : std::string(name);
}

// A neuron of the general sensory lobe, or an action in Creatures 3.
std::string FormatReaction(const std::any& value, const Gene* gene) {
  const auto* neuron = std::any_cast<std::uint8_t>(&value);
  if (!neuron) return "Invalid Response";
  // 255 stands for no reaction in old and new games alike, so it is tested before the two ways of
  // naming part.
  if (*neuron == 255) return "<none>";
  return IsOldGame(gene) ? FormatNeuronName(*neuron, 5, gene->genome, false)
                         : FormatDecisionScript(value, gene);
}

std::string FormatFeatures(const std::any& value, const Gene*) {
  // One word for each bit, lowest first. The empty word holds the place of mask 2; without it
  // CEResponse would slip from mask 8 to 4.
  static constexpr auto kWords = MakeNames("Feature0 ", "", "Feature1 ", "CEResponse ", "LearnDrive0 ",
                                           "LearnDrive1 ", "LearnDrive2 ", "LearnDrive3 ");
  return FormatBitWords(kWords, value);
}

std::string FormatStimulusChemical(const std::any& value, const Gene* gene) {
  const auto* stored = std::any_cast<std::uint8_t>(&value);
  if (!stored) return "Invalid Chemical";
  const int game = GetNamesGame(gene);
  // The stored byte is translated for the game first; name and shown number both belong to the
  // result, not to the byte.
  const int chemical = GetStimulusChemical(*stored, game);
  return NameWithNumber(GetChemicalName(chemical, game), chemical);
}

std::string FormatAmount(const std::any& value, const Gene* gene) {
  const auto* amount = std::any_cast<std::uint8_t>(&value);
  // Signed values with three decimals are for newer games while floats are shown. A value of the
  // wrong type is passed on unopened.
  if (!amount || IsOldGame(gene) || ModelSettings::Get().bytesInsteadOfFloats)
    return FormatUnitFraction(value, gene);
  return FormatFixed3(ByteToSignedUnit(*amount));
}

}  // namespace

void RegisterStimulusFields(GeneFieldRegistry& registry) {
  using G = StimulusGene;
  FieldTable<G> table(registry);

  table.Group("Stimulus");
  table.Add({"stimulus", "Stimulus", "Stim"}, Byte.ShownBy(FormatStimulus), Control::Spin, &G::stimulus)
      .gameRanges = {{1, 1, 0, 35}, {2, 2, 0, 45}, {3, 3, 0, 98}};
  table.Group("Response");
  table.Add({"significance", "Significance", "Sig"}, ByteFraction, Control::Spin, &G::significance);
  table.Add({"sensory_neuron", "Reaction", "Neu"}, Decision.ShownBy(FormatReaction), Control::Spin,
            &G::sensory_neuron);
  table.Add({"intensity", "Intensity", "Int"}, ByteFraction, Control::Slider, &G::intensity);
  table.Add({"features", "Features", "Feat"}, Flags.ShownBy(FormatFeatures), Control::None, &G::features)
      .listed = false;
  table.Group("Chemicals Stimulated");
  for (int i = 0; i < 4; ++i) {
    // Keys and labels count from 1, the arrays from 0: "chemical1" is element 0.
    const std::string number = std::to_string(i + 1);
    table.Add({"chemical" + number, "Chemical " + number, "Chem" + number},
              Chemical.ShownBy(FormatStimulusChemical), Control::Choice, ElementOf(&G::chemicals, i));
    table
        .Add({"amount" + number, "Amount " + number, "Amt" + number}, Byte.ShownBy(FormatAmount),
             Control::Slider, ElementOf(&G::amounts, i), {0, 248})
        .gameRanges = {{1, 2, 0, 255}};
  }
  table.Group("Features");
  table.AddBit({"modulate_signal", "Modulate using sensory signal", "Modulate"}, Control::CheckBox,
               &G::features, 1);
  table
      .AddBit({"offset_neuron", "Offset sensory neuron by signal", "Offset"}, Control::CheckBox, &G::features,
              2)
      .maxGame = 2;
  table.AddBit({"detected_asleep", "Detected even if asleep", "Asleep"}, Control::CheckBox, &G::features, 4);
  GeneFieldDescriptor& response = table.AddBit(
      {"ce_stimulus_response", "CE stimulus response (Significance/Intensity/Modulate)", "CE Response"},
      Control::CheckBox, &G::features, 8);
  // AddBit gives a reference to the registered field, so these limits take effect on it directly.
  response.minGame = 3;
  response.readOnly = true;
  table.Group("Chemical Flags");
  for (int i = 0; i < 4; ++i) {
    const std::string number = std::to_string(i + 1);
    // Gives 16, 32, 64 and 128, the upper half of the byte whose lower half holds the four bits
    // above.
    table.AddBit({"silent" + number, "Silent " + number, "Sil" + number}, Control::CheckBox, &G::features,
                 static_cast<std::uint8_t>(16 << i));
  }
}
