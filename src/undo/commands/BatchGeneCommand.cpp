#include "undo/commands/BatchGeneCommand.h"

#include <algorithm>
#include <vector>

#include "model/core/Genome.h"
#include "undo/EditHost.h"
#include "undo/commands/DeleteGeneCommand.h"

void BatchGeneCommand::Execute() {
  Genome* genome = m_owner.GetGenome();
  if (!genome) return;
  EditBatch window(m_owner);
  {
    GenomeBatch batch(*genome);
    CompositeCommand::Execute();
  }
  m_owner.GenomeChanged();
  if (m_kind == Kind::Delete) m_owner.SelectGenes({}, EditHost::Scroll::Keep);
}

void BatchGeneCommand::Undo() {
  Genome* genome = m_owner.GetGenome();
  if (!genome) return;
  EditBatch window(m_owner);
  {
    GenomeBatch batch(*genome);
    CompositeCommand::Undo();
  }
  m_owner.GenomeChanged();
  std::vector<std::size_t> deleted;
  for (const auto& child : GetChildren())
    if (const auto* command = dynamic_cast<const DeleteGeneCommand*>(child.get()))
      deleted.push_back(command->GetGeneIndex());
  std::sort(deleted.begin(), deleted.end());
  if (m_kind == Kind::Delete && !deleted.empty()) m_owner.SelectGenes(deleted, EditHost::Scroll::ToFirst);
}
