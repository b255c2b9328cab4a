/*
 * Explains the fields of two kinds of gene: stimulus genes, which turn an event into brain input
 * and chemical changes, and instinct genes, which teach an action while the creature dreams. Each
 * kind has one constant table and one function that adds it to the registry under the gene's name,
 * and neither kind depends on the other. The games treat the same field in quite different ways,
 * so the texts are split by game mask, and a key can even carry another label in another game.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// sensory_neuron is labelled 'Reaction' for C3, so the key, not the label, ties its rows together.
// 'Offset' has no C3 row, and 'Silent' has only that one. With 'Modulate' checked, an event
// without a variable signal turns an intensity of 40 into 0 in C1 and 39 in C2. For such an event,
// 'Offset' in C2 moves neuron 40 to 39, and 0 wraps to 255 as a byte does. In C3 byte display, an
// amount of 124 is zero, so 130 adds and 100 removes.
constexpr HelpRow kStimulus[] = {
    {"Stimulus", "Stimulus", C1 | C2, "stimulus",
     "Selects the event this gene responds to, replacing the game's built-in response. If several genes "
     "respond to the same event, the last to switch on takes priority. If they switch on at the same age, "
     "the last in genome order takes priority."},
    {"", "Stimulus", C3, "stimulus",
     "Selects the event this gene responds to. If several genes respond to the same event, the last to "
     "switch on takes priority. If they switch on at the same age, the last in genome order takes priority."},
    {"", "Significance", C1 | C2, "significance",
     "Sets how much input this stimulus sends to the Stim source neuron for the sender. In stock brains, "
     "higher values help draw attention to the sender. Zero adds no input."},
    {"", "Significance", C3, "significance",
     "Sets how much input goes to the Noun neuron for the sender's category, helping draw attention to that "
     "category in stock brains. Has no effect on stimuli the creature sends itself. Only the Community "
     "Edition uses this."},
    {"", "Sensory Neuron", C1, "sensory_neuron",
     "Selects the General Sensory neuron this stimulus sends input to. 'Intensity' sets the strength. Input "
     "is sent immediately if the creature is focused on the sender, or saved for when its focus shifts to "
     "the sender."},
    {"", "Sensory Neuron", C2, "sensory_neuron",
     "Selects the General Sensory neuron this stimulus sends input to. 'Intensity' sets the strength. Input "
     "is sent immediately if the creature is focused on the sender or sent the stimulus itself. Otherwise, "
     "it's saved for when its focus shifts to the sender."},
    {"", "Reaction", C3, "sensory_neuron",
     "Selects the action this stimulus encourages in stock brains. 'Intensity' sets how strongly. Only the "
     "Community Edition uses this."},
    {"", "Intensity", C1 | C2, "intensity",
     "Sets how much input this stimulus sends to the 'Sensory Neuron'. Higher values give stronger input. "
     "Zero adds none."},
    {"", "Intensity", C3, "intensity",
     "Sets how much input this stimulus sends to the Verb neuron selected by 'Reaction'. Zero adds none. "
     "Only the Community Edition uses this."},
    {"", "Modulate using sensory signal", C1, "modulate_signal",
     "Reduces 'Significance', 'Intensity' and chemical amounts based on the sensory signal. Only 'Object is "
     "approaching', 'Object is retreating' and 'New object in view' have a nonzero signal. All other stimuli "
     "set these values to zero."},
    {"", "Modulate using sensory signal", C2, "modulate_signal",
     "Reduces 'Significance', 'Intensity' and chemical amounts based on the sensory signal. Object movement, "
     "'New object in view', edge, falling and impact stimuli have variable signals. Other stimuli reduce "
     "nonzero values by one byte step."},
    {"", "Modulate using sensory signal", C3, "modulate_signal",
     "Scales 'Significance' and 'Intensity' by the stimulus's strength. Chemical amounts are always scaled, "
     "whether checked or not. Only the Community Edition uses this."},
    {"", "Offset sensory neuron by signal", C1, "offset_neuron",
     "Adds the sensory signal to the 'Sensory Neuron' number. Only 'Object is approaching', 'Object is "
     "retreating' and 'New object in view' have a nonzero signal. Ignored when 'Modulate' is checked."},
    {"", "Offset sensory neuron by signal", C2, "offset_neuron",
     "Adds the sensory signal to the 'Sensory Neuron' number. For stimuli without a variable signal, this "
     "moves the number down one. Zero wraps to 255 ('<none>'). Ignored when 'Modulate' is checked."},
    {"", "Detected even if asleep", C1, "detected_asleep",
     "When checked, sleeping creatures receive this stimulus with 'Significance' and 'Intensity' halved. "
     "When unchecked, they ignore it, including its chemical changes."},
    {"", "Detected even if asleep", C2 | C3, "detected_asleep",
     "When checked, sleeping or unconscious creatures receive this stimulus with 'Significance' and "
     "'Intensity' halved. When unchecked, they ignore it, including its chemical changes."},
    {"Chemicals Emitted", "Silent", C3, "silent1 silent2 silent3 silent4",
     "Blocks the direct training signal of this chemical change. The chemical itself still changes. Only "
     "drive chemicals send this signal."},
    {"", "Chemical", C1 | C2, "chemical1 chemical2 chemical3 chemical4",
     "Selects the chemical this stimulus adds to the bloodstream. 'Amount' sets how much. 'Unused' disables "
     "this slot."},
    {"", "Chemical", C3, "chemical1 chemical2 chemical3 chemical4",
     "Selects the chemical this stimulus adds to or removes from the bloodstream. 'Amount' sets how much. "
     "'Unused' disables this slot."},
    {"", "Amount", C1 | C2, "amount1 amount2 amount3 amount4",
     "Sets how much chemical to add. For drive reducers from another object, it also helps the creature "
     "learn how well objects like the sender reduce that drive."},
    {"", "Amount", C3, "amount1 amount2 amount3 amount4",
     "Sets how much chemical to add or remove. In decimal display, zero means no change. Positive values add "
     "and negative values remove. In byte display, 124 means no change. Higher values add and lower values "
     "remove."},
};

// Shared by the C1 and C2 'Lobe' rows, which go on to say how each game treats a lobe that isn't
// perceptible. C3 has a full text of its own, because its input can land in another lobe than the
// one chosen. FindBrainLobeByTissue makes the same two swaps, 'decn' to 'verb' and 'attn' to
// 'noun', so that method and the C3 text have to change together.
constexpr std::string_view kInstinctLobe = "Selects the lobe for this input. '<NOT USED>' omits the input.";

// Each field has three rows, one per game. The lobe and neuron rows name three keys in one string,
// so one text serves all three inputs. For C3 verb inputs the text gives two readings of the
// choice, and ResolveInstinctVerbNeuron works out both: action 3 means neuron 13 by its table, but
// neuron 3 when the list position is used as it is. '<None>' reaches neuron 255 only if Response
// has 256 neurons, because they are numbered from 0.
constexpr HelpRow kInstinct[] = {
    {"When this is true: (lobe/cell)", "Lobe", C1, "lobe1 lobe2 lobe3",
     Text(kInstinctLobe,
          " In stock brains, only perceptible input (i/ps) lobes reach the learned concepts: Drive, Verb and "
          "General Sensory.")},
    {"", "Lobe", C2, "lobe1 lobe2 lobe3",
     Text(kInstinctLobe,
          " A lobe that isn't perceptible is replaced by a same-size lobe that reads from it, such as "
          "Attention/Seek for Stim source and Noun in stock brains. Without one, the input is ignored. The "
          "Community Edition can also wire Attention/Seek through its connections to Concept.")},
    {"", "Lobe", C3, "lobe1 lobe2 lobe3",
     "Selects the lobe to receive this input during dreaming. '<NOT USED>' omits it. Choosing 'Decision "
     "(decn)' sends input to 'Verb (verb)', and 'Attention (attn)' sends it to 'Noun (noun)'. A Noun input "
     "also adds input at the selected neuron number in Vision (visn) and Smell (smel), if those neurons "
     "exist."},
    {"", "Neuron", C1, "neuron1 neuron2 neuron3", "Selects the neuron to activate during dreaming."},
    {"", "Neuron", C2, "neuron1 neuron2 neuron3",
     "Selects the input neuron linked to the action. Concept needs a neuron with exactly as many perception "
     "connections as inputs, or the instinct is skipped. Stock Ettin and Grendel brains accept only one or "
     "two inputs."},
    {"", "Neuron", C3, "neuron1 neuron2 neuron3",
     "Selects the neuron to receive full input. For verb inputs, the original C3/DS engine uses the chosen "
     "action's list position as a neuron number, often giving input to another action's neuron or none. The "
     "Community Edition uses the chosen action. '(no verb neuron)' means it adds no input."},
    {"... and you do this:", "Action", C1, "decision_script",
     "Selects the action to teach by forcing its Decision neuron during dreaming."},
    {"", "Action", C2, "decision_script",
     "Selects the action this instinct links to the inputs. '(no decision)' forms the concept without "
     "linking an action. Older versions read it as 'Default (quiescent)'. Only the Community Edition "
     "supports '(no decision)'."},
    {"", "Action", C3, "decision_script",
     "Selects the action to reinforce by adding input to its verb neuron. Reinforcement is skipped unless "
     "the decn lobe selects it. With stock brains and catalogues, 'Deactivate it' and the '<unallocated>' "
     "choices can't be reinforced."},
    {"... reward/punish like this:", "Reinforcement chemical", C1, "reinforcement_drive",
     "Selects the chemical to set to 'Reinforcement Amount' during dreaming. In stock brains, 'Reward' "
     "encourages the action in this situation and 'Punishment' discourages it."},
    {"", "Reinforcement chemical", C2, "reinforcement_drive",
     "Selects whether this instinct encourages or discourages the action. In stock brains, 'Punishment' "
     "discourages it. Every other choice, normally 'Reward', encourages it. No chemical is released."},
    {"", "Reinforcement drive", C3, "reinforcement_drive",
     "Selects the drive change to simulate through a Response neuron, without directly changing the drive "
     "chemical's concentration. '<None>' adds no reinforcement in stock brains, but gives input to neuron "
     "255 if Response has 256 or more neurons."},
    {"", "Reinforcement Amount", C1, "reinforcement_amount",
     "Sets the reinforcement chemical to this concentration. Zero clears that chemical. In stock brains, "
     "higher Reward or Punishment concentrations give stronger reinforcement."},
    {"", "Reinforcement Amount", C2, "reinforcement_amount",
     "Sets the strength of the links this instinct creates. Higher values give the instinct more influence "
     "and make its links harder to replace. Zero gives the links no influence."},
    {"", "Reinforcement Amount", C3, "reinforcement_amount",
     "In stock brains, negative values act like a fall in the chosen drive and reward the action. Positive "
     "values act like a rise and punish it. Values farther from zero send a stronger signal. Zero sends no "
     "reinforcement signal (124 in byte display). Lower bytes are negative and higher bytes are positive."},
};

}  // namespace

// Adds the texts for C1, C2 and C3 in one call, since the masks in the table already keep them
// apart. It reads nothing that RegisterInstinctHelp adds.
void RegisterStimulusHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "StimulusGene", kStimulus);
}
// The group titles of this table read as one sentence, from 'When this is true' through 'and you
// do this' to 'reward/punish like this'. The rows therefore stand in the order an instinct is
// read: inputs, action, reinforcement.
void RegisterInstinctHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "InstinctGene", kInstinct);
}
