/*
 * Turns the bytes of a .c16 file into RGBA frames in two passes. ReadHeaders walks the whole
 * header table and checks the sizes before any pixels are allocated; FrameDecoder then goes to a
 * frame's first line and expands its runs. One decoder serves all frames, because its count of
 * empty runs has to add up over the file. Failures travel as a constant message, null meaning
 * success, and DecodeC16Sprite copies it into the error string.
 */
#include "game/sprites/C16Sprite.h"

#include "game/sprites/PictureFile.h"

namespace {

constexpr std::uint64_t kMaximumPixels = 64'000'000;  // in all frames

struct FrameHeader {
  std::uint64_t firstLine;
  int width;
  int height;
};

const char* ReadHeaders(const Bytes& bytes, std::vector<FrameHeader>& headers) {
  if (bytes.size() < 6) return "Sprite data too small for a .c16 header.";
  const std::uint32_t format = Read32(bytes, 0);
  if (format != 2 && format != 3) return "Unsupported sprite pixel format (expected .c16 RGB555 or RGB565).";
  const std::size_t count = Read16(bytes, 4);
  if (count == 0) return "Sprite file contains no frames.";
  std::uint64_t at = 6;
  std::uint64_t pixels = 0;
  while (headers.size() < count) {
    if (at + 8 > bytes.size()) return "Sprite frame header is truncated.";
    const FrameHeader header{Read32(bytes, at), Read16(bytes, at + 4), Read16(bytes, at + 6)};
    // The sum is in 64 bits and the loop stops as soon as it passes the limit, so it can't wrap
    // even with frames of 65535 x 65535.
    pixels += static_cast<std::uint64_t>(header.width) * static_cast<std::uint64_t>(header.height);
    if (header.width == 0 || header.height == 0 || pixels > kMaximumPixels)
      return "Sprite frame has invalid dimensions.";
    // The 8 bytes already hold the first line's offset, so a frame of height 3 takes 8 + 4 * 2 =
    // 16 bytes. A height of 0 was refused above; here it would wrap.
    at += 8 + 4 * static_cast<std::uint64_t>(header.height - 1);
    if (at > bytes.size()) return "Sprite frame scanline table is truncated.";
    headers.push_back(header);
  }
  return nullptr;
}

class FrameDecoder {
 public:
  // Format 2 has the low bit clear and 3 has it set, so the first byte tells them apart.
  // ReadHeaders must have accepted the bytes before, and they must outlive the decoder.
  explicit FrameDecoder(const Bytes& bytes) : m_bytes(bytes), m_is565((bytes[0] & 1) != 0) {}

  const char* Decode(const FrameHeader& header, SpriteFrame& frame) {
    frame = {header.width, header.height, {}};
    frame.pixels.resize(static_cast<std::size_t>(header.width) * static_cast<std::size_t>(header.height) * 4);
    // Only the first line is looked up; the others are read on from where the one before ended.
    // The offset needs no check here, since Holds guards the reads that follow.
    m_at = header.firstLine;
    std::uint8_t* target = frame.pixels.data();
    for (int y = 0; y < header.height; ++y, target += 4 * header.width) {
      if (const char* error = DecodeLine(target, header.width)) return error;
      if (!Holds(2)) return "Sprite is missing an end-of-line marker.";
      m_at += 2;
    }
    return Holds(2) ? nullptr : "Sprite is missing an end-of-image marker.";
  }

 private:
  bool Holds(int size) const { return m_at + static_cast<std::uint64_t>(size) <= m_bytes.size(); }

  const char* DecodeLine(std::uint8_t* target, int width) {
    for (int x = 0; x < width;) {
      if (!Holds(2)) return "Sprite run-length data is truncated.";
      // A run of 7 means three coloured pixels with 6 bytes of colours after it, and 6 means three
      // clear ones with nothing after it.
      const std::uint16_t run = Read16(m_bytes, m_at);
      const int count = run >> 1;
      m_at += 2;
      // Lines may be shared, so that a small file could hold endless work.
      if (count == 0 && ++m_emptyRuns > 2 * m_bytes.size()) return "Sprite run-length data is truncated.";
      // Checked before a colour is written, so a run can't spill into the next line or past the
      // end of the frame.
      if (x + count > width) return "Sprite run-length overflows a scanline.";
      if (run & 1) {
        if (!Holds(2 * count)) return "Sprite colour run is out of bounds.";
        for (int i = x; i < x + count; ++i, m_at += 2) {
          ExpandColour(Read16(m_bytes, m_at), m_is565, target + 4 * i);
          target[4 * i + 3] = 255;
        }
      }
      // A clear run only moves on, and its pixels keep the zeros from the resize in Decode.
      x += count;
    }
    return nullptr;
  }

  const Bytes& m_bytes;
  const bool m_is565;
  std::uint64_t m_at = 0;
  std::uint64_t m_emptyRuns = 0;
};

}  // namespace

// After a failure `frames` still holds those decoded before the bad one. `error` is written only
// on failure.
bool DecodeC16Sprite(const Bytes& bytes, std::vector<SpriteFrame>& frames, std::string& error) {
  frames.clear();
  std::vector<FrameHeader> headers;
  const char* failure = ReadHeaders(bytes, headers);
  if (!failure) {
    FrameDecoder decoder(bytes);
    for (const FrameHeader& header : headers) {
      SpriteFrame frame;
      failure = decoder.Decode(header, frame);
      if (failure) break;
      frames.push_back(std::move(frame));
    }
  }
  if (failure) error = failure;
  return !failure;
}

bool LoadC16Sprite(const std::string& path, std::vector<SpriteFrame>& frames, std::string& error) {
  Bytes bytes;
  return ReadPictureFile(path, "sprite file", bytes, error) && DecodeC16Sprite(bytes, frames, error);
}
