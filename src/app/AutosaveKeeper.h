#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "model/formats/AutosaveFiles.h"

class Genome;

// Keeps a copy of one window's unsaved work on the disk. Everything is called from one thread; a thread of
// its own writes, so that no edit waits for the disk.
class AutosaveKeeper {
 public:
  // `report` hears after every copy whether it was written, on the writing thread.
  AutosaveKeeper(int windowNumber, std::function<void(bool written)> report)
      : m_windowNumber(windowNumber), m_report(std::move(report)) {}
  ~AutosaveKeeper() { Release(); }
  AutosaveKeeper(const AutosaveKeeper&) = delete;
  AutosaveKeeper& operator=(const AutosaveKeeper&) = delete;

  // Takes a snapshot now and writes it soon. When several come quickly only the last one is written. A genome
  // whose genes are all gone leaves the last copy as it is. `digest` is that of the source's genome when the
  // work on it began; without `ownCaptions` those in the genome's file stay the ones to go back to.
  void Save(const Genome& genome, const GenomeSource& source, const std::string& digest = {},
            bool ownCaptions = true);
  // Until the last copy is on the disk.
  void Wait();

  // Makes the copy that recovered work was read from this window's own.
  void Adopt(std::unique_ptr<AutosaveSlot> slot, const GenomeSource& source);

  // The work is saved or no longer wanted: its copy goes.
  void Discard();
  // Finishes writing and leaves the copy for the next start.
  void Release();

 private:
  struct Job {
    std::shared_ptr<AutosaveSlot> slot;
    std::shared_ptr<AutosaveSlot> outdated;  // goes when the new copy is on the disk
    AutosaveContent content;
  };
  void Write();

  const int m_windowNumber;
  const std::function<void(bool written)> m_report;
  std::shared_ptr<AutosaveSlot> m_slot;
  std::shared_ptr<AutosaveSlot> m_outdated;
  GenomeSource m_source;  // whose copy is in the slot

  std::thread m_thread;
  std::mutex m_mutex;  // guards the two below
  std::optional<Job> m_job;
  bool m_writing = false;
};
