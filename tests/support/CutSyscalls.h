#pragma once
#include <dlfcn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <functional>

// Kills a piece of work between any two steps that it does on the disk. To be included by one source of a
// test program only: it takes the place of the C library's functions.

inline int g_stepsLeft = -1;  // endless

inline void CountStep() {
  if (g_stepsLeft == 0) ::_exit(9);
  if (g_stepsLeft > 0) --g_stepsLeft;
}

extern "C" int rename(const char* from, const char* to) noexcept {
  static const auto real = reinterpret_cast<int (*)(const char*, const char*)>(::dlsym(RTLD_NEXT, "rename"));
  CountStep();
  return real(from, to);
}
extern "C" int unlink(const char* path) noexcept {
  static const auto real = reinterpret_cast<int (*)(const char*)>(::dlsym(RTLD_NEXT, "unlink"));
  CountStep();
  return real(path);
}
extern "C" int fsync(int file) {
  static const auto real = reinterpret_cast<int (*)(int)>(::dlsym(RTLD_NEXT, "fsync"));
  CountStep();
  return real(file);
}

// Runs the work again and again in a process of its own that dies one step later each time. Gives the number
// of steps that it takes.
inline int CutAtEveryStep(const std::function<void()>& prepare, const std::function<void()>& work,
                          const std::function<void(int step)>& check) {
  for (int step = 0;; ++step) {
    prepare();
    const pid_t child = ::fork();
    if (child == 0) {
      g_stepsLeft = step;
      work();
      ::_exit(0);
    }
    int status = 0;
    ::waitpid(child, &status, 0);
    check(step);
    if (WIFEXITED(status) && WEXITSTATUS(status) == 0) return step;
    if (!WIFEXITED(status) || WEXITSTATUS(status) != 9) return -1;  // it failed by itself
  }
}
