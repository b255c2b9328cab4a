/*
 * Holds the help texts for the fields of the brain organ and brain tract genes and hands them to a
 * help store. Each row ties a label to a game, a key and a text. The tables are local to this
 * file, so their rows reach a store through the two functions at the end, which must run before a
 * lookup can find them. Texts that several rows share are constants, so one edit changes all those
 * rows.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// Each field has two rows with the same key, one for each game: Creatures 2 explains it, and
// Creatures 3 shares one text for all five. A new or renamed field therefore needs both rows.
// Where a text gives a value in two forms, the fraction is the byte divided by 255: byte 255 is
// 1.000, and byte 1 is about 0.0039, shown as 0.004.
constexpr HelpRow kBrainOrgan[] = {
    {"Brain Organ Information", "Clockrate", C2, "clock_rate",
     "Higher values make the brain try to use ATP more often, up to every brain update at 1.000 (255 in byte "
     "display). Successful attempts cause life force decay. A shortage injures the brain and leaves the "
     "creature unconscious until a later attempt succeeds. Zero stops regular attempts without slowing lobe "
     "updates."},
    {"", "Organ vulnerability", C2, "lt_rate_change",
     "Higher values make injuries lower long-term life force faster and speed healing when ATP is available. "
     "When long-term life force runs out, the brain fails and the creature dies. Zero prevents injury loss "
     "and healing, but not normal decay."},
    {"", "Lifeforce start value", C2, "life_force",
     "Higher values can delay brain failure, but ATP-shortage damage increases too, so doubling this value "
     "doesn't double its lifetime. Zero acts like 0.004 (1 in byte display)."},
    {"", "Biotick start", C2, "biotick_start_value",
     "Higher values can bring the first attempt to use ATP sooner without changing how often later attempts "
     "happen. At Clockrate 0, only 1.000 (255 in byte display) triggers an attempt, on the first brain "
     "update."},
    {"", "ATP Damage coeff.", C2, "atp_damage_coefficient",
     "Higher values cause more injury per failed attempt to use ATP. At 1.000 (255 in byte display), one "
     "shortage can drain short-term life force. Zero acts like 0.004 (1 in byte display). The injury can add "
     "Injury Increase."},
    {"", "Clockrate", C3, "clock_rate", kUnusedBrainOrgan},
    {"", "Organ vulnerability", C3, "lt_rate_change", kUnusedBrainOrgan},
    {"", "Lifeforce start value", C3, "life_force", kUnusedBrainOrgan},
    {"", "Biotick start", C3, "biotick_start_value", kUnusedBrainOrgan},
    {"", "ATP Damage coeff.", C3, "atp_damage_coefficient", kUnusedBrainOrgan},
};

// Shown for the source and the destination lobe alike, so the wording must not name one end.
constexpr std::string_view kEndLobe =
    "Uses the last matching lobe added by this tract's 'Switch On' stage. If none exists then, the tract "
    "isn't created.";
// Also shared by both ends. In a lobe with neurons 0 to 9, a range of 4 to 20 is used as 4 to 9,
// which makes six neurons because both endpoints count. A start of 10 lies past the end and
// prevents the tract, and so does a range of 6 to 5.
constexpr std::string_view kEndRange =
    "Includes both endpoints and also limits migration. 'End Neuron' past the lobe's end uses its last "
    "neuron. 'Start Neuron' above 'End Neuron' or past the lobe's end prevents creation.";
// Begins with a space because Text joins its parts without adding one. Three rows use it: the
// connection counts of both ends and the row on ordered wiring.
constexpr std::string_view kBothEnds = " If both ends are above 1, only one dendrite is created.";

// The texts on wiring depend on each other and must change together. Random wiring needs a count
// of 0 at exactly one end, ordered wiring at least 1 at both. Counts of 0 and 3 thus suit random
// wiring, 1 and 3 suit ordered wiring, and 2 and 3 create a single dendrite. Four rows describe
// how the original engine and the Community Edition cap the count: one for each end, one for
// random and one for fixed counts. A key can name two fields with a space between them, or one
// choice of a field after a slash.
constexpr HelpRow kBrainTract[] = {
    {"Update Sequence", "Update Tract", C3, "update_tract",
     "When unchecked, both rules stop running once the tract is created, and dendrites can't migrate."},
    {"", "Initialization Rule runs always", C3, "init_rule_runs_always",
     "When checked, the 'Initialization Rule' runs before each dendrite's 'Update Rule' on every update. "
     "Creation and migration then set the dendrite's values to zero instead of running it. Requires 'Update "
     "Tract'."},
    {"", "Just before, With, Just after", C3, "relative_update_time", kUpdateOrder},
    {"", "Update slot", C3, "update_at_time", kUpdateSlot},
    {"Source Lobe", "Lobe ID", C3, "src_lobe_id", kEndLobe},
    {"", "Connections Per Neuron", C3, "src_no_connections",
     Text("Ordered wiring moves to the next destination neuron after each group of this many dendrites.",
          kBothEnds,
          " In random wiring, a nonzero value sets each source neuron's initial count or maximum and "
          "requires 0 at the other end. The original engine caps the count at the destination lobe's neuron "
          "count. The Community Edition caps it at the destination range's size.")},
    {"", "Start Neuron, End Neuron", C3, "src_lower_bound src_upper_bound", kEndRange},
    {"", "NGF State", C3, "src_ngf_state",
     "Migrating dendrites choose source neurons with the highest positive values of this variable. A "
     "dendrite moves only if its 'Strength' is lower than that neuron's value. Ordered wiring ignores this."},
    {"Destination Lobe", "Lobe ID", C3, "dst_lobe_id", kEndLobe},
    {"", "Connections Per Neuron", C3, "dst_no_connections",
     Text("Ordered wiring moves to the next source neuron after each group of this many dendrites.",
          kBothEnds,
          " In random wiring, a nonzero value sets each destination neuron's initial count or maximum and "
          "requires 0 at the other end. The original engine caps the count at the source lobe's neuron "
          "count. The Community Edition caps it at the source range's size.")},
    {"", "Start Neuron, End Neuron", C3, "dst_lower_bound dst_upper_bound", kEndRange},
    {"", "NGF State", C3, "dst_ngf_state",
     "Each update, the neuron with the highest value of this variable receives any migrating dendrites. "
     "Nothing migrates unless that value is positive. Ordered wiring ignores this."},
    {"Migration", "Dendrites migrate and are initialized randomly.", C3, "random_dendrites/random",
     "With the stock catalogue, up to 5 dendrites with the lowest 'Strength' from the previous update can "
     "move each update, guided by 'NGF State'. 'Connections Per Neuron' must be 0 at exactly one end. The "
     "original engine can initially connect the same two neurons more than once. The Community Edition "
     "prevents this."},
    {"", "Dendrites do not migrate and are initialized in order.", C3, "random_dendrites/ordered",
     Text("Wraps each neuron range until both return to the start together, or 65,025 dendrites have been "
          "created. 'Connections Per Neuron' must be at least 1 at both ends.",
          kBothEnds, " 'Connection Count' is ignored.")},
    {"Connection Count", "Random count up to the specified maximum", C3, "no_connections_is_random/random",
     "Only affects initial random wiring, with a minimum of 1 connection per neuron. The original engine "
     "caps the maximum at the other lobe's neuron count. The Community Edition caps it at the other range's "
     "size."},
    {"", "Fixed count as specified", C3, "no_connections_is_random/exact",
     "Only affects initial random wiring. The original engine caps the count at the other lobe's neuron "
     "count. The Community Edition caps it at the other range's size."},
    {"Initialization Rule", "Rule", C3, "sv_initialize_dendrite",
     "Runs when a dendrite is created, with all its values at zero, and when it migrates, with the values it "
     "has. Neuron variables can't be used then. With 'Initialization Rule runs always', it runs before the "
     "'Update Rule' on every update instead, and can use the variables of both neurons."},
    {"Update Rule", "Rule", C3, "sv_update_dendrite",
     "Runs for each dendrite on every tract update. The accumulator starts at the source neuron's State. "
     "'Input neuron' means the source neuron and 'neuron' the destination neuron. 'Spare neuron' means the "
     "source lobe's winning neuron, or neuron 0 if none is registered."},
};

}  // namespace

// The string names the gene type that the rows belong to. The table and its texts last as long as
// the program, so the store can refer to them without copies.
void RegisterBrainOrganHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "BrainOrganGene", kBrainOrgan);
}
// Fills in the tract texts separately from the organ texts; neither function calls the other, so
// both have to be called.
void RegisterBrainTractHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "BrainTractGene", kBrainTract);
}
