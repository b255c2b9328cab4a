#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "model/core/TargetGame.h"
#include "model/formats/GenomeFile.h"
#include "utils/SafeFile.h"

// Copies of unsaved work. Each is a genome file ("Pallastro_norn_08dbb1a9136f2ae5.gen.autosave") in the
// recovery folder, with two files beside it: ".meta" tells whose genome it is, when it was copied and what it
// is based on. ".captions.DIGEST.gno" has the captions and notes that belong to the genome of that digest:
// both change in one moment, when the genome file is replaced.

// Where the copy of a genome goes, if nobody else uses that name.
std::string AutosavePathForFile(const GenomeSource& source);
std::string AutosavePathForUntitled(int windowNumber);

// What lay at the genome's place when the work on it began. The place may hold somebody else's work by now.
struct WorkBase {
  std::string genomeDigest;  // empty when there was no genome, or nobody knows
  std::string captionPath;   // where the captions were read from
  std::string captionDigest;
};

struct AutosaveContent {
  GenomeSource source;
  Bytes genome;
  // None when those in the genome's file stay; empty when they could not be written: the older ones stay.
  std::optional<Bytes> captions;
  WorkBase base;
  TargetGame targetGame = TargetGame::C3DockingStation;
};

// The right to one autosave. While it lives, no other window and no other running copy of the program offers,
// overwrites or deletes those files. They stay when it ends, also when the program is killed.
class AutosaveSlot {
 public:
  // Null when somebody else has it.
  static std::unique_ptr<AutosaveSlot> TryTake(const std::string& autosavePath);
  // The path, or one like it, that has no files yet: those of a dead program must be offered first. Null when
  // there is no place to write to.
  static std::unique_ptr<AutosaveSlot> TakeFree(const std::string& autosavePath);
  ~AutosaveSlot();
  AutosaveSlot(const AutosaveSlot&) = delete;
  AutosaveSlot& operator=(const AutosaveSlot&) = delete;

  const std::string& GetPath() const { return m_path; }
  bool IsInRecoveryFolder() const;  // the only folder to write new copies to

  bool HasGenome() const;
  bool Write(const AutosaveContent& content) const;
  void DeleteFiles() const;
  // For a genome that can't be read: keeps its files under other names, which nobody is asked about. Gives
  // the genome's new path.
  std::string PutAside() const;

 private:
  AutosaveSlot(std::string path, std::string lockPath, int lockFile)
      : m_path(std::move(path)), m_lockPath(std::move(lockPath)), m_lockFile(lockFile) {}

  std::string m_path;
  std::string m_lockPath;
  int m_lockFile;
};

// An autosave that may be left from a program that died.
struct RecoverableWork {
  std::string autosavePath;
  std::string captionPath;  // empty when there are no captions
  GenomeSource source;
  std::string time;  // of the copy, as text
  WorkBase base;
  TargetGame targetGame = TargetGame::C3DockingStation;
  std::filesystem::file_time_type writtenAt{};
};

// All autosaves, the newest first, and those in use by living windows too: TryTake tells them apart. Earlier
// releases kept theirs in the temporary folder; there only files count that nobody else can have written.
std::vector<RecoverableWork> FindRecoverableWork();
// Whether the work belongs to this source. For an archive or egg without a genome name any of its genomes
// will do.
bool BelongsTo(const RecoverableWork& work, const GenomeSource& source);

// Whether two paths mean the same file.
bool IsSamePath(const std::string& a, const std::string& b);
