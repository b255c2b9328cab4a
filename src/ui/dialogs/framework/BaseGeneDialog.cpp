/*
 * Provides the frame of the gene editors: header or batch top, rows, buttons, and the traffic
 * between controls and gene. Build sets up the window around the derived BuildControls and then
 * loads the gene. Loading goes through LoadAll or ReloadFromGene to FinishLoading, which calls the
 * editor's LoadFromGene, keeps a copy of the gene and updates the states. Saving goes through
 * SaveAll, with the editor's SaveToGene last. The gene is looked up anew by GetGene and not kept
 * as a pointer, because it may vanish while the window is open.
 */
#include "ui/dialogs/framework/BaseGeneDialog.h"

#include <wx/bookctrl.h>
#include <wx/sizer.h>
#include <wx/statbox.h>

#include <wx/msgdlg.h>

#include <algorithm>
#include <utility>

#include "model/core/Genome.h"
#include "model/fields/GeneFieldDescriptor.h"
#include "model/fields/GeneFieldRegistry.h"
#include "ui/dialogs/framework/BatchBanner.h"
#include "ui/dialogs/framework/DialogButtonUtils.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/dialogs/framework/GeneDialogTable.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/CloseKeys.h"
#include "ui/widgets/FieldControls.h"
#include "ui/widgets/ToWx.h"
#include "undo/commands/CommandSupport.h"

// The parent window is read from context before the member takes it over by move. Base classes are
// initialised first, so this order is certain.
BaseGeneDialog::BaseGeneDialog(const GeneDialogType& type, DialogContext context)
    : wxDialog(context.mainWindow->GetWindow(), wxID_ANY, wxString()),
      m_type(type),
      m_context(std::move(context)) {}

BaseGeneDialog::~BaseGeneDialog() {
  if (m_registry) m_registry->Unregister(*this);
}

bool BaseGeneDialog::Destroy() {
  // The main window, and the registry with it, may be gone before this is deleted.
  if (m_registry) std::exchange(m_registry, nullptr)->Unregister(*this);
  return wxDialog::Destroy();
}

std::vector<std::uint64_t> BaseGeneDialog::GetGeneIds() const {
  if (m_context.IsBatch()) return m_context.batchGeneIds;
  return {m_context.pendingGene ? m_context.pendingGene->uniqueId : m_context.geneId};
}

// Null when the gene is gone or has another type or subtype than this editor, so that fields
// aren't written into a gene of another kind.
Gene* BaseGeneDialog::GetGene() const {
  Gene* gene = m_context.ResolveGene();
  return gene && gene->type == m_type.type && gene->subtype == m_type.subtype ? gene : nullptr;
}

int BaseGeneDialog::GetGame() const {
  const Genome* genome = m_context.GetGenome();
  return genome ? genome->GetGame() : 3;
}

void BaseGeneDialog::BringToFront() {
  // Show would load the values again.
  if (IsIconized()) Iconize(false);
  Raise();
  SetFocus();
}

// Construction

void BaseGeneDialog::Build() {
  const Gene* gene = GetGene();
  // Checked before the first control is made, since helpers such as AddTop, GetLabel and MakeField
  // use the gene without asking again.
  if (!gene) throw std::logic_error("This editor was opened for a gene of another kind.");
  SetSizer(new wxBoxSizer(wxVERTICAL));
  m_context.UpdateTexts();
  if (!HasPages()) AddTop({this, GetSizer()}, m_type.fieldColumns);
  BuildControls(*gene);
  // The panels exist since AddTop or AddPageTop, but the fields to tie to them are complete only
  // after BuildControls.
  if (HasFieldSelection()) m_fields.RegisterControls(m_fieldSelections);
  BuildButtons(*gene);
  m_loadedNotes = m_context.pendingNotes;
  LoadAll(*gene);
  RefreshTitle();  // last, because editors may add what else depends on the place of the gene
  FitToContents();
  FocusFirstControl();
  CentreDialog(*this);
}

