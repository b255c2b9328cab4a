/*
 * Builds a window that lists a genome's notes on two tabs, one for gene notes and one for SVRule
 * notes, and shows the selected note below the list. A NotesKind gives each tab its titles and the
 * functions that collect rows and look up text, so NotesPage itself doesn't tell the kinds apart.
 * The rows are a snapshot that OnGenomeChanged renews, while the text is read from the genome when
 * it is shown or copied. Commands that act on a gene go through WithSelectedGene, which turns the
 * selected row back into a gene, and edited notes are submitted to the host's undo manager.
 */
#include "ui/dialogs/notes/NotesViewerDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/notebook.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>
#include <functional>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/queries/GeneTexts.h"
#include "notes/RtfNotes.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/dialogs/notes/GeneNotesDialog.h"
#include "ui/dialogs/notes/RichTextNotes.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ClipboardText.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"
#include "undo/GeneNotes.h"
#include "undo/UndoManager.h"
#include "undo/commands/GeneTextCommand.h"

namespace {

enum ControlId { kGeneNotesList = 8000, kRuleNotesList, kEditNote, kEditGene, kShowGene, kCopyNote };

// One note of the genome. Genes with the same key share it, and each of them has a row.
struct NoteRow {
  // Together with `rule` this identifies a row when the list is filled again. The notes themselves
  // are looked up by `key`.
  std::uint64_t geneId;
  GeneKey key;
  unsigned rule;
  wxString geneType, geneNumber, details;
  wxString preview;
  // Fill compares whole lists with this, so a gene that moved to another position is enough to
  // have the list rewritten.
  bool operator==(const NoteRow&) const = default;
};

NoteRow MakeRow(const Gene& gene, std::size_t position, unsigned rule, const std::string& details,
                const std::string& note) {
  return {gene.uniqueId,
          GeneKey::Of(gene),
          rule,
          ToWx(GetGeneShortName(gene)),
          wxString::Format(wxS("%zu"), position),
          ToWx(details),
          ToWx(NotesToPlainPreview(note))};
}

// What the two tabs don't share.
struct NotesKind {
  wxWindowID listId;
  const wchar_t* title;
  const wchar_t* detailsTitle;
  int detailsWidth;
  // Sets the order of the rows, which is also the order in the list: item n of the list is row n.
  std::vector<NoteRow> (*collect)(const Genome& genome);
  std::string (*getShownText)(const Genome& genome, const NoteRow& row);
  std::string (*getCopiedText)(const Genome& genome, const NoteRow& row);
};

std::vector<NoteRow> CollectGeneNotes(const Genome& genome) {
  std::vector<NoteRow> rows;
  for (std::size_t i = 0; i < genome.GetGeneCount(); ++i) {
    const Gene& gene = *genome.GetGene(i);
    const std::string notes = genome.captions.GetAnnotation(gene.type, gene.subtype, gene.gene_id).notes;
    if (!notes.empty()) rows.push_back(MakeRow(gene, i, 0, GetGeneLabel(&gene, &genome), notes));
  }
  return rows;
}

std::string GetGeneNotes(const Genome& genome, const NoteRow& row) {
  return genome.captions.GetAnnotation(row.key.type, row.key.subtype, row.key.id).notes;
}

// Gives a row for each rule that has notes, so one gene can have up to 16. Rule 0 is listed as
// Init, rules 1 to 15 as Update.
std::vector<NoteRow> CollectRuleNotes(const Genome& genome) {
  constexpr unsigned kRuleCount = 16;
  std::vector<NoteRow> rows;
  for (std::size_t i = 0; i < genome.GetGeneCount(); ++i) {
    const Gene& gene = *genome.GetGene(i);
    if (!gene.HasSVRules()) continue;
    for (unsigned rule = 0; rule < kRuleCount; ++rule) {
      const SVNoteStruct notes = genome.ruleNotes.GetNotes(gene.type, gene.subtype, gene.gene_id, rule);
      if (notes.IsEmpty()) continue;
      const auto isFilled = [](const std::string& note) { return !note.empty(); };
      // The preview comes from the general note or, without one, from the first filled instruction
      // note. This relies on IsEmpty being true when there is neither, since the search result is
      // dereferenced.
      const std::string& first = notes.generalNote.empty()
                                     ? *std::ranges::find_if(notes.instructionNotes, isFilled)
                                     : notes.generalNote;
      rows.push_back(MakeRow(gene, i, rule, rule == 0 ? "Init" : "Update", first));
    }
  }
  return rows;
}

// Empty notes are left out, but the others keep their index. With instruction notes "a" at 0 and
// "b" at 2 and no general note, the shown text is "Instruction Notes:", "  [0] a" and "  [2] b" on
// three lines, and the copied text is "[0] a" and "[2] b".
std::string DescribeRuleNotes(const Genome& genome, const NoteRow& row, std::string_view generalTitle,
                              std::string_view linesTitle, std::string_view indent) {
  const SVNoteStruct notes = genome.ruleNotes.GetNotes(row.key.type, row.key.subtype, row.key.id, row.rule);
  std::string text;
  if (!notes.generalNote.empty()) text.append(generalTitle).append(notes.generalNote).append("\n\n");
  for (std::size_t i = 0; i < notes.instructionNotes.size(); ++i) {
    if (notes.instructionNotes[i].empty()) continue;
    // The exchange leaves an empty title behind, so the heading stands just once, before the first
    // filled note, and not at all when there is none.
    text.append(std::exchange(linesTitle, {})).append(indent);
    text += "[" + std::to_string(i) + "] " + notes.instructionNotes[i] + "\n";
  }
  return text;
}
std::string GetShownRuleNotes(const Genome& genome, const NoteRow& row) {
  return DescribeRuleNotes(genome, row, "General Rule Notes:\n", "Instruction Notes:\n", "  ");
}
std::string GetCopiedRuleNotes(const Genome& genome, const NoteRow& row) {
  return DescribeRuleNotes(genome, row, "General Notes:\n", "", "");
}

// Pages keep a reference to their kind, so these have to outlive the window.
constexpr NotesKind kGeneNotes{kGeneNotesList,   L"Gene Notes", L"Description", 200,
                               CollectGeneNotes, GetGeneNotes,  GetGeneNotes};
constexpr NotesKind kRuleNotes{kRuleNotesList,   L"SVRule Notes",   L"Rule Type",      80,
                               CollectRuleNotes, GetShownRuleNotes, GetCopiedRuleNotes};

// A tab: the list of notes, and below it the selected one.
class NotesPage : public wxPanel {
 public:
  NotesPage(wxNotebook* parent, const NotesKind& kind);

