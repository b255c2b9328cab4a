/*
 * Owns the genes of a genome in order and passes changes of that order through RecordChange, which
 * outdates the caches and tells the listeners. While a batch is open the renumbering and the calls
 * wait, and EndBatch makes one call for the whole. Lookup tables, the table of identities and the
 * saved bytes are built on demand, so code that alters a gene directly has to report it through
 * MarkGenesChanged or NotifyChanged. Genes leaving the genome lose their pointer to it.
 */
#include "model/core/Genome.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <stdexcept>

#include "model/core/GeneFactory.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/PoseGene.h"

namespace {

std::uint64_t NextGenomeId() {
  static std::atomic<std::uint64_t> next{1};
  return next.fetch_add(1, std::memory_order_relaxed);
}

// A missing key gives a shared empty list, so callers can loop over the result without a check.
template <class Map>
const typename Map::mapped_type& FindList(const Map& map, int key) {
  static const typename Map::mapped_type none;
  const auto found = map.find(key);
  return found == map.end() ? none : found->second;
}

template <class Map, class Key>
typename Map::mapped_type FindPointer(const Map& map, const Key& key) {
  const auto found = map.find(key);
  return found == map.end() ? nullptr : found->second;
}

// Both are bytes, so no two pairs collide: type 2 with subtype 1 is 513.
constexpr int SubtypeKey(std::uint8_t type, std::uint8_t subtype) {
  return type * 256 + subtype;
}

}  // namespace

std::unique_ptr<Genome> MakeGenome() {
  return std::make_unique<Genome>();
}

Genome::Genome() : m_genomeId(NextGenomeId()) {}
Genome::~Genome() = default;

// Counts as a change so that GetSaved writes the bytes again, but tells no listener.
void Genome::SetGameVersion(const GameVersion* game) {
  if (m_gameVersion != game) ++m_changeCount;
  m_gameVersion = game;
}

void Genome::SetTargetGame(TargetGame game) {
  if (m_targetGame != game) ++m_changeCount;
  m_targetGame = game;
}

std::vector<Gene*> Genome::GetGenes() const {
  std::vector<Gene*> genes;
  genes.reserve(m_genes.size());
  for (const auto& gene : m_genes) genes.push_back(gene.get());
  return genes;
}

// A pair that the game doesn't know is still accepted if the gene was read from a genome of the
// same game, so that unusual files can be edited and kept. Without a game everything is accepted.
bool Genome::IsGeneSupported(const GameVersion* game, const Gene& gene) {
  return !game || game->HasGeneType(gene.type, gene.subtype) ||
         (gene.sourceRecord && gene.sourceRecord->gameVersion == game->GetVersionNumber());
}

void Genome::RequireSupported(const Gene& gene, const char* action) const {
  if (!IsGeneSupported(m_gameVersion, gene))
    throw std::runtime_error(std::string("Cannot ") + action +
                             " gene: " + GetUnsupportedReason(gene, m_gameVersion));
}

// The gene is taken by reference and moved only after the check, so when this throws the caller
// still owns it.
void Genome::AddGene(std::unique_ptr<Gene>&& gene) {
  if (!gene) return;
  RequireSupported(*gene, "add");
  Place(std::move(gene), m_genes.size());
}

void Genome::InsertGene(std::unique_ptr<Gene>&& gene, std::size_t position) {
  if (!gene) return;
  RequireSupported(*gene, "insert");
  Place(std::move(gene), std::min(position, m_genes.size()));
}

// Doesn't check the game or the position; callers do, or knowingly leave it out as Clone does.
void Genome::Place(std::unique_ptr<Gene> gene, std::size_t position) {
  gene->genome = this;
  EnterUniqueId(*gene);
  m_genes.insert(m_genes.begin() + static_cast<std::ptrdiff_t>(position), std::move(gene));
  RecordChange(ChangeType::Added, position);
}

std::unique_ptr<Gene> Genome::ExchangeGene(std::size_t position, std::unique_ptr<Gene>&& gene) {
  if (position >= m_genes.size() || !gene) return nullptr;
  RequireSupported(*gene, "replace");
  gene->genome = this;
  gene->genomeIndex = static_cast<int>(position);
  // The old identity goes first. A replacement often has the same one, and entered earlier it
  // would look like a duplicate and force the table to be rebuilt.
  ForgetUniqueId(*m_genes[position]);
  EnterUniqueId(*gene);
  std::unique_ptr<Gene> old = std::exchange(m_genes[position], std::move(gene));
  old->genome = nullptr;
  // The index was set by hand above and no other gene has moved, so no renumbering is asked for.
  RecordChange(ChangeType::Replaced, position, false);
  return old;
}