void BaseGeneDialog::FocusFirstControl() {
  if (!m_fieldSelections.empty()) {
    m_fieldSelections.front()->SetFocus();
    return;
  }
  // A book inside a hidden page may have taken the focus, and would swallow all keys there.
  for (wxWindow* child : GetChildren())
    if (auto* book = dynamic_cast<wxBookCtrlBase*>(child)) book->GetCurrentPage()->SetFocus();
}

// Returns a panel only in a batch with field selection. A single gene gets its header instead,
// once for the dialog however many pages call this, while in a batch each page gets a panel of its
// own.
FieldSelectionPanel* BaseGeneDialog::AddTop(const Place& place, int columns, bool hasBanner) {
  const Gene& gene = *GetGene();
  const auto add = [&](auto* item) { place.sizer->Add(item, 0, wxEXPAND | wxALL, FromDIP(5)); };
  if (!m_context.IsBatch()) {
    if (m_header.captionText) return nullptr;  // on an earlier page
    add(GeneHeaderUtils::CreateGeneHeader(place.parent, m_header, &gene, m_type.showsOrgan));
    GeneHeaderUtils::BindOrganClickHandler(m_header, m_context);
    return nullptr;
  }
  if (hasBanner)
    add(CreateBatchBanner(place.parent, *m_context.GetGenome(), m_context.ResolveBatchGenes()));
  if (!m_context.selectFields) return nullptr;
  const BatchFields fields = GetBatchFields();
  auto* panel = new FieldSelectionPanel(place.parent, gene.GetTypeName(), columns, fields.extra,
                                        fields.excluded, GetGame());
  m_fieldSelections.push_back(panel);
  add(panel);
  return panel;
}

void BaseGeneDialog::AddPageTop(const Place& page, const std::vector<std::string>& fieldKeys, int columns,
                                bool hasBanner) {
  if (FieldSelectionPanel* panel = AddTop(page, columns, hasBanner)) panel->ShowOnlyFields(fieldKeys);
}

void BaseGeneDialog::BuildButtons(const Gene& gene) {
  GetSizer()->Add(DialogButtonUtils::CreateStandardButtonLayout(this, DialogButtonUtils::kNotesButton, &gene),
                  0, wxEXPAND | wxALL, FromDIP(5));
  if (m_context.IsBatch()) {
    wxWindow* notes = FindWindow(DialogButtonUtils::kNotesButton);
    notes->Disable();
    notes->SetToolTip(wxS("Open a single gene to edit its notes."));
  }
  // Close sends wxEVT_CLOSE_WINDOW, so these keys also reach the question about unsaved notes
  // below.
  BindCloseKeys(*this, [this] { Close(); });

  BindAction(*this, wxEVT_BUTTON, DialogButtonUtils::kNotesButton,
             [this] { DialogButtonUtils::EditGeneNotes(this, m_context); });
  BindAction(*this, wxEVT_BUTTON, wxID_CANCEL, [this] { Destroy(); });
  BindAction(*this, wxEVT_BUTTON, wxID_OK, [this] {
    if (Apply()) Destroy();
  });
  Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent& event) {
    // When the close can't be vetoed, an answer would change nothing, so the window goes without
    // asking.
    if (event.CanVeto() && !ConfirmLosingNotes())
      event.Veto();
    else
      Destroy();
  });
}

wxStaticBoxSizer* BaseGeneDialog::AddBox(const wxString& title) {
  auto* box = new wxStaticBoxSizer(wxVERTICAL, this, title);
  GetSizer()->Add(box, 0, wxEXPAND | wxALL, FromDIP(5));
  return box;
}

std::array<wxStaticBoxSizer*, 2> BaseGeneDialog::AddBoxPair(const wxString& left, const wxString& right) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  const auto add = [&](const wxString& title) {
    auto* box = new wxStaticBoxSizer(wxVERTICAL, this, title);
    row->Add(box, 1, wxEXPAND | wxALL, FromDIP(5));
    return box;
  };
  GetSizer()->Add(row, 0, wxEXPAND);
  // A braced list is evaluated from left to right, so the left box enters the row first. As
  // arguments of a function call the order wouldn't be fixed.
  return {add(left), add(right)};
}

