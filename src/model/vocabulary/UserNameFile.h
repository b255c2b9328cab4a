#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "utils/SafeFile.h"

// The files in which users keep names, such as "chemicals.txt". Several running copies of the program may
// edit them, so a file is never simply written: what was changed here joins what it holds by then.

// The user's file, else the one that was installed.
ReadStage ReadNameFile(int game, std::string_view fileName, Bytes& bytes);

struct MergedNameFile {
  std::optional<Bytes> bytes;  // nothing when the names can't be stored
  bool understoodAll = true;   // else what was there before is kept in a ".bak" file
};

// Gives `merge` what the user's file holds now, or null when there is none, and writes its result. False when
// nothing was written: also when the file is there but can't be read.
bool UpdateNameFile(int game, std::string_view fileName,
                    const std::function<MergedNameFile(const Bytes* present)>& merge);
