/*
 * Turns the user's wishes about the selected genes into commands for the undo history. The
 * functions take the selection as genome positions, return quietly when they can't run, ask what
 * they need to know, and only then submit a command or open an editor. Deleting and cutting meet
 * in TakeOutGenes, while dragging and the position dialog meet in MoveGenes. The helpers at the
 * top read numbers and put the questions.
 */
#include <wx/msgdlg.h>
#include <wx/textdlg.h>
#include <wx/valtext.h>

#include <algorithm>
#include <charconv>

#include "model/queries/DeleteCheck.h"
#include "model/queries/GeneMoves.h"
#include "model/queries/GeneTexts.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/GeneSidebar.h"
#include "ui/editor/NewGeneDialog.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ToWx.h"
#include "undo/UndoManager.h"
#include "undo/commands/BatchGeneCommand.h"
#include "undo/commands/ChangeIDCommand.h"
#include "undo/commands/DeleteGeneCommand.h"
#include "undo/commands/GeneTextCommand.h"
#include "undo/commands/MoveGeneCommand.h"

// What the page does to genes.

namespace {

// Nothing unless the whole answer is a number from 0 to below the limit.
std::optional<std::size_t> ReadNumber(const wxString& answer, std::size_t limit) {
  const std::string text = FromWx(wxString(answer).Trim().Trim(false));
  std::size_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The number must reach to the end of the text: \"12a\" stops early and is refused, as are
  // \"-1\", an empty text and a number too big for size_t. With a limit of 256, \" 255 \" gives
  // 255 and \"256\" nothing.
  const bool isNumber = error == std::errc() && end == text.data() + text.size() && !text.empty();
  return isNumber && number < limit ? std::optional(number) : std::nullopt;
}

// Keeps the question open, with what was typed, until the answer is a number below the limit.
class NumberValidator : public wxTextValidator {
 public:
  NumberValidator(std::size_t limit, const wxString& complaint) : m_limit(limit), m_complaint(complaint) {}
  // The toolkit keeps a clone of the validator that it is given. Without this override the clone
  // would be a plain wxTextValidator that has lost the limit and the complaint.
  wxObject* Clone() const override { return new NumberValidator(*this); }

  bool Validate(wxWindow* parent) override {
    const wxString answer = GetTextEntry()->GetValue();
    // An empty answer may close the dialog. ReadNumber then finds nothing in it, so it counts as
    // no answer, like Cancel.
    if (answer.empty() || ReadNumber(answer, m_limit)) return true;
    wxMessageBox(m_complaint, wxS("Invalid Input"), wxOK | wxICON_ERROR, parent);
    GetWindow()->SetFocus();
    GetTextEntry()->SelectAll();
    return false;
  }

 private:
  std::size_t m_limit;
  wxString m_complaint;
};

// Nothing when the user gives no answer.
std::optional<std::size_t> AskForNumber(wxWindow* parent, const wxString& question, const wxString& title,
                                        std::size_t number, std::size_t limit, const wxString& complaint) {
  wxTextEntryDialog dialog(parent, question, title, wxString::Format(wxS("%zu"), number));
  dialog.SetTextValidator(NumberValidator(limit, complaint));
  // The validator has let through nothing but an empty text or a number below the same limit.
  return dialog.ShowModal() == wxID_OK ? ReadNumber(dialog.GetValue(), limit) : std::nullopt;
}

wxString DescribeGene(const Gene* gene) {
  return ToWx(GetGeneLabel(gene));
}

// Gives the first match in genome order. The gene being changed can't turn up itself, because
// ChangeSelectedGeneId calls this only with an ID other than its own.
std::optional<std::size_t> FindGene(const Genome& genome, const Gene& kind, std::uint8_t id) {
  for (std::size_t position = 0; position < genome.GetGeneCount(); ++position) {
    const Gene* gene = genome.GetGene(position);
    if (gene->type == kind.type && gene->subtype == kind.subtype && gene->gene_id == id) return position;
  }
  return std::nullopt;
}

bool ConfirmSharedId(wxWindow* parent, const Genome& genome, std::size_t other, std::size_t id) {
  const wxString text = wxString::Format(
      wxS("Gene #%zu (%s) already has ID %zu.\n\nGenes of one type that share an ID share one caption and "
          "one set of rule notes, so this gene would show that gene's and lose its own.\n\nWhen creatures "
          "breed, the engines line the parents' genomes up by gene type, subtype and ID, so two genes "
          "sharing an ID that aren't next to each other can make offspring repeat or lose the genes between "
          "them.\n\nGive this gene ID %zu anyway?"),
      other, DescribeGene(genome.GetGene(other)), id, id);
  return wxMessageBox(text, wxS("Duplicate ID"), wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, parent) == wxYES;
}

// Names at most five genes so that the message stays short. Eight broken references give five
// lines and \"... and 3 more\".
bool ConfirmBrokenReferences(wxWindow* parent, const std::vector<Gene*>& broken) {
  constexpr std::size_t kMostListed = 5;
  wxString text =
      wxS("WARNING: Deleting the selection will break references from the genes listed below.\n\n");
  for (std::size_t i = 0; i < std::min(broken.size(), kMostListed); ++i)
    text += wxS("- ") + ToWx(broken[i]->GetSummary()) + wxS("\n");
  if (broken.size() > kMostListed)
    text += wxString::Format(wxS("... and %zu more\n"), broken.size() - kMostListed);
  text += wxS("\nDelete the selection anyway?");
  return wxMessageBox(text, wxS("Delete Genes - Dependency Warning"),
                      wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, parent) == wxYES;
}

bool ConfirmDelete(wxWindow* parent, const Genome& genome, const std::vector<std::size_t>& genes) {
  const bool one = genes.size() == 1;
  const wxString text = one ? wxString::Format(wxS("Delete gene %zu (%s)?"), genes.front(),
                                               DescribeGene(genome.GetGene(genes.front())))
                            : wxString::Format(wxS("Delete %zu selected genes?"), genes.size());
  return wxMessageBox(text, one ? wxS("Delete Gene") : wxS("Delete Genes"), wxYES_NO | wxICON_QUESTION,
                      parent) == wxYES;
}

}  // namespace