// The gene is handed over without a genome. Outside a batch the listeners have already been called
// when it is returned.
std::unique_ptr<Gene> Genome::TakeGene(std::size_t position) {
  if (position >= m_genes.size()) return nullptr;
  std::unique_ptr<Gene> gene = std::move(m_genes[position]);
  m_genes.erase(m_genes.begin() + static_cast<std::ptrdiff_t>(position));
  ForgetUniqueId(*gene);
  gene->genome = nullptr;
  RecordChange(ChangeType::Removed, position);
  return gene;
}

std::vector<std::unique_ptr<Gene>> Genome::ExchangeAllGenes(std::vector<std::unique_ptr<Gene>>&& genes) {
  std::erase(genes, nullptr);
  // All genes are checked before any is moved in, so a refusal leaves the present genes in place.
  for (const auto& gene : genes) RequireSupported(*gene, "replace");
  std::vector<std::unique_ptr<Gene>> old = std::exchange(m_genes, std::move(genes));
  for (const auto& gene : old) gene->genome = nullptr;
  for (const auto& gene : m_genes) gene->genome = this;
  m_uniqueIdIndexValid = false;
  RecordChange(ChangeType::Replaced, kWholeGenome);
  return old;
}

bool Genome::ReplaceGene(std::size_t position, std::unique_ptr<Gene>&& gene) {
  std::unique_ptr<Gene> old = ExchangeGene(position, std::move(gene));
  const bool replaced = old != nullptr;
  Retire(std::move(old));
  return replaced;
}

void Genome::RemoveGene(std::size_t position) {
  Retire(TakeGene(position));
}

void Genome::Clear() {
  // Emptied before the genes, because outside a batch the exchange calls the listeners, who should
  // find the genome completely empty.
  preambleBytes.clear();
  tailBytes.clear();
  for (auto& gene : ExchangeAllGenes({})) Retire(std::move(gene));
}

// The listeners of this change have been called, unless a batch is open.
void Genome::Retire(std::unique_ptr<Gene> gene) {
  // In a batch the gene is kept until EndBatch has told the listeners, as views may still point at
  // it. Otherwise it is destroyed here.
  if (gene && m_batchDepth > 0) m_retired.push_back(std::move(gene));
}

// order[i] is the old position of the gene that goes to i: {2, 0, 1} turns A B C into C A B.
// Anything but a complete permutation is ignored, and this is settled before the first gene is
// moved.
void Genome::ReorderGenes(const std::vector<std::size_t>& order) {
  std::vector<bool> seen(m_genes.size());
  for (const std::size_t position : order) {
    if (position >= seen.size() || seen[position]) return;
    seen[position] = true;
  }
  if (order.size() != m_genes.size()) return;
  std::vector<std::unique_ptr<Gene>> reordered;
  reordered.reserve(order.size());
  for (const std::size_t position : order) reordered.push_back(std::move(m_genes[position]));
  m_genes = std::move(reordered);
  RecordChange(ChangeType::Moved, kWholeGenome);
}

// The target is a gap in the old numbering, from 0 to the number of genes. Moving 1 and 3 of A B C
// D E F to 5 leaves A C E F; two of the taken ones stood below 5, so they go in at 5 - 2 = 3,
// giving A C E B D F. The moved genes keep their genome order, however the positions were listed.
bool Genome::MoveGenes(const std::vector<std::size_t>& positions, std::size_t target) {
  if (positions.empty() || target > m_genes.size()) return false;
  std::vector<std::size_t> sorted = positions;
  std::sort(sorted.begin(), sorted.end());
  if (sorted.back() >= m_genes.size() || std::adjacent_find(sorted.begin(), sorted.end()) != sorted.end())
    return false;
  // A closed run dropped inside or at the edge of itself stays where it is. That is a success, but
  // no change is recorded.
  const bool isRun = sorted.back() - sorted.front() + 1 == sorted.size();
  if (isRun && target >= sorted.front() && target <= sorted.back() + 1) return true;

  std::vector<std::unique_ptr<Gene>> taken;
  for (const std::size_t position : sorted) taken.push_back(std::move(m_genes[position]));
  std::erase(m_genes, nullptr);
  const auto below = std::lower_bound(sorted.begin(), sorted.end(), target) - sorted.begin();
  m_genes.insert(m_genes.begin() + (static_cast<std::ptrdiff_t>(target) - below),
                 std::make_move_iterator(taken.begin()), std::make_move_iterator(taken.end()));
  RecordChange(ChangeType::Moved, kWholeGenome);
  return true;
}

void Genome::SwapGenes(std::size_t a, std::size_t b) {
  if (a == b || a >= m_genes.size() || b >= m_genes.size()) return;
  std::swap(m_genes[a], m_genes[b]);
  RecordChange(ChangeType::Swapped, a);
}

