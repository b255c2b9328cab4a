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

bool UndoManager::Undo() {
  if (m_undo.empty() || m_executing) return false;
  const bool done = Run([&] { m_undo.back()->Undo(); });
  if (done) {
    m_redo.push_back(std::move(m_undo.back()));
    m_undo.pop_back();
  }
  SubmitWaiting();
  return done;
}

bool UndoManager::Redo() {
  if (m_redo.empty() || m_executing) return false;
  const bool done = Run([&] { m_redo.back()->Execute(); });
  if (done) {
    m_undo.push_back(std::move(m_redo.back()));
    m_redo.pop_back();
  }
  SubmitWaiting();
  return done;
}

void UndoManager::Clear() {
  m_waiting.clear();
  m_undo.clear();
  m_redo.clear();
}
