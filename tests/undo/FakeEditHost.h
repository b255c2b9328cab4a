/*
 * Stands in for the editor window in tests of commands. It owns the genome and records what
 * commands report through EditHost: a new selection replaces the last, errors pile up, and
 * `changes` grows until a test resets it.
 */
#pragma once
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "model/core/Genome.h"
#include "undo/EditHost.h"

// A window that only remembers what it was told.
class FakeEditHost : public EditHost {
 public:
  explicit FakeEditHost(std::unique_ptr<Genome> genome) : m_genome(std::move(genome)) {}

  Genome* GetGenome() override { return m_genome.get(); }
  void GenomeChanged() override {
    // Lets a test see from the genome alone whether a change was reported.
    m_genome->modified = true;
    ++changes;
  }
  void SelectGenes(const std::vector<std::size_t>& positions, Scroll) override { selected = positions; }
  void GoToGene(std::size_t position) override { selected = {position}; }
  void ReportError(const std::string& message) override { errors.push_back(message); }

  int changes = 0;
  std::vector<std::size_t> selected;
  std::vector<std::string> errors;

 private:
  std::unique_ptr<Genome> m_genome;
};
