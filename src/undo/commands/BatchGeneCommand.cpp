#include "undo/commands/BatchGeneCommand.h"

#include <algorithm>
#include <vector>

#include "model/core/Genome.h"
#include "undo/EditHost.h"
#include "undo/commands/DeleteGeneCommand.h"

template <typename Step>
void BatchGeneCommand::Run(Step step, const std::vector<std::size_t>& selection) {
  Genome* genome = m_owner.GetGenome();
  if (!genome) return;
  EditBatch window(m_owner);
  {
    GenomeBatch batch(*genome);
    step();
  }
  m_owner.RefreshEditorTitles();
  m_owner.GenomeChanged();
  if (m_kind == Kind::Delete)
    m_owner.SelectGenes(selection, selection.empty() ? EditHost::Scroll::Keep : EditHost::Scroll::ToFirst);
}

void BatchGeneCommand::Execute() {
  Run([this] { CompositeCommand::Execute(); }, {});
}

void BatchGeneCommand::Undo() {
  std::vector<std::size_t> deleted;
  for (const auto& child : GetChildren())
    if (const auto* command = dynamic_cast<const DeleteGeneCommand*>(child.get()))
      deleted.push_back(command->GetGeneIndex());
  std::sort(deleted.begin(), deleted.end());
  Run([this] { CompositeCommand::Undo(); }, deleted);
}
