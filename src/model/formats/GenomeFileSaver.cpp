/*
 * Writes a genome into a plain file, a .creature or .agents archive, an export file or an egg,
 * along with its captions. SaveGenome holds a folder lock while one Save object runs. Run
 * serializes the genome, reads an archive's chunks, compares digests for conflicts and settles a
 * CaptionPlan, all before the first write. In an .agents archive the captions travel in the same
 * write as the genome. For the other kinds they are a separate file written afterwards, so a
 * genome can be saved while its captions are not.
 */
#include "model/formats/GenomeFileSaver.h"

#include <algorithm>
#include <filesystem>

#include "model/core/Genome.h"
#include "model/core/ModelSettings.h"
#include "model/formats/EggFile.h"
#include "model/formats/EggGenome.h"
#include "model/formats/ExportFile.h"
#include "model/formats/GenomeWriter.h"
#include "model/formats/PrayArchive.h"
#include "notes/CaptionPaths.h"
#include "utils/FolderLock.h"
#include "utils/Sha256.h"
#include "utils/TextEncoding.h"

namespace {

const char* GetFailureText(GenomeFileKind kind) {
  switch (kind) {
    case GenomeFileKind::Plain:
      return "Failed to save genome file: ";
    case GenomeFileKind::Creature:
      return "Failed to save to .creature file: ";
    case GenomeFileKind::Agents:
      return "Failed to save genome to .agents file: ";
    case GenomeFileKind::Export:
      return "Failed to save to export file: ";
    case GenomeFileKind::Egg:
      return "Failed to save to egg file: ";
  }
  return "";
}

// Why the disk refused a file, where that can be told: the writers only say which step failed.
std::string ExplainFailure(const std::string& path, std::uintmax_t newSize) {
  namespace fs = std::filesystem;
  std::error_code error;
  // Made absolute because a bare file name has an empty parent path, which would be reported as a
  // missing folder.
  const fs::path folder = fs::absolute(path, error).parent_path();
  if (!fs::exists(folder, error)) return "\n\nThe folder no longer exists.";
  const bool exists = fs::exists(path, error);
  if (exists && !IsWritable(path)) return "\n\nThe file is write-protected.";
  if (!IsWritable(folder)) return "\n\nYou may not create files in this folder.";
  // Run passes the size of the genome alone, so the file already there is added to the estimate:
  // 40,000 new bytes over a file of 30,000 ask for 70,000.
  const std::uintmax_t needed = newSize + (exists ? fs::file_size(path, error) : 0);
  // If the free space can't be queried, `available` is the largest possible number, so the disk
  // isn't blamed.
  return fs::space(folder, error).available < needed ? "\n\nThe disk is full." : "";
}

bool HasCaptions(const Genome& genome) {
  return genome.captions.GetCount() > 0 || genome.ruleNotes.GetCount() > 0;
}

template <typename Records>
std::size_t CountMissing(const Records& records, const Records& others) {
  return static_cast<std::size_t>(std::ranges::count_if(
      records, [&](const auto& record) { return std::ranges::find(others, record) == others.end(); }));
}

// What a save does about captions. It is settled before anything is written.
struct CaptionPlan {
  // No step stops the genome from being saved. Keep and Unreadable leave the captions on the disk
  // alone, Write creates or replaces them, and Impossible means that they could not be serialized
  // or stored.
  enum Step { Nothing, Keep, Write, Unreadable, Impossible };
  Step step = Nothing;
  std::string place;  // the file, or the entry of an archive
  Bytes bytes;        // to write
  std::string error;
};

// One save of a genome.
class Save {
 public:
  // Only references are kept, so the three arguments must outlive the object.
  Save(const Genome& genome, const GenomeSource& target, const SaveConditions& conditions)
      : m_genome(genome),
        m_target(target),
        m_conditions(conditions),
        m_kind(GetGenomeFileKind(target.path)) {}

  GenomeSaveResult Run();

 private:
  bool IsAgents() const { return m_kind == GenomeFileKind::Agents; }
  bool IsArchive() const { return IsAgents() || m_kind == GenomeFileKind::Creature; }
  std::string GetGenomeDigest();
  CaptionPlan PlanCaptions();
  void CheckCaptions(const CaptionFile& present, const GeneAnnotationManager& captions,
                     const SVRuleNotesManager& ruleNotes);
  bool WriteGenome(std::string& error, const Bytes& bytes, const CaptionPlan& plan);
  void Finish(CaptionPlan plan);

