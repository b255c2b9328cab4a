#include "app/GenomeDocument.h"

#include "model/core/ModelSettings.h"

void GenomeDocument::SetGenome(std::unique_ptr<Genome> genome, GenomeSource source, bool readOnly,
                               std::string digest) {
  m_genome = std::move(genome);
  m_source = std::move(source);
  m_readOnly = readOnly;
  m_digest = std::move(digest);
  m_showsSpeciesCaptions = ModelSettings::Get().defaultCaptionsOnly;
  // The captions of recovered work are in none of the user's files.
  if (IsModified())
    ForgetSavedCaptions();
  else
    RememberCaptions();
}

bool GenomeDocument::HasChangedOnDisk() const {
  if (m_digest.empty()) return false;
  const std::string now = ComputeGenomeDigest(m_source);
  return !now.empty() && now != m_digest;
}

bool GenomeDocument::HaveCaptionsChanged() const {
  return m_genome && !(m_genome->captions == m_savedCaptions && m_genome->ruleNotes == m_savedRuleNotes);
}

bool GenomeDocument::ReloadCaptions() {
  if (!m_genome) return false;
  LoadCaptions(*m_genome, m_source);
  m_showsSpeciesCaptions = ModelSettings::Get().defaultCaptionsOnly;
  const bool areOthers = HaveCaptionsChanged();
  RememberCaptions();
  return areOthers;
}

GenomeSaveResult GenomeDocument::Save(const GenomeSource& target) {
  const bool hadUnsavedCaptions = HasUnsavedCaptions();
  const bool keepCaptions = m_source == target && (!hadUnsavedCaptions || m_showsSpeciesCaptions);
  GenomeSaveResult result = SaveGenome(*m_genome, target, keepCaptions);
  if (!result.saved) return result;
  const bool failed = result.captions == CaptionOutcome::Failed;
  if (failed && (m_source != target || m_captionsLeftOut)) ForgetSavedCaptions();
  m_source = target;
  m_readOnly = false;
  m_digest = result.digest;
  m_genome->modified = failed && HaveCaptionsChanged();
  if (m_genome->modified) return result;
  RememberCaptions();
  if (result.captions == CaptionOutcome::Saved)
    m_showsSpeciesCaptions = false;
  else
    m_captionsLeftOut = hadUnsavedCaptions;
  return result;
}

void GenomeDocument::RememberCaptions() {
  m_savedCaptions = m_genome ? m_genome->captions : GeneAnnotationManager();
  m_savedRuleNotes = m_genome ? m_genome->ruleNotes : SVRuleNotesManager();
  m_captionsLeftOut = false;
}

void GenomeDocument::ForgetSavedCaptions() {
  m_savedCaptions = {};
  m_savedRuleNotes = {};
  m_captionsLeftOut = true;
}
