#pragma once
#include <memory>
#include <string>

#include "model/core/Genome.h"
#include "model/formats/GenomeFile.h"
#include "model/formats/GenomeFileSaver.h"

// The genome of a window and the place on the disk that it belongs to.
class GenomeDocument {
 public:
  Genome* GetGenome() const { return m_genome.get(); }
  const GenomeSource& GetSource() const { return m_source; }
  // A file of a running game that Save must not touch.
  bool IsReadOnly() const { return m_readOnly; }
  void MakeReadOnly() { m_readOnly = true; }
  bool IsModified() const { return m_genome && m_genome->modified; }

  // Nothing may point at the old genome any more. `digest` is that of the file's genome, empty without one.
  void SetGenome(std::unique_ptr<Genome> genome, GenomeSource source = {}, bool readOnly = false,
                 std::string digest = {});

  // Whether somebody else changed the genome on the disk since it was read or saved here.
  bool HasChangedOnDisk() const;
  bool HaveCaptionsChanged() const;  // since they were read or the genome was last saved
  // Whether there are captions or notes that would be lost with this window.
  bool HasUnsavedCaptions() const { return m_captionsLeftOut || HaveCaptionsChanged(); }

  // Reads captions and notes again, after the settings about them changed. True when they differ from those
  // last read or saved.
  bool ReloadCaptions();

  // A success makes the target the genome's place. The genome stays modified where edited captions could not
  // be saved with it.
  GenomeSaveResult Save(const GenomeSource& target);
  void RememberCaptions();  // as saved

 private:
  void ForgetSavedCaptions();

  std::unique_ptr<Genome> m_genome;
  GenomeSource m_source;
  bool m_readOnly = false;
  std::string m_digest;
  GeneAnnotationManager m_savedCaptions;
  SVRuleNotesManager m_savedRuleNotes;
  bool m_captionsLeftOut = false;       // edited ones, by a save that was not to touch the file's
  bool m_showsSpeciesCaptions = false;  // in place of the genome's own, which may lie unread in its file
};
