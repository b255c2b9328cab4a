#include "model/formats/GenomeFileSaver.h"

#include <filesystem>

#include "model/core/Genome.h"
#include "model/core/ModelSettings.h"
#include "model/formats/EggFile.h"
#include "model/formats/EggGenome.h"
#include "model/formats/ExportFile.h"
#include "model/formats/GenomeWriter.h"
#include "model/formats/PrayArchive.h"
#include "notes/CaptionPaths.h"
#include "utils/Sha256.h"

namespace {

bool WriteGenomeBytes(std::string& error, const GenomeSource& target, const Bytes& bytes) {
  switch (GetGenomeFileKind(target.path)) {
    case GenomeFileKind::Plain:
      return WriteFileAtomically(
          target.path, bytes, error,
          {"Error opening temporary file: ", "Error writing genome to temporary file: ",
           "Error replacing genome file: "});
    case GenomeFileKind::Creature:
      return ReplacePrayGenome(error, target.path, bytes);
    case GenomeFileKind::Agents:
      return ReplacePrayFileChunk(error, target.path, target.genomeName, bytes);
    case GenomeFileKind::Export:
      return ReplaceExportGenome(error, target.path, bytes);
    case GenomeFileKind::Egg:
      return IsFatherLabel(target.genomeName) ? ReplaceEggFatherGenome(error, target.path, bytes)
                                              : ReplaceEggMotherGenome(error, target.path, bytes);
  }
  return false;
}

const char* GetFailureText(GenomeFileKind kind) {
  switch (kind) {
    case GenomeFileKind::Plain:
      return "Failed to save genome file: ";
    case GenomeFileKind::Creature:
      return "Failed to save to .creature file: ";
    case GenomeFileKind::Agents:
      return "Failed to save genome to .agents file: ";
    case GenomeFileKind::Export:
      return "Failed to save to export file: ";
    case GenomeFileKind::Egg:
      return "Failed to save to egg file: ";
  }
  return "";
}

// Why the disk refused a file, where that can be told: the writers only say which step failed.
std::string ExplainFailure(const std::string& path, std::uintmax_t newSize) {
  namespace fs = std::filesystem;
  std::error_code error;
  const fs::path folder = fs::absolute(path, error).parent_path();
  if (!fs::exists(folder, error)) return "\n\nThe folder no longer exists.";
  const bool exists = fs::exists(path, error);
  if (exists && !IsWritable(path)) return "\n\nThe file is write-protected.";
  if (!IsWritable(folder)) return "\n\nYou may not create files in this folder.";
  const std::uintmax_t needed = newSize + (exists ? fs::file_size(path, error) : 0);
  return fs::space(folder, error).available < needed ? "\n\nThe disk is full." : "";
}

enum class CaptionResult { Done, Kept, Unreadable, NotWritten };

bool HasCaptions(const Genome& genome) {
  return genome.captions.GetCount() > 0 || genome.ruleNotes.GetCount() > 0;
}

CaptionResult SaveCaptionFile(const Genome& genome, const std::string& path, bool keep, std::string& error) {
  std::error_code status;
  const std::string captionPath = FindCaptionFile(path);
  const bool exists = std::filesystem::exists(captionPath, status);
  if (status || (exists && !CaptionFile().LoadCaptionsForGenome(captionPath, genome.GetGame())))
    return CaptionResult::Unreadable;
  if (exists && keep) return CaptionResult::Kept;
  if (!exists && !HasCaptions(genome)) return CaptionResult::Done;
  if (genome.captionFileState.info.SaveToFile(path, genome.GetGame(), genome.captions, genome.ruleNotes,
                                              error))
    return CaptionResult::Done;
  error += ExplainFailure(captionPath, 0);
  return CaptionResult::NotWritten;
}

CaptionResult SaveCaptionEntry(const Genome& genome, const GenomeSource& target, bool keep,
                               std::string& error) {
  std::string entry = FindCaptionChunkName(target.path, target.genomeName, error);
  if (!error.empty()) return CaptionResult::NotWritten;
  if (!entry.empty()) {
    Bytes old;
    if (!ExtractPrayFileChunk(error, target.path, entry, old) || !CaptionFile().Parse(old, genome.GetGame()))
      return CaptionResult::Unreadable;
    if (keep) return CaptionResult::Kept;
  } else if (HasCaptions(genome)) {
    entry = GetCaptionEntryName(target.genomeName);
  } else {
    return CaptionResult::Done;
  }
  const CaptionFileInfo& info = genome.captionFileState.info;
  const Bytes bytes = SerializeCaptions(info, genome.GetGame(), genome.captions, genome.ruleNotes,
                                        info.sourcePath == GetCaptionEntryPath(target), error);
  return !bytes.empty() && ReplacePrayFileChunk(error, target.path, entry, bytes, true)
             ? CaptionResult::Done
             : CaptionResult::NotWritten;
}

std::string DescribeFault(CaptionResult fault, bool archive, const std::string& reason) {
  const std::string place = archive ? " in the .agents archive" : "";
  if (fault == CaptionResult::Unreadable)
    return "Genome saved successfully, but the existing caption file (.gno)" + place +
           " could not be read.\nIt was left unchanged. Use Save As to save the current captions to a new "
           "file.";
  return "The genome was saved. Changes to gene captions and notes, including SVRule notes, could not be "
         "saved to the .gno file" +
         place + ".\n\n" + reason;
}

}  // namespace

GenomeSaveResult SaveGenome(const Genome& genome, const GenomeSource& target, bool keepCaptions) {
  GenomeSaveResult result;
  const GenomeFileKind kind = GetGenomeFileKind(target.path);
  const bool archive = kind == GenomeFileKind::Agents;
  if (archive && target.genomeName.empty()) {
    result.message = "Orvane could not identify which genome to replace in the .agents file.";
    return result;
  }

  GenomeWriter writer;
  const Bytes bytes = writer.SerializeGenome(genome);
  if (bytes.empty()) {
    if (genome.GetGeneCount() == 0) writer.errorMessage = "Cannot save a genome with no genes";
    result.message =
        (kind == GenomeFileKind::Plain ? GetFailureText(kind) : "Failed to serialize genome data: ") +
        writer.errorMessage;
    return result;
  }
  std::string error;
  result.saved = WriteGenomeBytes(error, target, bytes);
  if (!result.saved) {
    result.message = GetFailureText(kind) + error + ExplainFailure(target.path, bytes.size());
    return result;
  }
  result.digest = ComputeSha256Hex(bytes.data(), bytes.size());

  if (ModelSettings::Get().defaultCaptionsOnly) {
    result.captions = CaptionOutcome::Skipped;
    return result;
  }
  const CaptionResult captions = archive
                                     ? SaveCaptionEntry(genome, target, keepCaptions, error)
                                     : SaveCaptionFile(genome, GetCaptionPath(target), keepCaptions, error);
  if (captions == CaptionResult::Done)
    result.captions = CaptionOutcome::Saved;
  else if (captions == CaptionResult::Kept)
    result.captions = CaptionOutcome::Skipped;
  else
    result.message = DescribeFault(captions, archive, error);
  return result;
}
