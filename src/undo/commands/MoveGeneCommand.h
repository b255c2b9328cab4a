#pragma once
#include <vector>

#include "undo/Command.h"

// Puts genes elsewhere. A leading genus gene stays first.
class MoveGeneCommand final : public GeneCommand {
 public:
  // As one block before the gene that stands at `target` before the move.
  static std::unique_ptr<MoveGeneCommand> ToPosition(EditHost& host, const std::vector<std::size_t>& genes,
                                                     std::size_t target, bool scrollToMoved);
  // Each by the same number of places, as far as they all can go.
  static std::unique_ptr<MoveGeneCommand> ByOffset(EditHost& host, const std::vector<std::size_t>& genes,
                                                   int offset);

  void Execute() override;
  void Undo() override;
  void ShowResult(EditHost& host, bool undone) override;
  std::string GetName() const override;

 private:
  MoveGeneCommand(EditHost& host, std::vector<std::size_t> sources, std::vector<std::size_t> order,
                  bool scroll);

  std::vector<std::size_t> m_sources;
  std::vector<std::size_t> m_order;    // place i gets the gene that stood at m_order[i]
  std::vector<std::size_t> m_results;  // where the genes stand after the move, in the order of m_sources
  std::string m_name;
  bool m_scrollToMoved;
};
