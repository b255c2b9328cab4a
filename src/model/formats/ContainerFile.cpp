/*
 * Reads a whole file for the container formats and turns the stage at which reading stopped into a
 * message for the user.
 */
#include "model/formats/ContainerFile.h"

#include "utils/TextEncoding.h"

std::string TooLargeMessage(std::string_view what, std::uint64_t size) {
  return std::string(what) + " (" + std::to_string(size) + " bytes) exceeds maximum (" +
         std::to_string(kMaximumFileSize) + " bytes). File may be corrupted.";
}

bool ReadContainerFile(std::string& error, const std::string& path, Bytes& bytes, const char* openMessage,
                       const char* readMessage) {
  const ReadResult result = ReadWholeFileBytes(path, bytes);
  // On success the error is left untouched, so callers clear it beforehand if they need to. A
  // stage without a case would end in the last return, without a message.
  switch (result.stage) {
    case ReadStage::Done:
      return true;
    case ReadStage::Missing:
    case ReadStage::Open:
      error = openMessage + ToReadableText(path);
      return false;
    case ReadStage::TooLarge:
      error = TooLargeMessage("File size", result.expected);
      return false;
    case ReadStage::Read:
      error = readMessage;
      return false;
  }
  return false;
}
