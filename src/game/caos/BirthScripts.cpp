/*
 * Builds CAOS text for births, eggs and removals by joining fixed fragments with the genome, sex
 * and variant asked for. The public functions choose a builder by dialect; nothing is sent from
 * here. The fragments share the script's variables and its current target, and some open a block
 * that a later one closes, so their order is part of their meaning. In the nestery scripts va50
 * holds the creature throughout.
 */
#include "game/caos/BirthScripts.h"

#include <algorithm>

#include "game/caos/CaosText.h"

namespace {

using std::to_string;

// ASCII only, whatever the locale; bytes of other characters are refused.
bool IsLetterOrDigit(char c) {
  return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

std::string ToCapitals(std::string text) {
  for (char& c : text)
    if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
  return text;
}

// Creatures 3. The slots of the parents stay filled, as the game's own scripts leave them.
std::string LoadGenes(const std::string& agent, const BirthOptions& options) {
  const std::string genome = CaosQuote(options.genome) + "\n";
  if (options.parent.empty()) return "gene load " + agent + " 1 " + genome;
  // With a parent, slots 2 and 3 take the two genomes and slot 1 gets their cross; without one,
  // slot 1 takes the genome itself. Either way the creature is made from slot 1.
  return "gene load " + agent + " 2 " + genome + "gene load " + agent + " 3 " + CaosQuote(options.parent) +
         "\ngene cros " + agent + " 1 " + agent + " 2 " + agent + " 3 0 0 0 0\n";
}

// Takes the genes from slot 1 of the pointer, so they must have been put there before. The new
// creature becomes the target.
std::string NewCreature(const BirthOptions& options) {
  return "new: crea 4 pntr 1 " + to_string(options.sex) + " " + to_string(options.variant) + "\n";
}

// Born beside the cot, awake and selected.
constexpr const char* kNesteryBirth = R"(seta va50 targ
doif spcs eq 1
emit 12 0.5
else
emit 13 0.5
endi
aslp 0
perm 90
mvft va00 va01
attr 198
bhvr 11
accg 7
elas 0
born
doif norn ne null
targ norn
nohh
endi
targ va50
norn targ
)";

// Leaves a name in va61. The world's own list is used if the catalogue has it, the default list
// otherwise. rand includes both ends and entries count from 0, hence the subtraction: five names
// give rand 0 4.
constexpr const char* kNesteryRandomName = R"(doif spcs eq 1
doif reaq "boys" eq 1
sets va91 "boys"
else
sets va91 "default_boys"
endi
else
doif reaq "girls" eq 1
sets va91 "girls"
else
sets va91 "default_girls"
endi
endi
setv va90 rean va91
subv va90 1
sets va61 read va91 rand 0 va90
)";

// The name is written on the first free bubble, letter by letter.
constexpr const char* kNesteryBubble = R"(targ va50
doif gnus eq 1
setv va60 0
enum 2 32 3
doif ov00 eq 1 and ov02 eq targ and va60 eq 0
seta va66 targ
setv va60 1
endi
next
doif va60 eq 1
enum 2 32 3
doif pose ne 0
anim [2 1 0]
endi
next
targ va66
anim [0 1 2]
sets ov04 va61
seta ov03 va50
seta ov02 null
setv ov00 0
setv va62 posl
setv va63 post
addv va62 8
addv va63 6
setv va64 posx
setv va65 posb
targ va50
setv va51 spcs
setv va52 face
new: simp 2 10 1000 face 1000 0 9902
attr 48
tick 5
mvto va62 va63
seta ov02 va50
pose va52
mesg wrt+ targ 12345 10 1 0
setv va67 strl va61
setv va68 va67
mulv va68 12
divv va68 2
subv va64 va68
setv va69 0
doif va67 gt 0
reps va67
addv va69 1
setv va70 char va61 va69
doif va70 ne 32
doif va51 eq 2
new: simp 2 30 6 "littlealphabet" 1 va70 9002
else
new: simp 2 30 6 "littlealphabetblue" 1 va70 9002
endi
doif wdth eq 4 and hght eq 4
kill targ
else
attr 48
seta ov00 va50
mvto va64 va65
endi
endi
addv va64 12
repe
endi
else
)";

