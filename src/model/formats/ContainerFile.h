#pragma once
#include <algorithm>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "utils/SafeFile.h"

// What readers and writers of container files share.

// Reads the file whole. `openMessage` is followed by the path.
bool ReadContainerFile(std::string& error, const std::string& path, Bytes& bytes, const char* openMessage,
                       const char* readMessage);

// For files and contents beyond kMaximumFileSize.
std::string TooLargeMessage(std::string_view what, std::uint64_t size);

// The bytes from `offset` on must be there.
inline std::uint32_t ReadUInt32LE(std::span<const std::uint8_t> bytes, std::uint64_t offset) {
  const std::uint8_t* first = bytes.data() + offset;
  return first[0] | first[1] << 8 | first[2] << 16 | std::uint32_t{first[3]} << 24;
}
inline void AppendUInt32LE(Bytes& bytes, std::uint64_t value) {
  for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<std::uint8_t>(value >> shift));
}
inline void AppendBytes(Bytes& bytes, std::span<const std::uint8_t> added) {
  bytes.insert(bytes.end(), added.begin(), added.end());
}
inline bool StartsWith(std::span<const std::uint8_t> bytes, std::string_view text) {
  return bytes.size() >= text.size() && std::equal(text.begin(), text.end(), bytes.begin());
}
