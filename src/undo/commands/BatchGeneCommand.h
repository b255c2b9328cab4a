#pragma once
#include <cstddef>
#include <string>
#include <vector>

#include "undo/Command.h"

// Several gene commands as one step, with one refresh at its end.
class BatchGeneCommand final : public CompositeCommand {
 public:
  // What the list selects afterwards.
  enum class Kind { Edit, Delete };

  BatchGeneCommand(std::string name, EditHost& host, Kind kind = Kind::Edit)
      : CompositeCommand(std::move(name)), m_owner(host), m_kind(kind) {}
  void Execute() override;
  void Undo() override;

 private:
  template <typename Step>
  void Run(Step step, const std::vector<std::size_t>& selection);

  EditHost& m_owner;
  Kind m_kind;
};