void Genome::MarkChanged() {
  modified = true;
  ++m_changeCount;
  m_indexesValid = false;
}

// In a batch the type of the last change survives, while the index is dropped, since EndBatch
// reports the whole genome.
void Genome::RecordChange(ChangeType type, std::uint64_t index, bool renumber) {
  MarkChanged();
  m_renumberPending |= renumber;
  if (m_batchDepth < 1) {
    Renumber();
    CallListeners(type, index);
    return;
  }
  m_notifyPending = true;
  m_pendingChange = type;
}

// Does nothing unless positions have changed, so IndexOf can call it freely, even in the middle of
// a batch.
void Genome::Renumber() const {
  if (!m_renumberPending) return;
  m_renumberPending = false;
  for (std::size_t i = 0; i < m_genes.size(); ++i) m_genes[i]->genomeIndex = static_cast<int>(i);
}

void Genome::EndBatch() {
  // Nested batches count down, and only the outermost goes on. A call without an open batch is
  // ignored.
  if (m_batchDepth < 1 || --m_batchDepth > 0) return;
  Renumber();
  // Cleared first: a listener may open and close a batch of its own.
  if (!std::exchange(m_notifyPending, false)) return;
  // Counted again because MarkGenesChanged does nothing while a call is pending: genes may have
  // been altered after a cache was filled within the batch.
  ++m_changeCount;
  m_indexesValid = false;
  // Held in a local until the function ends, so the removed genes outlive the listeners' calls.
  const auto retired = std::exchange(m_retired, {});
  CallListeners(std::exchange(m_pendingChange, ChangeType::Moved), kWholeGenome);
}

// Calls the listeners at once, even in an open batch.
void Genome::NotifyChanged(std::uint64_t index) {
  MarkChanged();
  Renumber();
  CallListeners(ChangeType::Moved, index);
}

// Within a batch the first call is enough; EndBatch outdates the caches once more for later edits.
void Genome::MarkGenesChanged() {
  if (!m_notifyPending) RecordChange(ChangeType::Moved, kWholeGenome, false);
}

// The number returned is what RemoveChangeListener needs.
std::uint64_t Genome::AddChangeListener(ChangeListener listener) {
  m_listeners.emplace(m_nextListenerNumber, std::move(listener));
  return m_nextListenerNumber++;
}

void Genome::RemoveChangeListener(std::uint64_t number) {
  m_listeners.erase(number);
}

void Genome::CallListeners(ChangeType type, std::uint64_t index) {
  // Listeners may close windows, which takes other listeners away.
  std::vector<std::uint64_t> numbers;
  for (const auto& entry : m_listeners) numbers.push_back(entry.first);
  for (const std::uint64_t number : numbers) {
    const auto found = m_listeners.find(number);
    if (found == m_listeners.end()) continue;
    // Copied, because a listener may remove itself and would otherwise be destroyed while it runs.
    const ChangeListener listener = found->second;
    try {
      if (listener) listener(type, index);
    } catch (const std::exception& error) {
      // The change has happened and must not look like a failed one; batches also end in destructors.
      std::fprintf(stderr, "A view could not follow a change of the genome: %s\n", error.what());
    }
  }
}

// Rebuilds all tables in one pass after a change. Lists follow the order of the genome; where
// several lobes share an ID or several poses a number, the last one is found. The tables hold
// plain pointers and the lists are returned by reference, so don't keep them across a change.
const Genome::Indexes& Genome::GetIndexes() const {
  if (m_indexesValid) return m_indexes;
  m_indexes = {};
  for (const auto& owned : m_genes) {
    Gene* gene = owned.get();
    m_indexes.genesByType[gene->type].push_back(gene);
    m_indexes.genesByTypeSubtype[SubtypeKey(gene->type, gene->subtype)].push_back(gene);
    if (auto* lobe = As<BrainLobeGene>(gene)) {
      m_indexes.lobeById[lobe->lobe_id] = lobe;
      m_indexes.lobesByTissue[lobe->tissue].push_back(lobe);
    } else if (auto* pose = As<PoseGene>(gene)) {
      m_indexes.poseByNumber[pose->pose_number] = pose;
    }
  }
  m_indexesValid = true;
  return m_indexes;
}

const std::vector<Gene*>& Genome::GetGenesOfType(std::uint8_t type) const {
  return FindList(GetIndexes().genesByType, type);
}

const std::vector<Gene*>& Genome::GetGenesOfSubtype(std::uint8_t type, std::uint8_t subtype) const {
  return FindList(GetIndexes().genesByTypeSubtype, SubtypeKey(type, subtype));
}

