#pragma once
#include <string>

// While it lives, other running copies of the program that want the same lock wait: for whoever reads a file,
// changes a part of it and writes it back. It waits only for some seconds and never fails: a program that
// hangs or a file system without locks is no reason to refuse a save. Not to be taken twice for one folder.
class FolderLock {
 public:
  explicit FolderLock(const std::string& fileInFolder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

 private:
  int m_folder;
};