// The cot's position goes into va00 and va01 first, because the birth changes the target.
// kNesteryBubble ends inside its two open blocks: the reply stands in the "else" for no free
// bubble, and the two "endi" close that block and the one for genus 1. Letters are 12 apart and
// start half the text's width to the left: a name of five letters starts 30 left of the bubble's
// middle. A space makes no letter but still takes its 12.
std::string BuildNesteryCreature(const BirthOptions& options, const std::string& name) {
  return "inst\nrtar 2 3 11\nsetv va00 posx\nsetv va01 posy\n" +
         WriteGeneInjection("pntr", options.genome, options.parent) + NewCreature(options) + kNesteryBirth +
         (name.empty() ? kNesteryRandomName : "sets va61 " + CaosQuote(name) + "\n") +
         "hist name gtos 0 va61\n" + kNesteryBubble + "outs " + CaosQuote(kNoBubbleReply) + "\nendi\nendi\n";
}

constexpr const char* kC3Attributes = R"(accg game "c3_creature_accg"
bhvr game "c3_creature_bhvr"
attr game "c3_creature_attr"
perm game "c3_creature_perm"
drea 100
)";
// One dialect covers several games, so the running game's name decides where the creature appears.
constexpr const char* kC3Birth = R"(doif gnam = "Docking Station"
  mvft 893 9167
else
  mvft 580 900
endi
aslp 0
born
norn targ
)";

std::string BuildC3Creature(const BirthOptions& options, const std::string& name) {
  return "inst\n" + LoadGenes("pntr", options) + NewCreature(options) + kC3Attributes + kC3Birth +
         (name.empty() ? "" : "hist name gtos 0 " + CaosQuote(name) + "\n") + "slow\n";
}

std::string BuildBridgeCreature(ScriptDialect dialect, const BirthOptions& options) {
  // The trailing spaces here and below separate the words of a script that is one line.
  const std::string sex = to_string(options.sex) + " ";
  // Without a parent the genome's token goes straight into the birth; with one, the cross is made
  // first and handed over in var0. The names stand unquoted after "tokn", which is why they have
  // to be bare words.
  const std::string birth = options.parent.empty()
                                ? "new: crea tokn " + options.genome + " " + sex
                                : "new: gene tokn " + options.genome + " tokn " + ToCapitals(options.parent) +
                                      " var0 new: crea var0 " + sex;
  const char* place = dialect == ScriptDialect::C1 ? "mcrt 2591 927 dde: live evnt targ slim "
                                                   : "mcrt 4900 800 dde: live evnt targ slim setv grav 1 ";
  return "inst " + birth + "drea 100 " + place + "setv norn targ endm";
}

// Eggs

std::string BuildBridgeEgg(ScriptDialect dialect, const BirthOptions& options, const EggLook& look) {
  constexpr int kC1GraphicCount = 6;
  constexpr int kNornEgg = 33882624;  // class 2 5 2
  // class 2 5 3: the species is the second lowest byte, so the next one is 256 more
  constexpr int kOtherEgg = 33882880;
  const bool isC1 = dialect == ScriptDialect::C1;
  // Each egg has eight pictures, so graphic 3 starts at picture 24. In Creatures 1 a graphic from
  // 6 on falls back to the first egg.
  const int image = isC1 && look.graphic >= kC1GraphicCount ? 0 : look.graphic * 8;
  const int eggClass = isC1 || look.genus == 0 || look.layAsNorn ? kNornEgg : kOtherEgg;
  const std::string parent = isC1 ? ToCapitals(options.parent) : options.parent;
  // The genes go into obv0, where the egg queries look for the moniker, and the sex into obv1. A
  // missing parent is written as 0 in place of a token.
  return std::string("inst,sys: wtop,") + (isC1 ? "sys: cmra 2223 724," : "") + "new: simp eggs 8 " +
         to_string(image) + " 90 0," + (isC1 ? "" : "sys: camt,") + "setv clas " + to_string(eggClass) +
         (isC1 ? ",setv attr 67," : ",setv attr 195,") + "anim [0123],new: gene tokn " + options.genome +
         (parent.empty() ? " 0" : " tokn " + parent) + " obv0,setv obv1 " + to_string(options.sex) +
         ",tick 2400," + (isC1 ? "mvto 2600 870," : "mvto 4964 735,slim,setv grav 1,") + "endm";
}

