#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "model/core/GameVersion.h"
#include "model/core/Gene.h"
#include "model/core/GeneticError.h"
#include "model/core/TargetGame.h"
#include "notes/CaptionFile.h"
#include "notes/GeneAnnotationManager.h"
#include "notes/SVRuleNotesManager.h"

class BrainLobeGene;
class PoseGene;

// A genome as a file holds it.
struct SavedGenome {
  Bytes bytes;       // empty when it can't be written
  Bytes bestEffort;  // what there is of it then
};

// The ordered genes of one creature, with everything else that its files hold. It owns its genes, keeps their
// positions current, and tells its listeners what changed. One thread at a time.
class Genome {
 public:
  enum class ChangeType : int { Added = 0, Moved = 1, Removed = 2, Swapped = 3, Replaced = 4 };
  using ChangeListener = std::function<void(ChangeType, std::uint64_t index)>;
  static constexpr std::uint64_t kWholeGenome = ~std::uint64_t{0};

  Genome();
  ~Genome();
  Genome(const Genome&) = delete;
  Genome& operator=(const Genome&) = delete;

  bool modified = false;
  CaptionFile captionFileState;  // what was read from the caption file, for writing it back
  GeneAnnotationManager captions;
  SVRuleNotesManager ruleNotes;
  GeneticErrorLog geneticErrors;
  Bytes preambleBytes;  // between the file header and the first gene
  Bytes tailBytes;      // after the end marker

  std::uint64_t GetGenomeId() const { return m_genomeId; }
  std::uint64_t GetChangeCount() const { return m_changeCount; }

  const GameVersion* GetGameVersion() const { return m_gameVersion; }
  int GetGame() const { return m_gameVersion ? m_gameVersion->GetVersionNumber() : 3; }
  TargetGame GetTargetGame() const { return m_targetGame; }
  void SetGameVersion(const GameVersion* game);
  void SetTargetGame(TargetGame game);

  // Genes. Adding, inserting and replacing throw std::runtime_error for a gene that the game doesn't know;
  // the caller then still holds the gene.
  std::size_t GetGeneCount() const { return m_genes.size(); }
  Gene* GetGene(std::size_t position) const {
    return position < m_genes.size() ? m_genes[position].get() : nullptr;
  }
  std::vector<Gene*> GetGenes() const;
  void AddGene(std::unique_ptr<Gene>&& gene);
  void InsertGene(std::unique_ptr<Gene>&& gene, std::size_t position);
  bool ReplaceGene(std::size_t position, std::unique_ptr<Gene>&& gene);
  void RemoveGene(std::size_t position);
  bool MoveGenes(const std::vector<std::size_t>& positions, std::size_t target);
  void SwapGenes(std::size_t a, std::size_t b);
  void Clear();

  // The same with ownership kept, for changes that are taken back. Exchanging throws like ReplaceGene.
  std::unique_ptr<Gene> TakeGene(std::size_t position);
  std::unique_ptr<Gene> ExchangeGene(std::size_t position, std::unique_ptr<Gene>&& gene);
  std::vector<std::unique_ptr<Gene>> ExchangeAllGenes(std::vector<std::unique_ptr<Gene>>&& genes);
  // Position i gets the gene that stood at order[i].
  void ReorderGenes(const std::vector<std::size_t>& order);

  // Listeners hear once, at the end of the outermost batch. Use GenomeBatch.
  void BeginBatch() { ++m_batchDepth; }
  void EndBatch();
  // For changes inside a gene: raises the change count and calls every listener at once, also in a batch.
  void NotifyChanged(std::uint64_t index);
  void NotifyAllChanged() { NotifyChanged(kWholeGenome); }
  // The same for a change that is part of a batch: its end tells the listeners.
  void MarkGenesChanged();

  // Look-ups through indexes that are built on the first question after a change. Copy a list before you
  // change the genome while walking it.
  const std::vector<Gene*>& GetGenesOfType(std::uint8_t type) const;
  const std::vector<Gene*>& GetGenesOfSubtype(std::uint8_t type, std::uint8_t subtype) const;
  const std::vector<Gene*>& GetBrainGenes(std::uint8_t subtype) const {
    return GetGenesOfSubtype(0, subtype);
  }
  const std::vector<Gene*>& GetCreatureGenes(std::uint8_t subtype) const {
    return GetGenesOfSubtype(2, subtype);
  }
  const std::vector<BrainLobeGene*>& GetLobesByTissue(std::uint8_t tissue) const;
  BrainLobeGene* FindLobeById(std::string_view lobeId) const;  // the last one with this ID
  PoseGene* FindPose(std::uint8_t poseNumber) const;           // the last one with this number
  Gene* FindGeneByUniqueId(std::uint64_t uniqueId) const;
  int IndexOf(const Gene* gene) const;  // -1 for null or a gene of another genome
  // The gene itself, or for an editor's working copy the one it was made from; null for any other.
  const Gene* FindOriginal(const Gene* gene) const;

