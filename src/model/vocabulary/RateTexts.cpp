/*
 * Turns rate bytes of genes into sentences that give a time and the number of updates behind it.
 * For Creatures 1 and 2, CountDecaySteps replays the integer decay until nothing is left. For
 * Creatures 3, GetKeptShare gives the share kept per step, and a logarithm turns that into a
 * half-life. Both ways end in FormatDuration, which picks the unit. Rates without a usable
 * duration are answered first, because the arithmetic after them would divide by zero or report
 * zero steps.
 */
#include "model/vocabulary/RateTexts.h"

#include <array>
#include <cmath>

#include "model/vocabulary/FieldValueTexts.h"

namespace {

// One factor for eight rate bytes.
constexpr std::array<std::uint32_t, 32> kDecayFactors = {
    0,     12965, 29149, 43707, 53520, 59224, 62300, 63897, 63897, 63897, 63897,
    63897, 63897, 63897, 63897, 63897, 63897, 63897, 63897, 63897, 63897, 63897,
    63897, 63897, 63897, 63897, 63897, 63897, 63897, 63897, 63897, 65535};

struct DurationUnit {
  double seconds;
  std::string_view singular;
  std::string_view plural;
};
// Must run from the largest unit to the smallest and end with seconds: FormatDuration takes the
// first unit that fits at least once and falls back to the last.
constexpr DurationUnit kDurationUnits[] = {{31557600, "year", "years"},
                                           {86400, "day", "days"},
                                           {3600, "hr", "hrs"},
                                           {60, "min", "mins"},
                                           {1, "sec", "secs"}};

constexpr double kC1UpdateSeconds = 0.45;
// For brain updates only; the chemistry of Creatures 2 uses the 0.2 seconds below.
constexpr double kC2UpdateSeconds = 0.4;
constexpr double kOrganRunSeconds = 0.2;         // at clock rate 1
constexpr double kChemistryUpdateSeconds = 0.2;  // of Creatures 2 and 3
constexpr double kLogOfHalf = -0.6931471805599453;

// "1.1", "4,529"
std::string FormatAverageCount(double count) {
  // From 9.95 on, one decimal would round to 10.0, so whole numbers take over.
  return count < 9.95 ? FormatOneDecimal(count)
                      : FormatThousands(static_cast<std::uint64_t>(std::llround(count)));
}

std::string DescribeHalving(double count, const std::string& unit, double secondsPerUnit) {
  return "Half-life of about " + FormatDuration(count * secondsPerUnit) + " (" + FormatAverageCount(count) +
         " " + unit + ")";
}

// What Creatures 3 keeps at each step. The games compute it in single precision, where it reaches 1.
float GetKeptShare(float slowness) {
  // At slowness 0 half is kept. At slowness 1 the outer exponent is about 1.1e-11 and the float
  // result is exactly 1, a case both callers catch before they divide by a logarithm.
  return std::pow(0.5f, 1.0f / std::pow(2.2f, slowness * 32.0f));
}

std::string DescribeC3Rate(int rate, const std::string& unit, double organClockRate) {
  const float stored = static_cast<float>(rate) / 255.0f;
  // Keep the floats and the nested subtraction. Simplifying it to `stored` can change the last
  // bits of the result.
  const float converted = 1.0f - GetKeptShare(1.0f - (1.0f - stored));
  if (converted == 0.0f) return "Converts nothing at this rate (receptors can replace it)";
  if (rate == 0) return "Converts half the available amount every organ run";
  // Solves kept^runs = 0.5 for the runs. Rate 8 converts about 0.27 of the amount per run, which
  // gives 2.2 runs, or 0.4 secs at clock rate 1.
  const double runs = kLogOfHalf / std::log1p(-static_cast<double>(converted));
  return DescribeHalving(runs, unit, kOrganRunSeconds / organClockRate);
}

}  // namespace

std::string FormatOneDecimal(double number) {
  const std::string text = FormatFixed(number, 1);
  return text.size() > 2 && text.ends_with(".0") ? text.substr(0, text.size() - 2) : text;
}

std::string FormatThousands(std::uint64_t number) {
  std::string text = std::to_string(number);
  // Works from the right so that a new comma doesn't shift the places still to come: 1234567,
  // 1234,567, 1,234,567.
  for (std::size_t end = text.size(); end > 3; end -= 3) text.insert(end - 3, ",");
  return text;
}