// An egg for the bubble whose own egg hatched.
constexpr const char* kBubbleEgg = R"(setv va14 0
enum 2 32 3
doif ov02 eq targ and va14 eq 0
setv va10 posl
setv va11 post
addv va10 23
addv va11 20
seta va12 targ
new: simp 2 10 1000 "aegg" 1 4 9900
attr 32
mvto va10 va11
seta va13 targ
targ va12
seta ov02 va13
setv va14 1
endi
next
)";

// The nestery's basket, and the drop that the basket's own script waits for.
constexpr const char* kBasketPlace = R"(mvto rand 1790 1840 1160
attr 198
clik 4 5 -1
elas 0
accg 9
tick 10
)";
// rtar changes the target, so the egg is kept in va00 first. If there is no basket, the egg stays
// where it was placed.
constexpr const char* kIntoBasket = "seta va00 targ\nrtar 2 14 5\ndoif targ ne null\nspas targ va00\nendi\n";

// The image may be a number or a CAOS expression. The new egg is left as the target for the caller
// to fill. The parentheses make a string first, as two plain literals can't be added.
std::string BuildBasketEgg(const std::string& image) {
  return kBubbleEgg + ("new: simp 2 14 6 \"aegg\" 4 " + image) + " 9000\n" + kBasketPlace;
}

std::string BuildNesteryEgg(const BirthOptions& options, const EggLook& look) {
  std::string script = "inst\n";
  // Graphic 0 stands for a random picture, so the numbers are one ahead of the pictures: 3 gives
  // picture 2.
  script += BuildBasketEgg(look.graphic == 0 ? std::string(kRandomEggImageExpression)
                                             : to_string(look.graphic - 1));
  script += WriteGeneInjection("targ", options.genome, options.parent);
  if (look.cotObeysEgg)
    script += "setv ov90 " + to_string(options.sex) + "\nsetv ov91 " + to_string(options.variant) + "\n";
  // Last, because everything before it works on the egg as the target, and kIntoBasket turns to
  // the basket.
  return script + kIntoBasket;
}

constexpr const char* kC3EggAttributes = R"(pose 0
attr 195
bhvr 32
elas 10
fric 100
aero 10
accg 4
perm 60
)";
constexpr const char* kC3EggPlace = R"(tick 900
doif gnam = "Docking Station"
  mvto 893 9167
else
  mvto 580 900
endi
anim [0 1 2 3]
slow
)";

// Behind the general eggs come those of Grendels and Ettins, with pictures of their own.
std::string GetC3EggSprite(const EggLook& look) {
  constexpr int kGrendelEgg = 17;
  constexpr int kEttinEgg = 18;
  // These two fix the species themselves, whatever the genus says, and must be caught before the
  // general rule, which would multiply 17 or 18 by eight.
  if (look.graphic == kGrendelEgg) return "2 \"greneggmask\" 7 1 10";
  if (look.graphic == kEttinEgg) return "3 \"greneggmask\" 7 8 10";
  const bool isOther = look.genus == 1 || look.genus == 2;
  // Gives species, sprite file, number of pictures, first picture and plane. Graphic 3 of genus 1
  // becomes 2 "eggs" 8 24 10; with genus 0 it is 1 "eggs" 8 24 2000.
  return to_string(isOther ? look.genus + 1 : 1) + " \"eggs\" 8 " + to_string(look.graphic * 8) +
         (isOther ? " 10" : " 2000");
}

