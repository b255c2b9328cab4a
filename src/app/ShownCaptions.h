#pragma once
#include "notes/GeneAnnotationManager.h"
#include "notes/SVRuleNotesManager.h"

class Genome;

// Which captions and notes a window shows: the genome's own, or the defaults of its species in their place,
// and how they differ from those that were read or saved last. Where those came from and what stood there
// then is in the genome's CaptionFileInfo.
class ShownCaptions {
 public:
  // They were read with the settings as they are now.
  void SetRead(const Genome& genome, bool speciesDefaults);
  void SetSaved(const Genome& genome);
  // The genome was saved without them; `unsaved` when some of them are in no file.
  void SetLeftOut(const Genome& genome, bool unsaved);
  // None of them are in the genome's file.
  void ForgetSaved();

  // The genome's own may lie unread in its file then.
  bool AreSpeciesDefaults() const { return m_speciesDefaults; }
  bool HaveChanged(const Genome& genome) const;  // since they were read or the genome was last saved
  // Whether there are any that would be lost with this window.
  bool AreUnsaved(const Genome& genome) const { return m_leftOut || HaveChanged(genome); }
  // Whether the settings about them have changed since they were read.
  bool AreOutdated() const;
  void SetUpToDate();

 private:
  GeneAnnotationManager m_saved;
  SVRuleNotesManager m_savedRuleNotes;
  bool m_leftOut = false;  // edited ones, by a save that was not to touch the file's
  bool m_speciesDefaults = false;
  // The settings that they were read with.
  bool m_defaultsOnly = false;
  bool m_fallback = true;
};
