#pragma once
#include <cstdint>
#include <utility>

#include "model/core/Genome.h"

// Hears the changes of one genome at a time, until it is destroyed. Whoever owns it lets go of the genome,
// with null, before that is destroyed.
class GenomeListener {
 public:
  explicit GenomeListener(Genome::ChangeListener onChange) : m_onChange(std::move(onChange)) {}
  ~GenomeListener() { SetGenome(nullptr); }
  GenomeListener(const GenomeListener&) = delete;
  GenomeListener& operator=(const GenomeListener&) = delete;

  Genome* GetGenome() const { return m_genome; }
  void SetGenome(Genome* genome) {
    if (m_genome) m_genome->RemoveChangeListener(m_number);
    m_genome = genome;
    if (m_genome) m_number = m_genome->AddChangeListener(m_onChange);
  }

 private:
  const Genome::ChangeListener m_onChange;
  Genome* m_genome = nullptr;
  std::uint64_t m_number = 0;
};
