/*
 * Shows a gene's rule and its notes in tabs and holds the user's changes until they are saved.
 * Each page keeps two states: what the user has now, and what the gene and genome held at the last
 * Load. Comparing a state with the stored one tells Load what another edit has changed, and tells
 * SaveRule and HasChangedNotes what the user has changed. RulePages passes each call on to its two
 * pages, and its Create must come before all others because the page pointers are null until then.
 */
#include "ui/dialogs/rules/RulePage.h"

#include <wx/button.h>
#include <wx/notebook.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>

#include <algorithm>

#include "model/core/Genome.h"
#include "model/genes/BrainTractGene.h"
#include "ui/dialogs/framework/BatchBanner.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/dialogs/rules/SVRuleDialog.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ToWx.h"

namespace {

// Indexed by BrainRule, so the entries must stay in the order of its values.
constexpr struct {
  const char* title;
  const char* lobeField;
  const char* tractField;
} kRules[] = {{"Initialization Rule", "sv_initialize_neuron", "sv_initialize_dendrite"},
              {"Update Rule", "sv_update_neuron", "sv_update_dendrite"}};

bool IsTract(const Gene* gene) {
  return As<BrainTractGene>(gene) != nullptr;
}

// Scrolling controls can't be laid out in no space at all, and a page gets its size only later.
wxSize GetFirstSize(const wxWindow& window) {
  return window.FromDIP(wxSize(500, 400));
}

// Line n stands beside line n of the rule.
wxString FormatRuleComments(const SVNoteStruct& notes) {
  wxString text;
  for (const std::string& note : notes.instructionNotes) text += ToWx(note) + wxS("\n");
  // Removes the empty lines at the end only. Empty lines before a note must stay, or the note
  // would no longer stand beside its line of the rule.
  return text.Trim();
}

}  // namespace

RulePage::RulePage(wxBookCtrlBase* book, const DialogContext& context, BrainRule rule, wxWindowID buttonId)
    : wxPanel(book, wxID_ANY, wxDefaultPosition, GetFirstSize(*book)),
      m_context(context),
      m_which(rule),
      m_tabs(new wxNotebook(this, wxID_ANY, wxDefaultPosition, GetFirstSize(*book))) {
  LayOutPagesBeforeFirstAllocation(m_tabs);
  // The order of these three calls sets the tab numbers; SelectRuleTab relies on the rule being
  // number 1.
  m_generalNote = AddTextPage(wxS("Notes"), 0);
  m_ruleText = AddTextPage(wxS("Rule"), wxTE_READONLY | wxTE_WORDWRAP);
  m_comments = AddTextPage(wxS("Comments"), wxTE_READONLY);
  m_ruleText->SetFont(wxFont(wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT).GetPointSize(),
                             wxFONTFAMILY_TELETYPE, wxFONTSTYLE_NORMAL, wxFONTWEIGHT_NORMAL));
  // Stays until ShowRule replaces it; Load returns early for a gene without such a rule.
  m_ruleText->ChangeValue(wxS("None"));

  auto* button = new wxButton(this, buttonId, wxS("Edit Rule"));
  button->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { EditRule(); });
  const Gene* gene = context.ResolveGene();
  const char* field = IsTract(gene) ? kRules[rule].tractField : kRules[rule].lobeField;
  // In batches the button is left out here, because it gets a tooltip of its own below.
  GeneValueTooltips::SetForField({m_ruleText, context.IsBatch() ? nullptr : button}, gene, field);
  if (context.IsBatch()) {
    button->Disable();
    button->SetToolTip(wxS("SVRules cannot be batch edited"));
    m_generalNote->SetEditable(false);
    m_generalNote->SetToolTip(wxS("Rule notes cannot be batch edited"));
  }

  auto* sizer = new wxBoxSizer(wxVERTICAL);
  if (context.IsBatch())
    sizer->Add(CreateBatchBanner(this, *context.GetGenome(), context.ResolveBatchGenes()), 0,
               wxEXPAND | wxALL, FromDIP(5));
  sizer->Add(m_tabs, 1, wxEXPAND | wxALL, FromDIP(5));
  sizer->Add(button, 0, wxALIGN_RIGHT | wxALL, FromDIP(5));
  SetSizer(sizer);
  book->AddPage(this, ToWx(kRules[rule].title));
}

wxTextCtrl* RulePage::AddTextPage(const wxString& title, long style) {
  auto* page = new wxPanel(m_tabs, wxID_ANY, wxDefaultPosition, GetFirstSize(*m_tabs));
  auto* text = new wxTextCtrl(page, wxID_ANY, wxString(), wxDefaultPosition, GetFirstSize(*page),
                              wxTE_MULTILINE | style);
  text->SetMinSize(FromDIP(wxSize(-1, 260)));
  page->SetSizer(new wxBoxSizer(wxVERTICAL));
  page->GetSizer()->Add(text, 1, wxEXPAND | wxALL, FromDIP(5));
  m_tabs->AddPage(page, title);
  return text;
}