  void Fill(const Genome& genome);  // with the same note selected as before
  void ShowNote(const Genome& genome);
  const NoteRow* GetSelectedRow() const;
  wxRect GetSelectedRect() const;  // in the list
  DarkModeListCtrl& GetList() { return *m_list; }
  const NotesKind& GetKind() const { return m_kind; }

 private:
  // Gives -1 when nothing is selected. The list allows a single selection, so the first hit is the
  // one.
  long GetSelection() const { return m_list->GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED); }
  void FitPreviewColumn();

  const NotesKind& m_kind;
  DarkModeListCtrl* m_list;
  wxRichTextCtrl* m_preview;
  std::vector<NoteRow> m_rows;
  // What was last loaded into the preview. It starts empty, like the control.
  std::string m_shownText;
};

// Has to match the order of the AppendColumn calls below, as do the numbers 0 to 2 in Fill.
constexpr int kPreviewColumn = 3;

NotesPage::NotesPage(wxNotebook* parent, const NotesKind& kind) : wxPanel(parent), m_kind(kind) {
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  const int border = FromDIP(5);
  m_list = new DarkModeListCtrl(this, kind.listId, wxDefaultPosition, FromDIP(wxSize(870, 260)),
                                wxLC_REPORT | wxLC_SINGLE_SEL);
  m_list->AppendColumn(wxS("Gene Type"), wxLIST_FORMAT_LEFT, FromDIP(120));
  m_list->AppendColumn(wxS("Gene #"), wxLIST_FORMAT_LEFT, FromDIP(60));
  m_list->AppendColumn(kind.detailsTitle, wxLIST_FORMAT_LEFT, FromDIP(kind.detailsWidth));
  m_list->AppendColumn(wxS("Note Preview"), wxLIST_FORMAT_LEFT, FromDIP(400));
  // The list has to handle the event itself as well, hence the Skip. The column is fitted after
  // that, when the list has its new client size.
  m_list->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    event.Skip();
    CallAfter([this] { FitPreviewColumn(); });
  });
  sizer->Add(m_list, 1, wxEXPAND | wxALL, border);
  sizer->Add(new wxStaticText(this, wxID_ANY, wxS("Note Preview (click a note to view):")), 0,
             wxLEFT | wxRIGHT | wxTOP, border);
  wxRichTextAttr style;
  style.SetFont(wxFont(wxFontInfo(13)));
  style.SetTextColour(*wxBLACK);
  m_preview = CreateNotesControl(this, FromDIP(wxSize(870, 150)), style, false);
  sizer->Add(m_preview, 0, wxEXPAND | wxALL, border);
  SetSizer(sizer);
}

