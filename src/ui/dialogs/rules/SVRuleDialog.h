#pragma once

class Genome;
class wxWindow;
struct SVNoteStruct;
struct SVRule;

namespace SVRuleUtils {

// Lets the user edit a rule of Creatures 3 with the notes on its lines. False when the user cancelled; both
// are then as they were. Other rules of the genome, which may be null, can be copied.
bool EditSVRule(wxWindow* parent, SVRule& rule, SVNoteStruct& notes, const Genome* genome);

}  // namespace SVRuleUtils
