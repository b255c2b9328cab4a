#pragma once
#include <any>
#include <string>
#include <string_view>

#include "model/vocabulary/NameTables.h"

class Gene;
class Genome;

// Texts for field values and values from texts, as the descriptors of GeneFieldRegistry hold them. The gene
// gives the game and the genome whose names count; it may be null. Values of an unexpected type get a fixed
// text, and what can't be read from a text becomes 0, false or the empty text.

std::string FormatUInt8(const std::any& value, const Gene* gene);
std::string FormatUInt16(const std::any& value, const Gene* gene);
std::string FormatInt32(const std::any& value, const Gene* gene);
std::string FormatUnitFraction(const std::any& value, const Gene* gene);  // a byte, shown as byte / 255
std::string FormatFloat(const std::any& value, const Gene* gene);
std::string FormatSignedAmount(const std::any& value, const Gene* gene);  // -1 to 1, stored as 0 to 248
std::string FormatYesNo(const std::any& value, const Gene* gene);
std::string FormatText(const std::any& value, const Gene* gene);
std::string FormatSwitchOnStage(const std::any& value, const Gene* gene);
std::string FormatChemical(const std::any& value, const Gene* gene);
std::string FormatPose(const std::any& value, const Gene* gene);
std::string FormatDrive(const std::any& value, const Gene* gene);
std::string FormatDecisionScript(const std::any& value, const Gene* gene);

// Where receptors and emitters attach.
std::string FormatOrgan(const std::any& value, const Gene* gene);
std::string FormatTissue(const std::any& value, const Gene* gene);
std::string FormatLocus(const std::any& value, const Gene* gene);

std::string FormatLobe(const std::any& value, const Gene* gene);
std::string FormatSVRule(const std::any& value, const Gene* gene);      // at most 50 bytes
std::string FormatC1C2SVRule(const std::any& value, const Gene* gene);  // whole
std::string FormatRelativeUpdateTime(const std::any& value, const Gene* gene);

std::any ParseUInt8(const std::string& text);
std::any ParseUInt16(const std::string& text);
std::any ParseInt32(const std::string& text);
std::any ParseFloat(const std::string& text);
std::any ParseBool(const std::string& text);
std::any ParseText(const std::string& text);
std::any ParseSwitchOnStage(const std::string& text);
std::any ParseChemical(const std::string& text);
std::any ParseByteOrNone(const std::string& text);  // 255 for "none" and "(none)"
std::any ParseDrive(const std::string& text);

// Helpers of the formatters.

// The game whose names a gene's numbers have; 0 for a gene without a game.
int GetNamesGame(const Gene* gene);
// Whether the gene belongs to a genome of Creatures 1 or 2.
bool IsOldGame(const Gene* gene);
// "Glucose (3)", or "3" when the name says no more than that.
std::string NameWithNumber(std::string_view name, int number);
// "Reduces Digital " for the set bits of a byte; "None" when no bit with a word is set.
std::string FormatBitWords(NameList words, const std::any& value);
// An action of Creatures 3; a negative verb neuron says that the brain has none for it.
std::string FormatDecision(int decision, int verbNeuron);
// "Hunger (2)" by the user's neuron names, or "Neuron 2". Instincts read some lobe numbers differently.
std::string FormatNeuronName(int neuron, int lobeNumber, const Genome* genome, bool forInstinct);

// The position of a name in a list, or -1. Letters must match in case.
int FindName(NameList names, std::string_view text);

// The number at the start of a text; 0 without one, or when it doesn't fit.
int ReadLeadingInt(const std::string& text, int base = 10);
