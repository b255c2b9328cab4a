/*
 * Makes random undoable commands from the present state of a host's genome. Next picks a kind of
 * edit and draws its positions, texts and genes through the helpers below, which share one
 * generator, so that a seed repeats its sequence in the same program as long as the genome goes
 * through the same states. Positions fit the genome as it is during the call, so a command should
 * be run before the next one is asked for. The genome needs at least one gene at the start,
 * because insertions clone an existing one.
 */
#pragma once
#include <algorithm>
#include <memory>
#include <numeric>
#include <random>
#include <string>
#include <vector>

#include "model/core/Genome.h"
#include "undo/EditHost.h"
#include "undo/commands/BatchGeneCommand.h"
#include "undo/commands/BulkHeaderEditOperation.h"
#include "undo/commands/ChangeIDCommand.h"
#include "undo/commands/DeleteGeneCommand.h"
#include "undo/commands/DialogTransaction.h"
#include "undo/commands/GeneTextCommand.h"
#include "undo/commands/InsertGeneCommand.h"
#include "undo/commands/MoveGeneCommand.h"
#include "undo/commands/MutateGenomeCommand.h"
#include "undo/commands/ReplaceGeneCommand.h"

// Commands of every kind on the genome of a host, one after another.
class RandomEdits {
 public:
  // Now and then with a text that no caption file can hold, so that the command is refused.
  RandomEdits(EditHost& host, unsigned seed, bool withRefusedTexts)
      : m_host(host), m_random(seed), m_withRefusedTexts(withRefusedTexts) {}

  std::unique_ptr<Command> Next() {
    // Small genomes only grow. With 100 genes or more, the cases below can take several distinct
    // positions and remove a gene without running out.
    if (Count() < 100) return MakeInsert();
    switch (Below(13)) {
      case 0:
        return MakeInsert();
      case 1:
        return std::make_unique<DeleteGeneCommand>(m_host, Position());
      case 2: {
        auto batch =
            std::make_unique<BatchGeneCommand>("Delete Multiple Genes", BatchGeneCommand::Kind::Delete);
        auto positions = Positions();
        // Deletes from the back, so that no deletion shifts a position still to come: after
        // deleting 3, the gene at 7 would be at 6.
        std::sort(positions.rbegin(), positions.rend());
        for (const std::size_t position : positions)
          batch->Add(std::make_unique<DeleteGeneCommand>(m_host, position));
        return batch;
      }
      case 3:
        // The target may also be Count(), the place behind the last gene.
        return MoveGeneCommand::ToPosition(m_host, Positions(), Below(Count() + 1), true);
      case 4:
        // Gives -10 to 10, so a move may also be by 0 or point past either end.
        return MoveGeneCommand::ByOffset(m_host, Positions(), int(Below(21)) - 10);
      case 5:
        return MakeDialogEdit();
      case 6: {
        GeneInsertEntry entry = MakeEntry();
        return std::make_unique<ReplaceGeneCommand>(m_host, Position(), std::move(entry), Below(2) == 0);
      }
      case 7:
        return std::make_unique<ChangeIDCommand>(m_host, Position(), Below(256), Below(2) == 0);
      case 8:
        return std::make_unique<RenameGeneCommand>(m_host, Position(), Text());
      case 10:
        return std::make_unique<EditGeneNotesCommand>(m_host, Position(), Text());
      case 11: {
        auto batch = std::make_unique<BatchGeneCommand>("Paste and Replace Selected Genes");
        for (const std::size_t position : Positions())
          batch->Add(std::make_unique<ReplaceGeneCommand>(m_host, position, MakeEntry(), Below(2) == 0));
        // Comes last because an insertion shifts the genes behind it, while the replacements use
        // positions drawn before.
        batch->Add(MakeInsert());
        return batch;
      }
      case 9: {
        BulkHeaderEditValues values;
        values.setSwitchOn = values.setSex = true;
        values.switchOnValue = Below(7);
        values.sexValue = Below(3);
        return std::make_unique<BulkHeaderEditOperation>(m_host, Positions(), values);
      }
      default: {
        // The changes go to a copy; the host's genome stays as it is until the command runs.
        const auto mutated = m_host.GetGenome()->CloneWithNotes();
        // At least 99 genes remain, so positions 0 and 1 used next exist.
        mutated->RemoveGene(Below(Count()));
        mutated->GetGene(0)->generation = Below(256);
        mutated->AddGene(mutated->GetGene(1)->Clone());  // the same identity once more
        return std::make_unique<MutateGenomeCommand>(m_host, *mutated, 3);
      }
    }
  }

 private:
  std::size_t Count() const { return m_host.GetGenome()->GetGeneCount(); }
  // The distribution includes both bounds, hence the - 1. A limit of 0 would wrap around to the
  // largest number, so it must be at least 1.
  std::size_t Below(std::size_t limit) {
    return std::uniform_int_distribution<std::size_t>(0, limit - 1)(m_random);
  }
  std::size_t Position() { return Below(Count()); }
  // One to five different positions in random order. With fewer than five genes the resize could
  // append zeros and so repeat a position.
  std::vector<std::size_t> Positions() {
    std::vector<std::size_t> all(Count());
    std::iota(all.begin(), all.end(), std::size_t{0});
    std::shuffle(all.begin(), all.end(), m_random);
    all.resize(1 + Below(5));
    return all;
  }
  std::string Text() {
    // The number is drawn before the flag is looked at, so both settings give the same sequence up
    // to the first oversized text.
    if (Below(50) == 0 && m_withRefusedTexts) return std::string(65'536, 'x');
    return Below(3) == 0 ? "" : "text " + std::to_string(Below(1000));
  }

  GeneInsertEntry MakeEntry() {
    GeneInsertEntry entry{m_host.GetGenome()->GetGene(Position())->Clone(), Text(), Text(), {}};
    if (Below(2) == 0) {
      SVRuleNoteRecord record;
      record.rule = Below(2);
      record.notes.generalNote = "note " + std::to_string(Below(1000));
      entry.ruleNotes.push_back(record);
    }
    return entry;
  }
  std::unique_ptr<InsertGeneCommand> MakeInsert() {
    std::vector<GeneInsertEntry> entries;
    for (std::size_t i = 0, count = 1 + Below(3); i < count; ++i) entries.push_back(MakeEntry());
    // Reaches up to Count() + 1, one further than the place behind the last gene.
    return std::make_unique<InsertGeneCommand>(m_host, entries, Below(Count() + 2));
  }
  std::unique_ptr<Command> MakeDialogEdit() {
    auto edit = DialogTransaction::Begin(m_host, *m_host.GetGenome()->GetGene(Position()));
    edit->GetGene().generation = Below(256);
    edit->caption = Text();
    edit->ruleNotes[1].instructionNotes[4] = Text();
    // One edit in four goes beyond its own gene and draws a new switch-on time for each gene of
    // type 0, subtype 0.
    if (Below(4) == 0)
      for (Gene* gene : edit->EditAllGenes())
        if (gene->type == 0 && gene->subtype == 0) gene->switch_on = Below(7);
    return edit;
  }

  EditHost& m_host;
  std::mt19937 m_random;
  bool m_withRefusedTexts;
};