// Makes the static box, and not the dialog, the parent of the controls put here. Through this
// conversion AddRow and AddGrid also accept a box directly.
Place::Place(wxStaticBoxSizer* box) : parent(box->GetStaticBox()), sizer(box) {}

Place BaseGeneDialog::AddGrid(const Place& place) {
  auto* grid = new wxFlexGridSizer(2, place.parent->FromDIP(wxSize(10, 5)));
  grid->AddGrowableCol(1);
  place.sizer->Add(grid, 0, wxEXPAND | wxALL, place.parent->FromDIP(10));
  return {place.parent, grid};
}

wxString BaseGeneDialog::GetLabel(std::string_view fieldKey) const {
  return LabelWithColon(GetFieldLabel(GetGene()->GetTypeName(), fieldKey));
}

bool BaseGeneDialog::HasField(std::string_view fieldKey) const {
  return GeneFieldRegistry::Instance().FindFieldForGame(GetGene()->GetTypeName(), fieldKey, GetGame());
}

EditorField& BaseGeneDialog::MakeField(std::string_view fieldKey, FieldOptions options) {
  const Gene* gene = GetGene();
  // Options that bring their own reader can do without a descriptor, so this lookup may yield
  // null. Other fields must have one.
  const GeneFieldDescriptor* descriptor =
      options.value.read
          ? GeneFieldRegistry::Instance().FindFieldForGame(gene->GetTypeName(), fieldKey, GetGame())
          : &RequireField(gene->GetTypeName(), fieldKey, GetGame());
  return m_fields.Add(descriptor, fieldKey, std::move(options));
}

// The controls have to exist before AddTo places them and ExplainField attaches their help.
// Editors keep the returned reference, so adding later fields mustn't move earlier ones.
EditorField& BaseGeneDialog::AddRow(const Place& place, std::string_view fieldKey, FieldOptions options) {
  EditorField& field = MakeField(fieldKey, std::move(options));
  field.Create(place.parent, GetGene(),
               [this] { return m_context.mainWindow->GetDialogCache().GetChemicalChoices(); });
  field.AddTo(*place.sizer, place.parent);
  ExplainField(field, fieldKey);
  return field;
}

EditorField& BaseGeneDialog::BindField(std::string_view fieldKey, wxWindow* control, FieldOptions options) {
  EditorField& field = MakeField(fieldKey, std::move(options));
  field.Use(control);
  ExplainField(field, fieldKey);
  return field;
}

// For controls that have no descriptor: the editor loads and saves the value itself, as PoseDialog
// does for pose_string. The group still serves as the key for help.
void BaseGeneDialog::AddControls(std::string_view group, std::initializer_list<wxWindow*> controls) {
  EditorField& field = m_fields.Add(nullptr, group, {});
  field.m_others = controls;
  ExplainField(field, group);
}

void BaseGeneDialog::ExplainField(const EditorField& field, std::string_view fieldKey) const {
  for (wxWindow* control : field.GetControls())
    GeneValueTooltips::SetForField({control}, GetGene(), fieldKey);
  const std::vector<std::string>& help = field.m_options.radioHelp;
  // The first radio button is m_control and the others are m_others, so help[2] belongs to
  // m_others[1]. Its key is the field's key, a slash and the help name.
  for (std::size_t i = 0; i < help.size(); ++i)
    GeneValueTooltips::SetForField({i == 0 ? field.m_control : field.m_others.at(i - 1)}, GetGene(),
                                   std::string(fieldKey) + "/" + help[i]);
}

void BaseGeneDialog::OnValuesChanged() {
  if (!GetGene()) return;  // it is gone, but may come back
  const bool layoutChanged = m_fields.UpdateStates();
  DescribeValues();
  if (layoutChanged) FitToContents();
}