void NotesPage::Fill(const Genome& genome) {
  // The row is copied because the pointer leads into m_rows, which is replaced below.
  const NoteRow* row = GetSelectedRow();
  const NoteRow selected = row ? *row : NoteRow{};
  std::vector<NoteRow> rows = m_kind.collect(genome);
  // Equal rows don't mean equal notes: a rule's row has a preview of one note only, though the
  // rule can have several. So the text is looked up even when the list can stay as it is.
  if (rows == m_rows) return ShowNote(genome);
  m_rows = std::move(rows);
  // Items are reused. When 5 rows become 3, items 4 and 3 are deleted and 0 to 2 get new texts;
  // when there are more rows than before, items are added at the end. The last column is left to
  // FitPreviewColumn.
  while (m_list->GetItemCount() > static_cast<int>(m_rows.size()))
    m_list->DeleteItem(m_list->GetItemCount() - 1);
  for (long item = 0; item < static_cast<long>(m_rows.size()); ++item) {
    const NoteRow& shown = m_rows[static_cast<std::size_t>(item)];
    if (item == m_list->GetItemCount()) m_list->InsertItem(item, wxString());
    m_list->SetItem(item, 0, shown.geneType);
    m_list->SetItem(item, 1, shown.geneNumber);
    m_list->SetItem(item, 2, shown.details);
  }
  FitPreviewColumn();

  // After the rewrite the selection is still on the old index, which may now be another note. It
  // moves to the row with the same gene and rule, or is cleared if that row is gone.
  const auto found = std::ranges::find_if(m_rows, [&selected](const NoteRow& each) {
    return each.geneId == selected.geneId && each.rule == selected.rule;
  });
  constexpr long kState = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
  if (found != m_rows.end())
    m_list->SetItemState(static_cast<long>(found - m_rows.begin()), kState, kState);
  else if (GetSelection() >= 0)
    m_list->SetItemState(GetSelection(), 0, kState);
  ShowNote(genome);
}

// The last column takes the width that is left, and texts show where they were cut.
void NotesPage::FitPreviewColumn() {
  constexpr int kLetterWidth = 7;
  constexpr int kFewestLetters = 20;
  // At 100% scaling, a client width of 870 with columns of 120, 60 and 200 leaves 870 - 5 - 380 =
  // 485 for the preview. With 100 or less to spare the column keeps its width, and the list can be
  // scrolled sideways.
  int width = m_list->GetClientSize().GetWidth() - FromDIP(5);
  for (int column = 0; column < kPreviewColumn; ++column) width -= m_list->GetColumnWidth(column);
  if (width > FromDIP(100)) m_list->SetColumnWidth(kPreviewColumn, width);

  // Letters are taken to be 7 wide on average, so a column of 485 has room for 69 of them. A
  // longer preview is cut there and gets the dots; no text is cut to fewer than 20.
  const std::size_t length =
      std::max(m_list->GetColumnWidth(kPreviewColumn) / FromDIP(kLetterWidth), kFewestLetters);
  for (std::size_t i = 0; i < m_rows.size(); ++i) {
    const wxString& preview = m_rows[i].preview;
    m_list->SetItem(static_cast<long>(i), kPreviewColumn,
                    preview.length() > length ? preview.Left(length) + wxS("...") : preview);
  }
}

