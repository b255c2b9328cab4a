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

  // Views wait between these two and catch up once at the end. They nest. Use EditBatch.
  virtual void BeginBatch() = 0;
  virtual void EndBatch() = 0;

  // After a change: marks the genome modified, queues one autosave, renews the title and the views.
  virtual void GenomeChanged() = 0;
  // The same after genes only changed places; the list keeps its scroll position.
  virtual void GenesReordered() = 0;

  enum class Scroll { Keep, ToFirst };
  virtual void SelectGenes(const std::vector<std::size_t>& positions, Scroll scroll) = 0;
  // Brings the gene list to the front, with its filter cleared, and shows the gene.
  virtual void GoToGene(std::size_t position) = 0;

  // Open gene editors, by the unique ID of their gene. A gene without an open editor is nothing special.
  virtual void CloseEditor(std::uint64_t uniqueId) = 0;
  virtual void ReloadEditor(std::uint64_t uniqueId, bool headerOnly) = 0;
  virtual void RefreshEditorTitles() = 0;  // titles and menu entries only, never values
  virtual void RefreshGenesMenu() = 0;

  // Tells the user why a command was not carried out.
  virtual void ReportError(const std::string& message) = 0;
};

// Keeps a host's batch open as long as it lives.
class EditBatch {
 public:
  explicit EditBatch(EditHost& host) : m_host(host) { m_host.BeginBatch(); }
  ~EditBatch() { m_host.EndBatch(); }
  EditBatch(const EditBatch&) = delete;
  EditBatch& operator=(const EditBatch&) = delete;

 private:
  EditHost& m_host;
};