void GeneEditorPanel::EditSelectedGene() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  PanelHost* host = GetHost();
  // The selection comes in the order of the rows, so in a sorted list \"first\" means the topmost
  // selected row, not the lowest position.
  if (host && !selected.empty()) OpenGeneEditor(*host, GetGenome()->GetGene(selected.front()));
}

bool GeneEditorPanel::CanBatchEditSelectedGenes(bool selectFields) const {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  // The order matters: the first gene is looked at only after CanBatchEdit has accepted the genome
  // and the selection.
  return CanBatchEdit(GetGenome(), selected) &&
         (!selectFields || !GetFieldChoiceObstacle(*GetGenome()->GetGene(selected.front())));
}

void GeneEditorPanel::BatchEditSelectedGenes(bool selectFields) {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  PanelHost* host = GetHost();
  if (host && selected.size() > 1) OpenBatchEditor(*host, selected, selectFields);
}

void GeneEditorPanel::RenameSelectedGene() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  PanelHost* host = GetHost();
  if (!host || selected.empty()) return;
  const wxString label = DescribeGene(GetGenome()->GetGene(selected.front()));
  const wxString answer =
      wxGetTextFromUser(wxS("Enter new description for this gene:"), wxS("Rename"), label, this);
  // Cancel gives an empty text too, so a gene can't be given an empty name here. An unchanged name
  // makes no undo step.
  if (answer.empty() || answer == label) return;
  host->GetUndoManager().Submit(std::make_unique<RenameGeneCommand>(*host, selected.front(), FromWx(answer)));
}

void GeneEditorPanel::ChangeSelectedGeneId() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  PanelHost* host = GetHost();
  if (!host || selected.empty()) return;
  const Genome& genome = *GetGenome();
  const Gene& gene = *genome.GetGene(selected.front());
  // The limit of 256 is what lets the answer fit into a std::uint8_t without loss below.
  const auto id = AskForNumber(this, wxS("Enter new ID for this gene:"), wxS("Change Gene ID"), gene.gene_id,
                               256, wxS("Invalid ID. Please enter a number between 0 and 255."));
  if (!id || *id == gene.gene_id) return;
  const auto other = FindGene(genome, gene, static_cast<std::uint8_t>(*id));
  if (other && !ConfirmSharedId(this, genome, *other, *id)) return;
  host->GetUndoManager().Submit(
      std::make_unique<ChangeIDCommand>(*host, selected.front(), static_cast<std::uint8_t>(*id),
                                        Preferences::GetOptions().autoUpdatePastedGeneIDs));
}

bool GeneEditorPanel::CheckGenusDeletion(const std::vector<std::size_t>& positions) {
  if (!GetGenome()) return false;
  // The leading :: calls the free function from DeleteCheck.h. Without it the name would mean this
  // member, which takes no genome. An empty result means that the deletion is allowed.
  const auto refusal = ::CheckGenusDeletion(*GetGenome(), positions);
  if (refusal) wxMessageBox(ToWx(refusal->reason), ToWx(refusal->title), wxOK | wxICON_WARNING, this);
  return !refusal;
}

