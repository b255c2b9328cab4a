#include "model/formats/ContainerFile.h"

bool ReadContainerFile(std::string& error, const std::string& path, Bytes& bytes, const char* openMessage,
                       const char* readMessage) {
  const ReadResult result = ReadWholeFileBytes(path, bytes);
  switch (result.stage) {
    case ReadStage::Done:
      return true;
    case ReadStage::Missing:
    case ReadStage::Open:
      error = openMessage + path;
      return false;
    case ReadStage::TooLarge:
      error = "File size (" + std::to_string(result.expected) + " bytes) exceeds maximum (" +
              std::to_string(kMaximumFileSize) + " bytes). File may be corrupted.";
      return false;
    case ReadStage::Read:
      error = readMessage;
      return false;
  }
  return false;
}
