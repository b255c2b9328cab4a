#pragma once
#include <string>
#include <utility>

#include "undo/Command.h"

// Several gene commands as one step.
class BatchGeneCommand final : public CompositeCommand {
 public:
  // Deleted genes are selected when they are back.
  enum class Kind { Edit, Delete };

  explicit BatchGeneCommand(std::string name, Kind kind = Kind::Edit)
      : CompositeCommand(std::move(name)), m_kind(kind) {}
  void ShowResult(EditHost& host, bool undone) override;

 private:
  Kind m_kind;
};