std::string BuildC3Egg(const BirthOptions& options, const EggLook& look) {
  std::string script = "inst\nnew: simp 3 4 " + GetC3EggSprite(look) + "\n" + kC3EggAttributes;
  script += LoadGenes("targ", options) + "setv ov01 " + to_string(options.sex) + "\n";
  // A random variant is left unset rather than written as 0.
  if (options.variant != 0) script += "setv name \"ov_variant\" " + to_string(options.variant) + "\n";
  return script + kC3EggPlace;
}

// Removal

constexpr const char* kRemoveAttachments = R"(inst
seta va50 norn
doif va50 ne null
targ va50
setv va53 gnus
doif dead eq 0
dead
endi
enum 2 32 44
doif ov00 eq va50
kill targ
endi
next
enum 2 32 4
kill targ
next
)";

// What the creature had taken from the world is there again.
std::string ReleaseBelongings() {
  // The number is pasted in as text and picks the objects whose ov00 equals it; they are shown
  // again and can be clicked.
  const auto release = [](const char* number) {
    return std::string("enum 2 26 3\ndoif ov00 eq ") + number + "\nshow 1\nattr 6\nclik 4 5 -1\nendi\nnext\n";
  };
  // The value in ov75 tells what was taken: 1 releases number 0, 3 releases number 2, and both 2
  // and 4 release number 1.
  std::string script = "targ va50\ndoif ov75 eq 1\n" + release("0") + "elif ov75 eq 2\n" + release("1") +
                       "elif ov75 eq 3\n" + release("2") + "elif ov75 eq 4\n" + release("1") + "endi\n";
  // ov76 and ov77 belong to the creature, so it is made the target again for each. The type is
  // asked first: 3 is a simple agent, and other contents are passed over.
  for (const std::string agent : {"ov76", "ov77"})
    script += "targ va50\ndoif type " + agent + " eq 3\ndoif " + agent + " ne null\ntarg " + agent +
              "\nmesg wrt+ targ 256 0 0 0\nendi\nendi\n";
  return script;
}

// Leaves the creature's first bubble in va51, with va52 at 1 if there is one. va58 becomes 1 for
// genera other than 2 and 3; the headstone and the replacement egg depend on it. va53 comes from
// kRemoveAttachments.
constexpr const char* kFindBubble = R"(setv va52 0
enum 2 32 3
doif ov03 eq va50 and va52 eq 0
seta va51 targ
setv va52 1
endi
next
setv va58 0
doif va53 ne 2 and va53 ne 3
setv va58 1
endi
)";

// The name comes from the bubble or, without one, from the creature's history, so the creature
// must still exist. The loop picks plots at random until one has pose 7; the fortieth pick is
// given that pose, which ends the loop. The stone is then shifted by the plot's left edge: at 7431
// it goes 50 left and 110 up.
constexpr const char* kHeadstone = R"(doif va52 eq 1
targ va51
sets va54 ov04
else
targ va50
sets va54 hist name gtos 0
endi
doif va58 eq 1 and totl 2 6 6 gt 0
setv va20 0
loop
rtar 2 6 6
addv va20 1
doif va20 eq 40
pose 7
endi
untl pose eq 7
pose 0
tick 300
setv va00 posx
setv va01 post
doif posl eq 7191
subv va01 80
elif posl eq 7431
subv va00 50
subv va01 110
elif posl eq 7600
subv va00 50
subv va01 110
elif posl eq 7770
subv va00 120
subv va01 90
endi
new: simp 2 6 7 "graveblocksofrock" 4 rand 0 3 1
mvto va00 va01
doif va54 ne ""
mesg wrt+ targ 256 va54 0 0
endi
endi
)";

