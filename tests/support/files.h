#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <span>
#include <string>
#include <vector>

// A folder of the test's own, gone with it.
class TempFolder {
 public:
  TempFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "orvane-test-XXXXXX").string();
    m_path = ::mkdtemp(name.data());
  }
  ~TempFolder() { std::filesystem::remove_all(m_path); }
  TempFolder(const TempFolder&) = delete;
  TempFolder& operator=(const TempFolder&) = delete;

  std::string operator/(const std::string& name) const { return (m_path / name).string(); }
  std::size_t CountEntries() const {
    return static_cast<std::size_t>(std::distance(std::filesystem::directory_iterator(m_path), {}));
  }

 private:
  std::filesystem::path m_path;
};

// Plain reading and writing, so that tests don't lean on the code they test.
inline std::vector<std::uint8_t> ReadBytes(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  EXPECT_TRUE(file) << path;
  return {std::istreambuf_iterator<char>(file), {}};
}
inline void WriteBytes(const std::string& path, std::span<const std::uint8_t> bytes) {
  std::ofstream(path, std::ios::binary)
      .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
}
inline std::vector<std::uint8_t> ToBytes(std::string_view text) {
  return {text.begin(), text.end()};
}
inline std::string SamplePath(const std::string& name) {
  return std::string(ORVANE_SAMPLES "/") + name;
}

// Feeds a reader all beginnings of a valid file, and the file with each byte changed in several ways; of
// large files every `step`-th.
template <typename Reader>
void FeedDamaged(const std::vector<std::uint8_t>& valid, Reader read, std::size_t step = 1) {
  for (std::size_t length = 0; length <= valid.size(); length += step) {
    // An allocation of exactly this size, so that the address sanitizer sees every step past the end.
    const std::vector<std::uint8_t> cut(valid.begin(), valid.begin() + static_cast<std::ptrdiff_t>(length));
    read(cut);
  }
  std::vector<std::uint8_t> damaged = valid;
  for (std::size_t position = 0; position < damaged.size(); position += step) {
    std::uint8_t& byte = damaged[position];
    const std::uint8_t original = byte;
    for (const int value : {0, 1, 0x7F, 0x80, 0xFF, original ^ 1, original + 1, original - 1}) {
      byte = static_cast<std::uint8_t>(value);
      read(damaged);
    }
    byte = original;
  }
}
