#pragma once
#include <cstdint>
#include <span>

#include "utils/SafeFile.h"

// What a gene was read from; immutable, shared by its copies. Saving writes the file's bytes again wherever
// the gene still has the bytes that it had right after reading.
class GeneSourceBytes {
 public:
  GeneSourceBytes(int gameVersion, std::span<const std::uint8_t> source,
                  std::span<const std::uint8_t> parsed);

  const int gameVersion;  // 1, 2 or 3: the game of the genome it was read in

  // The file's bytes from the gene's marker up to the next marker.
  std::span<const std::uint8_t> GetSourceBytes() const { return {m_bytes.data(), m_sourceLength}; }
  // The record that the writer produced for the gene right after reading.
  std::span<const std::uint8_t> GetParsedBytes() const {
    return {m_bytes.data() + m_parsedStart, m_parsedLength};
  }

 private:
  Bytes m_bytes;  // the parsed bytes stand behind the source bytes, or are the same ones
  std::size_t m_sourceLength, m_parsedStart, m_parsedLength;
};