// Without a selection the text is empty, which clears the preview.
void NotesPage::ShowNote(const Genome& genome) {
  const NoteRow* row = GetSelectedRow();
  std::string text = row ? m_kind.getShownText(genome, *row) : std::string();
  if (text == m_shownText) return;  // which may be scrolled
  m_shownText = std::move(text);
  LoadNotesIntoRichText(*m_preview, m_shownText);
}

const NoteRow* NotesPage::GetSelectedRow() const {
  const long row = GetSelection();
  return row < 0 ? nullptr : &m_rows.at(static_cast<std::size_t>(row));
}

// Needs a selected row. ShowMenu checks for one before it asks.
wxRect NotesPage::GetSelectedRect() const {
  wxRect rect;
  m_list->GetItemRect(GetSelection(), rect);
  return rect;
}

// The genome can go away while this window exists, so handlers ask GetGenome each time and cope
// with null. Rows are never taken as proof that their gene still exists.
class NotesViewerDialog : public GenomeWindow<wxDialog> {
 public:
  explicit NotesViewerDialog(PanelHost& host);

 private:
  void AddPage(const NotesKind& kind);
  // The cast holds because AddPage puts nothing but NotesPage objects into the notebook.
  NotesPage& GetCurrentPage() { return static_cast<NotesPage&>(*m_notebook->GetCurrentPage()); }
  Gene* FindGene(const NoteRow& row) const;

  void OnGenomeChanged() override;
  void ShowMenu(NotesPage& page, bool fromKeyboard);
  // On the gene of the selected note. Tells the user when it is gone.
  void WithSelectedGene(const std::function<void(Gene&)>& action);
  void EditGeneNotes(const Gene& gene);
  void CopyNote();

  PanelHost& m_host;
  wxNotebook* m_notebook;
};

NotesViewerDialog::NotesViewerDialog(PanelHost& host)
    : GenomeWindow(&host, wxS("View All Notes")), m_host(host) {
  const int border = FromDIP(5);
  m_notebook = new wxNotebook(this, wxID_ANY);
  AddPage(kGeneNotes);
  AddPage(kRuleNotes);

  auto* close = new wxButton(this, wxID_CLOSE, wxS("Close"));
  auto* main = new wxBoxSizer(wxVERTICAL);
  main->Add(m_notebook, 1, wxEXPAND | wxALL, border);
  main->Add(close, 0, wxALIGN_RIGHT | wxALL, border * 2);
  // Fitting sets the smallest size the window can have; the size after it is the one it opens
  // with.
  SetSizerAndFit(main);
  SetSize(FromDIP(wxSize(900, 600)));

  close->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Close(); });
  BindAction(*this, wxEVT_MENU, kEditNote,
             [this] { WithSelectedGene([this](Gene& gene) { EditGeneNotes(gene); }); });
  BindAction(*this, wxEVT_MENU, kEditGene, [this] {
    WithSelectedGene([this](Gene& gene) {
      m_host.ShowGeneEditorPage();
      OpenGeneEditor(m_host, &gene);
    });
  });
  BindAction(*this, wxEVT_MENU, kShowGene, [this] {
    WithSelectedGene([this](Gene& gene) { m_host.GoToGene(GetGenome()->IndexOf(&gene)); });
  });
  BindAction(*this, wxEVT_MENU, kCopyNote, [this] { CopyNote(); });
  GetCurrentPage().GetList().SetFocus();
  CentreDialog(*this);
}

void NotesViewerDialog::AddPage(const NotesKind& kind) {
  auto* page = new NotesPage(m_notebook, kind);
  m_notebook->AddPage(page, kind.title);
  // Needs an open genome. ShowNotesViewer makes sure of that before it creates the window.
  page->Fill(*GetGenome());
  DarkModeListCtrl& list = page->GetList();
  list.Bind(wxEVT_LIST_ITEM_SELECTED, [this, page](wxListEvent&) {
    if (const Genome* genome = GetGenome()) page->ShowNote(*genome);
  });
  list.Bind(wxEVT_LIST_ITEM_ACTIVATED,
            [this](wxListEvent&) { WithSelectedGene([this](Gene& gene) { EditGeneNotes(gene); }); });
  // A context menu asked for with the keyboard comes without a mouse position, which the toolkit
  // reports as wxDefaultPosition.
  list.Bind(wxEVT_CONTEXT_MENU, [this, page](wxContextMenuEvent& event) {
    ShowMenu(*page, event.GetPosition() == wxDefaultPosition);
  });
}

