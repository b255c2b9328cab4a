#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

class EditHost;
class Genome;

// One change of the genome that can be taken back exactly. Execute and Undo alternate, Execute first; either
// throws std::runtime_error after it has put everything back as it was. They change the genome and its texts,
// and nothing else: the undo manager opens a batch around them and tells everybody afterwards.
class Command {
 public:
  virtual ~Command() = default;
  virtual void Execute() = 0;
  virtual void Undo() = 0;
  virtual std::string GetName() const = 0;  // shown behind "Undo " and "Redo "
  // Afterwards: selects the genes that the user wants to see. Not called for parts of another command.
  virtual void ShowResult(EditHost&, bool /*undone*/) {}
};

// Base of the commands on genes.
class GeneCommand : public Command {
 public:
  EditHost& owner;

 protected:
  explicit GeneCommand(EditHost& host) : owner(host) {}
  Genome& GetGenome() const;  // there is one while a command runs
};

// Several commands as one step. A child that fails takes the children before it back.
class CompositeCommand : public Command {
 public:
  explicit CompositeCommand(std::string name) : m_name(std::move(name)) {}
  void Add(std::unique_ptr<Command> child);
  const std::vector<std::unique_ptr<Command>>& GetChildren() const { return m_children; }
  void Execute() override;
  void Undo() override;
  std::string GetName() const override { return m_name; }

 private:
  std::vector<std::unique_ptr<Command>> m_children;
  std::string m_name;
};
