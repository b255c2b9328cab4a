/*
 * Keeps a genome in step with the place it belongs to, the digest of what was last read from or
 * saved there, and the record of its captions. SetGenome has to bring a genome first, because
 * ReloadCaptions and Save use it without a test for null. Save takes over the target as the new
 * place only after SaveGenome reports success; a failed try returns with source and digest as they
 * were.
 */
#include "app/GenomeDocument.h"

#include "model/core/ModelSettings.h"
#include "model/formats/AutosaveFiles.h"

void GenomeDocument::SetGenome(std::unique_ptr<Genome> genome, GenomeSource source, bool readOnly,
                               std::string digest, bool captionsRecovered) {
  m_genome = std::move(genome);
  m_source = std::move(source);
  m_readOnly = readOnly;
  m_liveEgg.reset();
  m_digest = std::move(digest);
  if (!m_genome) return;
  const bool wereRead = !m_source.IsUntitled() && !captionsRecovered;
  m_captions.SetRead(*m_genome, wereRead && ModelSettings::Get().defaultCaptionsOnly);
  if (captionsRecovered) m_captions.ForgetSaved();
}

CaptionReload GenomeDocument::ReloadCaptions(
    const std::function<bool(bool losesEdits, bool areOthers)>& confirm) {
  // Asked before LoadCaptions, which overwrites the very captions that this compares; the copies
  // below bring them back on a refusal.
  const bool losesEdits = HasUnsavedCaptions();
  const CaptionFile file = m_genome->captionFileState;
  const GeneAnnotationManager captions = m_genome->captions;
  const SVRuleNotesManager ruleNotes = m_genome->ruleNotes;
  LoadCaptions(*m_genome, m_source);
  const bool areOthers = HaveCaptionsChanged();
  if (!confirm(losesEdits, areOthers)) {
    m_genome->captionFileState = file;
    m_genome->captions = captions;
    m_genome->ruleNotes = ruleNotes;
    return CaptionReload::Refused;
  }
  m_captions.SetRead(*m_genome, ModelSettings::Get().defaultCaptionsOnly);
  return areOthers ? CaptionReload::Others : CaptionReload::Same;
}

GenomeSaveResult GenomeDocument::Save(const GenomeSource& target, const StoredWork& agreed, const Run& run) {
  const bool hadUnsavedCaptions = HasUnsavedCaptions();
  SaveConditions conditions;
  // Captions stay out of the save only when it goes to the same source and there is nothing of the
  // user's to write: no unsaved captions, or just the defaults of the species.
  conditions.keepCaptions = m_source == target && (!hadUnsavedCaptions || m_captions.AreSpeciesDefaults());
  conditions.protectOthers = true;
  if (IsSamePath(m_source.path, target.path) && m_source.genomeName == target.genomeName)
    conditions.knownGenome = m_digest;
  conditions.agreed = agreed;
  m_genome->GetGenesOfType(0);  // makes the index, which both threads then only read
  GenomeSaveResult result;
  const auto save = [&] { result = SaveGenome(*m_genome, target, conditions); };
  run ? run(save) : save();
  if (!result.saved) return result;

  const bool failed = result.captions == CaptionOutcome::Failed;
  const bool wereLeftOut = hadUnsavedCaptions && !HaveCaptionsChanged();
  if (failed && (m_source != target || wereLeftOut)) m_captions.ForgetSaved();
  if (m_source != target) {
    m_readOnly = false;
    m_liveEgg.reset();
  }
  m_source = target;
  m_digest = result.digest;
  if (result.captionInfo.loaded) m_genome->captionFileState.info = result.captionInfo;
  // The genes are saved by now, but changed captions that failed keep the genome modified, and the
  // return below stops them from being noted as saved.
  m_genome->modified = failed && HaveCaptionsChanged();
  if (m_genome->modified) return result;
  if (result.captions == CaptionOutcome::Saved)
    m_captions.SetSaved(*m_genome);
  else
    m_captions.SetLeftOut(*m_genome, hadUnsavedCaptions);
  return result;
}
