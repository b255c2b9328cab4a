/*
 * Fetches the bytes of one genome and hands them to GenomeReader::Parse. The kind of the path
 * decides whether ReadGenomeBytes extracts them from a container or reads the whole file. LoadFile
 * turns failures into a text in errorMessage.
 */
#include <filesystem>
#include <new>

#include "model/formats/ContainerFile.h"
#include "model/formats/GenomeFile.h"
#include "model/formats/GenomeReader.h"
#include "utils/TextEncoding.h"

namespace {

bool ReadGenomeFile(std::string& error, const std::string& path, Bytes& bytes) {
  const ReadResult result = ReadWholeFileBytes(path, bytes);
  const std::string name = ToReadableText(path);
  switch (result.stage) {
    case ReadStage::Done:
      return true;
    case ReadStage::Missing:
      error = "Can't find file '" + name + "'";
      break;
    case ReadStage::Open:
      error = "Error opening file: " + name;
      break;
    case ReadStage::TooLarge:
      error = TooLargeMessage("File size", result.expected);
      break;
    case ReadStage::Read:
      error = "Error reading from file: " + name + " (read " + std::to_string(result.read) +
              " bytes, expected " + std::to_string(result.expected) + ")";
      break;
  }
  return false;
}

// What messages call a file that holds more than a genome; null for a plain one.
const char* GetContainerName(GenomeFileKind kind) {
  switch (kind) {
    case GenomeFileKind::Creature:
      return ".creature";
    case GenomeFileKind::Export:
      return "export";
    case GenomeFileKind::Egg:
      return "egg";
    default:
      return nullptr;
  }
}

bool ReadGenomeBytes(std::string& error, const std::string& path, Bytes& bytes) {
  const char* container = GetContainerName(GetGenomeFileKind(path));
  std::error_code ignored;
  // A missing file gets the ordinary message.
  if (!container || !std::filesystem::exists(path, ignored)) return ReadGenomeFile(error, path, bytes);
  std::string reason;
  // The genome name in the source stays empty, since the caller gives nothing but a path.
  if (ExtractGenomeBytes(reason, {path, {}}, bytes)) return true;
  error = "Failed to extract genome from " + std::string(container) + " file: " + reason;
  return false;
}

}  // namespace

bool GenomeReader::LoadFile(const std::string& path, Genome& target) {
  // Cleared here as well as in Parse, because a failed read returns before Parse and would leave
  // the last genome's bytes and errors behind.
  bytes.clear();
  position = 0;
  geneticErrorCount = 0;
  errorMessage.clear();
  geneticErrors = {};
  Bytes genomeBytes;
  // Guards the reading only; Parse catches the same exception itself.
  try {
    if (!ReadGenomeBytes(errorMessage, path, genomeBytes)) return false;
  } catch (const std::bad_alloc&) {
    errorMessage = kNotEnoughMemory;
    return false;
  }
  // The target is first touched here, so a file that can't be read leaves its genes as they were.
  if (Parse(std::move(genomeBytes), target)) return true;
  if (errorMessage.empty()) errorMessage = "Failed to read genes from genome file";
  return false;
}
