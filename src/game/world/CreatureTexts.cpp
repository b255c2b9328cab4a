/*
 * Puts a creature or an egg into words for labels, lists and descriptions. Creatures go by their
 * name and fall back on the moniker or a fixed word; eggs go by their moniker, with the parents
 * added where there is room. Monikers pass through ToReadableLine before they are shown, while
 * names are used as they are.
 */
#include "game/world/CreatureTexts.h"

#include "utils/TextEncoding.h"

namespace {

std::string GetGenusWord(const CreatureInfo& creature) {
  constexpr const char* kWords[] = {"Norn", "Grendel", "Ettin"};
  // Genus counts from 1, so 1 is "Norn", and 0 or 4 gives "Unknown" instead of reading outside the
  // array.
  return creature.genus >= 1 && creature.genus <= 3 ? kWords[creature.genus - 1] : "Unknown";
}

std::string OrElse(const std::string& text, const char* other) {
  return text.empty() ? other : text;
}

// A parent without a name but with moniker "abc" becomes "unknown (abc)"; without either it is
// just "unknown".
std::string DescribeParent(const std::string& name, const std::string& moniker) {
  return OrElse(name, "unknown") + (moniker.empty() ? "" : " (" + ToReadableLine(moniker) + ")");
}

}  // namespace

std::string GetReadableMoniker(const CreatureInfo& item) {
  return ToReadableLine(item.moniker);
}

std::string GetKindWord(const CreatureInfo& item) {
  return item.isEgg ? "egg" : "creature";
}

std::string GetDisplayName(const CreatureInfo& item) {
  return item.name.empty() ? GetReadableMoniker(item) : item.name;
}

std::string GetShortLabel(const CreatureInfo& item) {
  return item.isEgg ? "egg " + GetReadableMoniker(item) : GetDisplayName(item);
}

std::string GetListText(const CreatureInfo& item) {
  if (!item.isEgg)
    return OrElse(item.name, "(unnamed)") + " [" + GetGenusWord(item) + "] " + GetReadableMoniker(item);
  const std::string text = "Egg " + GetReadableMoniker(item);
  // One known parent is enough for the brackets, and the other then shows as "?".
  if (item.motherName.empty() && item.fatherName.empty()) return text;
  return text + " (" + OrElse(item.motherName, "?") + " x " + OrElse(item.fatherName, "?") + ")";
}

std::string GetDescription(const CreatureInfo& item) {
  const std::string moniker = " (" + GetReadableMoniker(item) + ")";
  if (item.isEgg) {
    if (!item.showParents) return "Egg" + moniker;
    return "Egg" + moniker + "\nMother: " + DescribeParent(item.motherName, item.motherMoniker) +
           "\nFather: " + DescribeParent(item.fatherName, item.fatherMoniker);
  }
  // Any other value leaves the sex out of the text.
  const char* sex = item.sex == 1 ? ", male" : item.sex == 2 ? ", female" : "";
  return OrElse(item.name, "(unnamed)") + moniker + "\n" + GetGenusWord(item) + sex;
}
