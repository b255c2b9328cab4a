/*
 * Stores a new caption or new notes under the gene's key, after saving the key's old texts for
 * Undo.
 */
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
  Genome& genome = GetGenome();
  // The texts go by key, so this only makes sure that the gene still exists.
  RequirePosition(genome, m_place);
  m_texts.Clear();
  m_texts.Capture(genome, m_place.key);
  const GeneAnnotation old = GetGeneTexts(genome, m_place.key);
  // SetGeneTexts takes both texts, so the one not given is filled in with its present value, read
  // anew at each run.
  SetGeneTexts(genome, m_place.key, m_caption.value_or(old.caption), m_notes.value_or(old.notes));
}

void GeneTextCommand::Undo() {
  RequirePosition(GetGenome(), m_place);
  m_texts.Restore(GetGenome());
}

std::string RenameGeneCommand::GetName() const {
  return "Rename Gene " + DottedKey(m_place.key);
}
std::string EditGeneNotesCommand::GetName() const {
  return "Edit Notes of Gene " + DottedKey(m_place.key);
}