std::string FormatDuration(double seconds) {
  const DurationUnit* unit = std::begin(kDurationUnits);
  while (unit != std::end(kDurationUnits) - 1 && seconds / unit->seconds < 1) ++unit;
  const double amount = seconds / unit->seconds;
  const std::string text = amount < 9.95 ? FormatOneDecimal(amount) : FormatFixed(amount, 0);
  // Compares the rounded text, not the amount, so that 1.04 hours read "1 hr".
  return text + " " + std::string(text == "1" ? unit->singular : unit->plural);
}

std::string FormatAboutDuration(std::uint64_t count, std::string_view unit, double secondsPerUnit) {
  return "about " + FormatDuration(static_cast<double>(count) * secondsPerUnit) + " (" +
         FormatThousands(count) + " " + std::string(unit) + ")";
}

std::uint32_t GetDecayFactor(int rate) {
  return kDecayFactors[(rate & 0xFF) >> 3];
}

std::uint64_t CountDecaySteps(int rate) {
  const std::uint32_t factor = GetDecayFactor(rate);
  if (factor == 0) return 0;
  std::uint64_t steps = 0;
  // The shift rounds down, so `left` drops by at least 1 each time and the loop ends even for
  // factor 65535, after 255 steps. Rate 8 has factor 12965 and goes 255, 50, 9, 1, 0: 4 steps.
  for (std::uint32_t left = 255; left > 0; left = left * factor >> 16) ++steps;
  // From 64 on the game takes a step only every 2, 4, 8... updates.
  const int index = (rate & 0xFF) >> 3;
  // Rate 64 has index 8 and doubles its steps. Rate 255 shifts 255 by 24 places to 4,278,190,080,
  // hence the 64-bit count.
  return index > 7 ? steps << (index - 7) : steps;
}

std::string DescribeReactionRate(int rate, int game, double organClockRate) {
  const std::uint64_t steps = CountDecaySteps(rate);
  if (game == 1) {
    if (steps == 0) return "Converts the available amount every biochemistry update";
    return "Max to 0 in " + FormatAboutDuration(steps, "biochemistry updates", kC1UpdateSeconds);
  }
  if (organClockRate < 0) return "Never runs: its organ isn't created";
  // Has to return before the divisions by the clock rate below.
  if (organClockRate == 0) return "Clockrate 0: no regular organ runs";
  const std::string unit = "organ runs at Clockrate " + FormatFraction(static_cast<float>(organClockRate));
  if (game != 2) return DescribeC3Rate(rate, unit, organClockRate);
  if (rate > 127) return "Never reacts";
  if (steps == 0) return "Converts the available amount every organ run";
  return "Max to 0 in " + FormatAboutDuration(steps, unit, kOrganRunSeconds / organClockRate);
}

std::string DescribeHalfLife(int rate, int game) {
  const bool isOldGame = game == 1 || game == 2;
  const std::uint64_t steps = CountDecaySteps(rate);
  // Rates 0 to 7 share factor 0 in the old games; in Creatures 3 only rate 0 counts as complete
  // decay.
  if (isOldGame ? steps == 0 : rate == 0) return "Decays completely every biochemistry update";
  if (isOldGame)
    return "Max to 0 in " + FormatAboutDuration(steps, "biochemistry updates",
                                                game == 1 ? kC1UpdateSeconds : kChemistryUpdateSeconds);
  const float kept = GetKeptShare(static_cast<float>(rate) / 255.0f);
  if (kept == 1.0f) return "Never decays";
  return DescribeHalving(kLogOfHalf / std::log(static_cast<double>(kept)), "biochemistry updates",
                         kChemistryUpdateSeconds);
}

std::string DescribeNeuroEmitterClock(int rate) {
  if (rate < 1) return "Never reads its inputs";
  if (rate >= 255)
    return "Reads its inputs every " + FormatDuration(kChemistryUpdateSeconds) +
           "\n(each biochemistry update)";
  // Rate 51 gives 5 updates, or "1 sec".
  const double updates = 255.0 / rate;
  return "Reads its inputs about every " + FormatDuration(updates * kChemistryUpdateSeconds) + "\n(" +
         FormatAverageCount(updates) + " biochemistry updates)";
}

std::string DescribeRelaxation(int rate, std::string_view target, int game) {
  const std::uint64_t steps = CountDecaySteps(rate);
  if (steps == 0) return "Returns to " + std::string(target) + " in the same update";
  return "Max gap to " + std::string(target) + ": " +
         FormatAboutDuration(steps, "brain updates", game == 1 ? kC1UpdateSeconds : kC2UpdateSeconds);
}
