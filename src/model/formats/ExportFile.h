#pragma once
#include <cstdint>
#include <span>
#include <string>

#include "utils/SafeFile.h"

// Creature exports of Creatures 1 and 2 (".exp", ".exp2"). Among other things they hold one "CGenome"
// section. Exports of Creatures 2 leave out the genome's header "dna2"; reading adds it and writing takes it
// off.

bool ExtractExportGenome(std::string& error, std::span<const std::uint8_t> file, Bytes& genome);
bool ExtractExportGenomeFromFile(std::string& error, const std::string& path, Bytes& genome);

// The export with another genome in it; every byte around the genome is kept.
bool BuildExportWithGenome(std::string& error, std::span<const std::uint8_t> file,
                           std::span<const std::uint8_t> genome, Bytes& result);
bool ReplaceExportGenome(std::string& error, const std::string& path, std::span<const std::uint8_t> genome);
