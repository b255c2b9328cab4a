#include "undo/commands/GeneTextCommand.h"

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

GeneTextCommand::GeneTextCommand(EditHost& host, std::size_t geneIndex, std::optional<std::string> caption,
                                 std::optional<std::string> notes)
    : GeneCommand(host),
      m_place(LocateGene(host, geneIndex)),
      m_caption(std::move(caption)),
      m_notes(std::move(notes)) {}

void GeneTextCommand::Execute() {
  Genome* genome = owner.GetGenome();
  if (!genome) return;
  const std::size_t position = RequirePosition(*genome, m_place);
  m_texts.Clear();
  m_texts.Capture(*genome, m_place.key);
  const GeneAnnotation old = GetGeneTexts(*genome, m_place.key);
  SetGeneTexts(*genome, m_place.key, m_caption.value_or(old.caption), m_notes.value_or(old.notes));
  genome->NotifyChanged(position);
  FinishChange(*this);
}

void GeneTextCommand::Undo() {
  Genome* genome = owner.GetGenome();
  if (!genome) return;
  const std::size_t position = RequirePosition(*genome, m_place);
  m_texts.Restore(*genome);
  genome->NotifyChanged(position);
  FinishChange(*this);
}

std::string RenameGeneCommand::GetName() const {
  return "Rename Gene " + DottedKey(m_place.key);
}
std::string EditGeneNotesCommand::GetName() const {
  return "Edit Notes of Gene " + DottedKey(m_place.key);
}