const std::vector<BrainLobeGene*>& Genome::GetLobesByTissue(std::uint8_t tissue) const {
  return FindList(GetIndexes().lobesByTissue, tissue);
}

BrainLobeGene* Genome::FindLobeById(std::string_view lobeId) const {
  return FindPointer(GetIndexes().lobeById, lobeId);
}

PoseGene* Genome::FindPose(std::uint8_t poseNumber) const {
  return FindPointer(GetIndexes().poseByNumber, poseNumber);
}

// While the table is outdated nothing is entered, as the next search builds it from all genes. A
// replaced entry shows that two genes share an identity, which ForgetUniqueId has to know.
void Genome::EnterUniqueId(Gene& gene) const {
  if (!m_uniqueIdIndexValid) return;
  const auto [entry, isNew] = m_genesByUniqueId.insert_or_assign(gene.uniqueId, &gene);
  m_sharedUniqueIds |= !isNew;
}

void Genome::ForgetUniqueId(const Gene& gene) {
  m_genesByUniqueId.erase(gene.uniqueId);
  // Another gene may have the same identity and must be found from now on.
  if (m_sharedUniqueIds) m_uniqueIdIndexValid = false;
}

Gene* Genome::FindGeneByUniqueId(std::uint64_t uniqueId) const {
  if (!m_uniqueIdIndexValid) {
    m_genesByUniqueId.clear();
    m_sharedUniqueIds = false;
    // Set before the loop, since EnterUniqueId does nothing while the table is outdated.
    m_uniqueIdIndexValid = true;
    for (const auto& gene : m_genes) EnterUniqueId(*gene);
  }
  return FindPointer(m_genesByUniqueId, uniqueId);
}

// The stored index counts only if this very gene stands there, so a working copy or a gene of
// another genome gives -1. The pointer must still be alive, as its index is read.
int Genome::IndexOf(const Gene* gene) const {
  if (!gene) return -1;
  Renumber();
  return GetGene(static_cast<std::size_t>(gene->genomeIndex)) == gene ? gene->genomeIndex : -1;
}

// A gene of this genome and null come back unchanged. A working copy leads to the gene with its
// identity, or to null if that one has gone.
const Gene* Genome::FindOriginal(const Gene* gene) const {
  return !gene || IndexOf(gene) >= 0 ? gene : FindGeneByUniqueId(gene->uniqueId);
}

bool Genome::StartsWithGenus() const {
  return !m_genes.empty() && m_genes.front()->IsGenus();
}

std::vector<std::size_t> Genome::WithoutLeadingGenus(std::vector<std::size_t> positions) const {
  if (StartsWithGenus()) std::erase(positions, std::size_t{0});
  return positions;
}

// Uses Place, so genes the game wouldn't accept are copied too, and a batch, so they are numbered
// once at the end. The copied genes keep their identities, but captions and rule notes are left
// out.
std::unique_ptr<Genome> Genome::Clone() const {
  auto copy = MakeGenome();
  copy->m_gameVersion = m_gameVersion;
  copy->m_targetGame = m_targetGame;
  copy->preambleBytes = preambleBytes;
  copy->tailBytes = tailBytes;
  const GenomeBatch batch(*copy);
  for (const auto& gene : m_genes) copy->Place(gene->Clone(), copy->m_genes.size());
  return copy;
}

std::unique_ptr<Genome> Genome::CloneWithNotes() const {
  auto copy = Clone();
  copy->captions = captions;
  copy->ruleNotes = ruleNotes;
  return copy;
}

Bytes Genome::GetGenomeBytes(std::string* error) const {
  GenomeWriter writer;
  Bytes bytes = writer.SerializeGenome(*this);
  if (error) *error = writer.errorMessage;
  return bytes;
}

// The bytes are written anew only if the change count has moved since last time. The reference
// stays, but its contents are replaced by the next call after a change.
const SavedGenome& Genome::GetSaved() const {
  if (m_savedChange == m_changeCount) return m_saved;
  m_saved = {};
  m_saved.bytes = GenomeWriter().SerializeGenome(*this, &m_saved.bestEffort);
  m_savedChange = m_changeCount;
  return m_saved;
}

std::string Genome::GetGeneCaption(std::uint8_t type, std::uint8_t subtype, std::uint8_t geneId) const {
  const GeneAnnotation* record = captions.FindAnnotation(type, subtype, geneId);
  return record ? record->caption : std::string();
}

// Both are cleared first, so the earlier texts are gone even if loading fails.
bool Genome::ReloadCaptions(const std::string& path) {
  captions.Clear();
  ruleNotes.Clear();
  return captionFileState.LoadCaptionsForGenome(path, GetGame(), &captions, &ruleNotes);
}
