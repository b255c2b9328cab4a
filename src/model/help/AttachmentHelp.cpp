/*
 * Chooses the help for the place where a receptor or emitter attaches. DescribeLocus tells the two
 * genes apart, a table turns organ, tissue and locus into a help key, and the registry finds the
 * text of that key for the gene. Receptors can get several paragraphs, emitters get one text.
 */
#include "model/help/AttachmentHelp.h"

#include <span>
#include <string_view>

#include "model/fields/GeneFieldRegistry.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReceptorGene.h"

namespace {

// These follow the organ numbers of ReceptorGene. Tissue numbers are a separate count, so 2 is the
// current organ in one column and the reproductive tissue in the other.
constexpr int kBrain = 0, kCreature = 1, kCurrentOrgan = 2, kCurrentReaction = 3;
constexpr int kReproductive = 2, kImmune = 3, kSensorimotor = 4, kAnyTissue = -1;

// Holds from this locus on, until the next line of the same tissue.
struct LocusHelp {
  // FindKey keeps the last line that fits, so lines of the same organ and tissue must stand in
  // rising order of firstLocus.
  int organ, tissue, firstLocus;
  std::string_view key;
};

// A line also covers the loci up to the next one: sensorimotor loci 0 to 7 are involuntary
// actions, and from 8 on they are gaits.
constexpr LocusHelp kReceptors[] = {
    {kBrain, kAnyTissue, 0, "locus/brain"},
    {kCreature, 0, 0, "locus/somatic"},
    {kCreature, 1, 0, "locus/circulatory"},
    {kCreature, kReproductive, 0, "locus/fertility"},
    {kCreature, kReproductive, 1, "locus/receptivity"},
    {kCreature, kReproductive, 2, "locus/mutation_chance"},
    {kCreature, kReproductive, 3, "locus/mutation_degree"},
    {kCreature, kImmune, 0, "locus/immune"},
    {kCreature, kSensorimotor, 0, "locus/involuntary"},
    {kCreature, kSensorimotor, 8, "locus/gait"},
    {kCreature, 5, 0, "locus/drives"},
    {kCurrentOrgan, kAnyTissue, 0, "locus/clock"},
    {kCurrentOrgan, kAnyTissue, 1, "locus/repair"},
    {kCurrentOrgan, kAnyTissue, 2, "locus/injury"},
    {kCurrentReaction, kAnyTissue, 0, "locus/reaction"},
};

// Brain locus 2 has no line of its own and takes "locus/loose" from locus 1, since the next brain
// line starts at 3.
constexpr LocusHelp kEmitters[] = {
    {kBrain, kAnyTissue, 0, "locus/activity"},
    {kBrain, kAnyTissue, 1, "locus/loose"},
    {kBrain, kAnyTissue, 3, "locus/output"},
    {kCreature, 0, 0, "locus/muscles"},
    {kCreature, 1, 0, "locus/circulatory"},
    {kCreature, kReproductive, 0, "locus/fertile"},
    {kCreature, kReproductive, 1, "locus/pregnant"},
    {kCreature, kReproductive, 2, "locus/reproductive_signal"},
    {kCreature, kImmune, 0, "locus/dead"},
    {kCreature, kSensorimotor, 0, "locus/constant"},
    {kCreature, kSensorimotor, 1, "locus/asleep"},
    {kCreature, kSensorimotor, 2, "locus/cold"},
    {kCreature, kSensorimotor, 3, "locus/hot"},
    {kCreature, kSensorimotor, 4, "locus/light"},
    {kCreature, kSensorimotor, 5, "locus/crowdedness"},
    {kCreature, kSensorimotor, 6, "locus/radiation"},
    {kCreature, kSensorimotor, 7, "locus/time_of_day"},
    {kCreature, kSensorimotor, 8, "locus/season"},
    {kCreature, kSensorimotor, 9, "locus/air_quality"},
    {kCreature, kSensorimotor, 10, "locus/upslope"},
    {kCreature, kSensorimotor, 11, "locus/downslope"},
    {kCreature, kSensorimotor, 12, "locus/headwind"},
    {kCreature, kSensorimotor, 13, "locus/tailwind"},
    {kCreature, kSensorimotor, 14, "locus/involuntary"},
    {kCreature, kSensorimotor, 22, "locus/gait"},
    {kCreature, 5, 0, "locus/drives"},
    {kCurrentOrgan, kAnyTissue, 0, "locus/clock"},
    {kCurrentOrgan, kAnyTissue, 1, "locus/repair"},
    {kCurrentOrgan, kAnyTissue, 2, "locus/life_force"},
};

// Goes through the whole table and lets later matches replace earlier ones. If no line fits, the
// general key "locus" remains.
std::string_view FindKey(std::span<const LocusHelp> table, const LocusPlace& place, int locus) {
  const bool isReaction = place.organ == kCurrentReaction;  // has one locus, whatever the gene says
  // Without this test the last line of a tissue would also claim loci beyond those that the place
  // has. A reaction skips it, so locus 9 there still finds "locus/reaction".
  if (!isReaction && (locus < 0 || locus >= CountLoci(place))) return "locus";
  std::string_view key = "locus";
  for (const LocusHelp& line : table)
    if (line.organ == place.organ && (line.tissue == kAnyTissue || line.tissue == place.tissue) &&
        line.firstLocus <= locus)
      key = line.key;
  return key;
}

// One paragraph for each text that exists, none twice.
class Paragraphs {
 public:
  // Keeps the pointer without owning the gene, which must outlive this object.
  explicit Paragraphs(const Gene* gene) : m_gene(gene) {}
  void Add(std::string_view key) {
    const FieldHelpEntry* help = GeneFieldRegistry::Instance().FindHelpForGene(m_gene, key);
    // Compares with the entry added last. When FindKey falls back to "locus" and the caller then
    // adds "locus" itself, the text appears once.
    if (!help || help == m_last) return;
    if (!m_text.empty()) m_text += "\n\n";
    m_text += help->text;
    m_last = help;
  }
  const std::string& GetText() const { return m_text; }

