/*
 * Runs commands on the host's genome and moves them between the undo and redo lists only when they
 * have succeeded. Submit, Undo and Redo share Run, which turns an exception into an error report.
 * Commands that arrive meanwhile wait and are submitted in order once it is over.
 */
#include "undo/UndoManager.h"

#include <exception>

#include "model/core/Genome.h"
#include "undo/EditHost.h"

bool UndoManager::Run(Command& command, bool undo) {
  Genome* genome = m_host.GetGenome();
  if (!genome) return false;
  // Lowered on every way out. It stays up while the host is told, so a command submitted from
  // there waits too.
  const struct Executing {
    bool& flag;
    ~Executing() { flag = false; }
  } executing{m_executing = true};
  const bool modified = genome->modified;
  std::string error;
  try {
    // The batch closes with this block, before the host hears of the change or the modified flag
    // is put back.
    const GenomeBatch batch(*genome);
    undo ? command.Undo() : command.Execute();
    genome->MarkGenesChanged();
  } catch (const std::exception& exception) {
    error = exception.what();
    // An empty message would pass for success below.
    if (error.empty()) error = "The change could not be made.";
  }
  if (!error.empty()) {
    genome->modified = modified;
    m_host.ReportError(error);
    return false;
  }
  m_host.GenomeChanged();
  command.ShowResult(m_host, undo);
  return true;
}

bool UndoManager::Submit(std::unique_ptr<Command> command) {
  if (!command) return false;
  if (m_executing) {
    m_waiting.push_back(std::move(command));
    return true;
  }
  const bool done = Run(*command, false);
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

bool UndoManager::Step(Commands& from, Commands& to, bool undo) {
  if (from.empty() || m_executing) return false;
  const bool done = Run(*from.back(), undo);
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