// Clears the bubble, then counts the bubbles that hold a small egg. If the basket has more eggs
// than that, as with three against two, this bubble gets a small egg. Otherwise its ov02 points to
// itself, which is how kNesteryBubble and kBubbleEgg recognise a free one.
constexpr const char* kFreeBubble = R"(doif va52 eq 1
targ va51
etch 2 10 1000
kill targ
next
targ va51
anim [2 1 0]
setv ov00 1
seta ov01 null
seta ov03 null
setv va00 posl
setv va01 post
addv va00 22
addv va01 20
setv va02 0
enum 2 32 3
doif ov02 ne null
targ ov02
doif gnus eq 10 and spcs eq 1000
addv va02 1
endi
endi
next
doif va02 lt totl 2 14 6
new: simp 2 10 1000 "aegg" 1 4 9900
attr 32
mvto va00 va01
seta va00 targ
else
seta va00 va51
endi
targ va51
seta ov02 va00
endi
)";

// After the fragments that still need va50. Once the creature is gone, the letters that pointed to
// it hold a null agent, type -1, and are removed by that.
constexpr const char* kKill = R"(targ va50
kill targ
enum 2 30 6
doif type ov00 eq -1
kill targ
endi
next
)";

// va00 counts the creatures of the genus and the eggs in the basket, va55 and va56 its species 1
// and 2. An egg is laid when at most one is left in all, or when one of the two species is missing
// and fewer than four are left: three of species 1 alone get an egg, four don't.
std::string BuildReplacementEgg(int genus) {
  const std::string counted = to_string(genus);
  return "doif va58 eq 1\nsetv va00 totl 4 " + counted +
         " 0\naddv va00 totl 2 14 6\nsetv va55 0\nsetv va56 0\nenum 4 " + counted +
         " 1\naddv va55 1\nnext\nenum 4 " + counted +
         " 2\naddv va56 1\nnext\nsetv va57 0\ndoif va55 eq 0 or va56 eq 0\ndoif va00 lt 4\nsetv va57 "
         "1\nendi\n"
         "endi\ndoif va00 le 1 or va57 eq 1\n" +
         BuildBasketEgg(std::string(kRandomEggImageExpression)) + kIntoBasket + "endi\nendi\n";
}

}  // namespace

bool IsBareMoniker(std::string_view moniker) {
  // Longer words would not fit a token of four characters, and other signs would end the word or
  // change the script.
  return !moniker.empty() && moniker.size() <= 4 && std::ranges::all_of(moniker, IsLetterOrDigit);
}

std::string BuildCreatureScript(ScriptDialect dialect, const BirthOptions& options,
                                const std::string& creatureName) {
  switch (dialect) {
    case ScriptDialect::C3:
      return BuildC3Creature(options, creatureName);
    case ScriptDialect::Nestery:
      return BuildNesteryCreature(options, creatureName);
    default:
      return BuildBridgeCreature(dialect, options);
  }
}

std::string BuildEggScript(ScriptDialect dialect, const BirthOptions& options, const EggLook& look) {
  switch (dialect) {
    case ScriptDialect::C3:
      return BuildC3Egg(options, look);
    case ScriptDialect::Nestery:
      return BuildNesteryEgg(options, look);
    default:
      return BuildBridgeEgg(dialect, options, look);
  }
}

std::string BuildRemovalScript() {
  return "targ norn\nkill targ";
}

std::string BuildNesteryRemovalScript(bool addHeadstone, std::optional<int> countedGenus) {
  // kRemoveAttachments opens the block for a selected creature and the "else" here belongs to it,
  // so each fragment between must close what it opens. The replacement egg comes after the block;
  // without a creature va58 is still 0 and none is laid.
  return kRemoveAttachments + ReleaseBelongings() + kFindBubble + (addHeadstone ? kHeadstone : "") +
         kFreeBubble + kKill + "else\nouts \"No creature is selected.\"\nendi\n" +
         (countedGenus ? BuildReplacementEgg(*countedGenus) : "");
}
