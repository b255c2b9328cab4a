#pragma once
#include <deque>
#include <memory>
#include <string>

#include "undo/Command.h"

class EditHost;

// The undo history of one window. Every change of a genome goes through Submit.
class UndoManager {
 public:
  static constexpr std::size_t kLimit = 200;

  explicit UndoManager(EditHost& host) : m_host(host) {}

  // Executes the command and keeps it. A command that arrives while another runs is kept and executed after
  // it. False when the command failed: the genome is then as before, the host has told the user why.
  bool Submit(std::unique_ptr<Command> command);
  // False when there is nothing to do, while another command runs, or when it failed: nothing has changed
  // then.
  bool Undo() { return Step(m_undo, m_redo, true); }
  bool Redo() { return Step(m_redo, m_undo, false); }
  void Clear();

  bool CanUndo() const { return !m_undo.empty(); }
  bool CanRedo() const { return !m_redo.empty(); }
  std::string GetUndoName() const { return m_undo.empty() ? std::string() : m_undo.back()->GetName(); }
  std::string GetRedoName() const { return m_redo.empty() ? std::string() : m_redo.back()->GetName(); }

 private:
  using Commands = std::deque<std::unique_ptr<Command>>;

  bool Step(Commands& from, Commands& to, bool undo);
  bool Run(Command& command, bool undo);
  void SubmitWaiting();

  EditHost& m_host;
  Commands m_undo;  // the last one is the next to undo
  Commands m_redo;
  Commands m_waiting;
  bool m_executing = false;
};
