/*
 * Runs the children of a composite command in order and undoes them in reverse. After a failure
 * the finished ones are reversed and the exception goes on to the caller.
 */
#include "undo/Command.h"

#include "undo/EditHost.h"

Genome& GeneCommand::GetGenome() const {
  return *owner.GetGenome();
}

void CompositeCommand::Add(std::unique_ptr<Command> child) {
  if (child) m_children.push_back(std::move(child));
}

void CompositeCommand::Execute() {
  std::size_t done = 0;
  try {
    for (; done < m_children.size(); ++done) m_children[done]->Execute();
  } catch (...) {
    while (done > 0) m_children[--done]->Undo();
    throw;
  }
}

void CompositeCommand::Undo() {
  std::size_t left = m_children.size();
  try {
    for (; left > 0; --left) m_children[left - 1]->Undo();
  } catch (...) {
    // `left` still counts the child that failed, so it is also the index of the first one already
    // undone.
    for (; left < m_children.size(); ++left) m_children[left]->Execute();
    throw;
  }
}
