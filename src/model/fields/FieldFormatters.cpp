/*
 * Turns field values into texts and typed texts back into values. The formatters look into the
 * std::any by pointer, so a value of another type gives a fixed text instead of an exception, save
 * in FormatBitWords. The parsers see only the text, not the gene, and must return exactly the type
 * that the field's setter casts to. Whole numbers go through ReadLeadingInt, while floats are read
 * by from_chars. Fractions and signed amounts also depend on ModelSettings, which is read at each
 * call.
 */
#include "model/fields/FieldFormatters.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <limits>

#include "model/core/Genome.h"
#include "model/core/ModelSettings.h"
#include "model/genes/SummaryText.h"
#include "model/genes/UnitByte.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/GameNames.h"
#include "utils/LetterCase.h"

namespace {

constexpr const char* kWhitespace = " \t\n\v\f\r";

template <class Number>
std::string FormatInteger(const std::any& value) {
  const auto* number = std::any_cast<Number>(&value);
  return number ? std::to_string(*number) : "0";
}

const std::uint8_t* AsByte(const std::any& value) {
  return std::any_cast<std::uint8_t>(&value);
}

// A text that stands in one of the lists gives its position in the first of them.
std::any ParseListedName(const std::string& text, std::initializer_list<NameList> lists) {
  for (const NameList names : lists) {
    if (const int position = FindName(names, text); position >= 0) {
      // The cast decides the type inside the std::any; an int there would make a setter's cast to
      // std::uint8_t throw.
      return static_cast<std::uint8_t>(position);
    }
  }
  return ParseUInt8(text);
}

}  // namespace

int GetNamesGame(const Gene* gene) {
  return gene ? gene->GetKnownGame() : 0;
}

// False for a null gene, so a caller that gets true may use the pointer, as FormatDrive does.
bool IsOldGame(const Gene* gene) {
  return gene && gene->GetGame() < 3;
}

std::string NameWithNumber(std::string_view name, int number) {
  const std::string digits = std::to_string(number);
  return name.empty() || name == digits ? digits : std::string(name) + " (" + digits + ")";
}

std::string FormatBitWords(NameList words, const std::any& value) {
  const int bits = std::any_cast<std::uint8_t>(value);
  std::string text;
  for (std::size_t i = 0; i < words.size(); ++i) {
    // Shifts first, then masks: 5 takes words 0 and 2. Bits past the last word are left out, and
    // the spacing comes from the words themselves.
    if (bits >> i & 1) text += words[i];
  }
  return text.empty() ? "None" : text;
}

std::string FormatUInt8(const std::any& value, const Gene*) {
  return FormatInteger<std::uint8_t>(value);
}
std::string FormatUInt16(const std::any& value, const Gene*) {
  return FormatInteger<std::uint16_t>(value);
}
std::string FormatInt32(const std::any& value, const Gene*) {
  return FormatInteger<int>(value);
}

std::string FormatUnitFraction(const std::any& value, const Gene*) {
  const auto* byte = AsByte(value);
  if (!byte) return "0.000";
  return ModelSettings::Get().bytesInsteadOfFloats ? std::to_string(*byte) : FormatFixed3(ByteToUnit(*byte));
}

std::string FormatFloat(const std::any& value, const Gene*) {
  if (const auto* number = std::any_cast<float>(&value)) return FormatFraction(*number);
  if (const auto* number = std::any_cast<double>(&value)) return FormatFraction(static_cast<float>(*number));
  return "0.000";
}

std::string FormatSignedAmount(const std::any& value, const Gene*) {
  const auto* amount = std::any_cast<float>(&value);
  if (!amount) return "0.000";
  return ModelSettings::Get().bytesInsteadOfFloats ? std::to_string(SignedUnitToByte(*amount))
                                                   : FormatFixed3(*amount);
}

std::string FormatYesNo(const std::any& value, const Gene*) {
  const auto* yes = std::any_cast<bool>(&value);
  return YesOrNo(yes && *yes);
}

std::string FormatText(const std::any& value, const Gene*) {
  if (const auto* text = std::any_cast<std::string>(&value)) return JoinText(*text);
  const auto* characters = std::any_cast<const char*>(&value);
  // A null pointer inside the value counts as empty text.
  return characters && *characters ? *characters : "";
}

std::string FormatSwitchOnStage(const std::any& value, const Gene* gene) {
  const auto* stage = AsByte(value);
  return stage ? GetLifeStageName(gene ? gene->GetGame() : 3, *stage) : "Invalid Stage";
}