  bool StartsWithGenus() const;
  std::vector<std::size_t> WithoutLeadingGenus(std::vector<std::size_t> positions) const;
  std::size_t FirstMovableIndex() const { return StartsWithGenus() ? 1 : 0; }

  // What a listener throws goes to the error output: the change stands, and the others hear of it.
  std::uint64_t AddChangeListener(ChangeListener listener);
  void RemoveChangeListener(std::uint64_t number);

  std::unique_ptr<Genome> Clone() const;           // genes and file bytes, without captions, notes and errors
  std::unique_ptr<Genome> CloneWithNotes() const;  // captions and rule notes as well

  // The genome as a file holds it; empty when it can't be written, with the reason in `error`.
  Bytes GetGenomeBytes(std::string* error = nullptr) const;
  // The same, made once for each change: for what follows every one of them.
  const SavedGenome& GetSaved() const;

  static bool IsGeneSupported(const GameVersion* game, const Gene& gene);
  // Throws "Cannot insert gene: ..." when the genome's game has no such genes.
  void RequireSupported(const Gene& gene, const char* action) const;

  std::string GetGeneCaption(std::uint8_t type, std::uint8_t subtype, std::uint8_t geneId) const;
  std::string GetGeneCaption(const Gene& gene) const {
    return GetGeneCaption(gene.type, gene.subtype, gene.gene_id);
  }
  bool ReloadCaptions(const std::string& path);

 private:
  struct Indexes {
    std::unordered_map<int, std::vector<Gene*>> genesByType;
    std::unordered_map<int, std::vector<Gene*>> genesByTypeSubtype;
    std::map<std::string, BrainLobeGene*, std::less<>> lobeById;
    std::unordered_map<int, std::vector<BrainLobeGene*>> lobesByTissue;
    std::unordered_map<int, PoseGene*> poseByNumber;
  };
  const Indexes& GetIndexes() const;
  void Place(std::unique_ptr<Gene> gene, std::size_t position);
  void Retire(std::unique_ptr<Gene> gene);
  void MarkChanged();
  void RecordChange(ChangeType type, std::uint64_t index, bool renumber = true);
  void Renumber() const;
  void EnterUniqueId(Gene& gene) const;
  void ForgetUniqueId(const Gene& gene);
  void CallListeners(ChangeType type, std::uint64_t index);

  std::vector<std::unique_ptr<Gene>> m_genes;
  // Genes that were removed in a batch live until the listeners know: views still compare their addresses.
  std::vector<std::unique_ptr<Gene>> m_retired;
  std::map<std::uint64_t, ChangeListener> m_listeners;
  std::uint64_t m_nextListenerNumber = 1;
  const GameVersion* m_gameVersion = nullptr;
  TargetGame m_targetGame = TargetGame::C3DockingStation;
  std::uint64_t m_genomeId;
  std::uint64_t m_changeCount = 0;
  mutable SavedGenome m_saved;
  mutable std::optional<std::uint64_t> m_savedChange;  // the change count that it belongs to
  int m_batchDepth = 0;
  mutable bool m_renumberPending = false;
  bool m_notifyPending = false;
  ChangeType m_pendingChange = ChangeType::Moved;
  mutable Indexes m_indexes;
  mutable bool m_indexesValid = false;
  mutable std::unordered_map<std::uint64_t, Gene*> m_genesByUniqueId;
  mutable bool m_uniqueIdIndexValid = false;
  mutable bool m_sharedUniqueIds = false;  // several genes have the same identity
};

std::unique_ptr<Genome> MakeGenome();

// All genes of a class, in their order: GenesOf<ReactionGene>(genome).
template <class GeneClass>
std::vector<GeneClass*> GenesOf(const Genome& genome) {
  std::vector<GeneClass*> genes;
  for (Gene* gene : genome.GetGenesOfSubtype(GeneClass::kType, GeneClass::kSubtype))
    if (auto* found = As<GeneClass>(gene)) genes.push_back(found);
  return genes;
}

// Keeps a batch open as long as it lives.
class GenomeBatch {
 public:
  explicit GenomeBatch(Genome& genome) : m_genome(genome) { m_genome.BeginBatch(); }
  ~GenomeBatch() { m_genome.EndBatch(); }
  GenomeBatch(const GenomeBatch&) = delete;
  GenomeBatch& operator=(const GenomeBatch&) = delete;

 private:
  Genome& m_genome;
};

// Lets a gene that stands in no genome follow the rules of one for a while.
class GeneGameContext {
 public:
  GeneGameContext(Gene& gene, Genome* genome) : m_gene(gene), m_previous(gene.genome) {
    gene.genome = genome;
  }
  ~GeneGameContext() { m_gene.genome = m_previous; }
  GeneGameContext(const GeneGameContext&) = delete;
  GeneGameContext& operator=(const GeneGameContext&) = delete;

 private:
  Gene& m_gene;
  Genome* m_previous;
};