// Without panels the whole gene is edited, and each key counts as selected. With several pages it
// is enough that one panel has the field selected.
bool BaseGeneDialog::IsFieldSelected(std::string_view fieldKey) const {
  return !HasFieldSelection() || std::ranges::any_of(m_fieldSelections, [&](const auto* panel) {
    return panel->IsFieldSelected(fieldKey);
  });
}

void BaseGeneDialog::FitToContents() {
  GetSizer()->SetSizeHints(this);
  KeepOnScreen(*this);
}

void BaseGeneDialog::LockHeader() {
  if (!m_context.IsBatch()) GeneHeaderUtils::LockHeader(m_header);
}

// Following the gene

void BaseGeneDialog::LoadAll(const Gene& gene) {
  if (!m_context.IsBatch()) {
    GeneHeaderUtils::LoadHeaderFromGene(gene, m_header, m_context.organLabel);
    GeneHeaderUtils::LoadCaption(m_header, m_context);
  }
  // With a selection the controls start neutral and don't show this one gene's values as if they
  // held for the whole batch.
  if (HasFieldSelection())
    m_fields.LoadNeutral(gene);
  else
    m_fields.Load(gene);
  FinishLoading(gene);
}

// LoadFromGene comes first, since OnValuesChanged calls DescribeValues, which may compare the
// controls with what the editor has just loaded. HasInput later compares with the copy.
void BaseGeneDialog::FinishLoading(const Gene& gene) {
  LoadFromGene(gene);
  m_loaded = CopyGene(gene);
  OnValuesChanged();
}

bool BaseGeneDialog::HasInput() const {
  if (HasUnsavedNotes() || HasOtherInput()) return true;
  if (m_header.captionText && m_header.captionText->GetValue() != m_header.shownCaption) return true;
  // Saves into a copy and compares its bytes with the loaded gene, so input counts by its effect
  // and the real gene isn't touched.
  const std::unique_ptr<Gene> edited = CopyGene(*m_loaded);
  SaveAll(*edited);
  return edited->GetBytes() != m_loaded->GetBytes();
}

bool BaseGeneDialog::ConfirmLosingNotes() {
  return !HasUnsavedNotes() ||
         wxMessageBox(
             wxS("The notes you have written are saved only with OK.\n\nClose the window and discard "
                 "them?"),
             wxS("Gene Notes"), wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, this) == wxYES;
}

void BaseGeneDialog::SaveAll(Gene& gene) const {
  if (!m_context.IsBatch()) GeneHeaderUtils::ApplyHeaderToGene(gene, m_header);
  // The editor's SaveToGene has to run after this, because it may build on the stored values:
  // StimulusDialog derives its response bit from them.
  m_fields.Save(gene, [this](std::string_view key) { return IsFieldSelected(key); });
  SaveToGene(gene);
}

void BaseGeneDialog::ReloadFromGene() {
  const Gene* gene = GetGene();
  // With a field selection the controls hold what is meant for the batch, and one gene's values
  // would overwrite it.
  if (!gene || m_applying || HasFieldSelection()) return;
  RefreshHeader();
  m_fields.Follow(*gene);
  FinishLoading(*gene);
}

void BaseGeneDialog::RefreshHeader() {
  const Gene* gene = GetGene();
  if (!gene || m_applying || m_context.IsBatch()) return;
  GeneHeaderUtils::FollowHeader(*gene, m_header, m_context);
}

void BaseGeneDialog::RefreshChoiceLists() {
  m_fields.RefreshLists();
  OnValuesChanged();
}

void BaseGeneDialog::RefreshTitle() {
  if (!GetGene()) return;
  m_context.UpdateTexts();
  SetTitle(BuildDialogTitle(m_context, ToWx(m_type.word)));
  if (m_header.organLink) m_header.organLink->SetLabelText(m_context.organLabel);
}
