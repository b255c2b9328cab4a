/*
 * Declares the commands that change one text of a gene. The base class does the work; the two
 * derived classes differ in which text they pass and in their name.
 */
#pragma once
#include <optional>
#include <string>

#include "undo/Command.h"
#include "undo/GeneLocator.h"
#include "undo/GeneNotes.h"

// Changes the caption or the notes of a gene and leaves the other as it is.
class GeneTextCommand : public GeneCommand {
 public:
  void Execute() override;
  void Undo() override;

 protected:
  GeneTextCommand(EditHost& host, std::size_t geneIndex, std::optional<std::string> caption,
                  std::optional<std::string> notes);
  GeneLocator m_place;

 private:
  // Without a value the text stays as it is; an empty string is a value and replaces it.
  std::optional<std::string> m_caption;
  std::optional<std::string> m_notes;
  GeneNotesSnapshot m_texts;
};

class RenameGeneCommand final : public GeneTextCommand {
 public:
  RenameGeneCommand(EditHost& host, std::size_t geneIndex, std::string newName)
      : GeneTextCommand(host, geneIndex, std::move(newName), std::nullopt) {}
  std::string GetName() const override;
};

class EditGeneNotesCommand final : public GeneTextCommand {
 public:
  EditGeneNotesCommand(EditHost& host, std::size_t geneIndex, std::string newNotes)
      : GeneTextCommand(host, geneIndex, std::nullopt, std::move(newNotes)) {}
  std::string GetName() const override;
};
