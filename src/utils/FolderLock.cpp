/*
 * Holds an exclusive flock on the folder of a file, polling for it until a deadline.
 */
#include "utils/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <filesystem>
#include <thread>

#include "utils/SafeFile.h"

FolderLock::FolderLock(const std::string& fileInFolder) {
  using namespace std::chrono_literals;
  const auto end = std::chrono::steady_clock::now() + 5s;
  // Files are replaced when they are written; their folder stays.
  const std::filesystem::path folder = std::filesystem::path(FollowLinks(fileInFolder)).parent_path();
  m_folder = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // Only a lock held elsewhere or a signal is worth another try; another error, or the deadline,
  // ends the loop without the lock.
  while (m_folder >= 0 && ::flock(m_folder, LOCK_EX | LOCK_NB) != 0 &&
         (errno == EWOULDBLOCK || errno == EINTR) && std::chrono::steady_clock::now() < end)
    std::this_thread::sleep_for(5ms);
}

FolderLock::~FolderLock() {
  // Closing the descriptor gives the lock back.
  if (m_folder >= 0) ::close(m_folder);
}