// Compares the gene with the stored state, not with the user's. If the stored rule is A and the
// user has made it B, loading A again keeps B, while loading C replaces it. Rule, line notes and
// general note are decided separately.
void RulePage::Load(const Gene& gene) {
  const SVRule* rule = FindSVRule(gene, m_which);
  if (!rule) return;
  const Genome* genome = m_context.GetGenome();
  const SVNoteStruct notes =
      genome ? genome->ruleNotes.GetNotes(gene.type, gene.subtype, gene.gene_id, m_which) : SVNoteStruct();
  // Must come before m_storedRule is updated below, or the comparison would find no difference.
  if (*rule != m_storedRule) m_rule = *rule;
  if (notes.instructionNotes != m_storedNotes.instructionNotes)
    m_notes.instructionNotes = notes.instructionNotes;
  if (notes.generalNote != m_storedNotes.generalNote) {
    m_generalNote->ChangeValue(ToWx(notes.generalNote));
    // From here on IsModified must mean that the user has typed, since SaveNotes and
    // HasChangedNotes go by it.
    m_generalNote->DiscardEdits();
  }
  m_storedRule = *rule;
  m_storedNotes = notes;
  ShowRule();
}

void RulePage::SaveRule(Gene& gene) const {
  SVRule* rule = FindSVRule(gene, m_which);
  // Without a change by the user, the gene's own rule isn't touched.
  if (rule && m_rule != m_storedRule) *rule = m_rule;
}

void RulePage::SaveNotes(SVNoteStruct& notes) const {
  notes.instructionNotes = m_notes.instructionNotes;
  // The control may show a text otherwise than it is stored.
  if (m_generalNote->IsModified()) notes.generalNote = FromWx(m_generalNote->GetValue());
}

bool RulePage::HasChangedNotes() const {
  // A general note that was typed and then restored by hand doesn't count as changed, because the
  // text is compared too.
  return m_notes.instructionNotes != m_storedNotes.instructionNotes ||
         (m_generalNote->IsModified() && FromWx(m_generalNote->GetValue()) != m_storedNotes.generalNote);
}

void RulePage::ShowRule() {
  // The gene is needed for its game, which the text of the rule depends on. Without a gene the old
  // text stays.
  const Gene* gene = m_context.ResolveGene();
  if (!gene) return;
  wxString text;
  for (const std::string& line : m_rule.ToLines(gene->GetKnownGame())) text += ToWx(line) + wxS("\n");
  if (IsTract(gene)) text.Trim();
  m_ruleText->ChangeValue(text);
  m_comments->ChangeValue(FormatRuleComments(m_notes));
}

void RulePage::SelectRuleTab() {
  m_tabs->SetSelection(1);
}

void RulePage::EditRule() {
  if (!m_context.ResolveGene()) return;
  // Changes only this page's copies. The stored copies stay as they are, so the edit is recognised
  // as a change until it is saved.
  if (SVRuleUtils::EditSVRule(wxGetTopLevelParent(this), m_rule, m_notes, m_context.GetGenome())) ShowRule();
}

void RulePages::Create(wxBookCtrlBase* book, const DialogContext& context, wxWindowID firstButtonId) {
  // The pages are child windows of the book, which destroys them; the pointers here don't own
  // them. With a first ID of 500, the buttons get 500 and 501.
  for (const BrainRule rule : {InitRule, UpdateRule})
    m_pages[rule] = new RulePage(book, context, rule, firstButtonId + static_cast<int>(rule));
}

void RulePages::Load(const Gene& gene) {
  for (RulePage* page : m_pages) page->Load(gene);
}

void RulePages::SaveRules(Gene& gene) const {
  for (const RulePage* page : m_pages) page->SaveRule(gene);
}

void RulePages::SaveNotes(std::array<SVNoteStruct, 2>& notes) const {
  // The notes are indexed like the pages, the initialization rule first.
  for (std::size_t rule = 0; rule < notes.size(); ++rule) m_pages[rule]->SaveNotes(notes[rule]);
}

bool RulePages::HaveChangedNotes() const {
  return std::ranges::any_of(m_pages, &RulePage::HasChangedNotes);
}

void RulePages::ShowRules() {
  for (RulePage* page : m_pages) page->ShowRule();
}

void SelectEditorPage(wxBookCtrlBase& book, int page) {
  if (page < 0 || static_cast<std::size_t>(page) >= book.GetPageCount()) return;
  book.SetSelection(static_cast<std::size_t>(page));
  // The cast gives null for pages of other kinds, which are only selected.
  if (auto* rulePage = dynamic_cast<RulePage*>(book.GetCurrentPage())) rulePage->SelectRuleTab();
}