 private:
  const Gene* m_gene;
  const FieldHelpEntry* m_last = nullptr;
  std::string m_text;
};

// Puts the text on the locus first, then how receptors act there, then the notes on sharing a
// locus and on other organs. Brain receptors skip the table, so they get the same key for every
// locus.
std::string DescribeReceptorLocus(const Gene* gene, const LocusPlace& place, int locus) {
  const bool isBrain = place.organ == kBrain, isReaction = place.organ == kCurrentReaction;
  const std::string_view key = isBrain ? "locus/brain" : FindKey(kReceptors, place, locus);
  Paragraphs text(gene);
  text.Add(key);
  // Creatures 3 adds up what kills, where other receptors average.
  if (place.game < 3 || key != "locus/immune") text.Add(isReaction ? "locus/reaction_attachment" : "locus");
  // The current organ and reaction get this note in every game, the brain just in Creatures 2.
  if (place.organ == kCurrentOrgan || isReaction || (place.game == 2 && isBrain))
    text.Add("locus/same_value");
  if (isBrain || place.organ == kCreature) text.Add("locus/other_organs");
  return text.GetText();
}

// From Creatures 3 on, every brain locus shares one key; in earlier games the table tells
// activity, loose and output apart.
std::string DescribeEmitterLocus(const Gene* gene, const LocusPlace& place, int locus) {
  const bool readsVariable = place.organ == kBrain && place.game >= 3;
  const std::string_view key = readsVariable ? "locus/brain" : FindKey(kEmitters, place, locus);
  const FieldHelpEntry* help = GeneFieldRegistry::Instance().FindHelpForGene(gene, key);
  // The senses that Creatures 3 has given up.
  if (!help) help = GeneFieldRegistry::Instance().FindHelpForGene(gene, "locus/unused");
  return help ? help->text : std::string();
}

}  // namespace

std::string DescribeLocus(const Gene* gene, const LocusPlace& place, int locus) {
  if (As<ReceptorGene>(gene)) return DescribeReceptorLocus(gene, place, locus);
  return As<EmitterGene>(gene) ? DescribeEmitterLocus(gene, place, locus) : std::string();
}

// The position in the array is the organ number, so the order must stay and the bound 4 must grow
// with it. Other numbers get the general key. The result points to a string literal and must not
// be freed.
const char* GetTissueHelpKey(int organ) {
  static constexpr const char* kKeys[] = {"tissue/brain", "tissue/creature", "tissue/current_organ",
                                          "tissue/current_reaction"};
  return organ >= 0 && organ < 4 ? kKeys[organ] : "tissue";
}
