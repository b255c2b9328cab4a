/*
 * Sets the selection after a batch of deletions; a batch of edits leaves it alone. Undo selects
 * the places the genes had when their commands were made, while a deletion selects nothing.
 */
#include "undo/commands/BatchGeneCommand.h"

#include <algorithm>
#include <vector>

#include "undo/EditHost.h"
#include "undo/commands/DeleteGeneCommand.h"

void BatchGeneCommand::ShowResult(EditHost& host, bool undone) {
  if (m_kind != Kind::Delete) return;
  std::vector<std::size_t> deleted;
  if (undone)
    for (const auto& child : GetChildren())
      if (const auto* command = dynamic_cast<const DeleteGeneCommand*>(child.get()))
        deleted.push_back(command->GetGeneIndex());
  std::sort(deleted.begin(), deleted.end());
  host.SelectGenes(deleted, undone ? EditHost::Scroll::ToFirst : EditHost::Scroll::Keep);
}
