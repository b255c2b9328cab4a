/*
 * Keeps copies of the captions and rule notes as they were last read or saved, and compares the
 * genome's present ones with them. The flags tell apart what a comparison can't.
 */
#include "app/ShownCaptions.h"

#include "model/core/Genome.h"
#include "model/core/ModelSettings.h"

void ShownCaptions::SetRead(const Genome& genome, bool speciesDefaults) {
  SetSaved(genome);
  // After SetSaved, which clears the flag.
  m_speciesDefaults = speciesDefaults;
  SetUpToDate();
}

void ShownCaptions::SetSaved(const Genome& genome) {
  SetLeftOut(genome, false);
  m_speciesDefaults = false;
}

void ShownCaptions::SetLeftOut(const Genome& genome, bool unsaved) {
  m_saved = genome.captions;
  m_savedRuleNotes = genome.ruleNotes;
  m_leftOut = unsaved;
}

// Empty copies equal those of a genome without captions; the flag makes AreUnsaved true even then.
void ShownCaptions::ForgetSaved() {
  m_saved = {};
  m_savedRuleNotes = {};
  m_leftOut = true;
}

bool ShownCaptions::HaveChanged(const Genome& genome) const {
  return !(genome.captions == m_saved && genome.ruleNotes == m_savedRuleNotes);
}

bool ShownCaptions::AreOutdated() const {
  const ModelSettings& settings = ModelSettings::Get();
  return settings.defaultCaptionsOnly != m_defaultsOnly || settings.defaultCaptionsAsFallback != m_fallback;
}

void ShownCaptions::SetUpToDate() {
  const ModelSettings& settings = ModelSettings::Get();
  m_defaultsOnly = settings.defaultCaptionsOnly;
  m_fallback = settings.defaultCaptionsAsFallback;
}
