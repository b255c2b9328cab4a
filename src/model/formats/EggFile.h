#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "utils/SafeFile.h"

// An egg of Creatures 1 or 2: a mother genome and perhaps a father genome.
class EggFile {
 public:
  std::string error;  // why the last operation failed
  std::uint32_t sex = 0;
  std::uint32_t hatcheryImage = 0;
  std::string motherMoniker;  // four bytes as stored
  std::string fatherMoniker;
  std::string description;  // as stored
  bool hasFather = false;
  std::uint64_t motherOffset = 0;
  std::uint64_t motherLength = 0;
  std::uint64_t fatherOffset = 0;
  std::uint64_t fatherLength = 0;

  bool Parse(std::span<const std::uint8_t> bytes);

  // "Mother (abcd)" and "Father (efgh)". ReadGenome takes these labels.
  bool ListGenomes(const std::string& path, std::vector<std::string>& labels);
  bool ReadMotherGenome(const std::string& path, Bytes& genome);
  bool ReadFatherGenome(const std::string& path, Bytes& genome);
  bool ReadGenome(const std::string& path, const std::string& label, Bytes& genome);

 private:
  bool ReadAndParse(const std::string& path, Bytes& bytes);
};

bool IsFatherLabel(const std::string& label);

// Any file that must not be empty, with messages that name it.
bool ReadWholeFile(const std::string& path, Bytes& bytes, std::string& error);