std::string FormatChemical(const std::any& value, const Gene* gene) {
  const auto* chemical = AsByte(value);
  if (!chemical) return "Invalid Chemical";
  // 0 and 255 are settled before the name lookup; ParseChemical reads their texts back as the same
  // two numbers.
  if (*chemical == 0) return "<nothing>";
  if (*chemical == 255) return "(none)";
  return NameWithNumber(GetChemicalName(*chemical, GetNamesGame(gene)), *chemical);
}

std::string FormatPose(const std::any& value, const Gene* gene) {
  const auto* pose = AsByte(value);
  return pose ? NameWithNumber(GetPoseName(*pose, GetNamesGame(gene)), *pose) : "Invalid Pose";
}

std::string FormatDrive(const std::any& value, const Gene* gene) {
  constexpr std::string_view kInvalid = "Invalid Drive";
  const auto* drive = AsByte(value);
  if (!drive) return std::string(kInvalid);
  if (*drive == 255) return "<None>";
  // Creatures 1 and 2 reinforce through a chemical.
  if (IsOldGame(gene)) return GetChemicalName(*drive, gene->GetGame());
  return std::string(NameAt(C3DriveNames, *drive, kInvalid));
}

std::string FormatDecisionScript(const std::any& value, const Gene* gene) {
  const auto* decision = AsByte(value);
  if (!decision) return "Invalid Decision Script";
  const std::string_view name = NameAt(GetDecisionNames(GetNamesGame(gene)), *decision);
  return name.empty() ? "Unknown action (" + std::to_string(*decision) + ")" : std::string(name);
}

int FindName(NameList names, std::string_view text) {
  const auto found = std::find(names.begin(), names.end(), text);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

int ReadLeadingInt(const std::string& text, int base) {
  // strtol sets errno on overflow but does not clear it, so an old error would spoil a good
  // number. Where long is wider than int, the limits catch the rest. Either way the result is 0,
  // as for a text without digits, while "12abc" gives 12.
  errno = 0;
  const long number = std::strtol(text.c_str(), nullptr, base);
  using Limits = std::numeric_limits<int>;
  return errno == 0 && number >= Limits::min() && number <= Limits::max() ? static_cast<int>(number) : 0;
}

std::any ParseUInt8(const std::string& text) {
  // Clamps, so "300" gives 255 and "-5" gives 0; a number too large even for int has already
  // become 0.
  return static_cast<std::uint8_t>(std::clamp(ReadLeadingInt(text), 0, 255));
}

std::any ParseUInt16(const std::string& text) {
  return static_cast<std::uint16_t>(std::clamp(ReadLeadingInt(text), 0, 65535));
}

std::any ParseInt32(const std::string& text) {
  return ReadLeadingInt(text);
}

std::any ParseFloat(const std::string& text) {
  // A blank text gives npos, and compare throws for a start past the end, so start is held to
  // size() at most.
  std::size_t start = std::min(text.find_first_not_of(kWhitespace), text.size());
  // from_chars takes no leading plus, so one is skipped. It stays in "+-5", which would otherwise
  // read as -5 and so gives 0.
  if (text.compare(start, 1, "+") == 0 && text.compare(start, 2, "+-") != 0) ++start;
  float number = 0.0f;
  const auto result = std::from_chars(text.data() + start, text.data() + text.size(), number);
  // from_chars also reads "inf" and "nan", which the isfinite test turns into 0.
  return result.ec == std::errc() && std::isfinite(number) ? number : 0.0f;
}

std::any ParseBool(const std::string& text) {
  const std::string lower = ToLowerAscii(text);
  return lower == "true" || lower == "yes" || lower == "1" || lower == "on";
}

std::any ParseText(const std::string& text) {
  return text;
}

std::any ParseSwitchOnStage(const std::string& text) {
  // A parser isn't told the game, so it tries both lists; a name found in both gets its place in
  // LifeStageNames.
  return ParseListedName(text, {LifeStageNames, C1LifeStageNames});
}

std::any ParseDrive(const std::string& text) {
  return ParseListedName(text, {C3DriveNames, C2DriveNames, C1DriveNames});
}

std::any ParseByteOrNone(const std::string& text) {
  // Only these two spellings count; "None" has no digits and becomes 0. The explicit std::any
  // gives both branches one type.
  return text == "(none)" || text == "none" ? std::any(std::uint8_t{255}) : ParseUInt8(text);
}

// "<nothing>" is 0, as any text that is no number.
std::any ParseChemical(const std::string& text) {
  return ParseByteOrNone(text);
}