void GeneEditorPanel::DeleteSelectedGenes() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  if (!GetHost() || selected.empty() || !CheckGenusDeletion(selected)) return;

  const std::vector<Gene*> broken = FindBrokenReferences(*GetGenome(), selected);
  // One question at most: the warning about broken references takes the place of the plain one.
  // The sidebar's option to skip the prompt silences just the plain one, so a deletion that breaks
  // references is asked about even then.
  if (!broken.empty() ? !ConfirmBrokenReferences(this, broken)
                      : !m_sidebar->IsDeletePromptSkipped() && !ConfirmDelete(this, *GetGenome(), selected))
    return;

  TakeOutGenes(selected, "Delete Multiple Genes");
}

// A single gene gives the step a name of its own, and leaves the selection to the next row. In a sorted or
// filtered list that isn't the next gene of the genome.
void GeneEditorPanel::TakeOutGenes(std::vector<std::size_t> genes, const char* stepName) {
  // Checks nothing itself. Callers must have made sure of a host, a selection that isn't empty and
  // the approval of CheckGenusDeletion.
  PanelHost& host = *GetHost();
  if (genes.size() == 1) {
    // Looked up before the deletion, because afterwards the position belongs to another gene.
    const long row = m_list->FindRow(genes.front());
    host.GetUndoManager().Submit(std::make_unique<DeleteGeneCommand>(host, genes.front()));
    // The row that was freed now shows the gene that followed. After the last of ten rows, row 9,
    // the new last row 8 is taken. In an empty list the row is -1, which has no gene.
    if (const auto next = m_list->GetGeneIndex(std::min(row, m_list->GetItemCount() - 1L)))
      SelectGenes({*next}, EditHost::Scroll::ToFirst);
    return;
  }
  auto batch = std::make_unique<BatchGeneCommand>(stepName, BatchGeneCommand::Kind::Delete);
  // With 2, 5 and 8 selected, deleting 2 first would shift the others to 4 and 7, and the next
  // command would take out a gene that nobody chose.
  std::ranges::sort(genes, std::greater());  // so that the others keep their positions
  for (const std::size_t position : genes) batch->Add(std::make_unique<DeleteGeneCommand>(host, position));
  // Submitted as one command, so a single undo brings all of them back.
  host.GetUndoManager().Submit(std::move(batch));
}

void GeneEditorPanel::CreateGene() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  // Without a selection no position is passed on, and the gene goes to the end.
  if (PanelHost* host = GetHost())
    CreateNewGene(*host, selected.empty() ? std::nullopt : std::optional(selected.front()));
}

void GeneEditorPanel::MoveGenes(const std::vector<std::size_t>& genes, std::size_t target, bool scroll) {
  PanelHost* host = GetHost();
  // A drop on the place where the genes already stand leaves no step in the undo history.
  if (host && GetGenome() && ChangesOrder(*GetGenome(), genes, target))
    host->GetUndoManager().Submit(MoveGeneCommand::ToPosition(*host, genes, target, scroll));
}

void GeneEditorPanel::MoveGenesBy(const std::vector<std::size_t>& genes, int offset) {
  PanelHost* host = GetHost();
  // LimitMoveOffset serves as a test here: when it leaves nothing of the offset, no command is
  // made. The command itself gets the offset as it came in.
  if (host && GetGenome() && LimitMoveOffset(*GetGenome(), genes, offset) != 0)
    host->GetUndoManager().Submit(MoveGeneCommand::ByOffset(*host, genes, offset));
}

void GeneEditorPanel::AskForPosition() {
  const std::vector<std::size_t> selected = GetSelectedGeneIndices();
  if (selected.size() != 1) return;
  // At least 1, since a gene is selected, so count - 1 can't wrap around.
  const std::size_t count = GetGenome()->GetGeneCount();
  const auto position = AskForNumber(
      this, wxS("Enter the new gene position. The first position is 0."), wxS("Move to Position"),
      selected.front(), count,
      wxString::Format(wxS("Invalid position. Please enter a number between 0 and %zu."), count - 1));
  // The user names the final position, but MoveGenes wants the gene to stand before as the genome
  // is now. For gene 2 to end up at 5, it has to go before the gene that is now at 6.
  if (position) MoveGenes(selected, FindMoveTarget(*GetGenome(), selected, *position));
}