  const Genome& m_genome;
  const GenomeSource& m_target;
  const SaveConditions& m_conditions;
  const GenomeFileKind m_kind;
  std::vector<PrayChunk> m_chunks;  // of an archive, which is read once and written once
  // Points into m_chunks, so adding a chunk can leave it dangling. WriteGenome must be done with
  // it before it appends a caption entry.
  PrayChunk* m_genomeChunk = nullptr;
  GenomeSaveResult m_result;
};

// An archive must have been read already: its digest comes from the chunk in memory. Contents that
// can't be read give an empty string, which Run doesn't count as a conflict.
std::string Save::GetGenomeDigest() {
  if (!IsArchive()) return ComputeGenomeDigest(m_target);
  std::string error;
  Bytes bytes;
  return ReadPrayContents(error, *m_genomeChunk, bytes) ? ComputeSha256Hex(bytes.data(), bytes.size())
                                                        : std::string();
}

// Whether texts would be lost that this genome was not read with.
void Save::CheckCaptions(const CaptionFile& present, const GeneAnnotationManager& captions,
                         const SVRuleNotesManager& ruleNotes) {
  const CaptionFileInfo& known = m_genome.captionFileState.info;
  // Recorded even without a conflict. A later save that passes this digest as agreed.captions gets
  // past the next test, unless the captions have changed again since.
  m_result.present.captions = present.info.digest;
  if (!m_conditions.protectOthers || present.info.digest == m_conditions.agreed.captions ||
      (known.IsFrom(present.info.sourcePath) && known.digest == present.info.digest))
    return;
  // Counts just the texts that would vanish. With A, B and C on the disk and B, C and D in the
  // genome, the result is 1. If it is 0, differing digests alone are no conflict.
  m_result.othersCaptionCount = CountMissing(captions.GetRecords(), m_genome.captions.GetRecords()) +
                                CountMissing(ruleNotes.GetRecords(), m_genome.ruleNotes.GetRecords());
}

CaptionPlan Save::PlanCaptions() {
  CaptionPlan plan;
  // Returns before the captions on the disk are looked at, so such a save can only conflict over
  // the genome.
  if (ModelSettings::Get().defaultCaptionsOnly) {
    plan.step = CaptionPlan::Keep;
    return plan;
  }
  Bytes bytes;
  bool exists = false, readable = false;
  CaptionFile present;
  GeneAnnotationManager captions;
  SVRuleNotesManager ruleNotes;
  std::string sourcePath;
  if (IsAgents()) {
    plan.place = GetCaptionEntryName(m_target.genomeName);
    sourcePath = GetCaptionEntryPath(m_target);
    const PrayChunk* chunk = FindPrayChunk(m_chunks, kPrayFile, plan.place);
    exists = chunk != nullptr;
    readable = exists && ReadPrayContents(plan.error, *chunk, bytes) &&
               present.Parse(bytes, m_genome.GetGame(), &captions, &ruleNotes);
    if (!exists && plan.place.size() > kMaximumPrayNameLength) {  // cut, it could not be found again
      plan.error = "The name is too long for an archive: " + ToReadableText(plan.place);
      // A genome without captions loses nothing by the long name, so the save ends as Nothing,
      // which Finish reports as Saved.
      plan.step = HasCaptions(m_genome) ? CaptionPlan::Impossible : CaptionPlan::Nothing;
      return plan;
    }
  } else {
    // A .creature archive comes this way too: its captions lie in a separate file, not in a chunk.
    plan.place = sourcePath = FindCaptionFile(GetCaptionPath(m_target));
    std::error_code status;
    // When the disk can't tell whether the file exists, it counts as present but unreadable, so it
    // is not overwritten.
    exists = std::filesystem::exists(plan.place, status) || status;
    readable = exists && !status &&
               present.LoadCaptionsForGenome(plan.place, m_genome.GetGame(), &captions, &ruleNotes);
  }
  present.info.sourcePath = sourcePath;

  // The order of the tests matters. Unreadable captions are reported even when keepCaptions is
  // set. Existing ones are rewritten even if the genome has none left, so that deleted captions
  // disappear from the disk as well.
  if (exists && !readable) {
    plan.step = CaptionPlan::Unreadable;
  } else if (exists && m_conditions.keepCaptions) {
    plan.step = CaptionPlan::Keep;
  } else if (exists || HasCaptions(m_genome)) {
    const CaptionFileInfo& info = m_genome.captionFileState.info;
    plan.bytes = SerializeCaptions(info, m_genome.GetGame(), m_genome.captions, m_genome.ruleNotes,
                                   info.IsFrom(sourcePath), plan.error);
    plan.step = plan.bytes.empty() ? CaptionPlan::Impossible : CaptionPlan::Write;
    // The other steps leave the existing captions as they are, so only Write can lose somebody's
    // texts.
    if (exists && plan.step == CaptionPlan::Write) CheckCaptions(present, captions, ruleNotes);
  }
  return plan;
}

bool Save::WriteGenome(std::string& error, const Bytes& bytes, const CaptionPlan& plan) {
  switch (m_kind) {
    case GenomeFileKind::Plain:
      return WriteFileAtomically(
          m_target.path, bytes, error,
          {"Error opening temporary file: ", "Error writing genome to temporary file: ",
           "Error replacing genome file: "});
    case GenomeFileKind::Creature:
    case GenomeFileKind::Agents:
      ReplacePrayContents(*m_genomeChunk, bytes);
      // The caption entry joins the chunk list before the single write below. An entry of the same
      // name is replaced, so saving again doesn't add a second one.
      if (IsAgents() && plan.step == CaptionPlan::Write) {
        if (PrayChunk* chunk = FindPrayChunk(m_chunks, kPrayFile, plan.place))
          ReplacePrayContents(*chunk, plan.bytes);
        else
          m_chunks.push_back(MakePrayFileChunk(plan.place, plan.bytes));
      }
      return WritePrayFile(error, m_target.path, m_chunks);
    case GenomeFileKind::Export:
      return ReplaceExportGenome(error, m_target.path, bytes);
    case GenomeFileKind::Egg:
      return IsFatherLabel(m_target.genomeName) ? ReplaceEggFatherGenome(error, m_target.path, bytes)
                                                : ReplaceEggMotherGenome(error, m_target.path, bytes);
  }
  return false;
}

// After the genome is on the disk.
void Save::Finish(CaptionPlan plan) {
  // WriteGenome has already stored the captions of an .agents archive. For the rest, a failed
  // write turns the step into Impossible, so the switch reports it while `saved` stays true.
  if (plan.step == CaptionPlan::Write && !IsAgents() &&
      !WriteFileAtomically(plan.place, plan.bytes, plan.error)) {
    plan.step = CaptionPlan::Impossible;
    plan.error += ExplainFailure(plan.place, 0);
  }
  const std::string archive = IsAgents() ? " in the .agents archive" : "";
  switch (plan.step) {
    case CaptionPlan::Keep:
      m_result.captions = CaptionOutcome::Skipped;
      return;
    case CaptionPlan::Write: {
      CaptionFile written;
      // Parsing the bytes just written gives their info without reading the disk again. The path
      // is set separately, because CheckCaptions compares both path and digest.
      written.Parse(plan.bytes, m_genome.GetGame());
      written.info.sourcePath = IsAgents() ? GetCaptionEntryPath(m_target) : plan.place;
      m_result.captionInfo = std::move(written.info);
      m_result.captions = CaptionOutcome::Saved;
      return;
    }
    case CaptionPlan::Nothing:
      m_result.captions = CaptionOutcome::Saved;
      return;
    // Here and for Impossible, `captions` keeps its initial value Failed.
    case CaptionPlan::Unreadable:
      m_result.message =
          "Genome saved successfully, but the existing caption file (.gno)" + archive +
          " could not be read.\nIt was left unchanged. Use Save As to save the current captions "
          "to a new file.";
      return;
    case CaptionPlan::Impossible:
      m_result.message =
          "The genome was saved. Changes to gene captions and notes, including SVRule notes, could not be "
          "saved to the .gno file" +
          archive + ".\n\n" + plan.error;
  }
}

GenomeSaveResult Save::Run() {
  // `saved` is still false wherever this is called, so setting the message is enough.
  const auto fail = [&](const std::string& message) {
    m_result.message = message;
    return m_result;
  };
  if (IsAgents() && m_target.genomeName.empty())
    return fail("Orvane could not identify which genome to replace in the .agents file.");

  GenomeWriter writer;
  const Bytes bytes = writer.SerializeGenome(m_genome);
  if (bytes.empty()) {
    if (m_genome.GetGeneCount() == 0) writer.errorMessage = "Cannot save a genome with no genes";
    return fail(
        (m_kind == GenomeFileKind::Plain ? GetFailureText(m_kind) : "Failed to serialize genome data: ") +
        writer.errorMessage);
  }
  std::string error;
  if (IsArchive()) {
    if (ReadPrayFile(error, m_target.path, m_chunks))
      m_genomeChunk = IsAgents() ? FindPrayFileChunk(error, m_chunks, m_target.genomeName)
                                 : FindPrayGenomeChunk(error, m_chunks);
    // A null chunk covers both failures: the archive could not be read, or it holds no matching
    // genome. `error` has the text for either.
    if (!m_genomeChunk) return fail(GetFailureText(m_kind) + error + ExplainFailure(m_target.path, 0));
  }

  if (m_conditions.protectOthers && !m_conditions.knownGenome.empty()) {
    // `present` refers to the field in the result, so the caller learns the digest too. With "A1"
    // known and "B2" on the disk there is a conflict, unless the user agreed to "B2".
    std::string& present = m_result.present.genome = GetGenomeDigest();
    m_result.othersGenome =
        !present.empty() && present != m_conditions.knownGenome && present != m_conditions.agreed.genome;
  }
  // Planned even when the genome is already in conflict, so that one refused save reports both
  // genome and captions.
  CaptionPlan plan = PlanCaptions();
  if (m_result.HasConflict()) return m_result;

  m_result.saved = WriteGenome(error, bytes, plan);
  if (!m_result.saved)
    return fail(GetFailureText(m_kind) + error + ExplainFailure(m_target.path, bytes.size()));
  // Hashes the genome's bytes and not the container, as GetGenomeDigest does for archives, so that
  // the two can be compared.
  m_result.digest = ComputeSha256Hex(bytes.data(), bytes.size());
  Finish(std::move(plan));
  return m_result;
}

}  // namespace

GenomeSaveResult SaveGenome(const Genome& genome, const GenomeSource& target,
                            const SaveConditions& conditions) {
  // Must be taken before Save reads anything and held until the captions are written: the conflict
  // checks hold only while other copies of the program can't save in between.
  const FolderLock lock(target.path);
  return Save(genome, target, conditions).Run();
}