// Notes are written in other windows, too.
void NotesViewerDialog::OnGenomeChanged() {
  const Genome* genome = GetGenome();
  if (!genome) return;
  for (std::size_t i = 0; i < m_notebook->GetPageCount(); ++i)
    static_cast<NotesPage*>(m_notebook->GetPage(i))->Fill(*genome);
}

// The row's own gene, or after it has gone or got another ID one that still has the note.
Gene* NotesViewerDialog::FindGene(const NoteRow& row) const {
  const Genome* genome = GetGenome();
  if (!genome) return nullptr;
  Gene* gene = genome->FindGeneByUniqueId(row.geneId);
  if (gene && GeneKey::Of(*gene) == row.key) return gene;
  // Notes belong to type, subtype and ID, so another gene with the same three serves as well. The
  // first one found is taken.
  for (Gene* other : genome->GetGenesOfSubtype(row.key.type, row.key.subtype))
    if (other->gene_id == row.key.id) return other;
  return nullptr;
}

void NotesViewerDialog::ShowMenu(NotesPage& page, bool fromKeyboard) {
  if (!page.GetSelectedRow()) return;
  wxMenu menu;
  menu.Append(kEditNote, wxS("Edit Note"));
  menu.Append(kEditGene, wxS("Edit Gene"));
  menu.Append(kShowGene, wxS("Show in Gene Editor"));
  menu.AppendSeparator();
  menu.Append(kCopyNote, wxS("Copy Note Text"));
  // The rectangle is in the list's coordinates, so the list has to open the menu. Its command
  // events travel up through the parents to the handlers bound to the dialog. With the mouse, the
  // menu opens at the pointer.
  if (fromKeyboard)
    page.GetList().PopupMenu(&menu, page.GetSelectedRect().GetBottomLeft());
  else
    PopupMenu(&menu);
}

void NotesViewerDialog::WithSelectedGene(const std::function<void(Gene&)>& action) {
  const NoteRow* row = GetCurrentPage().GetSelectedRow();
  if (!row) return;
  if (Gene* gene = FindGene(*row))
    action(*gene);
  else
    wxMessageBox(wxS("Could not find gene"), wxS("Error"), wxOK | wxICON_ERROR, this);
}

void NotesViewerDialog::EditGeneNotes(const Gene& gene) {
  // The gene may be deleted, or the whole genome closed, before the notes dialog returns. `gene`
  // isn't used after that; its ID is, to look it up again.
  const std::uint64_t geneId = gene.uniqueId;
  const auto notes = ShowGeneNotesDialog(
      this, GetGenome()->captions.GetAnnotation(gene.type, gene.subtype, gene.gene_id).notes);
  const Genome* genome = GetGenome();
  // The command takes a position, and the one from before the dialog may no longer be right. With
  // no genome it is -1 and nothing is submitted.
  const int position = genome ? genome->IndexOf(genome->FindGeneByUniqueId(geneId)) : -1;
  if (notes && position >= 0)
    m_host.GetUndoManager().Submit(std::make_unique<EditGeneNotesCommand>(m_host, position, *notes));
  // Fills the lists even after a cancel, which costs little because unchanged rows are left alone.
  OnGenomeChanged();
}

void NotesViewerDialog::CopyNote() {
  NotesPage& page = GetCurrentPage();
  const NoteRow* row = page.GetSelectedRow();
  const Genome* genome = GetGenome();
  if (row && genome) CopyTextToClipboard(page.GetKind().getCopiedText(*genome, *row));
}

}  // namespace

// The constructor reads the genome without checking it, so the check has to stay in front of it.
// Show returns at once, and the window goes on living without a pointer to it here.
void ShowNotesViewer(PanelHost& host) {
  const Genome* genome = host.GetGenome();
  if (genome && genome->GetGeneCount() > 0)
    (new NotesViewerDialog(host))->Show();
  else
    wxMessageBox(wxS("Open a genome that contains genes."), wxS("View All Notes"), wxOK | wxICON_INFORMATION,
                 host.GetWindow());
}
