#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

class Genome;

// What a command may ask of the window whose genome it changes. The main window is one; tests use a small
// fake.
class EditHost {
 public:
  virtual ~EditHost() = default;

  virtual Genome* GetGenome() = 0;  // null when no genome is open

  // After a change, when the genome's listeners have heard of it: marks the genome modified, queues one
  // autosave, renews the title.
  virtual void GenomeChanged() = 0;

  enum class Scroll { Keep, ToFirst };
  virtual void SelectGenes(const std::vector<std::size_t>& positions, Scroll scroll) = 0;
  // Brings the gene list to the front, with its filter cleared, and shows the gene.
  virtual void GoToGene(std::size_t position) = 0;

  // Tells the user why a command was not carried out.
  virtual void ReportError(const std::string& message) = 0;
};
