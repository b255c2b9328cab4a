#pragma once
#include <cstdint>
#include <functional>

// The names that users keep are the same in all windows. These tell a window that it shows old ones.

// Grows whenever names of the game have changed: of chemicals, poses, variables or neurons. Any game number
// but 1 and 2 means Creatures 3. No two games ever have the same revision.
std::uint64_t GetNamesRevision(int game);

// For the stores of names, after a change. Not for names that nobody has seen yet.
void ReportChangedNames(int game);

// Hears of every such change until it is destroyed. That may be on any thread, and while the names are
// locked, so the function should only pass the news on.
class NameListener {
 public:
  explicit NameListener(std::function<void()> onChange);
  ~NameListener();
  NameListener(const NameListener&) = delete;
  NameListener& operator=(const NameListener&) = delete;

 private:
  friend void ReportChangedNames(int game);
  const std::function<void()> m_onChange;
};
