/*
 * Chooses between a genome's own captions and its species' shared file, following ModelSettings,
 * and loads captions and rule notes into the genome.
 */
#include "model/formats/SpeciesCaptions.h"

#include <array>

#include "model/core/Genome.h"
#include "model/core/ModelSettings.h"
#include "model/genes/GenusGene.h"

std::string SpeciesDefaultCaptionName(const Genome& genome) {
  constexpr std::array<const char*, 4> kSpecies{"norn", "grendel", "ettin", "geat"};
  const std::vector<Gene*>& genusGenes = genome.GetCreatureGenes(1);
  const auto* genus = genusGenes.empty() ? nullptr : As<GenusGene>(genusGenes.front());
  // Without a genus gene the genome counts as a norn.
  const std::size_t species = genus ? genus->genus : 0;
  // A genus outside the table still gets a name: 7 gives "default_species7.gno".
  return "default_" + (species < kSpecies.size() ? kSpecies[species] : "species" + std::to_string(species)) +
         ".gno";
}

std::string SpeciesDefaultCaptionPath(const Genome& genome) {
  return ModelSettings::Get().FindGameDataFile(genome.GetGame(), SpeciesDefaultCaptionName(genome));
}

void LoadCaptionsWithSpeciesDefaults(Genome& genome, const std::string& path) {
  const auto load = [&](const std::string& from) {
    return genome.captionFileState.LoadCaptionsForGenome(from, genome.GetGame(), &genome.captions,
                                                         &genome.ruleNotes);
  };
  const auto loadDefaults = [&] {
    const std::string defaults = SpeciesDefaultCaptionPath(genome);
    return !defaults.empty() && load(defaults);
  };
  const ModelSettings& settings = ModelSettings::Get();
  if (!settings.defaultCaptionsOnly) {
    // The shared file is tried only after the genome's own failed to load, and only if the
    // settings allow it.
    if (!load(path) && settings.defaultCaptionsAsFallback) loadDefaults();
  } else if (!loadDefaults()) {
    // Clearing keeps captions of an earlier load from staying when no default could be loaded.
    genome.captions.Clear();
    genome.ruleNotes.Clear();
  }
}
