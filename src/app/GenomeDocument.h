#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "app/EggSaveCheck.h"
#include "app/ShownCaptions.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeFile.h"
#include "model/formats/GenomeFileSaver.h"

enum class CaptionReload { Refused, Same, Others };  // than those last read or saved

// The genome of a window and the place on the disk that it belongs to.
class GenomeDocument {
 public:
  Genome* GetGenome() const { return m_genome.get(); }
  const GenomeSource& GetSource() const { return m_source; }
  // A file of a running game that Save must not touch.
  bool IsReadOnly() const { return m_readOnly; }
  void MakeReadOnly() { m_readOnly = true; }
  // The egg that the file belongs to, which Save may change while it waits to hatch.
  const std::optional<LiveEgg>& GetLiveEgg() const { return m_liveEgg; }
  void SetLiveEgg(std::optional<LiveEgg> egg) { m_liveEgg = std::move(egg); }
  bool CanSave() const { return !m_readOnly || m_liveEgg; }
  bool IsModified() const { return m_genome && m_genome->modified; }
  // Of the genome that was read from or saved to the source; empty without one.
  const std::string& GetDigest() const { return m_digest; }

  // Nothing may point at the old genome any more. `captionsRecovered`: the captions come from a recovery
  // copy.
  void SetGenome(std::unique_ptr<Genome> genome, GenomeSource source = {}, bool readOnly = false,
                 std::string digest = {}, bool captionsRecovered = false);

  const ShownCaptions& GetCaptions() const { return m_captions; }
  bool HaveCaptionsChanged() const { return m_genome && m_captions.HaveChanged(*m_genome); }
  bool HasUnsavedCaptions() const { return m_genome && m_captions.AreUnsaved(*m_genome); }
  // After the settings about them changed: reads captions and notes again, unless `confirm` refuses, or takes
  // them as they are.
  CaptionReload ReloadCaptions(const std::function<bool(bool losesEdits, bool areOthers)>& confirm);
  void KeepCaptions() { m_captions.SetUpToDate(); }
  // They were saved as the defaults of their species.
  void SetCaptionsSavedAsDefaults() { m_captions.SetLeftOut(*m_genome, false); }

  // A success makes the target the genome's place. The genome stays modified where edited captions could not
  // be saved with it. When somebody else's work is there, nothing is saved unless the user agreed to replace
  // what the result of the last try says. `run` gets the long part, which changes nothing here.
  using Run = std::function<void(const std::function<void()>& work)>;
  GenomeSaveResult Save(const GenomeSource& target, const StoredWork& agreed = {}, const Run& run = {});

 private:
  std::unique_ptr<Genome> m_genome;
  GenomeSource m_source;
  bool m_readOnly = false;
  std::optional<LiveEgg> m_liveEgg;
  std::string m_digest;
  ShownCaptions m_captions;
};
