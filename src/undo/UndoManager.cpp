#include "undo/UndoManager.h"

#include <exception>

#include "model/core/Genome.h"
#include "undo/EditHost.h"

bool UndoManager::Run(const std::function<void()>& step) {
  m_executing = true;
  Genome* genome = m_host.GetGenome();
  const bool modified = genome && genome->modified;
  std::string error;
  try {
    step();
  } catch (const std::exception& exception) {
    error = exception.what();
    if (error.empty()) error = "The change could not be made.";
    if (genome) genome->modified = modified;
  }
  m_executing = false;
  if (!error.empty()) m_host.ReportError(error);
  return error.empty();
}

bool UndoManager::Submit(std::unique_ptr<Command> command) {
  if (!command) return false;
  if (m_executing) {
    m_waiting.push_back(std::move(command));
    return true;
  }
  const bool done = Run([&] { command->Execute(); });
  if (done) {
    m_undo.push_back(std::move(command));
    m_redo.clear();
    while (m_undo.size() > kLimit) m_undo.pop_front();
  }
  SubmitWaiting();
  return done;
}

void UndoManager::SubmitWaiting() {
  while (!m_waiting.empty() && !m_executing) {
    auto command = std::move(m_waiting.front());
    m_waiting.pop_front();
    Submit(std::move(command));
  }
}

bool UndoManager::Step(Commands& from, Commands& to, void (Command::*step)()) {
  if (from.empty() || m_executing) return false;
  const bool done = Run([&] { (from.back().get()->*step)(); });
  if (done) {
    to.push_back(std::move(from.back()));
    from.pop_back();
  }
  SubmitWaiting();
  return done;
}

void UndoManager::Clear() {
  m_waiting.clear();
  m_undo.clear();
  m_redo.clear();
}
