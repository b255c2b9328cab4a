/*
 * Reads and changes PRAY archives. ChunkWalker goes through a file in memory header by header, and
 * after each one the caller takes the data, skips it or stops. Single contents are extracted
 * straight from such a walk. A change instead loads the whole archive as a list of chunks, sets a
 * replacement on one or adds one, and writes everything again; chunks without a replacement go out
 * with their stored bytes, so they needn't be unpacked.
 */
#include "model/formats/PrayArchive.h"

#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <functional>
#include <new>
#include <optional>
#include <utility>

#include "model/formats/ContainerFile.h"
#include "utils/TextEncoding.h"

// "PRAY", then chunks up to the end of the file: 4 bytes type, 128 bytes name, three little-endian numbers
// (stored size, uncompressed size, flags), the data.

namespace {

constexpr std::string_view kMagic = "PRAY";
constexpr std::size_t kNameLength = kMaximumPrayNameLength + 1;
// 4 bytes of type, 128 of name and three numbers of 4 bytes: 4 + 128 + 12 = 144.
constexpr std::size_t kHeaderLength = 144;
constexpr std::uint32_t kCompressed = 1;
constexpr const char* kNoGene = "No GENE chunk found in .creature file";

// Both names are views into the file's buffer, so a header is valid only as long as that buffer.
// What must last longer has to be copied.
struct ChunkHeader {
  std::uint32_t type = 0;
  std::span<const std::uint8_t> rawName;
  std::string_view name;
  std::uint32_t compressedSize = 0;
  std::uint32_t uncompressedSize = 0;
  std::uint32_t flags = 0;
};

// Walks the chunks of an archive in memory.
class ChunkWalker {
 public:
  // End means that nothing is left, Incomplete that 1 to 143 bytes are, too few for a header.
  enum class Step { Header, End, Incomplete };

  // Takes the magic off; false with a message when it isn't there.
  bool Open(std::string& error, std::span<const std::uint8_t> file) {
    m_rest = file;
    if (file.size() < kMagic.size()) {
      error = "Failed to read PRAY file header";
      return false;
    }
    if (!StartsWith(file, kMagic)) {
      error = "Not a valid PRAY file (missing PRAY magic header)";
      return false;
    }
    m_rest = file.subspan(kMagic.size());
    return true;
  }

  // Moves past the header only. SkipData must follow before the next call, or the chunk's data
  // would be taken for a header.
  Step Next(ChunkHeader& header) {
    if (m_rest.empty()) return Step::End;
    if (m_rest.size() < kHeaderLength) return Step::Incomplete;
    header.type = ReadUInt32LE(m_rest, 0);
    header.rawName = m_rest.subspan(4, kNameLength);
    const std::string_view name(reinterpret_cast<const char*>(header.rawName.data()), kNameLength);
    // Without a zero byte, find returns npos and the name takes up the whole field.
    header.name = name.substr(0, name.find('\0'));
    header.compressedSize = ReadUInt32LE(m_rest, 132);
    header.uncompressedSize = ReadUInt32LE(m_rest, 136);
    header.flags = ReadUInt32LE(m_rest, 140);
    m_rest = m_rest.subspan(kHeaderLength);
    return Step::Header;
  }

  // The data of the chunk whose header was read last; nothing with a message when its sizes can't be true.
  std::optional<std::span<const std::uint8_t>> GetData(std::string& error, const ChunkHeader& header) const {
    // The check comes first because first() must not be asked for more than is left. The walk
    // stays where it is, so a caller that goes on still needs SkipData.
    if (!CheckPrayChunkSizes(header.compressedSize, header.uncompressedSize, header.flags, m_rest.size(),
                             error))
      return std::nullopt;
    return m_rest.first(header.compressedSize);
  }
  // A size beyond the end of the file ends the walk there.
  void SkipData(const ChunkHeader& header) {
    // With 50 bytes left and a stated size of 80, this moves 50 bytes and Next then returns End.
    m_rest = m_rest.subspan(std::min<std::size_t>(header.compressedSize, m_rest.size()));
  }

