/*
 * Keeps one revision number per game and the registered listeners behind a single mutex, which
 * stays locked while ReportChangedNames calls the listeners; their functions must therefore not
 * ask for a revision or create or destroy a listener.
 */
#include "model/vocabulary/NameListener.h"

#include <array>
#include <mutex>
#include <utility>
#include <vector>

namespace {

struct State {
  std::mutex mutex;
  std::array<std::uint64_t, 3> revisions = {1, 2, 3};
  std::uint64_t lastRevision = 3;
  std::vector<const NameListener*> listeners;

  std::uint64_t& RevisionOf(int game) { return revisions[game == 1 || game == 2 ? game - 1 : 2]; }
};

State& GetState() {
  static State state;
  return state;
}

}  // namespace

std::uint64_t GetNamesRevision(int game) {
  const std::lock_guard lock(GetState().mutex);
  return GetState().RevisionOf(game);
}

void ReportChangedNames(int game) {
  const std::lock_guard lock(GetState().mutex);
  // One counter serves all games, so after the start values 1, 2 and 3 the first change gives its
  // game 4.
  GetState().RevisionOf(game) = ++GetState().lastRevision;
  for (const NameListener* listener : GetState().listeners) listener->m_onChange();
}

NameListener::NameListener(std::function<void()> onChange) : m_onChange(std::move(onChange)) {
  const std::lock_guard lock(GetState().mutex);
  GetState().listeners.push_back(this);
}

NameListener::~NameListener() {
  // Waits for a report that is running, so no call comes after the destruction.
  const std::lock_guard lock(GetState().mutex);
  std::erase(GetState().listeners, this);
}
