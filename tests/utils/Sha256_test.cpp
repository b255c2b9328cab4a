/*
 * Hashes runs of the letter 'a' from memory and from a file, and expects both to give the same
 * fixed hex digest.
 */
#include "utils/Sha256.h"

#include "support/files.h"

TEST(Sha256, DigestsOfMemoryAndOfFiles) {
  const struct {
    // Padding adds at least 9 bytes, so 55 still fits one 64-byte block while 56 spills into a
    // second.
    std::size_t length;
    const char* digest;
  } cases[] = {
      {0, "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855"},
      {55, "9f4390f8d30c2dd92ec9f095b65e2b9ae9b0a925a5258e241c9f1e910f734318"},
      {56, "b35439a4ac6f0948b6d6f9e3c6af0f5f590ce20f1bde7090ef7970686ec6738a"},
      {63, "7d3e74a05d7db15bce4ad9ec0658ea98e3f06eeecf16b4c6fff2da457ddc2f34"},
      {64, "ffe054fe7ae0cb6dc65c3af9b61d5209f439851db43d0ba5997337df154668eb"},
      {65, "635361c48bb9eab14198e76ea8ab7f1a41685d6ad62aa9146d301d4f17eb0ae0"},
      {8192, "dd4e6730520932767ec0a9e33fe19c4ce24399d6eba4ff62f13013c9ed30ef87"},
      {8193, "9c10c48d1f1d6618db88fde2c25409181c9201ed34ec6815d62bcf57c10d177b"},
  };
  const TempFolder folder;
  for (const auto& c : cases) {
    const std::string text(c.length, 'a');
    EXPECT_EQ(ComputeSha256Hex(text.data(), text.size()), c.digest) << c.length;
    WriteBytes(folder / "file", ToBytes(text));
    EXPECT_EQ(ComputeFileSha256Hex(folder / "file"), c.digest) << c.length;
  }
  // Failure gives an empty string, which differs from the digest of an empty file in the first
  // case.
  EXPECT_EQ(ComputeFileSha256Hex(folder / "missing"), "");
  EXPECT_EQ(ComputeFileSha256Hex(folder / ""), "");
}