 private:
  // What hasn't been walked yet. After Next has returned Header, it begins with that chunk's data.
  std::span<const std::uint8_t> m_rest;
};

constexpr const char* kIncompleteHeader = "Failed to read chunk header (incomplete read)";

// The walker keeps views into `file`, so the caller owns both and must leave the buffer unchanged
// while it walks.
bool ReadArchive(std::string& error, const std::string& path, Bytes& file, ChunkWalker& walker,
                 const char* openMessage = "Failed to open file: ") {
  error.clear();
  return ReadContainerFile(error, path, file, openMessage, "Failed to read PRAY file header") &&
         walker.Open(error, file);
}

std::string MissingFileMessage(const std::string& name) {
  return "No FILE chunk named '" + ToReadableText(name) + "' found in .agents file";
}

// The contents of the first chunk that is wanted.
bool ExtractChunk(std::string& error, const std::string& path, Bytes& contents,
                  const std::string& missingMessage,
                  const std::function<bool(const ChunkHeader&)>& isWanted) {
  contents.clear();
  Bytes file;
  ChunkWalker walker;
  if (!ReadArchive(error, path, file, walker)) return false;
  ChunkHeader header;
  for (;;) {
    const ChunkWalker::Step step = walker.Next(header);
    if (step != ChunkWalker::Step::Header) {
      // Only a walk that used up the file shows that the chunk is missing; leftover bytes are
      // reported as a broken header.
      error = step == ChunkWalker::Step::End ? missingMessage : kIncompleteHeader;
      return false;
    }
    // Stops before SkipData, since GetData needs the walk to stand at this chunk's data.
    if (isWanted(header)) break;
    walker.SkipData(header);
  }
  const auto data = walker.GetData(error, header);
  if (!data) return false;
  if (header.flags & kCompressed) return InflatePrayChunk(error, *data, header.uncompressedSize, contents);
  contents.assign(data->begin(), data->end());
  return true;
}

bool IsFileNamed(const ChunkHeader& header, std::string_view name) {
  return header.type == kPrayFile && header.name == name;
}

// A chunk that wasn't replaced keeps its stored bytes and sizes. A replacement is packed only when
// the chunk's flags say so, because readers go by the same flag.
bool AppendChunk(std::string& error, const PrayChunk& chunk, Bytes& file) {
  Bytes compressed;
  std::span<const std::uint8_t> data = chunk.data;
  std::size_t uncompressedSize = chunk.uncompressedSize;
  if (chunk.replaced) {
    data = chunk.replacement;
    uncompressedSize = data.size();
    if (chunk.flags & kCompressed) {
      // The buffer gets the largest size that packing could need; compress then sets `length` to
      // what it used, and only that much is written.
      uLongf length = compressBound(data.size());
      compressed.resize(length);
      const int code = compress(compressed.data(), &length, data.data(), data.size());
      if (code != Z_OK) {
        error = "zlib compression failed with error code: " + std::to_string(code);
        return false;
      }
      data = std::span(compressed).first(length);
    }
  }
  AppendUInt32LE(file, chunk.type);
  file.insert(file.end(), chunk.rawName.begin(), chunk.rawName.end());
  AppendUInt32LE(file, data.size());
  AppendUInt32LE(file, uncompressedSize);
  AppendUInt32LE(file, chunk.flags);
  AppendBytes(file, data);
  return true;
}

constexpr const char* kNoMemory = "Not enough memory for this file";

}  // namespace

