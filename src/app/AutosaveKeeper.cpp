/*
 * Hands snapshots of a genome to a background thread that writes them to an autosave slot. Save
 * fills the single waiting job, and Write takes jobs until none is left and then ends. The slots
 * are changed only after Wait, while m_mutex guards the job and the flag.
 */
#include "app/AutosaveKeeper.h"

#include "model/core/Genome.h"
#include "utils/CrashReporter.h"

void AutosaveKeeper::Save(const Genome& genome, const GenomeSource& source, const std::string& digest,
                          bool ownCaptions) {
  if (genome.GetGeneCount() == 0) return;
  if (m_slot && m_source != source) {
    Wait();  // or a copy that is outdated already would never go
    m_outdated = std::move(m_slot);
  }
  if (!m_slot)
    m_slot = AutosaveSlot::TakeFree(source.IsUntitled() ? AutosavePathForUntitled(m_windowNumber)
                                                        : AutosavePathForFile(source));
  m_source = source;

  const CaptionFileInfo& info = genome.captionFileState.info;
  AutosaveContent content{source, {}, {}, {digest, info.sourcePath, info.digest}, genome.GetTargetGame()};
  const SavedGenome& saved = genome.GetSaved();
  content.genome = saved.bytes.empty() ? saved.bestEffort : saved.bytes;
  if (!m_slot || content.genome.empty()) {
    m_report(false);
    return;
  }
  if (ownCaptions)
    content.captions = SerializeCaptionsToMemory(info, genome.GetGame(), genome.captions, genome.ruleNotes);

  const std::lock_guard lock(m_mutex);
  // Replaces a job that still waits, so only the newest snapshot is written.
  m_job = Job{m_slot, m_outdated, std::move(content)};
  if (m_writing) return;
  // The old thread cleared m_writing under this lock and doesn't take it again, so joining while
  // holding it can't deadlock.
  if (m_thread.joinable()) m_thread.join();
  m_writing = true;
  m_thread = std::thread(&AutosaveKeeper::Write, this);
}

void AutosaveKeeper::Write() {
  const CrashReporter::SignalStack stack;
  for (;;) {
    Job job;
    {
      const std::lock_guard lock(m_mutex);
      if (!m_job) {
        // Cleared under the same lock that found no job, so Save can't leave one behind with a
        // thread about to end.
        m_writing = false;
        return;
      }
      job = std::move(*m_job);
      m_job.reset();
    }
    const bool written = job.slot->Write(job.content);
    // The older copy goes only once the new one is written, so a failed write leaves it in place.
    if (written && job.outdated) job.outdated->DeleteFiles();
    m_report(written);
  }
}

void AutosaveKeeper::Adopt(std::unique_ptr<AutosaveSlot> slot, const GenomeSource& source) {
  Discard();
  // A copy from elsewhere goes as soon as one is in the recovery folder.
  (slot->IsInRecoveryFolder() ? m_slot : m_outdated) = std::move(slot);
  m_source = source;
}

void AutosaveKeeper::Discard() {
  // A write still under way could otherwise bring the files back after they are deleted.
  Wait();
  for (auto* slot : {&m_slot, &m_outdated}) {
    if (*slot) (*slot)->DeleteFiles();
    slot->reset();
  }
}

void AutosaveKeeper::Release() {
  Wait();
  m_slot.reset();
  m_outdated.reset();
}

void AutosaveKeeper::Wait() {
  if (m_thread.joinable()) m_thread.join();
}