// Checks whether the stated sizes are possible, before memory is set aside for them. It doesn't
// show that the data can be unpacked.
bool CheckPrayChunkSizes(std::uint32_t compressedSize, std::uint32_t uncompressedSize, std::uint32_t flags,
                         std::uint64_t remaining, std::string& error) {
  constexpr std::uint64_t kBestCompression = 1032;  // zlib packs no more bytes into one
  if (remaining < compressedSize) {
    error = "Chunk data runs past the end of the file";
  } else if (flags & kCompressed) {
    // Ten stored bytes can give 10,320 at most, so a stated size of 20,000 is refused. The product
    // is computed in 64 bits and can't overflow.
    if (compressedSize * kBestCompression >= uncompressedSize) return true;
    error = "Compressed chunk needs more data than it can hold";
  } else {
    if (compressedSize == uncompressedSize) return true;
    error = "Uncompressed chunk's sizes don't match";
  }
  return false;
}

// Succeeds only when the stream ends, checksum included, and gives exactly expectedSize bytes.
// When unpacking fails midway, `bytes` keeps what came out until then.
bool InflatePrayChunk(std::string& error, std::span<const std::uint8_t> compressed,
                      std::uint32_t expectedSize, Bytes& bytes) {
  bytes.clear();
  if (expectedSize > kMaximumFileSize) {
    error = TooLargeMessage("Uncompressed size", expectedSize);
    return false;
  }
  z_stream stream{};
  // If this fails, `code` keeps both inflate steps from running and leads to the error message
  // below.
  int code = inflateInit(&stream);
  stream.next_in = const_cast<Bytef*>(compressed.data());
  stream.avail_in = static_cast<uInt>(compressed.size());
  // The buffer grows with what really comes out, since the stated size may lie. An empty chunk needs a byte
  // too, else zlib can't be asked whether anything comes.
  const std::size_t capacity = std::max<std::size_t>(expectedSize, 1);
  std::size_t size = 0;
  try {
    while (code == Z_OK && size < capacity) {
      // For a stated size of 200,000 the buffer grows from 65,536 to 131,072 and then to 200,000.
      // next_out is set anew each time because resize may move the buffer.
      bytes.resize(std::min(capacity, std::max<std::size_t>(65'536, 2 * size)));
      stream.next_out = bytes.data() + size;
      stream.avail_out = static_cast<uInt>(bytes.size() - size);
      code = inflate(&stream, Z_NO_FLUSH);
      size = bytes.size() - stream.avail_out;
    }
    // All came, but the checksum behind it may still be unread.
    std::uint8_t nothing = 0;
    // There is no room for output here, so a stream with more data than stated can't end. zlib
    // refuses a null next_out, hence the address of a dummy byte.
    if (code == Z_OK) {
      stream.next_out = &nothing;
      stream.avail_out = 0;
      code = inflate(&stream, Z_NO_FLUSH);
    }
  } catch (const std::bad_alloc&) {
    code = Z_MEM_ERROR;
  }
  // A failed allocation is caught above and also gets here, so that zlib's own memory is released.
  inflateEnd(&stream);
  bytes.resize(std::min<std::size_t>(size, expectedSize));
  // Input that stops early leaves room in the buffer and is reported as a data error. A full
  // buffer with more to come gives a buffer error, also where the last call returned Z_OK.
  if (code != Z_STREAM_END) {
    // The codes of zlib's own one-call function.
    if (code == Z_NEED_DICT || (code == Z_BUF_ERROR && size < capacity)) code = Z_DATA_ERROR;
    error = "zlib decompression failed with error code: " + std::to_string(code == Z_OK ? Z_BUF_ERROR : code);
    return false;
  }
  // `size` is the count before the cut. An empty chunk whose stream yields one byte fails here
  // with 0 expected and 1 received.
  if (size != expectedSize) {
    error = "Decompressed size mismatch (expected " + std::to_string(expectedSize) + " bytes, got " +
            std::to_string(size) + " bytes)";
    return false;
  }
  return true;
}

// On failure `chunks` may hold those read so far, so it must not be written back. The functions
// below that replace contents return at once in that case.
bool ReadPrayFile(std::string& error, const std::string& path, std::vector<PrayChunk>& chunks) try {
  chunks.clear();
  Bytes file;
  ChunkWalker walker;
  if (!ReadArchive(error, path, file, walker, "Failed to open file for reading: ")) return false;
  ChunkHeader header;
  ChunkWalker::Step step;
  while ((step = walker.Next(header)) == ChunkWalker::Step::Header) {
    const auto data = walker.GetData(error, header);
    if (!data) {
      error += ": " + ToReadableText(header.name);
      return false;
    }
    PrayChunk& chunk = chunks.emplace_back();
    chunk.type = header.type;
    // The whole field is kept, with whatever stands behind the terminating zero, so that writing
    // gives the same bytes again.
    std::copy(header.rawName.begin(), header.rawName.end(), chunk.rawName.begin());
    chunk.name = header.name;
    chunk.uncompressedSize = header.uncompressedSize;
    chunk.flags = header.flags;
    chunk.data.assign(data->begin(), data->end());
    walker.SkipData(header);
  }
  if (step == ChunkWalker::Step::Incomplete) error = kIncompleteHeader;
  return step == ChunkWalker::Step::End;
} catch (const std::bad_alloc&) {
  error = kNoMemory;
  return false;
}

// The archive is put together in memory first, so a chunk that can't be packed stops this before
// the file is touched.
bool WritePrayFile(std::string& error, const std::string& path, const std::vector<PrayChunk>& chunks,
                   const WriteMessages& messages) try {
  Bytes file(kMagic.begin(), kMagic.end());
  for (const PrayChunk& chunk : chunks)
    if (!AppendChunk(error, chunk, file)) return false;
  return WriteFileAtomically(path, file, error, messages);
} catch (const std::bad_alloc&) {
  error = kNoMemory;
  return false;
}

PrayChunk MakePrayFileChunk(const std::string& name, Bytes contents) {
  PrayChunk chunk;
  chunk.type = kPrayFile;
  // Leaves the last byte of the field for the terminating zero. chunk.name keeps the full name, so
  // the caller has to rule out longer ones.
  std::copy_n(name.begin(), std::min(name.size(), kNameLength - 1), chunk.rawName.begin());
  chunk.name = name;
  chunk.flags = kCompressed;
  ReplacePrayContents(chunk, std::move(contents));
  return chunk;
}

// Returns the first match. The pointer leads into the vector and is no longer valid once that has
// to grow.
PrayChunk* FindPrayChunk(std::vector<PrayChunk>& chunks, std::uint32_t type, std::string_view name) {
  for (PrayChunk& chunk : chunks)
    if (chunk.type == type && chunk.name == name) return &chunk;
  return nullptr;
}

PrayChunk* FindPrayFileChunk(std::string& error, std::vector<PrayChunk>& chunks, const std::string& name) {
  PrayChunk* chunk = FindPrayChunk(chunks, kPrayFile, name);
  if (!chunk) error = MissingFileMessage(name);
  return chunk;
}

// The first GENE chunk counts, whatever its name.
PrayChunk* FindPrayGenomeChunk(std::string& error, std::vector<PrayChunk>& chunks) {
  for (PrayChunk& chunk : chunks)
    if (chunk.type == kPrayGene) return &chunk;
  error = kNoGene;
  return nullptr;
}

bool ReadPrayContents(std::string& error, const PrayChunk& chunk, Bytes& bytes) {
  if (chunk.flags & kCompressed) return InflatePrayChunk(error, chunk.data, chunk.uncompressedSize, bytes);
  bytes = chunk.data;
  return true;
}

// Packing waits until AppendChunk, which also takes the new sizes from the replacement. The flags
// stay, so contents that were stored compressed will be again.
void ReplacePrayContents(PrayChunk& chunk, Bytes contents) {
  chunk.replacement = std::move(contents);
  chunk.replaced = true;
}

bool ExtractPrayFileChunk(std::string& error, const std::string& path, const std::string& name,
                          Bytes& bytes) {
  return ExtractChunk(error, path, bytes, MissingFileMessage(name),
                      [&](const ChunkHeader& header) { return IsFileNamed(header, name); });
}

bool ExtractPrayGenome(std::string& error, const std::string& path, Bytes& genome) {
  return ExtractChunk(error, path, genome, kNoGene,
                      [](const ChunkHeader& header) { return header.type == kPrayGene; });
}

// The names are copied because the buffer ends with this function. With a broken header at the end
// the result is false, but the names found before it stay in the list.
bool ListPrayGenomeFiles(std::string& error, const std::string& path, std::vector<std::string>& names) {
  names.clear();
  Bytes file;
  ChunkWalker walker;
  if (!ReadArchive(error, path, file, walker)) return false;
  ChunkHeader header;
  ChunkWalker::Step step;
  while ((step = walker.Next(header)) == ChunkWalker::Step::Header) {
    if (header.type == kPrayFile && header.name.ends_with(".gen")) names.emplace_back(header.name);
    walker.SkipData(header);
  }
  if (step == ChunkWalker::Step::Incomplete) error = kIncompleteHeader;
  return step == ChunkWalker::Step::End;
}

bool ReplacePrayGenome(std::string& error, const std::string& path, Bytes genome) {
  std::vector<PrayChunk> chunks;
  if (!ReadPrayFile(error, path, chunks)) return false;
  PrayChunk* chunk = FindPrayGenomeChunk(error, chunks);
  if (!chunk) return false;
  ReplacePrayContents(*chunk, std::move(genome));
  return WritePrayFile(error, path, chunks);
}

bool ReplacePrayFileChunk(std::string& error, const std::string& path, const std::string& name,
                          Bytes contents, bool addWhenMissing) {
  std::vector<PrayChunk> chunks;
  if (!ReadPrayFile(error, path, chunks)) return false;
  // The pointer is used up before anything is added, since push_back in the other branch may move
  // the chunks.
  if (PrayChunk* chunk = FindPrayFileChunk(error, chunks, name)) {
    ReplacePrayContents(*chunk, std::move(contents));
  } else if (addWhenMissing) {
    if (name.size() > kMaximumPrayNameLength) {  // cut, it could not be found again
      error = "The name is too long for an archive: " + ToReadableText(name);
      return false;
    }
    chunks.push_back(MakePrayFileChunk(name, std::move(contents)));
  } else {
    return false;
  }
  return WritePrayFile(error, path, chunks);
}

// For "norn.gen" this looks for "norn.gno". An empty result with an empty `error` means that there
// is no such chunk or that the genome's name has another ending; an incomplete header just ends
// the search.
std::string FindCaptionChunkName(const std::string& path, const std::string& genomeName, std::string& error) {
  error.clear();
  if (!genomeName.ends_with(".gen")) return {};
  const std::string wanted = genomeName.substr(0, genomeName.size() - 4) + ".gno";
  Bytes file;
  ChunkWalker walker;
  if (!ReadArchive(error, path, file, walker)) return {};
  ChunkHeader header;
  while (walker.Next(header) == ChunkWalker::Step::Header) {
    if (IsFileNamed(header, wanted)) return wanted;
    walker.SkipData(header);
  }
  return {};
}

// Captions are optional here: whatever goes wrong, the result is an empty string and the message
// is dropped. The archive is read twice, once to find the name and once for the contents.
std::string ExtractCaptionFileFromPray(const std::string& path, const std::string& genomeName,
                                       const std::string& basePath) {
  std::string error;
  Bytes captions;
  const std::string name = FindCaptionChunkName(path, genomeName, error);
  if (name.empty() || !ExtractPrayFileChunk(error, path, name, captions)) return {};
  const std::string target = basePath + ".gno";
  return WriteFileAtomicallyQuiet(target, captions) ? target : std::string();
}
